/*
 * Nodes are put on a small stage, touched at given points and played forward, to check the helpers
 * that place, block, find, walk and animate them. Most touch tests share one counter: buttons
 * raise it, so that a tap that was kept out shows as a number that hasn't changed. Blocks and
 * animations need time to pass, which happens in play.
 */
#include "frame/basics/Chance.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Touches.h"
#include "frame/windows/Popups.h"

#include "engine/base/Log.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "frame/OnScreen.h"
#include "support/Fingers.h"

using namespace utils;

namespace {

struct Nodes : OnScreen {
    int clicks = 0;
    Widget& button(Node& parent, int z = 0) {
        const auto widget = Layout::create(Size{100, 100});
        widget->setTouchEnabled(true);
        widget->onClick([this] { ++clicks; });
        return *parent.addChild(widget, z);
    }
    // The finger goes down and up without a frame between, so no animation advances during a tap.
    void tap(Vec2 at = {50, 50}) {
        touches::begin({{0, at}});
        touches::end({{0, at}});
    }
};

}  // namespace

TEST_F(Nodes, PopupsComeInFront) {
    scene().addChild(Node::create(), 1000000);
    popupLayout(Layout::create(), "first");
    EXPECT_EQ(scene().children().back(), scene().child("first")->shared());
    EXPECT_EQ(scene().child("first")->position(), scene().contentSize().center());

    // With a node at the largest int, one more would overflow, so the popup's z ends at INT_MAX -
    // 1.
    scene().addChild(Node::create(), INT_MAX);
    popupLayout(Layout::create(), "second");
    EXPECT_EQ(scene().child("second")->z(), INT_MAX - 1);
}

TEST_F(Nodes, ABackdropKeepsTouchesFromWhatLiesBelow) {
    button(scene());
    const auto window = Layout::create(Size{50, 50});
    scene().addChild(window);
    addBlockTouchLayer(window.get(), 128);
    tap();
    EXPECT_EQ(clicks, 0);
    // The first button lies under the backdrop and stays out of reach. This one stands in the
    // window at z 1, in front of the backdrop, so exactly one click is counted.
    button(*window, 1);
    tap();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Nodes, ABlockEndsByItselfOrWhenToldTo) {
    button(scene());
    blockTouch(nullptr, 0.5f);
    tap();
    EXPECT_EQ(clicks, 0);
    play(0.6f);
    tap();
    EXPECT_EQ(clicks, 1);

    // A block of -1 doesn't run out, not even in five seconds. Blocks are counted: two were set,
    // so the first enableTouch leaves one and only the second lets the tap through.
    blockTouch(nullptr, -1);
    blockTouch(nullptr, -1);
    play(5);
    enableTouch(nullptr);
    tap();
    EXPECT_EQ(clicks, 1);
    enableTouch(nullptr);
    tap();
    EXPECT_EQ(clicks, 2);
}

TEST_F(Nodes, NoPinchGetsThroughABlockOrAShadeEvenWhereTapsDo) {
    int heard = 0;
    const auto hear = [&](Touches&) { ++heard; };
    scene().addChild(Node::create())->listenTouches({.began = hear, .moved = hear, .ended = hear});
    const auto reachesTheMap = [&] {
        // A pinch is two fingers moving apart. The count is read and set back to zero at once, so
        // each call tells of its own pinch only.
        fingers::pinch({200, 100}, 50, 100);
        return std::exchange(heard, 0) > 0;
    };
    Layout& window = *scene().addChild(Layout::create({100, 100}));
    // A window at scale 0 covers no point of the stage, so a block that went by its window's area
    // would let everything through.
    window.setScale(0);  // about to pop in
    blockTouch(&window, -1);
    EXPECT_FALSE(reachesTheMap());
    enableTouch(&window);
    EXPECT_TRUE(reachesTheMap());

    window.setScale(1);
    // Such a shade lets taps pass but still stops the pinch, whose middle at x 200 lies beside the
    // window, 100 points wide.
    addBlockTouchLayer(&window, 128)->setSwallowTouches(false);
    EXPECT_FALSE(reachesTheMap());
}

