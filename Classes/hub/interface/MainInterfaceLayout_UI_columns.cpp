// The side columns: on the left the running activities behind one button, on the right a few offers.
#include "data/goods/Products.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Ownership.h"
#include "frame/player/Stamina.h"
#include "frame/services/AdManager.h"
#include "frame/services/GameHelper.h"
#include "frame/services/Pictures.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "hub/windows/NoticeLayout.h"
#include "net/EventTracking.h"
#include "net/Message.h"
#include "net/models/GoodsModel.h"
#include "net/models/UrlModel.h"
#include "offers/GiftOffers.h"

namespace {

// Fills the left column with the running activities and the right one with offers, both through
// createPresentBtn. A touch in either column ends in leftUITouch, which leaves a window code in
// g_openSpecificLayout or acts at once. The left list opens and closes by visibility alone, and
// the whole column is rebuilt when dropEndedActivities finds the stored end time passed. The right
// column is rebuilt after a watched ad, which also starts its countdown label afresh.
constexpr int HubLink = 3;
constexpr int AdRestSeconds = 300;
// A tag of its own lets a new press stop the last press's movement without stopping the button's
// other actions.
constexpr int PressTag = 1;
constexpr float ListPitch = 0.15f;   // of the shelf, for each activity
constexpr float BesideList = 0.57f;  // of the screen's width: the list's own button, its arrow and the task button

// Activities without an entry open nothing through g_openSpecificLayout; leftUITouch handles some
// of them by itself.
const std::map<int, int> windowOfActivity{
    {Activity::SavingPot, OpenLayout::SavingPot},         {Activity::RechargeRewards, OpenLayout::RechargeRewards},
    {Activity::SignInEvent, OpenLayout::SignInEvent},     {Activity::Championship, OpenLayout::Championship},
    {Activity::IceCreamDay, OpenLayout::IceCreamDay},     {Activity::Gacha, OpenLayout::Gacha},
    {Activity::FoodCollector, OpenLayout::FoodCollector}, {Activity::MeetInTown, OpenLayout::MeetInTown},
    {Activity::FoodFestival, OpenLayout::FoodFestival},
};

std::string pictureOf(int activity) { return languagePicture("Activity_UI_" + std::to_string(activity) + "Lan"); }

bool isBought(int activity) {
    return (activity == Activity::SavingPot && g_bank_isPurchase == 1) ||
           (activity == Activity::RecommendedGift && g_firstDiamdond_isPurcha == 1);
}

void LightingAction(Node& button) {
    const Canvas c(button);
    Particles* const glow = c.particles("glow", "MainInterfaceLayout_UI_particlestoreUIEffect1.plist",
                                        {.at = c.middle(), .z = 10, .scale = 0.002f});
    if (!glow) return;
    glow->settings.startSize.value = 50;
    glow->settings.endSize.value = 25;
    glow->settings.count = 5;
    glow->settings.endColor.value = {1, 1, 1, 0};
}

// Says how long the ad still rests, until it can be watched again.
void showAdRest(Label& label) {
    // Each call sets the text and, while time is left, books the next call one second later on the
    // label itself. Below one second the chain ends with the claim text, until the column is
    // rebuilt.
    const int seconds = AdManager::getInstance()->getAdCD(AdManager::FreeDiamonds);
    label.setText(seconds < 1 ? getLanTextByCode("gui_claimDiamond") : minutesText(minutesIn(seconds)));
    if (seconds >= 1) utils::runInDelay([&label] { showAdRest(label); }, 1, &label);
}

}  // namespace

Button& MainInterfaceLayout_UI::createPresentBtn(const Canvas& c, size_t index, const std::string& picture,
                                                 int activity, const Canvas::Spec& spec) {
    Button& button = c.button("PresentBtn" + std::to_string(index), getSafeSpriteFrameName(picture), spec, {});
    // The scale is taken once, when the button is built. Reading it at the press could catch it in
    // mid-movement, and quick presses would shrink the button further and further.
    button.onPress([&button, scale = button.scale()](Press press, const Touch&) {
        if (press != Press::Began) return;
        button.stopActions(PressTag);
        button.setScale(0.9f * scale);
        button.runAction(scaleTo(1 / 6.f, scale), PressTag);
    });
    button.onClick([this, &button, activity] {
        leftUITouch(activity);
        if (activity == Activity::SavingPot && g_ads_remainTime == 1) button.removeFromParent();
    });
    if (activity == Activity::SavingPot || activity == Activity::RecommendedGift) LightingAction(button);
    return button;
}

