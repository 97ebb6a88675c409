/*
 * Shows today's challenge with its goal, bans, limit and props, and starts its level. init takes
 * the first challenge from the global list, loads what it needs and draws the window; after that
 * the resource row is redrawn whenever resources change. The start button may first bring up a
 * warning that the extra rewards are used up, and then tryStart sends the request at most once in
 * five seconds. The replies go to the handlers of the base class, and prepareLevel puts the
 * challenge shown into the globals from which the level is built.
 */
#include "levelselect/RandomChallengeLayout_UI.h"

#include "data/level/LevelKinds.h"
#include "engine/stage/Director.h"
#include "engine/system/Settings.h"
#include "frame/basics/Language.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Stamina.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/Popups.h"
#include "levelselect/Levels.h"
#include "levelselect/Look.h"
#include "levelselect/Upgrades.h"
#include "net/OpenRequests.h"
#include "offers/DiamondLack.h"

namespace {

// Only shown, after the slash in the resource row. Whether the warning comes up depends on
// g_player_extraRewardTime alone.
constexpr int maxExtraRewardTimes = 10;
constexpr double StartGapSeconds = 5;
constexpr const char* Panel = "randomChallenge";
constexpr const char* Warning = "extraLackWindow";

// With the user and the date in the key, a tick holds for one player and one day; the next day
// finds nothing stored and warns again.
std::string todaysWarningKey() { return g_userID + ":" + utils::getShortDate() + "extraWindow"; }

// Whatever is neither 2 nor 3 reads as easy.
std::string difficultyText(int difficulty) {
    return getLanTextByCode(difficulty == 2   ? "gui_RandomChallenge_Difficult_Normal"
                            : difficulty == 3 ? "gui_RandomChallenge_Difficult_Hard"
                                              : "gui_RandomChallenge_Difficult_Easy");
}

// Until the next point, as the bar beneath has it, or of unlimited stamina.
std::string staminaTime() {
    // Rounds up, so that the last seconds don't show as 0 minutes: 60 seconds give 1, and 61 give
    // 2. Dividing by a whole 60 would cut the fraction off before ceil sees it.
    const auto minutesIn = [](int seconds) { return int(std::ceil(seconds / 60.)); };
    // Milliseconds here, seconds below: 90500 becomes 90 seconds and then 2 minutes.
    if (g_endLess_power) return minutesText(minutesIn(g_endLess_staminaRemainTime / 1000));
    const HubInterface* const hub = hubInterfaceIn(runningScene());
    return staminaTimeText(hub ? hub->staminaMinutesLeft() : minutesIn(g_player_nextStaminaRestoreSec));
}

const char* tickBox(bool isTicked) {
    return isTicked ? "RandomChallengeLayout_lackWindowTipsBtnChoosed.png"
                    : "RandomChallengeLayout_lackWindowTipsBtn.png";
}

}  // namespace

// The art prefix is joined straight to the names of the prop pictures, as in
// "RandomChallengeLayout_addItemBtn.png", so it needs its underscore. The stamina icon is the same
// picture that createRes gives the fourth box.
RandomChallengeLayout_UI::RandomChallengeLayout_UI()
    : LevelPropsLayout(Place::Challenge, {.art = "RandomChallengeLayout_",
                                          .startPanel = Panel,
                                          .staminaIcon = "RandomChallengeLayout_resLogo3.png",
                                          .propAt = {0.03f, 0.04f}}) {}

bool RandomChallengeLayout_UI::init() {
    // Must come first, since front() below may not be called on an empty list. The player gets a
    // tip instead of a window.
    if (g_randomChallengeStageInfo.empty()) {
        GlobalTipsLayer(getLanTextByCode("gui_RandomChallenge_None"));
        return false;
    }
    if (!LevelPropsLayout::init()) return false;
    listen(Events::ResourcesChange, [this](const EventData&) { createRes(); });
    g_currentLayout = "challenge";
    // Kept for as long as the window stands, so a list that is replaced meanwhile doesn't alter
    // what is shown.
    challengeInfo = g_randomChallengeStageInfo.front();
    // Has to be set before createContent, because the prop cases ask by this global whether the
    // shop forbids a prop.
    g_game_stage = challengeInfo->stageId;
    loadFixedResources();
    createContent();
    return true;
}

