/*
 * Keeps the tree of nodes: where each lies, who holds whom, what enters and leaves the stage, and
 * the order of drawing. Transforms and sizes are marked stale and worked out when read. `attach`
 * takes a child from its old parent, files it by z and brings it on stage; `detach` does the
 * reverse, with cleanup if asked. Callbacks run in the middle of both and may change the tree, so
 * the code holds shared pointers, walks copies and checks parent and arrival again. Actions and
 * timers live in `NodeTasks`, made on first need, and reach the scheduler once the node is on
 * stage.
 */
#include "engine/stage/Node.h"

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/stage/Census.h"
#include "engine/stage/Director.h"
#include "engine/stage/NodeTasks.h"

namespace engine {
namespace {

constexpr float Radians = 3.14159265358979f / 180;
constexpr Vec2 Nowhere{-1e9f, -1e9f};

uint64_t lastArrival = 0;
int livingNodes = 0;

std::vector<std::shared_ptr<Node>>& removed() {
    static std::vector<std::shared_ptr<Node>> nodes;
    return nodes;
}

}  // namespace

int KeepRemoved::depth = 0;
int hidings = 0;

KeepRemoved::~KeepRemoved() {
    // Destroying nodes may remove others, which land in the list again because the depth is still
    // 1. So the list is swapped out before it is cleared, and that repeats until nothing comes
    // back.
    if (depth == 1) {
        while (!removed().empty()) std::exchange(removed(), {}).clear();
    }
    --depth;
}

void KeepRemoved::keep(std::shared_ptr<Node> node) {
    if (depth > 0) removed().push_back(std::move(node));
}

int census::nodes() { return livingNodes; }

Node::Node() { ++livingNodes; }

Node::~Node() {
    --livingNodes;
    for (const std::shared_ptr<Node>& child : _children) child->_parent = nullptr;
}

// --- Place and look -----------------------------------------------------------------------------------------------

void Node::setContentSize(Size size) {
    _sizeStale = false;
    if (size == _contentSize) return;
    _contentSize = size;
    _localStale = true;
    onResized();
}

// The cosine gives 1 at 0 degrees, about 0 at 90 and -1 at 180, where the node is mirrored.
void Node::setFlip(float degrees) { _flip = std::cos(degrees * Radians), _localStale = true; }

void Node::remeasure() {
    // Cleared first, so that reading `contentSize` inside `measure` gives the old size and doesn't
    // call `measure` again.
    _sizeStale = false;
    measure();
}

void Node::setVisible(bool visible) {
    if (visible == _visible) return;
    _visible = visible;
    if (visible) return comeIntoSight();
    ++hidings;
    onHidden();
}

Color Node::displayedTint() const {
    // Climbs to the root by recursion. `stateForChildren` turns what a parent doesn't cascade into
    // 255; the world in that state is left at its default because only the tint is read.
    return _parent ? _tint * _parent->stateForChildren({{}, _parent->displayedTint()}).tint : _tint;
}

// --- Spaces -------------------------------------------------------------------------------------------------------

const Affine& Node::localTransform() const {
    // Read before the stale check: it may measure the node anew, and a changed size makes the
    // transform stale.
    const Size& size = contentSize();
    if (!_localStale) return _local;
    _localStale = false;

    const float scaleX = _scaleX * _flip;
    Affine t{scaleX, 0, 0, _scaleY, 0, 0};
    if (_rotation != 0) {
        const float sine = std::sin(_rotation * Radians), cosine = std::cos(_rotation * Radians);
        t = {cosine * scaleX, -sine * scaleX, sine * _scaleY, cosine * _scaleY, 0, 0};
    }
    const Vec2 pivot{_anchor.x * size.width, _anchor.y * size.height};
    // Position (100, 50), anchor (0.5, 0.5), size 40 by 20 and scale 2 make the pivot (20, 10),
    // which the scale takes to (40, 20); so the corner lies at (60, 30). Placed by its corner, the
    // node has it at (80, 40), and at scale 1 exactly at its position.
    const Vec2 corner = (_placedByCorner ? _position + pivot : _position) - t.apply(pivot);
    t.tx = corner.x;
    t.ty = corner.y;
    return _local = t;
}

Affine Node::worldTransform() const {
    Affine world = localTransform();
    for (const Node* node = _parent; node; node = node->_parent) world = node->localTransform() * world;
    return world;
}

Vec2 Node::toLocal(Vec2 world) const {
    const Affine transform = worldTransform();
    if (std::abs(transform.determinant()) < 1e-12f) return Nowhere;
    return transform.inverse().apply(world);
}

bool Node::isShown() const {
    if (!_onStage) return false;
    for (const Node* node = this; node; node = node->_parent) {
        if (!node->_visible) return false;
    }
    return true;
}

double Node::inSightSince() const {
    double since = 0;
    // The latest in the chain counts: a node shown since 5 under a parent shown since 8 gives 8.
    for (const Node* node = this; node; node = node->_parent) since = std::max(since, node->_shownSince);
    return since;
}

void Node::comeIntoSight() { _shownSince = director::time(); }

// --- Family -------------------------------------------------------------------------------------------------------

void Node::insertSorted(std::shared_ptr<Node> child) {
    // `upper_bound` goes past equal ones: a child with z 0 put among 0, 0, 5 becomes the third.
    // The children must be sorted already.
    const auto place = std::upper_bound(_children.begin(), _children.end(), child->_z,
                                        [](int z, const std::shared_ptr<Node>& other) { return z < other->_z; });
    _children.insert(place, std::move(child));
}

void Node::attach(std::shared_ptr<Node> child, int z) {
    Node& added = *child;
    // A detach runs exit callbacks, which may have hung this node below the child, so the check
    // for a circle is made again after it. The child leaves its old parent without cleanup, and
    // what runs on it goes on.
    do {
        for (const Node* node = this; node; node = node->_parent) {
            if (node == &added) return log::warn("'%s' can't hold itself", added._name);
        }
    } while (added._parent && added._parent->detach(&added, false));  // whose exit callbacks may add it elsewhere

    added._z = z;
    added._parent = this;
    // A fresh stamp shows `detach` and `removeAllChildren` that the child was added again while
    // they ran.
    added._arrival = ++lastArrival;
    insertSorted(std::move(child));
    onChildrenChanged();
    // `onChildrenChanged` and `onEnter` may move the child away again, hence the look at its
    // parent before each step.
    if (_onStage && added._parent == this) added.enterStage();
    if (_entered && added._parent == this) added.finishEntering();
}

bool Node::detach(Node* child, bool cleanup) {
    const auto found =
        std::find_if(_children.begin(), _children.end(), [child](const auto& c) { return c.get() == child; });
    if (found == _children.end()) return false;
    const std::shared_ptr<Node> keepParent = weak_from_this().lock(), keep = *found;
    // Taken out before the exit callbacks run. If one of them adds the child again, `attach` finds
    // it in no list, and the new arrival number keeps the lines below from clearing its new parent
    // or cleaning it up.
    _children.erase(found);

    const uint64_t arrival = keep->_arrival;
    keep->leaveStage();  // its exit callbacks may still look up, and add it again
    if (keep->_arrival == arrival) {
        keep->_parent = nullptr;
        if (cleanup) keep->cleanup();
    }
    KeepRemoved::keep(keep);
    onChildrenChanged();
    return true;
}

void Node::removeFromParent(bool cleanup) {
    if (_parent) _parent->detach(this, cleanup);
}

void Node::removeChild(Node* child, bool cleanup) {
    if (child && child->_parent == &container()) container().detach(child, cleanup);
}

void Node::removeChild(std::string_view name, bool cleanup) { removeChild(findChild(name), cleanup); }

// All leave the stage, then they are taken out in one go. What their exit callbacks add stays.
void Node::removeAllChildren(bool cleanup) {
    Node& holder = container();
    if (holder._children.empty()) return;
    const std::shared_ptr<Node> keepHolder = holder.weak_from_this().lock();
    // Only children that were here at the start go. With `lastArrival` at 12, one that a callback
    // adds gets 13 and stays, as does one that has moved to another parent.
    const auto goes = [&holder, until = lastArrival](const std::shared_ptr<Node>& child) {
        return child->_parent == &holder && child->_arrival <= until;
    };
    std::vector<std::shared_ptr<Node>> old = holder._children;
    for (const std::shared_ptr<Node>& child : old) {
        if (!goes(child)) continue;
        if (child->_exitCallback)
            holder.detach(child.get(), cleanup);  // the callback mustn't find its node there
        else
            child->leaveStage();
    }
    for (const std::shared_ptr<Node>& child : old) {
        if (goes(child)) child->leaveStage();  // it is back there when a callback has moved the holder
    }
    // Both lists are filtered before any parent is cleared, because `goes` reads the parent. The
    // cleanup comes after that, when the holder no longer lists them.
    std::erase_if(old, std::not_fn(goes));
    std::erase_if(holder._children, goes);
    for (const std::shared_ptr<Node>& child : old) child->_parent = nullptr;
    for (const std::shared_ptr<Node>& child : old) {
        if (cleanup) child->cleanup();
        KeepRemoved::keep(child);
    }
    holder.onChildrenChanged();
}

Node* Node::findChild(std::string_view name) const {
    for (const std::shared_ptr<Node>& child : children()) {
        if (child->_name == name) return child.get();
    }
    return nullptr;
}

Node* Node::findPath(std::string_view path) const {
    const Node* node = this;
    while (node && !path.empty()) {
        // For "a/b" the slash is at 1: the first round looks for "a" and leaves "b", the second
        // finds no slash and takes the rest whole. A missing step gives null and ends the loop.
        const size_t slash = path.find('/');
        node = node->findChild(path.substr(0, slash));
        path = slash == std::string_view::npos ? std::string_view() : path.substr(slash + 1);
    }
    return const_cast<Node*>(node);
}

Node* Node::childByTag(int tag) const {
    for (const std::shared_ptr<Node>& child : children()) {
        if (child->_tag == tag) return child.get();
    }
    return nullptr;
}

void Node::setZ(int z) {
    if (z == _z) return;
    _z = z;
    if (!_parent) return;
    std::vector<std::shared_ptr<Node>>& siblings = _parent->_children;
    const auto found =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& c) { return c.get() == this; });
    if (found == siblings.end()) return;  // on its way out
    // Out and in again keeps the list sorted; among equals the node becomes the last. The emptied
    // slot must be erased before `insertSorted`, which reads the z of the entries it compares.
    std::shared_ptr<Node> self = std::move(*found);
    siblings.erase(found);
    _parent->insertSorted(std::move(self));
}

