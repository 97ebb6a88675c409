/*
 * Reads the achievement table and works out which rows the list shows. sortTaskVec cuts the
 * player's three global strings into entries, drops those of the first two that are unknown or
 * still locked, and joins each id with its table record, stage and progress. Nothing is kept
 * between calls, so the rows reflect the strings at the moment of the call.
 */
#include "tasks/Achievements.h"

#include "frame/basics/Texts.h"
#include "frame/globals/Story.h"

const Table<AchievementInfoClass> readAchievementInfoJsonFile{
    ReadLog::named,
    {
        {"ID", &AchievementInfoClass::ID},
        {"preID", &AchievementInfoClass::preID},
        {"type", &AchievementInfoClass::type},
        {"count", &AchievementInfoClass::count},
        {"content", &AchievementInfoClass::content},
        {"reward", &AchievementInfoClass::reward},
        {"title", &AchievementInfoClass::title},
        {"des", &AchievementInfoClass::des},
    },
};

namespace {

using Entries = std::vector<std::string>;  // each begins with an id

// A lone "0" stands for an empty list, not for an achievement with id 0.
Entries entriesOf(const std::string& list) { return list == "0" ? Entries() : SplitString(list, ","); }

bool names(const Entries& entries, int id) {
    return std::ranges::any_of(entries, [id](const std::string& entry) { return table::toInt(entry) == id; });
}

// An entry "12-5" gives 5 for id 12. Entries that don't have exactly two pieces are passed over.
std::optional<int> progressIn(const Entries& entries, int id) {
    for (const std::string& entry : entries) {
        const Entries pieces = SplitString(entry, "-");
        if (pieces.size() == 2 && table::toInt(pieces[0]) == id) return table::toInt(pieces[1]);
    }
    return std::nullopt;
}

}  // namespace

std::vector<Achievement> sortTaskVec(const RefList<AchievementInfoClass>& all) {
    const Entries rewardedVec = entriesOf(g_playerAchRewarded);
    const auto shownOf = [&](const std::string& list) {
        Entries entries = entriesOf(list);
        // With a preID of 7, an entry stays only if 7 is among the rewarded ones; finished but
        // unclaimed isn't enough. The rewarded list itself isn't filtered.
        std::erase_if(entries, [&](const std::string& entry) {
            const auto info = findBy(all, &AchievementInfoClass::ID, table::toInt(entry));
            return !info || (info->preID != 0 && !names(rewardedVec, info->preID));
        });
        return entries;
    };
    const Entries finishedVec = shownOf(g_playerAchFinished), taskInfoVec = shownOf(g_playerAchTaskInfo);

    std::vector<Achievement> rows;
    // The order of the lists is the order of the rows; within a list the server's order stays.
    for (const Entries* entries : {&finishedVec, &taskInfoVec, &rewardedVec}) {
        for (const std::string& entry : *entries) {
            const int id = table::toInt(entry);
            // Finished is asked first, so an id that is on both lists counts as claimable.
            const auto stage = names(finishedVec, id)   ? Achievement::Claimable
                               : names(rewardedVec, id) ? Achievement::Rewarded
                                                        : Achievement::InProgress;
            // Only rows in progress look up a number. The others fall back to the goal and read as
            // complete, such as 10 / 10 for a count of 10.
            const auto reached = stage == Achievement::InProgress ? progressIn(taskInfoVec, id) : std::nullopt;
            for (const auto& info : findAll(all, &AchievementInfoClass::ID, id))
                rows.push_back({info, stage, {reached.value_or(info->count), info->count}});
        }
    }
    return rows;
}
