/*
 * Checks a wall clock that can be set and a queue that carries work from other threads to the main
 * one.
 */
#include <cstdlib>
#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"

using namespace engine;

TEST(Clock, ShowsTheTimeItWasSetToInTheDevicesZone) {
    setenv("TZ", "CST-8", 1);
    wallclock::set(1700000000.5);  // 2023-11-15 06:13:20 there
    wallclock::advance(60);
    EXPECT_EQ(wallclock::now(), 1700000060.5);
    std::tm date = wallclock::localDate();
    EXPECT_EQ(date.tm_mday, 15);
    EXPECT_EQ(date.tm_hour, 6);
    EXPECT_EQ(date.tm_min, 14);
    // The 45th of November has to roll over to the 15th of December, month 11 when counted from 0.
    date.tm_mday += 30;
    EXPECT_EQ(wallclock::localDate(wallclock::fromLocalDate(date)).tm_mon, 11);
    wallclock::useRealTime();
    EXPECT_NEAR(wallclock::now(), double(std::time(nullptr)), 2);
    unsetenv("TZ");
}

TEST(MainThread, RunsWorkInOrderAndNewWorkAFrameLater) {
    std::vector<int> order;
    std::thread([&] {
        for (int i = 0; i < 3; ++i) runOnMainThread([&, i] { order.push_back(i); });
        // Work queued during a run waits for the next one, so the 9 is missing at first.
        runOnMainThread([&] { runOnMainThread([&] { order.push_back(9); }); });
        runOnMainThread([&] { order.push_back(3); });
    }).join();
    EXPECT_TRUE(order.empty());
    runQueuedWork();
    EXPECT_EQ(order, (std::vector{0, 1, 2, 3}));
    runQueuedWork();
    EXPECT_EQ(order.back(), 9);

    // Work that throws away the rest, as a test's end does, and work that dies unrun and hands in more.
    std::shared_ptr<int> owned(new int, [](int* number) {
        delete number;
        runOnMainThread([] {});
    });
    runOnMainThread([] { dropQueuedWork(); });
    runOnMainThread([&, owned = std::move(owned)] { order.push_back(10); });
    runQueuedWork();
    dropQueuedWork();
    EXPECT_EQ(order.back(), 9);
}
