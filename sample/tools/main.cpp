// dorvalune-draw OUT SCRIPT... [--atlas NAME] [--sheet FILE]: draws the pictures and figures of the scripts into the
// folder OUT. With --atlas, the pictures become one atlas there. With --sheet, they also stand together on one picture,
// to be looked at.
#include <cstdio>
// The JPEG library's header needs the one above.
#include <jpeglib.h>

#include <filesystem>
#include <fstream>
#include <iostream>

#include "Painter.h"

using namespace engine;

static void write(const std::filesystem::path& path, const std::string& content) {
    std::filesystem::create_directories(path.parent_path());
    if (!(std::ofstream(path, std::ios::binary) << content << std::flush))
        throw std::runtime_error("can't write " + path.string());
}

// For large pictures without clear parts: they are read much sooner.
static std::string encodeJpeg(Pixels pixels) {
    jpeg_error_mgr errors{};
    jpeg_compress_struct jpeg{.err = jpeg_std_error(&errors)};
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = JDIMENSION(pixels.width), jpeg.image_height = JDIMENSION(pixels.height);
    jpeg.input_components = 4, jpeg.in_color_space = JCS_EXT_RGBA;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 94, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    while (jpeg.next_scanline < jpeg.image_height) {
        JSAMPROW row = &pixels.rgba[size_t(jpeg.next_scanline) * jpeg.image_width * 4];
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    const std::string file(bytes, bytes + size);
    std::free(bytes);
    return file;
}

// Every so many pixels of a large picture are enough to see it.
static Pixels small(const Pixels& from) {
    constexpr int Largest = 300;
    const int step = (std::max(from.width, from.height) + Largest - 1) / Largest;
    Pixels result{from.width / step, from.height / step, {}};
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            const auto pixel = from.rgba.begin() + (ptrdiff_t(y) * from.width + x) * step * 4;
            result.rgba.insert(result.rgba.end(), pixel, pixel + 4);
        }
    }
    return result;
}

// In rows, in the order in which they were drawn.
static std::string sheet(const std::vector<NamedPixels>& pictures) {
    constexpr int Width = 1400, Gap = 10;
    Pixels page{Width, 0, {}};
    int x = Gap, y = Gap, rowHeight = 0;
    for (const auto& [name, pixels] : pictures) {
        const Pixels from = small(pixels);
        if (x + from.width + Gap > Width) x = Gap, y += rowHeight + Gap, rowHeight = 0;
        rowHeight = std::max(rowHeight, from.height);
        page.height = y + rowHeight + Gap;
        page.rgba.resize(size_t(page.height) * Width * 4, 200);
        for (int row = 0; row < from.height; ++row) {
            const uint8_t* over = &from.rgba[size_t(row) * size_t(from.width) * 4];
            uint8_t* under = &page.rgba[(size_t(y + row) * Width + size_t(x)) * 4];
            for (int i = 0; i < from.width * 4; ++i) {
                under[i] = uint8_t(over[i] + under[i] * (255 - over[i / 4 * 4 + 3]) / 255);
            }
        }
        x += from.width + Gap;
    }
    for (size_t i = 3; i < page.rgba.size(); i += 4) page.rgba[i] = 255;
    return textures::encodePng(page);
}

// Takes an option and its value out of the words.
static std::string option(std::vector<std::string>& words, const std::string& name) {
    const auto found = std::ranges::find(words, name);
    if (found == words.end() || found + 1 == words.end()) return {};
    const std::string value = found[1];
    words.erase(found, found + 2);
    return value;
}

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    const std::string atlas = option(words, "--atlas"), sheetFile = option(words, "--sheet");
    if (words.size() < 2) {
        std::cerr << "dorvalune-draw OUT SCRIPT... [--atlas NAME] [--sheet FILE]\n";
        return 2;
    }
    try {
        Painter painter;
        for (size_t i = 1; i < words.size(); ++i) painter.read(words[i]);
        painter.run();
        const std::filesystem::path folder = words[0];
        if (!sheetFile.empty()) write(sheetFile, sheet(painter.pictures));
        if (atlas.empty()) {
            for (const auto& [name, pixels] : painter.pictures)
                write(folder / name, name.ends_with(".jpg") ? encodeJpeg(pixels) : textures::encodePng(pixels));
        } else {
            const AtlasFiles packed = packAtlas(std::move(painter.pictures));
            if (packed.plist.empty()) throw std::runtime_error(atlas + ": no pictures, or too many for one page");
            write(folder / (atlas + ".plist"), packed.plist);
            write(folder / (atlas + ".pvr.ccz"), packed.texture);
        }
        for (const auto& [name, content] : painter.files) write(folder / name, content);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
