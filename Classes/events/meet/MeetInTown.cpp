/*
 * Draws the window from _state and carries its requests: an assist for a finished task, and claims
 * of a shared gift or of the player's own offer. init fills _state from the tables and
 * g_meetInTownInfo, then builds the content and animates it. A tap sends a request, update picks
 * up the answer, and the receive methods change _state, write it back to the global and build the
 * content anew. The entry animation is started by init alone, so later rebuilds appear at once.
 */
#include "events/meet/MeetInTown.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "events/RewardFloat.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"

namespace {

// An answer is numbered ten times its request plus 1, which is why update waits for 8011 and 8031.
constexpr int Claim = 801, Assist = 803;
enum Prize { SharedGift = 1, OwnOffer };  // the first argument of a claim
// The order has to be that of the task rows: sendAssistCmd sends the word at the index of the row,
// and receiveAssist finds the index again from the word.
constexpr const char* taskKinds[] = {"loginDays", "sentStamina", "passLvl"};
// This gift has a picture of its own, and its bubble shows a text instead of a list of rewards.
constexpr int FinalGift = MeetState::Gifts - 1;
// In seconds. A release before this claims the gift; a longer hold opens its bubble.
constexpr float LongPress = 0.2f;
// Marks the delayed bubble, so that pressGift can stop it by this number when the finger lifts.
constexpr int PressTag = 8525;
constexpr Color Grey{103, 103, 103}, Brown{158, 93, 89};

const EventFrame frame{
    .atlasGroup = "MeetInTown",
    .languageAtlas = "MeetInTown_Sprite0_Lan",
    .task = "ActivityMeetInTown",
    .rules = {"MeetInTown_descWindow_bg.png",
              "MeetInTown_descWindow_dashLine.png",
              "MeetInTown_descWindow_closeBtn.png",
              "gui_Activtiy_2_Title_Explanation",
              {{"gui_Activity_6_Label_Explanation"}}},
    .pops = false,
};

// Two seconds of rest, then five turns of 1/15 second, a third of a second together. The last turn
// ends at 0 degrees, so the picture stands upright while it rests and the next round starts
// without a jump.
ActionPtr shake() {
    std::vector<ActionPtr> steps = actionList(delay(2));
    for (const float degrees : {-9.f, 3.f, -10.f, 7.f, 0.f}) steps.push_back(rotateTo(1 / 15.f, degrees));
    return forever(sequence(std::move(steps)));
}

std::vector<RewardsData> convertToRewardsData(const MeetInTown_reward& gift) {
    std::vector<RewardsData> rewards{{"G", gift.gold, "MainInterfaceLayout_UI_CoinnormalSpr.png"},
                                     {"D", gift.diamond, "MainInterfaceLayout_UI_DiamondnormalSpr.png"},
                                     {"S", gift.stamina, "MainInterfaceLayout_UI_CarrotnormalSpr.png"},
                                     {"stamina", gift.staminaLast, "MeetInTown_endLess_carrot.png"}};
    // Zero amounts go out before the items are added, so this test touches the four fixed rewards
    // and leaves the items alone.
    std::erase_if(rewards, [](const RewardsData& reward) { return reward.amount == 0; });
    for (const auto& [id, count] : utils::idNumbers(gift.items))
        rewards.push_back({"item", count, "item" + id + ".png"});
    return rewards;
}

}  // namespace

MeetInTown::MeetInTown() : EventWindow(frame) {}

bool MeetInTown::init() {
    _extraAtlases = {"SettingLayout_Sprite0"};
    if (!EventWindow::init()) return false;
    _state.readTables();
    _state.read(g_meetInTownInfo);
    Canvas(*this).shade(0).setName("mask");
    // The content is drawn from _state, and playEntryAnimation looks up the nodes made here, so
    // the state has to be read before this and the animation started after it.
    createContent();
    playEntryAnimation();
    scheduleUpdate();
    return true;
}

