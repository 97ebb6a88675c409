#include "frame/basics/Later.h"

#include <atomic>
#include <list>
#include <thread>

#include "engine/base/MainThread.h"
#include "engine/stage/Director.h"
#include "frame/basics/Threads.h"

namespace {

constexpr float NextFrame = 0.01f;

std::list<std::jthread> threads;  // only the main thread touches it
std::atomic<bool> threadsMustEnd = false;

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
    threads.emplace_back([work = std::move(work), done = std::move(done)]() mutable {
        work();
        // Whatever `work` holds is let go on the main thread too: it may be the last to hold a window.
        runOnMainThread([work = std::move(work), done = std::move(done), self = std::this_thread::get_id()] {
            threads.remove_if([self](const std::jthread& thread) { return thread.get_id() == self; });
            done();
        });
    });
}

void endThreads() {
    threadsMustEnd = true;
    threads.clear();
    threadsMustEnd = false;
}

bool mustThreadsEnd() { return threadsMustEnd; }

}  // namespace utils
