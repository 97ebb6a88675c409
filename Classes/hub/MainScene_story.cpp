// The story in the hub: which task begins, and what its guide asks of the town.
#include "data/level/PlayerLevels.h"
#include "data/town/GameShopDataMgr.h"
#include "engine/base/Log.h"
#include "engine/stage/Touch.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/services/TaskQueue.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "map/MapLayout.h"
#include "net/EventTracking.h"
#include "net/Message.h"
#include "story/StoryTaskLayout.h"
#include "story/StoryTaskMgr.h"
#include "story/StoryTriggers.h"
#include "story/opening/BeginActionLayout_UI.h"

namespace {

using Fields = std::vector<std::string>;

// Starts story tasks in the hub and does what their guides ask for. `showTaskLayout` prepares the
// town for the due tasks and starts one; `followStoryTask` then drops a lesson that has become
// needless or arranges the interface for it. While the guide runs, its events reach handlers that
// move the camera, circle a building or run a special step, until `onGuideEnd` puts the hub back.
// These steps share `_guideTaskId`, the weakly held `_storyTaskLayout` and `g_storyTaskList`, in
// which "0" stands for no task.
constexpr const char* OpeningStory = "10000";
constexpr int FirstDialogue = 10000;  // from here on tasks play over everything, without the interface

// Lessons.
constexpr int FirstLevel = 1000, SecondLevel = 1002, BackInTown = 2000, FirstRenovation = 4000, Arrivals = 4003;
constexpr int RunDownHouse = 4019;
constexpr Vec2 RunDownHouseCell{64, 74};

// The values are compared with the first field of an event's text, so they can't be renumbered
// alone.
enum TargetKind { ByTile = 1, ByShop = 2 };

int numberIn(const Fields& fields, size_t place) { return utils::safeStoi(fields[place], -1); }
// Reads `place` and the field after it without a check; callers make sure of both, as
// `onMoveCamera` does by asking for four fields before it reads 2 and 3.
Vec2 cellIn(const Fields& fields, size_t place) {
    return {float(numberIn(fields, place)), float(numberIn(fields, place + 1))};
}

struct Target {
    int kind = 0;
    int tile = 0;
};

// "1-4019" or "2-14"; none when the id is missing.
std::optional<Target> targetIn(const Fields& fields) {
    const int kind = fields.empty() ? 0 : table::toInt(fields[0]);
    // Another kind, or no fields at all, still gives a target, with tile 0, so callers go on with
    // it.
    if (kind != ByTile && kind != ByShop) return Target{kind, 0};
    if (fields.size() < 2) return std::nullopt;
    const int id = table::toInt(fields[1]);
    // "1-4019" is tile 4019 itself, while "2-14" becomes the tile that belongs to shop 14.
    return Target{kind, kind == ByShop ? GameShopDataMgr::getInstance()->getTileIdById(id) : id};
}

int highestOpenShop() {
    // Stays the answer when no shop is open. "1,3,2" gives 3, so the order of the list doesn't
    // matter.
    int highest = 0;
    for (const int shop : utils::strSplitToInt(g_player_shopOpened, ",")) highest = std::max(highest, shop);
    return highest;
}

std::shared_ptr<PlayerStageLvlInfo> recordInFirstShop(int level) {
    return findBy(findAll(g_playerStageLvlInfos, &PlayerStageLvlInfo::stage, 1), &PlayerStageLvlInfo::level, level);
}

// The player has done by themselves what it was to teach.
void skipLesson() {
    StoryTaskMgr::getInstance()->finishGuide();
    // With this value `showTaskLayout` starts no further task.
    g_storyTaskList = "0";
}

}  // namespace

// --- Starting a task ------------------------------------------------------------------------------------------------

