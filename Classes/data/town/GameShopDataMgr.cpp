/*
 * Answers questions about shops by joining the shop table, which init() reads, with the player's
 * state held in globals. The lists of opened shops and stocked tiles are parsed from their text
 * whenever they are needed, so answers follow a change of the globals at once. Shop and tile
 * numbers are translated into each other through the table, with -1 for no match.
 */
#include "data/town/GameShopDataMgr.h"

#include "data/town/mapInfo.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/TownMap.h"

const Table<GameShopData> readShopInfoClass{
    {"ID", &GameShopData::ID},     {"tileID", &GameShopData::tileID},
    {"name", &GameShopData::name}, {"getMethod", &GameShopData::getMethod},
    {"lock", &GameShopData::lock}, {"starReq", &GameShopData::starReq},
    {"map", &GameShopData::map},
};

namespace {

std::vector<int> openedShops() { return utils::strSplitToInt(g_player_shopOpened, ","); }

bool contains(const std::vector<int>& numbers, int number) {
    return std::find(numbers.begin(), numbers.end(), number) != numbers.end();
}

bool standsOnMap(int tileID) {
    constexpr size_t buildings = 2;  // the third layer
    // The size is tested first: with fewer than three layers the index would be out of range, and
    // nothing counts as standing on the map.
    return g_mapInfo.size() > buildings && findBy(g_mapInfo[buildings]->tiles, &mapTileClass::tileId, tileID);
}

}  // namespace

void GameShopDataMgr::init() { records = readShopInfoClass(languageFile("allShop")); }

int GameShopDataMgr::getIdByTileId(int tileID) const {
    return lookUp(records, &GameShopData::tileID, tileID, &GameShopData::ID, -1);
}

int GameShopDataMgr::getTileIdById(int shop) const {
    return lookUp(records, &GameShopData::ID, shop, &GameShopData::tileID, -1);
}

bool GameShopDataMgr::isShopUnlocked(int shop) const { return contains(openedShops(), shop); }

bool GameShopDataMgr::hasUnlockedShopInMap(int map) const {
    return findBy(records, &GameShopData::map, map) != nullptr;
}

bool GameShopDataMgr::isShopOwned(int shop) const {
    if (isShopUnlocked(shop)) return true;
    const int tileID = getTileIdById(shop);
    // -1 means no row or no building, and must not be searched for among the tiles.
    return tileID != -1 && (contains(utils::strSplitToInt(g_player_tiles, ","), tileID) || standsOnMap(tileID));
}

bool GameShopDataMgr::isShopOnTileOwned(int tileID) const {
    const int shop = getIdByTileId(tileID);
    return shop != -1 && isShopOwned(shop);
}

bool GameShopDataMgr::isShopInCurMap(int shop) const {
    const int tileID = getTileIdById(shop);
    return tileID != -1 && standsOnMap(tileID);
}

bool GameShopDataMgr::isAllMainThreadShopUnlocked() const {
    const std::vector<int> opened = openedShops();
    // Shops with another `getMethod` never hold this back, and an empty table gives true.
    return std::all_of(records.begin(), records.end(),
                       [&](const auto& shop) { return shop->getMethod != 0 || contains(opened, shop->ID); });
}

int GameShopDataMgr::getCurShop() const {
    int furthest = -1;
    int current = -1;
    for (const int id : openedShops()) {
        const auto shop = getDataById(id);
        // Starting from -1 lets a shop that requires 0 stars win. The comparison is strict, so of
        // two opened shops with equal `starReq` the one listed first stays.
        if (!shop || shop->getMethod != 0 || shop->starReq <= furthest) continue;
        furthest = shop->starReq;
        current = id;
    }
    return current;
}

int GameShopDataMgr::getNextShopOfMainShop(int shop) const {
    const std::vector<int> opened = openedShops();
    // The search follows the order of the opened list, not the size of the numbers: after shop 2,
    // "1,4,3" gives 4.
    const auto next = std::find_if(opened.begin(), opened.end(), [&](int id) { return id > shop; });
    return next == opened.end() ? -1 : *next;
}

std::vector<int> GameShopDataMgr::getAllShopId() const {
    std::vector<int> ids;
    for (const auto& shop : records) ids.push_back(shop->ID);
    return ids;
}
