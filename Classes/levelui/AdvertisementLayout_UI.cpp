/*
 * Offers a player who has just lost a level the chance to go on, and ends in one of three ways:
 * giving up, paying diamonds or watching an ad. Each way tells the level first and then takes the
 * window down. init settles whether an ad is offered and builds the panel; the ad's reward arrives
 * later through adWatched, which lets it count once by way of g_game_limitFail_ad_shown. Meanwhile
 * update listens for a server order that opens a test window for ads.
 */
#include "levelui/AdvertisementLayout_UI.h"

#include "frame/basics/Chance.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "frame/services/AdsTestLayout.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "level/gameScene.h"
#include "net/EventTracking.h"
#include "net/Inbox.h"

namespace {

constexpr const char* Panel = "FailLayout";
// The counter is raised before it is used, so a count of 1 gives 0.2 + 0.1 = 0.3, and from a count
// of 8 on the chance is full.
constexpr float FirstAdChance = 0.2f, AdChancePerOffer = 0.1f;

struct Words {
    const char* title;
    const char* icon;
    int amount;  // that going on brings
    const char* unit;
};
// The value of Loss is the index, so the rows must keep the order of that enum. The last row has
// no amount or unit, and createFailLayout doesn't read them for LimitBroken.
constexpr std::array<Words, 3> ByLoss{{
    {"gui_Not_Enough_Window_Title_Time_Out", "AdvertisementLayout_UI_timeIcon.png", ExtraSeconds,
     "gui_Not_Enough_Window_Btn_Increase_Time_Splicing_2"},
    {"gui_Not_Enough_Window_Title_Customers_Out", "AdvertisementLayout_UI_guestIcon.png", ExtraCustomers,
     "gui_Start_Screen_Label_Unit"},
    {"gui_Limit_Broken_Window_Title", "AdvertisementLayout_UI_repeatIcon.png", 0, nullptr},
}};

void reportRevive(const char* way) {
    EventTracking("level_revive", {std::to_string(g_game_lvl), std::to_string(g_game_stage), way, "0"});
}

}  // namespace

bool AdvertisementLayout_UI::init(gameScene& level, Loss loss) {
    if (!BaseLayout::init()) return false;
    _extraAtlases = {"AdvertisementLayout_Sprite0"};
    loadAssets();
    _level = &level;
    _loss = loss;
    // Has to be there before the panel can be used: the pay button calls it when diamonds are
    // lacking.
    _dialogs.emplace(*this, level, PurchaseDialogs::ContinueOffer);

    AudioMgr::playEffect(Sounds::ShowWindow);
    // The counter goes up with each window, also when the ad is then ruled out by one of the
    // conditions below.
    const bool lucky = randomHit(FirstAdChance + AdChancePerOffer * float(++g_game_advertisementAppearTime));
    createFailLayout(lucky && !g_ads_disAppear && !g_game_limitFail_ad_shown &&
                     AdManager::getInstance()->canPlay(AdManager::ContinueLevel));
    _dialogs->createResLayout();
    createShieldLayer(this, 0, "shieldLayer", contentSize().center());
    scheduleUpdate();
    return true;
}

void AdvertisementLayout_UI::createFailLayout(bool withAd) {
    const Words& words = ByLoss[size_t(_loss)];
    const Canvas c = largeBoard(
        *this, {.name = Panel, .title = getLanTextByCode(words.title), .closeSound = Sounds::ShowWindow}, [this] {
            // The level is told before the window goes, since removal may free this object.
            _level->declineContinue();
            removeFromParent();
        });
    c.picture("caseBase", "TopRightMidResourceLayout_UI_caseBase222.png",
              {.at = {0.454f, 0.336f}, .height = 0.216f, .z = 1});
    const auto line = [&](const char* name, const char* key, Vec2 at, float room) {
        c.text(name, getLanTextByCode(key),
               {.at = at, .height = 0.048f, .z = 5, .color = {103, 69, 54}, .shrink = room});
    };
    const Canvas plain = c.with(Fonts::Plain);
    // The caption for a broken limit; for the other losses it is replaced below by words that end
    // in the amount gained.
    std::string adWords = getLanTextByCode("gui_Not_Enough_Window_Btn_Continue");
    if (_loss == Loss::LimitBroken) {
        line("textLabel_1", "gui_Limit_Broken_Window_Label_Limit_Broke_Splicing_1", {0.45f, 0.372f}, 0.68f);
        line("textLabel_2", "gui_Limit_Broken_Window_Label_Limit_Broke_Splicing_2", {0.502f, 0.286f}, 0.3f);
        c.picture("iconSpr", words.icon, {.at = {0.307f, 0.292f}, .height = 0.078f, .z = 2});
    } else {
        const std::string amount = std::to_string(words.amount) + getLanTextByCode(words.unit);
        line("textLabel_1", "gui_Not_Enough_Window_Label_Increase_Splicing_1", {0.3f, 0.372f}, 0.19f);
        line("textLabel_2", "gui_Not_Enough_Window_Label_Increase_Splicing_2", {0.44f, 0.286f}, 0.66f);
        c.picture("iconSprBase", "AdvertisementLayout_UI_timeGreyBase2.png",
                  {.at = {0.435f, 0.37f}, .height = 0.062f, .anchor = {0, 0.5f}, .z = 1});
        c.picture("iconSpr", words.icon, {.at = {0.435f, 0.37f}, .height = 0.078f, .z = 2});
        plain.text("iconSprLabel", amount, {.at = {0.556f, 0.37f}, .height = 0.05f, .z = 2, .shrink = 0.16f});
        adWords = getLanTextByCode("gui_Not_Enough_Window_Btn_Increase_Time_Splicing_1") + amount;
    }

    if (withAd) {
        c.button("advertBtn", "AdvertisementLayout_UI_blueBtn222.png",
                 {.at = {0.28f, 0.134f}, .height = 0.1075f, .z = 3, .zoom = true, .sound = Sounds::ShowWindow},
                 [this] { failLayoutLeftBtn(); });
        c.picture("advertIcon", "AdvertisementLayout_UI_advertIcon.png",
                  {.at = {0.17f, 0.139f}, .height = 0.082f, .z = 4});
        plain.text("advertBtnLabel", adWords,
                   {.at = {0.33f, 0.136f}, .height = 0.056f, .z = 4, .outline = {1, {11, 115, 148}}, .shrink = 0.22f});
    }
    // Without the ad the pay button takes the middle of the board, at 0.452; with it, the right
    // side.
    const float x = withAd ? 0.688f : 0.452f;
    // Too few diamonds only turn the price red. The button still works and then leads to the
    // dialog for lacking diamonds.
    const bool tooDear = g_player_diamond < Price;
    Button& pay = c.button("diamondsBtn", "AdvertisementLayout_UI_redBtn223.png",
                           {.at = {x, 0.134f}, .height = 0.1075f, .z = 3, .zoom = true, .sound = Sounds::ShowWindow},
                           [this] { failLayoutRightBtn(); });
    c.picture("diamondsIcon", "AdvertisementLayout_UI_diamondsIcon.png",
              {.at = {x - 0.049f, 0.132f}, .height = 0.064f, .z = 4});
    c.pressTogether(pay, plain.text("diamondsBtnLabel", std::to_string(Price),
                                    {.at = {x + 0.06f, 0.136f},
                                     .height = 0.056f,
                                     .z = 4,
                                     .color = tooDear ? Color{255, 0, 0} : White,
                                     .outline = {1, tooDear ? White : Color{104, 28, 136}}}));

    Node& panel = *child(Panel);
    panel.setScale(0);
    // The two steps take 0.297 + 0.198 = 0.495 seconds, the same as the tween below, so their
    // times have to change together.
    panel.runAction(sequence(swell(0.297f, 1.2f), swell(0.198f, 1)));
    // To pay and to give up count from when they have popped in: the player may still be cooking there.
    panel.runAction(tween(0.495f, [&pay, &giveUp = *panel.child<Widget>("closeBtn")](float) {
        pay.setCostly();
        giveUp.setCostly();
    }));
}

