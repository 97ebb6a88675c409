/*
 * Keeps one text per shop in a shared list: a known shop has its text replaced, a new one is
 * appended.
 */
#include "data/level/stageDetailInfo.h"

void setDetail(RefList<stageDetailInfo>& shops, int shop, const std::string& detail) {
    if (const auto known = findBy(shops, &stageDetailInfo::stageID, shop)) {
        known->detail = detail;
    } else {
        shops.push_back(std::make_shared<stageDetailInfo>(stageDetailInfo{shop, detail}));
    }
}
