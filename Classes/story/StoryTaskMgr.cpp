/*
 * Plays a story task as a chain of steps. eventStart reads a step, settles its type, sets a watch
 * and asks the window or the game to act; a matching "GuideNext" comes in through hear and leads
 * to eventEnd, which tidies up and starts the next step after a pause. The progress lives in one
 * shared manager that holds the window only weakly, so createStoryTaskLayout must come before
 * startAGuide. Steps that can't go on end in giveUp, which also keeps their task out of the game's
 * list.
 */
#include "story/StoryTaskMgr.h"

#include "data/StoryTasks.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/PerPlayer.h"
#include "frame/globals/Story.h"
#include "story/StoryTaskLayout.h"

namespace {

using Mgr = StoryTaskMgr;

constexpr int WindowZ = 1000001;
constexpr float FarewellSeconds = 1;   // the window stays so long after the last step
constexpr float PatienceSeconds = 20;  // for the game to do what a step asks of it
constexpr const char* Watch = "watchStep";

// During these steps the window lets touches through; eventEnd closes it again.
bool letsPlayerAct(int type) {
    return type == Mgr::CookLesson || type == Mgr::FreeLesson || type == Mgr::WaitForServer;
}
bool pointsWithFinger(int type) {
    return type == Mgr::TouchTarget || type == Mgr::DoubleTouchTarget || type == Mgr::ForceTouchMap;
}
// In these steps the player can do nothing but wait, so refuseStep and the watch may give them up.
// WaitForServer isn't among them and may last as long as it likes.
bool waitsForGame(int type) {
    return type == Mgr::SpecialEvent || type == Mgr::MoveCamera || type == Mgr::MoveCameraToPos;
}

int typeOf(const StoryTaskOneStep& step) {
    // A type that can't be read becomes -1, which has no ending, so eventStart gives the task up.
    const int type = utils::toInt(step.nextStepType).value_or(-1);
    if (type != Mgr::Dialogue) return type;
    // The parameter goes before the target: a dialogue step with both is a SpecialEvent. With "0"
    // as parameter and "a,b" as target it is a ShowTarget.
    return isGiven(step.otherInfo) ? Mgr::SpecialEvent : isGiven(step.nextStepDetail) ? Mgr::ShowTarget : Mgr::Dialogue;
}

// The text of the "GuideNext" that ends such a step; empty when nothing does.
std::string endingOf(int type, const std::string& target, const std::string& parameter) {
    switch (type) {
        case Mgr::Dialogue:
        case Mgr::ShowTarget:
            return "SimpleTouch";
        case Mgr::TouchTarget:
        case Mgr::ForceTouchMap:
            return "TargetTouched";
        case Mgr::DoubleTouchTarget:
            return "TargetDoubleTouched";
        case Mgr::MoveCamera:
            return "MoveCamera";
        case Mgr::MoveCameraToPos:
            return "MoveCameraToPos";
        case Mgr::CookLesson:
        case Mgr::FreeLesson:
            return "TutorialEnd";
        case Mgr::WaitForServer:
            return isGiven(target) ? "GetServerMsg1" : "GetServerMsg";
        case Mgr::SpecialEvent: {
            // The second piece is the ending: "open-ready" waits for "ready". With no second piece
            // the step has no ending and is turned down.
            const std::vector<std::string> pieces = SplitString(parameter, "-");
            return pieces.size() < 2 ? "" : pieces[1];
        }
        default:
            return "";
    }
}

}  // namespace

StoryTaskMgr* StoryTaskMgr::getInstance() {
    static StoryTaskMgr instance;
    static const PerPlayer ofPlayer([] {
        // The listener must go first, because the next line wipes the id by which it is removed.
        events::remove(instance.guideNextListener);
        instance = {};
    });
    return &instance;
}

// --- Beginning ------------------------------------------------------------------------------------------------------

std::shared_ptr<StoryTaskLayout> StoryTaskMgr::createStoryTaskLayout(int taskId) {
    const std::shared_ptr<StoryTaskLayout> window = runningScene() ? StoryTaskLayout::create(taskId) : nullptr;
    if (!window) return nullptr;
    window->openLayout("StoryTaskLayout", WindowZ);
    layout = window;
    return window;
}

void StoryTaskMgr::startAGuide() {
    const auto window = layout.lock();
    if (!window) return;
    // The listeners must be there before the first step starts, since a step may be ended while it
    // is still being told.
    addEventListeners();
    currentTaskId = window->getTaskInfo().ID;
    stepCount = window->getTaskInfo().indexCount;
    _playsInHub = window->getTaskInfo().triggerDetail == "mainScene";
    log::debug("剧情引导: %d 开始", currentTaskId);

    // The pause between two steps went with the old window, and so did what the running step had set.
    if (stepIndex == 0 || eventType == BetweenSteps) return eventStart();
    // A step under way isn't started again. The new window gets its touch rule and a fresh watch.
    window->allowTouchThrough(letsPlayerAct(eventType));
    watchStep(*window);
}

