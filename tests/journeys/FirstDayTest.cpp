// A new player's first day, from an empty folder to the second start.
#include <random>

#include "engine/system/Settings.h"
#include "frame/globals/Player.h"
#include "hub/MainScene.h"
#include "journeys/Journey.h"
#include "level/gameScene.h"
#include "map/MapLayout.h"
#include "net/Message.h"
#include "story/StoryTaskMgr.h"

namespace {

class FirstDay : public Journey {
  protected:
    // False asks StartedGame for a player who is no veteran.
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
        // The first branch that fits wins, so the order matters: a broken link comes before
        // everything, then the moments when a touch would be lost, then windows, then the story's
        // pointers, and the level and the town come last.
        const bool isGuided = guide.isGuideRuning();
        const bool isFadingAway = scene().child("StoryTaskLayout") && !isGuided;
        const Node* const ring = scene().child("fingerSpr");
        if (scene().child("ReconnectingLayout")) {
            // While the button isn't there yet, only the time at the end of the method passes.
            if (shows(Retry)) retry();
        } else if (director::inTransition() || isWaitingForServer() || isFadingAway) {
            // Nothing takes a touch.
        } else if (shows("loadingPage/townBtn")) {
            tap("loadingPage/townBtn");  // the level's result never came
        } else if (shows("energyLackWindow/diamondBaseBtn")) {
            // Five stamina are just enough for the day; a start or a result that came to nothing has cost one more.
            touch("energyLackWindow/diamondBaseBtn");
        } else if (shows("FailLayout/closeBtn")) {
            tryTap("FailLayout/closeBtn");
        } else if (ring) {
            // The ring lies over what the guide wants touched, so its position is enough and the
            // target needn't be known.
            tapAt(ring->position());
        } else if (scene().find("StoryTaskLayout/windowLayout") || scene().child("pointRound")) {
            tapAt({240, 150});
        } else if (scene().child("ResultLayout_UI")) {
            if (shows("SettlementLayout/closeBtn")) tryTap("SettlementLayout/closeBtn");
        } else if (dynamic_cast<gameScene*>(&scene())) {
            // cook lets a third of a second pass by itself, hence the return. A guided level in
            // any other state falls through and just waits.
            if (!isGuided || guide.canGameStart() || guide.eventType == StoryTaskMgr::CookLesson ||
                guide.eventType == StoryTaskMgr::FreeLesson)
                return cook();
        } else if (scene().child("ActivityGetRewardLayout") || scene().child("SignLayout_UI")) {
            putAway();
        } else if (isInTown() && !isGuided) {
            playOn();
        }
        // Time must pass in each call: keepOn measures its limit in game time and would loop for
        // ever if nothing moved it.
        play(0.3f);
    }

    // Frames take their real time while the link waits to try again, so most of that wait passes in a few long ones.
    void retry() {
        // The 18 frames make 4.5 seconds of game time.
        tap(Retry);
        for (int frame = 0; frame < 18; ++frame) director::step(0.25f);
    }

    // Takes one step a call and leaves the rest to the next one, because each tap may bring up
    // something that goOn has to deal with first.
    void playOn() {
        if (scene().child("AdFreeGfitLayout")) return closeFront();
        if (shows("beginBtn")) return tryTap("beginBtn");
        if (!hub().isFree()) return closeFront();
        play(2);  // the story may have more to say
        // Those two seconds may have brought a task or a window, so the town is looked at again
        // before the tile is tapped.
        if (!isInTown() || guide.isGuideRuning() || !isFree()) return;
        tapTile(LemonadeBar);
        play(1);
    }

    void playThrough(
        const std::string& task, const std::function<void()>& meddle = [] {}) {
        // The condition asks the server's books, not the screen. A task that is already finished
        // there passes at once, without a call of meddle or goOn.
        keepOn(
            "the end of task " + task, [&] { return books().has("finishedTasks", task); }, [&] { meddle(), goOn(); },
            600);
    }

    static constexpr const char* Retry = "ReconnectingLayout/content/confirmBtn";
    static constexpr const char* Story[] = {"10001", "1000", "1030", "10003", "1002", "1007",
                                            "4000",  "4001", "4002", "10002", "4003"};
    StoryTaskMgr& guide = *StoryTaskMgr::getInstance();
};