void RandomChallengeLayout_UI::loadFixedResources() {
    _atlasGroup = "RandomChallengeLayout";
    _extraAtlases = {"Temp_ChoosePartLayout", "loseLimit", inLanguage("RandomChallengeLayout_Lan")};
    loadAssets();
    // Anything stored but "0" means that the player has turned the warning off for today.
    extraWindowFlag = settings::getText(todaysWarningKey(), "0") != "0";
    loadUpgradeTables(challengeInfo->stageId);
}

void RandomChallengeLayout_UI::consumeServerMsg() {
    takeReplies(this, {
                          startReply(),
                          staminaReply(),
                      });
}

// --- The window ---------------------------------------------------------------------------------------------------

void RandomChallengeLayout_UI::createContent() {
    // 0.889 is half of 16 / 9, so the panel is centred in a 16:9 picture of height 1.
    const Canvas c(Canvas(*this).box(Panel, {.at = {0.889f, 0.5f}, .height = 1, .width = 0.97f, .z = 1}));
    // Twice the height and, at 16:9, twice the width of the picture, so that wider or taller
    // screens are covered to their edges.
    c.panel("mask", {.at = c.middle(), .height = 2, .width = 3.556f});
    c.button("closeBtn", "RandomChallengeLayout_backBtn.png",
             {.at = {0.906f, 0.87f}, .height = 0.113f, .z = 9, .zoom = true}, [this] {
                 // Goes through leave because a start may be under way: closing at once would take
                 // the window from under the answer and the level that follows it.
                 leave([this] {
                     g_ad_couldMysteryGiftShow = false;
                     g_currentLayout = "mainScene";
                     backBtnTouch();
                 });
             });
    c.picture("rightInfoBase", "RandomChallengeLayout_base.png", {.at = {0.485f, 0.458f}, .height = 0.87f});
    c.picture("createTitle", languagePicture("RandomChallengeLayout_titleLan"),
              {.at = {0.488f, 0.869f}, .height = 0.118f, .z = 1});
    c.picture("secondTitleBase", "RandomChallengeLayout_secondTitleBase.png",
              {.at = {0.248f, 0.765f}, .height = 0.09f, .z = 1});
    c.text("secondTitleLabel", levels::shopName(challengeInfo->stageId, "悠然午后"),
           {.at = {0.25f, 0.758f}, .height = 0.054f, .z = 2, .outline = {1, look::Clay}, .shrink = 0.26f});
    c.picture("difficultyBase", "RandomChallengeLayout_difficultyBase.png",
              {.at = {0.778f, 0.767f}, .height = 0.058f, .z = 1});
    c.text("difficultyLabel", difficultyText(challengeInfo->difficulty),
           {.at = {0.778f, 0.767f}, .height = 0.042f, .z = 2, .outline = {2, {91, 31, 126}}, .shrink = 0.15f});
    createGoal(c);
    // Comes after the panel box, which createItem needs as the start panel.
    createItem({0.47f, 0.318f});
    createStartButton(c, {0.47f, 0.164f}, "RandomChallengeLayout_beginBtn.png",
                      "RandomChallengeLayout_beginStamina.png", [this] { beginBtnTouch(); });
    createRes();
}

