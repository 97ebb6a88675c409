/*
 * Labels are put on a stage and fitted to their places: shrunk, moved to and fro inside a scroll
 * view, or counted up and down. Whatever moves is checked by playing some time and reading the
 * state then, so each expectation depends on the sum of the plays before it.
 */
#include "frame/windows/Labels.h"

#include "frame/OnScreen.h"
#include "frame/globals/Screens.h"
#include "frame/windows/NameBox.h"

using namespace utils;

namespace {

struct Labels : OnScreen {
    Label& put(const std::string& text, const std::string& name = "price") {
        return *scene().addChild(Label::create(text, "未来圆SC-Bold.ttf", 10), 0, name);
    }
};

}  // namespace

TEST_F(Labels, ShrinkToAWidthInTheirParent) {
    Label& label = put("12345678901234567890");
    label.setScale(0.5f);
    // The 20 points are measured in the parent. At a scale of 0.5 that makes 40 in the label's own
    // measure.
    setLabelOverflowShrink(&label, 20);
    EXPECT_EQ(label.dimensions(), (Size{40, 0}));
    EXPECT_LE(label.boundingBox().width, 20);
}

TEST_F(Labels, TooWideOnesGoToAndFro) {
    Label& label = put("a text that is much too wide for its place");
    const float width = label.width() / 2;
    // A label that fits stays where it is; one that doesn't is moved into a view with its own name
    // and "sv" after it.
    setLabelOverflowScroll(&label, label.width() + 1);
    EXPECT_EQ(label.parent(), &scene());

    setLabelOverflowScroll(&label, width, 100);
    auto* const view = scene().child<ScrollView>("pricesv");
    ASSERT_TRUE(view);
    EXPECT_EQ(view->width(), width);
    // The expected course is a second's rest, a sweep at 100 points a second over the label's
    // width, another rest and the sweep back. The checks fall at 0.9, at 1.1 and one sweep, and at
    // 2.6 and two sweeps.
    const float sweep = label.width() / 100;
    play(0.9f);
    EXPECT_EQ(view->percent().x, 0);
    play(0.2f + sweep);
    EXPECT_EQ(view->percent().x, 100);
    play(1 + sweep + 0.5f);
    EXPECT_EQ(view->percent().x, 0);
}

TEST_F(Labels, CountUpAndDownWithinASecond) {
    Label& label = put("10");
    numberScrollEffect(&label, 10, 7);
    // Added up, the samples fall at 0.1, 0.4, 0.7 and 1.7 seconds; the last shows that the count
    // stops at its target.
    const std::pair<float, const char*> steps[] = {{0.1f, "9"}, {0.3f, "8"}, {0.3f, "7"}, {1, "7"}};
    for (const auto& [seconds, text] : steps) {
        play(seconds);
        EXPECT_EQ(label.text(), text);
    }
    numberScrollEffect(&label, 0, 5);
    // The second count takes over from the first on the same label. At 60 frames a second it can't
    // show every number up to a million, so it has to leap.
    numberScrollEffect(&label, 0, 1'000'000);
    play(1.1f);
    EXPECT_EQ(label.text(), "1000000");
}

TEST_F(Labels, LinesAreMeasuredOneByOne) {
    // An empty piece in the middle becomes "0", while the one after the last comma is dropped.
    EXPECT_EQ(LineFunction_Split("a,,b,", ","), (std::vector<std::string>{"a", "0", "b"}));
    const float one = LineFunction_setLabelScale(put("a"));
    EXPECT_GT(one, 0);
    // Three short lines measure about as much as one, so lines are not added up.
    EXPECT_NEAR(LineFunction_setLabelScale(put("a\nb\nc")), one, one * 0.3f);
    EXPECT_GE(LineFunction_setLabelScale(put("")), 0);
}

TEST_F(Labels, LongNamesScrollInTheirBox) {
    g_languageCode = 0;
    const auto inner = [&](const char* name) {
        const auto box = createName(name, "未来圆SC-Bold.ttf", White, Black, false);
        scene().addChild(box);
        EXPECT_EQ(box->child<Label>("createName")->text(), name);
        play(1.1f);
        return std::pair(box->innerSize().width / box->width(), box->percent().x);
    };
    EXPECT_EQ(inner("四个字的"), std::pair(1.f, 0.f));
    // The long name is one and a half times as wide as its box, and 1.1 seconds are enough to
    // bring it to its end.
    EXPECT_EQ(inner("九个字的名字很长啊"), std::pair(1.5f, 100.f));
}

TEST_F(Labels, FiguresWithoutFilesAreNone) { EXPECT_EQ(createSpine("no/such/figure"), nullptr); }
