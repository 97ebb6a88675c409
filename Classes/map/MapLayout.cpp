/*
 * Builds the town out of shared layer data, drives it frame by frame and takes it down. init()
 * loads the pictures, the land and the tile catalogue, then createMap() copies the shared tiles,
 * gives them sprites and starts the walkers; it can run again for a fresh build. After that,
 * update() polls shared variables for the settle signal and the pressed button, sends a due save
 * and starts a waiting journey. Leaving the map first gives up the tile in the player's hand.
 */
#include "map/MapLayout.h"

#include "data/town/GameShopDataMgr.h"
#include "data/town/TownPlacement.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "map/edit/EditMapPopUpLayout_UI.h"
#include "map/rules/TownOnServer.h"
#include "map/walkers/NpcMgr.h"
#include "net/Inbox.h"

namespace {

constexpr const char* TaskThatBringsTrash = "1029";
constexpr int PopupZ = 999999;
constexpr float PopupDelay = 0.2f;  // by then the hub has taken the map

constexpr int SettleCode = 2;  // of `g_layout_specialCode`

std::vector<int> areasOf(const std::string& list) {
    std::vector<int> areas;
    for (const std::string& piece : utils::strSplit(list, ",")) {
        // Pieces that are no number are dropped: "3,x,7" gives 3 and 7.
        if (const std::optional<int> area = utils::toInt(piece)) areas.push_back(*area);
    }
    return areas;
}

}  // namespace

MapLayout::MapLayout() : _grid(visibleSize().width) {}

bool MapLayout::init(int mode) {
    if (!BaseLayout::init()) return false;
    _mode = mode;
    _mapId = g_map_currentID;
    _touchBlocked = mode != VisitedTown;
    loadFixedResources();
    readAllMapInfoFromJson();

    // Has to exist before createMap(), which hides it. It is not a child of the map, so
    // removeAllChildren() there leaves it alone.
    _popup = make<EditMapPopUpLayout_UI>();
    _popup->setVisible(false);
    _popup->setPosition(visibleSize().center());
    g_map_clostBtnTouchEnable = true;

    setContentSize(_grid.size());
    setBackground(White);
    createMap();

    if (mode == OwnTown) {
        countStock();
        listen(Events::TileRenovate, [this](const EventData&) { onTileRenovate(); });
        // The event brings the whole list of opened areas again; those opened earlier return at
        // once from unlockBigArea().
        listen(Events::StatesRenewed, [this](const EventData&) {
            for (const int area : areasOf(g_player_MapAreaOpened)) unlockBigArea(area);
        });
    }
    log::debug("052901 road size %d", countRoadCells(_layers));
    listenTouches({.began = [this](Touches& touches) { onTouchesBeganNew(touches.all); },
                   .moved = [this](Touches& touches) { onTouchesMovedNew(touches.all); },
                   .ended = [this](Touches& touches) { onTouchesEndedNew(touches.all); }});
    scheduleUpdate();
    return true;
}

void MapLayout::loadFixedResources() {
    const std::string map = std::to_string(_mapId);
    _atlasGroup = "MapLayout";
    _extraAtlases = {"mapLayout_UI", "preTile" + map, "trashTile"};
    for (const int shop : GameShopDataMgr::getInstance()->getAllShopId())
        _extraAtlases.push_back("banner" + std::to_string(shop));
    loadAssets();
    // Map 0 reads "tempTest.json" without a number, map 1 reads "tempTest1.json". The atlas name
    // above does carry the 0.
    g_player_decorateTile = readDecorateTileInfoJson("tempTest" + (_mapId ? map : "") + ".json");
}

void MapLayout::readAllMapInfoFromJson() {
    // The opened areas belong to the owner of the town that shows, so a visit takes the friend's
    // list.
    _land = Land(readMapInfoFromJson("mapInfos" + std::to_string(_mapId) + ".json"),
                 areasOf(_mode == VisitedTown ? g_map_friendAreaOpened : g_player_MapAreaOpened));
    loadAllTiles(languageFile("allTileProperties"));
}

bool MapLayout::showsTrash() const { return _mode == VisitedTown || taskFinish(TaskThatBringsTrash); }

