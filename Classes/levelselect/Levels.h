// Which levels of a shop the player may play, which one is offered first, and what a level asks for.
#pragma once

#include <optional>
#include <string>

#include "data/level/LevelDefinitions.h"
#include "data/level/LevelRules.h"
#include "data/level/PlayerLevels.h"

namespace levels {

inline constexpr int UsualStars = 3;
inline constexpr int HardStars = 4;

using StarGates = RefList<lvlStarReqClass>;

// A level that the server has said nothing of is locked and has no stars.
PlayerStageLvlInfo getPlayerStageLvlInfoByID(int stage, int level);
bool hasStar(const PlayerStageLvlInfo& record, int star);             // counted from 0
std::shared_ptr<stageLvlInfoClass> definition(int stage, int level);  // null for none
std::shared_ptr<lvlStarReqClass> getLvlStarInfo(const StarGates& gates, int stage, int level);
int requiredStars(const StarGates& gates, int stage, int level);

int furthestOpen(int stage);  // the one before the first locked level
bool isHardModeOpen(int stage);
int startingLevel(const StarGates& gates, int stage);
// The first level of the shop that can be played and still has a star to give; 0 for none.
int firstWithStarsLeft(const StarGates& gates, int stage);

// The level last started in hard mode is kept on the device, by player and shop.
std::optional<int> storedHardLevel(int stage);
void storeHardLevel(int stage, int level);

struct StarTarget {
    int kind = 0;
    int value = 0;
};
std::vector<StarTarget> starTargets(const std::string& targetInfo);  // four, the last for the hard star, or none
std::optional<int> grade(int bestResult, int firstTarget);           // none below the target

// The shop's building in the town: 0 and the fallback when it has none.
int shopTile(int stage);
std::string shopName(int stage, const std::string& fallback);

// Pictures; "checkItem.png" for an unknown kind.
inline constexpr const char* DarkStar = "ChoosePartLayout_star22Dark.png";
const char* litStar();
std::string shopCoin();
std::string goalIcon(int kind, const std::string& coin);
std::string failIcon(int rule);

}  // namespace levels
