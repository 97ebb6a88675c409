/*
 * Draws a floating sign from a banner and a bobbing arrow, and for a new shop adds a bobbing title
 * and a star count. init fills the shop and the player's stars from globals; the caller may
 * replace them and sets `neededStars` and `isNew` before it calls createTipLayout. That method
 * reads the fields while it builds the nodes, so a later change to a field doesn't reach a sign
 * already drawn.
 */
#include "map/windows/ShopTipLayout_UI.h"

#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"

namespace {

constexpr float Side = 0.24f;

// Shops 1 to 9 map to areas 0 to 8; from shop 10 on the answer is area 1.
int areaOfShop(int shop) { return shop <= 9 ? shop - 1 : 1; }

void bob(Node& node) {
    const Vec2 dip{0, 0.011f * unitHeight()};
    // The two relative moves cancel out, so the node is back in its place every 2.4 seconds and
    // doesn't drift.
    node.runAction(forever(sequence(easeInOut(moveBy(1.2f, -dip), 2), easeInOut(moveBy(1.2f, dip), 2))));
}

Layout& createNewTitle(const Canvas& c) {
    constexpr Color Rim{102, 0, 7};
    constexpr Vec2 At{0.078f, 0.024f};
    // The text is drawn in three layers, a yellow one above its dark rim and a transparent one
    // that adds a white outline. The caller gets the node that holds them, so they bob as one.
    return c.layeredText(
        "newTitleLabel", getLanTextByCode("gui_Stage_Unlock_Float_New"),
        {.at = {0.12f, 0.178f}, .height = 0.044f, .width = 0.156f, .z = 3, .font = {Fonts::Title, 30}}, 0.04f,
        {{"createLabel1", {.at = At, .z = 3, .color = {255, 242, 119}, .shadow = {{200, 10, 67}, 0.003f}}},
         {"create222", {.at = At, .z = 1, .color = Rim, .outline = {1, Rim}, .shadow = {White, 0.003f}}},
         {"create2",
          {.at = {0.0785f, 0.024f}, .color = White.withAlpha(0), .outline = {1, White}, .shadow = {White, 0.004f}}}});
}

}  // namespace

bool ShopTipLayout_UI::init() {
    if (!Layout::init()) return false;
    // Defaults from the globals. The other two fields have no such source and stay at 0 and false
    // until the caller sets them.
    shopId = g_game_stage;
    playerStars = g_player_allStars;
    setContentSize(Canvas(*this).size(Side, Side));
    setAnchor(Center);
    for (const char* atlas : {"ShopTipLayout_Base", "CheckItem", "checkItem", "GameLayout_newSprite"}) loadAtlas(atlas);
    return true;
}

void ShopTipLayout_UI::createTipLayout() {
    Layout& content = Canvas(*this).panel("unlockLayout", {.z = 9},
                                          [] { GlobalTipsLayer(getLanTextByCode("gui_Unlock_Float_Finish")); });
    // The tap message above can appear just for a new shop whose area isn't opened yet. Shop 3,
    // for example, looks for "2" in the list, which holds texts and not numbers.
    content.setTouchEnabled(isNew && !utils::listHas(g_player_MapAreaOpened, std::to_string(areaOfShop(shopId))));

    const Canvas c(content);
    c.item("RestaurantIcon", "bannerR" + std::to_string(shopId) + ".png",
           {.at = {0.12f, 0.026f}, .width = 0.148f, .anchor = {0.5f, 0}, .z = 1});
    if (isNew) {
        bob(createNewTitle(c));
        createStars(c.with({Fonts::Plain, 10}));
    }
    bob(c.picture("RestaurantTriSpr", "ShopTipLayout_ArrowSpr.png",
                  {.at = {0.034f, 0.08f}, .height = 0.05f, .anchor = {1, 0}, .z = 2}));
}

void ShopTipLayout_UI::createStars(const Canvas& c) const {
    constexpr Color TooFew{180, 58, 29}, Enough{93, 189, 58};
    constexpr Vec2 At{0.12f, 0.029f};
    c.picture("starBase", "ShopTipLayout_StarBase.png", {.at = At, .height = 0.04f, .z = 2});
    c.picture("starIcon", "GameLayout_starBase_2.png", {.at = {0.064f, 0.029f}, .height = 0.033f, .z = 2});
    // Both labels sit at the same point, this one by its right edge and the next by its left. So
    // "7" and "/12" meet there however many digits they have. Exactly enough stars, 12 of 12,
    // already count as enough.
    c.text("RestaurantStarLabel", std::to_string(playerStars),
           {.at = At,
            .height = 0.017f,
            .anchor = {1, 0.5f},
            .z = 3,
            .color = playerStars < neededStars ? TooFew : Enough});
    c.text("RestaurantStarLabel2", "/" + std::to_string(neededStars),
           {.at = At, .height = 0.017f, .anchor = {0, 0.5f}, .z = 3, .color = {70, 29, 4}});
}
