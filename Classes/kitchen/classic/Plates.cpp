/*
 * Decides whether new items may join a plate, by comparing everything that would then lie on it
 * with the recipes of the current shop. A plate's contents start with its own dishID, so a
 * recipe's material has to name that number too. A refused item leaves the plate unchanged.
 */
#include "kitchen/classic/Plates.h"

#include "engine/base/Log.h"
#include "engine/stage/Node.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"

namespace {

// The order is that of text, not of numbers; it serves to compare lists and to bring equal items
// side by side.
std::vector<std::string> sorted(const std::string& items) {
    std::vector<std::string> list = utils::strSplit(items, ",");
    std::sort(list.begin(), list.end());
    return list;
}

bool takesRepeats(int dishID) { return dishID == 142 || dishID == 262 || dishID == 442; }

// The order of the items counts unless the recipe is free: "5,7,3" makes "5,3,7" only when free is
// 1.
bool makes(const std::string& items, const RecipeClass& recipe) {
    return recipe.material == items || (recipe.free == 1 && sorted(recipe.material) == sorted(items));
}

}  // namespace

bool detectIsRepeatedMaterial(const std::string& items) {
    const std::vector<std::string> list = sorted(items);
    return std::adjacent_find(list.begin(), list.end()) != list.end();
}

void emptyPlate(DishClass& plate) {
    if (plate.picture) std::exchange(plate.picture, nullptr)->removeFromParent();
    plate.itemID = 0;
    plate.contents = {plate.dishID};
}

// Plate 5 with 3 on it and "7" offered is checked as "5,3,7". The first recipe that fits wins.
bool addToPlate(DishClass& plate, const std::string& items, const RefList<RecipeClass>& recipes) {
    const std::string together = utils::intVecJoin(plate.contents, ",") + "," + items;
    log::debug("111501 %s", together);
    if (!takesRepeats(plate.dishID) && detectIsRepeatedMaterial(together)) return false;

    for (const auto& recipe : recipes) {
        if (recipe->shopID != g_game_stage || !makes(together, *recipe)) continue;
        log::debug("111501 fin one matched %d %s", recipe->ID, together);
        // Several items count as one step: "3,7" needs a recipe for both together, not one for 3
        // alone.
        for (const std::string& item : utils::strSplit(items, ",")) plate.contents.push_back(table::toInt(item));
        if (plate.picture) std::exchange(plate.picture, nullptr)->removeFromParent();
        plate.itemID = recipe->ID;
        return true;
    }
    return false;
}