TEST_F(Nodes, AClosingWindowTakesNoTap) {
    const auto window = Layout::create(Size{200, 200});
    scene().addChild(window, 0, "window");
    button(*window);
    // The window is still in the scene when the tap comes, right after closing began, but its
    // button must no longer answer; 0.3 seconds later it is gone.
    commonCloseLayoutAnim(window.get());
    tap();
    play(0.3f);
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(scene().child("window"));
}

TEST_F(Nodes, AWidgetGrowsWhileItIsHeld) {
    Widget& widget = button(scene());
    widget.setScale(0.8f);
    addSimpleClickAction(&widget);
    touches::begin({{0, {10, 10}}});
    play(0.2f);
    // Held, the widget grows by a fifth of its own scale: 0.8 times 1.2 is 0.96. Letting go
    // returns to 0.8 and not to 1.
    EXPECT_FLOAT_EQ(widget.scale(), 0.96f);
    touches::cancelAll();
    play(0.2f);
    EXPECT_FLOAT_EQ(widget.scale(), 0.8f);
    // This tap ends before the growing got anywhere. The scale must come back to 0.8 all the same,
    // or it would drift with quick taps.
    tap({10, 10});
    play(0.3f);
    EXPECT_FLOAT_EQ(widget.scale(), 0.8f);
}

TEST_F(Nodes, ARowStandsAroundItsMiddle) {
    Node& left = put({50, 10}, {1, 7});
    Node& right = put({50, 10}, {2, 8});
    left.setScale(2);
    // Scaled, left is 100 wide; with the gap of 10 and right's 50 the row takes 160, from 120 to
    // 280 around 200. So left has its middle at 170 and right at 230 + 25 = 255. The list names
    // right first, yet left, with the smaller x, comes first; y stays as it was.
    setNodesHCenter({&right, &left}, 10, 200);
    EXPECT_EQ(left.position(), (Vec2{170, 7}));
    EXPECT_EQ(right.position(), (Vec2{255, 8}));

    setNodesHCenter({&left}, 10);
    setNodeHCenter(&right);
    EXPECT_EQ(left.position().x, scene().width() / 2);
    EXPECT_EQ(right.position().x, scene().width() / 2);

    left.setAnchor(0, 0);
    // The gap is measured between the bounding boxes, so a scale of 2 and an anchor in the corner
    // make no difference.
    rightTo(&left, &right, 5);
    EXPECT_EQ(left.boundingBox().x, right.boundingBox().maxX() + 5);
}

TEST_F(Nodes, AWidePictureIsMadeAsWideAsItWasHigh) {
    const auto sprite = Sprite::create();
    sprite->setScale(2);
    sprite->setAnchor(0, 1);
    sprite->setContentSize(100, 200);
    limitInSquare(*sprite);
    EXPECT_EQ(sprite->scale(), 2);
    // The anchor is the top left corner, and the sprite measures 200 by 400 when scaled, so its
    // middle is 100 to the right and 200 down.
    EXPECT_EQ(getCenterOfSprite(*sprite), (Vec2{100, -200}));
    sprite->setContentSize(200, 100);
    limitInSquare(*sprite);
    // At 2, the wide picture was 400 by 200; at 1 it is 200 wide, its former height.
    EXPECT_EQ(sprite->scale(), 1);
}

// --- By name, by tree, by chance ------------------------------------------------------------------------------------

