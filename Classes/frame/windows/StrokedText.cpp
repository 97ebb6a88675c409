/*
 * Draws a caption as two labels in one box, the one behind giving a second outline and a shadow.
 * Both are direct children of the box that is returned, which is how setStrokedText finds them
 * again.
 */
#include "frame/windows/StrokedText.h"

namespace {

// Alpha 0 is for the letters of the label behind, which is there for its outline and shadow.
constexpr Color Clear{255, 255, 255, 0};
constexpr Color Brown{164, 80, 25};
constexpr Color Grey{159, 154, 154, 120};

// What the box around the labels takes from the caller's words.
Canvas::Spec boxFor(const Canvas::Spec& spec, Size size, const char* font) {
    return {.at = spec.at,
            .height = size.height,
            .width = size.width,
            .anchor = spec.anchor,
            .z = spec.z,
            .font = {spec.font.file ? spec.font.file : font, 30}};
}

}  // namespace

// The box and the letters have fixed sizes here, so `spec.height` has no effect.
Layout& windowTitle(const Canvas& c, std::string name, const std::string& text, const Canvas::Spec& spec) {
    constexpr Vec2 at{0.15f, 0.046f};
    return c.layeredText(
        std::move(name), text, boxFor(spec, {0.3f, 0.084f}, Fonts::Plain), 0.06f,
        {{"createLabel1", {.at = at, .z = 3, .color = spec.color, .outline = spec.outline}},
         {"create222", {.at = at, .z = 2, .color = Clear, .outline = {2, Brown}, .shadow = {Brown, 0.006f}}}});
}

// The shadows grow with the letters: a height of 0.1 gives 0.01 for the grey one and 0.007 for the
// white one.
Layout& haloText(const Canvas& c, std::string name, const std::string& text, const Canvas::Spec& spec) {
    const float height = spec.height;
    return c.layeredText(
        std::move(name), text, boxFor(spec, {height, height}, Fonts::Title), height,
        {{"createLabel1", {.z = 3, .color = spec.color, .outline = spec.outline, .shadow = {Grey, height / 10}}},
         {"create222",
          {.z = 1,
           .color = Clear,
           .outline = {5, White},
           .shadow = {White, height * 0.07f},
           .letters = spec.letters}}});
}

void setStrokedText(const Node* stroked, const std::string& text) {
    if (!stroked) return;
    // Each label must get the new text, or the outline behind would still show the old letters;
    // other children are left alone.
    for (const auto& layer : stroked->children()) {
        if (auto* const label = dynamic_cast<Label*>(layer.get())) label->setText(text);
    }
}
