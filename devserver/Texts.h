// Messages and their lists, taken apart and put together.
#pragma once

#include <cstdint>
#include <map>
#include <sstream>
#include <string>
#include <vector>

namespace devserver {

using Texts = std::vector<std::string>;

Texts split(const std::string& text, char separator);
int64_t toNumber(const std::string& text);  // 0 when it is none

// As in the game's messages, the empty list is "0".
std::string list(char separator, const Texts& entries);
Texts entriesOf(const std::string& list, char separator = ',');
std::map<std::string, int64_t> countsOf(const std::string& list);  // "12-3,15-1", by id

// joined('-', 12, 3) is "12-3".
template <class... Fields>
std::string joined(char separator, const Fields&... fields) {
    std::ostringstream text;
    ((text << separator << fields), ...);
    return text.str().substr(1);
}

std::string readFile(const std::string& path);  // "" when it isn't there

}  // namespace devserver
