// Achievements, and what opens props and shops.
#pragma once

#include "data/Table.h"

struct DailyTaskInfoClass {
    int ID = 0;
    int cate = 0;
    int PreID = 0;  // whose reward must have been taken before, 0 for none
    int type = 0;
    std::string count;
    std::string target;
    std::string rewardItem;
    std::string rewardTile;
    std::string exp;
    std::string gold;
    std::string diamond;
    std::string crystal;
    std::string title;
    std::string des;
};

struct itemUnlockInfo {
    int itemID = 0;
    std::string taskID;       // the story task that unlocks the prop
    std::string unlockStage;  // "1-5": the shop and the level
};

struct shopUnlockStarNumInfoClass {
    std::string stage;  // the shop
    int unlockStar = 0;
};

extern const Table<DailyTaskInfoClass> readDailyTaskInfoJson;                  // taskAchievementLan<code>.json
extern const Table<itemUnlockInfo> readItemUnlockInfoJson;                     // itemUnlockInfo.json
extern const Table<shopUnlockStarNumInfoClass> readShopUnlockStarNumInfoJson;  // shopUnlockStarNum.json
