/*
 * Checks how a tree of nodes behaves while time passes: the order of children, entering and
 * leaving the stage, actions, timers, events, scene changes and the fit to the screen. The fixture
 * puts a fresh scene on the global director, the tests hang nodes into it, and time moves on when
 * a test steps the director. Callbacks append words to one shared string, so a single comparison
 * shows what ran, how often and in which order. Within a frame actions come before timers, and
 * several of the expected strings rely on that.
 */
#include "engine/nodes/Shapes.h"
#include "engine/stage/Director.h"
#include "engine/stage/Event.h"
#include "engine/stage/Scheduler.h"

using namespace engine;

namespace {

// The scene from the constructor can be used at once, since put() asks for the running scene
// before a frame has been stepped. A replacement made while another scene runs waits for the next
// step, so tests that replace a scene have to step before they look.
class Stage : public testing::Test {
  protected:
    Stage() {
        director::reset();
        director::replaceScene(Scene::create());
    }
    // The reset sets off the exit callbacks of what is still on stage. They may write to said, as
    // members outlive this body, but the locals of the test are gone by now: a callback that
    // captures one by reference has to run or be dropped before its test ends.
    ~Stage() override { director::reset(); }

    Scene& scene() { return *runningScene(); }
    Node& put(std::string name = {}) { return *scene().addChild(Node::create(), 0, std::move(name)); }
    // Rounds to whole frames, so a quotient that falls just short of a whole number doesn't lose
    // its last frame. Half a second at the default rate makes 30 steps, and play(0.5f, 0.5f) makes
    // a single long one.
    static void play(float seconds, float frame = 1 / 60.f) {
        for (int i = 0, frames = int(std::lround(seconds / frame)); i < frames; ++i) director::step(frame);
    }
    // The word moves into the closure because the callback runs long after the caller's string is
    // gone.
    std::function<void()> say(std::string word) {
        return [this, word = std::move(word)] { said += word; };
    }
    std::string said;
};

std::string names(const Node& node) {
    std::string all;
    for (const auto& child : node.children()) all += child->name();
    return all;
}

}  // namespace

// --- Nodes --------------------------------------------------------------------------------------------------------

TEST_F(Stage, ChildrenLieByHeightThenByTheOrderOfAdding) {
    // Equal heights keep the order of adding, so a comes before d. A node whose height changes
    // goes behind those that already have the new one: b, set to 5, lands after d and before a,
    // which is at 6 by then. The largest int next to -1 also catches a comparison by subtraction,
    // which would overflow.
    Node& box = put();
    for (const auto& [name, z] :
         std::vector<std::pair<const char*, int>>{{"a", 5}, {"b", 2147483647}, {"c", -1}, {"d", 5}})
        box.addChild(Node::create(), z, name);
    EXPECT_EQ(names(box), "cadb");
    box.child("a")->setZ(6);
    EXPECT_EQ(names(box), "cdab");
    box.child("b")->setZ(5);
    EXPECT_EQ(names(box), "cdba");
}

TEST_F(Stage, PathsTakeTheFirstOfAName) {
    Node& box = put("box");
    // The search commits to the first twin and doesn't try the second, so deep can't be reached by
    // path although it exists. An empty path names the node on which the search starts.
    Node* first = box.addChild(Node::create(), 0, "twin");
    box.addChild(Node::create(), 0, "twin")->addChild(Node::create(), 0, "deep");
    EXPECT_EQ(scene().find("box/twin"), first);
    EXPECT_EQ(scene().find("box/twin/deep"), nullptr);
    EXPECT_EQ(scene().find(""), &scene());
}

