// Names that scroll when they are too long for their box, and the sizes at which labels are made.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/nodes/Label.h"
#include "engine/widgets/ScrollView.h"
#include "frame/Prelude.h"

constexpr int getLabelSize() { return 10; }  // windows scale their labels to the height that they want

float LineFunction_setLabelScale(const Label& label);  // the height of one of its lines, unscaled

// Cuts at each of the characters; an empty piece becomes "0", but for one at the very end.
std::vector<std::string> LineFunction_Split(std::string_view text, std::string_view characters);

// A box with the name in its child "createName", a fraction of a point high: the caller scales it.
// `g_wordDes` makes it a wider one, for descriptions.
std::shared_ptr<ScrollView> createName(const std::string& name, const std::string& font, Color textColor,
                                       Color outlineColor, bool outline);

// The letters of players who bought themselves a coloured name; 0 changes nothing.
void setColoredName(Label* label, int colored, int outline);
