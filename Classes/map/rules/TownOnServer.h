// What the server has of the player's tiles, as far as the game knows. It takes town and stock in one request, so no
// tile is ever in both or in neither there; here the player moves them, and the server hears of it later.
//
//     townOnServer.stock = reply.text(5);
//     g_player_tiles = *townOnServer.stockBeside(countTiles(g_mapInfo));
#pragma once

#include <optional>
#include <string>

#include "map/rules/MapString.h"

struct TownOnServer {
    int map = 0;
    std::optional<TileCounts> town;    // what stands on this map
    std::optional<std::string> stock;  // id-count
    bool isSaveDue = false;            // the player has arranged this map, and that couldn't be sent yet

    // Nobody knows what became of a change: what was told before counts no more, and both must be told anew.
    void forget() { town.reset(), stock.reset(); }
    bool isKnown() const { return town && stock; }

    // What is left in stock when the player has arranged the town so; nothing is said of it while that isn't known.
    std::optional<std::string> stockBeside(const TileCounts& standing) const;
};

extern TownOnServer townOnServer;
