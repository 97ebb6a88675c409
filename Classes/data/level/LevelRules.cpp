/*
 * Reads the star requirements, the ingredient-to-material links and the conditions for customers,
 * and lists the customers that share one lock type.
 */
#include "data/level/LevelRules.h"

const Table<lvlStarReqClass> readLvlStarReqInfoJson{
    ReadLog::announced,
    {
        {"level", &lvlStarReqClass::level},
        {"stars", &lvlStarReqClass::stars},
    },
};

const Table<recipeToMaterialInfo> readRecipeToMaterialInfoJson{
    {"ID", &recipeToMaterialInfo::ID},
    {"materialID", &recipeToMaterialInfo::materialID},
};

const Table<CustomerAppearInfo> readCustomerAppearInfoJson{
    {"ID", &CustomerAppearInfo::ID},
    {"lockType", &CustomerAppearInfo::lockType},
    {"shopID", &CustomerAppearInfo::shopID},
    {"mapLimit", &CustomerAppearInfo::mapLimit},
};

void CustomerDataMgr::init() { records = readCustomerAppearInfoJson("customerAppearInfo.json"); }

RefList<CustomerAppearInfo> CustomerDataMgr::getAllCustomerInfoByLockType(int lockType) const {
    // Only lockType is compared. For types 1 and 2 the caller must still check shopID or mapLimit
    // itself.
    return findAll(records, &CustomerAppearInfo::lockType, lockType);
}
