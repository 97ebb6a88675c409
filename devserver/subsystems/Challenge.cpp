// Today's random challenge, and the neighbours' best results in the levels.
#include "devserver/subsystems/Neighbours.h"

namespace devserver {
namespace {

constexpr int ExtraRewardsADay = 10;
constexpr int Difficulties = 3;
constexpr int RankedLevels = 5;
constexpr size_t RankedPlayers = 3;

// One of the first shop's first levels, another each day.
Answer challenge(Player& player, const Request&) {
    const Row& level = rows("levels").at(today() % RankedLevels);
    Texts fields{level.text("stageId"), std::to_string(today() % Difficulties + 1)};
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
}  // namespace devserver
