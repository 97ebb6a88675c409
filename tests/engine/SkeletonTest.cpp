/*
 * Plays a small hand-written skeleton and measures what it draws. The fixture writes a page
 * picture, an atlas and a JSON file, loads them as one figure and collects log lines. The tests
 * then advance the figure by update or by the director and check the arm's angle, the box around
 * the shown pieces, the recorded quads or the names given to callbacks. Later tests feed it
 * damaged and oversized files. Loaded files are remembered by the program, so they are forgotten
 * wherever a name is used again with other content.
 */
#include "engine/nodes/Skeleton.h"

#include "engine/base/Log.h"
#include "engine/nodes/SkeletonData.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "support/RecordingRenderer.h"
#include "support/TemporaryFolder.h"

using namespace engine;

namespace {

// The flat piece is 24 wide with 4 trimmed from its left, so 20 are stored. It lies turned in the
// page and fills x 10 to 20 and y 0 to 20 there.
constexpr const char* Atlas = R"(page page.png
block xy 0,0 size 10,20
flat xy 10,0 size 20,10 orig 24,10 offset 4,0 rotate
)";

// A body 10 wide and 20 high stands on the root; an arm, 20 long and 10 thick, sticks out to the right of its top.
constexpr const char* Json = R"({
  "skeleton": {"width": 30, "height": 40},
  "bones": [{"name": "root"}, {"name": "arm", "parent": "root", "at": [0, 20]}],
  "slots": [{"name": "body", "bone": "root", "attachment": "block"},
            {"name": "arm", "bone": "arm", "attachment": "flat"},
            {"name": "hat", "bone": "arm"}],
  "skins": {"default": {"body": {"block": {"at": [0, 10]}, "tall": {"picture": "block", "at": [0, 20], "size": [10, 40]}},
                        "arm": {"flat": {"at": [10, 0], "size": [24, 10]}},
                        "hat": {"hat": {"picture": "block", "corners": [[0, 0], [10, 0], [0, 10]],
                                        "uvs": [[0, 1], [1, 1], [0, 0]], "triangles": [0, 1, 2]}}},
            "long": {"arm": {"flat": {"at": [20, 0], "size": [48, 10]}}}},
  "animations": {
    "raise": {"bones": {"arm": {"rotate": [[0, 0], [1, -90]]}}, "events": [[0, "begin"], [0.5, "half"]]},
    "lift": {"bones": {"arm": {"move": [[0, 0, 0], [1, 0, 100]]}}},
    "grow": {"slots": {"body": {"attachment": [[0, "block"], [0.5, "tall"]]}}, "length": 1},
    "wear": {"slots": {"hat": {"attachment": [[0, "hat"]], "deform": {"hat": [[0, []], [1, [[0, 0], [90, 0]]]]}}}},
    "also": "raise"}
})";

class Figure : public testing::Test {
  protected:
    Figure() {
        director::reset();
        Skeleton::forgetFiles();
        files::setRoot(folder.path);
        files::setSearchPaths({""});
        folder.put("page.png", textures::encodePng({40, 40, std::vector<uint8_t>(40 * 40 * 4, 255)}));
        folder.put("a.json", Json);
        folder.put("a.atlas", Atlas);
        files::forgetLookups();
        figure = Skeleton::create("a.json", "a.atlas");
        // Set only after loading, so that logged starts empty in each test. The destructor removes
        // the sink because it writes into this object.
        log::setSink([this](log::Level, std::string_view line) { logged.emplace_back(line); });
    }
    ~Figure() override { log::setSink({}); }

    // The angle at which the arm points, clockwise from the right.
    float arm() {
        // The body is drawn first and the arm second, in slot order, hence quad 1. Its lower edge
        // gives the direction. Y grows upwards, so the sign is turned to count clockwise: an arm
        // pointing straight up gives -90.
        RecordingRenderer renderer;
        figure->visit(renderer, {});
        const auto corners = renderer.quads().at(1).corners;
        const Vec2 along = corners[1].position - corners[0].position;
        return std::atan2(-along.y, along.x) * 57.29578f;
    }

