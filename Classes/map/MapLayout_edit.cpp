// Edit mode: one tile at a time is in the player's hand, until it is settled, stored or given up.
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"
#include "map/edit/EditMapPopUpLayout_UI.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr int RuleTag = 999999;
constexpr int RuleZ = 100;
constexpr int FootprintZ = 999998;
constexpr int MostOfLimitedKind = 2;
constexpr float SettleEffectSeconds = 11 / 30.f;

// The lesson on placing buildings has its own plot.
constexpr int PlacingLesson = 4001;
constexpr Vec2 LessonCell{64, 74};

}  // namespace

// --- The floor grid -------------------------------------------------------------------------------------------------

void MapLayout::createRuleTileLayout() {
    // Keeps a repeated call from laying a second set of pictures and cells over the first.
    removeRuleTiles();
    const Canvas c(*this, 1);
    const RefList<mapAreaInfoClass>& cells = _land.cells();
    for (size_t i = 0; i < cells.size(); ++i) {
        if (!_land.isOpened(cells[i]->ID)) {
            log::debug("20220115 %d", cells[i]->ID);
            continue;
        }
        // Just cells of opened areas are collected, and translateIntoMapCor() chooses among these
        // while the grid lies, so a dragged tile can't snap to locked ground.
        const Vec2 cell = _ruleCells.emplace_back(cells[i]->cell());
        c.picture(
            "ruleTile" + std::to_string(i), "testTile.png",
            {.at = _grid.positionOf(cell), .height = tileSize().height, .z = RuleZ, .tag = RuleTag, .opacity = 200});
    }
}

void MapLayout::removeRuleTiles() {
    // Goes through a copy, because removing a child changes the list of children.
    for (const std::shared_ptr<Node>& child : childrenCopy()) {
        if (child->tag() == RuleTag) child->removeFromParent();
    }
    _ruleCells.clear();
}

Vec2 MapLayout::translateIntoMapCor(Vec2 position) const {
    if (!_ruleCells.empty()) return _grid.nearest(_ruleCells, position);
    return _land.cells().empty() ? Vec2{} : _land.cells().front()->cell();
}

// --- Taking a tile up -----------------------------------------------------------------------------------------------

void MapLayout::setEditingTile(const Tile& tile, bool wasEditing) {
    // Must come before the test below: the asked tile may be the very one in hand, and if that
    // came from the stock, giving it up takes its sprite and its place in _placed.
    cancelEdit();
    if (!tile || !std::ranges::count(_placed, tile)) return;
    pickTile(tile);
    touchedTileShift(wasEditing);
    moveMapToCenterOfTile(tile->sprite.get());
}

void MapLayout::pickTile(const Tile& tile) {
    const auto kind = tileKind(tile->tileId);
    // Everything that cancelEdit() needs to undo the change is noted here, so this has to run
    // before the tile is moved or flipped. The tile's own cells are left out of the occupied ones,
    // or it couldn't be put back where it stood.
    _edit = Edit{.tile = tile,
                 .savedFlip = tile->flipped,
                 .savedMirror = tile->sprite->isFlippedX(),
                 .savedAnchor = tile->sprite->anchor(),
                 .size = kind ? sizeOf(*kind) : Size{},
                 .target = tile->tileCor,
                 .occupied = occupiedCells(_placed, tile.get())};
}

void MapLayout::touchedTileShift(bool wasEditing) {
    const auto kind = tileKind(_edit->tile->tileId);
    if (kind && kind->isRubbish()) return log::debug("080901 u touched trash");
    if (!wasEditing) g_openSpecificLayout = OpenLayout::StorehouseOut;
    log::debug("051807 func: tile shift");
    _popup->createRangeLayout(*_edit->tile, !kind || kind->stockable);
    beginPlacing();
}

void MapLayout::addNewTileIntoMap(int tileId) {
    log::debug("062401 %d ", tileId);
    // An unsettled tile from the stock leaves the map before the limit is counted: with one
    // settled and one in hand, the count is 1 and another of that kind may come.
    cancelEdit();
    const auto kind = tileKind(tileId);
    if (!kind || !findBy(_layers, &mapInfo::layer, kind->cate) ||
        (kind->limit && findAll(_placed, &mapTileClass::tileId, tileId).size() >= MostOfLimitedKind))
        return endEdit();  // brings the storehouse back, which slides away whatever comes of the tap

    const Vec2 middle = toLocal(visibleSize().center());
    // A task stays the current one after its end, until the next begins.
    const bool inLesson = g_currentTaskID == PlacingLesson && StoryTaskMgr::getInstance()->isGuideRuning();
    const Vec2 cell = inLesson ? LessonCell : translateIntoMapCor(middle);
    for (const Vec2 logged : {middle, cell}) log::debug("081105 %0.2f,%0.2f", logged.x, logged.y);

    const Tile tile = mapTileClass::create(tileId, "", kind->cate, cell, 0, false, 0, 0);
    createOneTileByMapTileClass(tile, "newTile", false);
    // Needs the sprite, so the tile must be created on the map first.
    pickTile(tile);
    // Tells cancelEdit() to take the tile off, as it has no earlier cell to return to.
    _edit->fromStock = true;
    _popup->createRangeLayout(*tile, false);
    beginPlacing();
    // The stock pays at once, and takeOffMap() gives the piece back, so cancelling or storing
    // leaves the count as it was.
    reduceStock(tileId);
}

