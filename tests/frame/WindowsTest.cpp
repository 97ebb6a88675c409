// How windows open, live and close.
#include "data/DataMgr.h"
#include "data/level/CookTutorial.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Screens.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TutorialLayers.h"
#include "frame/windows/UIMgr.h"
#include "frame/windows/shieldLayer.h"
#include "support/Game.h"

namespace {

struct Windows : Game {
    // A window with an atlas and a button in its middle.
    struct ShopLayout : BaseLayout {
        static std::shared_ptr<ShopLayout> create(Windows& test) { return make<ShopLayout>(test); }
        bool init(Windows& test) {
            if (!BaseLayout::init()) return false;
            // Both must be set before loadAssets(), which takes its atlases from them: goods and
            // shelves through the group "Shop" in AtlasDep.json, signs directly.
            _atlasGroup = "Shop";
            _extraAtlases = {"signs"};
            loadAssets();
            const Canvas c(*this);
            c.button("buy", "", {.at = c.middle()}, [&test] { ++test.bought; }).setContentSize(60, 30);
            appear();
            return true;
        }
        using BaseLayout::disappear;
    };

    Windows() {
        folder.put("AtlasDep.json", R"({"data": [{"layout": "Shop", "atlas": "goods,shelves"}]})");
        for (const std::string atlas : {"goods", "shelves", "signs"}) {
            folder.put(atlas + ".plist", "");
            folder.put(atlas + ".pvr.ccz", "");
        }
        forgetDataMgrs();
    }
    std::vector<int> atlasCounts() const {
        const AssetsMgr& assets = *AssetsMgr::getInstance();
        return {assets.depCount("goods"), assets.depCount("shelves"), assets.depCount("signs")};
    }

    int bought = 0;
};

}  // namespace

TEST_F(Windows, KeepTheirAtlasesAsLongAsTheyAreOpen) {
    const std::vector<int> none{0, 0, 0}, one{1, 1, 1}, two{2, 2, 2};
    // However a window goes, through its own closing, a timer or the end of its scene, its holds
    // on the atlases must end, and no more than once.
    const std::vector<std::function<void(ShopLayout&)>> waysOut{
        [](ShopLayout& shop) { shop.closeAnim(); },
        [](ShopLayout& shop) { shop.closeLayout(); },
        [](ShopLayout& shop) { shop.disappear(); },
        [](ShopLayout& shop) { shop.autoExitLayout(0.3f); },
        [](ShopLayout&) { director::replaceScene(Scene::create()); },
    };
    for (const auto& leave : waysOut) {
        ShopLayout& shop = open<ShopLayout>(*this);
        EXPECT_EQ(atlasCounts(), one);
        // Dropped as soon as it is made, so its holds must end with the object and not with a
        // closing.
        ShopLayout::create(*this);  // and never shown
        const auto second = ShopLayout::create(*this);
        second->openLayout("second", 1);
        EXPECT_EQ(atlasCounts(), two);
        second->removeFromParent();
        EXPECT_EQ(atlasCounts(), one);
        leave(shop);
        play(0.7f);
        EXPECT_EQ(atlasCounts(), none);
        EXPECT_FALSE(shows("ShopLayout"));
    }
}

TEST_F(Windows, TakeTapsOnlyWhileTheyStandStill) {
    ShopLayout& shop = open<ShopLayout>(*this);
    tap("ShopLayout/buy");
    EXPECT_EQ(bought, 1);
    // The opening runs again on a window already open: at 0.1 s a tap is lost, at 0.3 s it counts.
    shop.openAnim();
    play(0.1f);
    tap("240,135");
    EXPECT_EQ(bought, 1);
    play(0.2f);
    tap("240,135");
    EXPECT_EQ(bought, 2);

    bool told = false;
    // The callback comes when the closing is over, not when it is asked for, and taps are lost in
    // the meantime.
    shop.closeLayout([&] { told = true; });
    play(0.1f);
    tap("240,135");
    EXPECT_EQ(bought, 2);
    EXPECT_FALSE(told);
    play(0.2f);
    EXPECT_TRUE(told);
}

TEST_F(Windows, LeaveByThemselvesUnlessToldToStay) {
    ShopLayout& shop = open<ShopLayout>(*this);
    // Opening an open window again must neither take it away nor rename it.
    shop.openLayout("again", 5);
    EXPECT_TRUE(shows("ShopLayout"));
    shop.autoExitLayout(3);
    play(1);
    shop.cancelAutoExitLayout();
    play(3);
    EXPECT_TRUE(shows("ShopLayout"));
    // The cancelled 3 s leave no trace: the time counts anew from here, so the window stands at
    // 2.9 s and is gone at 3.1.
    shop.autoExitLayout(3);
    play(2.9f);
    EXPECT_TRUE(shows("ShopLayout"));
    play(0.2f);
    EXPECT_FALSE(shows("ShopLayout"));
}

TEST_F(Windows, ShieldWhatLiesBelowThem) {
    int below = 0;
    // At 0.2 of the width, 96 of 480, it lies clear of the window's own button, so a lost tap was
    // not simply taken by that one.
    Canvas(scene()).button("below", "", {.at = {0.2f, 0.5f}}, [&] { ++below; }).setContentSize(40, 40);
    ShopLayout& shop = open<ShopLayout>(*this);
    tryTap("below");
    EXPECT_EQ(below, 0);

    scene().addChild(shieldLayer::create(), 3, "shieldLayer");
    // Closing a name that isn't open must leave the shield and the hub's state alone; closing the
    // real window takes the shield away and brings the hub in.
    UIMgr::getInstance()->close("nothing");
    EXPECT_TRUE(shows("shieldLayer"));
    EXPECT_FALSE(hubIsIn());
    UIMgr::getInstance()->close(&shop);
    EXPECT_FALSE(shows("shieldLayer"));
    EXPECT_TRUE(hubIsIn());
    play(0.3f);
    tap("below");
    EXPECT_EQ(below, 1);
}

