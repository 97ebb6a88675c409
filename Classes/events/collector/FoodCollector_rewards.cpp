// The tasks that earn chances, and the presents for the card's lines.
#include "data/Records.h"
#include "engine/base/Log.h"
#include "events/RewardFloat.h"
#include "events/collector/FoodCollector.h"
#include "frame/basics/Texts.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AudioMgr.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"

namespace {

// Replies carry the request's number with a 1 after it: 893 is answered by 8931 and 895 by 8951.
constexpr int ClaimChance = 893, ClaimLine = 895;
// The order ties each key to a task: the key at position 0 belongs to the task with ID 1. The key
// goes out with the claim and is looked up here again when the reply comes, so reordering would
// credit the wrong task.
constexpr const char* taskKeys[] = {"loginDays", "customers", "lvlUpMachine", "passLvl", "dishes", "combos"};
constexpr int MostRefreshes = 999;
constexpr float EffectSeconds = 1 / 3.f;

// Also the node name of the icon on a finished task, by which onReceiveClaim() finds it again.
const char* chanceName(bool stamp) { return stamp ? "seal" : "refresh"; }
const char* chancePicture(bool stamp) {
    return stamp ? "FoodCollector_task_seal.png" : "FoodCollector_task_refresh.png";
}

// Turns one entry into a picture and an amount. "item-7-2" has three parts and gives "item7.png"
// with "*2"; "G-100" gives the coin with "*100"; "S-30" gets the word for minutes after "*30",
// while "stamina" is a plain amount. An unknown kind keeps its amount but has an empty picture
// name, and any other number of parts gives an empty row.
RewardRow rewardRow(const std::string& entry) {
    static const std::map<std::string, std::string> icons{{"G", "FoodCollector_coin.png"},
                                                          {"D", "FoodCollector_diamond.png"},
                                                          {"S", "FoodCollector_stamina.png"},
                                                          {"stamina", "MainInterfaceLayout_UI_CarrotnormalSpr.png"}};
    const std::vector<std::string> parts = SplitString(entry, "-");
    if (parts.size() == 3) return {"item" + parts[1] + ".png", "*" + parts[2]};
    if (parts.size() != 2) return {};
    return {lookUp(icons, parts[0], std::string()),
            "*" + parts[1] + (parts[0] == "S" ? getLanTextByCode("gui_Main_Interface_Label_Minute") : "")};
}

}  // namespace

// --- The server ----------------------------------------------------------------------------------------------------

void FoodCollector::consumeServerMsg() {
    // Serves the log alone; whether a reply is acted on is decided by ok().
    static const std::map<std::string, const char*> refusals{
        {"8931:2", "8931:任务未完成"}, {"8941:3", "8941:印章不够"},   {"8941:2", "8941:请先领取奖励"},
        {"8951:3", "8951:奖励已领取"}, {"8951:2", "8951:奖励未完成"},
    };
    // Wraps each handler in the same steps: log a known refusal, stop if the reply isn't ok, let
    // the handler change the card, then store it. The order lets the handlers leave the saving to
    // this wrapper, and a refused request leaves the card as it was.
    const auto granted = [this](auto&& handle) {
        return [this, handle](const Reply& reply) {
            // The key joins the first two fields, so a reply starting with 8941 and 3 looks up
            // "8941:3".
            if (const auto* why = findIn(refusals, reply.text(0) + ":" + reply.text(1))) log::debug(*why);
            if (!reply.ok()) return;
            handle(reply);
            keepState();
        };
    };
    takeReplies(this, {{8931, granted([this](const Reply& r) { onReceiveClaim(r); })},
                       {8941, granted([this](const Reply& r) { receiveStampOrRefresh(r.text(4)); })},
                       {8951, granted([this](const Reply& r) { onReceiveClaimRewardCmd(r); })}});
}

// --- Tasks ----------------------------------------------------------------------------------------------------------

