// Adding up numbers that the server names: what lies beyond the largest or the least number ends there.
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

namespace utils {

constexpr int bounded(std::int64_t exact) {
    using Range = std::numeric_limits<int>;
    return int(std::clamp<std::int64_t>(exact, Range::min(), Range::max()));
}

constexpr int sum(int a, int b) { return bounded(std::int64_t(a) + b); }
constexpr int difference(int a, int b) { return bounded(std::int64_t(a) - b); }

}  // namespace utils