TEST_F(Windows, TakeAShieldAlongEach) {
    ShopLayout& shop = open<ShopLayout>(*this);
    open<ShopLayout>(*this).disappear();
    shop.disappear();
    play(0.6f);
    EXPECT_FALSE(shows("shieldLayer"));
}

TEST_F(Windows, AShieldFadesAwayOrGoesAtOnceWhenAskedAgain) {
    for (const int requests : {1, 2}) {
        shieldLayer* const shield = scene().addChild(shieldLayer::create(), 0, "shieldLayer");
        for (int i = 0; i < requests; ++i) shield->removeFromParent();
        // One request leaves the shield standing while it fades, for no more than 0.15 s; a second
        // one cuts the fade short.
        EXPECT_EQ(shows("shieldLayer"), requests == 1);
        play(0.15f);
        EXPECT_FALSE(shows("shieldLayer"));
    }
    scene().addChild(shieldLayer::create(), 0, "shieldLayer");
    scene().removeChild("shieldLayer");
    EXPECT_FALSE(shows("shieldLayer"));
}

TEST_F(Game, PopupsComeOneAfterTheOther) {
    TaskQueue& queue = *TaskQueue::getInstance();
    std::string begun;
    queue.addTask("A", [&] { begun += "A"; });
    queue.addTask("B", [&] { begun += "B"; });
    queue.addAutoOpenActTask("C", OpenLayout::DailySignIn);
    queue.startRun();
    // A has left the list by starting, so B and C remain.
    EXPECT_EQ(queue.getTaskNum(), 2);
    queue.finishTask("B");  // isn't its turn
    play(0.1f);
    EXPECT_EQ(begun, "A");
    queue.finishTask("A");
    // A second word about the same task must not skip B, which starts in a later frame and not
    // within finishTask().
    queue.finishTask("A");
    EXPECT_EQ(begun, "A");
    play(0.1f);
    EXPECT_EQ(begun, "AB");
    queue.finishTask("B");
    play(0.1f);
    // This kind of task runs no function but leaves the window to open in g_openSpecificLayout. C
    // has begun and not ended, yet the queue already counts as finished, since nothing is waiting.
    EXPECT_EQ(g_openSpecificLayout, OpenLayout::DailySignIn);
    EXPECT_TRUE(queue.isAllTaskFinished());
    queue.finishTask("C");
    queue.addTask("D", [&] { begun += "D"; });
    queue.startRun();
    EXPECT_EQ(begun, "ABD");
}

TEST_F(Game, TheFirstTapAnywhereGoesOnWithTheLesson) {
    int taps = 0;
    Canvas(scene()).button("level", "", {.at = {0.5f, 0.5f}}, [&] { ++taps; }).setContentSize(40, 40);
    scene().addChild(Node::create(), 1, "finger");
    scene().addChild(tutorialClearLayer::create(), 2, "clear");
    // The clear layer lies above the button and takes the first tap: the lesson then stands at 2,
    // the finger is gone, and the second tap gets through.
    tryTap("level");
    EXPECT_EQ(taps, 0);
    EXPECT_EQ(g_tutorialIndex, 2);
    EXPECT_FALSE(scene().child("finger"));
    tap("level");
    EXPECT_EQ(taps, 1);
}

TEST_F(Game, ACookingLessonWaitsForTheRightTap) {
    const auto lesson = [](int step, int kind, std::string node) {
        return std::make_shared<CookTutorialClass>(
            CookTutorialClass{.ID = step, .sceneID = kind, .node = std::move(node)});
    };
    // Step 3 names no machine and step 4 one that isn't in the kitchen, so the taps in these steps
    // aren't taken.
    g_cookTutorialData = {lesson(1, 2, "machine3-0"), lesson(2, 2, "machine16-0"), lesson(3, 0, "0"),
                          lesson(4, 2, "gone")};
    const auto put = [](Node& parent, const std::string& name, Vec2 at) {
        const auto node = Layout::create({40, 40});
        node->setTouchEnabled(true);
        // The layer above the kitchen judges a tap by its place; the machines themselves must
        // never receive one.
        node->onClick([] { FAIL() << "the kitchen was touched"; });
        node->setPosition(at);
        parent.addChild(node, 0, name);
    };
    Node& kitchen = *scene().addChild(Node::create(), 0, "kitchen");
    put(kitchen, "machine3-0", {100, 100});
    put(kitchen, "machine16-0", {200, 70});
    kitchen.addChild(Node::create(), 1)->addChild(cookTutorialLayer::create());

    struct {
        const char* tap;
        bool taken;
        int step;
    } const taps[]{
        {"50,50", false, 1},  {"120,120", true, 1}, {"120,120", false, 1},  // once, until the level asks again
        {"220,80", false, 2}, {"220,120", true, 2},                         // its hole is drawn above it
        {"50,50", false, 3},  {"50,50", false, 4},
    };
    for (const auto& [place, taken, step] : taps) {
        // Touches are let in again just when the step changes, which is why the second tap at
        // 120,120 in step 1 isn't taken.
        if (step != g_cookTutorialIndex) g_cookTutorialIndex = step, g_cookTutorial_enableTouch = true;
        g_cookTutorialTouched = false;
        tap(place);
        EXPECT_EQ(g_cookTutorialTouched, taken) << place << " in step " << step;
    }
    EXPECT_EQ(g_cookTutorialIndex, 4);
}
