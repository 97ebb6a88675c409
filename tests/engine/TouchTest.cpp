/*
 * Checks which widgets and listeners receive a finger, and what happens when the stage changes
 * while it is down. The fixture builds named squares and listeners that write to one string, and
 * made-up fingers press, drag and lift at given points. Touches are offered from front to back
 * until something swallows them, and what took a finger at the start stays responsible for it. A
 * global gate lets one finger at a time press widgets. The last tests cover costly widgets, which
 * heed a tap once they have been in sight for a while.
 */
#include "engine/widgets/Widget.h"
#include "support/Fingers.h"
#include "support/OnStage.h"

using namespace engine;

namespace {

class Touching : public OnStage {
  protected:
    // A square at the origin that says its name when it is clicked.
    Layout& box(std::string name, int z = 0, Node* parent = nullptr) {
        Layout& layout = *(parent ? *parent : scene()).addChild(Layout::create({100, 100}), z, name);
        layout.setTouchEnabled(true);
        layout.onClick([this, name] { said += name; });
        return layout;
    }
    TouchListener listener(std::string name, bool claims, bool swallows) {
        // The name is written as soon as the touch is offered, and the value after the comma,
        // claims, is what the listener answers.
        return {.began = [this, name, claims](const Touch&) { return said += name, claims; },
                .moved = [this](const Touch&) { said += '-'; },
                .ended = [this](const Touch&) { said += '.'; },
                .cancelled = [this](const Touch&) { said += '!'; },
                .swallows = swallows};
    }
    TouchesListener group(std::string name, bool stops) {
        // Makes the handler for one step. It writes name, step and the number of fingers, such as
        // map+2, so a test sees whether fingers arrive together or one by one.
        const auto say = [this, name, stops](const char* step) {
            return [=, this](Touches& touches) {
                said += name + step + std::to_string(touches.all.size());
                if (stops) touches.stop();
            };
        };
        return {.began = say("+"), .moved = say("-"), .ended = say("."), .cancelled = say("!")};
    }
    // Clears the record first, so the result holds just what this play has caused.
    std::string after(const std::function<void()>& play) {
        said.clear();
        play();
        return said;
    }
    std::string tapped(Vec2 point = {50, 50}) {
        return after([=] { fingers::tap(point); });
    }
    std::string said;
};

}  // namespace

TEST_F(Touching, TheFrontMostWidgetThatCanBeSeenTakesATap) {
    Layout& low = box("low");
    Layout& high = box("high", 1);
    Layout& behind = box("behind", -1, &high);
    Layout& on = box("on", 0, &high);

    struct Case {
        const char* what;
        std::function<void()> change;
        const char* taken;
    };
    // The changes pile up, so the order of the cases matters. Mirrored about its left edge, behind
    // covers -100 to 0 and misses the tap; with its anchor in the middle it covers 0 to 100 again.
    // Disabling or hiding high takes its children out as well. The last case shows that a pause
    // holds the touch that was on at the time, while switching it on again makes a new one that
    // works.
    const std::vector<Case> cases{
        {"children lie on their parent", [] {}, "on"},
        {"see-through is there", [&] { on.setOpacity(0); }, "on"},
        {"moved away", [&] { on.setPosition(200, 0); }, "high"},
        {"flat", [&] { on.setPosition(0, 0), on.setScaleX(0); }, "high"},
        {"below its parent", [&] { high.setTouchEnabled(false); }, "behind"},
        {"mirrored", [&] { behind.setScaleX(-1); }, "low"},
        {"mirrored about its middle", [&] { behind.setAnchor(Center), behind.setPosition(50, 50); }, "behind"},
        {"on a disabled one", [&] { high.setEnabled(false); }, "low"},
        {"on a hidden one", [&] { high.setEnabled(true), high.setVisible(false); }, "low"},
        {"paused", [&] { low.pause(); }, ""},
        {"touch on again while paused", [&] { low.setTouchEnabled(false), low.setTouchEnabled(true); }, "low"},
    };
    for (const Case& c : cases) {
        c.change();
        EXPECT_EQ(tapped(), c.taken) << c.what;
    }
}

