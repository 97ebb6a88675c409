// dorvalune-pack FOLDER NAME: packs the pictures of a folder into the atlas NAME.plist with NAME.pvr.ccz.
// A frame is named as its picture lies under the folder. ATLAS_KEY, four hexadecimal words, enciphers it.
#include <cstdio>
#include <filesystem>
#include <iostream>

#include "engine/render/Packer.h"
#include "engine/system/Files.h"

using namespace engine;
namespace fs = std::filesystem;

// Ends with 2 for wrong arguments or a wrong key, with 1 when reading, packing or writing fails,
// and with 0 otherwise.
int main(int count, char** arguments) {
    if (count != 3 || !fs::is_directory(arguments[1])) {
        std::cerr << "dorvalune-pack FOLDER NAME\n";
        return 2;
    }
    if (const char* key = std::getenv("ATLAS_KEY")) {
        unsigned words[4]{};
        // `sscanf` returns how many words it could convert, so a key of three words is refused
        // before a picture is read.
        if (std::sscanf(key, "%x %x %x %x", &words[0], &words[1], &words[2], &words[3]) != 4) {
            std::cerr << "ATLAS_KEY: four hexadecimal words\n";
            return 2;
        }
        textures::setAtlasKey(words[0], words[1], words[2], words[3]);
    }
    std::vector<NamedPixels> pictures;
    for (const auto& entry : fs::recursive_directory_iterator(arguments[1])) {
        if (!entry.is_regular_file()) continue;
        // `art/ui/ok.png` packed from `art` is named `ui/ok.png`, with forward slashes on each
        // platform.
        const std::string name = entry.path().lexically_relative(arguments[1]).generic_string();
        pictures.push_back({name, textures::decode(files::read(entry.path().string()))});
        // One file that doesn't decode ends the run before anything is written, so the folder may
        // hold nothing but pictures.
        if (pictures.back().pixels.empty()) {
            std::cerr << name << ": no picture\n";
            return 1;
        }
    }
    const AtlasFiles atlas = packAtlas(std::move(pictures));
    if (atlas.plist.empty()) {
        std::cerr << arguments[1] << ": no pictures, or too many for one page\n";
        return 1;
    }
    const std::string name = arguments[2];
    // The texture is written only after the plist has succeeded; if the texture then fails, the
    // plist stays on the disk.
    if (!files::write(name + ".plist", atlas.plist) || !files::write(name + ".pvr.ccz", atlas.texture)) {
        std::cerr << "can't write " << name << "\n";
        return 1;
    }
}
