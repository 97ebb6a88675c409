// Plays the sample world's levels as a steady player would: knows their menus, looks at bubbles, plates and machines,
// and taps, about three times a second. It follows lessons, uses no props, and works for a combo only in a level that
// it plays again for that star.
#pragma once

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

namespace Cook {

void join(Node& level);  // cooks there for as long as the level lives
void leave(Node& level);
void joinEveryLevel();  // from now on

}  // namespace Cook
