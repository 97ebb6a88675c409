/*
 * Counts down once a second in g_ads_remainTime, over a dimmed mask that takes the touches. At
 * zero the layer removes itself and hands over to AdManager.
 */
#include "frame/AdsTestLayout.h"

#include "frame/AdManager.h"
#include "frame/Canvas.h"
#include "frame/Globals.h"
#include "frame/Texts.h"

namespace {

constexpr int Seconds = 7;

std::string caption() {
    return getLanTextByCode("gui_Main_Interface_Label_Ad") + std::to_string(g_ads_remainTime) +
           getLanTextByCode("gui_Select_Level_Label_Second");
}

}  // namespace

bool AdsTestLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(Size{1.233f, 0.954f} * unitHeight());
    setAnchor(Center);
    g_ads_remainTime = Seconds;

    const Canvas c(*this);
    // Twice the layer's size and centred on it, so the dimming reaches beyond the layer's edges.
    Layout& mask = c.box("mask", {.at = c.middle(), .height = 2 * 0.954f, .width = 2 * 1.233f});
    mask.setBackground(Black, 204);
    mask.setTouchEnabled(true);
    c.text("timeOutLabel", caption(),
           {.at = c.middle(),
            .height = 0.12f,
            .z = 2,
            .font = {Fonts::Title, 12},
            .color = {253, 244, 211, 255},
            .outline = {1, {89, 44, 12, 255}}});
    schedule("secTimeOut", 1, [this](float) { secTimeOut(); });
    return true;
}

void AdsTestLayout::secTimeOut() {
    --g_ads_remainTime;
    child<Label>("timeOutLabel")->setText(caption());
    if (g_ads_remainTime > 0) return;
    // This may release the layer, so nothing after it may use a member.
    removeFromParent();
    AdManager::getInstance()->sdkPlay();
}
