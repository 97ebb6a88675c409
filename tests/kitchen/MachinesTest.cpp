/*
 * Runs the kinds of machine through their turns: fed or started by taps, working for a time, then
 * handing the product to a cup or a guest, or spoiling. A state table shared by the tests says
 * which event leads where, and the tests step time to just before and just after a change to pin
 * down when it happens. Without upgrade data work takes 5 s and spoiling another 20. As tap()
 * itself lets 0.25 s pass, that share is part of the sums.
 */
#include "data/level/LevelPrices.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "kitchen/KitchenTest.h"

namespace {

// Every kind of machine, numbered 5, with what goes into it and a cup that waits for its product.
class MachinesTest : public KitchenTest {
  protected:
    // Here stand the ways in which the kinds differ. The AutoMachine's must come before the common
    // ones added below, which also lead from start and workingFinish to empty: the first fitting
    // row counts, and so it goes back to working.
    MachinesTest() {
        std::vector<std::string> ways{
            "SimpleMachine empty addMaterial working",
            "SelfProduceMachine empty startWork working",
            "SemiAutoMachine empty workStart working",
            "WaitWorkMachine empty addMaterial waiting",
            "WaitWorkMachine waiting addMaterial2 working",
            "MultiInputMachine start init empty",
            "MultiInputMachine empty addMaterial working1",
            "MultiInputMachine empty addMaterial2 working2",
            "AutoMachine start init working",
            "AutoMachine workingFinish takeProduct working",
            "CommonFood start init empty",
            "CommonFood empty getProduct full",
            "CommonFood empty getProduct2 full2",
            "CommonFood full takeProduct empty",
        };
        for (const std::string type :
             {"SimpleMachine", "SelfProduceMachine", "SemiAutoMachine", "WaitWorkMachine", "AutoMachine"}) {
            // The last way, out of working, lets an event cut a turn short; a tap during work must
            // not take it.
            for (const char* const way :
                 {" start init empty", " working workFinish workingFinish", " workingFinish takeProduct empty",
                  " workingFinish outTime boiled", " boiled drop empty", " working takeProduct empty"})
                ways.push_back(type + way);
        }
        // The number stays with the turn: material 4 leads to working2, then workingFinish2, and
        // the cup gets getProduct2 and becomes full2.
        for (const std::string number : {"1", "2"}) {
            ways.push_back("MultiInputMachine working" + number + " workFinish workingFinish" + number);
            ways.push_back("MultiInputMachine workingFinish" + number + " takeProduct empty");
        }
        setWays(ways);
        // An empty machine accepts 3 or 4, a waiting one just 4.
        setDetails({"5 empty 3,4 0", "5 waiting 4 0", "5 working _ 0", "5 working1 _ 0", "5 working2 _ 0",
                    "5 workingFinish _ 501", "5 workingFinish1 _ 501", "5 workingFinish2 _ 501", "5 boiled _ 0",
                    "501 empty 501 0", "501 full _ 501", "501 full2 _ 501"});
        drawFigure("5", {"1-empty", "1-waiting", "1-working", "1-working2", "1-workingFinish", "1-workingFinish2",
                         "1-boiled", "2-working"});
        drawPictures({"item501"});
    }

    // Material 4 has index 2, and its tap sends addMaterial2 where material 3 sends addMaterial.
    // Its node is called material4-0 all the same.
    static std::vector<Thing> kitchenWith(const std::string& type, int boiled = 0) {
        return {{type, "5", 0, {.boiled = boiled}}, {"CommonFood", "501"}, {"Material", "3"}, {"Material", "4", 2}};
    }
    Skeleton& figure() { return *counter->child<Skeleton>("machine5-0"); }
};

}  // namespace