// Runs again after replies and renewals, so what it shows has to come from _state or a global and
// not from the old nodes. playEntryAnimation finds the parts by the names given here; a part that
// is renamed or moved into another panel has to be changed there too.
void MeetInTown::createContent() {
    const Canvas c = newContent();
    c.picture("bg1", "MeetInTown_BG1.png", {.at = {0.273f, 0.5f}, .height = 1});
    c.picture("bg2", "MeetInTown_BG2.png", {.at = {1.467f, 0.5f}, .height = 1});

    const Canvas panel(c.panel("contentLayout", {.at = {0.972f, 0.515f}, .height = 0.81f, .width = 1.417f}));
    panel.picture("bg", "MeetInTown_contentBG.png", {.at = {0.827f, 0.407f}, .height = 0.803f});
    createRewardLayout(panel);
    const Canvas list(panel.panel("takLayout", {.at = {0.986f, 0.26f}, .height = 0.324f, .width = 0.695f}));
    list.picture("taskBg", "MeetInTown_taskBg.png", {.at = {0.349f, 0.166f}, .height = 0.324f});
    for (int index = 0; index < MeetState::Tasks; ++index) createOneTaskLayout(list, index);

    c.picture("kanban", "MeetInTown_kanBan.png", {.at = {0.479f, 0.474f}, .height = 0.948f});
    c.picture("title", languagePicture("MeetInTown_share_title_Lan"), {.at = {0.403f, 0.867f}, .height = 0.216f});
    c.button("descBtn", "MeetInTown_descBtn.png", {.at = {0.698f, 0.923f}, .height = 0.088f},
             [this] { popupDescWindow(); });
    c.button("closeBtn", "MeetInTown_closeBtn.png", {.at = {1.677f, 0.914f}, .height = 0.113f},
             [this] { disAppearAction(); });
    c.picture("subTitle", languagePicture("MeetInTown_subTitle_Lan"), {.at = {0.329f, 0.278f}, .height = 0.154f});
    c.picture("date", languagePicture("MeetInTown_date_Lan"), {.at = {0.258f, 0.183f}, .height = 0.05f});
    createFrontLayout(c);
    c.picture("bubble", "MeetInTown_shareBubble.png",
              {.at = {1.643f, 0.175f}, .height = 0.099f, .hidden = g_share_isGotWeeklyReward});
    c.button("share", "MeetInTown_shareIcon.png", {.at = {1.639f, 0.08f}, .height = 0.083f},
             [this] { createShareLayout(); });
}

void MeetInTown::createRewardLayout(const Canvas& panel) {
    const Canvas c(panel.panel("rewardLayout", {.at = {0.992f, 0.565f}, .height = 0.255f, .width = 0.565f}));
    c.picture("bg", "MeetInTown_rewardBG.png", {.at = {0.282f, 0.127f}, .height = 0.255f});
    c.picture("rewardBg", "MeetInTown_rewardBox.png", {.at = {0.195f, 0.106f}, .height = 0.171f});
    const auto offer = _state.offer();
    // With no offer left, the finished mark takes the place of the reward, and there is no claim
    // button. That is why playEntryAnimation tests whether it found one.
    if (!offer) {
        c.picture("finishedMark", "MeetInTown_finishedMark.png", {.at = {0.195f, 0.106f}, .height = 0.1f});
        return;
    }
    // An offer gives either diamonds or a tile, and a diamond amount of 0 means the tile.
    const bool diamonds = offer->diamond != 0;
    const std::string price = std::to_string(offer->singlePoints);
    c.item("reward", diamonds ? "MeetInTown_diamond1.png" : "tile" + offer->tile + ".png",
           {.at = {0.195f, 0.106f}, .longer = 0.14f, .z = 1});
    // The amount shows from two diamonds up; a single diamond or a tile goes without.
    c.text("num", numbered("x", offer->diamond),
           {.at = {0.268f, 0.046f},
            .height = 0.03f,
            .anchor = {1, 0.5f},
            .z = 4,
            .hidden = !diamonds || offer->diamond == 1,
            .color = {252, 243, 220},
            .outline = {2, {56, 10, 6}}});
    // The picture tells whether the points suffice, but the button takes taps either way;
    // sendClaimMyRewardCmd makes the test and sends nothing when they don't.
    c.button("claimState",
             languagePicture(_state.canBuyOffer() ? "MeetInTown_task_claimable_Lan" : "MeetInTown_task_unfinish_Lan"),
             {.at = {0.404f, 0.106f}, .height = 0.13f, .costly = true}, [this] { sendClaimMyRewardCmd(); });
    // With 12 points and a price of 30, the line ends in "(12/30)".
    c.text("progress",
           getLanTextByCode("gui_Activity_6_Label_Reward_1") + price +
               getLanTextByCode("gui_Activity_6_Label_Reward_2") + numbered("(", _state.myPoints) + "/" + price + ")",
           {.at = {0.282f, 0.227f}, .height = 0.047f, .color = {210, 109, 77}, .outline = {2, White}});
}

