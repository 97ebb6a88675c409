/*
 * Builds shapes as lists of corners: ovals and pies by stepping along a circle, polygons with
 * rounded corners, and curves led through given points. Boxes and stars only work out their
 * corners and leave the rounding to roundedPolygon. Nothing here draws or keeps state; placed()
 * carries a finished outline from its own units to where it is wanted.
 */
#include "Outline.h"

#include <numbers>

namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;

Vec2 onCircle(float angle) { return {std::sin(angle), -std::cos(angle)}; }  // clockwise from the top

}  // namespace

Outline oval(Vec2 center, Vec2 radius) {
    Outline result;
    // About one corner per unit of the longer radius, within limits: radius 10 gets 24 corners, 50
    // gets 50 and 300 gets 120.
    const int steps = std::clamp(int(std::max(radius.x, radius.y)), 24, 120);
    for (int i = 0; i < steps; ++i) {
        const Vec2 at = onCircle(Turn * float(i) / float(steps));
        result.points.push_back({center.x + at.x * radius.x, center.y + at.y * radius.y});
    }
    return result;
}

Outline roundedBox(Vec2 corner, Vec2 size, float radius) {
    const Vec2 end = corner + size;
    return roundedPolygon({corner, {end.x, corner.y}, end, {corner.x, end.y}}, radius);
}

Outline roundedPolygon(const std::vector<Vec2>& corners, float radius) {
    Outline result;
    const size_t count = corners.size();
    for (size_t i = 0; i < count; ++i) {
        const Vec2 at = corners[i];
        const Vec2 before = corners[(i + count - 1) % count] - at, after = corners[(i + 1) % count] - at;
        const float shorter = std::min(before.length(), after.length());
        // At most half of the shorter side, so that the cuts of two neighbours can't overlap: a
        // box of 10 by 4 with radius 5 is cut by 2.
        const float cut = std::min(radius, shorter / 2);
        // This also catches corners that lie on one another, where the lengths divided by below
        // would be 0.
        if (cut < 0.1f) {
            result.points.push_back(at);
            continue;
        }
        const Vec2 from = at + before * (cut / before.length()), to = at + after * (cut / after.length());
        constexpr int Steps = 10;
        for (int step = 0; step <= Steps; ++step) {
            const float t = float(step) / Steps;
            // Weighted so that a right angle becomes a quarter of a circle.
            const float a = (1 - t) * (1 - t), b = 2 * t * (1 - t) * 0.7071f, c = t * t;
            result.points.push_back((from * a + at * b + to * c) / (a + b + c));
        }
    }
    return result;
}

Outline smoothCurve(const std::vector<Vec2>& through, bool closed) {
    Outline result{{}, closed};
    const int count = int(through.size());
    if (count < 3) return {through, closed};
    // Neighbours beyond the ends: a closed curve wraps around, so -1 is the last point; an open
    // one repeats its end point.
    const auto point = [&](int i) {
        return through[size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))];
    };
    for (int i = 0; i < (closed ? count : count - 1); ++i) {
        const Vec2 a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
        const int steps = std::clamp(int(b.distance(c) / 3), 4, 40);
        // Leaves out t = 1, since the next stretch starts with that very point. An open curve has
        // no next stretch at its end, so its last point is added after the loop.
        for (int step = 0; step < steps; ++step) {
            const float t = float(step) / float(steps);
            result.points.push_back(
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) /
                2);
        }
    }
    if (!closed) result.points.push_back(through.back());
    return result;
}

Outline star(Vec2 center, float outer, float inner, int points) {
    std::vector<Vec2> corners;
    // Outer and inner corners take turns, beginning with an outer one at the top.
    for (int i = 0; i < points * 2; ++i) {
        corners.push_back(center + onCircle(Turn * float(i) / float(points * 2)) * (i % 2 ? inner : outer));
    }
    return roundedPolygon(corners, outer * 0.16f);
}

Outline pie(Vec2 center, float radius, float fromDegrees, float toDegrees) {
    Outline result;
    constexpr int Steps = 40;
    for (int i = 0; i <= Steps; ++i) {
        const float degrees = std::lerp(fromDegrees, toDegrees, float(i) / Steps);
        result.points.push_back(center + onCircle(degrees / 360 * Turn) * radius);
    }
    result.points.push_back(center);
    return result;
}

Outline placed(const Affine& place, Outline outline) {
    for (Vec2& point : outline.points) point = place.apply(point);
    return outline;
}
