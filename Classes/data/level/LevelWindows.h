// What the windows around a level show: props, grades, goals, and where things stand in them.
#pragma once

#include "data/Table.h"

struct itemDetialInfoClass {
    int ID = 0;
    std::string name;
    std::string description;
    std::string effect;
    std::string price;  // the diamonds stand behind ":"
    int type = 0;
};

// Grades come in rising order.
struct rateNumInfo {
    int rate = 0;  // its picture is "rate" and this number
    std::string name;
    float num = 0;  // reached at this many times the level's goal
};

struct goalTraitInfo {
    int type = 0;
    std::string des;  // the goal's number is written behind it
};

struct choosePartLevelUPPosInfo {
    std::string name;
    float x = 0;
    float y = 0;
    float scale = 0;
};

// Where the result window draws the player's figure in one outfit.
struct userSkinPosInfoClass {
    std::string ID;
    float x = 0;
    float y = 0;
    float scale = 0;
};

extern const Table<itemDetialInfoClass> readItemDetialInfoJson;                 // itemClassLan<code>.json
extern const Table<rateNumInfo> readRateNumInfoJson;                            // rateNumInfo.json
extern const Table<goalTraitInfo> readGoalTraitInfoJson;                        // goalTraitInfoLan<code>.json
extern const Table<choosePartLevelUPPosInfo> readChoosePartLevelUPPosInfoJson;  // choosePartPosInfo.json
extern const Table<userSkinPosInfoClass> readUserSkinPosInfoJson;               // ResultLayout_userPosInfo.json