void MeetInTown::createOneTaskLayout(const Canvas& list, int index) {
    const MeetInTown_task task = _state.task(index);
    // An ID of 0 stands for no task, and its row stays empty.
    if (task.ID == 0) return;
    const int progress = _state.taskProgress[index];
    const bool done = progress >= task.target;
    const Canvas c(list.panel(numbered("task", index),
                              {.at = {0.349f, 0.234f - 0.07f * index}, .height = 0.074f, .width = 0.626f}));
    c.picture("descBg", "MeetInTown_taskDescBg.png", {.at = {0.205f, 0.037f}, .height = 0.047f});
    const std::string count = numbered("(", progress) + numbered("/", task.target) + ")";
    Label& words =
        c.text("taskDesc", task.des + count, {.at = {0.035f, 0.039f}, .height = 0.039f, .anchor = {0, 0.5f}});
    // Tints the count at the end in red and the words before it dark. With "(2/5)" after a
    // description of 10 letters there are 15 letters: 0 to 9 are dark, 10 to 14 red. It is
    // reckoned from the end because the count is plain ASCII, one byte a letter, while the
    // description may hold letters of several bytes, whose size() would not fit.
    for (int i = 0, letters = words.letterCount(); i < letters; ++i)
        words.setLetterColor(i, i < letters - int(count.size()) ? Color{73, 56, 56} : Color{231, 86, 81});

    // The handler is left empty for now, as it needs the caption, which is made after the button.
    Button& button =
        c.button("assistBtn", "MeetInTown_assistBtn_Enabled.png", {.at = {0.518f, 0.036f}, .height = 0.067f}, {});
    Label& caption = c.text(
        "btnLabel", getLanTextByCode(done ? "gui_Activity_6_Label_Assistance" : "gui_Activity_6_Label_Assistance22"),
        {.at = {0.523f, 0.039f}, .height = 0.044f, .outline = {1, done ? Color{162, 45, 45} : Grey}});
    button.setDisabledPicture("MeetInTown_assistBtn_Disabled.png");
    button.setEnabled(done);
    // The button and its caption sit in the same row and are removed together, so the two
    // references hold while the button can be tapped. Once the request is out, the row turns grey
    // without waiting for the answer, which then rebuilds it.
    button.onClick([this, index, &button, &caption] {
        if (!sendAssistCmd(index)) return;
        caption.setText(getLanTextByCode("gui_Activity_6_Label_Assistance23"));
        caption.setOutline(Grey, 1);
        button.setEnabled(false);
    });
}

void MeetInTown::createFrontLayout(const Canvas& content) {
    const Canvas c(content.panel("frontLayout", {.at = {0.889f, 0.103f}, .height = 0.206f, .width = 1.778f}));
    c.picture("bg1", "MeetInTown_frontBar1.png", {.at = {0.333f, 0.154f}, .height = 0.309f});
    c.picture("bg2", "MeetInTown_frontBar2.png", {.at = {1.393f, 0.154f}, .height = 0.309f});
    c.picture("progressBarBg", "MeetInTown_progressBar_BG.png", {.at = {0.889f, 0.073f}, .height = 0.063f});
    c.bar("progressBar", "MeetInTown_progressBar_Bar.png", 100 * _state.fill(),
          {.at = {0.889f, 0.078f}, .height = 0.032f, .z = 1});
    for (int index = 0; index < MeetState::Gifts; ++index) createGiftLayout(c, index);
}

void MeetInTown::playEntryAnimation() {
    constexpr float SlideSeconds = 0.4333f, FillSeconds = 0.5f;
    // Makes a part invisible and hands it back for its action. The part is used without a test, so
    // the path has to exist.
    const auto unseen = [this](const std::string& path) -> Node& {
        Node& node = *find("content/" + path);
        node.setOpacity(0);
        return node;
    };
    for (const char* name : {"bg1", "bg2", "descBtn", "date", "title", "subTitle"})
        unseen(name).runAction(fadeIn(1 / 6.f));
    for (const char* name : {"contentLayout", "kanban"}) {
        Node& node = unseen(name);
        // The goal is read from the node before setX moves it. The panel then starts 0.1 of the
        // unit height to the left and slides back to its own place; with the two lines exchanged
        // it would stay on the left.
        node.runAction(sequence(delay(1 / 15.f), spawn(easeSineInOut(moveTo(SlideSeconds, node.position())),
                                                       easeSineInOut(fadeIn(SlideSeconds)))));
        node.setX(node.position().x - 0.1f * unitHeight());
    }
    // Goes through the children by name, so the gifts are included whatever their number. The two
    // bars, bg1 and bg2, appear in 1/15 second and the rest in 0.4; progressBarBg belongs to the
    // rest, since its name doesn't start with "bg".
    for (const auto& part : find("content/frontLayout")->children())
        unseen("frontLayout/" + part->name()).runAction(fadeIn(part->name().starts_with("bg") ? 1 / 15.f : 0.4f));
    if (Widget* const offer = find<Widget>("content/contentLayout/rewardLayout/claimState"))
        offer->runAction(sequence(delay(SlideSeconds), call([offer] { offer->setCostly(); })));
    LoadingBar& bar = *find<LoadingBar>("content/frontLayout/progressBar");
    // The present percentage is taken as the end of the filling, so the bar may be emptied after
    // this line but not before it.
    bar.runAction(progressFromTo(FillSeconds, 0, bar.percent()));
    bar.setPercent(0);
}

