/*
 * Answers what the shop asks about a piece of goods: whether it is owned or on sale, what it
 * costs, and which pictures and texts stand for it. Nothing is cached; ownership and sale times
 * are looked up in GoodsModel at each call. The sale questions share one path: saleTimeOf finds
 * the record, then isRunning or endOf turns its times into seconds to compare with the clock. The
 * filters build new lists from such yes-or-no questions, while handleGiftData changes the list it
 * is given.
 */
#include "shop/goods/Goods.h"

#include <climits>
#include <optional>

#include "data/goods/Cosmetics.h"
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/Player.h"
#include "frame/player/Ownership.h"
#include "frame/player/Prices.h"
#include "frame/services/Pictures.h"
#include "net/models/GoodsModel.h"

// Ties each key of the goods data to its field. The keys must match the data exactly. "double" is
// a reserved word in C++, so its field is called doubleFlag.
const Table<AllShopInfoClass> readAllShopInfoClassInfo{
    {"ID", &AllShopInfoClass::ID},
    {"name", &AllShopInfoClass::name},
    {"cate", &AllShopInfoClass::cate},
    {"semicate", &AllShopInfoClass::semicate},
    {"type", &AllShopInfoClass::type},
    {"price", &AllShopInfoClass::price},
    {"CurrencyType", &AllShopInfoClass::CurrencyType},
    {"restNum", &AllShopInfoClass::restNum},
    {"discount", &AllShopInfoClass::discount},
    {"PackageContent", &AllShopInfoClass::PackageContent},
    {"identifier", &AllShopInfoClass::identifier},
    {"special", &AllShopInfoClass::special},
    {"require", &AllShopInfoClass::require},
    {"refreshType", &AllShopInfoClass::refreshType},
    {"tag", &AllShopInfoClass::tag},
    {"recommend", &AllShopInfoClass::recommend},
    {"frameSize", &AllShopInfoClass::frameSize},
    {"double", &AllShopInfoClass::doubleFlag},
    {"desc", &AllShopInfoClass::desc},
    {"inCateRmd", &AllShopInfoClass::inCateRmd},
    {"visible", &AllShopInfoClass::visible},
};

