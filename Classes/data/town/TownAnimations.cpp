/*
 * Reads two independent tables, one of skeletons placed on the background and one of durations and
 * sounds by animation name. Each manager's init() fills the records that its own lookups search.
 */
#include "data/town/TownAnimations.h"

const Table<UIAnimationTimeInfo> readUIAnimationTimeInfoJson{
    {"animationName", &UIAnimationTimeInfo::animationName},
    {"time", &UIAnimationTimeInfo::time},
    {"se", &UIAnimationTimeInfo::se},
};

const Table<MapSpinePosData> readPlaces{
    {"id", &MapSpinePosData::id},     {"spineName", &MapSpinePosData::spineName}, {"x", &MapSpinePosData::x},
    {"y", &MapSpinePosData::y},       {"mapX", &MapSpinePosData::mapX},           {"mapY", &MapSpinePosData::mapY},
    {"flip", &MapSpinePosData::flip}, {"aabb", &MapSpinePosData::aabb},
};

void MapSpinePosDataMgr::init() { records = readPlaces("mapSpinePos1.json"); }

std::shared_ptr<MapSpinePosData> MapSpinePosDataMgr::getDataById(int id) const {
    return findBy(records, &MapSpinePosData::id, id);
}

void AnimTimeDataMgr::init() { records = readUIAnimationTimeInfoJson("animationTimeInfo.json"); }

float AnimTimeDataMgr::getAnimTime(const std::string& name) const {
    // Callers have to test for the negative value before they use the result as a duration.
    return lookUp(records, &UIAnimationTimeInfo::animationName, name, &UIAnimationTimeInfo::time, -1);
}

std::string AnimTimeDataMgr::getAnimSound(const std::string& name) const {
    const auto animation = findBy(records, &UIAnimationTimeInfo::animationName, name);
    // The ending is added only when a row was found, so "click" becomes "click.mp3" while an
    // unknown name stays "".
    return animation ? animation->se + ".mp3" : "";
}
