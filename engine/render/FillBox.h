// Boxes of one colour, for the engine's own parts.
#pragma once

#include "engine/render/Renderer.h"

namespace engine {

// `color` is premultiplied.
inline void fillBox(Renderer& renderer, const Affine& world, const Rect& box, Color color) {
    // Shades are made far larger than the screen; graphics cards cut such boxes off imprecisely.
    constexpr float Far = 20000;
    Vertex* corner = renderer.quads({.program = Program::Plain}, 1);
    for (const Vec2 at : {box.origin(), {box.maxX(), box.y}, {box.maxX(), box.maxY()}, {box.x, box.maxY()}}) {
        const Vec2 place = world.apply(at);
        *corner++ = {{std::clamp(place.x, -Far, Far), std::clamp(place.y, -Far, Far)}, {}, color};
    }
}

}  // namespace engine