void MapLayout::beginPlacing() {
    _popup->setVisible(true);
    determineTilePlaceValid();
    setTileAtCertainTileCor(*_edit->tile, _edit->target);
}

// --- In the hand ----------------------------------------------------------------------------------------------------

void MapLayout::determineTilePlaceValid() {
    const Size size = turned(_edit->size, _edit->tile->flipped);
    const bool valid = _land.fits(_edit->target, size, _edit->occupied);
    // Confirming is governed here, by the popup; tileSettleConfirm() doesn't test the place again.
    _popup->setPlaceEnable(valid);

    detectAndRemoveChild(this, "base");
    const Canvas c(*this, 1);
    for (const Vec2 cell : footprint(_edit->target, size)) {
        c.picture("base", valid ? "mapLayout_floor_T22.png" : "mapLayout_floor_F22.png",
                  {.at = _grid.positionOf(cell), .height = 0.08f * unitHeight(), .z = FootprintZ});
    }
}

// Takes the cell separately, because a tile in hand is shown at its target while tileCor still
// holds the old cell. The depth follows the cell, so what stands in front changes with it.
void MapLayout::setTileAtCertainTileCor(const mapTileClass& tile, Vec2 cell) const {
    tile.sprite->setPosition(_grid.positionOf(cell));
    if (const auto kind = tileKind(tile.tileId)) tile.sprite->setZ(tileDepth(*kind, cell));
}

void MapLayout::moveChoosenTile(Vec2 delta) {
    if (!_edit || delta == Vec2{}) return;
    Sprite& sprite = *_edit->tile->sprite;
    // The finger moves in screen points and the sprite in map points: at zoom 0.5, 10 on the
    // screen are 20 on the map.
    sprite.setPosition(sprite.position() + delta / zoom());
    const Vec2 cell = translateIntoMapCor(sprite.position());
    // The exchange returns the former target, so the footprint is tested and drawn again just when
    // the nearest cell has changed.
    if (std::exchange(_edit->target, cell) != cell) determineTilePlaceValid();
    // Keeps the release from counting as a tap, whoever made the move.
    _gesture.dragging = true;
}

void MapLayout::changeFlipped() {
    if (!_edit) return;
    mapTileClass& tile = *_edit->tile;
    tile.flipped = !tile.flipped;
    tile.sprite->setFlipped(tile.flipped);
    // Mirrors the anchor with the picture, 0.3 becoming 0.7, so the same point of the drawing
    // stays on the cell.
    tile.sprite->setAnchor(1 - tile.sprite->anchor().x, tile.sprite->anchor().y);
    determineTilePlaceValid();
}

// --- Letting go -----------------------------------------------------------------------------------------------------

void MapLayout::tileSettleConfirm() {
    log::debug("112605 tileSettleConfirm");
    if (!_edit) return;
    mapTileClass& tile = *_edit->tile;
    // Until here the cell existed just as the target. The node name is built from the cell, so it
    // has to be renewed as well.
    tile.tileCor = _edit->target;
    tile.nodeName = tileNodeName(tile.layer, tile.tileCor);
    tile.sprite->setName(tile.nodeName);
    setTileAtCertainTileCor(tile, tile.tileCor);
    // Reads the size in _edit, so it has to come before endEdit().
    showSettleEffect(tile);
    endEdit();
}

void MapLayout::showSettleEffect(const mapTileClass& tile) {
    // A 3 by 2 tile gets dust 0.9 unit heights high; the 1 covers a tile of unknown kind, whose
    // size is zero.
    const float cells = std::max({_edit->size.width, _edit->size.height, 1.f});
    Skeleton* const dust = Canvas(*this, 1).figure(
        "animation", "DismantleBuildingLayout", "start",
        {.at = tile.sprite->position(), .height = 0.3f * cells * unitHeight(), .z = tile.sprite->z()}, false);
    if (dust) dust->runAction(sequence(delay(SettleEffectSeconds), removeSelf()));
}

void MapLayout::tilePutIntoStock() {
    if (!_edit) return;
    log::debug("tilePutIntoStock");
    takeOffMap(_edit->tile);
    endEdit();
}

void MapLayout::cancelEdit() {
    if (!_edit) return;
    // Empties _edit first and works on the copy, which also keeps the tile alive. Unlike
    // endEdit(), this leaves g_openSpecificLayout alone, so changing from one tile to another
    // doesn't call the storehouse.
    const Edit edit = *std::exchange(_edit, std::nullopt);
    detectAndRemoveChild(this, "base");
    _popup->setVisible(false);
    if (edit.fromStock) return takeOffMap(edit.tile);

    edit.tile->flipped = edit.savedFlip;
    edit.tile->sprite->setFlipped(edit.savedMirror);
    edit.tile->sprite->setAnchor(edit.savedAnchor);
    // tileCor was not touched while the tile was in hand, so it still names the cell to return to.
    setTileAtCertainTileCor(*edit.tile, edit.tile->tileCor);
}

// Callers pass the pointer held by an Edit, not an element of _placed: the erase would pull such
// an element away before tileId is read. The removed mark stays on the tile for other lists that
// still hold it.
void MapLayout::takeOffMap(const Tile& tile) {
    std::exchange(tile->sprite, nullptr)->removeFromParent();
    tile->removed = true;
    std::erase(_placed, tile);
    addStock(tile->tileId);
}

void MapLayout::endEdit() {
    detectAndRemoveChild(this, "base");
    _popup->setVisible(false);
    _edit.reset();
    g_openSpecificLayout = OpenLayout::StorehouseIn;
}