// --- On and off stage ---------------------------------------------------------------------------------------------

void Node::setExitCallback(std::function<void()> callback) { _exitCallback = std::move(callback); }

void Node::enterStage() {
    if (_onStage) return;
    const std::shared_ptr<Node> keep = shared();
    // Set before anything else runs, so a child added in `onEnter` enters through `attach` at
    // once; the walk below then finds it on stage and skips it.
    _onStage = true;
    comeIntoSight();
    if (_tasks) _tasks->start();
    onEnter();
    const std::vector<std::shared_ptr<Node>> children = _children;
    for (const std::shared_ptr<Node>& child : children) {
        if (_onStage && child->_parent == this) child->enterStage();
    }
}

void Node::finishEntering() {
    if (!_onStage || _entered) return;
    const std::shared_ptr<Node> keep = shared();
    _entered = true;
    onEntered();
    const std::vector<std::shared_ptr<Node>> children = _children;
    for (const std::shared_ptr<Node>& child : children) {
        if (_entered && child->_parent == this) child->finishEntering();
    }
}

// Off stage from the beginning: what its exit callbacks add to it doesn't enter, and they may put it back.
void Node::leaveStage() {
    if (!_onStage) return;
    const std::shared_ptr<Node> keep = shared();
    _onStage = _entered = false;
    if (_tasks) _tasks->wait();
    onExit();
    // Emptied before the call, so it runs once, and a callback set from within waits for the next
    // exit.
    if (const auto callback = std::exchange(_exitCallback, {})) callback();
    const std::vector<std::shared_ptr<Node>> children = _children;
    for (const std::shared_ptr<Node>& child : children) {
        // A callback has put this node back, so its remaining children stay on stage with it.
        if (_onStage) return;
        if (child->_parent == this) child->leaveStage();
    }
}