void StoryTaskMgr::addEventListeners() {
    // Without this a second start would leave two listeners, and one "GuideNext" could be heard
    // twice.
    events::remove(guideNextListener);
    guideNextListener = events::listen("GuideNext", [this](const EventData& data) { hear(data.text()); });
    events::removeAll("StoryTaskSkipTouched");
    events::listen("StoryTaskSkipTouched", [this](const EventData&) {
        const auto window = layout.lock();
        if (!window) return;
        // This needs the window, so it comes before terminateGuide, which removes it.
        window->storyTaskFinishFunc();
        terminateGuide();
    });
}

// --- Steps ----------------------------------------------------------------------------------------------------------

void StoryTaskMgr::eventStart() {
    const auto window = layout.lock();
    if (!window) return;
    log::debug("事件%d开始", stepIndex);
    currentStep = window->getStepInfoByIndex(stepIndex);
    if (!currentStep) return giveUp("it is missing");
    eventType = typeOf(*currentStep);
    eventTarget = currentStep->nextStepDetail;
    eventParameter = currentStep->otherInfo;
    // Checked before anything is shown, as a step without an ending would hold the player for
    // good. A type of "5", for instance, ends here.
    if (endingOf(eventType, eventTarget, eventParameter).empty()) return giveUp("nothing can end it");

    // Whoever hears of a step may end it at once: nothing follows the telling.
    watchStep(*window);
    if (letsPlayerAct(eventType)) window->allowTouchThrough(true);
    switch (eventType) {
        case Dialogue:
            return window->showDialog(*currentStep);
        case ShowTarget:
            return window->showNoviceCircleWithoutShield(eventTarget);
        case TouchTarget:
        case DoubleTouchTarget:
            return window->showNoviceCircle(eventTarget);
        case MoveCamera:
            return dispatchEvent("MoveCamera", eventTarget);
        case ForceTouchMap:
            return dispatchEvent("ForceTouchMap", eventTarget);
        case MoveCameraToPos:
            return dispatchEvent("MoveCameraToPos", eventTarget);
        case SpecialEvent:
        case CookLesson:
        case FreeLesson:
            return dispatchEvent("SpecialEvent", eventParameter);
        // Only WaitForServer comes here: it asks for nothing and just waits for its message.
        default:
            return;
    }
}

bool StoryTaskMgr::canEventFinish(const std::string& text) const {
    // BetweenSteps has no ending, so whatever is heard during the pause is ignored. The test for
    // empty text keeps an empty message from matching that.
    return !text.empty() && text == endingOf(eventType, eventTarget, eventParameter);
}

void StoryTaskMgr::hear(const std::string& text) {
    log::debug("收到GuideNext, 当前步骤:%d 当前事件类型:%d 参数:%s", stepIndex, eventType, text);
    const auto window = layout.lock();
    // While the words are still coming, any "GuideNext" only shows the rest of them. It takes
    // another one to end the step.
    if (eventType == Dialogue && window && !window->isDialogFinished()) return window->showAllDialog();
    if (canEventFinish(text)) eventEnd();
}

void StoryTaskMgr::eventEnd() {
    const float pause = table::toFloat(currentStep->effect);
    log::debug("事件%d结束, %f秒后进入下一步", stepIndex, pause);
    const auto window = layout.lock();
    if (window) {
        // Otherwise the watch of this step could strike during the next one.
        window->unschedule(Watch);
        if (eventType == Dialogue) window->cleanWindow();
        if (eventType == ShowTarget) window->cleanFocusCircle();
        if (pointsWithFinger(eventType)) window->cleanFinger();
        if (letsPlayerAct(eventType)) window->allowTouchThrough(false);
    }
    // With three steps, index 2 is the last, as 2 + 1 reaches 3. The index isn't raised then, so
    // isGuideRuning still holds in finishGuide, which relies on it when there is no window.
    if (stepIndex + 1 >= stepCount) return finishGuide();
    ++stepIndex;
    // The index already names the next step. If the window goes during the pause, startAGuide
    // takes up from there in the new one.
    eventType = BetweenSteps;
    if (window) window->runAction(sequence(delay(pause), call([this] { eventStart(); })));
}

// --- Steps that lead nowhere ----------------------------------------------------------------------------------------

