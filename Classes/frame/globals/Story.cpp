/*
 * Defines the texts and lists that story tasks, their running step and the achievements share. The
 * step's flags are inline in the header and are reset together with its texts, so no half-finished
 * step is carried to another player.
 */
#include "frame/globals/Story.h"

#include "frame/globals/PerPlayer.h"

std::string g_storyTaskList;
std::vector<std::string> g_playerUnlockTaskList;
RefList<StoryTaskGeneralInfo> g_allStoryTaskInfos;
RefList<descriptionClass> g_npcNames;
std::string g_storyTask_otherInfo;
std::string g_currentTask_currentScene;
std::string g_nextStepType;
std::string g_nextStepDetail;
std::string g_name;
RefList<DailyTaskInfoClass> g_achievementTaskInfo;
std::string g_playerAchTaskInfo = "1,2,3,4,5,6,7";
std::string g_playerAchFinished = "1";
std::string g_playerAchRewarded = "2";
std::vector<std::string> g_taskTipVec;

// g_allStoryTaskInfos, g_npcNames, g_achievementTaskInfo and g_isStoryTaskModeOn are not passed
// and stay as they are. The achievement ids go back to their initial texts, not to empty ones:
// g_playerAchFinished to "1", g_playerAchRewarded to "2".
const PerPlayer ofPlayer(g_storyTaskList, g_playerUnlockTaskList, g_currentTaskID, g_currentIndex, g_storyTaskStart,
                         g_storyTask_otherInfo, g_currentTask_currentScene, g_nextStepType, g_nextStepDetail,
                         g_storyTask_PopUpWin, g_storyTask_continue, g_otherLayoutStoryTaskOn, g_storyTaskFinished,
                         g_inStoryTaskStatus, g_storyTask_waitRenewTaskMsg, g_storyTask_RenewPause,
                         g_storyTask_pauseScreenCount, g_storytaskLayout_touchRemove, g_storytask_forceEnterDetect,
                         g_storytask_forceDetect, g_story_finishAutoSay, g_name, g_wordDes, g_openTaskUnlockStatus,
                         g_playerAchTaskInfo, g_playerAchFinished, g_playerAchRewarded, g_taskTipVec,
                         g_taskTipShowIndex);
