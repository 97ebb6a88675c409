// What the player owns in a shop, as the server lists it, turned into the machines and plates of a level.
#pragma once

#include <string_view>

#include "data/level/KitchenDisplay.h"
#include "data/level/LevelLayout.h"
#include "kitchen/classic/DishClass.h"
#include "kitchen/classic/MachineClass.h"

// What a shop's files say about its classic kitchen.
struct KitchenFiles {
    RefList<gameData> objects;
    RefList<gameMachineVolumeName> machineSounds;  // and those of plates
    RefList<gameMaterialVolumeName> materialSounds;
    RefList<machineAnimationTimeClass> animationTimes;
};

// From "12-2-3,16-1-1", id-count-level: a record for each copy of the machines that the level uses, without nodes yet.
RefList<MachineClass> readPlayerGameDataFromServer(std::string_view machines, const KitchenFiles& files);
// From "101-3", id-count: the plates that one of these machines feeds.
RefList<DishClass> readPlayerDishDataFromServer(std::string_view plates, const RefList<MachineClass>& machines,
                                                const KitchenFiles& files, float unit);

// Fills `g_currentStage_dishPrices` in shops whose recipes name their materials themselves.
void calculateRecipePrice1(const RefList<RecipeClass>& recipes);
int getMaxLvInfo(int materialID);  // how many levels a material has

// The player's level of "material3" in this shop.
std::optional<int> ownedMaterialLevel(std::string_view name);

// Whether a text of the server's may become a part of a file's name.
bool isPlainId(std::string_view id);
