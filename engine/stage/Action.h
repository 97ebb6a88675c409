// What nodes do over time: move, fade, wait, call. Actions are built from small words and handed to
// `Node::runAction`:
//
//     card->runAction(sequence(easeBackIn(scaleTo(0.2f, 0)), removeSelf()));
//
// Start values are read when a step starts. Time that a step leaves over goes into the next one, and steps
// of 0 s end in the frame in which they start.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Node;

class Action {
  public:
    virtual ~Action() = default;
    virtual void start(Node& node) = 0;  // also for another turn
    // Uses up `time`; true when the action has ended, with what is left of it.
    virtual bool step(Node& node, float& time) = 0;

    // Actions that can be shown at any part of their way (0 to 1, beyond for some easings) have a length.
    virtual float length() const { return 0; }
    virtual bool showsAnyPart() const { return false; }
    virtual void show(Node&, float /*part*/) {}
};
using ActionPtr = std::unique_ptr<Action>;

// --- Order ------------------------------------------------------------------------------------------------------
ActionPtr delay(float seconds);
ActionPtr call(std::function<void()> function);
ActionPtr sequence(std::vector<ActionPtr> steps);
ActionPtr spawn(std::vector<ActionPtr> together);
ActionPtr repeat(ActionPtr action, int times);
ActionPtr forever(ActionPtr action);

template <class... More>
std::vector<ActionPtr> actionList(ActionPtr first, More... more) {
    std::vector<ActionPtr> list;
    list.reserve(1 + sizeof...(more));
    list.push_back(std::move(first));
    (list.push_back(std::move(more)), ...);
    return list;
}
template <class... More>
ActionPtr sequence(ActionPtr first, More... more) {
    return sequence(actionList(std::move(first), std::move(more)...));
}
template <class... More>
ActionPtr spawn(ActionPtr first, More... more) {
    return spawn(actionList(std::move(first), std::move(more)...));
}

// --- Place and shape --------------------------------------------------------------------------------------------
// Relative moves on one node add up, also with an absolute one, which ends on its target. Of two absolute
// ones, the one that began later moves the node; the other only takes its time.
ActionPtr moveTo(float seconds, Vec2 target);
ActionPtr moveBy(float seconds, Vec2 way);
ActionPtr scaleTo(float seconds, float scale);
ActionPtr scaleTo(float seconds, float x, float y);
ActionPtr scaleBy(float seconds, float factor);
ActionPtr scaleBy(float seconds, float x, float y);
ActionPtr rotateTo(float seconds, float degrees);  // the way goes through all of the degrees: 720 is two turns
ActionPtr rotateBy(float seconds, float degrees);
ActionPtr bezierTo(float seconds, Vec2 control1, Vec2 control2, Vec2 end);
ActionPtr place(Vec2 position);
ActionPtr orbitFlip(float seconds, float fromDegrees, float byDegrees);  // turns about the upright axis, like a card

// --- Look -------------------------------------------------------------------------------------------------------
ActionPtr fadeIn(float seconds);   // from where it is to 255
ActionPtr fadeOut(float seconds);  // from where it is to 0
ActionPtr fadeTo(float seconds, int opacity);
ActionPtr tintTo(float seconds, Color color);
ActionPtr blink(float seconds, int times);
ActionPtr show();
ActionPtr hide();
ActionPtr progressTo(float seconds, float percent);  // for whatever has a percent
ActionPtr progressFromTo(float seconds, float from, float to);
ActionPtr removeSelf(bool cleanup = true);

// Calls `function` with 0 to 1 over the time: for whatever has no word of its own.
ActionPtr tween(float seconds, std::function<void(float)> function);

// --- Easing -----------------------------------------------------------------------------------------------------
ActionPtr easeIn(ActionPtr action, float rate);
ActionPtr easeOut(ActionPtr action, float rate);
ActionPtr easeInOut(ActionPtr action, float rate);
ActionPtr easeSineIn(ActionPtr action);
ActionPtr easeSineOut(ActionPtr action);
ActionPtr easeSineInOut(ActionPtr action);
ActionPtr easeBackIn(ActionPtr action);
ActionPtr easeExponentialIn(ActionPtr action);
ActionPtr easeExponentialOut(ActionPtr action);
ActionPtr easeExponentialInOut(ActionPtr action);
ActionPtr easeCubicIn(ActionPtr action);
ActionPtr easeCubicOut(ActionPtr action);

}  // namespace engine
