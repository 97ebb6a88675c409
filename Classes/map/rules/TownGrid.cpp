/*
 * Converts between cells and points of the map, and gives tiles their depth and their names.
 * Lengths derive from one tile height, a fixed part of the screen's width, and y grows upwards.
 */
#include "map/rules/TownGrid.h"

#include "data/town/tileClass.h"

namespace {

constexpr double TileHeight = 0.04;  // of the screen's width
constexpr Vec2 BackgroundCell{56, 1};
constexpr float BackgroundTiles = 54.5f;
constexpr float Band = 10000;

// Which stripe lies so many tile heights below the first line.
float stripe(double below, float stripes) {
    // The far edge is already outside: of 130 stripes the last is 129, and 130 gives -2.
    if (below < 0) return -1;
    return below < stripes ? float(std::floor(below)) : -2;
}

}  // namespace

Vec2 detectTileCorByFomula(Vec2 position, Size tileSize, Size gridSize) {
    // This holds for tiles twice as wide as high. The middle of (0, 0) on 130 cells lies 130 tile
    // heights to the right and 129.5 up, so x is 195 - 65 - 129.5 = 0.5, which is stripe 0.
    const double step = tileSize.height, height = gridSize.height * step, slope = position.x / 2.0;
    return {stripe((1.5 * height - slope - position.y) / step, gridSize.width),
            stripe((0.5 * height + slope - position.y) / step, gridSize.height)};
}

TownGrid::TownGrid(float screenWidth) {
    const float height = float(screenWidth * TileHeight);
    _tile = {2 * height, height};
}

Vec2 TownGrid::positionOf(Vec2 cell) const {
    return {size().width / 2 + _tile.width / 2 * (cell.y - cell.x),
            size().height - _tile.height / 2 * (1 + cell.x + cell.y)};
}

Vec2 TownGrid::nearest(const std::vector<Vec2>& cells, Vec2 position) const {
    Vec2 best = cells.front();
    float least = positionOf(best).distance(position);
    for (const Vec2 cell : cells) {
        const float distance = positionOf(cell).distance(position);
        if (distance <= least) best = cell, least = distance;
    }
    return best;
}

Vec2 TownGrid::backgroundCorner() const { return positionOf(BackgroundCell) + Vec2{0, _tile.height / 2}; }
float TownGrid::backgroundWidth() const { return BackgroundTiles * _tile.width; }

int tileDepth(const tileClass& kind, Vec2 cell) {
    // On cell (40, 52) a kind with `cate` 3 and `zorder` 0 gets 20000 + 92 = 20092. Cells add at
    // most 258, far less than a band, so a tile stays in its own as long as `zorder` is small.
    return whole((float(kind.cate) - 1) * Band + cell.x + cell.y + float(kind.zorder));
}

int decorationDepth(Vec2 cell, int offset) { return whole(2 * Band + cell.x + cell.y + float(offset)); }

std::string cellText(Vec2 cell, char between) {
    return std::to_string(whole(cell.x)) + between + std::to_string(whole(cell.y));
}

std::string tileNodeName(int band, Vec2 cell) { return std::to_string(band) + '-' + cellText(cell, '-'); }
