// The one way in which a player pays and is given things.
//
//     if (!pay(player, {.diamonds = 10})) return fail("钻石不足");
//     grant(player, {.coins = 500, .items = "100004-2"});
#pragma once

#include "devserver/Record.h"

namespace devserver {

// The player's record has each of these under the same name, but for the minutes, which move "endlessUntil".
struct Reward {
    int64_t diamonds = 0;
    int64_t coins = 0;
    int64_t stamina = 0;
    int64_t staminaMinutes = 0;  // while levels cost no stamina
    std::string items = "0";     // id-count,id-count
    std::string tiles = "0";
    std::string customers = "0";  // id,id
    std::string pets = "0";
    std::string skins = "0";
    std::string avatars = "0";
    std::string avatarFrames = "0";
    int64_t coloredName = 0;

    // These have no place in the text.
    std::string themes = "0";
    int64_t maxStamina = 0;  // raises the limit to this
    int64_t tools = 0;
    int64_t freeTickets = 0;
    int64_t gachaPoints = 0;

    // As the game's reward window reads it: "10&500&0&0&12-3,15-1", in the order above; the rest may be missing.
    static Reward read(const std::string& text);
    std::string text() const;

    // By the word of the game's prize lists: "gold", "item", "cloth", "portraitWin"... An unknown one throws.
    static Reward of(const std::string& kind, const std::string& id, int64_t count);
};

void grant(Player& player, const Reward& reward);

// Takes all or nothing, of what can be counted. While stamina is endless, it costs none.
using Price = Reward;
[[nodiscard]] bool pay(Player& player, const Price& price);

}  // namespace devserver
