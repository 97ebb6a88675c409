/*
 * Shows a sign-in calendar with one cell per day, holding the day's rewards and either a claim
 * button or a label. What it shows comes from globals: the signed status of the days, whether
 * today is signed, and one reward text per day. readDayStates() has to run before cells are built,
 * because stateOf() relies on what it stored. A tap on the button sends a request;
 * receiveSignCallBack() shows the gains and replaces that one cell, while stateRenewed() builds
 * the whole content again.
 */
#include "events/ActivityLayout_signIn.h"

#include "data/Table.h"
#include "engine/stage/Director.h"
#include "events/RewardFloat.h"
#include "frame/basics/Language.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "net/OpenRequests.h"

namespace {

constexpr int ActivityId = 4;
constexpr int SignToday = 891;

const EventFrame frame{
    .atlasGroup = "ActivitySignIn",
    .languageAtlas = "ActivityLayout_SignIn_Sprite_Lan",
    .task = "ActivitySignIn",
    .rules = {"ActivityLayout_signIn_descBg.png",
              "ActivityLayout_signIn_descDashLine.png",
              "ActivityLayout_signIn_descCloseBtn.png",
              "gui_Activtiy_2_Title_Explanation",
              {{"gui_Activity_1_Label_Explanation_1"}, {"gui_Activity_1_Label_Explanation_2"}},
              Sounds::Click,
              Sounds::HideWindow},
    .shieldFades = true,
};

// "diamonds.tiles.items.coins.stamina.minutes"; nothing for any other text.
Gains gainsOf(int day) {
    const std::vector<std::string> parts = SplitString(g_activityDailySignRewardStr[day], ".");
    if (parts.size() != 6) return {};
    return {.diamonds = table::toInt(parts[0]),
            .coins = table::toInt(parts[3]),
            .stamina = table::toInt(parts[4]),
            .staminaMinutes = table::toInt(parts[5]),
            .items = parts[2],
            .tiles = parts[1]};
}

// The order of the rows matters: createOneDayReward() draws only the first three, so whatever
// comes later here is left out first. A count of 0 adds no row.
std::vector<RewardRow> rowsOf(const Gains& gains) {
    std::vector<RewardRow> rows;
    const auto counted = [&](const char* icon, int count) {
        if (count != 0) rows.push_back({icon, numbered("x", count)});
    };
    const auto listed = [&](const char* kind, const std::string& list) {
        // "0" stands for an empty list. Without this test it would be taken for an entry without a
        // count and add an empty row.
        if (list == "0") return;
        for (const std::string& entry : SplitString(list, ",")) {
            const std::vector<std::string> parts = SplitString(entry, "-");
            // With the kind "tile", "3-2,8-1" gives tile3.png with a count of 2 and tile8.png with
            // a count of 1. An entry of another form still takes a place, as an empty row.
            rows.push_back(parts.size() == 2
                               ? RewardRow{kind + parts[0] + ".png", numbered("x", table::toInt(parts[1]))}
                               : RewardRow{});
        }
    };
    counted("diamond.png", gains.diamonds);
    listed("tile", gains.tiles);
    listed("item", gains.items);
    counted("coin.png", gains.coins);
    counted("stamina.png", gains.stamina);
    if (gains.staminaMinutes != 0)
        rows.push_back({"staminaUnlimited.png",
                        std::to_string(gains.staminaMinutes) + getLanTextByCode("gui_Main_Interface_Label_Minute")});
    return rows;
}

void createRewardItem(const Canvas& cell, int number, Vec2 at, const RewardRow& row) {
    const Canvas c =
        cell.in(cell.box(numbered("rewardItem", number), {.at = at, .height = 0.119f, .width = 0.119f, .z = 1}));
    // The depths stack the parts: the icon lies above the background, the highlight over the icon,
    // and the count on top.
    c.picture("bg", "ActivityLayout_signIn_itemBg.png", {.at = c.middle(), .height = 0.105f});
    c.picture("highLight", "ActivityLayout_signIn_itemHighLight.png", {.at = c.middle(), .height = 0.105f, .z = 2});
    c.item("itemImg", row.icon, {.at = c.middle(), .longer = 0.08f, .z = 1});
    c.text("numLabel", row.count, {.at = {c.middle().x, 0.002f}, .height = 0.032f, .z = 3, .color = {53, 83, 97}});
}

}  // namespace

