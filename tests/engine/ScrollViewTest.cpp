/*
 * Exercises scroll and list views on a test stage with simulated fingers, the wheel and played
 * time. Most tests build a view of 100 × 100 through the fixture, put cards inside, act on it and
 * then compare the scroll percentage, the inner node's position or the shared click count. Zero
 * percent is the top or the left end. Y grows upwards, so the inner node starts below the view's
 * origin and rises as a vertical list scrolls on.
 */
#include "engine/widgets/ScrollView.h"

#include "engine/stage/Wheel.h"
#include "support/Fingers.h"
#include "support/OnStage.h"

using namespace engine;
using Direction = ScrollView::Direction;

namespace {

class Scrolling : public OnStage {
  protected:
    // 100 × 100 points at the origin, over ten times as much in its direction.
    static ScrollView& view(Direction direction, Node* parent = nullptr) {
        ScrollView& view = *(parent ? parent : &scene())->addChild(ScrollView::create());
        view.setDirection(direction);
        view.setContentSize(100, 100);
        // The content is 1100 long and the view 100, which leaves 1000 points of travel. One
        // percent is therefore 10 points, and a drag of 50 points gives the 5 percent expected in
        // several tests.
        view.setInnerSize(direction == Direction::Vertical ? Size{100, 1100} : Size{1100, 100});
        return view;
    }
    // All cards add to the same counter, so a test sees how many clicks there were but not which
    // card took them. The box is in the parent's coordinates.
    Layout& card(Node& parent, Rect box) {
        Layout& card = *parent.addChild(Layout::create(box.size()));
        card.setPosition(box.origin());
        card.setTouchEnabled(true);
        card.onClick([this] { ++clicks; });
        return card;
    }
    int clicks = 0;
};

}  // namespace

TEST_F(Scrolling, SizesMayBeSetInAnyOrder) {
    for (const bool viewFirst : {true, false}) {
        const auto view = ScrollView::create();
        if (viewFirst) view->setContentSize(100, 100);
        view->setInnerSize({50, 400});
        if (!viewFirst) view->setContentSize(100, 100);
        // The inner size never falls below the view's: the width of 50 becomes 100. The top shows
        // when the inner node lies at 100 - 400 = -300.
        EXPECT_EQ(view->innerSize(), (Size{100, 400}));
        EXPECT_EQ(view->inner().position(), (Vec2{0, -300})) << "the top shows first";

        view->jumpTo(0, 22.2f);
        EXPECT_NEAR(view->percent().y, 22.2f, 1e-3);
        view->jumpToBottom();
        EXPECT_EQ(view->inner().position(), (Vec2{0, 0}));
        view->setInnerSize({100, 200});
        EXPECT_EQ(view->percent().y, 100);
        view->setContentSize(100, 500);
        EXPECT_EQ(view->innerSize(), (Size{100, 500}));
        // The view has outgrown the content, which is stretched to 500. No travel is left, and the
        // percentage reads 0 instead of dividing by it.
        EXPECT_EQ(view->percent(), (Vec2{0, 0}));
    }
}

TEST_F(Scrolling, ChildrenLiveInside) {
    ScrollView& list = view(Direction::Vertical);
    list.setName("list");
    Node* item = list.addChild(Node::create(), 1, "item");
    // Children go to the inner node, yet find, children and removeAllChildren act as if they hung
    // on the view itself. Removing them all must leave the inner node in place, or the next
    // addChild would have nowhere to go.
    EXPECT_EQ(item->parent(), &list.inner());
    EXPECT_EQ(scene().find("list/item"), item);
    EXPECT_EQ(list.children().size(), 1u);
    list.removeAllChildren();
    EXPECT_TRUE(list.children().empty());
    list.addChild(Node::create());
    EXPECT_EQ(list.children().size(), 1u);
}

TEST_F(Scrolling, ADragOnACardScrollsAndATapClicks) {
    ScrollView& list = view(Direction::Vertical);
    Layout& button = card(card(list, {0, 900, 100, 200}), {0, 0, 100, 190});
    std::string steps;
    // The step's number picks its sign, 0 to 3. The drag below must give "+!", the first and the
    // last one, without a "-" or "." between.
    button.onPress([&](Widget::Press step, const Touch&) { steps += "+-.!"[int(step)]; });

    // Three points of movement still count as a tap. The outer card lies under the finger too, but
    // only the button on it clicks.
    fingers::swipe({50, 50}, {50, 53}, 2);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(list.percent().y, 0);
    steps.clear();
    fingers::swipe({50, 20}, {50, 70}, 10);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(steps, "+!");
    EXPECT_NEAR(list.percent().y, 5, 0.5);
    EXPECT_TRUE(touchGate.open);

    // Now the button keeps the touch to itself: the same swipe leaves the list where it was and
    // ends as a click.
    button.setPassToParents(false);
    fingers::swipe({50, 20}, {50, 70}, 10);
    EXPECT_EQ(clicks, 2);
    EXPECT_NEAR(list.percent().y, 5, 0.5);
}

