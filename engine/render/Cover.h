// Spares the pixels that nobody sees. It is shown a frame's quads from the front to the back, and remembers on a coarse
// grid where solid ones lay; what lies behind those, and the clear parts of large pictures, need no drawing.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

using Quad = std::span<const Vertex, 4>;

class Cover {
  public:
    // Nothing is hidden yet. That part of the stage is drawn on so many pixels.
    void begin(const Rect& area, Size pixels);

    // Where the next quads show, in the stage's points. Those that a shape cuts too hide nothing.
    void setClip(const Rect& box, bool shaped);

    bool hides(std::span<const Vertex> corners) const;

    // Adds the parts of a large, upright quad that may be seen to `parts`, and remembers where it is solid.
    // False, and nothing is done, for any other.
    bool cut(Quad quad, const Paint& paint, std::vector<Vertex>& parts);

  private:
    using Row = uint64_t;  // a bit a cell, from the left
    static constexpr int Columns = 64;

    Vec2 toCells(Vec2 at) const { return {(at.x - _origin.x) / _cell.width, (at.y - _origin.y) / _cell.height}; }
    void addParts(Quad quad, int firstRow, std::vector<Vertex>& parts) const;

    Vec2 _origin;
    Size _cell;   // in points
    Size _frame;  // in cells; the last ones may be cut short
    Rect _clip;   // in cells
    bool _shaped = false;
    bool _empty = true;
    std::vector<Row> _hidden;  // from below
    std::vector<Row> _seen;    // of the quad being cut
};

}  // namespace engine
