/*
 * Picks a story task from the player's list and loads the current step into the story's globals.
 * storyTaskFor only returns an ID: g_currentTaskID and g_currentIndex must be set to the task and
 * step before renewStoryTaskBasicInfoToGlobalVal is called.
 */
#include "level/rules/LevelStory.h"

#include "data/StoryTasks.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "story/StoryTaskLayout.h"

namespace {

constexpr const char* OnScreenAndLevel = "6";

std::shared_ptr<StoryTaskGeneralInfo> taskOf(int id) {
    return findBy(g_allStoryTaskInfos, &StoryTaskGeneralInfo::ID, id);
}

bool isBoundHere(const StoryTaskGeneralInfo& task) {
    // The detail holds layout, stage and level, so one that ends in "-2-5" fits level 5 of stage
    // 2.
    const std::vector<std::string> detail = utils::strSplit(task.triggerDetail, "-");
    return task.triggerCondition == OnScreenAndLevel && detail.size() == 3 && detail[0] == g_currentLayout &&
           utils::toInt(detail[1]) == g_game_stage && utils::toInt(detail[2]) == g_game_lvl;
}

}  // namespace

std::optional<int> storyTaskFor(const std::string& trigger) {
    if (g_storyTaskList == "0" || !g_isStoryTaskModeOn) return std::nullopt;
    if (trigger == "0" && g_currentIndex != 0) {
        const auto task = taskOf(g_currentTaskID);
        // An interrupted task with no steps left gives none, and the list is not searched in its
        // place.
        return task && int(task->steps.size()) > g_currentIndex ? std::optional(task->ID) : std::nullopt;
    }
    std::optional<int> chosen;
    for (const int id : utils::strSplitToInt(g_storyTaskList, ",")) {
        const auto task = taskOf(id);
        if (task && (trigger == "0" ? isBoundHere(*task) : task->triggerCondition == trigger)) chosen = id;
    }
    return chosen;
}

void renewStoryTaskBasicInfoToGlobalVal() {
    // These three are reset before the lookup, so they keep nothing of an earlier step when none
    // is found.
    g_nextStepType.clear();
    g_storyTask_otherInfo.clear();
    g_storyTask_PopUpWin = 0;
    const auto task = taskOf(g_currentTaskID);
    const auto step = task ? findBy(task->steps, &StoryTaskOneStep::indexNo, g_currentIndex) : nullptr;
    if (!step) return;
    g_nextStepType = step->nextStepType;
    g_currentTask_currentScene = step->scene;
    announcePopUp(step->otherInfo);
}