const Table<activity_signClass> readActivitySignInfo{{"day", &activity_signClass::day},
                                                     {"item", &activity_signClass::item}};

ActivityLayout_signIn::ActivityLayout_signIn() : EventWindow(frame) {}

bool ActivityLayout_signIn::init() {
    if (!EventWindow::init()) return false;
    // createContent() asks stateOf() for each cell, so the states have to be there first.
    readDayStates();
    createContent();
    AudioMgr::playEffect(Sounds::ShowWindow);
    return true;
}

void ActivityLayout_signIn::readDayStates() {
    _dayStates = SplitString(g_activitySignedStatus, ",");
    // The first "0" is the next day to sign. If today is signed already, today is the day before
    // it: "1,1,0,0" gives index 2 while today is unsigned and 1 afterwards. With no "0" left the
    // index keeps its old value, which does no harm for days marked "1", as stateOf() answers
    // Signed before it looks at the index.
    const auto open = std::ranges::find(_dayStates, "0");
    if (open != _dayStates.end()) _todayIndex = int(open - _dayStates.begin()) - (g_activityTodaysigned == "1");
}

ActivityLayout_signIn::Day ActivityLayout_signIn::stateOf(int day) const {
    // There may be more reward texts than states; a day without a state is treated as still to
    // come.
    if (day >= int(_dayStates.size())) return Day::Later;
    if (_dayStates[day] == "1") return Day::Signed;
    // One day at most can be claimed: the first open one, and only while today is unsigned. Other
    // open days wait.
    return day == _todayIndex && g_activityTodaysigned == "0" ? Day::Claimable : Day::Later;
}

void ActivityLayout_signIn::createContent() {
    const Canvas c = newContent();
    c.shade(0).setName("mask");
    c.picture("bg", "ActivityLayout_signIn_BG.png", {.at = {0.889f, 0.5f}, .height = 1});
    c.picture("bg", "ActivityLayout_signIn_bgSeabirds.png", {.at = {1.341f, 0.871f}, .height = 0.141f});
    c.picture("title", languagePicture("ActivityLayout_signIn_title_Lan"),
              {.at = {0.493f, 0.87f}, .height = 0.177f, .z = 2});
    c.picture("actDateBg", "ActivityLayout_signIn_actDateBg.png", {.at = {1.013f, 0.82f}, .height = 0.0485f, .z = 1});
    c.button("descBtn", "ActivityLayout_signIn_descBtn.png", {.at = {0.925f, 0.879f}, .height = 0.043f, .z = 1},
             [this] { popupDescWindow(); });
    c.text("actDate", periodText(ActivityId),
           {.at = {1.013f, 0.823f}, .height = 0.032f, .z = 1, .font = {Fonts::Title, 15}, .color = {55, 83, 104}});
    c.button("closeBtn", "ActivityLayout_signIn_closeBtn.png",
             {.at = {1.567f, 0.841f}, .height = 0.105f, .z = 4, .sound = Sounds::HideWindow},
             [this] { disAppearAction(); });
    c.picture("coconut", "ActivityLayout_signIn_coconut.png", {.at = {1.666f, 0.205f}, .height = 0.209f, .z = 4});
    for (int day = 0; day < int(g_activityDailySignRewardStr.size()); ++day) createOneDayReward(c, day);
}

