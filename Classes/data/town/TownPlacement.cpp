/*
 * Maps four kinds of data rows to records and gives two of them a manager. PreRenovateTileDataMgr
 * finds a run-down building by its number before the rebuilding, RenovateCostDataMgr finds the
 * cost by the number of the tile that results. The other two tables are only defined here, for
 * callers that read the files themselves.
 */
#include "data/town/TownPlacement.h"

const Table<decorateTileInfo> readDecorateTileInfoJson{
    {"ID", &decorateTileInfo::ID},
    {"info", &decorateTileInfo::info},
};

const Table<renovatedTileLocationInfo> readRenovatedTileLocationInfoJson{
    {"preTileID", &renovatedTileLocationInfo::preTileID},
    {"scaleFactor", &renovatedTileLocationInfo::scaleFactor},
    {"occupiedX", &renovatedTileLocationInfo::occupiedX},
    {"occupiedY", &renovatedTileLocationInfo::occupiedY},
    {"anchorPointX", &renovatedTileLocationInfo::anchorPointX},
    {"anchorPointY", &renovatedTileLocationInfo::anchorPointY},
    {"animation", &renovatedTileLocationInfo::animation},
};

const Table<garbageInfo> readGarbageInfoJson{
    {"mapID", &garbageInfo::mapID},
    {"garbage", &garbageInfo::garbage},
    {"animation", &garbageInfo::animation},
};

// The header does not declare this table, so it stays private to this source file and the costs
// are reached through RenovateCostDataMgr.
const Table<RenovateCostData> readCosts{
    {"afterID", &RenovateCostData::afterID},
    {"toolNum", &RenovateCostData::toolNum},
};

void PreRenovateTileDataMgr::init() { records = readRenovatedTileLocationInfoJson("renovatedTileLocation.json"); }

std::shared_ptr<renovatedTileLocationInfo> PreRenovateTileDataMgr::getDataByPreTileId(int preTileID) const {
    return findBy(records, &renovatedTileLocationInfo::preTileID, preTileID);
}

void RenovateCostDataMgr::init() { records = readCosts("renovateCost.json"); }

// A `preTileID` is the wrong key here. A result of 0 is a real cost, unlike -1.
int RenovateCostDataMgr::getRenovateCost(int afterID) const {
    return lookUp(records, &RenovateCostData::afterID, afterID, &RenovateCostData::toolNum, -1);
}
