// Reads what a person typed as a number.
#pragma once

#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

namespace engine {

// None when the text is anything but one number.
template <class Number>
std::optional<Number> numberIn(std::string_view text) {
    Number number{};
    const char* const end = text.data() + text.size();
    const auto [rest, error] = std::from_chars(text.data(), end, number);
    if (error != std::errc() || rest != end || !std::isfinite(double(number))) return std::nullopt;
    return number;
}

}  // namespace engine
