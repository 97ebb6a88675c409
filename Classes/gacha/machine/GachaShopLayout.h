// The counter where the stamps that draws bring are exchanged for buildings, outfits, pets and the like.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "net/models/GachaModel.h"

class GachaShopLayout : public BaseLayout {
  public:
    static std::shared_ptr<GachaShopLayout> create() { return make<GachaShopLayout>(); }  // null without any goods
    bool init() override;
    void update(float) override;

  private:
    struct TabInfo {
        int id;
        std::string title;
        EGameRes kind;
    };

    void loadFixedResources();
    void createContent();
    static void createResLayout(const Canvas& content);
    void createTabSvLayout(const Canvas& content);
    void createTabbarLayout(const Canvas& column, const TabInfo& tab);
    void createGoodsItemLayout(const Canvas& grid, const GachaGoodsInfo& goods, size_t place);
    void createGoodsItemBigLayout(const Canvas& list, const GachaGoodsInfo& goods);
    void onClickTab(const TabInfo& tab);
    void onConfirmExchangeGoods(const GachaGoodsInfo& goods);
    void createConfirmBuyLayout(const GachaGoodsInfo& goods);
    void onExchanged(const Reply& reply);
    ScrollView& shelves() const;  // of the current tab
    void rebuild();

    std::vector<TabInfo> _tabs;
    const TabInfo* _currentTab = nullptr;
};