    TemporaryFolder folder;
    std::shared_ptr<Skeleton> figure;
    std::vector<std::string> logged;
};

}  // namespace

TEST_F(Figure, PiecesHangOnTheirBones) {
    EXPECT_EQ(figure->dataSize().height, 40);
    figure->setPosition(100, 0);
    figure->setScale(2);
    // The body starts at -5 and the arm ends at 22: doubled and moved by 100, that is 90 to 144.
    // The arm's upper edge is at 20 + 5 = 25, doubled 50.
    EXPECT_EQ(figure->shownBox(), (Rect{90, 0, 54, 50}));  // the trimmed part of the arm ends at 22

    RecordingRenderer renderer;
    figure->visit(renderer, {});
    ASSERT_EQ(renderer.quads().size(), 2u);
    // Both pieces come from the same page and can be drawn together.
    EXPECT_EQ(renderer.batches(), 1u);
    EXPECT_EQ(renderer.quads()[0].box(), (Rect{90, 0, 20, 40}));
    // The arm's picture lies turned in the page: its lower left corner is at the upper left there.
    EXPECT_EQ(renderer.quads()[1].corners[0].uv, (Vec2{0.25f, 0}));
    // The piece ends at x 20 and y 20 on a page of 40 × 40.
    EXPECT_EQ(renderer.quads()[1].corners[2].uv, (Vec2{0.5f, 0.5f}));
}

TEST_F(Figure, AHigherTrackWinsAndAnEndedOneYields) {
    figure->setAnimation(0, "raise", true);
    figure->update(0.5f);
    EXPECT_NEAR(arm(), -45, 0.1f);
    figure->setAnimation(1, "also", false);
    // Track 1 is at 0.25 s and hides track 0, which runs on underneath and has reached 0.75 s.
    figure->update(0.25f);
    EXPECT_NEAR(arm(), -22.5f, 0.1f);
    EXPECT_EQ(figure->animation(1), "also");
    figure->update(1);  // track 0 goes on at 0.75 s of its second turn
    EXPECT_EQ(figure->animation(1), "");
    EXPECT_NEAR(arm(), -67.5f, 0.1f);
}

TEST_F(Figure, AnEndedOneShotKeepsItsLastPose) {
    figure->setAnimation(0, "raise", false);
    figure->update(3);
    EXPECT_NEAR(arm(), -90, 0.1f);
    figure->setAnimation(1, "lift", true);  // says nothing of the arm's turn
    figure->update(0.5f);
    EXPECT_NEAR(arm(), -90, 0.1f);
    // Replacing the animation on track 0 drops the pose it held. No mix is set for this pair, so
    // the arm is back at 0 without an update.
    figure->setAnimation(0, "grow", true);
    EXPECT_NEAR(arm(), 0, 0.1f);
}

TEST_F(Figure, TellsCompletionsAndEvents) {
    std::string said;
    figure->onComplete([&](const std::string& name) { said += name + "."; });
    figure->onEvent([&](const std::string& event, const std::string&) { said += event + " "; });

    figure->setAnimation(0, "raise", false);
    figure->addAnimation(0, "grow", true, 0.5f);
    figure->update(0.1f);
    // An update of no length must not tell the event at 0 a second time.
    figure->update(0);
    EXPECT_EQ(std::exchange(said, ""), "begin ");
    figure->update(1);
    EXPECT_EQ(std::exchange(said, ""), "half raise.");
    // "raise" ended at 1 s and "grow" waits another 0.5 s. At 1.4 s nothing is playing.
    figure->update(0.3f);
    EXPECT_EQ(figure->animation(), "");
    // The clock stands at 3.6 s. "grow" began at 1.5 s and has completed at 2.5 and 3.5 s.
    figure->update(2.2f);
    EXPECT_EQ(std::exchange(said, ""), "grow.grow.");

    figure->setAnimation(0, "lift", false);
    figure->update(0.9f);
    // "lift" is cut off at 0.9 s and so never reports. At double speed 0.3 s count as 0.6 s,
    // enough to pass both events.
    figure->setAnimation(0, "raise", false);  // in its place
    figure->setTimeScale(2);
    figure->update(0.3f);
    EXPECT_EQ(std::exchange(said, ""), "begin half ");
}

