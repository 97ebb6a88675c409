// Tells the server what the player does, for the makers' statistics. Without a link an event is lost.
#pragma once

#include <string>
#include <vector>

void EventTracking(const std::string& event, const std::vector<std::string>& parameters);

enum class EResRaryType { Gain = 1, Spend = 2 };

enum class EGoldVaryAction {
    MaterialUpgrade = 1,
    MachineUpgrade = 2,
    LevelReward = 5,
    BuildingWork = 6,
    RewardWindow = 8,
    BuyWithDiamond = 9,
};

enum class EDiamondVaryAction {
    LevelPurchase = 4,
    LevelRevive = 5,
    BuildingWork = 6,
    SignIn = 7,
    RewardWindow = 8,
    Purchase = 9,
    ShopUnlock = 10,
};

// `balance`: after the change.
void EventTrackingGoldVary(EResRaryType type, int amount, int balance, EGoldVaryAction action);
void EventTrackingDiamondVary(EResRaryType type, int amount, int balance, EDiamondVaryAction action);
