// Story tasks with their running step, and achievements.
#pragma once

#include <string>

#include "frame/Prelude.h"

struct DailyTaskInfoClass;
struct descriptionClass;
struct StoryTaskGeneralInfo;

// Tasks
extern std::string g_storyTaskList;                      // open on the server; "0" before the opening story
extern std::vector<std::string> g_playerUnlockTaskList;  // ids
extern RefList<StoryTaskGeneralInfo> g_allStoryTaskInfos;
extern RefList<descriptionClass> g_npcNames;
inline bool g_isStoryTaskModeOn = true;

// The running step
inline int g_currentTaskID = 0;
inline int g_currentIndex = 0;
inline bool g_storyTaskStart = false;  // the level and the hub hold their own flow
extern std::string g_storyTask_otherInfo;
extern std::string g_currentTask_currentScene;
extern std::string g_nextStepType;  // "9" waits for the server's event that the detail names
extern std::string g_nextStepDetail;
inline int g_storyTask_PopUpWin = 0;
inline bool g_storyTask_continue = false;
inline bool g_otherLayoutStoryTaskOn = false;
inline bool g_storyTaskFinished = false;
inline bool g_inStoryTaskStatus = false;
inline bool g_storyTask_waitRenewTaskMsg = false;
inline bool g_storyTask_RenewPause = false;  // the list changed while the hub stood still
inline int g_storyTask_pauseScreenCount = 0;
inline bool g_storytaskLayout_touchRemove = false;
inline bool g_storytask_forceEnterDetect = false;
inline bool g_storytask_forceDetect = false;
inline bool g_story_finishAutoSay = false;
extern std::string g_name;
inline bool g_wordDes = false;  // the next name box holds a description

// Achievements: ids
inline bool g_openTaskUnlockStatus = false;  // all features count as unlocked
extern RefList<DailyTaskInfoClass> g_achievementTaskInfo;
extern std::string g_playerAchTaskInfo;
extern std::string g_playerAchFinished;
extern std::string g_playerAchRewarded;
extern std::vector<std::string> g_taskTipVec;  // tips still to show
inline int g_taskTipShowIndex = 0;
