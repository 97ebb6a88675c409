/*
 * Turns the collector's card into text and back and makes its moves: a stamp, a refresh, the
 * search for complete lines. read and text share one layout of six parts, and both take the reward
 * digits through slotAt. The moves change the members in place, so whoever stores the card calls
 * text again afterwards.
 */
#include "events/collector/StampCard.h"

#include <algorithm>

#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"

namespace {

constexpr StampCard::Line lines[] = {{0, 3, 6}, {0, 1, 2}, {1, 4, 7}, {3, 4, 5},
                                     {2, 5, 8}, {6, 7, 8}, {0, 4, 8}, {2, 4, 6}};
constexpr int LargestCount = 1'000'000'000;

int countOf(const std::string& text) { return std::clamp(utils::toInt(text).value_or(0), 0, LargestCount); }

}  // namespace

StampCard StampCard::read(const std::string& text) {
    std::vector<std::string> parts = utils::strSplit(text, ";");
    // Makes the six indexes below valid for a shorter text.
    parts.resize(6);
    StampCard card{.stampTimes = countOf(parts[3]), .stampsDone = countOf(parts[4]), .refreshTimes = countOf(parts[5])};
    for (const std::string& count : utils::strSplit(parts[0], "-")) card.taskProgress.push_back(countOf(count));
    std::vector<std::string> cells = utils::strSplit(parts[1], "-");
    cells.resize(Cells);
    for (int i = 0; i < Cells; ++i) card.stampedCells[i] = countOf(cells[i]) != 0;
    parts[2].resize(Slots, '0');
    // In "0100" the 1 stands at position 1, which is slot 2: the reward for two lines is
    // Claimable.
    for (int i = 0; i < Slots; ++i) card.lineRewardStates[slotAt(i)] = countOf(parts[2].substr(i, 1));
    return card;
}

std::string StampCard::text() const {
    std::string states;
    for (int i = 0; i < Slots; ++i) states += std::to_string(lineRewardStates[slotAt(i)]);
    return utils::strVecJoin(
        {utils::intVecJoin(taskProgress, "-"), utils::intVecJoin({stampedCells.begin(), stampedCells.end()}, "-"),
         states, utils::intVecJoin({stampTimes, stampsDone, refreshTimes}, ";")},
        ";");
}

std::vector<StampCard::Line> StampCard::completeLines() const {
    std::vector<Line> complete;
    for (const Line& line : lines) {
        if (std::ranges::all_of(line, [this](int cell) { return stampedCells[cell]; })) complete.push_back(line);
    }
    return complete;
}

int StampCard::stamp(int cell) {
    stampTimes = std::max(stampTimes - 1, 0);
    ++stampsDone;
    std::vector<int> free;
    for (int i = 0; i < Cells; ++i) {
        if (!stampedCells[i]) free.push_back(i);
    }
    if (free.empty()) return -1;
    // A cell outside 0 to 8, such as -1, isn't among the free ones either, so it gets a random
    // one.
    if (std::ranges::find(free, cell) == free.end()) cell = randomPick(free);
    stampedCells[cell] = true;
    return cell;
}

void StampCard::refresh(const std::string& digits) {
    refreshTimes = std::max(refreshTimes - 1, 0);
    // The digits count the cells from 1 and replace the whole pattern: "159" stamps cells 0, 4 and
    // 8, a diagonal, and clears the other six.
    for (int i = 0; i < Cells; ++i) stampedCells[i] = digits.find(char('1' + i)) != std::string::npos;
}
