// The game's texts by their keys, and the functions that take delimited texts and story texts apart.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The text in the player's language; "未知" when there is none.
std::string getLanTextByCode(std::string_view key);
std::string getStartLanTextByCode(std::string_view key);  // while the game starts up
std::string getLanTextStoryByCode(std::string_view key);

// The text with each of these markers, such as "{{num}}", replaced in turn.
std::string filledText(std::string text, std::initializer_list<std::pair<const char*, std::string>> markers);

// Cuts at each separator; empty pieces stay, but for one at the very end.
std::vector<std::string> SplitString(std::string_view text, std::string_view separator);
void SplitString(std::string_view text, std::vector<std::string>& pieces, std::string_view separator);  // appends

std::string& replace_str(std::string& text, std::string_view from, std::string_view to);  // every occurrence
bool StringReplace(std::string& text, std::string_view from, std::string_view to);        // the first one

// The markers of a story text, such as "[[NAME]]", each as key-start-end.
std::vector<std::string> SearchStringFunction(std::string_view text);
// The text with "[[NAME]]" filled in, by the markers that were found in it.
std::string SwapStringFunction(std::string_view text, std::string_view name, const std::vector<std::string>& markers);

// Cut at every one of these characters, without empty pieces.
std::vector<std::string> SearchStringFunction_Split(std::string_view text, std::string_view characters);
std::vector<std::string> SwapStringFunction_Split(std::string_view text, std::string_view characters);

std::string translateIntSecsToStr2(int seconds);  // "25:00:00"
std::string translateIntSecsToStr(int seconds);   // "1:01:00:00"
