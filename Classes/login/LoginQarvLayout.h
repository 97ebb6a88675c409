// The publisher's login in place of the maker's own: one button, which hands over to the publisher's app.
#pragma once

#include "frame/windows/BaseLayout.h"

class LoginQarvLayout : public BaseLayout {
  public:
    static std::shared_ptr<LoginQarvLayout> create() { return make<LoginQarvLayout>(); }
    static void openLoginLayout();  // over the running scene, unless it is there
    bool init() override;

  private:
    static void loadFixedResources();
    void createContent();
};