// The player may take for ever. The game may not: meanwhile the window swallows every touch.
void StoryTaskMgr::watchStep(StoryTaskLayout& window) {
    // The timer sits on the window that it refers to, and is taken off by its name. Dialogues,
    // lessons and waits for the server pass it unharmed.
    window.scheduleOnce(Watch, PatienceSeconds, [this, &window](float) {
        if (waitsForGame(eventType)) stall("the game didn't answer");
        if (pointsWithFinger(eventType) && !window.isPointing()) stall("its target isn't there");
    });
}

void StoryTaskMgr::refuseStep() {
    // giveUp uses the window without a check, so it must be alive here.
    if (!layout.expired() && waitsForGame(eventType)) giveUp(nullptr, Rest::UntilNextHub);
}

void StoryTaskMgr::stall(const char* fault) {
    // The first stall leaves an entry that retryStalledTasks turns into Over but doesn't erase. A
    // second stall finds it and rests the task for good.
    giveUp(fault, _rests.contains(currentTaskId) ? Rest::ForGood : Rest::UntilRetried);
}

void StoryTaskMgr::retryStalledTasks() {
    // Erased entirely, so a task may be refused any number of times without counting as stalled.
    std::erase_if(_rests, [](const auto& entry) { return entry.second == Rest::UntilNextHub; });
    for (auto& [task, rest] : _rests) {
        if (rest == Rest::UntilRetried) rest = Rest::Over;
    }
}

// A frame later: the scene that has just started the guide isn't done with that yet.
void StoryTaskMgr::giveUp(const char* fault, Rest rest) {
    if (fault) log::warn("story task %d is given up at step %d: %s", currentTaskId, stepIndex, fault);
    _rests[currentTaskId] = rest;
    // Until the frame is over, no "GuideNext" can end this step and refuseStep can't give it up
    // again.
    eventType = BetweenSteps;
    layout.lock()->runAction(call([this] {
        // The list is worked out first but stored last, so that it stands over whatever a listener
        // to "GuideEnd" may write there.
        const std::string others = withoutBrokenTasks(g_storyTaskList);
        terminateGuide();
        g_storyTaskList = others;
    }));
}

std::string StoryTaskMgr::withoutBrokenTasks(const std::string& list) const {
    std::vector<std::string> ids = SplitString(list, ",");
    const auto rests = [this](const std::string& id) {
        const auto found = _rests.find(table::toInt(id));
        return found != _rests.end() && found->second != Rest::Over;
    };
    // With nothing to remove, the list comes back exactly as it was. If 1001 rests, "1001,1002"
    // becomes "1002"; if both rest, it becomes "0".
    if (!std::erase_if(ids, rests)) return list;
    return ids.empty() ? "0" : utils::strVecJoin(ids, ",");
}

// --- Ending ---------------------------------------------------------------------------------------------------------

void StoryTaskMgr::finishGuide() {
    log::debug("引导结束");
    if (_playsInHub) dispatchEvent(Events::ShowMainUI);
    if (const auto window = layout.lock()) {
        // The task may be found done in the middle of a step.
        window->stopAllActions();
        window->unschedule(Watch);
        window->cleanFinger();
        window->cleanFocusCircle();
        window->storyTaskFinishFunc();
        window->allowTouchThrough(false);
        window->autoExitLayout(FarewellSeconds);
    } else if (isGuideRuning()) {
        // Without a window the report is made from here. When no guide runs, both counters are 0
        // and nothing is reported.
        reportStoryTaskFinished(currentTaskId);
    }
    endGuide();
}

void StoryTaskMgr::terminateGuide() {
    if (_playsInHub) dispatchEvent(Events::ShowMainUI);
    if (const auto window = layout.lock()) {
        window->cleanFinger();
        window->cleanFocusCircle();
        window->removeFromParent();
    }
    events::removeAll("StoryTaskSkipTouched");
    endGuide();
}

void StoryTaskMgr::endGuide() {
    // Equal counters are what makes isGuideRuning false.
    stepIndex = stepCount = currentTaskId = 0;
    _playsInHub = false;
    layout.reset();
    events::remove(std::exchange(guideNextListener, 0));
    // Told last, so that a listener finds the manager idle and may start another guide.
    dispatchEvent("GuideEnd");
}

void updateStoryTasks(const std::string& list) {
    g_storyTaskList = StoryTaskMgr::getInstance()->withoutBrokenTasks(list);
    readTaskDetailFromServer(g_storyTaskList);
}

void readTaskDetailFromServer(const std::string& list) {
    for (const std::string& piece : SplitString(list, ",")) {
        const int id = table::toInt(piece);
        const auto task = findBy(g_allStoryTaskInfos, &StoryTaskGeneralInfo::ID, id);
        // Steps that are already there mark the file as read. If reading gave none, it is tried
        // again next time.
        if (!task || !task->steps.empty()) continue;
        task->steps = readStoryDetailInfoJson(languageFile("storyTaskID" + std::to_string(id)));
    }
}
