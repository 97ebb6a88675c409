/*
 * Changes the amount by one for a click and, while a button is held, once in ten frames by a step
 * that grows; a hold ends itself at either limit.
 */
#include "levelselect/ExchangeAmount.h"

#include <algorithm>

namespace {

// By how much the amount changes in this frame.
int stepOf(ExchangeAmount::Hold& hold) {
    if (!hold.isHeld || ++hold.frames % ExchangeAmount::FramesPerStep != 0) return 0;
    // The first row that the frame count still fits gives the step: frames 10 to 50 give 1, frame
    // 60 gives 10, and from 610 on it is 1000.
    constexpr struct { int untilFrame, step; } Paces[]{{50, 1}, {100, 10}, {200, 50}, {350, 100}, {600, 300}};
    for (const auto& pace : Paces) {
        if (hold.frames <= pace.untilFrame) return pace.step;
    }
    return 1000;
}

}  // namespace

void ExchangeAmount::plus(int owned) {
    if (exchangeNum < owned && ++exchangeNum == owned) isAddLocked = true;
}

void ExchangeAmount::minus(int owned) {
    if (exchangeNum == 0) return all(owned);
    --exchangeNum;
    isAddLocked = false;
}

void ExchangeAmount::all(int owned) {
    exchangeNum = std::max(owned, 0);
    isAddLocked = true;
}

void ExchangeAmount::stepHolds(int owned) {
    if (const int step = stepOf(add); step > 0 && step > owned - exchangeNum) {
        all(owned);
        add.isHeld = false;
    } else {
        exchangeNum += step;
    }
    if (const int step = stepOf(reduce); step > 0) {
        exchangeNum = std::max(exchangeNum - step, 0);
        if (exchangeNum < owned) isAddLocked = false;
        if (exchangeNum == 0) reduce.isHeld = false;
    }
}
