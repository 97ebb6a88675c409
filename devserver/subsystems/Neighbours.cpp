// The neighbours' profiles, and the rankings in which they stand with the player.
#include "devserver/subsystems/Neighbours.h"

namespace devserver {
namespace {

// Answers with profiles and rankings, drawn from a fixed cast of neighbours and from the player,
// whom self turns into a Neighbour so that both take the same path. self fills the struct by
// position and must follow the order of its fields. A ranking is chosen by a pointer to one of the
// number fields, through which placeOf and ranking read the score. allRankings copies the cast,
// decides who is shown, and leaves sorting and writing to ranking and rankEntry.
Neighbour self(const Player& p) {
    return {p.id,
            p.text("name"),
            p.text("skin"),
            p.text("pet"),
            p.number("likes"),
            p.number("stars"),
            p.number("hardStars"),
            p.number("challenge"),
            p.number("mapScore"),
            p.number("shopScore"),
            p.number("appearance"),
            p.text("avatarFrame"),
            p.text("shops"),
            p.text("theme"),
            p.text("avatar"),
            {p.text("skins"), p.text("avatars"), p.text("avatarFrames"), p.text("pets"), p.text("themes")}};
}

std::string rankEntry(size_t place, const Neighbour& n) {
    // Lists such as the shops "1,14" come in with commas and leave as "1&14". The replacement
    // covers the whole entry, names included.
    std::string entry =
        joined('-', place, n.id, n.stars, n.hardStars, n.name, n.avatar, n.frame, n.likes, n.shops, n.challenge, n.skin,
               n.mapScore, 0, n.shopScore, n.appearance, list('|', n.owned), n.theme);
    std::ranges::replace(entry, ',', '&');  // which would end the entry
    return entry;
}

// Both allRankings and rankRewards walk this table, so a ranking added here gets its places and
// its rewards together.
constexpr std::pair<const char*, int64_t Neighbour::*> rankings[] = {
    {"likes", &Neighbour::likes},
    {"allStars", &Neighbour::stars},
    {"challengePoints", &Neighbour::challenge},
    {"purpleStar", &Neighbour::hardStars},
    {"mapScore", &Neighbour::mapScore},
    {"appearance", &Neighbour::appearance},
};

// Places count from 0. Who has nothing has none.
std::string ranking(std::vector<Neighbour> players, int64_t Neighbour::*score) {
    std::erase_if(players, [&](const Neighbour& n) { return n.*score == 0; });
    // Stable, so that equals keep their order: the player was added last and lands behind them,
    // which is the place that placeOf counts.
    std::stable_sort(players.begin(), players.end(), [&](const auto& a, const auto& b) { return a.*score > b.*score; });
    std::string entries;
    for (size_t i = 0; i < players.size(); ++i) entries += (i > 0 ? "," : "") + rankEntry(i, players[i]);
    return entries;
}

Answer profile(Player& player, const Request& request) {
    const Neighbour n = findNeighbour(player, request.text(0));
    return ok(n.id, n.name, n.avatar, n.frame, n.theme, n.likes, n.shops, n.challenge, n.skin, n.stars, n.hardStars,
              n.mapScore, 0, n.shopScore, n.appearance, list(':', n.owned));
}

Answer allRankings(Player& player, const Request&) {
    constexpr size_t Medals = 3;  // a ranking names the player who has won one
    Texts groups;
    for (const auto& [word, score] : rankings) {
        std::vector<Neighbour> players = neighbours();
        // With 150 likes, two neighbours hold more (320 and 210), so the player is third and is
        // listed. With a challenge score of 1000, three hold more, so the player is left out and
        // the neighbours with 900 and 300 are dropped.
        if (placeOf(player, score) <= Medals)
            players.push_back(self(player));
        else  // then nobody behind the player has a place either
            std::erase_if(players, [&](const Neighbour& n) { return n.*score < self(player).*score; });
        groups.push_back(joined('.', word, ranking(players, score)));
    }
    return ok(list(':', groups));
}

// Until when, and what the classes of places win: diamonds, coins.
Answer rankRewards(Player&, const Request&) {
    Texts groups;
    for (const auto& [word, score] : rankings)
        groups.push_back(joined('.', word, inDays(7), "1#50&5000|2#20&2000|3#0&500&0&0&100004-1"));
    return ok(list(':', groups));
}

const Serve served({
    .replies = {{1023, profile}, {920, allRankings}, {1020, rankRewards}},
    .veteran = [](Player& player) { player.set("likes", 150); },
});

}  // namespace

const std::vector<Neighbour>& neighbours() {
    // Entries that end early take the defaults of the struct: the avatar is the skin, and owned
    // holds just what is worn.
    static const std::vector<Neighbour> all = {
        {"1001", said("阿柠"), "101", "200003", 320, 118, 12, 2400, 960, 45, 70},
        {"1002", said("小麦"), "103", "0", 45, 84, 3, 900, 310, 20, 10},
        {"1003", said("桃子"), "102", "200006", 210, 171, 40, 3100, 1240, 88, 95, "3", "1,14", "2"},
        {"1004", said("阿福"), "104", "200004", 12, 21, 0, 300, 90, 5, 0},
        {"1005", said("云朵"), "101", "200005", 98, 90, 6, 1500, 1500, 31, 40, "2", "1,14", "3"},
    };
    return all;
}

// As the rankings have it: behind those who hold as much.
size_t placeOf(const Player& player, int64_t Neighbour::*score) {
    const int64_t own = self(player).*score;
    // A tie counts against the player: 98 likes stand behind 320, 210 and the other 98, which
    // makes place 4.
    return 1 + size_t(std::ranges::count_if(neighbours(), [&](const Neighbour& n) { return n.*score >= own; }));
}

Neighbour findNeighbour(const Player& player, const std::string& id) {
    if (id == player.id) return self(player);
    const auto found = std::ranges::find(neighbours(), id, &Neighbour::id);
    return found != neighbours().end() ? *found : Neighbour{id, "邻居" + id, "100", "0"};
}

}  // namespace devserver