TEST_F(MachinesTest, EveryKindTurnsWhatGoesInIntoWhatTheCupTakes) {
    struct Case {
        const char* type;
        std::vector<std::string> starts;  // the taps after which it works
        const char* working;
        const char* finished;  // null: hands its product on by itself
        const char* cup;
        const char* afterwards;
    };
    // The SemiAutoMachine has no finished state to look at: by the end of the 5 s its product is
    // already in the cup and it is empty again.
    for (const auto& [type, starts, working, finished, cup, afterwards] : std::vector<Case>{
             {"SimpleMachine", {"material3-0"}, "working", "workingFinish", "full", "empty"},
             {"WaitWorkMachine", {"material3-0", "material4-0"}, "working", "workingFinish", "full", "empty"},
             {"SelfProduceMachine", {"machine5-0"}, "working", "workingFinish", "full", "empty"},
             {"AutoMachine", {}, "working", "workingFinish", "full", "working"},
             {"SemiAutoMachine", {"machine5-0"}, "working", nullptr, "full", "empty"},
             {"MultiInputMachine", {"material4-0"}, "working2", "workingFinish2", "full2", "empty"},
         }) {
        SCOPED_TRACE(type);
        start(kitchenWith(type));
        for (const std::string& name : starts) tap(name);
        EXPECT_EQ(state("machine5-0"), working);
        EXPECT_TRUE(shows("timerInner5-0"));
        tap("machine5-0");  // too early
        EXPECT_EQ(state("machine5-0"), working);

        play(5);
        // The timer has to be gone for the kinds that wait with their product; the others aren't
        // checked.
        EXPECT_FALSE(shows("timerInner5-0") && finished);
        if (finished) {
            EXPECT_EQ(state("machine5-0"), finished);
            tap("machine5-0");
        }
        EXPECT_EQ(state("machine5-0"), afterwards);
        EXPECT_EQ(state("food501-0"), cup);
        EXPECT_TRUE(shows("food501-0"));
        counter->removeFromParent();
    }
}

TEST_F(MachinesTest, WorkLastsAsLongAsTheMachinesLevelSays) {
    const auto upgrades = [](const std::string& id, int type, const std::string& times) {
        g_allMachineDishUpgradeInfo.push_back(std::make_shared<MachineDishUpgradeInfo>(
            MachineDishUpgradeInfo{.type = type, .ID = id, .upgradeInfo = times}));
    };
    // Stands first so that a lookup by id alone would take the wrong row; the times are in the row
    // of type 1.
    upgrades("machine5", 2, "1,1,1");  // how many of them there can be
    upgrades("machine5", 1, "8,4,x");
    // Levels count from 1, so "8,4,x" gives 8 and 4. An unreadable entry, a level outside the list
    // and a machine without a row fall back to 5 s.
    for (const auto& [id, level, seconds] : std::vector<std::tuple<const char*, int, float>>{
             {"5", 1, 8}, {"5", 2, 4}, {"5", 3, 5}, {"5", 0, 5}, {"5", 4, 5}, {"6", 1, 5}}) {
        EXPECT_EQ(GameMgr::getMachineWorkingTime(id, level), seconds) << id << " on level " << level;
    }

    machines = "5-1-2";
    start(kitchenWith("SimpleMachine"));
    tap("material3-0");
    EXPECT_EQ(figure().animation(1), "2-working");
    EXPECT_EQ(figure().timeScale(), 0.5f);  // an animation of 2 s for 4 s of work
    // With the 0.25 s of the tap this makes 3.85 s, just short of 4; the next 0.3 s pass the mark.
    play(3.6f);
    EXPECT_EQ(state("machine5-0"), "working");
    play(0.3f);
    EXPECT_EQ(state("machine5-0"), "workingFinish");
    EXPECT_EQ(figure().timeScale(), 1);
}

