// Which buttons the hub offers the player now, and what they say.
#pragma once

#include <cstdint>
#include <string>

#include "data/ActivityButtons.h"

// Of ActivityInfo.json, in its order.
RefList<activityClass> listedActivities(const RefList<activityClass>& table);  // behind the left column's button
RefList<activityClass> offeredActivities(const RefList<activityClass>& table, bool hasGift);  // the right column

std::int64_t nextActivityEnd();  // of those that still run; never, if none does

bool isChallengeUnlocked();

std::string getGreetNumWord(int likes);  // 12345 is "1.2万"
int minutesIn(int seconds);              // a minute that has begun counts
