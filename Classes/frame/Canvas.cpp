/*
 * Builds nodes under one parent from a Spec whose positions and sizes are fractions of a common
 * unit, so a layout keeps its proportions on different screens. The builders create a node, place
 * and scale it, and add it to the parent under its name and z. The parent then owns it, and the
 * caller gets a reference, or a pointer where loading can fail.
 */
#include "frame/Canvas.h"

#include "engine/Director.h"
#include "frame/Strings.h"

namespace {

constexpr float WindowShape = 1.778f;

// Covers the screen wherever its parent stands and however it is scaled.
constexpr float Everywhere = 200000;

}  // namespace

// The height of the largest 16:9 area that fits the screen: 1080 on 2340 x 1080, but 576 on 1024 x
// 768, where the width is the limit.
float unitHeight() {
    const Size screen = visibleSize();
    return std::min(screen.height, screen.width * 9 / 16);
}

Size windowSize() { return {WindowShape * unitHeight(), unitHeight()}; }

// With one measure given, the node keeps its shape; with both, it is stretched to them. With a
// unit of 720, a height of 0.1 scales a picture 36 high by 2. With neither, the scale is left
// alone.
void Canvas::fit(Node& node, float height, float width) const {
    const Size size = node.contentSize();
    if (height <= 0 && width <= 0) return;
    const float tall = height > 0 ? height * _unit / size.height : width * _unit / size.width;
    node.setScale(width > 0 ? width * _unit / size.width : tall, tall);
}

void Canvas::settle(Node& node, const Spec& spec) const {
    node.setAnchor(spec.anchor);
    node.setPosition(spec.at * _unit);
    fit(node, spec.height, spec.width);
}

Sprite& Canvas::picture(std::string name, const std::string& picture, const Spec& spec) const {
    return put(std::move(name), Sprite::create(picture), spec);
}

// A picture whose frame isn't loaded is replaced by "checkItem.png".
Sprite& Canvas::item(std::string name, const std::string& picture, const Spec& spec) const {
    return put(std::move(name), Sprite::create(frames::has(picture) ? picture : "checkItem.png"), spec);
}

ImageView& Canvas::image(std::string name, const std::string& picture, const Spec& spec) const {
    return put(std::move(name), ImageView::create(picture), spec);
}

Button& Canvas::button(std::string name, const std::string& picture, const Spec& spec, Widget::Click click) const {
    Button& button = put(std::move(name), Button::create(picture), spec);
    button.onClick(std::move(click));
    return button;
}

// The order matters: the label is first scaled by its sample or text, then limits are converted
// with that scale, then the real text goes in.
Label& Canvas::text(std::string name, std::string text, const Spec& spec) const {
    const std::shared_ptr<Label> label =
        Label::create(spec.sample ? spec.sample : text, {spec.font, spec.fontSize, spec.outline, spec.outlineColor});
    settle(*label, spec);
    // Widths set on the label are in its own units before scaling, hence the divisions below: a
    // wrap of 0.5 with a unit of 720 and a scale of 0.5 becomes 720.
    const float scale = label->scaleX();
    label->setTextColor(spec.color);
    label->setAlignment(spec.align);
    if (spec.shadow.a > 0) label->setShadow(spec.shadow, {0, -spec.shadowDrop * _unit});
    if (spec.wrap > 0) label->setMaxLineWidth(spec.wrap * _unit / scale);
    if (spec.shrink > 0) {
        label->setWrap(false);
        label->setOverflow(Label::Overflow::Shrink);
        label->setDimensions(spec.shrink * _unit / scale, 0);
    }
    // Set after scaling, so a longer or multi-line text keeps the letter size that the sample
    // gave.
    if (spec.sample) label->setText(std::move(text));
    // Comes last, since it goes over the letters of the final text.
    if (spec.letters) {
        for (int i = 0; i < label->letterCount(); ++i) label->setLetterColor(i, *spec.letters);
    }
    return *_parent.addChild(label, spec.z, std::move(name));
}

// Draws the same text once per layer. The layers keep their own colours and outlines, but take
// font, size and shrinking from the common spec, so that they cover each other exactly.
Layout& Canvas::layeredText(std::string name, const std::string& text, const Spec& spec, float textHeight,
                            const std::vector<Layer>& layers) const {
    Layout& box = this->box(std::move(name), spec);
    // Lets a fade of the box reach its labels.
    box.setCascadeOpacity(true);
    const Canvas inside = in(box);
    for (const Layer& layer : layers) {
        Spec look = layer.look;
        look.font = spec.font;
        look.fontSize = spec.fontSize;
        look.shrink = spec.shrink;
        look.height = textHeight;
        // A position of zero counts as unset and means the middle of the box.
        if (look.at == Vec2{}) look.at = inside.middle();
        inside.text(layer.name, text, look);
    }
    return box;
}

// Without width and height the box takes the parent's size, and its middle if no position is
// given. Unlike fit(), this sets a real size, not a scale, so children inside aren't stretched.
Layout& Canvas::box(std::string name, const Spec& spec) const {
    const bool fills = spec.width == 0 && spec.height == 0;
    const std::shared_ptr<Layout> layout =
        Layout::create(fills ? _parent.contentSize() : Size{spec.width * _unit, spec.height * _unit});
    layout->setAnchor(spec.anchor);
    layout->setPosition((fills && spec.at == Vec2{} ? middle() : spec.at) * _unit);
    return *_parent.addChild(layout, spec.z, std::move(name));
}

Layout& Canvas::shade(int opacity) const {
    const std::shared_ptr<Layout> layer = Layout::create(visibleSize() * Everywhere);
    layer->setAnchor(Center);
    layer->setBackground(Black, opacity);
    layer->setTouchEnabled(true);
    layer->setPosition(_parent.contentSize().center());
    return *_parent.addChild(layer, 0, "BLOCKTOUCHLAYER");
}

// Null when the skeleton can't be created, so callers must check. It is scaled by the height in
// its data; if that is 0, the scale stays as it is.
Skeleton* Canvas::figure(std::string name, const std::string& path, const std::string& animation, const Spec& spec,
                         bool loop) const {
    const std::shared_ptr<Skeleton> figure = Skeleton::create(path + ".json", path + ".atlas");
    if (!figure) return nullptr;
    figure->setPosition(spec.at * _unit);
    const float height = figure->dataSize().height;
    if (spec.height > 0 && height > 0) figure->setScale(spec.height * _unit / height);
    if (!animation.empty()) figure->setAnimation(0, animation, loop);
    return _parent.addChild(figure, spec.z, std::move(name));
}

// Only position and z of the spec are used; a height or width has no effect here.
Particles* Canvas::particles(std::string name, const std::string& plist, const Spec& spec) const {
    const std::shared_ptr<Particles> particles = Particles::create(plist);
    if (!particles) return nullptr;
    particles->setPosition(spec.at * _unit);
    return _parent.addChild(particles, spec.z, std::move(name));
}

// Does nothing when the part isn't found, as start is then negative.
void colorLetters(Label& label, const std::string& part, Color color) {
    const int start = utils::strFind(label.text(), part), length = utils::strLen(part);
    for (int i = start; start >= 0 && i < start + length; ++i) label.setLetterColor(i, color);
}
