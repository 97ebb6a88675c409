/*
 * Turns character codes into measured letters, and letters into pictures on pages that all
 * typefaces share. number() calls learn() for a new code, pictures() gives the set for one size
 * and outline, and its at() calls paint() when a picture is first wanted. nextFrame() only sets a
 * flag: the next pictures() call begins the frame on the pages, and if beginFrame() returns true,
 * the pictures of every typeface are dropped. Faces, stroker and tables are shared without a lock,
 * so all of this must stay on one thread.
 */
#include "engine/render/Typeface.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include "engine/base/Log.h"
#include "engine/render/GlyphPages.h"
#include "engine/render/InstalledFont.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"

namespace engine {

// Wraps the face, so that the header needs nothing of FreeType.
struct FontFile {
    FT_Face face = nullptr;
};

namespace {

FT_Library library() {
    static const FT_Library opened = [] {
        FT_Library one = nullptr;
        FT_Init_FreeType(&one);
        return one;
    }();
    return opened;
}

// Both outlive the graphics context, and so are never taken down.
bool frameIsNew = true;

GlyphPages& pages() {
    static GlyphPages& all = *new GlyphPages;
    return all;
}

std::unordered_map<std::string, std::unique_ptr<Typeface>>& typefaces() {
    static auto& all = *new std::unordered_map<std::string, std::unique_ptr<Typeface>>;
    return all;
}

// The file is mapped, not read, and stays open for the rest of the run. Null when it is no font.
const FontFile* open(const std::string& path) {
    static std::unordered_map<std::string, std::unique_ptr<FontFile>> all;
    // A failure leaves a null entry behind, so a bad file is tried and reported only once.
    const auto [entry, isNew] = all.try_emplace(path);
    if (isNew && !path.empty()) {
        FT_Face face = nullptr;
        // Fonts with nothing but bitmaps are refused, because widths and drawings here come from
        // outlines that can be scaled.
        if (FT_New_Face(library(), path.c_str(), 0, &face) == 0 && FT_IS_SCALABLE(face)) {
            entry->second = std::make_unique<FontFile>(FontFile{face});
        } else {
            log::warn("'%s' is no font that can be used", path);
        }
    }
    return entry->second.get();
}

// Decided at the first call and kept, so a later change of the setting has no effect in this run.
const FontFile* fallback() {
    static const FontFile* const found = [] {
        const std::string chosen = files::fullPath(settings::getText("fallbackFont"));
        const FontFile* file = open(chosen.empty() ? installedFont() : chosen);
        if (!file) log::warn("no font with Chinese, Japanese and Korean letters is installed");
        return file;
    }();
    return found;
}

bool among(char32_t code, std::u32string_view letters) { return letters.find(code) != letters.npos; }

// Line ends and spaces return early and have no other trait. The rest can combine: '。' is Wide and
// NoStart, 5, while ',' is only NoStart, 4.
uint8_t traitsOf(char32_t code) {
    if (code == '\n') return Typeface::NewLine;
    if (code == ' ' || code == '\t' || code == 0x3000) return Typeface::Space;
    uint8_t traits = 0;
    // Korean is written with spaces and breaks at them.
    if ((code >= 0x2E80 && code < 0xA000) || (code >= 0xF900 && code < 0xFB00) || (code >= 0xFF00 && code < 0xFFF0) ||
        (code >= 0x20000 && code < 0x40000)) {
        traits |= Typeface::Wide;
    }
    if (among(code,
              U",.!?:;)]}%…—”’、。，．！？：；）］｝】》」』〉〕％～·・ーゃゅょっぁぃぅぇぉャュョッァィゥェォ々")) {
        traits |= Typeface::NoStart;
    }
    if (among(code, U"([{“‘（［｛【《「『〈〔￥$")) traits |= Typeface::NoEnd;
    return traits;
}

// What stands in a text but is never seen: control characters, joiners, and what broken text is read as.
bool isInvisible(char32_t code) {
    return code < 0x20 || (code >= 0x7F && code < 0xA0) || (code >= 0x200B && code < 0x2010) ||
           (code >= 0x2028 && code < 0x202F) || (code >= 0x2060 && code < 0x2070) ||
           (code >= 0xFE00 && code < 0xFE10) || code == 0xFEFF || code == 0xFFFD || code >= 0xE0000;
}

// One or two drawings of a letter, laid over each other, with a clear pixel around.
struct LetterDrawing {
    int left = 0, top = 0, width = 0, height = 0;
    std::vector<uint8_t> rgba;

