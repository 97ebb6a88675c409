// Work for later, and work for another thread. What waits on a node is dropped when the node goes, or its scene.
#pragma once

#include <functional>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

// A callback that may outlive the node that it works on: it does nothing once the node has left the stage or is gone,
// and holds the node while it runs.
//
//     reward->setOnCloseCb(whileOnStage(*this, [this] { refresh(); }));
template <class Callback>
auto whileOnStage(Node& node, Callback callback) {
    return [node = node.weak(), callback = std::move(callback)](auto&&... arguments) {
        const std::shared_ptr<Node> held = node.lock();
        if (held && held->isOnStage()) callback(std::forward<decltype(arguments)>(arguments)...);
    };
}

namespace utils {

void runInNextFrame(std::function<void()> callback);  // on the running scene
// On the running scene if there is no node. Stop the node's actions of that tag to take it back.
void runInDelay(std::function<void()> callback, float seconds, Node* node = nullptr, int tag = 0);
void removeFromParentInNextFrame(Node* node);

// `work` may touch neither nodes nor the game's state; `done` follows it on the main thread.
void runInNewThread(std::function<void()> work, std::function<void()> done);

}  // namespace utils
