/*
 * Starts ads through AdManager, lets the Java side answer with numbered states, and counts how
 * often the reward runs. For a rewarded ad, 2 earns the reward, while 4, 5 or 6 without a 2 before
 * it gives it up. The Ads fixture sets the places and the remaining times for each test, as the
 * manager is a singleton. The last test leaves ads for a store event: when its window may open,
 * and how the task queue waits for it.
 */
#include "data/DataMgr.h"
#include "desktop/DesktopActivity.h"
#include "engine/base/Clock.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "frame/services/AdsTestLayout.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/WoxletActivityLayout.h"
#include "net/OpenRequests.h"
#include "net/models/UrlModel.h"
#include "support/Game.h"

namespace {

struct Ads : Game {
    Ads() {
        for (const int place : {1, 2, 3, 5, 9}) ads.fillAdData(place, "network" + std::to_string(place));
        ads.setRestTimes(10);
        g_luckyWheel_adTimes = 2;
        java::answer("AppActivity", "csjRewardAds", {});  // most tests report by themselves
    }
    // Tests that need something to happen between a state and its reward enter the state
    // themselves, without these 0.2 seconds.
    static void report(int state) {
        java::enter("ZuvoNativeHelper", "rewardVideoAdState", {state});
        play(0.2f);
    }

    AdManager& ads = *AdManager::getInstance();
    int rewards = 0;
    std::function<void()> reward = [this] { ++rewards; };
};

}  // namespace

TEST_F(Ads, PayOutOnceAndRest) {
    startDesktopActivity();
    // The desktop's activity answers here, so the ad is watched to its end without a report.
    ads.play(5, 600, reward);
    EXPECT_EQ(rewards, 0);
    play(0.1f);
    EXPECT_TRUE(shows("CommonLoadingLayout"));
    play(5);
    EXPECT_FALSE(shows("CommonLoadingLayout"));
    EXPECT_EQ(rewards, 1);
    EXPECT_NEAR(ads.getAdCD(5), 600, 5);
    EXPECT_FALSE(ads.canPlay(5));
    EXPECT_TRUE(ads.canPlay(1));
    EXPECT_EQ(ads.getRestTimes(1), 9);

    // Place 5 still rests for its 600 seconds, so neither this ad nor a reported 2 pays anything.
    ads.play(5, 600, reward);
    play(5);
    report(2);
    EXPECT_EQ(rewards, 1);
    wallclock::advance(600);
    EXPECT_TRUE(ads.canPlay(5));

    ads.play(2, 0, reward);
    play(5);
    // Place 2 counts down the wheel's own number, from 2 to 1, and the shared one as well. That
    // went from 10 to 9 with the first ad and is 8 now; the refused ad in between cost nothing.
    EXPECT_EQ(ads.getRestTimes(2), 1);
    EXPECT_EQ(ads.getRestTimes(1), 8);

    ads.play(reward);  // the publisher's own
    play(5);
    EXPECT_EQ(rewards, 3);
}

TEST_F(Ads, KeepTheRewardOfAnAdThatARewardStarted) {
    // The first 2 pays by starting another ad, the second pays that one's reward. If the manager
    // forgot its callback only after running it, the new one would be wiped out too.
    ads.play(3, 0, [this] { ads.play(3, 0, reward); });
    report(2);
    EXPECT_EQ(rewards, 0);
    report(2);
    EXPECT_EQ(rewards, 1);
}

TEST_F(Ads, GiveNothingForAVideoThatWasLeft) {
    for (const int left : {4, 5, 6}) {
        ads.play(3, 0, reward);
        report(left);
        report(2);  // of another ad, say
        EXPECT_EQ(rewards, 0);
    }
    ads.play(3, 0, reward);
    // Once a 2 has come, the 6 of closing neither takes the reward back nor pays it again.
    java::enter("ZuvoNativeHelper", "rewardVideoAdState", {2});
    report(6);  // closed after it was watched
    EXPECT_EQ(rewards, 1);
}

// A paused level is paused again and again, as what is paid for is answered there.
TEST_F(Ads, GiveTheRewardWhateverBecomesOfTheScene) {
    // Both are declared as std::function, since two lambdas have different types and couldn't
    // share the braces of the loop.
    const std::function<void()> change = [] { director::replaceScene(Scene::create()); },
                                pause = [] { scene().pause(); };
    for (const auto& happen : {change, pause}) {
        rewards = 0;
        ads.play(3, 0, reward);
        java::enter("ZuvoNativeHelper", "rewardVideoAdState", {2});
        // Shorter than the 0.2 seconds of a report, so that the scene changes or pauses while the
        // reward may still be on its way.
        play(0.05f);
        happen();
        report(6);
        EXPECT_EQ(rewards, 1);
    }
}

TEST_F(Ads, KeepTheRewardDueUntilItCanBeClaimed) {
    for (const bool isCut : {true, false}) {
        SCOPED_TRACE(isCut ? "without a link" : "before the new link knows the player");
        // Holds on to the link while the global is empty, so that the same one can be put back.
        const std::shared_ptr<MyWebSocket> link = _gwsClient;
        // The cast gives both branches the type void, which the conditional operator needs here.
        isCut ? void(_gwsClient = nullptr) : openRequests::linkLost();
        rewards = 0;
        ads.play(3, 0, reward);
        report(2);
        report(6);
        // The scene goes while the reward is due, so the waiting must not depend on it.
        director::replaceScene(Scene::create());
        play(2);
        EXPECT_EQ(rewards, 0);
        _gwsClient = link, openRequests::loggedIn();
        play(2);
        EXPECT_EQ(rewards, 1);
    }
}

