// The player's town and the tiles that wait off its map.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// "undefined": the game builds the map that it ships with.
Answer ownMap(Player& player, const Request& request) {
    const std::string name = "map" + std::to_string(request.number(0));
    return ok(0, request.number(0), player.knows(name) ? player.text(name) : "undefined");
}

const Serve served({
    .replies = {{108, ownMap}, {411, [](Player& player, const Request&) { return ok(0, player.text("tiles")); }}},
    .newPlayer = [](Player& player) { player.set("areas", "1"); },
    .veteran = [](Player& player) { grant(player, {.tiles = "4001-2,4020-3,4022-4"}); },
});

}  // namespace
}  // namespace devserver
