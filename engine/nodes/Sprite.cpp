/*
 * Draws a picture as one textured quad or as up to nine, with an optional outline beneath. Changes
 * to the frame, slices or flipping only mark the layout as stale; the next draw that is in view
 * cuts the picture into pieces again. Those pieces are kept in the sprite's own points, so moving,
 * turning or tinting it needs no new cut.
 */
#include "engine/nodes/Sprite.h"

namespace engine {

bool Sprite::init(const std::string& picture) {
    setPicture(picture);
    return true;
}

bool Sprite::init(FramePtr frame) {
    setFrame(std::move(frame));
    return true;
}

void Sprite::setPicture(const std::string& picture) { setFrame(frames::picture(picture)); }

void Sprite::setFrame(FramePtr frame) {
    _frame = std::move(frame);
    // Renewed together with the frame, since this is a bare pointer to a texture that the frame
    // holds.
    _paint.texture = _frame ? _frame->texture.get() : nullptr;
    // Even a frame of the same size has its own place in the texture.
    _cutStale = true;
    setContentSize(_frame ? _frame->size() : Size{});
}

void Sprite::setSlices(Rect middle) {
    // Kept within the picture, so that the caps in `stretches` can't come out negative.
    _slices = middle.intersection({0, 0, 1, 1});
    _cutStale = true;
}

namespace {

// Along one side: where a stretch of the picture (in parts of it) comes to lie in the sprite (in points).
struct Stretch {
    float from, to;
    float low, high;
};

// The caps before `begin` and after `end` keep their size, unless there is no room for both.
std::vector<Stretch> stretches(float picture, float wanted, float begin, float end) {
    // Without a middle the whole picture is one stretch, which is also how {} turns slicing off.
    if (begin == end) return {{0, 1, 0, wanted}};
    const float caps = (begin + 1 - end) * picture;
    // For a picture 100 wide with a middle from 0.3 to 0.7, the caps take 60. At 200 wanted they
    // lie at 0 to 30 and 170 to 200; at 30 wanted they shrink by half and meet at 15.
    const float shrink = caps > wanted && caps > 0 ? wanted / caps : 1;
    const float low = begin * picture * shrink, high = wanted - (1 - end) * picture * shrink;
    return {{0, begin, 0, low}, {begin, end, low, high}, {end, 1, high, wanted}};
}

// What is left of a stretch in the trimmed picture.
bool trim(Stretch& it, float from, float to) {
    // Points per part of the picture; an empty stretch gets 0 rather than a division by zero. If 0
    // to 0.3 lies at 0 to 30 and the trimmed picture starts at 0.1, the stretch then starts at 10.
    const float scale = it.to > it.from ? (it.high - it.low) / (it.to - it.from) : 0;
    if (const float more = from - it.from; more > 0) it.from += more, it.low += more * scale;
    if (const float more = it.to - to; more > 0) it.to -= more, it.high -= more * scale;
    return it.to > it.from;
}

}  // namespace

// Lays the picture out in the sprite's box: one piece, or up to nine.
void Sprite::cut() {
    _cutStale = false;
    _more.clear();
    // One piece is drawn in any case, so it has to be empty when trimming leaves nothing.
    _piece = {};
    const Size picture = _frame->size(), wanted = contentSize();
    const Rect part = _frame->part();
    const std::array<Vec2, 4> uv = _frame->corners();
    // Follows the frame's corners along both sides, so it also holds for a picture that lies
    // turned in its texture.
    const auto textureAt = [&](float x, float y) {
        return uv[0] + (uv[1] - uv[0]) * ((x - part.x) / part.width) + (uv[3] - uv[0]) * ((y - part.y) / part.height);
    };
    bool first = true;
    // Slices are measured from the top but rows run upwards: a middle from 0.2 to 0.7 becomes 0.3
    // to 0.8.
    for (Stretch row : stretches(picture.height, wanted.height, 1 - _slices.maxY(), 1 - _slices.y)) {
        if (!trim(row, part.y, part.maxY())) continue;
        for (Stretch column : stretches(picture.width, wanted.width, _slices.x, _slices.maxX())) {
            if (!trim(column, part.x, part.maxX())) continue;
            Piece piece{{column.low, row.low, column.high - column.low, row.high - row.low},
                        {textureAt(column.from, row.from), textureAt(column.to, row.from), textureAt(column.to, row.to),
                         textureAt(column.from, row.to)}};
            if (_flipX) {
                // Both the place and the content are mirrored: in a width of 100, a box at 0 to 30
                // goes to 70 to 100, and swapping the texture corners turns its picture round.
                piece.box.x = wanted.width - piece.box.maxX();
                std::swap(piece.uv[0], piece.uv[1]), std::swap(piece.uv[2], piece.uv[3]);
            }
            if (_flipY) {
                piece.box.y = wanted.height - piece.box.maxY();
                std::swap(piece.uv[0], piece.uv[3]), std::swap(piece.uv[1], piece.uv[2]);
            }
            if (first)
                _piece = piece;
            else
                _more.push_back(piece);
            first = false;
        }
    }
}

void Sprite::drawPieces(Renderer& renderer, const Paint& paint, const Affine& world, Color color) const {
    // Room for all the pieces is asked for at once, so `put` must run exactly that many times,
    // writing four corners each.
    Vertex* corner = renderer.quads(paint, 1 + _more.size());
    const auto put = [&](const Piece& piece) {
        const Vec2 low = world.apply(piece.box.origin());
        // Sides are directions, so they leave out the world's translation, which `low` already
        // has.
        const Vec2 right{world.a * piece.box.width, world.b * piece.box.width};
        const Vec2 up{world.c * piece.box.height, world.d * piece.box.height};
        corner[0] = {low, piece.uv[0], color};
        corner[1] = {low + right, piece.uv[1], color};
        corner[2] = {low + right + up, piece.uv[2], color};
        corner[3] = {low + up, piece.uv[3], color};
        corner += 4;
    };
    put(_piece);
    for (const Piece& piece : _more) put(piece);
}

void Sprite::draw(Renderer& renderer, const DrawState& state) {
    if (!_frame || state.tint.a == 0) return;
    if (!state.shows({-_outlineWidth, -_outlineWidth, width() + 2 * _outlineWidth, height() + 2 * _outlineWidth}))
        return;
    // Only after the checks above: `cut` needs a frame, and a sprite out of view can put the work
    // off.
    if (_cutStale) cut();
    if (_outlineWidth > 0) {
        // The picture's shape in the outline's colour, moved a little to every side.
        Paint shape = _paint;
        shape.program = Program::Letters;
        // The outline fades with the sprite: alphas of 128 and 128 give 128 * 128 / 255 = 64.
        const Color color = premultiplied(_outline.withAlpha(uint8_t(_outline.a * state.tint.a / 255)));
        constexpr int Sides = 12;
        for (int side = 0; side < Sides; ++side) {
            const float angle = float(side) * 6.2831853f / Sides;
            Affine moved = state.world;
            // The offset goes through the world transform, so the outline's width grows and
            // shrinks with the sprite.
            const Vec2 at = moved.apply(Vec2{std::cos(angle), std::sin(angle)} * _outlineWidth);
            moved.tx = at.x, moved.ty = at.y;
            drawPieces(renderer, shape, moved, color);
        }
    }
    // Last, so that the picture covers the inner part of the outline.
    drawPieces(renderer, _paint, state.world, premultiplied(state.tint));
}

}  // namespace engine
