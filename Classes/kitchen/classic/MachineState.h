// What the classic kitchen's rules and the level do to a machine alike: its rings, its sounds, its pictures' names.
#pragma once

#include <string>

#include "data/level/KitchenDisplay.h"
#include "data/level/LevelLayout.h"
#include "kitchen/classic/MachineClass.h"

template <class... Options>
bool isOneOf(const std::string& text, const Options&... options) {
    return ((text == options) || ...);
}

inline bool isEmpty(const MachineClass& machine) { return !machine.isWorking && !machine.hasItem; }
void startWork(MachineClass& machine, const std::string& item);

// What a "multipleMachine" makes in that stage, from 0.
std::string stageItem(const gameData& record, int stage);

// "0" and "null" name no sound.
void playSound(const MachineClass& machine, std::string gameMachineVolumeName::*slot);
void playAnswer(const MachineClass& machine, bool taken);  // of what it was to give or to take

void showWorkRing(MachineClass& machine, bool shown);
void showSpoilRing(MachineClass& machine, bool shown);

// "3-205-2": the machine's level, the item and the code of what it shows; "-flipX" behind it when mirrored.
std::string plainAnimationName(const MachineClass& machine, int code);
std::string animationName(const MachineClass& machine, int code);  // machines 50 and 57 put a "1" before it
void playAnimation(const MachineClass& machine, const std::string& animation, bool loop);
