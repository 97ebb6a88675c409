// One machine on the counter of a classic kitchen: what it makes, how far it is, and the nodes that show it.
#pragma once

#include <memory>
#include <string>

namespace engine {
class Node;
class ProgressTimer;
class Skeleton;
}  // namespace engine

struct gameData;
struct gameMachineVolumeName;

// Times count in ticks of 0.1 s.
struct MachineClass {
    std::shared_ptr<engine::ProgressTimer> workTimer;
    std::shared_ptr<engine::ProgressTimer> spoilTimer;  // none under the never-spoil prop
    std::shared_ptr<engine::Skeleton> skeleton;         // none when its files are missing
    std::shared_ptr<engine::Node> workTimerBase;
    std::shared_ptr<engine::Node> spoilTimerBase;  // or the never-spoil badge

    std::string machineID;  // "57", or "57-0" for a copy with files of its own
    int level = 0;
    int workTicks = 0;  // to make one item
    int workCount = 0;
    bool isWorking = false;
    int copyIndex = 0;     // among the machines of this kind, from 0
    int spoilTicks = 200;  // that a finished item keeps
    int spoilCount = 0;
    bool isSpoiled = false;
    bool hasItem = false;
    std::string itemID;  // made or held; several with "," between them
    int dishID = 0;      // the kind of plate that it feeds
    std::string machineType;
    bool isPlaced = false;  // only placed machines work
    std::shared_ptr<gameData> record;
    bool canSpoil = false;
    int linkCount = 1;
    int startAnimTicks = 0;  // after which the start animation gives way to the working one
    int endAnimTicks = 0;    // before the end, when the closing animation begins
    int flipX = 0;
    bool workSoundPlayed = false;
    std::shared_ptr<gameMachineVolumeName> sounds;  // none: the machine is silent
    bool workTimerShown = false;
    bool spoilTimerShown = false;
    int itemCount = 0;  // in a "multipleMachine"
    int stock = 0;      // servings left in a "stackMachine"
};