void MainInterfaceLayout_UI::CreateLeftUI() {
    // Stored before the early return, so that dropEndedActivities has a new time to compare with
    // even while the column stays empty.
    _nextActivityEnd = nextActivityEnd();
    const Canvas screen(*this);
    const Canvas column =
        screen.in(mount(Panel::LeftColumn, screen.box("", {.height = 0.09f, .width = 1.268f, .anchor = {0, 0.5f}})));
    if (!taskFinish(StoryTask::WholeHub)) return;

    const RefList<activityClass> listed = listedActivities(_activityTable);
    const auto toggle = [this] { leftBtnTouch(); };
    column.button("leftBtn", languagePicture("MainInterfaceLayout_UI_leftBtnLan"),
                  {.at = {0.075f, 0.058f}, .height = 0.136f, .z = 2, .zoom = true}, toggle);
    column.picture("redPoint", "MainInterfaceLayout_UI_redPoint2.png",
                   {.at = {0.13f, 0.098f}, .height = 0.036f, .z = 3});
    column.text("tipsLabel", std::to_string(listed.size()),
                {.at = {0.13f, 0.098f}, .height = 0.024f, .z = 4, .font = {Fonts::Title, 10}});

    // Hidden or not by the remembered state, so a rebuild leaves an open list open.
    const Canvas c = column.in(column.box("uiLayout", {.z = 1, .hidden = !_leftListShown}));
    // In a room 1.5 wide, 4 activities want 0.6 and get it. 10 want 1.5 but get 1.5 - 0.57 = 0.93,
    // so their buttons stand 0.146 * 0.93 / 1.5, about 0.09, apart.
    const float wanted = ListPitch * float(listed.size());
    const float length = std::min(wanted, screen.room().width - BesideList);  // or its buttons move closer together
    c.picture("base", "MainInterfaceLayout_UI_leftBase22.png",
              {.at = {0.075f, 0.045f},
               .height = 0.091f,
               .width = length + 0.15f,
               .anchor = {0, 0.5f},
               .z = 1,
               .slices = {0.4f, 0, 0.2f, 1},
               .slicedHeight = 0.091f});
    c.button("arrow", "MainInterfaceLayout_UI_shrinkBtn22.png",
             {.at = {length + 0.17f, 0.045f}, .height = 0.06f, .z = 1}, toggle);
    for (size_t i = 0; i < listed.size(); ++i) {
        const activityClass& activity = *listed[i];
        if (isBought(activity.ID)) continue;
        // With nothing listed wanted is 0, but then the loop does not run and nothing is divided
        // by it.
        const float x = 0.16f + 0.146f * float(i) * length / wanted;
        createPresentBtn(c, i, pictureOf(activity.ID), activity.ID,
                         {.at = {x, 0.045f}, .height = activity.scale, .anchor = {0, 0.5f}, .z = 2});
    }
}

void MainInterfaceLayout_UI::createRightUI() {
    const Canvas screen(*this);
    const Canvas c = screen.in(mount(Panel::RightColumn, screen.box("", {.height = 0.372f, .width = 0.164f})));
    if (!taskFinish(StoryTask::WholeHub)) return;

    const std::string gift = GoodsModel::getInstance()->getUnPurchasedRmdGift();
    const RefList<activityClass> offered = offeredActivities(_activityTable, !gift.empty());
    for (size_t i = 0; i < offered.size(); ++i) {
        const activityClass& activity = *offered[i];
        // The slots run downwards at 0.3, 0.178 and 0.056; a fourth would fall below the box, at
        // -0.066.
        const Vec2 at{0.082f, 0.3f - 0.122f * float(i)};
        // The gift's picture is named after the gift itself, the others after the number of their
        // activity.
        const std::string picture =
            activity.ID == Activity::RecommendedGift
                ? languagePicture("Activity_UI_2_" + RechargePointDataMgr::getInstance()->getNameByID(gift) + "_Lan")
                : pictureOf(activity.ID);
        createPresentBtn(c, i, picture, activity.ID, {.at = at, .height = activity.scale, .z = 2});
        if (activity.ID != Activity::DiamondAd) continue;

        // The label starts with the claim text, and showAdRest replaces it at once if the ad is
        // still resting.
        showAdRest(c.text("adBtnLabel", getLanTextByCode("gui_claimDiamond"),
                          {.at = at - Vec2{0, 0.034f},
                           .height = 0.028f,
                           .z = 3,
                           .font = {"江城圆体 600W.ttf", 10},
                           .color = {255, 217, 80},
                           .outline = {1, {93, 0, 28}},
                           .shrink = 0.112f}));
    }
}

void MainInterfaceLayout_UI::dropEndedActivities() {
    if (utils::getNow() > _nextActivityEnd) CreateLeftUI();
}

void MainInterfaceLayout_UI::leftBtnTouch() {
    _leftListShown = !_leftListShown;
    // The list is already built and only changes its visibility. The two buttons that lead here
    // are made after the unlock check, together with uiLayout, so find has a node to return.
    find("LeftLayout/uiLayout")->setVisible(_leftListShown);
}

void MainInterfaceLayout_UI::leftUITouch(int activity) {
    g_buttonTouched = true;
    if (const int* const window = findIn(windowOfActivity, activity)) g_openSpecificLayout = *window;

    // The gift is asked for again here, since the one known when the column was built may have
    // been bought meanwhile.
    if (activity == Activity::RecommendedGift)
        RecommendGiftLayout::create(GoodsModel::getInstance()->getUnPurchasedRmdGift())
            ->openLayout("RecommendGiftLayout", AboveAllWindows);
    if (activity == Activity::DiamondAd) watchDiamondAd();
    if (activity == Activity::Link) GameHelper::openWebPage(UrlModel::getInstance()->getUrlById(HubLink));
    if (activity == Activity::NoticeBoard) NoticeLayout::create()->openLayout("NoticeLayout", AboveAllWindows);
}

void MainInterfaceLayout_UI::watchDiamondAd() {
    constexpr int Ad = AdManager::FreeDiamonds;
    if (!AdManager::getInstance()->canPlay(Ad)) return;

    // The tracking and the request go out even if the interface has left the stage by the end of
    // the ad; only the rebuild hangs on whileOnStage.
    AdManager::getInstance()->play(Ad, AdRestSeconds, [refresh = whileOnStage(*this, [this] { createRightUI(); })] {
        EventTracking("ad_watch_end", {std::to_string(Ad)});
        request(501, g_ad_platform, int(Ad));
        refresh();
    });
    EventTracking("ad_watch", {std::to_string(Ad)});
}