    // Finds the box around all the drawings first, then adds each to it. FreeType's y runs
    // upwards, so top is the greatest y and bottom the least.
    explicit LetterDrawing(std::initializer_list<FT_Glyph> glyphs) {
        int right = 0, bottom = 0;
        for (const FT_Glyph glyph : glyphs) {
            const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
            if (!drawn->bitmap.width || !drawn->bitmap.rows) continue;
            // Equal sides mean that no drawing has counted yet: empty ones are skipped, and any
            // other is at least one pixel wide.
            const bool first = left == right;
            const int x = drawn->left, y = drawn->top;
            const int farX = x + int(drawn->bitmap.width), farY = y - int(drawn->bitmap.rows);
            left = first ? x : std::min(left, x);
            top = first ? y : std::max(top, y);
            right = first ? farX : std::max(right, farX);
            bottom = first ? farY : std::min(bottom, farY);
        }
        // Nothing to see: width stays 0, which paint() tests for.
        if (left == right) return;
        // Makes room for the clear border. A drawing with left 2, top 10, 5 wide and 8 high ends
        // at right 7 and bottom 2; with the border it has left 1, top 11, width 7 and height 10.
        --left, ++top;
        width = right + 1 - left;
        height = top - bottom + 1;
        rgba.resize(size_t(width) * height * 4);
        for (const FT_Glyph glyph : glyphs) add(*reinterpret_cast<FT_BitmapGlyph>(glyph));
    }

