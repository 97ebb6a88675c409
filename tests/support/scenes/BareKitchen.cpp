/*
 * Builds a shop's counter from its tables, for whichever kind of kitchen the shop needs. `open`
 * picks the subclass by the shop's number; the shared `init` then loads the pictures and places
 * the background, the guest and the fixed items. Later a subclass hands each finished product to
 * `serve`, which notes it and passes the picture on to the guest.
 */
#include "support/scenes/BareKitchen.h"

#include "data/LevelLayout.h"
#include "engine/stage/Director.h"
#include "frame/globals/LevelChoice.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "kitchen/MachineState.h"
#include "support/scenes/ClassicKitchen.h"
#include "support/scenes/StateKitchen.h"

std::shared_ptr<BareKitchen> BareKitchen::open(int shop) {
    constexpr std::array withStates{14, 15, 20, 21, 26, 34};
    const bool hasStates = std::find(withStates.begin(), withStates.end(), shop) != withStates.end();
    if (hasStates) return make<StateKitchen>(shop);
    return make<ClassicKitchen>(shop);
}

std::string BareKitchen::tableOf(const char* stem) { return stem + std::to_string(g_game_stage) + ".json"; }

bool BareKitchen::init(int shop) {
    // Has to come first, since `tableOf` builds its names from it: "recipe" becomes
    // "recipe14.json" in shop 14.
    g_game_stage = shop;
    setContentSize(windowSize());
    setAnchor(Center);
    setPosition(visibleSize().center());
    for (const std::string atlas : {"gameBG", "gameItem", "gameMachine", "gameMaterial", "gameDish", "shopBase"}) {
        loadAtlas(atlas + std::to_string(shop));
    }
    for (const char* atlas : {"GameScene0", "game_newUI_Sprite0", "CheckItem"}) loadAtlas(atlas);
    placeScenery();
    return true;
}

void BareKitchen::placeScenery() {
    const Canvas canvas(*this);
    // The canvas counts in units of its own, so the visible width is divided by `unit` to make the
    // background fill it.
    canvas.item(
        "background", "shopBG" + std::to_string(g_game_stage) + ".png",
        {.at = {canvas.middle().x, 1}, .width = visibleSize().width / canvas.unit(), .anchor = {0.5f, 1}, .z = -1});
    std::vector<int> menu;
    for (const auto& recipe : readDishRecipeFromJson(tableOf("recipe"))) menu.push_back(recipe->ID);
    _guest = addChild(Guest::create(std::move(menu)), -1, "guest");
    for (const auto& part : readGameBaseDataFromJson(tableOf("gameBaseData"))) {
        canvas.item(
            part->ID, part->ID + ".png",
            {.at = {part->x, part->y}, .height = part->scale, .anchor = {part->apx, part->apy}, .z = part->zorder});
    }
}

void BareKitchen::serve(const std::string& product, Node* picture) {
    served += product + " ";
    _guest->take(picture);
}
