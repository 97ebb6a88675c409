/*
 * Puts tips and small windows into the middle of the running scene and animates how windows come
 * and go. Without a running scene, the functions that need one return and add nothing.
 */
#include "frame/windows/Popups.h"

#include <limits>

#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Touches.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TipsLayout.h"

void GlobalTipsLayer(const std::string& text) {
    Scene* const scene = runningScene();
    if (!scene) return;
    const std::shared_ptr<TipsLayout> tip = TipsLayout::create(text, 0.1f);
    tip->setPosition(scene->contentSize().center());
    // One below the highest z, which the empty node that NotificationLayer adds to the first scene
    // takes.
    scene->addChild(tip, std::numeric_limits<int>::max() - 1, "mainUILayout");
}

ActionPtr swell(float seconds, float scale) { return easeInOut(scaleTo(seconds, scale), 1.5f); }

namespace utils {

void popupLayout(std::shared_ptr<Node> layout, std::string name) {
    Scene* const scene = runningScene();
    if (!scene || !layout) return;
    layout->setPosition(scene->contentSize().center());
    scene->addChild(std::move(layout), frontZ(*scene), std::move(name));
}

Layout* addBlockTouchLayer(Layout* layout, int opacity) { return &Canvas(*layout).shade(opacity); }

void commonCloseLayoutAnim(Node* node, std::function<void()> onClosed) {
    if (!node) return;
    blockTouch(node, -1);
    // A sequence needs a step here even without a callback, so an empty delay fills the place. The
    // callback runs after the 0.2 seconds of shrinking and before the removal, while the node
    // still exists.
    ActionPtr closed = onClosed ? call(std::move(onClosed)) : delay(0);
    node->runAction(sequence(easeBackIn(scaleTo(0.2f, 0)), std::move(closed), removeSelf()));
}

}  // namespace utils
