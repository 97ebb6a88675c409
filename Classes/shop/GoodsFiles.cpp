#include "shop/GoodsFiles.h"

namespace {

constexpr ReadLog GoodsLog{.onError = "0320 error %s", .withCode = false};

using Diamonds = diamondShopInfoClass;
using Decoration = decorateShopInfoClass;
using Item = itemShopInfoClass;
using Gift = giftShopInfoClass;

}  // namespace

const Table<Diamonds> readDiamondShopJsonFile{GoodsLog,
                                              {{"id", &Diamonds::id},
                                               {"currency", &Diamonds::currency},
                                               {"price", &Diamonds::price},
                                               {"diamondNum", &Diamonds::diamondNum},
                                               {"mark", &Diamonds::mark},
                                               {"limit", &Diamonds::limit},
                                               {"identifier", &Diamonds::identifier}}};

const Table<Decoration> readDecorateShopInfoJsonFile{GoodsLog,
                                                     {{"ID", &Decoration::ID},
                                                      {"name", &Decoration::name},
                                                      {"semiCate", &Decoration::semiCate},
                                                      {"skin", &Decoration::skin},
                                                      {"purchasable", &Decoration::purchasable},
                                                      {"limit", &Decoration::limit},
                                                      {"currency", &Decoration::currency},
                                                      {"price", &Decoration::price},
                                                      {"special", &Decoration::special},
                                                      {"occupiedX", &Decoration::occupiedX},
                                                      {"occupiedY", &Decoration::occupiedY},
                                                      {"discount", &Decoration::discount}}};

const Table<shopSemicateInfo> readShopSemicateJsonFile{
    GoodsLog, {{"id", &shopSemicateInfo::id}, {"semiCate", &shopSemicateInfo::semiCate}}};

const Table<Item> readItemShopJsonFile{GoodsLog,
                                       {{"id", &Item::id},
                                        {"currency", &Item::currency},
                                        {"price", &Item::price},
                                        {"num", &Item::num},
                                        {"limit", &Item::limit},
                                        {"name", &Item::name},
                                        {"description", &Item::description}}};

const Table<Gift> readGiftShopJsonFile{GoodsLog,
                                       {{"id", &Gift::id},
                                        {"currency", &Gift::currency},
                                        {"price", &Gift::price},
                                        {"limit", &Gift::limit},
                                        {"mark", &Gift::mark},
                                        {"name", &Gift::name},
                                        {"content", &Gift::content},
                                        {"identifier", &Gift::identifier}}};

const Table<skinInfoClass> readSkinInfoJsonFile{GoodsLog, {{"id", &skinInfoClass::id}, {"skin", &skinInfoClass::skin}}};
