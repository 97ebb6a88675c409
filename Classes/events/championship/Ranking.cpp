/*
 * Turns the server's ranking text into rows for display, and remembers, per user, the place last
 * shown, in one settings text of "user-place" entries.
 */
#include "events/championship/Ranking.h"

#include <algorithm>

#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "net/Message.h"

namespace {

constexpr size_t NameField = 4, ShortEntry = 7;
constexpr size_t FullEntry = 17;  // as the town's own ranking has it: more follows the frame
constexpr int LastPlace = 99998;

}  // namespace

std::vector<RankRow> readRanking(const std::string& text) {
    std::vector<RankRow> rows;
    for (const std::string& entry : utils::strSplit(text, ",")) {
        std::vector<std::string> fields = utils::strSplit(entry, "-");
        const std::optional<int> index = fields.size() < 3 ? std::nullopt : utils::toInt(fields[0]);
        // The index counts from 0, so "0-..." becomes place 1; entries with under three fields, no
        // number or an index from 99998 up are dropped.
        if (!index || *index >= LastPlace) continue;
        if (fields.size() < ShortEntry) fields.resize(ShortEntry);

        // A name may have dashes of its own.
        const size_t avatar = NameField + 1 + fields.size() - (fields.size() >= FullEntry ? FullEntry : ShortEntry);
        // With 8 fields avatar is 4 + 1 + 8 - 7 = 6, so fields 4 and 5 are joined again as the
        // name.
        const std::string name = utils::strVecJoin({fields.begin() + NameField, fields.begin() + avatar}, "-");
        rows.push_back(
            {*index + 1, fields[1], fields[3], name.empty() ? "未知玩家" : name, fields[avatar], fields[avatar + 1]});
    }
    return rows;
}

int exchangeFormerRank(int place) {
    constexpr const char* Key = "activityFormerRank";
    std::vector<std::string> entries = utils::strSplit(settings::getText(Key), ",");
    const std::string mark = g_userID + "-";
    auto own = std::ranges::find_if(entries, [&](const std::string& entry) { return entry.starts_with(mark); });
    // insert gives a valid iterator into the grown list; the old one may dangle.
    if (own == entries.end()) own = entries.insert(own, mark);
    const int former = utils::toInt(own->substr(mark.size())).value_or(0);
    *own = mark + std::to_string(place);
    settings::setText(Key, utils::strVecJoin(entries, ","));
    return std::max(former, 0);
}
