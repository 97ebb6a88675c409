// Where the player has tapped lately, and who took it: tells whether a finger can mean what it touches, or only goes on
// tapping where something else was.
#pragma once

#include "engine/stage/Pressable.h"

namespace engine::recentTaps {

void note(const Touch& touch, Node* taker);  // null: nobody kept it

void forget();

// Whether the player has seen it before the finger came down. The time is that since when it is in sight.
bool canMean(const Touch& touch, const Pressable& widget, double inSightSince);

}  // namespace engine::recentTaps
