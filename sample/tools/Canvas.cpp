/*
 * Turns outlines into pixels by way of masks: fill and stroke measure how far pixel centres lie
 * from the outline, make a shape and an edge of those distances, and hand both to paint. paint
 * shades the colour, has blend lay it over what is already there, and keeps the shape as _last,
 * from which beginInside takes its clip. stamp blends a ready mask in one colour and leaves _last
 * alone. The order of the calls therefore decides both what covers what and what a clip is cut to.
 */
#include "Canvas.h"

namespace {

// Stands for "no line within reach". It is large enough that its negative, deep inside an outline,
// still gives full coverage.
constexpr float Far = 1e6f;
constexpr int MostRounding = 14;  // pixels from an edge to where its light ends

// Turns a depth in pixels, positive inside, into a ramp one pixel wide: 0 on the line itself gives
// 0.5, and half a pixel further in gives 1.
float coverage(float depth) { return std::clamp(depth + 0.5f, 0.f, 1.f); }

Mask around(const Outline& outline, float reach, int width, int height) {
    Vec2 low{Far, Far}, high{-Far, -Far};
    for (const Vec2 p : outline.points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    Mask mask;
    // The box is cut to the canvas, so the loops over it need no further checks. The spare pixels
    // make up for int() cutting towards zero and for the right and bottom ends being exclusive. An
    // outline without points leaves `low` and `high` crossed over, which ends as a box of width 0.
    mask.left = std::clamp(int(low.x - reach) - 1, 0, width);
    mask.top = std::clamp(int(low.y - reach) - 1, 0, height);
    mask.width = std::clamp(int(high.x + reach) + 2, mask.left, width) - mask.left;
    mask.height = std::clamp(int(high.y + reach) + 2, mask.top, height) - mask.top;
    mask.values.resize(size_t(mask.width) * size_t(mask.height));
    return mask;
}

float distanceTo(Vec2 p, Vec2 a, Vec2 b) {
    const Vec2 along = b - a, to = p - a;
    const float square = along.x * along.x + along.y * along.y;
    // Where along the line the nearest point lies, held between its two ends. Two equal points
    // have no direction, and 0 avoids dividing by zero.
    const float part = square > 0 ? std::clamp((to.x * along.x + to.y * along.y) / square, 0.f, 1.f) : 0;
    return p.distance(a + along * part);
}

// The distance to the outline's line, as far as `reach`.
Mask distances(const Outline& outline, float reach, int width, int height) {
    Mask mask = around(outline, reach, width, height);
    std::ranges::fill(mask.values, Far);
    const size_t count = outline.points.size();
    // An open outline stops one short, leaving out the line from its last point back to its first.
    for (size_t i = 0; i + !outline.closed < count; ++i) {
        const Vec2 a = outline.points[i], b = outline.points[(i + 1) % count];
        // Only pixels near this line are measured, which saves most of the work on large shapes.
        // Values are thus exact up to `reach`, and callers must ask for as much as their edge or
        // blur needs.
        const int left = std::max(mask.left, int(std::min(a.x, b.x) - reach) - 1);
        const int right = std::min(mask.left + mask.width, int(std::max(a.x, b.x) + reach) + 2);
        const int top = std::max(mask.top, int(std::min(a.y, b.y) - reach) - 1);
        const int bottom = std::min(mask.top + mask.height, int(std::max(a.y, b.y) + reach) + 2);
        for (int y = top; y < bottom; ++y) {
            for (int x = left; x < right; ++x) {
                float& value = mask(x, y);
                value = std::min(value, distanceTo({float(x) + 0.5f, float(y) + 0.5f}, a, b));
            }
        }
    }
    return mask;
}

// Makes distances negative inside the outline.
void markInside(Mask& mask, const Outline& outline) {
    std::vector<std::pair<float, int>> crossings;
    for (int y = mask.top; y < mask.top + mask.height; ++y) {
        const float middle = float(y) + 0.5f;
        crossings.clear();
        for (size_t i = 0; i < outline.points.size(); ++i) {
            const Vec2 a = outline.points[i], b = outline.points[(i + 1) % outline.points.size()];
            // A point exactly on the row belongs to one side only, so two lines that meet there
            // aren't counted twice. Level lines are skipped as well, which keeps the division
            // below from being by zero.
            if ((a.y <= middle) == (b.y <= middle)) continue;
            crossings.emplace_back(a.x + (middle - a.y) / (b.y - a.y) * (b.x - a.x), a.y < b.y ? 1 : -1);
        }
        std::ranges::sort(crossings);
        int winding = 0;
        for (size_t i = 0; i + 1 < crossings.size(); ++i) {
            winding += crossings[i].second;
            // Parts count as inside wherever the winding isn't zero, so an outline that overlaps
            // itself in the same direction has no hole there.
            if (!winding) continue;
            // The first pixel whose centre is at or right of the crossing: 3.2 gives 3, with its
            // centre at 3.5, and 3.6 gives 4. The end is found the same way, so neighbouring spans
            // never flip a pixel twice.
            const int left = std::max(mask.left, int(std::ceil(crossings[i].first - 0.5f)));
            const int right = std::min(mask.left + mask.width, int(std::ceil(crossings[i + 1].first - 0.5f)));
            for (int x = left; x < right; ++x) mask(x, y) = -mask(x, y);
        }
    }
}

// A running mean over 2 * radius + 1 values, at the same cost for any radius. The steps let one
// loop serve rows and columns alike.
void blurLines(Mask& mask, int radius, int stepAlong, int stepAcross, int length, int lines) {
    std::vector<float> line(static_cast<size_t>(length));
    for (int i = 0; i < lines; ++i) {
        float* start = mask.values.data() + i * stepAcross;
        // The line is copied first, since the sum still needs old values that the loop has already
        // written over.
        for (int j = 0; j < length; ++j) line[size_t(j)] = start[j * stepAlong];
        float sum = 0;
        // Starts before the line to fill the sum for the first value. The divisor stays the same
        // near the ends, so what lies beyond them counts as 0 and the mask fades there.
        for (int j = -radius; j < length; ++j) {
            if (j + radius < length) sum += line[size_t(j + radius)];
            if (j - radius - 1 >= 0) sum -= line[size_t(j - radius - 1)];
            if (j >= 0) start[j * stepAlong] = sum / float(2 * radius + 1);
        }
    }
}

void blur(Mask& mask, int radius) {
    // Two passes give a rounder falloff than one, and together they spread a value by up to 2 *
    // radius.
    for (int pass = 0; pass < 2; ++pass) {
        blurLines(mask, radius, 1, mask.width, mask.width, mask.height);
        blurLines(mask, radius, mask.width, 1, mask.height, mask.width);
    }
}

// With an empty border, so that a blur has room to run out.
Mask padded(const Mask& mask, int border) {
    Mask result{mask.left - border, mask.top - border, mask.width + 2 * border, mask.height + 2 * border, {}};
    result.values.resize(size_t(result.width) * size_t(result.height));
    for (int y = 0; y < mask.height; ++y) {
        std::copy_n(&mask.values[size_t(y) * size_t(mask.width)], mask.width,
                    &result.values[size_t(y + border) * size_t(result.width) + size_t(border)]);
    }
    return result;
}

Color mixed(Color a, Color b, float part) {
    const auto mix = [&](uint8_t x, uint8_t y) { return uint8_t(std::lerp(float(x), float(y), part) + 0.5f); };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

}  // namespace

Color lighter(Color color, float by) {
    // Light is warm, and shade leans to red.
    if (by >= 0) return mixed(color, {255, 250, 232, color.a}, by);
    return mixed(color, {uint8_t(color.r / 4), uint8_t(color.g / 9), uint8_t(color.b / 6), color.a}, -by);
}

// The pixels start at zero, which is fully clear.
Canvas::Canvas(int width, int height) : _width(width), _height(height), _rgba(size_t(width) * size_t(height) * 4) {}

void Canvas::fill(const Outline& outline, const Brush& brush) {
    // The blur radius in paint is half of `soft` and the blur runs twice, so this reach has room
    // for it.
    Mask depth = distances(outline, std::max(brush.edgeWidth, brush.soft * 2) + 1, _width, _height);
    markInside(depth, outline);
    Mask shape = depth, edge = depth;
    for (size_t i = 0; i < depth.values.size(); ++i) {
        shape.values[i] = coverage(-depth.values[i]);
        // The grown shape less the shape itself, so that the two add up without a seam. With an
        // edge of 2.5, a pixel on the line has 0.5 of each, and one that lies 1 outside has only
        // edge.
        edge.values[i] = coverage(brush.edgeWidth - depth.values[i]) - shape.values[i];
    }
    paint(std::move(shape), std::move(edge), brush);
}

void Canvas::stroke(const Outline& outline, float width, const Brush& brush) {
    const float half = width / 2;
    Mask depth = distances(outline, half + std::max(brush.edgeWidth, brush.soft * 2) + 1, _width, _height);
    Mask shape = depth, edge = depth;
    for (size_t i = 0; i < depth.values.size(); ++i) {
        // Strokes have no inside, so the distance is measured from the middle of the line: with a
        // width of 6, a pixel 3 away is half covered.
        shape.values[i] = coverage(half - depth.values[i]);
        edge.values[i] = coverage(half + brush.edgeWidth - depth.values[i]) - shape.values[i];
    }
    paint(std::move(shape), std::move(edge), brush);
}

void Canvas::stamp(Mask shape, Color color) {
    // A mask given from outside may stick out of the canvas, and blend doesn't check its position.
    for (int y = std::max(shape.top, 0); y < std::min(shape.top + shape.height, _height); ++y) {
        for (int x = std::max(shape.left, 0); x < std::min(shape.left + shape.width, _width); ++x)
            blend(x, y, color, shape(x, y) * clip(x, y));
    }
}

void Canvas::paint(Mask shape, Mask edge, const Brush& brush) {
    // Nothing on the canvas: _last stays what it was.
    if (shape.values.empty()) return;
    if (brush.soft > 0) blur(shape, std::max(1, int(brush.soft / 2)));
    const Color rim = brush.edge.a ? brush.edge : lighter(brush.color, -0.55f);
    const bool edged = brush.edgeWidth > 0 && brush.soft <= 0;
    // Rounds small shapes less than large ones: a box of 60 by 120 gets 5 pixels.
    const int rounding = std::clamp(std::min(shape.width, shape.height) / 12, 1, MostRounding);
    Mask slope;
    // The assignment hands `slope` itself to the blur. Its border is as wide as two passes can
    // spread, so the slope also runs out smoothly past the shape's box.
    if (brush.light > 0) blur(slope = padded(shape, 2 * rounding), rounding);
    for (int y = shape.top; y < shape.top + shape.height; ++y) {
        for (int x = shape.left; x < shape.left + shape.width; ++x) {
            const float inner = shape.at(x, y), outer = edged ? edge.at(x, y) : 0;
            const float alpha = (inner + outer) * clip(x, y) * brush.alpha;
            // Also keeps the division by inner + outer below from being by zero.
            if (alpha <= 0) continue;
            const float down = float(y - shape.top) / float(shape.height);
            const float right = float(x - shape.left) / float(shape.width);
            Color color = brush.below.a ? mixed(brush.color, brush.below, down) : brush.color;
            if (brush.light > 0) {
                // A gentle fall of light over the whole box: with a light of 1, from 0.15 lighter
                // at the upper left to 0.15 darker at the lower right.
                color = lighter(color, (0.5f - (down * 0.7f + right * 0.3f)) * 0.3f * brush.light);
                // How the surface falls off towards the light, or away from it.
                const float towards = slope.at(x + rounding, y + rounding) - slope.at(x - rounding, y - rounding);
                // Near the upper left rim the lower right sample is the fuller one, so the value
                // is positive and lightens; at the opposite rim it darkens. Deep inside both are 1
                // and nothing changes.
                color = lighter(color, towards * (towards > 0 ? 0.5f : 0.3f) * brush.light);
            }
            blend(x, y, mixed(color, rim, outer / (inner + outer)), alpha);
        }
    }
    // Only the shape is kept, without its edge, so what is drawn inside it later doesn't cover the
    // rim.
    _last = std::move(shape);
}

void Canvas::blend(int x, int y, Color color, float alpha) {
    alpha *= float(color.a) / 255;
    float* pixel = &_rgba[(size_t(y) * size_t(_width) + size_t(x)) * 4];
    const std::array<float, 4> over{float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, 1};
    // The colour is weighted by its alpha as it goes in, so half covered red on a clear pixel is
    // stored as 0.5, 0, 0, 0.5.
    for (size_t i = 0; i < 4; ++i) pixel[i] = pixel[i] * (1 - alpha) + over[i] * alpha;
}

float Canvas::clip(int x, int y) const {
    float result = 1;
    // Nested clips multiply, so only what lies in all of them shows. Outside its box a mask gives
    // 0.
    for (const auto& mask : _clips) result *= mask->at(x, y);
    return result;
}

engine::Pixels Canvas::pixels() const {
    engine::Pixels result;
    result.width = _width, result.height = _height;
    // The colours stay multiplied by their alpha in the result.
    for (const float value : _rgba) result.rgba.push_back(uint8_t(std::clamp(value, 0.f, 1.f) * 255 + 0.5f));
    return result;
}
