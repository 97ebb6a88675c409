// Where things may stand: the cells of a map's areas, and those that its tiles cover.
#pragma once

#include <unordered_map>
#include <unordered_set>

#include "data/town/TownTables.h"
#include "data/town/mapInfo.h"

struct CellHash {
    size_t operator()(Vec2 cell) const;
};
using CellSet = std::unordered_set<Vec2, CellHash>;

// The cells of something so large that stands on `corner`, its rearmost one.
std::vector<Vec2> footprint(Vec2 corner, Size size);
inline Size turned(Size size, bool flipped) { return flipped ? Size{size.height, size.width} : size; }
inline Size sizeOf(const tileClass& kind) { return {kind.occupiedX, kind.occupiedY}; }

// A run-down building covers what its own record says. Tiles that no table knows cover nothing.
CellSet occupiedCells(const RefList<mapTileClass>& tiles, const mapTileClass* except);

// Ground tiles of the first layer with no building on their cell.
int countRoadCells(const RefList<mapInfo>& town);

class Land {
  public:
    Land() = default;
    Land(RefList<mapAreaInfoClass> cells, std::vector<int> opened);

    const RefList<mapAreaInfoClass>& cells() const { return _cells; }
    const std::vector<int>& openedAreas() const { return _opened; }
    bool isOpened(int area) const { return std::ranges::find(_opened, area) != _opened.end(); }
    void open(int area) { _opened.push_back(area); }

    struct Plot {
        int area = -1;
        bool opened = false;
    };
    Plot plotAt(Vec2 cell) const;  // of several areas on one cell the first opened one, else the last

    // On cells of any area, opened or not, that nothing else covers.
    bool fits(Vec2 corner, Size size, const CellSet& occupied) const;

  private:
    RefList<mapAreaInfoClass> _cells;
    std::unordered_map<Vec2, std::vector<int>, CellHash> _areas;
    std::vector<int> _opened;
};
