// The levels' definitions, for the sources that start and judge them. Null when there is no such level.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

const Row* findLevel(const std::string& shop, int64_t number);
const Row* todaysChallenge(const Player& player);

}  // namespace devserver
