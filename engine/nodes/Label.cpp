/*
 * Lays out text in one font and draws it as textured quads. The layout setters store their value
 * and mark the size stale; measure() later reads the text into letters, breaks them into lines,
 * finds the scale for Overflow::Shrink and places each baseline. Letter positions and line widths
 * stay unshrunk, and `_shrink` is applied where they are used. draw() builds on that layout: it
 * picks a raster size, then runs drawLayer() for shadow, outline and letters in turn.
 */
#include "engine/nodes/Label.h"

#include "engine/render/Renderer.h"
#include "engine/render/Typeface.h"
#include "engine/stage/Director.h"

namespace engine {

std::function<void(Font&)> fontHook;

namespace {

constexpr float Tolerance = 0.01f;  // a text that fits its box exactly still fits after the scale was divided out

float share(Align align) { return align == Align::Start ? 0 : align == Align::Center ? 0.5f : 1; }

// Reads one character and moves on; a byte that begins none counts as a character that is never seen.
char32_t nextCharacter(const char*& at, const char* end) {
    constexpr char32_t Broken = 0xFFFD;
    const auto first = uint8_t(*at++);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 && first < 0xF5 ? 3 : first >= 0xE0 ? 2 : 1;
    // Bytes 0x80 to 0xC1 can't begin a character and 0xF5 upwards would lie beyond Unicode. Only
    // the first byte has been passed when one is refused, so reading goes on at the very next
    // byte.
    if (first < 0xC2 || first >= 0xF5 || end - at < more) return Broken;
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if ((uint8_t(at[i]) & 0xC0) != 0x80) return Broken;
        code = code << 6 | (uint8_t(at[i]) & 0x3F);
    }
    at += more;
    return code;
}

float pixelsPerPoint() {
    const float points = director::visibleSize().height, pixels = director::viewport().height;
    return points > 0 && pixels > 0 ? pixels / points : 1;
}

}  // namespace

bool Label::init(std::string text, const Font& font) {
    setFont(font);
    setText(std::move(text));
    return true;
}

void Label::setText(std::string text) {
    if (text == _text) return;
    _text = std::move(text);
    _tints.clear();
    _textStale = true;
    markSizeStale();
}

void Label::setFont(Font font) {
    // The hook comes before the comparison, so that a font is compared as it is really used. The
    // first call always goes on, as `_typeface` is still null then.
    if (fontHook) fontHook(font);
    if (_typeface && font == _font) return;
    _font = std::move(font);
    _typeface = &Typeface::find(_font.file);
    _textStale = true;
    markSizeStale();
}

void Label::setOutline(Color color, int width) {
    _font.outlineColor = color;
    _font.outline = std::max(width, 0);
    markSizeStale();
}

void Label::removeEffects() {
    setOutline(_font.outlineColor, 0);
    _shadowColor.a = 0;
}

void Label::setDimensions(float width, float height) {
    _dimensions = {std::max(width, 0.f), std::max(height, 0.f)};
    markSizeStale();
}
void Label::setMaxLineWidth(float width) { _maxLineWidth = width, markSizeStale(); }
void Label::setWrap(bool wrap) { _wrap = wrap, markSizeStale(); }
void Label::setOverflow(Overflow overflow) { _overflow = overflow, markSizeStale(); }
void Label::setAlignment(Align horizontal, Align vertical) {
    _horizontal = horizontal;
    _vertical = vertical;
    markSizeStale();
}
void Label::setLineSpacing(float spacing) { _lineSpacing = spacing, markSizeStale(); }
void Label::setLetterSpacing(float spacing) { _letterSpacing = spacing, markSizeStale(); }

float Label::lineHeight() const { return _typeface ? _typeface->lineHeight() * _font.size : 0; }

// The outline counts for the line above and the one below: a line height of 12, spacing 2 and
// outline 1 give 16.
float Label::linePitch() const { return std::max(lineHeight() + _lineSpacing + 2 * float(_font.outline), 0.f); }

// --- Layout ---------------------------------------------------------------------------------------------------------

void Label::readText() {
    _textStale = false;
    _letters.clear();
    const char* at = _text.data();
    const char* const end = at + _text.size();
    while (at != end) _letters.push_back({_typeface->number(nextCharacter(at, end)), 0});
}

