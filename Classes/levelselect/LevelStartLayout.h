// A window from which a level is started for stamina: the level chooser, today's challenge, and a level's result, which
// leads to the same level again. It asks the server, shows the ad that may come before the level, makes the offers when
// there is no stamina, and enters. From the server's word to the level's beginning it takes no touch.
#pragma once

#include "engine/stage/Director.h"
#include "frame/windows/BaseLayout.h"
#include "net/Inbox.h"

class LevelStartLayout : public BaseLayout {
  public:
    void TipsLayer(const std::string& text);
    void requestStart();             // asks the server for the chosen level, one start at a time
    virtual bool isWaiting() const;  // for the level that was asked for; nothing else may be begun

  protected:
    enum class Place { Chooser, Challenge, Result };
    explicit LevelStartLayout(Place place) : _terms(termsOf(place)) {}

    bool init() override;
    void onExit() override;
    virtual void sendStartRequest() = 0;
    virtual void prepareLevel() = 0;  // fills the globals that the level is built from
    virtual void levelEntered() {}
    virtual void deductStamina(std::function<void()> done) { done(); }
    virtual void diamondLackWindow() = 0;

    static bool lacksStamina();
    void leave(std::function<void()> go);  // when the server has answered, and then only if no level begins
    ReplyHandler startReply();
    ReplyHandler staminaReply();
    virtual void createEnergyLackWindow();
    bool upMaxStamina(const Reply& reply);  // whether it was raised

  private:
    struct Terms;
    static const Terms& termsOf(Place place);

    void energyBuyTouch();
    void adWatchTouch();
    void startAnswered(const Reply& reply);
    void startPaid(const Reply& start);
    void grant();
    static void freeGuide();  // which waits for the level
    void staminaPurchaseAnswered(const Reply& reply);
    void staminaBought();
    void startAfterAd();
    void start();
    Scene* enterGameCallBack();
    void enterPaidLevel();

    const Terms& _terms;
    enum class Phase { Open, Granted, Entered } _phase = Phase::Open;
};
