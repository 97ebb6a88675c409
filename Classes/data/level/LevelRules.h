// Rules that hold in every shop: the stars that open a level, the material behind an ingredient, who may come in.
#pragma once

#include "data/DataMgr.h"

struct lvlStarReqClass {
    int level = 0;  // counted over all shops: (shop - 1) * 40 + the level in the shop
    int stars = 0;  // the player must own
};

struct recipeToMaterialInfo {
    int ID = 0;  // as recipes name the ingredient
    int materialID = 0;
};

struct CustomerAppearInfo {
    int ID = 0;        // their skeleton is "customer_" and this number
    int lockType = 0;  // who may come: 0 always, 1 with a shop, 2 on a town map, 3 once the player owns them
    int shopID = 0;    // for 1: the map tile of that shop
    int mapLimit = 0;  // for 2: the town map, or -1 for any
};

extern const Table<lvlStarReqClass> readLvlStarReqInfoJson;             // lvlStarSeq.json
extern const Table<recipeToMaterialInfo> readRecipeToMaterialInfoJson;  // recipeToMaterial.json
extern const Table<CustomerAppearInfo> readCustomerAppearInfoJson;      // customerAppearInfo.json

struct CustomerDataMgr : DataMgr<CustomerDataMgr, CustomerAppearInfo> {
    void init();
    RefList<CustomerAppearInfo> getAllCustomerInfoByLockType(int lockType) const;
};
