/*
 * Takes pictures through the encoders and back through textures::decode, then damages the files on
 * purpose. Small generated pictures serve as packed and PNG files, and libjpeg writes the grey
 * photos. One test compares pixels and tries the atlas key, one loads broken files from disk and
 * reads the log, and one cuts and alters each byte in memory. The atlas key, the log sink and the
 * loaded textures are shared by the whole program, so the tests put them back.
 */
#include "engine/render/Texture.h"

#include <jpeglib.h>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

// Colours stay below 100, the lowest alpha used. Pixel 16, for example, is 16, 112 % 100 = 12, 50
// with alpha 255.
Pixels picture(int width, int height) {
    Pixels pixels{width, height, {}};
    for (int i = 0; i < width * height; ++i) {
        const uint8_t alpha = i % 3 ? 255 : 100;  // premultiplied: no colour above its alpha
        pixels.rgba.insert(pixels.rgba.end(), {uint8_t(i % 100), uint8_t(i * 7 % 100), 50, alpha});
    }
    return pixels;
}

// The colour space has to be set before jpeg_set_defaults, which reads it. jpeg_mem_dest allocates
// the buffer, and bytes and size are final only after jpeg_finish_compress; the result is copied
// before the caller's duty to free the buffer is met.
std::string jpeg(int width, int height, JSAMPLE grey) {
    jpeg_compress_struct file{};
    jpeg_error_mgr errors{};
    file.err = jpeg_std_error(&errors);
    jpeg_create_compress(&file);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&file, &bytes, &size);
    file.image_width = width, file.image_height = height, file.input_components = 1,
    file.in_color_space = JCS_GRAYSCALE;
    jpeg_set_defaults(&file);
    jpeg_start_compress(&file, TRUE);
    std::vector<JSAMPLE> row(width, grey);
    JSAMPROW rows[] = {row.data()};
    for (int y = 0; y < height; ++y) jpeg_write_scanlines(&file, rows, 1);
    jpeg_finish_compress(&file);
    std::string result(reinterpret_cast<char*>(bytes), size);
    jpeg_destroy_compress(&file);
    free(bytes);
    return result;
}

struct PictureFiles : testing::Test {
    // A key set by one test would otherwise still be in force in the next.
    ~PictureFiles() override { textures::setAtlasKey(0, 0, 0, 0); }
};

}  // namespace

TEST_F(PictureFiles, ComeBackAsTheyWereWritten) {
    const Pixels original = picture(7, 5);
    const std::string plain = textures::encodePacked(original);
    EXPECT_EQ(textures::decode(plain).rgba, original.rgba);

    textures::setAtlasKey(1, 2, 3, 4);
    const std::string enciphered = textures::encodePacked(original);
    EXPECT_EQ(textures::decode(enciphered).rgba, original.rgba);
    EXPECT_EQ(textures::decode(plain).rgba, original.rgba) << "a plain file needs no key";
    textures::setAtlasKey(1, 2, 3, 5);
    EXPECT_TRUE(textures::decode(enciphered).empty()) << "another key";

    const Pixels png = textures::decode(textures::encodePng(original));
    ASSERT_EQ(png.rgba.size(), original.rgba.size());
    // PNG defines its colours as not multiplied by alpha, so the way there and back may round a
    // channel by one: 50 at alpha 100 is stored as 127 or 128.
    for (size_t i = 0; i < png.rgba.size(); ++i) EXPECT_NEAR(png.rgba[i], original.rgba[i], 1) << i;

    const Pixels grey = textures::decode(jpeg(9, 4, 120));
    EXPECT_EQ(grey.width, 9);
    EXPECT_EQ(grey.height, 4);
    EXPECT_EQ(grey.at(8, 3), (Color{120, 120, 120, 255}));
}

// A file that isn't whole shows nothing, and the log says once which it is.
TEST_F(PictureFiles, BrokenOnesAreNamed) {
    const std::string png = textures::encodePng(picture(60, 60)), photo = jpeg(200, 200, 50);
    std::string packed = textures::encodePacked(picture(60, 60));
    std::string vast = photo;  // says 8191 × 8191
    // Behind the two marker bytes come two of length and one of precision, so height and width
    // start at offset 5, two bytes each, high byte first. 0x1fff is 8191; as RGBA such a picture
    // would take about 268 million bytes.
    vast.replace(vast.find("\xff\xc0") + 5, 4, "\x1f\xff\x1f\xff");
    std::string shorter = packed;  // the pixels don't fit
    shorter[8] = 50;
    const std::map<std::string, std::string> all{{"cut.png", png.substr(0, 100)},
                                                 {"cut.jpg", photo.substr(0, photo.size() * 3 / 4)},
                                                 {"vast.jpg", vast},
                                                 {"empty.png", ""},
                                                 {"cut.pvr.ccz", packed.substr(0, 100)},
                                                 {"text.png", "no picture at all"},
                                                 {"shorter.pvr.ccz", shorter}};

    const TemporaryFolder folder;
    std::string logged;
    log::setSink([&](log::Level, std::string_view line) { logged.append(line).append("\n"); });
    for (const auto& [name, content] : all) {
        folder.put(name, content);
        for (int time = 0; time < 2; ++time) {
            const std::shared_ptr<Texture> texture = textures::load(folder.path + name);
            // Only the file with the changed byte still gives a texture. Its first pixel must read
            // as transparent, though the picture had alpha 100 there.
            EXPECT_EQ(texture != nullptr, name == "shorter.pvr.ccz") << name;
            EXPECT_EQ(texture ? texture->alphaAt(0, 0) : 0, 0);
            runQueuedWork();
        }
        // Both loads write into the same text, which is cleared only before the next file.
        EXPECT_THAT(logged, testing::ContainsRegex("^the picture .*" + name + " can't be used: .+\n$"));
        logged.clear();
    }
    log::setSink({});
    textures::removeAll();
}

// Cut off anywhere or with any byte changed, a file gives a picture or none, and nothing worse.
TEST_F(PictureFiles, BrokenOnesAreHarmless) {
    for (const std::string& whole :
         {textures::encodePng(picture(6, 6)), textures::encodePacked(picture(6, 6)), jpeg(6, 6, 50)}) {
        ASSERT_FALSE(textures::decode(whole).empty());
        // Each position costs four decodes, hence the 6 × 6 pictures. The results are dropped, as
        // a crash is what would fail here.
        for (size_t i = 0; i < whole.size(); ++i) {
            textures::decode(whole.substr(0, i));
            for (const int flip : {0x01, 0x80, 0xff}) {
                std::string changed = whole;
                changed[i] = char(changed[i] ^ flip);
                textures::decode(changed);
            }
        }
        EXPECT_TRUE(textures::decode(whole.substr(0, 20)).empty());
    }
}
