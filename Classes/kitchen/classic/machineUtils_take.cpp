/*
 * Takes finished items out of machines and brings them to other machines, plates or customers. A
 * machine is normally emptied only once something has accepted its item, so a refused item stays
 * and can be offered again. Stacks lose one portion at a time, and a multipleMachine uses the taps
 * for its later stages too. emptyMachine is the common way back to the idle state.
 */
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/machineUtils.h"

void machineUtils::emptyMachine(MachineClass& machine) {
    machine.isWorking = false;
    machine.hasItem = false;
    machine.isSpoiled = false;
    machine.workSoundPlayed = false;
    machine.workCount = 0;
    machine.spoilCount = 0;
    machine.itemCount = 0;
    machine.stock = 0;
    // These gather what they are filled with.
    if (isOneOf(machine.machineType, "limitMachine", "limitMachine1", "mixMachine")) machine.itemID.clear();
    // Other types keep their old itemID. The machines that work by themselves need that, as they
    // begin their next item without startWork.
    showWorkRing(machine, false);
    showSpoilRing(machine, false);
    // This comes last because a stackMachine's picture name ends with the stock, which must
    // already be 0.
    showMachineStartAnimation(machine, Idle);
}

// Each empty machine of the kind gets the item, as if there were one for all of them.
void machineUtils::handOver(MachineClass& source, std::string item, const std::string& kind, HandOver how) {
    // The item is a copy because emptying the source may clear its itemID. The source is emptied
    // again for each target that accepts, which changes nothing further.
    bool taken = false;
    for (const auto& target : machinesOfKind(kind)) {
        if (!isEmpty(*target)) {
            if (!how.automatic) playAnswer(source, false);
            continue;
        }
        taken = true;
        emptyMachine(source);
        playAnswer(source, true);
        startWork(*target, item);
        // It must follow startWork, which clears hasItem. A ready item can be taken while the
        // target still counts as working.
        target->hasItem = how.ready;
        // A level 3 stack gets 3 portions, and its picture is then named "3-205-2-3" for item 205.
        if (how.ready && target->machineType == "stackMachine") target->stock = target->level;
        showMachineStartAnimation(*target, Finished);
        if (how.onlyOne) break;
    }
    if (!taken) log::debug("230819 机器全满");
}

// The number of what it feeds may mean machines, plates or both.
void machineUtils::feedOthers(MachineClass& machine, bool automatic) {
    const std::string item = machine.itemID, kind = std::to_string(machine.dishID);
    handOver(machine, item, kind, {.automatic = automatic, .ready = true});
    const auto last = machineAt(int(_machines.size()) - 1);
    // The last machine in the list decides: if it is of the kind just fed, the plates are not
    // asked.
    if (!last || last->machineID == kind) return;
    offerToEachPlate(item, machine.dishID, [&](bool taken) {
        if (taken) emptyMachine(machine);
        // An automatic call keeps quiet about refusals but still sounds when a plate accepts.
        if (taken || !automatic) playAnswer(machine, taken);
    });
}

bool machineUtils::touchMachine(MachineClass& machine, bool automatic) {
    // A spoiled item stays where it is, and the tap counts as dealt with.
    if (machine.isSpoiled) return true;
    log::debug("230819 touchmachine %s ", machine.machineID);
    if (!machine.hasItem) return true;
    const gameData& record = *machine.record;
    const std::string& next = record.openNextMachine;
    log::debug("230819 machine item finished ID %s", machine.itemID);

    if (machine.machineType == "openAllMtM") {
        feedOthers(machine, automatic);
    } else if (machine.machineType == "stackMachine") {
        return touchStackMachine(record, machine);
    } else if (isOneOf(next, "54", "55", "56", "117", "166")) {
        // An item meant for one of these machines is not offered to plates, even when the machines
        // are full. Kinds 117 and 166 fill one machine, the other three each empty one.
        handOver(machine, machine.itemID, next, {.automatic = automatic, .onlyOne = isOneOf(next, "117", "166")});
    } else if (addMaterial(machine.itemID, machine.dishID, false)) {
        log::debug("092601 u find machine could  add material");
        emptyMachine(machine);
        if (!automatic) playAnswer(machine, true);
    } else if (machine.dishID == 0 && machine.machineType == "autoMachine2" && record.openMachine != 0) {
        // Its own record is the opener. This comes after the plates have refused the item, and
        // only for a machine that feeds no kind of plate.
        openMachine(record, &machine);
    } else {
        log::debug("092601 this is finished order ? itemID %s", machine.itemID);
        return false;
    }
    return true;
}

