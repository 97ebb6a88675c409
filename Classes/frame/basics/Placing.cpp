/*
 * Works out where nodes appear and moves them into rows or beside each other. Sizes are taken as
 * shown, either from a bounding box or as width times scale. The placing functions set x and leave
 * y alone, and they need a parent only where its middle is asked for.
 */
#include "frame/basics/Placing.h"

#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Director.h"

// Only the left edge is cut off: a screen 2400 wide whose safe area begins at 80 gives 2320.
Size getSafeSize() { return {visibleSize().width - director::safeArea().minX(), visibleSize().height}; }

namespace utils {

void setNodeHCenter(Node* node) {
    if (!node || !node->parent()) return;
    node->setAnchor(Center);
    node->setX(node->parent()->width() / 2);
}

void setNodesHCenter(std::vector<Node*> nodes, float gap, float centerX) {
    if (nodes.empty() || !nodes.front()->parent()) return;
    // The row keeps the order in which the nodes already lie, and nodes at the same x stay in the
    // order of the list. The list is a copy, so the caller's isn't reordered.
    std::stable_sort(nodes.begin(), nodes.end(),
                     [](const Node* a, const Node* b) { return a->position().x < b->position().x; });

    const auto shownWidth = [](const Node* node) { return node->width() * node->scaleX(); };
    float total = gap * float(nodes.size() - 1);
    for (const Node* node : nodes) total += shownWidth(node);

    // Since -1 stands for the parent's middle, a row can't be centred on x = -1 itself.
    float left = (centerX == -1 ? nodes.front()->parent()->width() / 2 : centerX) - total / 2;
    for (Node* node : nodes) {
        const float width = shownWidth(node);
        node->setAnchor(Center);
        node->setX(left + width / 2);
        left += width + gap;
    }
}

void rightTo(Node* node, const Node* other, float gap) {
    if (!node || !other) return;
    // Only the part of the box to the right of the anchor counts: at x 100, 40 wide and with its
    // anchor at 0.25, the right edge is 130.
    const float otherRight = other->position().x + other->boundingBox().width * (1 - other->anchor().x);
    node->setX(otherRight + gap + node->boundingBox().width * node->anchor().x);
}

Rect getSpriteAABB(const Sprite& sprite) { return sprite.worldBox(); }

Vec2 getCenterOfSprite(const Sprite& sprite) {
    const Vec2 toCenter = Center - sprite.anchor();
    return sprite.position() +
           Vec2{toCenter.x * sprite.width() * sprite.scaleX(), toCenter.y * sprite.height() * sprite.scaleY()};
}

void limitInSquare(Sprite& sprite) {
    const Size size = sprite.contentSize();
    // A sprite of 200 by 100 at scale 1 goes to 0.5. The present scale is multiplied, so a second
    // call shrinks it again.
    if (size.width > size.height) sprite.setScale(sprite.scale() * size.height / size.width);
}

Rect shownBox(const Node& node) {
    const auto* const figure = dynamic_cast<const Skeleton*>(&node);
    return figure ? figure->shownBox() : node.boundingBox();
}

Rect getUnionBoundingBox(const Node& node) {
    Rect all = node.boundingBox();
    for (const auto& child : node.children()) {
        const Rect box = child->boundingBox();
        const Vec2 origin = node.localTransform().apply(box.origin());
        all = all.united({origin.x, origin.y, box.width, box.height});
    }
    return all;
}

}  // namespace utils
