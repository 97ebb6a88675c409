/*
 * Puts materials into machines and starts them. An opener names a kind of machine, and the
 * machines of that kind are tried in order until one ends the search; a limitMachine, a
 * multipleMachine and a mix machine have their own conditions for accepting. When a tapped machine
 * is the opener, it can also pass its item to plates or lose it to the machine it fills. From
 * there oneMachineWorking carries the work on.
 */
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Screens.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/machineUtils.h"

namespace {

constexpr const char* MixBase = "156";
// The portions a stackMachine gets when it is opened; one filled through handOver gets as many as
// its level.
constexpr int FullStack = 4;

}  // namespace

void machineUtils::openMachine(const gameData& opener, MachineClass* tapped) {
    log::debug("112801 u touched open %d %s", opener.openMachine, opener.ID);
    // With no machine to open, a tapped machine offers its finished item to the plates; a material
    // does nothing here.
    if (opener.openMachine == 0) {
        if (tapped && tapped->hasItem) {
            offerToEachPlate(tapped->itemID, opener.dish, [&](bool taken) {
                if (taken) takeFromFeeder(*tapped);
            });
        }
        return;
    }
    // The refusal is answered once after the search, however many machines were busy. The openAll
    // types also come back as refused, though they may have started, which is why the type is
    // asked.
    std::shared_ptr<MachineClass> refused;
    for (const auto& target : machinesOfKind(std::to_string(opener.openMachine))) {
        log::debug("next machine type %s", target->machineType);
        if (openTarget(opener, *target, tapped)) return;
        refused = target;
    }
    if (refused && isOneOf(refused->machineType, "machine", "machine2")) playAnswer(*refused, false);
}

// True when no further machine is to be opened.
bool machineUtils::openTarget(const gameData& opener, MachineClass& target, MachineClass* tapped) {
    const std::string& type = target.machineType;
    if (isOneOf(type, "limitMachine", "limitMachine1")) return fillLimitMachine(opener, target, tapped);
    if (type == "multipleMachine") return beginStage(opener, target);
    // Copies work in pairs: copy 1 of the tapped machine opens copy 1 of the target and no other.
    // A plain material has no copy and can't open it.
    if (type == "openMachine" && (!tapped || tapped->copyIndex != target.copyIndex)) return false;

    const bool allOpen = isOneOf(type, "openAll", "openAll2", "openAllMtM");
    if (!isEmpty(target)) {
        if (type == "stackMachine") return false;
        // touchMachine can send an autoMachine2 straight back to openMachine; touching it from
        // here would then go round without end.
        log::debug("machine has item finished or current producing");
        // An "autoMachine2" opens others because nobody takes its item.
        if (tapped && tapped->machineType != "autoMachine2") {
            touchMachine(*tapped, false);
        } else if (!allOpen && !isOneOf(type, "machine", "machine2")) {
            playAnswer(target, false);
        }
        // An openMachine has just one partner, so the search ends even though it was busy. For the
        // other types the next machine is tried.
        return type == "openMachine";
    }

    startWork(target, opener.produced);
    if (type == "stackMachine") {
        // startWork has cleared hasItem, so it is set again here: portions can be taken at once.
        // The stock comes before the animation, whose name ends with it.
        target.stock = FullStack;
        target.hasItem = true;
        showMachineStartAnimation(target, Finished, false);
        return true;
    }
    log::debug("102712 find empty machine");
    playSound(target, &gameMachineVolumeName::stage5);
    // A machine2 goes from Starting to Working in oneMachineWorking. An openAll2 shows nothing
    // yet, because its first tick there plays Starting.
    if (type == "machine2") {
        showMachineStartAnimation(target, Starting, false);
    } else if (type != "openAll2") {
        showMachineStartAnimation(target, Working);
    }
    // False keeps the search going for the openAll types, so one tap starts each empty machine of
    // the kind.
    return !allOpen;
}

// It gathers its recipe in the recipe's order, and works when it has everything.
bool machineUtils::fillLimitMachine(const gameData& opener, MachineClass& target, MachineClass* tapped) {
    const std::string& recipe = target.record->produced;
    // With the recipe "3,7,9", "3" and then "3,7" are kept as part fillings, and "3,7,9" starts
    // the work. A 7 offered first is refused, and so is anything offered to a full machine.
    const std::string contents = (target.itemID.empty() ? "" : target.itemID + ",") + opener.produced;
    log::debug("%s", contents);
    if (contents == recipe) {
        log::debug("102712 find empty machine");
        startWork(target, contents);
        const Code first = target.machineType == "limitMachine" ? Starting : Working;
        // The comma keeps item 3 from passing as the beginning of "31,7". isWorking stays false
        // here, so no time runs for a part filling.
        showMachineStartAnimation(target, first, first == Working);
    } else if (utils::strStartWith(recipe, contents + ",")) {
        log::debug("machine could produce");
        target.itemID = contents;
        target.workSoundPlayed = false;
        showMachineStartAnimation(target, Working);
    } else {
        playSound(target, &gameMachineVolumeName::fail3);
        return false;
    }
    playSound(target, &gameMachineVolumeName::stage5);
    // The feeder loses its item only after the target has accepted it.
    if (tapped) takeFromFeeder(*tapped);
    return true;
}

// What it is making itself goes on.
void machineUtils::takeFromFeeder(MachineClass& feeder) {
    // emptyMachine would set workCount to 0, so a feeder still at work only loses hasItem.
    if (feeder.hasItem && !feeder.isWorking) return emptyMachine(feeder);
    feeder.hasItem = false;
}

// The first two stages begin with a material each, the later ones with a tap.
bool machineUtils::beginStage(const gameData& opener, MachineClass& target) {
    // itemCount counts the stages begun. Stage 0 needs an empty machine with count 0, stage 1 a
    // finished item with count 1; at 2 both are refused. It has to be read before startWork clears
    // hasItem.
    const int stage = target.hasItem ? 1 : 0;
    if (target.isWorking || target.isSpoiled || target.itemCount != stage) return false;
    if (opener.produced != stageItem(*target.record, stage)) return false;
    startWork(target, opener.produced);
    target.itemCount = stage + 1;
    playSound(target, &gameMachineVolumeName::stage5);
    showMachineStartAnimation(target, Working);
    return true;
}

// A base goes into an empty machine, anything else onto a finished base. Once the contents read
// "156,205" they no longer equal the base, so a second topping is refused.
void machineUtils::openMixMachine(const gameData& opener) {
    log::debug("20240308 u touched openMixMachine %d %s", opener.openMachine, opener.ID);
    const bool isBase = opener.produced == MixBase;
    for (const auto& target : machinesOfKind(std::to_string(opener.openMachine))) {
        const bool holdsBase = target->hasItem && !target->isWorking && target->itemID == MixBase;
        if (!(isBase ? isEmpty(*target) : holdsBase)) {
            const bool isFull = !isBase && target->itemID.find(',') != std::string::npos;
            log::debug(isFull ? "该机器不可再加配料" : "20240308 trying add secMaterial");
            continue;
        }
        log::debug(isBase ? "20240308 find empty machine" : "20240308 find filled machine");
        startWork(*target, isBase ? opener.produced : target->itemID + "," + opener.produced);
        log::debug("20240308 %s", target->itemID);
        // Its topping only falls on.
        if (!isBase && target->machineID == "57") target->workCount = target->workTicks - 1;
        // For a topping on machine 57 the count is now one short of the end: with 50 workTicks it
        // stands at 49, and the next tick finishes it.
        showMachineStartAnimation(*target, Working);
        return;
    }
}
