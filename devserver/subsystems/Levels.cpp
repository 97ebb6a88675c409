// The levels of each shop, and how far the player has come in them. What the shops hold is written in sample/server/.
#include "devserver/subsystems/Levels.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace devserver {
namespace {

// Serves the table of levels, reports how far the player has come, and turns the counters of a
// finished play into stars, coins and rewards. A play becomes a Result; judge hands challenges to
// judgeChallenge and measures other plays against their level's row, merges them into the kept
// record and pays what Takings works out. That record, stored under "level", the shop and the
// number, ties the parts together: judge and veteran write it and levelRecords reads it, so its
// four fields must keep their order.
Answer allLevels(Player&, const Request&) {
    Texts levels;
    for (const Row& row : rows("levels")) {
        Texts fields;
        for (const char* field : {"stageId", "lvlId", "targetType", "targetNum", "limitType", "limitNum", "failType",
                                  "customerInterval", "customerPatience", "orderList", "machineList", "materialList",
                                  "orderProb", "gameInfo", "dishList", "rewardTile", "resultValue", "targetInfo"})
            fields.push_back(row.text(field));
        levels.push_back(list('&', fields));
    }
    return ok(list('|', levels));
}

// A level that was played is kept as "level14-3": "3-1-1110-250", its stars, that it is open, the goals that were met
// and the best result. Each opens the next.
std::string levelRecords(const Player& player, const std::string& shop) {
    Texts records;
    // The first row of a shop is open from the start. Later ones depend on the row before, so the
    // table must list a shop's levels in playing order.
    bool open = true;
    for (const Row& row : rows("levels")) {
        if (row.text("stageId") != shop) continue;
        const std::string name = "level" + joined('-', shop, row.text("lvlId"));
        const std::string played = player.knows(name) ? player.text(name) : joined('-', 0, open, "0000", 0);
        records.push_back(joined('-', row.text("lvlId"), played));
        // toNumber reads the stars in front: "2-1-1100-300" gives 2 and opens the next level. A
        // level that was won without meeting a goal is kept with 0 stars, and the next one stays
        // shut.
        open = toNumber(played) > 0;
    }
    return list(',', records);
}

// The separators nest: '.' between shops, '&' between the parts of a shop, ',' between its levels
// and '-' inside a record.
Answer progress(Player& player, const Request&) {
    Texts shops;
    for (const std::string& shop : player.ids("shops"))
        shops.push_back(joined('&', shop, player.text("currency" + shop), player.text("machines" + shop),
                               player.text("materials" + shop), player.text("dishes" + shop),
                               levelRecords(player, shop)));
    return ok(list('.', shops));
}

// --- Playing ------------------------------------------------------------------------------------------------------

constexpr int64_t ContinuePrice = 50;
// The index of the fourth digit in the goals, after the three of a normal play. It also serves as
// the most stars that a normal win is answered with.
constexpr size_t HardGoal = 3;
enum Entry { Normal, Hard, Challenge };
// The tables refer to these by number, in "targetType" and at the front of a goal, so the order is
// fixed. Up to Combo more is better; from Angry on less is, and meets relies on that border.
enum Counter { Coins, Things, Guests, Pleased, Combo, Angry, Burnt, Discarded };

// The request has the counters in another order than Counter: Combo is argument 9, and Angry,
// Burnt and Discarded are 12, 11 and 10. The list has to follow the enum, because counted is
// indexed by it.
struct Result {
    explicit Result(const Request& r)
        : entry(r.number(8)), counted{r.number(3), r.number(4),  r.number(5),  r.number(7),
                                      r.number(9), r.number(12), r.number(11), r.number(10)} {}

    int64_t score(const Row& level) const { return counted.at(size_t(level.number("targetType"))); }

    // A level without goals of its own has a star for each grade, and the hard one for its "resultValue".
    bool meets(const Row& level, size_t goal) const {
        const Texts goals = level.ids("targetInfo");
        if (goals.empty() && goal == HardGoal) return score(level) >= level.number("resultValue");
        if (goals.empty()) {
            // Both sides are multiplied by 100 to compare whole numbers. With a "num" of 1.2 and a
            // target of 250, 120 * 250 = 30000, so a score of 300 is enough. Rounding matters:
            // 1.15 times 100 comes out just under 115 and would be cut to 114.
            const int64_t hundredths = std::lround(100 * std::stod(rows("rateNumInfo").at(goal).text("num")));
            return 100 * score(level) >= hundredths * level.number("targetNum");
        }
        const Texts wanted = split(goals.at(goal), '-');
        const auto kind = size_t(toNumber(wanted.at(0)));
        // "0-500" is met from 500 coins on. "5-2" is met with fewer than 2 angry guests, as the
        // comparison then has to be false.
        return (counted.at(kind) >= toNumber(wanted.at(1))) == (kind <= Combo);
    }

