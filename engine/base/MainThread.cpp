#include "engine/base/MainThread.h"

#include "engine/base/Traffic.h"

#include <deque>
#include <mutex>

namespace engine {

namespace {

struct Queue {
    std::mutex mutex;
    std::deque<std::function<void()>> waiting;
    std::deque<std::function<void()>> running;  // this frame's share; only the main thread touches it
};

// Never destroyed: a network thread may still hand in work while the program ends.
Queue& queue() {
    static Queue& instance = *new Queue;
    return instance;
}

}  // namespace

void runOnMainThread(std::function<void()> work) {
    traffic::note();
    std::lock_guard lock(queue().mutex);
    queue().waiting.push_back(std::move(work));
}

void runQueuedWork() {
    Queue& work = queue();
    {
        std::lock_guard lock(work.mutex);
        std::ranges::move(work.waiting, std::back_inserter(work.running));
        work.waiting.clear();
    }
    while (!work.running.empty()) {
        const auto next = std::move(work.running.front());
        work.running.pop_front();
        next();
    }
}

void dropQueuedWork() {
    std::deque<std::function<void()>> dropped;  // what dies with it may hand in work, so the lock is free by then
    {
        std::lock_guard lock(queue().mutex);
        dropped.swap(queue().waiting);
    }
    queue().running.clear();
}

}  // namespace engine
