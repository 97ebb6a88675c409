/*
 * Writes small atlases into a temporary folder, loads them, and checks which atlas a frame name
 * leads to, what unloading takes away and what a failed load leaves untouched. A test puts its
 * files with atlas(), registers them with load() and asks from() whose texture a frame holds.
 * Loaded frames and textures, search paths, log sink and content scale are shared by the whole
 * process, so the fixture points the paths at its folder and puts everything back when it goes.
 */
#include "engine/render/Frames.h"

#include "engine/base/Log.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "engine/widgets/Button.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

struct Frames : testing::Test {
    Frames() { files::setSearchPaths({folder.path}); }
    // Runs after a failed test too. The sink goes because the one in AnyNameGivesAPictureWithASize
    // refers to a local of that test.
    ~Frames() override {
        frames::removeAll();
        textures::removeAll();
        files::setSearchPaths({});
        log::setSink({});
        director::setContentScale(1);
    }

    // An atlas of 10 × 10 frames, side by side.
    void atlas(const std::string& name, const std::vector<std::string>& frameNames) {
        std::vector<Frame> list;
        for (const std::string& frame : frameNames) {
            // The size is read before the frame is added, so x is 0 for the first frame, 10 for
            // the second and so on.
            list.push_back({frame, nullptr, {float(list.size()) * 10, 0, 10, 10}, false, {10, 10}, {}});
        }
        folder.put(name + ".plist", frames::write(list));
        // 100 × 10 pixels of 4 bytes make the 4000, which leaves room for ten frames.
        folder.put(name + ".pvr.ccz", textures::encodePacked({100, 10, std::vector<uint8_t>(4000, 255)}));
        files::forgetLookups();
    }
    static bool load(const std::string& name) { return frames::load(name + ".plist", name + ".pvr.ccz"); }
    // Which atlas a frame comes from.
    static std::string from(std::string_view name, std::initializer_list<const char*> atlases) {
        // Works by identity: loading the picture of an atlas again must give the very texture that
        // the frame holds. The result is "" when there is no such frame, and "?" when it comes
        // from none of the given atlases.
        const FramePtr frame = frames::get(name);
        for (const std::string atlas : atlases) {
            if (frame && frame->texture == textures::load(atlas + ".pvr.ccz")) return atlas;
        }
        return frame ? "?" : "";
    }

    TemporaryFolder folder;
};

}  // namespace

TEST_F(Frames, AreWrittenAndRead) {
    // The first name needs escaping in XML and has a letter beyond ASCII; the second frame is
    // turned and has a half and a negative number.
    const std::vector<Frame> list{
        {"a & b/\"饮\".png", nullptr, {1, 2, 30, 40}, false, {30, 40}, {}},
        {"turned", nullptr, {64, 0, 20, 10}, true, {15, 29.5f}, {-1.5f, 4}},
    };
    const std::vector<Frame> back = frames::read(frames::write(list));
    ASSERT_EQ(back.size(), list.size());
    for (size_t i = 0; i < list.size(); ++i) {
        EXPECT_EQ(back[i].name, list[i].name);
        EXPECT_EQ(back[i].pixels, list[i].pixels);
        EXPECT_EQ(back[i].rotated, list[i].rotated);
        EXPECT_EQ(back[i].original, list[i].original);
        EXPECT_EQ(back[i].offset, list[i].offset);
    }
}

TEST_F(Frames, TheNewestAtlasWinsAndUnloadingTakesOnlyItsOwn) {
    atlas("old", {"both", "oldOnly"});
    atlas("new", {"both", "newOnly"});
    ASSERT_TRUE(load("old") && load("new"));
    EXPECT_EQ(from("both", {"old", "new"}), "new");
    load("old");
    EXPECT_EQ(from("both", {"old", "new"}), "old") << "loaded again, it is the newest";
    load("new");

    // Made while "new" is the newest, so the sprite holds a frame whose atlas is unloaded further
    // down.
    const auto shown = Sprite::create("both");
    frames::unload("old.plist");
    EXPECT_EQ(from("both", {"old", "new"}), "new");
    EXPECT_FALSE(frames::has("oldOnly"));
    // This makes "old" the newest for "both" once more, so unloading it has to hand the name back
    // to "new" instead of dropping it.
    load("old");
    frames::unload("old.plist");
    EXPECT_EQ(from("both", {"new"}), "new") << "a name that another atlas has too stays";
    frames::unload("new.plist");
    // Unloading what is already gone must do no harm.
    frames::unload("new.plist");
    EXPECT_FALSE(frames::has("both") || frames::has("newOnly"));
    EXPECT_EQ(shown->frame()->name, "both") << "what is on screen keeps its picture";
}