void FoodCollector::updateTaskLayoutByData() {
    Node& list = *find("content/taskLayout");
    // Rows are rebuilt rather than updated, because a finished task has other nodes than an
    // unfinished one and its icon depends on the whole card.
    list.removeAllChildren();
    for (int position = 0; position < int(_taskInfos.size()); ++position) {
        // Found by ID, so the table's own order doesn't matter. A missing ID leaves a gap in the
        // list, since a row's height follows from its position.
        if (const auto task = findBy(_taskInfos, &FoodCollector_task::ID, position + 1))
            createTaskItem(Canvas(list), position, *task);
    }
}

void FoodCollector::createTaskItem(const Canvas& list, int position, const FoodCollector_task& task) {
    const Canvas c(list.panel(numbered("taskItem", position),
                              {.at = {0.274f, 0.404f - 0.075f * position}, .height = 0.073f, .width = 0.54f}));
    std::string name = task.taskName;
    // The target goes into the translated text, so a taskNum of 5 turns "x" into "5".
    replace_str(name, "x", std::to_string(task.taskNum));
    // An unfinished task shows its progress and gets no claim panel, so it can't be claimed from
    // here.
    if (const int progress = _card.taskProgress[position]; progress < task.taskNum) {
        c.picture("taskBgUnfinished", "FoodCollector_taskBg_unfinished.png",
                  {.at = {0.269f, 0.034f}, .height = 0.069f});
        c.text("taskName", name, {.at = {0.039f, 0.038f}, .height = 0.037f, .anchor = {0, 0.5f}, .sample = "占位"});
        c.text("progress", std::to_string(progress) + numbered("/", task.taskNum),
               {.at = {0.438f, 0.037f}, .height = 0.04f, .color = {137, 212, 255}});
        return;
    }
    // Decides whether the task pays a stamp or a refresh. It is the same for all finished rows,
    // which is why a claim redraws the whole list.
    const bool stamp = _card.mayEarnStamp();
    c.picture("taskBgFnished", "FoodCollector_taskBg_finished.png", {.at = {0.269f, 0.034f}, .height = 0.067f});
    c.text("taskName", name,
           {.at = {0.038f, 0.038f}, .height = 0.037f, .anchor = {0, 0.5f}, .color = {16, 35, 55}, .sample = "占位"});
    c.text("claim", getLanTextByCode("gui_Activity_4_Btn_Get"),
           {.at = {0.41f, 0.04f},
            .height = 0.053f,
            .color = {201, 77, 28, 206},
            .outline = {2, White},
            .shadow = {{0, 0, 0, 127}, 0.003f}});
    c.picture(chanceName(stamp), chancePicture(stamp),
              {.at = {0.481f, stamp ? 0.038f : 0.036f}, .height = stamp ? 0.058f : 0.054f});
    c.panel("claimBtn", {.at = {0.437f, 0.037f}, .height = 0.054f, .width = 0.141f, .sound = Sounds::Click},
            [this, position] { sendClaimStampOrRefreshCmd(position); });
}

void FoodCollector::sendClaimStampOrRefreshCmd(int position) {
    // One claim at a time, and a table with more tasks than keys must not read past the array.
    if (isAnswerOwed(this, ClaimChance) || position >= int(std::size(taskKeys))) return;
    requestFor(this, ClaimChance, taskKeys[position]);
}