void Node::cleanup() {
    _paused = false;
    if (_tasks) _tasks->clear();
    onCleanup();
    // The copy is taken after `onCleanup`, so it holds what that leaves, and a child's own cleanup
    // may change the list during the walk.
    const std::vector<std::shared_ptr<Node>> children = _children;
    for (const std::shared_ptr<Node>& child : children) child->cleanup();
}

NodeTasks& Node::needTasks() {
    if (!_tasks) _tasks = std::make_unique<NodeTasks>();
    return *_tasks;
}

// --- Actions ------------------------------------------------------------------------------------------------------

void Node::runAction(ActionPtr action, int tag) {
    if (!action) return;
    ActionTask* task = needTasks().actions.emplace_back(new ActionTask);
    task->node = this;
    task->action = std::move(action);
    task->tag = tag;
    task->order = ++scheduler::lastOrder;
    // Off stage the task just waits in the node's list until `enterStage` starts the tasks.
    if (_onStage) scheduler::actions.add(task);
}

void Node::stopAction(int tag) {
    if (!_tasks) return;
    std::vector<ActionTask*>& actions = _tasks->actions;
    const auto found =
        std::find_if(actions.begin(), actions.end(), [tag](const ActionTask* a) { return a->tag == tag; });
    if (found == actions.end()) return;
    ActionTask* action = *found;
    actions.erase(found);
    end(action);
}

