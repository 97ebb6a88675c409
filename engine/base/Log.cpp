/*
 * Fills a pattern with arguments that have already become text, and hands the finished line to the
 * sink or, without one, to stderr. The header's templates test debugOn before any text is made, so
 * write doesn't ask for it again.
 */
#include "engine/base/Log.h"

#include <cstdio>

namespace engine::log {

bool debugOn = false;

namespace {
std::function<void(Level, std::string_view)> sink;
}

void setSink(std::function<void(Level, std::string_view)> newSink) { sink = std::move(newSink); }

namespace detail {

void write(Level level, std::string_view line) {
    if (sink) return sink(level, line);
    std::fprintf(stderr, "%s%.*s\n", level == Level::Warning ? "warning: " : "", int(line.size()), line.data());
}

std::string format(std::string_view pattern, std::initializer_list<Argument> arguments) {
    std::string line;
    auto argument = arguments.begin();
    for (size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] != '%') {
            line += pattern[i];
            continue;
        }
        if (i + 1 < pattern.size() && pattern[i + 1] == '%') {
            line += pattern[++i];
            continue;
        }
        // Width, precision and length are skipped, not obeyed: 3.14159 for "%.2f" gives "3.14159".
        while (i + 1 < pattern.size() &&
               std::string_view("0123456789.-+lhz").find(pattern[i + 1]) != std::string_view::npos)
            ++i;
        if (i + 1 < pattern.size()) ++i;  // the conversion letter
        // A place with no argument left stays empty, and surplus arguments are dropped.
        if (argument != arguments.end()) line += (argument++)->text;
    }
    return line;
}

}  // namespace detail
}  // namespace engine::log
