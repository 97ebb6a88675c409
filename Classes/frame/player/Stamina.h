// The player's stamina as the top bars of the hub and of a level's result tell it.
#pragma once

#include <string>

inline constexpr int StaminaRestoreMinutes = 15;  // for one point

bool isStaminaFull();
std::string minutesText(int minutes);
std::string staminaTimeText(int minutesLeft);  // to the next point, or the word for "full"