void Node::stopActions(int tag) {
    if (!_tasks) return;
    std::vector<ActionTask*> stopped;
    // The tasks are picked out first and ended afterwards, when nothing walks the node's list any
    // more.
    std::erase_if(_tasks->actions, [&](ActionTask* action) {
        if (action->tag != tag) return false;
        stopped.push_back(action);
        return true;
    });
    for (ActionTask* action : stopped) end(action);
}

void Node::stopAllActions() {
    if (_tasks) _tasks->clearActions();
}

int Node::runningActions() const { return _tasks ? int(_tasks->actions.size()) : 0; }

int Node::runningActions(int tag) const {
    if (!_tasks) return 0;
    return int(std::count_if(_tasks->actions.begin(), _tasks->actions.end(),
                             [tag](const ActionTask* action) { return action->tag == tag; }));
}

// --- Timers -------------------------------------------------------------------------------------------------------

void Node::scheduleUpdate() {
    NodeTasks& tasks = needTasks();
    if (!tasks.update) {
        tasks.update = new UpdateTask;
        tasks.update->node = this;
    }
    tasks.update->paused = false;
    if (_onStage) scheduler::updates.add(tasks.update);
}

void Node::unscheduleUpdate() {
    if (_tasks && _tasks->update) end(std::exchange(_tasks->update, nullptr));
}

void Node::schedule(std::string key, float interval, std::function<void(float)> tick) {
    // The last argument tells a repeating timer, false, from one that fires once, true, as in
    // `scheduleOnce`.
    TimerTask* timer = scheduler::put(needTasks().timers, std::move(key), interval, std::move(tick), false);
    timer->node = this;
    if (_onStage) scheduler::timers.add(timer);
}

