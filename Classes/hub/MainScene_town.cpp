// The town under the interface: showing it, changing to another, visiting, editing, and the camera's flights.
#include "data/Records.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Visits.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/NotificationLayer.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/loading/StartupRequests.h"
#include "hub/replies/Readers.h"
#include "map/MapLayout.h"
#include "map/edit/MapEditLayout_UI.h"
#include "map/rules/TownOnServer.h"
#include "map/windows/DismantleBuildingLayout_UI.h"
#include "map/windows/NewShopInfoLayout_UI.h"
#include "net/Inbox.h"
#include "social/VisitFriendLayout_UI.h"

namespace {

constexpr const char* OwnMap = "MapLayout";
constexpr const char* VisitedMap = "otherPlayerMap";
constexpr const char* VisitOverlay = "VisitFriendLayout_UI";
constexpr const char* Storehouse = "MapEditLayout_UI";
constexpr const char* MapCover = "popupLoadingMapLayout";

constexpr int TownCentreTile = 9006;
constexpr float StorehouseHeight = 0.315f;
constexpr float AreaOpensAfter = 5;
constexpr float CameraSpeed = 400;  // points a second

// Shifts the map by the gap between the middle of the screen and the spot where the centre tile
// shows now. With the tile at (300, 500) and the middle at (640, 360), the map moves by (340,
// -140). The first such tile that has a sprite decides, and without one the map stays where it is.
void centreOnTown(MapLayout& map) {
    for (const auto& tile : map.placedTiles()) {
        if (tile->tileId != TownCentreTile || !tile->sprite) continue;
        const Vec2 shown = tile->sprite->parent()->toWorld(tile->sprite->position());
        map.setPosition(map.position() + visibleSize().center() - shown);
        // The shift may carry the map past its limits, so the position is corrected before it is
        // seen.
        return map.correctPos();
    }
}

// Looks in `g_mapInfo`, the data of the current own map, not in the map node. The loop goes on
// after a hit, so with the same tile in two building layers the later layer wins. Empty when no
// building layer has the tile.
std::optional<Vec2> cellOfBuilding(int tileId) {
    std::optional<Vec2> cell;
    for (const auto& layer : findAll(g_mapInfo, &mapInfo::layer, BuildingLayer)) {
        if (const auto tile = findBy(layer->tiles, &mapTileClass::tileId, tileId)) cell = tile->tileCor;
    }
    return cell;
}

// Zooms out, and tells where the map must go for the cell to lie just below the middle of the screen.
Vec2 aimAt(MapLayout& map, Vec2 cell) {
    // The cell is taken to the focus by adding the difference of two map-local points to the map's
    // position. With the focus at local (900, 700) and the cell at (1200, 600), the map must move
    // by (-300, 100). That sum holds only at a zoom of 1, where a local point is as long as one of
    // the parent's.
    log::debug("find it %s", g_nextStepDetail);
    // A swipe that still carries the map would otherwise pull against the flight that follows.
    map.stopInertia();
    map.setZoom(1);
    // The new zoom may leave the map out of bounds, and the goal is reckoned from the position it
    // has after this.
    map.correctPos();
    const Vec2 focus{visibleSize().width * 0.5f, visibleSize().height * 0.476f};
    return map.position() + map.toLocal(focus) - map.translateTileCorIntoMapPos(cell);
}

// The town can't be touched until the camera is there and the guide has heard of it.
void flyForGuide(Node& hub, MapLayout& map, float seconds, std::function<void()> arrived) {
    log::debug("start move camera");
    map.setBlockTouch(true, 0);
    // Touch comes back here and not in `arrived`, so whoever passes a callback needn't think of
    // it. The transform is saved after the correction, so that the corrected place is the one
    // kept.
    const auto land = whileOnStage(map, [&map] {
        map.correctPos();
        map.saveMapTransformInfo();
        map.setBlockTouch(false, 0.2f);
    });
    // The sequence runs on the hub and only waits as long as the flight takes; the move itself is
    // an action that the caller starts on the map. The two stay in step only if both get the same
    // seconds.
    hub.runAction(sequence(delay(seconds), call(land), call(std::move(arrived))));
}

}  // namespace

