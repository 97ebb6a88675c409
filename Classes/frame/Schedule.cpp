/*
 * Delays work by giving a node a sequence of a wait and a call, and moves slow work to a thread
 * that hands its ending back to the main thread. Without a node or a running scene to carry the
 * sequence, the callback is dropped without being run.
 */
#include "frame/Schedule.h"

#include <thread>

#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/Skeleton.h"

namespace utils {

namespace {

constexpr float NextFrame = 0.01f;
constexpr int PulseTag = 4179268;

}  // namespace

void runInNextFrame(std::function<void()> callback) {
    if (Scene* const scene = runningScene()) scene->runAction(sequence(delay(NextFrame), call(std::move(callback))));
}

void runInDelay(std::function<void()> callback, float seconds, Node* node, int tag) {
    if (!node) node = runningScene();
    if (node) node->runAction(sequence(delay(seconds), call(std::move(callback))), tag);
}

void runInNewThread(std::function<void()> work, std::function<void()> done) {
    std::thread([work = std::move(work), done = std::move(done)]() mutable {
        // An exception that leaves `work` ends the whole program, as in any std::thread, so `work`
        // has to catch its own.
        work();
        // Whatever `work` holds is let go on the main thread too: it may be the last to hold a window.
        runOnMainThread([work = std::move(work), done = std::move(done)] { done(); });
    }).detach();
}

void preLoadSpine(const std::string& path) {
    // The figure is built only to have its files read, and is let go at once.
    if (!Skeleton::create(path + ".json", path + ".atlas")) log::warn("预加载spine动画出错: %s", path);
}

void btnClickAction(Node* node) {
    // A second pulse begun during the first would take the enlarged scale for the resting one, and
    // the node would stay too big.
    if (!node || node->isRunningAction(PulseTag)) return;
    const float x = node->scaleX(), y = node->scaleY();
    node->runAction(sequence(scaleTo(0.1f, x * 1.2f, y * 1.2f), scaleTo(0.1f, x, y)), PulseTag);
}

Rect getUnionBoundingBox(const Node& node) {
    Rect all = node.boundingBox();
    for (const auto& child : node.children()) {
        const Rect box = child->boundingBox();
        const Vec2 origin = node.localTransform().apply(box.origin());
        all = all.united({origin.x, origin.y, box.width, box.height});
    }
    return all;
}

void removeFromParentInNextFrame(Node* node) {
    if (node && node->parent()) node->runAction(sequence(delay(NextFrame), removeSelf()));
}

}  // namespace utils
