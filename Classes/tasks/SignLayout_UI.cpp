/*
 * Shows the week's sign-in gifts and claims today's, either plain or doubled after an ad. init
 * reads the signed days, and CreateSignLayout then draws the window from them. A claim stamps the
 * day at once, sends request 924 shortly after and removes the window, leaving a timer on the
 * parent in case no answer comes. createGetRewardLayout draws the same window without anything to
 * claim and puts the reward on top. Closing, or that timer, goes through finishSignIn, which ends
 * the arrival task.
 */
#include "tasks/SignLayout_UI.h"

#include "data/Table.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LiveEvents.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/NameBox.h"
#include "frame/windows/shieldLayer.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"

namespace {

constexpr int Week = 7;
constexpr float PressSeconds = 0.5f, ClaimSeconds = 0.9f;
constexpr float ReplyPatience = 10;
// Key of the timer that claim leaves on its parent. init takes it off the running scene by the
// same key.
constexpr const char* Waiting = "signInAnswer";

// cell is the lower left corner of the day's cell in the inner layout; icon is measured inside
// that cell.
struct DayPlaces {
    Vec2 cell;
    Vec2 icon;
    float iconHeight;
};
// Four days in the upper row and three in the lower, the first of each at the left edge.
constexpr DayPlaces Days[Week] = {
    {{0, 0.29f}, {0.108f, 0.148f}, 0.084f},      {{0.264f, 0.29f}, {0.108f, 0.148f}, 0.079f},
    {{0.528f, 0.29f}, {0.108f, 0.148f}, 0.075f}, {{0.792f, 0.29f}, {0.108f, 0.148f}, 0.09f},
    {{0, 0}, {0.102f, 0.152f}, 0.09f},           {{0.264f, 0}, {0.102f, 0.152f}, 0.09f},
    {{0.534f, 0}, {0.169f, 0.152f}, 0.132f},
};

// The last day's cell is twice as wide.
struct CellShape {
    // The end of a file name, not a whole one: "SignLayout_ItemPictureBase" becomes
    // "SignLayout_ItemPictureBase722.png" for the wide cell.
    const char* pictures;
    float baseX, nameX, captionX, stampX, veilHeight;
};
constexpr CellShape Narrow{"22.png", 0.127f, 0.121f, 0.189f, 0.106f, 0.2285f},
    Wide{"722.png", 0.259f, 0.262f, 0.456f, 0.169f, 0.225f};

struct Gift {
    std::string icon;
    std::string text;
};

// The server says "diamonds.x.x.coins.x.x".
constexpr size_t Diamonds = 0, Coins = 3;
// Days count from 1. "50.0.0.200.0.0" for a day means 50 diamonds and 200 coins. A day outside the
// list, or a text without exactly six fields, gives an empty result, which callers must check
// before they index it.
std::vector<std::string> rewardOf(int day) {
    if (day < 1 || day > int(g_dailySignRewardStr.size())) return {};
    std::vector<std::string> fields = SplitString(g_dailySignRewardStr[size_t(day - 1)], ".");
    return fields.size() == 6 ? fields : std::vector<std::string>();
}

std::optional<Gift> giftOf(int day) {
    const std::vector<std::string> fields = rewardOf(day);
    if (fields.empty()) return std::nullopt;
    const auto text = [](const char* key, int amount) {
        return " " + getLanTextByCode(key) + " x " + std::to_string(amount);
    };
    // A cell has room for one gift, so diamonds go before coins: "50.0.0.200.0.0" shows 50 gems,
    // "0.0.0.200.0.0" shows 200 gold. If both are 0 there is no gift, and the cell stays empty.
    if (const int diamonds = table::toInt(fields[Diamonds]))
        return Gift{"SignLayout_diamond22" + std::to_string(day) + ".png", text("gui_Sign_In_Label_Gems", diamonds)};
    if (const int coins = table::toInt(fields[Coins]))
        return Gift{"coin.png", text("gui_Select_Level_Label_Gold", coins)};
    return std::nullopt;
}

// The steps of 0 s set the start: double size and black. Scaling by 0.5 then undoes the doubling,
// so the node ends at the size it had, whatever that was.
ActionPtr PressAction() {
    return sequence(scaleBy(0, 2), tintTo(0, Black), spawn(scaleBy(PressSeconds, 0.5f), tintTo(PressSeconds, White)));
}

void stamp(const Canvas& c, const CellShape& shape, bool now) {
    c.picture("GetBackSpr", std::string("SignLayout_ItemPictureInvalidBase") + shape.pictures,
              {.at = {shape.baseX, 0.172f}, .height = shape.veilHeight, .z = 3});
    Node& mark =
        c.picture("ItemGetSpr", "SignLayout_GotSpr2.png", {.at = {shape.stampX, 0.158f}, .height = 0.13f, .z = 3});
    Node& word = c.text(
        "ItemGetLabel", getLanTextByCode("gui_Sign_In_Label_Received"),
        {.at = {shape.stampX - 0.001f, 0.157f}, .height = 0.022f, .z = 3, .turned = -38, .color = {253, 244, 221}});
    // Days signed earlier just carry the mark; only today's is seen being pressed on.
    if (!now) return;
    mark.runAction(PressAction());
    word.runAction(PressAction());
}

void track(const char* event) { EventTracking(event, {std::to_string(AdManager::SignIn)}); }

}  // namespace