    int entry;
    std::array<int64_t, 8> counted;
};

void announcePlay(Player& player, const Result& result, const std::string& which) {
    for (const auto& [deed, counter] : {std::pair{Deed::ServedThings, Things},
                                        {Deed::ServedGuests, Guests},
                                        {Deed::PleasedGuests, Pleased},
                                        {Deed::MadeCombo, Combo},
                                        {Deed::EarnedCoins, Coins}})
        announce(player, {deed, result.counted[counter], which});
}

// What a pet or an outfit brings this time. "addDiamond-1-30" is one, in 30 of a hundred levels; "addCoin-10" always.
int64_t buffOf(const std::string& table, const std::string& id, const std::string& kind) {
    const Row* const row = findRow(table, id);
    for (const std::string& buff : row ? row->ids("buffType") : Texts{}) {
        const Texts fields = split(buff, '-');
        if (fields.size() < 2 || fields[0] != kind) continue;
        // The first entry of the wanted kind decides: if its roll fails, the result is 0 and later
        // entries aren't tried.
        return fields.size() == 2 || roll(100) < toNumber(fields[2]) ? toNumber(fields[1]) : 0;
    }
    return 0;
}

// The coins of a won level, with what the outfit that is worn and the pets that came along add.
struct Takings {
    Takings(const Player& player, int64_t earned) {
        // Rounds up, so that a small bonus still shows: 10 percent of 255 is (2550 + 99) / 100 =
        // 26. With 0 percent it stays 0.
        const auto share = [earned](int64_t percent) { return (earned * percent + 99) / 100; };
        byOutfit = share(buffOf("clothesIDLan", player.text("skin"), "addCoin"));
        for (const std::string& pet : player.ids("pet")) {
            diamonds += buffOf("petsShopIDLan", pet, "addDiamond");
            // The pets' coins are summed, but finder keeps just the last pet that brought some,
            // and won reports the whole sum under that pet.
            if (const int64_t found = share(buffOf("petsShopIDLan", pet, "addCoin"))) byPets += found, finder = pet;
        }
        // The shares are both taken from what was earned and don't build on each other: 200 with
        // 10 percent from the outfit and 5 from a pet makes 230.
        coins = earned + byOutfit + byPets;
    }

