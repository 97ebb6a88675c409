// What the player has won, at the wheel or the machine.
#pragma once

#include <cstdint>

#include "frame/windows/Canvas.h"
#include "net/models/RewardItem.h"

struct LottoRecord {
    RewardItemType prize;
    int poolId = 0;
    std::int64_t time = 0;  // milliseconds
};

inline constexpr double RecordsRest = 10;  // seconds in which the server isn't asked for them again

// Without the unreadable ones. The machine's records begin with their pool.
std::vector<LottoRecord> parseLottoRecords(const std::string& text, bool withPools);
void createRecordItemLayout(const Canvas& list, const LottoRecord& record, Color color);
