// Which events run for a player.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

enum EventId {
    SignInEvent = 4,
    Championship = 5,
    IceCreamDay = 6,
    FoodCollector = 8,
    MeetInTown = 10,
    FoodFestival = 11
};

bool isEventOn(const Player& player, int event);

}  // namespace devserver