// Goes through the letters once, with `x` as the pen's place in the current line and `breakAt` as
// the last place where that line may end. A width of 0 means no wrapping.
bool Label::breakLines(float width) {
    _lines.clear();
    bool whole = true;
    size_t begin = 0, breakAt = 0;
    float x = 0;
    const auto endLine = [&](size_t end, bool wrapped) {
        // Spaces at a wrapped end stay in the line but don't count for its width, or centred and
        // right-aligned lines would look shifted. The width ends with the last letter's advance,
        // without letter spacing after it.
        size_t last = end;
        while (wrapped && last > begin && (*_typeface)[_letters[last - 1].number].traits & Typeface::Space) --last;
        const Letter* letter = last > begin ? &_letters[last - 1] : nullptr;
        _lines.push_back({begin, end, letter ? letter->x + (*_typeface)[letter->number].advance * _font.size : 0, {}});
    };

    uint8_t before = 0;
    for (size_t i = 0; i < _letters.size(); ++i) {
        const Typeface::Letter& letter = (*_typeface)[_letters[i].number];
        const uint8_t traits = letter.traits;
        if (traits & Typeface::NewLine) {
            _letters[i].x = x;
            endLine(i, false);
            begin = breakAt = i + 1;
            x = 0;
            before = 0;
            continue;
        }
        const float advance = letter.advance * _font.size;
        if (width > 0 && i > begin && !(traits & Typeface::Space)) {
            const bool may = before & Typeface::Space || ((before | traits) & Typeface::Wide &&
                                                          !(traits & Typeface::NoStart) && !(before & Typeface::NoEnd));
            if (may) breakAt = i;
            // With letters 10 wide and a width of 50, "aaa bbb" overflows at the second b: the
            // line ends at index 4, 30 wide, the first b moves from 40 to 0 and the pen from 50 to
            // 10. It repeats while the rest is still too wide.
            while (i > begin && x + advance > width + Tolerance) {
                // There was no place to break since the line began, so the word is cut before this
                // letter.
                if (breakAt == begin) breakAt = i, whole = false;
                endLine(breakAt, true);
                // Letter `i` has no position yet, so a break right before it takes the pen's.
                const float moved = breakAt < i ? _letters[breakAt].x : x;
                for (size_t k = breakAt; k < i; ++k) _letters[k].x -= moved;
                x -= moved;
                begin = breakAt;
            }
        }
        _letters[i].x = x;
        x += advance + _letterSpacing;
        before = traits;
    }
    // A line break at the very end begins no further line.
    if (begin < _letters.size() || _lines.empty()) endLine(_letters.size(), false);
    return whole;
}

Size Label::textSize() const {
    float width = 0;
    for (const Line& line : _lines) width = std::max(width, line.width);
    return {width, lineHeight() + float(_lines.size() - 1) * linePitch()};
}

float Label::wrapWidth() const { return !_wrap ? 0 : _dimensions.width > 0 ? _dimensions.width : _maxLineWidth; }

void Label::shrink() {
    const Size box = _dimensions;
    const auto fits = [&](float scale, bool whole) {
        const Size text = textSize() * scale;
        return whole && (box.width <= 0 || text.width <= box.width + Tolerance) &&
               (box.height <= 0 || text.height <= box.height + Tolerance);
    };
    const float width = wrapWidth();
    // breakLines() runs as an argument, so textSize() inside `fits` already sees the new lines. A
    // wrapped text without a height stays at full size.
    if (fits(1, breakLines(width)) || (width > 0 && box.height <= 0)) return;
    // Without wrapping the lines don't depend on the scale, so the tighter ratio is the answer:
    // 100 by 30 in a box of 80 by 15 gives 0.5.
    if (width <= 0) {
        const Size text = textSize();
        if (box.width > 0 && text.width > box.width) _shrink = box.width / text.width;
        if (box.height > 0 && text.height > box.height) _shrink = std::min(_shrink, box.height / text.height);
        return;
    }
    // A smaller scale also changes where lines wrap, so it is searched by halving; 0.05 is the
    // floor and isn't tried itself. Letters are measured unshrunk, so at scale 0.5 a width of 100
    // has room for 200.
    float fitting = 0.05f, tooLarge = 1;
    for (int i = 0; i < 8; ++i) {
        const float middle = (fitting + tooLarge) / 2;
        (fits(middle, breakLines(width / middle)) ? fitting : tooLarge) = middle;
    }
    _shrink = fitting;
    // The last try may have been a scale that was too large, so the lines are broken again for the
    // chosen one.
    breakLines(width / fitting);
}

void Label::place(Size box, Size text) {
    // y grows upwards: a text 40 high in a box of 100 has its top at 100, 70 or 40 for Start,
    // Center and End.
    const float top = box.height - (box.height - text.height) * share(_vertical);
    const float ascent = _typeface->ascent() * _font.size;
    for (size_t i = 0; i < _lines.size(); ++i) {
        _lines[i].start = {(box.width - _lines[i].width * _shrink) * share(_horizontal),
                           top - (ascent + float(i) * linePitch()) * _shrink};
    }
}