// Null until the own map has been built, so callers check it. A visited town has another name and
// is never what this returns.
MapLayout* MainScene::mapLayer() const { return child<MapLayout>(OwnMap); }

void MainScene::blockMap(bool blocked) {
    if (mapLayer()) mapLayer()->setBlockTouch(blocked, 0);
}

void MainScene::showMapLayout() {
    log::debug("map loaded");
    // The name must be free at this point, because `mapLayer` finds the map by it; `switchMap`
    // removes the old map first.
    MapLayout* const map = static_cast<MapLayout*>(addCentred(MapLayout::create(MapLayout::OwnTown), 0, OwnMap));
    if (!map) return;
    // The own map can arrive while the player is in another's town. It is then built hidden, and
    // `leaveVisitedTown` shows it.
    map->setVisible(!g_isVisitOtherTown);
    g_mapPersonName.clear();
    g_mapPersonIndex = 0;

    const Vec2 stored{settings::getFloat("mapXpos"), settings::getFloat("mapYpos")};
    // A position of exactly (0, 0) counts as nothing stored. The place the new map has by itself
    // is then written down as the first one.
    if (stored == Vec2{}) {
        settings::setFloat("mapXpos", map->position().x);
        settings::setFloat("mapYpos", map->position().y);
    } else {
        map->setPosition(stored);
    }
    const float zoom = settings::getFloat("mapScale");
    // A stored zoom of 0 or less can't be used and becomes 1.
    map->setZoom(zoom > 0 ? zoom : 1);
    // Comes after both position and zoom, since a place that was good at one zoom may show the
    // map's edge at another.
    map->correctPos();

    if (!isFree()) return;  // the arrival's end will see to these
    blockMap(false);
    showDrinkShopTipLayout();
}

// --- Another map ----------------------------------------------------------------------------------------------------

void MainScene::consumeMapInfoRes(const Reply& reply) {
    // Sorts the reply by three numbers: the map it names, the one in `townOnServer` and the one
    // shown. With 2 in `townOnServer` and 1 shown, a reply for 3 sends the player travelling to 3,
    // while a reply for 2 puts up the cover and switches to 2. Were 2 already shown, the standing
    // map would just take in the town.
    const int map = reply.integer(5);
    if (!mapLayer()) {
        // Not always the one that was asked for.
        if (settleOn(townOnServer.map) && mainInterface()) playTownMusic();
        return showMapLayout();
    }
    if (map != townOnServer.map && _inEditMode) return;             // the player has gone on
    if (map != townOnServer.map) return mapLayer()->travelTo(map);  // the player's town isn't saved yet
    if (map == g_map_currentID) return mapLayer()->receiveTown();

    popupLoadingMapLayout();
    // The frame in between lets the cover be drawn before the old map is torn down and the new one
    // built in a single call.
    utils::runInNextFrame([this, map] { switchMap(map); });
}

void MainScene::popupLoadingMapLayout() {
    const std::shared_ptr<Layout> cover = Layout::create(windowSize());
    cover->setAnchor(Center);
    // The cover takes the taps, so that nothing beneath it is touched during the change.
    cover->setTouchEnabled(true);
    const Canvas c(*cover);
    c.picture("bg", "ChangeMap_loadingBg.jpg", {.at = {0.889f, 0.5f}, .height = 1});
    c.text("loadingLabel", getLanTextByCode("gui_aheadToDestination"),
           {.at = {0.886f, 0.143f},
            .height = 0.08f,
            .font = Fonts::Round,
            .color = {213, 241, 249},
            .outline = {2, {105, 83, 128}}});
    utils::popupLayout(cover, MapCover);
}

// Runs a frame after it was asked for, so it checks the map again. The order counts: the number is
// settled before the map is built, the old map goes before the new one takes its name, and
// `MapChange` is sent last, when listeners can find the new map in the scene.
void MainScene::switchMap(int map) {
    if (townOnServer.map != map) return detectAndRemoveChild(this, MapCover);  // another town has come since
    settleOn(map);
    removeChild(OwnMap);
    showMapLayout();
    detectAndRemoveChild(this, MapCover);
    dispatchEvent(Events::MapChange);
}

