// Luck. Every draw of the game goes through here, never through `rand`, so that a seed decides them all.
#pragma once

#include <iterator>
#include <utility>

bool randomHit(float probability);
int randomInt(int least, int most);  // both count; `least` when there is nothing between them
float randomFloat(float least, float most);

// One of a list that isn't empty.
template <class List>
auto randomPick(const List& list) {
    return *std::next(std::begin(list), randomInt(0, int(std::size(list)) - 1));
}

template <class List>
void randomShuffle(List& list) {
    for (int last = int(std::size(list)) - 1; last > 0; --last) std::swap(list[last], list[randomInt(0, last)]);
}
