// Where nodes lie, and putting them beside each other.
#pragma once

#include <vector>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

namespace engine {
class Sprite;
}

Size getSafeSize();  // of the screen, without a notch on the left

namespace utils {

// Side by side. Each node's centre becomes its anchor.
void setNodeHCenter(Node* node);
void setNodesHCenter(std::vector<Node*> nodes, float gap, float centerX = -1);  // -1: the parent's middle
void rightTo(Node* node, const Node* other, float gap);                         // keeps its anchor

Rect getSpriteAABB(const Sprite& sprite);      // on the stage
Vec2 getCenterOfSprite(const Sprite& sprite);  // in the parent
void limitInSquare(Sprite& sprite);            // one that is too wide becomes as wide as it was high
Rect shownBox(const Node& node);               // in the parent; also of a figure, which has no size of its own
Rect getUnionBoundingBox(const Node& node);    // with its direct children, in the parent's space

}  // namespace utils
