// Knows how far the player has been led through a story task. Nothing leads yet.
#pragma once

#include <string>

class StoryTaskMgr {
  public:
    static StoryTaskMgr* getInstance();
    bool isGuideRuning() const { return stepIndex != stepCount; }

    int stepIndex = 0;
    int stepCount = 0;
};

// Reads the steps of the tasks that the server has open ("1001,1002"; "0" for none), each once in a language.
void readTaskDetailFromServer(const std::string& list);
