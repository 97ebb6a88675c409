/*
 * Builds nodes below one parent from a Spec, whose places and lengths count in `_unit`, so that a
 * layout keeps its proportions on any screen. The methods create a node, give it the look, anchor,
 * place and size of the Spec, and add it under a name. Pictures and texts are scaled to the wanted
 * size, while boxes get a content size, so that their children aren't stretched. Sizes come before
 * whatever is computed from the node's scale.
 */
#include "frame/windows/Canvas.h"

#include "engine/stage/Director.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Touches.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Labels.h"

namespace {

constexpr float WindowShape = 1.778f;

// Covers the screen wherever its parent stands and however it is scaled.
constexpr float Everywhere = 200000;

}  // namespace

// The height of the largest 16:9 area that fits: a screen of 1920 by 1200 gives min(1200, 1080) =
// 1080, and one of 2400 by 1080 gives min(1080, 1350) = 1080.
float unitHeight() {
    const Size screen = visibleSize();
    return std::min(screen.height, screen.width * 9 / 16);
}

Size windowSize() { return {WindowShape * unitHeight(), unitHeight()}; }

// One given length scales both directions alike; two scale each on its own and may distort; none
// leaves the scale alone. With a unit of 1000, a height of 0.1 makes a node that is 50 high twice
// as large: 0.1 * 1000 / 50 = 2.
void Canvas::fit(Node& node, float height, float width) const {
    if (height <= 0 && width <= 0) return;
    // An empty text has no width to go by.
    const auto scale = [this](float wanted, float own) { return own != 0 ? wanted * _unit / own : 1; };
    const float tall = height > 0 ? scale(height, node.height()) : scale(width, node.width());
    node.setScale(width > 0 ? scale(width, node.width()) : tall, tall);
}

// A copy of the canvas with another font. A missing file or size falls back to the one in use,
// which `fontOf` relies on for a Spec that names only part of a font.
Canvas Canvas::with(Face font) const {
    Canvas canvas = *this;
    if (font.file) canvas._font.file = font.file;
    if (font.size > 0) canvas._font.size = font.size;
    return canvas;
}

Font Canvas::fontOf(const Spec& spec) const {
    const Face face = with(spec.font)._font;
    return {face.file, face.size, spec.outline.width, spec.outline.color};
}

// What a node brings along stays, unless the spec says otherwise.
void Canvas::dress(Node& node, const Spec& spec) {
    // The values compared with here mean "not given". A Spec therefore can't bring a node back to
    // full opacity or to White if it was created otherwise.
    if (spec.tag != -1) node.setTag(spec.tag);
    if (spec.opacity != 255) node.setOpacity(spec.opacity);
    if (spec.hidden) node.setVisible(false);
    if (spec.turned != 0) node.setRotation(spec.turned);
    if (spec.tint != White) node.setColor(spec.tint);
}

// Expects a node that is already scaled to its wanted size and turns that scale into a content
// size, so that the borders aren't stretched along. A picture of 100 by 50 shown at 400 by 100,
// with a sliced height that gives the scale 0.5, gets a content size of 800 by 200 and still shows
// at 400 by 100.
void Canvas::slice(Node& node, Sprite& face, const Spec& spec) const {
    if (spec.mirrored) face.setFlipped(true);
    if (spec.slices.width == 0 && spec.slices.height == 0) return;
    // Measured before the scale is reset, or the wanted size would be lost.
    const Size shown = {node.width() * node.scaleX(), node.height() * node.scaleY()};
    node.setScale(1);
    fit(node, spec.slicedHeight);
    face.setSlices(spec.slices);
    node.setContentSize(shown * (1 / node.scale()));
}

void Canvas::settle(Sprite& picture, const Spec& spec) const {
    settle(static_cast<Node&>(picture), spec);
    // Has to follow `settle`, whose scale it reads.
    slice(picture, picture, spec);
}

void Canvas::settle(ImageView& image, const Spec& spec) const {
    settle(static_cast<Node&>(image), spec);
    slice(image, image.face(), spec);
}

