/*
 * Builds a bubble as one named box in a window: a mask that takes taps beside it, a panel that
 * touches the tip, and on the panel a board and its rows. The constructor makes the box and the
 * panel; board() or boardFor() and row() then fill the panel. The object is only a handle, and the
 * nodes stay in the window's tree when it goes.
 */
#include "events/RewardFloat.h"

#include "events/EventWindow.h"

RewardFloat::RewardFloat(Node& window, const Spec& spec) {
    Layout& root = Canvas(window).box(spec.name, {.z = 99});
    const Canvas c(root);
    const auto close = [&root] { root.removeFromParent(); };
    if (spec.beside != Stays) {
        const Size twice = c.room() * 2;
        c.panel("mask", {.at = c.middle(), .height = twice.height, .width = twice.width}, close)
            .setSwallowTouches(spec.beside == Closes);
    }
    _panel = &c.box("layout", {.at = spec.tip,
                               .height = spec.size.height,
                               .width = spec.size.width,
                               .anchor = {0.5f, spec.hangs ? 1.f : 0.f},
                               .z = 1});
    if (spec.gift) c.panel("closeLayout", {.at = *spec.gift, .height = 0.196f, .width = 0.111f, .z = 2}, close);
}

// The factor grows by 0.23 with each row: three rows make it 1 and give ownHeight itself, one row
// makes it 0.54, which is about 0.231 by default.
void RewardFloat::boardFor(size_t rows, const std::string& picture, float ownHeight) const {
    board(picture, ownHeight * (0.31f + 0.23f * float(rows)), ownHeight);
}

void RewardFloat::board(const std::string& picture, float height, float ownHeight) const {
    const Canvas c = canvas();
    // The panel's anchor serves again, so a board lower than the panel still keeps to the edge at
    // the tip.
    const Vec2 tip = _panel->anchor();
    c.picture("bg", picture,
              {.at = {c.middle().x, c.room().height * tip.y},
               .height = height,
               .width = c.room().width,
               .anchor = tip,
               .slices = {0.2f, 0.25f, 0.6f, 0.5f},
               .slicedHeight = ownHeight});
}

void RewardFloat::row(int index, float y, const RewardRow& row, const RowLook& look) const {
    const Canvas c(canvas().box(numbered("item", index),
                                {.at = {canvas().middle().x, y}, .height = 0.087f, .width = 0.2555f, .z = 1}));
    const Vec2 slot = c.middle() - Vec2{0.068f, 0};
    c.picture("bg", look.picture, {.at = slot, .height = 0.087f});
    c.item(look.iconName, row.icon, {.at = slot, .longer = look.iconSize, .z = 1});
    c.text(look.countName, row.count,
           {.at = c.middle() - Vec2{0.01f, 0},
            .height = 0.04f,
            .anchor = {0, 0.5f},
            .z = 1,
            .font = look.font,
            .color = {51, 51, 51}});
}
