/*
 * Loads the shop's goods from the ShopInfo table of the chosen language and keeps them with the
 * highest ID first. init fills records, and both lookups search that one list, so what they find
 * depends on the last load.
 */
#include "data/goods/GoodsDataMgr.h"

const Table<GoodsData> readGoods{
    {"ID", &GoodsData::ID},
    {"name", &GoodsData::name},
    {"cate", &GoodsData::cate},
    {"semicate", &GoodsData::semicate},
    {"type", &GoodsData::type},
    {"inCateRmd", &GoodsData::inCateRmd},
    {"price", &GoodsData::price},
    {"CurrencyType", &GoodsData::CurrencyType},
    {"restNum", &GoodsData::restNum},
    {"discount", &GoodsData::discount},
    {"PackageContent", &GoodsData::PackageContent},
    {"identifier", &GoodsData::identifier},
    {"special", &GoodsData::special},
    {"require", &GoodsData::require},
    {"refreshType", &GoodsData::refreshType},
    {"tag", &GoodsData::tag},
    {"recommend", &GoodsData::recommend},
    {"frameSize", &GoodsData::frameSize},
    {"desc", &GoodsData::desc},
};

void GoodsDataMgr::init() {
    records = readGoods(languageFile("ShopInfo"));
    // The sort is stable, so goods that share an ID keep the order in which they were read. IDs 3,
    // 12, 7 become 12, 7, 3. The comparison must stay strict: with >= equal IDs would break what
    // std::stable_sort requires.
    std::stable_sort(records.begin(), records.end(), [](const auto& a, const auto& b) { return a->ID > b->ID; });
}

std::shared_ptr<GoodsData> GoodsDataMgr::getDataByIdentifier(const std::string& identifier) const {
    return findBy(records, &GoodsData::identifier, identifier);
}

RefList<GoodsData> GoodsDataMgr::getDataByCate(int cate) const { return findAll(records, &GoodsData::cate, cate); }
