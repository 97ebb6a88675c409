/*
 * Works out what the shop shows and allows for a good: its price as text, its icon, whether the
 * balance covers it, whether it is owned, and which goods to put forward. Ownership is the centre,
 * since both the pick within a category and the list of new goods ask checkIsOwned before
 * choosing. The daily gift works in two steps: setTodayPurchasedGift stores the local date, and
 * getUnPurchasedRmdGift stays silent while that date is today. Names from the configuration become
 * product ids through productOf before they are compared.
 */
#include "data/goods/ClothesPetDataMgr.h"
#include "data/goods/Cosmetics.h"
#include "data/goods/MiscConfig.h"
#include "data/goods/Products.h"
#include "data/town/GameShopDataMgr.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Time.h"
#include "frame/globals/Channel.h"
#include "frame/globals/Player.h"
#include "frame/player/Activities.h"
#include "frame/player/Ownership.h"
#include "frame/services/GameHelper.h"
#include "net/models/GoodsModel.h"

namespace {

enum Currency { Coins = 0, Diamonds = 1, Money = 2 };
enum Tag { TimeLimited = 1 };
// Goods with another refreshType can be bought again, so checkIsOwned answers false for them
// before it looks at anything else.
constexpr int BoughtOnce = 4;  // refreshType

constexpr int WeekCard = 110015;
constexpr const char* GiftBoughtOn = "PurcharsedGiftDate";

// Goods that raise the most stamina that the player can have: owned when it is above this already.
const std::map<int, int> staminaLimits = {{110024, 5}, {110025, 8}, {110026, 5}};

bool isTimeLimited(const GoodsModel::Goods& goods) { return goods->tag == TimeLimited; }

std::string productOf(const std::string& name) { return RechargePointDataMgr::getInstance()->getIDByName(name); }

// Most goods have no product, and an offer has none where it isn't made: those don't match.
bool isProduct(const std::string& productId, const std::string& name) {
    return !productId.empty() && productId == productOf(name);
}

// Both halves are needed: with only the outfit or only the pet unlocked the pack still counts as
// not owned. An id without a pack gives false.
bool isPackOwned(int goodsId) {
    const auto pack = ComboPackDataMgr::getInstance()->getDataById(goodsId);
    return pack && isSkinUnlocked(pack->clothID) && isPetUnlocked(pack->petID);
}

}  // namespace

int GoodsModel::getRealPrice(const GoodsData& goods) { return int(goods.price); }

std::string GoodsModel::getRealPriceStr(const GoodsData& goods) {
    // The discount is a percentage to multiply by, so 100 leaves the price as it is, and a price
    // of 60 with 150 gives 90.
    const float price = goods.price * (float(goods.discount) / 100);
    // Only money is rescaled for the platform, and its fraction is cut off first. Coins and
    // diamonds are shown in the units they are stored in.
    return goods.CurrencyType == Money ? getRealPriceStr(int(price)) : utils::floatPriceToString(price, 0);
}

std::string GoodsModel::getRealPriceStr(int price) {
    if (isInternationalVersion()) return utils::floatPriceToString(float(price) / 100, 0);
    // This channel counts in tenths of the stored price, and whole division drops the rest: 60
    // becomes "6", and so does 65.
    return std::to_string(GameHelper::getChannelId() == Channel::Yyb ? price / 10 : price);
}

std::string GoodsModel::getCurrencyIconPath(const GoodsData& goods) {
    if (goods.CurrencyType == Coins) return "coin.png";
    return goods.CurrencyType == Diamonds ? "diamond.png" : "checkItem.png";
}

std::string GoodsModel::getGoodsIcon(const GoodsData& goods) {
    return goods.ID == WeekCard ? "ShopLayout_weekCard_icon.png" : "item" + std::to_string(goods.ID) + ".png";
}

// The player holds no balance of money, so goods sold for it give false here, as does null. A
// balance equal to the price is enough.
bool GoodsModel::checkCanBuy(const Goods& goods) {
    if (!goods) return false;
    if (goods->CurrencyType == Diamonds) return g_player_diamond >= getRealPrice(*goods);
    return goods->CurrencyType == Coins && g_player_gold >= getRealPrice(*goods);
}

bool GoodsModel::checkIsOwned(int goodsId) { return checkIsOwned(getGoodsDataByID(goodsId)); }

