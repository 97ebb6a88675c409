/*
 * Runs the window over a story task, from looking up the task to fading out when it is done. Steps
 * can be shown from outside through showDialog, cleanWindow and their neighbours, or by the window
 * itself through showOneStep and showNextStep, which keep their position and the awaited event in
 * the story's globals. Each frame, update checks those globals for a server's answer and for the
 * order to leave. Finishing only reports the task and fades; the window is removed when that order
 * arrives after the report.
 */
#include "story/StoryTaskLayout.h"

#include <set>

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "net/EventTracking.h"
#include "net/Message.h"
#include "story/DialogueSkipLayout_UI.h"
#include "story/NoviceGuideLayout.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr int FirstSkippableTask = 10000;
// The dialogue lies just above the story picture, and the skip button above both.
constexpr int PictureZ = 999998, DialogueZ = 999999, SkipZ = 9999999;
constexpr float PictureFade = 1, ClosingFade = 0.5f;

void fadeAway(Node* node) {
    if (!node) return;
    // Without this only the node's own opacity would change, and its children would stay in full
    // view.
    node->setCascadeOpacity(true);
    node->runAction(fadeOut(ClosingFade));
}

bool entersEditMode(const StoryTaskOneStep& step) {
    const std::vector<std::string> pieces = SplitString(step.otherInfo, "-");
    // True for "7-106-5"; "7-106" has too few pieces.
    return pieces.size() >= 3 && pieces[1] == "106";
}

}  // namespace

bool StoryTaskLayout::init(int taskId) {
    // Looked up before anything else, so an unknown task leaves the globals as they were.
    taskInfo = findBy(g_allStoryTaskInfos, &StoryTaskGeneralInfo::ID, taskId);
    if (!taskInfo || !BaseLayout::init()) return false;
    g_nextStepDetail.clear();
    g_currentTaskID = taskId;
    g_storytaskLayout_touchRemove = false;
    // A continued task keeps the step it had reached; any other begins at 0.
    if (!g_storyTask_continue) g_currentIndex = 0;

    loadFixedUILayout();
    setContentSize(visibleSize());
    log::debug("引导界面: %f %f", width(), height());
    // The touch has to be claimed at its beginning, or its end wouldn't be reported here.
    listenTouch({.began = [](const Touch&) { return true; },
                 .ended = [](const Touch&) { dispatchEvent("GuideNext", "SimpleTouch"); }});
    log::debug("230810 storytask shown current index %d", g_currentIndex);
    log::debug("230810 task name %s indexCount %d", taskInfo->name, taskInfo->indexCount);
    loadBackgroundResources();
    if (taskId >= FirstSkippableTask) createSkipBtn();
    scheduleUpdate();
    setName("StoryTaskLayout");
    return true;
}

void StoryTaskLayout::loadFixedUILayout() {
    _atlasGroup = "StoryTaskLayout";
    _extraAtlases = {"StoryLayout_Sprite0"};
    loadAssets();
}

void StoryTaskLayout::loadBackgroundResources() {
    std::set<std::string> seen;
    for (const auto& step : taskInfo->steps) {
        const std::string& name = step->background;
        // Steps often share a background, so each name is handled once. Only a name with both its
        // files is loaded as an atlas.
        if (!isGiven(name) || !seen.insert(name).second) continue;
        files::exists(name + ".plist") && files::exists(name + ".pvr.ccz") ? loadAtlas(name)
                                                                           : log::debug("0324 %s", name);
    }
}

void StoryTaskLayout::createSkipBtn() {
    const Canvas c(*this);
    c.put("skipBtn", DialogueSkipLayout_UI::create(), {.at = c.middle(), .z = SkipZ});
}

std::shared_ptr<StoryTaskOneStep> StoryTaskLayout::getStepInfoByIndex(int index) const {
    // Goes by the step's own number, not by its position in the list.
    return findBy(taskInfo->steps, &StoryTaskOneStep::indexNo, index);
}

