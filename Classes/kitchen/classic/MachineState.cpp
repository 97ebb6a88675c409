/*
 * Changes a machine's record together with the nodes that show it. Work begins through startWork,
 * each ring is shown or hidden along with its flag in the record, and pictures and sounds are
 * looked up by names built from the record. Missing rings, skeletons and sounds are passed over,
 * so callers need not ask for them.
 */
#include "kitchen/classic/MachineState.h"

#include "engine/nodes/Shapes.h"
#include "engine/nodes/Skeleton.h"
#include "frame/basics/Strings.h"
#include "frame/services/AudioMgr.h"
#include "kitchen/classic/machineUtils.h"

namespace {

// Hiding sets the ring back to 0, so it doesn't come up next time with an old value. The base may
// stand there without a ring.
void showRing(const std::shared_ptr<Node>& base, const std::shared_ptr<ProgressTimer>& ring, bool shown) {
    if (base) base->setVisible(shown);
    if (!ring) return;
    ring->setVisible(shown);
    if (!shown) ring->setPercent(0);
}

}  // namespace

// workCount is left as it is: finishWork and emptyMachine set it to 0. A caller that wants hasItem
// true must set it after this call.
void startWork(MachineClass& machine, const std::string& item) {
    machine.isWorking = true;
    machine.hasItem = false;
    machine.itemID = item;
    machine.workSoundPlayed = false;
    machine.spoilCount = 0;
    showSpoilRing(machine, false);
}

// With "3,7,9" stage 1 gives "7"; a stage outside the list, such as 3, gives the whole "3,7,9".
std::string stageItem(const gameData& record, int stage) {
    const std::vector<std::string> items = utils::strSplit(record.produced, ",");
    return stage >= 0 && size_t(stage) < items.size() ? items[stage] : record.produced;
}

void playSound(const MachineClass& machine, std::string gameMachineVolumeName::*slot) {
    if (!machine.sounds) return;
    const std::string& name = (*machine.sounds).*slot;
    if (!isOneOf(name, "", "0", "null")) AudioMgr::playEffect(name + ".mp3");
}

void playAnswer(const MachineClass& machine, bool taken) {
    playSound(machine, taken ? &gameMachineVolumeName::stage2 : &gameMachineVolumeName::fail2);
}

void showWorkRing(MachineClass& machine, bool shown) {
    machine.workTimerShown = shown;
    showRing(machine.workTimerBase, machine.workTimer, shown);
}

void showSpoilRing(MachineClass& machine, bool shown) {
    machine.spoilTimerShown = shown;
    showRing(machine.spoilTimerBase, machine.spoilTimer, shown);
}

// Idle puts "0" in the item's place: level 3 holding 205 gives "3-205-2" when finished and "3-0-5"
// when idle.
std::string plainAnimationName(const MachineClass& machine, int code) {
    const std::string item = code == machineUtils::Idle ? "0" : machine.itemID;
    return std::to_string(machine.level) + "-" + item + "-" + std::to_string(code) +
           (machine.flipX == 1 ? "-flipX" : "");
}

// Level 3 of machine 57 gives "13-205-2". The ID must match exactly, so "57-0" gets no "1".
std::string animationName(const MachineClass& machine, int code) {
    return (isOneOf(machine.machineID, "50", "57") ? "1" : "") + plainAnimationName(machine, code);
}

void playAnimation(const MachineClass& machine, const std::string& animation, bool loop) {
    if (machine.skeleton) machine.skeleton->setAnimation(0, animation, loop);
}
