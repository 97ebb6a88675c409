// Tells a minor that the hours of play are over. Its one button ends the game.
#pragma once

#include "frame/windows/BaseLayout.h"

class OutTimeWindowLayout : public BaseLayout {
  public:
    static std::shared_ptr<OutTimeWindowLayout> create() { return make<OutTimeWindowLayout>(); }
    bool init() override;

  private:
    void createOutTimeWindow();
};
