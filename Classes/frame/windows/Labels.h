// Texts that must fit, count, scroll or stand out, and figures that may be missing.
#pragma once

#include <string>

#include "engine/nodes/Label.h"
#include "engine/nodes/Skeleton.h"
#include "engine/widgets/ScrollView.h"
#include "frame/Prelude.h"

namespace utils {

// Smaller letters when the text gets wider than this in the parent.
void setLabelOverflowShrink(Label* label, float width);

// A text that is too wide moves into a view of that width and goes to and fro there. Speed is in points per second,
// -1 for the usual one; `force` also moves a text that fits.
void setLabelOverflowScroll(Label* label, float width, float speed = -1, bool force = false);

void changeLabelFont(Label* label, const std::string& fontFile);  // its size and outline stay

// Colours the letters of the first place where `text` stands; the first call also keeps the others' colour, so that
// the label itself can turn white and show the new colour unmixed.
void searchAndChangeColor(Label* label, const std::string& text, Color color);
void searchAndSetColor(Label* label, const std::string& text, Color color);

void numberScrollEffect(Label* label, int from, int to);  // counts, within a second

// The figure in path + ".json" and ".atlas"; null (logged) when a file is missing.
std::shared_ptr<Skeleton> createSpine(const std::string& path);

// Goes to the right end and back, forever. The rests count from the start of the way before them.
struct Sweep {
    float right, restRight;
    float left, restLeft;
};
ActionPtr sweepForever(ScrollView& view, const Sweep& seconds);

}  // namespace utils