// Makes new tile objects, so that moving or flipping one leaves the shared town as it was until a
// save. Cells lose their fraction (3.7 becomes 3), and trash becomes 0 while showsTrash() is
// false.
void MapLayout::storePlayerTileIntoSets() {
    _layers.clear();
    for (const auto& layer : _mode == VisitedTown ? g_otherPlayer_mapInfo : g_mapInfo) {
        mapInfo& copy = *_layers.emplace_back(std::make_shared<mapInfo>(mapInfo{layer->layer}));
        for (const Tile& tile : layer->tiles) {
            copy.tiles.push_back(mapTileClass::create(
                tile->tileId, tile->uniqueId, layer->layer, {std::trunc(tile->tileCor.x), std::trunc(tile->tileCor.y)},
                tile->variant, tile->flipped, tile->preTileId, showsTrash() ? tile->trashId : 0));
        }
    }
}

void MapLayout::createMap() {
    // Comes before the lists are cleared and the children removed, because giving up a tile still
    // needs its sprite and its place in _placed.
    cancelEdit();
    _popup->setVisible(false);
    _placed.clear(), _unknown.clear(), _trash.clear(), _ruleCells.clear();
    storePlayerTileIntoSets();
    _loaded = !_layers.empty() && !g_tileProperties.empty();
    removeAllChildren();

    createBackgroundMap();
    // During init() the map has no parent yet, hence the delay. The parent() test keeps a second
    // build from adding the window twice.
    const auto addPopup = [this] {
        if (_mode == OwnTown && !_popup->parent()) parent()->addChild(_popup, PopupZ, "EditMapPopUpLayout_UI");
    };
    utils::runInDelay(addPopup, PopupDelay, this);
    for (const auto& layer : _layers) {
        for (const Tile& tile : layer->tiles) createOneTileByMapTileClass(tile, "", false);
    }
    createTotalDecorateTile();
    _asBuilt = convertMapInfoClsToString();

    _npcMgr = NpcMgr::create(*this);
    _npcMgr->startGenNpc();
}

void MapLayout::update(float) {
    if (_npcMgr) _npcMgr->cullInvisibleNpc();
    if (_editMode && g_layout_specialCode == SettleCode) {
        // Cleared before settling, so one signal settles one tile. Outside edit mode the code is
        // left standing.
        g_layout_specialCode = 0;
        log::debug("111802 g_layout_specialCode 2");
        tileSettleConfirm();
    }
    // The exchange empties the button in each frame, so a value other than SaveAndLeave is used up
    // too.
    if (_mode == OwnTown && std::exchange(g_mapLayout_btnType, 0) == SaveAndLeave) leaveEditMode();
    if (_mode == OwnTown) sendDueSave();
    // A journey waits until no save is due. The destination is emptied as it is read, so it is
    // requested once.
    if (_destination && townOnServer.save == TownOnServer::NotDue)
        request(MapWork::TownState, *std::exchange(_destination, {}));
    discardMapReplies();
}

void MapLayout::leaveEditMode() {
    movePersonAppear();
    savePlayerMap(true);
    removeRuleTiles();
    g_mainScene_UI = false;
}

void MapLayout::movePersonAppear() {
    if (_npcMgr) _npcMgr->setAllVisible(true);
}

void MapLayout::movePersonDisappear() {
    if (_npcMgr) _npcMgr->setAllVisible(false);
}

void MapLayout::onExit() {
    _npcMgr.reset();
    unlistenAll();
    // A tile from the stock goes back there and a picked-up one returns to its cell, so the town
    // is handed on below without a half-placed tile.
    cancelEdit();
    // The player may be on the way to another one, whose tiles are there already.
    if (_mode == OwnTown && _mapId == g_map_currentID && _mapId == townOnServer.map) leaveTownForNextHub();
    // It hangs on the map's parent and would outlive the map there.
    _popup->removeFromParent();
    BaseLayout::onExit();
}

void discardMapReplies() {
    constexpr int Unused = 5141;
    constexpr size_t Fields = 7;
    // Removes a 5141 just when it succeeded and has exactly seven fields; a failed or shorter one
    // stays in the inbox.
    std::erase_if(g_messageReceived, [](const std::string& message) {
        log::debug("0321 %s", messageId(message));
        if (messageId(message) != Unused) return false;
        const Reply reply(message);
        return reply.ok() && reply.size() == Fields;
    });
}
