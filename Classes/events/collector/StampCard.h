// The food collector's card of nine cells, and the chances that the player holds for it.
#pragma once

#include <array>
#include <string>
#include <vector>

struct StampCard {
    static constexpr int Cells = 9, MaxStamps = 6, Slots = 4;
    enum LineReward { NotEarned, Claimable, Claimed };
    using Line = std::array<int, 3>;

    std::vector<int> taskProgress;
    std::array<bool, Cells> stampedCells{};
    std::array<int, Slots> lineRewardStates{};  // by the number of complete lines
    int stampTimes = 0;
    int stampsDone = 0;
    int refreshTimes = 0;

    // "3-0-5-1-0-2;0-1-0-1-1-1-0-1-1;0100;0;6;1"; what is missing counts as 0.
    static StampCard read(const std::string& text);
    std::string text() const;

    // The server and the window put the reward for no line last.
    static int slotAt(int position) { return (position + 1) % Slots; }
    static int positionOf(int slot) { return (slot + Slots - 1) % Slots; }

    bool isFull() const { return stampsDone >= MaxStamps; }
    bool mayEarnStamp() const { return stampTimes + stampsDone < MaxStamps; }  // else a task earns a refresh
    std::vector<Line> completeLines() const;
    int stamp(int cell);  // any free one for a cell that is taken or none; gives it, or -1 when none is free
    void refresh(const std::string& digits);
};
