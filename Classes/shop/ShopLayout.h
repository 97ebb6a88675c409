// The shop: tabs of goods for coins, diamonds, money or an ad. It opens over whatever the player is doing, one at a
// time.
//
//     ShopLayout::openBuyDiamondLayout();
//
// Its sources: the frame and the openers here; `_pages` what each tab lists; `_purchase` requests and replies;
// cards/ and confirm/ what the player taps on the way.
#pragma once

#include <array>
#include <climits>

#include "frame/windows/BaseLayout.h"
#include "shop/cards/CardPieces.h"
#include "shop/goods/ShopCatalogue.h"

class Reply;

// A tab of the bar.
struct ShopLayout_GoodsCateInfo {
    int cate = 0;  // the tab's number, see shop::Tab
    std::string text;
    Color color;
};

namespace shop::Tab {
enum : int {
    Recommended = 1,
    Gifts = 2,
    Skins = 3,
    Decorations = 4,
    Props = 5,
    Shops = 6,
    Pets = 7,
    Customers = 8,
    ProfileThemes = 10,
};
}

class ShopLayout : public BaseLayout, public ShopCatalogue {
  public:
    static constexpr const char* NodeName = "ShopLayout_Pos";
    static std::shared_ptr<ShopLayout> create() { return make<ShopLayout>(); }
    bool init() override;

    // These do nothing while a shop is open; `openLayout` then gives null.
    static ShopLayout* openLayout();
    static void openBuyDiamondLayout();
    static void openBuyPropLayout();
    static void openBuyTicketLayout();
    static void openAndBuy(int goodsId);  // with the confirmation for those goods
    // At the small pack for who lacks a few diamonds; the shop closes with it. The callback is never called.
    static void openBuyBargainDiamondLayout(std::function<void()> callback = {});
    static void openFirstRechargeGiftLayout() {}  // the shop has no such window
    using BaseLayout::openLayout;

    void closeLayout(std::function<void()> onClosed = {}) override;
    void update(float) override { consumeServerMsg(); }

    static constexpr int IdAtIndex = INT_MAX;  // in place of an id: that of the button
    void onClickMainClassBtn(int tab, bool force);
    void onClickSubClassBtn(int index, int id, bool force);

  protected:
    void onEnter() override;
    void onExit() override;

  private:
    using Card = shop::Card;
    using CardMaker = Card (ShopLayout::*)(const Goods&);
    using TallCardMaker = Card (ShopLayout::*)(int index, const Goods&);
    struct ListShape;
    struct Grid;

    // The frame
    void loadFixedResources();
    void createContent();
    void createResLayout();
    void updateResBar();
    Card createMainClassLayout();
    Card createClassBtnLayout(const ShopLayout_GoodsCateInfo& tab);
    void autoChooseConfirmBuyWindow(const Goods& goods);
    void openBuyOneDiamondGiftWindow(std::function<void()> callback);

    // Pages
    void createPage(int tab);
    void createRecommendLayout(Layout& page);
    void createGiftLayout(Layout& page);
    void createSkinLayout(Layout& page);
    void createDecorationLayout(Layout& page);
    void createPropLayout(Layout& page);
    void createShopLayout(Layout& page);
    void createPetLayout(Layout& page);
    void createCustomerLayout(Layout& page);
    void createProfileThemeLayout(Layout& page);
    void onGiftSubClass(int index, int id);
    void onSkinSubClass(int id, const Goods& pack, bool listsPacks);
    void onDecorationSubClass(int index, int id);
    void onShopSubClass(int index);
    void onPetSubClass(int id, const Goods& pack);
    void onProfileThemeSubClass(int id, const Goods& pack, const GoodsList& themes);
    void createSubClassLayout(Layout& page, std::vector<int> ids, std::function<void(int index, int id)> handler);
    Card createSubClassBtn(int index, int id);
    ScrollView& emptyList(const ListShape& shape);
    void showPanel(const ListShape& shape, const char* name, Card panel);
    void showGrid(const Grid& grid, const char* name, const GoodsList& list, CardMaker card);
    void showTallCards(const GoodsList& list, TallCardMaker card);
    void updateViewWithDelay(bool resetSubClass, float seconds);
    void showRenewedGoods();  // where the player has scrolled to

