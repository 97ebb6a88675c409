// What a mouse wheel can do and no finger: move a list without holding it. Over the town it pinches; see
// `touches::pinch`.
#pragma once

#include "engine/base/Geometry.h"

namespace engine::touches {

// The innermost list there that can move up and down goes so far up, or else one that moves sideways so far to the
// left. False when there is none, or something covers it.
bool scroll(Vec2 at, float way);

}  // namespace engine::touches
