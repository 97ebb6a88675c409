// One text about each shop: the player's balance there, or the levels of its machines, dishes or materials.
#pragma once

#include <string>

#include "data/Records.h"

struct stageDetailInfo {
    int stageID = 0;
    std::string detail;
};

void setDetail(RefList<stageDetailInfo>& shops, int shop, const std::string& detail);
