/*
 * Builds the window for a player out of stamina and runs the video that gives some.
 * checkAndOpenLayout creates the window, fills it and hands it back, so that the opener can set
 * the two button callbacks. The video button appears only while ads are on and one can play; its
 * label shows the cool-down in g_ads_staminaRemainTime, which refreshWatchLabelIn writes anew. The
 * purchase button takes its price and daily count from the player's globals.
 */
#include "offers/StaminaLackLayout.h"

#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/shieldLayer.h"
#include "net/EventTracking.h"
#include "offers/DiamondLack.h"

namespace {

// Serves both as the rest passed to the ad manager and as the countdown on the button; the two
// must agree, or the label would show a wrong time.
constexpr int AdRestSeconds = 300;
constexpr float ButtonRest = 3;
constexpr Color Brown{114, 70, 59};
constexpr Color DarkRed{162, 45, 45};

std::string watchText() {
    return g_ads_staminaRemainTime != 0 ? translateIntSecsToStr2(g_ads_staminaRemainTime)
                                        : getLanTextByCode("gui_No_Energy_Btn_Watch_AD");
}

}  // namespace

// Null when the window can't be made or there is no parent. Otherwise the parent holds the window,
// and the pointer is good only while the window lives.
StaminaLackLayout* StaminaLackLayout::checkAndOpenLayout(Node* parent) {
    const std::shared_ptr<StaminaLackLayout> window = make<StaminaLackLayout>();
    if (!window || !parent) return nullptr;
    window->createEnergyLackWindow();
    window->setPosition(parent->contentSize().center());
    return parent->addChild(window, 9, Name);
}

void StaminaLackLayout::refreshWatchLabelIn(const Node& opener) {
    if (g_ads_disAppear) return;
    // The name appears twice because the window and the panel inside it are both called `Name`.
    // The label is missing when no window is open or no video was offered, and then nothing
    // happens.
    if (auto* const label = opener.find<Label>("energyLackWindow/energyLackWindow/watchBtnLabel"))
        label->setText(watchText());
}

void StaminaLackLayout::watchStaminaAd(Node& opener, std::function<void()> onReward) {
    // The guard drops the whole block if the opener has gone: the cool-down and the two events in
    // it are skipped along with onReward.
    AdManager::getInstance()->play(AdManager::Stamina, AdRestSeconds,
                                   whileOnStage(opener, [onReward = std::move(onReward)] {
                                       g_ads_staminaType = 1;
                                       EventTracking("ad_watch_end", {"1"});
                                       EventTracking("hp_get", {"1", "1"});
                                       g_ads_staminaRemainTime = AdRestSeconds;
                                       onReward();
                                   }));
    EventTracking("ad_watch", {"1"});
}

bool StaminaLackLayout::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "StaminaLackLayout";
    loadAssets();
    return true;
}