void Canvas::settle(Node& node, const Spec& spec) const {
    dress(node, spec);
    node.setAnchor(spec.anchor);
    node.setPosition(spec.at * _unit);
    if (spec.longer == 0) return fit(node, spec.height, spec.width);
    // `longer` is the length of whichever side is longer: a wide node is fitted by its width, a
    // tall or square one by its height.
    node.width() > node.height() ? fit(node, 0, spec.longer) : fit(node, spec.longer);
}

void Canvas::settle(Layout& box, const Spec& spec) const {
    dress(box, spec);
    // Only the side that is given counts, and the scale stays untouched. Without either the box
    // keeps the size it was created with.
    if (spec.height != 0 || spec.width != 0) box.setContentSize(size(spec.width, spec.height));
    box.setAnchor(spec.anchor);
    box.setPosition(spec.at * _unit);
}

void Canvas::setClick(Widget& widget, Widget::Click click, const Spec& spec) {
    if (spec.costly) widget.setCostly();
    // Without a rest or a sound the click needs no wrapper.
    if (spec.rest <= 0 && !spec.sound) return widget.onClick(std::move(click));
    widget.onClick(
        [&widget, click = std::move(click), rest = spec.rest, sound = std::string(spec.sound ? spec.sound : "")] {
            if (!sound.empty()) AudioMgr::playEffect(sound);
            if (rest > 0) limitClick(&widget, rest);
            // Comes last because the click may remove the widget, which the line before still
            // uses.
            if (click) click();
        });
}

Sprite& Canvas::picture(std::string name, const std::string& picture, const Spec& spec) const {
    return put(std::move(name), Sprite::create(picture), spec);
}

Sprite& Canvas::item(std::string name, const std::string& picture, const Spec& spec) const {
    // An item whose frame isn't loaded still shows something, and keeps its place and size.
    return put(std::move(name), Sprite::create(frames::has(picture) ? picture : "checkItem.png"), spec);
}

ImageView& Canvas::image(std::string name, const std::string& picture, const Spec& spec) const {
    return put(std::move(name), ImageView::create(picture), spec);
}

Button& Canvas::button(std::string name, const std::string& picture, const Spec& spec, Widget::Click click) const {
    Button& button = put(std::move(name), Button::create(picture), spec);
    if (!spec.zoom) button.setPressZoom(0);
    setClick(button, std::move(click), spec);
    return button;
}

LoadingBar& Canvas::bar(std::string name, const std::string& picture, float percent, const Spec& spec) const {
    return put(std::move(name), LoadingBar::create(picture, percent), spec);
}

Label& Canvas::title(Button& button, const std::string& text, const Spec& spec) const {
    button.setTitle(text, fontOf(spec), spec.color);
    Label& title = *button.title();
    fit(title, spec.height);
    // The title takes on the button's scale, so that is divided out: below a button at 0.5, a
    // title fitted to 0.8 gets 1.6 and shows at 0.8 again. The button must have its final scale
    // before this call.
    title.setScale(title.scaleX() / button.scaleX(), title.scaleY() / button.scaleY());
    return title;
}

// With a `sample` the label is sized by that text and gets the real one near the end, so different
// texts come out in the same letter size. An empty text can be given a proper size in this way
// too.
Label& Canvas::text(std::string name, std::string text, const Spec& spec) const {
    const std::shared_ptr<Label> label = Label::create(spec.sample ? spec.sample : text, fontOf(spec));
    settle(*label, spec);
    const float scale = label->scaleX();
    label->setTextColor(spec.color);
    label->setAlignment(spec.align);
    if (spec.shadow.color.a > 0) label->setShadow(spec.shadow.color, {0, -spec.shadow.drop * _unit});
    // The line width counts in the label's own, unscaled measure: 0.5 of a unit of 1000 at scale
    // 0.5 is 1000. It is set after the height was fitted to a single line; a wrapped text would
    // have its whole block squeezed into that height.
    if (spec.wrap > 0) label->setMaxLineWidth(spec.wrap * _unit / scale);
    if (spec.lineSpacing != 0) label->setLineSpacing(spec.lineSpacing);
    if (spec.shrink > 0) {
        const float anchor = spec.anchor.x;  // shorter texts stay where they are anchored
        // Only `Align::Start` is replaced: anchor 0 keeps it, 1 gives End, and anything between
        // gives Center.
        if (spec.align == Align::Start)
            label->setAlignment(anchor == 0 ? Align::Start : anchor == 1 ? Align::End : Align::Center);
        utils::setLabelOverflowShrink(label.get(), spec.shrink * _unit);
    }
    if (spec.sample) label->setText(std::move(text));
    if (spec.letters) label->setColor(*spec.letters);
    return *_parent.addChild(label, spec.z, std::move(name));
}

