// Buying the catalogue's goods for coins or diamonds.
#include "devserver/Subsystem.h"
#include "devserver/subsystems/Town.h"

namespace devserver {
namespace {

enum Currency { Coins = 0, Diamonds = 1 };
enum Category {
    Packs = 0,
    Gifts = 2,
    Outfits = 3,
    Shops = 4,
    Decorations = 5,
    Pets = 7,
    Guests = 8,
    Tickets = 9,
    Themes = 10,
    Sets = 99
};
constexpr int Decoration = 7;  // "semicate", in whichever category
constexpr int BoughtOnce = 4;  // "refreshType"
constexpr int ForATime = 1;    // "tag"
constexpr int SaleDays = 7, DaysBetweenSales = 7;
constexpr int BonusMinutes = 30;  // of endless stamina, as the panels of sets and of recommended shops promise
constexpr int MostAtOnce = 9999;
constexpr int CoinsForADiamond = 100;

// "diamond-500,item100001-3,staminaLast-30". Gifts with more in them than these are sold for money.
Reward giftOf(const Row& goods, int count) {
    // Each entry ends in its amount, which is multiplied by the count bought: two gifts with
    // "item100001-3" give six of item 100001. Entries with a name not tested below add nothing,
    // and goods without a row in "PackageContent" yield an empty gift.
    Reward gift;
    Record counted;
    const Row* const content = findRow("PackageContent", goods.text("PackageContent"));
    for (const std::string& entry : content ? content->ids("Name") : Texts()) {
        const Texts parts = split(entry, '-');
        const int64_t amount = toNumber(parts.back()) * count;
        if (parts[0] == "diamond") gift.diamonds += amount;
        if (parts[0] == "coin") gift.coins += amount;
        if (parts[0] == "wood") gift.tools += amount;
        if (parts[0] == "staminaLast") gift.staminaMinutes += amount;
        // The four letters of "item" are cut off to leave the bare id. Adding through a scratch
        // Record merges entries that name the same item.
        if (parts[0].starts_with("item")) counted.add("items", parts[0].substr(4), amount);
    }
    gift.items = counted.text("items");
    return gift;
}

// Both owns and buy go through here, so what counts as owned is worked out from the same content
// that is granted. The test for a decoration comes first and overrides the category.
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
        case Gifts:
            return giftOf(goods, count);
        case Outfits:
            return {.skins = id, .avatars = id};
        case Shops:
        case Decorations:
            return {.tiles = counted};
        case Pets:
            return {.pets = id};
        case Guests:
            return {.customers = id};
        case Tickets:
            return {.freeTickets = count};
        case Themes: {
            // The goods' id is not the theme's own, so the theme is found by its "shopItemID". "0"
            // means no theme, and owns skips it.
            const Row* const theme = findRow("profileThemeLan", id, "shopItemID");
            return {.themes = theme ? theme->text("ID") : "0"};
        }
        default:
            return {.items = counted};
    }
}

// Goods count as owned when every lasting part is there already: a pack whose pet is owned but
// whose outfit is not has one and lacks one, so it can still be bought. Goods without such parts
// have zero of each, which is why at least one must be found.
bool owns(const Player& player, const Row& goods) {
    const Reward content = contentOf(goods, 1);
    // The pairs hold references into content, so content has to stay a named local that outlives
    // the loop.
    const std::pair<const char*, const std::string&> parts[] = {
        {"skins", content.skins}, {"pets", content.pets}, {"customers", content.customers}, {"themes", content.themes}};
    int has = 0, lacks = 0;
    for (const auto& [list, id] : parts) {
        if (id != "0") ++(player.has(list, id) ? has : lacks);
    }
    // A shop's goods carry the id of its building, hence the search by "tileID". A building on a
    // map or in stock then counts as owned too.
    const Row* const shop = goods.number("cate") == Shops ? findRow("allShopLan", goods.text("ID"), "tileID") : nullptr;
    return player.has("boughtOnce", goods.text("ID")) || (has > 0 && lacks == 0) || (shop && ownsShop(player, *shop));
}

// Goods, category, count. The catalogue knows the category better than the request.
Answer buy(Player& player, const Request& request) {
    const std::string id = request.text(0);
    const int count = request.number(2);
    const Row* const goods = findRow("ShopInfoLan", id);
    if (!goods || goods->number("CurrencyType") > Diamonds || count < 1 || count > MostAtOnce)
        return fail("查无此物品");
    // The end is exclusive: at the very moment of "saleEnds" the goods are already off sale.
    if (goods->number("tag") == ForATime && now() >= player.number("saleEnds")) return fail("商品已下架");
    const bool once = goods->number("refreshType") == BoughtOnce;
    if (once && (count > 1 || owns(player, *goods))) return fail("该商品只能购买一次");

    // Inside a level three props are sold as a pack, at a tenth off.
    const bool propPack = count == 3 && request.text(1) == "0" && findRow("itemClassLan", id);
    // Works in tenths and rounds up: three props at 5 make 15 * 9 = 135, plus 9 is 144, so 14
    // coins rather than 13.5. At full price the added 9 vanishes in the division.
    const int64_t cost = (goods->number("price") * count * (propPack ? 9 : 10) + 9) / 10;
    if (!pay(player, goods->number("CurrencyType") == Coins ? Price{.coins = cost} : Price{.diamonds = cost}))
        return fail("余额不足");
    // Needed for goods that leave no trace in the lists owns looks through, such as gifts of
    // diamonds.
    if (once) player.include("boughtOnce", id);
    grant(player, contentOf(*goods, count));
    // The bonus is flat and does not grow with the count.
    if (goods->number("cate") == Packs || (goods->number("cate") == Shops && goods->number("recommend") > 0))
        grant(player, {.staminaMinutes = BonusMinutes});
    announce(player, {Deed::Bought, count, id});
    return ok(joined('-', id, count));
}

Answer buyCoins(Player& player, const Request& request) {
    const int64_t diamonds = request.number(0);
    // The amount is checked before pay sees it, so zero and negative requests stop here.
    if (diamonds < 1 || !pay(player, {.diamonds = diamonds})) return fail("余额不足");
    grant(player, {.coins = diamonds * CoinsForADiamond});
    return ok(diamonds, diamonds * CoinsForADiamond);
}

// Whatever is sold for a time is sold for a week from the player's first day, and again after a week's rest.
void beginSaleWhenDue(Player& player) {
    // If a sale ends on day 7, the first new day from day 14 on starts the next one, which ends
    // seven days after that moment.
    if (now() < player.number("saleEnds") + DaysBetweenSales * Day) return;
    player.set("saleEnds", now() + SaleDays * Day);
}

// Of packs, and of other goods.
Answer saleTimes(Player& player, const Request&) {
    // Every good with the tag shares this one end. The lists are sent even when the sale is over;
    // it is buy that refuses the purchase. The start sent is eight days before the end, a day
    // ahead of the sale itself.
    const int64_t ends = player.number("saleEnds");
    Texts packs, others;
    for (const Row& goods : rows("ShopInfoLan")) {
        if (goods.number("tag") == ForATime)
            (goods.number("cate") == Packs ? packs : others)
                .push_back(
                    joined('-', goods.text("ID"), milliseconds(ends - (SaleDays + 1) * Day), milliseconds(ends)));
    }
    return ok(list(',', packs), list(',', others));
}

const Serve served({.replies = {{980, buy}, {964, buyCoins}, {1010, saleTimes}}, .newDay = beginSaleWhenDue});

}  // namespace
}  // namespace devserver
