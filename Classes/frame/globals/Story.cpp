#include "frame/globals/Story.h"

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
