#include "level/rules/TapSeries.h"

#include <utility>

namespace {

constexpr float FirstWindow = 0.2f, WindowPerTap = 0.1f;

}  // namespace

bool TapSeries::onPlate(const void* plate, float tapsToDrop) {
    const bool again = std::exchange(_plate, plate) == plate;
    _count = again ? _count + 1 : 1;
    _window = again ? _window + WindowPerTap : FirstWindow;
    if (float(_count) < tapsToDrop) return false;
    if (_window > 0) return served(), true;
    _count = 1;
    _window = FirstWindow;
    return false;
}

bool TapSeries::onMachine(const void* machine, float tapsToDrop) {
    _count = std::exchange(_machine, machine) == machine ? _count + 1 : 0;
    if (float(_count) < tapsToDrop) return false;
    _count = 0;
    return true;
}
