// Which activities run, and for which stores and countries the build is meant.
#pragma once

#include <string>
#include <string_view>

// Whether a record is meant for this build: its channel ids, or "0" or "all".
bool isChannelMatch(std::string_view channels);
bool isDomesticChannel();
bool isInternationalVersion();

// As long as the server hasn't sent its activities, all are open.
bool isActivityOpening(int activity);
// "2024.05.01", or "05.01" without the year; "00.00" for an unknown activity.
std::string getActivityStartDate(int activity, bool withYear);
std::string getActivityEndDate(int activity, bool withYear);

// The hour in which minors may play: from eight in the evening, on weekends and on the holidays that are listed.
bool getUserAbleToEnter();

// Shops that are open during an activity only; there are none.
constexpr bool isActivityShop(int /*stage*/) { return false; }

// A font that has the letters of that language.
std::string replaceFontByLanCode(std::string_view font, int languageCode);
