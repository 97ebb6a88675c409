/*
 * Puts windows and touch blocks in front of their siblings, scales nodes for presses and closing,
 * and lines nodes up by their shown widths. Popups and blocks both take their height from frontZ.
 * A block is known by its name alone, which is how enableTouch finds what blockTouch added.
 * Closing and press effects run as actions on the node itself, so those calls return before the
 * effect is over.
 */
#include "frame/Nodes.h"

#include <limits>

#include "engine/Director.h"
#include "engine/Sprite.h"
#include "frame/Canvas.h"

namespace utils {

namespace {

constexpr const char* TouchBlock = "LAYOUTTOUCHBLOCK";
constexpr int PressTag = 7498132;
constexpr int ReleaseTag = 78941678;

}  // namespace

// Looks at the last child alone, so it counts on children() being in order of height. A front
// child at 2147483647 gives 2147483646.
int frontZ(const Node& parent) {
    const auto& children = parent.children();
    return children.empty() ? 0 : std::min(children.back()->z(), std::numeric_limits<int>::max() - 1);
}

void popupLayout(std::shared_ptr<Node> layout, std::string name) {
    Scene* const scene = runningScene();
    if (!scene || !layout) return;
    layout->setPosition(scene->contentSize().center());
    scene->addChild(std::move(layout), frontZ(*scene), std::move(name));
}

Layout* addBlockTouchLayer(Layout* layout, int opacity) { return &Canvas(*layout).shade(opacity); }

void blockTouch(Node* node, float seconds) {
    if (!node) node = runningScene();
    if (!node) return;

    // Twice the size around the same centre: a node of 100 by 50 gets a block that overhangs it by
    // 50 on the left and right and by 25 above and below.
    const std::shared_ptr<Layout> block = Layout::create(node->contentSize() * 2);
    block->setAnchor(Center);
    block->setPosition(node->contentSize().center());
    block->setTouchEnabled(true);
    block->setPassToParents(false);
    if (seconds > 0) block->runAction(sequence(delay(seconds), removeSelf()));
    node->addChild(block, frontZ(*node), TouchBlock);
}

void enableTouch(Node* node) {
    if (!node) node = runningScene();
    if (node) node->removeChild(TouchBlock);
}

void commonCloseLayoutAnim(Node* node, std::function<void()> onClosed) {
    if (!node) return;
    // Comes first, and without a time limit, so that the node's own buttons get no second press
    // while it shrinks.
    blockTouch(node, -1);
    // An empty function must not be called, so a delay of zero takes its place in the sequence.
    ActionPtr closed = onClosed ? call(std::move(onClosed)) : delay(0);
    node->runAction(sequence(easeBackIn(scaleTo(0.2f, 0)), std::move(closed), removeSelf()));
}

void addSimpleClickAction(Widget* widget) {
    if (!widget) return;
    // The resting scale is read once, here: read at each press, it could be caught halfway through
    // an earlier effect. Give the widget its final scale before this call, since a release goes
    // back to these values.
    widget->onPress([widget, x = widget->scaleX(), y = widget->scaleY()](Widget::Press press, const Touch&) {
        if (press == Widget::Press::Moved) return;
        if (press == Widget::Press::Began) {
            widget->runAction(scaleTo(0.1f, x * 1.2f, y * 1.2f), PressTag);
        } else {
            widget->stopAction(PressTag);
            widget->runAction(scaleTo(0.1f, x, y), ReleaseTag);
        }
    });
}

void setNodeHCenter(Node* node) {
    if (!node || !node->parent()) return;
    node->setAnchor(Center);
    node->setX(node->parent()->width() / 2);
}

// Widths of 40 and 60 with a gap of 10 in a parent 300 wide make a total of 110, so the row starts
// at 95 and the centres land at 115 and 175.
void setNodesHCenter(std::vector<Node*> nodes, float gap, float centerX) {
    if (nodes.empty() || !nodes.front()->parent()) return;
    std::stable_sort(nodes.begin(), nodes.end(),
                     [](const Node* a, const Node* b) { return a->position().x < b->position().x; });

    const auto shownWidth = [](const Node* node) { return node->width() * node->scaleX(); };
    float total = gap * float(nodes.size() - 1);
    for (const Node* node : nodes) total += shownWidth(node);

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
    if (size.width > size.height) sprite.setScale(sprite.scale() * size.height / size.width);
}

bool containsAnyChild(const Node* node, const std::vector<std::string>& names) {
    return node && std::any_of(names.begin(), names.end(), [&](const auto& name) { return node->child(name); });
}

}  // namespace utils
