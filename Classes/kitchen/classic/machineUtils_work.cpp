/*
 * Moves machines through their time. Each call to oneMachineWorking adds one tick, changes the
 * animation at set counts and passes to finishWork at 100 percent; from then on oneMachineSpoiling
 * counts how long the item waits. showMachineStartAnimation is the shared way to show a state, and
 * it brings in the ring and the start sound. The cooking lesson's step also moves on from here.
 */
#include "data/level/CookTutorial.h"
#include "engine/base/Log.h"
#include "engine/nodes/Shapes.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Screens.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/machineUtils.h"

namespace {

// 100 for a machine that needs no time.
float percentOf(int ticks, int all) { return all > 0 ? 100.f * float(ticks) / float(all) : 100; }

}  // namespace

void machineUtils::showMachineStartAnimation(MachineClass& machine, int code, bool loop) {
    log::debug("120701 showMachineStartAnimation");
    const std::string& type = machine.machineType;
    const auto playStartSound = [&] {
        // The flag lets the sound play once for each filling, however often the state is shown;
        // startWork and emptyMachine clear it.
        if (!std::exchange(machine.workSoundPlayed, true)) playSound(machine, &gameMachineVolumeName::stage3);
    };
    const bool soundsAtStart = isOneOf(type, "machine2", "autoMachine2");  // and not when the work itself shows
    if (code == Starting && soundsAtStart) {
        playStartSound();
        showWorkRing(machine, true);
    }
    if (code == Working) {
        // Under instant completion the types that sound with their work stay quiet, while machine2
        // and autoMachine2 still sound at Starting.
        if (!_instantComplete && !soundsAtStart) playStartSound();
        // What is only partly filled doesn't work yet.
        if (machine.isWorking || !isOneOf(type, "limitMachine", "limitMachine1")) showWorkRing(machine, true);
    }
    // A stack has a picture for each amount left, so stock must be set before this call.
    const std::string stock = type == "stackMachine" ? "-" + std::to_string(machine.stock) : "";
    playAnimation(machine, animationName(machine, code) + stock, loop);
}

void machineUtils::oneMachineWorking(int index) {
    const auto held = machineAt(index);
    if (!held || !held->isPlaced) return;
    MachineClass& machine = *held;
    const std::string& type = machine.machineType;

    // These types work whenever they hold no item, without startWork or isWorking. Once they hold
    // one they stop until it is taken.
    if (isOneOf(type, "autoMachine", "autoMachine2", "autoProducedMachine") && !machine.hasItem) {
        if (!machine.workTimerShown) showWorkRing(machine, true);
        if (machine.workCount == 0) {
            const Code first = type == "autoMachine2" ? Starting : Working;
            showMachineStartAnimation(machine, first, first == Working);
        }
    } else if (!machine.isWorking) {
        return;
    }

    if (isOneOf(type, "machine", "machine2", "openAll2", "autoMachine2", "limitMachine")) {
        if (type == "openAll2" && machine.workCount == 0) showMachineStartAnimation(machine, Starting, false);
        // With 50 workTicks, 5 start ticks and 8 end ticks, Working begins at count 5 and Ending
        // at 42. With no end ticks Ending isn't shown, since count 50 finishes the work before it
        // is compared here.
        if (machine.workCount == machine.startAnimTicks) {
            showMachineStartAnimation(machine, Working);
        } else if (machine.workCount == machine.workTicks - machine.endAnimTicks) {
            showMachineStartAnimation(machine, Ending, false);
        }
    }

    ++machine.workCount;
    const float percent = _instantComplete ? 100 : percentOf(machine.workCount, machine.workTicks);
    // Stages begun by a tap show Starting first. With 100 workTicks the change to Working falls on
    // ticks 21 to 24.
    if (type == "multipleMachine" && machine.itemCount >= 3 && percent > 20 && percent < 25) {
        showMachineStartAnimation(machine, Working);
    }
    // Returning here keeps the ring at the 0 that finishWork has just given it.
    if (percent >= 100) return finishWork(machine);
    if (machine.workTimer) machine.workTimer->setPercent(percent);
}

void machineUtils::finishWork(MachineClass& machine) {
    log::debug("230819 item finish");
    detectCookTUtorialMachine(machine);
    playSound(machine, &gameMachineVolumeName::stage4);
    machine.isWorking = false;
    // A stackMachine has had its item since it was filled, and a limitMachine1 is judged by its
    // itemID, so neither is marked here.
    if (!isOneOf(machine.machineType, "stackMachine", "limitMachine1")) machine.hasItem = true;
    machine.workCount = 0;
    showWorkRing(machine, false);
    const std::string ready = animationName(machine, Finished);
    log::debug("_allMachines working set spine ani name %s", ready);
    playAnimation(machine, ready, true);
    // This has to be last: openAll empties the machine and would otherwise be painted over by the
    // finished picture.
    if (isOneOf(machine.machineType, "openAll", "openAll2")) openAll(machine);
}

// Hands what the machine has made to the next machines, each item to its own kind, and to the plates.
void machineUtils::openAll(MachineClass& machine) {
    log::debug("_allMachines working openall amchine ");
    const std::string made = machine.itemID;
    const std::vector<std::string> items = utils::strSplit(made, ",");
    const std::vector<std::string> kinds = utils::strSplit(machine.record->openNextMachine, ",");
    // Items and kinds are matched by place: "205,206" with "54,55" sends 205 to 54 and 206 to 55.
    // An entry without a partner is left out. The targets get the item to work on, not as
    // finished.
    for (size_t i = 0; i < std::min(items.size(), kinds.size()); ++i) handOver(machine, items[i], kinds[i], {});
    offerToEachPlate(made, machine.dishID, [&](bool taken) { playAnswer(machine, taken); });
    // The machine is emptied even when nothing accepted its items, so what finds no place is lost.
    emptyMachine(machine);
}

void machineUtils::detectCookTUtorialMachine(const MachineClass& machine) {
    if (!cookTutorialActive) return;
    // Copy 0 of machine 57 is looked up as "machine57-0".
    const std::string node = "machine" + machine.machineID + "-" + std::to_string(machine.copyIndex);
    for (const auto& step : g_cookTutorialData) {
        if (step->ID != g_cookTutorialIndex || step->node != node) continue;
        if (step->sceneID == 1) ++g_cookTutorialIndex;
        // Stopping at once keeps one finished item from also passing the next step, whose ID would
        // match the raised index.
        return;
    }
}

bool machineUtils::oneMachineSpoiling(int index, bool neverSpoils) {
    const auto machine = machineAt(index);
    if (!machine || !machine->canSpoil || !machine->hasItem || machine->isSpoiled) return false;
    showSpoilRing(*machine, true);
    ++machine->spoilCount;
    // With 200 spoilTicks the ring stands at 25 after 50 ticks, and the item spoils at 200. Under
    // the prop or during the lesson it is held at 0.
    const float percent = neverSpoils || cookTutorialActive ? 0 : percentOf(machine->spoilCount, machine->spoilTicks);
    if (percent < 100) {
        if (machine->spoilTimer) machine->spoilTimer->setPercent(percent);
        return false;
    }
    // hasItem stays true, so the machine remains occupied until it is emptied. The flag also ends
    // the counting, so true is returned once for each spoiled item.
    machine->isSpoiled = true;
    if (!_autoSubmit) playSound(*machine, &gameMachineVolumeName::stage1);
    showSpoilRing(*machine, false);
    log::debug("110101 %s", animationName(*machine, Spoiled));
    playAnimation(*machine, animationName(*machine, Spoiled), true);
    return true;
}
