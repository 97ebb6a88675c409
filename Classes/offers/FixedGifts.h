// Two offers whose contents and prices are part of their pictures. Nothing in the game opens them, and they sell
// nothing.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class giftRewardLayout : public Layout {
  public:
    static std::shared_ptr<giftRewardLayout> create() { return make<giftRewardLayout>(); }
    bool init() override;

  private:
    void createUnlockGiftLayout();
};

class oneGiftLayout : public Layout {
  public:
    static std::shared_ptr<oneGiftLayout> create() { return make<oneGiftLayout>(); }
    bool init() override;

  private:
    void createFirstChargeLayout();
};
