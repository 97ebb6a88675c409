// Getting in: the game's version, its files, and the login itself.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// The first login has no token yet, and a later one's isn't checked.
Answer logIn(Player& player, const Request&) {
    return player.id == "0" ? whole(151, 1, 0, 0) : whole(151, 0, player.id, "token" + player.id);
}

Answer deleteAccount(World& world, const Request& request) {
    world.restart(world.player(request.text(0)));
    return whole(99999900);
}

Answer unanswered(World&, const Request&) { return silence(); }

const Serve served({
    .replies = {{15, logIn}},
    .loginReplies = {{1, [](World&, const Request&) { return ok("ok"); }},
                     {8, [](World& world, const Request&) { return whole(81, "all", fileList(world.files)); }},
                     {0, unanswered},
                     {3, unanswered},
                     {9999990, deleteAccount}},
});

}  // namespace
}  // namespace devserver
