// An outline that can be touched. Its border belongs to it.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"
#include "frame/Prelude.h"

bool isPointOnLineSegment(Vec2 p, Vec2 a, Vec2 b);
bool isPointInPolygon(Vec2 p, const std::vector<Vec2>& points);

class Polygon {
  public:
    Polygon() = default;
    explicit Polygon(std::vector<Vec2> points) : _points(std::move(points)) {}

    void setData(const std::vector<Vec2>& points);  // fewer than three change nothing
    bool contains(Vec2 point) const { return isPointInPolygon(point, _points); }

  private:
    std::vector<Vec2> _points;  // the last is joined to the first
};