TEST_F(Frames, BrokenAtlasesChangeNothing) {
    atlas("good", {"frame"});
    // Ends inside the open dict of one frame. Alone it is XML cut short; with the tails below it
    // is well formed, and only a value is bad: a width that is no number, or an original size
    // without width.
    const std::string head = "<plist><dict><key>frames</key><dict><key>frame</key><dict>";
    for (const std::string& text :
         std::vector<std::string>{"", "frames", "<plist>", head, "<plist><dict><key>frames</key></dict></plist>",
                                  head + "<key>box</key><string>0,0,nan,5</string><key>size</key><string>1,1</string></"
                                         "dict></dict></dict></plist>",
                                  head + "<key>box</key><string>0,0,5,5</string><key>size</key><string>0,1</string></"
                                         "dict></dict></dict></plist>"}) {
        folder.put("bad.plist", text);
        // The picture is there and whole, so the plist alone must make the load fail.
        EXPECT_FALSE(frames::load("bad.plist", "good.pvr.ccz")) << text;
    }
    EXPECT_FALSE(frames::load("good.plist", "missing.pvr.ccz"));
    // Each plist that names this frame failed to load, so none may have left it behind.
    EXPECT_FALSE(frames::has("frame"));

    // The page is 100 wide: 95 + 10 goes past its edge, 90 + 10 just fits. One bad frame is left
    // out, and the load still succeeds.
    folder.put("wide.plist", frames::write({{"outside", nullptr, {95, 0, 10, 10}, false, {10, 10}, {}},
                                            {"inside", nullptr, {90, 0, 10, 10}, false, {10, 10}, {}}}));
    log::setSink([](log::Level, std::string_view) {});
    EXPECT_TRUE(frames::load("wide.plist", "good.pvr.ccz"));
    EXPECT_TRUE(frames::has("inside") && !frames::has("outside"));
}

TEST_F(Frames, AnyNameGivesAPictureWithASize) {
    atlas("one", {"frame"});
    load("one");
    folder.put("file.png", textures::encodePng({6, 4, std::vector<uint8_t>(96, 255)}));
    std::vector<std::string> lines;
    log::setSink([&](log::Level, std::string_view line) { lines.emplace_back(line); });

    director::setContentScale(2);
    // Sizes are pixels divided by the content scale: 10 / 2 gives 5, and the 6 × 4 file gives 3 ×
    // 2.
    EXPECT_EQ(Sprite::create("frame")->contentSize(), (Size{5, 5}));
    EXPECT_EQ(Sprite::create("file.png")->contentSize(), (Size{3, 2}));
    EXPECT_GT(Sprite::create("missing.png")->height(), 0);
    EXPECT_GT(Sprite::create("missing.png")->width(), 0);
    // The missing picture was asked for twice but is reported once.
    EXPECT_EQ(lines, (std::vector<std::string>{"no picture \"missing.png\""}));
}

TEST_F(Frames, StayWithAButtonWhenTheirAtlasIsReleased) {
    atlas("window", {"up.png", "down.png"});
    load("window");
    // Held here so that the button's frames can be compared by identity after the atlas is gone
    // and the names lead nowhere.
    const FramePtr up = frames::get("up.png"), down = frames::get("down.png");
    const auto button = Button::create("up.png", "down.png");
    frames::unload("window.plist");
    button->press(Widget::Press::Began, {}, true);
    EXPECT_EQ(button->face().frame(), down);
    button->press(Widget::Press::Ended, {}, true);
    EXPECT_EQ(button->face().frame(), up);
}
