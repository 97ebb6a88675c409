// The diamond of cells that a town stands on. (0, 0) is its top corner; x runs down to the left, y down to the right.
#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "frame/Prelude.h"

struct tileClass;

// A coordinate or a depth as a whole number, however large a broken map has made it.
inline int whole(float number) { return int(std::clamp(number, -2e9f, 2e9f)); }

// The cell under a point; on an axis -1 above the grid, and -2 below it.
Vec2 detectTileCorByFomula(Vec2 position, Size tileSize, Size gridSize);

class TownGrid {
  public:
    static constexpr float Cells = 130;  // along each axis

    explicit TownGrid(float screenWidth);

    Size tileSize() const { return _tile; }
    Size size() const { return _tile * Cells; }
    Vec2 positionOf(Vec2 cell) const;  // of its middle
    Vec2 cellAt(Vec2 position) const { return detectTileCorByFomula(position, _tile, {Cells, Cells}); }
    // Of equally near ones the last; there must be one.
    Vec2 nearest(const std::vector<Vec2>& cells, Vec2 position) const;

    // The picture under the town: its upper left corner, and its width.
    Vec2 backgroundCorner() const;
    float backgroundWidth() const;

  private:
    Size _tile;
};

// What covers what: the farther down the screen, the nearer. Each `cate` of the catalogue is a band above the one
// before; decorations and walkers share that of the buildings.
int tileDepth(const tileClass& kind, Vec2 cell);
int decorationDepth(Vec2 cell, int offset);
inline int walkerDepth(Vec2 cell) { return decorationDepth(cell, 1); }

std::string cellText(Vec2 cell, char between = ',');  // "40,52"
std::string tileNodeName(int band, Vec2 cell);        // "3-40-52"
