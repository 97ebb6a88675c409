// The wall clock that the game reads: seconds since 1970 and the date in the device's time zone. Tests set it.
#pragma once

#include <ctime>

namespace engine::wallclock {

double now();
std::tm localDate(double time);
inline std::tm localDate() { return localDate(now()); }
double fromLocalDate(std::tm date);

// From here on the clock shows `time` and goes on with the engine's own steps instead of the real clock.
void set(double time);
void advance(double seconds);  // what each step does to a clock that was set
void useRealTime();

}  // namespace engine::wallclock
