// The people and cars that move through a town.
#pragma once

#include "data/DataMgr.h"

struct MapMoveData {
    int mapMoveID = 0;   // its skeleton is "mapMove_" and this number
    std::string areaID;  // where it may appear, "," between the areas
    int type = 0;        // 0 a car, 1 a walker
    int run = 0;
    int hello = 0;
    int only = 0;  // 1: never two of it at a time
};

struct mapMoveScaleInfo {
    std::string ID;  // the skeleton's name
    float scale = 0;
};

extern const Table<mapMoveScaleInfo> readMapMoveScaleInfoJson;  // mapMoveScale.json

class MapMoveDataMgr : public DataMgr<MapMoveDataMgr, MapMoveData> {
  public:
    void init();
    std::shared_ptr<MapMoveData> getDataById(int id) const;
    RefList<MapMoveData> getDataByTypeAndArea(int type, int area) const;
    bool canSayHi(int id) const;
    bool canRun(int id) const;
    bool isOnlyOne(int id) const;

  private:
    std::map<int, std::vector<int>> areas;  // by `mapMoveID`; of two rows for one, the later counts
};