bool SignLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    // A former window's claim may have left its timer running. It would call finishSignIn while
    // this window is up.
    if (Scene* const scene = runningScene()) scene->unschedule(Waiting);
    createShieldLayer(this, 0, "shieldLayer", contentSize().center());
    loadFixedResources();
    return true;
}

void SignLayout_UI::loadFixedResources() {
    _atlasGroup = "SignLayout";
    // Like the group, these must be set before loadAssets, which takes no arguments.
    _extraAtlases = {"SignLayout_Sprite0", inLanguage("SignLayout_Lan")};
    loadAssets();

    const std::vector<std::string> marks = SplitString(g_signedStatus, ",");
    for (const std::string& mark : marks) signMarks.push_back(table::toInt(mark) != 0);
    // At least seven marks, so that every day of the week can be looked up; those that the server
    // left out count as unsigned.
    signMarks.resize(std::max(marks.size(), size_t(Week)));
    // Today is the first day not yet signed: "1,1,0,0,0,0,0" finds index 2, so day 3. If no "0" is
    // found, todayIndex keeps the value it had.
    const auto firstUnsigned = std::ranges::find(marks, "0");
    if (firstUnsigned != marks.end()) todayIndex = int(firstUnsigned - marks.begin()) + 1;
}

void SignLayout_UI::CreateSignLayout() {
    const Canvas c(Canvas(*this).box("TaskLayout", {}));
    AudioMgr::playEffect(Sounds::ShowWindow);
    // Hidden at first, so that a player with a gift to claim claims it; offerWayOut brings it out.
    c.button("ReturnBtn", "SignLayout_CloseBtn22.png",
             {.at = {1.487f, 0.832f}, .height = 0.112f, .z = 2, .hidden = true, .sound = Sounds::Click},
             [this] { close(); });
    c.picture("BaseSpr", "SignLayout_OutterBase22.png", {.at = {0.893f, 0.576f}, .height = 0.8055f});
    c.picture("titleWordSpr", languagePicture("SignLayout_titleWordLan"),
              {.at = {0.896f, 0.863f}, .height = 0.12f, .z = 3});
    CreateInnerLayout();
    const bool isClaimable = !_showsReward && !isSigned(todayIndex);
    // A day without a gift has no cell to tap, so the way out must show then too, or the player
    // would be stuck here.
    if (!isClaimable || !giftOf(todayIndex)) offerWayOut();
    if (isClaimable && !g_ads_disAppear && AdManager::getInstance()->canPlay(AdManager::SignIn)) createAdButton(c);
}

