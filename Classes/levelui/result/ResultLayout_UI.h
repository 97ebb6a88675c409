// How a level ended, and the ways on from there: the next level, the same again, the upgrades, or the town. It lies in
// the level's scene.
#pragma once

#include <optional>

#include "frame/globals/Player.h"
#include "frame/windows/Canvas.h"
#include "levelselect/LevelStartLayout.h"
#include "levelui/result/ResultRules.h"

class Reply;
struct stageLvlInfoClass;

class ResultLayout_UI : public LevelStartLayout {
  public:
    static constexpr const char* Name = "ResultLayout_UI";

    // Null for a lost level until the offer to go on was declined: it asks for that by `g_game_resulrCreate`.
    static std::shared_ptr<ResultLayout_UI> create(bool won) { return make<ResultLayout_UI>(won); }
    ResultLayout_UI() : LevelStartLayout(Place::Result) {}
    bool init(bool won);
    void update(float) override { consumeServerMsg(); }

    void closeLayout(std::function<void()> onClosed = {}) override;  // to the town; calls nobody
    void createEnergyLackWindow() override;

    // The balances in the upper left corner: one, or those that the rewards fly to, as they were before this level.
    enum Res { Coins = 1, Diamonds = 2, Tools = 3 };
    static constexpr int CoinsAndTools = 2;
    Layout& createResLayout(int type, int form);
    Layout& createResLayout(int type);  // coins or diamonds, in a smaller box
    void goldFlyAction(Vec2 target);    // spinning coins

  private:
    static constexpr int CountTag = 111;
    static constexpr int PartZ = 9;
    static constexpr Color Cocoa{103, 69, 54};

    // The frame
    void loadFixedResources();
    void getFinishStar();
    void bookRewards();
    void createSettlementLayout();
    void createTitle(const Canvas& c) const;
    void createStars(const Canvas& c) const;
    void popupOverResult();
    void consumeServerMsg();
    void receiveAdCoins(const Reply& reply);

    // The ways on
    bool isWaiting() const override;  // also when it is leaving, or has asked for something else
    void watchForDoubleCoins();
    void receiveDoubleReward(const Reply& reply);
    static int coins();  // where this level's went
    void takeRenewedCoins();
    void layoutDisAppear(Node& panel);
    void replay();
    void sendStartRequest() override;
    void prepareLevel() override;
    void toNextLv();
    void popupUpgradeLayout();
    void leaveForHub(float wait, float fadeSeconds, std::function<void()> onLeft = {});

    // _success
    void createSuccessLayout(const Canvas& c);
    void createRewardRow(const Canvas& c) const;
    void createComboLine(const Canvas& c) const;
    void createSuccessButtons(const Canvas& c);
    Node& createDoubleButton(const Canvas& c);
    Layout& createResBox(float width);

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
    void diamondLackWindow() override;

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
    std::optional<int> coinsInDoubt;  // as they were when nobody said whether they were doubled

    int staminaMinutesLeft = (g_player_nextStaminaRestoreSec + 59) / 60;
    int staminaSecondTick = 0;
    int endlessSecondsLeft = 0;  // of the running minute
};
