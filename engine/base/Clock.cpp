#include "engine/base/Clock.h"

#include <atomic>
#include <chrono>

namespace engine::wallclock {

namespace {
// What the clock was set to; not a number while it shows the real time. Other threads may read the clock.
std::atomic<double> setTime{NAN};
}  // namespace

double now() {
    const double time = setTime;
    if (!std::isnan(time)) return time;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}

std::tm localDate(double time) {
    const std::time_t seconds = std::time_t(std::floor(time));
    std::tm date{};
    localtime_r(&seconds, &date);
    return date;
}

double fromLocalDate(std::tm date) {
    date.tm_isdst = -1;  // the time zone knows better than a caller who moved the date by some days
    return double(std::mktime(&date));
}

void set(double time) { setTime = time; }
void advance(double seconds) { setTime = setTime + seconds; }
void useRealTime() { setTime = NAN; }

}  // namespace engine::wallclock