void SignLayout_UI::offerWayOut() { find("TaskLayout/ReturnBtn")->setVisible(true); }

void SignLayout_UI::createAdButton(const Canvas& c) {
    c.button("GetBtn", "SignLayout_adBtnBg22.png", {.at = {0.889f, 0.104f}, .height = 0.114f, .sound = Sounds::Click},
             [this] { watchAd(); });
    c.picture("AdIcon", "SignLayout_adIcon22.png", {.at = {0.751f, 0.104f}, .height = 0.068f});
    c.text("GetBtnLabel", getLanTextByCode("gui_Sign_In_Btn_Double_Reward"),
           {.at = {0.927f, 0.104f},
            .height = 0.068f,
            .font = Fonts::Title,
            .outline = {1, {166, 111, 0}},
            .shrink = 0.26f});
}

void SignLayout_UI::CreateInnerLayout() {
    Node& content = *child("TaskLayout");
    // Only the cells are rebuilt, so claim can refresh them without touching the frame around
    // them.
    content.removeChild("InnerLayout");
    const Canvas c =
        Canvas(Canvas(content).box("InnerLayout", {.at = {0.89f, 0.511f}, .height = 0.578f, .width = 1.054f, .z = 1}))
            .with({Fonts::Title, getLabelSize()});
    for (int day = 1; day <= Week; ++day) {
        CreateDayLayout(
            c.in(c.box("DayLayout" + std::to_string(day),
                       {.at = Days[day - 1].cell, .height = 0.282f, .width = 0.254f, .anchor = {0, 0}, .z = 1})),
            day);
    }
}

void SignLayout_UI::CreateDayLayout(const Canvas& c, int day) {
    const std::optional<Gift> gift = giftOf(day);
    if (!gift) return;
    const CellShape& shape = day == Week ? Wide : Narrow;
    const std::string base = std::string("SignLayout_ItemPictureBase") + shape.pictures, number = std::to_string(day);
    const Canvas::Spec basePlace{.at = {shape.baseX, 0.172f}, .height = 0.23f, .z = 1};
    constexpr Color Caption{177, 116, 71};

    c.picture("ItemBaseSpr", base, basePlace);
    // Just one cell can be tapped: today's, while it is unsigned and no reward is being shown. The
    // button has the same picture and place as the base beneath it, so the cell looks like the
    // others but for the lantern.
    if (day == todayIndex && !isSigned(day) && !_showsReward) {
        c.picture("LamternSpr", "SignLayout_LamternSpr22.png", {.at = {0.062f, 0.237f}, .height = 0.1035f, .z = 2});
        c.button("ItemBaseBtn", base, basePlace, [this] {
             GetBtnEvent();
         }).setCostly();  // it gives up the doubled reward
    }
    c.picture("ItemNameBaseSpr", "SignLayout_ItemNameBase22.png",
              {.at = {shape.nameX, 0.026f}, .height = 0.052f, .z = 1});
    c.text("ItemNameLabel", gift->text,
           {.at = {shape.nameX, 0.026f}, .height = 0.034f, .z = 2, .outline = {1, {199, 65, 13}}});
    c.text("DayNameLabel1" + number, getLanTextByCode("gui_Sign_In_Label_Day_Splicing_1"),
           {.at = {shape.captionX, 0.205f}, .height = 0.038f, .z = 2, .color = Caption});
    c.text("DayNameLabel2" + number, number,
           {.at = {shape.captionX, 0.163f}, .height = 0.044f, .z = 2, .outline = {1, {169, 62, 47}}});
    c.text("DayNameLabel3" + number, getLanTextByCode("gui_Sign_In_Label_Day_Splicing_2"),
           {.at = {shape.captionX, 0.117f}, .height = 0.038f, .z = 2, .color = Caption});
    // On a signed day the stamp takes the place of the icon.
    c.item("ItemSpr", gift->icon,
           {.at = Days[day - 1].icon, .height = Days[day - 1].iconHeight, .z = 1, .hidden = isSigned(day)});
    if (isSigned(day)) stamp(c, shape, day == todayIndex);
}

