/*
 * Keeps the marks that a player collects on the lucky wheel. Two parallel texts become a list with
 * the oldest mark first; a new prize is translated into a mark and appended, and the list can then
 * be checked for a full set. No marks are held here between calls: the caller owns the list and
 * passes it in.
 */
#include "gacha/wheel/WheelRules.h"

const Table<LuckyWheel_prize> readLuckyWheel_prizeInfo{{"ID", &LuckyWheel_prize::ID},
                                                       {"reward", &LuckyWheel_prize::reward}};

PrizeMarks handleRecordPrize(const std::string& colors, const std::string& types) {
    PrizeMarks marks;
    if (colors == "-1") return marks;
    for (size_t place = 0; place < types.size(); ++place) {
        // A '0' is an empty place and leaves no gap: colours "102" with types "A0C" give A in
        // colour 1 and C in colour 2. Colours missing at the end count as 0.
        if (types[place] != '0')
            marks.push_back(
                {types.substr(place, 1), place < colors.size() ? table::toInt(colors.substr(place, 1)) : 0});
    }
    return marks;
}

void updateRecordedPrize(PrizeMarks& marks, const LuckyWheel_prize& prize, int color) {
    static const std::map<std::string, std::string> markTypes{{"D", "A"}, {"G", "B"}, {"R", "D"}, {"S", "C"}};
    // Room is made only at exactly three marks, so the list mustn't come in longer.
    if (marks.size() == MarkPlaces) marks.erase(marks.begin());
    // Prizes and marks use different letters: "D-20" is recorded as "A", while an "R" prize
    // becomes "D".
    const std::string kind = prize.reward.substr(0, prize.reward.find('-'));
    marks.push_back({lookUp(markTypes, kind, kind), color});
}

bool haveExtraReward(const PrizeMarks& marks) {
    const auto alike = [&](auto field) {
        return size_t(std::ranges::count(marks, marks.front().*field, field)) == MarkPlaces;
    };
    // The size test must come first, as alike reads marks.front(), which an empty list doesn't
    // have.
    return marks.size() == MarkPlaces && (alike(&Lucky_recordedPrize::color) || alike(&Lucky_recordedPrize::type));
}

std::string getPrizeImgNameByType(const std::string& type) {
    static const std::map<std::string, std::string> icons{{"A", "LuckyWheel_prize2"},
                                                          {"B", "LuckyWheel_prize_randomItem"},
                                                          {"C", "LuckyWheel_prize4"},
                                                          {"D", "LuckyWheel_prize_sr"},
                                                          {"F", "LuckyWheel_prize_randomTile"}};
    return lookUp(icons, type, type) + ".png";
}
