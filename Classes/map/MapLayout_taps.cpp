// What a tap on the town brings: trash is cleaned, a shop is entered, a run-down building offers its renovation.
#include "data/level/PlayerLevels.h"
#include "data/town/ColliderDataMgr.h"
#include "data/town/GameShopDataMgr.h"
#include "engine/base/Log.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "map/MapLayout.h"
#include "map/windows/ChangeMapLayout.h"
#include "map/windows/DismantleBuildingLayout_UI.h"
#include "net/Message.h"

namespace {

// Decides what a touch means and starts it. tap looks at the trash markers first, then at the
// frontmost tile under the finger, and then parts ways: edit mode picks the tile up, otherwise
// singleTouchTile goes through signpost, ruin, trash and shop in that order. Shops and ruins hand
// their choice on through globals, which have to be set before the window that belongs to them is
// opened.
constexpr int WindowZ = 999999;
constexpr int BounceTag = 99999;
constexpr float TapBounce = 1.1f, JumpBounce = 1.25f;

constexpr int ShopTerms = 607;
constexpr float ShopTermsRest = 1;  // seconds

constexpr const char* TaskBeforeRuins = "1002";
constexpr const char* RenovationLesson = "4000";

ActionPtr bounce(const Node& node, float largest) {
    // The scale at the start is also the one returned to: 0.5 with a largest of 1.1 runs 0.45,
    // 0.55, 0.5. A second bounce begun halfway would take a passing size for the resting one,
    // which is why both callers check for running actions first.
    const float scale = node.scale();
    return sequence(scaleTo(0.04f, scale * 0.9f), scaleTo(0.15f, scale * largest), scaleTo(0.15f, scale));
}

void tileJumpAnimation(Node& sprite) {
    // Any running action holds this back, the bounce that tap has just begun included.
    if (!sprite.runningActions()) sprite.runAction(bounce(sprite, JumpBounce));
}

void showTip(std::string_view key) { GlobalTipsLayer(getLanTextByCode(key)); }

}  // namespace

void MapLayout::tap(const Touch& touch) {
    // Markers are drawn above the tiles, so they are asked first. In edit mode they are passed
    // over, and the touch goes to the tile.
    for (const Trash& trash : _trash) {
        if (!_editMode && hitSp(*trash.marker, touch)) return onClickCleanTile(trash.tile);
    }
    const Tile tile = detectTouchedTile(touch.position);
    // A tile just taken from the stock and still in the hand doesn't react to taps on itself.
    if (!tile || (_edit && _edit->fromStock && _edit->tile == tile)) return;
    const auto kind = tileKind(tile->tileId);
    const bool needsWork = tile->preTileId || tile->trashId;

    if (_editMode) {
        if (!tile->touchable) return;
        // Ruins and tiles with trash stay where they are until the work on them is done.
        if (needsWork || !kind || !kind->canBeMoved()) return showTip("gui_thisTileCantEdit");
        log::debug("选中图块的名字: %s", tile->sprite->name());
        return setEditingTile(tile, _edit.has_value());
    }
    if (!tile->touchable) return showTip("gui_Main_Interface_Label_Unlock");
    if (!tile->sprite->isRunningAction(BounceTag)) tile->sprite->runAction(bounce(*tile->sprite, TapBounce), BounceTag);
    // A ruin or a heap of trash answers even where the kind of tile ignores taps.
    if (needsWork || (kind && kind->answersTaps())) singleTouchTile(tile);
}

MapLayout::Tile MapLayout::detectTouchedTile(Vec2 location) const {
    const Vec2 point = toLocal(location);
    Tile front;
    for (const Tile& tile : _placed) {
        const Rect box = tile->sprite->boundingBox();
        // Of overlapping tiles the one with the highest z wins; at equal z the earlier in _placed
        // stays. The cheap box test spares most tiles the outline test.
        if (!box.contains(point) || (front && front->sprite->z() >= tile->sprite->z())) continue;
        const std::string outline =
            tile->preTileId ? "preTile" + std::to_string(tile->preTileId) : "tile" + std::to_string(tile->tileId);
        // The point in parts of the box. Outlines describe the unmirrored picture, so a mirrored
        // tile has x turned round: with a box from 100 and 50 wide, a touch at 110 gives 0.2, and
        // 0.8 when mirrored.
        Vec2 inside{(point.x - box.x) / box.width, (point.y - box.y) / box.height};
        if (tile->sprite->isFlippedX()) inside.x = 1 - inside.x;
        // A touch inside the box but outside the outline falls through to the tile behind.
        if (ColliderDataMgr::getInstance()->isContains(outline, inside, true)) front = tile;
    }
    return front;
}

