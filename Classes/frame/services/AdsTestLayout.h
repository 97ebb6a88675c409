// Takes the place of an ad video: counts some seconds down on a dimmed screen, then gives the ad's reward.
#pragma once

#include <string>

#include "engine/nodes/Label.h"
#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class AdsTestLayout : public Layout {
  public:
    static std::shared_ptr<AdsTestLayout> create() { return make<AdsTestLayout>(); }
    bool init() override;

    static void showOver(Node& parent);                // with a shield below it, which goes when it goes
    static void playAd(const std::string& text = {});  // opens one over the running scene, with its usual text
    static void justShowAdTip(bool justTip);  // the same; from then on windows only say that an ad runs, if so wished
    static void closeAdLoadTip() {}           // such a window goes with its scene
    void TipsLayer(const std::string& text);  // a tip that floats over the countdown

  private:
    void secTimeOut();
    static bool _isJustAdLoadTip;
};