void Node::scheduleOnce(std::string key, float delay, std::function<void(float)> tick) {
    TimerTask* timer = scheduler::put(needTasks().timers, std::move(key), delay, std::move(tick), true);
    timer->node = this;
    if (_onStage) scheduler::timers.add(timer);
}

void Node::unschedule(std::string_view key) {
    if (TimerTask* timer = _tasks ? scheduler::find(_tasks->timers, key) : nullptr) scheduler::forget(timer);
}

void Node::unscheduleAll() {
    if (_tasks) _tasks->clearTimers();
}

bool Node::isScheduled(std::string_view key) const { return _tasks && scheduler::find(_tasks->timers, key); }

// --- Listeners ----------------------------------------------------------------------------------------------------

void Node::listen(std::string event, std::function<void(const EventData&)> handler) {
    auto listener = std::make_shared<EventListener>();
    listener->name = std::move(event);
    listener->handler = std::make_shared<events::Handler>(std::move(handler));
    listener->node = this;
    // Node and event table share the listener; its `node` lets `send` sort it by depth and skip it
    // off stage.
    needTasks().events.push_back(listener);
    events::add(std::move(listener));
}

void Node::unlistenAll() {
    if (_tasks) _tasks->clearListeners();
}

void Node::listenTouch(TouchListener listener) {
    needTasks().touch.push_back(std::make_shared<TouchTask<TouchListener>>(std::move(listener)));
}

void Node::listenTouches(TouchesListener listener) {
    needTasks().touches.push_back(std::make_shared<TouchTask<TouchesListener>>(std::move(listener)));
}

void Node::setListenersSwallow(bool on) {
    if (!_tasks) return;
    for (const auto& task : _tasks->touch) task->listener.swallows = on;
}

void Node::stopListeningToTouches() {
    if (!_tasks) return;
    for (const auto& listener : std::exchange(_tasks->touch, {})) listener->removed = true;
    for (const auto& listener : std::exchange(_tasks->touches, {})) listener->removed = true;
}

// --- Pause --------------------------------------------------------------------------------------------------------

void Node::pause() {
    _paused = true;
    if (_tasks) _tasks->setPaused(true);
}

void Node::resume() {
    _paused = false;
    if (_tasks) _tasks->setPaused(false);
}

// --- Drawing ------------------------------------------------------------------------------------------------------

DrawState Node::stateUnder(const DrawState& above) const {
    return {above.world * localTransform(), above.tint == White ? _tint : _tint * above.tint, above.seen};
}

DrawState Node::stateForChildren(const DrawState& own) const {
    // 255 is neutral when multiplied: a tint of (200, 100, 50, 128) that cascades only opacity
    // hands down (255, 255, 255, 128).
    return {own.world,
            {_cascadeColor ? own.tint.r : uint8_t(255), _cascadeColor ? own.tint.g : uint8_t(255),
             _cascadeColor ? own.tint.b : uint8_t(255), _cascadeOpacity ? own.tint.a : uint8_t(255)},
            own.seen};
}

void Node::visitChildren(Renderer& renderer, const DrawState& own, bool behind) {
    if (_children.empty()) return;
    const DrawState state = stateForChildren(own);
    // This walks the live list, so drawing mustn't add or remove children of this node.
    for (const std::shared_ptr<Node>& child : _children) {
        if ((child->_z < 0) == behind) child->visit(renderer, state);
    }
}

void Node::visit(Renderer& renderer, const DrawState& above) {
    if (!_visible) return;
    const DrawState own = stateUnder(above);
    if (_children.empty()) return draw(renderer, own);
    visitChildren(renderer, own, true);
    draw(renderer, own);
    visitChildren(renderer, own, false);
}

}  // namespace engine
