// The town: rearranging it, cleaning, renovating, and opening a shop.
#include "engine/nodes/Sprite.h"
#include "fates/Fates.h"
#include "frame/globals/TownMap.h"
#include "map/MapLayout.h"
#include "support/Fingers.h"

namespace {

constexpr int Bench = 4001, Oak = 4020, Bakery = 6001, Cottage = 6004, TeaHouse = 1021;

MapLayout::Tile tile(Fates& f, int id) { return findBy(f.hub().mapLayer()->placedTiles(), &mapTileClass::tileId, id); }

// Moves the map until the tile's sprite lies in the middle of the screen, so a tile can be tapped
// wherever it stands. With the middle at 240,160 and the sprite at 700,100, the map moves by
// -460,60. The tile must be on the map.
void tapTile(Fates& f, int id) {
    MapLayout& map = *f.hub().mapLayer();
    const Sprite& sprite = *tile(f, id)->sprite;
    map.setPosition(map.position() + visibleSize().center() - sprite.worldBox().center());
    fingers::tap(sprite);
}

// Gives back a step for prepare that puts the tiles on the map and leaves one oak in the store.
// The text is captured by value, as the step runs long after the argument is gone.
std::function<void(Fates&)> town(const std::string& tiles) {
    return [tiles](Fates& f) {
        f.server().player().set("map0", "0|0|" + tiles + "|0");
        f.server().player().set("tiles", "4020-1");
    };
}

// An empty scene takes the town's place, so a then that looks at the map has to ask for MainScene
// first.
void leaveForALevel(Fates&) { director::replaceScene(Scene::create()); }

// In each deed, open leads up to the act, and then is told whether the deed happened, so that it
// can check both outcomes.
const std::vector<Deed> deeds{
    {.name = "StoresABench",
     .request = 201,
     .open =
         [](Fates& f) {
             f.ask(OpenLayout::MapEdit);
             tapTile(f, Bench), f.play(1.3f);
         },
     .act =
         [](Fates& f) {
             f.press("rangeLayout/putBackBtn");
             f.tap("StorehouseCloseBtn");
         },
     .leave = leaveForALevel,
     .then =
         [](Fates& f, bool) {
             if (!MainScene::running()) return;
             f.play(1);
             EXPECT_FALSE(tile(f, Bench));
             // The bench has joined the oak that town() had put into the store.
             EXPECT_EQ(g_player_tiles, "4001-1,4020-1");
         },
     .changes = {"map0", "tiles"},
     .isSaved = true,
     .except = {"Refused"},  // the town stays as the player has arranged it: see tests/map/EditTest.cpp
     .prepare = town("4001--64-64-0-0-0-0,4020--60-60-0-0-0-0")},

    {.name = "CleansAHeap",
     .request = 910,
     .open = [](Fates&) {},
     .act = [](Fates& f) { tapTile(f, Bakery); },
     .leave = leaveForALevel,
     .then =
         [](Fates& f, bool happened) {
             if (!MainScene::running()) return;
             // The heap's name is made of the place given to the bakery in prepare, so the two
             // have to change together.
             EXPECT_EQ(!f.hub().mapLayer()->child("trash-64.000000-64.000000"), happened);
         },
     .changes = {"map0", "coins"},
     .prepare = town("6001--64-64-0-0-0-1,4020--60-60-0-0-0-0")},

    {.name = "CleansTheWholeTown",
     .request = 910,
     .open =
         [](Fates& f) {
             // Asked for directly, not by a tap; the 1.6 seconds let cleanAll come up before act
             // taps its mask.
             f.hub().mapLayer()->checkCleanAllTrash();
             f.play(1.6f);
         },
     .act = [](Fates& f) { f.tap("cleanAll/mask"); },
     .leave = leaveForALevel,
     .changes = {"map0", "coins"},
     .prepare =
         [](Fates& f) {
             town("6001--64-64-0-0-0-1,4020--60-60-0-0-0-2")(f);
             f.server().player().set("pet", "200001");
         }},

    {.name = "RenovatesAHouse",
     .request = 910,
     .open = [](Fates& f) { tapTile(f, Cottage), f.play(1); },
     .act = [](Fates& f) { f.tap("yellowBtn"); },
     .leave = leaveForALevel,
     .then =
         [](Fates& f, bool happened) {
             if (!MainScene::running()) return;
             // The 2 is the last but one number of the cottage in prepare.
             EXPECT_EQ(tile(f, Cottage)->preTileId, happened ? 0 : 2);
             // A second tap shows what the town now believes: a renovated house no longer offers
             // the button, any other still does.
             tapTile(f, Cottage), f.play(1);
             EXPECT_EQ(f.shows("yellowBtn"), !happened);
         },
     .changes = {"map0", "tools", "diamonds"},
     .prepare = town("6004--64-64-0-0-2-0,4020--60-60-0-0-0-0")},

    {.name = "OpensAShop",
     .request = 605,
     .open = [](Fates& f) { tapTile(f, TeaHouse), f.play(1.5f); },
     .act = [](Fates& f) { f.tap("YellowBtn"); },
     .then =
         [](Fates& f, bool happened) {
             const bool isOpen = f.shows("NewShopInfoLayout_UI");
             EXPECT_EQ(f.shows("UnlockWindowUnlockSpr"), isOpen && happened);
             // The window has to go before the tiles under it are looked at and tapped again.
             if (isOpen) f.closeFront(), f.play(1);
             EXPECT_EQ(tile(f, Oak)->touchable, happened);
             // The same tap leads to the choice of a part once the shop is open, and back to its
             // info window as long as it isn't.
             tapTile(f, TeaHouse), f.play(1.5f);
             EXPECT_EQ(f.shows("ChoosePartLayout_UI"), happened);
             EXPECT_EQ(f.shows("NewShopInfoLayout_UI"), !happened);
         },
     .changes = {"shops", "areas", "diamonds"},
     .prepare =
         [](Fates& f) {
             town("1021--62-62-0-0-0-0,4020--78-78-0-0-0-0")(f);
             devserver::Player& player = f.server().player();
             // Shop and area 14 are taken from the player, so that there is something left to
             // open.
             player.exclude("shops", "14"), player.exclude("areas", "14"), player.set("stars", 18);
             // Writes level14-1 to level14-20; the first alone has a 1 as its second number.
             for (int level = 1; level <= 20; ++level)
                 player.set("level14-" + std::to_string(level), level == 1 ? "0-1-0000-0" : "0-0-0000-0");
         }},
};

INSTANTIATE_TEST_SUITE_P(Town, Deeds, testing::ValuesIn(deeds), nameOfDeed);

}  // namespace
