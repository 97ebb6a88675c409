// The events that run, and how far the player has come in each.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

constexpr int EventDays = 30;  // from the player's first day on
constexpr int LastActivity = 13;
constexpr const char* OpeningTask = "4003";

// The ids of all that run, then the same with their days.
Answer running(Player& player, const Request&) {
    const int64_t start = player.number("began") - Day, end = player.number("began") + EventDays * Day;
    Texts ids, activities;
    for (int id = 1; id <= LastActivity; ++id) {
        ids.push_back(std::to_string(id));
        activities.push_back(joined('.', id, 1, dateText(start), dateText(end), 0, OpeningTask, 0, 0));
    }
    return ok(list(',', ids), list(',', activities));
}

// The six tasks' counts lie around the stamped cells; then the chances to stamp and to begin anew, and the lines'
// rewards.
Answer stampCard(Player& player, const Request&) {
    const auto task = [&](int number) { return player.number("stampTask" + std::to_string(number)); };
    return ok(task(4), player.text("stampedCells"), task(1), task(2), task(5), task(3), player.number("stampChances"),
              player.number("stampRefreshes"), task(6), player.text("stampLines"));
}

// What is collected, and a mark for each of the three tiers that is claimed.
auto festival(const std::string& name) {
    return [name](Player& player, const Request&) {
        std::string marks = "000";
        std::fill_n(marks.begin(), std::clamp<int64_t>(player.number(name + "Claimed"), 0, 3), '1');
        return ok(player.number(name + "Collected"), marks);
    };
}

// Target, diamonds, coins, stamina, minutes of endless stamina, props, outfit, two unused, portrait frame.
Answer festivalTiers(Player&, const Request&) {
    return ok("20.5.300.0.0.0.0.0.0.0", "50.10.600.2.0.100004-2.0.0.0.0", "100.30.1000.0.30.100002-1.102.0.0.3");
}

Answer meetInTown(Player& player, const Request&) {
    constexpr int OthersAssists = 42000;
    return ok(player.text("meetClaimed"), 0, player.number("meetLevels"), player.number("meetDays"), 0, 0, 0, 0,
              player.number("meetPoints"), player.number("meetGifts"), OthersAssists + player.number("meetPoints"));
}

// A reward for sharing once a week.
Answer shareState(Player& player, const Request&) { return ok(int(player.number("sharedUntil") > now())); }

void veteran(Player& player) {
    player.set("stampedCells", "159");
    player.set("stampChances", 2);
    player.set("stampRefreshes", 1);
    player.set("iceCreamCollected", 60);
    player.set("foodFestivalCollected", 60);
    player.set("meetLevels", 4);
    player.set("meetDays", 2);
    player.set("meetPoints", 30);
}

const Serve served({
    .replies = {{888, running},
                {892, stampCard},
                {900, festival("iceCream")},
                {1015, festival("foodFestival")},
                {1017, festivalTiers},
                {800, meetInTown},
                {806, shareState}},
    .newPlayer = [](Player& player) { player.set("stampLines", "0000"); },
    .veteran = veteran,
});

}  // namespace
}  // namespace devserver
