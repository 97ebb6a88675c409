// The new player's story, played for real: hub, chooser, level and stand-in server.
#include "data/town/GameShopDataMgr.h"
#include "desktop/Cook.h"
#include "engine/base/Log.h"
#include "engine/widgets/TextField.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/player/Ownership.h"
#include "level/gameScene.h"
#include "map/MapLayout.h"
#include "story/StoryTaskMgr.h"
#include "support/Hub.h"

using testing::Contains;

namespace {

StoryTaskMgr& guide() { return *StoryTaskMgr::getInstance(); }
// Taps take a target as text, "x,y", so a position read from a node has to be turned into that
// form.
std::string point(Vec2 at) { return std::to_string(at.x) + "," + std::to_string(at.y); }

class FirstDays : public BeforeHub {
  protected:
    using Step = std::pair<int, int>;  // task and index

    FirstDays() : BeforeHub(false) {
        // Any log line with "given up" fails the running test, so a step that the game abandons is
        // noticed even if the story gets past it.
        log::setSink([](log::Level, std::string_view line) { EXPECT_EQ(line.find("given up"), line.npos) << line; });
    }
    // The sink is shared by the whole program; left in place, it would go on judging the tests
    // that follow.
    ~FirstDays() override { log::setSink({}); }

    bool hasFinished(const std::string& task) { return server().player().has("finishedTasks", task); }

    void beginAt(const std::string& task, int levelsWon) {
        devserver::Player& player = server().player();
        player.include("finishedTasks", "10000");
        // Walks the task table from 10001 along unlockTaskID and marks what it passes as finished,
        // stopping before the wanted task. That task must lie on this chain, or the loop doesn't
        // end at it. For "10001" the loop does nothing.
        for (std::string id = "10001"; id != task; id = devserver::findRow("taskInfo", id)->text("unlockTaskID"))
            player.include("finishedTasks", id);
        player.set("storyTasks", task);
        for (int level = 1; level <= levelsWon; ++level) win(level);
        arrive(WithPopups);
    }

    // Writes the result straight to the server's player, without playing. Callers arrive or start
    // again afterwards, so that the game loads it.
    void win(int level) { server().player().set("level1-" + std::to_string(level), "3-1-1110-50"); }

    // As after a lost link: by way of a scene that knows no story.
    void startAgain() {
        director::replaceScene(Scene::create());
        play(0.1f);
        // Interrupted levels are begun again, so stamina is filled up here to keep a long test
        // from running dry.
        server().player().set("stamina", 5);
        arrive(WithPopups);
    }

    void fillInForm(const std::string& name) {
        play(2.2f);
        tap("changeLayout");
        // The first button has to come before typing, and the second one sends the name.
        tap("submitLayout[1]");
        type(name);
        tap("submitLayout[2]");
    }

    // Does the one thing that the screen asks for.
    void follow() {
        // Null outside a level, which the branches below use to tell the two kinds of scene apart.
        gameScene* const level = dynamic_cast<gameScene*>(&scene());
        const Node* const ring = scene().child("fingerSpr");
        // The guide has stopped but its layer is still on the screen; a tap now could hit that
        // layer instead of what lies beneath.
        const bool isFadingAway = scene().child("StoryTaskLayout") && !guide().isGuideRuning();
        if (director::inTransition() || isFadingAway) {
            return play(0.3f);
        } else if (ring) {
            // The finger goes before dialogues and buttons, because while it points somewhere that
            // is the one place the story accepts.
            tap(point(ring->position()));
        } else if (scene().find("StoryTaskLayout/windowLayout") || scene().child("pointRound")) {
            tap("240,150");
        } else if (level && level->child("ResultLayout_UI")) {
            // While the story has more to tell, going on leads to the town, else to the next level.
            for (const char* button : {"beginBtn", "successLayout/continueBtn"}) {
                // Returns after the first button that shows, since its tap may replace the scene
                // that the loop is looking at.
                if (shows(button)) return tryTap(button), play(0.3f);
            }
        } else if (level) {
            // The cook may work when no guide runs, when the guide lets the game start, or in the
            // two kinds of lesson where the player cooks. At other steps it would serve ahead of
            // the guide.
            const bool isOurTurn = !guide().isGuideRuning() || guide().canGameStart() ||
                                   guide().eventType == StoryTaskMgr::CookLesson ||
                                   guide().eventType == StoryTaskMgr::FreeLesson;
            // Joins once per level scene. When that scene is gone the weak pointer is empty, so a
            // restarted level gets a cook of its own.
            if (isOurTurn && _cooking.lock().get() != level) Cook::join(*level), _cooking = level->weak();
        } else if (shows("ItemBaseBtn")) {
            tap("ItemBaseBtn");
        } else if (shows("ReturnBtn")) {
            tap("ReturnBtn");
        } else if (g_loadingTipLayoutExit && !guide().isGuideRuning() && !hub().isFree()) {
            // The last resort in the hub: nothing guides the player, yet something holds the hub,
            // so the window in front is closed.
            closeFront();
        } else if (player::find("ActivityGetRewardLayout")) {
            tap("240,20");
        }
        play(0.3f);
    }

