// The small windows over the chooser: too few stars, coins or diamonds, the coin exchange and the mystery gift.
#include "frame/basics/Chance.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Sums.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/StrokedText.h"
#include "frame/windows/shieldLayer.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/Look.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "offers/DiamondLack.h"

namespace {

constexpr float Middle = 0.284f;  // of a small window
constexpr const char* Diamond = "Temp_ChoosePartLayout_diamond.png";
// Reckoned from the small window's lower left corner. A window 0.568 wide, centred at 0.889,
// starts at 0.605, so this lands at 0.185 across; its bottom is at 0.28, so the height is 0.945.
constexpr Vec2 BalanceAt{-0.42f, 0.665f};  // the screen's upper left corner
constexpr const char* Exchange = "exchangeWindow";
constexpr const char* Gift = "specialGfitLayout";

// An empty window in the chooser's middle, in place of the last of its name.
Layout& openSmall(Node& chooser, const char* name, Size size) {
    // Clearing the old one first means that opening a window twice doesn't stack two of them, and
    // that later lookups by name find the new one.
    chooser.removeChild(name);
    Layout& window =
        Canvas(chooser).box(name, {.at = {0.889f, 0.5f}, .height = size.height, .width = size.width, .z = 9});
    createShieldLayer(&window, 0, "shieldLayer", window.contentSize().center());
    return window;
}

// "120/250" on a strip, with an icon before it.
void createHaveAndNeed(const Canvas& c, const std::string& stem, const std::string& icon, Vec2 at, int have, int need,
                       Color color) {
    c.picture(stem + "Base", "ChoosePartLayout_goldBase223.png", {.at = at, .height = 0.06f});
    c.item(stem + "Logo", icon, {.at = at - Vec2{0.125f, 0}, .height = 0.068f});
    // Both numbers are anchored at the same point, one ending there and the other starting there,
    // so they meet at the slash however many digits each has. Their names don't carry the stem, so
    // a window has room for one such strip.
    c.text("numLabel1", std::to_string(have),
           {.at = at + Vec2{0.008f, 0}, .height = 0.042f, .anchor = look::Right, .color = color, .shrink = 0.095f});
    c.text("numLabel2", "/" + std::to_string(need),
           {.at = at + Vec2{0.008f, 0}, .height = 0.042f, .anchor = look::Left, .color = color, .shrink = 0.11f});
}

// The label is tied to the button's press so that both react as one. The button is returned for
// settings only some callers need, such as setCostly.
Button& createMainButton(const Canvas& c, const char* name, const char* face, const char* textKey,
                         Widget::Click click) {
    Button& button = c.button(name, face, {.at = {Middle, 0.078f}, .height = 0.087f, .zoom = true}, std::move(click));
    c.pressTogether(button, c.text("btnLabel", getLanTextByCode(textKey),
                                   {.at = {Middle, 0.082f},
                                    .height = 0.05f,
                                    .z = 3,
                                    .font = {Fonts::Title},
                                    .outline = {2, look::Rust},
                                    .shrink = 0.2f}));
    return button;
}

}  // namespace

// Builds the shared frame of board, title and close button, and returns the canvas on which the
// caller places the rest. Positions on it are the window's own, 0.568 wide and 0.44 high.
Canvas ChoosePartLayout_UI::createSmallWindow(const char* name, const char* titleKey) {
    Layout& window = openSmall(*this, name, {0.568f, 0.44f});
    const Canvas c(window);
    c.picture("windowBase", "ChoosePartLayout_windowBase222.png", {.at = c.middle(), .height = 0.44f});
    c.text("titleLabel", getLanTextByCode(titleKey),
           {.at = {0.27f, 0.392f},
            .height = 0.06f,
            .z = 9,
            .font = {Fonts::Title},
            .outline = {2, look::Rust},
            .shrink = 0.4f});
    c.button("closeBtn", "ChoosePartLayout_backBtn223.png",
             {.at = {0.515f, 0.392f}, .height = 0.056f, .z = 9, .zoom = true, .sound = Sounds::HideWindow},
             [&window] { window.removeFromParent(); });
    return c;
}