// An event that cuts a turn short must not leave its timer to the next one.
TEST_F(MachinesTest, ANewTurnTakesItsFullTime) {
    start(kitchenWith("SimpleMachine"));
    tap("material3-0");
    play(3);
    // The turn is cut after 3.25 s, with 1.75 s to go. If that timer lived on, the next turn would
    // be finished at the first check, 4.25 s after its start; it has to last until 5.
    kitchen().getGameObjectByNodeName("machine5-0")->onEvent("takeProduct");
    tap("material3-0");
    play(4);
    EXPECT_EQ(state("machine5-0"), "working");
    play(1);
    EXPECT_EQ(state("machine5-0"), "workingFinish");
}

TEST_F(MachinesTest, WhatNobodyTakesSpoilsAndIsThrownAwayByQuickTaps) {
    start(kitchenWith("SimpleMachine", 1));
    tap("material3-0");
    // The work ends 5 s after the tap and spoiling starts there, so the 20 s that follow reach
    // past its end.
    play(5);
    EXPECT_TRUE(shows("boilTimerInner5-0"));
    play(20);
    EXPECT_EQ(state("machine5-0"), "boiled");
    EXPECT_FALSE(shows("boilTimerInner5-0"));
    EXPECT_EQ(spoiled, 1);
    tap("machine5-0");
    tap("machine5-0");  // too slow
    EXPECT_EQ(state("machine5-0"), "boiled");
    // Keeps the slow taps above out of the count, so the two that follow, 0.15 s apart, do the
    // throwing away.
    play(0.25f);
    quickTap("machine5-0");
    play(0.15f);
    quickTap("machine5-0");
    EXPECT_EQ(state("machine5-0"), "empty");
    EXPECT_EQ(thrownAway, 1);
}

TEST_F(MachinesTest, WithoutACupTheGuestIsServedFromTheMachine) {
    start({{"SimpleMachine", "5"}, {"Material", "3"}});
    const auto guest = arrive(7, 10, 501);
    // The product stays on the machine until somebody can take it; a tap with no taker changes
    // nothing.
    guest->waiting = false;  // their bubble isn't up yet
    tap("material3-0");
    play(5);
    tap("machine5-0");
    EXPECT_EQ(state("machine5-0"), "workingFinish");
    guest->waiting = true;
    tap("machine5-0");
    EXPECT_EQ(served, "7:501 ");
    ASSERT_TRUE(flying);
    EXPECT_EQ(flying->frame()->name, "item501.png");
    EXPECT_EQ(state("machine5-0"), "empty");

    // The callback then gets a null picture, which the fixture notes as "unseen".
    frames::removeAll();  // no picture of it: it is served all the same
    tap("material3-0");
    play(5);
    arrive(8, 10, 501);
    tap("machine5-0");
    EXPECT_EQ(served, "7:501 8:501 unseen ");
}

TEST_F(MachinesTest, PropsFinishAtOnceAndKeepWhatIsReady) {
    start(kitchenWith("SimpleMachine", 1));
    kitchen().setInstantComplete(true);
    // quickTap lets no time pass, so the missing timer is checked before the work ends.
    quickTap("material3-0");
    EXPECT_FALSE(shows("timerInner5-0"));
    play(0.03f);
    EXPECT_EQ(state("machine5-0"), "workingFinish");

    play(10);
    // The prop stops spoiling that has already begun, 10 of its 20 s in, and its base stays
    // visible. It also holds for the next product, made after it was switched on.
    kitchen().setUnboiled(true);  // half spoiled
    play(30);
    EXPECT_EQ(state("machine5-0"), "workingFinish");
    EXPECT_TRUE(shows("boilTimerBase5-0"));
    tap("machine5-0");
    tap("material3-0");
    play(30);
    EXPECT_EQ(state("machine5-0"), "workingFinish");
    EXPECT_EQ(spoiled, 0);
}

