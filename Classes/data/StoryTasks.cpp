/*
 * Ties the two kinds of story file to their records: one row for each task in general, and one row
 * for each step of a task. The general table checks every record once it is filled and leaves out
 * the unusable ones, while the step table takes each row as it is. Neither fills a task's list of
 * steps, so that stays empty after reading.
 */
#include "data/StoryTasks.h"

#include "engine/base/Log.h"

const Table<StoryTaskGeneralInfo> readStoryGeneralInfoJson{
    ReadLog::silent,
    {
        {"ID", &StoryTaskGeneralInfo::ID},
        {"indexCount", &StoryTaskGeneralInfo::indexCount},
        {"type", &StoryTaskGeneralInfo::type},
        {"repeatCircle", &StoryTaskGeneralInfo::repeatCircle},
        {"name", &StoryTaskGeneralInfo::name},
        {"reward", &StoryTaskGeneralInfo::reward},
        {"precondition", &StoryTaskGeneralInfo::precondition},
        {"unlockTaskID", &StoryTaskGeneralInfo::unlockTaskID},
        {"triggerCondition", &StoryTaskGeneralInfo::triggerCondition},
        {"triggerDetail", &StoryTaskGeneralInfo::triggerDetail},
        {"triggerTimes", &StoryTaskGeneralInfo::triggerTimes},
        {"finishCondition", &StoryTaskGeneralInfo::finishCondition},
    },
    [](StoryTaskGeneralInfo& task) {
        // Zero means that "indexCount" is absent, is 0 or is no number. Answering false leaves out
        // this one task; the others in the file are still read.
        if (task.indexCount == 0) engine::log::warn("StoryTaskGeneralInfo读取错误");
        return task.indexCount != 0;
    },
};

// A step joins its task through taskID and its place through indexNo; rows come back in file
// order, not sorted by either.
const Table<StoryTaskOneStep> readStoryDetailInfoJson{
    {"taskID", &StoryTaskOneStep::taskID},
    {"indexNo", &StoryTaskOneStep::indexNo},
    {"leftNpc", &StoryTaskOneStep::leftNpc},
    {"rightNpc", &StoryTaskOneStep::rightNpc},
    {"otherNpc", &StoryTaskOneStep::otherNpc},
    {"scene", &StoryTaskOneStep::scene},
    {"dialog", &StoryTaskOneStep::dialog},
    {"nextStepType", &StoryTaskOneStep::nextStepType},
    {"nextStepDetail", &StoryTaskOneStep::nextStepDetail},
    {"effect", &StoryTaskOneStep::effect},
    {"otherInfo", &StoryTaskOneStep::otherInfo},
    {"sayingName", &StoryTaskOneStep::sayingName},
    {"fingerPos", &StoryTaskOneStep::fingerPos},
    {"leftNpcEffect", &StoryTaskOneStep::leftNpcEffect},
    {"rightNpcEffect", &StoryTaskOneStep::rightNpcEffect},
    {"otherNpcEffect", &StoryTaskOneStep::otherNpcEffect},
    {"enterEffect", &StoryTaskOneStep::enterEffect},
    {"background", &StoryTaskOneStep::background},
    {"backgroundEffect", &StoryTaskOneStep::backgroundEffect},
};
