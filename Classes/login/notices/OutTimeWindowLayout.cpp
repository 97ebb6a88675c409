/*
 * Loads its atlas and then bounces in a panel with a warning title, the text on play time and a
 * single button. That button is wired straight to `director::end`, so the window has no way back
 * to the game.
 */
#include "login/notices/OutTimeWindowLayout.h"

#include "account/Panels.h"
#include "engine/stage/Director.h"
#include "frame/services/Pictures.h"

bool OutTimeWindowLayout::init() {
    if (!BaseLayout::init()) return false;
    loadAtlas("OutTimeWindowLayout_Sprite");
    createOutTimeWindow();
    return true;
}

void OutTimeWindowLayout::createOutTimeWindow() {
    const Canvas window(*this);
    Layout& panel = window.box("prompt3", {.at = window.middle(), .height = 0.682f, .width = 1.023f, .z = 1});
    panels::bounceIn(panel);
    const Canvas c = window.in(panel);
    const float middle = c.middle().x;
    c.picture("base", "OutTimeWindowLayout_base1.png", {.at = c.middle(), .height = 0.682f, .z = 1});
    c.text("titleLabel", panels::warningTitle(), {.at = {middle, 0.595f}, .height = 0.052f, .z = 2, .color = Black});
    // Two thirds of the way up the panel: 0.682 * 2 / 3 is about 0.455.
    panels::playTimeText(c, {middle, 0.682f * 2 / 3});
    panels::titledButton(c, "btn1", "OutTimeWindowLayout_normalBtn.png", panels::Understood,
                         {.at = {middle, 0.174f}, .height = 0.096f, .z = 2}, director::end);
}
