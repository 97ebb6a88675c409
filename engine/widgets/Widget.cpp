/*
 * Turns the steps of a touch into a held look and calls to handlers, and adds a box that can be
 * coloured and can clip. Touches enter through press, which records the touch and whether the
 * widget is held, then hands on to the overridable pressed. Switching off touch, disabling or
 * hiding a widget cancels a touch in progress, while leaving the stage drops it without a call.
 */
#include "engine/widgets/Widget.h"

#include "engine/render/FillBox.h"
#include "engine/stage/Director.h"
#include "engine/stage/NodeTasks.h"
#include "engine/stage/RecentTaps.h"

namespace engine {

Widget::Widget() {
    setAnchor(Center);
    setCascadeOpacity(true);
    setCascadeColor(true);
}

void Widget::setTouchEnabled(bool on) {
    if (on == _touchEnabled) return;
    _touchEnabled = on;
    // Forgets an earlier pause, so a widget that is given touch while paused does take touches.
    _touchPaused = false;
    if (!on && touches::release(*this)) press(Press::Cancelled, _touch, false);
}

void Widget::setEnabled(bool on) {
    if (on == _enabled) return;
    _enabled = on;
    lookChanged();
    if (!on && touches::release(*this)) press(Press::Cancelled, _touch, false);
}

void Widget::setCostly() { _costlySince = director::time(); }

bool Widget::heeds(const Touch& touch) const {
    // The later moment counts: made costly at 10 and in sight since 12, it is judged from 12.
    return !_costlySince || recentTaps::canMean(touch, *this, std::max(*_costlySince, inSightSince()));
}

void Widget::onClick(Click click) { _click = click ? std::make_shared<const Click>(std::move(click)) : nullptr; }
void Widget::onPress(PressHandler press) {
    _press = press ? std::make_shared<const PressHandler>(std::move(press)) : nullptr;
}

bool Widget::hits(Vec2 world) const { return ownBox().contains(toLocal(world)); }

// Goes straight to press, past takesTouches and heeds, so it also works on a disabled widget.
void Widget::click() {
    const KeepRemoved keepRemoved;
    const Vec2 middle = toWorld(contentSize().center());
    const Touch touch{-1, middle, middle, middle};
    press(Press::Began, touch, true);
    press(Press::Ended, touch, true);
}

void Widget::pause() {
    Node::pause();
    _touchPaused = true;
}

void Widget::press(Press step, const Touch& touch, bool inside) {
    _touch = touch;
    // Ended and Cancelled let go even when the finger is inside. The look changes before the
    // handlers run, so isHeld is up to date in them.
    const bool held = inside && (step == Press::Began || step == Press::Moved);
    if (held != _held) {
        _held = held;
        lookChanged();
    }
    pressed(step, touch);
}

void Widget::pressed(Press step, const Touch& touch) {
    if (const auto handler = _press) (*handler)(step, touch);
    if (step != Press::Ended) return;
    // Read only now, so a click handler set by the press handler is the one called. The copies
    // keep each function alive if it replaces itself.
    if (const auto click = _click) (*click)();
}

// Silently: whoever takes a widget away needs no call from it.
void Widget::onExit() {
    touches::release(*this);
    if (!_held) return;
    _held = false;
    lookChanged();
}

void Widget::onHidden() {
    if (touches::release(*this)) press(Press::Cancelled, _touch, false);
}

// --- Layout -------------------------------------------------------------------------------------------------------

Layout::Layout() { setAnchor({}); }

std::shared_ptr<Layout> Layout::create(Size size) {
    std::shared_ptr<Layout> layout = create();
    layout->setContentSize(size);
    return layout;
}

void Layout::setBackground(Color color, int opacity) {
    // Clamped before the cast, which would wrap 300 round to 44.
    _background = color.withAlpha(uint8_t(std::clamp(opacity, 0, 255)));
}

void Layout::visit(Renderer& renderer, const DrawState& above) {
    if (!_clips || !isVisible()) return Widget::visit(renderer, above);
    const DrawState own = stateUnder(above);
    // With clipping on, nothing can show outside the box, so the children are skipped along with
    // it.
    if (!own.shows(ownBox())) return;
    renderer.beginBox(own.world, ownBox());
    Widget::visit(renderer, above.within(own.world.apply(ownBox())));
    renderer.endBox();
}

void Layout::draw(Renderer& renderer, const DrawState& state) {
    const Color color = premultiplied(_background * state.tint);
    if (color.a != 0 && state.shows(ownBox())) fillBox(renderer, state.world, {0, 0, width(), height()}, color);
}

}  // namespace engine
