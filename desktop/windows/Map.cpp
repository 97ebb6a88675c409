// The town map in its states, and its windows.
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "map/MapLayout.h"
#include "map/windows/MapUnlockLayout_UI.h"
#include "map/windows/OtherPlayerMapLayout.h"
#include "map/windows/ShopTipLayout_UI.h"
#include "net/Inbox.h"
#include "net/Message.h"

namespace {

// Brings the town map into a chosen state and opens the windows that belong to it. Openers set the
// player's globals first, then act on the map that town() finds by name in the running scene, so a
// node called "MapLayout" has to be there. Where the state must be in place when a map is created,
// freshTown swaps in a new map under the same name, and later lookups find that one. One opener
// puts a server message into the inbox itself.
MapLayout& town() { return *runningScene()->child<MapLayout>("MapLayout"); }

// Shifts the map by the gap between the screen's middle and the given point. With the middle at
// 240,135 and the point at 300,100, the map moves by -60,35. The point must be in world
// coordinates for the map's present position; no limit is applied here.
void centreOn(MapLayout& map, Vec2 onScreen) { map.setPosition(map.position() + visibleSize().center() - onScreen); }

void showWholeTown() {
    town().setZoom(0.5f);
    // Follows the zoom, because the positions that suit a map depend on its size.
    town().correctPos();
}

// The tools are set before the tile is touched, so 32 and 2 lead the same touch to two different
// windows.
gallery::Opener renovationWith(int tools) {
    return [tools] {
        g_player_tool = tools;
        town().singleTouchTile(findBy(town().placedTiles(), &mapTileClass::tileId, 6006));
    };
}

gallery::Opener newShopWith(int stars) {
    return [stars] {
        g_player_allStars = stars;
        // With shop 1 alone listed as open, shop 14 counts as still to be opened.
        g_player_shopOpened = "1";
        town().touchDrinkShop(14);
    };
}

// The veteran has opened it long ago, so the server wouldn't say this.
void celebrateNewShop() {
    newShopWith(12)();
    // Acts as the server's reply, half a second after the shop's window was asked for.
    utils::runInDelay([] { g_messageReceived.push_back("6051:1:::14"); }, 0.5f);
}

void showNewShopSign() {
    Node& old = *town().child("shopTitle14");
    const std::shared_ptr<ShopTipLayout_UI> sign = ShopTipLayout_UI::create();
    // Filled in before createTipLayout, which builds the sign from these fields. Seven stars of
    // twelve is the same shortfall as in the tooFewStars entry.
    sign->shopId = 14, sign->playerStars = 7, sign->neededStars = 12, sign->isNew = true;
    sign->createTipLayout();
    sign->setPosition(old.position());
    town().addChild(sign, old.z());
    // Comes last, since the old sign's position and z-order are read through a reference that may
    // dangle once it is removed.
    old.removeFromParent();
}

// In place of the hub's own, which has seen its arrival and has every area open.
MapLayout& freshTown() {
    // The old map goes first, so that the name leads to the new one alone.
    runningScene()->removeChild("MapLayout");
    const std::shared_ptr<MapLayout> map = MapLayout::create(MapLayout::OwnTown);
    map->setPosition(visibleSize().center());
    runningScene()->addChild(map, 0, "MapLayout");
    return *map;
}

void cleanByPet() {
    g_player_usingPet = "200001";
    freshTown().checkCleanAllTrash();
}

// Area 14 is missing from the list, which leaves it for areaUnlock to open. The list must be set
// before freshTown creates the map.
MapLayout& showLockedArea() {
    g_player_MapAreaOpened = "1,2,3";
    MapLayout& map = freshTown();
    // Takes tile 78,78 to a place on the map, then to a place on the screen, which is what
    // centreOn expects.
    centreOn(map, map.toWorld(map.translateTileCorIntoMapPos({78, 78})));
    return map;
}

void travelTooEarly() {
    g_playerUnlockTaskList.clear();
    town().openChangeMapLayout();
}

void showStillTown() {
    // The player's own town serves as the other player's, and has to be copied before the window
    // is created.
    g_otherPlayer_mapInfo = g_mapInfo;
    gallery::showOverShield(OtherPlayerMapLayout::create(), "OtherPlayerMapLayout");
}

// The first entry does nothing, because the map is already in the scene.
const gallery::Lines lines{
    {"MapLayout", [] {}},
    {"MapLayout/far", showWholeTown},
    {"MapLayout/secondMap", [] { request(108, 1); }},
    {"MapLayout/lockedArea", showLockedArea},
    {"MapLayout/areaUnlock", [] { showLockedArea().unlockBigArea(14); }},
    {"MapLayout/cleanAll", cleanByPet, "wait 2"},
    {"MapEditLayout_UI", gallery::byHub(OpenLayout::MapEdit), "wait 1"},
    {"EditMapPopUpLayout_UI", gallery::byHub(OpenLayout::MapEdit), "wait 1; tap MapLayout/3-65-65; wait 1.2"},
    {"EditMapPopUpLayout_UI/noRoom", gallery::byHub(OpenLayout::MapEdit), "wait 1; tap buildingLayout4; wait 1.2"},
    {"EditMapPopUpLayout_UI/boughtShop", gallery::owning(20, gallery::byHub(OpenLayout::MapEdit)),
     "until buildingLayout0 60; wait 1; tap buildingLayout0; wait 1.2"},
    {"DismantleBuildingLayout_UI", renovationWith(32)},
    {"DismantleBuildingLayout_UI/tooFewTools", renovationWith(2)},
    {"NewShopInfoLayout_UI", newShopWith(12)},
    {"NewShopInfoLayout_UI/tooFewStars", newShopWith(7)},
    {"NewShopInfoLayout_UI/celebration", celebrateNewShop},
    {"ShopTipLayout_UI", [] { centreOn(town(), town().toWorld(town().child("shopTitle14")->position())); }},
    {"ShopTipLayout_UI/newShop", showNewShopSign},
    {"ChangeMapLayout", [] { town().openChangeMapLayout(); }},
    {"ChangeMapLayout/tooEarly", travelTooEarly},
    {"MapUnlockLayout_UI", gallery::overShield<MapUnlockLayout_UI>()},
    {"MapUnlockLayout_UI/unlock", gallery::overShield<MapUnlockLayout_UI>(), "tap unlockLayout1"},
    {"MapUnlockLayout_UI/locked", gallery::overShield<MapUnlockLayout_UI>(), "tap unlockLayout2"},
    {"OtherPlayerMapLayout", showStillTown},
};

}  // namespace
