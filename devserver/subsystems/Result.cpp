// After a level: its coins once more, for a video.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

constexpr int AfterChallenge = 2;
constexpr const char* AdPlace = "5";

// "1:shop-coins", or "2:coins"; once for each win. The sum is taken at the game's word, like the result itself.
Answer doubleCoins(Player& player, const Request& request) {
    const Texts asked = split(request.text(1), '-');
    const bool isChallenge = request.number(0) == AfterChallenge;
    if (asked.size() != (isChallenge ? 1 : 2) || (!isChallenge && !player.has("shops", asked[0]))) return withStatus(0);
    if (!player.take("mayDouble", 1) || !player.take("adsLeft", 1)) return withStatus(0);
    player.add(isChallenge ? "coins" : "currency" + asked[0], toNumber(asked.back()));
    announce(player, {Deed::WatchedAd, 1, AdPlace});
    return ok();
}

const Serve served({
    .replies = {{930, doubleCoins}},
    .hear =
        [](Player& player, const Deed& deed) {
            if (deed.kind == Deed::WonLevel || deed.kind == Deed::WonChallenge) player.set("mayDouble", 1);
        },
});

}  // namespace
}  // namespace devserver
