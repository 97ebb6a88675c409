/*
 * Judges whether the town that the server reports can come from this game, and works out the stock
 * that belongs to an arrangement. Both compare counts per kind, in which a missing kind is 0.
 */
#include "map/rules/TownOnServer.h"

#include "frame/basics/Strings.h"
#include "frame/globals/PerPlayer.h"
#include "frame/player/Inventory.h"

TownOnServer townOnServer;

namespace {

const PerPlayer ofPlayer(townOnServer);

TileCounts countStored(const std::string& stock) {
    TileCounts counts;
    for (const auto& [id, number] : utils::idNumbers(stock)) counts[utils::safeStoi(id, 0)] += number;
    return counts;
}

}  // namespace

// Town and stock must both be known here, for they are read without asking.
bool TownOnServer::isOurs() const {
    const RefList<mapInfo> now = readMapString(*town);
    const TileCounts standing = countTiles(now);
    TileCounts stored = countStored(*stock);
    const auto isStill = [&](const Holding& before) {
        const RefList<mapInfo> then = readMapString(before.town);
        for (const auto& layer : then) {
            for (const auto& tile : layer->tiles) {
                const auto same = sameTile(now, *tile);
                // A tile that was moved, removed or turned rules this holding out; additional ones
                // are judged by the counts below.
                if (!same || same->flipped != tile->flipped) return false;
            }
        }
        TileCounts stood = countTiles(then), wasStored = countStored(before.stock);
        return std::ranges::all_of(standing, [&](const auto& kind) {
            const auto& [id, count] = kind;
            // With 2 standing and 5 stored before, 3 and 5 is a gift, but 3 and 4 means that one
            // was placed from the stock.
            return count <= stood[id] || stored[id] >= wasStored[id];
        });
    };
    return ours.empty() || std::ranges::any_of(ours, isStill);
}

std::optional<std::string> TownOnServer::stockBeside(const TileCounts& standing) const {
    if (!isKnown()) return {};
    TileCounts stored = countTiles(readMapString(*town));
    // From here on these are differences: 3 in the server's town and 1 standing leave 2 for the
    // stock, while a negative count takes from it.
    for (const auto& [id, count] : standing) stored[id] -= count;
    std::string left = *stock;
    for (const auto& [id, count] : stored) {
        if (count != 0) left = stockWith(left, id, count);
    }
    return left;
}
