// What each dish of the current shop brings, by the levels of the materials that go into it.
#pragma once

#include "data/level/LevelLayout.h"
#include "data/level/LevelRules.h"

struct DishPrice {
    int recipeId = 0;
    int price = 0;  // in coins
};

// Fills `g_currentStage_dishPrices` anew, a price for each recipe.
void calculateRecipePrice(const RefList<RecipeClass>& recipes, const RefList<recipeToMaterialInfo>& links);

// 0 for what the current shop has no price for.
int calculateOneMaterialPrice(int materialID, int level);
// The material behind an ingredient; 0 when there is none.
int getMaterialIDFromRecipe(const RefList<recipeToMaterialInfo>& links, int ingredient);
