// A new player's first day, from an empty folder to the second start.
#include <random>

#include "frame/globals/Player.h"
#include "hub/MainScene.h"
#include "journeys/Journey.h"
#include "level/gameScene.h"
#include "map/MapLayout.h"
#include "story/StoryTaskMgr.h"

namespace {

class FirstDay : public Journey {
  protected:
    FirstDay() : Journey(false) {}

    void giveName() {
        awaitShown("scene1Layout");
        play(12.5f);
        touch("scene1Layout");
        touch("skipLayout");
        touch("changeLayout");
        tap("submitLayout[1]");
        type("Mina");
        touch("submitLayout[2]");
    }

    // Does the one thing that the screen asks for, and where it asks for nothing plays the next level.
    void goOn() {
        const bool isGuided = guide.isGuideRuning();
        const bool isFadingAway = scene().child("StoryTaskLayout") && !isGuided;
        const Node* const ring = scene().child("fingerSpr");
        if (scene().child("ReconnectingLayout")) {
            if (shows(Retry)) retry();
        } else if (director::inTransition() || isWaitingForServer() || isFadingAway) {
            // Nothing takes a touch.
        } else if (shows("loadingPage/townBtn")) {
            tap("loadingPage/townBtn");  // the level's result never came
        } else if (ring) {
            tapAt(ring->position());
        } else if (scene().find("StoryTaskLayout/windowLayout") || scene().child("pointRound")) {
            tapAt({240, 150});
        } else if (scene().child("ResultLayout_UI")) {
            if (shows("SettlementLayout/closeBtn")) tryTap("SettlementLayout/closeBtn");
        } else if (dynamic_cast<gameScene*>(&scene())) {
            if (!isGuided || guide.canGameStart() || guide.eventType == StoryTaskMgr::CookLesson ||
                guide.eventType == StoryTaskMgr::FreeLesson)
                return cook();
        } else if (scene().child("ActivityGetRewardLayout") || scene().child("SignLayout_UI")) {
            putAway();
        } else if (isInTown() && !isGuided) {
            playOn();
        }
        play(0.3f);
    }

    // Frames take their real time while the link waits to try again, so most of that wait passes in a few long ones.
    void retry() {
        tap(Retry);
        for (int frame = 0; frame < 18; ++frame) director::step(0.25f);
    }

    void playOn() {
        if (scene().child("AdFreeGfitLayout")) return closeFront();
        if (shows("beginBtn")) return tryTap("beginBtn");
        if (!hub().isFree()) return closeFront();
        play(2);  // the story may have more to say
        if (!isInTown() || guide.isGuideRuning() || !isFree()) return;
        tapTile(LemonadeBar);
        play(1);
    }

    void playThrough(
        const std::string& task, const std::function<void()>& meddle = [] {}) {
        keepOn(
            "the end of task " + task, [&] { return books().has("finishedTasks", task); }, [&] { meddle(), goOn(); },
            600);
    }

    static constexpr const char* Retry = "ReconnectingLayout/content/confirmBtn";
    static constexpr const char* Story[] = {"10001", "1000", "10003", "1002",  "1007",
                                            "1030",  "4000", "4001",  "10002", "4003"};
    StoryTaskMgr& guide = *StoryTaskMgr::getInstance();
};

TEST_F(FirstDay, LeadsThroughTheStoryAndAllIsThereAtTheSecondStart) {
    start();
    giveName();
    for (const char* task : Story) playThrough(task);
    expectTheBooks();

    buyAnUpgrade();
    expectTheBooks();

    touch("missionBtn");
    touch("tabbarLayout1");
    touch("dailyTaskItemLayout0/goBtn");
    awaitShown("ActivityGetRewardLayout");
    expectTheBooks();

    const devserver::Record evening = books();
    EXPECT_EQ(evening.text("name"), "Mina");
    for (const char* deed : {"Upgraded", "Cleaned", "Renovated", "SignedIn"})
        EXPECT_GE(evening.count("deeds", deed), 1) << deed;
    EXPECT_EQ(evening.count("deeds", "WonLevel"), 5);
    const std::string town = hub().mapLayer()->convertMapInfoClsToString();
    EXPECT_THAT(town, testing::HasSubstr("4019-"));

    command("give gold 7");  // which only a game that reads its books again can know
    start();
    expectTheBooks();
    EXPECT_EQ(g_player_gold, evening.number("coins") + 7);
    EXPECT_EQ(hub().mapLayer()->convertMapInfoClsToString(), town);
    EXPECT_EQ(books().text("finishedTasks"), evening.text("finishedTasks"));
    EXPECT_THAT(logged(), testing::Not(testing::HasSubstr("given up")));
}

// The same day on a line that breaks every so often, and on which three replies are late, refused or lost.
class BadLine : public FirstDay, public testing::WithParamInterface<int> {
  protected:
    void dropTheLink() {
        const int logins = timesAsked(Relogin);
        command("drop");
        ASSERT_TRUE(until([&] { return scene().child("ReconnectingLayout") || timesAsked(Relogin) > logins; }));
        keepOn(
            "a new link", [] { return !scene().child("ReconnectingLayout"); }, [this] { goOn(); });
        ++drops;
    }

    static constexpr int Relogin = 15;
    std::mt19937 dice{unsigned(GetParam())};
    int drops = 0;
};

TEST_P(BadLine, TheFirstDayEndsWithTheSameBooks) {
    start();
    giveName();
    command("give stamina 5");  // a start or a result that goes down with the link costs one
    constexpr const char* fates[] = {"late 0.3", "lost", "refused no"};
    const std::string troubles[] = {
        std::string("next 310 ") + fates[dice() % 2],  // a level's result, which loses the level when it is refused
        std::string("next 910 ") + fates[dice() % 3],  // cleaning
        std::string("next 924 ") + fates[dice() % 3],  // signing in
    };
    SCOPED_TRACE(testing::PrintToString(troubles));
    for (const std::string& trouble : troubles) command(trouble);

    double nextDrop = director::time();
    for (const char* task : Story) {
        playThrough(task, [&] {
            if (director::time() < nextDrop || isWaitingForServer() || director::inTransition()) return;
            dropTheLink();
            nextDrop = director::time() + 15 + double(dice() % 40);
        });
    }
    expectTheBooks();
    EXPECT_GE(drops, 5);
    EXPECT_GT(books().number("level1-5"), 0);
}
INSTANTIATE_TEST_SUITE_P(Seeds, BadLine, testing::Values(2, 3, 10));

}  // namespace
