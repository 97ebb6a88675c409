// Points, sizes, boxes, transforms and colours, in points with y upwards.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

// Stands for a point as well as for the way between two points.
struct Vec2 {
    float x = 0;
    float y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float k) const { return {x * k, y * k}; }
    constexpr Vec2 operator/(float k) const { return {x / k, y / k}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    // Exact, with no tolerance: fit for telling whether a value was copied unchanged, less so for
    // results of calculation.
    constexpr bool operator==(const Vec2&) const = default;

    float length() const { return std::sqrt(x * x + y * y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

struct Size {
    float width = 0;
    float height = 0;

    constexpr Size operator*(float k) const { return {width * k, height * k}; }
    constexpr bool operator==(const Size&) const = default;
    // Measured from the lower left corner of the box, not a place in the world.
    constexpr Vec2 center() const { return {width / 2, height / 2}; }
};

// x and y are the lower left corner. The methods expect sides of 0 or more: with a negative width
// maxX lies left of x, and contains is false for every point.
struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    constexpr float minX() const { return x; }
    constexpr float minY() const { return y; }
    constexpr float maxX() const { return x + width; }
    constexpr float maxY() const { return y + height; }
    constexpr Vec2 origin() const { return {x, y}; }
    constexpr Size size() const { return {width, height}; }
    constexpr Vec2 center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool operator==(const Rect&) const = default;

    // The edges belong to the box, so one without a size still contains its own corner.
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x <= maxX() && p.y >= y && p.y <= maxY(); }
    // Boxes that merely touch count too: 0 to 10 and 10 to 15 meet at 10, though their
    // intersection has no width.
    constexpr bool intersects(const Rect& o) const {
        return x <= o.maxX() && o.x <= maxX() && y <= o.maxY() && o.y <= maxY();
    }
    // The smallest box around both.
    constexpr Rect united(const Rect& o) const {
        // An empty box isn't ignored but counts as a point: a default Rect united with {5, 5, 1,
        // 1} gives {0, 0, 6, 6}.
        const float left = std::min(x, o.x), bottom = std::min(y, o.y);
        return {left, bottom, std::max(maxX(), o.maxX()) - left, std::max(maxY(), o.maxY()) - bottom};
    }
    // For boxes apart, the sides are held at 0 but the corner still lies somewhere: 0 to 2 and 5
    // to 6 give x 5 and width 0. Ask intersects to tell that from touching.
    constexpr Rect intersection(const Rect& o) const {
        const float left = std::max(x, o.x), bottom = std::max(y, o.y);
        return {left, bottom, std::max(0.f, std::min(maxX(), o.maxX()) - left),
                std::max(0.f, std::min(maxY(), o.maxY()) - bottom)};
    }
};

// x' = a x + c y + tx,  y' = b x + d y + ty
struct Affine {
    // The defaults leave a point where it is. (a, b) is where a step of 1 along x leads, (c, d)
    // one along y.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    constexpr bool operator==(const Affine&) const = default;

    // The box around the four carried corners.
    Rect apply(const Rect& r) const {
        // All four corners are needed because a turn may make any of them the outermost. With a
        // quarter turn (a 0, b 1, c -1, d 0) {0, 0, 2, 1} becomes {-1, 0, 1, 2}.
        const Vec2 p = apply(Vec2{r.x, r.y}), q = apply(Vec2{r.maxX(), r.y});
        const Vec2 s = apply(Vec2{r.x, r.maxY()}), t = apply(Vec2{r.maxX(), r.maxY()});
        const float left = std::min({p.x, q.x, s.x, t.x}), bottom = std::min({p.y, q.y, s.y, t.y});
        return {left, bottom, std::max({p.x, q.x, s.x, t.x}) - left, std::max({p.y, q.y, s.y, t.y}) - bottom};
    }

    // First `inner`, then this: a child's transform under its parent's.
    constexpr Affine operator*(const Affine& inner) const {
        // The order matters: a scale of 2 times a shift of 3 moves by 6, the shift times the scale
        // by 3.
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }

    // The factor by which areas grow; negative when the transform mirrors, so compare its absolute
    // value with 0.
    constexpr float determinant() const { return a * d - b * c; }
    // A flat transform (a scale of 0) has no inverse: ask `determinant` first.
    constexpr Affine inverse() const {
        const float k = 1 / determinant();
        // For a scale of 2 and tx 6, k is 1/4, which gives a scale of 0.5 and tx -3: x' = 2x + 6
        // turned round.
        return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
    }
};

struct Color {
    uint8_t r = 255;
    uint8_t g = 255;
    uint8_t b = 255;
    uint8_t a = 255;

    constexpr bool operator==(const Color&) const = default;
    // Replaces the alpha and doesn't multiply it with the old one.
    constexpr Color withAlpha(uint8_t alpha) const { return {r, g, b, alpha}; }
    // 0xRRGGBB
    static constexpr Color hex(uint32_t rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb), 255}; }
};

inline constexpr Color White{255, 255, 255, 255};
inline constexpr Color Black{0, 0, 0, 255};

inline constexpr Vec2 Center{0.5f, 0.5f};  // the usual anchor

}  // namespace engine
