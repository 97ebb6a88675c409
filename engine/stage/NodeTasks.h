// What runs on a node, and the lists in which everything that runs is stepped. For the engine only.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Action.h"
#include "engine/stage/Event.h"
#include "engine/stage/Touch.h"

namespace engine {

class Node;

// As long as one of these stands, what leaves its parent lives on: a callback may close its own window and still
// use it. Every call into the game's code has one around it.
class KeepRemoved {
  public:
    KeepRemoved() { ++depth; }
    ~KeepRemoved();
    KeepRemoved(const KeepRemoved&) = delete;
    KeepRemoved& operator=(const KeepRemoved&) = delete;
    static void keep(std::shared_ptr<Node> node);

  private:
    static int depth;
};

// How often a node was hidden so far: what was found to be visible may no longer be.
extern int hidings;

// One thing that runs. It belongs to its node until it is dead; then, if it stands in a list, to the list.
struct Task {
    Node* node = nullptr;
    bool paused = false;
    bool waiting = true;  // its node is off stage
    bool dead = false;
    bool listed = false;
    bool runs() const { return !dead && !paused && !waiting; }
};

struct ActionTask : Task {
    ActionPtr action;
    int tag = 0;
    bool started = false;
};

struct UpdateTask : Task {};

struct TimerTask : Task {
    const void* target = nullptr;
    std::string key;
    double interval = 0;
    double elapsed = 0;
    bool once = false;
    std::shared_ptr<std::function<void(float)>> tick;
};

// Tasks in the order in which they were started. They may be added and ended while the list is walked.
template <class T>
class TaskList {
  public:
    ~TaskList() {
        for (T* task : _tasks) {
            task->listed = false;
            if (task->dead) delete task;
        }
    }
    void add(T* task) {
        task->waiting = false;
        if (task->listed) return;
        task->listed = true;
        _tasks.push_back(task);
    }
    // Walks those that stood there at the beginning.
    template <class Step>
    void each(Step step) {
        ++_walks;
        for (size_t i = 0, count = _tasks.size(); i < count; ++i) {
            if (_tasks[i]->runs()) step(*_tasks[i]);
        }
        if (--_walks == 0) sweep();
    }

  private:
    void sweep() {
        std::erase_if(_tasks, [](T* task) {
            const bool dead = task->dead;
            if (dead) delete task;
            return dead;
        });
    }
    std::vector<T*> _tasks;
    int _walks = 0;
};

// Ends a task, also in the midst of its own step.
template <class T>
void end(T* task) {
    if (task->dead) return;
    task->dead = true;
    task->node = nullptr;
    if (!task->listed) delete task;
}

struct EventListener {
    std::string name;
    std::shared_ptr<events::Handler> handler;
    events::Id id = 0;
    Node* node = nullptr;
    bool paused = false;
    bool removed = false;
};

template <class Listener>
struct TouchTask {
    Listener listener;
    bool paused = false;
    bool removed = false;
};

struct NodeTasks {
    std::vector<ActionTask*> actions;
    std::vector<TimerTask*> timers;
    UpdateTask* update = nullptr;
    std::vector<std::shared_ptr<EventListener>> events;
    std::vector<std::shared_ptr<TouchTask<TouchListener>>> touch;
    std::vector<std::shared_ptr<TouchTask<TouchesListener>>> touches;

    ~NodeTasks() { clear(); }
    void clear();  // ends everything
    void clearActions();
    void clearTimers();
    void clearListeners();
    void setPaused(bool paused);
    void wait();   // the node left the stage
    void start();  // it entered
};

namespace scheduler {
extern TaskList<ActionTask> actions;
extern TaskList<UpdateTask> updates;
extern TaskList<TimerTask> timers;

// Whether the action that is being stepped was stopped or paused by what it called.
bool interrupted();

// Among the timers of one target: the one of that key, null when there is none; a new one, or the old one set anew.
TimerTask* find(const std::vector<TimerTask*>& timers, std::string_view key);
TimerTask* put(std::vector<TimerTask*>& timers, std::string key, float interval, std::function<void(float)> tick,
               bool once);
void forget(TimerTask* timer);
}  // namespace scheduler

namespace events {
void add(std::shared_ptr<EventListener> listener);
void remove(EventListener& listener);
void reset();
}  // namespace events

}  // namespace engine
