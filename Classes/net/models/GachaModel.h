// The gacha machine: what its pools hold and how likely it is, the draws that are left, and the token shop.
#pragma once

#include <map>
#include <optional>

#include "net/Inbox.h"
#include "net/models/BaseModel.h"
#include "net/models/RewardItem.h"

// The pool with the featured outfit comes and goes; the other one stays.
enum class GachaPoolType { Permanent = 1, Exclusive = 2 };

struct GachaPrizeInfo {
    std::string rewardID;
    std::string type;  // "SSR", "SR" or "R"
    int prop = 0;
    std::vector<RewardItemType> items;
};

struct GachaPoolInfo {
    int poolId = 0;
    int type = 0;
    std::int64_t startDateTime = -1;
    std::int64_t finishDateTime = -1;
    int maxTimes = 0;
    int diamond = 0;
    std::vector<GachaPrizeInfo> prize;
    std::map<std::string, int> prob;  // weights by rarity
};

struct GachaGoodsInfo {
    std::string ID;
    std::string cate;
    RewardItemType reward;
    int exchangeCount = 0;       // the price in tokens
    std::int64_t startTime = 0;  // milliseconds
    std::int64_t endTime = 0;
};

class GachaModel : public Model<GachaModel> {
  public:
    // What they can't read is asked for again: the flags below stay as they are.
    void parsePoolData(const Reply& reply);    // 9961
    void parsePlayerData(const Reply& reply);  // 8991
    void parseShopInfo(const Reply& reply);    // 10281

    const GachaPoolInfo* getPoolData(GachaPoolType pool) const;  // or null
    // Three groups, "SSR", "SR" and "R", with all that the pool's prizes of that rarity hold.
    std::vector<GachaPrizeInfo> getPrizeDataClassifiedWithType(GachaPoolType pool) const;
    std::vector<RewardItemType> getSSRByPoolID(GachaPoolType pool) const;
    int getClothPrize() const;  // the featured outfit, or -1
    int getProbByIDAndType(GachaPoolType pool, const std::string& rarity) const;
    std::vector<GachaGoodsInfo> getGoodsByType(EGameRes kind) const;
    void updateRemains(GachaPoolType pool, int times);

    std::map<GachaPoolType, GachaPoolInfo> pools;
    std::vector<GachaGoodsInfo> shopGoods;
    int watchAdsRemainCount = 0;
    int remainTimes = 0;   // draws left, of the permanent pool
    int remainTimes2 = 0;  // and of the exclusive one
    bool poolDataReady = false;
    bool shopInfoReady = false;
    bool playerDataReady() const;  // each account has its own draws

  private:
    std::optional<std::string> _drawsOwner;
};