TEST_F(Stage, BoxesFollowAnchorScaleAndTurn) {
    Node& node = put();
    node.setContentSize(10, 20);
    node.setAnchor(0.5f, 0.5f);
    node.setPosition(100, 100);
    // Doubled, the width of 10 becomes 20. The negative scale mirrors the height of 20 about the
    // anchor, but the box keeps a positive size: from 90 to 110 both ways.
    node.setScale(2, -1);
    const Rect box = node.boundingBox();
    EXPECT_EQ(box, (Rect{90, 90, 20, 20}));
    node.setScale(1);
    node.setRotation(90);  // clockwise: what lay to the right lies below
    // The anchor lies at (5, 10) inside the node, so this point is 5 to its right. A quarter turn
    // clockwise puts it 5 below, at (100, 95), as y grows upwards.
    const Vec2 right = node.toWorld({10, 10});
    EXPECT_NEAR(right.x, 100, 1e-4);
    EXPECT_NEAR(right.y, 95, 1e-4);
    node.setScale(0);
    EXPECT_LT(node.toLocal({100, 100}).x, -1000) << "a flat node is nowhere near";
}

TEST_F(Stage, ExitCallbackRunsOnceBeforeTheRemovalReturnsAndStillSeesItsParent) {
    Node& node = put("leaving");
    // At this moment the node still knows its parent, while the parent's list no longer has the
    // node. Removing it again from in here has to be harmless and must not start the callback a
    // second time.
    node.setExitCallback([&, parent = node.parent()] {
        said += node.parent() == parent && !parent->child("leaving") ? "exit" : "alone";
        node.removeFromParent();
    });
    // Holds the node beyond its removal, as the reference is used further down. The second removal
    // is silent because a callback is spent once it has run.
    const std::shared_ptr<Node> keep = node.shared();
    node.removeFromParent();
    EXPECT_EQ(said, "exit");
    EXPECT_EQ(node.parent(), nullptr);
    scene().addChild(keep);
    node.removeFromParent();
    EXPECT_EQ(said, "exit");
}

TEST_F(Stage, WhatAnExitCallbackAddsLeavesAsWell) {
    Node& window = put();
    const std::shared_ptr<Node> next = Node::create();
    // The timer is the witness. The window leaves without cleanup, so timers survive, and a node
    // that slipped in during the exit and was wrongly taken to be on stage would tick here.
    next->schedule("tick", 0.1f, [this](float) { said += "."; });
    window.addChild(Node::create())->setExitCallback([&] { window.addChild(next); });
    window.removeFromParent(false);
    play(0.5f);
    EXPECT_EQ(said, "");
}

TEST_F(Stage, AnExitCallbackMayPutItsNodeBackOrElsewhere) {
    Node &from = put(), &wanted = put(), &other = put();
    Node* node = from.addChild(Node::create());
    // The node is already on its way to wanted when this callback sends it to other. The move
    // under way wins, and other must not keep a second entry for it.
    node->setExitCallback([&] { other.addChild(node->shared()); });
    wanted.addChild(node->shared());
    EXPECT_EQ(node->parent(), &wanted);
    EXPECT_TRUE(other.children().empty());

    // A plain removal has no new parent in mind, so here the callback's wish counts and the node
    // stays on stage.
    node->setExitCallback([&] { wanted.addChild(node->shared()); });
    node->removeFromParent();
    EXPECT_EQ(node->parent(), &wanted);
    EXPECT_TRUE(node->isOnStage());

    node->setExitCallback([&] { said += runningScene() ? "in a scene" : "nowhere"; });
    director::reset();
    EXPECT_EQ(said, "in a scene");
}

TEST_F(Stage, AllChildrenGoInTheirOrderAndWhatTheirCallbacksAddStays) {
    Node& box = put();
    for (const char* name : {"a", "b", "c", "d"}) box.addChild(Node::create(), 0, name);
    // The test looks at these two after the box has let go of them, so it needs owners of its own.
    const std::shared_ptr<Node> a = box.child("a")->shared(), c = box.child("c")->shared();
    a->runAction(delay(1));
    // This runs in the middle of the clearing and changes the list being cleared. The new child
    // must survive, c must stay where it was put instead of being torn out when its turn comes,
    // and d must still get its callback.
    box.child("b")->setExitCallback([&] {
        said += box.child("b") ? "?" : "b";
        box.addChild(Node::create(), 0, "new");
        scene().addChild(c);
    });
    box.child("d")->setExitCallback(say("d"));
    box.removeAllChildren();
    EXPECT_EQ(said, "bd");
    EXPECT_EQ(names(box), "new");
    EXPECT_TRUE(!a->parent() && !a->isOnStage() && a->runningActions() == 0);
    EXPECT_TRUE(c->parent() == &scene() && c->isOnStage());
}

