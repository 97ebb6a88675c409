// The device's time as the game shows and compares it. Timestamps are seconds since 1970 unless they say milliseconds.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace utils {

std::int64_t getNow();
std::string getLocalDate();  // today as "20230120": what happens once a day is stored under it
std::string getShortDate();  // or as "2023.1.20"

int getTimeToNowD(std::int64_t timestamp);  // whole days left; negative when long past
std::string getTimeToNowDHM(std::int64_t timestamp, std::string_view dayUnit, std::string_view hourUnit,
                            std::string_view minuteUnit);

std::int64_t strToTimeStamp(std::string_view text);      // "2023-01-20-10-00" in local time; 0 for anything else
std::string formatTimestamp(std::int64_t milliseconds);  // "2023-01-20 10:00:00" in local time

}  // namespace utils