void FoodCollector::onReceiveClaim(const Reply& reply) {
    // The reply is matched by the key that was sent with the request. An unknown key gives 6, the
    // end of the array; the next line turns away positions that the card has no progress for.
    const auto position = size_t(std::ranges::find(taskKeys, reply.asked(0)) - std::begin(taskKeys));
    if (position >= _card.taskProgress.size()) return;
    // Asked before the counters change, so that it agrees with the icon that createTaskItem()
    // drew.
    const bool stamp = _card.mayEarnStamp();
    if (stamp)
        ++_card.stampTimes;
    else if (_card.refreshTimes < MostRefreshes)
        ++_card.refreshTimes;
    // The progress is cleared even when the refreshes already stand at 999 and no more is added.
    _card.taskProgress[position] = 0;
    // Must precede the rebuild, which removes this icon. There is none if the row was still drawn
    // as unfinished; then the flight is left out.
    if (const Node* icon = find(numbered("content/taskLayout/taskItem", int(position)) + "/" + chanceName(stamp)))
        claimEffect(*icon, stamp);
    updateTaskLayoutByData();
}

// Flies a copy of the icon to where the chance is counted. The copy hangs on the window, not on
// the task list, so the rebuild of the list doesn't remove it. The buttons show the new count when
// it lands.
void FoodCollector::claimEffect(const Node& icon, bool stamp) {
    const Canvas c(*this);
    const Vec2 from = placeOf(icon),
               way = placeOf(*find(stamp ? "content/stampBtnLayout" : "content/refreshTimesBtnLayout")) - from;
    // Scales the way to the target per axis, so the curve keeps its shape for any row: with a way
    // of (0.2, -0.4), the first control point lies at (0.094, -0.036) from the start, and (1, 1)
    // is the target itself.
    const auto along = [&](float x, float y) { return c.point(from + Vec2{way.x * x, way.y * y}); };
    c.picture("icon", chancePicture(stamp), {.at = from, .height = 0.058f, .z = 999})
        .runAction(
            sequence(easeSineInOut(bezierTo(EffectSeconds, along(0.47f, 0.09f), along(0.62f, 0.01f), along(1, 1))),
                     call([this] { updateButtons(); }), removeSelf()));
}

// --- Lines ----------------------------------------------------------------------------------------------------------

void FoodCollector::createRewardLayout(const Canvas& content) {
    constexpr Color claimableColors[] = {{30, 119, 202}, {30, 119, 202}, {90, 56, 219}, {202, 67, 64}};
    const Canvas area(content.box("rewardLayout", {.at = {1.301f, 0.201f}, .height = 0.306f, .width = 0.678f}));
    const std::string heading = getLanTextByCode("gui_Activity_4_Label_Reward");
    area.picture("bear", "FoodCollector_bear.png", {.at = {0.568f, 0.151f}, .height = 0.296f});
    area.text("rewardAreaOutline", heading,
              {.at = {0.483f, 0.12f}, .height = 0.047f, .outline = {5, White}, .lineSpacing = -13, .sample = "占位"});
    area.text("rewardArea", heading,
              {.at = {0.483f, 0.12f},
               .height = 0.047f,
               .color = {255, 109, 94},
               .outline = {2, {51, 26, 23}},
               .lineSpacing = -8,
               .sample = "占位"});
    for (int position = 0; position < StampCard::Slots; ++position) {
        // Position is the place from left to right and slot the number of complete lines. Node
        // names, pictures and taps go by slot; the x offset, the condition text and the colour go
        // by position.
        const int slot = StampCard::slotAt(position);
        const Canvas c(area.panel(numbered("lineRewarLayout", slot),
                                  {.at = {0.058f + 0.11f * position, 0.122f}, .height = 0.196f, .width = 0.111f},
                                  [this, slot] { tapLineReward(slot); }));
        c.picture("rewardBg", numberedPicture("FoodCollector_rewardBg", slot),
                  {.at = {0.056f, 0.098f}, .height = 0.19f});
        c.text("condition", getLanTextByCode(numbered("gui_Activity_4_Btn_Reward_", position + 1)),
               {.at = {0.056f, 0.108f},
                .height = 0.047f,
                .color = {49, 59, 77},
                .align = Align::Center,
                .lineSpacing = -8,
                .sample = "占位"});
        c.picture("rewardClaimableBg", numberedPicture("FoodCollector_rewardClaimable", slot),
                  {.at = {0.056f, 0.098f}, .height = 0.19f});
        c.text("claimable", getLanTextByCode("gui_Activtiy_4_Label_Unreceived"),
               {.at = {0.055f, 0.104f},
                .height = 0.044f,
                .color = claimableColors[position],
                .outline = {3, White},
                .lineSpacing = -13,
                .sample = "占位"});
        showLineState(slot);
    }
}

