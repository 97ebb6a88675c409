/*
 * Reads, writes, gives and takes bundles of things that a player can own. Three tables tie a
 * thing's name in the record and its word in prize lists to a member of Reward, and the functions
 * below loop over them instead of naming each kind. of() tries the tables in turn, grant() goes
 * through all three, and pay() needs only the two whose things are counted. Paying happens on a
 * copy of the record, which replaces the real one only when the whole price could be taken.
 */
#include "devserver/Rewards.h"

#include "devserver/Subsystem.h"

namespace devserver {
namespace {

template <class Value>
struct Kind {
    const char* name;  // in the player's record
    const char* word;  // in prize lists
    Value Reward::*member;
};

constexpr Kind<int64_t> purses[] = {
    {"diamonds", "diamond", &Reward::diamonds},      {"coins", "gold", &Reward::coins},
    {"stamina", "stamina", &Reward::stamina},        {"tools", "tool", &Reward::tools},
    {"freeTickets", "ticket", &Reward::freeTickets}, {"gachaPoints", "point", &Reward::gachaPoints},
};
constexpr Kind<std::string> stocks[] = {{"items", "item", &Reward::items}, {"tiles", "tile", &Reward::tiles}};
constexpr Kind<std::string> collections[] = {
    {"customers", "customer", &Reward::customers},
    {"pets", "pet", &Reward::pets},
    {"skins", "cloth", &Reward::skins},
    {"avatars", "portrait", &Reward::avatars},
    {"avatarFrames", "portraitWin", &Reward::avatarFrames},
    {"themes", "profileTheme", &Reward::themes},
};

// An outfit or a pet brings its portrait and frame along.
void grantPortraits(Player& player, const std::string& table, const std::string& ids) {
    // Calls back into grant() with portraits and frames alone. Skins and pets stay at "0" there,
    // so the two functions don't call each other without end. An id that has no row brings
    // nothing.
    for (const std::string& id : entriesOf(ids)) {
        if (const Row* row = findRow(table, id))
            grant(player, {.avatars = row->text("portraitID"), .avatarFrames = row->text("portraitWinID")});
    }
}

}  // namespace

Reward Reward::read(const std::string& text) {
    constexpr size_t Places = 12;
    Texts part = split(text, '&');
    // The text may stop early: "10&500" becomes twelve fields, the last ten of them "0", so every
    // index below exists. Fields past the twelfth are dropped.
    part.resize(Places, "0");
    return {toNumber(part[0]), toNumber(part[1]), toNumber(part[2]), toNumber(part[3]), part[4],  part[5],
            part[6],           part[7],           part[8],           part[9],           part[10], toNumber(part[11])};
}

std::string Reward::text() const {
    // The order has to match the indexes in read().
    return joined('&', diamonds, coins, stamina, staminaMinutes, items, tiles, customers, pets, skins, avatars,
                  avatarFrames, coloredName);
}

Reward Reward::of(const std::string& kind, const std::string& id, int64_t count) {
    if (kind == "all") return {.skins = id};
    if (kind == "portraitwin") return {.avatarFrames = id};
    if (kind == "staminaLast") return {.staminaMinutes = count};
    if (kind == "maxStamina") return {.maxStamina = count};
    if (kind == "coloredName") return {.coloredName = toNumber(id)};
    Reward reward;
    const auto fill = [&](const auto& kinds, const auto& value) {
        const auto found = std::ranges::find_if(kinds, [&](const auto& entry) { return kind == entry.word; });
        if (found != std::end(kinds)) reward.*found->member = value;
        return found != std::end(kinds);
    };
    // The first table that knows the word ends the search. "gold" with count 5 sets coins to 5,
    // "item" with id 12 and count 3 sets items to "12-3", and "pet" takes the id and ignores the
    // count.
    if (fill(purses, count) || fill(stocks, joined('-', id, count)) || fill(collections, id)) return reward;
    throw std::runtime_error("there is no kind of reward \"" + kind + "\"");
}

void grant(Player& player, const Reward& reward) {
    for (const auto& purse : purses) player.add(purse.name, reward.*purse.member);
    for (const auto& stock : stocks) {
        for (const auto& [id, count] : countsOf(reward.*stock.member)) player.add(stock.name, id, count);
    }
    for (const auto& collection : collections) {
        for (const std::string& id : entriesOf(reward.*collection.member)) player.include(collection.name, id);
    }
    grantPortraits(player, "clothesIDLan", reward.skins);
    grantPortraits(player, "petsShopIDLan", reward.pets);

    if (reward.staminaMinutes > 0)
        player.set("endlessUntil", std::max(now(), player.number("endlessUntil")) + reward.staminaMinutes * Minute);
    if (reward.coloredName > 0) player.set("coloredName", reward.coloredName);
    if (reward.maxStamina > player.number("maxStamina")) player.set("maxStamina", reward.maxStamina);
}

bool pay(Player& player, const Price& asked) {
    Price price = asked;
    // Zero here also keeps the spent stamina from being announced below.
    if (player.number("endlessUntil") > now()) price.stamina = 0;

    // Each `return false` below leaves the player as it was, even if some purses were already
    // taken from the copy.
    Record after = player;
    for (const auto& purse : purses) {
        if (!after.take(purse.name, price.*purse.member)) return false;
    }
    for (const auto& stock : stocks) {
        for (const auto& [id, count] : countsOf(price.*stock.member)) {
            // Taking a negative count would add to the stock.
            if (count < 0 || after.count(stock.name, id) < count) return false;
            after.add(stock.name, id, -count);
        }
    }
    static_cast<Record&>(player) = std::move(after);

    // Comes after the new record is in place, so whatever reacts to a deed finds the price already
    // paid.
    if (price.diamonds > 0) announce(player, {Deed::SpentDiamonds, price.diamonds});
    if (price.coins > 0) announce(player, {Deed::SpentCoins, price.coins});
    if (price.stamina > 0) announce(player, {Deed::SpentStamina, price.stamina});
    return true;
}

}  // namespace devserver
