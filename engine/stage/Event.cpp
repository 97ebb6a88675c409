/*
 * Files listeners under the name of their event and calls them within the sending call. Adding
 * gives a listener a fresh id and puts it in one table; sending looks the name up there and walks
 * a sorted copy, so handlers may change the table meanwhile. A node's listener sits in the node's
 * tasks as well, and the `removed` flag tells a send that is under way to pass over it.
 */
#include "engine/stage/Event.h"

#include "engine/base/TextMap.h"
#include "engine/stage/Census.h"
#include "engine/stage/Director.h"
#include "engine/stage/NodeTasks.h"

namespace engine::events {
namespace {

using Listeners = std::vector<std::shared_ptr<EventListener>>;
using Register = TextMap<Listeners>;

Register& all() {
    static Register& listeners = *new Register;  // nodes may outlive every static object
    return listeners;
}
Id lastId = 0;

// The way down from the stage to a node, a number a step. It compares higher for what is drawn later: children behind
// their parent count below 0, the parent itself 0.
std::vector<std::ptrdiff_t> depthOf(const Node& node) {
    // The second child of the running scene, with z 0, gets {1, 2, 0}. Its lone child with z -1
    // gets {1, 2, -1, 0}, which compares lower and so hears later; with z 0 it gets {1, 2, 1, 0}
    // and hears earlier.
    std::vector<std::ptrdiff_t> way{0};
    const Node* at = &node;
    for (; at->parent(); at = at->parent()) {
        const auto& siblings = at->parent()->ownChildren();
        const auto index = std::ranges::find(siblings, at, &std::shared_ptr<Node>::get) - siblings.begin();
        way.push_back(at->z() < 0 ? index - std::ssize(siblings) : index + 1);
    }
    way.push_back(at == director::notificationNode() ? 2 : at == runningScene() ? 1 : 0);
    std::ranges::reverse(way);
    return way;
}

Listeners frontMostFirst(const Listeners& listeners) {
    if (listeners.size() < 2) return listeners;
    Listeners sorted;
    // A multimap keeps equal keys in the order of insertion, so two listeners on one node are
    // called in the order they were added.
    std::multimap<std::vector<std::ptrdiff_t>, std::shared_ptr<EventListener>, std::greater<>> nodes;
    for (const auto& listener : listeners) {
        if (listener->node)
            nodes.emplace(depthOf(*listener->node), listener);
        else
            sorted.push_back(listener);
    }
    for (auto& [depth, listener] : nodes) sorted.push_back(std::move(listener));
    return sorted;
}

}  // namespace

void add(std::shared_ptr<EventListener> listener) {
    listener->id = ++lastId;
    all()[listener->name].push_back(std::move(listener));
}

Id listen(std::string name, Handler handler) {
    auto listener = std::make_shared<EventListener>();
    listener->name = std::move(name);
    listener->handler = std::make_shared<Handler>(std::move(handler));
    add(listener);
    return listener->id;
}

void remove(EventListener& listener) {
    // The flag goes up even when the table no longer holds the listener, and a second removal ends
    // here.
    if (std::exchange(listener.removed, true)) return;
    const auto found = all().find(listener.name);
    if (found == all().end()) return;
    std::erase_if(found->second, [&](const auto& other) { return other.get() == &listener; });
}

void remove(Id id) {
    for (auto& [name, listeners] : all()) {
        const auto found =
            std::find_if(listeners.begin(), listeners.end(), [id](const auto& l) { return l->id == id; });
        if (found == listeners.end()) continue;
        // Holds the listener through the erase, which may drop the last other reference to it.
        const std::shared_ptr<EventListener> listener = *found;
        return remove(*listener);
    }
}

void removeAll(std::string_view name) {
    const auto found = all().find(name);
    if (found == all().end()) return;
    for (const auto& listener : std::exchange(found->second, {})) {
        listener->removed = true;
        if (listener->node) std::erase(listener->node->tasks()->events, listener);
    }
}

void send(std::string_view name, const EventData& data) {
    const auto found = all().find(name);
    if (found == all().end()) return;
    const KeepRemoved keepRemoved;
    for (const auto& listener : frontMostFirst(found->second)) {
        // Checked just before the call, since an earlier handler may have changed any of this.
        if (listener->removed || listener->paused) continue;
        if (listener->node && !listener->node->isOnStage()) continue;
        // The handler may remove its own node or listener, so node and function are held until it
        // returns.
        const std::shared_ptr<Node> keep = listener->node ? listener->node->shared() : nullptr;
        const std::shared_ptr<Handler> handler = listener->handler;
        if (*handler) (*handler)(data);
    }
}

void reset() {
    for (auto& [name, listeners] : std::exchange(all(), {})) {
        for (const auto& listener : listeners) {
            listener->removed = true;
            if (listener->node) std::erase(listener->node->tasks()->events, listener);
        }
    }
}

}  // namespace engine::events

int engine::census::listeners() {
    size_t count = 0;
    for (const auto& [name, listeners] : events::all()) count += listeners.size();
    return int(count);
}
