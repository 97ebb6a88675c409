// What the server says about each level: how it is played, and who is best at it.
#pragma once

#include <string>

inline constexpr int LevelsPerShop = 40;

struct stageLvlInfoClass {
    int stageId = 0;  // the shop
    int lvlId = 0;    // in the shop, from 1
    int targetType = 0;
    int targetNum = 0;
    int limitType = 0;  // 0 a time, 1 a number of customers
    int limitNum = 0;
    int customerInterval = 0;  // seconds between two customers
    std::string failType;      // what loses the level, "," between them
    int customerPatience = 0;
    std::string orderList;
    std::string machineList;
    std::string materialList;
    std::string orderProb;
    std::string gameInfo;
    std::string dishList;
    std::string rewardTile = "0";  // the decoration that the chooser pictures on the level
    int resultValue = 0;
    std::string targetInfo = "0";  // the goals and star rules
    int difficulty = 1;            // of a random challenge: 1 easy to 3 hard
};

struct choosePartRankInfo {
    int stageId = 0;
    int lvlId = 0;
    std::string text;  // the best players, "0" for none
};
