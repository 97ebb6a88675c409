// The levels, and how far the player has come in them.
#include "data/Records.h"
#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "data/level/stageDetailInfo.h"
#include "frame/basics/Fields.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "hub/replies/Readers.h"

namespace {

using Level = stageLvlInfoClass;
using Parts = std::vector<std::string>;

// The number of parts decides whether a definition is read. 18 parts have the indices 0 to 17, and
// ofShopLevel reads up to the last of them, so the count and the table must change together.
constexpr size_t ShopLevelParts = 18;
constexpr size_t ChallengeParts = 15;

// Index 1 is left out because its meaning differs: ofShopLevel puts it into lvlId, ofChallenge
// into difficulty.
const Fields<Level> ofEveryLevel{
    {0, &Level::stageId},   {2, &Level::targetType},   {3, &Level::targetNum},        {4, &Level::limitType},
    {5, &Level::limitNum},  {6, &Level::failType},     {7, &Level::customerInterval}, {8, &Level::customerPatience},
    {9, &Level::orderList}, {10, &Level::machineList}, {11, &Level::materialList},    {12, &Level::orderProb},
    {13, &Level::gameInfo}, {14, &Level::dishList},
};
const Fields<Level> ofShopLevel{
    {1, &Level::lvlId}, {15, &Level::rewardTile}, {16, &Level::resultValue}, {17, &Level::targetInfo}};
const Fields<Level> ofChallenge{{1, &Level::difficulty}};

// What is no number stays as `level` has it.
std::shared_ptr<Level> levelFrom(const Parts& parts, const Fields<Level>& own, Level level) {
    // The caller's defaults arrive in level, and both tables write over them. They share no index
    // and no member, so neither undoes the other.
    ofEveryLevel.fill(parts, level);
    own.fill(parts, level);
    return std::make_shared<Level>(std::move(level));
}

}  // namespace

void readLevelDefinitions(const Reply& reply) {
    // The reply replaces the whole list. A definition with another number of parts than 18 is left
    // out, so the list can end up shorter than the reply.
    g_allStageLvlInfos.clear();
    for (const std::string& definition : utils::strSplit(reply.text(4), "|")) {
        const Parts parts = utils::strSplit(definition, "&");
        if (parts.size() == ShopLevelParts)
            g_allStageLvlInfos.push_back(levelFrom(parts, ofShopLevel, {.resultValue = -1}));
    }
}

void readChallenge(const Reply& reply) {
    g_challenge_success = reply.integer(5, -1);
    // Cleared before the parts are counted, so a challenge that does not have 15 parts leaves an
    // empty list and not the previous challenge.
    g_randomChallengeStageInfo.clear();
    const Parts parts = utils::strSplit(reply.text(7), "&");
    if (parts.size() == ChallengeParts)
        g_randomChallengeStageInfo.push_back(levelFrom(parts, ofChallenge, {.lvlId = 1, .difficulty = 0}));
}

void readLevelRanks(const Reply& reply) {
    g_player_stageRankInfo.clear();
    for (const std::string& entry : utils::strSplit(reply.text(4), ".")) {
        const Parts parts = utils::strSplit(entry, "&");
        // One malformed entry is skipped without losing the rest. In an entry of three parts, a
        // first or second part that is no number counts as 0.
        if (parts.size() != 3) continue;
        g_player_stageRankInfo.push_back(std::make_shared<choosePartRankInfo>(
            choosePartRankInfo{utils::toInt(parts[0]).value_or(0), utils::toInt(parts[1]).value_or(0), parts[2]}));
    }
}

void readLevelProgress(const Reply& reply) {
    for (const std::string& entry : utils::strSplit(reply.text(4), ".")) {
        const Parts parts = utils::strSplit(entry, "&");
        // Parts 0 to 5 are read below. Further parts are tolerated and ignored, unlike in the
        // readers above, which want an exact count.
        if (parts.size() < 6) continue;
        const int shop = utils::safeStoi(parts[0], -1);
        setDetail(g_player_currencyInfo, shop, parts[1]);
        setDetail(g_player_machineInfo, shop, parts[2]);
        setDetail(g_player_materialInfo, shop, parts[3]);
        setDetail(g_player_dishInfo, shop, parts[4]);
        readPlayerStageLvlInfoToMemo(parts[5], shop);
    }
}