    // Cards
    Card createBigCardLayout(const Goods& goods);
    Card createMidCardLayout(const Goods& goods);
    Card createSmallCardLayout(const Goods& goods);
    Card createWeekCardMidLayout(const Goods& goods);
    Card createWeekCardBigLayout(const Goods& goods);
    Card createGiftGoodsLayout(const Goods& goods);
    Card createDecorationGoodsLayout(const Goods& goods);
    Card createDecorationGoodsMidLayout(const Goods& goods);
    Card createPropGoodsLayout(const Goods& goods);
    Card createShopGoodsLayout(const Goods& goods);
    Card createProfileThemeGoodsLayout(const Goods& goods);
    void opensGiftWindow(Layout& card, const Goods& goods);
    void opensCommonWindow(Layout& card, const Goods& goods);

    // Tall cards in a row, one of which is open
    Card createSkinGoodsLayout(int index, const Goods& goods);
    Card createPetGoodsLayout(int index, const Goods& goods);
    Card createCustomerGoodsLayout(int index, const Goods& goods);
    Card createTallCard(int index, const Goods& goods, Card detail);
    Card createSkinDetailLayout(const Goods& goods);
    Card createPetDetailLayout(const Goods& goods);
    Card createCustomerDetailLayout(const Goods& goods);
    void onClickSkinLayout(int index, const Goods& goods, Layout* card);

    // Panels that fill a page
    Card createGiftRecommondLayout();
    Card createDecorationRecommendLayout();
    Card createRecommondShopLayout(const Goods& goods);
    Card createRecommondComboPackLayout(const Goods& goods);
    void celebrateComboPack(const Goods& goods);

    // Confirmations. `card`, which may be null, shows afterwards that its goods are owned.
    Layout& openConfirmation(const Goods& goods, Layout* card);
    void popupCommonBuyLayout(const Goods& goods, Layout* card);
    void popupBuyCustomerLayout(const Goods& goods, Layout* card);
    void popupBuyGiftLayout(const Goods& goods, Layout* card, std::function<void()> onClose = {});
    void popupBuySkinLayout(const Goods& goods, Layout* card);
    void popupLackGoldWindow(int have, std::int64_t need);
    void addCountChanger(Layout& window, const Goods& goods);
    void showUniquePetAnimation(const std::string& petId);
    void playPetClickSoundEffect(const Goods& goods);

    // Buying
    void buyGoods(const Goods& goods, int count);
    bool checkCanBuy(const Goods& goods, int count);
    void buyByVirtualCurrency(const Goods& goods, int count);
    void buyGold(int diamonds);
    void playRandomItemAd();
    void playLottoTicketAd();
    void consumeServerMsg();
    void takePrice(const Goods& goods, int count);
    void onReceiveMsg9801(const Goods& goods);
    void onGoldBought(const Reply& reply);
    void afterSuccessBuyGoods(const Goods& goods);
    void receiveGoods(const Goods& goods);
    void updateBuyingGoodsLayout(const Goods& goods);

    Layout* _contentLayout = nullptr;
    std::vector<ShopLayout_GoodsCateInfo> _mainClasses;
    int _curMainClass = 0;
    std::vector<int> _curSubClasses;
    int _curSubClassIndex = -1;
    std::function<void(int index, int id)> _subClassHandler;
    int _selectedCardIndex = -1;  // of the tall cards
    int _cardCount = 0;
    int _petSoundId = 0;
    std::array<int, 3> _shownBalances{-1, -1, -1};

    // Of the confirmation that is open.
    static constexpr int _minBuyCount = 1, _maxBuyCount = 99;
    int _buyCount = -1;
    std::function<void(int count)> _confirmBuyAction;

    bool _closing = false;
    std::function<void()> _onCloseCallback;
    std::function<void()> _afterBuyCallback;  // once
};

namespace shop {

int cateOfTab(int tab);  // the goods that it lists
int tabOfCate(int cate);

}  // namespace shop