// --- Too few stars ------------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::createUnlockNewPartWindow(int ownedStars, int requiredStars) {
    const Canvas c = createSmallWindow("unlockNewPartWindow", "gui_Select_Level_Title_New_Level");
    c.text("wordLabel", getLanTextByCode("gui_Select_Level_Label_Got") + "：",
           {.at = {0.045f, 0.235f}, .height = 0.042f, .anchor = look::Left, .color = look::Charcoal, .shrink = 0.19f});
    // Reads as owned against required: 12 of 15 stars appear as "12/15".
    createHaveAndNeed(c, "star", levels::litStar(), {0.395f, 0.235f}, ownedStars, requiredStars, {95, 61, 41});
    createMainButton(c, "getBtn", "ChoosePartLayout_redBtn224.png", "gui_Select_Level_Btn_Go_Get",
                     [this] { unlockNewWindowBtnTouch(); });
}

void ChoosePartLayout_UI::unlockNewWindowBtnTouch() {
    AudioMgr::playEffect(Sounds::HideWindow);
    // A level of this shop with stars left is preferred, and the chooser stays open on it. A
    // result of 0 means there is none, and the search goes on in the other shops' records.
    if (const int level = levels::firstWithStarsLeft(lvlStarReqs, g_game_stage)) {
        removeChild("unlockNewPartWindow");
        selectLevel(level);
        return createChooseWindow();
    }

    // This shop has none to give: the hub goes to one that has, and opens its chooser.
    const auto elsewhere = std::ranges::find_if(g_playerStageLvlInfos,
                                                [](const auto& record) { return record->stars < levels::UsualStars; });
    // If no record has stars left, stage and level stay as they are and the hub is sent to the
    // present shop.
    if (elsewhere != g_playerStageLvlInfos.end()) {
        g_game_stage = (*elsewhere)->stage;
        g_game_lvl = (*elsewhere)->level;
    }
    // Tile and name are looked up by g_game_stage, so they must follow the change of stage above.
    g_mapLayout_autoMove_tileID = levels::shopTile(g_game_stage);
    g_drinkShopName = levels::shopName(g_game_stage, g_drinkShopName);
    g_currentLayout = "mainScene";
    g_refreshPlayerStageLvlInfo = false;
    g_touchOpenStageChooseLvlLayout = true;
    // The shields hang on the parent, which can be reached only while the chooser is still
    // attached. Removing the chooser may destroy it, so that is the last statement and nothing of
    // the object may be used after it.
    for (const char* shield : {"ChoosePartLayout_UI_shieldLayer", "shieldLayer"}) parent()->removeChild(shield);
    removeFromParent();
}

// --- Too few coins, too few diamonds ------------------------------------------------------------------------------

void ChoosePartLayout_UI::createGoldLackWindow(int price) {
    // Rounded up, so the diamonds always cover the gap: with a price of 500, 320 coins and a rate
    // of 100, 180 / 100 = 1.8 becomes 2. Working in double keeps the fraction that integer
    // division would drop.
    const int diamonds = int(std::ceil((double(price) - g_player_currency) / g_diamondToGold));
    const Canvas c = createSmallWindow("goldLackWindow", "gui_Select_Window_exchangeLabel2");
    createHaveAndNeed(c, "gold", levels::shopCoin(), {Middle + 0.01f, 0.298f}, g_player_currency, price, look::Brown);
    c.text("wordLabel", getLanTextByCode("gui_Select_Window_tip"),
           {.at = {Middle, 0.234f}, .height = 0.034f, .color = look::Charcoal, .shrink = 0.49f});
    c.picture("diamondBase", "ChoosePartLayout_goldBase223.png", {.at = {Middle + 0.01f, 0.17f}, .height = 0.06f});
    c.item("diamondLogo", Diamond, {.at = {Middle - 0.115f, 0.17f}, .height = 0.068f});
    // The number turns red when the player has fewer diamonds than needed. The button still works
    // then and leads to the diamond window.
    c.text("numLabel3", std::to_string(diamonds),
           {.at = {Middle + 0.018f, 0.17f},
            .height = 0.042f,
            .color = g_player_diamond < diamonds ? Color{217, 0, 0} : look::Brown});
    // The amount is fixed when the window opens, and the same number is shown and sent.
    Button& buy = createMainButton(c, "buyBtn", "ChoosePartLayout_getStarBtn223.png", "gui_Demolition_Btn_Buy",
                                   [this, diamonds] { buyGoldBtnTouch(diamonds); });
    buy.setCostly();
    createDiamondBalance(c, BalanceAt, "diamondBase2", Diamond);
}

