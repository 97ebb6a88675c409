/*
 * Adds up the price of each recipe: every ingredient leads through the links to a material, and
 * the material with its level to a price in the current shop. The sums replace what
 * g_currentStage_dishPrices held before.
 */
#include "kitchen/DishPrice.h"

#include "data/level/LevelPrices.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"

int getMaterialIDFromRecipe(const RefList<recipeToMaterialInfo>& links, int ingredient) {
    return lookUp(links, &recipeToMaterialInfo::ID, ingredient, &recipeToMaterialInfo::materialID, 0);
}

int calculateOneMaterialPrice(int materialID, int level) {
    for (const auto& material : g_allMaterialPriceInfo) {
        if (material->materialID != materialID || material->stage != g_game_stage) continue;
        return table::toInt(valueAtLevel(material->prices, level));
    }
    return 0;
}

void calculateRecipePrice(const RefList<RecipeClass>& recipes, const RefList<recipeToMaterialInfo>& links) {
    std::map<int, int> levels;
    // Of a material listed twice, emplace keeps the first entry.
    for (const auto& [id, level] : utils::idNumbers(g_currentStage_MaterialStr))
        levels.emplace(table::toInt(id), level);

    g_currentStage_dishPrices.clear();
    for (const auto& recipe : recipes) {
        int price = 0;
        for (const std::string& ingredient : utils::strSplit(recipe->material, ",")) {
            const int material = getMaterialIDFromRecipe(links, table::toInt(ingredient));
            // A material that the list lacks counts at level 1. Two ingredients worth 3 and 4 make
            // a dish of 7.
            price += calculateOneMaterialPrice(material, lookUp(levels, material, 1));
        }
        g_currentStage_dishPrices.push_back(std::make_shared<DishPrice>(DishPrice{recipe->ID, price}));
    }
}
