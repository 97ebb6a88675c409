// How the settings' panels come and go.
#pragma once

#include <functional>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

void LayoutAppear(Node& node);
void LayoutDisappear(Node& node, std::function<void()> onGone = {});  // called just before it is removed
void pencilShakeAction(Node& node);  // now and then, forever, as a hint that something can be written there