void Label::measure() {
    if (!_typeface) return;
    if (_textStale) readText();
    // Must be back at 1 first: shrink() leaves it alone when the text fits, and may compare it
    // with the ratio for the height.
    _shrink = 1;
    if (_overflow == Overflow::Shrink) {
        shrink();
    } else {
        breakLines(wrapWidth());
    }
    const Size text = textSize() * _shrink;
    Size box = text;
    if (_dimensions.width > 0) box.width = _dimensions.width;
    if (_dimensions.height > 0 && _overflow != Overflow::ResizeHeight) box.height = _dimensions.height;
    place(box, text);
    setContentSize(box);
}

// --- Letters --------------------------------------------------------------------------------------------------------

Color* Label::tintOf(int index) {
    if (index < 0 || index >= letterCount()) return nullptr;
    if (size_t(index) >= _tints.size()) _tints.resize(size_t(index) + 1, White);
    return &_tints[size_t(index)];
}

void Label::setLetterColor(int index, Color color) {
    if (Color* tint = tintOf(index)) *tint = color.withAlpha(tint->a);
}
void Label::setLetterOpacity(int index, int opacity) {
    if (Color* tint = tintOf(index)) tint->a = uint8_t(std::clamp(opacity, 0, 255));
}

Rect Label::boxOf(const Line& line, size_t letter) const {
    const float height = lineHeight() * _shrink;
    return {line.start.x + _letters[letter].x * _shrink,
            line.start.y + _typeface->ascent() * _font.size * _shrink - height,
            (*_typeface)[_letters[letter].number].advance * _font.size * _shrink, height};
}

Rect Label::letterBox(int index) const {
    if (index < 0 || index >= letterCount()) return {};
    const auto letter = size_t(index);
    for (const Line& line : _lines)
        if (letter >= line.begin && letter < line.end) return boxOf(line, letter);
    return {};
}

// --- Drawing --------------------------------------------------------------------------------------------------------

struct Label::Layer {
    Typeface::Pictures& pictures;
    Color color;
    Affine toStage;  // from the label's space
    Vec2 right, up;  // one pixel of the pictures on the stage
    float snap;      // pixels in a point when letters lie exactly on the screen's pixels, else 0
    Rect seen;       // lines outside can be left out
};

// Letters at rest are drawn as they were made, pixel by pixel. While a label grows or shrinks it keeps the letters that
// it has as long as they look well, so that it doesn't fill the pages with every size on the way.
float Label::rasterSize(float pixels, bool still) {
    constexpr float Smallest = 4, Largest = 256;
    const float wanted = std::clamp(pixels, Smallest, Largest);
    if (still) {
        const float step = wanted < 32 ? 0.5f : wanted < 64 ? 1 : wanted < 128 ? 2 : 4;
        return std::round(wanted / step) * step;
    }
    // Growing from 20 to a wanted 30 leaves this range, as 20 is below 27, and gives the next
    // power of two, 32; that is kept until more than about 35 is wanted.
    if (_raster >= wanted * 0.9f && _raster <= wanted * 2) return _raster;
    return std::exp2(std::ceil(std::log2(wanted)));
}

void Label::drawLayer(Renderer& renderer, const Layer& layer) const {
    struct Placed {
        GlyphPicture picture;
        Vec2 pen;
        Color color;
    };
    // Kept between calls to save allocations and shared by all labels, so drawing must stay on one
    // thread and never nest.
    static std::vector<Placed> placed;
    placed.clear();
    bool onePage = true;
    for (const Line& line : _lines) {
        if (_lines.size() > 1) {
            const Rect box{line.start.x, line.start.y - lineHeight(), line.width * _shrink, lineHeight() * 2};
            if (!layer.toStage.apply(box).intersects(layer.seen)) continue;
        }
        for (size_t i = line.begin; i < line.end; ++i) {
            if (!(*_typeface)[_letters[i].number].file) continue;
            Vec2 pen{line.start.x + _letters[i].x * _shrink, line.start.y};
            const Color color = i < _tints.size() ? layer.color * _tints[i] : layer.color;
            if (color.a == 0) continue;
            pen = layer.toStage.apply(pen);
            int step = 0;
            if (layer.snap > 0) {
                const int steps = layer.pictures.steps();
                // Rounds to a fraction of a pixel, then splits it into a whole pixel and a step.
                // With 4 steps and 2 pixels in a point, x = 5.3 gives place 42, so step 2 and pen
                // 5.
                const auto place = long(std::floor(pen.x * layer.snap * float(steps) + 0.5f));
                step = int((place % steps + steps) % steps);
                pen = {float((place - step) / steps) / layer.snap, std::round(pen.y * layer.snap) / layer.snap};
            }
            const GlyphPicture& picture = layer.pictures.at(_letters[i].number, step);
            if (!picture.page) continue;
            onePage = onePage && (placed.empty() || placed.front().picture.page == picture.page);
            placed.push_back({picture, pen, premultiplied(color)});
        }
    }

    // Letters on one page go out in a single batch; otherwise each gets its own, which keeps their
    // order. With nothing placed this is 0, but then the loop never divides by it.
    const size_t together = onePage ? placed.size() : 1;
    Vertex* corner = nullptr;
    for (size_t i = 0; i < placed.size(); ++i) {
        const Placed& letter = placed[i];
        if (i % together == 0) corner = renderer.quads({.texture = letter.picture.page}, together);
        const auto& [page, uv, box] = letter.picture;
        const Vec2 start = letter.pen + layer.right * box.x + layer.up * box.y;
        const Vec2 across = layer.right * box.width, upwards = layer.up * box.height;
        *corner++ = {start, {uv.x, uv.maxY()}, letter.color};
        *corner++ = {start + across, {uv.maxX(), uv.maxY()}, letter.color};
        *corner++ = {start + across + upwards, {uv.maxX(), uv.y}, letter.color};
        *corner++ = {start + upwards, {uv.x, uv.y}, letter.color};
    }
}