    int64_t coins = 0;  // in all
    int64_t byOutfit = 0, byPets = 0, diamonds = 0;
    std::string finder;
};

Answer won(int64_t stars, const std::string& goals, const Takings& takings, const Reward& reward) {
    return ok(stars, goals, takings.coins, reward.tools, toNumber(reward.tiles), takings.diamonds, takings.byOutfit, 0,
              0, takings.byPets > 0 ? joined('-', takings.finder, takings.byPets) : "0");
}

// A lost challenge, or a day without one, ends the row of wins in "combo". Unlike in judge, the
// coins are paid through the Reward and not into a shop's currency.
Answer judgeChallenge(Player& player, const Result& result) {
    const Row* const level = todaysChallenge(player);
    if (!level || result.score(*level) < level->number("targetNum")) {
        player.set("combo", 0);
        return withStatus(0, 0);
    }
    player.add("combo", 1);
    player.add("challenge", 1);
    const Takings takings(player, result.counted[Coins]);
    const Reward reward{.diamonds = takings.diamonds, .coins = takings.coins, .tools = player.take("extraRewards", 1)};
    grant(player, reward);
    announce(player, {Deed::WonChallenge});
    announcePlay(player, result, "");
    return won(1, "1000", takings, reward);
}

// Goals that were met in an earlier play stay met.
Answer judge(Player& player, const Request& request) {
    const Result result(request);
    if (result.entry == Challenge) return judgeChallenge(player, result);
    const std::string shop = request.text(0), which = joined('-', shop, request.text(1));
    const Row* const level = findLevel(shop, request.number(1));
    if (!level) return fail("没有这个关卡");
    // Announced before the result is judged, so lost plays count as played too.
    announce(player, {Deed::PlayedLevel, 1, which});
    const bool hard = result.entry == Hard;
    // A loss returns here, before the record, the stars or the currency are touched.
    if (hard ? !result.meets(*level, HardGoal) : result.score(*level) < level->number("targetNum"))
        return withStatus(0, 0);

    const Texts before = split(player.knows("level" + which) ? player.text("level" + which) : "0-1-0000-0", '-');
    std::string goals = before.at(2);
    for (size_t goal = 0; goal <= HardGoal; ++goal) {
        // A hard play can set only the fourth digit and a normal one only the first three. If
        // "1100" was kept and a normal play meets just the third goal, the result is "1110".
        if (hard == (goal == HardGoal) && result.meets(*level, goal)) goals.at(goal) = '1';
    }
    // Digits are set and not cleared, so gained isn't negative as long as the kept stars equal the
    // number of 1s in the kept goals. Whoever writes a record must keep the two in step.
    const int64_t stars = std::ranges::count(goals, '1'), gained = stars - toNumber(before[0]);
    player.set("level" + which, joined('-', stars, 1, goals, std::max(toNumber(before.at(3)), result.score(*level))));
    player.add(hard ? "hardStars" : "stars", gained);
    if (!hard) player.add("unlockStars", gained);
    const Takings takings(player, result.counted[Coins]);
    // These coins belong to the shop's own currency, which is why the Reward below leaves them
    // out.
    player.add("currency" + shop, takings.coins);

    // A tool comes with a new star that makes at least three: going from 2 to 3 brings one,
    // replaying at 3 doesn't.
    Reward reward{.diamonds = takings.diamonds, .tools = gained > 0 && stars >= 3};
    if (toNumber(before[0]) == 0 && level->number("rewardTile") != 0) reward.tiles = level->text("rewardTile") + "-1";
    grant(player, reward);
    announce(player, {Deed::WonLevel, 1, which});
    if (gained > 0) announce(player, {Deed::WonStars, gained, which});
    announcePlay(player, result, which);
    // The hard star is counted in stars, so a normal replay can reach 4 here and is cut to 3.
    return won(hard ? stars : std::min<int64_t>(stars, HardGoal), goals, takings, reward);
}

Answer goOn(Player& player, const Request&) {
    return pay(player, {.diamonds = ContinuePrice}) ? ok(player.number("diamonds")) : fail("钻石不足");
}

// Several are taken into a level together: "100002-1,100003-1".
Answer useProp(Player& player, const Request& request) {
    const std::string props = request.text(0);
    if (!pay(player, {.items = props})) return fail("道具不足");
    // toNumber stops at the dash: "100002-1" is announced as prop "100002".
    for (const std::string& prop : entriesOf(props))
        announce(player, {Deed::UsedProp, 1, std::to_string(toNumber(prop))});
    return ok(props);
}

// --- Players ------------------------------------------------------------------------------------------------------

// Each kitchen is kept under names such as "machines14", also before its shop opens.
void newPlayer(Player& player) {
    player.include("shops", "1");
    for (const Row& kitchen : rows("kitchens")) {
        for (const std::string part : {"machines", "materials", "dishes"})
            player.set(part + kitchen.text("stage"), kitchen.text(part));
    }
}

// Level 20 of the tea house has opened the challenge.
void veteran(Player& player) {
    // The first three fields of a record; the best result is added below, as one and a half times
    // the target. With five entries, level 6 begins again with the first.
    constexpr const char* Results[] = {"3-1-1110", "3-1-1110", "2-1-1100", "3-1-1110", "1-1-1000"};
    for (const auto& [shop, done] : {std::pair<std::string, int>{"1", 12}, {"14", 20}}) {
        player.include("shops", shop);
        player.set("currency" + shop, 3000);
        for (int level = 1; level <= done; ++level) {
            const std::string result = Results[(level - 1) % std::size(Results)];
            player.set("level" + joined('-', shop, level),
                       joined('-', result, findLevel(shop, level)->number("targetNum") * 3 / 2));
            for (const char* total : {"stars", "unlockStars"}) player.add(total, toNumber(result));
        }
    }
}

const Serve served({
    .replies = {{302, allLevels}, {306, progress}, {310, judge}, {921, goOn}, {991, useProp}},
    .newPlayer = newPlayer,
    .veteran = veteran,
});

}  // namespace

// The pointer leads into the table itself, so it isn't the caller's to free.
const Row* findLevel(const std::string& shop, int64_t number) {
    const auto found = std::ranges::find_if(
        rows("levels"), [&](const Row& row) { return row.text("stageId") == shop && row.number("lvlId") == number; });
    return found == rows("levels").end() ? nullptr : &*found;
}

}  // namespace devserver
