// How a level ended, and the ways on from there: the next level, the same again, the upgrades, or the town. It lies in
// the level's scene, which starts the level anew when the server grants that.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"
#include "levelui/result/ResultRules.h"

class Reply;
struct stageLvlInfoClass;

class ResultLayout_UI : public BaseLayout {
  public:
    static constexpr const char* Name = "ResultLayout_UI";

    // Null for a lost level until the offer to go on was declined: it asks for that by `g_game_resulrCreate`.
    static std::shared_ptr<ResultLayout_UI> create(bool won) { return make<ResultLayout_UI>(won); }
    bool init(bool won);
    void update(float) override { consumeServerMsg(); }

    void closeLayout(std::function<void()> onClosed = {}) override;  // to the town; calls nobody
    void receiveStaminaLack();
    void TipsLayer(const std::string& text);

  private:
    static constexpr int CountTag = 111;
    static constexpr int PartZ = 9;
    static constexpr Color Cocoa{103, 69, 54};

    // The frame
    void loadFixedResources();
    void getFinishStar();
    void createSettlementLayout();
    void createTitle(const Canvas& c) const;
    void createStars(const Canvas& c) const;
    void popupOverResult();
    void consumeServerMsg();
    void receiveAdCoins(const Reply& reply);

    // The ways on
    bool isWaiting() const;  // it is leaving, or the server owes what the player has asked for
    void watchForDoubleCoins();
    void receiveDoubleReward(const Reply& reply);
    void layoutDisAppear(Node& panel);
    void replay();
    void requestLevel();
    void toNextLv();
    void popupUpgradeLayout();
    void leaveForHub(float wait, float fadeSeconds, std::function<void()> onLeft = {});

    // _success
    void createSuccessLayout(const Canvas& c);
    void createRewardRow(const Canvas& c) const;
    void createComboLine(const Canvas& c) const;
    void createSuccessButtons(const Canvas& c);
    Node& createDoubleButton(const Canvas& c);
    Layout& createResLayout();

    // _reveal
    void SuccessAction(Node& panel);
    void countCoins(const Node& rewards);
    void addExpLabelAction(int from, int to, std::function<void(int)> show);
    void goldFlyToBank();

    // _fail
    void createloseLayout(const Canvas& c);
    void createFailButtons(const Canvas& c);
    void failAction(Node& panel) const;

    // _stamina
    void createStaminaBox(const Canvas& c);
    void showStaminaCount();
    void showStaminaTime(const std::string& text) const;
    void EnergyRunSchedule();
    void EnergyTimeSchedule();
    void EndLessStaminaSchedule();
    void energyBuyTouch();
    void adWatchTouch();
    void receiveStaminaPurchase(const Reply& reply);
    void upMaxStamina(const Reply& reply);

    // _bonuses
    void SpineAction();
    void createPetBuffLayout();
    void createClothBuffLayout();
    void createPetAnimation();
    void flyDiamonds();

    bool isWin = false;
    std::shared_ptr<stageLvlInfoClass> stageInfo;  // null when the server has told of none
    int finishStar = 0;
    int starSlotCount = 3;
    int goalValue = 0;
    std::string rewardStr;

    bool isDisappearing = false;  // on its way to the town
    bool isDoubleRewarded = false;

    int staminaPrice = 150;  // of the purchase that is out
    int staminaMinutesLeft = 0;
    int staminaSecondTick = 0;
    int endlessSecondsLeft = 0;  // of the running minute
};
