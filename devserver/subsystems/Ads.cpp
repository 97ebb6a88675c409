// The places that offer ads, and what a watched one brings.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

constexpr int Places = 10;
constexpr int AdsADay = 10;

// Where the place gives nothing here, the game claims its reward with a request of its own.
const std::map<int, Reward> rewards{
    {2, {.freeTickets = 1}},
    {6, {.diamonds = 5}},
    {7, {.coins = 200, .items = "100004-1"}},
    {8, {.items = "100005-1"}},
};

Answer places(Player&, const Request&) {
    Texts entries;
    for (int place = 1; place <= Places; ++place)
        entries.push_back(joined('&', place, "sampleAd" + std::to_string(place)));
    return ok(list('.', entries));
}

// The ad network, the place.
Answer watched(Player& player, const Request& request) {
    if (!player.take("adsLeft", 1)) return fail("今日广告次数已用完");
    const auto found = rewards.find(request.number(1));
    const Reward reward = found == rewards.end() ? Reward() : found->second;
    grant(player, reward);
    announce(player, {Deed::WatchedAd, 1, request.text(1)});
    return ok(reward.diamonds, reward.coins, reward.stamina, reward.staminaMinutes, reward.items);
}

const Serve served({
    .replies = {{500, places}, {501, watched}},
    .newDay = [](Player& player) { player.set("adsLeft", AdsADay); },
});

}  // namespace
}  // namespace devserver
