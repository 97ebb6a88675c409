// How items on a plate grow into what the shop serves.
#pragma once

#include <string>

#include "data/level/LevelLayout.h"
#include "kitchen/classic/DishClass.h"

bool detectIsRepeatedMaterial(const std::string& items);  // "," stands between them
void emptyPlate(DishClass& plate);                        // its picture goes too

// Puts an item, or several with "," between them, onto the plate if all that lies there then is a recipe of the
// current shop. The plate's old picture goes; the level draws the new one.
bool addToPlate(DishClass& plate, const std::string& items, const RefList<RecipeClass>& recipes);