// The order matters: the stamina limit and the first recharge are recognised by id and by product,
// whatever the category, so they come before the switch. Goods with no rule of their own end at
// the record of purchases.
bool GoodsModel::checkIsOwned(const Goods& goods) {
    if (!goods || goods->refreshType != BoughtOnce) return false;
    const std::string id = std::to_string(goods->ID);

    const int* limit = findIn(staminaLimits, goods->ID);
    // Staying within the limit proves nothing yet and falls through to the later tests. For 110025
    // a maximum of 9 means owned, while 8 goes on.
    if (limit && g_maxStamina > *limit) return true;
    if (goods->cate == GoodsDataMgr::Pet) return isPetUnlocked(id);
    if (goods->cate == GoodsDataMgr::Outfit) return isSkinUnlocked(id);
    if (isProduct(goods->identifier, "FirstRecharge")) return g_firstDiamdond_isPurcha != 0;

    switch (goods->cate) {
        case GoodsDataMgr::ComboPack:
            return isPackOwned(goods->ID);
        case GoodsDataMgr::TownShop:
            return GameShopDataMgr::getInstance()->isShopOnTileOwned(goods->ID);
        case GoodsDataMgr::Customer:
            return isOwnCustomer(id);
        case GoodsDataMgr::ProfileTheme:
            // Themes are owned under their own id, which has to be looked up from the id of the
            // good; customers use the id of the good directly.
            return isOwnProfileTheme(ProfileThemeDataMgr::getInstance()->getIDByGoodsID(goods->ID));
        default:
            return isGoodsPurchased(goods->identifier);
    }
}

std::string GoodsModel::getUnPurchasedRmdGift() const {
    if (loadData(GiftBoughtOn, "") == utils::getLocalDate()) return "";
    for (const std::string& name : MiscConfig::getInstance()->mainUIRechargeGifts) {
        const std::string product = productOf(name);
        // The order in the configuration is the priority. A gift that the server has not offered
        // is passed over, even if it was never bought.
        if (getServerGoodsInfo(product) && !isGoodsPurchased(product)) return product;
    }
    return "";
}

bool GoodsModel::isOneOfRmdGift(const std::string& productId) {
    const std::vector<std::string>& names = MiscConfig::getInstance()->mainUIRechargeGifts;
    return std::any_of(names.begin(), names.end(), [&](const auto& name) { return isProduct(productId, name); });
}

// Doesn't check what was bought, so it is for the caller to use it only after a recommended gift;
// isOneOfRmdGift tells which those are.
void GoodsModel::setTodayPurchasedGift() { saveData(GiftBoughtOn, utils::getLocalDate()); }

// A shop on sale for a limited time goes before a lasting one. Among lasting shops the highest id
// wins: of 5, 9 and 7 it is 9. The result is null when nothing is left to offer.
GoodsModel::Goods GoodsModel::getOneUnpurchasedShop() const {
    Goods forNow, lasting;
    for (const Goods& shop : GoodsDataMgr::getInstance()->getDataByCate(GoodsDataMgr::TownShop)) {
        if (GameShopDataMgr::getInstance()->isShopOnTileOwned(shop->ID)) continue;
        if (isTimeLimited(shop)) {
            // The last one in the list wins here, whatever its id. A limited shop that is out of
            // date is dropped and never becomes the lasting choice.
            if (!isGoodsOutOfDate(shop->ID)) forNow = shop;
        } else if (!lasting || shop->ID > lasting->ID) {
            lasting = shop;
        }
    }
    return forNow ? forNow : lasting;
}

GoodsModel::Goods GoodsModel::getDataByCateNotPurchased(int cate, bool orFirst) {
    const RefList<GoodsData> all = GoodsDataMgr::getInstance()->getDataByCate(cate);
    for (const Goods& goods : all) {
        if (goods->CurrencyType == Money && !checkIsOwned(goods)) return goods;
    }
    // The fallback may be owned already or cost no money, so a caller that passes orFirst must not
    // take the result as unpurchased. An empty category gives null.
    return orFirst && !all.empty() ? all.front() : nullptr;
}

RefList<GoodsData> GoodsModel::getNewInShopGoods() {
    constexpr size_t Most = 4;
    RefList<GoodsData> known, chosen;
    for (const int id : MiscConfig::getInstance()->newProducts) {
        const Goods goods = getGoodsDataByID(id);
        if (!goods) {
            engine::log::debug("[上新商品队列]商品%d不存在", id);
            continue;
        }
        // Remembered even when it isn't chosen below, because the second pass fills the free
        // places from this list.
        known.push_back(goods);
        if (goods->CurrencyType != Money)
            engine::log::debug("[上新商品队列]商品%d为非购买商品,请检查", id);
        else if (chosen.size() < Most && !checkIsOwned(goods))
            chosen.push_back(goods);
    }
    // Then those that were passed over, so that the announcement is never half empty.
    for (const Goods& goods : known) {
        const bool isChosen = std::find(chosen.begin(), chosen.end(), goods) != chosen.end();
        // With A owned, B sold for coins, and C and D open, the first pass takes C and D and this
        // one adds A and B: C, D, A, B.
        if (chosen.size() < Most && !isChosen) chosen.push_back(goods);
    }
    return chosen;
}
