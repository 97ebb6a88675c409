// A player who stands before the lemonade bar, as the hub leaves the globals.
#pragma once

#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "levelselect/Upgrades.h"

// The first levels with these stars, the next one open, the rest locked.
inline void passLevels(int stage, const std::vector<int>& stars) {
    // Every level of the shop gets a record, so a second call for the same stage covers the locked
    // levels too.
    for (int level = 1; level <= LevelsPerShop; ++level) {
        const int won = level <= int(stars.size()) ? stars[size_t(level - 1)] : 0;
        // Won stars come first, then zeros up to four marks, so each entry of stars must lie
        // between 0 and 4.
        const std::string marks = std::string(size_t(won), '1') + std::string(size_t(4 - won), '0');
        const bool isOpen = level <= int(stars.size()) + 1;
        // Level 3 with two stars becomes "3-2-1-1100-300"; after five wins level 7 is locked and
        // becomes "7-0-0-0000-0".
        readPlayerStageLvlInfoToMemo(std::to_string(level) + "-" + std::to_string(won) + (isOpen ? "-1-" : "-0-") +
                                         marks + "-" + std::to_string(won * 150),
                                     stage);
    }
}

// The levels differ in their number alone, and the stage is fixed at 1, the one that
// standBeforeTheShop chooses.
inline stageLvlInfoClass sampleLevel(int level) {
    return {.stageId = 1,
            .lvlId = level,
            .targetNum = 300,
            .limitNum = 90,
            .customerInterval = 6,
            .failType = "4",
            .customerPatience = 45,
            .orderList = "201-1,202-1",
            .machineList = "12,16",
            .materialList = "1,2,4",
            .orderProb = "1-1",
            .gameInfo = "0",
            .dishList = "101",
            .targetInfo = "0-300,1-12,4-5,0-500"};
}

// Levels are appended to the global list and not put in place of old ones, so this should run once
// on an empty list.
inline void standBeforeTheShop() {
    g_game_stage = 1;
    for (int level = 1; level <= LevelsPerShop; ++level)
        g_allStageLvlInfos.push_back(std::make_shared<stageLvlInfoClass>(sampleLevel(level)));
    passLevels(1, {3, 3, 2, 3, 1});
    g_playerUnlockTaskList = {"0", "1003", "1006", "10002", "4003"};
    // The sum of the stars passed above, 3 + 3 + 2 + 3 + 1. It is set by hand, so change both
    // together.
    g_player_allStars = 12;
    g_player_stamina = 5, g_maxStamina = 5;
    g_player_todayPurchaseStaminaTime = 0;
    g_player_diamond = 100;
    g_totalItems = "100003-3,100007-1,100006-2";
    storeShopList(UpgradeForm::Material, "1-1,2-1,3-1,4-1,5-1,6-1,7-1,52-1");
    storeShopList(UpgradeForm::Machine, "12-1-1,16-1-1,18-1-1,30-1-1");
    storeShopList(UpgradeForm::Dish, "101-3");
    storeShopCoins(450);
}
