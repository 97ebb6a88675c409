/*
 * Switches touches off and on for widgets, lays an invisible block over a node, and lets widgets
 * and nodes grow and shrink when tapped. A block is a child under the name TouchBlock, which is
 * how enableTouch finds it again. Timed effects run as actions on the node concerned.
 */
#include "frame/basics/Touches.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"

namespace {

// Tags tell these actions apart, so that one can be stopped or looked up by itself.
constexpr int PressTag = 7498132;
constexpr int ReleaseTag = 78941678;
constexpr int PulseTag = 4179268;

}  // namespace

void setCascadeTouchEnabled(Node* node, bool enabled) {
    traverseNodeTree(node, [&](Node* below) {
        auto* const widget = dynamic_cast<Widget*>(below);
        // The node itself keeps its setting.
        if (widget && below != node) widget->setTouchEnabled(enabled);
        return true;
    });
}

// Touch is on after the delay, even if it was off before the call.
void limitClick(Widget* widget, float seconds) {
    widget->setTouchEnabled(false);
    widget->runAction(sequence(delay(seconds), call([widget] { widget->setTouchEnabled(true); })));
}

namespace utils {

void blockTouch(Node* node, float seconds) {
    if (!node) node = runningScene();
    if (!node) return;

    // Twice the size around the same centre: a node of 100 by 50 gets a block of 200 by 100,
    // reaching 50 and 25 beyond its edges.
    const std::shared_ptr<Layout> block = Layout::create(node->contentSize() * 2);
    block->setAnchor(Center);
    block->setPosition(node->contentSize().center());
    block->setTouchEnabled(true);
    block->setPassToParents(false);
    blockGestures(*block, false);
    // With 0 or less, no removal is planned and the block stays until enableTouch.
    if (seconds > 0) block->runAction(sequence(delay(seconds), removeSelf()));
    node->addChild(block, frontZ(*node), TouchBlock);
}

void enableTouch(Node* node) {
    if (!node) node = runningScene();
    if (node) node->removeChild(TouchBlock);
}

void blockGestures(Node& layer, bool logs) {
    const auto stop = [logs](const char* line) {
        return [logs, line](Touches& touches) {
            touches.stop();
            if (logs) log::debug("%s", line);
        };
    };
    layer.listenTouches({.began = stop("屏蔽层捕获该多点触摸开始事件"),
                         .moved = &Touches::stop,
                         .ended = stop("屏蔽层捕获该多点触摸结束事件")});
}

void addSimpleClickAction(Widget* widget) {
    if (!widget) return;
    // The scale is taken now, at rest, and not at each press; quick taps therefore can't make the
    // widget grow further and further.
    widget->onPress([widget, x = widget->scaleX(), y = widget->scaleY()](Widget::Press press, const Touch&) {
        if (press == Widget::Press::Moved) return;
        if (press == Widget::Press::Began) {
            widget->runAction(scaleTo(0.1f, x * 1.2f, y * 1.2f), PressTag);
        } else {
            // The growing must end first, or both actions would set the scale at once.
            widget->stopAction(PressTag);
            widget->runAction(scaleTo(0.1f, x, y), ReleaseTag);
        }
    });
}

void btnClickAction(Node* node) {
    // During a pulse the scale read below would be an enlarged one, and the node would come to
    // rest at it.
    if (!node || node->isRunningAction(PulseTag)) return;
    const float x = node->scaleX(), y = node->scaleY();
    node->runAction(sequence(scaleTo(0.1f, x * 1.2f, y * 1.2f), scaleTo(0.1f, x, y)), PulseTag);
}

}  // namespace utils
