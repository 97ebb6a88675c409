/*
 * Lets a Monkey touch panels on a stage and checks when it calls itself stuck. Each getsStuck()
 * starts a new Monkey on the stage as the calls before left it, so the steps of a test build on
 * each other.
 */
#include "engine/autoplay/Monkey.h"

#include "engine/widgets/Widget.h"
#include "support/OnStage.h"

using namespace engine;

class RandomFingers : public OnStage {
  protected:
    Layout& panel(std::string name, Rect box) {
        Layout& panel = *scene().addChild(Layout::create({box.width, box.height}), 0, std::move(name));
        panel.setPosition(box.x, box.y);
        panel.setTouchEnabled(true);
        return panel;
    }
    bool getsStuck() {
        Monkey monkey(1, {"farewell"});
        // Gives up after 120 seconds of stepped time, which counts as not stuck.
        for (int frame = 0; frame < 120 * 60 && !monkey.isStuck() && !monkey.properEnd(); ++frame)
            director::step(1 / 60.f), monkey.step(1 / 60.f);
        return monkey.isStuck();
    }
};

TEST_F(RandomFingers, AreStuckOnlyWhenNoTouchChangesWhatCanBeTouched) {
    Layout& window = panel("window", {100, 100, 50, 50});
    panel("switch", {10, 10, 5, 5}).onClick([&] { window.setVisible(!window.isVisible()); });
    EXPECT_FALSE(getsStuck());
    // Covers the switch, so touches no longer change anything.
    panel("blocker", {0, 0, 2000, 2000});
    EXPECT_TRUE(getsStuck());
}

TEST_F(RandomFingers, AreNotStuckAtAFinalNoticeNorInAGameThatQuits) {
    Layout& notice = panel("farewell", {0, 0, 2000, 2000});
    EXPECT_FALSE(getsStuck());
    // The Monkey was given "farewell" as a final notice; under another name the same panel is a
    // dead end.
    notice.setName("goodbye");
    EXPECT_TRUE(getsStuck());
    notice.onClick(director::end);
    EXPECT_FALSE(getsStuck());
}

TEST_F(RandomFingers, FetchAButtonThatWasDraggedFarOffTheScreen) {
    Layout& town = panel("town", {0, 0, 2000, 2000});
    Layout& button = panel("button", {-4000, 3000, 100, 100});
    button.onClick(director::end);
    EXPECT_TRUE(getsStuck());
    // Until now the town took each touch and nothing moved. Now a drag moves the button along, and
    // it can be brought into reach.
    town.setTouchEnabled(false);
    town.listenTouches(
        {.moved = [&](Touches& touches) { button.setPosition(button.position() + touches.all.front().delta()); }});
    EXPECT_FALSE(getsStuck());
    EXPECT_TRUE(director::ended());
}
