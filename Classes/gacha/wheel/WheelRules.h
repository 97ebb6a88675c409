// The lucky wheel's prizes, the marks that a player collects on it, and the records of past draws.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/Table.h"

inline constexpr int WheelPlaces = 6;

struct LuckyWheelPrizeSlot {
    int id = 0;
    std::string type;  // "C" and "D" show a count of their own
    bool isSR = false;
    int kind = 0;  // 4: the count is minutes
    int count = 0;
    std::string image;
};

struct LuckyWheel_prize {
    int ID = 0;
    std::string reward;  // "D-20"
};
extern const Table<LuckyWheel_prize> readLuckyWheel_prizeInfo;

struct Lucky_recordedPrize {
    std::string type;
    int color = 0;
};
using PrizeMarks = std::vector<Lucky_recordedPrize>;
inline constexpr size_t MarkPlaces = 3;

PrizeMarks handleRecordPrize(const std::string& colors, const std::string& types);      // a letter a place in each
void updateRecordedPrize(PrizeMarks& marks, const LuckyWheel_prize& prize, int color);  // the oldest makes room
bool haveExtraReward(const PrizeMarks& marks);  // three of a colour, or of a type
std::string getPrizeImgNameByType(const std::string& type);
