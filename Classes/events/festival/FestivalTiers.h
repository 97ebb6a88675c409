// The three tiers of a collection festival: what they ask for and what they give.
#pragma once

#include "data/Table.h"
#include "events/RewardFloat.h"

struct IceCreamDay_class {
    int ID = 0;  // from 1
    int target = 0;
    int gold = 0;
    int diamond = 0;
    int stamina = 0;
    int staminaLast = 0;  // minutes
    std::string item = "0";
    std::string cloth = "0";
    std::string avatarFrame = "0";

    std::vector<RewardRow> rows() const;
};

// When the ice-cream day is, and what it asks for.
struct IceCreamDay_common {
    std::string beginDate, endDate;
    int stageNeed1 = 0, stageNeed2 = 0, stageNeed3 = 0;
};
extern const Table<IceCreamDay_common> readIceCreamDayCommonInfo;

struct FestivalTiers {
    RefList<IceCreamDay_class> all;

    static FestivalTiers readIceCreamDay_classInfo(const std::string& fileName);
    static FestivalTiers parseRewardInfo(const std::vector<std::string>& texts);  // the server's, one a tier

    int getTarget(int tier) const;  // 0 for one that isn't there
    float fill(int count) const;    // of the bar: a third for each tier
};

int claimedTiers(const std::string& flags);  // "110" is 2
