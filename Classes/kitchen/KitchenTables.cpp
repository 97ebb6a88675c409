/*
 * Reads the kitchen files into records and answers questions about them. Each table ties a
 * column's name to the field it fills. Placements are loaded for one shop, item data for all shops
 * into one list, and lessons for the current shop and language.
 */
#include "kitchen/KitchenTables.h"

#include "data/town/GameShopDataMgr.h"
#include "frame/globals/LevelChoice.h"

// The names on the left must match the keys in the files; the order of the rows is free.
const Table<GameData> readKitchen{
    {"stage", &GameData::stage},
    {"name", &GameData::name},
    {"index", &GameData::index},
    {"x", &GameData::x},
    {"y", &GameData::y},
    {"scale", &GameData::scale},
    {"zorder", &GameData::zorder},
    {"type", &GameData::type},
    {"ID", &GameData::ID},
    {"productNum", &GameData::productNum},
    {"lvBindMachine", &GameData::lvBindMachine},
    {"lvBindMaterial", &GameData::lvBindMaterial},
    {"lvlUp", &GameData::lvlUp},
    {"boiled", &GameData::boiled},
    {"isFlipX", &GameData::isFlipX},
};

const Table<GameItemData> readKitchenItems{
    {"shopID", &GameItemData::shopID},
    {"ID", &GameItemData::ID},
    {"apx", &GameItemData::apx},
    {"apy", &GameItemData::apy},
    {"lookLvlUp", &GameItemData::lookLvlUp},
    {"material", &GameItemData::material},
};

const Table<CookTutorialData> readLessons{
    {"ID", &CookTutorialData::ID},
    {"index", &CookTutorialData::index},
    {"cmd", &CookTutorialData::cmd},
    {"dialog", &CookTutorialData::dialog},
    {"face", &CookTutorialData::face},
    {"pos", &CookTutorialData::pos},
    {"target", &CookTutorialData::target},
    {"waitEvent", &CookTutorialData::waitEvent},
    {"eventArg", &CookTutorialData::eventArg},
};

// The key is the shop: 14 reads gameData14.json.
void GameDataMgr::init() { records = readKitchen("gameData" + std::to_string(key) + ".json"); }

void GameItemDataMgr::init() {
    // Ids are looked up across all shops together, not within one.
    for (const int shop : GameShopDataMgr::getInstance()->getAllShopId()) loadFromJson(shop);
}

void GameItemDataMgr::loadFromJson(int shop) {
    const auto rows = readKitchenItems("gameItemInfo" + std::to_string(shop) + ".json");
    records.insert(records.end(), rows.begin(), rows.end());
}

Vec2 GameItemDataMgr::getAPById(const std::string& id) const {
    const auto item = getDataById(id);
    // An unknown id gets a default Vec2.
    return item ? Vec2{item->apx, item->apy} : Vec2();
}

bool GameItemDataMgr::isLookLvlUp(const std::string& id) const {
    const auto item = getDataById(id);
    // Only exactly 1 counts as yes.
    return item && item->lookLvlUp == 1;
}

std::shared_ptr<CookTutorialDataMgr> CookTutorialDataMgr::getInstance() {
    // The file's name serves as the key, so another shop or language asks for another table.
    return KeyedDataMgr::getInstance(languageFile("cookTutorial" + std::to_string(g_game_stage)));
}

void CookTutorialDataMgr::init() { records = readLessons(key); }

RefList<CookTutorialData> CookTutorialDataMgr::getDataSetByID(int id) const {
    RefList<CookTutorialData> steps = findAll(records, &CookTutorialData::ID, id);
    // Steps with the same index keep the order they were found in.
    std::stable_sort(steps.begin(), steps.end(), [](const auto& a, const auto& b) { return a->index < b->index; });
    return steps;
}
