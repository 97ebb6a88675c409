/*
 * Fills global price rows and an owner string, prices a small menu, and checks that a recipe costs
 * the sum of its materials' prices at the owned levels, read back from a global list.
 */
#include "kitchen/DishPrice.h"

#include "data/level/LevelPrices.h"
#include "frame/globals/LevelChoice.h"

namespace {

template <class Record>
RefList<Record> listOf(std::initializer_list<Record> records) {
    RefList<Record> list;
    for (const Record& record : records) list.push_back(std::make_shared<Record>(record));
    return list;
}

TEST(DishPrice, GrowsWithTheLevelsOfItsMaterials) {
    g_game_stage = 1;
    // The row of stage 2 stands first, so a lookup by material alone would find 900.
    g_allMaterialPriceInfo = listOf<MaterialPriceInfo>({
        {.stage = 2, .materialID = 7, .prices = "900,900"},
        {.stage = 1, .materialID = 7, .prices = "10,15,20"},
        {.stage = 1, .materialID = 9, .prices = "8,12"},
    });
    const auto links = listOf<recipeToMaterialInfo>({{2, 7}, {5, 9}});
    // The links lead 2 to material 7 and 5 to material 9. A level past the list ("7-4") adds
    // nothing, a material that isn't owned counts at level 1, and parts without a link, like x and
    // 6, are skipped.
    const struct {
        const char* owned;
        const char* recipe;
        int price;
    } cases[] = {
        {"7-2,9-1", "2,5", 15 + 8}, {"7-2", "2,5", 15 + 8}, {"7-4,9-2", "2,5", 12},
        {"7-3", "2,2", 20 + 20},    {"7-0,9,-", "2,5", 8},  {"", "2,,x,6", 10},
    };
    for (const auto& [owned, recipe, price] : cases) {
        g_currentStage_MaterialStr = owned;
        calculateRecipePrice(listOf<RecipeClass>({{.ID = 11, .material = recipe}, {.ID = 12}}), links);
        // The second recipe names no materials and still gets an entry.
        ASSERT_EQ(g_currentStage_dishPrices.size(), 2u);
        EXPECT_EQ(g_currentStage_dishPrices[0]->recipeId, 11);
        EXPECT_EQ(g_currentStage_dishPrices[0]->price, price) << owned << " " << recipe;
    }
}

}  // namespace