TEST_F(Stage, WhatHasNoParentIsOffStageHoweverItWentThere) {
    struct Full : Node {
        static std::shared_ptr<Full> create() { return make<Full>(); }
        // Throws a child out again while addChild is still at work on it. Without a check after
        // this hook, addChild would leave the child marked as on stage with no parent.
        void onChildrenChanged() override { removeAllChildren(); }
    };
    const std::shared_ptr<Node> refused = Node::create();
    scene().addChild(Full::create())->addChild(refused);
    EXPECT_TRUE(!refused->parent() && !refused->isOnStage());

    Node &box = put(), &elsewhere = put();
    const std::shared_ptr<Node> first = box.addChild(Node::create())->shared();
    // Moves the box itself while it is being emptied. Its return to the stage must not bring back
    // the first child, which has already lost its parent.
    box.addChild(Node::create())->setExitCallback([&] { elsewhere.addChild(box.shared()); });
    box.removeAllChildren();
    EXPECT_TRUE(box.isOnStage() && box.children().empty());
    EXPECT_TRUE(!first->parent() && !first->isOnStage());
}

TEST_F(Stage, AnExitCallbackMayUseWhatItRemovesAlsoWhenAllEnds) {
    const std::weak_ptr<Node> deep = put().addChild(Node::create())->weak();
    put().setExitCallback([&] {
        // The temporary owner from lock() is gone at the end of this statement, so "there" proves
        // that the reset itself keeps the nodes alive until the callbacks are through.
        deep.lock()->removeFromParent();
        said = deep.expired() ? "gone" : "there";
    });
    director::reset();
    EXPECT_EQ(said, "there");
}

TEST_F(Stage, ManyChildrenGoAsQuicklyAsTheyCame) {
    Node& box = put();
    // The removal is measured against the adding and not against a fixed time, so the speed of the
    // machine cancels out. Shifting the whole list for each child removed would make the work grow
    // with the square of 30000.
    const std::clock_t start = std::clock();
    for (int i = 0; i < 30000; ++i) box.addChild(Node::create());
    const std::clock_t added = std::clock();
    box.removeAllChildren();
    EXPECT_LT(std::clock() - added, 5 * (added - start));
}

TEST_F(Stage, WhatRunsWaitsOffStageAndMovesAlongWithoutCleanup) {
    const std::shared_ptr<Node> node = Node::create();
    // Off stage the action counts as running, but its clock stands still. It gets 0.25 s in the
    // scene, nothing during the second off stage, then 0.3 s under another parent, which together
    // pass the 0.5 s.
    node->runAction(sequence(delay(0.5f), call(say("action "))), 7);
    node->scheduleOnce("timer", 0.5f, [this](float) { said += "timer "; });
    play(1);
    EXPECT_TRUE(node->isRunningAction(7));
    EXPECT_EQ(said, "");

    scene().addChild(node);
    play(0.25f);
    node->removeFromParent(false);
    play(1);
    EXPECT_EQ(said, "");
    put().addChild(node);
    play(0.3f);
    EXPECT_EQ(said, "action timer ");

    node->runAction(call(say("never")));
    // Without the argument a removal also throws away actions, so coming back to the stage doesn't
    // revive the call.
    node->removeFromParent();
    scene().addChild(node);
    play(0.1f);
    EXPECT_EQ(said, "action timer ");
}

