/*
 * Plays a cooking lesson as a list of steps, each with a command and perhaps an event to wait for.
 * runSteps carries out one step after the other and returns at the first that must wait. Taps and
 * finished machines reach onEvent, which compares them with the current step, clears its pictures
 * and calls runSteps again. Both share _index, the current step. After the last one the layout
 * removes itself and tells the level.
 */
#include "level/lessons/CookTutorialLayoutNew.h"

#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "kitchen/GameMgr.h"
#include "level/gameScene.h"
#include "level/lessons/CookTutorialLayout.h"

namespace {

// These names are compared with the waitEvent of the steps, so their spelling has to stay as it is
// in the data.
constexpr const char* AnyTap = "CasualTouch";
constexpr const char* ObjectTapped = "SinglTouchNode";
constexpr const char* MachineFinished = "MachineWorkingFinish";
constexpr int Endless = 999;  // patience
constexpr float LitCircle = 0.3f;

GameMgr& kitchen() { return *GameMgr::getInstance(); }

}  // namespace

void CookTutorialLayoutNew::startGuide(gameScene& level, int tutorialID) {
    const auto lesson = make<CookTutorialLayoutNew>(level, tutorialID);
    // Opened before the steps run, since a lesson in which nothing waits removes itself within
    // runSteps.
    lesson->openLayout("CookTutorialLayoutNew", 999998);
    lesson->runSteps();
}

bool CookTutorialLayoutNew::init(gameScene& level, int tutorialID) {
    if (!BaseLayout::init()) return false;
    _level = &level;
    _steps = CookTutorialDataMgr::getInstance()->getDataSetByID(tutorialID);
    _atlasGroup = "CookTutorialLayout";
    _extraAtlases = {"t_tutorial1", "StoryLayout_Sprite0"};
    loadAssets();

    Canvas(Canvas(*this).box("content", {.z = 1})).shade(0).onClick([this] { onEvent(AnyTap); });
    listen(Events::FsmStateChange, [this](const EventData& change) {
        // The second text is the machine's name, which onEvent compares with the step's eventArg.
        if (change.texts().size() > 1 && change.text(0).starts_with("workingFinish"))
            onEvent(MachineFinished, change.text(1));
    });
    return true;
}

void CookTutorialLayoutNew::runSteps() {
    // Keeps the layout alive to the end of the method: removeFromParent may drop the last other
    // reference, and _level is still read after it.
    const std::shared_ptr<Node> held = shared();
    // Steps that needn't wait are cleared by the loop itself. For a step that waits, the return
    // skips this, so its dialog and circle stay until onEvent clears them.
    for (; _index < _steps.size(); cleanAfterOneStep()) {
        const CookTutorialData& step = *_steps[_index];
        // A command can change machines and so cause events; while this is set they can't move the
        // lesson on in the middle of a step.
        _running = true;
        runOneStep(step);
        _running = false;
        if (mustWait(step)) return;
    }
    removeFromParent();
    _level->cookTutorialEnd();
}

// A command that isn't known does nothing, so a step can also be there just to wait.
void CookTutorialLayoutNew::runOneStep(const CookTutorialData& step) {
    const std::string& command = step.cmd;
    if (command == "ShowDialog" || command == "DialogAndCircle") {
        Layout& dialog = Canvas(*this).box("dialog", {.z = 9});
        const Canvas c(dialog);
        showLessonSpeech(c, {c.room().width / 4, 0}, table::toInt(step.pos), step.face, step.dialog);
        dialog.child("caseLogo")->setZ(10);  // here the speaker stands before the words
        if (command == "DialogAndCircle") createCircle(step.target);
    } else if (command == "CreateCustomer") {
        // The fields are used differently here: `target` and `pos` are numbers for the customer
        // and `dialog` is the list of orders.
        _level->createCustomerByOrderList(table::toInt(step.target), table::toInt(step.pos), step.dialog, Endless,
                                          Endless);
    } else if (command == "ForceSetState") {
        kitchen().setGameObjectState(step.target, step.dialog);
    } else if (command == "InitGameObjects") {
        kitchen().initGameObjects(step.target);
    } else if (command == "StartEventCollectiton") {
        // From here on the names of finished machines are kept, so one step can wait for several
        // that finish in any order.
        _collecting = true;
    } else if (command == "StopEventCollectiton") {
        _collecting = false;
        _collected.clear();
    }
}

