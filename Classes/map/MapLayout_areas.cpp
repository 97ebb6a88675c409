// An area is opened: its colours come back, and sparks sweep over it.
#include "engine/base/Log.h"
#include "frame/windows/Canvas.h"
#include "map/MapLayout.h"

namespace {

constexpr int EffectZ = 999999;
constexpr float EffectSeconds = 2.97f;

struct Sweep {
    float seconds;
    float beyond;  // the area's left edge, in unit heights
};
constexpr Sweep Sweeps[] = {{3, 0}, {3, 0}, {3.2f, 0.02f}, {3.2f, 0.02f}};

// Not a view that takes touches: the map under it stays in the player's hand.
ScrollView& addView(Layout& holder, std::string name, const Canvas::Spec& spec) {
    ScrollView& view = Canvas(holder, 1).scroll(std::move(name), spec, Canvas::Direction::Horizontal);
    view.setTouchEnabled(false);
    return view;
}

void addParticle(Layout& holder) {
    const Canvas c(addView(holder, "particleSv", {.z = 9}), 1);
    // With a holder 500 wide and a unit height of 1000, sparks start at 490. The first pair
    // travels 500 to -10, the second 520 to -30, so both end just past the left edge.
    const Vec2 start{holder.width() - 0.01f * unitHeight(), holder.height() / 2};
    int number = 0;
    for (const Sweep& sweep : Sweeps) {
        const std::string n = std::to_string(++number);
        if (Particles* const sparks =
                c.particles("particle" + n, "mobrant_areaUnlock" + n + ".plist", {.at = start, .z = 9, .scale = 0.15f}))
            sparks->runAction(moveBy(sweep.seconds, {-holder.width() - sweep.beyond * unitHeight(), 0}));
    }
}

void svAction(Layout& holder) {
    ScrollView& view = addView(holder, "greySv", {.anchor = {0, 0.5f}, .z = 2});
    // Works from the full size, captured once: a part of 0.25 leaves 300 of 400. Taking the
    // current width instead would shrink it more with each step.
    const auto shrink = [&view, size = view.contentSize()](float part) {
        view.setContentSize(size.width * (1 - part), size.height);
    };
    holder.runAction(
        sequence(tween(EffectSeconds, shrink), call([] { log::debug("112501 sv remove from parent"); }), removeSelf()));
}

// An empty box means nothing was measured yet. Starting from a zero Rect would pull the origin
// into the union.
void widen(std::optional<Rect>& box, const Rect& by) { box = box ? box->united(by) : by; }

}  // namespace

void MapLayout::unlockBigArea(int area) {
    log::debug(" u touched unlockbigarea");
    if (_land.isOpened(area)) return;
    std::optional<Rect> pictures, places;
    for (const Tile& tile : findAll(_placed, &mapTileClass::areaId, area)) {
        // Set first, since showColours() is static and knows just what the tile itself says.
        tile->touchable = true;
        showColours(*tile);
        widen(pictures, tile->sprite->boundingBox());
        widen(places, {tile->sprite->position().x, tile->sprite->position().y, 0, 0});
    }
    _land.open(area);

    // An area without placed tiles gives an empty box; the effect then runs on a holder of no
    // size.
    const Rect box = pictures.value_or(Rect{}), spread = places.value_or(Rect{});
    Layout& holder =
        Canvas(*this, 1).put("buildingLayout", Layout::create(box.size()), {.at = box.center(), .z = EffectZ});
    svAction(holder);
    addParticle(holder);
    log::debug("1122 %0.2f,%0.2f,%0.2f,%0.2f", spread.minX(), spread.maxX(), spread.minY(), spread.maxY());
}
