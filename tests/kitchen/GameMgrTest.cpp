/*
 * Plays a small kitchen through taps, direct events and stepped time, and checks the states,
 * pictures and servings that come out. The state table from the fixture's constructor decides
 * which event leads where, and start() builds the objects on top of it, so replacement tables are
 * written first. Where a test calls open() alone, the objects stay in their first state until
 * something wakes them by name. The kitchen is one shared instance, so a scene or counter left
 * over from an earlier round can still reach it.
 */
#include <ranges>

#include "engine/sound/Audio.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Screens.h"
#include "kitchen/KitchenTest.h"

namespace {

// A pot (5) makes 501 out of 3, for cups that can hold one or two of it.
class GameMgrTest : public KitchenTest {
  protected:
    // In the second table the third column is what a state accepts and the last what it offers. A
    // full cup still accepts 501, so a second getProduct turns it into "more", which offers 502.
    GameMgrTest() {
        setWays({"SimpleMachine start init empty", "SimpleMachine empty addMaterial working",
                 "SimpleMachine working workFinish workingFinish", "SimpleMachine workingFinish takeProduct empty",
                 "SimpleMachine workingFinish outTime boiled", "SimpleMachine boiled drop empty",
                 "CommonFood start init empty", "CommonFood empty getProduct full", "CommonFood full getProduct more",
                 "CommonFood full takeProduct empty", "CommonFood more takeProduct empty"});
        setDetails({"5 empty 3 0", "5 working _ 0", "5 workingFinish _ 501", "5 boiled _ 0", "501 empty 501 0",
                    "501 full 501 501", "501 more _ 502"});
        drawFigure("5", {"1-empty", "1-working", "1-workingFinish", "1-boiled"});
    }
    std::string picture(const std::string& node) { return counter->child<Sprite>(node)->frame()->name; }
    // The event goes straight to the cup, so no pot has to work for it.
    void fillCup(const std::string& name = "food501-0") {
        kitchen().getGameObjectByNodeName(name)->onEvent("getProduct");
        play(0.25f);
    }
};

}  // namespace

// --- Building ----------------------------------------------------------------------------------------------------

TEST_F(GameMgrTest, TheCounterHoldsWhatThePlayerOwnsAndTheLevelUses) {
    // "5-2-3-9" starts with the id, how many the player has and the level. Indexes run from 0, so
    // a count of 2 keeps machine5-0 and machine5-1.
    machines = "5-2-3-9,6-x,,7-1-1,15-1-1";  // what follows the level doesn't count
    materials = "3-2-new,4-1";
    // The 2 in "501-2" leaves out food501-2 but not dish501-2; for the dish it picks the picture.
    dishes = "501-2,502-2";
    g_game_machineList = "5,6,17";
    g_game_materialList = "3";
    drawPictures({"dish501", "dish502-2"});
    open({{"SimpleMachine", "5"},
          {"SimpleMachine", "5", 1},
          {"SimpleMachine", "5", 2},  // the player has two
          {"SimpleMachine", "6"},     // not readable how many
          {"SimpleMachine", "7"},     // not in this level
          {"Toaster", "5"},
          {"dish", "501"},
          {"dish", "501", 2},
          {"dish", "502", 0, {.machine = "7"}},
          {"dish", "502", 1},
          {"dish", "503"},
          {"CommonFood", "501", 1},
          {"CommonFood", "501", 2},
          {"Material", "3", 1},
          {"Material", "4"},
          {"Decoration", "lamp"}});
    std::string names;
    for (const auto& node : counter->children()) {
        // The things are opened at z 5, so the bound keeps them and skips what lies far above.
        if (!node->name().empty() && node->z() < 1000) names += node->name() + " ";
    }
    EXPECT_EQ(names,
              "machine5-0 machine5-1 dish501-0 dish501-2 dish502-0 dish502-1 food501-1 material3-0 decoration-lamp ");
    // With no dish501-2 drawn, the plain picture is used.
    EXPECT_EQ(picture("dish501-0"), "dish501.png");
    EXPECT_EQ(picture("dish502-1"), "dish502-2.png");
    EXPECT_NE(picture("dish502-0"), "dish502-2.png");                        // its machine isn't in this level
    EXPECT_FLOAT_EQ(counter->child("dish501-0")->boundingBox().height, 27);  // a tenth of the screen
}