TEST_F(Scrolling, ARowInAListScrollsAlongItselfOnly) {
    ScrollView& list = view(Direction::Vertical);
    ScrollView& row = view(Direction::Horizontal, &list);
    row.setPosition(0, 1000);
    card(row, {0, 0, 100, 100});
    // The larger part of the movement decides: 50 sideways and 10 up belong to the row, 10
    // sideways and 50 up to the list around it.
    fingers::swipe({90, 50}, {40, 60});
    EXPECT_NEAR(row.percent().x, 5, 0.5);
    EXPECT_EQ(list.percent().y, 0);
    fingers::swipe({50, 10}, {60, 60});
    EXPECT_NEAR(row.percent().x, 5, 0.5);
    EXPECT_NEAR(list.percent().y, 5, 0.5);
    EXPECT_EQ(clicks, 0);
}

TEST_F(Scrolling, TheWheelMovesTheInnermostListThatGoesThatWay) {
    ScrollView& list = view(Direction::Vertical);
    ScrollView& row = view(Direction::Horizontal, &list);
    row.setPosition(0, 1000);
    // A card that passes no touches on must not hold back the wheel.
    card(row, {0, 0, 100, 100}).setPassToParents(false);
    EXPECT_TRUE(touches::scroll({50, 50}, -100));
    EXPECT_EQ(list.percent().y, 10);
    EXPECT_EQ(row.percent().x, 0);
    // The list stands 100 points down, so 900 back is cut off at the top.
    EXPECT_TRUE(touches::scroll({50, 50}, 900));
    EXPECT_EQ(list.percent().y, 0);

    list.setDirection(Direction::None);
    // With the list out of play, the same turn of the wheel moves the row sideways.
    EXPECT_TRUE(touches::scroll({50, 50}, -100));
    EXPECT_EQ(row.percent().x, 10);
    EXPECT_EQ(clicks, 0);

    EXPECT_FALSE(touches::scroll({150, 50}, -100)) << "beside it";
    card(scene(), {0, 0, 100, 100});
    EXPECT_FALSE(touches::scroll({50, 50}, -100)) << "covered";
}

TEST_F(Scrolling, WhatIsScrolledAwayTakesNoTap) {
    ScrollView& list = view(Direction::Vertical);
    const Layout& top = card(list, {0, 1050, 200, 50});
    fingers::tap({50, 75});
    // The card is 200 wide and reaches this point, but the view ends at 100 and clips it.
    fingers::tap({150, 75});
    EXPECT_EQ(clicks, 1);
    list.jumpTo(0, 10);
    // Ten percent lifts the card by 100 points, to 150 up to 200. It still hits there by its own
    // shape; the clipping view is what keeps the tap away, as the last tap shows.
    EXPECT_TRUE(top.hits({50, 175}));
    fingers::tap({50, 175});
    EXPECT_EQ(clicks, 1);
    list.setClipping(false);
    fingers::tap({50, 175});
    EXPECT_EQ(clicks, 2);
}

TEST_F(Scrolling, TakesItsTimeAndArrivesExactly) {
    ScrollView& row = view(Direction::Horizontal);
    int moves = 0;
    row.onScroll([&] { ++moves; });
    // The last argument turns off the easing, so half the time gives half the way. The callback
    // runs once per frame, 30 times in 0.5 s.
    row.scrollTo(80, 0, 1, false);
    play(0.5f);
    EXPECT_NEAR(row.percent().x, 40, 0.01);
    EXPECT_EQ(moves, 30);
    play(0.6f);
    EXPECT_EQ(row.percent().x, 80);
    EXPECT_FALSE(row.isScrolling());

    row.scrollTo(0, 0, 1);
    play(0.5f);
    EXPECT_LT(row.percent().x, 20);  // slows down towards the end
    fingers::press({50, 50});
    const float stopped = row.percent().x;
    play(1);
    EXPECT_EQ(row.percent().x, stopped) << "a finger holds it";
    fingers::lift();

    // The callback takes the view out of the scene during the view's own update. Nothing here
    // keeps it alive, so row must not be used afterwards.
    row.onScroll([&] { row.removeFromParent(); });
    row.scrollTo(100, 0, 1);
    play(0.1f);
    EXPECT_TRUE(scene().children().empty());
}

