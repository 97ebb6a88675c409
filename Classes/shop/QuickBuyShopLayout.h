// Offers one drink shop on its own: by itself when the player arrives in town, or from the task window.
#pragma once

#include "data/goods/GoodsDataMgr.h"
#include "frame/windows/BaseLayout.h"

class QuickBuyShopLayout : public BaseLayout {
  public:
    static bool canPopupToday();       // once a run, when the main line's shops are open, unless the player said no
    static void checkAndOpenLayout();  // the popup queue's task "QuickBuyShop"
    static void openSpecificShop(int goodsId);

    bool init() override;
    void update(float) override;
    void closeLayout(std::function<void()> onClosed = {}) override;  // calls nobody but the popup queue

  private:
    enum class OpenMode { Automatic, Manual };
    using Goods = std::shared_ptr<GoodsData>;

    static void open(const Goods& goods, OpenMode mode);
    void loadFixedResources();
    void createContent(const Goods& goods);
    void setCanPopUpToday(bool can);
    void buy(const Goods& goods);
    void afftersuccessBuy();

    static inline bool _isPopuped = false;
    OpenMode _openMode = OpenMode::Automatic;
    bool _canPopup = true;
    bool _closing = false;
};
