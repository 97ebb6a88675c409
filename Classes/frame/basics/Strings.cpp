/*
 * Parses numbers and colours, prints sizes and prices, and cuts, searches and joins texts. The
 * number readers share one parser and differ in how they report a failure: as an empty optional,
 * or as a logged warning with a fallback. Lists in text form all go through strSplit, so its
 * treatment of empty pieces holds for them too. Positions are counted in two ways: strLen, strFind
 * and strAt count characters by the game's rule, while subStr counts bytes.
 */
#include "frame/basics/Strings.h"

#include <charconv>
#include <regex>

#include "engine/base/Log.h"
#include "net/Cipher.h"

namespace utils {

namespace {

constexpr std::string_view ServerMsgSeparators = ":,&-_|.";
constexpr std::ptrdiff_t LongestMatch = 2048;  // bytes: the library's matcher takes some stack for each

// Where char is signed, bytes from 0x80 up are negative and would pass as plain without the cast.
constexpr bool isPlain(char byte) { return static_cast<unsigned char>(byte) < 0x80; }

// How many bytes the character at the front of the text has by the game's own rule.
size_t gameCharacter(std::string_view text) { return std::min<size_t>(isPlain(text[0]) ? 1 : 3, text.size()); }

// The same by the number of leading ones in a UTF-8 character's first byte.
size_t utf8Character(std::string_view text) {
    // A first byte of 0xE4 begins with three ones, so the character has 3 bytes. None means a
    // plain character, and a single one marks a stray following byte, which is taken alone.
    const int ones = std::countl_one(static_cast<unsigned char>(text[0]));
    return std::min<size_t>(ones < 2 ? 1 : ones, text.size());
}

template <class Number>
std::errc parse(std::string_view text, Number& number) {
    // std::from_chars skips no blanks and takes no plus sign, so both are removed beforehand. A
    // text of blanks becomes empty and fails.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    // "+-5" keeps its plus and so fails, instead of being read as -5.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    // Where the number ended isn't looked at: "12abc" gives 12.
    return std::from_chars(text.data(), text.data() + text.size(), number).ec;
}

template <class Number>
std::optional<Number> parsed(std::string_view text) {
    Number number = 0;
    return parse(text, number) == std::errc() ? std::optional(number) : std::nullopt;
}

uint8_t colorPart(std::string_view digits) {
    int value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    // Missing digits count as 0 without a warning, so the short colour "FF" becomes 255, 0, 0.
    if (digits.empty()) return 0;
    // The end is checked here, unlike in `parse`: "1G" is refused instead of being read as 1. The
    // sign is checked because from_chars accepts a minus.
    if (error == std::errc() && end == digits.data() + digits.size() && value >= 0) return uint8_t(value);
    log::warn("非法16进制数");
    return 255;
}

template <class List, class ToText>
std::string join(const List& list, std::string_view separator, ToText toText) {
    std::string joined;
    for (const auto& entry : list) {
        // Compares addresses, not contents, so an entry equal to the first still gets its
        // separator.
        if (&entry != &list.front()) joined += separator;
        joined += toText(entry);
    }
    return joined;
}

// The result must fit in 63 characters, because snprintf returns the full length even when it cuts
// the text. The greatest float takes 42 with "%.2f".
std::string printed(const char* format, double number) {
    char text[64];
    return {text, size_t(std::snprintf(text, sizeof text, format, number))};
}

}  // namespace

std::optional<int> toInt(std::string_view text) { return parsed<int>(text); }
std::optional<std::int64_t> toLong(std::string_view text) { return parsed<std::int64_t>(text); }
std::optional<double> toDouble(std::string_view text) { return parsed<double>(text); }

int safeStoi(std::string_view text, int fallback) {
    int value = 0;
    const std::errc error = parse(text, value);
    if (error == std::errc()) return value;
    if (error == std::errc::result_out_of_range)
        log::warn("转换后的数值超出范围: %s", "too large for an int");
    else
        log::warn("无效参数: %s", "no number");
    return fallback;
}

bool strStartWith(std::string_view text, std::string_view prefix) { return text.starts_with(prefix); }

bool strContainServerMsgSeparator(std::string_view text) {
    return text.find_first_of(ServerMsgSeparators) != std::string_view::npos;
}

std::string base64Decode(std::string_view text) { return base64_decode(text); }

// Signs and points go as well: "-1.5" becomes "15".
std::string filterNoNumber(std::string_view text) {
    std::string digits;
    std::copy_if(text.begin(), text.end(), std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    return digits;
}

Color strToColor3B(std::string_view text) {
    // The start is held to the text's length, since substr throws beyond it. Six digits are
    // expected with nothing in front of them.
    const auto part = [&](size_t at) { return colorPart(text.substr(std::min(at, text.size()), 2)); };
    return {part(0), part(2), part(4)};
}

std::string formatBytes(std::uint64_t size) {
    constexpr const char* Units[] = {"B", "KB", "MB", "GB", "TB", "PB", "EB", "ZB", "YB"};
    double value = double(size);
    size_t unit = 0;
    for (; value >= 1024 && unit + 1 < std::size(Units); ++unit) value /= 1024;
    // Whole values lose their decimals: 2048 gives "2KB", 1536 gives "1.50KB".
    return printed(value == std::floor(value) ? "%.0f" : "%.2f", value) + Units[unit];
}

std::string floatPriceToString(float price, float keep) {
    std::string text = printed("%.2f", price);
    if (keep != 0) return text;
    // The point stops the search, so zeros before it are kept: "100.00" becomes "100." and then
    // "100", while "12.50" becomes "12.5".
    text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.')) text.pop_back();
    return text;
}

int strLen(std::string_view text) {
    int count = 0;
    for (; !text.empty(); text.remove_prefix(gameCharacter(text))) ++count;
    return count;
}

// The result counts characters, not bytes: "b" is at 2 in "a中b". Moving on by whole characters
// also means that no match begins in the middle of one.
int strFind(std::string_view text, std::string_view sub) {
    if (sub.empty()) return 0;
    for (int index = 0; text.size() >= sub.size(); ++index) {
        if (text.starts_with(sub)) return index;
        text.remove_prefix(gameCharacter(text));
    }
    return -1;
}

std::string strAt(std::string_view text, int index) {
    for (; index > 0 && !text.empty(); --index) text.remove_prefix(gameCharacter(text));
    // Out of range gives this marker text, not an empty one, so a caller can't test for empty().
    if (index < 0 || text.empty()) return "越界";
    return std::string(text.substr(0, gameCharacter(text)));
}

std::string subStr(std::string_view text, int start) {
    if (start < 0 || size_t(start) >= text.size()) return {};
    return std::string(text.substr(start));
}

// Stretch by stretch, each with room behind it for the matches that begin in it.
std::vector<std::string> reMatchAll(const std::string& text, const std::string& pattern) {
    using namespace std::regex_constants;
    // A pattern that is no valid expression throws std::regex_error here.
    const std::regex expression(pattern);
    std::vector<std::string> matches;
    for (auto from = text.begin();;) {
        // A text of 5000 bytes takes two rounds: the first sees 4096 bytes and keeps matches that
        // begin in the first 2048, the second sees the rest.
        const bool last = text.end() - from <= 2 * LongestMatch;
        const auto to = last ? text.end() : from + 2 * LongestMatch, stretchEnd = last ? to : from + LongestMatch;
        // Within the text, the first flag lets anchors and word boundaries look at the byte before
        // `from`, and the second keeps "$" from matching at a cut that isn't the text's end.
        const auto place =
            (from == text.begin() ? match_default : match_prev_avail) | (last ? match_default : match_not_eol);
        for (std::sregex_iterator match(from, to, expression, place), end; match != end; ++match) {
            // A match that begins this late may be cut short by the end of the window, so the next
            // round finds it again with more room.
            if (!last && (*match)[0].first >= stretchEnd) break;
            matches.push_back(match->str());
            from = (*match)[0].second;
        }
        if (last) return matches;
        // A match that ran beyond its stretch moves the start further, so that no byte is matched
        // twice.
        from = std::max(from, stretchEnd);
    }
}

// Empty pieces count except after a last separator: "a,,b," gives "a", "" and "b", and an empty
// text gives nothing. An empty separator cuts into single UTF-8 characters.
std::vector<std::string> strSplit(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        const size_t length = separator.empty() ? utf8Character(text) : std::min(text.find(separator), text.size());
        pieces.emplace_back(text.substr(0, length));
        text.remove_prefix(std::min(length + separator.size(), text.size()));
    }
    return pieces;
}

std::vector<int> strSplitToInt(std::string_view text, std::string_view separator) {
    std::vector<int> numbers;
    // An unreadable piece becomes -1 instead of being left out, so the numbers keep their places.
    for (const std::string& piece : strSplit(text, separator)) numbers.push_back(safeStoi(piece, -1));
    return numbers;
}

std::string strVecJoin(const std::vector<std::string>& texts, std::string_view separator) {
    return join(texts, separator, [](const std::string& text) -> const std::string& { return text; });
}

std::string intVecJoin(const std::vector<int>& numbers, std::string_view separator) {
    return join(numbers, separator, [](int number) { return std::to_string(number); });
}

bool listHas(std::string_view ids, std::string_view id) {
    const std::vector<std::string> pieces = strSplit(ids, ",");
    // Compares whole pieces: "12" isn't found in "112,120", as it would be by a plain search.
    return std::find(pieces.begin(), pieces.end(), id) != pieces.end();
}

std::vector<IdNumber> idNumbers(std::string_view text) {
    std::vector<IdNumber> entries;
    for (const std::string& entry : strSplit(text, ",")) {
        const std::vector<std::string> parts = strSplit(entry, "-");
        // An entry without a second part is left out, and further parts are ignored: "7-100-200"
        // gives 7 and 100.
        if (parts.size() >= 2) entries.push_back({parts[0], safeStoi(parts[1], 0)});
    }
    return entries;
}

void strReplace(std::string& text, std::string_view from, std::string_view to) {
    if (from.empty()) return;
    std::string replaced;
    size_t copied = 0;
    // The search goes on in the old text behind each match, so what was put in isn't searched
    // again: "a" to "aa" comes to an end.
    for (size_t at; (at = text.find(from, copied)) != std::string::npos; copied = at + from.size())
        replaced.append(text, copied, at - copied).append(to);
    if (copied > 0) text = replaced.append(text, copied);
}

void removeStr(std::vector<std::string>& texts, std::string_view text) {
    // Compares with a copy, because `text` may point into one of the entries that erasing moves or
    // destroys.
    std::erase_if(texts, [gone = std::string(text)](const std::string& entry) { return entry == gone; });
}

std::string readLine(std::string_view text, int index, bool useLast) {
    const std::vector<std::string> lines = strSplit(text, "\n");
    // The sign is tested first, as a negative index would become a huge size_t.
    if (index >= 0 && size_t(index) < lines.size()) return lines[index];
    return useLast && !lines.empty() ? lines.back() : "";
}

std::string safeAt(const std::vector<std::string>& texts, int index, std::string_view fallback) {
    if (index >= 0 && size_t(index) < texts.size()) return texts[index];
    log::debug("取值超出范围:%s", index);
    return std::string(fallback);
}

}  // namespace utils
