/*
 * Checks the managers that answer questions about the town: shops, walkers, animations,
 * renovation, building outlines and atlases. Each test writes small tables first and then asks the
 * manager or loader, and the shop tests also set the player's globals that the answers depend on.
 * Repeated rows are not treated alike: the first one counts for animations and renovation costs,
 * the later one for walkers' areas, outlines and atlases.
 */
#include "DataTest.h"
#include "data/AtlasDepDataMgr.h"
#include "data/town/ColliderDataMgr.h"
#include "data/town/GameShopDataMgr.h"
#include "data/town/TownAnimations.h"
#include "data/town/TownPlacement.h"
#include "data/town/TownTables.h"
#include "data/town/Walkers.h"
#include "data/town/mapInfo.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/TownMap.h"

namespace {

class TownShops : public DataTest {
  protected:
    void SetUp() override {
        // Shop 4 is the one with another getMethod, which keeps it off the main line despite its
        // highest starReq. Shops 3 and 5 tie at 10, and shop 6 has no real tile.
        writeTable("allShopLan1.json", "ID tileID getMethod starReq map",
                   {"1 11 0 0 1", "2 12 0 5 1", "3 13 0 10 1", "4 14 1 99 2", "5 15 0 10 2", "6 -1 0 50 2"});
        shops = GameShopDataMgr::getInstance();
    }
    // These globals outlive a test, so what one test opened or placed would otherwise change the
    // answers in the next.
    void TearDown() override {
        g_player_shopOpened = g_player_tiles = "";
        g_mapInfo.clear();
    }

