/*
 * Reads a JSON file as a stream and hands its rows to a Table, without building a document in
 * memory. readRows loads the text and runs the parser, which calls RowFinder for each token;
 * RowFinder tracks the depth and passes on only the known keys of objects directly inside the
 * root's "data" list. The store functions then turn each text into the type of its field. Rows are
 * handed out before the end of the file has been checked, so the caller must drop them when
 * readRows answers false.
 */
#include "data/Table.h"

#include <rapidjson/reader.h>

#include <cfloat>
#include <charconv>

#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/system/Files.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Screens.h"

std::string languageFile(std::string_view stem) {
    return std::string(stem) + "Lan" + std::to_string(g_languageCode) + ".json";
}

namespace table {
namespace {

// Follows the parser through a file and picks out the rows of its list "data".
class RowFinder : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, RowFinder> {
  public:
    RowFinder(const std::vector<std::string_view>& keys, const std::function<void()>& row,
              const std::function<void(size_t, std::string_view)>& value)
        : keys(keys), filled(keys.size()), row(row), value(value) {}

    bool Key(const char* text, rapidjson::SizeType length, bool) {
        const std::string_view name(text, length);
        if (depth == InRoot) {
            // Only the first "data" of the root counts. Any later key clears the flag, so a list
            // under another name is not taken for the rows.
            listFollows = !listSeen && name == "data";
            listSeen |= listFollows;
        } else if (depth == InRow && inList) {
            current = find(name);
        }
        return true;
    }

    bool String(const char* text, rapidjson::SizeType length, bool) { return take({text, length}); }
    bool Int(int number) { return takeNumber(number); }
    bool Uint(unsigned number) { return takeNumber(number); }
    bool Int64(int64_t number) { return takeNumber(number); }
    bool Uint64(uint64_t number) { return takeNumber(number); }
    bool Double(double number) { return takeNumber(number); }

    // The depth counts objects and arrays alike: the root is 1, its list 2, a row 3. Whatever is
    // nested in a row lies at 4 or deeper and is passed over.
    bool StartArray() {
        if (depth == InRoot && listFollows) inList = true;
        ++depth;
        return true;
    }
    bool EndArray(rapidjson::SizeType) {
        if (--depth == InRoot) inList = false;
        return true;
    }
    bool StartObject() {
        // A new row starts with no key filled and with the search back at the first column.
        if (++depth == InRow && inList) {
            std::fill(filled.begin(), filled.end(), false);
            next = 0;
            row();
        }
        return true;
    }
    bool EndObject(rapidjson::SizeType) {
        --depth;
        // A null, true, false or nested value never reaches take, so the key would stay current
        // and could claim a text that belongs to no key.
        current = None;  // its last key may have had no value to take
        return true;
    }

  private:
    enum { InRoot = 1, InList, InRow };
    static constexpr size_t None = -1;

    // Rows mostly carry their keys in the same order, so the next key is tried first.
    size_t find(std::string_view name) {
        // With keys ID, title, content and next at 1, "title" matches at once; if the row skips
        // it, "content" matches on the second try. The remainder wraps the search round to the
        // start.
        for (size_t i = 0; i < keys.size(); ++i) {
            const size_t key = (next + i) % keys.size();
            if (keys[key] != name) continue;
            next = key + 1;
            // A key already filled answers None, so the first of equal keys wins.
            return filled[key] ? None : key;
        }
        return None;
    }

    // The text points into the parse buffer or at digits on the stack, so the receiver must copy
    // it before returning.
    bool take(std::string_view text) {
        if (depth == InRow && inList && current != None) {
            filled[current] = true;
            value(current, text);
            current = None;
        }
        return true;
    }

    template <class Number>
    bool takeNumber(Number number) {
        // Wide enough for all: a 64-bit integer needs at most 20 characters and the shortest form
        // of a double 24.
        char digits[32];
        return take({digits, size_t(std::to_chars(digits, digits + sizeof digits, number).ptr - digits)});
    }

    const std::vector<std::string_view>& keys;
    std::vector<char> filled;
    const std::function<void()>& row;
    const std::function<void(size_t, std::string_view)>& value;
    int depth = 0;
    bool listFollows = false;
    bool listSeen = false;
    bool inList = false;
    size_t current = None;
    size_t next = 0;
};

}  // namespace

void store(std::string_view text, std::vector<std::string>& field) { field = utils::strSplit(text, ","); }

int toInt(std::string_view text) { return utils::toInt(text).value_or(0); }

float toFloat(std::string_view text) {
    const double number = utils::toDouble(text).value_or(0);
    // Converting a double beyond the range of float is undefined, so 1e39 becomes 0. A NaN fails
    // the comparison and becomes 0 too.
    return std::abs(number) <= FLT_MAX ? float(number) : 0;
}

bool readRows(const std::string& fileName, const ReadLog& log, const std::vector<std::string_view>& keys,
              const std::function<void()>& row, const std::function<void(size_t, std::string_view)>& value) {
    if (log.before) engine::log::debug(log.before, fileName);
    std::string text = engine::files::read(fileName);
    if (log.after) engine::log::debug(log.after, fileName);

    RowFinder finder(keys, row, value);
    // The parser decodes strings in place, so `text` must be writable and outlive the parse. An
    // empty text is a parse error, not an empty table.
    rapidjson::InsituStringStream stream(text.data());
    // Not by recursion: a file of nothing but brackets must not exhaust the stack.
    constexpr unsigned flags = rapidjson::kParseInsituFlag | rapidjson::kParseIterativeFlag;
    const rapidjson::ParseResult result = rapidjson::Reader().Parse<flags>(stream, finder);
    // Noted whatever the log settings are, so that a silent table's failure leaves a trace too.
    if (!result) engine::missing::note("table", fileName);
    if (!result && log.onError) {
        engine::log::warn(log.onError, fileName);
        if (log.withCode) engine::log::warn("GetParseError %u", unsigned(result.Code()));
        if (log.withOffset) engine::log::warn("GetParseError offset %u", result.Offset());
    }
    return !result.IsError();
}

}  // namespace table
