/*
 * Checks the helpers that put work off to a later frame or another thread, and those that pulse,
 * measure or remove nodes. Deferred work comes due inside play(), so a test can look at the state
 * before it and again afterwards. The threads are real, so the test that waits for a result also
 * sleeps between frames.
 */
#include "frame/basics/Later.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Threads.h"
#include "frame/basics/Touches.h"

#include <thread>

#include "engine/base/MainThread.h"
#include "frame/OnScreen.h"

using namespace utils;

struct Schedule : OnScreen {
    int calls = 0;
    std::function<void()> count = [this] { ++calls; };
};

TEST_F(Schedule, CallsOnceInALaterFrame) {
    runInNextFrame(count);
    EXPECT_EQ(calls, 0);
    play(0.1f);
    EXPECT_EQ(calls, 1);
}

TEST_F(Schedule, WhatWaitsCanBeTakenBackAndGoesWithItsNode) {
    Node& node = put({});
    runInDelay(count, 1, &node, 77);
    runInDelay(count, 1, &node, 78);
    runInDelay(count, 2);
    play(0.5f);
    node.stopAction(77);
    play(0.7f);
    // At 1.2 s just the call tagged 78 has come: 77 was stopped at 0.5 s, and the one without a
    // node is due at 2 s and goes with the scene.
    EXPECT_EQ(calls, 1);

    director::replaceScene(Scene::create());
    play(2);
    EXPECT_EQ(calls, 1);
}

TEST_F(Schedule, OtherThreadsHandTheirResultOver) {
    const auto here = std::this_thread::get_id();
    std::thread::id worker, finisher, releaser;
    // Points to nothing, but its deleter runs when the last copy ends and notes the thread. Moving
    // it into the task leaves the test no copy.
    std::shared_ptr<void> held(nullptr, [&](void*) { releaser = std::this_thread::get_id(); });
    runInNewThread([&worker, held = std::move(held)] { worker = std::this_thread::get_id(); },
                   [&] { finisher = std::this_thread::get_id(); });
    for (int i = 0; i < 1000 && finisher == std::thread::id(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        play(0.1f);
    }
    EXPECT_EQ(finisher, here);
    EXPECT_NE(worker, here);
    EXPECT_EQ(releaser, here) << "the last hold on a window must not end on another thread";
}

TEST_F(Schedule, OtherThreadsEndBeforeWhatTheyReadIsTakenDown) {
    bool ended = false;
    runInNewThread(
        [&ended] {
            while (!mustThreadsEnd()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            ended = true;
        },
        [] {});
    // Must not return while the task runs, as `ended` lives on this stack.
    endThreads();
    EXPECT_TRUE(ended);
}

TEST_F(Schedule, APulseEndsAtTheScaleWhereItBegan) {
    Node& node = put({10, 10});
    node.setScale(0.5f, -0.5f);
    btnClickAction(&node);
    play(0.1f);
    EXPECT_NEAR(node.scaleX(), 0.6f, 0.02f);
    // Starts in the middle of the first pulse, at about 0.6, and must still end at 0.5.
    btnClickAction(&node);
    play(0.3f);
    EXPECT_FLOAT_EQ(node.scaleX(), 0.5f);
    EXPECT_FLOAT_EQ(node.scaleY(), -0.5f);
}

TEST_F(Schedule, ABoxWithItsChildrenReachesAsFarAsTheyDo) {
    Node& node = put({10, 10}, {100, 100});
    EXPECT_EQ(getUnionBoundingBox(node), node.boundingBox());
    const auto child = Node::create();
    child->setContentSize(20, 5);
    child->setPosition(5, 0);
    node.addChild(child);
    // The child reaches from 105 to 125, past the node's 110, but no higher than the node: 25
    // wide, 10 high.
    EXPECT_EQ(getUnionBoundingBox(node), (Rect{100, 100, 25, 10}));
}

TEST_F(Schedule, RemovesANodeInALaterFrame) {
    Node& node = put({}, {}, "gone");
    removeFromParentInNextFrame(&node);
    EXPECT_TRUE(scene().child("gone"));
    play(0.1f);
    EXPECT_FALSE(scene().child("gone"));
}