// --- Actions ------------------------------------------------------------------------------------------------------

TEST_F(Stage, StepsCarryTheirTimeOverAndInstantOnesEndInTheSameFrame) {
    Node& node = put();
    node.runAction(
        sequence(delay(0.25f), moveBy(0.5f, {100, 0}), call(say("there ")), place({5, 5}), call(say("placed"))));
    EXPECT_EQ(node.position(), Vec2{});
    // The delay uses half of this frame, and the 0.25 s left over carry the move through half of
    // its 0.5 s, to x = 50. The next frame ends the move and runs the three instant steps behind
    // it as well.
    play(0.5f, 0.5f);
    EXPECT_FLOAT_EQ(node.position().x, 50);
    play(0.25f, 0.25f);
    EXPECT_EQ(said, "there placed");
    EXPECT_EQ(node.runningActions(), 0);
}

TEST_F(Stage, EqualDelaysFireInTheOrderOfTheirStart) {
    Node &a = put(), &b = put();
    a.runAction(sequence(delay(1), call(say("1"))));
    b.runAction(sequence(delay(1), call(say("2"))));
    // The order goes by start and not by node. Going through one node's actions after the other
    // would say 132.
    a.runAction(sequence(delay(1), call(say("3"))));
    play(1.1f);
    EXPECT_EQ(said, "123");
}

TEST_F(Stage, EqualDelaysThatWereStartedOffStageKeepTheirOrderToo) {
    const auto page = Node::create();
    for (const char* name : {"1", "2", "3"}) {
        // The falling heights 0, -1 and -2 turn the list of children round. If entering the stage
        // started the waiting work in the order of the children, the result would be 321.
        Node* card = page->addChild(Node::create(), -int(page->children().size()));
        card->runAction(sequence(delay(1), call(say(name))));
        card->scheduleOnce("wake", 1, [this, name](float) { said += name; });
    }
    scene().addChild(page);
    play(1.1f);
    EXPECT_EQ(said, "123123");
}

TEST_F(Stage, AnEndedActionMayHoldTheLastOfANodeThatStartsOthersAsItGoes) {
    Node& heir = put();
    // The closure of the action below owns the last reference. Dropping the ended action runs this
    // deleter, which adds a hundred actions while the running ones are still being tidied up. None
    // may be lost, and the tidying has to bear that its list grows.
    std::shared_ptr<Node> going(new Node, [&](Node* node) {
        delete node;
        for (int i = 0; i < 100; ++i) heir.runAction(call(say("x")));
    });
    put().runAction(call([going = std::move(going)] {}));
    put().runAction(delay(1));
    play(0.1f);
    EXPECT_EQ(said, std::string(100, 'x'));
}

TEST_F(Stage, MovesAddUpAndAnAbsoluteOneEndsOnItsTarget) {
    Node& node = put();
    node.runAction(moveTo(1, {100, 0}));
    node.runAction(moveBy(0.5f, {0, 40}));
    node.runAction(moveBy(0.5f, {0, 2}));
    play(0.5f);
    EXPECT_NEAR(node.position().y, 42, 1e-3);
    EXPECT_NEAR(node.position().x, 50, 1e-3);
    // While the moves overlap their shares add up, which gives y = 42 halfway. At its end the
    // absolute move sets its target exactly, so nothing of the 42 remains.
    play(0.6f);
    EXPECT_EQ(node.position(), (Vec2{100, 0}));
}

TEST_F(Stage, AWalkWithABobEndsOnItsGoal) {
    for (const bool bobFirst : {false, true}) {
        // A length of 0.93 s is no whole number of frames, so the last parts of walk and bob fall
        // into a broken frame. Halfway through one second the walk gives y = 5 and the bob 30,
        // hence more than 30; at the end the bob must leave nothing behind, whichever started
        // first.
        for (const float seconds : {1.f, 0.93f}) {
            Node& node = put();
            const auto bob = [&] { return sequence(moveBy(seconds / 2, {0, 30}), moveBy(seconds / 2, {0, -30})); };
            if (bobFirst) node.runAction(bob());
            node.runAction(moveTo(seconds, {100, 10}));
            if (!bobFirst) node.runAction(bob());
            play(0.5f);
            EXPECT_GT(node.position().y, 30);
            play(0.6f);
            EXPECT_LT(node.position().distance({100, 10}), 1e-3) << bobFirst << " " << seconds;
        }
    }
}

