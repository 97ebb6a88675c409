// The lucky wheel: for a ticket or a video, a ring runs round six prizes and stops on the one that the server chose.
// Nothing in the game opens it; an opener fills `_prizeData` and `_srPrizeQueue` first.
#pragma once

#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/windows/Canvas.h"
#include "gacha/LottoRecords.h"
#include "gacha/wheel/WheelRules.h"

class Reply;

class LuckyWheel : public BaseLayout {
  public:
    static inline std::vector<LuckyWheelPrizeSlot> _prizeData;  // in the order of the server's prize numbers
    static inline std::vector<RewardItemType> _srPrizeQueue;    // the big prizes

    static std::shared_ptr<LuckyWheel> create() { return make<LuckyWheel>(); }
    bool init() override;
    void update(float) override;

    // What an opener may add.
    void createAdLottoBtn();    // also anew, whenever the ad's state has changed
    void updateRewardLayout();  // the collected marks, with the button for their extra reward
    void updateRecordedPrize(size_t prizeIndex, int color);  // one more mark, for that row of the prize file
    void popupBigPrizeDetailLayout();
    void closeBigPrizeDetailLayout();
    void popupTempAdWindow(std::function<void()> onWatched, std::function<void()> onNotWatched);
    // "G-500" flies from the "item" of the child "popupGetRewardWindow" to the top bar; that child then goes.
    void claimEffect(const std::string& reward);
    void receiveInfo();           // the counts and marks, as when it opens
    void updateCoinCostUI();      // in the "coinNum" and "currencyIcon" of its content
    int getNextCostType() const;  // of today's next draw: 0 coins, 1 diamonds
    std::shared_ptr<LuckyWheel_prize> getPrizeById(int id) const {
        return findBy(_prizeInfos, &LuckyWheel_prize::ID, id);
    }
    static void autoEvent();  // lets the popup queue go on

  protected:
    void onExit() override;

  private:
    enum class Ticket { Free, Paid, Video };
    enum ELackWindowType { LackDiamond, LackFreeTicket };
    static std::string frame(const std::string& name) { return "LuckyWheel_" + name + ".png"; }

    // Drawing
    void onClickLotto(Ticket ticket);
    void sendLottoCmd(Ticket ticket);
    void onReceiveLotto(const Reply& reply);
    void spinWheel(int prize);
    void finishSpin(int prize);
    bool isDrawing() const;  // until the ring has stopped
    void startAd();
    void onReceiveClaimExtraReward(const Reply& reply);
    void disAppearAction();

    // The picture
    void createContent();
    void createTitleLayout(const Canvas& content);
    void createLottoBtnLayout(const Canvas& content, Ticket ticket);
    void createRecordBtnLayout(const Canvas& content);
    static void createAPrizeItem(const Canvas& content, int index);
    static Layout& createPrizeDetailItemLayout(const Canvas& c, std::string name, size_t index, Vec2 at);
    void prizesChangePosition();
    void updateTickets();
    void updateAfterSpin();

    // Over it
    Canvas popUp(const std::string& name, const char* titleKey, float titleX);
    void createLackSomethingWindow(ELackWindowType type);
    void popupBuyTicketWindow();
    void popupRecordWindow();
    void popupConfirmWindow(std::function<void()> onConfirm);

    static constexpr int _coinCost = 0;  // a draw takes tickets alone
    int _playTimes = 0, _todayPlayTimes = 0;
    RefList<LuckyWheel_prize> _prizeInfos;
    PrizeMarks _recordedPrizes;
    Gains _reward;
    int _videoDraws = 0;  // watched, and not drawn for yet
    int _buyTicketNum = 1;
    LottoRecords _lottoRecords;
};
