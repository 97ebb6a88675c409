/*
 * Works out from the player's records and the star gates which levels of a shop are open and which
 * to offer first, and turns the coded goals, limits and shops into targets, names and pictures.
 * The starting level is the furthest open one, or the one before it when stars are lacking; once
 * hard mode is open, a level short of four stars goes before it, and then the stored hard level.
 * The player's state is read from globals. Both functions for the stored hard level also refill
 * g_game_formerHardLvl from the settings.
 */
#include "levelselect/Levels.h"

#include "data/level/LevelKinds.h"
#include "data/level/LevelWindows.h"
#include "data/town/TownTables.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/player/Activities.h"
#include "net/Message.h"

namespace levels {

namespace {

// One text for the whole device, with the players' entries joined by commas, such as
// "7:1-12:3-4,9:2-3". "0" stands for nothing stored.
constexpr const char* HardSetting = "hardLvl";
constexpr const char* Unknown = "checkItem.png";

RefList<PlayerStageLvlInfo> recordsOf(int stage) {
    return findAll(g_playerStageLvlInfos, &PlayerStageLvlInfo::stage, stage);
}

// An entry is "user:shop-level:shop-level".
bool isOwnEntry(const std::string& entry) { return entry.substr(0, entry.find(':')) == g_userID; }

}  // namespace

// Gives a copy, so changing the result leaves the player's records as they were.
PlayerStageLvlInfo getPlayerStageLvlInfoByID(int stage, int level) {
    const PlayerStageLvlInfo* const record = levelRecord(stage, level);
    return record ? *record : PlayerStageLvlInfo{.stage = stage, .level = level};
}

// A negative star turns into a huge size_t and fails the length check. With flags "110", stars 0
// and 1 are earned, 2 is not, and 3 lies past the end.
bool hasStar(const PlayerStageLvlInfo& record, int star) {
    return size_t(star) < record.starFlags.size() && record.starFlags[size_t(star)] == '1';
}

// Searches from the back, so of two definitions for the same level the later one counts.
std::shared_ptr<stageLvlInfoClass> definition(int stage, int level) {
    const auto found = std::find_if(g_allStageLvlInfos.rbegin(), g_allStageLvlInfos.rend(),
                                    [&](const auto& info) { return info->stageId == stage && info->lvlId == level; });
    return found == g_allStageLvlInfos.rend() ? nullptr : *found;
}

// Gates number the levels straight through all shops: level 3 of shop 2 is LevelsPerShop + 3.
std::shared_ptr<lvlStarReqClass> getLvlStarInfo(const StarGates& gates, int stage, int level) {
    return findBy(gates, &lvlStarReqClass::level, (stage - 1) * LevelsPerShop + level);
}

int requiredStars(const StarGates& gates, int stage, int level) {
    const auto gate = getLvlStarInfo(gates, stage, level);
    return gate ? gate->stars : 0;
}

// The order of the records doesn't matter: with levels 8 and 9 locked it gives 7. If level 1
// itself is locked the result is 0, which startingLevel raises to 1.
int furthestOpen(int stage) {
    const RefList<PlayerStageLvlInfo> records = recordsOf(stage);
    if (records.empty()) return 1;
    int furthest = LevelsPerShop;
    for (const auto& record : records) {
        if (record->unlocked == 0) furthest = std::min(furthest, record->level - 1);
    }
    return furthest;
}

bool isHardModeOpen(int stage) { return getPlayerStageLvlInfoByID(stage, LevelsPerShop).stars > 0; }

int startingLevel(const StarGates& gates, int stage) {
    const int furthest = furthestOpen(stage);
    const bool lacksStars = g_player_allStars < requiredStars(gates, stage, furthest);
    const int usual = std::max(1, lacksStars ? furthest - 1 : furthest);
    if (!isHardModeOpen(stage)) return usual;

    // Takes the first in the order of the records, so that order decides. The stored level counts
    // only when no record is short of the fourth star.
    for (const auto& record : recordsOf(stage)) {
        if (record->stars < HardStars) return record->level;
    }
    return storedHardLevel(stage).value_or(usual);
}

// Measures against the three usual stars, so a level that lacks only the hard one is passed over.
int firstWithStarsLeft(const StarGates& gates, int stage) {
    for (const auto& record : recordsOf(stage)) {
        const bool isOpen = record->unlocked != 0 && requiredStars(gates, stage, record->level) <= g_player_allStars;
        if (isOpen && record->stars < UsualStars) return record->level;
    }
    return 0;
}

std::optional<int> storedHardLevel(int stage) {
    g_game_formerHardLvl = utils::strSplit(settings::getText(HardSetting, "0"), ",");
    const auto own = std::ranges::find_if(g_game_formerHardLvl, isOwnEntry);
    if (own == g_game_formerHardLvl.end()) return std::nullopt;

    const std::vector<std::string> pieces = utils::strSplit(*own, ":");
    // Piece 0 is the user. The comparison needs toInt to read the shop off the front of "3-12".
    for (size_t i = 1; i < pieces.size(); ++i) {
        if (utils::toInt(pieces[i]) != stage) continue;
        const std::vector<int> pair = utils::strSplitToInt(pieces[i], "-");
        // A damaged or outdated level number is dropped here, and startingLevel falls back on its
        // usual choice.
        if (pair.size() == 2 && pair[1] >= 1 && pair[1] <= LevelsPerShop) return pair[1];
        break;
    }
    return std::nullopt;
}

// Changes one pair and keeps the other players' entries. For user 7, storing shop 3, level 4 turns
// "7:1-12,9:2-3" into "7:1-12:3-4,9:2-3"; storing shop 1, level 5 gives "7:1-5,9:2-3".
void storeHardLevel(int stage, int level) {
    const std::string stored = settings::getText(HardSetting, "0");
    const std::string piece = std::to_string(stage) + "-" + std::to_string(level);
    std::vector<std::string>& entries = g_game_formerHardLvl;
    entries = utils::strSplit(stored == "0" ? "" : stored, ",");
    // A bare user id passes isOwnEntry too, so the loop below finds the new entry and adds its
    // first pair.
    if (std::ranges::none_of(entries, isOwnEntry)) entries.push_back(g_userID);

    for (std::string& entry : entries) {
        if (!isOwnEntry(entry)) continue;
        std::vector<std::string> pieces = utils::strSplit(entry, ":");
        bool replaced = false;
        for (size_t i = 1; i < pieces.size(); ++i) {
            if (utils::toInt(pieces[i]) == stage) pieces[i] = piece, replaced = true;
        }
        if (!replaced) pieces.push_back(piece);
        entry = utils::strVecJoin(pieces, ":");
    }
    settings::setText(HardSetting, utils::strVecJoin(entries, ","));
}

// A malformed entry becomes an empty target, so that the later ones keep their places; any number
// of entries but four voids the list.
std::vector<StarTarget> starTargets(const std::string& targetInfo) {
    std::vector<StarTarget> targets;
    for (const std::string& entry : utils::strSplit(targetInfo, ",")) {
        const std::vector<int> pair = utils::strSplitToInt(entry, "-");
        targets.push_back(pair.size() == 2 ? StarTarget{pair[0], pair[1]} : StarTarget{});
    }
    if (targets.size() != HardStars) targets.clear();
    return targets;
}

// The last step not above the ratio wins, so the steps must be sorted upwards. A result of 300 for
// a target of 200 is 1.5: of steps at 1, 1.4 and 2, the second gives the rate.
std::optional<int> grade(int bestResult, int firstTarget) {
    if (firstTarget <= 0 || bestResult < firstTarget) return std::nullopt;
    const float ratio = float(bestResult) / float(firstTarget);
    int rate = 1;
    for (const auto& step : g_game_rateNumInfoCls) {
        if (step->num <= ratio) rate = step->rate;
    }
    return rate;
}

int shopTile(int stage) {
    return lookUp(loadTileIDStageIDRelationship("tileStageID.json"), &tileIDStageID::stageID, stage,
                  &tileIDStageID::tileID, 0);
}

std::string shopName(int stage, const std::string& fallback) {
    const std::shared_ptr<tileClass> building = tileKind(shopTile(stage));
    return building ? building->name : fallback;
}

// Goes by g_game_stage, as shopCoin does, so the shop must be set before either is asked.
const char* litStar() {
    return isActivityShop(g_game_stage) ? "ChoosePartLayout_actstar.png" : "ChoosePartLayout_star22.png";
}

std::string shopCoin() { return "coin_" + std::to_string(g_game_stage) + ".png"; }

std::string goalIcon(int kind, const std::string& coin) {
    return kind == Goal::Coins       ? coin
           : kind == Goal::Cups      ? "Temp_ChoosePartLayout_glass.png"
           : kind == Goal::Customers ? "Temp_ChoosePartLayout_limitLogo1.png"
           : kind == Goal::Satisfied ? "Temp_ChoosePartLayout_thumb.png"
                                     : Unknown;
}

std::string failIcon(int rule) {
    return rule == Fail::Discarded      ? "loseLimit2.png"
           : rule == Fail::CustomerLeft ? "loseLimit1.png"
           : rule == Fail::Spoiled      ? "loseLimit3.png"
                                        : Unknown;
}

}  // namespace levels
