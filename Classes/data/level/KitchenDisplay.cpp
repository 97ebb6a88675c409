/*
 * Describes how the kitchen's sound names, animation times and drawing values are read from JSON.
 * Each entry pairs a key with the member that receives it, so a key must match the file's
 * spelling, while a member can be renamed freely along with its uses.
 */
#include "data/level/KitchenDisplay.h"

// ID is text because machine names and plate numbers share this table.
const Table<gameMachineVolumeName> readGameMachineVolumeNameJson{
    {"ID", &gameMachineVolumeName::ID},         {"stage0", &gameMachineVolumeName::stage0},
    {"stage1", &gameMachineVolumeName::stage1}, {"stage2", &gameMachineVolumeName::stage2},
    {"stage3", &gameMachineVolumeName::stage3}, {"stage4", &gameMachineVolumeName::stage4},
    {"stage5", &gameMachineVolumeName::stage5}, {"fail2", &gameMachineVolumeName::fail2},
    {"fail3", &gameMachineVolumeName::fail3},
};

const Table<gameMaterialVolumeName> readGameMaterialVolemeNameJson{
    {"ID", &gameMaterialVolumeName::ID},
    {"success", &gameMaterialVolumeName::success},
};

// The entries stand in another order than the members of the struct; this does no harm, since each
// pair names its own target.
const Table<machineAnimationTimeClass> readMachineAnimationTimeInfoJson{
    ReadLog::tagged,
    {
        {"former", &machineAnimationTimeClass::former},
        {"latter", &machineAnimationTimeClass::latter},
        {"animationName", &machineAnimationTimeClass::animationName},
    },
};

const Table<customerItemScaleClass> readCustomerItemScale{
    ReadLog::announced,
    {
        {"name", &customerItemScaleClass::name},
        {"scale", &customerItemScaleClass::scale},
        {"anchorpointY", &customerItemScaleClass::anchorpointY},
    },
};

// begin and end are names, while beginLoop and endLoop are numbers, so the two pairs can't be
// swapped without changing the struct's types.
const Table<MachineVolumeClass> readMachineVolumeJson{
    ReadLog::announced,
    {
        {"ID", &MachineVolumeClass::ID},
        {"begin", &MachineVolumeClass::begin},
        {"end", &MachineVolumeClass::end},
        {"beginLoop", &MachineVolumeClass::beginLoop},
        {"endLoop", &MachineVolumeClass::endLoop},
    },
};