void ActivityLayout_signIn::createOneDayReward(const Canvas& content, int day) {
    // The index is the number of rewards, from 0 to 3: one stands in the middle, two side by side,
    // three as one above two.
    static const std::vector<Vec2> places[] = {// from the cell's axis, by the number of rewards
                                               {},
                                               {{0, 0.247f}},
                                               {{-0.053f, 0.247f}, {0.053f, 0.247f}},
                                               {{0, 0.315f}, {-0.053f, 0.189f}, {0.053f, 0.189f}}};
    const Day state = stateOf(day);
    // Cells stand 0.236 apart: day 0 at 0.186, day 2 at 0.658. Their names count from 1, and
    // receiveSignCallBack() finds a cell by that name.
    const Canvas c =
        Canvas(content.box(numbered("day", day + 1),
                           {.at = {0.186f + 0.236f * day, 0.506f}, .height = 0.542f, .width = 0.258f, .z = 2}))
            .with(Fonts::Title);
    const Vec2 middle = c.middle();
    // The picture with "claimed" in its name marks the day that can be claimed now. A signed day
    // has the plain one, with a mask over it.
    c.picture("bg",
              state == Day::Claimable ? "ActivityLayout_signIn_dayRewardBg_claimed.png"
                                      : "ActivityLayout_signIn_dayRewardBg.png",
              {.at = middle, .height = 0.562f});
    c.text("title", getLanTextByCode(numbered("gui_Activity_1_Label_", day + 1)),
           {.at = {middle.x, 0.446f}, .height = 0.056f, .z = 1, .outline = {1, {199, 112, 0}}, .shrink = 0.2f});
    const std::vector<RewardRow> rows = rowsOf(gainsOf(day));
    // Limits the layout to three places: with five rows the last two aren't drawn. There are never
    // more places than rows, so `rows[i]` below stays in range.
    const std::vector<Vec2>& shown = places[std::min<size_t>(rows.size(), 3)];
    for (int i = 0; i < int(shown.size()); ++i) createRewardItem(c, i + 1, shown[i] + Vec2{middle.x, 0}, rows[i]);
    createClaimLayout(c, state, day + 1);
    // Depth 5 puts the mask above the claim area, which has depth 3.
    if (state == Day::Signed)
        c.picture("mask", "ActivityLayout_signIn_dayRewardMask.png", {.at = middle, .height = 0.562f, .z = 5});
}

void ActivityLayout_signIn::createClaimLayout(const Canvas& cell, Day state, int dayNumber) {
    const Canvas c =
        cell.in(cell.box("claim", {.at = {cell.middle().x, 0.067f}, .height = 0.072f, .width = 0.225f, .z = 3}));
    // Signed and later days get only a label, so a request can start from the claimable cell
    // alone.
    if (state != Day::Claimable) {
        c.text("label",
               getLanTextByCode(state == Day::Signed ? "gui_Activity_1_Btn_Received" : "gui_Activity_1_Btn_Unclaimed"),
               {.at = c.middle(), .height = 0.045f, .z = 1, .color = {219, 135, 26}});
        return;
    }
    // Captures only the number and not the window, so the handler uses nothing that belongs to the
    // window.
    c.button("btn", "ActivityLayout_signIn_claimBtnBase.png", {.at = c.middle(), .height = 0.09f}, [dayNumber] {
        // Tested again at the tap, because the button was built earlier and today may have been
        // signed since. The second test holds a repeated tap back while the answer to the first is
        // still owed.
        if (g_activityTodaysigned == "0" && !isAnswerOwed(nullptr, SignToday))
            requestFor(runningScene(), SignToday, dayNumber, ActivityId);
    });
    c.text("label", getLanTextByCode("gui_Activity_1_Btn_Get"),
           {.at = c.middle(), .height = 0.045f, .z = 1, .outline = {1, {180, 60, 60}}});
}

void ActivityLayout_signIn::stateRenewed() {
    // A new status can move the claimable day, so the states are read again and every cell is
    // rebuilt from them.
    readDayStates();
    createContent();
}

void ActivityLayout_signIn::receiveSignCallBack(int dayNumber) {
    // The globals have to hold the new status before this is called, or the cell would be rebuilt
    // in its old state.
    readDayStates();
    Node& content = *child("content");
    Node* const old = content.child(numbered("day", dayNumber));
    // `dayNumber` counts from 1, the reward texts from 0. Leaving here for a missing cell or a
    // number past the last text keeps the index below in range, and no reward window opens.
    if (!old || dayNumber > int(g_activityDailySignRewardStr.size())) return;
    ActivityGetRewardLayout::popupGetRewardWindow(gainsOf(dayNumber - 1));
    // The old cell stays for another 0.2 seconds beside its replacement. Renaming it frees the
    // "day" name, so that a later lookup finds the new cell and not the one about to go.
    old->setName("tempRemove");
    old->runAction(sequence(delay(0.2f), removeSelf()));
    createOneDayReward(Canvas(content), dayNumber - 1);
}