TEST_F(Stage, OfTwoAbsoluteMovesTheLaterOneDecides) {
    // The later move ends at 0.7 s in one round, before the first would be done, and at 2.5 s in
    // the other. In neither may the first pull the node back to x = 100.
    for (const float seconds : {0.2f, 2.f}) {
        Node& node = put();
        node.runAction(sequence(moveTo(1, {100, 0}), call(say("."))));
        play(0.5f);
        node.runAction(moveTo(seconds, {0, 70}));
        play(3);
        EXPECT_EQ(node.position(), (Vec2{0, 70})) << seconds;
    }
    EXPECT_EQ(said, "..") << "what follows the first one still happens";
}

TEST_F(Stage, ACardFlipsWhileItGrowsAndInTwoHalves) {
    Node& card = put();
    card.setContentSize(100, 100);
    // A turn of 60 degrees leaves cos 60 = 0.5 of the width. With the doubling that makes 100 * 2
    // * 0.5 = 100, while the height just doubles.
    card.runAction(spawn(orbitFlip(1, 0, 60), scaleBy(1, 2)));
    play(1);
    EXPECT_NEAR(card.worldBox().width, 100, 0.01f);
    EXPECT_NEAR(card.worldBox().height, 200, 0.01f);
    // The second half ends at 360 degrees, so the card faces front again at its full 200. The
    // right edge is compared because a card left mirrored would be as wide but lie left of the
    // origin.
    card.runAction(sequence(orbitFlip(0.5f, 0, 90), orbitFlip(0.5f, 270, 90)));
    play(1);
    EXPECT_NEAR(card.worldBox().maxX(), 200, 0.01f);
}

TEST_F(Stage, EveryEasingBeginsAndEndsWhereItShould) {
    using Ease = ActionPtr (*)(ActionPtr);
    // The last three take a rate as well, so captureless lambdas wrap them to fit the plain
    // function pointer.
    const Ease eases[] = {easeSineIn,
                          easeSineOut,
                          easeSineInOut,
                          easeBackIn,
                          easeExponentialIn,
                          easeExponentialOut,
                          easeExponentialInOut,
                          easeCubicIn,
                          easeCubicOut,
                          [](ActionPtr a) { return easeIn(std::move(a), 2); },
                          [](ActionPtr a) { return easeOut(std::move(a), 2); },
                          [](ActionPtr a) { return easeInOut(std::move(a), 1.5f); }};
    for (size_t i = 0; i < std::size(eases); ++i) {
        Node& node = put();
        node.runAction(eases[i](spawn(moveTo(1, {100, 0}), fadeOut(1))));
        play(0.02f, 0.01f);
        EXPECT_NEAR(node.position().x, 0, 15) << i;
        play(1);
        // Compared exactly, so a curve that stops a hair short of its end fails. The wide bound
        // above leaves room for curves that start fast or first swing back.
        EXPECT_EQ(node.position().x, 100) << i;
        EXPECT_EQ(node.opacity(), 0) << i;
    }
}

TEST_F(Stage, ASequenceStopsWhereItsOwnCallStopsIt) {
    Node& node = put();
    node.runAction(sequence(call([&] { node.stopAllActions(); }), call(say("stopped"))));
    node.runAction(sequence(call([&] { node.removeFromParent(); }), call(say("removed"))));
    Node& pausing = put();
    // The call pauses the node whose sequence is just running. The next step is instant and would
    // follow in the same frame, so the sequence has to notice the pause and keep its place until
    // resume().
    pausing.runAction(sequence(call([&] { pausing.pause(); }), call(say("resumed"))));
    play(0.1f);
    EXPECT_EQ(said, "");
    pausing.resume();
    play(0.1f);
    EXPECT_EQ(said, "resumed");
}

