// The story: its tasks with the moment at which each is due, and the steps that each goes through.
#pragma once

#include "data/Table.h"

// In texts, "0" is none.
struct StoryTaskOneStep {
    int taskID = 0;
    int indexNo = 0;      // from 0
    std::string leftNpc;  // a portrait, perhaps with "_" and the number of an expression
    std::string rightNpc;
    std::string otherNpc;
    std::string scene;
    std::string dialog;  // "[[name]]" stands for the player
    std::string nextStepType;
    std::string nextStepDetail;  // a path of node names with "," between them, or a place on the map
    std::string effect;          // seconds until the next step
    std::string otherInfo;       // of a special event
    std::string sayingName;      // begins with the number of the character who speaks
    std::string fingerPos;
    std::string leftNpcEffect;
    std::string rightNpcEffect;
    std::string otherNpcEffect;
    std::string enterEffect;
    std::string background;
    std::string backgroundEffect;
};

struct StoryTaskGeneralInfo {
    int ID = 0;
    int indexCount = 0;  // how many steps
    int type = 0;        // the town map on which it runs, -1 for any
    int repeatCircle = 0;
    std::string name;
    std::string reward;
    std::string precondition;
    std::string unlockTaskID;
    std::string triggerCondition;
    std::string triggerDetail;
    std::string triggerTimes;
    std::string finishCondition;
    RefList<StoryTaskOneStep> steps;  // in the player's language; the story driver fills them in when they are needed
};

extern const Table<StoryTaskGeneralInfo> readStoryGeneralInfoJson;  // taskInfo.json
extern const Table<StoryTaskOneStep> readStoryDetailInfoJson;       // storyTaskID<task>Lan<code>.json
