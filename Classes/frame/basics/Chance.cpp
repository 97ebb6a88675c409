#include "frame/basics/Chance.h"

#include <cstdlib>

bool randomHit(float probability) { return float(std::rand()) / (float(RAND_MAX) + 1) < probability; }
