// The player's achievements: which of them show, in which order, and how far each has come.
#pragma once

#include "data/Table.h"
#include "tasks/TaskRules.h"

struct AchievementInfoClass {
    int ID = 0;
    int preID = 0;  // shows only once that one's reward was taken; 0 for none
    int type = 0;
    int count = 0;
    std::string content;
    int reward = 0;  // diamonds
    std::string title;
    std::string des;
};

extern const Table<AchievementInfoClass> readAchievementInfoJsonFile;  // AchievementinfoLan<code>.json

struct Achievement {
    enum Stage { InProgress = 1, Claimable = 2, Rewarded = 3 };

    std::shared_ptr<AchievementInfoClass> info;
    Stage stage = InProgress;
    TaskProgress progress;
};

// By the player's three lists: those to be claimed, those in progress, those that were claimed.
std::vector<Achievement> sortTaskVec(const RefList<AchievementInfoClass>& all);
