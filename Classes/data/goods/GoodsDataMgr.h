// Everything that the shop sells.
#pragma once

#include "data/DataMgr.h"

struct GoodsData {
    int ID = 0;  // for some categories also the id of what is sold
    std::string name;
    int cate = 0;  // see GoodsDataMgr::Cate
    int semicate = 0;
    int type = 0;
    std::string inCateRmd;
    float price = 0;
    int CurrencyType = 0;  // 0 coins, 1 diamonds, 2 money
    int restNum = 0;
    int discount = 0;
    int PackageContent = 0;
    std::string identifier;  // in the app store
    int special = 0;
    int require = 0;
    int refreshType = 0;  // 4: bought once, then owned
    int tag = 0;          // 1: on sale for a time
    int recommend = 0;
    int frameSize = 0;
    std::string desc;
};

// The highest id comes first.
struct GoodsDataMgr : DataMgr<GoodsDataMgr, GoodsData> {
    enum Cate { ComboPack = 0, Outfit = 3, TownShop = 4, Pet = 7, Customer = 8, ProfileTheme = 10 };

    void init();
    std::shared_ptr<GoodsData> getDataByIdentifier(const std::string& identifier) const;
    RefList<GoodsData> getDataByCate(int cate) const;
};
