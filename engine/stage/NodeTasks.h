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

namespace scheduler {
inline uint64_t frame = 0;      // how many have begun
inline uint64_t lastOrder = 0;  // of the action or timer that was started last
}  // namespace scheduler

// One thing that runs. It belongs to its node until it is dead; then, if it stands in a list, to the list.
struct Task {
    Node* node = nullptr;
    uint64_t order = 0;  // of its start, on stage or off; updates have none and go as they were listed
    uint64_t since = 0;  // the frame in which it was listed, whose time had passed by then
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
        for (T* task : std::exchange(_tasks, {})) {
            task->listed = false;
            if (task->dead) delete task;
        }
    }
    void add(T* task) {
        task->waiting = false;
        if (task->listed) return;
        task->listed = true;
        task->since = scheduler::frame;
        _tasks.push_back(task);
    }
    // Walks those that stood there at the beginning.
    template <class Step>
    void each(Step step) {
        if (_walks++ == 0) sort();
        for (size_t i = 0, count = _tasks.size(); i < count; ++i) {
            if (_tasks[i]->runs()) step(*_tasks[i]);
        }
        if (--_walks == 0) sweep();
    }

  private:
    static bool earlier(const T* a, const T* b) { return a->order < b->order; }

    // Those that were started off stage come late, and in the order of the tree.
    void sort() {
        const auto added = _tasks.begin() + std::ptrdiff_t(_sorted);
        if (!std::is_sorted(added - (_sorted > 0), _tasks.end(), earlier)) {
            std::sort(added, _tasks.end(), earlier);
            std::inplace_merge(_tasks.begin(), added, _tasks.end(), earlier);
        }
        _sorted = _tasks.size();
    }

    // A task may hold the last of a node, whose destructor may start others: the list is whole before any is deleted.
    void sweep() {
        std::vector<T*> dead;
        const size_t sorted = _sorted;
        size_t kept = 0;
        for (size_t i = 0; i < _tasks.size(); ++i) {
            if (_tasks[i]->dead) {
                dead.push_back(_tasks[i]);
                if (i < sorted) --_sorted;
            } else {
                _tasks[kept++] = _tasks[i];
            }
        }
        _tasks.resize(kept);
        for (T* task : dead) delete task;
    }

    std::vector<T*> _tasks;
    size_t _sorted = 0;  // so many of the first stand in their order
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
    unsigned walks = 0;      // how many absolute moves have begun: only the last one moves the node
    uint64_t shiftedIn = 0;  // the last frame in which a relative move was under way; 0 once it has ended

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
