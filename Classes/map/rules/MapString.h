// A town as the one text in which the server keeps it: layers between "|", tiles between ",", and each tile as
// id-uniqueId-x-y-flipped-variant-preTileId-trashId.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "data/town/mapInfo.h"
#include "frame/Prelude.h"

// Whatever the text holds: what is no tile is left out, and what is no number counts as 0.
RefList<mapTileClass> Map_translateToTileCls(std::string_view text, int layer);
RefList<mapInfo> readMapString(std::string_view text);  // "undefined" is the built-in town
// The town of a map reply, taken apart at ":"; no layers when the reply is too short to hold one.
RefList<mapInfo> Map_translateServerMsgToClass(const std::vector<std::string>& fields);

std::string translateOneTileClassIntoStr(const mapTileClass& tile);
std::string writeMapString(const RefList<mapTileClass>& tiles);  // four layers, with all tiles in the third

inline constexpr int BuildingLayer = 3;

std::shared_ptr<mapTileClass> sameTile(const RefList<mapInfo>& town, const mapTileClass& tile);  // on its cell, or null
// Which tiles are run down or littered, where one town has others than the other.
void takeMarks(const RefList<mapInfo>& town, const RefList<mapInfo>& from);

// Whether the same tiles stand on the same cells, whatever their marks, their order and their unique ids, which the
// server may give a tile after it was saved.
bool sameArrangement(const RefList<mapInfo>& one, const RefList<mapInfo>& other);

// How many of each kind stand in a town.
using TileCounts = std::map<int, int>;
TileCounts countTiles(const RefList<mapInfo>& town);
