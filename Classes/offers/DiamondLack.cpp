/*
 * Builds the window shown when diamonds run short and the strip with the balance. Both lead to the
 * shop through openDiamondShop, unless the window's caller hands in another way to go. The strip
 * follows the balance by an event, while the window is fixed once built.
 */
#include "offers/DiamondLack.h"

#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "shop/ShopLayout.h"

void openDiamondShop() { ShopLayout::openBuyDiamondLayout(); }

Layout* openDiamondLackWindow(Node& parent, const DiamondLackLook& look, std::function<void()> go) {
    // The board's name doubles as the mark that it is open, so a second request adds nothing and
    // the caller has to expect null.
    if (parent.child(look.board.name)) return nullptr;
    Layout& window =
        openSmallBoard(parent, look.board, getLanTextByCode("gui_Diamond_Insufficient_Title_Diamond_Insufficient"));
    const Canvas c = Canvas(window).with(look.board.font);
    c.text("textLabel_1", getLanTextByCode("gui_Diamond_Insufficient_Label_Go_Confirm"),
           {.at = {0.286f, 0.252f},
            .height = 0.042f,
            .z = 5,
            .color = {49, 49, 49},
            .align = Align::Center,
            .wrap = 0.46f});
    // Removing the window comes last, because this handler belongs to a button inside it. The flag
    // is copied, as the look needn't outlive this call.
    c.button("comfirnBtn", look.goButton,
             {.at = {0.29f, 0.098f}, .height = 0.082f, .z = 3, .zoom = true, .sound = look.goSound},
             [&window, go = std::move(go), closes = look.closesOnGo] {
                 go();
                 if (closes) window.removeFromParent();
             });
    c.text("diamondsBtnLabel", getLanTextByCode("gui_Diamond_Insufficient_Btn_Go"),
           {.at = {0.29f, 0.1f},
            .height = 0.055f,
            .z = 4,
            .font = look.goFont,
            .outline = {1, {164, 80, 25}},
            .shrink = 0.19f});
    return &window;
}

void createDiamondBalance(const Canvas& c, Vec2 at, const char* baseName, const char* icon, const char* sound) {
    c.picture(baseName, "ChoosePartLayout_addDiamondBase.png", {.at = at, .height = 0.058f, .z = 1});
    c.item("diamondSpr", icon, {.at = at - Vec2{0.1f, 0}, .height = 0.07f, .z = 2});
    Label& balance = c.text(
        "diamondNumLabel", std::to_string(g_player_diamond),
        {.at = at, .height = 0.042f, .z = 2, .font = {Fonts::Plain}, .outline = {1, {84, 36, 4}}, .shrink = 0.125f});
    // The label itself listens, so the reference in the handler is to the very node that holds the
    // handler.
    balance.listen(Events::DiamondChange,
                   [&balance](const EventData&) { balance.setText(std::to_string(g_player_diamond)); });
    c.button("addDiamondBtn", "ChoosePartLayout_addDiamondBtn.png",
             {.at = at + Vec2{0.1f, 0}, .height = 0.064f, .z = 2, .zoom = true, .sound = sound}, openDiamondShop);
}
