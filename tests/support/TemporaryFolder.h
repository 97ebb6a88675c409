// A folder of the test's own: empty at first, gone afterwards.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

class TemporaryFolder {
  public:
    TemporaryFolder() {
        std::string pattern = std::filesystem::temp_directory_path() / "dorvalune-test-XXXXXX";
        path = std::string(mkdtemp(pattern.data())) + "/";
    }
    ~TemporaryFolder() {
        if (_isKept) return;
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    // Puts a file there behind the engine's back, with the folders on the way.
    void put(const std::string& name, std::string_view data) const {
        std::filesystem::create_directories(std::filesystem::path(path + name).parent_path());
        std::ofstream(path + name, std::ios::binary) << data;
    }

    void keep() { _isKept = true; }  // for another process that has it too

    std::string path;  // ends in "/"

  private:
    bool _isKept = false;
};
