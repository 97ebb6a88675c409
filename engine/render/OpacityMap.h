// Where a picture is solid and where it is clear, by blocks of pixels: quick to ask about any box.
#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

namespace engine {

struct Pixels;

enum class Opacity { Clear, Mixed, Solid };

class OpacityMap {
  public:
    struct Range {
        int first, last;  // pixels; beyond the picture its border goes on
    };

    explicit OpacityMap(const Pixels& pixels);

    // Near the edge of what is solid or clear it may say `Mixed` of those too.
    Opacity within(Range x, Range y) const {
        const int left = block(x.first, _columns), right = block(x.last, _columns) + 1;
        const int top = block(y.first, _rows), bottom = block(y.last, _rows) + 1;
        const int sum = sumAt(right, bottom) - sumAt(left, bottom) - sumAt(right, top) + sumAt(left, top);
        if (sum == 0) return Opacity::Clear;
        return sum == int(Opacity::Solid) * (right - left) * (bottom - top) ? Opacity::Solid : Opacity::Mixed;
    }

  private:
    static constexpr int Side = 8;
    static int block(int pixel, int count) { return std::clamp(pixel / Side, 0, count - 1); }
    int sumAt(int column, int row) const { return _sums[size_t(row * (_columns + 1) + column)]; }

    int _columns, _rows;
    std::vector<int> _sums;  // of the opacities of all blocks above and to the left
};

}  // namespace engine