void StoryTaskLayout::update(float) {
    consumeServerMsg();
    // Cleared in each frame, so the signal of finished typing lasts only until the next update.
    g_story_finishAutoSay = false;
    // A late answer about an earlier task must not take this one's window away.
    if (!std::exchange(g_storytaskLayout_touchRemove, false)) return;
    // The waiting shield goes whenever the flag was set, the window itself only after this task
    // has been reported.
    detectAndRemoveChild(parent(), "storyTaskLayoutWaitingShield");
    if (_reported) removeFromParent();
}

// --- Dialogues ------------------------------------------------------------------------------------------------------

NoviceGuideLayout* StoryTaskLayout::dialogueLayer() const { return child<NoviceGuideLayout>("windowLayout"); }

void StoryTaskLayout::addDialogueLayer(const StoryTaskOneStep& step) {
    // The layer is found by its name, so the old one must go before the new one comes.
    detectAndRemoveChild(this, "windowLayout");
    const Canvas c(*this);
    c.put("windowLayout", NoviceGuideLayout::create(step), {.at = c.middle(), .z = DialogueZ});
}

void StoryTaskLayout::showDialog(const StoryTaskOneStep& step) {
    addDialogueLayer(step);
    if (isGiven(step.background)) showStoryPicture(step);
}

void StoryTaskLayout::showStoryPicture(const StoryTaskOneStep& step) {
    const std::string frame = step.background + ".png";
    if (!frames::has(frame)) return log::debug("剧情对话 没有找到图片：%s", frame);
    const Canvas c(*this);
    Sprite& picture = c.picture("storyBg", frame, {.at = c.middle(), .height = 1, .z = PictureZ});
    // At step 0, or while an old picture is still fading out, the new one stands there at once.
    // Otherwise it fades in over the scene.
    if (child("oldStoryBg") || step.indexNo == 0) return;
    picture.setOpacity(0);
    picture.runAction(fadeIn(PictureFade));
}

// A missing dialogue counts as finished.
bool StoryTaskLayout::isDialogFinished() const { return !dialogueLayer() || dialogueLayer()->runningActions() == 0; }

void StoryTaskLayout::showAllDialog() {
    if (dialogueLayer()) dialogueLayer()->showAllDialog();
}

void StoryTaskLayout::cleanWindow() {
    removeChild("windowLayout");
    Node* const picture = child("storyBg");
    if (!picture) return;
    // The new name frees "storyBg" for the next picture and tells showStoryPicture that an old one
    // is still there. A fade-in that is still running has to stop, or it would work against the
    // fade-out.
    picture->setName("oldStoryBg");
    picture->stopAllActions();
    picture->runAction(sequence(fadeOut(PictureFade), removeSelf()));
}

void StoryTaskLayout::showBackground(const std::string& name) {
    detectAndRemoveChild(this, "background");
    // Only names that begin with "scene" make a background here, and 15 to 17 leave it empty. The
    // old one is gone in either case.
    if (!name.starts_with("scene") || name == "scene15" || name == "scene16" || name == "scene17") return;
    if (name == "scene18")
        return addChild(ColorLayer::create(Black, {4000, 4000}), 0, "background")->setPosition(-1000, -1000);

    Sprite& picture = *addChild(Sprite::create(name + ".png"), 0, "background");
    picture.setPosition(contentSize().center());
    // The larger ratio fills the window without gaps. A picture of 1000 by 500 in a window of 1200
    // by 1000 gets max(2, 1.2) = 2, and its sides stick out.
    picture.setScale(std::max(height() / picture.height(), width() / picture.width()));
}

// --- Without the driver ---------------------------------------------------------------------------------------------

void StoryTaskLayout::showOneStep(int index) {
    log::debug("230810 %d showOneStep", g_currentIndex);
    if (index >= taskInfo->indexCount) return storyTaskFinishFunc();
    log::debug("230810 total task step %d", taskInfo->steps.size());
    const auto step = getStepInfoByIndex(index);
    if (!step) return;
    // Set before the check below, so the awaited scene is known even when the current layout is
    // another one and nothing is shown yet.
    g_currentTask_currentScene = step->scene;
    log::debug("230810 %s %s", g_currentLayout, step->scene);
    if (g_currentLayout != step->scene) return;

    // This refers to the global, not to the step: if a call below changed the global, the checks
    // after it would see the new value.
    const std::string& type = g_nextStepType = step->nextStepType;
    pendingStepDetail = step->nextStepDetail;
    showBackground(step->background);
    announcePopUp(step->otherInfo);
    addDialogueLayer(*step);
    if (type == "7" || type == "9") allowTouchThrough(true);
    // Only these types publish the detail at once. For type "9" it has to stay pending, since
    // consumeServerMsg takes an equal global as the server's answer and would go on immediately.
    if (type == "2" || type == "4") g_nextStepDetail = pendingStepDetail;
    if (type == "0" && isGiven(pendingStepDetail)) showNoviceCircleWithoutShield(pendingStepDetail);
}

