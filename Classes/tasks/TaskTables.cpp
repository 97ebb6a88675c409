/*
 * Ties the names in the two task files to the fields of DailyTaskClass and MainTaskClass, for the
 * table reader to fill.
 */
#include "tasks/TaskTables.h"

// Each text must match its key in the JSON exactly, so renaming a field here doesn't rename its
// key.
const Table<DailyTaskClass> readDailyTaskJsonFile{
    {"ID", &DailyTaskClass::ID},
    {"type", &DailyTaskClass::type},
    {"target", &DailyTaskClass::target},
    {"count", &DailyTaskClass::count},
    {"rewardItem", &DailyTaskClass::rewardItem},
    {"rewardTile", &DailyTaskClass::rewardTile},
    {"gold", &DailyTaskClass::gold},
    {"diamond", &DailyTaskClass::diamond},
    {"stamina", &DailyTaskClass::stamina},
    {"unlimitedStamina", &DailyTaskClass::unlimitedStamina},
    {"title", &DailyTaskClass::title},
    {"des", &DailyTaskClass::des},
};

// Unlike the daily table, this one passes ReadLog::named ahead of its columns.
const Table<MainTaskClass> readMainTaskJsonFile{
    ReadLog::named,
    {
        {"ID", &MainTaskClass::ID},
        {"PreID", &MainTaskClass::PreID},
        {"type", &MainTaskClass::type},
        {"count", &MainTaskClass::count},
        {"title", &MainTaskClass::title},
        {"info", &MainTaskClass::info},
        {"des", &MainTaskClass::des},
        {"target", &MainTaskClass::target},
        {"rewardDiamond", &MainTaskClass::rewardDiamond},
    },
};