// --- Claiming -------------------------------------------------------------------------------------------------------

void SignLayout_UI::GetBtnEvent() {
    log::debug("20220114 %s", requestBody(todayIndex, int(Plain), g_signedStatus));
    log::debug("20220114 %d", todayIndex);
    claim(Plain);
}

void SignLayout_UI::watchAd() {
    // The doubled claim hangs on the callback handed to play; starting the ad claims nothing yet.
    // The callback uses this window, hence whileOnStage.
    AdManager::getInstance()->play(AdManager::SignIn, 0, whileOnStage(*this, [this] {
                                       track("ad_watch_end");
                                       claim(Doubled);
                                   }));
    track("ad_watch");
}

void SignLayout_UI::claim(Claim how) {
    // Both the cell and the ad lead here. The first call sets the flag and any later one returns,
    // so a window sends one claim at most.
    if (std::exchange(_claiming, true)) return;
    g_sign_ads = how == Doubled;
    // The ad's button goes at once, since the window still stands for a moment while the stamp is
    // pressed.
    for (const char* name : {"GetBtn", "AdIcon", "GetBtnLabel"}) child("TaskLayout")->removeChild(name);
    // todayIndex counts from 1, the marks from 0. The mark must be set before the cells are
    // rebuilt, because that is what makes today's show its stamp. g_signedStatus isn't changed
    // here.
    signMarks[size_t(todayIndex - 1)] = true;
    CreateInnerLayout();
    // The 0.9 s leave time for the stamp, which takes 0.5 s, before the window goes.
    runAction(sequence(delay(ClaimSeconds), call([this, how] {
                           requestFor(parent(), 924, todayIndex, int(how));
                           // Request and timer belong to the parent because this window is removed
                           // in the next step. After 10 s without a new sign-in window to cancel
                           // it, the timer ends the task, so the arrival doesn't hang on a lost
                           // answer.
                           parent()->scheduleOnce(Waiting, ReplyPatience, [](float) { finishSignIn(); });
                       }),
                       removeSelf()));
}

void SignLayout_UI::createGetRewardLayout(int diamonds, int coins) {
    // Set before the window is drawn: CreateSignLayout and the cells read it to leave out the
    // claim and the ad and to show the way out.
    _showsReward = true;
    CreateSignLayout();
    ActivityGetRewardLayout* const reward =
        ActivityGetRewardLayout::popupGetRewardWindow(Gains{.diamonds = diamonds, .coins = coins});
    // If no reward window opens, this one simply stays in view, with its close button.
    if (!reward) return;
    child("TaskLayout")->setVisible(false);
    reward->setOnCloseCb(whileOnStage(*this, [this] { child("TaskLayout")->setVisible(true); }));
}

int SignLayout_UI::coinsOf(int day) {
    const std::vector<std::string> fields = rewardOf(day);
    return fields.empty() ? 0 : table::toInt(fields[Coins]);
}

bool SignLayout_UI::isUnderWay() { return TaskQueue::getInstance()->isRunning(ArrivalTask); }

void SignLayout_UI::finishSignIn() {
    // Both close and the timer may come here. Once the task has ended it no longer counts as
    // running, so a second call does nothing.
    if (!isUnderWay()) return;
    g_dailySignFinish = true;
    showHubInterface();
    dispatchEvent(Events::ResourcesChange);
    TaskQueue::getInstance()->finishTask(ArrivalTask);
}

void SignLayout_UI::close() {
    finishSignIn();
    removeFromParent();
    askForEvents();
}

void SignLayout_UI::askForEvents() {
    request(892);
    request(800);
}
