// Tests that write their own data files.
#pragma once

#include <cstdlib>

#include "engine/Files.h"

class DataTest : public testing::Test {
  protected:
    DataTest() {
        char pattern[] = "/tmp/data-test-XXXXXX";
        folder = std::string(mkdtemp(pattern)) + "/";
        engine::files::setSearchPaths({folder});
    }
    ~DataTest() override { engine::files::removeFolder(folder); }

    void write(const std::string& name, std::string_view text) { engine::files::write(folder + name, text); }

    // A table file of these rows.
    void writeRows(const std::string& name, const std::string& rows) { write(name, R"({"data":[)" + rows + "]}"); }

    std::string folder;
};
