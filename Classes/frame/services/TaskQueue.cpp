/*
 * Runs queued tasks one at a time. `runTask` takes the first and notes its name; the task stays
 * current after its callback has returned, until `finishTask` is called with that name, which
 * starts the next one a frame later.
 */
#include "frame/services/TaskQueue.h"

#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/globals/PerPlayer.h"
#include "frame/globals/Screens.h"

namespace {

// Stands in `_currentTask` until the next task starts, so that a second `finishTask` with the old
// name is ignored and can't start two.
constexpr const char* BetweenTasks = "TRANSITION";

}  // namespace

TaskQueue* TaskQueue::getInstance() {
    static TaskQueue queue;
    static const PerPlayer ofPlayer(queue);
    return &queue;
}

void TaskQueue::addTask(std::string name, std::function<void()> callback) {
    log::debug("添加任务: %s", name);
    _tasks.push_back({std::move(name), std::move(callback)});
}

void TaskQueue::addAutoOpenActTask(std::string name, int code) {
    addTask(std::move(name), [code] { g_openSpecificLayout = code; });
}

void TaskQueue::runTask() {
    if (_tasks.empty()) return;
    const Task task = std::move(_tasks.front());
    _tasks.pop_front();
    // Set before the callback runs, since that may already finish the task by this name.
    _currentTask = task.name;
    log::debug("任务开始: %s", task.name);
    if (task.callback) task.callback();
}

void TaskQueue::finishTask(const std::string& name) {
    if (name != _currentTask) return;
    log::debug("任务结束: %s", name);
    _currentTask = BetweenTasks;
    if (!_tasks.empty()) return utils::runInNextFrame([this] { runTask(); });
    log::debug("所有任务均已完成");
    _currentTask.clear();
}