Node& FoodCollector::lineTile(int slot) const { return *find(numbered("content/rewardLayout/lineRewarLayout", slot)); }

// Brings a tile in line with the card: no badge before it is earned, the badge once claimable, a
// gray one with another word once claimed. It doesn't undo the gray; createContent() makes new
// tiles for that.
void FoodCollector::showLineState(int slot) {
    const int state = _card.lineRewardStates[slot];
    for (const char* name : {"rewardClaimableBg", "claimable"}) {
        Node& part = *lineTile(slot).child(name);
        part.setVisible(state != StampCard::NotEarned);
        if (state == StampCard::Claimed) part.setColor({161, 147, 147});
    }
    if (state == StampCard::Claimed)
        lineTile(slot).child<Label>("claimable")->setText(getLanTextByCode("gui_Activtiy_4_Label_Received"));
}

void FoodCollector::claimableEffect(int slot) {
    // The badge appears at the glow's brightest moment, after a third of a second, which hides the
    // sudden change. The card already says Claimable by then, so a tap during the glow can claim.
    Canvas(lineTile(slot))
        .picture("glow", numberedPicture("FoodCollector_rewardGlow", slot),
                 {.at = {0.056f, 0.1f}, .height = 0.231f, .opacity = 0})
        .runAction(sequence(easeSineInOut(fadeIn(EffectSeconds)), call([this, slot] { showLineState(slot); }),
                            easeSineInOut(fadeOut(EffectSeconds)), removeSelf()));
}

void FoodCollector::tapLineReward(int slot) {
    // A present not yet earned or already claimed shows its contents instead.
    if (_card.lineRewardStates[slot] != StampCard::Claimable) return popupFloatWindow(slot);
    if (isAnswerOwed(this, ClaimLine)) return;
    // The server is given the position; onReceiveClaimRewardCmd() turns it back into a slot.
    requestFor(this, ClaimLine, StampCard::positionOf(slot));
    EventTracking("activityCollection_reward", {std::to_string(slot)});
}

void FoodCollector::onReceiveClaimRewardCmd(const Reply& reply) {
    // The slot comes from the request's own argument, not from the reply's fields. From here on a
    // tap opens the bubble, as the state is no longer Claimable.
    const int slot = StampCard::slotAt(reply.askedNumber(0));
    _card.lineRewardStates[slot] = StampCard::Claimed;
    showLineState(slot);
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(5),
                                                   .coins = reply.integer(6),
                                                   .stamina = reply.integer(7),
                                                   .staminaMinutes = reply.integer(8),
                                                   .items = reply.text(9)});
}

void FoodCollector::popupFloatWindow(int slot) {
    AudioMgr::playEffect(Sounds::Click);
    const Vec2 at = placeOf(lineTile(slot));
    const RewardFloat bubble(*this, {.tip = at + Vec2{-0.0024f, 0.108f}, .gift = at});
    const auto rewards = findAll(_rewardInfos, &FoodCollector_reward::ID, slot);
    // Should several rows share the ID, the last one counts. Without a row, the board is sized for
    // three entries.
    const std::vector<std::string> entries = SplitString(rewards.empty() ? "" : rewards.back()->reward, ",");
    bubble.boardFor(rewards.empty() ? 3 : entries.size(), "FoodCollector_floatWindow_bg.png");
    for (int i = 0; i < int(entries.size()); ++i)
        bubble.row(i, 0.124f + 0.094f * i, rewardRow(entries[i]), {"FoodCollector_floatWindow_itemBg.png"});
}
