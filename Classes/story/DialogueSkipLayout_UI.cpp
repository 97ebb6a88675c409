/*
 * Shows a skip button at the upper right and, on a tap, a question with two answers and a closing
 * cross. Nothing is skipped here: Yes only sends the event, and whoever listens has to end the
 * story. No and the cross take the question away by its name, after which the button can open it
 * again.
 */
#include "story/DialogueSkipLayout_UI.h"

#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"

bool DialogueSkipLayout_UI::init() {
    if (!Layout::init()) return false;
    loadAtlas("DialogueSkipLayout_Base");
    setContentSize(windowSize());
    setAnchor(Center);
    createSkipBtnLayout();
    return true;
}

void DialogueSkipLayout_UI::createSkipBtnLayout() {
    const Canvas c(
        Canvas(*this).box("baseLayout", {.at = {1.612f, 0.929f}, .height = 0.082f, .width = 0.132f, .z = 13}));
    c.button("skipbtn", "DialogueLayout_SkipBtn22.png",
             {.at = {0.066f, 0.041f}, .height = 0.082f, .z = 1, .sound = Sounds::ShowWindow},
             [this] { CreateSkipPopLayout(); });
}

void DialogueSkipLayout_UI::CreateSkipPopLayout() {
    // The name keeps the question single: further taps do nothing while it is open.
    if (child("skipLayout")) return;
    const Canvas c =
        Canvas(Canvas(*this).box("skipLayout", {.at = {0.889f, 0.5f}, .height = 0.486f, .width = 0.732f, .z = 9}))
            .with({Fonts::Title, 10});
    const auto close = [this] { removeChild("skipLayout"); };
    // The name makes both the nodes and the picture: "No" gives PopNoBtn, PopNoLabel and
    // DialogueLayout_NoBtnBase22.png. This lambda holds the local canvas by reference, so it may
    // run only within this method. The clicks outlive the method and must not refer to its locals.
    const auto answer = [&](const std::string& name, float x, const char* key, Color outline, Widget::Click click) {
        Button& button = c.button("Pop" + name + "Btn", "DialogueLayout_" + name + "BtnBase22.png",
                                  {.at = {x, 0.135f}, .height = 0.091f, .zoom = true, .sound = Sounds::HideWindow},
                                  std::move(click));
        c.pressTogether(button, c.text("Pop" + name + "Label", getLanTextByCode(key),
                                       {.at = {x, 0.135f}, .height = 0.05f, .outline = {1, outline}, .shrink = 0.2f}));
    };

    // Placed in the coordinates of the box, whose lower left corner is at (0.523, 0.257). In the
    // window the mask thus reaches from -0.366 to 3.19 across and from -0.243 to 1.757 upwards,
    // which covers it whole. It is added first so that the rest lies above it.
    c.panel("mask", {.at = {0.889f, 0.5f}, .height = 2, .width = 3.556f});
    c.picture("PopBackgroundSpr", "DialogueLayout_PopBase22.png", {.at = {0.363f, 0.243f}, .height = 0.486f});
    c.text("titleLabel", getLanTextByCode("gui_Network_Loading_Title_Warning"),
           {.at = {0.149f, 0.426f}, .height = 0.064f, .outline = {1, {164, 80, 25}}, .shrink = 0.24f});
    c.text("PopLabel", getLanTextByCode("gui_Skip_Tip"),
           {.at = {0.366f, 0.274f}, .height = 0.052f, .color = {118, 78, 51}, .shrink = 0.62f});
    c.button("PopCloseBtn", "DialogueLayout_CloseBtn22.png",
             {.at = {0.691f, 0.445f}, .height = 0.0895f, .zoom = true, .sound = Sounds::HideWindow}, close);
    answer("No", 0.219f, "gui_Network_Loading_Btn_Cancel", {172, 114, 0}, close);
    // Leaves the question standing; it goes when the skip layer goes.
    answer("Yes", 0.503f, "gui_Network_Loading_Btn_Retry", {143, 43, 0}, [] { dispatchEvent("StoryTaskSkipTouched"); });
}