// Nothing is drawn beyond it: with room for what sticks out of the box, and for the outline.
Rect Label::inkBox() const {
    // An overhang is added on both sides, since the alignment decides where it sticks out.
    const Size box = contentSize(), text = textSize() * _shrink;
    const float margin = lineHeight() / 2 + float(_font.outline);
    const float x = margin + std::max(0.f, text.width - box.width),
                y = margin + std::max(0.f, text.height - box.height);
    return {-x, -y, box.width + 2 * x, box.height + 2 * y};
}

void Label::draw(Renderer& renderer, const DrawState& state) {
    const Size size = contentSize();
    const Affine& world = state.world;
    Affine shadow = world;
    if (_shadowColor.a > 0 && world.determinant() != 0) {
        // The parent's units: this label's own transform taken off again.
        const Affine above = world * localTransform().inverse();
        // Only the parent's turning and scaling apply to the offset, not its position: under a
        // parent scaled by 2, an offset of (3, -1) moves the shadow by (6, -2).
        shadow.tx += above.a * _shadowOffset.x + above.c * _shadowOffset.y;
        shadow.ty += above.b * _shadowOffset.x + above.d * _shadowOffset.y;
    }
    if (const Rect ink = inkBox(); !state.shows(ink) && !DrawState{shadow, {}, state.seen}.shows(ink)) return;

    const float perPoint = pixelsPerPoint();
    const float fontSize = _font.size * _shrink;
    const float pixels = fontSize * perPoint * std::max(std::hypot(world.a, world.b), std::hypot(world.c, world.d));
    if (_letters.empty() || state.tint.a == 0 || world.determinant() == 0) return;
    if (pixels < 1 || !std::isfinite(pixels)) return;  // endless: scaled to the height of something flat

    // Compared before `_drawnAt` is overwritten. A first drawing counts as rest, as there are no
    // earlier letters to keep.
    const bool still = _drawnAt == world || _raster == 0;
    _drawnAt = world;
    _raster = rasterSize(pixels, still);

    const bool upright = world.b == 0 && world.c == 0 && world.a > 0 && std::abs(world.a - world.d) < world.a * 0.01f;
    // Then one pixel of a picture covers one pixel of the screen, even if the size is a little
    // off: a wanted 20.2 is drawn with letters of 20. Otherwise the pictures are stretched by
    // `fontSize / _raster`.
    const bool exact = still && upright && std::abs(_raster - pixels) < pixels * 0.05f;
    const Vec2 right = exact ? Vec2{1 / perPoint, 0} : Vec2{world.a, world.b} * (fontSize / _raster);
    const Vec2 up = exact ? Vec2{0, 1 / perPoint} : Vec2{world.c, world.d} * (fontSize / _raster);

    const Size stage = director::visibleSize();
    const Rect seen{-stage.width, -stage.height, stage.width * 3, stage.height * 3};
    const float edge = float(_font.outline) * _raster / _font.size;
    const auto layer = [&](float outline, Color color, const Affine& toStage) {
        if (color.a == 0) return;
        drawLayer(renderer,
                  {_typeface->pictures(_raster, outline), color, toStage, right, up, exact ? perPoint : 0, seen});
    };

    const bool clips = _overflow == Overflow::Clip &&
                       (textSize().width > size.width + Tolerance || textSize().height > size.height + Tolerance);
    if (clips) renderer.beginBox(world, {0, 0, size.width, size.height});
    // Back to front. The shadow takes the outline's width too, so it is as broad as the outlined
    // text.
    layer(edge, _shadowColor * state.tint, shadow);
    if (_font.outline > 0) layer(edge, _font.outlineColor * state.tint, world);
    layer(0, _textColor * state.tint, world);
    if (clips) renderer.endBox();
}

}  // namespace engine
