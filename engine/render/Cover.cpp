#include "engine/render/Cover.h"

#include <bit>

namespace engine {
namespace {

using Ink = InkMap::Ink;

constexpr float LeastCells = 16;  // a smaller quad isn't worth a closer look
constexpr int PartCost = 4;       // one more part takes as long as drawing so many cells
constexpr float Slack = 0.004f;   // of a cell: less than half a pixel

// The bits from `begin` up to before `end`.
uint64_t bits(int begin, int end) { return end > begin ? ~uint64_t(0) >> (64 - (end - begin)) << begin : 0; }

int runsOf(uint64_t row) { return std::popcount(row & ~(row << 1)); }

// Gaps of one or two cells are drawn rather than gone around.
uint64_t withoutSmallGaps(uint64_t row) { return row | (row << 1 & (row >> 1 | row >> 2)) | (row << 2 & row >> 1); }

// Whether the four make a box whose first side runs along x.
bool isLevel(Vec2 a, Vec2 b, Vec2 c, Vec2 d) { return a.y == b.y && b.x == c.x && c.y == d.y && d.x == a.x; }

Rect between(Vec2 a, Vec2 b) {
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Along one side of a quad: which pixels of its texture a row or column of cells shows.
struct Mapping {
    float low, high;  // what shows of the quad, in cells
    float start, scale;

    Mapping(float low, float high, float from, float to, float pixelFrom, float pixelTo)
        : low(low), high(high), scale((pixelTo - pixelFrom) / (to - from)) {
        start = pixelFrom - from * scale;
    }
    InkMap::Range operator[](int cell) const {
        const float a = start + scale * std::max(low, float(cell)), b = start + scale * std::min(high, float(cell + 1));
        return {int(std::min(a, b)) - 1, int(std::max(a, b)) + 1};  // neighbours are mixed in
    }
};

}  // namespace

void Cover::begin(const Rect& area, Size pixels) {
    // Whole pixels, so that no cut goes through one, and by fours, as they are drawn.
    const float fours = std::max(1.f, std::ceil(pixels.width / Columns / 4));
    _origin = area.origin();
    _frame = {pixels.width / (fours * 4), pixels.height / (std::ceil(fours / 2) * 4)};
    _cell = {area.width / _frame.width, area.height / _frame.height};
    _hidden.assign(size_t(std::ceil(_frame.height)), 0);
    _empty = true;
}

void Cover::setClip(const Rect& box, bool shaped) {
    _clip = between(toCells(box.origin()), toCells({box.maxX(), box.maxY()}))
                .intersection({0, 0, _frame.width, _frame.height});
    _shaped = shaped;
}

bool Cover::hides(std::span<const Vertex> corners) const {
    if (_empty || corners.empty()) return false;
    Vec2 low = corners[0].position, high = low;
    for (const Vertex& corner : corners) {
        low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
        high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    }
    const Rect box = between(toCells(low), toCells(high)).intersection(_clip);
    if (!(box.width > 0 && box.height > 0) || std::isnan(box.x + box.y)) return true;
    const Row columns = bits(int(box.x), int(std::ceil(box.maxX() - Slack)));
    for (int row = int(box.y); float(row) < box.maxY() - Slack; ++row) {
        if (columns & ~_hidden[size_t(row)]) return false;
    }
    return true;
}

bool Cover::cut(Quad quad, const Paint& paint, std::vector<Vertex>& parts) {
    const Vertex &a = quad[0], &b = quad[1], &c = quad[2], &d = quad[3];
    const Vec2 size = c.position - a.position;
    if (!(std::abs(size.x * size.y) >= LeastCells * _cell.width * _cell.height) || std::isinf(size.x * size.y))
        return false;
    if (!isLevel(a.position, b.position, c.position, d.position)) return false;
    if (a.color != b.color || a.color != c.color || a.color != d.color) return false;
    Texture* const texture = paint.program == Program::Plain ? nullptr : paint.texture;
    const bool turned = !isLevel(a.uv, b.uv, c.uv, d.uv);
    if (texture && turned && !isLevel(a.uv, d.uv, c.uv, b.uv)) return false;

    const Vec2 from = toCells(a.position), to = toCells(c.position);
    const Rect box = between(from, to).intersection(_clip);
    if (box.width <= 0 || box.height <= 0) return true;
    const int left = int(box.x), right = int(std::ceil(box.maxX() - Slack));
    const int bottom = int(box.y), top = int(std::ceil(box.maxY() - Slack));

    // The cells that it fills wholly, if it can hide anything.
    const auto filledUpTo = [](float edge, float frame) {
        return int(edge + Slack >= frame ? std::ceil(frame) : edge + Slack);
    };
    const bool hiding = !_shaped && paint.blend == Blend{} && a.color.a == 255;
    const Row filled = hiding ? bits(int(std::ceil(box.x - Slack)), filledUpTo(box.maxX(), _frame.width)) : 0;
    const int firstFilled = int(std::ceil(box.y - Slack)), endFilled = filledUpTo(box.maxY(), _frame.height);
    const bool clearIsNothing = paint.blend == Blend{} || paint.blend == Additive;

    const auto pixel = [&](Vec2 uv) {
        const Vec2 at = texture ? Vec2{uv.x * float(texture->width()), uv.y * float(texture->height())} : Vec2{};
        return turned ? Vec2{at.y, at.x} : at;
    };
    const Mapping across(box.x, box.maxX(), from.x, to.x, pixel(a.uv).x, pixel(c.uv).x);
    const Mapping up(box.y, box.maxY(), from.y, to.y, pixel(a.uv).y, pixel(c.uv).y);

    _seen.clear();
    for (int row = bottom; row < top; ++row) {
        Row seen = bits(left, right) & ~_hidden[size_t(row)], solid = texture ? 0 : seen;
        if (texture && seen) {
            const InkMap& map = texture->inkMap();
            const InkMap::Range along = up[row];
            for (Row rest = seen; rest; rest &= rest - 1) {
                const int column = std::countr_zero(rest);
                const Ink ink = turned ? map.within(along, across[column]) : map.within(across[column], along);
                if (ink == Ink::Solid) solid |= Row(1) << column;
                if (ink == Ink::None && clearIsNothing) seen &= ~(Row(1) << column);
            }
        }
        _seen.push_back(withoutSmallGaps(seen));
        if (row < firstFilled || row >= endFilled || !(solid & filled)) continue;
        _hidden[size_t(row)] |= solid & filled;
        _empty = false;
    }
    addParts(quad, bottom, parts);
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
    for (size_t begin = 0, end = 0; begin < _seen.size(); begin = end) {
        Row band = _seen[end++];
        for (; end < _seen.size(); ++end) {
            const Row next = _seen[end], both = band | next;
            const int needless = std::popcount(both ^ band) * int(end - begin) + std::popcount(both ^ next);
            if (needless > PartCost * runsOf(next)) break;
            band = both;
        }
        const int low = firstRow + int(begin), high = firstRow + int(end);
        while (band) {
            const int left = std::countr_zero(band), right = left + std::countr_one(band >> left);
            parts.insert(parts.end(),
                         {vertexAt(left, low), vertexAt(right, low), vertexAt(right, high), vertexAt(left, high)});
            band &= ~bits(left, right);
        }
    }
}

}  // namespace engine
