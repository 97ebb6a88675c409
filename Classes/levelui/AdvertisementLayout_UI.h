// A level is lost, but need not be: the player may go on for diamonds or, with luck and once, for watching an ad.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "level/rules/Goals.h"
#include "levelui/PurchaseDialogs.h"

class AdvertisementLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<AdvertisementLayout_UI> create(gameScene& level, Loss loss) {
        return make<AdvertisementLayout_UI>(level, loss);
    }
    static constexpr int Price = 50;
    bool init(gameScene& level, Loss loss);
    void update(float seconds) override;

  private:
    void createFailLayout(bool withAd);
    void failLayoutRightBtn();  // diamonds
    void failLayoutLeftBtn();   // the ad
    void adWatched();
    void layoutDisAppear();
    void LimitConditionAddAction();

    gameScene* _level = nullptr;
    std::optional<PurchaseDialogs> _dialogs;
    Loss _loss = Loss::TimeOut;
};
