/*
 * Stands in for an ad video with a countdown on a dimmed screen. init builds the mask and the
 * caption, and a timer calls secTimeOut each second until the window goes and AdManager pays the
 * pending reward. The seconds left are a global and the tip-only mode is a static flag, so windows
 * open at the same time share both.
 */
#include "frame/services/AdsTestLayout.h"

#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/services/AdManager.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TipsLayout.h"
#include "frame/windows/shieldLayer.h"

namespace {

constexpr int Seconds = 7;
constexpr int ShieldZ = 999999;
constexpr int InFront = 1410065407;

std::string caption(bool counts) {
    const std::string seconds = std::to_string(g_ads_remainTime) + getLanTextByCode("gui_Select_Level_Label_Second");
    return getLanTextByCode("gui_Main_Interface_Label_Ad") + (counts ? seconds : "");
}

}  // namespace

bool AdsTestLayout::_isJustAdLoadTip = false;

bool AdsTestLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(Size{1.233f, 0.954f} * unitHeight());
    setAnchor(Center);
    g_ads_remainTime = Seconds;

    const Canvas c(*this);
    // Twice the window's own size, so the dimming reaches beyond its edges.
    Layout& mask = c.box("mask", {.at = c.middle(), .height = 2 * 0.954f, .width = 2 * 1.233f});
    mask.setBackground(Black, 204);
    mask.setTouchEnabled(true);
    c.text("timeOutLabel", caption(!_isJustAdLoadTip),
           {.at = c.middle(),
            .height = 0.12f,
            .z = 2,
            .font = {Fonts::Title, 12},
            .color = {253, 244, 211, 255},
            .outline = {1, {89, 44, 12, 255}}});
    // In tip-only mode no timer starts, so the window neither closes itself nor gives a reward.
    if (!_isJustAdLoadTip) schedule("secTimeOut", 1, [this](float) { secTimeOut(); });
    return true;
}

void AdsTestLayout::secTimeOut() {
    // Counting from 7, the first tick shows 6 and the seventh shows 0 and ends it.
    --g_ads_remainTime;
    child<Label>("timeOutLabel")->setText(caption(true));
    if (g_ads_remainTime > 0) return;
    removeFromParent();
    // AdManager waits a moment before it pays, so the reward's callback runs after this window has
    // left the scene.
    AdManager::getInstance()->sdkPlay();
}

void AdsTestLayout::showOver(Node& parent) {
    const Canvas c(parent);
    Node& shield = c.put("shieldLayerAds", shieldLayer::create(), {.at = c.middle(), .z = ShieldZ});
    // The window lies one layer above its shield and takes it along on leaving. The callback holds
    // the shield by plain reference, hence the tie to its being on stage.
    c.put("AdsTestLayout", create(), {.at = c.middle(), .z = ShieldZ + 1})
        .setExitCallback(whileOnStage(shield, [&shield] { shield.removeFromParent(); }));
}

void AdsTestLayout::playAd(const std::string&) {
    Scene* const scene = runningScene();
    if (!scene) return;
    const std::shared_ptr<AdsTestLayout> window = create();
    window->setPosition(scene->contentSize().center());
    scene->addChild(window, InFront, "TestAdLayout");
}

void AdsTestLayout::justShowAdTip(bool justTip) {
    // Set before the window is created, because init reads it.
    _isJustAdLoadTip = justTip;
    playAd();
}

void AdsTestLayout::TipsLayer(const std::string& text) {
    const std::shared_ptr<TipsLayout> tip = TipsLayout::create(text, 0.1f);
    tip->setPosition(contentSize().center());
    addChild(tip, 999999, "mainUILayout");
}
