// Fingers on the map: one pans it, and it glides on; two zoom it.
#include "engine/nodes/Sprite.h"
#include "engine/stage/Director.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/Touches.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr double DragTravel = 0.05;  // of the unit height; less is a tap
constexpr double LeastZoom = 0.5, MostZoom = 1.5;

constexpr const char* Inertia = "Inertia";
constexpr float GlideFrom = 3, GlideUntil = 0.01f;  // points a frame
constexpr float GlideDecay = 0.9f;

constexpr float CenteringSpeed = 600, ShortestCentering = 0.4f;

bool isWithin(Vec2 step, float reach) { return std::abs(step.x) <= reach && std::abs(step.y) <= reach; }

// A background that is too small for the screen lines up with its right or upper edge.
float limited(float offset, float overhang) { return std::max(std::min(offset, overhang / 2), -overhang / 2); }

}  // namespace

void MapLayout::setBlockTouch(bool block, float delay) {
    if (delay > 0) return utils::runInDelay([this, block] { _touchBlocked = block; }, delay, this);
    _touchBlocked = block;
}

void MapLayout::onTouchesBeganNew(const std::vector<Touch>& touches) {
    if (_touchBlocked) return;
    // Also sets panStep to zero, so a glide still under way ends at its next step unless a new
    // drag has set it again.
    _gesture = {.onEditingTile = _editMode && _edit && hitSp(*_edit->tile->sprite, touches.front())};
}

void MapLayout::onTouchesMovedNew(const std::vector<Touch>& touches) {
    if (_touchBlocked) return;
    // Adds up the path of all fingers, not the distance from the start, so moving to and fro
    // counts as well. At a unit height of 1000, more than 50 points make a drag, and it stays one
    // until the next touch begins.
    for (const Touch& touch : touches) _gesture.travel += touch.delta().length();
    if (_gesture.travel > unitHeight() * DragTravel) _gesture.dragging = true;
    if (!_gesture.dragging) return;

    if (touches.size() > 1) return pinch(touches[0], touches[1]);
    const Vec2 step = touches.front().delta();
    // Returns before panStep is set, so letting go of a tile starts no glide.
    if (_editMode && _edit && _gesture.onEditingTile) return moveChoosenTile(step);
    setPosition(safePosition(position() + step));
    _gesture.panStep = step;
}

void MapLayout::pinch(const Touch& first, const Touch& second) {
    const double now = first.position.distance(second.position), before = first.previous.distance(second.previous);
    const float from = zoom();
    // Fingers going from 100 to 120 points apart turn zoom 1 into 1.2; at 1.4 the result 1.68 is
    // held at 1.5. Fingers that were on one point leave the zoom alone, which avoids dividing by
    // zero.
    const float to = before > 0 ? float(std::clamp(now / before * from, LeastZoom, MostZoom)) : from;
    // The point between the fingers stays where it is.
    const Vec2 between = (first.position + second.position) / 2 - toWorld(contentSize().center());
    // The zoom is set before safePosition(), which reads it for its limits. From 1 to 1.2, a point
    // 100 right of the map's middle would drift to 120, so the map moves 20 left.
    setZoom(to);
    setPosition(safePosition(position() + between * ((from - to) / from)));
    saveMapTransformInfo();
}

void MapLayout::onTouchesEndedNew(const std::vector<Touch>& touches) {
    if (_touchBlocked) return;
    const bool swiped = _gesture.dragging && !isWithin(_gesture.panStep, GlideFrom);
    // A visited town can be panned and zoomed, but takes no taps.
    if (_mode == VisitedTown) return swiped ? startInertiaMove() : void();
    if (touches.size() > 1 || StoryTaskMgr::getInstance()->isGuideRuning()) return;
    if (!_gesture.dragging) return tap(touches.front());

    if (swiped) startInertiaMove();
    // While dragged, the tile follows the finger freely; here it snaps to the cell last found for
    // it.
    if (_editMode && _edit) setTileAtCertainTileCor(*_edit->tile, _edit->target);
    saveMapTransformInfo();
}

void MapLayout::startInertiaMove() {
    // Runs each frame. A last step of 10 points goes on with 9, 8.1 and so on, about 90 in all,
    // and ends in the 66th frame.
    schedule(Inertia, 0, [this](float) {
        _gesture.panStep = _gesture.panStep * GlideDecay;
        if (isWithin(_gesture.panStep, GlideUntil)) return stopInertia();
        setPosition(safePosition(position() + _gesture.panStep));
    });
}

void MapLayout::stopInertia() { unschedule(Inertia); }

// Measures from the position that puts the background's middle on the screen's middle. A
// background 2000 wide at zoom 1 on a screen of 1000 may move 500 either way from there.
Vec2 MapLayout::safePosition(Vec2 position) const {
    const Rect background = _background->boundingBox();
    const Size screen = visibleSize();
    const Vec2 centered = screen.center() + (contentSize().center() - background.center()) * zoom();
    const Vec2 offset = position - centered;
    return centered + Vec2{limited(offset.x, background.width * zoom() - screen.width),
                           limited(offset.y, background.height * zoom() - screen.height)};
}

void MapLayout::saveMapTransformInfo() const {
    settings::setFloat("mapXpos", position().x);
    settings::setFloat("mapYpos", position().y);
    settings::setFloat("mapScale", zoom());
}

void MapLayout::moveMapToCenterOfTile(const Sprite* sprite) {
    if (!sprite || !sprite->parent()) return;
    // A tile 200 right of the screen's middle moves the map 200 left, as far as the background's
    // edges allow.
    const Vec2 target = safePosition(visibleSize().center() + position() - toWorld(sprite->position()));
    // 900 points take 1.5 seconds; 60 would take 0.1 and are given 0.4.
    const float seconds = std::max(position().distance(target) / CenteringSpeed, ShortestCentering);
    utils::blockTouch(nullptr, seconds);  // ends by itself, also when the map doesn't last that long
    runAction(easeSineOut(moveTo(seconds, target)));
}

bool MapLayout::hitSp(const Sprite& sprite, const Touch& touch) const {
    // The box is in the map's coordinates, so the touch is converted into them; this takes care of
    // pan and zoom.
    return sprite.boundingBox().contains(toLocal(touch.position));
}