TEST_F(Touching, WhatIsCutOffTakesNoTap) {
    Layout& window = box("window");
    Layout& wide = box("wide", 0, &window);
    wide.setContentSize(300, 50);
    wide.listenTouch(listener("listener", true, true));
    // Leaves the listener as the one way to hear the tap. It hears beyond the window's edge at 100
    // until clipping cuts it off there.
    wide.setTouchEnabled(false);
    EXPECT_EQ(tapped({200, 20}), "listener.");
    window.setClipping(true);
    EXPECT_EQ(tapped({200, 20}), "");
    EXPECT_EQ(tapped({90, 20}), "listener.");
}

TEST_F(Touching, AWidgetThatDoesntSwallowLetsTheNextOneActToo) {
    box("low");
    box("high").setSwallowTouches(false);
    EXPECT_EQ(tapped(), "highlow");
}

TEST_F(Touching, ClickNeedsTheFingerInsideAtTheEnd) {
    Layout& button = box("click");
    // The step's number picks the sign: pressed, moved, ended, cancelled. The string has to keep
    // the order of the values in Press.
    button.onPress([this](Widget::Press step, const Touch&) { said += "+-.!"[int(step)]; });
    EXPECT_EQ(tapped(), "+.click");
    // Leaving with the finger and lifting it outside is a cancel, not an end. Coming back before
    // the lift makes it a click again, and the end is told before the click.
    EXPECT_EQ(after([] { fingers::swipe({50, 50}, {200, 50}, 1); }), "+-!");
    EXPECT_EQ(after([] {
                  fingers::press({50, 50});
                  fingers::drag({200, 50});
                  fingers::drag({60, 50});
                  fingers::lift();
              }),
              "+--.click");
    EXPECT_EQ(after([] { fingers::press({50, 50}), touches::cancelAll(), fingers::lift(); }), "+!");
    EXPECT_EQ(after([] {
                  fingers::press({50, 50}), director::stopAnimation(), director::startAnimation();
              }),
              "+!")
        << "the finger is lifted while the window is minimised, and nobody hears of it";
}

TEST_F(Touching, ListenersClaimAndSwallow) {
    Layout& low = box("low");
    scene().addChild(Node::create())->listenTouch(listener("b", true, false));
    Node& top = *scene().addChild(Node::create());
    top.listenTouch(listener("a", false, true));
    // The listener in front hears the beginning but doesn't claim it, so it gets nothing more, and
    // its wish to swallow has no effect. Behind it b claims without swallowing, which lets the
    // widget below click.
    EXPECT_EQ(tapped(), "ab.low");

    top.listenTouch(listener("A", true, true));
    EXPECT_EQ(after([] { fingers::swipe({50, 50}, {60, 60}, 2); }), "aA--.");
    EXPECT_FALSE(low.isHeld());

    // A touch stays with those that had it from the start.
    fingers::press({50, 50});
    // The finger already belongs to this listener, so when it goes the rest of the touch goes to
    // nobody, not to b or low below. The next tap finds them again.
    top.stopListeningToTouches();
    EXPECT_EQ(after([] { fingers::drag({51, 51}), fingers::lift(); }), "");
    EXPECT_EQ(tapped(), "b.low");
}

TEST_F(Touching, FingersThatNobodySwallowsComeTogether) {
    scene().listenTouches(group("map", false));
    Node& ring = *scene().addChild(Node::create());
    box("button").setPosition(300, 0);

    const auto both = [](float x) { return std::vector<touches::Finger>{{1, {x, 50}}, {2, {350, 50}}}; };
    // The second finger lands on the button, which swallows it, so the map hears of one. At the
    // end the click comes before the map's call. With the button gone, both fingers arrive in one
    // call and count 2.
    EXPECT_EQ(after([&] { touches::begin(both(50)), touches::move(both(60)), touches::end(both(60)); }),
              "map+1map-1buttonmap.1");
    scene().removeChild("button");
    EXPECT_EQ(after([&] { touches::begin(both(50)), touches::move(both(60)), touches::end(both(60)); }),
              "map+2map-2map.2");

    // The one on top may keep a single step from those below.
    TouchesListener stopper = group("ring", true);
    // Without a handler for the end there is nothing to stop that step, so the map hears an end
    // whose beginning it was never told.
    stopper.ended = nullptr;
    ring.listenTouches(stopper);
    EXPECT_EQ(after([] { fingers::swipe({50, 50}, {60, 60}, 1); }), "ring+1ring-1map.1");
    ring.setVisible(false);
    EXPECT_EQ(tapped(), "map+1map.1");

    Vec2 way;
    scene().listenTouches({.moved = [&](Touches& touches) { way += touches.all[0].delta(); }});
    fingers::swipe({50, 50}, {60, 70}, 4);
    // The four partial ways have to add up to the whole one, with no step lost or counted twice.
    EXPECT_EQ(way, (Vec2{10, 20}));
}

