// What stands in a town beside the player's own tiles: fixed decorations, run-down buildings, trash.
#pragma once

#include "data/DataMgr.h"

struct decorateTileInfo {
    int ID = 0;
    std::string info;  // tile-scale-anchorX-anchorY-depth-gridX-gridY-flip
};

// A building that waits for renovation.
struct renovatedTileLocationInfo {
    int preTileID = 0;
    float scaleFactor = 0;
    int occupiedX = 0;  // in cells of the grid
    int occupiedY = 0;
    float anchorPointX = 0;
    float anchorPointY = 0;
    std::string animation;  // it is rebuilt by the skeleton "rebuild_" and this
};

struct garbageInfo {
    int mapID = 0;
    std::string garbage;  // the kinds of trash, "," between them
    std::string animation;
};

struct RenovateCostData {
    int afterID = 0;  // the tile that comes of it
    int toolNum = 0;
};

extern const Table<decorateTileInfo> readDecorateTileInfoJson;                    // tempTest<map>.json
extern const Table<renovatedTileLocationInfo> readRenovatedTileLocationInfoJson;  // renovatedTileLocation.json
extern const Table<garbageInfo> readGarbageInfoJson;                              // trashProductionInfo.json

struct PreRenovateTileDataMgr : DataMgr<PreRenovateTileDataMgr, renovatedTileLocationInfo> {
    void init();
    std::shared_ptr<renovatedTileLocationInfo> getDataByPreTileId(int preTileID) const;
};

struct RenovateCostDataMgr : DataMgr<RenovateCostDataMgr, RenovateCostData> {
    void init();
    int getRenovateCost(int afterID) const;  // in tools, -1 when unknown
};
