// The windows that offer one gift pack for money: on arrival, after an ad, and behind the hub's gift button.
#pragma once

#include <string>

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "net/models/GoodsModel.h"

class GiftOfferLayout : public BaseLayout {
  protected:
    using Gift = GoodsModel::ServerGoodsType;

    // `look` begins the names of its atlases and frames. Null when the server doesn't sell the gift: the window then
    // stays empty and goes at once.
    const Gift* prepare(const std::string& look, const std::string& goodsId);
    std::string frame(const std::string& name) const { return _atlasGroup + "_" + name + ".png"; }
    Canvas createRoot(int shade);
    void createPrice(const Canvas& c, const Gift& gift, Vec2 at, float tilt, int outline);

    void createRowOffer(const Gift& gift, const std::string& icon);  // its contents in one row

    std::string _goodsId;
};

class DailyGiftLayout : public GiftOfferLayout {
  public:
    static std::shared_ptr<DailyGiftLayout> create() { return make<DailyGiftLayout>(); }
    static bool canPopupToday();
    static bool isSatisfyTimeLimit();
    bool init() override;

  protected:
    void onExit() override;

  private:
    static inline double _lastTimeShowAds = 0;
};

class RecommendGiftLayout : public GiftOfferLayout {
  public:
    static std::shared_ptr<RecommendGiftLayout> create(const std::string& goodsId) {
        return make<RecommendGiftLayout>(goodsId);
    }
    bool init(const std::string& goodsId);
};

class AdFreeGiftLayout : public GiftOfferLayout {
  public:
    static std::shared_ptr<AdFreeGiftLayout> create() { return make<AdFreeGiftLayout>(); }
    static void offer(std::function<void()> goOn);  // called when the window has left, unless its scene goes too
    bool init() override;

  private:
    void createContentLayout(const Canvas& c, std::vector<RewardItemType> rewards);
};
