// One row of the shop's catalogue, and all that can be said of it alone: whether it is on sale, and how it is shown.
#pragma once

#include <functional>
#include <string>

#include "data/Table.h"

struct AllShopInfoClass {
    int ID = 0;  // of outfits, pets, guests and tiles also their own
    std::string name;
    int cate = 0;      // see shop::Cate
    int semicate = 0;  // its button in the tab's column
    int type = 0;
    float price = 0;
    int CurrencyType = 0;
    int restNum = 0;
    int discount = 100;  // the price, in percent of the full one
    int PackageContent = 0;
    std::string identifier;  // in the app store
    int special = 0;         // see shop::Special
    int require = 0;
    int refreshType = 0;
    int tag = 0;
    int recommend = 0;
    int frameSize = 0;
    int doubleFlag = 0;  // 1: its card counts the diamonds in it
    std::string desc;
    std::string inCateRmd;
    bool visible = true;
};

extern const Table<AllShopInfoClass> readAllShopInfoClassInfo;  // ShopInfoLan<code>.json

namespace shop {

using Goods = std::shared_ptr<AllShopInfoClass>;
using GoodsList = RefList<AllShopInfoClass>;

namespace Cate {
enum : int {
    ComboPack = 0,
    PetProp = 1,
    Gift = 2,
    Skin = 3,
    Shop = 4,
    Decoration = 5,
    Prop = 6,
    Pet = 7,
    Customer = 8,
    Ticket = 9,
    ProfileTheme = 10,
    Set = 99,
};
}
namespace Currency {
enum : int { Coins = 0, Diamonds = 1, Money = 2 };
}
namespace Tag {
enum : int { TimeLimited = 1, New = 2, Discount = 3 };
}
// Places on the first tab. The last small card goes to goods that are on sale for a time, else to a lasting one.
namespace Special {
enum : int { Big = 1, LeftMid = 2, RightMid = 3, Small = 4, LastForNow = 5, LastFallback = 6 };
}
// Goods with rules of their own.
namespace GoodsId {
enum : int {
    RandomItem = 100000,  // for an ad
    NameTag = 100008,
    WeekCard = 110015,
    StaminaTo8 = 110024,
    StaminaFrom8To12 = 110025,
    StaminaTo12 = 110026,
    LottoTicket = 150001,  // for an ad
};
}
constexpr int PetType = 3;     // `type`
constexpr int BoughtOnce = 4;  // `refreshType`

bool checkIsOwned(const Goods& goods);
bool hasOwnOneOfCombopack(const Goods& goods);  // its outfit, its pet or its theme
bool isPaidByAd(const Goods& goods);
inline Goods replaceSpecialGoods(const Goods& goods) { return goods; }  // no goods stand in for others

// Sale times. Limited goods whose time the server hasn't told are out of date.
bool isTimeLimitGoods(const Goods& goods);
bool isGoodsOutOfDate(const Goods& goods);  // also before its sale
bool isInSaleTime(const Goods& goods);      // whatever its tag
int getGoodsRestTime(const Goods& goods);   // seconds, -1 without a sale time
std::string getGoodsRestTimeStr(const Goods& goods);
std::string timeLeftText(std::int64_t end);  // days, hours and minutes

inline float getRealPrice(const Goods& goods) { return goods->price; }
std::string getRealPriceStr(const Goods& goods, int count);
std::string getPriceTxt(const Goods& goods, int count = 1);  // with the unit behind it, where it is money
std::string getCurrencyIconPath(const Goods& goods);
std::string getBadgePath(const Goods& goods);  // "" for none
std::string getBadgeTxt(const Goods& goods);
std::string getGiftIconPath(const Goods& goods);
std::string getGoodsDesc(const Goods& goods);  // of decorations and props alone

GoodsList filterShopInfo(const GoodsList& list, const std::function<bool(const Goods&)>& keeps);
GoodsList filterOutOfDateGoods(const GoodsList& list);
GoodsList filterRecommended(const GoodsList& list);
void handleGiftData(GoodsList& gifts);  // drops the larger stamina limits that don't follow on the player's

// "tile", 4001 gives "tile4001.png".
std::string frameOf(const std::string& prefix, int id);

}  // namespace shop
