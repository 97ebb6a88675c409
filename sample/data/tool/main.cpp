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
using Files = std::vector<std::string>;  // what stands in a table's file, or in that of each language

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
    for (size_t i = 0; i < text.size(); ++i) {
        const bool breaksLine = text.compare(i, 2, "\\n") == 0;
        if (text[i] == '"' || (text[i] == '\\' && !breaksLine)) quoted += '\\';
        quoted += text[i];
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
        for (const auto& [name, files] : _tables) {
            std::filesystem::create_directories((folder / name).parent_path());
            for (size_t language = 0; language < files.size(); ++language) {
                const std::string code = files.size() > 1 ? std::to_string(language) : "";
                if (!(std::ofstream(folder / (name + code + ".json")) << "{\"data\":[\n"
                                                                      << files[language] << "\n]}" << std::endl))
                    throw std::runtime_error("can't write " + name + code);
            }
        }
    }

  private:
    void take(const std::string& line) {
        const Cells cells = split(line);
        if (!line.starts_with(' '))
            begin(cells);
        else if (_current.empty())
            throw std::runtime_error("no table's name above");
        else if (_columns.empty())
            _columns = cells;
        else
            expand(cells);
    }

    // "NAME  OTHER  column=value...": the rows go into all these tables, each with these values.
    void begin(const Cells& words) {
        _current.clear(), _columns.clear(), _common.clear(), _row.clear();
        for (const std::string& word : words) {
            if (const size_t sign = word.find('='); sign != std::string::npos) {
                _common.emplace_back(word.substr(0, sign), word.substr(sign + 1));
                continue;
            }
            Files& files = _tables[word];
            files.resize(word.ends_with(EveryLanguage) ? Languages.size() : 1);
            _current.push_back(&files);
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
        if (cells.size() != _columns.size())
            throw std::runtime_error(std::to_string(cells.size()) + " cells under " + std::to_string(_columns.size()) +
                                     " columns");
        for (size_t i = 0; i < cells.size(); ++i) {
            std::string& cell = cells[i];
            if (cell == "\"" && !_row.empty())
                cell = _row[i];
            else if (cell.size() > 1 && cell.front() == '"' && cell.back() == '"')
                cell = cell.substr(1, cell.size() - 2);
        }
        for (Files* files : _current) {
            for (size_t language = 0; language < files->size(); ++language) {
                std::string& file = (*files)[language];
                file += file.empty() ? "{" : ",\n{";
                const auto member = [&](const std::string& key, const std::string& value) {
                    if (file.back() != '{') file += ',';
                    file += quoted(key) + ":" + quoted(files->size() > 1 ? side(value, Languages[language]) : value);
                };
                for (size_t i = 0; i < cells.size(); ++i) member(_columns[i], cells[i]);
                for (const auto& [key, value] : _common) member(key, value);
                file += '}';
            }
        }
        _row = std::move(cells);
    }

    std::map<std::string, Files> _tables;
    // Of the table that is being read:
    std::vector<Files*> _current;
    Cells _columns;
    std::vector<std::pair<std::string, std::string>> _common;
    Cells _row;  // the last one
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
