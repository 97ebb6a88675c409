// What the story does in a level: when one of its tasks begins, and what its steps put on the counter.
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "level/Props.h"
#include "level/gameScene.h"
#include "level/rules/LevelStory.h"
#include "levelui/TopMidResourceLayout_UI.h"
#include "levelui/TopRightMidResourceLayout_UI.h"
#include "net/EventTracking.h"
#include "net/Message.h"
#include "story/StoryTaskLayout.h"
#include "story/StoryTaskMgr.h"

namespace {

// What a step can ask for.
enum Code {
    // The numbers come from the story's data, in a guide's text or in g_storyTask_PopUpWin, so
    // they can't be renumbered here alone. The gaps, such as 805, end in the default branches.
    Lesson = 800,
    StartPlay = 801,
    BackToHub = 802,
    Demonstration = 803,
    Serve = 804,
    OneCustomer = 806,
    EndCombo = 810,
    FillPlates = 811,
    ThrowAway = 812,
    LeavingCustomer = 813,
    LastingProp = 814,
    ShowProp = 815,
    UseProp = 816,
    Customers = 817,
};

constexpr int Endless = 999;  // patience
// Seconds before the level is left for the hub. onGuideEnd waits twice as long, 0.6 s.
constexpr float LeaveAfter = 0.3f;

// The scene keeps the result only as the weak _storyWindow, so that member doesn't keep the window
// alive and has to be locked before use.
std::shared_ptr<StoryTaskLayout> guideThrough(int task) {
    const auto window = StoryTaskMgr::getInstance()->createStoryTaskLayout(task);
    StoryTaskMgr::getInstance()->startAGuide();
    return window;
}

}  // namespace

// --- Starting a task ------------------------------------------------------------------------------------------------

void gameScene::tryShowGuide() {
    // A guide that is already running goes on: with its window still there nothing is done,
    // otherwise the window is made anew for the current task and the guide is pushed on by an
    // event.
    if (StoryTaskMgr::getInstance()->isGuideRuning()) {
        if (!_storyWindow.expired()) return;
        _storyWindow = guideThrough(StoryTaskMgr::getInstance()->currentTaskId);
        return dispatchEvent("GuideNext", "999");
    }
    const bool hasTasks = !g_storyTaskList.empty() && g_storyTaskList != "0";
    // With tasks, the level starts here only if none of them begins at "0". Without tasks it
    // starts only from Waiting, so a level past that phase isn't started a second time.
    if (hasTasks ? !showTaskLayout("0") : _phase == Phase::Waiting) startGame();
}

// True means that a task has begun and arrivals are stopped; starting the level is then up to the
// guide's steps or to onGuideEnd. False, while a guide runs or when no task fits the trigger,
// changes nothing.
bool gameScene::showTaskLayout(const std::string& trigger) {
    if (StoryTaskMgr::getInstance()->isGuideRuning()) return false;
    const std::optional<int> task = storyTaskFor(trigger);
    if (!task) return false;
    if (trigger == "0" && g_currentIndex != 0) g_storyTask_continue = true;

    g_storyTask_RenewPause = false;
    g_storyTask_pauseScreenCount = 0;
    g_currentTaskID = *task;
    stopArrivals();
    request(999997, "story", std::to_string(*task) + ",1");
    if (_storyWindow.expired()) _storyWindow = guideThrough(*task);
    int furthestShop = 0;
    // The list needn't be sorted: "1,3,2" reports shop 3.
    for (const int shop : utils::strSplitToInt(g_player_shopOpened, ",")) furthestShop = std::max(furthestShop, shop);
    EventTracking("story_progress", {std::to_string(*task), "1", std::to_string(furthestShop)});
    // watchStoryTasks picks this up, clears it and runs detectActiveStoryTask once.
    if (g_storyTask_continue) g_storyTaskStart = true;
    return true;
}

// A guide that was skipped or given up hasn't started the level, or has left it without new guests.
void gameScene::onGuideEnd() {
    _storyWindow.reset();
    // The phase is looked at only after the wait, so whatever happened in between counts. A
    // cooking lesson that is still on keeps a playing level from being resumed.
    utils::runInDelay(
        [this] {
            if (_phase == Phase::Waiting) return startGame();
            if (_phase == Phase::Playing && !_cookTutorial) returnGame();
        },
        2 * LeaveAfter, this);
}

void gameScene::watchStoryTasks() {
    if (!g_isStoryTaskModeOn) return;
    // Cleared before the step runs, so a step that raises the flag again is seen at the next call.
    if (std::exchange(g_storyTaskStart, false)) detectActiveStoryTask();
    if (!std::exchange(g_storyTask_waitRenewTaskMsg, false)) return;
    // Must come before showTaskLayout("0"), which takes an index other than 0 for a task to be
    // continued.
    g_currentIndex = 0;
    detectAndRemoveChild(this, "storyTaskLayoutWaitingShield");
    g_storyTaskStart = showTaskLayout("0");
}

// --- Steps ----------------------------------------------------------------------------------------------------------

void gameScene::putOnPlate(int plate, int item) {
    // The cast makes a negative number huge, so -1 is ignored just like a plate that this kitchen
    // doesn't have.
    if (size_t(plate) >= _plates.size()) return;
    _plates[size_t(plate)]->itemID = item;
    showDishPics(*_plates[size_t(plate)], true);
}