void AdvertisementLayout_UI::failLayoutRightBtn() {
    // Checked at the tap and not taken from tooDear, because the number of diamonds may have
    // changed since the panel was built.
    if (g_player_diamond < Price) return _dialogs->createLackDiamondsLayout();
    reportRevive("2");
    // Reported before continueForDiamonds, so that the number sent is what the player held at the
    // tap.
    EventTrackingDiamondVary(EResRaryType::Spend, Price, g_player_diamond, EDiamondVaryAction::LevelRevive);
    _level->continueForDiamonds();
    removeFromParent();
}

void AdvertisementLayout_UI::failLayoutLeftBtn() {
    removeChild("ResLayout");
    // The callback uses this window, which may be gone by the time the ad ends; whileOnStage ties
    // it to the window's stay on the stage.
    AdManager::getInstance()->play(AdManager::ContinueLevel, 0, whileOnStage(*this, [this] { adWatched(); }));
    EventTracking("ad_watch", {"2"});
}

void AdvertisementLayout_UI::adWatched() {
    // exchange sets the flag and returns its old value, so a second call leaves here and grants
    // nothing. init reads the same flag, and so offers no further ad while it is set.
    if (std::exchange(g_game_limitFail_ad_shown, true)) return;
    EventTracking("ad_watch_end", {"2"});
    reportRevive("1");
    g_ads_addNum = 0;
    // The level gets its extra time or customers at once; the animation that may follow is only
    // for show.
    _level->grantContinue();
    // A broken limit gains no amount that could fly to the bar, so the window just goes.
    _loss == Loss::LimitBroken ? removeFromParent() : layoutDisAppear();
}

// The panel swells for 0.198 seconds, then the icon sets off while the panel shrinks for 0.297.
// Touches are blocked first, so that its buttons can't be used again on the way out.
void AdvertisementLayout_UI::layoutDisAppear() {
    utils::blockTouch(this, -1);
    child(Panel)->runAction(sequence(swell(0.198f, 1.2f), call([this] { LimitConditionAddAction(); }), swell(0.297f, 0),
                                     call([this] { removeFromParent(); })));
}

// What was gained flies to the limit in the bar above.
void AdvertisementLayout_UI::LimitConditionAddAction() {
    // Drawn on the window and not on the panel, whose shrinking would otherwise shrink the icon
    // too.
    const Canvas c(*this);
    constexpr Vec2 Start{0.87f, 0.51f};
    c.picture("conditionIcon", ByLoss[size_t(_loss)].icon, {.at = Start, .height = 0.0984f, .z = 10})
        .runAction(bezierTo(0.396f, c.point(Start), c.point({0.989f, 0.755f}), c.point({1.135f, 0.955f})));
}

// The server may order an ad for a test.
void AdvertisementLayout_UI::update(float) {
    takeReplies({{20021, [this](const Reply& order) {
                      if (order.size() != 6 || (order.text(4) == "3" && order.text(5) == "0")) return;
                      // Fields 4 and 5 are read, so a reply of another size is dropped, as is type
                      // 3 with the number 0. Type 3 with the number 5 would open the test window.
                      g_ads_staminaType = 1;
                      g_ads_type = order.integer(4);
                      g_ads_addNum = order.integer(5);
                      const Canvas c(*this);
                      c.put("AdsTestLayout", AdsTestLayout::create(), {.at = c.middle(), .z = 1000000});
                  }}});
}
