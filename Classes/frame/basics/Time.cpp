/*
 * Reads the device's clock in whole seconds and turns timestamps into dates, remaining times and
 * back. Timestamps from outside are first held within the calendar's range, then compared with
 * getNow or written out through one shared formatter.
 */
#include "frame/basics/Time.h"

#include "engine/base/Clock.h"
#include "frame/basics/Strings.h"

namespace utils {

namespace {

constexpr std::int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
constexpr std::int64_t CalendarEnd = 253402300799;  // the year 9999 ends

// Must come before the subtraction of the present time, which could overflow with an extreme
// timestamp; it also keeps a count of days within an int.
std::int64_t inCalendar(std::int64_t timestamp) { return std::clamp(timestamp, -CalendarEnd, CalendarEnd); }

std::string formatted(const std::tm& date, const char* format) {
    char text[64];
    // strftime returns the length it wrote, or 0 if the text doesn't fit, which gives an empty
    // string.
    return {text, std::strftime(text, sizeof text, format, &date)};
}

}  // namespace

std::int64_t getNow() { return std::int64_t(std::floor(wallclock::now())); }

std::string getLocalDate() { return formatted(wallclock::localDate(double(getNow())), "%Y%m%d"); }

std::string getShortDate() {
    const std::tm date = wallclock::localDate(double(getNow()));
    return intVecJoin({date.tm_year + 1900, date.tm_mon + 1, date.tm_mday}, ".");
}

// Division cuts towards zero: 90000 seconds ahead is 1, and less than a day ahead or past is 0.
int getTimeToNowD(std::int64_t timestamp) { return int((inCalendar(timestamp) - getNow()) / Day); }

std::string getTimeToNowDHM(std::int64_t timestamp, std::string_view dayUnit, std::string_view hourUnit,
                            std::string_view minuteUnit) {
    // With 93784 seconds left, the parts are 1, 2 and 3; the last 4 seconds are dropped.
    const std::int64_t rest = inCalendar(timestamp) - getNow();
    std::string text;
    text.append(std::to_string(rest / Day)).append(dayUnit);
    text.append(std::to_string(rest % Day / Hour)).append(hourUnit);
    text.append(std::to_string(rest % Hour / Minute)).append(minuteUnit);
    return text;
}

std::int64_t strToTimeStamp(std::string_view text) {
    const std::vector<int> fields = strSplitToInt(text, "-");
    // A field that is no number arrives as -1 and fails here. The size is checked first because
    // the range needs five fields; further ones are ignored.
    const auto isSound = [](int field) { return field >= 0 && field <= 9999; };
    if (fields.size() < 5 || !std::all_of(fields.begin(), fields.begin() + 5, isSound)) return 0;

    std::tm date{};
    date.tm_year = fields[0] - 1900;
    date.tm_mon = fields[1] - 1;
    date.tm_mday = fields[2];
    date.tm_hour = fields[3];
    date.tm_min = fields[4];
    // Negative means that it isn't known whether summer time applies on that date.
    date.tm_isdst = -1;
    return std::int64_t(wallclock::fromLocalDate(date));
}

std::string formatTimestamp(std::int64_t milliseconds) {
    return formatted(wallclock::localDate(double(inCalendar(milliseconds / 1000))), "%Y-%m-%d %H:%M:%S");
}

}  // namespace utils
