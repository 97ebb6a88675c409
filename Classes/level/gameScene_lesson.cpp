// The first time that a recipe is ordered it is taught. In a classic kitchen a script points, waits, and taps for the
// player, while all else stands still.
#include "data/level/CookTutorial.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Story.h"
#include "frame/windows/TutorialLayers.h"
#include "kitchen/classic/MachineState.h"
#include "kitchen/classic/machineUtils.h"
#include "level/gameScene.h"
#include "level/lessons/CookTutorialLayout.h"
#include "level/lessons/CookTutorialLayoutNew.h"
#include "story/StoryTaskMgr.h"

namespace {

// Teaches each newly ordered recipe once, by a script of numbered steps. showCookTutorial loads
// the script and starts a look every 0.2 seconds; each look moves on after a touch, and
// cookTutorial shows a step once, by pointing, waiting or acting for the player.
// g_cookTutorialIndex is the step that is due and _lessonStep the last one shown. When no step has
// the due number, endLesson starts the next waiting lesson or gives play back. Under the new
// system CookTutorialLayoutNew guides instead, and no script is read.
enum StepKind { Message = 0, WaitForMachine = 1, PointAt = 2, Act = 3 };

constexpr float BetweenLessons = 3;
constexpr const char* Filter = "cookTutotialEnterShieldLayer";

// An automatic machine counts even while it isn't working, as long as it holds nothing; any other
// must already be at work.
bool willFinish(const MachineClass& machine) {
    const bool automatic = isOneOf(machine.machineType, "autoMachine", "autoMachine2", "autoProducedMachine");
    return machine.isPlaced && (machine.isWorking || (automatic && !machine.hasItem));
}

}  // namespace

bool gameScene::startLesson() {
    for (const std::string& entry : utils::strSplit(g_game_orderList, ",")) {
        // An entry is cut at its first dash, so "101-2" looks for lesson "101", and an entry
        // without a dash is compared whole.
        const auto lesson = std::ranges::find(_lessons, entry.substr(0, entry.find('-')));
        if (lesson == _lessons.end()) continue;
        const int recipe = table::toInt(*lesson);
        _lessons.erase(lesson);
        // The old script is cleared, so that machineWorking finds no step in it and works no
        // machine for it.
        if (useNewSystem()) {
            _cookTutorial = true;
            g_game_playing = false;
            g_cookTutorialData.clear();
            CookTutorialLayoutNew::startGuide(*this, recipe);
            return true;
        }
        showCookTutorial(recipe);
        // Read before the first step is shown, because that call can already end the lesson and
        // clear the flag.
        const bool hasSteps = _cookTutorial;
        detectAndShowCookTutorial();
        return hasSteps;
    }
    // No order needs a new lesson; the answer is then whether one is still running.
    return _cookTutorial;
}

void gameScene::cookTutorialEnd() {
    _cookTutorial = false;
    returnGame();
}

void gameScene::setCookTutorial(bool running) {
    _cookTutorial = machineUtils::getInstance()->cookTutorialActive = running;
}

// A recipe without a script has no steps, so it goes straight to endLesson and the lessons behind
// it still get their turn.
void gameScene::teach(int recipe) {
    showCookTutorial(recipe);
    _cookTutorial ? detectAndShowCookTutorial() : endLesson();
}

void gameScene::showCookTutorial(int recipe) {
    std::erase(_lessons, std::to_string(recipe));  // also when the story teaches it
    _lessonRecipe = recipe;
    // Step 0 lies below index 1, so the first look shows the first step at once.
    _lessonStep = 0;
    g_cookTutorialIndex = 1;
    g_cookTutorialTouched = false;
    g_cookTutorialData = readCookTutorialFromJsonToMemo(languageFile("cookTutorialDataItem" + std::to_string(recipe)));
    setCookTutorial(!g_cookTutorialData.empty());
    // Counted only if a customer really came, as grantContinue later compares this count with the
    // total.
    if (hasRoomForCustomer() && createCustomer()) ++_customersCreated;
    startMachines();
    // The timer may go on after the lesson, since each look returns at once while _cookTutorial is
    // off.
    schedule("cookTutorialTimeOut", 0.2f, [this](float) { detectAndShowCookTutorial(); });
}

void gameScene::detectAndShowCookTutorial() {
    if (!_cookTutorial) return;
    // The touch is used up as it is read, so one touch moves the script by one step however many
    // looks follow.
    if (std::exchange(g_cookTutorialTouched, false)) ++g_cookTutorialIndex;
    // With step 3 shown and index 3 nothing happens until the index reaches 4; otherwise each look
    // would build the dialog anew.
    if (_lessonStep >= g_cookTutorialIndex) return;
    _lessonStep = g_cookTutorialIndex;

    const auto step = findBy(g_cookTutorialData, &CookTutorialClass::ID, g_cookTutorialIndex);
    if (!step) return endLesson();
    g_tutorialLayout_on = true;
    log::debug("23081901 scene %d node %s", step->sceneID, step->node);
    // False means that the step needs no touch, so the next look goes on to the following one.
    if (!cookTutorial(*step)) ++g_cookTutorialIndex;
}

