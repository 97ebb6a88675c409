/*
 * Describes how a shop's recipes, kitchen objects, fixed pictures and item placements are read
 * from JSON. The tables only pair keys with members, and the one extra step, for GameItemInfo,
 * logs a value. Lists and positions therefore reach their users in the form that the files have.
 */
#include "data/level/LevelLayout.h"

#include "engine/base/Log.h"

// material stays one text, such as "3,8", and has to be split before single ingredients can be
// compared.
const Table<RecipeClass> readDishRecipeFromJson{
    ReadLog::announced,
    {
        {"ID", &RecipeClass::ID},
        {"isFixDish", &RecipeClass::isFixDish},
        {"shopID", &RecipeClass::shopID},
        {"material", &RecipeClass::material},
        {"free", &RecipeClass::free},
    },
};

// x, y and scale are not turned into pixels here. On a picture 640 high, an x of 0.5 means 320,
// which the user of the record must work out.
const Table<gameData> readGameDataFromJson{
    ReadLog::located,
    {
        {"index", &gameData::index},
        {"type", &gameData::type},
        {"ID", &gameData::ID},
        {"stage", &gameData::stage},
        {"x", &gameData::x},
        {"y", &gameData::y},
        {"zorder", &gameData::zorder},
        {"scale", &gameData::scale},
        {"produced", &gameData::produced},
        {"addMaterial", &gameData::addMaterial},
        {"openMachine", &gameData::openMachine},
        {"dish", &gameData::dish},
        {"boiled", &gameData::boiled},
        {"linkLvlMachine", &gameData::linkLvlMachine},
        {"lvlUp", &gameData::lvlUp},
        {"flipX", &gameData::flipX},
        {"openNextMachine", &gameData::openNextMachine},
    },
};

// Unlike gameData, these records carry an anchor point in apx and apy.
const Table<gameBaseData> readGameBaseDataFromJson{
    ReadLog::checked,
    {
        {"ID", &gameBaseData::ID},
        {"stage", &gameBaseData::stage},
        {"x", &gameBaseData::x},
        {"y", &gameBaseData::y},
        {"zorder", &gameBaseData::zorder},
        {"scale", &gameBaseData::scale},
        {"apx", &gameBaseData::apx},
        {"apy", &gameBaseData::apy},
    },
};

const Table<GameItemInfo> readGameItemInfoFromJsonToMemo{
    ReadLog::announced,
    {
        {"ID", &GameItemInfo::ID},
        {"shopID", &GameItemInfo::shopID},
        {"lookLvlUp", &GameItemInfo::lookLvlUp},
        {"apx", &GameItemInfo::apx},
        {"apy", &GameItemInfo::apy},
        {"targetID", &GameItemInfo::targetID},
        {"extraScale", &GameItemInfo::extraScale},
    },
    [](GameItemInfo& item) {
        // The format expects an int, so a change of lookLvlUp's type must change %d too.
        engine::log::debug("111601 %d", item.lookLvlUp);
        // The result is the same for each item, whatever its values.
        return true;
    },
};

// marker has no key in this table, so nothing here replaces its initial 1.
const Table<UILayoutItem> readMachinePosDataJson{
    ReadLog::checked,
    {
        {"ID", &UILayoutItem::ID},
        {"index", &UILayoutItem::index},
        {"x", &UILayoutItem::x},
        {"y", &UILayoutItem::y},
        {"scale", &UILayoutItem::scale},
    },
};