TEST_F(GameMgrTest, LooksFollowTheLevelOfWhatTheyAreBoundTo) {
    // The machine is on level 3, the material on level 2. What is bound to the material follows it
    // even beside a machine binding, hence "2-empty" and item501-2; the second cup, bound to the
    // machine alone, shows item501-3.
    machines = "5-1-3";
    materials = "3-2";
    drawFigure("5", {"2-empty", "2-working"});
    drawPictures({"item501-2", "item501-3", "semiItem9-2-working"});
    start({{"Attachment", "9", 0, {.machine = "5"}},  // before its machine: left out
           {"Material", "3"},
           {"SimpleMachine", "5", 0, {.material = "3", .isFlipX = 1}},
           {"Attachment", "9", 0, {.machine = "5", .material = "3"}},
           {"CommonFood", "501", 0, {.machine = "5", .material = "3", .lvlUp = 1}},
           {"CommonFood", "501", 1, {.machine = "5", .lvlUp = 1}}});
    const Skeleton& machine = *counter->child<Skeleton>("machine5-0");
    EXPECT_EQ(machine.animation(1), "2-empty");
    const Sprite* steam = nullptr;
    for (const auto& node : counter->children()) {
        const auto* const sprite = dynamic_cast<const Sprite*>(node.get());
        if (sprite && sprite->frame()->name == "semiItem9-2-working.png") steam = sprite;
    }
    ASSERT_TRUE(steam);
    EXPECT_FALSE(steam->isVisible());
    tap("material3-0");
    EXPECT_TRUE(steam->isVisible());
    fillCup("food501-0");
    fillCup("food501-1");
    EXPECT_EQ(picture("food501-0") + picture("food501-1"), "item501-2.pngitem501-3.png");

    tap("machine5-0");  // the pulse keeps it mirrored
    // A tenth of the 270-point screen is 27 points and the figure is 100 high, so the scale is
    // 0.27; the flip makes x negative.
    EXPECT_FLOAT_EQ(machine.scaleX(), -0.27f);
    EXPECT_FLOAT_EQ(machine.scaleY(), 0.27f);
}

TEST_F(GameMgrTest, BrokenFilesLeaveAKitchenThatCanBeTapped) {
    setWays({});
    write("machine5.json", "[");
    start({{"SimpleMachine", "5"}, {"CommonFood", "501"}, {"Material", "3"}});
    tap("material3-0");
    tap("food501-0");
    kitchen().setUnboiled(true);
    EXPECT_EQ(served, "");
    write("gameData14.json", "{\"data\": 5}");
    // Otherwise the managers could go on with the table they read for the first kitchen.
    forgetDataMgrs();
    // Called directly, since open() would write a good table over the broken one. Nothing is
    // compared afterwards: surviving a second of play is the check.
    kitchen().initScene(*counter, 14, "-,5--", "", ",");
    kitchen().gameStart();
    play(1);
}

// --- Playing -----------------------------------------------------------------------------------------------------

TEST_F(GameMgrTest, AMaterialGoesToAsManyAsItServes) {
    start({{"SimpleMachine", "5"}, {"SimpleMachine", "5", 1}, {"Material", "3"}});
    tap("material3-0");
    EXPECT_EQ(state("machine5-0") + state("machine5-1"), "workingempty");
    tap("material3-0");
    EXPECT_EQ(state("machine5-1"), "working");
    EXPECT_FALSE(scene().child("mainUILayout"));
    tap("material3-0");
    EXPECT_TRUE(scene().child("mainUILayout"));  // a tip: nobody can take it now
    start({{"SimpleMachine", "5"}, {"SimpleMachine", "5", 1}, {"Material", "3", 0, {.productNum = 2}}});
    tap("material3-0");
    EXPECT_EQ(state("machine5-0") + state("machine5-1"), "workingworking");
}

TEST_F(GameMgrTest, TheGuestWithTheLeastPatienceIsServedFirst) {
    start({{"CommonFood", "501"}});
    arrive(1, 12, 501);
    arrive(2, 7, 501);
    arrive(3, 7, 501);
    arrive(4, 0, 501);                   // about to leave
    arrive(5, 3, 501)->waiting = false;  // still walking in
    arrive(6, 3, 502);
    // Patience 7 comes before 12, and of the two sevens the earlier arrival goes first. Guest 4
    // has no patience left, guest 5 isn't waiting, and guest 6 wants 502, which a cup filled once
    // doesn't offer. So three are served and the fourth cup stays full.
    for (int i = 0; i < 4; ++i) {
        fillCup();
        tap("food501-0");
    }
    EXPECT_EQ(served, "2:501 3:501 1:501 ");
    EXPECT_EQ(state("food501-0"), "full");  // nobody is left who wants it
    // From here a cup serves without a tap: the second filling takes it from full to more, and
    // guest 6 gets the 502.
    kitchen().autoSubmitOn = true;
    fillCup();
    EXPECT_EQ(served, "2:501 3:501 1:501 6:502 ");
}