// `g_mapInfo` is this one's. False when the player was there already.
bool MainScene::settleOn(int map) {
    // Going from 1 to 2 stores 2 and gives true; a second call with 2 gives false and writes
    // nothing.
    if (std::exchange(g_map_currentID, map) == map) return false;
    settings::setInt(currentMapKey(), map);
    return true;
}

// --- Another player's town ------------------------------------------------------------------------------------------

void MainScene::receiveVisit(const Reply& reply) {
    // Stands before the returns, so that a refused or late answer ends the waiting too.
    visitIsAnswered();
    if (_inEditMode) return;  // the player has gone on
    // An answer with fewer than 11 fields is treated like a refusal. A "2" in field 1 picks the
    // text about a locked map, and anything else gets the general one.
    if (!reply.ok() || reply.size() < 11) {
        GlobalTipsLayer(getLanTextByCode(reply.text(1) == "2" ? "gui_playerNotUnlockThisMap" : "gui_visit_lack"));
        return dispatchEvent(Events::ShowMainUI);
    }
    readVisitedTown(reply);
    // Going from one visited town straight to another leaves the earlier map and overlay standing,
    // so both are taken away before their successors use the same names.
    detectAndRemoveChild(this, VisitedMap);
    MapLayout* const town =
        static_cast<MapLayout*>(addCentred(MapLayout::create(MapLayout::VisitedTown), 1, VisitedMap));
    // Leaving undoes what has been begun, so a map that couldn't be made doesn't strand the player
    // in a visit.
    if (!town) return leaveVisitedTown();

    slideInterface(false);
    // Hidden and not removed, so the way home needs no rebuilding.
    if (mapLayer()) mapLayer()->setVisible(false);
    centreOnTown(*town);
    g_other_mapPersonName.clear();
    g_other_mapPersonIndex = 0;
    detectAndRemoveChild(this, VisitOverlay);
    addCentred(VisitFriendLayout_UI::create(visibleSize(), {}, g_visit_friendName, g_visit_likeNum, g_visit_starNum,
                                            g_visit_mapScore),
               HubZ::Window, VisitOverlay);
}

void MainScene::leaveVisitedTown() {
    // The flag falls before the interface is called back, because `UIActionIn` does nothing while
    // it is set.
    g_isVisitOtherTown = false;
    detectAndRemoveChild(this, VisitedMap);
    if (mapLayer()) mapLayer()->setVisible(true);
    slideInterface(true);
}

// --- What the server says to work in the town -----------------------------------------------------------------------

void MainScene::receiveSaveResult(const Reply& reply) {
    constexpr float ToastSeconds = 10;
    // The map hears of both outcomes, before the player is told anything.
    if (mapLayer()) mapLayer()->receiveSaveResult(reply);
    if (reply.ok()) {
        GlobalTipsLayer(getLanTextByCode("gui_Tips_Map_SuccessSave"));
        // A reply without a score keeps the old one. The event makes the interface write the
        // number anew, so it must follow the assignment.
        g_player_mapScore = reply.integer(4, g_player_mapScore);
        dispatchEvent(Events::MapScoreChange);
    } else if (reply.text(1) == "0") {
        log::debug("数据不一致");
        NotificationLayer::toast("地图保存失败, 请稍后重试!", ToastSeconds);
    }
}

void MainScene::loseSaveResult(const Reply&) {
    if (mapLayer()) mapLayer()->loseSave();
}

