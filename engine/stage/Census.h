// How much is alive, for those who look for what a screen leaves behind.
#pragma once

namespace engine::census {

int nodes();      // on stage or not
int timers();     // those that belong to no node
int listeners();  // to named events, of nodes and of others

}  // namespace engine::census
