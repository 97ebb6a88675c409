// The popups that greet the player in the hub, one after the other: each is a task that opens a window, and the window
// ends the task by its name when it closes.
#pragma once

#include <deque>
#include <functional>
#include <string>

class TaskQueue {
  public:
    static TaskQueue* getInstance();

    void addTask(std::string name, std::function<void()> callback);
    void addAutoOpenActTask(std::string name, int code);  // asks the hub for a window, see OpenLayout
    void startRun() { runTask(); }
    void clear() { *this = {}; }               // what an earlier hub has left
    void finishTask(const std::string& name);  // nothing when another task runs; the next one starts a frame later

    bool isRunning(const std::string& name) const { return name == _currentTask; }
    bool isAllTaskFinished() const { return _tasks.empty(); }  // the one that runs doesn't count
    int getTaskNum() const { return int(_tasks.size()); }

  private:
    struct Task {
        std::string name;
        std::function<void()> callback;
    };
    void runTask();

    std::deque<Task> _tasks;
    std::string _currentTask;
};
