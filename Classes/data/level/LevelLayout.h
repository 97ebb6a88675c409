// What stands in the kitchen of a shop: its recipes, its objects with their places, and how its dishes are drawn.
#pragma once

#include "data/Table.h"

// A dish and what goes into it.
struct RecipeClass {
    int ID = 0;
    int shopID = 0;
    std::string material;  // ingredient ids, "," between them
    int free = 0;          // 1: the ingredients may come in any order
    int isFixDish = 0;     // 1: drawn from the pictures of its ingredients
};

// The place of one object of the classic kitchen.
struct gameData {
    int stage = 0;
    float x = 0;  // in heights of the picture, like `y` and `scale`
    float y = 0;
    float scale = 0;
    std::string type;  // "machine" and the other machine kinds, "dish", "item", ...; others are materials
    std::string ID;    // "machine12", "material3"
    std::string produced;
    int addMaterial = 0;
    int openMachine = 0;
    int zorder = 0;
    int index = 0;
    int dish = 0;
    int boiled = 0;
    std::string linkLvlMachine;
    int lvlUp = 0;
    int flipX = 0;
    std::string openNextMachine;
};

// A fixed picture of the kitchen.
struct gameBaseData {
    int stage = 0;
    float x = 0;
    float y = 0;
    float scale = 0;
    std::string ID;
    int zorder = 0;
    float apx = 0;
    float apy = 0;
};

// How the picture of a dish or an item is placed, and what its look depends on.
struct GameItemInfo {
    int shopID = 0;
    int ID = 0;
    float apx = 0;
    float apy = 0;
    int lookLvlUp = 0;
    std::string targetID;
    float extraScale = 1;
};

struct UILayoutItem {
    int marker = 1;
    int ID = 0;
    int index = 0;
    float x = 0;
    float y = 0;
    float scale = 0;
};

extern const Table<RecipeClass> readDishRecipeFromJson;           // recipe<shop>.json
extern const Table<gameData> readGameDataFromJson;                // gameData<shop>.json
extern const Table<gameBaseData> readGameBaseDataFromJson;        // gameBaseData<shop>.json
extern const Table<GameItemInfo> readGameItemInfoFromJsonToMemo;  // gameItemInfo<shop>.json
extern const Table<UILayoutItem> readMachinePosDataJson;
