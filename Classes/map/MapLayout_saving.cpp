// The stock, and keeping the town. The server takes town and stock in one request, so that no tile is ever in both or
// in neither; until it has, the map knows by how much it is ahead.
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Inventory.h"
#include "map/MapLayout.h"
#include "map/edit/MapEditLayout_UI.h"
#include "net/Message.h"

namespace {

constexpr int SaveTown = 201;
constexpr int SaveWaitTag = 201;

// The next hub builds its map from `g_mapInfo` as this one left it, without asking the server again. Whatever replaces
// that town ends this.
struct {
    std::weak_ptr<mapInfo> town;
    TileCounts onServer;
} leftBehind;

}  // namespace

void MapLayout::calculateStockTiles() { g_player_stockTiles = g_player_tiles; }

void MapLayout::changeStock(int tileId, int delta) {
    addStockTile(tileId, delta);
    calculateStockTiles();
    auto* const storehouse = isOnStage() ? parent()->child<MapEditLayout_UI>("MapEditLayout_UI") : nullptr;
    if (!storehouse) return;
    delta > 0 ? storehouse->addTileCaseNum(tileId, delta) : storehouse->reduceTileCaseNum(tileId, -delta);
}

std::string MapLayout::convertMapInfoClsToString() const {
    RefList<mapTileClass> tiles = _placed;
    tiles.insert(tiles.end(), _unknown.begin(), _unknown.end());
    return writeMapString(tiles);
}

void MapLayout::savePlayerMap(bool send) {
    cancelEdit();  // nobody has said that the tile in the hand may stay where it is
    if (!_loaded || _mode != OwnTown) return;
    const std::string town = convertMapInfoClsToString();
    if (town == _lastSaved) return;
    g_mapInfo = readMapString(_lastSaved = town);
    if (!send) return;

    request(SaveTown, _mapId, town, g_player_tiles);
    _lastSent = countTiles(g_mapInfo);
    stopAction(SaveWaitTag);
    utils::runInDelay([this] { _lastSaved.clear(); }, MapWork::Patience, this, SaveWaitTag);
}

void MapLayout::receiveSaveResult(bool saved) {
    stopAction(SaveWaitTag);
    if (!saved) _lastSaved.clear();
    if (saved && _lastSent) _onServer = *_lastSent;
}

void MapLayout::leaveTownForNextHub() {
    // A town that nothing has changed stays as the server told it, with the trash that the story doesn't show yet.
    cancelEdit();
    if (!_lastSaved.empty() || convertMapInfoClsToString() != _asBuilt) savePlayerMap(false);
    if (!_loaded || g_mapInfo.empty()) return;
    const bool answerOwed = isRunningAction(SaveWaitTag);  // most saves are taken
    leftBehind = {g_mapInfo.front(), answerOwed ? *_lastSent : _onServer};
}

void MapLayout::takeOverTown() {
    const bool left = !g_mapInfo.empty() && g_mapInfo.front() == leftBehind.town.lock();
    _onServer = left ? leftBehind.onServer : countTiles(g_mapInfo);
    calculateStockTiles();
}

void MapLayout::receiveTown() {
    if (!_loaded) createMap();
    _onServer = countTiles(g_mapInfo);
}

TileCounts MapLayout::unsavedPlacements() const {
    TileCounts ahead;
    for (const auto* tiles : {&_placed, &_unknown}) {
        for (const Tile& tile : *tiles) ++ahead[tile->tileId];
    }
    for (const auto& [id, count] : _onServer) ahead[id] -= count;
    std::erase_if(ahead, [](const auto& entry) { return entry.second == 0; });
    return ahead;
}

void MapLayout::receiveStock() {
    for (const auto& [id, count] : unsavedPlacements()) addStockTile(id, -count);
    calculateStockTiles();
}

// The map is left for the other one, and the server keeps it as it last had it.
void MapLayout::forgetUnsavedEdits() {
    cancelEdit();
    for (const auto& [id, count] : unsavedPlacements()) addStockTile(id, count);
    calculateStockTiles();
}
