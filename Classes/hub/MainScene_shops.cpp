// The drink shops of the town: their signs, and the way from one of them into its level chooser.
#include "data/Unlocks.h"
#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "data/town/TownTables.h"
#include "engine/base/Log.h"
#include "engine/nodes/Sprite.h"
#include "frame/basics/Later.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/windows/shieldLayer.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/Upgrades.h"
#include "map/MapLayout.h"
#include "map/windows/DismantleBuildingLayout_UI.h"
#include "map/windows/ShopTipLayout_UI.h"
#include "story/StoryTaskMgr.h"

namespace {

// Puts signs over the town's unlocked shops and leads from a touched shop to its level chooser. A
// touch and the chooser are not tied directly: a global flag holds the wish, and
// `checkWhetherOpenChooseStageLayout` fulfils it once levels, records and shop progress have come.
// The chooser and its shield are two children of the hub, found by name and created, hidden and
// removed as a pair. The interface slides out when the chooser opens.
constexpr const char* Chooser = "ChoosePartLayout_UI";
constexpr const char* ChooserShield = "ChoosePartLayout_UI_shieldLayer";
constexpr int UsualStarsForAShop = 60;
constexpr int SignZ = 9999999;

std::shared_ptr<ShopTipLayout_UI> signOf(int shop) {
    const auto sign = ShopTipLayout_UI::create();
    sign->shopId = shop;
    sign->playerStars = g_player_allStars;
    // A shop without an entry in the table needs the usual 60 stars.
    sign->neededStars = lookUp(g_shopUnlockStarInfo, &shopUnlockStarNumInfoClass::stage, std::to_string(shop),
                               &shopUnlockStarNumInfoClass::unlockStar, UsualStarsForAShop);
    // New means that no record of the shop is unlocked, so with an empty list each shop is new.
    sign->isNew = std::ranges::none_of(
        g_playerStageLvlInfos, [shop](const auto& record) { return record->stage == shop && record->unlocked; });
    sign->createTipLayout();
    // `showDrinkShopTipLayout` clears old signs by this tag; one without it would stay under its
    // successor.
    sign->setTag(MapLayout::ShopTitleTag);
    return sign;
}

// Makes the chosen shop's machines, materials, dishes and coins the current ones; false when the chooser lacks any of
// what it needs.
bool takeChosenShop() {
    // Runs before the tests because two of them look at the current machines and materials.
    takeShopProgress();
    const bool defined = std::ranges::any_of(g_allStageLvlInfos, [](const auto& level) {
        return level->stageId == g_game_stage && level->lvlId == g_game_lvl;
    });
    return defined && !g_currentStage_MachineStr.empty() && !g_currentStage_MaterialStr.empty() &&
           !g_playerStageLvlInfos.empty();
}

}  // namespace

void MainScene::showDrinkShopTipLayout() {
    MapLayout* const map = mapLayer();
    if (!map) return;
    while (Node* const old = map->childByTag(MapLayout::ShopTitleTag)) map->removeChild(old);

    for (const auto& shop : _tileStageRelations) {
        // A locked shop gives null without a search and is then skipped like one whose tile isn't
        // on the map.
        const Node* const building = shop->unlock ? map->findNodeByTileID(shop->tileID) : nullptr;
        if (!building) continue;
        map->addChild(signOf(shop->stageID), SignZ, "shopTitle" + std::to_string(shop->stageID))
            ->setPosition(building->position());
    }
}

void MainScene::openSpecificDrinkShop(int shop) {
    nameDrinkShop(_tileStageRelations, shop);
    if (mapLayer()) mapLayer()->touchDrinkShop(shop);
}

void MainScene::flyToChosenShop() {
    // Reads the tile and clears the request in one step, so the same request doesn't start a
    // second flight.
    const int tile = std::exchange(g_gameShopStageChoosenOpen, 0);
    const auto tap = [this] {
        if (StoryTaskMgr::getInstance()->isGuideRuning()) return;  // it has begun on the way
        if (mapLayer()) mapLayer()->touchDrinkShop(g_game_stage);
        if (g_currentLayout != "mainScene") return;
        checkWhetherOpenChooseStageLayout();
        if (!child(Chooser)) slideInterface(true);  // it waits for the server, which may never answer
    };
    // The value that the camera move returns is used as the delay, so the tap waits for the
    // flight.
    utils::runInDelay(tap, moveMapToCertainTile(1, tile, 1, 0, 0), this);
}

// The wish stays until all that the chooser needs has come, or the player has gone on.
void MainScene::checkWhetherOpenChooseStageLayout() {
    // Edit mode drops the wish for good, while the tests below only put it off.
    if (g_map_mapEditVisible) g_touchOpenStageChooseLvlLayout = false;
    if (!g_touchOpenStageChooseLvlLayout) return;
    if (g_openChoosePartInfo.empty()) g_refreshPlayerStageLvlInfo = true;
    if (!g_refreshPlayerStageLvlInfo || child(DismantleBuildingLayout_UI::Name)) return;
    // The list must hold whole shops, that is a multiple of `LevelsPerShop`. An empty list passes
    // the remainder test but fails in `takeChosenShop`, which finds no level in it.
    if (g_allStageLvlInfos.size() % LevelsPerShop != 0 || !takeChosenShop() || g_isVisitOtherTown) return;

    g_touchOpenStageChooseLvlLayout = false;
    log::debug("0929 createChoosePartLayer");
    // Null means that no chooser could be made; the interface then slides in again instead of out.
    slideInterface(!openChoosePartLayout());
}

Node* MainScene::openChoosePartLayout() {
    // A second call returns the open chooser, so no duplicate arises. The shield is added only
    // after `create` has succeeded, or it would be left alone over the hub.
    if (Node* const open = child(Chooser)) return open;
    log::debug("211226 openChoosePartLayout");
    const auto chooser = ChoosePartLayout_UI::create();
    if (!chooser) return nullptr;
    createShieldLayer(this, HubZ::UnderInterface, ChooserShield, contentSize().center());
    return addCentred(chooser, HubZ::Interface, Chooser);
}

void MainScene::closeChoosePartLayout() {
    setChoosePartLayoutVisible(false, true);
    g_currentLayout = "mainScene";
}

// `remove` outranks `visible`. Either node may be missing and is then passed over.
void MainScene::setChoosePartLayoutVisible(bool visible, bool remove) {
    for (const char* name : {Chooser, ChooserShield}) {
        if (Node* const node = child(name)) remove ? removeChild(node) : node->setVisible(visible);
    }
}