namespace shop {
namespace {

constexpr int Second = 1000;  // of the server's sale times
constexpr const char* NoSaleTime = "error: 没有商品%s的时间数据, 默认已过期";

// Goods sold for money are recorded under their identifier, the rest under their ID as text.
// Returns null after logging when there is no record, so callers must check.
const GoodsModel::TimeLimitGoodsType* saleTimeOf(const Goods& goods, const char* logWhenNone) {
    const std::string key = goods->CurrencyType == Currency::Money ? goods->identifier : std::to_string(goods->ID);
    const auto* const sale = findIn(GoodsModel::getInstance()->timeLimitGoods, key);
    if (!sale) log::debug(logWhenNone, key);
    return sale;
}

// A missing record counts as not running. Both ends are excluded: times of 5000 and 9000 become 5
// and 9, so the sale runs at seconds 6, 7 and 8.
bool isRunning(const GoodsModel::TimeLimitGoodsType* sale) {
    const std::int64_t now = utils::getNow();
    return sale && sale->startTime / Second < now && now < sale->endTime / Second;
}

// Empty both for goods without the time-limited tag and for those without a record; the first are
// not looked up, so they log nothing.
std::optional<std::int64_t> endOf(const Goods& goods) {
    const auto* const sale = isTimeLimitGoods(goods) ? saleTimeOf(goods, NoSaleTime) : nullptr;
    return sale ? std::optional(sale->endTime / Second) : std::nullopt;
}

}  // namespace

bool checkIsOwned(const Goods& goods) { return GoodsModel::checkIsOwned(goods->ID); }

// One owned part is enough. An empty profile theme or "0" means the pack has none, and must not be
// asked about as if it were an ID.
bool hasOwnOneOfCombopack(const Goods& goods) {
    const auto pack = ComboPackDataMgr::getInstance()->getDataById(goods->ID);
    if (!pack) return false;
    if (isSkinUnlocked(pack->clothID) || isPetUnlocked(pack->petID)) return true;
    return !pack->profileTheme.empty() && pack->profileTheme != "0" && isOwnProfileTheme(pack->profileTheme);
}

// Decided by ID, whatever CurrencyType says; getCurrencyIconPath therefore asks this first.
bool isPaidByAd(const Goods& goods) { return goods->ID == GoodsId::RandomItem || goods->ID == GoodsId::LottoTicket; }

// --- Sale times ---------------------------------------------------------------------------------------------------

bool isTimeLimitGoods(const Goods& goods) { return goods->tag == Tag::TimeLimited; }

// Goods without a time limit never expire. Limited ones count as out of date also before their
// sale starts or when their record is missing, so filterOutOfDateGoods hides those too.
bool isGoodsOutOfDate(const Goods& goods) {
    return isTimeLimitGoods(goods) && !isRunning(saleTimeOf(goods, NoSaleTime));
}

// Does not look at the tag, unlike isGoodsOutOfDate: goods without a record are simply not in sale
// time.
bool isInSaleTime(const Goods& goods) { return isRunning(saleTimeOf(goods, "error: 没有商品%s的时间数据")); }

int getGoodsRestTime(const Goods& goods) {
    const auto end = endOf(goods);
    // Seconds left, negative once the end has passed; goods without a known end give -1. The clamp
    // comes before the cast, so a far-off end cannot overflow int.
    return end ? int(std::clamp<std::int64_t>(*end - utils::getNow(), INT_MIN, INT_MAX)) : -1;
}

std::string getGoodsRestTimeStr(const Goods& goods) {
    const auto end = endOf(goods);
    return end ? timeLeftText(*end) : "";
}

std::string timeLeftText(std::int64_t end) {
    // An end already passed is replaced by the present, so the text never counts below zero.
    return utils::getTimeToNowDHM(std::max(end, utils::getNow()), getLanTextByCode("gui_Shop_Unit_Day"),
                                  getLanTextByCode("gui_Shop_Unit_Hour"), getLanTextByCode("gui_Shop_Unit_Minute"));
}

// --- How it is shown ----------------------------------------------------------------------------------------------

std::string getRealPriceStr(const Goods& goods, int count) {
    return utils::floatPriceToString(getRealPrice(goods) * float(count), 0);
}

std::string getPriceTxt(const Goods& goods, int count) {
    const std::string price = getRealPriceStr(goods, count);
    if (goods->CurrencyType != Currency::Money) return price;
    const std::string unit = getCurrencyUnit();
    // The currency's unit goes behind the price, and only without one does the symbol go in front:
    // "6" becomes "6元" with the unit "元", or "$6" with no unit and the symbol "$".
    return unit.empty() ? getCurrencySymbol() + price : price + unit;
}

std::string getCurrencyIconPath(const Goods& goods) {
    if (isPaidByAd(goods)) return "AD.png";
    if (goods->CurrencyType == Currency::Coins) return "coin.png";
    return goods->CurrencyType == Currency::Diamonds ? "diamond.png" : "checkItem.png";
}

// Tests the same tags as getBadgeTxt; a new tag needs a line in both, or a badge and its text
// would part.
std::string getBadgePath(const Goods& goods) {
    if (goods->tag == Tag::TimeLimited) return "ShopLayout_badge_red.png";
    if (goods->tag == Tag::New) return "ShopLayout_badge_yellow.png";
    return goods->tag == Tag::Discount ? "ShopLayout_badge_blue.png" : "";
}

std::string getBadgeTxt(const Goods& goods) {
    if (goods->tag == Tag::TimeLimited) return getLanTextByCode("gui_limitTime");
    if (goods->tag == Tag::New) return getLanTextByCode("gui_Shop_Text_New");
    if (goods->tag != Tag::Discount) return "";
    // Tenths by integer division: a discount of 80 gives "8" before the unit, and so does 85.
    return std::to_string(goods->discount / 10) + getLanTextByCode("gui_Shop_Label_Discount_Unit");
}

std::string getGiftIconPath(const Goods& goods) {
    const char* const prefix = goods->cate == Cate::ComboPack ? "ShopLayout_limitedPacks_window_"
                               : goods->cate == Cate::Shop    ? "tile"
                                                              : "item";
    return getSafeSpriteFrameName(frameOf(prefix, goods->ID));
}

std::string getGoodsDesc(const Goods& goods) {
    if (goods->cate != Cate::Decoration && goods->cate != Cate::Prop) return "";
    // Works on a copy, so the tabs in the goods' own text stay.
    std::string desc = goods->desc;
    utils::strReplace(desc, "\t", "   ");
    return desc;
}

std::string frameOf(const std::string& prefix, int id) { return prefix + std::to_string(id) + ".png"; }

// --- Lists --------------------------------------------------------------------------------------------------------

GoodsList filterShopInfo(const GoodsList& list, const std::function<bool(const Goods&)>& keeps) {
    // Keeps the order and leaves the given list as it was.
    GoodsList kept;
    std::ranges::copy_if(list, std::back_inserter(kept), keeps);
    return kept;
}

GoodsList filterOutOfDateGoods(const GoodsList& list) { return filterShopInfo(list, std::not_fn(isGoodsOutOfDate)); }

GoodsList filterRecommended(const GoodsList& list) {
    return filterShopInfo(list, [](const Goods& goods) { return goods->recommend > 0; });
}

// Leaves only the stamina gifts that fit the player's present maximum. At 5, StaminaTo8 and
// StaminaTo12 stay; at 8, only StaminaFrom8To12; at any other value all three go.
void handleGiftData(GoodsList& gifts) {
    struct Step {
        int goods, offeredAt;
    };
    constexpr Step Steps[] = {{GoodsId::StaminaTo8, 5}, {GoodsId::StaminaFrom8To12, 8}, {GoodsId::StaminaTo12, 5}};
    const auto placeOf = [&](const Step& step) { return std::ranges::find(gifts, step.goods, &AllShopInfoClass::ID); };
    // Unless all three are in the list, nothing is changed. This also makes sure that the erase
    // below never gets end(), which would be undefined.
    if (std::ranges::any_of(Steps, [&](const Step& step) { return placeOf(step) == gifts.end(); })) return;
    for (const Step& step : Steps) {
        // The place is searched anew for each step, because an erase can invalidate iterators
        // found earlier.
        if (step.offeredAt != g_maxStamina) gifts.erase(placeOf(step));
    }
}

}  // namespace shop