void StoryTaskLayout::showNextStep() {
    cleanFocusCircle();
    cleanFinger();
    showOneStep(++g_currentIndex);
    log::debug("061204 index %d", g_currentIndex);
    // Looked up again because showOneStep doesn't say what it showed; past the last step there is
    // none.
    const auto step = getStepInfoByIndex(g_currentIndex);
    if (!step) return;
    log::debug("061204 nextStepType %s ", step->nextStepType);
    log::debug("061204 nextStepDetail %s ", step->nextStepDetail);
    log::debug("061204 g nextStepType %s ", g_nextStepType);
    log::debug("061204 g nextStepDetail %s ", g_nextStepDetail);
    if (step->nextStepType != "1") return;

    const auto before = getStepInfoByIndex(g_currentIndex - 1);
    // Pointing waits half a second, or a whole one when the step before matched entersEditMode.
    // The action runs on this window and holds the step by a shared pointer, so the step outlives
    // the wait.
    runAction(sequence(delay(before && entersEditMode(*before) ? 1 : 0.5f),
                       call([this, step] { showNoviceCircle(step->nextStepDetail); })));
}

// Whoever has heard from the server says so in `g_nextStepDetail`.
void StoryTaskLayout::consumeServerMsg() {
    if (g_nextStepType != "9" || g_nextStepDetail != pendingStepDetail) return;
    // Used up before the next step is shown, because that step may publish a detail of its own
    // here.
    g_nextStepDetail.clear();
    log::debug("goto next step");
    showNextStep();
    g_nextStepType.clear();
    allowTouchThrough(false);
}

void announcePopUp(const std::string& otherInfo) {
    log::debug("230810 otherInfo  %s", otherInfo);
    // Reset first, so a step without a request doesn't repeat the last one's code. With fewer than
    // three or more than four pieces it stays 0, and the old argument is left in place.
    g_storyTask_PopUpWin = 0;
    if (!isGiven(otherInfo)) return;
    const std::vector<std::string> pieces = SplitString(otherInfo, "-");
    if (pieces.size() == 3 || pieces.size() == 4) {
        g_storyTask_PopUpWin = table::toInt(pieces[1]);
        // The argument may itself contain one dash, which the splitting took out: "ab" and "cd"
        // become "ab-cd" again.
        g_storyTask_otherInfo = pieces.size() == 3 ? pieces[2] : pieces[2] + "-" + pieces[3];
    }
    log::debug("230810 g_storyTask_PopUpWin  %d", g_storyTask_PopUpWin);
}

// --- The end --------------------------------------------------------------------------------------------------------

void reportStoryTaskFinished(int taskId) {
    log::debug("081002 send task finish %d", taskId);
    EventTracking("story_progress", {std::to_string(taskId), "2", std::to_string(g_game_stage)});
    request(662, taskId);
}

void StoryTaskLayout::storyTaskFinishFunc() {
    // From here on update may remove the window once the flag comes.
    _reported = true;
    reportStoryTaskFinished(taskInfo->ID);
    // The button stays in the tree while it fades, so it is disabled to keep it from being tapped
    // again.
    if (Widget* const skip = child<Widget>("skipBtn")) skip->setEnabled(false);
    fadeAway(child("skipBtn"));
    storyOutClose();
}

void StoryTaskLayout::storyOutClose() {
    // Touches already reach what lies below during the fade; the window itself stays until update
    // removes it.
    allowTouchThrough(true);
    fadeAway(dialogueLayer());
}