    // `meddle` is called once at each step, when it has begun.
    void playThrough(const std::string& task, const std::function<void()>& meddle = {}) {
        // The limit turns a stuck story into a failure instead of an endless loop, and a failed
        // check ends the wait early.
        for (int i = 0; i < 4000 && !hasFinished(task) && !HasFailure(); ++i) {
            const bool begun = guide().isGuideRuning() && guide().eventType != StoryTaskMgr::BetweenSteps;
            // The insertion succeeds once for each pair of task and step. Without it a meddler
            // that starts the game again would be called at the same step forever.
            if (meddle && begun && _met.insert({guide().currentTaskId, guide().stepIndex}).second) meddle();
            follow();
        }
        ASSERT_TRUE(hasFinished(task)) << "stuck at step " << guide().stepIndex << " of " << guide().currentTaskId
                                       << "\n"
                                       << tree();
    }

    testing::AssertionResult comesToRest() {
        // At rest means that the town is running, the guide is silent and the hub is free. Windows
        // and dialogues left over from the last task are followed away in the meantime.
        for (int i = 0; i < 200; ++i) {
            if (MainScene::running() && !guide().isGuideRuning() && isFree()) {
                EXPECT_TRUE(hasFinished("1030") || !showsLitter()) << "the mayor hasn't spoken of it yet";
                return testing::AssertionSuccess();
            }
            follow();
        }
        return isFree();
    }

    static bool showsLitter() {
        return std::ranges::any_of(hub().mapLayer()->placedTiles(), [](const auto& tile) { return tile->trashId > 0; });
    }

    // Follows the guide until its level is the player's own.
    void followIntoTheLevel() {
        // Once "timeOut" is scheduled, the level's clock is running and the player is no longer
        // led by the hand.
        const auto guestsCome = [] { return gameScene::_instance && gameScene::_instance->isScheduled("timeOut"); };
        for (int i = 0; i < 400 && !guestsCome(); ++i) follow();
    }

    // Serves nobody there.
    void loseTheLesson() {
        followIntoTheLevel();
        // The cook that follow brought in has to go, or it would win the level. follow isn't
        // called again in here.
        Cook::leave(scene());
        // Takes away what was earned during the guided part, which could otherwise be enough to
        // win.
        g_earnedCoins = 0;
        for (int i = 0; i < 400 && !shows("FailLayout/closeBtn"); ++i) play(1);
        play(1.5f);
        press("FailLayout/closeBtn");
        play(2);
    }

    void winAndReturn(int level) {
        win(level);
        startAgain();
    }

    void playAllOfIt(const std::function<void()>& meddle = {}) {
        beginAt("10001", 0);
        // Each pair names the task to play up to and the level then marked as won, which stands
        // for levels that the story leaves to the player. After 1007, for instance, level 4 is won
        // and the game started again before 4002 is awaited; 0 ends the list.
        for (const auto& [task, thenWins] :
             {std::pair{"1007", 4}, {"4002", 5}, {"4003", 6}, {"1016", 10}, {"1035", 0}}) {
            playThrough(task, meddle);
            ASSERT_TRUE(comesToRest()) << "after " << task;
            if (thenWins) winAndReturn(thenWins);
        }
    }

