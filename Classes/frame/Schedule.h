// Work for later, work for another thread, and small things that many screens do to a node.
// What waits on a node is dropped when the node goes, or its scene.
#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"
#include "frame/Prelude.h"

namespace utils {

void runInNextFrame(std::function<void()> callback);  // on the running scene
// On the running scene if there is no node. Stop the node's actions of that tag to take it back.
void runInDelay(std::function<void()> callback, float seconds, Node* node = nullptr, int tag = 0);

// `work` may touch neither nodes nor the game's state; `done` follows it on the main thread.
void runInNewThread(std::function<void()> work, std::function<void()> done);

// Reads a figure's files ahead of time; `path` has no extension.
void preLoadSpine(const std::string& path);

void btnClickAction(Node* node);             // a short pulse, one at a time
Rect getUnionBoundingBox(const Node& node);  // with its direct children, in the parent's space
void removeFromParentInNextFrame(Node* node);

}  // namespace utils
