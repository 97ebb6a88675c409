/*
 * These tests drive the classic kitchen through Counter, by materials, taps and time, and compare
 * what lies on the plates, what was heard and which movements were seen. The first group, built on
 * Drinks, runs whole drinks from short scripts of steps, for each type of machine. The others look
 * at single rules: which machine takes a material, how machines feed one another, how a plate
 * grows along its recipes, how a lesson goes on, and what remains when a level is over. Many go
 * through a table of cases, and a case calls lay first, so that it starts with fresh lists.
 */
#include "Counter.h"

#include "data/level/CookTutorial.h"
#include "frame/globals/LevelPlay.h"

namespace {

struct Drink {
    const char* type;
    const char* produced;
    int opens;          // the kind of machine that a tap on this one starts
    const char* steps;  // numbers are materials; "wait" until the machine is ready, "tap" it
    // What the first plate must hold in the end, the tray included.
    const char* plate;
};

// Carries out the steps of a drink, written as words, on one machine.
class Drinks : public Counter {
  protected:
    void make(MachineClass& machine, const std::string& steps) {
        std::istringstream words(steps);
        for (std::string word; words >> word;) {
            if (word == "tap") {
                tap(machine);
            } else if (word == "moment") {
                // Longer than one tick of 0.1 s and shorter than two, for what needs a tick but no
                // work.
                play(0.15f);
            } else if (word == "wait") {
                // The work takes 2 s. After 1.7 s about 17 of 20 ticks are done, so the ring must
                // show and stand above 70. After 2.2 s it must be gone.
                play(1.7f);
                EXPECT_TRUE(machine.workTimer->isVisible());
                EXPECT_GT(machine.workTimer->percent(), 70);
                play(0.5f);
                EXPECT_FALSE(machine.workTimer->isVisible());
            } else {
                // A number is added for the machine's own kind, so "7" at machine12 means material
                // 7 for kind 12.
                add(word, std::stoi(machine.machineID));
            }
        }
    }
};

TEST_F(Drinks, ComeFromEveryTypeOfMachine) {
    constexpr Drink drinks[] = {
        {"machine", "0", 0, "7 wait tap", "101,7"},
        {"machine2", "0", 0, "7 wait tap", "101,7"},
        {"autoMachine", "7", 0, "wait tap", "101,7"},
        {"autoMachine2", "7", 0, "wait tap", "101,7"},
        {"autoProducedMachine", "7", 0, "wait tap", "101,7"},
        {"autoProducedMachine2", "7", 12, "tap wait tap", "101,7"},
        {"openMachine", "7", 12, "tap wait tap", "101,7"},
        {"openAll", "7", 12, "tap wait", "101,7"},
        {"openAll2", "7", 12, "tap wait", "101,7"},
        {"openAllMtM", "7", 12, "tap wait tap", "101,7"},
        {"limitMachine", "7,8", 0, "7 8 wait tap", "101,7,8"},
        {"limitMachine1", "7,8", 0, "7 8 wait tap", "101,7,8"},
        {"stackMachine", "0", 0, "7 tap", "101,7"},
        {"multipleMachine", "21,22,23,24,25", 0, "21 wait 22 wait tap wait tap wait tap", "101,25"},
        {"mixMachine", "0", 0, "156 wait 31 moment tap", "101,156,31"},
    };
    for (const auto& [type, produced, opens, steps, plate] : drinks) {
        SCOPED_TRACE(type);
        const std::string name = type, all = steps;
        // One recipe for each drink of the table, and a second plate for the types that fill
        // several at once.
        lay(2, {"101,7", "101,7,8", "101,25", "101,156,31"});
        MachineClass& machine = place({.type = type,
                                       .ID = name == "mixMachine" ? "machine57" : "machine12",
                                       .produced = produced,
                                       .openMachine = opens,
                                       .dish = Tray,
                                       .openNextMachine = "0"});

        // Nobody takes it in time: it spoils, can be thrown away, and the machine is as good as new.
        make(machine, all.substr(0, all.rfind(" tap")));
        if (machine.hasItem) {
            // The item was ready 0.2 s before the end of the wait. It is thus 19.7 s old at the
            // first look and 20.2 s at the second, and the limit of 20 s lies between them.
            play(19.5f);
            EXPECT_TRUE(machine.spoilTimer->isVisible());
            EXPECT_FALSE(machine.isSpoiled);
            play(0.5f);
            EXPECT_TRUE(machine.isSpoiled);
            EXPECT_FALSE(machine.spoilTimer->isVisible());
            // Code 1 at the end of the name is the spoiled look.
            EXPECT_EQ(machine.skeleton->animation().back(), '1');
            // A spoiled item must not reach a plate by a tap.
            if (!isOneOf(name, "autoProducedMachine", "limitMachine", "mixMachine")) {
                tap(machine);
                EXPECT_EQ(onPlate(), "101");
            }
            // An emptied machine has to go through the whole script again and give a good drink.
            kitchen().emptyMachine(machine);
            EXPECT_FALSE(machine.isSpoiled);
            make(machine, steps);
        } else if (all.ends_with("tap")) {
            tap(machine);
        }
        EXPECT_EQ(onPlate(), plate);
    }
}

TEST_F(Drinks, AreSeenAndHeardBeingMade) {
    // The names in shown are level, item and code, in the order seen by the first machine. For the
    // stackMachine a last figure follows the code: 4 after the filling, then 3 and 2 after the two
    // taps.
    const struct {
        gameData machine;
        int level;
        const char* steps;
        const char* shown;
        const char* heard;
    } cases[] = {
        {{.type = "machine", .ID = "machine12"},
         1,
         "7 wait tap",
         "1-0-5 1-7-0 1-7-4 1-7-2 1-0-5",
         "fill start done take"},
        {{.type = "machine2", .ID = "machine12"},
         1,
         "7 wait tap",
         "1-0-5 1-7-3 1-7-0 1-7-4 1-7-2 1-0-5",
         "fill start done take"},
        {{.type = "autoMachine", .ID = "machine12", .produced = "7"},
         1,
         "wait tap",
         "1-0-5 1-7-0 1-7-2 1-0-5",
         "start done take"},
        {{.type = "autoMachine2", .ID = "machine12", .produced = "7"},
         1,
         "wait tap",
         "1-0-5 1-7-3 1-7-0 1-7-4 1-7-2 1-0-5",
         "start done take"},
        {{.type = "limitMachine", .ID = "machine12", .produced = "7,8"},
         1,
         "7 8 wait tap",
         "1-0-5 1-7-0 1-7,8-3 1-7,8-0 1-7,8-4 1-7,8-2 1-0-5",
         "start fill fill start done take"},
        {{.type = "stackMachine", .ID = "machine12"}, 1, "7 tap tap moment", "1-0-5-0 1-7-2-4 1-0-5-3 1-0-5-2", ""},
        {{.type = "machine", .ID = "machine57", .flipX = 1},
         3,
         "wait tap",
         "13-0-5-flipX 13-88-0-flipX 13-88-2-flipX",
         "start done"},
    };
    for (const auto& [record, level, steps, shows, sounds] : cases) {
        lay(2, {"101,7", "101,7,8"});
        gameData placed = record;
        placed.dish = Tray;
        MachineClass& machine = place(placed, level);
        // A start of 5 ticks is half a second with code 3: machine2 shows 1-7-3 before 1-7-0,
        // while machine, with none, goes straight to 1-7-0.
        const bool timed = record.type != "machine" && record.type != "autoMachine";
        machine.startAnimTicks = timed ? 5 : 0;
        machine.endAnimTicks = record.flipX ? 0 : 5;
        // The work is started directly, with no material added, so no "fill" is heard. As 88 is in
        // no recipe, the tap at the end changes nothing: there is no "take", and the last movement
        // stays.
        if (record.flipX) startWork(machine, "88");
        make(machine, steps);
        // Each name and each sound is followed by a space, so the expected text needs one at its
        // end, except where nothing was heard.
        EXPECT_EQ(shown, shows + std::string(" ")) << record.type;
        EXPECT_EQ(heard, *sounds ? sounds + std::string(" ") : "") << record.type;
    }
}

TEST_F(Counter, InstantCompleteNeedsOneTick) {
    lay(1, {"101,7"});
    place({.type = "machine", .ID = "machine12", .dish = Tray});
    // This comes after place, which opens the kitchen without instantComplete. The order can't be
    // turned round.
    open(true);
    add("7", 12);
    // One tick is enough instead of 20, and the sound of starting is left out.
    play(0.15f);
    EXPECT_TRUE(machines[0]->hasItem);
    EXPECT_EQ(heard, "fill done ");
}

TEST_F(Counter, WhatNoPlateTakesWaitsForAGuest) {
    lay(1, {"101,7"});
    MachineClass& machine = place({.type = "machine", .ID = "machine12", .produced = "5", .dish = Tray});
    // A tap on an empty machine counts as used, while the one below, on an item that no plate
    // takes, does not.
    EXPECT_TRUE(tap(machine));
    add("8", 12);
    play(2.2f);
    EXPECT_FALSE(tap(machine));
    EXPECT_EQ(machine.itemID, "8");
    // The guest takes what the plates refused. The machine is then empty and back at the item of
    // its record, 5 instead of 8.
    kitchen().touchMachineFoundCustomerNeed(machine, false);
    EXPECT_TRUE(isEmpty(machine));
    EXPECT_EQ(machine.itemID, "5");
    EXPECT_TRUE(heard.ends_with("take "));
}

TEST_F(Counter, AMaterialOpensWhatIsEmpty) {
    // Which of three machines are busy before, and which after.
    const struct {
        const char* type;
        const char* before;
        const char* after;
        const char* heard;
    } cases[] = {
        {"machine", "...", "x..", "fill start "},
        {"machine", "x..", "xx.", "fill start "},
        {"machine", "xxx", "xxx", "refuse "},
        {"machine2", "xxx", "xxx", "refuse "},
        {"autoMachine", "xxx", "xxx", "refuse refuse refuse "},
        {"openAll", ".x.", "xxx", "fill start fill start "},
        {"openAll2", ".x.", "xxx", "fill fill "},
        {"openMachine", "...", "...", ""},
        {"stackMachine", "x..", "xx.", ""},
        {"mixMachine", "x..", "xx.", "refuse fill start "},
    };
    for (const auto& [type, before, after, sounds] : cases) {
        lay(1, {});
        for (int i = 0; i < 3; ++i) {
            place({.type = type, .ID = "machine12", .index = i}).hasItem = before[i] == 'x';
        }
        add("7", 12);
        std::string busy;
        // By isEmpty and not by hasItem, because a machine that has just begun to work has no item
        // yet.
        for (const auto& machine : machines) busy += isEmpty(*machine) ? '.' : 'x';
        EXPECT_EQ(busy, after) << type;
        EXPECT_EQ(heard, sounds) << type;
    }
}

TEST_F(Counter, SomeMachinesGatherTheirRecipeInOrder) {
    lay(1, {"101,7,8"});
    MachineClass& machine = place({.type = "limitMachine", .ID = "machine12", .produced = "7,8,9", .dish = Tray});
    // The recipe is 7,8,9. The first 8 comes too early, 7 is taken, 9 is too early, the second 7
    // is not wanted, and 8 is taken. That leaves "7,8", and the work begins only with the 9 below.
    for (const char* item : {"8", "7", "9", "7", "8"}) add(item, 12);
    EXPECT_EQ(machine.itemID, "7,8");
    EXPECT_EQ(heard, "misfit start fill misfit misfit start fill ");
    EXPECT_FALSE(machine.isWorking);
    EXPECT_FALSE(machine.workTimer->isVisible());
    add("9", 12);
    EXPECT_TRUE(machine.isWorking);
}

TEST_F(Counter, MachinesFeedEachOther) {
    // A finished item goes from the first machine to two others. "held" says what they hold or make then.
    const struct {
        gameData source;
        const char* item;
        const char* type;
        const char* held;
    } cases[] = {
        {{.type = "machine", .openNextMachine = "54"}, "7", "machine", "7 7"},
        {{.type = "machine", .openNextMachine = "117"}, "7", "machine", "7 "},
        {{.type = "openAllMtM", .openMachine = 12, .dish = 54}, "7", "stackMachine", "7 7"},
        {{.type = "autoMachine2", .produced = "7", .openMachine = 54}, "7", "limitMachine", "7 "},
        {{.type = "openAll", .dish = Tray, .openNextMachine = "54,117"}, "7,8", "machine", "7 7"},
    };
    for (const auto& [source, item, type, held] : cases) {
        lay(0, {});
        gameData record = source;
        record.ID = "machine12";
        MachineClass& first = place(record);
        const std::string kind = source.openNextMachine == "117" ? "machine117" : "machine54";
        // The item is cleared so that a machine that got nothing adds nothing to the text compared
        // below.
        for (int i = 0; i < 2; ++i) place({.type = type, .ID = kind, .produced = "7,8", .index = i}, 3).itemID = "";
        startWork(first, item);
        play(2.2f);
        // The openAll type hands its item on as soon as it is ready, and the others wait for the
        // tap.
        if (source.type != "openAll") tap(first);
        EXPECT_EQ(machines[1]->itemID + " " + machines[2]->itemID, held) << source.type;
        EXPECT_FALSE(first.hasItem) << source.type;
        EXPECT_EQ(machines[1]->stock, std::string_view(type) == "stackMachine" ? 3 : 0);

        // With all of them busy the item stays.
        for (const auto& machine : machines) machine->hasItem = true, machine->itemID = "7,8";
        // The machine may have begun anew after handing over. It is stopped, so that the tap finds
        // a finished item and nothing else.
        first.isWorking = false;
        tap(first);
        EXPECT_TRUE(first.hasItem) << source.type;
    }
}

TEST_F(Counter, MachinesThatCallEachOtherDoSoOnce) {
    lay(0, {});
    MachineClass& fountain = place({.type = "autoMachine2", .ID = "machine12", .produced = "7", .openMachine = 54});
    place({.type = "autoMachine", .ID = "machine54"}).hasItem = true;
    // Both machines are full, so nothing can be handed over. The tap must end after a single
    // refusal, with the item still in the fountain.
    fountain.hasItem = true;
    tap(fountain);
    EXPECT_TRUE(fountain.hasItem);
    EXPECT_EQ(heard, "refuse ");
}

TEST_F(Counter, APlateGrowsFromRecipeToRecipe) {
    const struct {
        int plate;
        const char* contents;
        const char* item;
        const char* after;
    } cases[] = {
        {101, "101", "7", "101,7"},
        {101, "101", "9", "101"},
        {101, "101", "12,13", "101,12,13"},
        {101, "101,7", "7", "101,7"},  // twice the same
        {142, "142,7", "7", "142,7,7"},
        {101, "101,7", "5", "101,7,5"},  // in any order
        {101, "101,7", "6", "101,7"},    // as long as a recipe, but none
        {101, "101,7", "8", "101,7"},    // of another shop
        {101, "", "7", ""},
    };
    for (const auto& [kind, contents, item, after] : cases) {
        lay(1, {"101,7", "101,9,7", "101,12,13", "101,7,7", "142,7,7", "101,5,7*", "101,7,8"});
        recipes.back()->shopID = 2;
        plates[0]->dishID = kind;
        plates[0]->contents = utils::strSplitToInt(contents, ",");
        // The plate is given a picture to see it go: a plate that takes something drops its old
        // picture, and one that refuses keeps it.
        plates[0]->picture = scene().addChild(Node::create())->shared();
        const bool taken = kitchen().addMaterial(item, kind, false);
        EXPECT_EQ(onPlate(), after) << contents << "+" << item;
        EXPECT_EQ(taken, onPlate() != contents);
        EXPECT_EQ(taken, !plates[0]->picture);
        EXPECT_EQ(taken, plates[0]->itemID != 0);
    }

    lay(2, {"101,7", "101,7,8"});
    EXPECT_TRUE(kitchen().addMaterial("7", Tray, false));
    EXPECT_FALSE(kitchen().addMaterial("8", Tray, true));  // the first isn't empty, the second needs 7 before
    // The last argument asks for a plate with nothing on its tray, so this 7 passes over the first
    // plate and goes to the second.
    EXPECT_TRUE(kitchen().addMaterial("7", Tray, true));
    EXPECT_EQ(onPlate(0) + " " + onPlate(1), "101,7 101,7");
}

TEST_F(Counter, TheLessonGoesOnWhenItsMachineIsReady) {
    lay(1, {"101,7"});
    place({.type = "machine", .ID = "machine12"});
    // Both steps name the same machine and differ in their second value, so only the second step
    // can be finished by the machine becoming ready.
    g_cookTutorialData = {std::make_shared<CookTutorialClass>(CookTutorialClass{1, 2, "machine12-0"}),
                          std::make_shared<CookTutorialClass>(CookTutorialClass{2, 1, "machine12-0"})};
    // Without a lesson step 2 stays, in a lesson step 1 stays too, and only step 2 moves on, to 3.
    // The machine is emptied each time, or it would refuse the next material.
    for (const auto& [active, step, next] : {std::tuple{false, 2, 2}, {true, 1, 1}, {true, 2, 3}}) {
        kitchen().cookTutorialActive = active;
        g_cookTutorialIndex = step;
        kitchen().emptyMachine(*machines[0]);
        add("7", 12);
        play(2.2f);
        EXPECT_EQ(g_cookTutorialIndex, next);
    }
}

TEST_F(Counter, ALessonEndsWithItsLevel) {
    lay(1, {});
    place({.type = "machine", .ID = "machine12"});
    kitchen().cookTutorialActive = true;
    // Opening the kitchen again with the same machines is not a new level, so the lesson has to
    // survive it.
    open(true);  // a prop is used
    EXPECT_TRUE(kitchen().cookTutorialActive);

    machines.clear();
    place({.type = "machine", .ID = "machine12"});
    add("7", 12);
    // 2 s of work and 20 s until the item spoils make 22, and the twenty-third leaves room for the
    // last tick. The count shows that the new machine is treated as in a level without a lesson.
    play(23);
    EXPECT_EQ(spoiled, 1);
}

TEST_F(Counter, AFeederGoesOnWithItsOwnWork) {
    lay(0, {});
    MachineClass& feeder =
        place({.type = "autoProducedMachine2", .ID = "machine12", .produced = "7", .openMachine = 54});
    const MachineClass& fed = place({.type = "limitMachine", .ID = "machine54", .produced = "7,8"});
    add("7", 12);
    // The tap comes halfway through the feeder's work. It must start the other machine and leave
    // the feeder's own ticks alone: after 1 + 1.2 s the item is ready.
    play(1);
    tap(feeder);
    EXPECT_EQ(fed.itemID, "7");
    play(1.2f);
    EXPECT_TRUE(feeder.hasItem);
}

TEST_F(Counter, AStackThatNoPlateTakesServesGuestsPortionByPortion) {
    lay(1, {});
    MachineClass& stack = place({.type = "stackMachine", .ID = "machine12", .dish = Tray});
    add("7", 12);
    int served = 0;
    // With no recipe laid, touchMachine reports false while a portion is left, and the guest takes
    // it. When the stack is empty it reports true, as with any empty machine, and the loop ends.
    // The limit of 9 keeps a stack that never runs out from looping for ever.
    for (; served < 9 && !kitchen().touchMachine(stack, true); ++served) {
        EXPECT_EQ(stack.itemID, "7");
        kitchen().touchMachineFoundCustomerNeed(stack, true);
    }
    EXPECT_EQ(served, 4);
}

TEST_F(Counter, AStageBegunByATapHasAPlainName) {
    lay(0, {});
    MachineClass& machine = place({.type = "multipleMachine", .ID = "machine50", .produced = "21,22,23,24,25"});
    machine.hasItem = true;
    // Two stages are done, so the tap begins the third of the list, 23. Its name starts with 1,
    // although the idle movement before it starts with 11.
    machine.itemCount = 2;
    tap(machine);
    EXPECT_EQ(shown, "11-0-5 1-23-3 ");
}

TEST_F(Counter, ASlowStarterThatAChainFeedsStartsSilently) {
    lay(0, {});
    MachineClass& first = place({.type = "machine", .ID = "machine12", .openNextMachine = "54"});
    place({.type = "machine2", .ID = "machine54"});
    first.hasItem = true;
    tap(first);
    play(2.2f);
    // "take" is the first machine giving its item away and "done" the second finishing it. The
    // second is filled and started without a sound of its own.
    EXPECT_EQ(heard, "take done ");
}

TEST_F(Counter, NothingOfALevelStaysBehind) {
    lay(1, {"101,7"});
    // The comma places the machine first and then takes its pointer from the list. A weak pointer
    // is needed, as a shared one would itself keep the machine alive.
    const std::weak_ptr<MachineClass> machine = (place({.type = "machine", .ID = "machine12"}), machines[0]);
    machines.clear(), plates.clear(), recipes.clear();
    // Neither the kitchen nor the scene may own the machine, or it would outlast its level.
    EXPECT_TRUE(machine.expired());
    // The kitchen was not opened again after the lists were emptied. A material, a tick for
    // machine 0 and a plate's filling must all pass without effect.
    add("7", 12);
    kitchen().oneMachineWorking(0);
    EXPECT_FALSE(kitchen().addMaterial("7", Tray, false));
}

}  // namespace
