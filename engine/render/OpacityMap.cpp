/*
 * Sums up how solid each block of a picture is, so that within can judge a box by four lookups.
 * Each band of Side rows is folded into one OR and one AND per pixel column, and those are folded
 * again per block.
 */
#include "engine/render/OpacityMap.h"

#include <bit>

#include "engine/render/Texture.h"

namespace engine {

OpacityMap::OpacityMap(const Pixels& pixels)
    : _columns(std::max(1, (pixels.width + Side - 1) / Side)),
      _rows(std::max(1, (pixels.height + Side - 1) / Side)),
      _sums(size_t(_columns + 1) * size_t(_rows + 1)) {
    constexpr auto Alpha = std::bit_cast<uint32_t>(Color{0, 0, 0, 255});
    const size_t width = size_t(pixels.width);
    std::vector<uint32_t> any(width), all(width);  // the bits of a band's pixels, column by column
    for (int row = 0; row < _rows; ++row) {
        std::ranges::fill(any, 0);
        std::ranges::fill(all, Alpha);
        for (int y = row * Side; y < std::min((row + 1) * Side, pixels.height); ++y) {
            const uint8_t* line = pixels.rgba.data() + size_t(y) * width * 4;
            for (size_t x = 0; x < width; ++x) {
                uint32_t pixel;
                std::memcpy(&pixel, line + x * 4, 4);
                any[x] |= pixel, all[x] &= pixel;
            }
        }
        for (int column = 0, sum = 0; column < _columns; ++column) {
            uint32_t some = 0, every = Alpha;
            for (size_t x = size_t(column) * Side; x < std::min(size_t(column + 1) * Side, width); ++x)
                some |= any[x], every &= all[x];
            // A clear pixel with colour left in it makes the OR non-zero, so its block counts as
            // Mixed.
            sum += int(!some ? Opacity::Clear : every == Alpha ? Opacity::Solid : Opacity::Mixed);
            // Row and column 0 stay zero, so the edges need no special case; Solid then Mixed in
            // the first row give 2 and 3.
            _sums[size_t((row + 1) * (_columns + 1) + column + 1)] = sumAt(column + 1, row) + sum;
        }
    }
}

}  // namespace engine