// Draws the same text once per layer, for looks that lie on top of one another. Font, shrink and
// height come from outside the layers' own looks, so that the copies match in size.
Layout& Canvas::layeredText(std::string name, const std::string& text, const Spec& spec, float textHeight,
                            const std::vector<Layer>& layers) const {
    Layout& box = this->box(std::move(name), spec);
    // Lets a fade of the box reach all its layers.
    box.setCascadeOpacity(true);
    const Canvas inside = in(box);
    for (const Layer& layer : layers) {
        Spec look = layer.look;
        look.font = spec.font;
        look.shrink = spec.shrink;
        look.height = textHeight;
        // A place of zero means "not given" and becomes the middle, so a layer can't ask for the
        // exact corner.
        if (look.at == Vec2{}) look.at = inside.middle();
        inside.text(layer.name, text, look);
    }
    return box;
}

// A Spec without any size takes the whole room of the parent. If either length is given, nothing
// is changed.
Canvas::Spec Canvas::filling(Spec spec) const {
    if (spec.width != 0 || spec.height != 0) return spec;
    const Size all = room();
    spec.width = all.width;
    spec.height = all.height;
    // Puts the anchor where it lies in the parent, so that the box covers it for any anchor: in a
    // room of 1.6 by 1, a centred anchor gives the place (0.8, 0.5).
    if (spec.at == Vec2{}) spec.at = {all.width * spec.anchor.x, all.height * spec.anchor.y};
    return spec;
}

Layout& Canvas::box(std::string name, const Spec& spec) const {
    return put(std::move(name), Layout::create(), filling(spec));
}

ColorLayer& Canvas::fill(std::string name, Color color, const Spec& spec) const {
    // A colour layer has no anchor of its own: its lower left corner is its place.
    const Spec box = filling(spec);
    const std::shared_ptr<ColorLayer> layer = ColorLayer::create(color, size(box.width, box.height));
    dress(*layer, box);
    // The anchor is worked in by hand: a layer of 0.4 by 0.2, centred at (0.5, 0.5), gets its
    // corner at (0.3, 0.4).
    layer->setPosition(point(box.at - Vec2{box.width * box.anchor.x, box.height * box.anchor.y}));
    return *_parent.addChild(layer, box.z, std::move(name));
}

Layout& Canvas::panel(std::string name, const Spec& spec, Widget::Click click) const {
    Layout& panel = box(std::move(name), spec);
    // Before the click is set, since a plain layout is made to take touches here.
    panel.setTouchEnabled(true);
    if (spec.zoom) utils::addSimpleClickAction(&panel);
    setClick(panel, std::move(click), spec);
    return panel;
}

ScrollView& Canvas::scroll(std::string name, const Spec& spec, Direction direction) const {
    ScrollView& view = put(std::move(name), ScrollView::create(), filling(spec));
    view.setDirection(direction);
    view.setBarVisible(false);
    return view;
}

ListView& Canvas::list(std::string name, const Spec& spec, Direction direction) const {
    ListView& view = put(std::move(name), ListView::create(), filling(spec));
    view.setDirection(direction);
    view.setBarVisible(false);
    return view;
}

// The picture is the stencil: what is later added to the returned node shows only where the
// picture lets it. Anchor and scale go to the stencil and not to the node, so the content keeps
// its own scale.
ClippingNode& Canvas::mask(std::string name, const std::string& picture, const Spec& spec) const {
    const std::shared_ptr<Sprite> shape = Sprite::create(picture);
    shape->setAnchor(spec.anchor);
    fit(*shape, spec.height, spec.width);
    const std::shared_ptr<ClippingNode> mask = ClippingNode::create(shape);
    mask->setAlphaThreshold(spec.threshold);
    dress(*mask, spec);
    mask->setCascadeOpacity(true);
    mask->setPosition(spec.at * _unit);
    return *_parent.addChild(mask, spec.z, std::move(name));
}

