// The veteran buys the shop that is for sale, puts it up in the town, opens it and works in it.
#include "frame/globals/LevelPlay.h"
#include "hub/MainScene.h"
#include "journeys/Journey.h"
#include "map/MapLayout.h"
#include "support/Fingers.h"

namespace {

constexpr int CoffeeBar = 1022;
constexpr Vec2 InTheFreeLot{75, 64};

class NewShop : public Journey {
  protected:
    NewShop() : Journey(true) {}

    // Starts from the town with nothing over it. The same card offers the shop, then points to
    // building it, and at last leads to its levels.
    void tapItsCard() {
        for (const char* path : {"missionBtn", "tabbarLayout2", "otherShopItemLayout0/progressBg"}) touch(path);
    }

    void putItUp() {
        for (const char* path : {"FunctionBtn3", "buildingLayout0"}) touch(path);
        play(1);
        const MapLayout& town = *hub().mapLayer();
        const auto onScreen = [&](Vec2 cell) { return town.toWorld(town.translateTileCorIntoMapPos(cell)); };
        // The building must already be among the placed tiles, which the second of play before
        // this allows for.
        const Vec2 lands = findBy(town.placedTiles(), &mapTileClass::tileId, CoffeeBar)->tileCor;
        const Vec2 handle = node("rangeLayout/circle").worldBox().center();
        // The finger holds the circle and not the building, so the swipe starts there and goes as
        // far as the two cells lie apart on the screen. It is worked out in world positions
        // because cells and pixels don't run along the same axes.
        fingers::swipe(handle, handle + onScreen(InTheFreeLot) - onScreen(lands));
        change("map0", {"rangeLayout/settleBtn", "StorehouseCloseBtn"});
    }
};

TEST_F(NewShop, IsBoughtPutUpOpenedAndPlayedAndStillThereAtTheNextStart) {
    playAndKill([this] {
        start();
        expectTheBooks();
        const int64_t diamonds = books().number("diamonds");
        tapItsCard();
        change("tiles", {"QuickBuyShopLayout/content/buyBtn"});
        // The price is checked against the server's books, which `change` has seen move.
        EXPECT_EQ(books().number("diamonds"), diamonds - 300);
        expectTheBooks();

        tapItsCard();
        EXPECT_TRUE(untilSeen("点“建设”摆出来"));
        comeToRest();
        putItUp();
        expectTheBooks();

        tapTile(CoffeeBar);
        change("shops", {"RestaurantUnlockWindowLayout/YellowBtn"});
        play(5);
        expectTheBooks();

        tapItsCard();
        touch("beginBtn");
        // AdFreeGfitLayout may come up before the level and is closed then; otherwise a tenth of a
        // second passes between looks.
        keepOn(
            "the level", [] { return scene().find("baseLayout/frontLayout") && !director::inTransition(); },
            [this] { scene().child("AdFreeGfitLayout") ? closeFront() : play(0.1f); });
        // SettlementLayout alone isn't enough: g_game_result must be set as well.
        keepOn(
            "a win", [] { return g_game_result && shows("SettlementLayout"); }, [this] { cook(); }, 400);
        EXPECT_GT(books().number("level20-1"), 0);
        return books();
    });

    // In the first process again. The notes aren't used here; the new start is held against the
    // server's books and the town on screen.
    start();
    expectTheBooks();
    EXPECT_TRUE(hub().mapLayer()->child("shopTitle20"));
    touch("missionBtn");
    touch("tabbarLayout2");
    EXPECT_TRUE(untilSeen("(1/40)"));
    comeToRest();
    tapTile(CoffeeBar);
    awaitShown("ChoosePartLayout_UI");
}

}  // namespace
