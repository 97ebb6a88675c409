// The town's animations: those of its background, and how long the one-off ones play.
#pragma once

#include "data/DataMgr.h"

struct MapSpinePosData {
    int id = 0;
    std::string spineName;
    float x = 0;  // parts of the background picture's size
    float y = 0;
    int mapX = 0;  // its depth
    int mapY = 0;
    int flip = 0;
    std::string aabb;  // where it is tapped: centre x,y,width,height in parts of the background picture
};

struct UIAnimationTimeInfo {
    std::string animationName;
    float time = 0;  // seconds
    std::string se;  // its sound without ".mp3"
};

extern const Table<UIAnimationTimeInfo> readUIAnimationTimeInfoJson;  // animationTimeInfo.json

struct MapSpinePosDataMgr : DataMgr<MapSpinePosDataMgr, MapSpinePosData> {
    void init();
    std::shared_ptr<MapSpinePosData> getDataById(int id) const;
};

struct AnimTimeDataMgr : DataMgr<AnimTimeDataMgr, UIAnimationTimeInfo> {
    void init();
    float getAnimTime(const std::string& name) const;         // -1 when unknown
    std::string getAnimSound(const std::string& name) const;  // with ".mp3", "" when unknown
};
