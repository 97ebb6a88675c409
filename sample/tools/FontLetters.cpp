/*
 * Draws single letters of the installed font as masks, through FreeType. codesOf splits a text
 * into the codes that fontLetter takes one at a time; fontLetter thickens the letter's outline,
 * centres it, places it and has it rendered. All letters share one face and its glyph slot, so
 * each load replaces the letter before.
 */
#include "FontLetters.h"

#include <ft2build.h>

#include <bit>
#include <span>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/render/InstalledFont.h"

namespace {

constexpr float MiddleAboveBaseline = 0.37f;
constexpr float Subpixels = 64;

FT_Face font() {
    // Opened once and kept for good. It stays null if the library or the font can't be opened, and
    // fontLetter then gives nothing.
    static const FT_Face face = [] {
        FT_Library library = nullptr;
        FT_Face opened = nullptr;
        if (FT_Init_FreeType(&library) == 0) FT_New_Face(library, engine::installedFont().c_str(), 0, &opened);
        if (opened) FT_Set_Pixel_Sizes(opened, 0, 16);  // any: without one newer libraries draw nothing
        return opened;
    }();
    return face;
}

}  // namespace

std::u32string codesOf(const std::string& utf8) {
    std::u32string codes;
    for (const unsigned char byte : utf8) {
        const int ones = std::countl_one(byte);
        // Cuts off the leading ones that mark the byte's kind. The bytes C3 A9 give 3 and then 29,
        // joined as 3 << 6 | 29 = E9, all in hex.
        const char32_t bits = byte & (0x7F >> ones);
        if (ones == 1 && !codes.empty()) {
            codes.back() = codes.back() << 6 | bits;
        } else {
            codes.push_back(bits);
        }
    }
    return codes;
}

std::optional<Mask> fontLetter(char32_t code, const Affine& place, float weight) {
    const FT_Face face = font();
    // Unscaled, the points are in font units, which is why `em` divides them below.
    if (!face || !FT_Get_Char_Index(face, code) || FT_Load_Char(face, code, FT_LOAD_NO_SCALE)) return std::nullopt;

    const FT_GlyphSlot glyph = face->glyph;
    const float em = face->units_per_EM;
    FT_Outline_Embolden(&glyph->outline, FT_Pos(weight * em));
    const Vec2 middle = Vec2{float(glyph->metrics.horiAdvance) / em + weight, 2 * MiddleAboveBaseline + weight} * 0.5f;
    for (FT_Vector& point : std::span(glyph->outline.points, size_t(glyph->outline.n_points))) {
        // The font's y goes upwards, the picture's downwards.
        const Vec2 at = place.apply(Vec2{float(point.x) / em - middle.x, middle.y - float(point.y) / em});
        // FreeType renders with y upwards and in 64ths of a pixel, so y is turned once more.
        point = {std::lround(at.x * Subpixels), std::lround(-at.y * Subpixels)};
    }
    if (FT_Render_Glyph(glyph, FT_RENDER_MODE_NORMAL)) return std::nullopt;

    const FT_Bitmap& drawn = glyph->bitmap;
    // bitmap_top counts upwards from the baseline to the first row, the mask's top downwards.
    Mask mask{glyph->bitmap_left, -glyph->bitmap_top, int(drawn.width), int(drawn.rows), {}};
    for (int y = 0; y < mask.height; ++y) {
        for (int x = 0; x < mask.width; ++x) mask.values.push_back(float(drawn.buffer[y * drawn.pitch + x]) / 255);
    }
    return mask;
}