TEST_F(Scrolling, GlidesOnAfterASwipe) {
    ScrollView& list = view(Direction::Vertical);
    // Time passes between the drags so that the finger has a speed: 80 points in ten frames are
    // 480 points a second. Without it there would be nothing to glide on with.
    const auto swipe = [](float from, float to) {
        fingers::press({50, from});
        for (int i = 1; i <= 10; ++i) {
            fingers::drag({50, from + (to - from) * float(i) / 10});
            play(1 / 60.f);
        }
        fingers::lift();
    };
    swipe(10, 90);
    EXPECT_NEAR(list.percent().y, 8, 0.1);
    play(3);
    EXPECT_GT(list.percent().y, 12);
    EXPECT_FALSE(list.isScrolling());

    list.setInertia(false);
    list.jumpToTop();
    swipe(10, 90);
    play(3);
    EXPECT_NEAR(list.percent().y, 8, 0.1);

    list.setBounce(true);
    list.jumpToTop();
    swipe(90, 10);
    // Beyond the end the content follows at half the finger's way: 80 points move it by 40, which
    // is -4 percent.
    EXPECT_NEAR(list.percent().y, -4, 0.1);
    play(1);
    EXPECT_EQ(list.percent().y, 0);
}

TEST_F(Scrolling, ListsLineUpTheirItems) {
    const auto list = ListView::create();
    scene().addChild(list);
    list->setContentSize(100, 100);
    list->setGap(5);
    // Left, top, right and bottom, as the boxes below show.
    list->setPadding(10, 2, 0, 3);
    std::vector<Layout*> items;
    for (const float height : {40.f, 50.f, 60.f}) {
        items.push_back(list->addChild(Layout::create({20, height})));
        items.back()->setAnchor(Center);
        items.back()->setPosition(7, 7);
    }
    play(1 / 60.f);
    // 40 + 50 + 60 for the items, two gaps of 5 and a padding of 2 + 3 make 165. The first item
    // starts at 165 - 2 - 40 = 123, whatever its anchor and earlier position were.
    EXPECT_EQ(list->innerSize(), (Size{100, 165}));
    EXPECT_EQ(items[0]->boundingBox(), (Rect{10, 123, 20, 40}));
    EXPECT_EQ(items[2]->boundingBox(), (Rect{10, 3, 20, 60}));

    list->setDirection(Direction::Horizontal);
    // 10 + 20 + 5 + 20 + 5 = 60. Across the row, items are centred between the paddings, at (3 +
    // 98) / 2 = 50.5.
    EXPECT_EQ(items[2]->boundingBox().x, 60);
    EXPECT_EQ(items[2]->boundingBox().center().y, 50.5f);
    items[0]->setScale(2);
    play(1 / 60.f);
    EXPECT_EQ(items[2]->boundingBox().x, 80);
    list->removeChild(items[0]);
    EXPECT_EQ(items[2]->boundingBox().x, 35);
    // Before this the items needed only 55 points and there was nothing to scroll. The jump comes
    // before the next frame and must still reach the end of the new width.
    items[1]->setContentSize(500, 20);
    list->jumpToRight();
    play(1 / 60.f);
    EXPECT_EQ(list->percent().x, 100) << "a jump knows what has just grown";
}

TEST_F(Scrolling, StopsAtItsEndWhenTheContentShrinksOnTheWay) {
    ScrollView& shrinking = view(Direction::Vertical);
    shrinking.scrollTo(0, 100, 1);
    play(0.3f);
    // Travel drops from 1000 to 200 points while the scroll is running; no frame may show more
    // than the new end.
    shrinking.setInnerSize({100, 300});
    for (int frame = 0; frame < 60; ++frame) {
        play(1 / 60.f);
        ASSERT_LE(shrinking.percent().y, 100);
    }
    EXPECT_EQ(shrinking.percent().y, 100);
}

TEST_F(Scrolling, AListKeepsItsOrderWhenAnItemComesToTheFront) {
    ListView& list = *scene().addChild(ListView::create());
    list.setContentSize(100, 100);
    Layout &first = card(list, {0, 0, 100, 40}), &second = card(list, {0, 0, 100, 40});
    // Items are lined up in the order they were added, not by z: 100 - 40 = 60 for the first and
    // 20 for the second.
    first.setZ(9);
    play(0.1f);
    EXPECT_EQ(first.position().y, 60);
    EXPECT_EQ(second.position().y, 20);
}