TEST_F(MachinesTest, APauseHoldsWorkAndSpoiling) {
    start(kitchenWith("SimpleMachine", 1));
    tap("material3-0");
    // 4.25 s of work are done when the pause begins, so 1 s more finishes it. That leaves 0.25 s
    // of spoiling before the second pause; 19 s later it stands at 19.25, and the last 1.5 s take
    // it past 20.
    play(4);
    g_game_playing = false;
    play(60);
    EXPECT_EQ(state("machine5-0"), "working");
    g_game_playing = true;
    play(1);
    EXPECT_EQ(state("machine5-0"), "workingFinish");
    g_game_playing = false;
    play(60);
    g_game_playing = true;
    play(19);
    EXPECT_EQ(state("machine5-0"), "workingFinish");
    play(1.5f);
    EXPECT_EQ(state("machine5-0"), "boiled");
}

TEST_F(MachinesTest, ADishMachinePassesItsProductToTheFirstWhoWaits) {
    setWays({"SimpleDishMachine start init empty", "SimpleDishMachine empty getProduct full",
             "SimpleDishMachine full takeProduct empty", "CommonFood start init empty",
             "CommonFood empty getProduct full"});
    setDetails({"5 empty 9 0", "5 full _ 501", "501 empty 501 0", "501 full _ 501"});
    // The first number is the machine's level and the last how many products lie on it: 0 at
    // first, 2 once filled, as productNum says.
    drawFigure("5", {"3-1-0", "3-1-2"});
    machines = "5-1-3";
    open({{"SimpleDishMachine", "5", 0, {.productNum = 2}}, {"CommonFood", "501"}, {"CommonFood", "501", 1}});
    EXPECT_EQ(figure().animation(1), "3-1-0");
    kitchen().gameStart();
    tap("machine5-0");  // nothing on it
    // Finds the machine by what it accepts while empty; at(0) throws if nobody needs 9.
    kitchen().getAllNeedProductObject("9").at(0)->onEvent("getProduct");
    EXPECT_EQ(figure().animation(1), "3-1-2");
    tap("machine5-0");
    // One tap fills the first cup and empties the machine, although it held two; the second cup
    // gets nothing.
    EXPECT_EQ(state("food501-0") + state("food501-1") + state("machine5-0"), "fullemptyempty");
}

TEST_F(MachinesTest, GingerbreadIsServedWithThePiecesThatWerePutOn) {
    // Both pieces send addMaterial, so the state counts them: one gives working1, two give
    // working2, the state with a product. From there the gingerbread gets getProduct2, its one way
    // out of empty.
    setWays({"GingerbreadCombinationMachine start init empty",
             "GingerbreadCombinationMachine empty addMaterial working1",
             "GingerbreadCombinationMachine working1 addMaterial working2",
             "GingerbreadCombinationMachine working2 takeProduct empty", "Gingerbread start init empty",
             "Gingerbread empty getProduct2 full", "Gingerbread full takeProduct empty"});
    setDetails({"5 empty 411,413 0", "5 working1 411,413 0", "5 working2 _ 207", "207 empty 207 0", "207 full _ 207"});
    start({{"GingerbreadCombinationMachine", "5"}, {"Gingerbread", "207"}, {"Material", "411"}, {"Material", "413"}});
    // Lists the visible children in the node's own order, which is why 413 comes before 411
    // although it is put on later.
    const auto pieces = [](const Node* gingerbread) {
        std::string names;
        for (const auto& piece : gingerbread->children()) names += piece->isVisible() ? piece->name() + " " : "";
        return names;
    };
    tap("material411-0");
    EXPECT_EQ(pieces(counter->child("machine5-0")), "411 ");
    tap("machine5-0");  // not done yet
    tap("material413-0");
    tap("machine5-0");
    EXPECT_FALSE(shows("machine5-0"));
    EXPECT_EQ(pieces(counter->child("food207-0")), "413 411 ");

    arrive(1, 10, 207);
    tap("food207-0");
    ASSERT_TRUE(flying);
    // The flying picture carries the pieces along, while the plate they came from is cleared for
    // the next one.
    EXPECT_EQ(pieces(flying), "413 411 ");
    EXPECT_EQ(pieces(counter->child("food207-0")), "");
}
