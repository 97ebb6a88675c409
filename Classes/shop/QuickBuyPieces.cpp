/*
 * Builds the parts that one-offer windows share, on a canvas that the caller supplies.
 */
#include "shop/QuickBuyPieces.h"

#include "frame/basics/Texts.h"
#include "shop/cards/CardPieces.h"

std::string quickBuy::frame(const std::string& name) { return "QuickBuyShopLayout_" + name + ".png"; }

void quickBuy::addDescription(const Canvas& c, const std::string& text, Canvas::Spec room, Color ink) {
    // Overrides the caller's width; the text wraps at the same value, so it scrolls only up and
    // down.
    room.width = 0.451f;
    room.z = 5;
    ScrollView& view = c.scroll("descSv", room);
    Label& label = c.in(view).text(
        "desc", text,
        {.height = 0.039f, .anchor = shop::TopLeft, .color = ink, .wrap = room.width, .sample = "placeholder"});
    view.setInnerSize({view.width(), label.boundingBox().height});
    // The label hangs from its top left corner, so this y puts its first line at the top.
    label.setY(view.innerSize().height);
}

void quickBuy::addToggle(const Canvas& c, Vec2 at, const Canvas::Spec& words, std::function<bool()> toggle) {
    Button& radio = c.button("radio", frame("toggle_unchecked"), {.at = at, .height = 0.041f}, {});
    radio.onClick([&radio, toggle = std::move(toggle)] {
        // True means that the window may return, hence the unticked box.
        radio.setPictures(frame(toggle() ? "toggle_unchecked" : "toggle_checked"));
    });
    shop::fittedText(c, "dontPopupLabel", getLanTextByCode("gui_Entry_Rank_Pop_Up"), words);
}
