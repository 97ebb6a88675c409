/*
 * Packs generated pictures and checks that each can be rebuilt exactly from its page and its
 * frame. unpacked() does the rebuilding: it undoes the trimming of clear borders and the turning,
 * and the tests compare its bytes with the input. The first test looks at a single page straight
 * from pack(), the second at the written files of packAtlas(), read back with the engine's own
 * readers.
 */
#include "engine/render/Packer.h"

using namespace engine;

// What a sprite shows of a frame: the page's pixels, put back where they were in the original.
static Pixels unpacked(const Page& page, const Frame& frame) {
    Pixels result{int(frame.original.width), int(frame.original.height), {}};
    const Rect& box = frame.pixels;
    // The box is as it lies on the page, so a turned frame has its sides swapped.
    const float width = frame.rotated ? box.height : box.width, height = frame.rotated ? box.width : box.height;
    // The offset runs from the centre of the original to the centre of the trimmed part, with y
    // upwards. For a 10 × 10 original, a 4 × 6 part and offset (1, 2), left is 5 + 1 - 2 = 4 and
    // top is 5 - 2 - 3 = 0.
    const float left = frame.original.width / 2 + frame.offset.x - width / 2;
    const float top = frame.original.height / 2 - frame.offset.y - height / 2;
    for (int y = 0; y < result.height; ++y) {
        for (int x = 0; x < result.width; ++x) {
            const float u = float(x) - left, v = float(y) - top;
            Color color{0, 0, 0, 0};
            if (u >= 0 && v >= 0 && u < width && v < height) {
                // Turned frames lie clockwise on the page: the top row, v = 0, is the rightmost
                // column, read downwards as u grows.
                color = frame.rotated ? page.pixels.at(int(box.x + height - 1 - v), int(box.y + u))
                                      : page.pixels.at(int(box.x + u), int(box.y + v));
            }
            result.rgba.insert(result.rgba.end(), {color.r, color.g, color.b, color.a});
        }
    }
    return result;
}

TEST(Packer, PicturesComeBackAsTheyWere) {
    std::vector<NamedPixels> pictures;
    for (int i = 0; i < 40; ++i) {
        // Widths run from 5 to 54 and heights from 5 to 94, in a mix that repeats from run to run.
        Pixels pixels{5 + i * 13 % 50, 5 + i * 29 % 90, {}};
        pixels.rgba.resize(size_t(pixels.width * pixels.height * 4));
        for (int y = i % 4; y < pixels.height - i % 3; ++y) {  // with clear borders
            for (int x = i % 5; x < pixels.width; ++x) {
                for (int c = 0; c < 4; ++c)
                    pixels.rgba[size_t((y * pixels.width + x) * 4 + c)] = uint8_t(1 + x + 2 * y + i);
            }
        }
        pictures.push_back({"p" + std::to_string(i), pixels});
    }
    pictures.push_back({"twin", pictures[7].pixels});
    // Nothing remains of this one after trimming, yet it must come back in its full size.
    pictures.push_back({"clear", {30, 20, std::vector<uint8_t>(30 * 20 * 4)}});

    const Page page = pack(pictures);
    ASSERT_EQ(page.frames.size(), pictures.size());
    int turned = 0;
    std::map<std::string, Frame> frames;
    for (const Frame& frame : page.frames) frames[frame.name] = frame, turned += frame.rotated;
    // Without a turned frame the comparison below would not test that case.
    EXPECT_GT(turned, 0);
    for (const auto& [name, pixels] : pictures) EXPECT_EQ(unpacked(page, frames[name]).rgba, pixels.rgba) << name;
    // Equal pictures share one place on the page.
    EXPECT_EQ(frames["twin"].pixels, frames["p7"].pixels);

    std::ranges::reverse(pictures);
    // The order of the input must not matter, so the same pictures give the same page.
    EXPECT_EQ(pack(pictures).pixels.rgba, page.pixels.rgba);
    // Some pictures are taller than 64 whichever way they lie, and then there is no result at all
    // instead of a partial one.
    EXPECT_TRUE(pack(pictures, 64).frames.empty());  // too small a page
}

TEST(Packer, LargePicturesGetPagesOfTheirOwn) {
    const auto filled = [](int width, int height, uint8_t value) {
        Pixels pixels{width, height, std::vector<uint8_t>(size_t(width * height * 4), value)};
        // Three rows of width pixels, 4 bytes each, so that trimming has something to remove here
        // too.
        std::fill_n(pixels.rgba.begin(), width * 4 * 3, 0);  // a clear border at the top
        return pixels;
    };
    const std::map<std::string, Pixels> pictures{{"a", filled(20, 30, 1)},
                                                 {"board", filled(500, 300, 2)},
                                                 {"c", filled(30, 20, 3)},
                                                 {"sky", filled(300, 500, 4)},
                                                 {"twin", filled(500, 300, 2)}};
    std::vector<NamedPixels> list;
    for (const auto& [name, pixels] : pictures) list.push_back({name, pixels});
    const AtlasFiles files = packAtlas(list);

    const std::vector<PackedPixels> pages = textures::readPacked(files.texture);
    const std::vector<Frame> frames = frames::read(files.plist);
    // Five pictures need three pages: "board" and "sky" one each, "a" and "c" together, and "twin"
    // shares with "board".
    ASSERT_EQ(pages.size(), 3u);
    ASSERT_EQ(frames.size(), pictures.size());
    for (const Frame& frame : frames)
        EXPECT_EQ(unpacked({pages.at(frame.page).unpack(), {}}, frame).rgba, pictures.at(frame.name).rgba)
            << frame.name;
    // A file short of its last byte gives no pages at all.
    EXPECT_TRUE(textures::readPacked(files.texture.substr(0, files.texture.size() - 1)).empty());
}
