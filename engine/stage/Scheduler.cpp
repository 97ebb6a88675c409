/*
 * Steps actions, updates and timers from three lists, and keeps the timers of targets that aren't
 * nodes. A task belongs to its node or target until end() marks it dead; if it is listed by then,
 * the list deletes it after the outermost walk, so a callback may end its own task. Timers of
 * nodes and of other targets share put, find, forget and tick. When a node leaves the stage its
 * tasks are only flagged as waiting; they stay listed until start() clears the flag.
 */
#include "engine/stage/Scheduler.h"

#include "engine/stage/Census.h"
#include "engine/stage/Node.h"
#include "engine/stage/NodeTasks.h"

namespace engine {

namespace scheduler {

TaskList<ActionTask> actions;
TaskList<UpdateTask> updates;
TaskList<TimerTask> timers;

namespace {

// Sums of frame times miss a round interval by a hair; that hair must not cost a frame.
constexpr double Hair = 1e-5;

// Set only while stepActions runs an action's start and step; interrupted() reads it.
ActionTask* current = nullptr;
std::unordered_map<const void*, std::vector<TimerTask*>> targets;  // those that aren't nodes

// Pays the gathered time out in whole intervals: at 0.1, a frame of 0.25 calls twice and leaves
// 0.05 for the next. A call that came a hair early leaves elapsed just below zero, so the beat
// doesn't drift.
void tick(TimerTask& timer, float seconds) {
    if (timer.since == frame) return;
    // The callback may drop the last other hold on the node.
    const std::shared_ptr<Node> keep = timer.node ? timer.node->shared() : nullptr;
    timer.elapsed += seconds;
    // Without an interval it runs once a frame and gets the frame's own time.
    if (timer.interval <= 0 && !timer.once) {
        timer.elapsed = 0;
        const auto call = timer.tick;
        return (*call)(seconds);
    }
    while (timer.runs() && timer.elapsed + Hair >= timer.interval) {
        const auto call = timer.tick;  // it may be replaced while it runs
        timer.elapsed -= timer.interval;
        const float interval = float(timer.interval);
        // Before the call, so that the callback can schedule the same key again. The list is being
        // walked, so the timer itself isn't deleted yet.
        if (timer.once) forget(&timer);
        (*call)(interval);
        if (timer.interval <= 0) break;
    }
}

}  // namespace

TimerTask* find(const std::vector<TimerTask*>& timers, std::string_view key) {
    const auto found = std::find_if(timers.begin(), timers.end(), [key](const TimerTask* t) { return t->key == key; });
    return found == timers.end() ? nullptr : *found;
}

void forget(TimerTask* timer) {
    if (timer->node) {
        std::erase(timer->node->tasks()->timers, timer);
    } else if (const auto found = targets.find(timer->target); found != targets.end()) {
        std::erase(found->second, timer);
        if (found->second.empty()) targets.erase(found);
    }
    // Comes last: it deletes the timer at once if no list holds it.
    end(timer);
}

bool interrupted() { return current && (current->dead || current->paused || current->waiting); }

TimerTask* put(std::vector<TimerTask*>& timers, std::string key, float interval, std::function<void(float)> tick,
               bool once) {
    TimerTask* timer = find(timers, key);
    // Put again at 0.5, a repeating timer of 0.5 keeps its elapsed time and its order; put at 1,
    // it is replaced and counts from zero.
    if (timer && (once || timer->once || timer->interval != interval)) {  // only the same beat goes on
        std::erase(timers, timer);
        end(std::exchange(timer, nullptr));
    }
    if (!timer) {
        timer = timers.emplace_back(new TimerTask);
        timer->key = std::move(key);
        timer->order = ++lastOrder;
    }
    timer->paused = false;  // the node may be paused: what starts now runs
    timer->interval = interval;
    timer->once = once;
    timer->tick = std::make_shared<std::function<void(float)>>(std::move(tick));
    return timer;
}

static void scheduleFor(const void* target, std::string key, float interval, std::function<void(float)> tick,
                        bool once) {
    TimerTask* timer = put(targets[target], std::move(key), interval, std::move(tick), once);
    timer->target = target;
    // A timer that was kept is listed already, so its since stays and it loses no frame.
    timers.add(timer);
}

void schedule(const void* target, std::string key, float interval, std::function<void(float)> tick) {
    scheduleFor(target, std::move(key), interval, std::move(tick), false);
}
void scheduleOnce(const void* target, std::string key, float delay, std::function<void(float)> tick) {
    scheduleFor(target, std::move(key), delay, std::move(tick), true);
}

void unschedule(const void* target, std::string_view key) {
    const auto found = targets.find(target);
    if (found == targets.end()) return;
    if (TimerTask* timer = find(found->second, key)) forget(timer);
}

void unscheduleAll(const void* target) {
    const auto found = targets.find(target);
    if (found == targets.end()) return;
    // Taken out of the map first: deleting a timer destroys its callback, and what that held may
    // call in here again.
    const std::vector<TimerTask*> all = std::move(found->second);
    targets.erase(found);
    for (TimerTask* timer : all) end(timer);
}

bool isScheduled(const void* target, std::string_view key) {
    const auto found = targets.find(target);
    return found != targets.end() && find(found->second, key);
}

void stepActions(float seconds) {
    actions.each([seconds](ActionTask& task) {
        if (task.since == frame) return;
        const std::shared_ptr<Node> node = task.node->shared();
        current = &task;
        if (!task.started) {
            task.started = true;
            task.action->start(*node);
        }
        float time = seconds;
        const bool over = task.action->step(*node, time);
        current = nullptr;
        // Whoever ended a dead task has already taken it out of the node's actions; the find below
        // would come up empty.
        if (!over || task.dead) return;
        std::vector<ActionTask*>& own = node->tasks()->actions;
        own.erase(std::find(own.begin(), own.end(), &task));
        end(&task);
    });
}

// Unlike actions and timers, an update that was listed earlier in the same frame is stepped in it.
void stepUpdates(float seconds) {
    updates.each([seconds](UpdateTask& task) {
        const std::shared_ptr<Node> node = task.node->shared();
        node->update(seconds);
    });
}

void stepTimers(float seconds) {
    timers.each([seconds](TimerTask& timer) { tick(timer, seconds); });
}

void reset() {
    while (!targets.empty()) unscheduleAll(targets.begin()->first);
    // A walk that does nothing still sweeps out the dead, unless another walk is under way.
    const auto nothing = [](Task&) {};
    actions.each(nothing);
    updates.each(nothing);
    timers.each(nothing);
}

}  // namespace scheduler

// Timers of nodes aren't counted.
int census::timers() {
    size_t count = 0;
    for (const auto& [target, timers] : scheduler::targets) count += timers.size();
    return int(count);
}

// --- NodeTasks ----------------------------------------------------------------------------------------------------

void NodeTasks::clearActions() {
    for (ActionTask* action : std::exchange(actions, {})) end(action);
}

void NodeTasks::clearTimers() {
    for (TimerTask* timer : std::exchange(timers, {})) end(timer);
    if (update) end(std::exchange(update, nullptr));
}

void NodeTasks::clear() {
    clearActions();
    clearTimers();
    clearListeners();
}

void NodeTasks::clearListeners() {
    for (const auto& listener : std::exchange(events, {})) events::remove(*listener);
    // Touches under way share these listeners; the flag keeps them from being called.
    for (const auto& listener : std::exchange(touch, {})) listener->removed = true;
    for (const auto& listener : std::exchange(touches, {})) listener->removed = true;
}

// Paused tasks stay listed and are passed over, so a timer keeps the time it had gathered.
void NodeTasks::setPaused(bool paused) {
    for (ActionTask* action : actions) action->paused = paused;
    for (TimerTask* timer : timers) timer->paused = paused;
    if (update) update->paused = paused;
    for (const auto& listener : events) listener->paused = paused;
    for (const auto& listener : touch) listener->paused = paused;
    for (const auto& listener : touches) listener->paused = paused;
}

void NodeTasks::wait() {
    for (ActionTask* action : actions) action->waiting = true;
    for (TimerTask* timer : timers) timer->waiting = true;
    if (update) update->waiting = true;
}

void NodeTasks::start() {
    for (ActionTask* action : actions) scheduler::actions.add(action);
    for (TimerTask* timer : timers) scheduler::timers.add(timer);
    if (update) scheduler::updates.add(update);
}

}  // namespace engine
