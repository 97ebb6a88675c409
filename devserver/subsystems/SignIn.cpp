// The two weeks of signing in: the everyday one, and the event's.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

constexpr int Week = 7;

// Diamonds, tiles, props, coins, stamina, minutes of endless stamina.
constexpr auto DailyRewards =
    "5.0.0.0.0.0:5.0.0.0.0.0:10.0.0.0.0.0:10.0.0.0.0.0:15.0.0.0.0.0:15.0.0.0.0.0:30.0.0.0.0.0";
constexpr auto EventRewards =
    "0.0.0.300.0.0:0.0.100004-2.0.0.0:10.0.0.0.0.0:0.4022-2.0.0.0.0:0.0.0.0.2.0:0.0.0.0.0.30:30.0.100002-1.1000.0.0";

// A mark a day, and whether today's is made. "signedDays" and "today.signedDays" say so, or the event's two.
auto state(const std::string& name) {
    return [name](Player& player, const Request&) {
        Texts marks;
        for (int day = 0; day < Week; ++day) marks.push_back(day < player.number(name) ? "1" : "0");
        return ok(list(',', marks), player.text("today." + name));
    };
}

// The veteran has signed today, so that no window greets every start; `clock +1d` brings them.
void veteran(Player& player) {
    for (const std::string name : {"signedDays", "eventSignedDays"}) {
        player.set(name, 3);
        player.set("today." + name, 1);
    }
}

const Serve served({
    .replies = {{922, [](Player&, const Request&) { return ok(DailyRewards); }},
                {923, state("signedDays")},
                {889, [](Player&, const Request&) { return ok(EventRewards); }},
                {890, state("eventSignedDays")}},
    .veteran = veteran,
});

}  // namespace
}  // namespace devserver
