// The computer's own font with Chinese, Japanese and Korean letters.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <string>

namespace engine {

// Its file, from the folders in which systems keep shared data; empty when there is none.
inline std::string installedFont() {
    static constexpr const char* Known[] = {
        "truetype/wqy/wqy-microhei.ttc",
        "opentype/noto/NotoSansCJK-Regular.ttc",
        "truetype/wqy/wqy-zenhei.ttc",
    };
    const char* listed = std::getenv("XDG_DATA_DIRS");
    std::istringstream folders(listed && *listed ? listed : "/usr/local/share:/usr/share");
    for (std::string folder; std::getline(folders, folder, ':');) {
        for (const char* font : Known) {
            const std::filesystem::path path = std::filesystem::path(folder) / "fonts" / font;
            if (std::error_code ignored; std::filesystem::exists(path, ignored)) return path;
        }
    }
    return {};
}

}  // namespace engine
