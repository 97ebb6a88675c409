/*
 * Turns plain colour, polygons and parts of a picture into triangles for the renderer, and cuts
 * children to the shape of a stencil. DrawNode's line, circle and dot all end in polygon, which
 * stores corners in the node's space; draw then places and tints a copy of them. ProgressTimer
 * reckons in parts of the picture, from 0 to 1, cuts a bar or pie out of it, and leaves places and
 * texture coordinates to fill.
 */
#include "engine/nodes/Shapes.h"

#include "engine/render/FillBox.h"
#include "engine/system/Files.h"

namespace engine {

// --- ColorLayer ---------------------------------------------------------------------------------------------------

bool ColorLayer::init(Color color, Size size) {
    placeByCorner();
    setColor(color);
    setOpacity(color.a);
    setContentSize(size);
    return true;
}

void ColorLayer::draw(Renderer& renderer, const DrawState& state) {
    if (state.tint.a != 0 && state.shows(ownBox()))
        fillBox(renderer, state.world, {0, 0, width(), height()}, premultiplied(state.tint));
}

// --- DrawNode -----------------------------------------------------------------------------------------------------

void DrawNode::polygon(const std::vector<Vec2>& corners, Color fill, float border, Color borderColor) {
    // The order holds 16-bit numbers, so corner 65535 is the last that can be named; a polygon
    // that would go beyond it is dropped whole. Borders count too: a bordered square takes 4 + 4 ×
    // (4 + 16) = 84 corners.
    if (corners.size() < 3 || _corners.size() + corners.size() > 65536) return;
    const size_t first = _corners.size();
    for (const Vec2 at : corners) _corners.push_back({at, {}, premultiplied(fill)});
    // A fan around the first corner: four corners stored from 10 on give the triangles 10, 11, 12
    // and 10, 12, 13. A dent would be painted over.
    for (size_t i = 2; i < corners.size(); ++i) {
        for (const size_t corner : {first, first + i - 1, first + i}) _order.push_back(uint16_t(corner));
    }
    if (border <= 0) return;
    for (size_t i = 0; i < corners.size(); ++i) {
        line(corners[i], corners[(i + 1) % corners.size()], border, borderColor);
        dot(corners[i], border / 2, borderColor);  // closes the gap between two lines
    }
}

void DrawNode::line(Vec2 from, Vec2 to, float width, Color color) {
    const Vec2 way = to - from;
    // Without a length the next line would divide by zero.
    if (way == Vec2{}) return;
    // Half the width, at right angles to the way: from (0, 0) to (10, 0) with width 4 gives (0,
    // 2), so the box reaches from y -2 to y 2.
    const Vec2 side = Vec2{-way.y, way.x} * (width / 2 / way.length());
    polygon({from - side, to - side, to + side, from + side}, color);
}

void DrawNode::circle(Vec2 center, float radius, int parts, Color fill) {
    std::vector<Vec2> corners;
    // With fewer than three parts polygon refuses the corners and nothing is added.
    for (int i = 0; i < parts; ++i) {
        const float angle = float(i) * 6.2831853f / float(parts);
        corners.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
    }
    polygon(corners, fill);
}

void DrawNode::dot(Vec2 at, float radius, Color color) { circle(at, radius, 16, color); }

void DrawNode::draw(Renderer& renderer, const DrawState& state) {
    if (_order.empty() || state.tint.a == 0) return;
    const Color tint = premultiplied(state.tint);
    // The stored corners keep their own place and colour, so each draw can start from them with
    // another transform and tint.
    std::vector<Vertex> shown = _corners;
    for (Vertex& corner : shown) corner = {state.world.apply(corner.position), {}, corner.color * tint};
    renderer.triangles({.program = Program::Plain}, shown, _order);
}

// --- ClippingNode -------------------------------------------------------------------------------------------------

bool ClippingNode::init(std::shared_ptr<Node> stencil) {
    setStencil(std::move(stencil));
    return true;
}

ClippingNode::~ClippingNode() {
    // Others may hold the stencil longer than this node lives, and its plain pointer would then
    // lead nowhere.
    if (_stencil) _stencil->_parent = nullptr;
}

void ClippingNode::setStencil(std::shared_ptr<Node> stencil) {
    if (stencil == _stencil) return;
    // The new stencil is already in place while the old one leaves, and `old` keeps the old one
    // alive until its pointer to this node is cleared.
    if (const std::shared_ptr<Node> old = std::exchange(_stencil, std::move(stencil))) {
        old->leaveStage();
        old->cleanup();
        old->_parent = nullptr;
    }
    if (!_stencil) return;
    if (_stencil->parent()) _stencil->removeFromParent(false);
    _stencil->_parent = this;
    // On the stage onEnter has already run, so the stencil is brought in here; otherwise onEnter
    // does it later.
    if (isOnStage()) _stencil->enterStage();
}

void ClippingNode::onEnter() {
    if (_stencil) _stencil->enterStage();
}
void ClippingNode::onEntered() {
    if (_stencil) _stencil->finishEntering();
}
void ClippingNode::onExit() {
    if (_stencil) _stencil->leaveStage();
}
void ClippingNode::onCleanup() {
    if (_stencil) _stencil->cleanup();
}

void ClippingNode::visit(Renderer& renderer, const DrawState& above) {
    if (!isVisible()) return;
    // The order matters: what is drawn between beginShape and useShape makes the shape, and what
    // follows until endShape is held to it.
    renderer.beginShape(_threshold);
    // White keeps the tint and opacity of this node and those above out of the shape, where the
    // threshold looks at alpha.
    if (_stencil) _stencil->visit(renderer, {above.world * localTransform(), White, above.seen});
    renderer.useShape(_inverted);
    Node::visit(renderer, above);
    renderer.endShape();
}

// --- ProgressTimer ------------------------------------------------------------------------------------------------

bool ProgressTimer::init(const std::string& picture, Kind kind) {
    _kind = kind;
    setPicture(picture);
    return true;
}

void ProgressTimer::setPicture(const std::string& picture) {
    _frame = frames::picture(picture);
    setContentSize(_frame->size());
}

namespace {

// What lies to the left of the line through `at` along `way`.
std::vector<Vec2> leftOf(const std::vector<Vec2>& corners, Vec2 at, Vec2 way) {
    // Above zero to the left of the line, below zero to the right, zero on it.
    const auto side = [&](Vec2 p) { return way.x * (p.y - at.y) - way.y * (p.x - at.x); };
    std::vector<Vec2> left;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
        const float a = side(from), b = side(to);
        if (a >= 0) left.push_back(from);
        // An edge that crosses the line gets a new corner there: sides 1 and -3 put it a quarter
        // of the way along. A corner on the line is kept by the test above and makes no second one
        // here.
        if ((a > 0 && b < 0) || (a < 0 && b > 0)) left.push_back(from + (to - from) * (a / (a - b)));
    }
    return left;
}

}  // namespace

