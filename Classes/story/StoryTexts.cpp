/*
 * Cuts UTF-8 text without breaking a character: advance goes on by bytes and then to the
 * character's end, and both cutting functions rely on it.
 */
#include "story/StoryTexts.h"

#include "frame/basics/Strings.h"
#include "frame/globals/Player.h"

namespace {

// In UTF-8 the later bytes of a character have the form 10xxxxxx.
bool continuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

bool isMark(char c) {
    return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || std::string_view(",.!? ~").find(c) != std::string::npos;
}

// So many bytes on, or at the end of the character that lies there.
size_t advance(const std::string& text, size_t at, size_t bytes) {
    at = std::min(at + bytes, text.size());
    while (at < text.size() && continuesCharacter(text[at])) ++at;
    return at;
}

}  // namespace

std::string tranlateOriWordsToReadableWords(std::string text) {
    utils::strReplace(text, "[[name]]", g_player_name);
    return text;
}

std::vector<std::string> splitSentenceIntoWords(const std::string& text) {
    std::vector<std::string> pieces;
    for (size_t at = 0; at < text.size(); at += pieces.back().size()) {
        // "Hello" gives "Hel", "l", "o": a capital is no mark, so it takes three bytes.
        pieces.push_back(text.substr(at, advance(text, at, isMark(text[at]) ? 1 : 3) - at));
    }
    return pieces;
}

int getStrLen(const std::string& text) { return int(text.size() - std::ranges::count_if(text, continuesCharacter)); }

std::string subStr(const std::string& text, int count) {
    size_t end = 0;
    // advance stops at the end, so too high a count returns the whole text.
    for (int i = 0; i < count; ++i) end = advance(text, end, 1);
    return text.substr(0, end);
}