bool gameScene::cookTutorial(const CookTutorialClass& step) {
    log::debug("1126 cook tutorial %d", step.ID);
    clearLesson();
    g_cookTutorial_enableTouch = false;
    Node* const dialog = addChild(CookTutorialLayout::create(step), WindowZ, "dialog");
    dialog->setScale(1.2f);
    dialog->setPosition(visibleSize().width / 2, visibleSize().height * 0.2f);

    showNewDishes();  // the step before may have filled a plate in this very frame
    const Node* const target = _front->child(step.node);
    // A step that points leaves the filter off and opens touches at once, since the player has to
    // reach the target. If the target isn't there, the step falls through, returns false and is
    // passed over.
    if (step.sceneID == PointAt && target) {
        log::debug("230819 targetName %s", step.node);
        showNoviceCircleAndFinger(*target);
        return g_cookTutorial_enableTouch = true;
    }
    Node* const filter = _front->addChild(cookTutorialLayer::create(), PanelZ, Filter);
    filter->setPosition(_base->contentSize().center());
    filter->setOpacity(0);

    if (step.sceneID == PointAt) log::debug("101304 could not found %s", step.node);
    if (step.sceneID == Act && step.node != "0") actOn(step.node);
    if (step.sceneID == Message && step.node == "0") {
        // Touches open a moment after the message appears, not in the same frame.
        utils::runInDelay([] { g_cookTutorial_enableTouch = true; }, 0.1f, dialog);
        return true;
    }
    // The script waits only if the named machine is going to finish something. For an idle or
    // unknown one it would wait for nothing, so it moves on.
    return step.sceneID == WaitForMachine && std::ranges::any_of(_machines, [&](const auto& machine) {
               return machine->skeleton.get() == target && target && willFinish(*machine);
           });
}

void gameScene::showNoviceCircleAndFinger(const Node& target) {
    const Canvas c(*_front);
    const Vec2 lifted{0, target.name() == "machine16-0" ? 0.15f : 0};
    showLessonPointer(c, target.position() / c.unit() + lifted, ShieldZ);
}

// "machine12-0", "material3" or "dish101-0": what a tap on it would do.
void gameScene::actOn(const std::string& node) {
    log::debug("230819 %s type %d ", node, node.starts_with("dish") ? 2 : node.starts_with("material") ? 1 : 0);
    if (node.starts_with("material")) {
        const auto record = findBy(_files.objects, &gameData::ID, node);
        // An "open" material starts its machine; any other goes on its dish, with "0" as the sound
        // key in place of its own ID.
        if (record && record->type == "open") return machineUtils::getInstance()->openMachine(*record);
        if (record) addMaterial(std::to_string(record->addMaterial), record->dish, "0");
    } else if (node.starts_with("dish")) {
        for (const auto& plate : _plates) {
            if (node == "dish" + std::to_string(plate->dishID) + "-" + std::to_string(plate->index))
                satisfyOrder(*plate, false);
        }
    } else {
        // The copy number is cut off: "machine12-0" becomes "machine12", and it is copy 0 that
        // gets the tap.
        const std::string kind = node.substr(0, node.find('-'));
        for (const auto& machine : _machines) {
            if ("machine" + machine->machineID == kind && machine->copyIndex == 0)
                return touchMachineCallBack(*machine);
        }
    }
}

void gameScene::clearLesson() {
    removeChild("dialog");
    for (const char* name : {"circleOutter", "finger", "tutorialShieldLayer", Filter})
        detectAndRemoveChild(_front, name);
}

void gameScene::endLesson() {
    // Adds 1 if this lesson had its customer and clears the mark in the same step, so that it
    // can't be counted twice.
    _lessonsFinished += std::exchange(_lessonHasCustomer, false);
    g_tutorialLayout_on = false;
    setCookTutorial(false);
    // The flag is already off, so the looks do nothing during the three seconds before the next
    // lesson.
    if (!_lessons.empty()) {
        const int next = table::toInt(_lessons.front());
        _lessons.erase(_lessons.begin());
        return utils::runInDelay([this, next] { teach(next); }, BetweenLessons, this);
    }
    clearLesson();
    const StoryTaskMgr& guide = *StoryTaskMgr::getInstance();
    // A story guide that doesn't let the game start yet gets the end of the lesson as an event,
    // and play is not resumed here.
    if (guide.isGuideRuning() && !guide.canGameStart()) return dispatchEvent("GuideNext", "TutorialEnd");
    log::debug("230810 startGame %s", g_nextStepType);
    returnGame();
}
