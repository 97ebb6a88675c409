// What the hub's buttons need: their red points, and the addresses that they open.
#include "devserver/LinkCipher.h"
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

Answer links(Player&, const Request&) {
    const std::string page =
        R"({"platform":"all","url":"http://127.0.0.1/TownNews","startDateTime":"","finishDateTime":""})";
    return ok(toBase64(R"({"1":)" + page + R"(,"3":)" + page + "}"));  // a store's event, and the hub's own button
}

Answer clearRedPoint(Player& player, const Request& request) {
    if (!player.has("redPoints", request.text(0))) return fail("没有这个红点");
    player.exclude("redPoints", request.text(0));
    return ok();
}

const Serve served({
    .replies = {{880, [](Player& player, const Request&) { return ok(player.text("redPoints")); }},
                {881, clearRedPoint},
                {1025, links}},
    .veteran =
        [](Player& player) {
            for (const char* button : {"M_4", "M_6"}) player.include("redPoints", button);
        },
});

}  // namespace
}  // namespace devserver
