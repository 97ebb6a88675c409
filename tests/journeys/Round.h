// The veteran's round: every button of the hub and every window that a player can reach, with something done in each.
// Each of its journeys ends by naming the windows that it must have met.
#pragma once

#include "journeys/Journey.h"

class Round : public Journey {
  protected:
    Round() : Journey(true) {}

    void arrive() {
        start();
        expectTheBooks();
    }
    // The stand-in's commands set the scene, and the player comes back to it.
    void arriveAfter(const std::vector<std::string>& commands) {
        start();
        for (const std::string& line : commands) command(line);
        arrive();
    }
};
