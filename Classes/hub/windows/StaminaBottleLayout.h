// The stamina that the server keeps in store for the player, who moves it into the bar one press at a time.
#pragma once

#include "frame/windows/BaseLayout.h"

class Reply;

class StaminaBottleLayout : public BaseLayout {
  public:
    static constexpr const char* Name = "StaminaBottleLayout";

    static std::shared_ptr<StaminaBottleLayout> create() { return make<StaminaBottleLayout>(); }
    bool init() override;
    void update(float seconds) override;

    static void onChangeStamina(const Reply& reply);  // 10271, also when the window has gone meanwhile

  private:
    void createContent();
    void showAmounts();
};