void StaminaLackLayout::createEnergyLackWindow() {
    // Clears the panel of an earlier call, so that rebuilding doesn't leave two under one name.
    removeChild(Name);
    Layout& panel = Canvas(*this).box(Name, {.at = {1.145f, 0.48f}, .height = 0.608f, .width = 0.914f, .z = 9});
    createShieldLayer(&panel, 0, "shieldLayer", panel.contentSize().center());
    createUpStaminaWindow(dueStaminaGift());

    const Canvas c = Canvas(panel).with({Fonts::Title});
    c.picture("windowBase", "ChoosePartLayout_windowBase223.png", {.at = c.middle(), .height = 0.608f});
    c.button("closeBtn", "ChoosePartLayout_backBtn22.png",
             {.at = {0.875f, 0.57f}, .height = 0.1f, .zoom = true, .sound = Sounds::HideWindow},
             [this] { removeFromParent(); });
    c.text("titleLabel", getLanTextByCode("gui_No_Energy_Title_No_Energy"),
           {.at = {0.457f, 0.548f}, .height = 0.068f, .outline = {2, DarkRed}});
    const std::string question = getLanTextByCode("gui_No_Energy_Label_Buy_Confirm");
    // In UTF-8 the last byte of a character outside ASCII is 0x80 or more, so one byte decides: a
    // text ending in "y" gets the narrow mark, one ending in a Chinese character the wide one. The
    // empty text is caught first, as back() needs a character.
    const bool isLatin = !question.empty() && uint8_t(question.back()) < 0x80;  // the wide mark would stand apart
    c.text("wordLabel", question + (isLatin ? "?" : "？"), {.at = {0.457f, 0.44f}, .height = 0.048f, .color = Brown});
    c.picture("carrotBase", "stamina.png", {.at = {0.457f, 0.335f}, .height = 0.16f});
    c.picture("carrotNumBase", "ChoosePartLayout_carrotNumBase222.png", {.at = {0.457f, 0.245f}, .height = 0.044f});
    c.text("carrotNumLabel", "0/" + std::to_string(g_maxStamina), {.at = {0.457f, 0.245f}, .height = 0.038f});

    const bool offersAd = !g_ads_disAppear && AdManager::getInstance()->canPlay(AdManager::Stamina);
    const Canvas plain = c.with({Fonts::Plain});
    if (offersAd) createWatchButton(plain);
    // Without a video button beside it, the purchase button moves from 0.666 to 0.445, near the
    // panel's middle.
    createPurchaseButton(plain, offersAd ? 0.666f : 0.445f);

    // The player's means, in the screen's upper left corner.
    createDiamondBalance(plain, {-0.48f, 0.745f}, "diamondBase", "diamond.png");
    plain.picture("enerygySpr", "stamina.png", {.at = {-0.25f, 0.745f}, .height = 0.075f});
    plain.text("energyLabel", "0", {.at = {-0.222f, 0.725f}, .height = 0.045f, .z = 9, .outline = {2, DarkRed}});
}

void StaminaLackLayout::createWatchButton(const Canvas& c) {
    c.button("watchBtn", "ChoosePartLayout_adWatchBtn.png",
             {.at = {0.255f, 0.105f}, .height = 0.1f, .zoom = true, .rest = ButtonRest}, [this] {
                 // Read at the tap, so the opener can set the callback after the window is built;
                 // an unset one is skipped.
                 if (adWatchCallback) adWatchCallback();
             });
    c.picture("tvBtn", "ChoosePartLayout_adWatchLogo.png", {.at = {0.145f, 0.11f}, .height = 0.058f});
    c.text("watchBtnLabel", watchText(),
           {.at = {0.29f, 0.11f}, .height = 0.042f, .outline = {2, {31, 89, 146}}, .shrink = 0.21f});
}

void StaminaLackLayout::createPurchaseButton(const Canvas& c, float x) {
    constexpr Color TooDear{217, 0, 0};
    const int purchases = g_player_todayPurchaseStaminaTime, staminaPrice = staminaPriceToday();
    const std::string count = std::to_string(purchases) + "/" + std::to_string(g_maxPurchaseStaminaTime);
    c.text("purchaseLabel", getLanTextByCode("gui_No_Energy_Btn_Watch_Limit") + count,
           {.at = {x, 0.18f}, .height = 0.034f, .font = {Fonts::Title}, .color = Brown});

    const char* const face = "ChoosePartLayout_energyPurchaseBtn22.png";
    const Canvas::Spec place{.at = {x, 0.105f}, .height = 0.1f, .zoom = true, .rest = ButtonRest, .costly = true};
    // At the daily limit a grey picture replaces the button, so no tap can start a purchase. Too
    // few diamonds only turn the price red: the button stays, and energyBuyCallback has to deal
    // with that case.
    if (purchases >= g_maxPurchaseStaminaTime) {
        c.picture("diamondBaseBtn", face, place).setGrey(1);
    } else {
        c.button("diamondBaseBtn", face, place, [this] {
            if (energyBuyCallback) energyBuyCallback();
        });
    }
    const bool canPay = g_player_diamond >= staminaPrice;
    c.picture("diamondBtn", "diamond.png", {.at = {x - 0.052f, 0.11f}, .height = 0.058f});
    c.text("diamondBtnLabel", std::to_string(staminaPrice),
           {.at = {x + 0.035f, 0.11f},
            .height = 0.056f,
            .color = canPay ? White : TooDear,
            .outline = {2, canPay ? Color{171, 114, 0} : White}});
}
