/*
 * Reads the settings for recommended offers from MiscConfig.json on first use and shares them
 * through one instance until a forget callback drops it.
 */
#include "data/goods/MiscConfig.h"

#include "data/DataMgr.h"
#include "engine/system/Files.h"
#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"

std::shared_ptr<MiscConfig> MiscConfig::getInstance() {
    static std::shared_ptr<MiscConfig> instance;
    if (!instance) {
        instance = std::make_shared<MiscConfig>();
        instance->init();
        // After this callback the next getInstance reads the file again. Callers that kept the old
        // pointer still hold the old values.
        table::onForget([] { instance.reset(); });
    }
    return instance;
}

void MiscConfig::init() {
    const auto file = utils::stringToJson(engine::files::read("MiscConfig.json"));
    mainUIRechargeGifts = utils::strSplit(utils::getStringMember(file, "MainUIRechargeGifts"), ",");
    shopRechargeGifts = utils::strSplit(utils::getStringMember(file, "ShopRechargeGifts"), ",");
    newProducts = utils::strSplitToInt(utils::getStringMember(file, "NewProducts"), ",");
    // The 3 equals the initial value in the header, so change both together.
    popupRecommendPetThreshold = utils::getInt(file, "PopupRecommendPetThreshold", 3);
}
