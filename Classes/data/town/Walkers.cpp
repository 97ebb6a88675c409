/*
 * Loads the movers of a town and picks those that fit a type and an area. init() splits the area
 * texts once and keeps the numbers under `mapMoveID`, so that choosing needs no parsing. The
 * yes-or-no questions search the records directly.
 */
#include "data/town/Walkers.h"

#include "frame/basics/Strings.h"

const Table<mapMoveScaleInfo> readMapMoveScaleInfoJson{
    ReadLog::tagged,
    {
        {"ID", &mapMoveScaleInfo::ID},
        {"scale", &mapMoveScaleInfo::scale},
    },
};

const Table<MapMoveData> readWalkers{
    {"mapMoveID", &MapMoveData::mapMoveID}, {"areaID", &MapMoveData::areaID},
    {"type", &MapMoveData::type},           {"run", &MapMoveData::run},
    {"hello", &MapMoveData::hello},         {"only", &MapMoveData::only},
};

void MapMoveDataMgr::init() {
    records = readWalkers("mapMoveInfo.json");
    for (const auto& walker : records) areas[walker->mapMoveID] = utils::strSplitToInt(walker->areaID, ",");
}

std::shared_ptr<MapMoveData> MapMoveDataMgr::getDataById(int id) const {
    return findBy(records, &MapMoveData::mapMoveID, id);
}

RefList<MapMoveData> MapMoveDataMgr::getDataByTypeAndArea(int type, int area) const {
    RefList<MapMoveData> found;
    for (const auto& walker : findAll(records, &MapMoveData::type, type)) {
        // at() throws for a missing key. That can't happen while init() fills `records` and
        // `areas` together; a record added to `records` alone would break it.
        const std::vector<int>& itsAreas = areas.at(walker->mapMoveID);
        // Whole numbers are compared: "1,12" matches areas 1 and 12, but not 2.
        if (std::find(itsAreas.begin(), itsAreas.end(), area) != itsAreas.end()) found.push_back(walker);
    }
    return found;
}

// Only the value 1 means yes; an unknown id counts as 0 and so as no.
bool MapMoveDataMgr::canSayHi(int id) const {
    return lookUp(records, &MapMoveData::mapMoveID, id, &MapMoveData::hello, 0) == 1;
}

bool MapMoveDataMgr::canRun(int id) const {
    return lookUp(records, &MapMoveData::mapMoveID, id, &MapMoveData::run, 0) == 1;
}

bool MapMoveDataMgr::isOnlyOne(int id) const {
    return lookUp(records, &MapMoveData::mapMoveID, id, &MapMoveData::only, 0) == 1;
}
