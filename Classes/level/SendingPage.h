// Covers a level that has ended while the server judges it.
#pragma once

#include "frame/windows/BaseLayout.h"

class SendingPage : public BaseLayout {
  public:
    static std::shared_ptr<SendingPage> create() { return make<SendingPage>(); }
    bool init() override;

    void offerWayOut(Click leave);  // when no answer comes; it goes on waiting
};
