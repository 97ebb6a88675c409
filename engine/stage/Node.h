// A thing on the stage: a place, a size, a look, children, and everything that runs on it
// (actions, timers, listeners). All of these wait while the node is off stage, start when it enters
// and end when it is removed with cleanup.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/stage/Action.h"
#include "engine/stage/Event.h"
#include "engine/stage/Touch.h"

namespace engine {

class Pressable;
class Renderer;
class Widget;
struct NodeTasks;

// Constructs a T and initialises it; null when its `init` says no.
template <class T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments) {
    auto node = std::make_shared<T>();
    return node->init(std::forward<Arguments>(arguments)...) ? node : nullptr;
}

// What a node inherits from above when it is drawn.
struct DrawState {
    Affine world;
    Color tint = White;                       // alpha: opacity
    Rect seen{-Far, -Far, 2 * Far, 2 * Far};  // of the stage: what lies outside needn't be drawn

    static constexpr float Far = 1e5f;
    // Whether any of that box, in the node's space, may be in sight.
    bool shows(const Rect& box) const {
        const Vec2 apart = world.apply(box.center()) - seen.center();
        return 2 * std::abs(apart.x) <= std::abs(world.a * box.width) + std::abs(world.c * box.height) + seen.width &&
               2 * std::abs(apart.y) <= std::abs(world.b * box.width) + std::abs(world.d * box.height) + seen.height;
    }
    DrawState within(const Rect& clip) const { return {world, tint, seen.intersection(clip)}; }
};

class Node : public std::enable_shared_from_this<Node> {
  public:
    static std::shared_ptr<Node> create() { return make<Node>(); }
    Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;
    virtual ~Node();
    virtual bool init() { return true; }

    // --- Place and look -----------------------------------------------------------------------------------------
    Vec2 position() const { return _position; }
    void setPosition(Vec2 position) { _position = position, _localStale = true; }
    void setPosition(float x, float y) { setPosition({x, y}); }
    void setX(float x) { setPosition({x, _position.y}); }
    void setY(float y) { setPosition({_position.x, y}); }

