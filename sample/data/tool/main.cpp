// dorvalune-tables OUT FILE...: writes the tables of the files as the game's data files into the folder OUT.
// sample/data/README.md shows how a table is written.
#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

namespace {

// By the number in the file's name: Chinese (simplified, Hong Kong), Japanese, English, Korean, Chinese (Taiwan).
// A text has an English and a Chinese side, and the other languages show the one that more of their readers know.
enum Side { English, Chinese };
constexpr std::array Languages{Chinese, Chinese, English, English, English, Chinese};
constexpr const char* EveryLanguage = "Lan";  // ends the name of a table that has a file for each

using Cells = std::vector<std::string>;

struct Table {
    Cells columns, row;  // `row` is the last one
    Cells texts;         // what stands in the file, once or once a language
};

// Two blanks stand between cells, so that a text may have single ones.
Cells split(const std::string& line) {
    Cells cells;
    for (size_t at = line.find_first_not_of(' '); at != line.npos; at = line.find_first_not_of(' ', at)) {
        const size_t end = std::min(line.find("  ", at), line.size());
        cells.push_back(line.substr(at, end - at));
        at = end;
    }
    return cells;
}

std::string quoted(const std::string& text) {
    std::string quoted = "\"";
    for (const char letter : text) {
        if (letter == '"' || letter == '\\') quoted += '\\';
        quoted += letter;
    }
    return quoted + '"';
}

std::string side(const std::string& text, Side wanted) {
    const size_t middle = text.find('|');
    if (middle == text.npos) return text;
    return wanted == English ? text.substr(0, middle) : text.substr(middle + 1);
}

class Reader {
  public:
    void read(const std::string& file) {
        std::ifstream lines(file);
        if (!lines) throw std::runtime_error(file + ": can't be read");
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            if (const size_t end = line.find_last_not_of(" \r"); end == line.npos || line.starts_with('#')) continue;
            try {
                take(line);
            } catch (const std::runtime_error& error) {
                throw std::runtime_error(file + ":" + std::to_string(number) + ": " + error.what());
            }
        }
    }

    void write(const std::filesystem::path& folder) const {
        std::filesystem::create_directories(folder);
        for (const auto& [name, table] : _tables) {
            for (size_t language = 0; language < table.texts.size(); ++language) {
                const std::string code = table.texts.size() > 1 ? std::to_string(language) : "";
                std::ofstream(folder / (name + code + ".json")) << "{\"data\":[\n" << table.texts[language] << "\n]}\n";
            }
        }
    }

  private:
    void take(const std::string& line) {
        const Cells cells = split(line);
        if (!line.starts_with(' ')) {
            begin(cells);
        } else if (!_table) {
            throw std::runtime_error("no table's name above");
        } else if (_table->columns.empty()) {
            _table->columns = cells;
        } else {
            expand(cells);
        }
    }

    // "NAME  column=value...": the values are those of every row.
    void begin(const Cells& words) {
        _table = &_tables[words[0]];
        _table->columns.clear();
        _table->row.clear();
        _table->texts.resize(words[0].ends_with(EveryLanguage) ? Languages.size() : 1);
        _common.clear();
        for (size_t i = 1; i < words.size(); ++i) {
            const size_t sign = words[i].find('=');
            if (sign == std::string::npos) throw std::runtime_error("no = in " + words[i]);
            _common.emplace_back(words[i].substr(0, sign), words[i].substr(sign + 1));
        }
    }

    // "3..5" stands for a row with each of these numbers.
    void expand(Cells cells, size_t from = 0) {
        for (size_t i = from; i < cells.size(); ++i) {
            int first = 0, last = 0, length = 0;
            if (std::sscanf(cells[i].c_str(), "%d..%d%n", &first, &last, &length) != 2 || cells[i][size_t(length)])
                continue;
            for (int number = first; number <= last; ++number) {
                cells[i] = std::to_string(number);
                expand(cells, i + 1);
            }
            return;
        }
        add(std::move(cells));
    }

    void add(Cells cells) {
        Table& table = *_table;
        if (cells.size() != table.columns.size())
            throw std::runtime_error(std::to_string(cells.size()) + " cells under " +
                                     std::to_string(table.columns.size()) + " columns");
        for (size_t i = 0; i < cells.size(); ++i) {
            if (cells[i] == "\"" && !table.row.empty()) cells[i] = table.row[i];
            if (cells[i] == "\"\"") cells[i].clear();
        }
        for (size_t language = 0; language < table.texts.size(); ++language) {
            std::string members;
            const auto member = [&](const std::string& key, const std::string& value) {
                const std::string& text = table.texts.size() > 1 ? side(value, Languages[language]) : value;
                members += (members.empty() ? "" : ",") + quoted(key) + ":" + quoted(text);
            };
            for (size_t i = 0; i < cells.size(); ++i) member(table.columns[i], cells[i]);
            for (const auto& [key, value] : _common) member(key, value);
            table.texts[language] += (table.texts[language].empty() ? "{" : ",\n{") + members + "}";
        }
        table.row = std::move(cells);
    }

    std::map<std::string, Table> _tables;
    std::vector<std::pair<std::string, std::string>> _common;
    Table* _table = nullptr;
};

}  // namespace

int main(int count, char** words) {
    if (count < 3) {
        std::cerr << "dorvalune-tables OUT FILE...\n";
        return 2;
    }
    try {
        Reader reader;
        for (int i = 2; i < count; ++i) reader.read(words[i]);
        reader.write(words[1]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
