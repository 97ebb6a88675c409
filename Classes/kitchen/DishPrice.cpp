#include "kitchen/DishPrice.h"

#include "data/LevelPrices.h"
#include "frame/Globals.h"
#include "frame/Strings.h"

int getMaterialIDFromRecipe(const RefList<recipeToMaterialInfo>& links, int ingredient) {
    return lookUp(links, &recipeToMaterialInfo::ID, ingredient, &recipeToMaterialInfo::materialID, 0);
}

int calculateOneMaterialPrice(int materialID, int level) {
    for (const auto& material : g_allMaterialPriceInfo) {
        if (material->materialID != materialID || material->stage != g_game_stage) continue;
        const std::vector<std::string> prices = utils::strSplit(material->prices, ",");
        return level >= 1 && size_t(level) <= prices.size() ? table::toInt(prices[level - 1]) : 0;
    }
    return 0;
}

void calculateRecipePrice(const RefList<RecipeClass>& recipes, const RefList<recipeToMaterialInfo>& links) {
    std::map<int, int> levels;
    for (const auto& [id, level] : utils::idNumbers(g_currentStage_MaterialStr))
        levels.emplace(table::toInt(id), level);

    g_currentStage_dishPrices.clear();
    for (const auto& recipe : recipes) {
        int price = 0;
        for (const std::string& ingredient : utils::strSplit(recipe->material, ",")) {
            const int material = getMaterialIDFromRecipe(links, table::toInt(ingredient));
            const auto level = levels.find(material);
            price += calculateOneMaterialPrice(material, level == levels.end() ? 1 : level->second);
        }
        g_currentStage_dishPrices.push_back(std::make_shared<DishPrice>(DishPrice{recipe->ID, price}));
    }
}
