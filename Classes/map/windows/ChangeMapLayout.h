// Asks whether the player wants to travel to the other town map, or says that it is too early for that.
#pragma once

#include "frame/windows/BaseLayout.h"

class Canvas;

class ChangeMapLayout : public BaseLayout {
  public:
    static std::shared_ptr<ChangeMapLayout> create() { return make<ChangeMapLayout>(); }
    bool init() override;

  private:
    void createConfirmWindowLayout(const Canvas& content);
};