// --- The gifts ------------------------------------------------------------------------------------------------------

void MeetInTown::createGiftLayout(const Canvas& track, int index) {
    // The final gift keeps its own picture in whatever state it is, while the others change from
    // closed to open when claimed. The glowing light is for the others too, and just while they
    // are Claimable; the finished mark is for all of them.
    const MeetState::Gift state = _state.giftStates[index];
    const bool last = index == FinalGift, claimed = state == MeetState::Claimed;
    Layout& gift = track.panel(numbered("giftLayout", index),
                               {.at = {0.312f + 0.38f * index, 0.091f}, .height = 0.155f, .width = 0.123f, .z = 3});
    // The press goes to the panel, which holds the picture, the target and the mark, so a finger
    // on one of these counts for the gift.
    gift.onPress([this, &gift, index](Press step, const Touch&) { pressGift(gift, index, step); });
    const Canvas c(gift);
    c.picture("giftIcon",
              last      ? "MeetInTown_gift_kanban.png"
              : claimed ? "MeetInTown_gift_open.png"
                        : "MeetInTown_gift_unfinished.png",
              {.at = {0.06f, 0.081f},
               .height = last      ? 0.1505f
                         : claimed ? 0.1275f
                                   : 0.125f,
               .z = 1})
        .runAction(shake());
    if (!last && state == MeetState::Claimable) {
        Sprite& light =
            c.picture("giftIconLight", "MeetInTown_gift_claimable.png", {.at = {0.06f, 0.09f}, .height = 0.212f});
        // Two endless actions run side by side on the light: the shake, and a change to half its
        // size and back that takes two seconds.
        light.runAction(shake());
        light.runAction(
            forever(sequence(easeSineIn(scaleTo(1, light.scale() / 2)), easeSineOut(scaleTo(1, light.scale())))));
    }
    c.text("target", std::to_string(_state.gift(index).target),
           {.at = {0.059f, 0.026f}, .height = 0.048f, .z = 4, .outline = {1, {196, 66, 61}}});
    c.picture("finishedMark", "MeetInTown_finishedMark.png",
              {.at = {0.068f, 0.073f}, .height = 0.032f, .z = 5, .hidden = !claimed});
}

// A tap claims it; a finger that rests on it looks inside.
void MeetInTown::pressGift(Node& gift, int index, Press step) {
    // Movement changes nothing, so a finger that slides a little still gets its tap or its look
    // inside.
    if (step == Press::Moved) return;
    if (step == Press::Began) {
        _touchDownTime = wallclock::now();
        // The delay runs on the gift's own node, where the stop below finds it by its tag.
        return utils::runInDelay([this, &gift, index] { popupRewardWindow(placeOf(gift), index); }, LongPress, &gift,
                                 PressTag);
    }
    // Lifted after 0.12 seconds, the finger stops the waiting bubble and sends a claim. Lifted
    // after 0.5, it finds the bubble open since 0.2; the bubble goes and nothing is claimed.
    gift.stopActions(PressTag);
    if (wallclock::now() - _touchDownTime < LongPress) sendClaimRewardCmd(index);
    removeChild(RewardFloat::UsualName);
}