TEST_F(Figure, MayBeReplacedOrDroppedInItsOwnCallback) {
    director::replaceScene(Scene::create());
    runningScene()->addChild(figure);
    std::string said;
    // The node is captured as a plain pointer, since a shared one inside its own callback would
    // keep it alive for good.
    figure->onComplete([&, node = figure.get()](const std::string& name) {
        said += name + ".";
        if (name == "lift") node->setAnimation(1, "grow", false);  // before "raise" there could report
        if (name == "grow") node->removeFromParent();
        // Replaces the callback while it is running, on a node that has just left its parent. It
        // comes last, so that nothing captured is used afterwards.
        if (name == "grow") node->onComplete({});
    });
    figure->setAnimation(0, "lift", false);
    figure->setAnimation(1, "raise", false);
    // From here on the scene alone holds the figure.
    figure.reset();
    for (int i = 0; i < 200; ++i) director::step(0.02f);
    EXPECT_EQ(said, "lift.grow.");
    EXPECT_TRUE(runningScene()->children().empty());
    director::reset();
}

TEST_F(Figure, FadesBetweenAnimations) {
    figure->setMix("raise", "grow", 1);
    figure->setAnimation(0, "raise", false);
    figure->update(1);
    figure->setAnimation(0, "grow", true);
    // The fade starts from the pose that "raise" left. "grow" doesn't turn the arm, so it goes
    // back from -90 to 0 over the 1 s of the mix, passing -45 halfway.
    EXPECT_NEAR(arm(), -90, 0.1f);
    figure->update(0.5f);
    EXPECT_NEAR(arm(), -45, 0.1f);
    figure->update(0.5f);
    EXPECT_NEAR(arm(), 0, 0.1f);
}

TEST_F(Figure, ShowsOtherPiecesBySkinSlotAndAnimation) {
    EXPECT_TRUE(figure->setSkin("long"));
    // This skin draws the arm 48 wide around x 20, which ends at 20 + 24 = 44. It has no body of
    // its own, so that piece comes from the default skin.
    EXPECT_EQ(figure->shownBox().maxX(), 44);
    EXPECT_FALSE(figure->setSkin("short"));
    figure->setAnimation(0, "grow", false);
    figure->update(0.6f);
    EXPECT_EQ(figure->shownBox().height, 40);
    figure->resetPose();
    EXPECT_TRUE(figure->setAttachment("arm", ""));
    // Without the arm only the body is left, 10 wide around 0.
    EXPECT_EQ(figure->shownBox().maxX(), 5);
    figure->setAnimation(0, "wear", false);
    figure->update(0.5f);
    EXPECT_EQ(figure->shownBox().maxX(), 55);  // the hat's corner at 10, shifted by half of 90
}

TEST_F(Figure, MissingThingsAreHarmless) {
    EXPECT_EQ(Skeleton::create("a.json", "b.atlas"), nullptr);
    figure->setAnimation(0, "raise", true);
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(figure->setAnimation(0, "fly", true));
    EXPECT_EQ(figure->animation(), "raise");
    EXPECT_EQ(figure->duration("raise"), 1);
    EXPECT_EQ(figure->duration("fly"), 0);
    // The missing atlas and the three tries of an unknown name leave one line in all, so a call
    // repeated each frame doesn't flood the log.
    EXPECT_EQ(logged.size(), 1u);
}

