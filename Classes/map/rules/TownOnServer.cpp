#include "map/rules/TownOnServer.h"

#include "frame/globals/PerPlayer.h"
#include "frame/player/Inventory.h"

TownOnServer townOnServer;

namespace {

const PerPlayer ofPlayer(townOnServer);

}  // namespace

std::optional<std::string> TownOnServer::stockBeside(const TileCounts& standing) const {
    if (!isKnown()) return {};
    TileCounts stored = countTiles(readMapString(*town));
    for (const auto& [id, count] : standing) stored[id] -= count;
    std::string left = *stock;
    for (const auto& [id, count] : stored) {
        if (count != 0) left = stockWith(left, id, count);
    }
    return left;
}