// --- The gate -----------------------------------------------------------------------------------------------------

TEST_F(Touching, OnlyOneFingerPressesWidgets) {
    scene().listenTouches(group("map", false));
    box("left");
    Layout& right = box("right");
    right.setPosition(200, 0);
    const auto second = [this] { return after([] { fingers::press({250, 50}, 2), fingers::lift(2); }); };

    fingers::press({50, 50});
    EXPECT_FALSE(touchGate.open);
    // While the first finger holds left, the gate keeps right from being pressed, but right still
    // swallows the touch. If it doesn't swallow, the map hears the finger and right stays
    // unpressed all the same.
    EXPECT_EQ(second(), "");  // nor does what lies below get it
    right.setSwallowTouches(false);
    EXPECT_EQ(second(), "map+1map.1");
    right.setSwallowTouches(true);
    touchGate.open = true;  // as the game may
    EXPECT_EQ(second(), "right");
    EXPECT_EQ(after([] { fingers::lift(); }), "left");
    EXPECT_TRUE(touchGate.open);
    EXPECT_EQ(second(), "right");
}

TEST_F(Touching, TheGateReopensWhenTheHeldWidgetIsOutOfReach) {
    // In all of these the held widget can't get its end any more. The gate has to open for a
    // second finger, and the late lift of the first must not click.
    const std::vector<std::pair<const char*, std::function<void(Widget&)>>> ways{
        {"removed", [](Widget& held) { held.removeFromParent(); }},
        {"hidden", [](Widget& held) { held.setVisible(false); }},
        {"hidden with its window", [](Widget& held) { held.parent()->setVisible(false); }},
        {"removed with its window", [](Widget& held) { held.parent()->removeFromParent(); }},
        {"disabled", [](Widget& held) { held.setEnabled(false); }},
        {"touch off", [](Widget& held) { held.setTouchEnabled(false); }},
    };
    for (const auto& [what, lose] : ways) {
        scene().removeAllChildren();
        box("other").setPosition(200, 0);
        Layout& held = box("held", 0, scene().addChild(Node::create()));
        fingers::press({50, 50});
        lose(held);
        EXPECT_EQ(after([] { fingers::press({250, 50}, 2), fingers::lift(2); }), "other") << what;
        EXPECT_EQ(after([] { fingers::lift(); }), "") << what;
    }
}

// --- Windows that change under the finger -------------------------------------------------------------------------

TEST_F(Touching, AWindowMayCloseItselfAndGoOn) {
    struct Window : Layout {
        // Too long for the space inside a string object, so the text lies on the heap, and reading
        // it after the window has been freed would more likely show.
        std::string title = "a title too long to lie inside the string itself";
    };
    for (const bool onPress : {false, true}) {
        Window* window = scene().addChild(make<Window>());
        const std::weak_ptr<Node> gone = window->weak();
        Layout& button = box("", 0, window);
        const auto close = [this, window] {
            window->removeFromParent();
            // Reads a member after the window has left the scene, its only owner here. Whoever
            // calls the handler has to hold the window until it returns, but no longer, as the
            // weak pointer checks afterwards.
            said = window->title;
        };
        if (onPress)
            button.onPress([close](Widget::Press, const Touch&) { close(); });
        else
            button.onClick(close);
        EXPECT_EQ(tapped(), "a title too long to lie inside the string itself");
        EXPECT_TRUE(gone.expired());
    }
}