TEST_F(Ads, FillTheScreenEverMoreSeldom) {
    startDesktopActivity();
    g_player_allStars = 300;
    // True only if the ad falls due within two seconds around the given time: for 30 minutes it is
    // asked after 1799 seconds and again after 1801.
    const auto dueAfter = [this](double minutes) {
        wallclock::advance(minutes * 60 - 1);
        const bool early = ads.shouldEnterGameAdPlay();
        wallclock::advance(2);
        return !early && ads.shouldEnterGameAdPlay();
    };
    ads.playScreenAd(9, reward, [] { FAIL(); });
    play(5);
    EXPECT_EQ(rewards, 1);
    EXPECT_TRUE(dueAfter(30));
    // The ad was due a moment ago; having paid is all that has changed.
    g_player_rechargeMoney = 9;
    EXPECT_FALSE(ads.shouldEnterGameAdPlay());

    // Reports from within the call that loads the ad, before it has returned. For these ads a 2
    // means failure, unlike for the rewarded ones.
    java::answer("AppActivity", "loadInterstitialAd", [](const java::Arguments&) {
        java::enter("ZuvoNativeHelper", "interstitalAdState", {2});
        return java::Value();
    });
    int failures = 0;
    ads.playScreenAd(9, reward, [&] { ++failures; });
    play(0.1f);
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(rewards, 1);
}

TEST_F(Ads, CanBeAPlainCountdown) {
    ads.play(3, 0, reward);
    // A leftover that must not show: the countdown begins at 7, shows 1 after 5.9 seconds and has
    // closed and paid after 6.6.
    g_ads_remainTime = 99;
    open<AdsTestLayout>();
    EXPECT_TRUE(sees("7"));
    play(5.9f);
    EXPECT_TRUE(sees("1"));
    EXPECT_EQ(rewards, 0);
    play(0.7f);
    EXPECT_FALSE(shows("AdsTestLayout"));
    EXPECT_EQ(rewards, 1);

    // false goes first, as the layout that true leaves standing would spoil its check.
    for (const bool justTip : {false, true}) {
        AdsTestLayout::justShowAdTip(justTip);
        play(8);
        EXPECT_EQ(shows("TestAdLayout"), justTip);
    }
}

TEST_F(Game, AStoreEventIsShownEveryOtherDay) {
    const auto activity = [this](const std::string& channel) {
        // The ID matches the 14 that begins the server's entry, so only the channel decides: the
        // game's own is 3, which "1,2" lacks.
        folder.put("ActivityInfo.json", R"({"data": [{"ID": "14", "channel": ")" + channel + R"("}]})");
    };
    java::answer("AppActivity", "getZuvoChannelIdStr", [](const java::Arguments&) { return java::Value("3"); });
    g_serverActivityInfo = {"14.1.2023-01-01-10-00.2023-02-01-10-00"};
    activity("1,2");
    EXPECT_FALSE(WoxletActivityLayout::canOpen());
    activity("3");
    ASSERT_TRUE(WoxletActivityLayout::canOpen());

    std::string opened;
    java::answer("AppActivity", "openUri", [&](const java::Arguments& arguments) {
        opened = java::text(arguments, 0);
        return java::Value();
    });
    UrlModel::getInstance()->urls[1] = {.url = "https://event.example"};
    int next = 0;
    // The second task shows that the queue waits: it runs only when the window of the first has
    // been closed.
    TaskQueue::getInstance()->addTask("WoxletActivity", [this] { open<WoxletActivityLayout>(); });
    TaskQueue::getInstance()->addTask("next", [&] { ++next; });
    TaskQueue::getInstance()->startRun();
    EXPECT_TRUE(sees("2023.01.01~2023.02.01"));
    tap("content/goBtn");
    EXPECT_EQ(opened, "https://event.example");
    EXPECT_EQ(next, 0);
    tap("content/closeBtn");
    play(0.3f);
    EXPECT_FALSE(shows("WoxletActivityLayout"));
    EXPECT_EQ(next, 1);

    EXPECT_FALSE(WoxletActivityLayout::canOpen());
    // Counted from the showing, two seconds short of 48 hours is too early, and three seconds
    // later it may open again.
    wallclock::advance(48 * 3600 - 2);
    EXPECT_FALSE(WoxletActivityLayout::canOpen());
    wallclock::advance(3);
    EXPECT_TRUE(WoxletActivityLayout::canOpen());
    g_userID = "another";
    EXPECT_TRUE(WoxletActivityLayout::canOpen());
    // Only the end has moved, from 1 February to 20 January, which the clock must have passed by
    // now.
    g_serverActivityInfo = {"14.1.2023-01-01-10-00.2023-01-20-10-00"};
    EXPECT_FALSE(WoxletActivityLayout::canOpen());
}
