/*
 * Finds out who lies under each finger and tells them how the touch goes on. begin() makes a Held
 * for the finger, and offer() fills it with claims and with the views that may scroll; move() lets
 * a view take the drag over before it tells the claims; end() and cancel() lift the finger and
 * then close its claims. Listeners for all touches at once are told last, and only of touches that
 * nobody swallowed. Any callback may hide or remove nodes or lift fingers, so nodes are held
 * weakly and checked again before each call.
 */
#include "engine/stage/Touch.h"

#include "engine/stage/Director.h"
#include "engine/stage/NodeTasks.h"
#include "engine/stage/Pressable.h"
#include "engine/stage/RecentTaps.h"
#include "engine/stage/Wheel.h"

namespace engine {

// Closed when a widget heeds a touch. While it is closed, offer() presses no widget for another
// finger, but listeners of nodes still get their touches.
constinit TouchGate touchGate;

namespace touches {
namespace {

constexpr float DragDistance = 5;  // a finger that trembles less still taps

using Press = Pressable::Press;
using Listener = std::shared_ptr<TouchTask<TouchListener>>;

// Who took a touch: a widget, or a node by one of its listeners.
struct Claim {
    // The raw widget pointer below may be used only while this one can be locked.
    std::weak_ptr<Node> node;
    Pressable* widget = nullptr;
    Listener listener;
    // Nothing more is told to this claim.
    bool over = false;
};

struct View {
    std::weak_ptr<Node> node;
    Scroller* scroller = nullptr;
};

// Shared, because a callback may take the finger off the screen while a batch still goes through
// it.
struct Held {
    Touch touch;
    // Kept from whatever lies further back, and from the listeners for all touches.
    bool swallowed = false;
    // The finger has left the screen, perhaps in the midst of offer().
    bool over = false;
    std::vector<Claim> claims;  // front-most first
    std::vector<View> views;    // that may scroll by it, innermost first
    int scrolling = -1;         // the one that does
};
using HeldPtr = std::shared_ptr<Held>;

std::vector<HeldPtr> fingers;  // on the screen

HeldPtr find(int id) {
    const auto found =
        std::find_if(fingers.begin(), fingers.end(), [id](const HeldPtr& h) { return h->touch.id == id; });
    return found == fingers.end() ? nullptr : *found;
}

// A widget scaled to nothing has no inverse and so no inside: a scale of 0.0000001 both ways gives
// a determinant of 1e-14.
bool inside(const Pressable& widget, const Affine& world, Vec2 at) {
    if (std::abs(world.determinant()) < 1e-12f) return false;
    return widget.ownBox().contains(world.inverse().apply(at));
}

bool letsTouchesIn(Node& node) {
    const Pressable* widget = node.asPressable();
    return node.isVisible() && (!widget || widget->isEnabled());
}

// On stage, and neither it nor anything around it is hidden or disabled.
bool inReach(Node& node) {
    for (Node* up = &node; up; up = up->parent()) {
        if (!letsTouchesIn(*up)) return false;
    }
    return node.isOnStage();
}

// --- Who lies under a new touch -------------------------------------------------------------------------------------

struct Target {
    Node* node;
    Pressable* widget;  // or
    Listener listener;
    int view;  // the innermost around it, -1 for none
};

// Lists what a point may concern, front-most first, without telling anybody. The order is thus
// settled before the first callback can change the tree.
class Search {
  public:
    explicit Search(Vec2 at) : _at(at) {}

