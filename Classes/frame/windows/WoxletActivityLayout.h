// Invites players of one app store to its event: a picture with the event's days and a button to its web page.
#pragma once

#include "frame/windows/BaseLayout.h"

class WoxletActivityLayout : public BaseLayout {
  public:
    static std::shared_ptr<WoxletActivityLayout> create() { return make<WoxletActivityLayout>(); }
    static bool canOpen();  // while the event runs, where it is meant for, every other day
    bool init() override;

    void closeLayout(std::function<void()> onClosed = {}) override;  // calls nobody but the popup queue

  private:
    void createContent();
};