// Never for what can't happen: the level would stand still for ever.
bool CookTutorialLayoutNew::mustWait(const CookTutorialData& step) const {
    // Without a circle, as when the target wasn't found, there is nothing to tap.
    if (step.waitEvent == ObjectTapped) return child("circle") != nullptr;
    if (step.waitEvent != MachineFinished) return step.waitEvent == AnyTap;
    if (_collecting && isAllMachineWorkingFinished(step)) return false;
    // Waits only while at least one of the named machines is at work. "workingFinish" begins with
    // "working" too, hence the second test.
    return std::ranges::any_of(utils::strSplit(step.eventArg, ","), [](const std::string& name) {
        const auto machine = kitchen().getGameObjectByNodeName(name);
        return machine && machine->getState().starts_with("working") &&
               !machine->getState().starts_with("workingFinish");
    });
}

void CookTutorialLayoutNew::createCircle(const std::string& target) {
    const Node* const object = getChildByPath(_level, "baseLayout/frontLayout/" + target);
    if (!object || target.empty()) return;
    const Canvas c(*this);
    Size size = utils::shownBox(*object).size() * (1 / c.unit());
    if (size.height <= 0) size = {LitCircle, LitCircle};  // just made: it has yet to grow
    // From the object's parent through world space into this layout, then from points to canvas
    // units.
    const Vec2 at = toLocal(object->parent()->toWorld(object->position())) / c.unit();
    Layout& circle = c.box("circle", {.at = at, .height = size.height, .width = size.width, .z = 8});
    showLessonPointer(c.in(circle), size.center(), 9);
    const auto allowTap = [this, &circle] {
        Canvas(circle).panel("touchHelper", {.z = 99}, [this] { onEvent(ObjectTapped); });
    };
    // The tap area follows 0.2 s after the circle. The timer is given the circle as its node,
    // because the lambda holds a reference to it.
    utils::runInDelay(allowTap, 0.2f, &circle);
}

void CookTutorialLayoutNew::onEvent(const std::string& event, const std::string& argument) {
    log::debug("[美食引导]收到事件: %s", event);
    // Before the tests below, so a machine that finishes early or during a command is counted too.
    if (event == MachineFinished && _collecting) _collected.push_back(argument);
    if (_running || _index >= _steps.size()) return;
    const CookTutorialData& step = *_steps[_index];
    if (event != step.waitEvent) return;
    // While collecting, all machines named by the step must have finished. Otherwise the one that
    // just did must be the whole argument, so "a,b" can be met only while collecting.
    if (event == MachineFinished && !(_collecting ? isAllMachineWorkingFinished(step) : argument == step.eventArg))
        return;
    // The tap landed on the helper above the object, so the click is passed on by name.
    if (event == ObjectTapped) kitchen().triggerClickEvent(step.eventArg);
    cleanAfterOneStep();
    runSteps();
}

bool CookTutorialLayoutNew::isAllMachineWorkingFinished(const CookTutorialData& step) const {
    return std::ranges::all_of(utils::strSplit(step.eventArg, ","),
                               [this](const std::string& name) { return std::ranges::count(_collected, name) > 0; });
}

// Besides clearing the pictures this moves _index on, so it must run exactly once for each step.
void CookTutorialLayoutNew::cleanAfterOneStep() {
    detectAndRemoveChild(this, "dialog");
    detectAndRemoveChild(this, "circle");
    ++_index;
}
