/*
 * Keeps the player's props, tiles and shop currencies inside the texts that hold them. A change to
 * props or tiles reads the whole "id-count" text into a map, adjusts one entry and writes
 * everything back, so the entries end up sorted by id. A currency balance is changed in the shop's
 * own record instead.
 */
#include "frame/player/Inventory.h"

#include "data/Records.h"
#include "data/level/stageDetailInfo.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Sums.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"

namespace {

std::map<int, int> counts(const std::string& text) {
    std::map<int, int> counts;
    for (const utils::IdNumber& entry : utils::idNumbers(text)) {
        if (const std::optional<int> id = utils::toInt(entry.id)) counts[*id] = entry.number;
    }
    return counts;
}

// An id that isn't there yet starts at 0. A count of 3 with a delta of -5 ends at 0.
void add(std::map<int, int>& counts, int id, int delta) { counts[id] = std::max(0, utils::sum(counts[id], delta)); }

std::string toText(const std::map<int, int>& counts) {
    std::vector<std::string> entries;
    for (const auto& [id, count] : counts) entries.push_back(std::to_string(id) + "-" + std::to_string(count));
    return utils::strVecJoin(entries, ",");
}

}  // namespace

int getItemNum(int item) {
    for (const utils::IdNumber& entry : utils::idNumbers(g_totalItems)) {
        if (utils::toInt(entry.id) == item) return entry.number;
    }
    return 0;
}

void addItemNum(int item, int delta) {
    std::map<int, int> items = counts(g_totalItems);
    add(items, item, delta);
    g_totalItems = toText(items);
}

std::string stockWith(const std::string& stock, int tile, int delta) {
    std::map<int, int> tiles = counts(stock);
    add(tiles, tile, delta);
    // Only the tile that was changed is dropped at zero. Props go without this step and keep an
    // entry such as "12-0".
    std::erase_if(tiles, [&](const auto& entry) { return entry.first == tile && entry.second == 0; });
    return tiles.empty() ? "0" : toText(tiles);
}

void addStockTile(int tile, int delta) { g_player_tiles = stockWith(g_player_tiles, tile, delta); }

int addCurrency(int stage, int delta) {
    const auto shop = findBy(g_player_currencyInfo, &stageDetailInfo::stageID, stage);
    if (!shop) return 0;
    const int balance = utils::sum(utils::safeStoi(shop->detail, 0), delta);
    shop->detail = std::to_string(balance);
    return balance;
}