TextField& Canvas::field(std::string name, const std::string& placeholder, const Spec& spec) const {
    const std::shared_ptr<TextField> field = TextField::create(placeholder, fontOf(spec));
    fit(*field, spec.height);
    // After `fit`, because the width has to be divided by the scale: 0.5 of a unit of 1000 at
    // scale 0.5 needs a content width of 1000.
    if (spec.width > 0) field->setContentSize(spec.width * _unit / field->scaleX(), field->height());
    dress(*field, spec);
    field->setAnchor(spec.anchor);
    field->setPosition(spec.at * _unit);
    field->setTextColor(spec.color);
    field->setAlignment(spec.align);
    return *_parent.addChild(field, spec.z, std::move(name));
}

Layout& Canvas::shade(int opacity) const {
    // The factor outweighs small parents: below one scaled to 0.001 the layer is still 200 screens
    // wide.
    const std::shared_ptr<Layout> layer = Layout::create(visibleSize() * Everywhere);
    layer->setAnchor(Center);
    layer->setBackground(Black, opacity);
    layer->setTouchEnabled(true);
    utils::blockGestures(*layer, true);
    layer->setPosition(_parent.contentSize().center());
    return *_parent.addChild(layer, 0, "BLOCKTOUCHLAYER");
}

Skeleton* Canvas::figure(std::string name, const std::string& path, const std::string& animation, const Spec& spec,
                         bool loop) const {
    const std::shared_ptr<Skeleton> figure = Skeleton::create(path + ".json", path + ".atlas");
    // Files that don't load give null, and nothing is added, so callers have to test the result.
    if (!figure) return nullptr;
    figure->setPosition(spec.at * _unit);
    const float height = figure->dataSize().height;
    if (spec.height > 0 && height > 0) figure->setScale(spec.height * _unit / height);
    // A given `scale` wins over the height. Without either, or when the figure's data has no
    // height, the figure keeps its own scale.
    if (spec.scale > 0) figure->setScale(spec.scale * _unit);
    // After the scales above, which would otherwise undo the changed sign.
    if (spec.mirrored) figure->setScaleX(-figure->scaleX());
    dress(*figure, spec);
    if (!animation.empty()) figure->setAnimation(spec.track, animation, loop);
    return _parent.addChild(figure, spec.z, std::move(name));
}

Particles* Canvas::particles(std::string name, const std::string& plist, const Spec& spec) const {
    const std::shared_ptr<Particles> particles = Particles::create(plist);
    // As with `figure`, a failed load gives null and adds nothing.
    if (!particles) return nullptr;
    dress(*particles, spec);
    particles->setPosition(spec.at * _unit);
    if (spec.scale > 0) particles->setScale(spec.scale * _unit);
    return _parent.addChild(particles, spec.z, std::move(name));
}

void Canvas::row(std::vector<Node*> nodes, float gap) const { utils::setNodesHCenter(std::move(nodes), gap * _unit); }

// Lets a label that isn't part of the button grow while the button is held. Both scales are
// computed here once, so the label needs its final text and scale before the call.
void Canvas::pressTogether(Button& button, Label& label) const {
    constexpr float Growth = 0.005f;
    // The growth is a length rather than a factor, so small and large labels gain the same: with a
    // unit of 1000, a label 50 high at 0.8 goes to 0.8 + 5 / 50 = 0.9, which is 45 instead of 40.
    const float still = label.scale(), held = still + Growth * _unit / label.height();
    // Held weakly, as the label may be gone while the button still takes presses.
    button.onPress([label = label.weak<Label>(), still, held](Widget::Press press, const Touch&) {
        const std::shared_ptr<Label> shown = label.lock();
        // Moves change nothing; whatever else ends the press brings the old scale back.
        if (shown && press != Widget::Press::Moved) shown->setScale(press == Widget::Press::Began ? held : still);
    });
}

void colorLetters(Label& label, const std::string& part, Color color) {
    const int start = utils::strFind(label.text(), part), length = utils::strLen(part);
    // A part that isn't found gives a negative start, and the loop doesn't run. A start of 3 and a
    // length of 2 color the letters 3 and 4.
    for (int i = start; start >= 0 && i < start + length; ++i) label.setLetterColor(i, color);
}
