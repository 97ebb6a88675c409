/*
 * Builds the pieces that the gacha popups share, out of Canvas parts. cover lays a panel with a
 * dark shade over a window and returns it; ask and addCloseButton then put their buttons on such a
 * panel. The closing buttons hold the popup by reference and remove it from its parent, so they
 * must sit on the very popup they close.
 */
#include "gacha/machine/GachaPopups.h"

#include "frame/basics/Texts.h"

namespace gacha {

Layout& cover(Node& window, std::string name, int z) {
    Layout& popup = Canvas(window).panel(std::move(name), {.z = z});
    // createGetPrizeLayout finds the shade by this name to hang its closing tap on it.
    Canvas(popup).shade(178).setName("mask");
    return popup;
}

void addCloseButton(Layout& popup, Vec2 at) {
    Canvas(popup).button("closeBtn", "Gacha_closeBtn.png", {.at = at, .height = 0.104f},
                         [&popup] { popup.removeFromParent(); });
}

void ask(Layout& popup, const Question& question, Widget::Click onYes) {
    const Canvas c = Canvas(popup).with(Fonts::Round);
    const auto close = [&popup] { popup.removeFromParent(); };
    c.picture("bg", "Gacha_lackDiamond_bg.png", {.at = {0.88f, 0.503f}, .height = 0.545f});
    c.button("closeBtn", question.closeButton, {.at = {1.252f, 0.731f}, .height = question.closeHeight}, close);
    c.text("title", question.title,
           {.at = {0.536f, 0.716f}, .height = 0.09f, .anchor = {0, 0.5f}, .outline = {2, Amber}, .shrink = 0.65f});
    c.text("content", question.text,
           {.at = {0.902f, 0.544f},
            .height = 0.055f,
            .color = Amber,
            .align = Align::Center,
            .wrap = 0.62f,
            .sample = "钻石数量不足，"});
    c.button("yesBtn", "Gacha_lackDiamond_yesBtn.png",
             {.at = {1.062f, 0.333f}, .height = 0.08f, .costly = question.costly}, std::move(onYes));
    c.text("yesLabel", question.yes, {.at = {1.059f, 0.339f}, .height = 0.065f, .outline = {2, Rose}});
    c.button("noBtn", "Gacha_lackDiamond_noBtn.png", {.at = {0.717f, 0.333f}, .height = 0.08f}, close);
    c.text("noLabel", question.no, {.at = {0.715f, 0.34f}, .height = 0.065f, .outline = {2, {172, 114, 0}}});
}

}  // namespace gacha