TEST_F(Nodes, AreFoundAndRemovedByName) {
    Node& box = put({}, {}, "box");
    for (const char* name : {"shield", "bg", "shield"}) box.addChild(Node::create(), 0, name);
    // A slash at the end is ignored, and an empty path leads to the starting node itself.
    EXPECT_EQ(getChildByPath(&scene(), "box/bg/"), box.child("bg"));
    EXPECT_EQ(getChildByPath(&scene(), ""), &scene());
    EXPECT_EQ(getChildByPath(&scene(), "box/no/bg"), nullptr);
    EXPECT_EQ(getChildByPath(nullptr, ""), nullptr);

    EXPECT_TRUE(containsAnyChild(&box, {"no", "bg"}));
    EXPECT_FALSE(containsAnyChild(&box, {}));
    detectAndRemoveChild(&box, "shield");
    // Both shields are gone, not just the first, and bg is left.
    EXPECT_EQ(box.children().size(), 1u);
}

TEST_F(Nodes, AWalkMayRemoveWhatItVisits) {
    for (const char* name : {"a", "b"}) put({}, {}, name).addChild(Node::create(), 0, "below");
    std::string visited;
    traverseNodeTree(&scene(), [&](Node* node) {
        visited += "/" + node->name();
        // The name is compared before the node is removed, as nothing may be asked of the node
        // after that.
        const bool goOn = node->name() != "a";
        if (node->name() == "b") node->removeFromParent();
        return goOn;
    });
    // The scene has no name, hence the first slash alone. Returning false for "a" skips what is
    // below it but not its sibling, and "b" is still walked after it left the tree.
    EXPECT_EQ(visited, "//a/b/below");
}

TEST_F(Nodes, ATreeIsLoggedALineANodeWithoutTheLettersOfATitle) {
    std::string lines;
    log::debugOn = true;
    log::setSink([&](log::Level, std::string_view line) { lines += std::string(line) + "\n"; });
    Node& box = put({}, {}, "box");
    box.addChild(Label::create("ab", "未来圆SC-Bold.ttf", 10), 0, "title")->addChild(Node::create(), 0, "letter");
    box.addChild(Node::create(), 0, "bg");
    printStructure(&box, 1);
    // Each level adds two spaces and one to the number, starting from the 1 passed in. The label
    // is listed, the node below it is not.
    EXPECT_EQ(lines, "  (1)box\n    (2)title\n    (2)bg\n");
    // The sink writes to a local string, so it has to be taken off before the test returns.
    log::setSink({});
    log::debugOn = false;
}

TEST_F(Nodes, TouchIsSwitchedForAllWidgetsBelow) {
    Widget& outer = button(scene());
    Widget& inner = button(*outer.addChild(Node::create()));
    setCascadeTouchEnabled(&outer, false);
    // The outer widget keeps its touch: only those below are switched, even through a plain node
    // between them.
    EXPECT_TRUE(outer.isTouchEnabled());
    EXPECT_FALSE(inner.isTouchEnabled());

    // The pause starts with this call and not with the first click, so a tap right after it is
    // lost.
    limitClick(&outer, 2);
    tap();
    EXPECT_EQ(clicks, 0);
    play(2.1f);
    tap();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Nodes, ChanceKeepsToItsProbability) {
    int hits = 0;
    for (int i = 0; i < 10'000; ++i) {
        hits += randomHit(0.3f);
        EXPECT_FALSE(randomHit(0));
        EXPECT_TRUE(randomHit(2));
    }
    // For 10,000 tries at 0.3 the spread is about 46, so 300 either way leaves ample room for
    // chance.
    EXPECT_NEAR(hits, 3000, 300);
}

TEST_F(Nodes, ATipGoesByItself) {
    GlobalTipsLayer("no coins");
    GlobalTipsLayer("no diamonds");
    // While the first tip is up, a second is dropped: it neither replaces the first nor waits for
    // its turn.
    EXPECT_EQ(scene().find<Label>("mainUILayout/tipsLayout/titleLabel")->text(), "no coins");
    play(1.5f);
    EXPECT_TRUE(scene().child("mainUILayout"));
    play(0.4f);
    EXPECT_TRUE(scene().children().empty());
}
