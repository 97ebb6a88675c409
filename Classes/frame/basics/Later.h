// Work for later, and work for another thread. What waits on a node is dropped when the node goes, or its scene.
#pragma once

#include <functional>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

namespace utils {

void runInNextFrame(std::function<void()> callback);  // on the running scene
// On the running scene if there is no node. Stop the node's actions of that tag to take it back.
void runInDelay(std::function<void()> callback, float seconds, Node* node = nullptr, int tag = 0);
void removeFromParentInNextFrame(Node* node);

// `work` may touch neither nodes nor the game's state; `done` follows it on the main thread.
void runInNewThread(std::function<void()> work, std::function<void()> done);

}  // namespace utils
