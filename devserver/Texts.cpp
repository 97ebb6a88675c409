/*
 * Takes apart and rebuilds the lists in messages, where "0" stands for no entries, and reads whole
 * files.
 */
#include "devserver/Texts.h"

#include <charconv>
#include <fstream>

namespace devserver {

// Empty pieces stay, except after the last separator: "a::b:" gives "a", "" and "b", and "" gives
// nothing.
Texts split(const std::string& text, char separator) {
    Texts pieces;
    std::istringstream stream(text);
    for (std::string piece; std::getline(stream, piece, separator);) pieces.push_back(piece);
    return pieces;
}

int64_t toNumber(const std::string& text) {
    int64_t number = 0;
    // Leading digits are enough, so "12x" gives 12; on failure or overflow the number stays 0.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

std::string list(char separator, const Texts& entries) {
    if (entries.empty()) return "0";
    std::string text;
    for (const std::string& entry : entries) text += separator + entry;
    return text.substr(1);
}

Texts entriesOf(const std::string& list, char separator) { return list == "0" ? Texts() : split(list, separator); }

std::map<std::string, int64_t> countsOf(const std::string& list) {
    std::map<std::string, int64_t> counts;
    for (const std::string& entry : entriesOf(list)) {
        const size_t dash = entry.find('-');
        // Repeated ids add up: "12-3,12-1" gives 4 for 12. Entries without a dash are skipped.
        if (dash != std::string::npos) counts[entry.substr(0, dash)] += toNumber(entry.substr(dash + 1));
    }
    return counts;
}

std::string readFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::ostringstream content;  // many times as fast as letter by letter
    content << file.rdbuf();
    return std::move(content).str();
}

}  // namespace devserver
