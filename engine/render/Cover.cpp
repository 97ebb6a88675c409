#include "engine/render/Cover.h"

#include <bit>

namespace engine {
namespace {

constexpr float LeastCells = 16;  // a smaller quad isn't worth a closer look
constexpr int PartCost = 4;       // one more part takes as long as drawing so many cells
constexpr float Slack = 0.004f;   // of a cell: less than half a pixel

// Neighbouring columns or rows of the grid.
struct Run {
    int begin, end;

    // Those that lie between two edges at least in part,
    static Run touched(float low, float high) { return {int(low), int(std::ceil(high - Slack))}; }
    // and those that do so wholly. The grid's last one may be cut short.
    static Run whole(float low, float high, float gridSize) {
        return {int(std::ceil(low - Slack)), int(high + Slack >= gridSize ? std::ceil(gridSize) : high + Slack)};
    }
    bool has(int cell) const { return cell >= begin && cell < end; }
    uint64_t bits() const { return end > begin ? ~uint64_t(0) >> (64 - (end - begin)) << begin : 0; }
};

int runsIn(uint64_t row) { return std::popcount(row & ~(row << 1)); }

// Gaps of one or two cells are drawn rather than gone around.
uint64_t withoutSmallGaps(uint64_t row) { return row | (row << 1 & (row >> 1 | row >> 2)) | (row << 2 & row >> 1); }

Rect between(Vec2 a, Vec2 b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Whether the four make a box whose first side runs along x.
bool isLevel(Vec2 a, Vec2 b, Vec2 c, Vec2 d) { return a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x; }

// In an atlas a picture may lie on its side.
bool liesOnItsSide(Quad quad) { return !isLevel(quad[0].uv, quad[1].uv, quad[2].uv, quad[3].uv); }

// Whether a quad is an upright box of one colour, and its texture upright or on its side.
bool isPlainBox(Quad quad, bool textured) {
    const Vertex &a = quad[0], &b = quad[1], &c = quad[2], &d = quad[3];
    if (!isLevel(a.position, b.position, c.position, d.position)) return false;
    if (a.color != b.color || a.color != c.color || a.color != d.color) return false;
    return !textured || !liesOnItsSide(quad) || isLevel(a.uv, d.uv, c.uv, b.uv);
}

// Along one side of a quad: which pixels of its texture a column or row of the grid shows.
struct PixelsOfCells {
    float low, high;  // what shows of the quad, in cells
    float start, scale;

    PixelsOfCells(float low, float high, float from, float to, float pixelFrom, float pixelTo)
        : low(low), high(high), scale((pixelTo - pixelFrom) / (to - from)) {
        start = pixelFrom - from * scale;
    }
    OpacityMap::Range operator[](int cell) const {
        const float a = start + scale * std::max(low, float(cell)), b = start + scale * std::min(high, float(cell + 1));
        return {int(std::min(a, b)) - 1, int(std::max(a, b)) + 1};  // neighbours are mixed in
    }
};

// A quad's texture, as it lies on the grid.
class TextureOnGrid {
  public:
    // The quad goes `from` one corner `to` the other, and `box` is what shows of it: all in cells.
    TextureOnGrid(Texture& texture, Quad quad, Vec2 from, Vec2 to, const Rect& box)
        : _texture(texture),
          _onItsSide(liesOnItsSide(quad)),
          _columns(box.x, box.maxX(), from.x, to.x, pixel(quad[0].uv).x, pixel(quad[2].uv).x),
          _rows(box.y, box.maxY(), from.y, to.y, pixel(quad[0].uv).y, pixel(quad[2].uv).y) {}

    struct Opacities {
        uint64_t clear = 0, solid = 0;
    };
    // Of those cells in a row: where it is clear, and where it is solid.
    Opacities in(int row, uint64_t cells) const {
        Opacities found;
        const OpacityMap& map = _texture.opacityMap();
        const OpacityMap::Range along = _rows[row];
        for (; cells; cells &= cells - 1) {
            const int column = std::countr_zero(cells);
            const OpacityMap::Range across = _columns[column];
            const Opacity opacity = _onItsSide ? map.within(along, across) : map.within(across, along);
            if (opacity == Opacity::Clear) found.clear |= uint64_t(1) << column;
            if (opacity == Opacity::Solid) found.solid |= uint64_t(1) << column;
        }
        return found;
    }

  private:
    Vec2 pixel(Vec2 uv) const {
        const Vec2 at{uv.x * float(_texture.width()), uv.y * float(_texture.height())};
        return _onItsSide ? Vec2{at.y, at.x} : at;
    }

    Texture& _texture;
    bool _onItsSide;
    PixelsOfCells _columns, _rows;
};

}  // namespace

void Cover::begin(const Rect& area, Size pixels) {
    // Whole pixels, so that no cut goes through one, and by fours, as they are drawn.
    const float fours = std::max(1.f, std::ceil(pixels.width / MostColumns / 4));
    _origin = area.origin();
    _grid = {pixels.width / (fours * 4), pixels.height / (std::ceil(fours / 2) * 4)};
    _cell = {area.width / _grid.width, area.height / _grid.height};
    _filled.assign(size_t(std::ceil(_grid.height)), 0);
    _nothingFilled = true;
}

void Cover::setClip(const Rect& box, bool shaped) {
    _clip = between(toCells(box.origin()), toCells({box.maxX(), box.maxY()}))
                .intersection({0, 0, _grid.width, _grid.height});
    _shaped = shaped;
}

bool Cover::hides(std::span<const Vertex> corners) const {
    if (_nothingFilled || corners.empty()) return false;
    Vec2 low = corners[0].position, high = low;
    for (const Vertex& corner : corners) {
        low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
        high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
    const Rect box = between(toCells(low), toCells(high)).intersection(_clip);
    if (!(box.width > 0 && box.height > 0) || std::isnan(box.x + box.y)) return true;
    const RowOfCells columns = Run::touched(box.x, box.maxX()).bits();
    const Run rows = Run::touched(box.y, box.maxY());
    return std::all_of(_filled.begin() + rows.begin, _filled.begin() + rows.end,
                       [&](RowOfCells filled) { return !(columns & ~filled); });
}

bool Cover::cut(Quad quad, const Paint& paint, std::vector<Vertex>& parts) {
    const Vec2 size = quad[2].position - quad[0].position;
    const float area = std::abs(size.x * size.y);
    if (!(area >= LeastCells * _cell.width * _cell.height) || std::isinf(area)) return false;
    const bool textured = paint.program != Program::Plain && paint.texture;
    if (!isPlainBox(quad, textured)) return false;

    const Vec2 from = toCells(quad[0].position), to = toCells(quad[2].position);
    const Rect box = between(from, to).intersection(_clip);
    if (box.width <= 0 || box.height <= 0) return true;
    std::optional<TextureOnGrid> texture;
    if (textured) texture.emplace(*paint.texture, quad, from, to, box);

    const bool clearIsNothing = paint.blend == Blend{} || paint.blend == Additive;
    const bool canFill = !_shaped && paint.blend == Blend{} && quad[0].color.a == 255;
    const RowOfCells wholeColumns = canFill ? Run::whole(box.x, box.maxX(), _grid.width).bits() : 0;
    const Run wholeRows = Run::whole(box.y, box.maxY(), _grid.height);
    const RowOfCells columns = Run::touched(box.x, box.maxX()).bits();
    const Run rows = Run::touched(box.y, box.maxY());

    _visible.clear();
    for (int row = rows.begin; row < rows.end; ++row) {
        RowOfCells& filled = _filled[size_t(row)];
        RowOfCells visible = columns & ~filled, solid = visible;
        if (texture && visible) {
            const auto [clear, opaque] = texture->in(row, visible);
            if (clearIsNothing) visible &= ~clear;
            solid = opaque;
        }
        _visible.push_back(withoutSmallGaps(visible));
        if (!wholeRows.has(row) || !(solid & wholeColumns)) continue;
        filled |= solid & wholeColumns;
        _nothingFilled = false;
    }
    addParts(quad, rows.begin, parts);
    return true;
}

// Rows that are much alike become one band, and each run of cells in a band a part.
void Cover::addParts(Quad quad, int firstRow, std::vector<Vertex>& parts) const {
    const Vertex &a = quad[0], &b = quad[1], &c = quad[2], &d = quad[3];
    const Rect whole = between(a.position, c.position);
    const auto vertexAt = [&](int column, int row) {
        const Vec2 at{std::clamp(_origin.x + float(column) * _cell.width, whole.x, whole.maxX()),
                      std::clamp(_origin.y + float(row) * _cell.height, whole.y, whole.maxY())};
        const Vec2 uv = a.uv + (b.uv - a.uv) * ((at.x - a.position.x) / (c.position.x - a.position.x)) +
                        (d.uv - a.uv) * ((at.y - a.position.y) / (c.position.y - a.position.y));
        return Vertex{at, uv, a.color};
    };
    for (size_t begin = 0, end = 0; begin < _visible.size(); begin = end) {
        RowOfCells band = _visible[end++];
        for (; end < _visible.size(); ++end) {
            const RowOfCells next = _visible[end], both = band | next;
            const int needless = std::popcount(both ^ band) * int(end - begin) + std::popcount(both ^ next);
            if (needless > PartCost * runsIn(next)) break;
            band = both;
        }
        const int low = firstRow + int(begin), high = firstRow + int(end);
        while (band) {
            const int left = std::countr_zero(band), right = left + std::countr_one(band >> left);
            parts.insert(parts.end(),
                         {vertexAt(left, low), vertexAt(right, low), vertexAt(right, high), vertexAt(left, high)});
            band &= ~Run{left, right}.bits();
        }
    }
}

}  // namespace engine
