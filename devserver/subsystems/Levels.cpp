// The levels of each shop, and how far the player has come in them. What the shops hold is written in sample/server/.
#include "devserver/Subsystem.h"

namespace devserver {
namespace {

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
    bool open = true;
    for (const Row& row : rows("levels")) {
        if (row.text("stageId") != shop) continue;
        const std::string name = "level" + joined('-', shop, row.text("lvlId"));
        const std::string played = player.knows(name) ? player.text(name) : joined('-', 0, open, "0000", 0);
        records.push_back(joined('-', row.text("lvlId"), played));
        open = toNumber(played) > 0;
    }
    return list(',', records);
}

Answer progress(Player& player, const Request&) {
    Texts shops;
    for (const std::string& shop : player.ids("shops"))
        shops.push_back(joined('&', shop, player.text("currency" + shop), player.text("machines" + shop),
                               player.text("materials" + shop), player.text("dishes" + shop),
                               levelRecords(player, shop)));
    return ok(list('.', shops));
}

// Each kitchen is kept under names such as "machines14", also before its shop opens.
void newPlayer(Player& player) {
    player.include("shops", "1");
    for (const Row& kitchen : rows("kitchens")) {
        for (const std::string part : {"machines", "materials", "dishes"})
            player.set(part + kitchen.text("stage"), kitchen.text(part));
    }
}

void veteran(Player& player) {
    constexpr const char* Results[] = {"3-1-1110", "3-1-1110", "2-1-1100", "3-1-1110", "1-1-1000"};
    for (const auto& [shop, done] : {std::pair<std::string, int>{"1", 12}, {"14", 4}}) {
        player.include("shops", shop);
        player.set("currency" + shop, 3000);
        for (int level = 1; level <= done; ++level) {
            const std::string result = Results[(level - 1) % std::size(Results)];
            player.set("level" + joined('-', shop, level), joined('-', result, 30 * level));
            for (const char* total : {"stars", "unlockStars"}) player.add(total, toNumber(result));
        }
    }
}

const Serve served({
    .replies = {{302, allLevels}, {306, progress}},
    .newPlayer = newPlayer,
    .veteran = veteran,
});

}  // namespace
}  // namespace devserver
