// The stock, and keeping the town.
#include "frame/globals/CustomEvents.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Inventory.h"
#include "map/MapLayout.h"
#include "map/edit/MapEditLayout_UI.h"
#include "map/rules/TownOnServer.h"
#include "net/Message.h"

namespace {

// What the player does now counts, whoever has arranged the town that it is done to.
void takeServersTownAsOurs() {
    if (townOnServer.isKnown() && !isAnswerOwed(nullptr, MapWork::Save))
        townOnServer.ours = {{*townOnServer.town, *townOnServer.stock}};
}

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

    const bool hasSavedAll = std::exchange(townOnServer.save, TownOnServer::Due) != TownOnServer::Due;
    townOnServer.refused.clear();
    if (!sameArrangement(g_mapInfo, readMapString(_beforeEdit)))
        takeServersTownAsOurs();
    else if (hasSavedAll && townOnServer.ours.empty())  // who only looked in has changed nothing
        townOnServer.ours = {{town, g_player_tiles}};
    askWhatIsUnknown();
    sendTown();
}

// No other town takes the place of one that may have to be saved.
void MapLayout::setEditMode(bool on) {
    _editMode = on;
    if (!on || !_loaded) return;
    _destination.reset();
    _beforeEdit = convertMapInfoClsToString();
    askWhatIsUnknown();  // what was bought shows only beside a town that is known
    townOnServer.save = std::max(townOnServer.save, TownOnServer::DueIfOther);
    if (townOnServer.isArrangedAs(readMapString(_beforeEdit))) takeServersTownAsOurs();
}

void MapLayout::askWhatIsUnknown() {
    if (!townOnServer.isKnown() && !MapWork::isOut()) MapWork::askForTown();
}

// A town that was built on a guess would bring back trash that is cleared, or have a tile twice.
void MapLayout::sendTown() {
    if (!_loaded || !townOnServer.isKnown() || MapWork::isOut() || !canSendRequest()) return;
    const std::string town = convertMapInfoClsToString();
    const auto due = std::exchange(townOnServer.save, TownOnServer::NotDue);
    const bool isOther = !townOnServer.isArrangedAs(readMapString(town));
    if (isOther && !townOnServer.isOurs()) return showTownOnServer();
    if (due == TownOnServer::DueIfOther && (!isOther || town + g_player_tiles == townOnServer.refused)) return;
    townOnServer.ours = {{*townOnServer.town, *townOnServer.stock}, {town, g_player_tiles}};
    g_mapInfo = readMapString(_lastSaved = town);
    requestFor(parent(), MapWork::Save, _mapId, town, g_player_tiles);
}

void MapLayout::showTownOnServer() {
    g_mapInfo = readMapString(*townOnServer.town);
    townOnServer.ours = {{*townOnServer.town, *townOnServer.stock}};
    _lastSaved.clear();
    if (!isOnStage()) return;  // the next hub shows it
    createMap();
    countStock();
    dispatchEvent(Events::StatesRenewed);
}

void MapLayout::sendDueSave() {
    if (townOnServer.save != TownOnServer::NotDue && !_editMode) sendTown();
}

void MapLayout::receiveSaveResult(const Reply& reply) {
    if (!reply.ok()) {  // it has other tiles than the game thinks
        townOnServer.refused = reply.asked(1) + reply.asked(2);
        loseSave();
    }
    if (!townOnServer.isKnown()) return MapWork::askForTown();
    if (reply.asked(1).empty()) return;
    if (reply.askedNumber(0) == townOnServer.map) townOnServer.town = reply.asked(1);
    townOnServer.stock = reply.asked(2);
    countStock();
}

void MapLayout::loseSave() {
    _lastSaved.clear();
    townOnServer.doubtSave();
}

void MapLayout::travelTo(int map) {
    _destination = map;
    askWhatIsUnknown();
}

void MapLayout::leaveTownForNextHub() {
    // A town that nothing has changed stays as the server told it, with the trash that the story doesn't show yet. What
    // the player has done in edit mode goes out now: the game may be closing.
    if (!_lastSaved.empty() || convertMapInfoClsToString() != _asBuilt) savePlayerMap(_editMode);
    // The answer will find nobody.
    if (isAnswerOwed(nullptr, MapWork::Save)) townOnServer.doubtSave();
    if (MapWork::isOut()) townOnServer.forget();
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