// The goal reads as one line, "[icon x20]", but is made of separate pieces at fixed places.
void RandomChallengeLayout_UI::createGoal(const Canvas& c) const {
    const stageLvlInfoClass& level = *challengeInfo;
    c.text("goalLabel1", getLanTextByCode("gui_Select_Level_Label_Goal") + ":[",
           {.at = {0.288f, 0.653f}, .height = 0.04f, .anchor = look::Left, .z = 2, .color = look::Brown});
    c.item("goalLogo", levels::goalIcon(level.targetType, "Temp_ChoosePartLayout_gold.png"),
           {.at = {0.51f, 0.653f}, .height = 0.045f, .z = 2});
    // Kept to a width of 0.092 from 0.545, a long number ends at 0.637, just before the closing
    // bracket at 0.642.
    c.text("goalNumLabel", "x" + std::to_string(level.targetNum),
           {.at = {0.545f, 0.65f},
            .height = 0.05f,
            .anchor = look::Left,
            .z = 2,
            .outline = {2, look::Amber},
            .shrink = 0.092f});
    c.text("goalLabel2", "]",
           {.at = {0.642f, 0.653f}, .height = 0.04f, .anchor = look::Left, .z = 2, .color = look::Brown});

    // What isn't known keeps its place empty.
    const std::vector<std::string> bans = utils::strSplit(level.failType, ",");
    for (size_t i = 0; i < bans.size(); ++i) {
        const int rule = utils::toInt(bans[i]).value_or(Fail::None);
        if (rule < Fail::Discarded || rule > Fail::Spoiled) continue;
        // Centres the row on 0.478: one ban stands there, and three stand at 0.358, 0.478 and
        // 0.598.
        const float x = 0.478f - float(bans.size() - 1) * 0.06f + float(i) * 0.12f;
        c.item("failLogo", levels::failIcon(rule), {.at = {x, 0.555f}, .height = 0.07f, .z = 2});
    }

    const std::string unit = level.limitType == Limit::Time ? getLanTextByCode("gui_Select_Level_Label_Second") : "";
    // The picture is named after the type's number, so a new type of limit needs a picture with
    // its number.
    c.item("createLimit", "RandomChallengeLayout_limit" + std::to_string(level.limitType) + ".png",
           {.at = {0.377f, 0.467f}, .height = 0.084f, .z = 2});
    c.text("limitLabel", std::to_string(level.limitNum) + unit,
           {.at = {0.485f, 0.463f}, .height = 0.042f, .z = 2, .outline = {2, {74, 54, 30}}});
}

// Runs again at every change of resources, so each piece is removed by name before it is drawn;
// otherwise the old ones would stay beneath the new.
void RandomChallengeLayout_UI::createRes() {
    constexpr Color Rust{164, 68, 0};
    constexpr float Y = 0.962f;
    const struct {
        float x;
        bool isWide;
        std::string text;
    } boxes[]{
        {0.078f, true, std::to_string(g_player_challenge)},
        {0.35f, false, std::to_string(g_player_extraRewardTime) + "/" + std::to_string(maxExtraRewardTimes)},
        {0.545f, true, std::to_string(g_player_gold)},
        {0.798f, false, staminaTime()},
    };

    Node& panel = *child(Panel);
    const Canvas c(panel);
    // A box's place in the list is also the number of its icon, resLogo0 to resLogo3, so
    // reordering the list swaps the icons.
    for (int i = 0; const auto& [x, isWide, text] : boxes) {
        const std::string number = std::to_string(i++);
        for (const char* stem : {"caseBase", "resLogo", "resLabel"}) panel.removeChild(stem + number);
        c.picture("caseBase" + number,
                  isWide ? "RandomChallengeLayout_caseBase1.png" : "RandomChallengeLayout_caseBase2.png",
                  {.at = {x, Y}, .height = 0.044f, .anchor = look::Left, .z = 7});
        c.picture("resLogo" + number, "RandomChallengeLayout_resLogo" + number + ".png",
                  {.at = {x, Y}, .height = 0.062f, .z = 8});
        c.text("resLabel" + number, text,
               {.at = {x + (isWide ? 0.1f : 0.075f), Y}, .height = 0.032f, .z = 8, .outline = {1, Rust}});
    }
    panel.removeChild("staminaLabel");
    // Stamina may be a fraction and is cut, not rounded: 4.9 shows as 4, since the fifth point
    // isn't there yet.
    c.text("staminaLabel", g_endLess_power ? "∞" : std::to_string(int(g_player_stamina)),
           {.at = {0.827f, 0.947f}, .height = 0.038f, .z = 8, .color = Rust, .outline = {2, White}});
}

// The shields hang on the parent and would outlive this window, so they are taken off while
// parent() can still be asked. Removing the window comes last, because nothing here may touch it
// afterwards.
void RandomChallengeLayout_UI::backBtnTouch() {
    for (const char* shield : {"ChoosePartLayout_UI_shieldLayer", "RandomChallengeLayout_shieldLayer", "shieldLayer"})
        parent()->removeChild(shield);
    AudioMgr::playEffect(Sounds::HideWindow);
    showHubInterface();
    g_main_choosePartShield = false;
    removeFromParent();
}

void RandomChallengeLayout_UI::diamondLackWindow() {
    openDiamondLackWindow(*this, {{DiamondLackName, "RandomChallengeLayout_promptBase.png",
                                   "RandomChallengeLayout_backBtn.png", Fonts::Plain},
                                  "RandomChallengeLayout_redBtn.png"});
}

// --- Start --------------------------------------------------------------------------------------------------------

