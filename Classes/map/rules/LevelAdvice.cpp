/*
 * Picks a level by walking the player's list in its given order and taking the first that falls
 * short of the stars wanted, so the order of that list decides the advice.
 */
#include "map/rules/LevelAdvice.h"

#include <algorithm>

#include "data/level/LevelDefinitions.h"

namespace {

constexpr int Stars = 3, StarsWithHardMode = 4;

// One star on the shop's last level raises the goal for all its levels to four, so an earlier
// level with three stars is advised again.
int starsToWin(const RefList<PlayerStageLvlInfo>& levels, int shop) {
    const auto last = std::ranges::find_if(
        levels, [&](const auto& one) { return one->stage == shop && one->level == LevelsPerShop; });
    return last != levels.end() && (*last)->stars > 0 ? StarsWithHardMode : Stars;
}

}  // namespace

LevelOfShop levelForTools(const RefList<PlayerStageLvlInfo>& levels) {
    LevelOfShop lastOpen;
    for (const auto& one : levels) {
        if (one->stars < starsToWin(levels, one->stage)) return {one->stage, one->level};
        // Overwritten on the way, so the last unlocked level remains if none lacks stars.
        if (one->unlocked == 1) lastOpen = {one->stage, one->level};
    }
    return lastOpen;
}

std::optional<LevelOfShop> levelForStars(const RefList<PlayerStageLvlInfo>& levels) {
    for (const auto& one : levels) {
        if (one->stars < Stars) return LevelOfShop{one->stage, one->level};
    }
    return std::nullopt;
}
