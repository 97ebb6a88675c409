// How the parts of the result spring into view and fly away.
#pragma once

#include <initializer_list>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

// The server says how many things fly; the screen has room for so many.
inline constexpr int MostFlying = 50;

// A size, in parts of the node's own, and the seconds in which it is reached.
struct Swell {
    Swell(float seconds, float size) : seconds(seconds), size{size, size} {}
    Swell(float seconds, float x, float y) : seconds(seconds), size{x, y} {}
    float seconds;
    Vec2 size;
};
using Swells = std::initializer_list<Swell>;

inline ActionPtr swelling(const Node& node, Swells steps, float easing = 1) {
    std::vector<ActionPtr> all;
    for (const auto& [seconds, size] : steps)
        all.push_back(easeInOut(scaleTo(seconds, size.x * node.scaleX(), size.y * node.scaleY()), easing));
    return sequence(std::move(all));
}
