#include "story/StoryTaskMgr.h"

#include "data/StoryTasks.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Story.h"

StoryTaskMgr* StoryTaskMgr::getInstance() {
    static StoryTaskMgr instance;
    return &instance;
}

void readTaskDetailFromServer(const std::string& list) {
    for (const std::string& piece : SplitString(list, ",")) {
        const int id = table::toInt(piece);
        const auto task = std::find_if(g_allStoryTaskInfos.begin(), g_allStoryTaskInfos.end(),
                                       [id](const auto& info) { return info->ID == id; });
        if (task == g_allStoryTaskInfos.end() || !(*task)->steps.empty()) continue;
        (*task)->steps = readStoryDetailInfoJson(languageFile("storyTaskID" + std::to_string(id)));
    }
}
