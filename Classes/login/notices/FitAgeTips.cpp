/*
 * Shows the advice on ages in a panel that bounces in over the screen. `init` loads the atlas and
 * then has the layout built, with the text read from the current language's file. The cross and
 * the confirm button share one lambda that bounces the panel away.
 */
#include "login/notices/FitAgeTips.h"

#include "account/Panels.h"
#include "data/StartupTables.h"
#include "engine/base/Log.h"
#include "frame/basics/Texts.h"
#include "frame/services/Pictures.h"

bool FitAgeTips::init() {
    if (!BaseLayout::init()) return false;
    loadAtlas("FitAgeTips_Sprite");
    createReadFitAgeLayout();
    return true;
}

void FitAgeTips::createReadFitAgeLayout() {
    constexpr Vec2 TextMiddle{0.564f, 0.39f};
    const Canvas window = Canvas(*this).with({Fonts::Title, 10});
    Layout& panel = window.panel("radFitAgeLayout", {.at = window.middle(), .height = 0.752f, .width = 1.127f, .z = 9});
    panels::bounceIn(panel);
    // Holds the panel by reference, which works because the panel is a child of this layout.
    const auto close = [this, &panel] { panels::bounceAway(panel, *this); };

    const Canvas c = window.in(panel);
    c.picture("base", "FitAgeTips_base.png", {.at = c.middle(), .height = 0.752f, .z = 1});
    c.text("titleLabel", getStartLanTextByCode("gui_Login_Title_Age_Warn"),
           {.at = {0.564f, 0.652f}, .height = 0.052f, .z = 2, .color = Black});
    c.button("closeBtn", "FitAgeTips_deleteBtn.png", {.at = {1.051f, 0.676f}, .height = 0.044f, .z = 2}, close);
    c.picture("frame", "FitAgeTips_textFrame.png", {.at = TextMiddle, .height = 0.364f, .z = 3});
    Label& text = panels::longText(c, firstWord(readFitAgeTipsJson(languageFile("fitAgeInfo"))),
                                   {.at = TextMiddle, .height = 0.36f, .width = 1.022f, .z = 4}, true);
    log::debug("文本长度%d", text.letterCount());
    // The red passages are letter positions, so they fit one wording only: five letters added at
    // the front would move both by five. The count logged above helps to set them again.
    panels::stress(text, {{180, 335}, {351, 603}}, panels::BrightRed, 659);
    panels::titledButton(c, "confirmBtnBtn", "FitAgeTips_normalBtn.png", "确定",
                         {.at = {0.564f, 0.12f}, .height = 0.096f, .z = 2}, close);
}
