// Small windows and tips over whatever the running scene shows.
#pragma once

#include <functional>
#include <string>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

void GlobalTipsLayer(const std::string& text);  // a tip that floats over the running scene

ActionPtr swell(float seconds, float scale);  // one step of a window's popping in or out

namespace utils {

// Puts a window into the middle of the running scene, in front of everything.
void popupLayout(std::shared_ptr<Node> layout, std::string name);

// A black backdrop that covers the screen and keeps touches from all that lies below it.
Layout* addBlockTouchLayer(Layout* layout, int opacity);

// Shrinks it away; called just before it is gone.
void commonCloseLayoutAnim(Node* node, std::function<void()> onClosed = {});

}  // namespace utils