// Cuts the file short everywhere, and puts other values in the place of every value.
TEST_F(Figure, BrokenFilesDoNoHarm) {
    // Gives 1 if the files made a figure and 0 if not. A figure that loads must also survive
    // playing and drawing, whether or not it still has the animation.
    const auto play = [this](const std::string& json, const std::string& atlas) {
        Skeleton::forgetFiles();
        folder.put("b.json", json);
        folder.put("b.atlas", atlas);
        files::forgetLookups();
        const auto broken = Skeleton::create("b.json", "b.atlas");
        if (!broken) return 0;
        RecordingRenderer renderer;
        for (const char* name : {"raise", "lift", "grow", "wear"}) {
            broken->setAnimation(0, name, true);
            broken->update(0.7f);
            broken->visit(renderer, {});
        }
        return 1;
    };
    const std::string json = Json, atlas = Atlas;
    for (size_t i = 0; i < atlas.size(); i += 3) play(json, atlas.substr(0, i));
    EXPECT_EQ(play(json.substr(0, json.size() / 2), atlas), 0);
    int readable = 0;
    for (const char* other : {"-7", "1e300", "\"x\"", "[[1]]"}) {
        for (size_t i = 0; i < json.size(); ++i) {
            if (!std::isdigit(json[i]) && json[i] != '[' && json[i] != '{') continue;
            // A digit is replaced alone, so the first one of 20 gives "-70". For an opening
            // bracket, end moves on to just behind its partner, and the whole list or object is
            // replaced.
            size_t end = i + 1, depth = !std::isdigit(json[i]);
            while (depth)
                depth += (json[end] == '[' || json[end] == '{') - (json[end] == ']' || json[end] == '}'), ++end;
            readable += play(json.substr(0, i) + other + json.substr(end), atlas);
        }
    }
    // Guards the test itself: if nearly all changed files were refused, playing them would hardly
    // be tried.
    EXPECT_GT(readable, 100);
}

TEST_F(Figure, AShortFileCannotFillTheMemory) {
    const auto repeated = [](int times, const std::function<std::string(std::string)>& item) {
        std::string list;
        for (int i = 0; i < times; ++i) list += (i ? "," : "") + item(std::to_string(i));
        return list;
    };
    // The files are short, but the counts multiply: 2100 pieces by 2101 skins in the first, 2000
    // slots by 2200 orders in the second, over four million pairs each.
    const std::string slots = repeated(2000, [](auto i) { return R"({"name":"s)" + i + "\"}"; });
    const std::string pieces = repeated(2100, [](auto i) { return "\"a" + i + R"(":{"picture":"block"})"; });
    const std::string skins = repeated(2100, [](auto i) { return "\"k" + i + "\":{}"; });
    const std::string orders = repeated(2200, [](auto) { return "[0,[]]"; });
    for (const std::string& json :
         {R"({"slots":[{"name":"s"}],"skins":{"default":{"s":{)" + pieces + "}}," + skins + "}}",
          R"({"slots":[)" + slots + R"(],"animations":{"turn":{"order":[)" + orders + "]}}}"}) {
        logged.clear();
        folder.put("large.json", json);
        files::forgetLookups();
        EXPECT_EQ(Skeleton::create("large.json", "a.atlas"), nullptr);
        // One line only, naming the refused file.
        EXPECT_THAT(logged, testing::ElementsAre(testing::HasSubstr("large.json")));
    }
}

TEST_F(Figure, PlaysOnWhenItIsAddedAgain) {
    director::replaceScene(Scene::create());
    figure->setAnimation(0, "raise", false);
    // The figure is held by the fixture, so leaving the scene doesn't destroy it. The step of 0.5
    // s must find it playing again, at half of -90.
    runningScene()->addChild(figure)->removeFromParent();
    runningScene()->addChild(figure);
    director::step(0.5f);
    EXPECT_NEAR(arm(), -45, 0.1f);
    director::reset();
}

TEST_F(Figure, IsDrawnOnlyWhereItCanReachTheScreen) {
    director::replaceScene(Scene::create());
    runningScene()->addChild(figure);
    figure->setScale(2);
    figure->setAnimation(0, "lift", false);
    figure->update(1);
    // The arm's top is at 20 + 100 + 5 = 125, doubled 250, so at -245 it still shows 5 points. The
    // size in the file, 40 doubled to 80, would place the figure wholly below the screen, so the
    // real pose has to decide. At -1000 even the arm stays out of sight.
    for (const auto& [y, drawn] : {std::pair{-245.f, true}, {-1000.f, false}}) {  // the lifted arm ends 250 up
        figure->setPosition(100, y);
        RecordingRenderer renderer;
        director::draw(renderer);
        EXPECT_EQ(!renderer.quads().empty(), drawn) << y;
    }
    director::reset();
}
