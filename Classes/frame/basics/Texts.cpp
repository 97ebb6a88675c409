/*
 * Looks up the game's texts by key in three separate lists and takes apart texts that carry
 * separators or markers. For a story text, SearchStringFunction comes first and lists its markers;
 * that list then goes with the same text into SwapStringFunction, which puts the player's name in.
 * The cutting and replacing of delimited texts is left to utils, while the cutting at single
 * characters is done here.
 */
#include "frame/basics/Texts.h"

#include "data/LanguageTexts.h"
#include "engine/base/Missing.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Screens.h"

namespace {

constexpr std::string_view PlayerMarker = "NAME";

// Goes through the list from its start, so the first of several entries with the same key wins. A
// key that isn't there is noted as missing, and the caller still gets a text it can show.
std::string find(const RefList<descriptionClassWithKey>& texts, std::string_view key) {
    const auto found = std::find_if(texts.begin(), texts.end(), [&](const auto& text) { return text->ID == key; });
    if (found != texts.end()) return (*found)->name;
    missing::note("text", key);
    return "未知";
}

// 7 becomes "07"; a number of three digits keeps them all.
std::string twoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

// Takes "NAME" from "NAME-4-11"; a marker without a hyphen is its own key.
std::string_view keyOf(std::string_view marker) { return marker.substr(0, marker.find('-')); }

}  // namespace

std::string getLanTextByCode(std::string_view key) { return find(g_allTextInLanguage, key); }
std::string getStartLanTextByCode(std::string_view key) { return find(g_allTextStartLanguage, key); }
std::string getLanTextStoryByCode(std::string_view key) { return find(g_allTextStoryLanguage, key); }

std::vector<std::string> SplitString(std::string_view text, std::string_view separator) {
    return utils::strSplit(text, separator);
}

void SplitString(std::string_view text, std::vector<std::string>& pieces, std::string_view separator) {
    for (std::string& piece : SplitString(text, separator)) pieces.push_back(std::move(piece));
}

// The markers are replaced one after another in the same text, so a value that itself holds a
// later marker has that one replaced too.
std::string filledText(std::string text, std::initializer_list<std::pair<const char*, std::string>> markers) {
    for (const auto& [marker, value] : markers) utils::strReplace(text, marker, value);
    return text;
}

std::string& replace_str(std::string& text, std::string_view from, std::string_view to) {
    utils::strReplace(text, from, to);
    return text;
}

// Leaves the text as it is and returns false when nothing matches. An empty `from` matches at the
// front, so `to` is then inserted there.
bool StringReplace(std::string& text, std::string_view from, std::string_view to) {
    const size_t at = text.find(from);
    if (at == std::string::npos) return false;
    text.replace(at, from.size(), to);
    return true;
}

// Positions count from 1 and include the brackets: "Hi [[NAME]]" gives "NAME-4-11". Empty brackets
// are passed over, and an opening without a close ends the search with the markers found so far.
std::vector<std::string> SearchStringFunction(std::string_view text) {
    std::vector<std::string> markers;
    for (size_t open = 0; (open = text.find("[[", open)) != std::string_view::npos;) {
        const size_t close = text.find("]]", open);
        if (close == std::string_view::npos) break;
        const std::string key(text.substr(open + 2, close - open - 2));
        if (!key.empty()) markers.push_back(key + "-" + std::to_string(open + 1) + "-" + std::to_string(close + 2));
        open = close + 2;
    }
    return markers;
}

std::string SwapStringFunction(std::string_view text, std::string_view name, const std::vector<std::string>& markers) {
    const auto isMarked = [&](std::string_view key) {
        return std::any_of(markers.begin(), markers.end(), [&](const auto& marker) { return keyOf(marker) == key; });
    };
    // Without a marker for the name, the text comes back untouched, brackets and braces included.
    if (!isMarked(PlayerMarker)) return std::string(text);

    std::string filled;
    // The cut drops every bracket and brace, so a marked key other than the name gets its "[[" and
    // "]]" back for whoever fills it in later.
    for (const std::string& piece : SwapStringFunction_Split(text, "{[]}")) {
        if (piece == PlayerMarker)
            filled += name;
        else
            filled += isMarked(piece) ? "[[" + piece + "]]" : piece;
    }
    return filled;
}

std::vector<std::string> SearchStringFunction_Split(std::string_view text, std::string_view characters) {
    std::vector<std::string> pieces;
    for (size_t start; (start = text.find_first_not_of(characters)) != std::string_view::npos;) {
        text.remove_prefix(start);
        // The last piece has no character after it; the search then gives npos, and the minimum
        // takes the rest of the text.
        const size_t length = std::min(text.find_first_of(characters), text.size());
        pieces.emplace_back(text.substr(0, length));
        text.remove_prefix(length);
    }
    return pieces;
}

std::vector<std::string> SwapStringFunction_Split(std::string_view text, std::string_view characters) {
    return SearchStringFunction_Split(text, characters);
}

// Hours aren't cut at a day: 93784 seconds are "26:03:04".
std::string translateIntSecsToStr2(int seconds) {
    return twoDigits(seconds / 3600) + ":" + twoDigits(seconds / 60 % 60) + ":" + twoDigits(seconds % 60);
}

// Days go in front and the rest of the day is left to the function above: 93784 is "1:02:03:04".
std::string translateIntSecsToStr(int seconds) {
    return std::to_string(seconds / 86400) + ":" + translateIntSecsToStr2(seconds % 86400);
}
