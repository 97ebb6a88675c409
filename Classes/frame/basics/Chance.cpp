/*
 * Turns draws from one shared source into hits, whole numbers and fractions.
 */
#include "frame/basics/Chance.h"

#include "engine/base/Luck.h"

using engine::luck::lots;

bool randomHit(float probability) { return lots().part() < probability; }

int randomInt(int least, int most) {
    if (most <= least) return least;
    // In 64 bits, because the distance between two ints can overflow an int.
    return int(least + int64_t(lots().below(uint64_t(int64_t(most) - least) + 1)));
}

float randomFloat(float least, float most) { return least + (most - least) * lots().part(); }
