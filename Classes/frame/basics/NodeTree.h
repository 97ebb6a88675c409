// Finding nodes in a tree.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

namespace engine {
class Sprite;
}

// Goes down a path such as "content/bg"; "" is the node itself. Null when a part is missing.
Node* getChildByPath(Node* node, std::string_view path);
void detectAndRemoveChild(Node* node, std::string_view name);  // all of that name

// Parents before children; below a node for which the visitor says false it doesn't look.
void traverseNodeTree(Node* node, const std::function<bool(Node*)>& visitor);
void printStructure(const Node* node, int depth);  // logs the names, a line each

// Tiles are hit by their boxes alone, and have no layouts of their own.
constexpr bool pixelHitTest(const Sprite&, Vec2) { return true; }
constexpr Node* getTileLayoutByTileIDInMap(int) { return nullptr; }

namespace utils {

// The height of whatever lies in front in `parent`, never so high that nothing could lie above it.
int frontZ(const Node& parent);
bool containsAnyChild(const Node* node, const std::vector<std::string>& names);

}  // namespace utils