TEST_F(Touching, AClickMayRebuildWhatItStandsOnAndReplaceItself) {
    Node& window = *scene().addChild(Node::create());
    int built = 0;
    const std::function<void()> build = [&] {
        window.removeAllChildren();
        const std::string word = "built " + std::to_string(++built) + " times by now";
        Layout& button = box("button", 0, &window);
        button.onClick([this, &build, &button, word] {
            // Replaces the handler that is just running, and build() then removes its button too.
            // The word is read from the closure after both, so the closure has to live until the
            // call is over.
            button.onClick(nullptr);
            build();
            said = word;
        });
    };
    build();
    EXPECT_EQ(tapped(), "built 1 times by now");
    EXPECT_EQ(tapped(), "built 2 times by now");
    EXPECT_EQ(window.children().size(), 1u);
}

TEST_F(Touching, WhatAHandlerTakesAwayGetsNoTouch) {
    Layout& window = box("window");
    Layout& low = box("low", 0, &window);
    Layout& top = box("top", 1);
    top.setSwallowTouches(false);
    std::function<void()> take = [&] { window.setVisible(false); };
    // Called for every step of the press, so take has to stand being repeated.
    top.onPress([&](Widget::Press, const Touch&) { take(); });
    EXPECT_EQ(tapped(), "top");
    window.setVisible(true);
    // Keeps low alive, because the next step of the same tap uses the reference again. With low
    // gone the window behind it gets the click, whereas hiding the window in the first round left
    // nobody.
    take = [&, keep = low.shared()] { low.removeFromParent(); };
    EXPECT_EQ(tapped(), "topwindow");
    // Cancelling from within the press also takes the touch from top itself, so not even its own
    // click follows.
    take = [] { touches::cancelAll(); };
    EXPECT_EQ(tapped(), "");
}

TEST_F(Touching, AFadeTakesNoTouches) {
    box("old");
    fingers::press({50, 50});
    director::replaceScene(Scene::create(), 0.5f);
    // Makes the change and starts the fade. From here on neither scene takes a finger, and the one
    // that was held on the old scene is lost.
    director::step(0.1f);
    Scene& next = scene();
    box("new", 0, &next);
    EXPECT_EQ(after([] { fingers::lift(), fingers::tap({50, 50}); }), "");
    director::step(0.6f);
    EXPECT_EQ(tapped(), "new");
}

TEST_F(Touching, AHeldWidgetWhoseWindowIsDisabledNeitherClicksNorKeepsOthersOut) {
    Layout& window = *scene().addChild(Layout::create());
    box("held", 0, &window);
    box("other").setPosition(200, 0);
    fingers::press({50, 50}, 1);
    // The widget itself stays enabled, so the check has to look up through its parents.
    window.setEnabled(false);
    EXPECT_EQ(tapped({250, 50}), "other");
    EXPECT_EQ(after([] { fingers::lift(1); }), "");
}

TEST_F(Touching, APanelOfNegativeSizeReachesLeftAndDown) {
    Layout& panel = box("panel");
    panel.setPosition(100, 100);
    // The panel covers 20 to 100 in both directions, which holds the tap at 50 but not the one at
    // 150.
    panel.setContentSize(-80, -80);
    EXPECT_EQ(tapped(), "panel");
    EXPECT_EQ(tapped({150, 150}), "");
}

TEST_F(Touching, AListenerMayStopSwallowingAndBeginAgain) {
    box("below");
    Node& story = *scene().addChild(Node::create());
    story.listenTouch(listener("story", true, true));
    // Changes listeners that are already there, with no need to add them again.
    story.setListenersSwallow(false);
    EXPECT_EQ(tapped(), "story.below");
    story.setListenersSwallow(true);
    EXPECT_EQ(tapped(), "story.");
}

TEST_F(Touching, TheWheelPinchesWhereNothingSwallowsAndPressesNothing) {
    auto& button = box("button");
    button.setContentSize(400, 200);
    std::vector<float> distances;
    const auto measure = [&](Touches& two) {
        distances.push_back(two.all.at(0).position.distance(two.all.at(1).position));
    };
    scene().listenTouches({.began = measure, .ended = measure});
    // The pinch goes past the swallowing button only when that lets touches through. Even then the
    // button isn't pressed, and the distance between the two fingers grows by the given factor.
    touches::pinch({200, 100}, 1.5f);
    EXPECT_TRUE(distances.empty());
    button.setSwallowTouches(false);
    touches::pinch({200, 100}, 1.5f);
    ASSERT_EQ(distances.size(), 2u);
    EXPECT_FLOAT_EQ(distances[1] / distances[0], 1.5f);
    EXPECT_EQ(said, "");
}

