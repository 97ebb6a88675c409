// Which names a player may take.
#pragma once

#include <string>
#include <string_view>

inline constexpr int LongestName = 8;  // characters

// No word of the language's list of forbidden ones stands in it, byte for byte.
bool judgeInputName(std::string_view name);

// That, and none of the characters that the server's messages are cut at.
bool isNameAllowed(std::string_view name);
