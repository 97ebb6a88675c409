// How the story's words come onto the screen, a piece at a time.
#pragma once

#include <string>
#include <vector>

inline constexpr const char* StoryFont = "江城圆体 600W.ttf";

std::string tranlateOriWordsToReadableWords(std::string text);  // "[[name]]" becomes the player's name

// Of a dialogue: a small letter, digit or mark, or else three bytes; never half a character.
std::vector<std::string> splitSentenceIntoWords(const std::string& text);

// Of a caption, in characters.
int getStrLen(const std::string& text);
std::string subStr(const std::string& text, int count);
