#include "offers/DiamondLack.h"

#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/windows/shieldLayer.h"
#include "shop/ShopLayout.h"

namespace {

constexpr Color Rust{164, 80, 25};

void openDiamondShop() { ShopLayout::openBuyDiamondLayout(); }

}  // namespace

Layout* openDiamondLackWindow(Node& parent, const DiamondLackLook& look) {
    if (parent.child(look.name)) return nullptr;
    const Canvas outside(parent);
    Layout& window = outside.box(look.name, {.at = outside.middle(), .height = 0.44f, .width = 0.57f, .z = 9});
    createShieldLayer(&window, 0, "mask", window.contentSize().center());

    const Canvas c = Canvas(window).with({look.font});
    c.picture("bgBase", look.base, {.at = {0.285f, 0.22f}, .height = 0.44f, .z = 1});
    c.button("closeBtn", look.closeButton,
             {.at = {0.505f, 0.392f}, .height = 0.0445f, .z = 4, .zoom = true, .sound = Sounds::HideWindow},
             [&window] { window.removeFromParent(); });
    c.text("titleLabel", getLanTextByCode("gui_Diamond_Insufficient_Title_Diamond_Insufficient"),
           {.at = {0.27f, 0.392f}, .height = 0.058f, .z = 5, .outline = {1, Rust}, .shrink = 0.4f});
    c.text("textLabel_1", getLanTextByCode("gui_Diamond_Insufficient_Label_Go_Confirm"),
           {.at = {0.286f, 0.252f},
            .height = 0.042f,
            .z = 5,
            .color = {49, 49, 49},
            .align = Align::Center,
            .wrap = 0.46f});
    c.button("comfirnBtn", look.confirmButton,
             {.at = {0.29f, 0.098f}, .height = 0.082f, .z = 3, .zoom = true, .sound = Sounds::Click},
             [&window, closes = look.closesOnConfirm] {
                 openDiamondShop();
                 if (closes) window.removeFromParent();
             });
    c.text("diamondsBtnLabel", getLanTextByCode("gui_Diamond_Insufficient_Btn_Go"),
           {.at = {0.29f, 0.102f}, .height = 0.055f, .z = 4, .outline = {1, Rust}, .shrink = 0.19f});
    return &window;
}

void createDiamondBalance(const Canvas& c, Vec2 at, const char* baseName, const char* icon, const char* sound) {
    c.picture(baseName, "ChoosePartLayout_addDiamondBase.png", {.at = at, .height = 0.058f, .z = 1});
    c.item("diamondSpr", icon, {.at = at - Vec2{0.1f, 0}, .height = 0.07f, .z = 2});
    Label& balance = c.text(
        "diamondNumLabel", std::to_string(g_player_diamond),
        {.at = at, .height = 0.042f, .z = 2, .font = {Fonts::Plain}, .outline = {1, {84, 36, 4}}, .shrink = 0.125f});
    balance.listen(Events::DiamondChange,
                   [&balance](const EventData&) { balance.setText(std::to_string(g_player_diamond)); });
    c.button("addDiamondBtn", "ChoosePartLayout_addDiamondBtn.png",
             {.at = at + Vec2{0.1f, 0}, .height = 0.064f, .z = 2, .zoom = true, .sound = sound}, openDiamondShop);
}
