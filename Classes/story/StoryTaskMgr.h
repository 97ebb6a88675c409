// Leads the player through one story task, step by step: it starts a step, waits for the "GuideNext" that ends it, and
// goes on. The guide outlives a change of scene; its window doesn't, and the level gives it a new one.
//
//     StoryTaskMgr::getInstance()->createStoryTaskLayout(taskId);
//     StoryTaskMgr::getInstance()->startAGuide();
#pragma once

#include <map>
#include <string>

#include "engine/stage/Event.h"
#include "frame/Prelude.h"

class StoryTaskLayout;
struct StoryTaskOneStep;

class StoryTaskMgr {
  public:
    // A step's "nextStepType", and what the driver makes of it.
    enum EventType {
        Dialogue = 0,
        TouchTarget = 1,
        MoveCamera = 2,
        ForceTouchMap = 3,
        MoveCameraToPos = 4,
        CookLesson = 7,
        WaitForServer = 9,
        FreeLesson = 10,
        DoubleTouchTarget = 11,
        SpecialEvent = 51,  // a dialogue step with a parameter
        ShowTarget = 52,    // a dialogue step with a target
        BetweenSteps = 999,
    };

    static StoryTaskMgr* getInstance();

    // In the running scene. Null for a task that doesn't exist.
    std::shared_ptr<StoryTaskLayout> createStoryTaskLayout(int taskId);
    void startAGuide();     // or goes on with the one that runs, in the new window
    void finishGuide();     // the task is done, and the server hears of it
    void terminateGuide();  // it stays open on the server
    void refuseStep();      // what a step has asked of the game won't happen: the player gets the screen back at once

    bool isGuideRuning() const { return stepIndex != stepCount; }
    bool shouldStartGuide() const { return !isGuideRuning(); }
    bool canGameStart() const { return eventType == WaitForServer; }
    bool canEventFinish(const std::string& text) const;

    // A list of the server's without the tasks that couldn't be played: those rest until the game starts again.
    std::string withoutBrokenTasks(const std::string& list) const;
    // One that was refused is tried again whenever the hub comes back: the player may lack the stamina. One that only
    // waited in vain may have met a lost reply, and gets one more chance.
    void retryStalledTasks();

    int currentTaskId = 0;
    int stepIndex = 0;
    int stepCount = 0;
    int eventType = Dialogue;

  private:
    void addEventListeners();
    void hear(const std::string& text);
    void eventStart();
    void eventEnd();
    void endGuide();

    void watchStep(StoryTaskLayout& window);
    void stall(const char* fault);

    // A task that couldn't be played isn't offered: until the next hub, until it is tried once more, or for good.
    enum class Rest { UntilNextHub, UntilRetried, Over, ForGood };
    void giveUp(const char* fault, Rest rest = Rest::ForGood);  // null when nothing is broken

    std::weak_ptr<StoryTaskLayout> layout;
    std::shared_ptr<StoryTaskOneStep> currentStep;
    std::string eventTarget, eventParameter;
    events::Id guideNextListener = 0;
    bool _playsInHub = false;
    std::map<int, Rest> _rests;  // by the task's id
};

// Reads the steps of the tasks that the server has open ("1001,1002"; "0" for none), each once in a language.
void readTaskDetailFromServer(const std::string& list);
// Makes the server's list that of the game, less the broken tasks, and reads their steps.
void updateStoryTasks(const std::string& list);

// The step files' way to say "none" is "0", or nothing.
inline bool isGiven(const std::string& field) { return !field.empty() && field != "0"; }
