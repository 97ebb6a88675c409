// Titles and captions whose letters have more than one outline: labels of the same text, one on the other. Each
// function takes place, name, z and font like `Canvas::text`, and the colours of the letters in front.
#pragma once

#include <string>

#include "frame/windows/Canvas.h"

// A window's title: over brown letters that cast a shadow.
Layout& windowTitle(const Canvas& c, std::string name, const std::string& text, const Canvas::Spec& spec);

// Large letters with a wide halo; `.letters` is the halo's colour.
Layout& haloText(const Canvas& c, std::string name, const std::string& text, const Canvas::Spec& spec);

void setStrokedText(const Node* stroked, const std::string& text);  // null: nothing happens
