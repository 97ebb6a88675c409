/*
 * Binds the keys of six small JSON catalogues to the fields of their row structs. A table is a
 * constant made of ReadLog::named and pairs of a key and a pointer to a member, so a new column
 * needs a field in the struct and a pair here. The compiler checks the member, but not the
 * spelling of the key. These are objects at namespace scope: code that runs while another source
 * file's globals are being built can't count on them yet.
 */
#include "shop/GoodsFiles.h"

namespace {

using Diamonds = diamondShopInfoClass;
using Decoration = decorateShopInfoClass;
using Item = itemShopInfoClass;
using Gift = giftShopInfoClass;

}  // namespace

// The pairs needn't follow the order of the fields, since each names its member: mark comes before
// limit here and after it in the struct.
const Table<Diamonds> readDiamondShopJsonFile{ReadLog::named,
                                              {{"id", &Diamonds::id},
                                               {"currency", &Diamonds::currency},
                                               {"price", &Diamonds::price},
                                               {"diamondNum", &Diamonds::diamondNum},
                                               {"mark", &Diamonds::mark},
                                               {"limit", &Diamonds::limit},
                                               {"identifier", &Diamonds::identifier}}};

// The key of the number is "ID" in capitals, unlike the "id" of the other tables. JSON keys are
// case-sensitive, so making them alike here would need the same change in the data.
const Table<Decoration> readDecorateShopInfoJsonFile{ReadLog::named,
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

// semiCate is bound to a string here, while the decorations' key of the same name goes into an
// int.
const Table<shopSemicateInfo> readShopSemicateJsonFile{
    ReadLog::named, {{"id", &shopSemicateInfo::id}, {"semiCate", &shopSemicateInfo::semiCate}}};

// These goods have neither mark nor identifier, unlike the diamond packs and gifts.
const Table<Item> readItemShopJsonFile{ReadLog::named,
                                       {{"id", &Item::id},
                                        {"currency", &Item::currency},
                                        {"price", &Item::price},
                                        {"num", &Item::num},
                                        {"limit", &Item::limit},
                                        {"name", &Item::name},
                                        {"description", &Item::description}}};

const Table<Gift> readGiftShopJsonFile{ReadLog::named,
                                       {{"id", &Gift::id},
                                        {"currency", &Gift::currency},
                                        {"price", &Gift::price},
                                        {"limit", &Gift::limit},
                                        {"mark", &Gift::mark},
                                        {"name", &Gift::name},
                                        {"content", &Gift::content},
                                        {"identifier", &Gift::identifier}}};

// skin is text in these rows and a number in the decorations' rows.
const Table<skinInfoClass> readSkinInfoJsonFile{ReadLog::named,
                                                {{"id", &skinInfoClass::id}, {"skin", &skinInfoClass::skin}}};