TEST_F(Stage, RepeatsCountTheirTurns) {
    Node& node = put();
    int turns = 0, frames = 0;
    // A single frame of 0.5 s pays for three turns of 0.1 s. The endless one below uses up no
    // time, so it has to yield after one turn or the frame would never end.
    node.runAction(repeat(sequence(delay(0.1f), call([&] { ++turns; })), 3));
    node.runAction(forever(call([&] { ++frames; })));  // takes no time: once a frame
    play(1, 0.5f);
    EXPECT_EQ(turns, 3);
    EXPECT_EQ(frames, 2);
}

TEST_F(Stage, TagsMayBeShared) {
    Node& node = put();
    for (const char* word : {"a", "b", "c"}) node.runAction(sequence(delay(0.1f), call(say(word))), 111);
    // Stops one action, the oldest with this tag, and leaves the other two.
    node.stopAction(111);
    EXPECT_EQ(node.runningActions(111), 2);
    play(0.2f);
    EXPECT_EQ(said, "bc");
}

// --- Timers -------------------------------------------------------------------------------------------------------

TEST_F(Stage, TimersPayWhatALateFrameOwesAndMayStopThemselves) {
    Node& node = put();
    int ticks = 0;
    node.schedule("tick", 0.1f, [&](float) {
        if (++ticks == 7) node.unschedule("tick");
    });
    play(0.05f, 0.05f);
    EXPECT_EQ(ticks, 0);
    // The 0.05 s from before count too: 0.5 s in all owe five ticks, and one late frame delivers
    // them together.
    play(0.45f, 0.45f);
    EXPECT_EQ(ticks, 5);
    node.schedule("tick", 0.2f, [&](float) { ++ticks; });  // replaces it, never a second one
    play(0.4f, 0.2f);
    EXPECT_EQ(ticks, 7);

    int thing = 0;
    // An address serves as owner, and it needn't be a node. An int can't sign off by itself, so
    // unscheduleAll has to come before it goes out of scope.
    scheduler::schedule(&thing, "own", 0.5f, [&](float) { ++thing; });
    play(1);
    scheduler::unscheduleAll(&thing);
    play(1);
    EXPECT_EQ(thing, 2);
}

TEST_F(Stage, ATimerCountsNoTimeFromBeforeItsStart) {
    Node& node = put();
    node.runAction(call([&] {
        node.runAction(sequence(delay(0.01f), call(say("action "))));
        node.scheduleOnce("short", 0.01f, [this](float) { said += "timer"; });
    }));
    // Both start inside a frame of 0.02 s, longer than their 0.01 s, yet that frame isn't credited
    // to them. They fire in the next one.
    director::step(0.02f);
    EXPECT_EQ(said, "");
    director::step(0.02f);
    EXPECT_EQ(said, "action timer");

    int ticks = 0;
    node.schedule("beat", 10, [&](float) { ++ticks; });
    play(5.5f);
    // A new interval starts counting afresh; otherwise the 5.5 s already waited would owe 55 ticks
    // at once. Setting the same interval again keeps the 0.05 s already gone, so another 0.05 s
    // complete the second tick.
    node.schedule("beat", 0.1f, [&](float) { ++ticks; });
    play(0.15f);
    EXPECT_EQ(ticks, 1);
    node.schedule("beat", 0.1f, [&](float) { ++ticks; });
    play(0.05f);
    EXPECT_EQ(ticks, 2) << "the same interval keeps the beat";
}

