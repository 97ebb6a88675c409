// Collects what the nodes draw and hands it to the graphics card in as few calls as the order allows.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>

#include "engine/base/Geometry.h"
#include "engine/render/Texture.h"

namespace engine {

struct Vertex {
    Vec2 position;
    Vec2 uv;
    Color color;  // premultiplied
};

constexpr Color premultiplied(Color c) {
    return {uint8_t(c.r * c.a / 255), uint8_t(c.g * c.a / 255), uint8_t(c.b * c.a / 255), c.a};
}
// Two tints, one on the other.
constexpr Color operator*(Color a, Color b) {
    return {uint8_t(a.r * b.r / 255), uint8_t(a.g * b.g / 255), uint8_t(a.b * b.b / 255), uint8_t(a.a * b.a / 255)};
}

// How new colour meets old, by the numbers that particle files use.
struct Blend {
    uint16_t source = 1;            // GL_ONE
    uint16_t destination = 0x0303;  // GL_ONE_MINUS_SRC_ALPHA
    bool operator==(const Blend&) const = default;
};
inline constexpr Blend Additive{1, 1};

enum class Program : uint8_t {
    Picture,
    Grey,     // `amount`: how grey, 0 to 1
    Letters,  // the texture's alpha alone, in the corner's colour
    Plain,    // colour without texture
};

// Pictures, grey ones and letters of one texture go together in one call.
struct Paint {
    Texture* texture = nullptr;  // lives until the frame is drawn
    Blend blend;
    Program program = Program::Picture;
    float amount = 1;
    bool operator==(const Paint&) const = default;
};

class Renderer {
  public:
    virtual ~Renderer() = default;
    // What draws the window; null without a display.
    static Renderer*& current();

    // Vertices are in the stage's points. Room for `count` quads (corners: lower left, lower right, upper right,
    // upper left) or for triangles, to be filled at once by the caller.
    virtual Vertex* quads(const Paint& paint, size_t count) = 0;
    virtual void triangles(const Paint& paint, std::span<const Vertex> corners, std::span<const uint16_t> order) = 0;

    // Until the matching end, only what lies inside is drawn. Boxes turn with `world`.
    virtual void beginBox(const Affine& world, const Rect& box) = 0;
    virtual void endBox() = 0;

    // What is drawn between beginShape and useShape becomes the shape; what is drawn between useShape and endShape
    // shows only inside it (or outside, when inverted). Only pixels of more alpha than the threshold count; from 1 on
    // all do, also clear ones.
    virtual void beginShape(float alphaThreshold) = 0;
    virtual void useShape(bool inverted) = 0;
    virtual void endShape() = 0;

    // Draws into a picture of its own, at the window's pixels: what `draw` puts into that part of the stage. Not to be
    // called while the window is drawn.
    virtual Pixels drawApart(const Rect& /*area*/, const std::function<void()>& /*draw*/) { return {}; }
};

}  // namespace engine