// Taps on one thing add up while the gap is short; the limit lies between 0.15 and 0.25 s. A
// slower tap starts the count anew, so gaps of 0.25 and then 0.15 still end in two quick taps. A
// tap on something else breaks the count. A needed number of 0 acts like 2: a single tap isn't
// enough.
TEST_F(GameMgrTest, OnlyQuickTapsOnTheSameThingThrowItAway) {
    struct Case {
        float tapsToDrop;
        std::vector<std::pair<const char*, float>> taps;  // what, and the time before it
        int thrownAway;
    };
    const char *const cup = "food501-0", *const other = "food501-1";
    for (const auto& [tapsToDrop, taps, expected] : std::vector<Case>{
             {2, {{cup, 0}, {cup, 0.15f}}, 1},
             {2, {{cup, 0}, {cup, 0.25f}}, 0},
             {2, {{cup, 0}, {cup, 0.25f}, {cup, 0.15f}}, 1},
             {2, {{cup, 0}, {other, 0.1f}, {cup, 0.1f}}, 0},
             {3, {{cup, 0}, {cup, 0.15f}}, 0},
             {3, {{cup, 0}, {cup, 0.15f}, {cup, 0.15f}}, 1},
             {0, {{cup, 0}}, 0},
             {0, {{cup, 0}, {cup, 0.1f}}, 1},
         }) {
        start({{"CommonFood", "501"}, {"CommonFood", "501", 1}});
        fillCup(cup);
        fillCup(other);
        g_clickTimesToDrop = tapsToDrop;
        thrownAway = 0;
        for (const auto& [name, before] : taps) {
            play(before);
            quickTap(name);
        }
        EXPECT_EQ(thrownAway, expected) << taps.size() << " taps, " << tapsToDrop << " needed";
        EXPECT_EQ(state(cup), expected ? "empty" : "full");
        if (expected) {  // nothing is left to throw away
            for (int i = 0; i < 4; ++i) quickTap(cup);
            EXPECT_EQ(thrownAway, expected);
        }
        // This layout passes its touches to the shared kitchen, so it mustn't stay in the scene
        // beside the next round's.
        counter->removeFromParent();
    }
}

TEST_F(GameMgrTest, AKitchenEndsWithItsScene) {
    start({{"SimpleMachine", "5", 0, {.boiled = 1}}, {"CommonFood", "501"}, {"Material", "3"}});
    tap("material3-0");
    // Held weakly to see whether the kitchen lets go of it; the scene and the button are held
    // strongly so that the late tap below still has something to hit.
    const std::weak_ptr<GameObject> machine = kitchen().getGameObjectByNodeName("machine5-0");
    const std::shared_ptr<Scene> old = scene().shared<Scene>();
    const std::shared_ptr<Button> material = counter->child<Button>("material3-0")->shared<Button>();

    // The next level is built while the old one is still on the screen.
    const auto next = Scene::create();
    Node& nextCounter = *next->addChild(Node::create());
    kitchen().initScene(nextCounter, 14, machines, materials, dishes);
    // Building the next kitchen drops the old objects at once, although their scene is still
    // running.
    EXPECT_TRUE(machine.expired());
    director::replaceScene(next);
    // Work and spoiling take 25 s together, so 30 would reveal a timer left over from the old
    // machine. The new one stays in start because gameStart() isn't called.
    play(30);
    EXPECT_EQ(state("machine5-0"), "start");
    EXPECT_EQ(spoiled, 0);
    material->click();  // a late tap in the old scene
    EXPECT_EQ(state("machine5-0"), "start");

    director::replaceScene(Scene::create());
    // These steps let the director carry out the change. The kitchen must then let go of the
    // callbacks and the guest list, which point into this test.
    play(0.1f);
    EXPECT_EQ(state("machine5-0"), "none");
    EXPECT_FALSE(kitchen().boiledCallback || kitchen().customerList);
}

// --- For other code ----------------------------------------------------------------------------------------------

TEST_F(GameMgrTest, AnObjectTellsWhatItOffersNextAndFallsSilent) {
    setDetails({"501 empty 501 _", "501 full _ 501", "501 more _ 502"});
    std::string silence;
    for (int frame = 0; frame < 50; ++frame) silence += std::string("\xff\xf3\x28\xc4", 4) + std::string(68, '\0');
    write("hum.mp3", silence);
    start({{"CommonFood", "501"}});
    GameObject& cup = *kitchen().getGameObjectByNodeName("food501-0");
    // The empty row offers nothing, yet 501 is expected from the cup; a state without a row gives
    // an empty text.
    const std::pair<const char*, const char*> offers[] = {
        {"empty", "501"}, {"full", "501"}, {"more", "502"}, {"nowhere", ""}};
    for (const auto& [state, product] : offers) {
        cup.setState(state);
        EXPECT_EQ(cup.getExpectProduct(), product) << state;
    }

    const auto hums = [] {
        // The test doesn't know the sound's id, so it tries 1 to 99; iota leaves out its upper
        // end.
        const auto ids = std::views::iota(1, 100);
        return std::ranges::count_if(ids, audio::isPlaying);
    };
    cup.playEffect("hum", true);
    EXPECT_EQ(hums(), 1);
    cup.stopEffect();
    EXPECT_EQ(hums(), 0);
}

