// What there is to do: the tasks of the day, those of the main line, and the shops that they lead to.
#pragma once

#include "data/Table.h"
#include "data/town/GameShopDataMgr.h"

struct DailyTaskClass {
    enum Destination { Levels = 0, Friends = 1, MoreFriends = 2, Town = 3, Shop = 4, MoreLevels = 5 };

    int ID = 0;
    int type = 0;    // where its button leads
    int target = 0;  // the shop of its levels; 0: wherever the player is
    int count = 0;
    std::string rewardItem;  // id-count
    std::string rewardTile;
    int gold = 0;
    int diamond = 0;
    int stamina = 0;
    int unlimitedStamina = 0;
    std::string title;
    std::string des;  // "x" stands for the count
};

struct MainTaskClass {
    static constexpr int CountsStars = 999;

    int ID = 0;
    int PreID = 0;
    int type = 0;  // the shop whose levels count, or `CountsStars`
    int count = 0;
    std::string title;
    std::string info;
    std::string des;     // stands before the numbers
    std::string target;  // shop-goal
    int rewardDiamond = 0;
};

using ShopInfoClass = GameShopData;
namespace ShopSource {
enum { MainLine = 0, Bought = 1, Gacha = 2 };  // of `getMethod`
}

extern const Table<DailyTaskClass> readDailyTaskJsonFile;  // DailyTaskInfoLan<code>.json
extern const Table<MainTaskClass> readMainTaskJsonFile;    // MainTaskInfoLan<code>.json
