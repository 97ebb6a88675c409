/*
 * Moves a large inner container behind a clipped view, and lays out lists in it. `_offset` says
 * how far the content has gone from its upper left corner; `fit` and `moveTo` turn it into the
 * container's position. Fingers, glides, timed scrolls and jumps all end in `moveTo`, which tells
 * the handler. `_motion` says which of them is at work, and `update` is scheduled only while there
 * is one. A list measures its items, sets the inner size from them and places them from the top or
 * the left.
 */
#include "engine/widgets/ScrollView.h"

#include "engine/render/FillBox.h"

namespace engine {
namespace {

constexpr float Drag = 4;   // how fast a glide slows down, a second
constexpr float Still = 5;  // slower glides end, points a second
constexpr float SpringSeconds = 0.2f;

}  // namespace

// Passes on that children came or went, since they are added here and not to the view itself.
struct ScrollView::Content : Layout {
    void onChildrenChanged() override {
        if (auto* view = dynamic_cast<ScrollView*>(parent())) view->contentChanged();  // it may be gone
    }
};

ScrollView::ScrollView() {
    setClipping(true);
    setTouchEnabled(true);
}

bool ScrollView::init() {
    const auto content = make<Content>();
    // Must come before `_inner` is set: until then `container` is the view itself, afterwards it
    // would be the content.
    addChild(content);
    _inner = content;
    fit();
    return true;
}

// --- Sizes --------------------------------------------------------------------------------------------------------

void ScrollView::setInnerSize(Size size) {
    _wanted = size;
    fit();
}

void ScrollView::setDirection(Direction direction) {
    _direction = direction;
    contentChanged();
}

void ScrollView::onResized() { fit(); }

// Keeps the content at least as large as the view, so `way` is never negative and the clamps have
// valid bounds. A timed scroll under way gets its ends corrected too, so that it can't run past
// content that has shrunk. The handler isn't called from here.
void ScrollView::fit() {
    if (!_inner) return;
    _inner->setContentSize(std::max(_wanted.width, width()), std::max(_wanted.height, height()));
    _offset = within(_offset);
    _timed.from = within(_timed.from);
    _timed.to = within(_timed.to);
    // y grows upwards, but the offset counts from the top: for a view 300 high with content 1000
    // high, offset 0 gives -700, where the upper edges meet, and offset 700 gives 0, where the
    // lower ones do.
    _inner->setPosition(-_offset.x, height() - _inner->height() + _offset.y);
}

Vec2 ScrollView::way() const { return {_inner->width() - width(), _inner->height() - height()}; }

Vec2 ScrollView::within(Vec2 offset) const {
    const Vec2 most = way();
    return {std::clamp(offset.x, 0.f, most.x), std::clamp(offset.y, 0.f, most.y)};
}

Vec2 ScrollView::percent() const {
    const Vec2 most = way();
    return {most.x > 0 ? _offset.x / most.x * 100 : 0, most.y > 0 ? _offset.y / most.y * 100 : 0};
}

// --- Moving -------------------------------------------------------------------------------------------------------

void ScrollView::onScroll(std::function<void()> handler) {
    _onScroll = handler ? std::make_shared<const std::function<void()>>(std::move(handler)) : nullptr;
}

// Doesn't clamp, because a bouncing drag goes beyond the ends; callers clamp where they need it.
// The handler runs last, when offset and position agree, and from a copy, so it may replace
// itself.
void ScrollView::moveTo(Vec2 offset) {
    if (offset == _offset) return;
    _offset = offset;
    _inner->setPosition(-_offset.x, height() - _inner->height() + _offset.y);
    if (const auto handler = _onScroll) (*handler)();
}

void ScrollView::move(Motion motion) {
    _motion = motion;
    if (motion == Motion::None)
        unscheduleUpdate();
    else
        scheduleUpdate();
}

void ScrollView::jumpTo(float percentX, float percentY) {
    stopScrolling();
    // Lets a list measure items that have just changed before `way` is read; otherwise a jump to
    // the bottom could stop short of them.
    contentChanged();
    const Vec2 most = way();
    moveTo(within({most.x * percentX / 100, most.y * percentY / 100}));
}

void ScrollView::scrollTo(float percentX, float percentY, float seconds, bool slowsDown) {
    // Also keeps `update` from dividing by a duration of zero.
    if (seconds <= 0) return jumpTo(percentX, percentY);
    contentChanged();
    const Vec2 most = way();
    follow(within({most.x * percentX / 100, most.y * percentY / 100}), seconds, slowsDown);
}

void ScrollView::follow(Vec2 target, float seconds, bool slowsDown) {
    _timed = {_offset, target, 0, seconds, slowsDown};
    move(Motion::Timed);
}

void ScrollView::stopScrolling() {
    _speed = _dragged = {};
    move(Motion::None);
}

void ScrollView::update(float seconds) {
    if (seconds <= 0) return;
    switch (_motion) {
        case Motion::None:
            break;
        case Motion::Held:
            // Averages the speed so far with this frame's: 10 points in 0.02 seconds are 500 a
            // second, and from rest that gives 250. While the finger stays still the speed halves
            // each frame, so a swipe that pauses before the release hardly glides.
            _speed = (_speed + _dragged / seconds) / 2;
            _dragged = {};
            break;
        case Motion::Glide:
            glide(seconds);
            break;
        case Motion::Timed: {
            _timed.elapsed += seconds;
            const float part = std::min(_timed.elapsed / _timed.seconds, 1.f), rest = 1 - part;
            // Stops before the last move, so that a new scroll started by the handler isn't
            // cancelled. The end is then taken exactly from `_timed.to`. When slowing down, half
            // the time covers 1 - 0.125, or 87.5 percent, of the way.
            if (part >= 1) stopScrolling();
            moveTo(part >= 1
                       ? _timed.to
                       : _timed.from + (_timed.to - _timed.from) * (_timed.slowsDown ? 1 - rest * rest * rest : part));
            break;
        }
    }
}

void ScrollView::glide(float seconds) {
    const Vec2 wanted = _offset + _speed * seconds, possible = within(wanted);
    // The exponential makes the slowdown the same at any frame rate; a second leaves about 2
    // percent of the speed. An axis that hits its end stops, while the other glides on.
    _speed = _speed * std::exp(-Drag * seconds);
    if (wanted.x != possible.x) _speed.x = 0;
    if (wanted.y != possible.y) _speed.y = 0;
    if (_speed.length() < Still) stopScrolling();
    moveTo(possible);
}

// --- Fingers ------------------------------------------------------------------------------------------------------

bool ScrollView::scrollsBy(Vec2 by) const {
    // Turns the movement into the view's own coordinates, so its scale and rotation count. The
    // longer axis decides, a tie counting as upright, and with bounce even content that fits takes
    // the drag.
    const Vec2 most = way(), local = toLocal(toWorld({}) + by);
    const bool across = _direction == Direction::Horizontal || _direction == Direction::Both;
    const bool upright = _direction == Direction::Vertical || _direction == Direction::Both;
    return std::abs(local.x) > std::abs(local.y) ? across && (most.x > 0 || _bounces)
                                                 : upright && (most.y > 0 || _bounces);
}

void ScrollView::touched() { stopScrolling(); }

void ScrollView::drag(const Touch& touch) {
    if (_motion != Motion::Held) move(Motion::Held);
    const Vec2 finger = toLocal(touch.position) - toLocal(touch.previous);
    // Content follows the finger: a finger going left or up makes the offset grow.
    Vec2 by{-finger.x, finger.y};
    if (_direction == Direction::Vertical) by.x = 0;
    if (_direction == Direction::Horizontal) by.y = 0;
    const Vec2 wanted = _offset + by, possible = within(wanted);
    // Adds the finger's whole way, even where the content follows by half or not at all; `update`
    // makes the speed of it.
    _dragged += by;
    if (wanted == possible || !_bounces) return moveTo(possible);
    moveTo(_offset + by / 2);  // beyond the ends it follows unwillingly
}

void ScrollView::letGo() {
    // Comes first and without asking for a drag: a touch may have stopped the spring halfway, and
    // the content must still return.
    if (const Vec2 end = within(_offset); end != _offset) return follow(end, SpringSeconds, true);
    if (_motion != Motion::Held) return;
    if (_glides && _speed.length() > Still)
        move(Motion::Glide);
    else
        stopScrolling();
}

// --- Drawing ------------------------------------------------------------------------------------------------------

void ScrollView::visit(Renderer& renderer, const DrawState& above) {
    Layout::visit(renderer, above);
    // Drawn after the content, so the bars lie on top.
    if (_barVisible && isScrolling() && isVisible()) drawBars(renderer, stateUnder(above));
}

void ScrollView::drawBars(Renderer& renderer, const DrawState& state) const {
    constexpr float Thick = 2, Gap = 2;
    const Color color = premultiplied(Color{60, 60, 60, 140} * state.tint);
    const Size view = contentSize(), all = innerSize();
    if (all.height > view.height) {
        // The bar is to the view as the view is to the content: 300 of 1200 points give 75. Its y
        // goes from 225 at the top to 0 at the bottom.
        const float length = view.height * view.height / all.height;
        const float y = (view.height - length) * (1 - percent().y / 100);
        fillBox(renderer, state.world, {view.width - Thick - Gap, y, Thick, length}, color);
    }
    if (all.width > view.width) {
        const float length = view.width * view.width / all.width;
        fillBox(renderer, state.world, {(view.width - length) * percent().x / 100, Gap, length, Thick}, color);
    }
}

// --- ListView -----------------------------------------------------------------------------------------------------

bool ListView::init() {
    keepArranged();
    return ScrollView::init();
}

void ListView::onCleanup() {
    ScrollView::onCleanup();
    // Asked for again, so that a list used once more after its cleanup still arranges itself every
    // frame.
    keepArranged();
}

void ListView::keepArranged() {
    schedule("arrange", 0, [this](float) { arrange(); });
}

std::vector<Widget*> ListView::items() const {
    std::vector<Widget*> items;
    for (const auto& child : children()) {
        if (Widget* item = child->asWidget()) items.push_back(item);
    }
    // Sorted by arrival, whatever order `children` has. The pointers are borrowed and hold only as
    // long as the items do.
    std::ranges::sort(items, {}, &Node::arrival);
    return items;
}

void ListView::setGap(float gap) {
    _gap = gap;
    arrange();
}

void ListView::setPadding(float left, float top, float right, float bottom) {
    _left = left, _top = top, _right = right, _bottom = bottom;
    arrange();
}

void ListView::onResized() {
    ScrollView::onResized();
    arrange();
}

void ListView::arrange() {
    const std::vector<Widget*> items = this->items();
    if (items.empty() && !_hadItems) return;  // whoever uses it as a plain view sets the inner size
    _hadItems = true;

    const auto sizeOf = [](const Widget& item) {
        // A mirrored item has a negative scale but takes up as much room.
        return Size{item.width() * std::abs(item.scaleX()), item.height() * std::abs(item.scaleY())};
    };
    const bool row = direction() == Direction::Horizontal;
    Size all{_left + _right, _top + _bottom};
    for (const Widget* item : items) (row ? all.width : all.height) += row ? sizeOf(*item).width : sizeOf(*item).height;
    if (!items.empty()) (row ? all.width : all.height) += _gap * float(items.size() - 1);
    // Three items 40 high with gaps of 10 and paddings of 5 need 150. Only a changed sum is passed
    // on, as this runs every frame.
    if (all != _arranged) setInnerSize(_arranged = all);

    // Read after the size was set, for `fit` may have made it larger than `all`.
    const Size inner = innerSize();
    float at = row ? _left : _top;
    for (Widget* item : items) {
        const Size size = sizeOf(*item);
        // What a row leaves free in height, halved above and below: in 100 points with paddings of
        // 10 and 20, an item 50 high has 20 to spare and starts at 30.
        const float spare = inner.height - _top - _bottom - size.height;
        const Vec2 corner = row ? Vec2{at, inner.height - _top - size.height - spare / 2}
                                : Vec2{_left, inner.height - at - size.height};
        // A position names the anchor and not the corner, so the anchor's share of the scaled size
        // is added.
        const Vec2 place{corner.x + size.width * item->anchor().x, corner.y + size.height * item->anchor().y};
        if (place != item->position()) item->setPosition(place);
        at += (row ? size.width : size.height) + _gap;
    }
}

}  // namespace engine