TEST_F(Stage, PauseStopsWhatExistsAndLetsWhatComesLaterRun) {
    Node& node = put();
    Node* child = node.addChild(Node::create());
    node.listen("bell", [this](const EventData&) { said += "bell "; });
    node.runAction(sequence(delay(0.1f), call(say("old "))));
    child->runAction(sequence(delay(0.1f), call(say("child "))));
    node.scheduleOnce("retry", 0.1f, [](float) {});
    node.pause();
    // Pausing freezes what the node has at that moment, not what it gets afterwards, and it
    // doesn't reach the child. Scheduling retry anew replaces the frozen timer with one that runs.
    node.runAction(sequence(delay(0.2f), call(say("new "))));
    node.scheduleOnce("retry", 0.3f, [this](float) { said += "again "; });
    events::send("bell");
    play(0.5f);
    EXPECT_EQ(said, "child new again ");
    EXPECT_TRUE(node.isPaused());
    node.resume();
    events::send("bell");
    play(0.5f);
    EXPECT_EQ(said, "child new again bell old ");
}

// --- Events -------------------------------------------------------------------------------------------------------

TEST_F(Stage, EventsNestAndListenersMayGoWhileOneIsSent) {
    Node &second = put("second"), &first = put();
    events::Id loose = events::listen("news", [&](const EventData& data) {
        said += data.text(1) + " ";
        // Sends from inside its own call, so the inner event is through before the outer one goes
        // on. The second node is thrown out on the way and stays silent, although it listened when
        // the sending began.
        if (data.text() == "outer") events::send("news", std::vector<std::string>{"inner", "2"});
    });
    first.listen("news", [&](const EventData&) { scene().removeChild("second"); });
    second.listen("news", [&](const EventData&) { said += "gone "; });
    events::send("news", std::vector<std::string>{"outer", "1"});
    EXPECT_EQ(said, "1 2 ");
    events::remove(loose);
    events::send("news");
    EXPECT_EQ(said, "1 2 ");
}

TEST_F(Stage, NodesHearAnEventFrontMostFirst) {
    const auto hearing = [&](Node& parent, int z, const char* name) -> Node& {
        Node& node = *parent.addChild(Node::create(), z);
        node.listen("news", [this, name](const EventData&) { said += name; });
        return node;
    };
    // Heights count among siblings alone: bar has 99 but stays with the hub, behind the window at
    // 5. A child below zero hears after its own parent, the others before it. Raising the hub to 6
    // takes bar along.
    Node &window = hearing(scene(), 5, "window "), &hub = hearing(scene(), 0, "hub ");
    hearing(window, -1, "behind ");
    hearing(hub, 99, "bar ");
    hearing(window, 0, "card ");
    events::send("news");
    EXPECT_EQ(std::exchange(said, {}), "card window behind bar hub ");
    hub.setZ(6);
    events::send("news");
    EXPECT_EQ(said, "bar hub card window behind ");
}

TEST_F(Stage, AStencilsActionsEndWithItsNode) {
    const auto clip = ClippingNode::create(Node::create());
    clip->stencil()->runAction(sequence(delay(1), call(say("late"))));
    // The stencil is handed over apart from the children, so the removal has to clean it up too.
    // Coming back proves that its action has ended and isn't merely waiting.
    scene().addChild(clip)->removeFromParent();
    scene().addChild(clip);
    play(2);
    EXPECT_EQ(said, "");
}

TEST_F(Stage, AColourLayerLiesAtItsPositionAndGrowsAboutItsAnchor) {
    const auto layer = ColorLayer::create(Black, {40, 20});
    layer->setPosition(100, 100);
    layer->setAnchor(Center);
    // The anchor doesn't shift a layer. It sets the fixed point for scaling, here (120, 110), from
    // which the doubled box reaches 40 to the left and 20 down, to (80, 90).
    EXPECT_EQ(layer->worldBox(), (Rect{100, 100, 40, 20}));
    layer->setScale(2);
    EXPECT_EQ(layer->worldBox(), (Rect{80, 90, 80, 40}));
}

