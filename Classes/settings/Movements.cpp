/*
 * Ready-made actions for a node: swell and settle on appearing, swell and shrink before removal,
 * or wiggle every few seconds.
 */
#include "settings/Movements.h"

#include "frame/basics/Touches.h"

void LayoutAppear(Node& node) {
    node.runAction(sequence(spawn(easeSineInOut(scaleTo(0.3f, 1.2f)), easeSineInOut(fadeIn(0.3f))),
                            easeSineInOut(scaleTo(0.2f, 1))));
}

void pencilShakeAction(Node& node) {
    // The turns add up to 0 (15 - 30 + 30 - 15), so the node doesn't drift with each round.
    node.runAction(
        forever(sequence(delay(5), rotateBy(0.1f, 15), rotateBy(0.2f, -30), rotateBy(0.2f, 30), rotateBy(0.1f, -15))));
}

void LayoutDisappear(Node& node, std::function<void()> onGone) {
    utils::blockTouch(&node, -1);
    node.runAction(sequence(easeSineInOut(scaleTo(0.3f, 1.2f)),
                            spawn(easeSineInOut(scaleTo(0.2f, 0)), easeSineInOut(fadeOut(0.2f))),
                            onGone ? call(std::move(onGone)) : delay(0), removeSelf()));
}
