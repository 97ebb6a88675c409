// The stock, and keeping the town.
#include "frame/globals/TownMap.h"
#include "frame/player/Inventory.h"
#include "map/MapLayout.h"
#include "map/edit/MapEditLayout_UI.h"
#include "map/rules/TownOnServer.h"
#include "net/Message.h"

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

    townOnServer.isSaveDue = true;
    if (!townOnServer.isKnown() && !MapWork::isOut()) MapWork::askForTown();
    sendTown();
}

// A town that was built on a guess would bring back trash that is cleared, or have a tile twice.
void MapLayout::sendTown() {
    if (!townOnServer.isKnown() || MapWork::isOut() || !canSendRequest()) return;
    townOnServer.isSaveDue = false;
    _lastSaved = convertMapInfoClsToString();
    requestFor(parent(), MapWork::Save, _mapId, _lastSaved, g_player_tiles);
}

void MapLayout::receiveSaveResult(const Reply& reply) {
    if (!reply.ok()) _lastSaved.clear();
    if (!townOnServer.isKnown()) return MapWork::askForTown();
    if (!reply.ok() || reply.asked(1).empty()) return;
    if (reply.askedNumber(0) == townOnServer.map) townOnServer.town = countTiles(readMapString(reply.asked(1)));
    townOnServer.stock = reply.asked(2);
    countStock();
}

void MapLayout::loseSave() {
    _lastSaved.clear();
    townOnServer.forget();
}

void MapLayout::leaveTownForNextHub() {
    // A town that nothing has changed stays as the server told it, with the trash that the story doesn't show yet.
    if (!_lastSaved.empty() || convertMapInfoClsToString() != _asBuilt) savePlayerMap(false);
    if (MapWork::isOut()) townOnServer.forget();  // the answer will find nobody
}

void MapLayout::receiveTown() {
    if (!_loaded) createMap();
    for (const Tile& tile : RefList<mapTileClass>(_placed)) {
        const Tile told = sameTile(g_mapInfo, *tile);
        const int trash = told && showsTrash() ? told->trashId : 0;
        if (told && (told->preTileId != tile->preTileId || trash != tile->trashId))
            renewTile(tile, told->preTileId, trash);
    }
    countStock();
}

void MapLayout::receiveStock() { countStock(); }

void MapLayout::countStock() {
    const TileCounts standing = countTiles(readMapString(convertMapInfoClsToString()));
    if (const auto left = townOnServer.stockBeside(standing)) g_player_tiles = *left;
    calculateStockTiles();
}
