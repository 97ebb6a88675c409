/*
 * Shows a line of text on a banner that rises, waits, rises on and removes itself. The layout is
 * as large as the window and stays where its maker puts it; the inner layer does the moving and
 * fading.
 */
#include "frame/windows/TipsLayout.h"

#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"

bool TipsLayout::init(const std::string& text, float seconds) {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    loadAtlas("WarnLayout_UI_Sprite");
    loadAtlas("TipsLayout_Base");

    const Canvas c(*this);
    const float middle = c.middle().x;
    Layout& layer = c.box("tipsLayout", {.at = {middle, 0.866f}, .height = 0.072f, .width = 0.986f});
    // Starts unseen, so that the fade-in has something to do.
    layer.setOpacity(0);

    const Canvas inside = c.in(layer);
    Sprite& banner = inside.picture("tipsBase", "TipsLayout_tipsBase.png", {.at = {0.493f, 0.036f}, .height = 0.072f});
    const Label& words = inside.text("titleLabel", text,
                                     {.at = {0.493f, 0.036f}, .height = 0.0365f, .z = 1, .font = {Fonts::Title, 60}});
    // Words wider than the banner widen it once, by half, at the same height.
    if (words.boundingBox().width > banner.boundingBox().width)
        banner.setContentSize(banner.width() * 1.5f, banner.height());

    const auto rise = [&](float to) { return moveTo(0.5f, c.point({middle, to})); };
    // The ways up and the fades take 1.5 seconds and the last pause 0.1, so a tip with `seconds`
    // at 0.1 lasts 1.7 in all.
    layer.runAction(sequence(spawn(rise(0.896f), fadeIn(0.5f)), rise(0.908f), delay(seconds),
                             spawn(rise(0.938f), fadeOut(0.5f)), delay(0.1f), call([this] { removeFromParent(); })));
    return true;
}
