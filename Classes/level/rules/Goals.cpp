/*
 * Turns a level's definition and the running counters into goals, a score bar and the reason for a
 * loss. The level is found through globals, so these must name it before currentLevelDefinition or
 * coinPicture is called. The other functions work on what they are given, except goalCounter,
 * which reads the counters as they stand.
 */
#include "level/rules/Goals.h"

#include <cmath>

#include "data/Table.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"

std::shared_ptr<stageLvlInfoClass> currentLevelDefinition() {
    if (g_game_enterType == Entry::Challenge)
        return g_randomChallengeStageInfo.empty() ? nullptr : g_randomChallengeStageInfo.front();
    // Searches from the back, so of several records for the same stage and level the last one
    // wins.
    const auto last = std::find_if(g_allStageLvlInfos.rbegin(), g_allStageLvlInfos.rend(), [](const auto& level) {
        return level->stageId == g_game_stage && level->lvlId == g_game_lvl;
    });
    return last == g_allStageLvlInfos.rend() ? nullptr : *last;
}

std::string coinPicture(const std::string& inChallenge) {
    return g_game_enterType == Entry::Challenge ? inChallenge : "coin_" + std::to_string(g_game_stage) + ".png";
}

std::vector<std::optional<Goal>> starGoals(std::string_view text) {
    const std::vector<std::string> entries = utils::strSplit(text, ",");
    std::vector<std::optional<Goal>> goals;
    // Whoever gets a list that isn't empty may index it up to HardGoal, so any other number of
    // entries gives none.
    if (entries.size() != HardGoal + 1) return goals;
    for (const std::string& entry : entries) {
        const std::vector<std::string> fields = utils::strSplit(entry, "-");
        // The place is added before the entry is judged, so an unreadable one doesn't move the
        // goals behind it.
        goals.emplace_back();
        if (fields.size() == 2) goals.back() = Goal{table::toInt(fields[0]), table::toInt(fields[1])};
    }
    return goals;
}

std::optional<int> firstGoalValue(std::string_view text) {
    const std::vector<std::optional<Goal>> goals = starGoals(text);
    return goals.empty() || !goals[0] ? std::nullopt : std::optional(goals[0]->value);
}

int goalCounter(int kind) {
    const std::array counters{g_earnedCoins,   g_finishedCups,       g_finishedCustomers, g_satisfiedCustomers,
                              g_game_maxCombo, g_game_totalAngryNum, g_game_overCookNum,  g_game_discardNum};
    // The kind is a position in this array, so the order must stay. A negative kind reads the
    // earned coins, and 8 or more gives 0.
    return kind < int(counters.size()) ? counters[size_t(std::max(kind, 0))] : 0;
}

StarBar starBar(int score, int base, const std::vector<float>& rates) {
    std::vector<double> thresholds;
    // To the thousandth, or 1.2 times 100 would be a little more than 120.
    for (const float rate : rates) thresholds.push_back(std::round(double(rate) * 1000) * base / 1000);
    if (thresholds.empty()) thresholds.push_back(base);

    size_t passed = 0;
    for (size_t i = 0; i < thresholds.size(); ++i) {
        if (thresholds[i] <= score) passed = i + 1;
    }
    const double next = thresholds[std::min(passed, thresholds.size() - 1)];
    StarBar bar{.passed = int(passed),
                .lower = passed == 0 ? 0 : int(thresholds[passed - 1]),
                .upper = int(next),
                .target = int(std::ceil(next)),
                .full = passed == thresholds.size()};
    // Behind the last threshold both ends are equal, and the check avoids a division by zero. With
    // base 100, rates 1, 1.2 and 1.5 and a score of 110, the bar runs from 100 to 120 and is half
    // full.
    bar.fraction = bar.lower == bar.upper ? 1 : float(score - bar.lower) / float(bar.upper - bar.lower);
    return bar;
}

Loss lossOf(const stageLvlInfoClass& level, int score, int limitRemains, int failKind) {
    const bool brokeRule = failKind != Fail::None && utils::listHas(level.failType, std::to_string(failKind));
    const bool ranOut = limitRemains < 1;
    // A hard replay has a goal of its own: the level's may be reached, and time is still what it lacks.
    if (score >= level.targetNum && (brokeRule || !ranOut)) return Loss::LimitBroken;
    // While the target is missed, running out outranks a broken rule.
    if (ranOut) return level.limitType == Limit::Customers ? Loss::CustomersOut : Loss::TimeOut;
    return brokeRule ? Loss::LimitBroken : Loss::TimeOut;
}
