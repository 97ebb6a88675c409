// Which offers are recommended, and when.
#pragma once

#include <memory>
#include <string>
#include <vector>

class MiscConfig {
  public:
    static std::shared_ptr<MiscConfig> getInstance();
    void init();
    int getPopupRecommendPetThreshold() const { return popupRecommendPetThreshold; }

    std::vector<std::string> mainUIRechargeGifts;  // names for RechargePointDataMgr
    std::vector<std::string> shopRechargeGifts;
    std::vector<int> newProducts;        // goods to announce
    int popupRecommendPetThreshold = 3;  // plays of one level after which a pet is offered
};
