// Reads a data file into records: a table is the list of its keys, each with the field that it fills.
//
//     const Table<MailInfoData> readMails{{"ID", &MailInfoData::ID}, {"title", &MailInfoData::title}};
//     const RefList<MailInfoData> mails = readMails("MailInfoLan1.json");
//
// A file is {"data": [{"ID": "12", "free": "1"}, ...]}: its values are texts, numbers too, though bare numbers do as
// well. A key that a row lacks leaves the field as the record's type sets it; a text that is no number counts as 0.
// A missing or broken file gives no records.
#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "data/Records.h"

// What a reader writes to the log: the file's name stands for "%s".
struct ReadLog {
    const char* before = nullptr;
    const char* after = nullptr;
    const char* onError = nullptr;
    bool withCode = true;     // followed by the parser's error number
    bool withOffset = false;  // and by the place of the error

    static const ReadLog silent, checked, announced, located, tagged, numbered, terse, named;
};

inline constexpr ReadLog ReadLog::silent{};
inline constexpr ReadLog ReadLog::checked{.onError = "detect parse errors"};
inline constexpr ReadLog ReadLog::announced{.before = "reading json .................. %s",
                                            .onError = "detect parse errors"};
inline constexpr ReadLog ReadLog::located{.after = "%s", .onError = "detect parse errors", .withOffset = true};
inline constexpr ReadLog ReadLog::tagged{.onError = "0223 detect parse errors %s"};
inline constexpr ReadLog ReadLog::numbered{.onError = "110405 detect parse errors"};
inline constexpr ReadLog ReadLog::terse{.onError = "get parseError", .withCode = false};
inline constexpr ReadLog ReadLog::named{.onError = "0320 error %s", .withCode = false};

// A table's file in the player's language: "npcInfo" gives "npcInfoLan4.json".
std::string languageFile(std::string_view stem);

namespace table {

// The number at the start of a text, 0 when there is none or it is too large.
int toInt(std::string_view text);
float toFloat(std::string_view text);

inline void store(std::string_view text, std::string& field) { field = text; }
inline void store(std::string_view text, int& field) { field = toInt(text); }
inline void store(std::string_view text, float& field) { field = toFloat(text); }
inline void store(std::string_view text, bool& field) { field = toInt(text) != 0; }
void store(std::string_view text, std::vector<std::string>& field);  // "," stands between its entries

// Calls `row` at the start of every row and `value` for each of its known keys, the first of equal ones only.
// False when the file is broken; what was given until then is to be forgotten.
bool readRows(const std::string& fileName, const ReadLog& log, const std::vector<std::string_view>& keys,
              const std::function<void()>& row, const std::function<void(size_t key, std::string_view text)>& value);

}  // namespace table

template <class T>
class Table {
  public:
    struct Column {
        const char* key;
        std::variant<int T::*, float T::*, bool T::*, std::string T::*, std::vector<std::string> T::*> field;
    };

    // `finish` sees each record when its fields are filled, and may leave it out by answering false.
    Table(const ReadLog& log, std::initializer_list<Column> columns, std::function<bool(T&)> finish = {})
        : log(log), columns(columns), finish(std::move(finish)) {
        for (const Column& column : columns) keys.emplace_back(column.key);
    }
    Table(std::initializer_list<Column> columns) : Table(ReadLog::silent, columns) {}

    RefList<T> operator()(const std::string& fileName) const {
        // One block holds all rows; each record shares in it.
        const auto rows = std::make_shared<std::vector<T>>();
        const bool whole = table::readRows(
            fileName, log, keys, [&] { rows->emplace_back(); },
            [&](size_t key, std::string_view text) {
                std::visit([&](auto field) { table::store(text, rows->back().*field); }, columns[key].field);
            });
        RefList<T> records;
        if (!whole) return records;
        records.reserve(rows->size());
        for (T& row : *rows) {
            if (!finish || finish(row)) records.emplace_back(rows, &row);
        }
        return records;
    }

  private:
    ReadLog log;
    std::vector<Column> columns;
    std::vector<std::string_view> keys;
    std::function<bool(T&)> finish;
};
