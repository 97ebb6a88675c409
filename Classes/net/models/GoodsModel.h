// What the shop sells, for now and for this player: sale times, gifts and their contents, prices, what is owned,
// and what to recommend. And every reward of the game, read from the server's texts.
#pragma once

#include <rapidjson/fwd.h>

#include <cstdint>
#include <map>
#include <memory>

#include "data/goods/GoodsDataMgr.h"
#include "net/Inbox.h"
#include "net/models/BaseModel.h"
#include "net/models/RewardItem.h"

class GoodsModel : public Model<GoodsModel> {
  public:
    // Rewards. An unknown kind gives an empty record.
    static EGameRes strToGameRes(std::string_view word);  // "cloth"
    static RewardItemType parseRewardItem(EGameRes kind, std::string_view id, int num);
    static RewardItemType parseRewardItem(std::string_view word, std::string_view id, std::string_view num);
    static RewardItemType parseRewardItem(std::string_view word, std::string_view id);  // one; what follows "-" is left
    static std::vector<RewardItemType> parseRewardItem(const rapidjson::Value& list);   // of {"type", "id", "num"}
    static std::vector<RewardItemType> parseRewardItem(const RewardColumns& columns);
    static std::vector<RewardItemType> parseRewardItem(std::string_view text);  // "5&100&0&0&1001-2,1002-1"
    static std::string getRewardName(const RewardItemType& reward);
    static std::string getCountedRewardName(const RewardItemType& reward);  // "diamonds x30", "钻石x30"
    static bool checkIsOwned(const RewardItemType& reward);                 // false for what can be had more than once

    // Sale times and gifts, as the server sends them.
    struct TimeLimitGoodsType {
        std::string goodsId;
        std::int64_t startTime = 0;  // milliseconds
        std::int64_t endTime = 0;
    };
    struct ServerGoodsType : RewardColumns {
        std::string extraText;
        std::string productId;
        std::string productName;
        int price = 0;
        int pricePercent = 0;  // the price without the discount, shown crossed out
    };
    void parseTimeLimitGoodsData(const Reply& reply);  // 10101
    void parseServerGoodsData(const Reply& reply);     // 10181
    const ServerGoodsType* getServerGoodsInfo(const std::string& productId) const;
    std::vector<RewardItemType> getGoodsContent(const std::string& productId) const;

    // Goods with a sale time that nobody told count as out of date.
    bool isGoodsOutOfDate(int goodsId) const { return isGoodsOutOfDate(std::to_string(goodsId)); }
    bool isGoodsOutOfDate(const std::string& goodsId) const;
    std::int64_t getEndTime(const GoodsData& goods) const;  // in seconds, -1 without a sale time
    bool isShopGoodsOutOfDate(int goodsId) const;           // only some goods of the shop have a sale time

    // Prices and ownership of the shop's goods.
    using Goods = std::shared_ptr<GoodsData>;
    static Goods getGoodsDataByID(int goodsId) { return GoodsDataMgr::getInstance()->getDataById(goodsId); }
    static int getRealPrice(const GoodsData& goods);  // without the discount
    static std::string getRealPriceStr(const GoodsData& goods);
    static std::string getRealPriceStr(int price);  // in money
    static std::string getCurrencyIconPath(const GoodsData& goods);
    static std::string getGoodsIcon(const GoodsData& goods);
    static bool checkCanBuy(const Goods& goods);  // with coins or diamonds
    static bool checkIsOwned(const Goods& goods);
    static bool checkIsOwned(int goodsId);

    // Recommendations. One gift for money a day: none once a recommended one was bought today.
    std::string getUnPurchasedRmdGift() const;  // its product id, or ""
    static bool isOneOfRmdGift(const std::string& productId);
    void setTodayPurchasedGift();
    Goods getOneUnpurchasedShop() const;
    static Goods getDataByCateNotPurchased(int cate, bool orFirst);  // for money
    static RefList<GoodsData> getNewInShopGoods();                   // up to four

    std::map<std::string, TimeLimitGoodsType> timeLimitGoods;
    std::map<std::string, ServerGoodsType> serverGoods;
    std::map<std::string, std::vector<RewardItemType>> goodsContents;  // also of gifts that are no longer sold
};
