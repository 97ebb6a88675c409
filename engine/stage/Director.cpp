#include "engine/stage/Director.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "engine/render/FillBox.h"
#include "engine/render/Typeface.h"
#include "engine/sound/Audio.h"
#include "engine/stage/NodeTasks.h"
#include "engine/stage/RecentTaps.h"
#include "engine/stage/Scheduler.h"
#include "engine/system/Settings.h"

namespace engine {

bool Scene::init() {
    setContentSize(director::visibleSize());
    return true;
}

namespace director {
namespace {

double frameInterval = 1.0 / 60;

struct Next {
    std::shared_ptr<Scene> scene;
    float fade = 0;
};

struct Stage {
    std::shared_ptr<Scene> scene;
    std::shared_ptr<Scene> leaving;  // during a fade: the scene before
    float fade = 0;
    float faded = 0;
    std::optional<Next> next;
    std::shared_ptr<Node> notification;
    std::vector<std::function<void()>> frameEnd;
    double time = 0;
    bool animating = true;
    bool ended = false;
} stage;

void leave(std::shared_ptr<Node> node) {
    if (!node) return;
    node->leaveStage();
    node->cleanup();
}

void finishFade() {
    if (!stage.leaving) return;
    leave(std::exchange(stage.leaving, nullptr));
    if (const std::shared_ptr<Scene> scene = stage.scene) scene->finishEntering();
}

void changeScene(Next next) {
    const KeepRemoved keepRemoved;
    touches::cancelAll();
    finishFade();
    const std::shared_ptr<Scene> old = std::exchange(stage.scene, next.scene);
    if (old && old != next.scene && next.fade > 0) {
        stage.leaving = old;
        stage.fade = next.fade;
        stage.faded = 0;
        return next.scene->enterStage();
    }
    leave(old);
    next.scene->enterStage();
    next.scene->finishEntering();
}

void stepScenes(float seconds) {
    if (stage.leaving) {
        stage.faded += seconds;
        if (stage.faded >= stage.fade) finishFade();
    }
    if (stage.next) {
        Next next = std::move(*stage.next);
        stage.next.reset();
        changeScene(std::move(next));
    }
}

}  // namespace

// --- Scenes -------------------------------------------------------------------------------------------------------

void replaceScene(std::shared_ptr<Scene> scene, float fadeSeconds) {
    if (!scene) return;
    stage.next = Next{std::move(scene), fadeSeconds};
    if (!stage.scene) stepScenes(0);
}

Scene* runningScene() { return stage.scene.get(); }
bool inTransition() { return stage.leaving != nullptr; }
void atFrameEnd(std::function<void()> work) { stage.frameEnd.push_back(std::move(work)); }

void setNotificationNode(std::shared_ptr<Node> node) {
    const KeepRemoved keepRemoved;
    leave(std::exchange(stage.notification, node));
    if (!node) return;
    node->enterStage();
    node->finishEntering();
}

Node* notificationNode() { return stage.notification.get(); }

std::vector<Node*> touchRoots() {
    std::vector<Node*> roots;
    if (stage.notification) roots.push_back(stage.notification.get());
    if (stage.scene && !inTransition()) roots.push_back(stage.scene.get());
    return roots;
}

// --- Frames -------------------------------------------------------------------------------------------------------

void step(float seconds) {
    if (!stage.animating) return;
    const KeepRemoved keepRemoved;
    stage.time += seconds;
    ++scheduler::frame;
    Typeface::nextFrame();
    wallclock::advance(seconds);
    audio::step(seconds);
    runQueuedWork();
    scheduler::stepActions(seconds);
    scheduler::stepUpdates(seconds);
    scheduler::stepTimers(seconds);
    stepScenes(seconds);
    for (const auto& work : std::exchange(stage.frameEnd, {})) work();
    settings::save();
}

void draw(Renderer& renderer) {
    const DrawState state{.seen = {0, 0, visibleSize().width, visibleSize().height}};
    // The first half of a fade darkens the old scene, the second half brings up the new one.
    const float part = stage.leaving ? stage.faded / stage.fade : 1;
    if (Scene* scene = part < 0.5f ? stage.leaving.get() : stage.scene.get()) scene->visit(renderer, state);
    if (stage.leaving) {
        const float dark = 1 - std::abs(2 * part - 1);
        const Color color{0, 0, 0, uint8_t(std::clamp(dark, 0.f, 1.f) * 255)};
        fillBox(renderer, {}, {0, 0, visibleSize().width, visibleSize().height}, color);
    }
    if (stage.notification) stage.notification->visit(renderer, state);
}

void setInterval(double seconds) { frameInterval = seconds; }
double interval() { return frameInterval; }
double time() { return stage.time; }
void stopAnimation() {
    touches::cancelAll();  // nobody hears when the fingers are lifted
    stage.animating = false;
    settings::flush();  // there may be no further frame
}
void startAnimation() { stage.animating = true; }
void end() { stage.ended = true; }
bool ended() { return stage.ended; }

void reset() {
    stage.next.reset();
    stage.frameEnd.clear();
    {
        const KeepRemoved keepRemoved;
        leave(std::exchange(stage.leaving, nullptr));
        leave(stage.scene);  // still the running one to its exit callbacks
        stage.scene = nullptr;
        leave(std::exchange(stage.notification, nullptr));
        touches::cancelAll();
    }
    recentTaps::forget();
    dropQueuedWork();
    events::reset();
    scheduler::reset();
    settings::flush();
    stage = {};
}

}  // namespace director
}  // namespace engine
