// Takes the place of an ad video: counts some seconds down on a dimmed screen, then gives the ad's reward.
#pragma once

#include "engine/Label.h"
#include "engine/Widget.h"
#include "frame/Prelude.h"

class AdsTestLayout : public Layout {
  public:
    static std::shared_ptr<AdsTestLayout> create() { return make<AdsTestLayout>(); }
    bool init() override;

  private:
    void secTimeOut();
};
