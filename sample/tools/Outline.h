// The outlines that pictures are made of, as corners in pixels with y downwards.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

using engine::Affine;
using engine::Vec2;

struct Outline {
    std::vector<Vec2> points;
    bool closed = true;
};

Outline oval(Vec2 center, Vec2 radius);
Outline roundedBox(Vec2 corner, Vec2 size, float radius);
Outline roundedPolygon(const std::vector<Vec2>& corners, float radius);
Outline smoothCurve(const std::vector<Vec2>& through, bool closed);
Outline star(Vec2 center, float outer, float inner, int points);
Outline pie(Vec2 center, float radius, float fromDegrees, float toDegrees);  // clockwise from the top

Outline placed(const Affine& place, Outline outline);
