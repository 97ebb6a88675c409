// A classic kitchen of the test's own: machines, plates and recipes, worked by taps and by time.
#pragma once

#include <sstream>

#include "engine/base/Log.h"
#include "engine/base/Missing.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "engine/system/Files.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/machineUtils.h"
#include "support/Game.h"

// A test lays plates and recipes first, then places machines, and then adds materials, taps and
// lets time pass. What happened is read from heard, shown and the plates. The kitchen is a single
// instance for all tests, so it is given the lists anew by each lay and place.
class Counter : public Game {
  protected:
    // The dish of the plates, and therefore the first number in the recipes laid for them.
    static constexpr int Tray = 101;
    const missing::Probe madeUp;  // its sounds and movements have names only

    Counter() {
        g_game_stage = 1;
        drawFigure();
        log::debugOn = true;
        // The made-up sounds have no files, so each one played leaves a complaint in the log, and
        // that is how it is heard. From "there is no sound take.mp3" the word "take " is kept.
        log::setSink([this](log::Level, std::string_view line) {
            constexpr std::string_view missing = "there is no sound ";
            if (!line.starts_with(missing)) return;
            line.remove_prefix(missing.size());
            heard += std::string(line.substr(0, line.find('.'))) + " ";
        });
        // A tick is 0.1 s. All machines work before any of them spoils, and the list is measured
        // anew at each tick because machines are placed later.
        scene().schedule("machines", 0.1f, [this](float) {
            for (int i = 0; i < int(machines.size()); ++i) kitchen().oneMachineWorking(i);
            for (int i = 0; i < int(machines.size()); ++i) spoiled += kitchen().oneMachineSpoiling(i, false);
            look();
        });
    }
    ~Counter() override {
        // The sink holds this object, so it must go before the object does.
        log::setSink({});
        log::debugOn = false;
    }

    // The kitchen: each text is a recipe, plates hold a tray, and machines need 2 s.
    void lay(int trays, const std::vector<std::string>& texts) {
        // The count in spoiled is not reset here, only what was shown and heard.
        plates.clear(), recipes.clear(), machines.clear();
        shown = heard = "";
        for (const std::string& text : texts) {
            // A star at the end marks a recipe whose order is free, and it is cut off: "101,5,7*"
            // becomes "101,5,7" with free as 1. The recipes are numbered from 201.
            const int free = text.ends_with("*");
            const RecipeClass recipe{201 + int(recipes.size()), 1, text.substr(0, text.size() - free), free};
            recipes.push_back(std::make_shared<RecipeClass>(recipe));
        }
        for (int i = 0; i < trays; ++i) {
            plates.push_back(std::make_shared<DishClass>(DishClass{.index = i, .dishID = Tray, .contents = {Tray}}));
        }
        open();
    }
    // Every call sets instantComplete again, so a test that wants it must call this after its last
    // place.
    void open(bool instantComplete = false) { kitchen().init(instantComplete, false, machines, plates, recipes); }

    // The reference stays good while more machines are placed, since the list holds pointers. It
    // ends with the next lay.
    MachineClass& place(gameData record, int level = 1) {
        auto machine = std::make_shared<MachineClass>();
        // Only the number is kept, "12" of "machine12", so the ID must begin with that word.
        machine->machineID = record.ID.substr(strlen("machine"));
        machine->machineType = record.type;
        machine->level = level;
        // 20 ticks of 0.1 s make the 2 s.
        machine->workTicks = 20;
        machine->copyIndex = record.index;
        machine->dishID = record.dish;
        machine->isPlaced = machine->canSpoil = true;
        machine->flipX = record.flipX;
        // The automatic types know from the start what they make.
        if (record.type.starts_with("auto")) machine->itemID = record.produced;
        machine->sounds = std::make_shared<gameMachineVolumeName>(
            gameMachineVolumeName{"", "0", "spoil", "take", "start", "done", "fill", "refuse", "misfit"});
        machine->skeleton = Skeleton::create("machine.json", "machine.atlas");
        for (auto* ring : {&machine->workTimer, &machine->spoilTimer}) {
            *ring = ProgressTimer::create("ring.png");
            (*ring)->setVisible(false);
            scene().addChild(*ring);
        }
        scene().addChild(machine->skeleton);
        // The record is moved away here, so everything read from it has to stand above.
        machine->record = std::make_shared<gameData>(std::move(record));
        machines.push_back(machine);
        open();
        kitchen().showMachineStartAnimation(*machine, machineUtils::Idle);
        look();
        return *machine;
    }

    void add(const std::string& item, int kind) {
        // Kind 57 is the mixing machine and has an entrance of its own in the kitchen.
        const gameData material{.ID = "material", .produced = item, .openMachine = kind};
        kind == 57 ? kitchen().openMixMachine(material) : kitchen().openMachine(material);
        look();
    }
    bool tap(MachineClass& machine) {
        const bool used = kitchen().tapMachine(machine);
        look();
        return used;
    }

    static machineUtils& kitchen() { return *machineUtils::getInstance(); }
    std::string onPlate(size_t plate = 0) const { return utils::intVecJoin(plates[plate]->contents, ","); }

    RefList<MachineClass> machines;
    RefList<DishClass> plates;
    RefList<RecipeClass> recipes;
    std::string heard;  // sounds
    std::string shown;  // by the first machine
    int spoiled = 0;

  private:
    // A movement is noted only when it differs from the last one. The space before the name
    // matters: without it "11-0-5 " would pass for a repeated "1-0-5 ". The first entry has no
    // space before it and is compared whole.
    void look() {
        if (machines.empty()) return;
        const std::string now = machines[0]->skeleton->animation() + " ";
        if (now != " " && shown != now && !shown.ends_with(" " + now)) shown += now;
    }

    // It has every animation that the tests ask for; none of them moves anything.
    void drawFigure() {
        // The names are made of level, item, code and suffix, like "13-88-0-flipX". That gives 3 *
        // 10 * 6 * 7 = 1260 of them. "still" comes first, so each of the others can begin with a
        // comma.
        std::string animations = R"("still": {})";
        for (const std::string prefix : {"1", "11", "13"}) {
            for (const std::string item : {"0", "7", "7,8", "22", "23", "24", "25", "88", "156", "156,31"}) {
                for (const std::string code : {"0", "1", "2", "3", "4", "5"}) {
                    for (const std::string suffix : {"", "-flipX", "-0", "-1", "-2", "-3", "-4"}) {
                        animations += ",\"" + prefix + "-" + item + "-" + code + suffix + R"(": "still")";
                    }
                }
            }
        }
        folder.put("machine.json", R"({"bones": [{"name": "root"}], "animations": {)" + animations + "}}");
        folder.put("machine.atlas", "\n");
        // Earlier lookups and figures are remembered by name, and would hide the files just
        // written.
        files::forgetLookups();
        Skeleton::forgetFiles();
    }
};
