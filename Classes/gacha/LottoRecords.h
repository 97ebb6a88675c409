// What the player has won, at the wheel or the machine.
#pragma once

#include <cstdint>

#include "frame/windows/Canvas.h"
#include "net/Inbox.h"
#include "net/models/RewardItem.h"

struct LottoRecord {
    RewardItemType prize;
    int poolId = 0;
    std::int64_t time = 0;  // milliseconds
};

// They are asked for when the player wants to read them, at most every ten seconds, and when a draw was paid for whose
// prizes nobody has told.
class LottoRecords {
  public:
    using Show = std::function<void()>;
    void open(Node& window, const Show& show);      // at once, or with the reply
    void renew(Node& window);                       // always with the reply
    ReplyHandler reply(bool withPools, Show show);  // the machine's begin with their pool
    const std::vector<LottoRecord>& list() const { return _list; }

  private:
    std::vector<LottoRecord> _list;
    double _askedAt = 0;
};

void createRecordItemLayout(const Canvas& list, const LottoRecord& record, Color color);
