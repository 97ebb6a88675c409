/*
 * Holds the rankings and their rewards as the server last sent them, and works out which scores
 * and icons to show for an entry. parseData fills rankLists and the time that needUpdateData
 * compares with, while parseRewardData fills rankRewards on its own. The lookups return pointers
 * and references into these containers, so a result must not be kept across the next reply. Texts
 * are nested by separator: "." within a group, "," between players, "-" between a player's fields.
 */
#include "net/models/RankModel.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "frame/basics/Fields.h"
#include "frame/basics/Sums.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"

namespace {

constexpr float UpdateEvery = 60;  // seconds
// The fields before this one hold no groups, so both parsers start their loops here.
constexpr size_t FirstGroup = 4;   // of a reply's fields

// Place 15 is left out because it packs several lists and is read by ownedLists. Lists inside a
// field are divided by "&", since "," and "-" already divide players and fields.
const Fields<RankInfo> rankEntry{
    {
        {0, &RankInfo::rank},
        {1, &RankInfo::userId},
        {2, &RankInfo::allStars},
        {3, &RankInfo::allHardStars},
        {4, &RankInfo::name},
        {5, &RankInfo::avatar},
        {6, &RankInfo::avatarFrame},
        {7, &RankInfo::greet},
        {8, &RankInfo::openedShops},  // RankPlaces knows another meaning, for the challenge
        {9, &RankInfo::challenge},
        {10, &RankInfo::skin},
        {11, &RankInfo::mapScore},
        {12, &RankInfo::coloredName},
        {13, &RankInfo::shopScore},
        {14, &RankInfo::appearance},
        {16, &RankInfo::profileTheme},
    },
    "&"};
constexpr size_t OwnedLists = 15;
const Fields<RankInfo> ownedLists{{
                                      {0, &RankInfo::ownedSkins},
                                      {1, &RankInfo::ownedAvatars},
                                      {2, &RankInfo::ownedAvatarFrames},
                                      {3, &RankInfo::ownedPets},
                                      {4, &RankInfo::ownedProfileThemes},
                                  },
                                  "&"};

std::optional<RankInfo> parseRankInfo(const std::string& text) {
    const std::vector<std::string> pieces = utils::strSplit(text, "-");
    std::optional<RankInfo> info = rankEntry(pieces);
    // The test of info has to come first: place 16 was read successfully, so piece 15 exists too
    // and can be indexed.
    if (!info || !ownedLists.fill(utils::strSplit(pieces[OwnedLists], "|"), *info)) return {};
    std::vector<std::string>& pets = info->ownedPets;
    // The "0" stands for no pets; without it an empty list says so, just as in the profiles of
    // PlayerModel.
    if (const auto none = std::find(pets.begin(), pets.end(), "0"); none != pets.end()) pets.erase(none);
    return info;
}

// "likes.ENTRY,ENTRY": nothing when there are no entries, or one of them can't be read.
std::optional<std::vector<RankInfo>> parseRanking(const std::vector<std::string>& group) {
    if (group.size() < 2) return {};
    std::vector<RankInfo> ranking;
    for (const std::string& entry : utils::strSplit(group[1], ",")) {
        std::optional<RankInfo> info = parseRankInfo(entry);
        if (!info) return {};
        ranking.push_back(std::move(*info));
    }
    return ranking;
}

// "1#0&100|2#0&50"
std::vector<RankRewardItem> parseCertainRankRewardData(const std::string& text) {
    // "1#0&100|2#0&50" gives class 1 with 100 gold and class 2 with 50, as place 1 of a reward
    // text is gold. An entry without "#" or a readable number is skipped and the others stay.
    std::vector<RankRewardItem> classes;
    for (const std::string& entry : utils::strSplit(text, "|")) {
        const std::vector<std::string> parts = utils::strSplit(entry, "#");
        const std::optional<int> number = parts.size() < 2 ? std::nullopt : utils::toInt(parts[0]);
        if (number) classes.push_back({*number, GoodsModel::parseRewardItem(parts[1])});
    }
    return classes;
}

// One score of a player: the middle part of its icon's name and how to read its value. The table
// below is indexed by the value of ScoreType, so a new type needs its entry at the same position.
struct Score {
    const char* icon;
    int (*of)(const RankInfo&);
};

// By ScoreType.
constexpr Score scores[] = {
    {"yellowStar", [](const RankInfo& info) { return info.allStars; }},
    {"purpleStar", [](const RankInfo& info) { return info.allHardStars; }},
    {"allStars", [](const RankInfo& info) { return utils::sum(info.allStars, info.allHardStars); }},
    {"challenge", [](const RankInfo& info) { return info.challenge; }},
    {"likes", [](const RankInfo& info) { return info.greet; }},
    {"hornedManager", [](const RankInfo& info) { return info.shopScore; }},
    {"map", [](const RankInfo& info) { return info.mapScore; }},
    {"appearance", [](const RankInfo& info) { return info.appearance; }},
};

}  // namespace