    float scale() const { return _scaleX; }
    float scaleX() const { return _scaleX; }
    float scaleY() const { return _scaleY; }
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y) { _scaleX = x, _scaleY = y, _localStale = true; }
    void setScaleX(float x) { setScale(x, _scaleY); }
    void setScaleY(float y) { setScale(_scaleX, y); }

    float rotation() const { return _rotation; }  // degrees, clockwise
    void setRotation(float degrees) { _rotation = degrees, _localStale = true; }
    void setFlip(float degrees);  // about the upright axis, like a card; apart from the scale

    Vec2 anchor() const { return _anchor; }  // in parts of the size; may lie outside it
    void setAnchor(Vec2 anchor) { _anchor = anchor, _localStale = true; }
    void setAnchor(float x, float y) { setAnchor({x, y}); }

    // Exact at once, unrounded, whether the node is on stage or not.
    const Size& contentSize() const {
        if (_sizeStale) const_cast<Node*>(this)->remeasure();
        return _contentSize;
    }
    void setContentSize(Size size);
    void setContentSize(float width, float height) { setContentSize(Size{width, height}); }
    float width() const { return contentSize().width; }
    float height() const { return contentSize().height; }

    bool isVisible() const { return _visible; }
    void setVisible(bool visible);
    uint8_t opacity() const { return _tint.a; }
    void setOpacity(int opacity) { _tint.a = uint8_t(std::clamp(opacity, 0, 255)); }
    Color color() const { return _tint.withAlpha(255); }
    void setColor(Color color) { _tint = color.withAlpha(_tint.a); }
    // Whether children are drawn with this node's opacity and colour mixed into theirs.
    void setCascadeOpacity(bool on) { _cascadeOpacity = on; }
    void setCascadeColor(bool on) { _cascadeColor = on; }
    Color displayedTint() const;  // as it is drawn, with all that cascades from above

    // --- Spaces ---------------------------------------------------------------------------------------------------
    const Affine& localTransform() const;  // from this node's space to its parent's
    Affine worldTransform() const;
    Rect ownBox() const {  // in its own space; a size below 0 reaches to the left or down
        const Size size = contentSize();
        return {std::min(size.width, 0.f), std::min(size.height, 0.f), std::abs(size.width), std::abs(size.height)};
    }
    Rect boundingBox() const { return localTransform().apply(Rect{0, 0, width(), height()}); }  // in the parent's space
    Rect worldBox() const { return worldTransform().apply(Rect{0, 0, width(), height()}); }
    Vec2 toWorld(Vec2 local) const { return worldTransform().apply(local); }
    Vec2 toLocal(Vec2 world) const;  // far away when the node is flat
    bool isShown() const;            // visible, with all above it, and on stage
    double inSightSince() const;     // the time since when it is shown, wherever it lies
    void comeIntoSight();            // that counts from now on: it has only now popped in

    // --- Family ---------------------------------------------------------------------------------------------------
    // Scroll and list views keep their children in an inner container: everything here acts on that.
    virtual Node& container() { return *this; }
    const Node& container() const { return const_cast<Node*>(this)->container(); }

    // The new child, null when there is none. A child that has a parent moves, and what runs on it runs on.
    template <class T>
    T* addChild(std::shared_ptr<T> child) {
        T* raw = child.get();
        if (raw) container().attach(std::move(child), raw->z());
        return raw;
    }
    template <class T>
    T* addChild(std::shared_ptr<T> child, int z) {
        T* raw = child.get();
        if (raw) container().attach(std::move(child), z);
        return raw;
    }
    template <class T>
    T* addChild(std::shared_ptr<T> child, int z, std::string name) {
        if (child) child->setName(std::move(name));
        return addChild(std::move(child), z);
    }

    // Without cleanup, what runs on the node waits and goes on under its next parent.
    virtual void removeFromParent(bool cleanup = true);            // a node may fade away first
    void removeChild(Node* child, bool cleanup = true);            // at once
    void removeChild(std::string_view name, bool cleanup = true);  // the first of that name
    void removeAllChildren(bool cleanup = true);

    Node* parent() const { return _parent; }
    const std::vector<std::shared_ptr<Node>>& children() const { return container()._children; }  // back to front
    std::vector<std::shared_ptr<Node>> childrenCopy() const { return children(); }  // to walk while they change

    // The first direct child of that name, as a T.
    template <class T = Node>
    T* child(std::string_view name) const {
        return dynamic_cast<T*>(findChild(name));
    }
    // Goes down a path such as "content/list/buyBtn"; "" is the node itself.
    template <class T = Node>
    T* find(std::string_view path) const {
        return dynamic_cast<T*>(findPath(path));
    }
    Node* childByTag(int tag) const;

    const std::string& name() const { return _name; }
    void setName(std::string name) { _name = std::move(name); }
    int tag() const { return _tag; }
    void setTag(int tag) { _tag = tag; }
    int z() const { return _z; }  // higher is nearer; equal ones in the order of adding; below 0 behind the parent
    void setZ(int z);
    uint64_t arrival() const { return _arrival; }  // higher for what was added later, whatever its z

    template <class T = Node>
    std::shared_ptr<T> shared() {
        return std::static_pointer_cast<T>(shared_from_this());
    }
    template <class T = Node>
    std::weak_ptr<T> weak() {
        return shared<T>();
    }

    // --- On and off stage -----------------------------------------------------------------------------------------
    bool isOnStage() const { return _onStage; }
    // Runs once, however the node leaves the stage, before the removal returns.
    void setExitCallback(std::function<void()> callback);

    // --- Actions --------------------------------------------------------------------------------------------------
    static constexpr int NoTag = -1;
    void runAction(ActionPtr action, int tag = NoTag);  // takes its first step in a later frame
    void stopAction(int tag);                           // the first with that tag
    void stopActions(int tag);                          // all with that tag
    void stopAllActions();
    int runningActions() const;
    int runningActions(int tag) const;
    bool isRunningAction(int tag) const { return runningActions(tag) > 0; }

    // --- Timers ---------------------------------------------------------------------------------------------------
    void scheduleUpdate();  // calls `update` every frame
    void unscheduleUpdate();
    virtual void update(float) {}
    // First after one interval, then again and again; a late frame makes up for all it owes.
    // The same key again replaces the function; with another interval it begins anew.
    void schedule(std::string key, float interval, std::function<void(float)> tick);
    void scheduleOnce(std::string key, float delay, std::function<void(float)> tick);
    void unschedule(std::string_view key);
    void unscheduleAll();  // `update` too
    bool isScheduled(std::string_view key) const;

    // --- Listeners ------------------------------------------------------------------------------------------------
    void listen(std::string event, std::function<void(const EventData&)> handler);
    void unlistenAll();                            // events and touches
    void listenTouch(TouchListener listener);      // finger by finger, may claim and swallow
    void listenTouches(TouchesListener listener);  // all fingers at once, what nobody swallowed
    void setListenersSwallow(bool on);             // of those that `listenTouch` gave it, for touches to come
    void stopListeningToTouches();

    // --- Pause ----------------------------------------------------------------------------------------------------
    // Stops what runs on this node now, not on its children, until `resume`; what starts later runs.
    virtual void pause();
    void resume();
    bool isPaused() const { return _paused; }

    // --- For the engine's own parts ---------------------------------------------------------------------------------
    virtual void visit(Renderer& renderer, const DrawState& above);  // draws children behind, itself, children before
    NodeTasks* tasks() const { return _tasks.get(); }                // null when nothing ever ran here
    virtual Pressable* asPressable() { return nullptr; }
    virtual Widget* asWidget() { return nullptr; }
    const std::vector<std::shared_ptr<Node>>& ownChildren() const { return _children; }  // a view's inner container too
    void enterStage();
    void finishEntering();
    void leaveStage();
    void cleanup();                                      // ends all that runs here and below
    virtual bool clipsTouches() const { return false; }  // what lies outside takes no touch
    virtual bool clipContains(Vec2 /*world*/) const { return true; }

  protected:
    virtual void onEnter() {}            // the node is on stage, its children not yet
    virtual void onEntered() {}          // the scene's transition is over
    virtual void onExit() {}             // about to leave; children are still there
    virtual void onCleanup() {}          // all that ran on it has ended
    virtual void onResized() {}          // after the content size changed
    virtual void onHidden() {}           // after it was made invisible
    virtual void onChildrenChanged() {}  // after one was added or removed
    virtual void measure() {}            // for nodes whose size follows their content: called when stale, sets the size

    virtual void draw(Renderer&, const DrawState&) {}
    DrawState stateUnder(const DrawState& above) const;      // this node's own
    DrawState stateForChildren(const DrawState& own) const;  // what it hands down
    void placeByCorner() {
        _placedByCorner = true, _localStale = true;
    }  // the anchor is only what it turns and grows about
    void markSizeStale() { _sizeStale = true, _localStale = true; }
    void visitChildren(Renderer& renderer, const DrawState& own, bool behind);

  private:
    friend class ClippingNode;  // its stencil has a parent but is nobody's child
    void attach(std::shared_ptr<Node> child, int z);
    bool detach(Node* child, bool cleanup);  // false when it isn't there
    void insertSorted(std::shared_ptr<Node> child);
    Node* findChild(std::string_view name) const;
    Node* findPath(std::string_view path) const;
    NodeTasks& needTasks();
    void remeasure();

    // What drawing reads comes first.
    Vec2 _position;
    float _scaleX = 1;
    float _scaleY = 1;
    float _rotation = 0;
    Vec2 _anchor;
    Size _contentSize;
    Color _tint = White;
    bool _visible = true;
    bool _cascadeOpacity = false;
    bool _cascadeColor = false;
    mutable bool _localStale = true;
    bool _sizeStale = false;
    bool _onStage = false;
    bool _entered = false;
    bool _paused = false;
    bool _placedByCorner = false;
    int _z = 0;
    mutable Affine _local;
    float _flip = 1;  // the part of its width that shows; below 0 from behind
    Node* _parent = nullptr;
    std::vector<std::shared_ptr<Node>> _children;
    std::unique_ptr<NodeTasks> _tasks;  // actions, timers, listeners: only for nodes that have some
    std::function<void()> _exitCallback;
    std::string _name;
    uint64_t _arrival = 0;
    double _shownSince = 0;  // itself, whatever is above it
    int _tag = -1;
};

}  // namespace engine
