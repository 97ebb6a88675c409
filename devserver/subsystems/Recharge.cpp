// The rewards for money spent, and the saving pot.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// Hands out the rewards for money spent and fills the saving pot. claim picks one of two tables,
// compares the row's price with the player's total, records the claim and then builds and grants
// the Reward. The pot grows apart from that, by listening for won levels.
constexpr int CoinsSavedALevel = 500;
// "recharged" is kept in cents and the tables' prices are not: a row of 30 needs 3000.
constexpr int Cents = 100;

std::string claimed(const Player& player) {
    return player.knows("rechargeClaims") ? player.text("rechargeClaims") : "NULL";
}

// "tile-10001,g-500,d-20,b-2,item-3-2"
Reward firstGift(const Row& row) {
    // The sample above gives tile "10001-1", 500 coins, 20 diamonds, 2 tools and item 3 twice.
    // Items add up, while of the other kinds a later piece replaces an earlier one.
    Reward reward;
    Record things;
    for (const std::string& piece : row.ids("reward")) {
        const Texts parts = split(piece, '-');
        if (parts.size() < 2) continue;
        if (parts[0] == "g") reward.coins = toNumber(parts[1]);
        if (parts[0] == "d") reward.diamonds = toNumber(parts[1]);
        if (parts[0] == "b") reward.tools = toNumber(parts[1]);
        if (parts[0] == "tile") reward.tiles = parts[1] + "-1";
        if (parts[0] == "item" && parts.size() > 2) things.add("items", parts[1], toNumber(parts[2]));
    }
    reward.items = things.text("items");
    return reward;
}

Reward trackReward(const Row& row) {
    return {.diamonds = row.number("diamond"),
            .coins = row.number("gold"),
            .stamina = row.number("stamina"),
            .staminaMinutes = row.number("staminaLast"),
            .items = row.text("items"),
            .customers = row.text("customer"),
            .pets = row.text("pet"),
            .skins = row.text("cloth"),
            .avatars = row.text("portrait"),
            .avatarFrames = row.text("portraitWin"),
            .coloredName = row.number("coloredName")};
}

// In the sample world a price level is its price.
Answer claim(Player& player, const Request& request) {
    const bool first = request.number(0) == 1;
    const Row* const row = findRow(first ? "rechargeInfo" : "rechargeReward2Lan", request.text(1));
    if (!row || player.number("recharged") < Cents * row->number(first ? "recharge" : "amount"))
        return fail("充值金额不足");
    // Both tables share this list, so an id that was claimed in one counts as claimed in the
    // other. It comes after the check of the price, so a refused claim can be made later.
    if (!player.include("rechargeClaims", request.text(1))) return fail("已经领取过了");
    const Reward reward = first ? firstGift(*row) : trackReward(*row);
    grant(player, reward);
    return ok(reward.text(), claimed(player));
}

void veteran(Player& player) {
    player.set("recharged", 42 * Cents);
    player.set("rechargeClaims", "1,2");
    player.set("potCoins", 17500);
}

const Serve served({
    .replies = {{804, [](Player& player, const Request&) { return ok(claimed(player)); }}, {805, claim}},
    .veteran = veteran,
    .hear =
        [](Player& player, const Deed& deed) {
            // Lost levels add nothing, and neither do challenges, which announce a deed of their
            // own.
            if (deed.kind == Deed::WonLevel) player.add("potCoins", CoinsSavedALevel);
        },
});

}  // namespace
}  // namespace devserver
