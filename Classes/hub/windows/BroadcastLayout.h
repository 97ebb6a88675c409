// The marquee of the hub, which tells everybody what somebody won: one line after the other, while there are any.
#pragma once

#include <deque>
#include <string>
#include <vector>

#include "frame/windows/BaseLayout.h"
#include "net/models/RewardItem.h"

class Canvas;

struct BroadcaseInfo {
    std::string name;
    RewardItemType reward;
    std::string poolID;  // of the gacha machine: selects the words
};

class BroadcastLayout : public BaseLayout {
  public:
    // The message's fields. Outside the hub it is dropped; what still waits goes with the hub.
    static void pushMsg(const std::vector<std::string>& fields);

    bool init() override;

  private:
    void tryPickOneShow();
    void createContent(const BroadcaseInfo& info);
    void createLabelLayout(const Canvas& content, const BroadcaseInfo& info);

    std::deque<BroadcaseInfo> _msgs;
};
