/*
 * Reads the store's products, their price levels and the game's own offers, and translates between
 * an offer's name and its id. Both translations walk the offers in the order read and take the
 * first that also holds in the sales area of g_areaCode.
 */
#include "data/goods/Products.h"

#include "frame/globals/Build.h"

const Table<inAppPurchaseCurrency> readInAppPurchaseCurrency{
    ReadLog::announced,
    {
        {"priceLvl", &inAppPurchaseCurrency::priceLvl},
        {"info", &inAppPurchaseCurrency::info},
    },
};

const Table<inAppPurchaseClass> readInAppPurchase{
    ReadLog::announced,
    {
        {"ID", &inAppPurchaseClass::ID},
        {"priceLvl", &inAppPurchaseClass::priceLvl},
        {"identifier", &inAppPurchaseClass::identifier},
        {"info", &inAppPurchaseClass::info},
    },
};

const Table<RechargePointData> readOffers{
    {"name", &RechargePointData::name},
    {"area", &RechargePointData::area},
    {"id", &RechargePointData::id},
};

namespace {

bool holdsHere(const RechargePointData& offer) {
    // A "dev" build has no area of its own here and uses the offers of "cn". The match is exact,
    // and an offer with an empty area list holds nowhere.
    const std::string here = g_areaCode == "dev" ? "cn" : g_areaCode;
    return std::find(offer.area.begin(), offer.area.end(), here) != offer.area.end();
}

}  // namespace

void RechargePointDataMgr::init() { records = readOffers("RechargeAreaID.json"); }

std::string RechargePointDataMgr::getIDByName(const std::string& name) const {
    for (const auto& offer : records) {
        // The area is tested too because one name may stand in several records, with a different
        // id for each area.
        if (offer->name == name && holdsHere(*offer)) return offer->id;
    }
    return "";
}

std::string RechargePointDataMgr::getNameByID(const std::string& id) const {
    for (const auto& offer : records) {
        if (offer->id == id && holdsHere(*offer)) return offer->name;
    }
    return "";
}
