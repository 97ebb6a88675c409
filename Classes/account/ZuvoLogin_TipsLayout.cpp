#include "account/ZuvoLogin_TipsLayout.h"

#include "account/Panels.h"

bool ZuvoLogin_TipsLayout::init(const std::string& text) {
    if (!BaseLayout::init()) return false;
    createTipsLayer(text);
    return true;
}

void ZuvoLogin_TipsLayout::createTipsLayer(const std::string& text) {
    const Canvas tip(*this);
    const float x = tip.middle().x;
    Layout& banner = tip.box("tipsLayout", {.at = {x, 0.866f}, .height = 0.072f, .width = 0.986f, .opacity = 0});
    const Canvas c = tip.in(banner);
    Sprite& base = c.picture("tipsBase", "LoginScreenLayout_tipsBase.png", {.at = c.middle(), .height = 0.072f});
    const Label& label =
        c.text("titleLabel", text, {.at = c.middle(), .height = 0.0365f, .z = 1, .font = {panels::Letters, 10}});
    if (label.boundingBox().width > base.boundingBox().width) base.setScaleX(base.scaleX() * 1.5f);

    const auto rise = [&](float y) { return moveTo(0.5f, c.point({x, y})); };
    banner.runAction(sequence(spawn(rise(0.896f), fadeIn(0.5f)), rise(0.908f), spawn(rise(0.938f), fadeOut(0.5f)),
                              delay(0.1f), call([this] { removeFromParent(); })));
}
