// Keeping touches away, and how things answer a touch.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

void setCascadeTouchEnabled(Node* node, bool enabled);  // of all widgets below it
void limitClick(Widget* widget, float seconds);         // no second tap so soon

namespace utils {

inline constexpr const char* TouchBlock = "LAYOUTTOUCHBLOCK";  // the child that keeps touches away

// Makes a node (the running scene, if none is given) deaf to touches, for some seconds or until `enableTouch`.
// Each block needs its own `enableTouch`.
void blockTouch(Node* node, float seconds);
void enableTouch(Node* node);
// Keeps drags and pinches from the all-at-once listeners below a layer, wherever the fingers are.
void blockGestures(Node& layer, bool logs);

void addSimpleClickAction(Widget* widget);  // grows while it is held
void btnClickAction(Node* node);            // a short pulse, one at a time

}  // namespace utils
