// What the player has the server do in the town.
#pragma once

#include "net/OpenRequests.h"

namespace MapWork {

inline constexpr int Save = 201;
// Cleaning and renovating: one request, whose reply names the operation again.
inline constexpr int Request = 910;
enum Operation { CleanAll = 0, Renovate = 2, CleanOne = 3 };
inline constexpr float Patience = 10;  // seconds for which the player waits, whatever becomes of it

inline bool isOut() { return isAnswerOwed(nullptr, Save) || isAnswerOwed(nullptr, Request); }

// The server's word on the town and the stock.
inline constexpr int TownState = 108, StockState = 411;
inline void askForTown() { renewStates({TownState, StockState}); }

}  // namespace MapWork
