/*
 * Ties the JSON keys of the windows around a level to their records: props, grades, goal texts and
 * positions.
 */
#include "data/level/LevelWindows.h"

// price is read as text because it holds more than a number; the part behind ":" has to be cut out
// before use.
const Table<itemDetialInfoClass> readItemDetialInfoJson{
    ReadLog::announced,
    {
        {"ID", &itemDetialInfoClass::ID},
        {"name", &itemDetialInfoClass::name},
        {"description", &itemDetialInfoClass::description},
        {"effect", &itemDetialInfoClass::effect},
        {"price", &itemDetialInfoClass::price},
        {"type", &itemDetialInfoClass::type},
    },
};

// num is a factor: with a goal of 200, a num of 1.5 is reached at 300. Nothing here sorts, so the
// file must list the grades in rising order.
const Table<rateNumInfo> readRateNumInfoJson{
    {"rate", &rateNumInfo::rate},
    {"name", &rateNumInfo::name},
    {"num", &rateNumInfo::num},
};

const Table<goalTraitInfo> readGoalTraitInfoJson{
    {"type", &goalTraitInfo::type},
    {"des", &goalTraitInfo::des},
};

const Table<choosePartLevelUPPosInfo> readChoosePartLevelUPPosInfoJson{
    ReadLog::tagged,
    {
        {"name", &choosePartLevelUPPosInfo::name},
        {"x", &choosePartLevelUPPosInfo::x},
        {"y", &choosePartLevelUPPosInfo::y},
        {"scale", &choosePartLevelUPPosInfo::scale},
    },
};

const Table<userSkinPosInfoClass> readUserSkinPosInfoJson{
    {"ID", &userSkinPosInfoClass::ID},
    {"x", &userSkinPosInfoClass::x},
    {"y", &userSkinPosInfoClass::y},
    {"scale", &userSkinPosInfoClass::scale},
};
