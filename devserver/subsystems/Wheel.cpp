/*
 * Turns a prize wheel: takes payment, draws a place by weight, grants its prize and records the
 * turn. A reported video start leaves a mark on the player that payTurn uses up, so the report has
 * to arrive before the request for the turn. The count of turns and the flags of big prizes
 * already won also live on the player and steer later draws.
 */
#include "devserver/subsystems/Wheel.h"

namespace devserver {
namespace {

constexpr int TurnsToABigPrize = 10, DiamondsForABigPrize = 300, NoBigPrize = 999;

constexpr int64_t LongestVideo = 60;

// A turn for a video is asked for like a paid one. Only the statistics tell them apart: the game reports the start of
// the video, and wherever else that one is shown, also its end.
void hear(Player& player, const Deed& deed) {
    if (deed.kind != Deed::Reported) return;
    if (deed.which == "ad_watch:2") player.set("wheelVideoUntil", now() + LongestVideo);
    if (deed.which == "ad_watch_end:2") player.forget("wheelVideoUntil");
}

bool payTurn(Player& player, bool free) {
    if (free) return pay(player, {.freeTickets = 1});
    // The mark is removed at once, so one video serves one turn. After a video the turn goes
    // straight to "adsLeft" and the item is kept; otherwise the item is tried first.
    const bool watched = player.number("wheelVideoUntil") >= now();
    player.forget("wheelVideoUntil");
    return (!watched && pay(player, {.items = "100009-1"})) || player.take("adsLeft", 1);
}

Answer claimExtra(Player& player, const Request&) {
    if (!player.include("today.wheelExtra", "1")) return fail("已经领取过了");
    grant(player, {.diamonds = 30});
    return ok(30, 0, 0, 0, 0, -1, "000");
}

const Serve served({.replies = {{898, claimExtra}}, .hear = hear});

}  // namespace

Answer turnWheel(Player& player, const Request& request) {
    if (!payTurn(player, request.number(0) == 0)) return withStatus(2);
    const std::vector<Row>& places = rows("wheelPlaces");
    std::vector<int64_t> weights;
    // The count is read before this turn is added, so 9, 19 and so on make every tenth turn draw
    // among the big places alone.
    const bool promised = player.number("wheelTurns") % TurnsToABigPrize == TurnsToABigPrize - 1;
    for (const Row& place : places) weights.push_back(promised ? place.text("kind") == "big" : place.number("weight"));
    const size_t place = drawByWeight(weights);

    // A copy, since the prize may be rewritten below and the table must stay as it is.
    Row prize = places[place];
    std::string won = player.knows("wheelBigPrizes") ? player.text("wheelBigPrizes") : "000";
    size_t big = NoBigPrize;
    if (prize.text("kind") == "big" && won == "111") {
        prize.set("kind", "diamond"), prize.set("count", DiamondsForABigPrize);
    } else if (prize.text("kind") == "big") {
        // Big prizes come in table order: "100" gives index 1 and becomes "110". A '0' is sure to
        // be found, as "111" was handled above.
        big = won.find('0');
        prize = rows("wheelBigPrizes")[big];
        won[big] = '1';
    }
    const Reward reward = Reward::of(prize.text("kind"), prize.text("which"), prize.number("count"));
    grant(player, reward);
    player.set("wheelBigPrizes", won);
    player.set("lastDraw", "wheel");
    // Raised before the record and the answer, which both report the count with this turn
    // included.
    for (const char* turns : {"wheelTurns", "today.wheelTurns"}) player.add(turns, 1);
    player.include("wheelRecords", joined('&', prize.text("kind"), prize.text("which"), prize.text("count"),
                                          milliseconds(now()), player.text("wheelTurns")));
    announce(player, {Deed::Drew});
    return ok(place + 1, reward.diamonds, reward.coins, reward.stamina, reward.staminaMinutes, reward.items,
              player.text("today.wheelTurns"), big, prize.text("which"), won,
              TurnsToABigPrize - player.number("wheelTurns") % TurnsToABigPrize, reward.tiles);
}

}  // namespace devserver
