// Today's random challenge, and the neighbours' best results in the levels.
#include "devserver/subsystems/Levels.h"
#include "devserver/subsystems/Neighbours.h"

namespace devserver {
namespace {

// Derives the day's challenge from the day's number and the player's shops, and makes up the
// neighbours' results for the ranks. No choice is stored, so the same day and the same shops give
// the same level and difficulty. todaysChallenge stands outside the unnamed namespace, so that
// other code can find the very row that the player is shown.
constexpr int ExtraRewardsADay = 10;
constexpr int Difficulties = 3;
constexpr int RankedLevels = 15;
constexpr size_t RankedPlayers = 3;

int64_t todaysDifficulty() { return today() % Difficulties + 1; }

Answer challenge(Player& player, const Request&) {
    const Row* const found = todaysChallenge(player);
    if (!found) return fail("今日没有挑战");

    const Row& level = *found;
    Texts fields{level.text("stageId"), std::to_string(todaysDifficulty())};
    for (const char* field :
         {"targetType", "targetNum", "limitType", "limitNum", "failType", "customerInterval", "customerPatience",
          "orderList", "machineList", "materialList", "orderProb", "gameInfo", "dishList"})
        fields.push_back(level.text(field));
    return ok(0, player.number("combo"), 0, list('&', fields));
}

Answer levelRanks(Player&, const Request&) {
    Texts levels;
    for (const Row& level : rows("levels")) {
        const int64_t number = level.number("lvlId");
        if (number > RankedLevels) continue;
        Texts best;
        for (size_t place = 0; place < RankedPlayers; ++place) {
            // Moves one neighbour on with each level and wraps at the end of the list. Level 1
            // shows neighbours 1, 2 and 3, counted from 0, with 70, 55 and 40.
            const Neighbour& neighbour = neighbours()[(number + place) % neighbours().size()];
            best.push_back(joined('-', neighbour.id, number * 40 + 30 - int64_t(place) * 15, neighbour.name));
        }
        levels.push_back(joined('&', level.text("stageId"), number, list(',', best)));
    }
    return ok(list('.', levels));
}

const Serve served({
    .replies = {{720, challenge}, {313, levelRanks}},
    .newDay = [](Player& player) { player.set("extraRewards", ExtraRewardsADay); },
});

}  // namespace

// Another each day: a level of one of the player's shops, the later the harder the day is.
const Row* todaysChallenge(const Player& player) {
    // Difficulties 1, 2 and 3 cover levels 4 to 7, 8 to 11 and 12 to 15. On day 100 a player with
    // three shops gets shop 100 % 3 = 1, difficulty 2 and level 2 * 4 + 33 % 4 = 9.
    constexpr int LevelsADifficulty = 4;
    const Texts shops = player.ids("shops");
    return findLevel(shops.at(today() % shops.size()),
                     todaysDifficulty() * LevelsADifficulty + today() / Difficulties % LevelsADifficulty);
}

}  // namespace devserver
