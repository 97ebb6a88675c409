// Exclusive coins for diamonds. The machine takes them, and the wheel does as its paid tickets.
#pragma once

#include "engine/stage/Node.h"
#include "net/Inbox.h"

inline constexpr int ExclusiveCoin = 100009;

bool buyExclusiveCoins(engine::Node& window, int count);  // false: the diamonds are short
ReplyHandler exclusiveCoinsReply(engine::Node& window);   // for who has asked
