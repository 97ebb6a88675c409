// What a player without stamina is offered: stamina for diamonds or for a video, and beside it a gift for money.
// Whoever opens it says what its two buttons do.
#pragma once

#include "frame/windows/BaseLayout.h"
#include "offers/StaminaRules.h"

class Canvas;

class StaminaLackLayout : public BaseLayout {
  public:
    using GiftType = StaminaGift;
    static constexpr const char* Name = "energyLackWindow";

    // Opens in the middle of the parent, whatever the player's stamina is.
    static StaminaLackLayout* checkAndOpenLayout(Node* parent);
    // For the opener's timer: the rest of the video's cool-down, on the window that is open there, if any.
    static void refreshWatchLabelIn(const Node& opener);
    // Shows the video that stamina is given for. `onReward` is dropped when the opener has gone meanwhile.
    static void watchStaminaAd(Node& opener, std::function<void()> onReward);

    bool init() override;
    void createEnergyLackWindow();  // anew, with what the player has now
    void createUpStaminaWindow(GiftType type);
    void popupStaminaUpAnimLayout(GiftType type, std::function<void()> done);

    std::function<void()> energyBuyCallback;
    std::function<void()> adWatchCallback;

  private:
    void createWatchButton(const Canvas& c);
    void createPurchaseButton(const Canvas& c, float x);
    void createCapOffer(const Canvas& c, GiftType type);
    void createTimeOffer(const Canvas& c);
    void createBuyButton(const Canvas& c, Vec2 at, const StaminaGiftTerms& terms);
    void countDiscountDown(Node& offer);
    void buy(const StaminaGiftTerms& terms);

    int discountSecondsLeft = 0;
};