TEST_F(GameMgrTest, TablesAndNamesAreFoundByTheirIds) {
    // Of the two rows for 502 the first counts, and 503 has none, hence "100" below.
    writeTable("gameItemInfo14.json", "ID lookLvlUp", {"501 1", "502 0", "502 1"});
    start({});
    // A lookup returns the first row that fits, here the way from start to empty, and null if none
    // does.
    EXPECT_EQ(StateDataMgr::getInstance()->getDataByType("CommonFood")->nextState, "empty");
    EXPECT_FALSE(StateDataMgr::getInstance()->getDataByType("Toaster"));
    EXPECT_EQ(StateDetailDataMgr::getInstance()->getDataById("501")->state, "empty");
    EXPECT_FALSE(StateDetailDataMgr::getInstance()->getDataById("7"));
    std::string marked;
    for (const char* item : {"501", "502", "503"})
        marked += GameItemDataMgr::getInstance()->isLookLvlUp(item) ? '1' : '0';
    EXPECT_EQ(marked, "100");
    EXPECT_EQ(GameMgr::getMachineId("machine5-0"), "5-0");
}

TEST_F(GameMgrTest, TheSpareClockTicksUntilItIsStopped) {
    start({});
    log::debugOn = true;
    // Both ways of stopping must silence the clock. It ticks once within 0.15 s, so the half
    // second after the stop would leave time for more lines.
    for (void (GameMgr::*const stop)() : {&GameMgr::stopSchdule, &GameMgr::gameOver}) {
        kitchen().startSchdule();
        logged.clear();
        play(0.15f);
        EXPECT_EQ(logged, "定时器执行中\n");
        (kitchen().*stop)();
        play(0.5f);
        EXPECT_EQ(logged, "定时器执行中\n");
    }
    // The switch is global and would carry over into later tests.
    log::debugOn = false;
}

// --- Lessons -----------------------------------------------------------------------------------------------------

TEST_F(GameMgrTest, ALessonWorksObjectsByTheirNames) {
    open({{"SimpleMachine", "5", 0, {.boiled = 1}}, {"CommonFood", "501"}, {"Material", "3", 2}});
    std::string heard;
    const events::Id listener = events::listen(
        "FsmStateChange", [&](const EventData& data) { heard += data.text(1) + ":" + data.text(0) + " "; });
    // Without gameStart() the objects are still in start. A name that matches nothing is passed
    // over, and the others are still woken.
    kitchen().initGameObjects("machine5-0,nothing-0,food501-0");
    EXPECT_EQ(heard, "machine5-0:empty food501-0:empty ");
    kitchen().setGameObjectState("machine5-0", "workingFinish");
    // The cup is reported full before the machine is reported empty. The state set directly on the
    // line above isn't reported at all.
    kitchen().triggerClickEvent("machine5-0");
    EXPECT_EQ(heard, "machine5-0:empty food501-0:empty food501-0:full machine5-0:empty ");
    // The listener refers to the local text, so it has to go before that does.
    events::remove(listener);

    kitchen().setGameObjectState("machine5-0", "working");
    kitchen().getGameObjectByNodeName("machine5-0")->onEvent("workFinish");
    // In a started level 20 s would be enough to spoil it.
    play(30);
    EXPECT_EQ(state("machine5-0"), "workingFinish");  // nothing spoils before the level starts
}

TEST_F(GameMgrTest, LessonsFollowTheShopAndTheLanguage) {
    // Steps come out by index, not by row: 3, 1, 2 are read as abc. The row of lesson 8 stays out.
    writeTable("cookTutorial14Lan1.json", "ID index dialog", {"7 3 c", "7 1 a", "8 1 x", "7 2 b"});
    writeTable("cookTutorial14Lan2.json", "ID index dialog", {"7 1 A"});
    writeTable("cookTutorial20Lan2.json", "ID index dialog", {"7 1 Z"});
    const auto lesson = [] {
        std::string dialogs;
        for (const auto& step : CookTutorialDataMgr::getInstance()->getDataSetByID(7)) dialogs += step->dialog;
        return dialogs;
    };
    EXPECT_EQ(lesson(), "abc");
    // The managers aren't dropped between the readings, so a change of language or stage has to be
    // noticed by itself; both numbers choose the file.
    g_languageCode = 2;
    EXPECT_EQ(lesson(), "A");
    g_game_stage = 20;
    EXPECT_EQ(lesson(), "Z");
}
