// Letters that the kit has no shapes for, from the font that the game falls back on too.
#pragma once

#include <optional>
#include <string>

#include "Canvas.h"

std::u32string codesOf(const std::string& utf8);

// `place` puts a square of side 1, which lies around the origin, onto the picture; `weight` thickens the strokes by
// that part of it. None without a font that has the letter.
std::optional<Mask> fontLetter(char32_t code, const Affine& place, float weight);
