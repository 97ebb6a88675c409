/*
 * Turns the text of a ranking into entries and answers what the list and the popups ask about a
 * place. The text is split at commas into entries and at hyphens into fields, and kindOf tells
 * which field is the score. From the former and the present place chooseRankChange picks the move
 * to show, and scrollPercentOf how far the list scrolls for it. No entries are kept between calls.
 */
#include "social/RankPlaces.h"

#include "frame/basics/Strings.h"
#include "frame/globals/Social.h"
#include "net/Message.h"

namespace {

// The fields of an entry.
enum Field : size_t {
    Place,
    User,
    Stars,
    HardStars,
    Name,
    Avatar,
    Frame,
    Likes,
    Former,  // counts in the challenge alone; RankModel takes the same field as the opened shops, in every ranking
    Challenge,
    Skin,
    TownScore,
    Colored
};

struct Kind {
    // A reference to the global, so the static table below follows later changes of the text.
    const std::string& text;
    Field score;
    int medalCode;
};

const Kind& kindOf(Ranking ranking) {
    static const Kind kinds[RankingCount] = {
        {g_greetRankInfo, Likes, 1},
        {g_starRankInfo, Stars, 4},
        {g_challengeRankInfo, Challenge, 5},
        {g_mapScoreRankInfo, TownScore, 2},
    };
    return kinds[int(ranking)];
}

}  // namespace

const std::string& rankingText(Ranking ranking) { return kindOf(ranking).text; }

std::vector<rankInfo> readRanking(Ranking ranking) {
    std::vector<rankInfo> entries;
    for (const std::string& entry : utils::strSplit(rankingText(ranking), ",")) {
        const std::vector<std::string> fields = utils::strSplit(entry, "-");
        const auto number = [&](Field field) {
            return field < fields.size() ? utils::toInt(fields[field]).value_or(0) : 0;
        };
        // The place is told from zero, so "0" becomes place 1. Entries that end before the frame,
        // or whose place is no number, are skipped; later fields may be missing and count as 0.
        if (fields.size() <= Frame || !utils::toInt(fields[Place]) || number(Place) >= LastPlace) continue;
        entries.push_back({number(Place) + 1, fields[User], fields[Name], number(Avatar), number(Frame),
                           number(Colored), number(kindOf(ranking).score), number(Likes), number(Former)});
        if (entries.size() == LastPlace) break;
    }
    return entries;
}

// The pointer leads into the given vector and is good only while that lives unchanged.
const rankInfo* ownEntry(const std::vector<rankInfo>& entries) {
    const auto found = std::ranges::find(entries, g_userID, &rankInfo::userID);
    return found == entries.end() ? nullptr : &*found;
}

std::string medalAnimation(int place, Ranking ranking) {
    return std::to_string(place) + "-" + std::to_string(kindOf(ranking).medalCode);
}

std::string medalParticles(int place) {
    constexpr const char* metals[] = {"golden", "silvery", "bronze", "iron"};
    return std::string("particle_jiangpai_") + metals[std::clamp(place, 1, FirstRowPlace) - 1] + ".plist";
}

// A place in the first three has no row, so nothing moves. From 0 to 20 is an entry, from 20 to 30
// a fall.
RankChange chooseRankChange(int former, int now) {
    if (now < FirstRowPlace || now > LastPlace || former > LastPlace) return RankChange::None;
    if (now < former) return former <= LastPlaceInSight ? RankChange::ShortRise : RankChange::Rise;
    if (former == 0) return RankChange::Entry;
    if (former >= FirstRowPlace) return now > former ? RankChange::Fall : RankChange::None;
    return former > 0 && now <= LastPlaceInSight ? RankChange::OutOfTheTop : RankChange::None;
}

float scrollPercentOf(int place) {
    if (place <= LastPlaceInSight) return 0;
    // With a hundred places, place 53 gives 48 / 97, about 49.5 percent; the last five give 100.
    return place > LastPlace - 5 ? 100 : float(place - 5) / (LastPlace - 3) * 100;
}
