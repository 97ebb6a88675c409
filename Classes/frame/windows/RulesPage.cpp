/*
 * Opens a board over a window, with a title, a close button and a scrolling text on ruled lines.
 * The text is measured in stages: a sample line fixes the scale, then come the spacing and the
 * wrapping width, and at last the real text, whose line count sets the scroll height and the
 * number of rules. Those steps depend on one another and must keep their order.
 */
#include "frame/windows/RulesPage.h"

Node* popupRulesPage(Node& window, const RulesPage& look) {
    constexpr float Line = 0.061f;
    constexpr Color Grey{157, 164, 170};
    // The name is the lock: as long as the popup is a child of the window, a second call adds
    // nothing.
    if (window.child("popupDescWindow")) return nullptr;
    const Canvas popup(Canvas(window).box("popupDescWindow", {.z = 99}));
    popup.shade(178).setName("mask");
    const Canvas c(
        popup.box("layout", {.at = popup.middle() - Vec2{0.002f, 0.002f}, .height = 0.5985f, .width = 0.956f, .z = 1}));
    const Vec2 middle = c.middle();
    c.picture("bg", look.board, {.at = middle + Vec2{0.002f, -0.007f}, .height = 0.5825f});
    c.text("tip", look.title,
           {.at = middle + Vec2{look.titleX, 0.172f},
            .height = 0.06667f,
            .anchor = look.titleAnchor,
            .z = 1,
            .font = {look.titleFont, 30},
            .color = {254, 254, 254},
            .outline = look.titleRim,
            .shadow = {Grey, 1 / c.unit()},
            .shrink = 0.33f});
    c.button("closeBtn", look.closeButton,
             {.at = middle + Vec2{0.359f, 0.176f}, .height = 0.067f, .z = 3, .sound = look.closeSound},
             [&window] { window.removeChild("popupDescWindow"); });

    ScrollView& view =
        c.scroll("sv", {.at = middle + Vec2{-0.002f, -0.066f}, .height = 0.35f, .width = 0.783f, .z = 1});
    const Canvas page(view);
    Label& rules = page.text("content", "文本文本文本文本文本文本文本文本文本文",
                             {.height = 0.042f, .anchor = {0.5f, 1}, .z = 1, .color = look.ink});
    // The wanted distance between lines is divided by the scale to get the label's own units; less
    // the font's line height, it leaves the gap to add.
    rules.setLineSpacing(look.keepsToRuling ? c.unit() * Line / rules.scale() - rules.lineHeight() : 12);
    // The width is in unscaled units as well, hence the division. A height of 0 lets the text grow
    // downwards.
    rules.setDimensions(std::min(rules.width(), view.width() / rules.scale()), 0);
    rules.setText(look.text);
    // Ten lines need 10 * 0.061 + 0.03 = 0.64, which is more than the 0.35 that the view shows, so
    // they scroll.
    view.setInnerSize(c.size(0.783f, float(rules.lineCount()) * Line + 0.03f));
    // Read after the inner size is set, since the text and the rules are placed down from the top
    // of that room.
    const Size room = page.room();
    rules.setPosition(c.point({room.width / 2, room.height - 0.021f}));
    // One rule more than there are lines, so that each line has one above and one below: five
    // lines get six.
    for (int i = 0; i <= rules.lineCount(); ++i)
        page.picture(
            "line" + std::to_string(i), look.line,
            {.at = {room.width / 2, room.height - float(i) * Line - 0.014f}, .height = look.lineHeight, .z = 2});
    return window.child("popupDescWindow");
}