void MainScene::receiveMapWork(const Reply& reply) {
    if (!townOnServer.isKnown()) MapWork::askForTown();
    // A refusal gives -1, which matches none of the kinds of work below. So a refused reply passes
    // through the whole method but skips the branches that carry out a result.
    const int work = reply.ok() ? reply.integer(4, -1) : -1;
    // A refusal lands here as well, since -1 differs from what was asked. Both cases fetch the
    // states afresh, but only a successful reply for other work stops here; a refusal goes on to
    // close its window and free the touches.
    if (work != reply.askedNumber(1)) {  // it may have overtaken another, and be for that one
        renewStates({200, MapWork::TownState, MapWork::StockState});
        if (reply.ok()) return;
    }
    auto* const building = child<DismantleBuildingLayout_UI>(DismantleBuildingLayout_UI::Name);
    // The window may be open for another building than the one this reply is about, so being open
    // isn't enough.
    const bool isAwaited = building && building->isWaitingFor(reply);
    if (!reply.ok()) {
        if (isAwaited) building->closeLayout();
        // Cleaning everything has no window that waits for it, so its touches are given back by
        // the kind of work that was asked.
        if (isAwaited || reply.askedNumber(1) == MapWork::CleanAll) utils::enableTouch(nullptr);
    }
    if (work == MapWork::Renovate) {
        if (isAwaited)
            building->receiveSuccessMsg(reply.text(5), reply.text(6));
        else if (mapLayer())
            mapLayer()->receiveRenovation(reply);
        // The guide moves on whether the window or the map took the result, and even if neither
        // was there.
        dispatchEvent("GuideNext", "GetServerMsg");
    } else if (mapLayer() && (work == MapWork::CleanAll || work == MapWork::CleanOne)) {
        mapLayer()->receiveCleanResult(reply);
    }
    if (mapLayer()) mapLayer()->sendDueSave();  // before the player travels on
}

void MainScene::loseMapWork(const Reply& reply) {
    // A lost reply doesn't tell whether the work was done, so what was known of the server's town
    // no longer counts. The next `receiveMapWork` asks for it again if it is still unknown.
    townOnServer.forget();
    auto* const building = child<DismantleBuildingLayout_UI>(DismantleBuildingLayout_UI::Name);
    if (building && building->isWaitingFor(reply)) building->giveUp();
    if (reply.askedNumber(1) == MapWork::CleanAll) utils::enableTouch(nullptr);
}

void MainScene::openNewShopLayout(const Reply&) {
    constexpr const char* Name = "NewShopInfoLayout_UI";
    if (_inEditMode || child(Name)) return;  // the player has gone on, or sees it already
    const auto window = NewShopInfoLayout_UI::create();
    // Tested before the shield goes up, or a window that couldn't be made would leave a shield
    // with nothing on it.
    if (!window) return;
    createShieldLayer(this, HubZ::UnderInterface, NewShopInfoLayout_UI::ShieldName, contentSize().center());
    slideInterface(false);
    addCentred(window, HubZ::Interface, Name);
    dispatchEvent("GuideNext", "134");
}

void MainScene::unlockCertainGameShop(const Reply& reply) {
    MapLayout* const map = mapLayer();
    if (!map || !reply.ok() || reply.size() < 6) return;
    // The area is copied, because the reply won't last the five seconds. Naming the map as owner
    // ties the delayed call to it, since the lambda holds a bare pointer.
    utils::runInDelay([map, area = reply.integer(5, -1)] { map->unlockBigArea(area); }, AreaOpensAfter, map);
}

// --- Edit mode ------------------------------------------------------------------------------------------------------

MapEditLayout_UI* MainScene::storehouse() const { return child<MapEditLayout_UI>(Storehouse); }

void MainScene::receiveStock(const Reply&) {
    g_shop_getNew = false;
    if (mapLayer()) mapLayer()->receiveStock();
    // Outside edit mode a fresh, hidden storehouse replaces the old one. In edit mode the standing
    // one is filled again below; it can be used without a check because `enterEditLayout` makes
    // sure there is one.
    if (!_inEditMode) return createMapEditLayout();

    // The one that shows holds the way out of edit mode.
    storehouse()->consumePlayerOwnedTiles();
    storehouse()->CreateStorehouseLayout();
}

void MainScene::createMapEditLayout() {
    detectAndRemoveChild(this, Storehouse);
    addCentred(MapEditLayout_UI::create(), HubZ::Interface, Storehouse)->setVisible(false);
    g_map_mapEditVisible = false;
}