    void visit(Node& node, const Affine& above, int view) {
        // Shuts out the whole branch, not just this node.
        if (!letsTouchesIn(node)) return;
        Pressable* widget = node.asPressable();
        const Affine world = above * node.localTransform();
        // Noted before the children are visited, so that they get it as their innermost view. If
        // it doesn't pass touches to parents, the chain of outer views ends with it.
        if (widget && widget->takesTouches() && widget->scroller()) {
            views.push_back({&node, widget->scroller(), widget->passesToParents() ? view : -1});
            view = int(views.size()) - 1;
        }

        const auto& children = node.ownChildren();
        // Outside its clip a node shuts out its children, yet it may still be a target itself.
        const bool open = children.empty() || !node.clipsTouches() || node.clipContains(_at);
        // One iterator serves both loops: children with z -1, 0 and 1 are visited as 1, 0, then
        // the node itself, then -1. This needs them sorted by z.
        auto child = open ? children.rbegin() : children.rend();
        for (; child != children.rend() && (*child)->z() >= 0; ++child) visit(**child, world, view);

        if (widget && widget->takesTouches() && inside(*widget, world, _at))
            targets.push_back({&node, widget, {}, view});
        if (const NodeTasks* tasks = node.tasks()) {
            // Listeners are listed wherever the point is; their began handler decides whether they
            // take it.
            for (const Listener& listener : tasks->touch) targets.push_back({&node, nullptr, listener, -1});
        }
        for (; child != children.rend(); ++child) visit(**child, world, view);
    }

    struct Found {
        Node* node;
        Scroller* scroller;
        // Index of the next view around it in views, -1 for none.
        int outer;
    };
    std::vector<Target> targets;
    std::vector<Found> views;

  private:
    Vec2 _at;
};

// --- The gate -------------------------------------------------------------------------------------------------------

bool holdsWidget(const Held& held) {
    // Once a view scrolls, the claims of the widgets on it are over, but the view itself still
    // holds the gate.
    if (held.scrolling >= 0) {
        const std::shared_ptr<Node> view = held.views[size_t(held.scrolling)].node.lock();
        if (view && inReach(*view)) return true;
    }
    return std::any_of(held.claims.begin(), held.claims.end(), [](const Claim& claim) {
        if (!claim.widget || claim.over) return false;
        const std::shared_ptr<Node> node = claim.node.lock();
        return node && claim.widget->takesTouches() && inReach(*node);
    });
}

// Opens the gate unless a widget is really held.
void freeGate() {
    // Only opens, never closes. It looks at the fingers afresh, so a widget that was hidden or
    // disabled while held doesn't keep the gate shut.
    if (!touchGate.open) {
        touchGate.open =
            std::none_of(fingers.begin(), fingers.end(), [](const HeldPtr& held) { return holdsWidget(*held); });
    }
}

// --- Telling those that took it -------------------------------------------------------------------------------------

// Where nodes lie and whether a finger can reach them, each worked out once for an event.
class Places {
  public:
    struct Place {
        Affine world;
        bool inReach;
    };
    const Place& of(Node& node) {
        if (const auto known = _places.find(&node); known != _places.end()) return known->second;
        Place place{node.localTransform(), letsTouchesIn(node)};
        if (node.parent()) {
            // References into an unordered_map outlast later insertions, so this one stays good
            // while the node itself is added.
            const Place& above = of(*node.parent());
            place = {above.world * place.world, above.inReach && place.inReach};
        }
        return _places.emplace(&node, place).first->second;
    }

