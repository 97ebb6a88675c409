// The other players of the town: their profiles, and the rankings in which they stand with the player.
#include <algorithm>
#include <functional>

#include "devserver/Replies.h"

namespace devserver {
namespace {

// The order of the fields matters, because the table, self() and find() fill them by position. The
// last three have defaults, so rows may leave them out.
struct Neighbour {
    std::string id;
    std::string name;
    std::string skin;  // the portrait shows it, too
    std::string pet;
    int64_t likes = 0;
    int64_t stars = 0;
    int64_t hardStars = 0;
    int64_t challenge = 0;
    int64_t mapScore = 0;
    int64_t shopScore = 0;
    int64_t appearance = 0;
    std::string frame = "1";
    std::string shops = "1";
    std::string theme = "1";
};

const std::vector<Neighbour> neighbours = {
    {"1001", "阿柠", "101", "200003", 320, 118, 12, 2400, 860, 45, 70},
    {"1002", "小麦", "100", "0", 45, 64, 0, 900, 310, 20, 10},
    {"1003", "桃子", "102", "200006", 210, 171, 40, 3100, 1240, 88, 95, "3", "1,14", "2"},
    {"1004", "阿福", "100", "200004", 12, 21, 0, 300, 90, 5, 0},
    {"1005", "云朵", "101", "200005", 98, 90, 6, 1500, 1500, 31, 40, "2", "1,14", "3"},
};

// Names never written read as "0", so the player's frame, shops and theme don't fall back to the
// struct's "1".
Neighbour self(const Player& p, const std::string& id) {
    return {id,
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
            p.text("theme")};
}

// An id that nobody has is somebody new in town.
Neighbour find(const Player& player, const std::string& user, const std::string& id) {
    if (id == user) return self(player, id);
    const auto found = std::find_if(neighbours.begin(), neighbours.end(), [&](const auto& n) { return n.id == id; });
    return found != neighbours.end() ? *found : Neighbour{id, "邻居" + id, "100", "0"};
}

// Puts the separator before each field and then drops the first one: '-', 1 and "1001" give
// "-1-1001", then "1-1001". At least one field is needed, since substr(1) throws on an empty text.
template <class... Fields>
std::string joined(char separator, const Fields&... fields) {
    std::ostringstream text;
    ((text << separator << fields), ...);
    return text.str().substr(1);
}

std::string rankEntry(size_t place, const Neighbour& n) {
    // ranking() parts its entries with commas, so a list such as "1,14" must go in as "1&14".
    std::string shops = n.shops;
    std::replace(shops.begin(), shops.end(), ',', '&');
    return joined('-', place, n.id, n.stars, n.hardStars, n.name, n.skin, n.frame, n.likes, shops, n.challenge, n.skin,
                  n.mapScore, 0, n.shopScore, n.appearance, joined('|', n.skin, n.skin, n.frame, n.pet, n.theme),
                  n.theme);
}

// Both ranking replies walk this table, so a row added here shows up in the standings and in their
// prizes alike.
constexpr std::pair<const char*, int64_t Neighbour::*> rankings[] = {
    {"likes", &Neighbour::likes},          {"allStars", &Neighbour::stars},
    {"purpleStar", &Neighbour::hardStars}, {"challengePoints", &Neighbour::challenge},
    {"mapScore", &Neighbour::mapScore},    {"appearance", &Neighbour::appearance},
};

// Sorts its own copy, so one ranking doesn't disturb the order the next starts from. Equal scores
// keep that order but still get different places, and the player, who was added last, comes after
// neighbours with the same score.
std::string ranking(std::vector<Neighbour> players, int64_t Neighbour::*score) {
    std::stable_sort(players.begin(), players.end(), [&](const auto& a, const auto& b) { return a.*score > b.*score; });
    std::string entries;
    for (size_t i = 0; i < players.size(); ++i) entries += (i > 0 ? "," : "") + rankEntry(i + 1, players[i]);
    return entries;
}

}  // namespace

// The extern declaration in Replies.h is what lets another source reach this table; a const at
// namespace scope is otherwise private to its own.
const Replies neighbourReplies = {
    {1023,
     [](Player& p, const Request& r) {
         const Neighbour n = find(p, r.user(), r.text(0));
         return ok(n.id, n.name, n.skin, n.frame, n.theme, n.likes, n.shops, n.challenge, n.skin, n.stars, n.hardStars,
                   n.mapScore, 0, n.shopScore, n.appearance, n.skin, n.skin, n.frame, n.pet, n.theme);
     }},
    {920,
     [](Player& p, const Request& r) {
         std::vector<Neighbour> players = neighbours;
         players.push_back(self(p, r.user()));
         std::string groups;
         // Each group brings its own leading colon, so the answer is put together here and not by
         // ok(), which would add another.
         for (const auto& [word, score] : rankings) groups += std::string(":") + word + "." + ranking(players, score);
         return Answer{"1", groups};
     }},
    {1020,  // until when, and what the classes of places win: diamonds, coins
     [](Player&, const Request&) {
         std::string groups;
         for (const auto& [word, score] : rankings)
             groups += std::string(":") + word + "." + inDays(7) + ".1#50&5000|2#20&2000|3#0&500&0&0&100004-1";
         return Answer{"1", groups};
     }},
};

}  // namespace devserver
