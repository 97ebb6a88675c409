// The hub's activity buttons, and the guide of the level chooser.
#pragma once

#include "data/Table.h"

struct activityClass {
    int ID = 0;
    float scale = 0;      // the button's height in heights of the screen
    std::string name;     // of its picture
    int timeLimit = 0;    // 1: shown while the server says that it runs
    std::string channel;  // where it is shown: see isChannelMatch
};

// In texts, "0" is none.
struct GuildClass {
    int ID = 0;  // the tutorial that the step belongs to
    int sceneID = 0;
    std::string node;
    std::string parentNode;
    std::string person;
    std::string dialog;
    std::string effect;
    int forceTouchTarget = 0;  // 1: nothing but the target can be touched
    int dialogPos = 0;
};

extern const Table<activityClass> readActivityJson;  // ActivityInfo.json
extern const Table<GuildClass> readGuildFromJsonToMemo;