  private:
    std::unordered_map<const Node*, Place> _places;
};

void tellWidget(Pressable& widget, Press step, const Touch& touch, Places& places) {
    const Places::Place& place = places.of(widget);
    const bool within = inside(widget, place.world, touch.position);
    // Let go outside counts as cancelled.
    if (step == Press::Ended && !within) step = Press::Cancelled;
    widget.press(step, touch, within);
}

// Began doesn't come through here: offer() calls that handler itself, since its answer decides on
// the claim.
void tellListener(const TouchTask<TouchListener>& task, Press step, const Touch& touch) {
    if (task.removed || task.paused) return;
    const auto& handler = step == Press::Moved   ? task.listener.moved
                          : step == Press::Ended ? task.listener.ended
                                                 : task.listener.cancelled;
    if (handler) handler(touch);
}

void tell(Held& held, Press step) {
    Places places;
    for (size_t i = 0; i < held.claims.size(); ++i) {
        Claim& claim = held.claims[i];
        const std::shared_ptr<Node> node = claim.node.lock();
        if (claim.over || !node || !node->isOnStage()) continue;
        // A copy, since the callback may bring on events that change the held touch.
        const Touch touch = held.touch;
        // Set before the call, so that a cancel from within the callback doesn't tell the same
        // claim twice.
        if (step != Press::Moved) claim.over = true;
        if (const Listener listener = claim.listener) {
            tellListener(*listener, step, touch);
        } else if (claim.widget->takesTouches() && places.of(*node).inReach) {
            tellWidget(*claim.widget, step, touch, places);
        } else {
            // Hidden or disabled under the finger: whatever the step was, the widget hears of a
            // cancel, and just once.
            claim.over = true;
            claim.widget->press(Press::Cancelled, touch, false);
        }
    }
}

// A node counts as within itself, so a view that begins to scroll also cancels its own press.
bool isWithin(const Node& node, const Node& around) {
    const Node* up = &node;
    while (up && up != &around) up = up->parent();
    return up != nullptr;
}

// A view takes the touch from all widgets on it.
void startScrolling(Held& held, int view) {
    // Set before anybody is told, so that the gate counts the view as held while the claims are
    // being closed.
    held.scrolling = view;
    const std::shared_ptr<Node> around = held.views[size_t(view)].node.lock();
    for (size_t i = 0; i < held.claims.size(); ++i) {
        Claim& claim = held.claims[i];
        const std::shared_ptr<Node> node = claim.node.lock();
        // Claims by listeners, and by widgets that don't stand on the view, go on.
        if (claim.over || !claim.widget || !node || !isWithin(*node, *around)) continue;
        claim.over = true;
        claim.widget->press(Press::Cancelled, held.touch, false);
    }
}

// The innermost view that the drag would move; the drag's longer side counts first, so that a row that scrolls
// sideways can lie in a list that scrolls up and down.
int findScrolling(const Held& held) {
    // Measured from the start of the touch, so that a slow drag adds up.
    const Vec2 way = held.touch.position - held.touch.start;
    const bool sideways = std::abs(way.x) > std::abs(way.y);
    const Vec2 across{way.x, 0}, upright{0, way.y};
    // A drag of (12, -7) tries (12, 0) on all views, then (0, -7).
    for (const Vec2 part : {sideways ? across : upright, sideways ? upright : across}) {
        // Each side counts alone: (4, 4) is longer than 5, but neither part of it scrolls.
        if (part.length() < DragDistance) continue;
        for (size_t i = 0; i < held.views.size(); ++i) {
            const std::shared_ptr<Node> node = held.views[i].node.lock();
            if (node && inReach(*node) && held.views[i].scroller->scrollsBy(part)) return int(i);
        }
    }
    return -1;
}

void scroll(Held& held) {
    // A view is chosen once and keeps the drag until the finger is lifted, even if another could
    // move later.
    if (held.scrolling < 0) {
        const int view = held.views.empty() ? -1 : findScrolling(held);
        if (view < 0) return;
        startScrolling(held, view);
    }
    const View& view = held.views[size_t(held.scrolling)];
    if (const std::shared_ptr<Node> node = view.node.lock(); node && inReach(*node)) view.scroller->drag(held.touch);
}

// Those that never scrolled are let go too, since addViews has touched each of them.
void letViewsGo(const Held& held) {
    for (const View& view : held.views) {
        if (const std::shared_ptr<Node> node = view.node.lock()) view.scroller->letGo();
    }
}

// --- All at once ----------------------------------------------------------------------------------------------------

struct Group {
    // Held strongly, as an earlier handler may remove the nodes of later ones.
    std::shared_ptr<Node> node;
    std::shared_ptr<TouchTask<TouchesListener>> listener;
};

// Same order as Search, but neither place, clipping nor a disabled widget matters here, only
// visibility.
void collect(Node& node, std::vector<Group>& found) {
    if (!node.isVisible()) return;
    const auto& children = node.ownChildren();
    auto child = children.rbegin();
    for (; child != children.rend() && (*child)->z() >= 0; ++child) collect(**child, found);
    if (const NodeTasks* tasks = node.tasks()) {
        for (const auto& listener : tasks->touches) found.push_back({node.shared(), listener});
    }
    for (; child != children.rend(); ++child) collect(**child, found);
}

// Gathers the listeners before it calls one. All are handed the same Touches, and whoever sets
// stopped keeps it from the rest.
void tellAll(std::function<void(Touches&)> TouchesListener::*step, const std::vector<HeldPtr>& batch) {
    Touches touches;
    for (const HeldPtr& held : batch) {
        if (!held->swallowed) touches.all.push_back(held->touch);
    }
    if (touches.all.empty()) return;
    std::vector<Group> listeners;
    for (Node* root : director::touchRoots()) collect(*root, listeners);
    const int before = hidings;
    for (const auto& [node, task] : listeners) {
        if (task->removed || task->paused || !node->isOnStage()) continue;
        // isShown is asked only if something was hidden since the listeners were gathered.
        if (hidings != before && !node->isShown()) continue;
        if (const auto& handler = task->listener.*step) handler(touches);
        if (touches.stopped) return;
    }
}

// --- A new touch ----------------------------------------------------------------------------------------------------

void addViews(Held& held, const Search& search, int view) {
    for (; view >= 0; view = search.views[size_t(view)].outer) {
        const auto& [node, scroller, outer] = search.views[size_t(view)];
        const bool known = std::any_of(held.views.begin(), held.views.end(),
                                       [scroller = scroller](const View& v) { return v.scroller == scroller; });
        // Its outer views were added along with it, so the rest of the chain is known as well.
        if (known) return;
        held.views.push_back({node->weak(), scroller});
        scroller->touched();
    }
}

void offer(Held& held) {
    Search search(held.touch.position);
    for (Node* root : director::touchRoots()) search.visit(*root, {}, -1);
    // A widget that can no longer be reached must not refuse this touch.
    freeGate();
    // Settled once for the whole touch: a widget that doesn't swallow closes the gate, and those
    // behind it can still be pressed by the same finger.
    const bool refused = !touchGate.open;
    const int before = hidings;

    for (const Target& target : search.targets) {
        // A target in front may have removed or hidden this one by its callback.
        if (!target.node->isOnStage() || (hidings != before && !target.node->isShown())) continue;
        if (Pressable* widget = target.widget) {
            if (!widget->takesTouches()) continue;
            // Asked even if the gate refuses the touch, because the answer also decides whether it
            // is swallowed.
            const bool heeded = widget->heeds(held.touch);
            if (!refused) {
                // Stands before the press, so that a release or cancel from within it finds the
                // claim. A widget that doesn't heed the touch gets a claim that is over from the
                // start: it is known as the taker but hears nothing.
                held.claims.push_back({widget->weak(), widget, {}, !heeded});
                if (heeded) touchGate.open = false;
                if (widget->passesToParents() || widget->scroller()) addViews(held, search, target.view);
                if (heeded) widget->press(Press::Began, held.touch, true);
            }
            held.swallowed = widget->swallowsTouches() || !heeded;
        } else {
            const TouchTask<TouchListener>& task = *target.listener;
            // No claim unless began returns true; the touch then goes on to the next target.
            if (task.removed || task.paused || !task.listener.began || !task.listener.began(held.touch)) continue;
            held.claims.push_back({target.node->weak(), nullptr, target.listener});
            held.swallowed = task.listener.swallows;
        }
        // The finger may have been lifted by one of the callbacks above.
        if (held.swallowed || held.over) return;
    }
}

// Whether it may keep a finger from what is below it.
bool covers(const Target& target) {
    // Goes by what is declared and calls no began handler, so that asking has no effect on the
    // game.
    if (target.widget) return target.widget->swallowsTouches();
    return !target.listener->removed && !target.listener->paused && target.listener->listener.swallows;
}

std::optional<Target> coverAt(Vec2 at) {
    Search search(at);
    for (Node* root : director::touchRoots()) search.visit(*root, {}, -1);
    const auto cover = std::ranges::find_if(search.targets, covers);
    return cover == search.targets.end() ? std::nullopt : std::optional(*cover);
}

// Whoever is being typed into and could be tapped gives up when the player taps something else.
void closeKeyboard(const Held& held) {
    // The null check must come before the claims are compared, as the claim of a listener has a
    // null widget too.
    Pressable* field = Pressable::focus;
    const auto takes = [field](const Claim& claim) { return claim.widget == field; };
    if (!field || !field->takesTouches() || std::any_of(held.claims.begin(), held.claims.end(), takes)) return;
    field->touchedElsewhere();
}

// Takes fingers off the screen.
std::vector<HeldPtr> lift(const std::vector<Finger>& lifted) {
    std::vector<HeldPtr> batch;
    for (const Finger& finger : lifted) {
        const HeldPtr held = find(finger.id);
        if (!held) continue;
        // Taken out first, so that neither the gate nor a nested event finds it any more.
        std::erase(fingers, held);
        // From 10 to 14, previous becomes 10 and position 14.
        held->touch.previous = std::exchange(held->touch.position, finger.position);
        batch.push_back(held);
    }
    return batch;
}

void finish(const std::vector<HeldPtr>& batch, Press step) {
    // The whole batch is over and the gate freed before the first callback, so that one can
    // already begin a new touch. Views are let go before the widgets hear of the end.
    for (const HeldPtr& held : batch) held->over = true;
    freeGate();
    for (const HeldPtr& held : batch) {
        letViewsGo(*held);
        tell(*held, step);
    }
    tellAll(step == Press::Ended ? &TouchesListener::ended : &TouchesListener::cancelled, batch);
}

}  // namespace

void begin(const std::vector<Finger>& begun) {
    const KeepRemoved keepRemoved;
    std::vector<HeldPtr> batch;
    for (const Finger& finger : begun) {
        // An id that comes down again without having been lifted ends its old touch first; find()
        // relies on each id standing there once.
        if (find(finger.id)) cancel({finger});
        const auto held = std::make_shared<Held>();
        const double time = finger.time.value_or(director::time());
        held->touch = {finger.id, finger.position, finger.position, finger.position, time};
        // Listed before it is offered, so that callbacks can find, release or cancel it.
        fingers.push_back(held);
        offer(*held);
        // After the offer, since only then is its taker known.
        recentTaps::note(held->touch, swallower(finger.id));
        closeKeyboard(*held);
        batch.push_back(held);
    }
    // Fingers that a callback has lifted already are not announced as begun.
    std::erase_if(batch, [](const HeldPtr& held) { return held->over; });
    tellAll(&TouchesListener::began, batch);
}

void move(const std::vector<Finger>& moved) {
    const KeepRemoved keepRemoved;
    std::vector<HeldPtr> batch;
    for (const Finger& finger : moved) {
        const HeldPtr held = find(finger.id);
        if (!held) continue;
        // All fingers get their new positions before anybody is told of one.
        held->touch.previous = std::exchange(held->touch.position, finger.position);
        batch.push_back(held);
    }
    for (const HeldPtr& held : batch) {
        // Comes before the claims are told: a widget that loses the drag gets Cancelled and no
        // Moved after it.
        scroll(*held);
        tell(*held, Press::Moved);
    }
    std::erase_if(batch, [](const HeldPtr& held) { return held->over; });
    tellAll(&TouchesListener::moved, batch);
}

void end(const std::vector<Finger>& ended) {
    const KeepRemoved keepRemoved;
    finish(lift(ended), Press::Ended);
}

void cancel(const std::vector<Finger>& cancelled) {
    const KeepRemoved keepRemoved;
    finish(lift(cancelled), Press::Cancelled);
}

void cancelAll() {
    const KeepRemoved keepRemoved;
    // The list is empty before the first callback, which may thus begin touches of its own.
    finish(std::exchange(fingers, {}), Press::Cancelled);
}

// Plays a pinch of two fingers to the listeners for all touches. The pair never enters fingers, so
// widgets, views and the gate know nothing of it.
void pinch(Vec2 middle, float factor) {
    if (!fingers.empty() || coverAt(middle)) return;
    const KeepRemoved keepRemoved;
    // Both fingers are off the screen, so that nobody takes one for a tap, and a small factor moves them a long way.
    constexpr Vec2 Reach{2000, 0};
    std::vector<HeldPtr> pair;
    for (const Vec2 at : {middle - Reach, middle + Reach})
        pair.push_back(std::make_shared<Held>(Held{.touch = {int(pair.size()), at, at, at}}));
    tellAll(&TouchesListener::began, pair);
    tellAll(&TouchesListener::moved, pair);  // for those that measure a pinch from its first move
    // With a factor of 1.1, each finger goes from 2000 to 2200 away from the middle.
    for (const HeldPtr& held : pair) held->touch.position = middle + (held->touch.start - middle) * factor;
    tellAll(&TouchesListener::moved, pair);
    for (const HeldPtr& held : pair) held->touch.previous = held->touch.position;
    tellAll(&TouchesListener::ended, pair);
}

// Plays a short drag to the first view that it would move, and returns whether there was one.
bool scroll(Vec2 at, float way) {
    if (!fingers.empty()) return false;
    const KeepRemoved keepRemoved;
    Search search(at);
    for (Node* root : director::touchRoots()) search.visit(*root, {}, -1);
    for (const Target& target : search.targets) {
        // Up and down is tried first: a way of 30 is offered as (0, -30) from the innermost view
        // outwards, and then as (30, 0).
        for (const Vec2 drag : {Vec2{0, -way}, Vec2{way, 0}}) {
            for (int view = target.view; view >= 0; view = search.views[size_t(view)].outer) {
                Scroller& list = *search.views[size_t(view)].scroller;
                if (!list.scrollsBy(drag)) continue;
                list.touched();
                list.drag({.position = at + drag, .previous = at, .start = at});
                list.letGo();
                return true;
            }
        }
        // Views that belong only to what lies behind a covering target aren't scrolled.
        if (covers(target)) return false;
    }
    return false;
}

Node* swallower(int finger) {
    const HeldPtr held = find(finger);
    // offer() stops at the target that swallows, so if that one made a claim, it is the last. Null
    // also if its node is gone.
    return held && held->swallowed && !held->claims.empty() ? held->claims.back().node.lock().get() : nullptr;
}

bool isHeeded(Vec2 at) {
    const std::optional<Target> cover = coverAt(at);
    // Asks with a made-up touch and presses nothing. Where no widget covers the point, the answer
    // is yes.
    return !cover || !cover->widget || cover->widget->heeds({0, at, at, at, director::time()});
}

// Ends the widget's claims without telling it: no Cancelled follows. Returns whether a finger was
// on it.
bool release(Pressable& widget) {
    bool held = false;
    for (const HeldPtr& finger : fingers) {
        for (Claim& claim : finger->claims) {
            if (claim.widget != &widget || claim.over) continue;
            claim.over = held = true;
        }
    }
    // Another finger can press a widget at once, unless one is still held elsewhere.
    if (held) freeGate();
    return held;
}

}  // namespace touches
}  // namespace engine
