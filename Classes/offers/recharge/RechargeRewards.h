// What a player is given for the money spent so far: six first gifts, then a track of greater rewards.
#pragma once

#include <string>
#include <vector>

#include "data/DataMgr.h"
#include "data/Table.h"
#include "net/models/RewardItem.h"

// --- The first gifts ----------------------------------------------------------------------------------------------

struct rechargeGiftInfoClass {
    int ID = 0;
    int recharge = 0;    // a price level
    std::string reward;  // "tile-10001,g-500,d-20,item-3-2"
};
extern const Table<rechargeGiftInfoClass> readRechargeGiftInfoJsonFile;

float thresholdOf(const rechargeGiftInfoClass& gift);  // in money; 0 when its level has no price
// The gifts stand evenly along the bar, which moves by the money between two of them.
float getLoadingBarPer(const RefList<rechargeGiftInfoClass>& gifts, float total);

// What a popup tells of a gift or a tier.
struct TierDetails {
    struct Extra {
        std::string icon, count;
    };
    std::string icon, name;
    float threshold = 0;
    std::vector<Extra> extras;
};
TierDetails detailsOf(const rechargeGiftInfoClass& gift);

// --- The track ----------------------------------------------------------------------------------------------------

struct RechargeGiftRewardData {
    int ID = 0;
    int priceLvl = 0;
    std::string type;  // the kind of its main reward
    std::string name;
    int amount = 0;  // the money from which on it can be claimed
    std::string currency;
    int diamond = 0, gold = 0, stamina = 0, staminaLast = 0;
    std::string items;
    int wood = 0;
    std::string cloth, customer, pet, portrait, portraitWin;
    int coloredName = 0;
    std::vector<RewardItemType> rewards;  // all of the above
};

// One for each language.
struct RechargeGiftRewardDataMgr : KeyedDataMgr<RechargeGiftRewardDataMgr, int, RechargeGiftRewardData> {
    static std::shared_ptr<RechargeGiftRewardDataMgr> getInstance();
    void init();
    static const RewardItemType* getOneRewardByType(const RechargeGiftRewardData& tier, EGameRes kind);
    const RewardItemType* getMainRewardById(int id) const;
    std::vector<RewardItemType> getMinorRewardsById(int id) const;  // without any of the main reward's kind
};

float calcProgress(const RefList<RechargeGiftRewardData>& tiers, float total);  // from the lowest to the highest
TierDetails detailsOf(const RechargeGiftRewardData& tier);
