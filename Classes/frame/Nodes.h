// Popups, blocks that keep touches away, and placing nodes beside each other.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Widget.h"
#include "frame/Prelude.h"

namespace engine {
class Sprite;
}

namespace utils {

// The height of whatever lies in front in `parent`, never so high that nothing could lie above it.
int frontZ(const Node& parent);

// Puts a window into the middle of the running scene, in front of everything.
void popupLayout(std::shared_ptr<Node> layout, std::string name);

// A black backdrop that covers the screen and keeps touches from all that lies below it.
Layout* addBlockTouchLayer(Layout* layout, int opacity);

// Makes a node (the running scene, if none is given) deaf to touches, for some seconds or until `enableTouch`.
// Each block needs its own `enableTouch`.
void blockTouch(Node* node, float seconds);
void enableTouch(Node* node);

// Shrinks it away; called just before it is gone.
void commonCloseLayoutAnim(Node* node, std::function<void()> onClosed = {});
void addSimpleClickAction(Widget* widget);  // grows while it is held

// Side by side. Each node's centre becomes its anchor.
void setNodeHCenter(Node* node);
void setNodesHCenter(std::vector<Node*> nodes, float gap, float centerX = -1);  // -1: the parent's middle
void rightTo(Node* node, const Node* other, float gap);                         // keeps its anchor

Rect getSpriteAABB(const Sprite& sprite);      // on the stage
Vec2 getCenterOfSprite(const Sprite& sprite);  // in the parent
void limitInSquare(Sprite& sprite);            // one that is too wide becomes as wide as it was high

bool containsAnyChild(const Node* node, const std::vector<std::string>& names);

}  // namespace utils
