// The day's tasks, a row each. The server counts; the rows lead to where a task is done, and claim its reward.
#include "engine/base/Log.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Screens.h"
#include "frame/player/Ownership.h"
#include "frame/windows/Popups.h"
#include "net/OpenRequests.h"
#include "tasks/TaskLayout.h"

namespace {

// A row is 0.214 high, which leaves a gap of 0.014 to the next.
constexpr float RowPitch = 0.228f;
// Until this task is finished, the rows that lead to the friends and shop windows answer with a
// tip instead.
constexpr const char* WholeHubTask = "4003";

// One label for three states: done and waiting to be claimed, still to do, or claimed. Only the
// last adds the mark and the mask over the reward.
void showState(const Canvas& c, const DailyTask& task) {
    const auto label = [&c](const char* key, Color color, Canvas::Outline outline) {
        c.text("goLabel", getLanTextByCode(key),
               {.at = {0.546f, 0.049f}, .height = 0.049f, .color = color, .outline = outline, .shrink = 0.2f});
    };
    if (!task.claimed && task.progress().isDone())
        return label("gui_Topup_Rebate_Label_Received", White, {2, {177, 71, 0}});
    if (!task.claimed) return label("gui_Diamond_Insufficient_Btn_Go", White, {2, {147, 34, 0}});
    label("gui_Task_Label_Finished_2", {227, 87, 45}, {3, {255, 250, 245}});
    c.picture("rewardClaimedMark", "TaskLayout_rewardFinishMark.png", {.at = {0.993f, 0.101f}, .height = 0.063f});
    c.picture("rewardFinishMask", "TaskLayout_rewardFinishMask.png", {.at = {0.991f, 0.106f}, .height = 0.157f});
}

}  // namespace

void TaskLayout::createDailyTaskLayout() {
    const Canvas page = beginPage();
    ScrollView& view = page.scroll("sv", {.at = {0.608f, 0.384f}, .height = 0.698f, .width = 1.145f});
    // Ten tasks make 10 * 0.228 + 0.05 = 2.33. The first row then stands 0.139 below the top and
    // the last, at 2.33 - 0.139 - 9 * 0.228, stands 0.139 above the bottom. Changing the pitch
    // keeps this balance; changing 0.05 or 0.139 alone upsets it.
    view.setInnerSize(page.size(1.145f, RowPitch * float(dailyTaskList.size()) + 0.05f));
    const Canvas c(view);
    for (size_t row = 0; row < dailyTaskList.size(); ++row) {
        const Vec2 at{0.569f, c.room().height - 0.139f - RowPitch * float(row)};
        createDailyTaskItemLayout(
            c.in(c.panel("dailyTaskItemLayout" + std::to_string(row), {.at = at, .height = 0.214f, .width = 1.121f})),
            dailyTaskList[row]);
    }
}

void TaskLayout::createDailyTaskItemLayout(const Canvas& c, const DailyTask& task) {
    const bool done = task.progress().isDone();
    // Both handlers copy what they need out of `task`. It refers into `dailyTaskList`, which is
    // sorted or replaced when replies arrive, so a captured reference could come to mean another
    // task or none.
    const Click claim = [this, id = task.info->ID] { onClickClaimGetDailyTaskRewardBtn(id); };
    const Click go = [this, info = task.info] { onClickDailyTaskGoBtn(*info); };

    c.picture("bg", "TaskLayout_daily_taskItemBg.png", {.at = {0.56f, 0.107f}, .height = 0.214f});
    c.picture("clientAvatarBg", "TaskLayout_daily_clientAvatarBg.png", {.at = {0.103f, 0.109f}, .height = 0.134f});
    c.picture("clientAvatar", getDailyClientAvatar(task.info->ID, dailyTaskList),
              {.at = {0.103f, 0.109f}, .height = 0.134f});
    c.picture("clientAvatarFrame", "TaskLayout_daily_clientAvatarFrame.png",
              {.at = {0.103f, 0.109f}, .height = 0.143f});
    c.text("desc", task.info->title,
           {.at = {0.56f, 0.165f}, .height = 0.042f, .color = {255, 251, 241}, .outline = {2, {210, 95, 88}}});
    c.picture("progressBg", "TaskLayout_daily_progressBg.png", {.at = {0.55f, 0.112f}, .height = 0.051f, .z = 1});
    c.bar("progressBar", "TaskLayout_daily_progressBar.png", task.progress().percent(),
          {.at = {0.55f, 0.112f}, .height = 0.047f});
    c.text("progrees", task.description(),
           {.at = {0.56f, 0.112f}, .height = 0.039f, .color = {240, 100, 91}, .outline = {2, White}});
    // The same button claims when the task is done and leads to it when not; once claimed it is
    // hidden, and the label of `showState` stands alone in its place.
    c.button("goBtn", done ? "TaskLayout_btnOrange.png" : "TaskLayout_btnOrangeDeeper.png",
             {.at = {0.544f, 0.047f}, .height = 0.059f, .hidden = task.claimed}, done ? claim : go);
    // The reward itself can be tapped as a second way to claim. With an empty `Click` the frame
    // still shows but leads nowhere.
    c.button("rewardBtn", "TaskLayout_rewardBg.png", {.at = {0.991f, 0.106f}, .height = 0.156f},
             done && !task.claimed ? claim : Click());
    // A task whose reward yields no icon and amount keeps an empty frame.
    if (const auto reward = getDailyRewardIconAndNum(*task.info)) {
        c.item("rewardIcon", reward->icon, {.at = {0.991f, 0.116f}, .height = 0.06f});
        c.text("rewardNum", "x" + reward->amount,
               {.at = {1.054f, 0.059f}, .height = 0.037f, .anchor = {1, 0.5f}, .outline = {2, {172, 122, 0}}});
    }
    showState(c, task);
}

void TaskLayout::onClickDailyTaskGoBtn(const DailyTaskClass& task) {
    // The window number is handed over in the closing callback, so it is set once the closing
    // animation has played, not at the tap.
    const auto open = [this](int window) {
        if (!taskFinish(WholeHubTask)) return GlobalTipsLayer(getLanTextByCode("gui_Main_Interface_Float_Unlock"));
        closeLayout([window] { g_openSpecificLayout = window; });
    };
    switch (task.type) {
        case DailyTaskClass::Levels:
        case DailyTaskClass::MoreLevels:
            // A target of 0 is allowed: `goToShop` then takes the shop where the player goes on.
            return goToShop(task.target);
        case DailyTaskClass::Friends:
        case DailyTaskClass::MoreFriends:
            return open(OpenLayout::Friends);
        case DailyTaskClass::Town:
            return closeLayout();
        case DailyTaskClass::Shop:
            return open(OpenLayout::Shop);
        default:
            return;
    }
}

void TaskLayout::onClickClaimGetDailyTaskRewardBtn(int taskId) {
    // Owed answers are told apart by task id, so a second tap on one row is ignored while other
    // rows can still be claimed. That is why touches aren't blocked here, unlike for a main task.
    if (isAnswerOwed(this, 1001, std::to_string(taskId))) return;
    log::debug("领取日常任务奖励");
    // The id comes back as `askedNumber(0)`, by which `receiveDailyReward` finds the task to mark.
    requestFor(this, 1001, taskId);
}
