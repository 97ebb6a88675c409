/*
 * Decides whether a point lies in an outline by counting the edges to its right: an odd number
 * means inside. Points on an edge are settled first, as the count alone is unreliable there.
 */
#include "frame/basics/Polygon.h"

#include <limits>

#include "engine/base/Log.h"

bool isPointOnLineSegment(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 edge = b - a, toPoint = p - a;
    // Zero when the three points lie on one line; the product along the edge then tells whether
    // `p` is between the ends.
    const float cross = toPoint.y * edge.x - toPoint.x * edge.y;
    if (std::abs(cross) > std::numeric_limits<float>::epsilon()) return false;

    const float along = toPoint.x * edge.x + toPoint.y * edge.y;
    return along >= 0 && along <= edge.x * edge.x + edge.y * edge.y;
}

bool isPointInPolygon(Vec2 p, const std::vector<Vec2>& points) {
    bool inside = false;  // changes with each edge that lies to the right of the point
    for (size_t i = 0; i < points.size(); ++i) {
        const Vec2 a = points[i], b = points[(i + 1) % points.size()];
        if (isPointOnLineSegment(p, a, b)) return true;
        // A corner at the point's height counts as below, so two edges that meet there aren't both
        // counted by mistake. Level edges never pass, which keeps the division below from dividing
        // by zero.
        const bool crossesHeight = (p.y > a.y) != (p.y > b.y);
        if (crossesHeight && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) inside = !inside;
    }
    return inside;
}

void Polygon::setData(const std::vector<Vec2>& points) {
    if (points.size() < 3) {
        log::warn("多边形数据不合法");
        return;
    }
    _points = points;
}