void ChoosePartLayout_UI::buyGoldBtnTouch(int diamonds) {
    // The window goes first in both cases, so the next one doesn't open on top of it. The diamonds
    // are compared at the press, not when the window was opened.
    removeChild("goldLackWindow");
    if (g_player_diamond < diamonds) {
        diamondLackWindow();
        AudioMgr::playEffect(look::GlitchSound);
    } else {
        // Request 1007 turns diamonds into shop coins, and 1006 in the exchange window turns shop
        // coins into gold. Nothing is added here: the balances change in exchangeAnswered.
        requestExchange(1007, diamonds);
    }
}

void ChoosePartLayout_UI::diamondLackWindow() {
    const DiamondLackLook own{.board = {"diamondLackWindow", "ChoosePartLayout_windowBase222.png",
                                        "ChoosePartLayout_backBtn223.png", Fonts::Title},
                              .goButton = "ChoosePartLayout_redBtn224.png",
                              .closesOnGo = true};
    // The name is taken from the look itself, so a window left from before is removed under the
    // same name by which the new one is opened.
    removeChild(own.board.name);
    AudioMgr::playEffect(Sounds::ShowWindow);
    createDiamondBalance(Canvas(*openDiamondLackWindow(*this, own)), BalanceAt, "diamondBase2", Diamond, Sounds::Click);
}

void ChoosePartLayout_UI::createAbilityUpSecondWindow(int cost, int gold) {
    const Canvas c = createSmallWindow("abilityUpSecondWindow", "gui_Select_Level_Label_Upgrade");
    createHaveAndNeed(c, "gold", "Temp_ChoosePartLayout_gold.png", {Middle + 0.01f, 0.235f}, gold, cost, look::Brown);
    createMainButton(c, "getBtn", "ChoosePartLayout_getStarBtn223.png", "gui_Demolition_Btn_Buy",
                     [this] { abilitySecondUpTouch(true); });
}

void ChoosePartLayout_UI::abilitySecondUpTouch(bool confirmed) {
    removeChild("abilityUpSecondWindow");
    if (confirmed) TipsLayer(getLanTextByCode("gui_Select_Level_Float_Test"));
}