bool MainScene::showTaskLayout() {
    g_currentIndex = 0;
    // Comes before the test of `g_isStoryTaskModeOn`, so the opening plays even with that off.
    // True is returned also when its layout is already there.
    if (utils::listHas(g_storyTaskList, OpeningStory)) {
        if (!child("BeginActionLayout_UI"))
            addCentred(BeginActionLayout_UI::create(), HubZ::Interface, "BeginActionLayout_UI");
        return true;
    }
    if (g_storyTaskList == "0" || !g_isStoryTaskModeOn) return false;

    const RefList<StoryTaskGeneralInfo> due = dueStoryTasks();
    if (due.empty()) return false;
    // Only the last due task is started, although the loop below prepares the town for each of
    // them.
    const int id = due.back()->ID;
    if (id < FirstDialogue) g_touchOpenStageChooseLvlLayout = false;  // the player's own wish, which comes too late
    for (const auto& task : due) prepareFor(*task);
    startStoryTask(id);
    return true;
}

void MainScene::prepareFor(const StoryTaskGeneralInfo& task) {
    const std::string& trigger = task.triggerCondition;
    // This trigger and the next leave early and keep the window that is waiting to open. The
    // others drop it and close the chooser, and `HardMode` then opens its tips.
    if (trigger == Trigger::OnScreen) return;
    if (trigger == Trigger::FirstShop) return openSpecificDrinkShop(1);

    g_openSpecificLayout = OpenLayout::None;
    if (child("ChoosePartLayout_UI")) {
        closeChoosePartLayout();
        slideInterface(true);
    }
    if (trigger == Trigger::HardMode) openWindow(OpenLayout::HardLevelTips);
}

void MainScene::startStoryTask(int id) {
    log::debug("2021061608 currentID %d", id);
    g_storyTask_RenewPause = false;
    g_storyTask_pauseScreenCount = 0;
    EventTracking("story_progress", {std::to_string(id), "1", std::to_string(highestOpenShop())});
    g_currentTaskID = _guideTaskId = id;
    EventTracking("story", {std::to_string(id) + ",1"});

    if (id >= FirstDialogue) g_mainScene_UI = true;
    showMainInterFace(id < FirstDialogue);
    // A layout that is still alive is kept. The ids and flags above have changed by then, but no
    // second layout or guide is started.
    if (!_storyTaskLayout.expired()) return;
    touches::cancelAll();  // a button that is held would still open its window, under the lesson
    // Has to exist before the guide starts, since `onForceTouchMap` ignores events while the
    // layout is expired.
    _storyTaskLayout = StoryTaskMgr::getInstance()->createStoryTaskLayout(id);
    StoryTaskMgr::getInstance()->startAGuide();
}

// Just after a task has begun. False when the frame ends here.
bool MainScene::followStoryTask() {
    if (_guideTaskId == FirstLevel || _guideTaskId == SecondLevel) {
        // Task 1000 looks for level 1 and task 1002 for level 2. If there is a record, the frame
        // ends here, and with a star on it the lesson is dropped too. Without a record the code
        // goes on below.
        if (const auto record = recordInFirstShop(_guideTaskId == FirstLevel ? 1 : 2)) {
            if (record->stars > 0) skipLesson();
            return false;
        }
    }
    // The house gone from (64, 74) means that the lesson's work is done. Without a map this can't
    // be told, and the lesson goes on.
    if (_guideTaskId == FirstRenovation && mapLayer() &&
        !mapLayer()->getTileByIdAndPos(RunDownHouse, RunDownHouseCell, true)) {
        skipLesson();
        return false;
    }

    if (_guideTaskId == BackInTown) {
        g_openSpecificLayout = OpenLayout::None;
        closeChoosePartLayout();
        if (mainInterface()) mainInterface()->setUIShown(true);
    } else if (_guideTaskId >= FirstDialogue) {
        slideInterface(false);
        // Only hidden, because `onGuideEnd` shows the chooser again after a dialogue.
        if (g_currentLayout == "choosePartLayout") setChoosePartLayoutVisible(false, false);
    } else if (g_currentLayout == "mainScene") {
        slideInterface(true);  // a lesson may point at it
    }
    return true;
}

// --- What the guide asks --------------------------------------------------------------------------------------------

