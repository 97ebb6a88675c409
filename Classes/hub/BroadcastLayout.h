// The marquee of the hub, which tells everybody what somebody won. Not built yet: the messages are dropped.
#pragma once

#include <string>
#include <vector>

class BroadcastLayout {
  public:
    // The message's fields.
    static void pushMsg(const std::vector<std::string>& /*fields*/) {}
};
