// Buying the catalogue's goods for coins or diamonds.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

enum Currency { Coins = 0, Diamonds = 1 };
enum Category { Packs = 0, Outfits = 3, Shops = 4, Decorations = 5, Pets = 7, Guests = 8, Themes = 10, Sets = 99 };
constexpr int Decoration = 7;  // "semicate", in whichever category
constexpr int BoughtOnce = 4;  // "refreshType"
constexpr int MostAtOnce = 9999;
constexpr int CoinsForADiamond = 100;

Reward contentOf(const Row& goods, int count) {
    const std::string id = goods.text("ID");
    const std::string counted = joined('-', id, count);
    if (goods.number("semicate") == Decoration) return {.tiles = counted};
    switch (goods.number("cate")) {
        case Packs:
        case Sets: {
            const Row* const pack = findRow("comboPackInfoLan", id);
            if (!pack) return {};
            return {.pets = pack->text("petID"), .skins = pack->text("clothID"), .themes = pack->text("profileTheme")};
        }
        case Outfits:
            return {.skins = id};
        case Shops:
        case Decorations:
            return {.tiles = counted};
        case Pets:
            return {.pets = id};
        case Guests:
            return {.customers = id};
        case Themes: {
            const Row* const theme = findRow("profileThemeLan", id, "shopItemID");
            return {.themes = theme ? theme->text("ID") : "0"};
        }
        default:
            return {.items = counted};
    }
}

// Goods, category, count. The catalogue knows the category better than the request.
Answer buy(Player& player, const Request& request) {
    const std::string id = request.text(0);
    const int count = request.number(2);
    const Row* const goods = findRow("ShopInfoLan", id);
    if (!goods || goods->number("CurrencyType") > Diamonds || count < 1 || count > MostAtOnce)
        return fail("查无此物品");
    const bool once = goods->number("refreshType") == BoughtOnce;
    if (once && (count > 1 || player.has("boughtOnce", id))) return fail("该商品只能购买一次");

    // Inside a level three props are sold as a pack, at a tenth off.
    const bool propPack = count == 3 && request.text(1) == "0" && findRow("itemClassLan", id);
    const int64_t cost = (goods->number("price") * count * (propPack ? 9 : 10) + 9) / 10;
    if (!pay(player, goods->number("CurrencyType") == Coins ? Price{.coins = cost} : Price{.diamonds = cost}))
        return fail("余额不足");
    if (once) player.include("boughtOnce", id);
    grant(player, contentOf(*goods, count));
    announce(player, {Deed::Bought, count, id});
    return ok(joined('-', id, count));
}

Answer buyCoins(Player& player, const Request& request) {
    const int64_t diamonds = request.number(0);
    if (diamonds < 1 || !pay(player, {.diamonds = diamonds})) return fail("余额不足");
    grant(player, {.coins = diamonds * CoinsForADiamond});
    return ok(diamonds, diamonds * CoinsForADiamond);
}

const Serve served({.replies = {{980, buy}, {964, buyCoins}}});

}  // namespace
}  // namespace devserver
