// How far the player has come in each level.
#pragma once

#include <string>

struct PlayerStageLvlInfo {
    int stage = 0;  // the shop
    int level = 0;  // in the shop, 1 to 40
    int stars = 0;  // 0 until the level is passed; 4 with the star of hard mode
    int unlocked = 0;
    std::string starFlags = "0000";  // "1" for each goal that is met
    int bestResult = 0;
};

PlayerStageLvlInfo* levelRecord(int stage, int level);  // null while the server has said nothing of it

// Takes one shop's levels from the server into `g_playerStageLvlInfos`: "7-3-1-1110-250,8-0-1".
void readPlayerStageLvlInfoToMemo(const std::string& text, int stage);
