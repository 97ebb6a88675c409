// Before a level: starting it, stamina for diamonds, the shop's upgrades, and its coins bought and sold.
#include <algorithm>

#include "devserver/Subsystem.h"

namespace devserver {
namespace {

constexpr const char* StaminaPet = "200003";
constexpr int64_t StaminaPrices[] = {60, 80, 120};  // for the day's purchases, in their order
constexpr int64_t ShopCoinsForADiamond = 100;
constexpr int LevelsPerShop = 40;

// Stars are the chooser's own matter: going on from a won level asks for none.
bool isOpen(const Player& player, const std::string& shop, int level) {
    if (!player.has("shops", shop) || level < 1 || level > LevelsPerShop) return false;
    return level == 1 || player.number("level" + joined('-', shop, level - 1)) > 0;
}

// Shop or level 0 is today's challenge. Once a day the stamina pet pays for a player who has none.
Answer startLevel(Player& player, const Request& request) {
    const bool isChallenge = request.text(0) == "0" || request.text(1) == "0";
    if (!isChallenge && !isOpen(player, request.text(0), request.number(1))) return fail("关卡未解锁");
    if (pay(player, {.stamina = 1})) return ok(0);
    if (!player.has("pet", StaminaPet) || player.knows("today.petPaidStamina")) return fail("体力不足");
    player.set("today.petPaidStamina", 1);
    return ok(1);
}

Answer buyStamina(Player& player, const Request&) {
    const int64_t bought = player.number("today.staminaBought");
    if (bought >= std::ssize(StaminaPrices)) return fail("今日购买次数已用完");
    if (!pay(player, {.diamonds = StaminaPrices[bought]})) return fail("钻石不足");
    grant(player, {.stamina = player.number("maxStamina")});
    player.set("today.staminaBought", bought + 1);
    return whole(9631, 1, player.id, bought + 1, player.number("stamina"));
}

// --- Upgrades -----------------------------------------------------------------------------------------------------

struct Kind {
    const char* list;   // of the player's, before the shop's number
    size_t levelField;  // in its entries
    const char* stem;   // of the id in the table of machines and dishes; none for a material
    Texts types;        // of its rows there; none for any
};

Texts costsOf(const Kind& kind, const std::string& shop, const std::string& id) {
    if (!kind.stem) {
        const Row* const material = findRow("materialPrice" + shop + "Lan", id, "materialID");
        return material ? split(material->text("upgradePrice"), ',') : Texts{};
    }
    for (const Row& row : rows("machineDishPrice" + shop + "Lan")) {
        if (row.text("ID") == kind.stem + id &&
            (kind.types.empty() || std::ranges::count(kind.types, row.text("type"))))
            return split(row.text("prices"), ',');
    }
    return {};
}

// The request names the level to be reached, so that one sent twice is paid once.
auto upgrade(Kind kind) {
    return [kind](Player& player, const Request& request) {
        const std::string shop = request.text(0), id = request.text(1);
        if (!player.has("shops", shop)) return fail("店铺未解锁");
        Texts entries = player.ids(kind.list + shop);
        const auto entry =
            std::ranges::find_if(entries, [&](const std::string& text) { return text.starts_with(id + "-"); });
        if (entry == entries.end()) return fail("查无此物品");

        Texts fields = split(*entry, '-');
        const Texts costs = costsOf(kind, shop, id);
        const int64_t level = toNumber(fields.at(kind.levelField));
        if (request.number(2) != level + 1 || level < 1 || level > std::ssize(costs)) return fail("无法升级");
        if (!player.take("currency" + shop, toNumber(costs[size_t(level - 1)]))) return fail("金币不足");

        fields[kind.levelField] = std::to_string(level + 1);
        *entry = list('-', fields);
        player.set(kind.list + shop, list(',', entries));
        announce(player, {Deed::Upgraded, 1, id});
        return ok(shop, id, list(',', entries));
    };
}

// --- The shop's own coins -----------------------------------------------------------------------------------------

Answer sellShopCoins(Player& player, const Request& request) {
    const int64_t coins = request.number(1);
    if (coins < 1 || !player.take("currency" + request.text(0), coins)) return fail("金币不足");
    grant(player, {.coins = coins});
    return ok(coins, coins);
}

Answer buyShopCoins(Player& player, const Request& request) {
    const int64_t diamonds = request.number(1);
    if (!player.has("shops", request.text(0))) return fail("店铺未解锁");
    if (diamonds < 1 || !pay(player, {.diamonds = diamonds})) return fail("钻石不足");
    player.add("currency" + request.text(0), diamonds * ShopCoinsForADiamond);
    return ok(diamonds, diamonds * ShopCoinsForADiamond);
}

const Serve served({
    .replies = {{301, startLevel},
                {963, buyStamina},
                {320, upgrade({"materials", 1, nullptr, {}})},
                {321, upgrade({"machines", 2, "machine", {"1"}})},
                {322, upgrade({"machines", 1, "machine", {"2", "3"}})},
                {323, upgrade({"dishes", 1, "dish", {}})},
                {324, upgrade({"machines", 2, "machine", {"4"}})},
                {1006, sellShopCoins},
                {1007, buyShopCoins}},
});

}  // namespace
}  // namespace devserver
