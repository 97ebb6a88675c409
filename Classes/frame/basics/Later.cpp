#include "frame/basics/Later.h"

#include <thread>

#include "engine/base/MainThread.h"
#include "engine/stage/Director.h"

namespace {

constexpr float NextFrame = 0.01f;

}  // namespace

namespace utils {

void runInNextFrame(std::function<void()> callback) {
    if (Scene* const scene = runningScene()) scene->runAction(sequence(delay(NextFrame), call(std::move(callback))));
}

void runInDelay(std::function<void()> callback, float seconds, Node* node, int tag) {
    if (!node) node = runningScene();
    if (node) node->runAction(sequence(delay(seconds), call(std::move(callback))), tag);
}

void removeFromParentInNextFrame(Node* node) {
    if (node && node->parent()) node->runAction(sequence(delay(NextFrame), removeSelf()));
}

void runInNewThread(std::function<void()> work, std::function<void()> done) {
    std::thread([work = std::move(work), done = std::move(done)]() mutable {
        work();
        // Whatever `work` holds is let go on the main thread too: it may be the last to hold a window.
        runOnMainThread([work = std::move(work), done = std::move(done)] { done(); });
    }).detach();
}

}  // namespace utils