void MapLayout::singleTouchTile(const Tile& tile) {
    if (!tile || g_isVisitOtherTown) return;
    log::debug("040301  u touched id %d name %s", tile->tileId, tile->nodeName);
    if (!tile->touchable) return;
    if (tile->tileId == SignpostTile) return openChangeMapLayout();

    // While the window is open the ruin isn't offered again, and the tap goes on to the checks
    // below.
    if (tile->preTileId && !parent()->child(DismantleBuildingLayout_UI::Name)) {
        g_dismantleChooseTileID = tile->tileId;
        // onTileRenovate later finds the building through this reference, so it must be set before
        // the window opens.
        g_dismantleBuild_choosenTile = tile;
        g_dismantleChooseUniqueID = tile->uniqueId;
        g_dismantleChooseTileType = DismantleBuildingLayout_UI::Refurbishment;
        if (taskFinish(TaskBeforeRuins)) openDismantleBuilding();
        return;
    }
    if (tile->trashId) return onClickCleanTile(tile);

    for (const auto& kind : findAll(g_tileProperties, &tileClass::ID, tile->tileId)) {
        log::debug("040301 u touched semiType %d", kind->semiCate);
        log::debug("040301 u touched type %d", kind->type);
        if (kind->isDrinkShop()) {
            g_drinkShopName = kind->name;
            touchDrinkShop(GameShopDataMgr::getInstance()->getIdByTileId(tile->tileId));
        } else if (tile->sprite) {
            tileJumpAnimation(*tile->sprite);
        }
    }
}

void MapLayout::touchDrinkShop(int shop) {
    if (!shop) return;
    g_game_stage = shop;
    log::debug("102901 shopOpened %s", g_player_shopOpened);
    // A shop that isn't open yet only has its terms asked for. The exchange lets just the tap that
    // raises _touchBlocked call setBlockTouch, so further taps don't start the rest anew.
    if (!utils::listHas(g_player_shopOpened, std::to_string(shop))) {
        request(ShopTerms, shop);
        if (!std::exchange(_touchBlocked, true)) setBlockTouch(false, ShopTermsRest);
        return;
    }
    if (parent() && parent()->child("ChoosePartLayout_UI")) return;

    // The last unlocked entry in the list's order wins: with 1, 2 and 3 unlocked and 4 not, it is
    // 3. If none is unlocked, g_game_lvl keeps its value.
    for (const auto& level : g_playerStageLvlInfos) {
        if (level->stage == shop && level->unlocked) g_game_lvl = level->level;
    }
    g_main_choosePartShield = true;
    g_refreshPlayerStageLvlInfo = false;
    g_touchOpenStageChooseLvlLayout = true;
}

void MapLayout::openDismantleBuilding() {
    using Window = DismantleBuildingLayout_UI;
    if (g_isVisitOtherTown) return;
    AudioMgr::playEffect("se_map01Button_clickBuild_tolvane.mp3");
    // The window waits until the lesson is in either list; until then the tap brings only the
    // sound.
    if (!std::ranges::count(g_playerUnlockTaskList, RenovationLesson) &&
        !utils::listHas(g_storyTaskList, RenovationLesson))
        return;

    const Vec2 middle = visibleSize().center();
    // The shield lies one step below the window, at 999998, and is made only if there is none yet.
    if (!parent()->child(Window::ShieldName)) createShieldLayer(parent(), WindowZ - 1, Window::ShieldName, middle);
    hideHubInterface();
    const std::shared_ptr<Window> window = Window::create();
    window->setPosition(middle);
    window->createFirstEnter();
    parent()->addChild(window, WindowZ, Window::Name);
}

void MapLayout::openChangeMapLayout() { ChangeMapLayout::create()->openLayout("ChangeMapLayout", WindowZ); }