// The part that both demonstrations share; the callers fill the other plates, each in its own way.
// The combo's time stands still and the guests have patience 999, so the player can take time to
// read.
void gameScene::setUpDemonstration() {
    createCustomerByOrderList(1, 1, "1001,1002", Endless, Endless);
    createCustomerByOrderList(2, 2, "1006", Endless, Endless);
    putOnPlate(0, 1001);
    g_game_playing = true;
    g_comboTimeReduceOn = false;
}

// Of the tasks whose window shows one step after the other by itself.
void gameScene::detectActiveStoryTask() {
    // A step that belongs to another screen is left alone.
    if (g_currentLayout != g_currentTask_currentScene) return;
    switch (g_storyTask_PopUpWin) {
        case Lesson:
            return showCookTutorial(table::toInt(g_storyTask_otherInfo));
        case StartPlay:
            startResultTimer(1 / 60.f);
            setCookTutorial(false);
            return returnGame();
        case BackToHub:
            // No code is -1, so the step can't run a second time during the delay.
            g_storyTask_PopUpWin = -1;
            if (const auto window = _storyWindow.lock()) window->storyTaskFinishFunc();
            return utils::runInDelay([this] { enterMainScene(); }, LeaveAfter, this);
        case Demonstration:
            setUpDemonstration();
            putOnPlate(1, 1006);
            putOnPlate(2, 1002);
            startCountdown();
            ++g_currentIndex;
            if (const auto window = _storyWindow.lock()) window->showOneStep(g_currentIndex);
            return;
        case Serve:
            if (!_plates.empty()) satisfyOrder(*_plates.front(), false);
            return;
        case OneCustomer:
            createCustomerByOrderList(1, 1, g_storyTask_otherInfo, Endless, Endless);
            g_game_playing = true;  // or no later step would be looked at
            return;
        default:
            return;
    }
}

// Of the tasks that a guide leads through: "x-814-2" is the code with its argument.
void gameScene::guideSpecialEvent(const std::string& text) {
    const std::vector<std::string> parts = utils::strSplit(text, "-");
    // The first part isn't used. Without a second there is no code and nothing happens; without a
    // third the argument is empty.
    if (parts.size() < 2) return;
    const int code = table::toInt(parts[1]);
    if (actForGuide(code, parts.size() > 2 ? parts[2] : "")) dispatchEvent("GuideNext", std::to_string(code));
}

// Whether the step is done with that.
bool gameScene::actForGuide(int code, const std::string& argument) {
    const int number = table::toInt(argument);
    switch (code) {
        case Lesson:
            g_game_playing = false;
            teach(number);
            // The lesson has only begun, so the guide isn't moved on yet.
            return false;
        case StartPlay:
            startGame();
            return true;
        case BackToHub:
            // Sends its own GuideNext just before leaving, which is why the step returns false:
            // with true the event would go out at once and then again.
            runAction(sequence(delay(LeaveAfter), call([this] {
                                   dispatchEvent("GuideNext", "802");
                                   enterMainScene();
                               })));
            return false;
        case Demonstration:
            setUpDemonstration();
            putOnPlate(1, 1002);
            // The last plate, whatever their number: plate 5 of six. Without plates this is -1,
            // which putOnPlate ignores.
            putOnPlate(int(_plates.size()) - 1, 1006);
            return true;
        case Serve:
            // One plate that finds its customer is enough. The step counts as done even if none
            // does, so the guide can't get stuck here.
            for (const auto& plate : _plates) {
                if (satisfyOrder(*plate, false)) break;
            }
            return true;
        case OneCustomer:
            createCustomerByOrderList(1, 1, argument, 25, 25);
            // Assigns and returns true in one go, so the guide moves on.
            return g_game_playing = true;
        case EndCombo:
            _goalPanel->endCombo();
            return true;
        case FillPlates: {
            const std::vector<int> plateAndItem = itemsOf(argument, ",");
            // "2,1001" puts item 1001 on the third plate, as plates count from 0.
            if (plateAndItem.size() >= 2) putOnPlate(plateAndItem[0], plateAndItem[1]);
            return true;
        }
        case ThrowAway:
            if (!_plates.empty()) cleanDish(*_plates.front());
            return true;
        case LeavingCustomer:
            // The two patience values differ here, 30 and 1, where OneCustomer passes 25 twice.
            // The ordered item is laid ready on plate 0.
            createCustomerByOrderList(1, 1, "1001", 30, 1);
            putOnPlate(0, 1001);
            return g_game_playing = true;
        case LastingProp:
            g_itemChoosenVec.push_back(guideUseProp(number));
            refreshLeftTop();
            return true;
        case ShowProp:
            _propColumn->createGuideFakeProp(number);
            return true;
        case UseProp:
            _propColumn->useGuideFakeProp();
            if (size_t(number) < Prop::AtOnce.size()) useInnerItem(Prop::AtOnce[size_t(number)]);
            reduceAllCustomerPatience();
            return true;
        case Customers:
            for (const std::string& entry : utils::strSplit(argument, ",")) {
                // "1&2&1001&30&20" becomes a call with 1, 2, "1001", 30 and 20. Entries without
                // exactly five numbers are skipped, and since the third is a single number, each
                // guest orders one item.
                const std::vector<int> field = itemsOf(entry, "&");
                if (field.size() == 5)
                    createCustomerByOrderList(field[0], field[1], std::to_string(field[2]), field[3], field[4]);
            }
            g_game_playing = true;
            reduceAllCustomerPatience();
            return true;
        default:
            return false;
    }
}
