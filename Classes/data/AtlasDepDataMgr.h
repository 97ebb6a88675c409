// Which atlases each window and scene needs while it is open.
#pragma once

#include "data/DataMgr.h"

struct AtlasDepData {
    std::string layout;
    std::vector<std::string> atlas;
};

struct AtlasDepDataMgr : DataMgr<AtlasDepDataMgr, AtlasDepData> {
    void init();
    std::vector<std::string> getAtlasByLayoutName(const std::string& layout) const;
};