void RandomChallengeLayout_UI::beginBtnTouch() {
    // Asks directly and not through tryStart, so the five seconds don't begin to run, and a player
    // who gets stamina can start at once.
    if (lacksStamina()) {
        AudioMgr::playEffect(Sounds::ShowWindow);
        requestStart();
    } else if (g_player_extraRewardTime <= 0 && !extraWindowFlag) {
        createExtraLackWindow();
    } else {
        tryStart();
    }
}

// A start at second 100 blocks further ones until 105. The sound plays even for a touch that is
// refused, and the result tells the warning whether it may close.
bool RandomChallengeLayout_UI::tryStart() {
    AudioMgr::playEffect(look::StartSound);
    if (director::time() < nextStartTime) return false;
    nextStartTime = director::time() + StartGapSeconds;
    requestStart();
    return true;
}

void RandomChallengeLayout_UI::sendStartRequest() { requestFor(this, 301, 0, 0); }

void RandomChallengeLayout_UI::prepareLevel() {
    // The base goes first, so that the values set below are the ones that last.
    LevelPropsLayout::prepareLevel();
    g_randomChallengeStageInfo = {challengeInfo};  // the one on the screen, should another have come meanwhile
    g_game_stage = challengeInfo->stageId;
    // The levels of a shop count from 1, so 0 matches none of them.
    g_game_lvl = 0;
    g_game_enterType = Entry::Challenge;
}

void RandomChallengeLayout_UI::createExtraLackWindow() {
    // Keeps a second warning from being laid over the first, and leaves one child by this name for
    // the buttons to find.
    removeChild(Warning);
    const Canvas c(Canvas(*this).box(Warning, {.at = {0.889f, 0.5f}, .height = 0.608f, .width = 0.914f, .z = 9}));
    c.shade(128);
    c.picture("createBase", "RandomChallengeLayout_windowBase2.png",
              {.at = {0.454f, 0.3025f}, .height = 0.605f, .z = 1});
    c.button("closeBtn", "RandomChallengeLayout_backBtn.png",
             {.at = {0.867f, 0.556f}, .height = 0.108f, .z = 4, .zoom = true, .sound = Sounds::ShowWindow},
             [this] { removeChild(Warning); });
    c.text("titleLabel", getStartLanTextByCode("gui_Network_Loading_Title_Warning"),
           {.at = {0.096f, 0.532f},
            .height = 0.086f,
            .anchor = look::Left,
            .z = 2,
            .font = {Fonts::Title},
            .outline = {2, look::Rust}});
    c.text("textLabel_1", getLanTextByCode("gui_RandomChallenge_Hint_Text"),
           {.at = {0.452f, 0.356f},
            .height = 0.046f,
            .z = 5,
            .color = look::Cocoa,
            .align = Align::Center,
            .wrap = 0.55f});
    c.text("tipsLabel", getLanTextByCode("gui_RandomChallenge_Today_Hint"),
           {.at = {0.37f, 0.183f},
            .height = 0.035f,
            .anchor = look::Left,
            .z = 5,
            .font = {Fonts::Title},
            .color = {135, 114, 100}});
    c.button("tipsBtn", tickBox(extraWindowFlag), {.at = {0.326f, 0.181f}, .height = 0.044f, .z = 4, .zoom = true},
             [this] {
                 // Held in the window only. It is written to the settings by the button that goes
                 // on, so a tick followed by closing the warning lasts no longer than this window.
                 extraWindowFlag = !extraWindowFlag;
                 child(Warning)->child<Button>("tipsBtn")->setPictures(tickBox(extraWindowFlag));
             });
    c.button("redBtn", "RandomChallengeLayout_redBtn.png",
             {.at = {0.443f, 0.09f}, .height = 0.0985f, .z = 4, .zoom = true, .costly = true}, [this] {
                 // Stored before the start is tried, so the choice is kept even when tryStart
                 // refuses.
                 if (extraWindowFlag) settings::setText(todaysWarningKey(), "1");
                 // If the touch came too early the warning stays open, and the player can press
                 // again.
                 if (tryStart()) removeChild(Warning);
             });
    c.text("btnLabel", getLanTextByCode("gui_RandomChallenge_Btn_Continue"),
           {.at = {0.443f, 0.09f}, .height = 0.06f, .z = 5, .outline = {1, {161, 49, 0}}, .shrink = 0.23f});
}