void MeetInTown::popupRewardWindow(Vec2 at, int index) {
    // One bubble at a time: while one is open, a second gift pressed doesn't get its own.
    if (child(RewardFloat::UsualName)) return;
    const RewardFloat bubble(*this, {.tip = at + Vec2{-0.0024f, 0.07f}, .size = {0.2535f, 0.3255f}, .gift = at});
    const std::vector<RewardsData> rewards = convertToRewardsData(_state.gift(index));
    // The final gift has its board sized for one row, since its rewards are not listed.
    bubble.boardFor(index == FinalGift ? 1 : rewards.size(), "MeetInTown_assistBtn_dialogBox.png", 0.326f);
    if (index == FinalGift) {
        bubble.canvas()
            .text("finalReward", getLanTextByCode("gui_Activity_6_Title_4"),
                  {.at = {0.127f, 0.098f},
                   .height = 0.036f,
                   .color = Brown,
                   .outline = {4, White},
                   .align = Align::Center,
                   .sample = "全服助力"})
            .setMaxLineWidth(200);
        return;
    }
    for (int i = 0; i < int(rewards.size()); ++i) {
        // The rows go upwards in steps of 0.085: 0.103, 0.188, 0.273.
        const Canvas c(bubble.canvas().panel("ItemLayout",
                                             {.at = {0.134f, 0.103f + 0.085f * i}, .height = 0.053f, .width = 0.215f}));
        c.picture("itemBg", "MeetInTown_itemBg.png", {.at = {0.044f, 0.026f}, .height = 0.073f});
        c.item("item", rewards[i].iconFrame, {.at = {0.044f, 0.026f}, .height = 0.067f, .z = 2});
        c.text("Label", numbered("*", rewards[i].amount),
               {.at = {0.1f, 0.021f}, .height = 0.042f, .anchor = {0, 0.5f}, .color = Brown, .outline = {2, White}});
    }
}

// --- The server -----------------------------------------------------------------------------------------------------

bool MeetInTown::sendAssistCmd(int index) {
    // False tells the handler of the button that nothing was sent, so the button keeps its look
    // and can be tapped again.
    if (isAnswerOwed(this, Assist) || !_state.taskDone[index]) return false;
    requestFor(this, Assist, taskKinds[index]);
    return true;
}

void MeetInTown::sendClaimRewardCmd(int index) {
    if (isAnswerOwed(this, Claim) || _state.giftStates[index] != MeetState::Claimable) return;
    // Gifts count from 0 here and from 1 in the request, so the second gift is sent as 2. A tap on
    // a gift that is locked or already claimed ends at the test above.
    requestFor(this, Claim, int(SharedGift), index + 1);
}

void MeetInTown::sendClaimMyRewardCmd() {
    if (isAnswerOwed(this, Claim) || !_state.canBuyOffer()) return;
    // The offer is named by its step, where a shared gift is named by its number; the first
    // argument tells the two apart.
    requestFor(this, Claim, int(OwnOffer), _state.singleRewardStep);
}

void MeetInTown::update(float) {
    takeReplies(this, {{8031, [this](const Reply& reply) { receiveAssist(reply); }},
                       {8011, [this](const Reply& reply) { receiveClaim(reply); }}});
}

void MeetInTown::stateRenewed() {
    if (!child("content")) return;  // the poster alone
    // What _state held is replaced by the global, so a change that was not written back there
    // would be lost at this point.
    _state.read(g_meetInTownInfo);
    createContent();
}

void MeetInTown::receiveAssist(const Reply& reply) {
    if (reply.ok()) {
        EventTracking("activity_assist", {"1"});
        // The request carried the word, so the place is looked up again: "sentStamina" is at 1,
        // the second task.
        _state.assist(int(std::ranges::find(taskKinds, reply.asked(0)) - std::begin(taskKinds)));
        refreshMeetInTownGlobalInfo();
    } else {
        log::debug("助力任务未完成");
    }
    // A refusal redraws the content as well, since the tap has already disabled the button and
    // changed its caption.
    if (child("content")) createContent();
}

void MeetInTown::receiveClaim(const Reply& reply) {
    // A refused claim leaves the state and the content as they were.
    if (!reply.ok()) return;
    // The new kanban has a window of its own, which is shown instead of the list of gains.
    if (reply.text(10) == "1") {
        ActivityGetRewardLayout::popupGetNewKankanWindow();
    } else {
        ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(4),
                                                       .coins = reply.integer(5),
                                                       .stamina = reply.integer(6),
                                                       .staminaMinutes = reply.integer(7),
                                                       .items = reply.text(8),
                                                       .tiles = reply.text(9)});
    }
    _state.claim(reply.askedNumber(1));
    // Keeps the claim in the global too, so that the next stateRenewed doesn't bring back the
    // state from before it.
    refreshMeetInTownGlobalInfo();
    if (child("content")) createContent();
}

void MeetInTown::refreshMeetInTownGlobalInfo() const { g_meetInTownInfo = _state.writtenInto(g_meetInTownInfo); }
