// Tells the player that a shop's levels now have a fourth star to give. A tap anywhere closes it.
#pragma once

#include "frame/windows/BaseLayout.h"

class HardWindowLayout : public BaseLayout {
  public:
    static std::shared_ptr<HardWindowLayout> create() { return make<HardWindowLayout>(); }
    bool init() override;

  private:
    void hardWindow();
};
