// Spares the pixels that nobody sees: those behind something solid, and the clear parts of large pictures.
//
// Over the frame lies a coarse grid, with a bit for each cell: whether something solid fills it already. The renderer
// shows the frame's quads from the front to the back, and of each one
//   1. the cells that are filled already are left out, and those where its texture is clear (OpacityMap knows);
//   2. what remains is put together to a few boxes, its "parts", which are drawn in its place;
//   3. the cells that it fills with solid colour count as filled for all that lies behind.
// So only large, upright quads are cut. All else is drawn whole, unless it lies in filled cells altogether.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

using Quad = std::span<const Vertex, 4>;

class Cover {
  public:
    // Nothing is filled yet. That part of the stage is drawn on so many pixels.
    void begin(const Rect& area, Size pixels);

    // Where the next quads show, in the stage's points. Those that a shape cuts too hide nothing.
    void setClip(const Rect& box, bool shaped);

    bool hides(std::span<const Vertex> corners) const;

    // Adds the parts of a large, upright quad that may be seen to `parts`, and remembers where it is solid.
    // False, and nothing is done, for any other.
    bool cut(Quad quad, const Paint& paint, std::vector<Vertex>& parts);

  private:
    using RowOfCells = uint64_t;  // a bit a cell, from the left
    static constexpr int MostColumns = 64;

    Vec2 toCells(Vec2 at) const { return {(at.x - _origin.x) / _cell.width, (at.y - _origin.y) / _cell.height}; }
    void addParts(Quad quad, int firstRow, std::vector<Vertex>& parts) const;

    Vec2 _origin;  // of the grid, in points
    Size _cell;    // in points
    Size _grid;    // in cells; the last ones may be cut short
    Rect _clip;    // in cells
    bool _shaped = false;
    bool _nothingFilled = true;
    std::vector<RowOfCells> _filled;   // from below
    std::vector<RowOfCells> _visible;  // of the quad that is being cut, from its lowest row
};

}  // namespace engine
