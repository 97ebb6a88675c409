/*
 * Parses a shop's saved progress into the shared list g_playerStageLvlInfos and then works out
 * g_isHardOpen from the whole list.
 */
#include "data/level/PlayerLevels.h"

#include "data/Table.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"

PlayerStageLvlInfo* levelRecord(int stage, int level) {
    const auto found = std::ranges::find_if(
        g_playerStageLvlInfos, [&](const auto& record) { return record->stage == stage && record->level == level; });
    // The list keeps ownership; nullptr means that there is no record yet.
    return found == g_playerStageLvlInfos.end() ? nullptr : found->get();
}

void readPlayerStageLvlInfoToMemo(const std::string& text, int stage) {
    for (const std::string& entry : SplitString(text, ",")) {
        const std::vector<std::string> fields = SplitString(entry, "-");
        // Pieces without a star field are skipped, so an empty text adds no record.
        if (fields.size() < 2) continue;

        // For "7-3-1" this gives level 7 with 3 stars and unlocked 1. Fields left out keep their
        // defaults, and these also replace the values of a known record.
        PlayerStageLvlInfo now{.stage = stage, .level = table::toInt(fields[0]), .stars = table::toInt(fields[1])};
        if (fields.size() > 2) now.unlocked = table::toInt(fields[2]);
        if (fields.size() > 3) now.starFlags = fields[3];
        if (fields.size() > 4) now.bestResult = table::toInt(fields[4]);

        if (PlayerStageLvlInfo* const known = levelRecord(now.stage, now.level)) {
            *known = now;
        } else {
            g_playerStageLvlInfos.push_back(std::make_shared<PlayerStageLvlInfo>(now));
        }
    }

    // One star on level 40 of shop 1 is enough, whichever shop was just read.
    g_isHardOpen = std::any_of(g_playerStageLvlInfos.begin(), g_playerStageLvlInfos.end(), [](const auto& info) {
        return info->stage == 1 && info->level == 40 && info->stars >= 1;
    });
}
