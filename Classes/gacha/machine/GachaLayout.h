// The capsule machine. It shows one of two pools: the permanent one takes common coins, the one with the featured
// outfit exclusive coins. The server draws and counts; the window shows what it is told.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "gacha/LottoRecords.h"
#include "net/models/GachaModel.h"

class GachaLayout : public BaseLayout {
  public:
    static std::shared_ptr<GachaLayout> create() { return make<GachaLayout>(); }
    bool init() override;
    void update(float) override;
    bool checkBeforePlay(int times);  // else the player is offered coins; nothing in the game asks

  protected:
    void onExit() override;

  private:
    enum class Shortage { CommonCoins = 1, ExclusiveCoins = 2, CoveredByExclusive = 3 };
    std::string poolNumber() const { return std::to_string(int(_curPoolID)); }
    std::string poolName() const { return "Pool" + poolNumber() + "Layout"; }
    bool isExclusive() const { return _curPoolID == GachaPoolType::Exclusive; }

    void loadFixedResources();
    void createContent();
    void createResLayout(const Canvas& content);
    void updateResLayout();
    void updateRemains();
    void onClickPlayBtn(int times);
    void draw(int times);
    void onReceiveDraw(const Reply& reply);
    void showWhatWasDrawn(const Reply& reply);  // where its answer is lost
    void openGachaShop();
    void close();

    // The pools' screens
    void createPool1Layout();
    void createPool2Layout();
    Layout& beginPool(GachaPoolType pool);
    void addTitle(const Canvas& c, Vec2 at, float height);
    void addMachine(const Canvas& c);
    static void createPrizeViewLayout(const Canvas& c, size_t index);
    static Layout& createPlayBtn(const Canvas& c, int times);
    void onClickChangePoolBtn();

    // A draw's result
    bool popupGetRewardWindow(const std::string& payload);  // false when it is unreadable
    Layout& createGetPrizeLayout(const std::vector<RewardItemType>& prizes, bool staminaOverflow);
    static void createPrizeItemLayout(Layout& result, const RewardItemType& prize, Vec2 at);

    // Pages to read
    void createPrizePreviewLayout();
    void createRewardTitleLayout(const Canvas& list, const std::string& rarity) const;
    void createItemsLayout(const Canvas& list, const std::vector<RewardItemType>& prizes) const;
    static void createPreviewPrizeItemLayout(const Canvas& row, const RewardItemType& prize);
    void createRecordLayout();
    void createDescWindowLayout();
    void createClothDetailLayout();
    static void greetAsOutfit(Node& whileShown, int outfit);

    // More coins
    void createBuyGachaCoinsLayout();
    void createLackGachaCoinLayout(Shortage kind, int count, std::function<void()> callback = {});
    void createLackDiamondLayout();
    void createDiamondResLayout(const Canvas& popup);
    void buyCoins(int count);

    GachaModel* const _gachaModel = GachaModel::getInstance();
    GachaPoolType _curPoolID = GachaPoolType::Exclusive;
    int _buyCount = 0;
    LottoRecords _lottoRecords;
};