void ProgressTimer::draw(Renderer& renderer, const DrawState& state) {
    if (_percent <= 0 || state.tint.a == 0 || !state.shows(ownBox())) return;
    const float part = _percent / 100;
    const Rect box = _frame->part();
    const auto boxCorners = [](const Rect& r) {
        return std::vector<Vec2>{r.origin(), {r.maxX(), r.y}, {r.maxX(), r.maxY()}, {r.x, r.maxY()}};
    };
    if (_kind == Kind::Bar) {
        // At 25 percent with rate {1, 0} the bar is 0.25 wide and 1 high. A midpoint x of 0 lets
        // it begin at the left edge, 0.5 at 0.375, so that it grows to both sides.
        const Size shown{1 - _barRate.x * (1 - part), 1 - _barRate.y * (1 - part)};
        const Rect bar{_midpoint.x * (1 - shown.width), _midpoint.y * (1 - shown.height), shown.width, shown.height};
        return fill(renderer, state, boxCorners(bar.intersection(box)));
    }
    if (part >= 1) return fill(renderer, state, boxCorners(box));
    // The pie begins upright. Its first half and what goes beyond it have no dents, so each is one polygon.
    const float turn = _reversed ? -1.f : 1.f, angle = part * 6.2831853f;
    // Angle 0 points up and a quarter turn to the right, or to the left when reversed. Dividing by
    // the size keeps the angles true in a picture that isn't square.
    const auto wayAt = [&](float a) { return Vec2{turn * std::sin(a) / width(), std::cos(a) / height()}; };
    const auto slice = [&](float from, float to) {
        // Two cuts leave what lies between both ways. At 25 percent, not reversed, the first keeps
        // the right half and the second its upper part.
        const std::vector<Vec2> half = leftOf(boxCorners(box), _midpoint, wayAt(from) * -turn);
        fill(renderer, state, leftOf(half, _midpoint, wayAt(to) * turn));
    };
    constexpr float Half = 3.1415927f;
    slice(0, std::min(angle, Half));
    if (angle > Half) slice(Half, angle);
}

// Draws that part of the picture. The corners are in parts of it, and go around something without dents.
void ProgressTimer::fill(Renderer& renderer, const DrawState& state, const std::vector<Vec2>& corners) const {
    if (corners.size() < 3) return;
    const Rect box = _frame->part();
    const std::array<Vec2, 4> uv = _frame->corners();
    std::vector<Vertex> vertices;
    std::vector<uint16_t> order;
    for (const Vec2 at : corners) {
        // Texture coordinates are measured along the two edges that leave uv[0], from where the
        // frame's part of the picture begins.
        vertices.push_back(
            {state.world.apply(Vec2{at.x * width(), at.y * height()}),
             uv[0] + (uv[1] - uv[0]) * ((at.x - box.x) / box.width) + (uv[3] - uv[0]) * ((at.y - box.y) / box.height),
             premultiplied(state.tint)});
    }
    for (size_t i = 2; i < corners.size(); ++i) order.insert(order.end(), {uint16_t(0), uint16_t(i - 1), uint16_t(i)});
    renderer.triangles({.texture = _frame->texture.get()}, vertices, order);
}

// --- Capture ------------------------------------------------------------------------------------------------------

bool capture(Node& node, const std::string& path) {
    Renderer* renderer = Renderer::current();
    if (!renderer) return false;
    // The parent's transform puts the node where worldBox expects it.
    const DrawState above{node.parent() ? node.parent()->worldTransform() : Affine{}};
    Pixels pixels = renderer->drawApart(node.worldBox(), [&] { node.visit(*renderer, above); });
    for (size_t i = 3; i < pixels.rgba.size(); i += 4) pixels.rgba[i] = 255;  // on black, as on the screen
    const std::string png = textures::encodePng(pixels);
    return !png.empty() && files::write(path, png);
}

}  // namespace engine