// --- Shop coins for gold ------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::createExchangeWindow() {
    constexpr float CostY = 0.295f, GainY = 0.19f;
    constexpr Color Red{233, 69, 48};
    // Starts each opening from nothing, in step with the two labels that are first written as "0".
    exchange = {};
    const Canvas c(openSmall(*this, Exchange, {0.732f, 0.486f}));
    // Both holds are cleared because the buttons vanish with the window, and a finger still down
    // could then no longer report its release. Only the holds are reset; the chosen amount stays.
    const auto close = [this] {
        exchange.add = exchange.reduce = {};
        removeChild(Exchange);
    };
    c.picture("baseSpr", "ChoosePartLayout_exchangeWindowBase.png", {.at = c.middle(), .height = 0.486f});
    windowTitle(c, "titleLayout", getLanTextByCode("gui_Select_Window_exchangeLabel"),
                {.at = {0.366f, 0.432f}, .outline = {1, look::Rust}});
    c.button("closeBtn", "ChoosePartLayout_backBtn22.png",
             {.at = {0.705f, 0.46f}, .height = 0.085f, .zoom = true, .sound = Sounds::HideWindow}, close);

    // Makes a button that changes the amount by one of the ExchangeAmount methods, within the
    // coins owned, and then refreshes the labels. With a hold it can also repeat while pressed;
    // the MAX button passes null and acts on a click alone.
    const auto stepper = [&](const char* name, const char* face, float x, void (ExchangeAmount::*step)(int),
                             ExchangeAmount::Hold* hold) -> Button& {
        Button& button = c.button(name, face, {.at = {x, CostY}, .height = 0.06f, .zoom = true}, [=, this] {
            // Releasing after a long press also counts as a click. If the hold has already
            // stepped, that click is dropped, so the amount doesn't move once more than the player
            // saw.
            if (hold && hold->hasStepped()) return;
            (exchange.*step)(g_player_currency);
            changeNumLabel();
        });
        button.onPress([hold](Press press, const Touch&) {
            // A moving finger changes nothing about the hold, and everything else but a new press
            // ends it. The frame count is reset only when a press begins, so the click that
            // follows a release can still tell what the hold did.
            if (!hold || press == Press::Moved) return;
            hold->isHeld = press == Press::Began;
            if (hold->isHeld) hold->frames = 0;
        });
        return button;
    };
    c.text("costLabel", getLanTextByCode("gui_Select_Window_cost"),
           {.at = {0.115f, CostY}, .height = 0.04f, .color = Red, .shrink = 0.135f});
    c.item("createCoin", levels::shopCoin(), {.at = {0.225f, CostY}, .height = 0.06f});
    stepper("reduceBtn", "ChoosePartLayout_exchangeWindowReduceBtn.png", 0.3f, &ExchangeAmount::minus,
            &exchange.reduce);
    c.text("costNumLabel", "0", {.at = {0.412f, CostY}, .height = 0.046f, .color = look::Brown, .shrink = 0.15f});
    stepper("addBtn", "ChoosePartLayout_exchangeWindowAddBtn.png", 0.524f, &ExchangeAmount::plus, &exchange.add);
    stepper("maxBtn", "ChoosePartLayout_exchangeWindow_maxBtn.png", 0.625f, &ExchangeAmount::all, nullptr);
    c.text("maxLabel", "MAX",
           {.at = {0.625f, CostY + 0.003f}, .height = 0.036f, .font = {Fonts::Round}, .outline = {2, look::DarkRed}});

    c.text("gainLabel", getLanTextByCode("gui_Select_Window_gain"),
           {.at = {0.115f, GainY}, .height = 0.04f, .color = Red, .shrink = 0.135f});
    c.picture("createGold", "Temp_ChoosePartLayout_gold.png", {.at = {0.225f, GainY}, .height = 0.06f});
    c.text("gainNumLabel", "0",
           {.at = {0.28f, GainY}, .height = 0.05f, .anchor = look::Left, .outline = {2, look::Amber}});

    const Canvas title = c.with({Fonts::Title});
    c.button("leftBtn", "ChoosePartLayout_exchangeWindowLeftBtn.png",
             {.at = {0.22f, 0.078f}, .height = 0.085f, .zoom = true, .sound = Sounds::HideWindow}, close);
    title.text("leftBtnLabel", getLanTextByCode("gui_Option_Btn_Cancel"),
               {.at = {0.22f, 0.082f}, .height = 0.048f, .outline = {2, {172, 114, 0}}, .shrink = 0.19f});
    c.button("rightBtn", "ChoosePartLayout_exchangeWindowRightBtn.png",
             {.at = {0.512f, 0.078f}, .height = 0.085f, .zoom = true, .costly = true}, [this, close] {
                 // With an amount of 0 the button does nothing and the window stays open.
                 if (exchange.exchangeNum <= 0) return;
                 close();
                 // The amount can still be read after closing, because close resets only the two
                 // holds.
                 requestExchange(1006, exchange.exchangeNum);
             });
    title.text("rightBtnLabel", getLanTextByCode("gui_Select_exchangeLabel2"),
               {.at = {0.512f, 0.082f}, .height = 0.048f, .outline = {2, {143, 43, 0}}, .shrink = 0.19f});
}

void ChoosePartLayout_UI::changeNumLabel() {
    // Does nothing when the window is not open.
    const Node* const window = child(Exchange);
    if (!window) return;
    // Cost and gain show the same number: one shop coin is offered for one gold.
    for (const char* name : {"costNumLabel", "gainNumLabel"})
        window->child<Label>(name)->setText(std::to_string(exchange.exchangeNum));
    Button& add = *window->child<Button>("addBtn");
    // A locked button changes its picture and also stops taking touches, and both are undone here
    // once the amount allows adding again.
    add.setPictures(exchange.isAddLocked ? "ChoosePartLayout_exchangeWindowAddBtnLock.png"
                                         : "ChoosePartLayout_exchangeWindowAddBtn.png");
    add.setTouchEnabled(!exchange.isAddLocked);
}

// One at a time: until it is answered, the balances that a second one would be reckoned from are old.
void ChoosePartLayout_UI::requestExchange(int id, int amount) {
    // Either kind of exchange blocks both, since both change the shop's coins. A blocked press
    // sends nothing and plays no sound.
    if (isAnswerOwed(this, 1006) || isAnswerOwed(this, 1007)) return;
    requestFor(this, id, g_game_stage, amount);
    AudioMgr::playEffect(look::SpendSound);
}