TEST_F(Touching, WhatCostsSomethingHeedsOnlyAFingerThatCanMeanIt) {
    struct Case {
        const char* what;
        std::vector<float> taps;  // when, in seconds; it comes in sight at 2
        float heeded;             // the first tap that buys; 0 for none
        Vec2 at = {50, 50};       // of all taps but the last
    };
    // Together the cases fence in the rule. The widget has to be in sight for more than 0.3 s,
    // with 0.5 s enough. Taps on the same spot at gaps of 0.4 s keep it deaf, also when they began
    // before it came, until a pause of 0.5 s, or until it has been there for 3.7 s; 3.3 s are too
    // few. Taps elsewhere don't count.
    const std::vector<Case> cases{
        {"at once", {2.1f, 2.3f}, 0},
        {"after a glance", {2.5f}, 2.5f},
        {"tapped before, then a glance", {1.9f, 2.5f}, 2.5f},
        {"tapped on", {1.7f, 2.1f, 2.5f, 2.9f, 3.3f, 3.7f, 4.1f, 4.5f, 4.9f, 5.3f}, 0},
        {"tapped on, then a glance", {1.7f, 2.1f, 2.5f, 3}, 3},
        {"tapped on for long", {1.7f, 2.1f, 2.5f, 2.9f, 3.3f, 3.7f, 4.1f, 4.5f, 4.9f, 5.3f, 5.7f}, 5.7f},
        {"tapped on elsewhere", {1.7f, 2.1f, 2.5f}, 2.5f, {150, 50}},
    };
    using Bring = std::function<void(Layout&)>;
    const std::pair<const char*, std::pair<Bring, Bring>> ways[] = {
        {"made",
         {[](Layout& shop) { shop.removeFromParent(); }, [this](Layout& shop) { scene().addChild(shop.shared()); }}},
        {"shown", {[](Layout& shop) { shop.setVisible(false); }, [](Layout& shop) { shop.setVisible(true); }}},
        {"ready", {[](Layout&) {}, [](Layout& shop) { shop.child<Widget>("buy")->setCostly(); }}},
    };
    for (const auto& [way, steps] : ways) {
        for (const Case& c : cases) {
            SCOPED_TRACE(std::string(way) + ", " + c.what);
            const std::shared_ptr<Layout> shop = Layout::create();
            scene().addChild(shop);
            box("buy", 0, shop.get()).setCostly();
            steps.first(*shop);
            float now = 0, heeded = 0;
            const auto until = [&](float time) { play(time - now), now = time; };
            bool isThere = false;
            for (const float time : c.taps) {
                // Before the first tap at 2 s or later, time stops at exactly 2 to bring the shop
                // back, so that earlier taps fall before its return.
                if (time >= 2 && !std::exchange(isThere, true)) until(2), steps.second(*shop);
                until(time);
                // The tap comes first in the condition, because it has to happen even when its
                // result no longer matters. A purchase before 2 s doesn't count, as in the last
                // way the widget is there from the start.
                if (!tapped(time == c.taps.back() ? Vec2{50, 50} : c.at).empty() && heeded == 0 && isThere)
                    heeded = time;
            }
            EXPECT_EQ(heeded, c.heeded);
            shop->removeFromParent();
            // Puts the taps of this case far back before the next one begins.
            play(5);
        }
    }
}

TEST_F(Touching, WhatATapHasUncoveredCountsAsInSightFromThatTapOn) {
    box("buy").setCostly();
    Layout& prize = box("prize", 1);
    play(10);
    prize.onClick([&] { prize.removeFromParent(); });
    fingers::tap({50, 50});
    // The widget has been on stage for 10 s, but covered, so its time starts with the tap that
    // took the prize away. After 0.4 s it is still deaf, after 0.9 s it hears, and from then on
    // quick taps in a row work.
    play(0.4f);
    EXPECT_FALSE(touches::isHeeded({50, 50}));
    EXPECT_EQ(tapped(), "");
    play(0.5f);
    EXPECT_TRUE(touches::isHeeded({50, 50}));
    EXPECT_EQ(tapped(), "buy");
    EXPECT_EQ(tapped(), "buy") << "it has been there all along";
}
