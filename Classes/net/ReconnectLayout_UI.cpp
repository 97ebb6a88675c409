/*
 * Builds the windows for a broken link and keeps them single on the running scene. The static
 * methods check the scene for a window's name, create a node, fill it with one of the three
 * contents and hand it to `utils::popupLayout` under that name. The waiting and the failed window
 * share a name, so they take each other's place; the one for the end of the game has its own. A
 * press in the failed window leads through `retry` to `ConnectionMgr`, one in the last window
 * through `closeBtnTouch` to the end of the director.
 */
#include "net/ReconnectLayout_UI.h"

#include "engine/stage/Director.h"
#include "frame/basics/Texts.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"
#include "net/ConnectionMgr.h"

namespace {

// The names are also the test for an open window: the static methods look for a child of the scene
// that is called so.
constexpr const char* Window = "ReconnectingLayout";
constexpr const char* TipWindow = "ReconnectLayout_UI";
constexpr Color Brown{164, 80, 25};

}  // namespace

bool ReconnectLayout_UI::init() {
    loadAtlas("ReconnectLayout0");
    return CommonLoadingLayout::init();
}

void ReconnectLayout_UI::createReconnectingLayout() { createContent(getStartLanTextByCode("gui_NetworkConnecting")); }

void ReconnectLayout_UI::createReconnectFailedLayout() {
    const Canvas window(*this);
    const Canvas c = window.in(window.box("content", {.z = 1}));
    c.shade(178);
    c.picture("bg", "ReconnectFailedLayout_bg.png", {.at = {0.889f, 0.598f}, .height = 0.44f});
    // Closing means trying again, just as confirming does: no button here dismisses the window
    // without a new attempt.
    c.button("closeBtn", "ReconnectFailedLayout_closeBtn.png", {.at = {1.099f, 0.766f}, .height = 0.044f},
             [this] { retry(); });
    c.text("title", getLanTextByCode("gui_connectFailed"),
           {.at = {0.889f, 0.768f}, .height = 0.065f, .font = Fonts::Round, .outline = {2, Brown}});
    c.text("content", getLanTextByCode("gui_Network_Loading_Label_Connection_Failed"),
           {.at = {0.889f, 0.609f},
            .height = 0.046f,
            .font = Fonts::Round,
            .color = Black,
            .align = Align::Center,
            .wrap = 0.425f,
            .sample = "占位"});
    c.button("confirmBtn", "ReconnectFailedLayout_confirmBtn.png", {.at = {0.889f, 0.446f}, .height = 0.087f},
             [this] { retry(); });
    c.text("confirmTxt", getLanTextByCode("gui_Network_Loading_Btn_Retry"),
           {.at = {0.889f, 0.455f}, .height = 0.065f, .font = Fonts::Round, .outline = {1, {180, 60, 60}}});
}

// Refills this same node, which therefore keeps its place and name on the scene. The waiting
// content comes first, so that whatever `onUserRetry` does to the window at once isn't overwritten
// by it.
void ReconnectLayout_UI::retry() {
    createReconnectingLayout();
    ConnectionMgr::getInstance()->onUserRetry();
}

void ReconnectLayout_UI::createReconnectTipLayout() {
    // Filled already: a second call adds no second box and plays no sound.
    if (child("reconnectTipLayout")) return;
    AudioMgr::playEffect("se_ui_appear_1.mp3");
    const Canvas window(*this);
    // The places below are measured in the box: the base picture at height 0.243 is in the middle,
    // as the box is 0.486 high.
    const Canvas c =
        window.in(window.box("reconnectTipLayout", {.at = window.middle(), .height = 0.486f, .width = 0.732f, .z = 9}));
    c.picture("bgBase", "ReconnectLayout_Base22.png", {.at = {0.363f, 0.243f}, .height = 0.486f, .z = 1});
    c.text("titleLabel", getLanTextByCode("gui_Network_Loading_Title_Warning"),
           {.at = {0.149f, 0.426f}, .height = 0.064f, .z = 2, .font = {Fonts::Title, 10}, .outline = {1, Brown}});
    c.text("word", getLanTextByCode("gui_Network_Loading_Label_Connection_Failed"),
           {.at = {0.366f, 0.274f},
            .height = 0.052f,
            .z = 1,
            .font = {Fonts::Title, 10},
            .color = {118, 78, 51},
            .align = Align::Center,
            .wrap = 0.48f});
    c.button("closeBtn", "ReconnectLayout_closeBtn22.png",
             {.at = {0.691f, 0.445f}, .height = 0.0895f, .z = 2, .zoom = true}, [this] {
                 AudioMgr::playEffect("se_ui_btn_2.mp3");
                 closeBtnTouch();
             });
    Button& retry =
        c.button("yellowBtn", "ReconnectLayout_yellowBtn22.png",
                 {.at = {0.362f, 0.121f}, .height = 0.091f, .z = 2, .zoom = true}, [this] { closeBtnTouch(); });
    Label& label = c.text(
        "yellowBtnLabel", getLanTextByCode("gui_Network_Loading_Btn_Retry"),
        {.at = {0.362f, 0.121f}, .height = 0.05f, .z = 4, .font = {Fonts::Title, 10}, .outline = {1, {143, 43, 0}}});
    // The label is a neighbour of the button, not its child, and lies above it (z 4 over 2), so
    // the two have to be tied together.
    c.pressTogether(retry, label);
}

// For both buttons of the last window. Leaving the scene comes last, as the scene may hold the
// last reference to this node.
void ReconnectLayout_UI::closeBtnTouch() {
    AudioMgr::playEffect("se_ui_close_1.mp3");
    director::end();
    removeFromParent();
}

void ReconnectLayout_UI::popupReconnectingLayout() {
    // The name is shared, so an open failed window stays too; only `retry` turns it into the
    // waiting one.
    if (!runningScene() || runningScene()->child(Window)) return;
    const auto layout = create();
    layout->createReconnectingLayout();
    utils::popupLayout(layout, Window);
}

void ReconnectLayout_UI::popupReconnectFailedLayout() {
    const Node* const open = runningScene() ? runningScene()->child(Window) : nullptr;
    // Only the failed content has a `confirmBtn`, which tells the two windows of this name apart.
    // A waiting window goes on to be removed and replaced.
    if (open && open->find("content/confirmBtn")) return;  // the player may just be pressing it
    removeReconnectingLayout();
    const auto layout = create();
    layout->createReconnectFailedLayout();
    utils::popupLayout(layout, Window);
}

void ReconnectLayout_UI::removeReconnectingLayout() {
    if (runningScene()) runningScene()->removeChild(Window);
}

void ReconnectLayout_UI::popupLayout() {
    if (!runningScene() || runningScene()->child(TipWindow)) return;
    const auto layout = create();
    utils::addBlockTouchLayer(layout.get(), 128);
    layout->createReconnectTipLayout();
    utils::popupLayout(layout, TipWindow);
}
