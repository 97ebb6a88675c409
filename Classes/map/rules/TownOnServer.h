// What the server has of the player's tiles, as far as the game knows. It takes town and stock in one request, so no
// tile is ever in both or in neither there; here the player moves them, and the server hears of it later.
//
//     townOnServer.stock = reply.text(5);
//     g_player_tiles = *townOnServer.stockBeside(countTiles(g_mapInfo));
#pragma once

#include <algorithm>
#include <optional>
#include <string>

#include "map/rules/MapString.h"

struct TownOnServer {
    int map = 0;
    std::optional<std::string> town;   // this map's string
    std::optional<std::string> stock;  // id-count

    // Whether the player's town has yet to be sent, as it stands by then. Leaving edit mode saves it also unchanged; a
    // save that the server may not have heard, or didn't want, is made up for if it turns out to have another town.
    enum Save { NotDue, DueIfOther, Due } save = NotDue;
    std::string refused;  // town and stock, which are not sent so again before the player has left edit mode again
    void doubtSave() { forget(), save = std::max(save, DueIfOther); }

    // What it may have by this game's doing. If it turns out to have another town, the player has arranged that on
    // another phone since: then that one counts. Tiles that have come from nowhere are gifts, and change nothing.
    struct Holding {
        std::string town, stock;
    };
    std::vector<Holding> ours;
    bool isOurs() const;

    // Nobody knows what became of a change: what was told before counts no more, and both must be told anew.
    void forget() { town.reset(), stock.reset(); }
    bool isKnown() const { return town && stock; }

    bool isArrangedAs(const RefList<mapInfo>& arranged) const {
        return town && sameArrangement(readMapString(*town), arranged);
    }

    // What is left in stock when the player has arranged the town so; nothing is said of it while that isn't known.
    std::optional<std::string> stockBeside(const TileCounts& standing) const;
};

extern TownOnServer townOnServer;
