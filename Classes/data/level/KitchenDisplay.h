// The kitchen's sounds, and a few display values of its machines and finished orders.
#pragma once

#include "data/Table.h"

// The sounds of one machine kind, as names without ".mp3"; "0" and "null" are no sound.
struct gameMachineVolumeName {
    std::string ID;  // "machine3", or the number of a plate
    std::string stage0;
    std::string stage1;  // the product spoils
    std::string stage2;  // an item leaves
    std::string stage3;  // work starts
    std::string stage4;  // the product is finished
    std::string stage5;  // a material opens or fills it
    std::string fail2;   // refused: the target is busy, or nobody takes the item
    std::string fail3;   // refused: the material fits no recipe
};

struct gameMaterialVolumeName {
    std::string ID;  // "material52"
    std::string success;
};

struct machineAnimationTimeClass {
    std::string animationName;  // "machine12"
    int former = 0;
    int latter = 0;
};

// How the picture of a finished order is drawn in a customer's bubble.
struct customerItemScaleClass {
    std::string name;
    float scale = 0;
    float anchorpointY = 0;
};

struct MachineVolumeClass {
    std::string ID;
    std::string begin;
    int beginLoop = 0;
    std::string end;
    int endLoop = 0;
};

extern const Table<gameMachineVolumeName> readGameMachineVolumeNameJson;         // gameMachineVolumeName.json
extern const Table<gameMaterialVolumeName> readGameMaterialVolemeNameJson;       // gameMaterialVolumeName.json
extern const Table<machineAnimationTimeClass> readMachineAnimationTimeInfoJson;  // machineAnimationTime.json
extern const Table<customerItemScaleClass> readCustomerItemScale;                // customerItemScale.json
extern const Table<MachineVolumeClass> readMachineVolumeJson;