void MainScene::listenToGuides() {
    // Ties an event to a handler that takes its text. The inner lambda copies `line` and `handle`,
    // as it outlives this call.
    const auto on = [this](const char* event, const char* line, void (MainScene::*handle)(const std::string&)) {
        listen(event, [=, this](const EventData& data) {
            log::debug(line, data.text());
            (this->*handle)(data.text());
        });
    };
    // A guide outlives its scene only on the way into a level. One that the login has cut short begins anew.
    if (StoryTaskMgr::getInstance()->isGuideRuning()) StoryTaskMgr::getInstance()->terminateGuide();
    StoryTaskMgr::getInstance()->retryStalledTasks();
    log::debug("注册mainScene引导监听");
    on("MoveCamera", "收到镜头移动事件: %s", &MainScene::onMoveCamera);
    on("ForceTouchMap", "收到聚焦到目标事件: %s", &MainScene::onForceTouchMap);
    on("SpecialEvent", "mainScene::收到引导触发特殊事件: %s", &MainScene::guideSpecialEvent);
    // Goes round `on`, because `onGuideEnd` takes no text.
    listen("GuideEnd", [this](const EventData&) { onGuideEnd(); });
    on("MoveCameraToPos", "收到打开移动摄像机到固定点事件: %s", &MainScene::onMoveCameraToPos);
}

void MainScene::onMoveCamera(const std::string& text) {
    const Fields fields = utils::strSplit(text, "-");
    // "1-4019-64-74" gives tile 4019 and the cell (64, 74); "1-4019" leaves the cell at its
    // default.
    const Vec2 cell = fields.size() >= 4 ? cellIn(fields, 2) : Vec2{};
    if (const auto target = targetIn(fields)) moveMapToCertainTile(target->kind, target->tile, 1, cell.x, cell.y);
}

void MainScene::onMoveCameraToPos(const std::string& text) {
    const Fields fields = utils::strSplit(text, "-");
    // The cell is in fields 1 and 2, and field 0 is not read. "0-64-74-2" passes (64, 74) and 2;
    // unless there are exactly four fields, -1 is passed instead of the last number.
    if (fields.size() >= 3)
        moveMapToCertainTileCor(cellIn(fields, 1), fields.size() == 4 ? numberIn(fields, 3) : -1, 1);
}

void MainScene::onForceTouchMap(const std::string& text) {
    const Fields fields = utils::strSplit(text, "-");
    const auto target = targetIn(fields);
    if (!target || !mapLayer() || _storyTaskLayout.expired()) return;

    // Four fields tell tiles with the same id apart by their cell. Otherwise the id alone has to
    // do.
    const Node* const building = target->kind == ByTile && fields.size() == 4
                                     ? mapLayer()->getTileSpriteByIDAndPos(target->tile, cellIn(fields, 2))
                                     : mapLayer()->getTileSpriteByTileIDInMap(target->tile);
    // If no building is found, the path ends after the comma and the circle is still asked for.
    const std::string path = "MapLayout," + (building ? building->name() : "");
    _storyTaskLayout.lock()->showNoviceCircle(path);
}

void MainScene::onGuideEnd() {
    if (_guideTaskId == Arrivals && _arrival != Arrival::Greeting) {
        // Entered first, so that the buttons and automatic tasks below are made with this task
        // already in the list.
        g_playerUnlockTaskList.push_back(StoryTask::Arrivals);
        // The comma puts both calls under the one `if`.
        if (mainInterface()) mainInterface()->CreateLeftUI(), mainInterface()->createRightUI();
        slideInterface(false);
        closeChoosePartLayout();
        addAutoTask();
        TaskQueue::getInstance()->startRun();
    }
    // Undoes the hiding in `followStoryTask`; without a chooser it does nothing.
    if (_guideTaskId >= FirstDialogue) setChoosePartLayoutVisible(true, false);
    // As long as this isn't expired, `startStoryTask` creates no new layout.
    _storyTaskLayout.reset();
    g_storyTaskList = "0";
    showMainInterFace(true);
    // In edit mode `g_mainScene_UI` keeps its value and the interface isn't slid in.
    if (_inEditMode) return;
    g_mainScene_UI = false;
    if (_arrival != Arrival::Greeting && g_currentLayout == "mainScene") slideInterface(true);
}
