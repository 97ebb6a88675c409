/*
 * Turns the town's text into layers of tiles and back, and compares towns read this way. Layers
 * are split by "|", tiles by "," and a tile's fields by "-", in the order id, unique id, x, y,
 * flipped, variant and the two marks. Reading accepts tiles without marks, while writing puts them
 * in.
 */
#include "map/rules/MapString.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "map/rules/TownGrid.h"

namespace {

constexpr size_t MapField = 6;
constexpr size_t LeastFields = 6, AllFields = 8;

constexpr std::string_view BuiltInTown =
    "0|0|4022--90-57-0-0,1021--71-45-0-0,1020--50-35-0-0,4020--35-52-0-0,4001--43-79-0-0,4006--64-90-0-0,"
    "6004--89-81-0-0,5004--98-82-0-0|0";

// Clears what may differ without the tile standing elsewhere, and sorts, so that order doesn't
// count. Nor does the layer, which isn't part of the text.
std::vector<std::string> placesOf(const RefList<mapInfo>& town) {
    std::vector<std::string> places;
    for (const auto& layer : town) {
        for (const auto& tile : layer->tiles) {
            mapTileClass bare = *tile;
            bare.preTileId = bare.trashId = 0;
            bare.uniqueId.clear();
            places.push_back(translateOneTileClassIntoStr(bare));
        }
    }
    std::ranges::sort(places);
    return places;
}

}  // namespace

RefList<mapTileClass> Map_translateToTileCls(std::string_view text, int layer) {
    RefList<mapTileClass> tiles;
    for (const std::string& entry : utils::strSplit(text, ",")) {
        const std::vector<std::string> fields = utils::strSplit(entry, "-");
        // Also drops a bare "0", which is how an empty layer is written.
        if (fields.size() < LeastFields) continue;
        const auto number = [&](size_t field) { return utils::toInt(fields[field]).value_or(0); };
        // The two marks count only together.
        const bool marked = fields.size() >= AllFields && utils::toInt(fields[6]) && utils::toInt(fields[7]);
        // The variant is passed before the flip, though the text has them the other way round. A
        // field that isn't a number counts as 0.
        tiles.push_back(mapTileClass::create(number(0), fields[1], layer, {float(number(2)), float(number(3))},
                                             number(5), number(4) != 0, marked ? number(6) : 0,
                                             marked ? number(7) : 0));
    }
    return tiles;
}

RefList<mapInfo> readMapString(std::string_view text) {
    RefList<mapInfo> town;
    for (const std::string& piece : utils::strSplit(text == "undefined" ? BuiltInTown : text, "|")) {
        // Layers are numbered from 1 by their position in the text, so the third piece is layer 3.
        const int layer = int(town.size()) + 1;
        town.push_back(std::make_shared<mapInfo>(mapInfo{layer, Map_translateToTileCls(piece, layer)}));
    }
    return town;
}

RefList<mapInfo> Map_translateServerMsgToClass(const std::vector<std::string>& fields) {
    if (fields.size() <= MapField) return {};
    log::debug("0531 %s", fields[MapField]);
    return readMapString(fields[MapField]);
}

// Tile 1021 on (71, 45) with no unique id or marks, unflipped and of variant 0, becomes
// "1021--71-45-0-0-0-0". The empty id keeps its place between two dashes, so the later fields
// don't shift.
std::string translateOneTileClassIntoStr(const mapTileClass& tile) {
    return std::to_string(tile.tileId) + '-' + tile.uniqueId + '-' +
           utils::intVecJoin(
               {whole(tile.tileCor.x), whole(tile.tileCor.y), tile.flipped, tile.variant, tile.preTileId, tile.trashId},
               "-");
}

// Puts all tiles into the third layer, whatever layer they name themselves, and leaves the others
// empty.
std::string writeMapString(const RefList<mapTileClass>& tiles) {
    std::vector<std::string> entries;
    entries.reserve(tiles.size());
    for (const auto& tile : tiles) entries.push_back(translateOneTileClassIntoStr(*tile));
    return "0|0|" + utils::strVecJoin(entries, ",") + "|0";
}

// The same kind on exactly the same cell; the unique id isn't compared, and the first match wins.
std::shared_ptr<mapTileClass> sameTile(const RefList<mapInfo>& town, const mapTileClass& tile) {
    for (const auto& layer : town) {
        for (const auto& other : layer->tiles) {
            if (other->tileId == tile.tileId && other->tileCor == tile.tileCor) return other;
        }
    }
    return nullptr;
}

// Changes the tiles of town in place. One without a counterpart in from keeps the marks it has.
void takeMarks(const RefList<mapInfo>& town, const RefList<mapInfo>& from) {
    for (const auto& layer : town) {
        for (const auto& tile : layer->tiles) {
            if (const auto told = sameTile(from, *tile))
                tile->preTileId = told->preTileId, tile->trashId = told->trashId;
        }
    }
}

TileCounts countTiles(const RefList<mapInfo>& town) {
    TileCounts counts;
    for (const auto& layer : town) {
        for (const auto& tile : layer->tiles) ++counts[tile->tileId];
    }
    return counts;
}

// Repeated tiles count: two equal entries on one side don't match a single one on the other.
bool sameArrangement(const RefList<mapInfo>& one, const RefList<mapInfo>& other) {
    return placesOf(one) == placesOf(other);
}
