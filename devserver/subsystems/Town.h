// What the other subsystems need to know of the player's towns.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

// Of a row of "allShopLan": it is open, or its building stands on a map or waits in the storehouse.
bool ownsShop(const Player& player, const Row& shop);

}  // namespace devserver
