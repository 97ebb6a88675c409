// Which level a player is sent to who lacks tools or stars.
#pragma once

#include <optional>

#include "data/level/PlayerLevels.h"
#include "frame/Prelude.h"

struct LevelOfShop {
    int shop = 1;
    int level = 1;
    bool operator==(const LevelOfShop&) const = default;
};

// The first that still has a star to give: the fourth counts once the shop's last level is passed. Else the last open
// one, else the very first.
LevelOfShop levelForTools(const RefList<PlayerStageLvlInfo>& levels);

std::optional<LevelOfShop> levelForStars(const RefList<PlayerStageLvlInfo>& levels);  // the first with fewer than three
