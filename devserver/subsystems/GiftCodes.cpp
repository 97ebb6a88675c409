// Gift codes: each pays a player once.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

// The code is looked up before it is recorded, so an unknown one leaves no trace, and recorded
// before the grant, so a repeat pays nothing.
Answer redeem(Player& player, const Request& request) {
    const Row* const code = findRow("giftCodes", request.text(1));
    if (!code) return fail("兑换码无效，试试LEMONADE");
    if (!player.include("redeemedCodes", request.text(1))) return fail("兑换码已使用");
    const Reward reward = Reward::read(code->text("reward"));
    grant(player, reward);
    return ok(reward.text());
}

const Serve served({.replies = {{1013, redeem}}});

}  // namespace
}  // namespace devserver