    void add(const FT_BitmapGlyphRec& drawn) {
        for (unsigned row = 0; row < drawn.bitmap.rows; ++row) {
            // The pitch is the distance between rows in bytes. It can differ from the width, and
            // it is signed.
            const uint8_t* from = drawn.bitmap.buffer + ptrdiff_t(row) * drawn.bitmap.pitch;
            uint8_t* to = &rgba[(size_t(top - drawn.top + int(row)) * width + (drawn.left - left)) * 4];
            // All four channels get the same value, which is white premultiplied by its alpha.
            // Taking the greater value keeps the overlap of letter and edge from growing brighter
            // or being erased.
            for (unsigned column = 0; column < drawn.bitmap.width; ++column, to += 4)
                std::memset(to, std::max(to[3], from[column]), 4);
        }
    }
};

}  // namespace

Typeface::Typeface(const FontFile* file, bool standIn) : _file(file), _standIn(standIn) {
    // The lines of the fonts that the game is laid out for.
    constexpr float UsualLine = 1.325f;
    _lineHeight = UsualLine;
    _ascent = 1.01f;
    if (!file) return;
    const float em = file->face->units_per_EM;
    // FreeType gives the descender as a negative number below the baseline.
    const float ascent = file->face->ascender / em, descent = -file->face->descender / em;
    if (!standIn) _lineHeight = ascent + descent;
    _ascent = ascent + (_lineHeight - ascent - descent) / 2;
}

Typeface& Typeface::find(const std::string& file) {
    const std::string path = files::fullPath(file);
    auto& known = typefaces()[path];
    if (!known) {
        const FontFile* opened = path.empty() ? nullptr : open(path);
        known = std::make_unique<Typeface>(opened ? opened : fallback(), !opened);
    }
    return *known;
}

uint32_t Typeface::learn(char32_t code) {
    // Codes beyond Unicode share the number of 0xFFFD. This also bounds the table to 0x1100
    // blocks.
    if (code > 0x10FFFF) return number(0xFFFD);
    const size_t block = code >> 8;
    if (block >= _numbers.size()) _numbers.resize(block + 1);
    // Blocks of 256 codes are made when needed, filled with zeros for "not learnt". U+4E2D is
    // place 0x2D in block 0x4E.
    if (!_numbers[block]) _numbers[block] = std::make_unique<std::array<uint32_t, 256>>();

    Letter letter{.traits = traitsOf(code)};
    // A tab counts as invisible by its code, so it is let through here and measured as one space.
    // Invisible letters keep no file and an advance of 0.
    if (code == '\t' || !isInvisible(code)) {
        const char32_t shown = code == '\t' ? ' ' : code;
        letter.file = _file;
        letter.glyph = _file ? FT_Get_Char_Index(_file->face, shown) : 0;
        // Glyph 0 is the font's sign for a letter it lacks. If the fallback lacks the letter too,
        // the own font's sign is shown.
        if (_file && !letter.glyph && !_standIn && fallback()) {
            const uint32_t other = FT_Get_Char_Index(fallback()->face, shown);
            if (other) letter.file = fallback(), letter.glyph = other;
        }
        // A guess, which stays only when no font gives a width.
        letter.advance = letter.traits & Wide ? 1 : 0.5f;
        FT_Fixed advance = 0;
        // Unscaled advances are in font units: 512 of 1000 per em give 0.512.
        if (letter.file && FT_Get_Advance(letter.file->face, letter.glyph, FT_LOAD_NO_SCALE, &advance) == 0)
            letter.advance = float(advance) / letter.file->face->units_per_EM;
    }
    // Number 0 is taken by the blank letter that the list starts with, so no learnt letter gets
    // it. Growing the list can move it, so a Letter reference must not be kept across number().
    _letters.push_back(letter);
    return (*_numbers[block])[code & 255] = uint32_t(_letters.size() - 1);
}

void Typeface::nextFrame() { frameIsNew = true; }

Typeface::Pictures& Typeface::pictures(float size, float outline) {
    // Only the first call after nextFrame() gets in here. All typefaces are cleared, as their
    // pictures lie on the same pages.
    if (std::exchange(frameIsNew, false) && pages().beginFrame()) {
        for (auto& [name, typeface] : typefaces()) typeface->_pictures.clear();
    }
    // Both are rounded to 1/64 pixel: size 20 with outline 1.5 gives 1280 in the upper half and 96
    // in the lower.
    const uint64_t key = uint64_t(std::lround(size * 64)) << 32 | uint64_t(std::lround(outline * 64));
    return _pictures.try_emplace(key, *this, size, outline).first->second;
}

void Typeface::Pictures::paint(uint32_t number, int step) {
    // With four steps, letter 7 at step 2 is entry 30.
    const size_t index = size_t(number) * size_t(steps()) + size_t(step);
    // Grows to all letters learnt so far at once. This can move the entries, so a picture
    // reference from at() is good only until the next call.
    if (index >= _known.size()) _known.resize(_typeface._letters.size() * size_t(steps()));
    Entry& entry = _known[index];
    // Set before the work, so that a letter without a picture isn't tried again at every draw.
    entry.painted = true;

    const Letter& letter = _typeface[number];
    if (!letter.file) return;
    const FT_Face face = letter.file->face;
    // The face is shared by all sizes, so the size is set each time. At 72 dpi a point is a pixel,
    // in units of 1/64.
    FT_Set_Char_Size(face, 0, std::lround(_size * 64), 72, 72);
    FT_Glyph fill = nullptr;
    if (FT_Load_Glyph(face, letter.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
        FT_Get_Glyph(face->glyph, &fill)) {
        return;
    }
    if (fill->format == FT_GLYPH_FORMAT_OUTLINE) {
        FT_Outline& outline = reinterpret_cast<FT_OutlineGlyph>(fill)->outline;
        FT_Pos weight = 0;
        if (_typeface._standIn) {
            constexpr float StandInWeight = 0.03f;  // the game's own fonts are heavier than any installed one
            weight = std::lround(_size * 64 * StandInWeight);
            FT_Outline_Embolden(&outline, weight);
        }
        // Emboldening grows the outline to the right and upwards, so half of it is taken back. At
        // size 20 the weight is 38, and step 2 of 4 moves by 32 - 19 = 13 units.
        FT_Outline_Translate(&outline, step * 64 / steps() - weight / 2, -weight / 2);
    }
    FT_Glyph edge = nullptr;
    if (_outline > 0) {
        static const FT_Stroker stroker = [] {
            FT_Stroker one = nullptr;
            FT_Stroker_New(library(), &one);
            return one;
        }();
        FT_Stroker_Set(stroker, std::lround(_outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // The stroker replaces this pointer with a new glyph and leaves the fill alone. If it
        // fails, the pointer still means the fill and must be cleared, or the fill would be freed
        // twice.
        edge = fill;
        if (FT_Glyph_Stroke(&edge, stroker, false)) {
            edge = nullptr;
        } else if (FT_Glyph_To_Bitmap(&edge, FT_RENDER_MODE_NORMAL, nullptr, true)) {
            FT_Done_Glyph(edge);
            edge = nullptr;
        }
    }
    if (FT_Glyph_To_Bitmap(&fill, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const LetterDrawing drawing = edge ? LetterDrawing{fill, edge} : LetterDrawing{fill};
        if (drawing.width > 0) {
            const GlyphPages::Place place = pages().add(drawing.width, drawing.height, drawing.rgba.data());
            constexpr float Side = GlyphPages::Side;
            // The place on the page becomes a share of its side, from 0 to 1. The box starts at
            // the lower edge, top less height, because its y runs upwards.
            entry.picture = {place.page,
                             {place.x / Side, place.y / Side, drawing.width / Side, drawing.height / Side},
                             {float(drawing.left), float(drawing.top - drawing.height), float(drawing.width),
                              float(drawing.height)}};
        }
    }
    FT_Done_Glyph(fill);
    if (edge) FT_Done_Glyph(edge);
}

}  // namespace engine
