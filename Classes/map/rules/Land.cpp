/*
 * Works out which cells tiles cover and whether a new one can stand somewhere. Sizes become lists
 * of cells through footprint, which both occupiedCells and Land::fits use, so covering and testing
 * agree on the same grid. Land indexes its areas by cell once, when built; opening an area later
 * changes only the list of opened ones.
 */
#include "map/rules/Land.h"

#include "data/town/TownPlacement.h"
#include "engine/base/Log.h"
#include "map/rules/MapString.h"
#include "map/rules/TownGrid.h"

namespace {

constexpr int GroundLayer = 1;
constexpr int GroundThatIsNoRoad[] = {15, 16};

Size coveredBy(const mapTileClass& tile) {
    const auto kind = tileKind(tile.tileId);
    if (!kind) return {};
    // A nonzero preTileId marks a ruin; its size comes from the ruin's record, and without one it
    // covers nothing.
    if (!tile.preTileId) return sizeOf(*kind);
    const auto ruin = PreRenovateTileDataMgr::getInstance()->getDataByPreTileId(tile.preTileId);
    return ruin ? Size{float(ruin->occupiedX), float(ruin->occupiedY)} : Size{};
}

}  // namespace

// Cell (2, 3) gives 2 * 131 + 3 = 265.
size_t CellHash::operator()(Vec2 cell) const { return size_t(whole(cell.x)) * 131 + size_t(whole(cell.y)); }

// A 2 by 1 size on (4, 7) gives (4, 7) and (5, 7). The cap at the grid's size bounds the loops for
// absurd sizes; zero or less gives no cells.
std::vector<Vec2> footprint(Vec2 corner, Size size) {
    const int across = whole(std::min(size.width, TownGrid::Cells));
    const int along = whole(std::min(size.height, TownGrid::Cells));
    std::vector<Vec2> cells;
    for (int x = 0; x < across; ++x) {
        for (int y = 0; y < along; ++y) cells.push_back(corner + Vec2{float(x), float(y)});
    }
    return cells;
}

CellSet occupiedCells(const RefList<mapTileClass>& tiles, const mapTileClass* except) {
    CellSet cells;
    for (const auto& tile : tiles) {
        if (tile.get() == except || tile->removed) continue;
        for (const Vec2 cell : footprint(tile->tileCor, turned(coveredBy(*tile), tile->flipped))) cells.insert(cell);
    }
    return cells;
}

int countRoadCells(const RefList<mapInfo>& town) {
    const auto ground = findBy(town, &mapInfo::layer, GroundLayer);
    if (!ground || ground->tiles.empty()) return 0;
    CellSet built;
    if (const auto buildings = findBy(town, &mapInfo::layer, BuildingLayer)) {
        for (const auto& tile : buildings->tiles) built.insert(tile->tileCor);
    }
    return int(std::ranges::count_if(ground->tiles, [&](const auto& tile) {
        return !std::ranges::count(GroundThatIsNoRoad, tile->tileId) && !built.contains(tile->tileCor);
    }));
}

Land::Land(RefList<mapAreaInfoClass> cells, std::vector<int> opened)
    : _cells(std::move(cells)), _opened(std::move(opened)) {
    _areas.reserve(_cells.size());
    // Areas that share a cell keep the order of their records, on which plotAt relies.
    for (const auto& cell : _cells) _areas[cell->cell()].push_back(cell->ID);
}

// With areas 3 and 5 on a cell, opened {3} gives {3, true} and opened {9} gives {5, false}.
// Outside the areas, or with nothing opened, the area is -1.
Land::Plot Land::plotAt(Vec2 cell) const {
    const auto found = _areas.find(cell);
    if (found == _areas.end() || _opened.empty()) return {};
    for (const int area : found->second) {
        if (isOpened(area)) return {area, true};
    }
    return {found->second.back(), false};
}

// A cell outside the areas ends the test at once, while a covered one is only noted, so that the
// log names further covered cells too.
bool Land::fits(Vec2 corner, Size size, const CellSet& occupied) const {
    bool free = true;
    for (const Vec2 cell : footprint(corner, size)) {
        if (!_areas.contains(cell)) return false;
        if (!occupied.contains(cell)) continue;
        log::debug("051802 false %0.2f,%0.2f", cell.x, cell.y);
        free = false;
    }
    return free;
}
