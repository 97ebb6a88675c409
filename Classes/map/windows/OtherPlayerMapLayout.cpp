/*
 * Builds the picture of the visited town once, in init: the background first, then a sprite for
 * each tile in the layers of `g_otherPlayer_mapInfo` whose kind is known and whose picture is
 * loaded. The tiles are global data and refer to their sprites, so leaving the stage clears those
 * references again. Between the two, the update of a frame does nothing but call
 * discardMapReplies.
 */
#include "map/windows/OtherPlayerMapLayout.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Chance.h"
#include "frame/globals/TownMap.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"

namespace {

// The tile's own variant goes before one by chance.
std::string pictureOf(const mapTileClass& tile, const tileClass& kind) {
    const std::string stem = "tile" + std::to_string(tile.tileId);
    // Tile 12 with variant 3 gives "tile12-3.png". With variant 0 and a `randCount` of 4 the
    // number comes from randomInt(0, 3), and with both 0 the name is plain "tile12.png".
    if (!tile.variant && !kind.randCount) return stem + ".png";
    return stem + "-" + std::to_string(tile.variant ? tile.variant : randomInt(0, kind.randCount - 1)) + ".png";
}

}  // namespace

OtherPlayerMapLayout::OtherPlayerMapLayout() : _grid(visibleSize().width) {}

bool OtherPlayerMapLayout::init() {
    if (!Layout::init()) return false;
    loadAtlas("mapLayout_UI");
    loadAllTiles(languageFile("allTileProperties"));
    setContentSize(_grid.size());
    log::debug("mapLayer size %0.2f,%0.2f", width(), height());
    setBackground(White);
    setAnchor(Center);
    createMap();
    scheduleUpdate();
    return true;
}

void OtherPlayerMapLayout::update(float) { discardMapReplies(); }

void OtherPlayerMapLayout::onExit() {
    for (const auto& layer : g_otherPlayer_mapInfo) {
        // The tiles belong to global data and stay when this layout goes, so they must not keep
        // its sprites.
        for (const auto& tile : layer->tiles) tile->sprite.reset();
    }
    Layout::onExit();
}

void OtherPlayerMapLayout::createMap() {
    // A second call starts from an empty layout instead of doubling the tiles; `_spriteCount` runs
    // on.
    removeAllChildren();
    const Vec2 corner = _grid.backgroundCorner();
    Canvas(*this, 1).picture("backgroundMap", "map.png",
                             {.at = corner, .width = _grid.backgroundWidth(), .anchor = {0, 1}});
    for (const Vec2 logged : {toWorld(corner), corner}) log::debug("112603 %0.2f,%0.2f", logged.x, logged.y);
    for (const auto& layer : g_otherPlayer_mapInfo) {
        for (const auto& tile : layer->tiles) createOneTileByMapTileClass(*tile);
    }
}

void OtherPlayerMapLayout::createOneTileByMapTileClass(mapTileClass& tile) {
    const auto kind = tileKind(tile.tileId);
    const std::string picture = kind ? pictureOf(tile, *kind) : "";
    // An unknown kind arrives here with an empty picture name. Below this line `kind` is read
    // without another test.
    if (!frames::has(picture)) return;

    tile.nodeName = tileNodeName(kind->cate, tile.tileCor);
    tile.createIndex = _spriteCount++;
    // The name comes from category and coordinate, so a later tile with the same two replaces the
    // earlier node.
    removeChild(tile.nodeName);
    // A flipped tile mirrors its anchor too: 0.3 becomes 0.7.
    Sprite& sprite = Canvas(*this, 1).picture(
        tile.nodeName, picture,
        {.at = _grid.positionOf(tile.tileCor),
         .width = kind->scaleFactor * _grid.tileSize().width,
         .anchor = {tile.flipped ? 1 - kind->anchorPoint.x : kind->anchorPoint.x, kind->anchorPoint.y},
         .z = tileDepth(*kind, tile.tileCor),
         .tag = tile.createIndex,
         .mirrored = kind->randRotate ? randomHit(0.5f) : tile.flipped});
    tile.sprite = sprite.shared<Sprite>();
}
