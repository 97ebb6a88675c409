/*
 * Picks the tasks that may begin now out of those the server has open. dueStoryTasks looks each id
 * up among the known tasks, for this map or for any, and isMet weighs its trigger against the
 * player's progress, leaving screens to isOnScreen. Nothing is changed here.
 */
#include "story/StoryTriggers.h"

#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Ownership.h"

namespace {

constexpr int AnyMap = -1;
constexpr int TasksThatStartALevel[] = {1010, 1012, 1015, 1016};

int numberIn(const std::string& text) { return utils::safeStoi(text, -1); }

bool isOnScreen(int task, const std::vector<std::string>& detail) {
    if (detail.empty() || detail[0] != g_currentLayout) return false;
    if (detail.size() == 1) return true;
    // A screen with only one number never fits, as both shop and level are needed.
    if (detail.size() < 3 || !isLevelPassed(numberIn(detail[1]), numberIn(detail[2]))) return false;
    if (detail[0] != "choosePartLayout") return true;

    const bool canPlay = g_player_stamina > 0 || g_endLess_staminaRemainTime > 0;
    // "choosePartLayout-2-5" needs level 5 of shop 2 passed and shop 2 chosen. The listed tasks
    // also need stamina, or endless stamina still running.
    return g_game_stage == numberIn(detail[1]) && (canPlay || !std::ranges::count(TasksThatStartALevel, task));
}

bool isMet(const StoryTaskGeneralInfo& task) {
    const std::string& trigger = task.triggerCondition;
    const std::vector<std::string> detail = utils::strSplit(task.triggerDetail, "-");
    if (trigger == Trigger::LevelPassed)
        return detail.size() >= 2 && isLevelPassed(numberIn(detail[0]), numberIn(detail[1]));
    if (trigger == Trigger::OnScreen) return isOnScreen(task.ID, detail);
    if (trigger == Trigger::Stars) return g_player_allStars >= numberIn(task.triggerDetail);
    if (trigger == Trigger::HardMode) return g_isHardOpen;
    // A kind that isn't known is never met.
    return trigger == Trigger::FirstShop;
}

}  // namespace

RefList<StoryTaskGeneralInfo> dueStoryTasks() {
    RefList<StoryTaskGeneralInfo> due;
    for (const int id : utils::strSplitToInt(g_storyTaskList, ",")) {
        const auto task = std::ranges::find_if(g_allStoryTaskInfos, [id](const auto& known) {
            return known->ID == id && (known->type == AnyMap || known->type == g_map_currentID);
        });
        if (task == g_allStoryTaskInfos.end()) continue;
        if ((*task)->steps.empty()) log::debug("Story Error cannot read story detail %d", id);
        if (isMet(**task)) due.push_back(*task);
    }
    return due;
}