void RankModel::parseData(const Reply& reply) {
    // A refused reply leaves the old rankings and their time untouched.
    if (!reply.ok()) return;
    rankLists.clear();
    // Set before the groups are read, so the wait for the next update starts even if one of them
    // fails. The groups read before the failing one stay.
    lastUpdateTime = engine::wallclock::now();
    for (size_t i = FirstGroup; i < reply.size(); ++i) {
        const std::vector<std::string> group = utils::strSplit(reply.text(i), ".");
        std::optional<std::vector<RankInfo>> ranking = parseRanking(group);
        if (!ranking) {
            engine::log::debug("[排行榜数据]解析时发生异常");
            return;
        }
        // parseRanking has already refused a group of fewer than two parts, so group[0] exists.
        // Unknown words share the key Other, where a later group replaces an earlier one.
        rankLists[rankTypeConvert(group[0])] = std::move(*ranking);
    }
}

void RankModel::parseRewardData(const Reply& reply) {
    std::vector<RankReward> rewards;
    for (size_t i = FirstGroup; i < reply.size(); ++i) {
        const std::vector<std::string> group = utils::strSplit(reply.text(i), ".");
        // A group is the ranking's word, the end time and the rewards. Without all three, or with
        // an unreadable time, only this group is skipped.
        const std::optional<std::int64_t> end = group.size() < 3 ? std::nullopt : utils::toLong(group[1]);
        if (end) rewards.push_back({rankTypeConvert(group[0]), *end, parseCertainRankRewardData(group[2])});
    }
    // Unlike the rankings, the old rewards stay when the reply held nothing usable.
    if (!rewards.empty()) rankRewards = std::move(rewards);
}

// At exactly 60 seconds the data still counts as fresh.
bool RankModel::needUpdateData() const { return float(engine::wallclock::now() - lastUpdateTime) > UpdateEvery; }

const std::vector<RankInfo>& RankModel::getRankInfoByType(RankType type) const {
    // Static, so that the returned reference stays valid when there is no ranking of this type.
    static const std::vector<RankInfo> none;
    const std::vector<RankInfo>* ranking = findIn(rankLists, type);
    return ranking ? *ranking : none;
}

// Null when the player isn't among the entries the server sent for this ranking.
const RankInfo* RankModel::getPlayerSelfRankInfo(RankType type) const {
    for (const RankInfo& info : getRankInfoByType(type)) {
        if (info.userId == g_userID) return &info;
    }
    return nullptr;
}

const RankInfo* RankModel::findPlayer(const std::string& userId) const {
    for (const auto& [type, ranking] : rankLists) {
        // A player may stand in several rankings, each with a record of its own; the first one
        // found is returned.
        const auto found = std::ranges::find(ranking, userId, &RankInfo::userId);
        if (found != ranking.end()) return &*found;
    }
    return nullptr;
}

void RankModel::setLikedSomeOne(const std::string& userId) {
    for (auto& [type, ranking] : rankLists) {
        // The comparison counts as 1 for the liked player and 0 for others. Each ranking has its
        // own copy of the player, so all are updated, but rank and order stay as the server sent
        // them.
        for (RankInfo& info : ranking) info.greet = utils::sum(info.greet, info.userId == userId);
    }
}

const RankReward* RankModel::getRewardInfoByRankType(RankType type) const {
    for (const RankReward& reward : rankRewards) {
        if (reward.rankType == type) return &reward;
    }
    return nullptr;
}

RankType RankModel::rankTypeConvert(std::string_view word) {
    static const std::map<std::string_view, RankType> types = {
        {"likes", RankType::Likes},
        {"allStars", RankType::AllStars},
        {"challengePoints", RankType::ChallengePoints},
        {"purpleStar", RankType::PurpleStar},
        {"mapScore", RankType::MapScore},
        {"appearance", RankType::Appearance},
    };
    // Other has no scores to show, so an unknown ranking gives an empty list in
    // getScoreInfosByType.
    return lookUp(types, word, RankType::Other);
}

std::vector<ScoreInfo> RankModel::getScoreInfosByType(RankType type, const RankInfo& info) {
    static const std::map<RankType, std::vector<ScoreType>> shown = {
        {RankType::Likes, {ScoreType::Likes}},
        {RankType::AllStars, {ScoreType::YellowStars, ScoreType::PurpleStars, ScoreType::ShopScore}},
        {RankType::ChallengePoints, {ScoreType::Challenge}},
        {RankType::PurpleStar, {ScoreType::PurpleStars}},
        {RankType::MapScore, {ScoreType::MapScore}},
        {RankType::Appearance, {ScoreType::Appearance}},
    };
    std::vector<ScoreInfo> infos;
    // The scores come in the order of the table: for AllStars a player with 12 yellow stars, 3
    // purple ones and a shop score of 40 gives 12, 3, 40.
    for (const ScoreType score : lookUp(shown, type, {})) infos.push_back(getScoreInfosByType(score, info));
    return infos;
}

ScoreInfo RankModel::getScoreInfosByType(ScoreType type, const RankInfo& info) {
    const size_t index = size_t(type);
    // A type beyond the end of the table scores 0.
    return {type, index < std::size(scores) ? scores[index].of(info) : 0};
}

std::string RankModel::getIconNameByType(ScoreType type) {
    // The type must have an entry in the table, since it is used directly as the index. For the
    // challenge the result is "RankLayout_challenge.png".
    return std::string("RankLayout_") + scores[size_t(type)].icon + ".png";
}
