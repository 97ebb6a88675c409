// The two weeks of signing in: the everyday one, and the event's.
#include "devserver/subsystems/Events.h"

namespace devserver {
namespace {

// Also the number of entries in each reward string, so a day below it is a valid index into them.
constexpr int Week = 7;

// Diamonds, tiles, props, coins, stamina, minutes of endless stamina.
constexpr auto DailyRewards =
    "5.0.0.0.0.0:5.0.0.0.0.0:10.0.0.0.0.0:10.0.0.0.0.0:15.0.0.0.0.0:0.0.0.500.0.0:30.0.0.0.0.0";
constexpr auto EventRewards =
    "0.0.0.300.0.0:0.0.100004-2.0.0.0:10.0.0.0.0.0:0.4022-2.0.0.0.0:0.0.0.0.2.0:0.0.0.0.0.30:30.0.100002-1.1000.0.0";

// A mark a day. "signedDays" says how many, or the event's "eventSignedDays".
std::string marksOf(const Player& player, const std::string& name) {
    // Three signed days give "1,1,1,0,0,0,0".
    Texts marks;
    for (int day = 0; day < Week; ++day) marks.push_back(day < player.number(name) ? "1" : "0");
    return list(',', marks);
}

// With whether today's is made.
auto state(const std::string& name) {
    // The name is captured by value because the returned handler outlives this call.
    return [name](Player& player, const Request&) { return ok(marksOf(player, name), player.text("today." + name)); };
}

Answer sign(Player& player, const Request& request) {
    constexpr int Doubled = 2;
    const int64_t day = player.number("signedDays");
    // The request counts days from one and must name the next: after three signed days only 4 is
    // accepted. The "today." mark refuses a second signing on the same day.
    if (player.knows("today.signedDays") || request.number(0) != day + 1 || day >= Week)
        return fail("今天已经签到过了");
    // Here day is still the count before this signing, and so the index from zero. The sixth day
    // has index 5 and gives 500 coins, or 1000 when doubled.
    const Texts parts = split(split(DailyRewards, ':').at(size_t(day)), '.');
    const int64_t times = request.number(1) == Doubled ? 2 : 1;
    const Reward reward{.diamonds = toNumber(parts[0]) * times, .coins = toNumber(parts[3]) * times};
    player.add("signedDays", 1);
    player.set("today.signedDays", 1);
    grant(player, reward);
    announce(player, {Deed::SignedIn});
    return ok(marksOf(player, "signedDays"), 1, reward.diamonds);
}

Answer signEvent(Player& player, const Request& request) {
    const int64_t day = player.number("eventSignedDays");
    // Follows the same rules as sign, but only while the event is on. It has no doubling and
    // announces no deed, so tasks that count sign-ins do not move.
    if (!isEventOn(player, SignInEvent) || player.knows("today.eventSignedDays") || request.number(0) != day + 1 ||
        day >= Week)
        return fail("今天已经签到过了");
    const Texts parts = split(split(EventRewards, ':').at(size_t(day)), '.');
    grant(player, {.diamonds = toNumber(parts[0]),
                   .coins = toNumber(parts[3]),
                   .stamina = toNumber(parts[4]),
                   .staminaMinutes = toNumber(parts[5]),
                   .items = parts[2],
                   .tiles = parts[1]});
    player.add("eventSignedDays", 1);
    player.set("today.eventSignedDays", 1);
    return ok(marksOf(player, "eventSignedDays"), 1, list(':', parts));
}

void beginNewWeek(Player& player) {
    // Waiting for a new day keeps the seven marks visible for the rest of the seventh. The event's
    // count is left alone, so its week does not start over here.
    if (player.number("signedDays") >= Week) player.forget("signedDays");
}

// The veteran has signed today, so that no window greets every start; `clock +1d` brings them.
void veteran(Player& player) {
    for (const std::string name : {"signedDays", "eventSignedDays"}) {
        // Agrees with the "SignedIn-3" that the veteran's deeds start with in Tasks.cpp.
        player.set(name, 3);
        player.set("today." + name, 1);
    }
}

const Serve served({
    .replies = {{922, [](Player&, const Request&) { return ok(DailyRewards); }},
                {923, state("signedDays")},
                {924, sign},
                {889, [](Player&, const Request&) { return ok(EventRewards); }},
                {890, state("eventSignedDays")},
                {891, signEvent}},
    .veteran = veteran,
    .newDay = beginNewWeek,
});

}  // namespace
}  // namespace devserver
