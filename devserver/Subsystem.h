// How a source in subsystems/ teaches the server its requests; it includes this header alone. See README.md.
#pragma once

#include <functional>

#include "devserver/Fate.h"
#include "devserver/Rewards.h"
#include "devserver/Sample.h"
#include "devserver/World.h"

namespace devserver {

struct Request {
    int id = 0;
    Texts arguments;  // without user and server; of a login request or a command: all that it says

    std::string text(size_t argument) const { return argument < arguments.size() ? arguments[argument] : ""; }
    int number(size_t argument) const { return int(toNumber(text(argument))); }
};

// Goes out as "ID:STATUS:USER:SERVER:FIELD:FIELD...", with the request's id × 10 + 1. The answer to a login request
// has no user and server but those among its fields.
struct Answer {
    std::string status;
    std::string payload;
    Texts messages;  // behind it, as they stand
};

template <class... Fields>
Answer withStatus(int status, const Fields&... fields) {
    return {std::to_string(status), joined(':', "", fields...)};
}
template <class... Fields>
Answer ok(const Fields&... fields) {
    return withStatus(1, fields...);
}
inline Answer fail(const std::string& why) { return withStatus(0, said(why)); }
template <class... Fields>
Answer whole(const Fields&... fields) {  // from the id on: whole(9631, 1, player.id, bought, stamina)
    return {.messages = {joined(':', fields...)}};
}
inline Answer silence() { return {}; }

// Something that the player has done, for the tasks and events that count it.
struct Deed {
    enum Kind {
        CameToday,    // once a day
        PlayedLevel,  // `which` of these and the next: "14-3", shop and level
        WonLevel,
        WonStars,
        EarnedCoins,
        ServedGuests,
        ServedThings,
        PleasedGuests,
        MadeCombo,
        WonChallenge,
        UsedProp,  // `which` of these and the next: the id
        Upgraded,
        OpenedShop,
        Bought,
        PaidMoney,
        Built,
        Cleaned,
        Renovated,
        Visited,
        FinishedStoryTask,
        Reported,  // `which`: what the game says for the statistics, "ad_watch:2"
        WatchedAd,
        Drew,
        SignedIn,
        Shared,
        SpentDiamonds,  // `pay` announces these
        SpentCoins,
        SpentStamina,
    };
    Kind kind;
    int64_t count = 1;
    std::string which;
};
void announce(Player& player, const Deed& deed);

struct Command {
    std::string usage;  // "gift ID", as `help` lists it; the first word is its name
    std::string help;
    std::function<void(World&, const Request&)> obey;  // `world.current()` is who plays
};

struct Subsystem {
    std::vector<std::pair<int, std::function<Answer(Player&, const Request&)>>> replies;
    std::vector<std::pair<int, std::function<Answer(World&, const Request&)>>> loginReplies;  // name no user and server
    std::vector<Command> commands;

    std::function<void(Player&)> newPlayer;   // what everybody begins with
    std::function<void(Player&)> veteran;     // and on top of all that, the veteran
    std::function<void(Player&)> newDay;      // before the first request of a day, also of the very first
    std::function<void(Player&)> timePasses;  // before every request
    std::function<void(Player&, const Deed&)> hear;
};

// One constant of this type in a source is all that it takes.
struct Serve {
    Serve(Subsystem subsystem);
};
const std::vector<Subsystem>& subsystems();
void inEverySubsystem(std::function<void(Player&)> Subsystem::*step, Player& player);

}  // namespace devserver