void machineUtils::touchMachineFoundCustomerNeed(MachineClass& machine, bool automatic) {
    if (!automatic) playAnswer(machine, true);
    // With a stock of 3 the customer takes one and 2 remain. A stock of 1 or 0 empties the machine
    // instead.
    if (machine.stock > 1) return takePortion(machine);
    emptyMachine(machine);
    machine.itemID = machine.record->produced;
}

void machineUtils::limitMachine(const gameData&, MachineClass& machine, bool automatic) {
    // Part fillings have no hasItem, so they stay in; limitMachine1 asks for the itemID instead
    // and gives them away too.
    if (!machine.hasItem) return;
    log::debug("092601 limitMachine item finished ID %s", machine.itemID);
    giveContents(machine, automatic);
}

void machineUtils::limitMachine1(const gameData&, MachineClass& machine) {
    // Half filled or still at work, it gives what it has.
    if (machine.itemID.empty()) {
        machine.hasItem = false;
    } else {
        giveContents(machine, false);
    }
}

void machineUtils::giveContents(MachineClass& machine, bool automatic) {
    const bool taken = addMaterial(machine.itemID, machine.dishID, false);
    // Emptying clears the itemID of a limit machine, so the plate must have had its chance before.
    if (taken) emptyMachine(machine);
    if (!automatic) playAnswer(machine, taken);
}

bool machineUtils::touchStackMachine(const gameData&, MachineClass& machine) {
    if (machine.isSpoiled || !machine.hasItem || machine.stock <= 0) return false;
    if (!addMaterial(machine.itemID, machine.dishID, false)) return false;
    takePortion(machine);
    return true;
}

void machineUtils::takePortion(MachineClass& stack) {
    // The stock must be at least 1 on entry. From 4 it falls to 3, and the Idle picture is drawn
    // again with "-3" at its end; the last portion empties the machine.
    if (--stack.stock == 0) return emptyMachine(stack);
    showMachineStartAnimation(stack, Idle);
}

void machineUtils::touchMultipleMachine(const gameData& record, MachineClass& machine) {
    if (machine.isWorking || !machine.hasItem || machine.isSpoiled) return;
    // At count 2 this is the third entry of the list, at 3 the fourth. At 4 it is the fifth, or
    // the whole list when there are just four.
    const std::string item = stageItem(record, machine.itemCount);
    if (machine.itemCount == 2 || machine.itemCount == 3) {
        startWork(machine, item);
        ++machine.itemCount;
        showWorkRing(machine, true);
        // Starting plays once; oneMachineWorking changes it to Working soon after the first fifth
        // of the time.
        playAnimation(machine, plainAnimationName(machine, Starting), false);
    } else if (machine.itemCount == 4) {
        machine.itemID = item;
        // If no plate accepts, the count stays 4, so the next tap offers the item again.
        if (addMaterial(item, machine.dishID, false)) emptyMachine(machine);
    }
}

void machineUtils::mixMachine(const gameData& record, MachineClass& machine) {
    log::debug("112801 u touched mixMachine %s  ", record.ID);
    if (machine.isWorking || !machine.hasItem) return;
    // Only plates that hold no recipe yet are tried, and a base with its topping goes on as one
    // step.
    const bool taken = addMaterial(machine.itemID, machine.dishID, true);
    log::debug(taken ? "add cook to dish success" : "空机器点击");
    if (taken) emptyMachine(machine);
}
