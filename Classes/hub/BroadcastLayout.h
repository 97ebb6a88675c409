// The marquee of the hub: tells everybody what somebody won.
#pragma once

#include <string>
#include <vector>

class BroadcastLayout {
  public:
    // The message's fields. Nothing happens outside the hub.
    static void pushMsg(const std::vector<std::string>& /*fields*/) {}
};
