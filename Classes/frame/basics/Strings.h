// Texts taken apart, measured, converted and put together again. Any bytes are safe to pass.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "frame/Prelude.h"

namespace utils {

// The number at the front of the text, after blanks and a sign; none when no digit is there, or when it is too large.
std::optional<int> toInt(std::string_view text);
std::optional<std::int64_t> toLong(std::string_view text);
std::optional<double> toDouble(std::string_view text);
int safeStoi(std::string_view text, int fallback);  // the fallback (logged) instead of none

bool strStartWith(std::string_view text, std::string_view prefix);
bool strContainServerMsgSeparator(std::string_view text);  // a player's name may hold none of them
std::string filterNoNumber(std::string_view text);         // its digits alone
std::string base64Decode(std::string_view text);

// "ffa800"; a part that isn't hexadecimal counts as 255.
Color strToColor3B(std::string_view text);
inline Color strToColor4B(std::string_view text) { return strToColor3B(text); }

std::string formatBytes(std::uint64_t size);              // 1536 is "1.50KB"
std::string floatPriceToString(float price, float keep);  // two decimals; with `keep` 0 no needless zeros

// These count characters as the game's own texts have them: a byte of ASCII, or three bytes.
int strLen(std::string_view text);
int strFind(std::string_view text, std::string_view sub);  // -1 when it isn't there
std::string strAt(std::string_view text, int index);       // "越界" outside the text

std::string subStr(std::string_view text, int start);  // from a byte on
// In a text of any length; a single match of more than 2,048 bytes may be cut or missed.
std::vector<std::string> reMatchAll(const std::string& text, const std::string& pattern);

// Cuts at each separator; empty pieces stay, but for one at the very end. Without a separator: into characters.
std::vector<std::string> strSplit(std::string_view text, std::string_view separator);
std::vector<int> strSplitToInt(std::string_view text, std::string_view separator);  // -1 for what is no number
std::string strVecJoin(const std::vector<std::string>& texts, std::string_view separator);
std::string intVecJoin(const std::vector<int>& numbers, std::string_view separator);

bool listHas(std::string_view ids, std::string_view id);  // whether "3,12" has exactly this id

// The entries of a text such as "3-2,7-10": each an id with its count, level or weight. What is neither is left out.
struct IdNumber {
    std::string id;
    int number = 0;
};
std::vector<IdNumber> idNumbers(std::string_view text);

void strReplace(std::string& text, std::string_view from, std::string_view to);  // every occurrence
void removeStr(std::vector<std::string>& texts, std::string_view text);
// Outside the text: the last line or, without `useLast`, nothing.
std::string readLine(std::string_view text, int index, bool useLast);

// The text at the index, or the fallback (logged) when the list is shorter.
std::string safeAt(const std::vector<std::string>& texts, int index, std::string_view fallback);

}  // namespace utils
