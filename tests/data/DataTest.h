// Tests that write their own data files.
#pragma once

#include <sstream>

#include "data/DataMgr.h"
#include "engine/system/Files.h"
#include "frame/globals/Screens.h"
#include "support/TemporaryFolder.h"

class DataTest : public testing::Test {
  protected:
    DataTest() {
        engine::files::setSearchPaths({folder.path});
        g_languageCode = 1;
        forgetDataMgrs();
    }

    void write(const std::string& name, std::string_view text) { engine::files::write(folder.path + name, text); }

    // A table file: first its keys, then a line a row, with "_" for an empty text and "?" for a key that the row lacks.
    void writeTable(const std::string& name, const std::string& keys, const std::vector<std::string>& rows) {
        std::string text;
        for (const std::string& row : rows) {
            std::istringstream keysLeft(keys), valuesLeft(row);
            std::string members;
            for (std::string key, value; keysLeft >> key && valuesLeft >> value;) {
                if (value == "?") continue;
                members += (members.empty() ? "\"" : ",\"") + key + "\":\"" + (value == "_" ? "" : value) + "\"";
            }
            text += (text.empty() ? "{" : ",{") + members + "}";
        }
        write(name, R"({"data":[)" + text + "]}");
    }

    TemporaryFolder folder;
};
