// "Congratulations!", letter by letter, over whatever the player has won.
#pragma once

#include "frame/windows/Canvas.h"

// Each letter is two labels: a filled one over a white outline of itself.
Canvas::Spec rewardLetter(Vec2 at, float height);
Canvas::Spec rewardLetterOutline(Vec2 at, float height);

// From next to nothing to that scale, after a moment.
void popUp(Node& node, float scale);
