// The events that run, and how far the player has come in each.
#include "devserver/subsystems/Events.h"

#include <algorithm>

#include "devserver/subsystems/Neighbours.h"

namespace devserver {
namespace {

// Keeps what a player has collected and claimed in the events as named values of the player, and
// answers the requests that show or spend them. Announced deeds reach hear, which raises the
// counters of events still on. A claim then checks the event's end, compares or takes the
// counters, grants the reward and stores that it was claimed. endOf serves both isEventOn and the
// list sent to the game, so the two agree on the end. The championship is settled by
// crownChampions as time passes.
constexpr int EventDays = 30;  // from the player's first day on, or from the command
constexpr int LastActivity = 13;
constexpr const char* OpeningTask = "4003";

// An end set by a command wins over the default, which counts from the day the player began. It is
// stored for each event by number, so moving one leaves the others alone.
int64_t endOf(const Player& player, int event) {
    const std::string name = "eventEnd" + std::to_string(event);
    return player.knows(name) ? player.number(name) : player.number("began") + EventDays * Day;
}

// The ids, then the same with their days: the game reads the two lists side by side.
std::string activities(const Player& player) {
    // Lists the events that are over as well; their end date tells the game so. The start is put a
    // day before the player began, so they have all started already.
    Texts ids, periods;
    for (int id = 1; id <= LastActivity; ++id) {
        ids.push_back(std::to_string(id));
        periods.push_back(joined('.', id, 1, dateText(player.number("began") - Day), dateText(endOf(player, id)), 0,
                                 OpeningTask, 0, 0));
    }
    return joined(':', list(',', ids), list(',', periods));
}

// Makes the handler of a command: fromNow is added to the present, so a negative one ends the
// event in the past. The new list is pushed at once, without waiting for the game to ask.
auto moveEnd(int64_t fromNow) {
    return [fromNow](World& world, const Request& command) {
        Player& player = world.current();
        player.set("eventEnd" + command.text(0), now() + fromNow);
        player.push(joined(':', 8881, 1, player.id, 1, activities(player)));
    };
}

std::string basics(const Reward& r) { return joined(':', r.diamonds, r.coins, r.stamina, r.staminaMinutes, r.items); }

// The tables don't agree on the name of the column with the props, hence itemsKey. An empty column
// becomes "0", since the field goes into the answers as it is.
Reward rewardOf(const Row& row, const std::string& itemsKey) {
    return {.diamonds = row.number("diamond"),
            .coins = row.number("gold"),
            .stamina = row.number("stamina"),
            .staminaMinutes = row.number("staminaLast"),
            .items = row.text(itemsKey).empty() ? "0" : row.text(itemsKey)};
}

// The row of a table of tasks whose key the request names.
const Row* taskNamed(const std::string& table, const Texts& keys, const std::string& key) {
    // The place in keys, counted from 1, is the ID of the row, so the order of the keys must
    // follow the table. In claimChance's list "passLvl" is the fourth and finds row 4; an unknown
    // key finds none.
    const auto found = std::ranges::find(keys, key);
    return found == keys.end() ? nullptr : findRow(table, std::to_string(found - keys.begin() + 1));
}

// --- The stamp card -------------------------------------------------------------------------------------------------

constexpr size_t FullCard = 6;
// The states of a line's reward, one character for each in stampLines. They go from Unearned
// through Earned to Taken and never back, not even with a new card.
constexpr char Unearned = '0', Earned = '1', Taken = '2';

// A card never stamped reads as empty, so that the size is the number of stamped cells: "159" has
// three.
std::string stamped(const Player& player) { return player.knows("stampedCells") ? player.text("stampedCells") : ""; }

// The six tasks' counts lie around the stamped cells; then the chances to stamp and to begin anew, and the lines'
// rewards.
Answer stampCard(Player& player, const Request&) {
    const auto task = [&](int number) { return player.number("stampTask" + std::to_string(number)); };
    return ok(task(4), player.text("stampedCells"), task(1), task(2), task(5), task(3), player.number("stampChances"),
              player.number("stampRefreshes"), task(6), player.text("stampLines"));
}

Answer claimChance(Player& player, const Request& request) {
    const Row* const task =
        taskNamed("FoodCollector_taskLan", {"loginDays", "customers", "lvlUpMachine", "passLvl", "dishes", "combos"},
                  request.text(0));
    // take stands last, so that nothing is spent when the task is unknown or the event is over.
    if (!task || !isEventOn(player, FoodCollector) ||
        !player.take("stampTask" + task->text("ID"), task->number("taskNum")))
        return withStatus(2);
    // What was counted beyond the target is dropped too, so the next chance is earned from
    // nothing.
    player.forget("stampTask" + task->text("ID"));
    // Chances to stamp are given only as long as the card has room for them. With 3 cells stamped
    // and 2 chances open, 5 < 6 gives one more; the claim after that gives a refresh.
    player.add(
        stamped(player).size() + size_t(player.number("stampChances")) < FullCard ? "stampChances" : "stampRefreshes",
        1);
    return ok();
}

// Needs a free cell to choose from. stampOrRefresh calls it with five stamped cells at most, which
// leaves four or more.
std::string withAnotherStamp(const std::string& cells) {
    std::string free = "123456789";
    std::erase_if(free, [&](char cell) { return cells.find(cell) != std::string::npos; });
    return cells + free[size_t(roll(int64_t(free.size())))];
}

// Counts the rows, columns and diagonals of the three by three card whose cells are all stamped,
// whatever order they were stamped in. "159" makes one line, "123456" makes two.
size_t linesOn(const std::string& cells) {
    return size_t(std::ranges::count_if(split("147,123,258,456,369,789,159,357", ','), [&](const std::string& line) {
        return line.find_first_not_of(cells) == std::string::npos;
    }));
}

Answer stampOrRefresh(Player& player, const Request&) {
    std::string cells = stamped(player), lines = player.text("stampLines");
    const bool refreshes = cells.size() >= FullCard;
    // A full card stays as long as a reward earned on it waits to be claimed.
    if (refreshes && lines.find(Earned) != std::string::npos) return withStatus(2);
    if (!isEventOn(player, FoodCollector) || !player.take(refreshes ? "stampRefreshes" : "stampChances", 1))
        return withStatus(3);
    if (refreshes) cells.clear();
    // A refresh empties the card and fills six cells in one go. A plain stamp runs the body once,
    // since the condition is false without a refresh.
    do cells = withAnotherStamp(cells);
    while (refreshes && cells.size() < FullCard);

    // Only a full card earns, and by its number of lines: one, two and three lines mark places 0,
    // 1 and 2, and none marks place 3, as (0 + 3) % 4 = 3. Six cells can't make more than three
    // lines. A reward already taken stays taken, so each place pays once.
    if (char& line = lines.at((linesOn(cells) + 3) % 4); cells.size() == FullCard && line == Unearned) line = Earned;
    player.set("stampedCells", cells);
    player.set("stampLines", lines);
    return ok(cells, 0);
}

// "G-100,S-30,item-7-2"
Reward lineReward(const std::string& text) {
    // The example gives 100 coins, 30 minutes of endless stamina and the props "7-2". An entry of
    // three parts is a prop, whose first part is dropped; one without a dash is skipped.
    Reward reward;
    Texts items;
    for (const std::string& entry : split(text, ',')) {
        const Texts parts = split(entry, '-');
        if (parts.size() < 2) continue;
        if (parts.size() == 3) items.push_back(joined('-', parts[1], parts[2]));
        if (parts[0] == "G") reward.coins = toNumber(parts[1]);
        if (parts[0] == "D") reward.diamonds = toNumber(parts[1]);
        if (parts[0] == "S") reward.staminaMinutes = toNumber(parts[1]);
        if (parts[0] == "stamina") reward.stamina = toNumber(parts[1]);
    }
    reward.items = list(',', items);
    return reward;
}

Answer claimLines(Player& player, const Request& request) {
    std::string lines = player.text("stampLines");
    // A negative number becomes a huge one here, so the check against the size refuses it as well.
    const size_t place = size_t(request.number(0));
    if (!isEventOn(player, FoodCollector) || place >= lines.size() || lines[place] == Unearned) return withStatus(2);
    // Marks the reward as taken in the local copy and looks at the former state in one step. The
    // player's own value changes only after the grant.
    if (std::exchange(lines[place], Taken) == Taken) return withStatus(3);
    // Turns the place back into the number of lines, which is the row's ID: places 0, 1 and 2 give
    // rows 1, 2 and 3, and place 3 gives row 0, the card without a line.
    const Reward reward = lineReward(findRow("FoodCollector_reward", std::to_string((place + 1) % 4))->text("reward"));
    grant(player, reward);
    player.set("stampLines", lines);
    return ok(lines, basics(reward));
}

// --- The festivals --------------------------------------------------------------------------------------------------

struct Festival {
    // The event decides whether tiers can be claimed, and the name is the stem of the values
    // "Collected" and "Claimed". The table of counters in hear spells the former out, so a change
    // of name must be made there too.
    int event;
    const char* name;
    const char* table;
};
constexpr Festival iceCream{IceCreamDay, "iceCream", "IceCreamDay_reward"},
    foodFestival{FoodFestival, "foodFestival", "festivalTiers"};

// A mark for each of the three tiers that is claimed.
std::string marks(const Player& player, const std::string& name) {
    // Tiers are claimed in order, so a count is enough: 2 gives "110". The clamp keeps the fill
    // within the three characters.
    std::string marks = "000";
    std::fill_n(marks.begin(), std::clamp<int64_t>(player.number(name + "Claimed"), 0, 3), '1');
    return marks;
}

auto festivalState(const std::string& name) {
    return
        [name](Player& player, const Request&) { return ok(player.number(name + "Collected"), marks(player, name)); };
}

// Target, diamonds, coins, stamina, minutes of endless stamina, props, outfit, two unused, portrait frame.
Answer festivalTiers(Player&, const Request&) {
    Texts tiers;
    for (const Row& row : rows(foodFestival.table)) {
        const Reward r = rewardOf(row, "item");
        tiers.push_back(joined('.', row.text("target"), r.diamonds, r.coins, r.stamina, r.staminaMinutes, r.items,
                               row.text("cloth"), 0, 0, row.text("frame")));
    }
    return ok(list(':', tiers));
}

auto claimTier(const Festival& festival) {
    return [festival](Player& player, const Request& request) {
        const std::string name = festival.name;
        const Row* const tier = findRow(festival.table, request.text(0));
        // Only the next tier can be claimed. After one claim next is 2, so a request for 3 gets
        // status 2 and a repeated request for 1 gets status 3. Status 4 means that too little is
        // collected.
        const int64_t next = player.number(name + "Claimed") + 1;
        if (!tier || !isEventOn(player, festival.event) || request.number(0) > next) return withStatus(2);
        if (request.number(0) < next) return withStatus(3);
        // What is collected is compared and not taken, so the targets of all tiers count from the
        // start of the collecting.
        if (player.number(name + "Collected") < tier->number("target")) return withStatus(4);
        Reward reward = rewardOf(*tier, "item");
        reward.skins = tier->text("cloth");
        reward.avatarFrames = tier->text("frame");
        grant(player, reward);
        player.set(name + "Claimed", next);
        if (festival.event == IceCreamDay) return ok(basics(reward), marks(player, name));
        return ok(basics(reward), reward.skins, 0, 0, reward.avatarFrames, 0, marks(player, name));
    };
}

// --- Meet in town ---------------------------------------------------------------------------------------------------

constexpr int SharedGifts = 4;

// The shared gifts' targets are measured against this sum, so a player with 5 assists stands at
// 42005.
int64_t allAssists(const Player& player) {
    constexpr int OthersAssists = 42000;
    return OthersAssists + player.number("meetAssists");
}

Answer meetInTown(Player& player, const Request&) {
    return ok(player.text("meetClaimed"), 0, player.number("meetTask3"), player.number("meetTask1"), 0, 0, 0, 0,
              player.number("meetPoints"), player.number("meetTask2"), allAssists(player));
}

// Takes just the task's target, so a surplus counts toward the next assist, unlike in claimChance.
// An assist raises two values: meetPoints, which the player's own gifts use up, and meetAssists,
// which goes into the shared sum.
Answer assist(Player& player, const Request& request) {
    const Row* const task = taskNamed("MeetIntown_taskLan", {"loginDays", "sentStamina", "passLvl"}, request.text(0));
    if (!task || !isEventOn(player, MeetInTown) || !player.take("meetTask" + task->text("ID"), task->number("target")))
        return withStatus(2);
    player.add("meetPoints", 1);
    player.add("meetAssists", 1);
    return ok();
}

// The last field says that the gift is the new shop sign.
Answer claimMeetGift(Player& player, const Request& request) {
    const int number = request.number(1);
    const bool shared = request.number(0) == 1;
    // Gifts of both kinds are numbered in one row, the player's own after the four shared ones:
    // number 5 is row 1 of the single rewards.
    const Row* const row = shared ? findRow("MeetIntown_reward", request.text(1))
                                  : findRow("MeetIntown_singleReward", std::to_string(number - SharedGifts));
    if (!row || !isEventOn(player, MeetInTown) || player.has("meetClaimed", request.text(1))) return withStatus(3);
    // A shared gift asks only that the sum is reached, while one of the player's own costs points.
    // This follows the check of meetClaimed, so a gift asked for twice is not paid twice.
    if (shared ? allAssists(player) < row->number("target") : !player.take("meetPoints", row->number("singlePoints")))
        return withStatus(2);
    Reward reward = rewardOf(*row, "items");
    // One of the player's own gifts without diamonds brings a single tile instead.
    if (!shared && reward.diamonds == 0) reward.tiles = row->text("tile") + "-1";
    reward.skins = row->text("skin");
    grant(player, reward);
    player.include("meetClaimed", request.text(1));
    return ok(basics(reward), reward.tiles, int(number == SharedGifts));
}

// --- The championship -----------------------------------------------------------------------------------------------

// "D-100,G-5000,S-7200,100002-3": endless stamina is given in seconds, and a prop by its id.
Reward placeReward(const std::string& text) {
    Reward reward;
    Texts items;
    for (const std::string& entry : split(text, ',')) {
        const Texts parts = split(entry, '-');
        // Every entry needs an amount, as at throws without one.
        const int64_t amount = toNumber(parts.at(1));
        if (parts[0] == "G") reward.coins = amount;
        if (parts[0] == "D") reward.diamonds = amount;
        // "S-7200" becomes 120 minutes. lineReward reads the same letter as minutes already, so
        // the two parsers can't stand in for each other.
        if (parts[0] == "S") reward.staminaMinutes = amount / 60;
        if (toNumber(parts[0]) > 0) items.push_back(entry);
    }
    reward.items = list(',', items);
    return reward;
}

// Once for each that has ended, to whoever holds a hard star. The game has no request for it, so a letter tells.
void crownChampions(Player& player) {
    // While the championship runs the mark is cleared, so that one begun again is settled again.
    // Afterwards include succeeds only the first time, which keeps later calls from paying twice.
    // The mark is set even for a player without hard stars, who gets nothing for that round.
    if (isEventOn(player, Championship)) return player.forget("championshipSettled");
    if (!player.include("championshipSettled", "1") || player.number("hardStars") == 0) return;
    const Row* const tier = findRow("championshipInfo", std::to_string(placeOf(player, &Neighbour::hardStars)), "rank");
    if (!tier) return;
    grant(player, placeReward(tier->text("item")));
    // Taken out first, so that the letter of an earlier championship is replaced and put in anew.
    player.exclude("mails", "champion");
    player.include("mails", "champion");
    player.include("redPoints", "M_20");
}

// --- Sharing: a reward once a week ----------------------------------------------------------------------------------

bool hasShared(const Player& player) { return player.number("sharedUntil") > now(); }

Answer share(Player& player, const Request&) {
    // Must be worked out before sharedUntil is set, or the first share would find itself already
    // rewarded. Sharing again within the week grants nothing but is still announced and answered.
    const Reward reward{.diamonds = hasShared(player) ? 0 : 10};
    if (!hasShared(player)) player.set("sharedUntil", now() + 7 * Day);
    grant(player, reward);
    announce(player, {Deed::Shared});
    return ok(reward.text(), 1);
}

// --- Progress -------------------------------------------------------------------------------------------------------

void hear(Player& player, const Deed& deed) {
    // One deed may move several counters: a won level counts for the stamps, for the ice cream and
    // for meeting in town. Deeds done while an event is off are not made up for later.
    constexpr struct {
        Deed::Kind deed;
        int event;
        const char* counter;
    } counted[] = {
        {Deed::CameToday, FoodCollector, "stampTask1"},     {Deed::ServedGuests, FoodCollector, "stampTask2"},
        {Deed::Upgraded, FoodCollector, "stampTask3"},      {Deed::WonLevel, FoodCollector, "stampTask4"},
        {Deed::ServedThings, FoodCollector, "stampTask5"},  {Deed::MadeCombo, FoodCollector, "stampTask6"},
        {Deed::WonLevel, IceCreamDay, "iceCreamCollected"}, {Deed::WonStars, FoodFestival, "foodFestivalCollected"},
        {Deed::CameToday, MeetInTown, "meetTask1"},         {Deed::SpentStamina, MeetInTown, "meetTask2"},
        {Deed::WonLevel, MeetInTown, "meetTask3"},
    };
    for (const auto& row : counted) {
        if (row.deed == deed.kind && isEventOn(player, row.event)) player.add(row.counter, deed.count);
    }
}

// Leaves the events half done. The card has one line, and its 3 cells and 2 chances leave room for
// one more chance before claims turn into refreshes.
void veteran(Player& player) {
    player.set("stampedCells", "159");
    for (const auto& [name, count] : {std::pair{"stampChances", 2},
                                      {"stampRefreshes", 1},
                                      {"stampTask2", 18},
                                      {"stampTask4", 3},
                                      {"stampTask5", 25},
                                      {"iceCreamCollected", 14},
                                      {"foodFestivalCollected", 60},
                                      {"meetTask2", 2},
                                      {"meetTask3", 4},
                                      {"meetPoints", 2}})
        player.set(name, count);
}

// A new player needs all four characters of stampLines: stampOrRefresh reads them with at, which
// throws beyond the end, and claimLines refuses a place that isn't there.
const Serve served({
    .replies = {{888, [](Player& player, const Request&) { return ok(activities(player)); }},
                {892, stampCard},
                {893, claimChance},
                {894, stampOrRefresh},
                {895, claimLines},
                {900, festivalState(iceCream.name)},
                {901, claimTier(iceCream)},
                {1015, festivalState(foodFestival.name)},
                {1016, claimTier(foodFestival)},
                {1017, festivalTiers},
                {800, meetInTown},
                {801, claimMeetGift},
                {803, assist},
                {806, [](Player& player, const Request&) { return ok(int(hasShared(player))); }},
                {807, share}},
    .commands = {{"beginevent ID",
                  "for 30 days: 4 sign-in, 5 championship, 6 ice cream, 8 stamps, 10 meet in town, 11 food",
                  moveEnd(EventDays* Day)},
                 {"endevent ID", "it was over an hour ago", moveEnd(-Hour)}},
    .newPlayer = [](Player& player) { player.set("stampLines", "0000"); },
    .veteran = veteran,
    .timePasses = crownChampions,
    .hear = hear,
});

}  // namespace

// Looks at the end alone, and the last second still counts. A new player therefore has the events
// on from the start.
bool isEventOn(const Player& player, int event) { return now() <= endOf(player, event); }

}  // namespace devserver