void MainScene::enterEditLayout() {
    MapLayout* const map = mapLayer();
    // A second call while editing does nothing, so the map isn't lifted twice.
    if (_inEditMode || !map) return;
    if (!storehouse()) createMapEditLayout();

    // `g_map_mapEditVisible` also keeps `UIActionIn` from sliding the town's buttons in over the
    // storehouse.
    _inEditMode = g_mainScene_UI = g_map_mapEditVisible = true;
    map->setEditMode(true);
    map->createRuleTileLayout();
    while (Node* const sign = map->childByTag(MapLayout::ShopTitleTag)) map->removeChild(sign);

    storehouse()->setVisible(true);
    storehouse()->consumePlayerOwnedTiles();
    storehouse()->CreateStorehouseLayout();
    storehouse()->RunEnterAction();

    const float covered = StorehouseHeight * unitHeight();
    const Node* const ground = map->child("backgroundMap");
    // Lifts the map by the height the storehouse covers, if enough ground lies below the screen.
    // With 315 covered and ground 2000 tall at zoom 1, the limit is 685. At 600 the ground's lower
    // edge is at -400 and rises to -85, still out of sight; at 800 it would rise from -200 to 115
    // and leave a gap, so the map stays.
    if (ground && map->position().y < ground->height() * map->zoom() / 2 - covered)
        map->runAction(moveBy(0.4f, {0, covered}));

    AudioMgr::playEffect("se_shopWindow_enterShop_tolvane.mp3");
    dispatchEvent("GuideNext", "106");
    setMainInterfaceChange();
}

void MainScene::leaveEditLayout() {
    _inEditMode = false;
    if (mapLayer()) mapLayer()->setEditMode(false);
    showDrinkShopTipLayout();
}

// --- The camera -----------------------------------------------------------------------------------------------------

float MainScene::moveMapToCertainTile(int kind, int tileId, int notifyGuide, float x, float y) {
    // A cell of (0, 0) means that none was given. The building is then looked up by its tile, but
    // only for kinds 1 and 2; other kinds need a cell. The result is the flight's length in
    // seconds, or 0 if there is nowhere to fly.
    std::optional<Vec2> cell = Vec2{x, y};
    if (*cell == Vec2{}) cell = kind == 1 || kind == 2 ? cellOfBuilding(tileId) : std::nullopt;
    MapLayout* const map = mapLayer();
    if (!cell || !map) {
        log::debug("20221209 could not find it %s", g_nextStepDetail);
        return 0;
    }

    Vec2 goal = aimAt(*map, *cell);
    // The goal is brought within bounds before the time is reckoned, so the speed fits the way
    // really flown: 600 points take 1.5 seconds.
    map->convertToSafePos(goal);
    const float seconds = goal.distance(map->position()) / CameraSpeed;
    map->runAction(moveTo(seconds, goal));
    if (notifyGuide == 1) {
        flyForGuide(*this, *map, seconds, [] {
            dispatchEvent("GuideNext", "MoveCamera");
            g_storyTaskStart = true;
        });
    }
    return seconds;
}

void MainScene::moveMapToCertainTileCor(Vec2 cell, int milliseconds, int notifyGuide) {
    MapLayout* const map = mapLayer();
    if (!map) return;

    Vec2 goal = aimAt(*map, cell);
    // A negative time lets the distance decide. Otherwise the time is fixed: 500 gives 0.5 seconds
    // however far it is, the cast keeping the division from dropping the fraction.
    const float seconds = milliseconds < 0 ? goal.distance(map->position()) / CameraSpeed : float(milliseconds) / 1000;
    map->convertToSafePos(goal);
    map->runAction(moveTo(seconds, goal));
    if (notifyGuide == 1) flyForGuide(*this, *map, seconds, [] { dispatchEvent("GuideNext", "MoveCameraToPos"); });
}

// The level chooser has sent the player to another shop. One that stands on another map leaves the camera where it is.
void MainScene::mapAutoMove() {
    constexpr int Milliseconds = 1000;
    // The wish is cleared as it is read, so it moves the camera once at most, even if the building
    // isn't found.
    if (const std::optional<Vec2> cell = cellOfBuilding(std::exchange(g_mapLayout_autoMove_tileID, 0)))
        moveMapToCertainTileCor(*cell, Milliseconds, 0);
}
