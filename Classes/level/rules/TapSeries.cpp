/*
 * Keeps one running count that starts afresh when another plate or another machine is tapped than
 * the last of its sort.
 */
#include "level/rules/TapSeries.h"

#include <utility>

namespace {

constexpr double FirstWindow = 0.2, WindowPerTap = 0.1;  // seconds

}  // namespace

bool TapSeries::onPlate(const void* plate, double time, float tapsToDrop) {
    const bool again = std::exchange(_plate, plate) == plate;
    _count = again ? _count + 1 : 1;
    // The window grows from its old end and not from this tap: the third tap must come within 0.4
    // seconds of the first.
    _until = again ? _until + WindowPerTap : time + FirstWindow;
    if (float(_count) < tapsToDrop) return false;
    if (time < _until) return served(), true;
    _count = 1;
    _until = time + FirstWindow;
    return false;
}

bool TapSeries::onMachine(const void* machine, float tapsToDrop) {
    // The first tap on a machine counts as 0, so a limit of 2 takes three taps.
    _count = std::exchange(_machine, machine) == machine ? _count + 1 : 0;
    if (float(_count) < tapsToDrop) return false;
    _count = 0;
    return true;
}
