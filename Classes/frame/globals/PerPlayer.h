// What belongs to one player, and so must not reach the next who logs in on this device without a new launch.
//
//     std::vector<int> seenOffers;
//     const PerPlayer ofPlayer(seenOffers, g_player_gold);  // they go back to the values that they have now
#pragma once

#include <functional>

struct PerPlayer {
    template <class... State>
    explicit PerPlayer(State&... state) {
        (add([&state, first = state] { state = first; }), ...);
    }
    explicit PerPlayer(void (*forget)()) { add(forget); }  // where an assignment won't do

  private:
    static void add(std::function<void()> forget);
};

// Only while no scene of the player's is left: they count on what they have loaded.
void forgetPlayer();
