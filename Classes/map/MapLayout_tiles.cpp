// The tiles' pictures, and finding them again.
#include "data/town/TownPlacement.h"
#include "engine/base/Log.h"
#include "engine/nodes/Sprite.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Placing.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "frame/services/Pictures.h"
#include "map/MapLayout.h"

namespace {

// Turns tile records into sprites and keeps the two in step. createOneTileByMapTileClass is the
// one way in: it picks the look, places the sprite, enters the tile in _placed and adds its trash
// marker. Changes to a standing tile go through renewTile, which takes the tile out of _placed and
// builds it again, so that it is never listed twice. The finders at the end return bare pointers
// that the tiles own.
constexpr int InHandZ = 99999;
constexpr int TrashZ = 99999;
constexpr float TrashWidth = 3.68f;  // in tiles
constexpr float RenovationFade = 1 / 6.f;

// The signpost shows once this level is passed.
constexpr int SignpostShop = 9, SignpostLevel = 20;

struct TileLook {
    std::string picture;
    float width;  // in tiles
    Vec2 anchor;
    bool mirrored;
};

TileLook lookOf(const mapTileClass& tile, const tileClass& kind) {
    TileLook look{"tile" + std::to_string(tile.tileId) + ".png", kind.scaleFactor, kind.anchorPoint, tile.flipped};
    // A ruin has its own picture, and its own width and anchor where there is data for it;
    // otherwise the measures of the finished building stay.
    if (tile.preTileId) {
        look.picture = "preTile" + std::to_string(tile.preTileId) + ".png";
        if (const auto ruin = PreRenovateTileDataMgr::getInstance()->getDataByPreTileId(tile.preTileId))
            look.width = ruin->scaleFactor, look.anchor = {ruin->anchorPointX, ruin->anchorPointY};
    } else if (kind.randRotate) {
        // Drawn anew whenever the sprite is built, and not written back to the tile.
        look.mirrored = randomHit(0.5f);
    }
    // The anchor has to follow the mirrored picture, or the tile would stand beside its cell: 0.3
    // becomes 0.7.
    if (tile.flipped) look.anchor.x = 1 - look.anchor.x;
    if (!frames::has(look.picture)) {
        log::debug("图块缺失: %s", look.picture);
        look.picture = "checkItem.png";
    }
    return look;
}

// The tile owns the sprite, and renewTile replaces it, so the pointer shouldn't be kept.
Sprite* spriteOf(const MapLayout::Tile& tile) { return tile ? tile->sprite.get() : nullptr; }

}  // namespace

void MapLayout::createOneTileByMapTileClass(const Tile& tile, const std::string& name, bool fade) {
    const auto kind = tileKind(tile->tileId);
    // A tile of unknown kind can't be drawn, but it is kept apart so that
    // convertMapInfoClsToString still writes it and saving doesn't lose it.
    if (!kind) return _unknown.push_back(tile);

    const TileLook look = lookOf(*tile, *kind);
    const std::shared_ptr<Sprite> sprite = Sprite::create(look.picture);
    // Widths are given in tiles: 2 tiles of 100 for a picture 400 wide make a scale of 0.5.
    sprite->setScale(look.width * tileSize().width / sprite->width());
    sprite->setFlipped(look.mirrored);
    sprite->setAnchor(look.anchor);
    sprite->setPosition(_grid.positionOf(tile->tileCor));
    sprite->setTag(tile->createIndex = _spriteCount++);
    tile->nodeName = name.empty() ? tileNodeName(kind->cate, tile->tileCor) : name;
    // While something is being edited, a new sprite goes above the town instead of to its cell's
    // depth.
    addChild(sprite, _edit ? InHandZ : tileDepth(*kind, tile->tileCor), tile->nodeName);

    // The tile points to the new sprite at once. The old one stays a child only until it has faded
    // out, or goes immediately when no fade is asked for.
    if (const std::shared_ptr<Sprite> before = std::exchange(tile->sprite, sprite); before && fade) {
        before->runAction(sequence(fadeOut(RenovationFade), removeSelf()));
        sprite->setOpacity(0);
        sprite->runAction(fadeIn(RenovationFade));
    } else if (before) {
        before->removeFromParent();
    }
    _placed.push_back(tile);
    if (tile->trashId) addTrashMarker(tile);

    const Land::Plot plot = _land.plotAt(tile->tileCor);
    tile->areaId = plot.area;
    const bool signpost = tile->tileId == SignpostTile;
    if (signpost) sprite->setVisible(isLevelPassed(SignpostShop, SignpostLevel));
    // The signpost can be tapped as soon as it shows, even on land that isn't opened.
    tile->touchable = plot.opened || (signpost && sprite->isVisible());
    showColours(*tile);
}

void MapLayout::showColours(const mapTileClass& tile) {
    // Full colour needs both opened land and no trash, so call this after either has changed.
    if (tile.sprite) tile.sprite->setGrey(tile.touchable && !tile.trashId ? 0 : 1);
}

void MapLayout::removeTrash(const Tile& tile) {
    const auto trash = std::ranges::find(_trash, tile, &Trash::tile);
    if (trash == _trash.end()) return;
    trash->marker->removeFromParent();
    _trash.erase(trash);
}

void MapLayout::addTrashMarker(const Tile& tile) {
    removeTrash(tile);  // a renovated building keeps its trash, and has one marker all the same
    const auto marker = Sprite::create(getSafeSpriteFrameName("trash_" + std::to_string(tile->trashId) + ".png"));
    marker->setPosition(utils::getCenterOfSprite(*tile->sprite));
    marker->setScale(TrashWidth * tileSize().width / marker->width());
    addChild(marker, TrashZ, "trash-" + std::to_string(tile->tileCor.x) + "-" + std::to_string(tile->tileCor.y));
    _trash.push_back({tile, marker});
}

void MapLayout::onTileRenovate() {
    // The tile is held weakly: if the town was rebuilt meanwhile, nothing happens.
    if (const Tile tile = g_dismantleBuild_choosenTile.lock()) renewTile(tile, 0, tile->trashId);
}

void MapLayout::renewTile(const Tile& tile, int ruin, int trash) {
    // A tile that no longer stands here is left alone. The list is changed here and again when the
    // tile is rebuilt, so whoever loops over _placed must loop over a copy, as receiveTown does.
    if (!std::erase(_placed, tile)) return;
    removeTrash(tile);
    tile->preTileId = ruin, tile->trashId = trash;
    // The old name goes along, so the renewed sprite is found under the same one.
    createOneTileByMapTileClass(tile, std::string(tile->nodeName), true);
}

Sprite* MapLayout::findNodeByTileID(int id) const {
    log::debug("111601 %d", _placed.size());
    return spriteOf(findBy(_placed, &mapTileClass::tileId, id));
}

Sprite* MapLayout::getTileSpriteByTileIDInMap(int id) const {
    const auto buildings = findBy(_layers, &mapInfo::layer, BuildingLayer);
    return buildings ? spriteOf(findBy(buildings->tiles, &mapTileClass::tileId, id)) : nullptr;
}

Sprite* MapLayout::getTileSpriteByIDAndPos(int id, Vec2 cell) const {
    return spriteOf(getTileByIdAndPos(id, cell, false));
}

MapLayout::Tile MapLayout::getTileByIdAndPos(int id, Vec2 cell, bool runDownOnly) const {
    for (const Tile& tile : _placed) {
        // The first match decides. If it is no ruin and one was wanted, the answer is null without
        // a further search.
        if (tile->tileId == id && tile->tileCor == cell) return !runDownOnly || tile->preTileId ? tile : nullptr;
    }
    return nullptr;
}