TEST_F(FirstDay, LeadsThroughTheStoryAndAllIsThereAtTheSecondStart) {
    // This function runs in the process that gets killed. What follows the call runs in the first
    // process, which knows of this evening only what the notes say.
    const devserver::Record evening = playAndKill([this] {
        start();
        giveName();
        for (const char* task : Story) playThrough(task);
        expectTheBooks();

        buyAnUpgrade();
        expectTheBooks();

        for (const char* path : {"missionBtn", "tabbarLayout1", "dailyTaskItemLayout0/goBtn"}) touch(path);
        awaitShown("ActivityGetRewardLayout");
        expectTheBooks();

        // Stars come from levels, and goOn plays those whenever nothing else is asked, so this
        // needs more time than a task.
        keepOn(
            "the tea house's stars", [this] { return books().number("stars") >= 18 && isInTown(); }, [this] { goOn(); },
            900);
        comeToRest();
        tapTile(MilkTeaHouse);
        change("shops", {"RestaurantUnlockWindowLayout/YellowBtn"});
        play(5);
        expectTheBooks();
        EXPECT_THAT(hub().mapLayer()->getUnlockedArea(), testing::Contains(14));
        EXPECT_EQ(warnings(), "");
        expectToHaveMet({"BeginActionLayout_UI", "StoryTaskLayout", "NoviceGuideLayout", "PersonLayout",
                         "DialogueSkipLayout_UI", "tutorialLayer", "cookTutorialLayer", "CookTutorialLayout",
                         "DismantleBuildingLayout_UI", "SignLayout_UI", "TaskLayout"});

        // The server's books are the base, and three entries that are read from the game itself
        // are added, to be compared after the second start.
        devserver::Record notes = books();
        notes.set("townOnScreen", hub().mapLayer()->convertMapInfoClsToString());
        notes.set("user", g_userID);
        notes.set("lastLevel", settings::getInt(g_userID + "lastPlayLvl"));
        return notes;
    });
    EXPECT_EQ(evening.text("name"), "Mina");
    for (const char* deed : {"Upgraded", "Cleaned", "Renovated", "SignedIn"})
        EXPECT_GE(evening.count("deeds", deed), 1) << deed;
    EXPECT_GE(evening.count("deeds", "WonLevel"), 5);
    EXPECT_THAT(evening.text("townOnScreen"), testing::HasSubstr("4019-"));

    // The first start of the game in this process, on the folder and the server's data that the
    // killed one has left.
    start();
    expectTheBooks();
    EXPECT_EQ(g_userID, evening.text("user"));
    EXPECT_EQ(hub().mapLayer()->convertMapInfoClsToString(), evening.text("townOnScreen"));
    for (const char* entry : {"name", "coins", "diamonds", "stars", "currency1", "materials1", "finishedTasks"})
        EXPECT_EQ(books().text(entry), evening.text(entry)) << entry;
    EXPECT_FALSE(guide.isGuideRuning());
    EXPECT_EQ(settings::getInt(g_userID + "lastPlayLvl"), evening.number("lastLevel"))
        << "only the game's own folder knows that";
}

// The same day on a line that breaks every so often, and on which four replies are late, refused or lost.
class BadLine : public FirstDay, public testing::WithParamInterface<int> {
  protected:
    void dropTheLink() {
        // Counted before the link drops. A new login may be so quick that ReconnectingLayout is
        // never seen, and then only the higher count shows that the drop has happened.
        const int logins = timesAsked(Relogin);
        command("drop");
        ASSERT_TRUE(until([&] { return scene().child("ReconnectingLayout") || timesAsked(Relogin) > logins; }));
        // goOn taps the retry button whenever it is shown, so the wait gets itself out of the
        // window.
        keepOn(
            "a new link", [] { return !scene().child("ReconnectingLayout"); }, [this] { goOn(); });
        ++drops;
    }

    static constexpr int Relogin = 15;
    // mt19937 gives the same numbers everywhere for a seed, and taking remainders keeps it so,
    // which a standard distribution wouldn't promise.
    std::mt19937 dice{unsigned(GetParam())};
    int drops = 0;
};

TEST_P(BadLine, TheFirstDayEndsWithTheSameBooks) {
    start();
    giveName();
    // The start draws from the first two only and so is never refused; the other three may get any
    // of these fates. Each trouble is set for the next request of its number.
    constexpr const char* fates[] = {"late 0.3", "lost", "refused no"};
    const std::string troubles[] = {
        std::string("next 301 ") + fates[dice() % 2],  // a level's start
        std::string("next 310 ") + fates[dice() % 3],  // its result
        std::string("next 910 ") + fates[dice() % 3],  // cleaning
        std::string("next 924 ") + fates[dice() % 3],  // signing in
    };
    SCOPED_TRACE(testing::PrintToString(troubles));
    for (const std::string& trouble : troubles) command(trouble);

    // Already due, so the first quiet moment brings the first drop.
    double nextDrop = director::time();
    for (const char* task : Story) {
        playThrough(task, [&] {
            // A drop that is due is put off, not skipped: it comes at the first call that finds no
            // request pending and no transition.
            if (director::time() < nextDrop || isWaitingForServer() || director::inTransition()) return;
            dropTheLink();
            // Between 15 and 54 seconds after the link is back.
            nextDrop = director::time() + 15 + double(dice() % 40);
        });
    }
    expectTheBooks();
    EXPECT_GE(drops, 5);
    EXPECT_GT(books().number("level1-5"), 0);
}
INSTANTIATE_TEST_SUITE_P(Seeds, BadLine, testing::Values(1, 2, 8));

}  // namespace
