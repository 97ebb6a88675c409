/*
 * Shows one icon for each entry of g_itemChoosenVec, in the list's order: the row appears at
 * double size in the middle, flies to the corner, and is emptied and filled anew from the list by
 * refreshItem.
 */
#include "levelui/TopLeftResourceLayout_UI.h"

#include "frame/globals/LevelChoice.h"
#include "frame/windows/Canvas.h"

bool TopLeftResourceLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    _atlasGroup = "TopLeftResourceLayout";
    _extraAtlases = {"Temp_TopLeftResourceLayout_UI"};
    loadAssets();

    constexpr Vec2 Start{0.62f, 0.5f};
    constexpr float Flight = 0.429f;
    const Canvas c(*this);
    _row = &c.box("TopLeftResourceLayout",
                  {.at = Start, .height = 0.102f, .width = 0.314f, .anchor = {0, 1}, .z = 9, .opacity = 0});
    showIcons(0.08f);
    _row->setScale(2);
    ActionPtr toCorner = bezierTo(Flight, c.point(Start), c.point({0.3f, 0.7f}), c.point({0, 1}));
    // The row stays transparent for 2.8 seconds, fades in and stands for a moment; then the flight
    // and the shrinking to scale 1 run together for 0.429 seconds.
    _row->runAction(sequence(delay(2.8f), fadeIn(0.495f), delay(0.33f),
                             easeInOut(spawn(std::move(toCorner), scaleTo(Flight, 1)), 1.5f)));
    return true;
}

void TopLeftResourceLayout_UI::refreshItem() { showIcons(0.06f); }

void TopLeftResourceLayout_UI::showIcons(float step) {
    _row->removeAllChildren();
    float x = 0.06f;
    for (const int prop : g_itemChoosenVec) {
        Canvas(*_row).item("icon1", "useIconItem" + std::to_string(prop) + ".png",
                           {.at = {x, 0.051f}, .height = 0.08f, .z = 1});
        x += step;
    }
}