// The amounts are the server's, whatever was asked for.
void ChoosePartLayout_UI::exchangeAnswered(const Reply& reply) {
    // Both the field count and the status must fit, or no balance is touched. This is stricter
    // than upgradeAnswered, which goes by the count alone.
    if (reply.size() != 6 || !reply.ok()) return;
    const int given = reply.integer(4), gained = reply.integer(5);
    // 10061 answers request 1006: coins are given and gold is gained. Any other answer here is for
    // diamonds, which are given for coins.
    if (reply.id() == 10061) {
        storeShopCoins(utils::difference(g_player_currency, given));
        g_player_gold = utils::sum(g_player_gold, gained);
        EventTrackingGoldVary(EResRaryType::Gain, gained, g_player_gold, EGoldVaryAction::BuyWithDiamond);
    } else {
        g_player_diamond = utils::difference(g_player_diamond, given);
        storeShopCoins(utils::sum(g_player_currency, gained));
        EventTrackingDiamondVary(EResRaryType::Spend, given, g_player_diamond, EDiamondVaryAction::Purchase);
    }
    // Comes after the balances are stored, because it reads g_player_currency for the label.
    showExchanged();
}

void ChoosePartLayout_UI::showExchanged() {
    // The label exists only while an upgrade panel is on the page; elsewhere the cast gives null
    // and only the tip and the event follow. Changing the text alone spares a rebuild, so the
    // scroll and selection stay put.
    if (auto* const balance = dynamic_cast<Label*>(page("materialUpInfoLayout/createCoinLabel")))
        balance->setText(std::to_string(g_player_currency));
    TipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success"));
    dispatchEvent(Events::ResourcesChange);
}

// --- The mystery gift ---------------------------------------------------------------------------------------------

void ChoosePartLayout_UI::tryShowMysteryGiftLayout() {
    const bool isDue = !g_ads_disAppear && taskFinish("1016") &&
                       AdManager::getInstance()->canPlay(AdManager::MysteryGift) && g_ad_couldMysteryGiftShow;
    // The draw is made only when all the conditions hold, and then the offer appears about half
    // the time.
    if (isDue && randomHit(0.5f)) popupMysteryGiftLayout();
}

void ChoosePartLayout_UI::popupMysteryGiftLayout() {
    constexpr int AdRestSeconds = 900;
    Layout& offer = Canvas(*this).panel(Gift, {.z = 99999});
    const Canvas c(offer);
    // Every way out of the offer ends here. Clearing the flag keeps tryShowMysteryGiftLayout from
    // offering again until the flag is set anew.
    const auto dismiss = [this] {
        removeChild(Gift);
        g_ad_couldMysteryGiftShow = false;
    };
    // Wrapped so that an ad which ends after the offer has gone does nothing. Otherwise it reports
    // the end of the ad, asks the server for the gift and then dismisses the offer.
    const auto payOut = whileOnStage(offer, [dismiss] {
        EventTracking("ad_watch_end", {"7"});
        request(501, g_ad_platform, int(AdManager::MysteryGift));
        dismiss();
    });

    // The dark cover is twice the room's width and takes touches itself, so a tap beside the gift
    // dismisses the offer without a reward.
    c.panel("mask", {.at = c.middle(), .height = 2, .width = 2 * c.room().width, .costly = true}, dismiss)
        .setBackground(Black, 178);
    c.picture("title", languagePicture("SpecialGift_title_Lan"), {.at = {0.889f, 0.821f}, .height = 0.28f, .z = 2});
    // The figure can be missing, and then there is nothing to switch. Otherwise animation "1"
    // gives way after 1.67 seconds to "2", which loops on the same track. The delay hangs on the
    // light itself, since the callback holds a plain pointer to it.
    if (Skeleton* const light =
            c.figure("light", "ChoosePartLayout_light", "1", {.at = {0.889f, 0.524f}, .scale = 0.0005f, .track = 1}))
        utils::runInDelay([light] { light->setAnimation(1, "2", true); }, 1.67f, light);
    c.picture("gift", "SpecialGift_gift.png", {.at = {0.878f, 0.5f}, .height = 0.456f});
    c.button("adbtn", "SpecialGift_adBtn.png", {.at = {0.888f, 0.185f}, .height = 0.108f}, [payOut] {
        // The gift isn't requested at the press: payOut is handed to the ad manager for that. The
        // press itself is tracked right away, apart from the event for the ad's end.
        AdManager::getInstance()->play(AdManager::MysteryGift, AdRestSeconds, payOut);
        EventTracking("ad_watch", {"7"});
    });
    c.picture("adIcon", "SpecialGift_ad.png", {.at = {0.795f, 0.191f}, .height = 0.075f});
    c.text("claim", getLanTextByCode("gui_Activity_4_Btn_Get"),
           {.at = {0.921f, 0.19f}, .height = 0.078f, .outline = {1, {7, 32, 113}}});
}