  private:
    // Kept for the whole test, across several calls of playThrough, so a step that was meddled
    // with stays done.
    std::set<Step> _met;
    // Weak, so that it doesn't keep a level alive after the game has left it.
    std::weak_ptr<Node> _cooking;
};

TEST_F(FirstDays, TheOpeningPlaysAsksForANameAndLeadsIntoTheStory) {
    playIn(English);
    arrive(WithPopups);
    play(5);
    // Tapping this early must not bring up the skip button; the invitation to tap comes only at
    // 12.5 seconds.
    tap("240,135");
    EXPECT_FALSE(shows("skipLayout"));
    play(7.5f);
    EXPECT_TRUE(sees("Tap to begin"));
    tap("scene1Layout");
    play(24);
    EXPECT_TRUE(shows("tempScene2") && shows("skipLayout"));
    play(10);
    EXPECT_FALSE(shows("skipLayout"));

    fillInForm("Wilhelmina");
    play(0.5f);
    // The ten letters typed are cut to eight before they are sent, and the game keeps the same
    // short form.
    EXPECT_THAT(server().requests(), Contains("202:Wilhelmi"));
    EXPECT_EQ(g_player_name, "Wilhelmi");
    EXPECT_EQ(guide().currentTaskId, 10001);
}

TEST_F(FirstDays, ARefusedNameCanBeWrittenAgain) {
    arrive(WithPopups);
    play(12.5f);
    tap("scene1Layout");
    tap("skipLayout");
    fillInForm("我是管理员");
    EXPECT_TRUE(sees("名字不可用"));
    // The accepted name has to come last, because it finishes task 10000 and with it the form. An
    // empty name is refused, and so is one with a colon, the sign that separates the fields of a
    // message.
    for (const auto& [name, accepted] : {std::pair{"", false}, {"a:b", false}, {"[[name]]", true}}) {
        node<TextField>("_nameInput").setText(name);
        tap("submitLayout[2]");
        EXPECT_EQ(hasFinished("10000"), accepted) << name;
    }
    playThrough("10001");
}

TEST_F(FirstDays, TheStoryLeadsThroughTheTownAndOpensEveryFeature) {
    playAllOfIt();
    for (const char* task : {"1002", "1003", "1006", "1016", "1029", "1035", "4000", "4001", "4003", "10002"})
        EXPECT_TRUE(taskFinish(task)) << task;
    for (const char* deed : {"Cleaned", "Renovated", "SignedIn"})
        EXPECT_EQ(server().player().count("deeds", deed), 1) << deed;
    // The second field may hold anything; what counts is that 4019 stands with 64 and 74 behind
    // it.
    EXPECT_THAT(server().player().text("map0"), testing::ContainsRegex("4019-[^-]*-64-74"));
    EXPECT_TRUE(shows("missionBtn"));
}

// Nothing builds the hub anew in between: the player has just put the house back.
TEST_F(FirstDays, TheMayorsListOpensByItsButtonWhichStays) {
    beginAt("4001", 4);
    EXPECT_FALSE(shows("missionBtn"));
    playThrough("4002");
    ASSERT_TRUE(comesToRest());
    // The second round shows that the button survives the opening and closing of its window.
    for (int i = 0; i < 2; ++i) {
        press("missionBtn");
        play(2);
        EXPECT_TRUE(shows("DailyAndMainTaskLayout_UI/content"));
        closeFront();
        play(1);
    }
}

TEST_F(FirstDays, ItGoesOnAfterAnInterruptionAtEveryStep) {
    // Every step is met twice this way, once before the restart and once after it, and the second
    // time the story has to get past it.
    playAllOfIt([this] { startAgain(); });
}

TEST_F(FirstDays, TapsBesideTheFingerLeadNowhere) {
    playAllOfIt([this] {
        // Gives the ring a moment to appear; steps without one are left alone.
        play(0.1f);
        const Node* const ring = scene().child("fingerSpr");
        if (!ring) return;
        const Vec2 hole = ring->position();
        const Step step{guide().currentTaskId, guide().stepIndex};
        const size_t windows = scene().children().size();
        // A grid of ten columns and six rows, from 15,15 to 465,255. Points within 25 of the
        // finger on both axes are left out, as they would do what the step asks for.
        for (float x = 15; x < 480; x += 50) {
            for (float y = 15; y < 270; y += 48) {
                if (std::abs(x - hole.x) > 25 || std::abs(y - hole.y) > 25) tap(point({x, y}));
            }
        }
        EXPECT_EQ(Step(guide().currentTaskId, guide().stepIndex), step);
        // A window may close meanwhile, but none may be added by a stray tap.
        EXPECT_LE(scene().children().size(), windows);
    });
}

TEST_F(FirstDays, EveryDialogueThatCanBeSkippedCountsAsSeen) {
    int skipped = 0;
    playAllOfIt([&] {
        // Only the dialogues numbered from 10000 on are skipped here; for the other tasks the
        // story is simply followed.
        if (guide().currentTaskId < 10000) return;
        tap("skipbtn");
        tap("PopYesBtn");
        ++skipped;
    });
    // Without this count the test would also pass if no dialogue had been skipped at all.
    EXPECT_EQ(skipped, 3);
}

TEST_F(FirstDays, ALevelThatNeverStartsFreesThePlayerAndTheStoryGoesOnLater) {
    beginAt("1000", 0);
    for (int refusals = 0; refusals < 2; ++refusals) {
        // Has to be given before the level is asked for, since it applies to the next 301, the
        // request that starts a level.
        server().command("next 301 refused no");
        for (int i = 0; i < 200 && !shows("energyLackWindow"); ++i) follow();
        play(0.7f);
        EXPECT_FALSE(hasFinished("1000"));
        press("energyLackWindow/closeBtn");
        press("choosePartLayout/closeBtn");
        play(1);
        EXPECT_TRUE(isFree());
        startAgain();
    }
    playThrough("10003");
}

TEST_F(FirstDays, ALessonIsDroppedWhenItsLevelWasWonMeanwhile) {
    beginAt("1000", 1);
    play(0.5f);
    // The win was there before the lesson began, so the task must finish by itself and level 1
    // must not be started.
    EXPECT_TRUE(hasFinished("1000"));
    playThrough("10003");
    EXPECT_THAT(server().requests(), testing::Not(Contains("301:1:1")));
}

TEST_F(FirstDays, WhoHasSweptIsNotAskedToSweepAgain) {
    const auto hasSwept = [this] { return server().player().count("deeds", "Cleaned") > 0; };
    for (const bool isAsked : {true, false}) {
        SCOPED_TRACE(isAsked ? "for the mayor" : "before he asked");
        // beginAt only adds finished tasks, so without clearing them the second pass would inherit
        // those of the first.
        server().player().forget("finishedTasks");
        server().player().forget("deeds");
        if (!isAsked) server().player().add("deeds", "Cleaned", 1);
        beginAt(isAsked ? "1030" : "1000", 1);
        // When the deed was entered beforehand, this loop ends at once. Otherwise it stops right
        // after the sweeping, and the restart comes before the story has moved on.
        for (int i = 0; i < 200 && !hasSwept(); ++i) follow();
        if (isAsked) startAgain();
        playThrough("10003", [] { EXPECT_NE(guide().currentTaskId, 1030); });
    }
}

TEST_F(FirstDays, ALostLessonCanBeTriedAgainAtOnce) {
    beginAt("1000", 0);
    loseTheLesson();
    tap("againBtn");
    play(8);
    // The second try is the player's own: the guide keeps silent, though the task is still open.
    EXPECT_FALSE(guide().isGuideRuning() || hasFinished("1000"));
    playThrough("10003");
    // One start for the lost try and one for the repeat; the story must not start the level a
    // third time.
    EXPECT_EQ(std::ranges::count(server().requests(), "301:1:1"), 2);
}

// The first stays with its guide, who leads back to it until it is won.
TEST_F(FirstDays, TheSecondLevelCanBePausedOnceItsGuestsCome) {
    for (const auto& [task, won, paused] : {std::tuple{"1000", 0, 0}, {"1002", 1, 1}}) {
        beginAt(task, won);
        followIntoTheLevel();
        play(2);
        tap("pauseBtn");
        // In the first level the tap brings the request to look after the guests instead of a
        // pause; in the second it pauses and the message stays away.
        EXPECT_EQ(g_game_pause, paused);
        EXPECT_EQ(sees("请先招待好客人"), !paused);
    }
}

TEST_F(FirstDays, AfterALostLessonTheTownIsFreeAndTheStoryWaitsForTheWin) {
    beginAt("1002", 1);
    loseTheLesson();
    tap("SettlementLayout/closeBtn");
    EXPECT_TRUE(comesToRest());
    // The lesson itself counts as done although the level was lost; what follows it waits until
    // level 2 is won.
    EXPECT_TRUE(hasFinished("1002") && !hasFinished("1006"));
    winAndReturn(2);
    playThrough("1006");
}

TEST_F(FirstDays, TheStoryGoesOnAlsoForWhoBeganItInAnotherOrder) {
    devserver::Player& player = server().player();
    // Set by hand, because beginAt would also finish whatever the chain puts before 1000.
    player.set("finishedTasks", "10000,10001");
    player.set("storyTasks", "1000");
    win(1);
    arrive(WithPopups);
    for (const char* task : {"1000", "1029", "1030", "10003"}) playThrough(task);
}

// With three stars everywhere, and each shop opened as soon as it can be.
TEST_F(FirstDays, TheStoryOrTheTaskListAlwaysLeadsToTheNextLevel) {
    beginAt("10001", 0);
    playThrough("1007");
    devserver::Player& player = server().player();
    for (int level = 3; level <= 10; ++level) {
        SCOPED_TRACE(level);
        ASSERT_TRUE(comesToRest());
        if (shows("missionBtn")) {
            press("missionBtn"), play(2);
            const bool hasReward = !player.ids("unclaimedTasks").empty();
            // An unclaimed reward takes the first press and a tap to put its window away; only
            // then does the button lead to the level.
            if (hasReward) press("goBtn"), play(2), tap("240,20"), play(2);
            press("goBtn"), play(2);
        } else {
            hub().openSpecificDrinkShop(GameShopDataMgr::getInstance()->getCurShop()), play(2);  // by the arrow
        }
        press("beginBtn"), play(1);
        EXPECT_THAT(server().requests(), Contains("301:1:" + std::to_string(level)));
        // Three stars for each level so far, so 15 after the fifth. The shop is added in the first
        // round in which they suffice, and by then the story must have finished 4003.
        player.set("stars", 3 * level);
        if (3 * level >= devserver::findRow("allShopLan", "14")->number("starReq")) {
            EXPECT_TRUE(taskFinish("4003")) << "from now on the arrow leads away from the story";
            player.include("shops", "14");
        }
        winAndReturn(level);
    }
    playThrough("1035");
}

TEST_F(FirstDays, LevelsThatThePlayerWinsAloneLeadBackToTheStory) {
    beginAt("1003", 2);
    server().player().include("storyTasks", "1004");  // the waffle lesson, which waits in the third level
    // beginAt has already arrived without the added task, so the game has to load the player once
    // more.
    startAgain();
    for (const char* task : {"4002", "4003", "1016"}) {
        // Nothing leads the player to these levels: the test opens the shop and begins itself, and
        // the story has to take over from there.
        hub().openSpecificDrinkShop(1);
        play(2);
        tap("beginBtn");
        playThrough(task);
        ASSERT_TRUE(comesToRest()) << "after " << task;
    }
    EXPECT_THAT(server().requests(), Contains("662:1004"));
}

}  // namespace
