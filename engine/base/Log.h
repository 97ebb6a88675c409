// Log lines. `debug` costs one test while it is off; `warn` always writes.
#pragma once

#include <charconv>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine::log {

enum class Level { Debug, Warning };

extern bool debugOn;

// Takes over every line, for tests that expect one; an empty function gives the lines back to the terminal.
void setSink(std::function<void(Level, std::string_view)> sink);

namespace detail {

void write(Level level, std::string_view line);

struct Argument {
    std::string text;
    Argument(std::string_view value) : text(value) {}
    Argument(const std::string& value) : text(value) {}
    Argument(const char* value) : text(value ? value : "(null)") {}
    Argument(bool value) : text(value ? "1" : "0") {}
    template <class T>
    requires std::is_arithmetic_v<T> Argument(T value) {
        char digits[64];
        text.assign(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    }
};

// Puts the arguments, whatever their type, in the places of "%s", "%d", "%.2f" and so on; "%%" is a percent sign.
std::string format(std::string_view pattern, std::initializer_list<Argument> arguments);

}  // namespace detail

template <class... Arguments>
inline void debug(const char* pattern, const Arguments&... arguments) {
    if (debugOn) detail::write(Level::Debug, detail::format(pattern, {detail::Argument(arguments)...}));
}

template <class... Arguments>
inline void warn(const char* pattern, const Arguments&... arguments) {
    detail::write(Level::Warning, detail::format(pattern, {detail::Argument(arguments)...}));
}

}  // namespace engine::log
