// What a level asks of the player, how far the player has come with it, and what going on after a loss means.
#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "data/level/LevelDefinitions.h"
#include "data/level/LevelKinds.h"

// What `g_game_resulrCreate` asks the level's result timer for.
namespace Pending {
enum Kind { Nothing = 0, Offer = 1, LoseWindow = 2 };
}

// Of the level that the globals name, or of today's challenge. Null when the server has told of none.
std::shared_ptr<stageLvlInfoClass> currentLevelDefinition();
std::string coinPicture(const std::string& inChallenge);  // the shop's own coin; a challenge belongs to no shop

inline constexpr size_t HardGoal = 3;  // its place behind the goals of the three stars

// "0-300,1-9,4-3,0-500": four goals, or none at all. One that can't be read is empty.
std::vector<std::optional<Goal>> starGoals(std::string_view text);
std::optional<int> firstGoalValue(std::string_view text);
int goalCounter(int kind);  // in the running level

// The bar runs from each threshold to the next, and stays full behind the last.
struct StarBar {
    int passed = 0;
    int lower = 0, upper = 0;
    int target = 0;  // the score that is shown as wanted
    float fraction = 0;
    bool full = false;
};
StarBar starBar(int score, int base, const std::vector<float>& rates);

// Why a level was lost, as the offer to go on says it.
enum class Loss { TimeOut, CustomersOut, LimitBroken };
Loss lossOf(const stageLvlInfoClass& level, int score, int limitRemains, int failKind);
inline constexpr int ExtraSeconds = 30, ExtraCustomers = 3;
