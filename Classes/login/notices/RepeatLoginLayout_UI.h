// Says that the account plays on another device: the player leaves the game, or logs in again.
#pragma once

#include "frame/windows/BaseLayout.h"

class RepeatLoginLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<RepeatLoginLayout_UI> create() { return make<RepeatLoginLayout_UI>(); }
    bool init() override;

  private:
    void createMainLayout();
    void closeBtnTouch();
    void yellowBtnTouch();
};