    std::shared_ptr<GameShopDataMgr> shops;
};

TEST_F(TownShops, TheFurthestOpenShopOfTheMainLineIsTheCurrentOne) {
    // The current shop is the opened main-line one with the highest starReq, and in a tie the one
    // listed first: "1,3,5" gives 3 but "5,3" gives 5. The next one after shop 2 is the first
    // listed number above 2, even 4, which is off the main line, or 77, which has no row.
    const struct {
        const char* opened;
        int current;
        int afterSecond;  // the next one after shop 2
    } cases[] = {
        {"", -1, -1}, {"3,1,2", 3, 3}, {"1,3,5", 3, 3}, {"5,3", 5, 5}, {"4,1", 1, 4}, {"1,2", 2, -1}, {"77,x,1", 1, 77},
    };
    for (const auto& [opened, current, afterSecond] : cases) {
        g_player_shopOpened = opened;
        EXPECT_EQ(shops->getCurShop(), current) << opened;
        EXPECT_EQ(shops->getNextShopOfMainShop(2), afterSecond) << opened;
    }
    // The last case left "77,x,1" opened. Below, shop 4 may be missing from the list because it
    // isn't on the main line.
    EXPECT_FALSE(shops->isAllMainThreadShopUnlocked());
    g_player_shopOpened = "6,5,3,2,1";
    EXPECT_TRUE(shops->isAllMainThreadShopUnlocked());
}

TEST_F(TownShops, AShopIsOwnedWhenOpenedInStockOrBuiltOnTheMap) {
    g_player_shopOpened = "1,77";
    g_player_tiles = "12-1,130-2";
    const auto placed = [](int tile) { return mapTileClass::create(tile, "", 3, {5, 5}, 0, false, 0, 0); };
    const auto layer = [&](int number, int tile) { return std::make_shared<mapInfo>(mapInfo{number, {placed(tile)}}); };
    // Shop 3 has tile 13, which must not be found inside the stock entry "130-2". This has to be
    // asked before the map gets that tile.
    EXPECT_FALSE(shops->isShopOwned(3));
    // Tile 15 lies only in layers 1 and 2, which don't count as built, so shop 5 stays unowned,
    // while tile 13 in layer 3 makes shop 3 owned.
    g_mapInfo = {layer(1, 15), layer(2, 15), layer(3, 13)};

    const struct {
        int shop;
        bool owned, onMap;
    } cases[] = {{1, true, false},  {2, true, false},  {3, true, true},   {5, false, false},
                 {6, false, false}, {77, true, false}, {78, false, false}};
    for (const auto& [shop, owned, onMap] : cases) {
        EXPECT_EQ(shops->isShopOwned(shop), owned) << shop;
        EXPECT_EQ(shops->isShopInCurMap(shop), onMap) << shop;
    }
    EXPECT_TRUE(shops->hasUnlockedShopInMap(2));
    EXPECT_FALSE(shops->hasUnlockedShopInMap(3));
    EXPECT_EQ(shops->getIdByTileId(14), 4);
    // An unknown shop gives -1, the same value that shop 6 has as its tile.
    EXPECT_EQ(shops->getTileIdById(9), -1);
}

using TownTables = DataTest;

TEST_F(TownTables, WalkersAppearInTheirAreasOnly) {
    writeTable("mapMoveInfo.json", "mapMoveID areaID type run hello only",
               {"1 3,5 1 1 0 2", "2 5 0 ? ? ?", "3 5 1 2 1 1", "1 7 1 0 0 0", "4 _ 1 0 0 0"});
    const auto walkers = MapMoveDataMgr::getInstance();
    const auto ids = [&](int type, int area) {
        std::vector<int> ids;
        for (const auto& walker : walkers->getDataByTypeAndArea(type, area)) ids.push_back(walker->mapMoveID);
        return ids;
    };
    // Walker 1 names area 5 in its first row, but its later row replaces the areas with 7.
    EXPECT_EQ(ids(1, 5), std::vector{3});
    EXPECT_EQ(ids(0, 5), std::vector{2});
    EXPECT_EQ(ids(1, 7), (std::vector{1, 1})) << "of two rows for one walker, the later tells its areas";
    // Unlike the areas, this comes from the first row, where run is 1. For walker 3 run is 2, and
    // only 1 means yes.
    EXPECT_TRUE(walkers->canRun(1));
    EXPECT_FALSE(walkers->canRun(3));
    EXPECT_TRUE(walkers->canSayHi(3) && walkers->isOnlyOne(3));
    EXPECT_FALSE(walkers->isOnlyOne(1) || walkers->canRun(9));
}

TEST_F(TownTables, AnswerFromTheFirstRowOrWithTheirDefault) {
    writeTable("animationTimeInfo.json", "animationName time se",
               {"clean_1 1.5s broom", "clean_1 9 x", "rebuild_2 ? ?"});
    writeTable("renovateCost.json", "afterID toolNum", {"8 3", "8 4"});
    writeTable("renovatedTileLocation.json", "preTileID occupiedX animation", {"5 2 ?"});

    const auto times = AnimTimeDataMgr::getInstance();
    EXPECT_EQ(times->getAnimTime("clean_1"), 1.5f);
    EXPECT_EQ(times->getAnimTime("Clean_1"), -1);
    EXPECT_EQ(times->getAnimSound("clean_1"), "broom.mp3");
    // The row exists, so the extension is added even without a sound name. Only an unknown
    // animation gives an empty text.
    EXPECT_EQ(times->getAnimSound("rebuild_2"), ".mp3");
    EXPECT_EQ(times->getAnimSound("clean_2"), "");
    EXPECT_EQ(RenovateCostDataMgr::getInstance()->getRenovateCost(8), 3);
    EXPECT_EQ(RenovateCostDataMgr::getInstance()->getRenovateCost(9), -1);
    EXPECT_EQ(PreRenovateTileDataMgr::getInstance()->getDataByPreTileId(5)->occupiedX, 2);
    EXPECT_EQ(PreRenovateTileDataMgr::getInstance()->getDataByPreTileId(6), nullptr);
}

TEST_F(TownTables, LeaveOutAShopThatCannotBe) {
    writeTable("tileStageID.json", "tileID stageID unlock", {"2 -2147483648 1", "3 5 1"});
    const RefList<tileIDStageID> shops = loadTileIDStageIDRelationship("tileStageID.json");
    // Stops the test here if the size is wrong, since shops[0] needs a row. The row with the
    // smallest int as its stageID is left out.
    ASSERT_EQ(shops.size(), 1u);
    EXPECT_EQ(shops[0]->stageID, 5);
}

TEST_F(TownTables, BuildingsAreTappedInsideTheirOutlines) {
    writeTable("ColliderInfo.json", "name collider",
               {"tile1 0,0|1,0|1,1|0,1", "tile1 0,0,9|0.5,0||x|0.5,1|0,1", "tile2 _", "preTile1 0.5,0.5"});
    const auto outlines = ColliderDataMgr::getInstance();
    EXPECT_TRUE(outlines->isContains("tile1", {0.25f, 0.5f}, false));
    // The pieces between 0.5,0 and 0.5,1 that aren't points must add no corner, or the edge
    // through this point would be lost.
    EXPECT_TRUE(outlines->isContains("tile1", {0.5f, 0.5f}, false)) << "its edge belongs to it";
    EXPECT_FALSE(outlines->isContains("tile1", {0.75f, 0.5f}, true)) << "the later row counts";
    EXPECT_FALSE(outlines->isContains("tile2", {0.5f, 0.5f}, true));
    // The last argument is the answer for a name without a row. A name with a row ignores it, even
    // tile2, which has no usable outline.
    EXPECT_TRUE(outlines->isContains("tile3", {5, 5}, true));
    EXPECT_FALSE(outlines->isContains("tile3", {0.5f, 0.5f}, false));
}

TEST_F(TownTables, TheLaterRowTellsAWindowsAtlases) {
    writeTable("AtlasDep.json", "layout atlas", {"ShopLayout a,b", "MainScene a,,b", "ShopLayout c"});
    const auto atlases = AtlasDepDataMgr::getInstance();
    EXPECT_EQ(atlases->getAtlasByLayoutName("ShopLayout"), std::vector<std::string>{"c"});
    // The empty piece between the commas is kept, so a caller can meet an empty atlas name.
    EXPECT_EQ(atlases->getAtlasByLayoutName("MainScene"), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_TRUE(atlases->getAtlasByLayoutName("shopLayout").empty());
}

}  // namespace
