// What is sold for money: the store's products, their price levels, and the ids of the game's own offers.
#pragma once

#include "data/DataMgr.h"

struct inAppPurchaseCurrency {
    int priceLvl = 0;
    std::string info;  // the price as shown
};

struct inAppPurchaseClass {
    int ID = 0;
    int priceLvl = 0;
    std::string identifier;
    std::string info;
};

struct RechargePointData {
    std::string name;
    std::vector<std::string> area;  // the sales areas for which the id holds
    std::string id;
};

extern const Table<inAppPurchaseCurrency> readInAppPurchaseCurrency;  // countryPricing-<country>.json
extern const Table<inAppPurchaseClass> readInAppPurchase;             // inAppPurchase-0.json

// Answers for the sales area of this build, "" when it has none.
struct RechargePointDataMgr : DataMgr<RechargePointDataMgr, RechargePointData> {
    void init();
    std::string getIDByName(const std::string& name) const;
    std::string getNameByID(const std::string& id) const;
};
