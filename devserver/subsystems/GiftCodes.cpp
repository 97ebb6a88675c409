// Gift codes: each pays a player once.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

Answer redeem(Player& player, const Request& request) {
    const Row* const code = findRow("giftCodes", request.text(1));
    if (!code) return fail("Unknown code. Try LEMONADE");
    if (!player.include("redeemedCodes", request.text(1))) return fail("This code has been used");
    const Reward reward = Reward::read(code->text("reward"));
    grant(player, reward);
    return ok(reward.text());
}

const Serve served({.replies = {{1013, redeem}}});

}  // namespace
}  // namespace devserver