// --- Scenes -------------------------------------------------------------------------------------------------------

TEST_F(Stage, DuringAFadeBothScenesRunAndTheNewOneIsTheRunningOne) {
    Node& old = put();
    old.setExitCallback(say("old left "));
    old.schedule("tick", 0.1f, [&](float) { said += "."; });
    const std::shared_ptr<Scene> next = Scene::create();
    next->runAction(sequence(delay(0.15f), call(say("new runs "))));
    const Scene* before = runningScene();
    director::replaceScene(next, 0.3f);
    EXPECT_EQ(runningScene(), before);
    // This step makes the change but isn't charged to the new scene or to the fade. The delay of
    // 0.15 s therefore ends in the third step, and the old scene leaves in the fourth.
    play(0.1f, 0.1f);
    EXPECT_EQ(runningScene(), next.get());
    EXPECT_TRUE(director::touchRoots().empty());
    play(0.2f, 0.1f);
    EXPECT_EQ(said, "..new runs .");
    play(0.1f, 0.1f);
    EXPECT_EQ(said, "..new runs ..old left ");
    EXPECT_EQ(director::touchRoots().size(), 1u);
}

TEST_F(Stage, OfTwoReplacementsInOneFrameTheLastStays) {
    const std::shared_ptr<Scene> lost = Scene::create(), kept = Scene::create(), after = Scene::create();
    lost->setExitCallback(say("never on stage"));
    // Runs while another replacement is taking place. This later request wins over the scene that
    // was about to come.
    kept->setExitCallback([&] { director::replaceScene(after); });  // while it is leaving itself
    director::replaceScene(lost);
    director::replaceScene(kept);
    play(0.1f);
    EXPECT_EQ(runningScene(), kept.get());
    director::replaceScene(Scene::create());
    play(0.1f);
    EXPECT_EQ(runningScene(), after.get());
    EXPECT_EQ(said, "");
    director::replaceScene(after, 0.2f);  // by itself
    play(0.5f);
    EXPECT_TRUE(after->isOnStage());
}

TEST_F(Stage, TheNotificationNodeOutlivesEveryScene) {
    const std::shared_ptr<Node> above = Node::create();
    director::setNotificationNode(above);
    above->schedule("tick", 0.1f, [&](float) { said += "."; });
    play(0.1f, 0.1f);
    director::replaceScene(Scene::create());
    play(0.2f, 0.1f);
    EXPECT_EQ(said, "...");
}

TEST_F(Stage, TheScreenKeepsItsShape) {
    struct Case {
        Size frame, design;
        Rect viewport;
    };
    // The scale is the smaller of the two ratios, and the rest is split evenly. For 1024 by 768
    // these are 2.13 and 2.84, so the picture is 576 high with 96 below; for 2880 by 1080 the
    // ratio of 4 gives a width of 2400 and 240 at the side.
    for (const Case& c : std::vector<Case>{{{960, 540}, {480, 270}, {0, 0, 960, 540}},
                                           {{1024, 768}, {480, 270}, {0, 96, 1024, 576}},
                                           {{2400, 1080}, {600, 270}, {0, 0, 2400, 1080}},
                                           {{1200, 1080}, {600, 270}, {0, 270, 1200, 540}},
                                           {{2880, 1080}, {600, 270}, {240, 0, 2400, 1080}}}) {
        director::setFrameSize(c.frame);
        director::setDesign(c.design);
        EXPECT_EQ(visibleSize(), c.design);
        EXPECT_EQ(director::viewport(), c.viewport);
        const Vec2 there = director::toStage(director::toPixel({100, 50}));
        EXPECT_NEAR(there.x, 100, 1e-3);
        EXPECT_NEAR(there.y, 50, 1e-3);
    }
    // The sizes belong to the global director. The checks above don't end the test when they fail,
    // so this is reached even after a failed case.
    director::setFrameSize({960, 540});
    director::setDesign({480, 270});
}
