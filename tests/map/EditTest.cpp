// Rearranging the town, and never losing a tile of it.
#include <random>

#include "engine/system/Files.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Story.h"
#include "map/edit/MapEditLayout_UI.h"
#include "story/StoryTaskMgr.h"
#include "tests/map/Editing.h"

namespace {

// Rearranges the town as a player does and compares three places afterwards: the map on the
// screen, the stock in g_player_tiles and what the server has saved. A tile is picked or taken
// from the case, moved, and then settled, put back or cancelled; while it is in the hand it
// belongs to neither the saved town nor the map that is loaded next. The rule behind most tests is
// that town and stock together keep the same count of each tile. A town that was not fully loaded
// must not be saved at all.
TEST_F(Editing, WhatIsMovedFlippedStoredAndPlacedIsThereAfterARestart) {
    arriveIn(SmallTown, "4020-2");
    beginEditing();
    pick(Bench);
    // Three and two cells back take the bench from 64-64 to 61-62, the place it has in the saved
    // string below. The 1 after it there is the flip.
    dragBy({-3, -2});
    ring("flipBtn");
    ring("settleBtn");
    pick(Lamp);
    ring("putBackBtn");
    EXPECT_EQ(g_player_tiles, "4020-2,5004-1");

    g_currentTaskID = 4001;  // its lesson has a plot of its own, but only while it runs
    takeFromCase(0);
    ring("cancelBtn");
    StoryTaskMgr::getInstance()->stepCount = 1;
    takeFromCase(0);
    StoryTaskMgr::getInstance()->stepCount = 0;
    map().moveMapToCenterOfTile(tile(Oak)->sprite.get()), play(0.5f);
    EXPECT_FALSE(shows("putBackBtn"));
    ring("settleBtn");
    // One of the two oaks from the stock now stands in the town.
    EXPECT_EQ(node<Label>("buildingLayout0/TempNumberLabel").text(), "X1");
    endEditing();

    const std::string town = "0|0|4001--61-62-1-0-0-0,4020--64-74-0-0-0-0|0";
    EXPECT_EQ(savedTown(), town);
    EXPECT_FALSE(map().childByTag(999999)) << "the floor grid";
    play(3);
    EXPECT_TRUE(isFree());
    beginEditing(), endEditing();
    EXPECT_EQ(asked(201), 1) << "nothing has changed";

    restartServer();
    // With the map in memory gone, the town can only come from what the restarted server kept.
    g_mapInfo.clear();
    arrive();
    EXPECT_EQ(map().convertMapInfoClsToString(), town);
    EXPECT_EQ(g_player_tiles, "4020-1,5004-1");
}

TEST_F(Editing, ATileIsNotSettledOnAnotherAndCancellingPutsItBackAsItWas) {
    arriveIn("4020--62-62-0-0-0-0,5004--66-64-0-0-0-0");
    const Sprite& oak = *tile(Oak)->sprite;
    // The tuple holds copies, while oak refers to the living sprite, so the two can be compared
    // after the edit.
    const auto before = std::tuple(oak.position(), oak.anchor(), oak.z(), oak.isFlippedX());
    beginEditing();
    pick(Oak);
    EXPECT_EQ(node<Sprite>("MapLayout/base").frame()->name, "mapLayout_floor_T22.png");
    // The oak goes from 62-62 to 65-63 and now covers the lamp's cell 66-64, which changes the
    // floor under it from the T to the F picture.
    dragBy({3, 1});
    EXPECT_EQ(node<Sprite>("MapLayout/base").frame()->name, "mapLayout_floor_F22.png");
    tap("settleBtn"), play(0.3f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_Edit_Float_Used")));
    // Flipped as well as moved, so that cancelling has both to undo.
    ring("flipBtn");
    ring("cancelBtn");
    EXPECT_EQ(std::tuple(oak.position(), oak.anchor(), oak.z(), oak.isFlippedX()), before);
    EXPECT_FALSE(shows("MapLayout/base"));
    EXPECT_TRUE(shows("StorehouseCloseBtn"));
}

TEST_F(Editing, RuinsTrashAndLockedTilesStayWhereTheyAre) {
    // The 1 in the last place but one makes the first tile a ruin, the 2 in the last place gives
    // the second its trash, and the oak stands on land that is still locked.
    arriveIn("4019--56-56-0-0-1-0,6001--64-64-0-0-0-2,4020--90-90-0-0-0-0");
    beginEditing();
    for (const int id : {4019, 6001, Oak}) {
        tapTile(id), play(0.3f);
        EXPECT_FALSE(shows("rangeLayout")) << id;
        EXPECT_EQ(sees(getLanTextByCode("gui_thisTileCantEdit")), id != Oak) << id;
        // The message has to be gone before the next tile is tapped, as the oak must bring none.
        play(3);
    }
    EXPECT_EQ(asked(910), 0);
}

TEST_F(Editing, TheStorehouseShowsOneGroupAndComesBackWhenTheMapRefusesATile) {
    arriveIn("9006--56-56-0-0-0-0,9006--60-60-0-0-0-0", "77-1,4001-150,9006-1");
    beginEditing(), play(0.5f);
    EXPECT_FALSE(shows("buildingLayout0")) << "nobody knows that tile";
    EXPECT_TRUE(sees("X99+"));
    // The other group leaves out the benches, of which there were 150, so the hall becomes the
    // first entry. Two halls stand already and the map refuses a third, which must leave the stock
    // as it was.
    tap("StoreHouseBtnLayout/BaseLayout2[2]"), play(0.6f);
    EXPECT_FALSE(sees("X99+"));
    takeFromCase(0);
    EXPECT_EQ(findAll(map().placedTiles(), &mapTileClass::tileId, Hall).size(), 2u);
    EXPECT_EQ(g_player_tiles, "77-1,4001-150,9006-1");
    endEditing();
}

TEST_F(Editing, LeavingInTheMiddleOfAnEditLosesNothing) {
    arriveIn(SmallTown, "4020-1");
    const TileCounts owned = everyTile();
    beginEditing(), pick(Lamp), ring("putBackBtn");
    takeFromCase(0);
    // Arriving again builds the town anew without settling or cancelling the oak first.
    arrive();
    EXPECT_FALSE(tile(Oak)) << "it was still in the hand";
    EXPECT_EQ(everyTile(), owned);

    request(108, 1), play(0.5f);
    request(108, 0), play(0.5f);
    EXPECT_EQ(everyTile(), owned);
}

TEST_F(Editing, WhatIsDoneStaysWhenTheGameIsClosedInTheMiddleOfEditMode) {
    arriveIn(SmallTown, "4020-2");
    beginEditing();
    pick(Bench), dragBy({-3, -2}), ring("settleBtn");
    pick(Lamp), ring("putBackBtn");
    takeFromCase(0);
    // The game closes with the oak neither settled nor cancelled. Bench and lamp were done before
    // and are kept, and the server still counts both oaks in the stock.
    director::reset();
    EXPECT_EQ(savedTown(), "0|0|4001--61-62-0-0-0-0|0") << "the oak was still in the hand";
    EXPECT_EQ(server().player().text("tiles"), "4020-2,5004-1");
}

TEST_F(Editing, NoRunOfEditsChangesWhatThePlayerOwnsOrPutsTwoTilesOnOneCell) {
    arrive();
    const TileCounts owned = everyTile();
    beginEditing();
    // A fixed seed repeats the same run, so the step named in a failure can be reached again.
    std::mt19937 luck(3);
    for (int step = 0; step < 400; ++step) {
        const auto placed = map().placedTiles()[luck() % map().placedTiles().size()];
        const auto stock = utils::idNumbers(g_player_tiles);
        const auto way = [&] { return float(luck() % 300) - 150; };
        switch (luck() % 9) {
            case 0:
                // Tiles with trash on them and ruins are passed over, since a player cannot pick
                // those up either.
                if (!placed->trashId && !placed->preTileId) map().setEditingTile(placed, true);
                break;
            case 1:
                if (!stock.empty()) map().addNewTileIntoMap(std::stoi(stock[luck() % stock.size()].id));
                break;
            case 2:
                map().changeFlipped();
                break;
            case 3:
                map().tilePutIntoStock();
                break;
            case 4:
                map().cancelEdit();
                break;
            case 5:
                map().savePlayerMap(true), request(411);
                break;
            // Three of the nine numbers end here, so moves come most often. Settling is tried
            // wherever the tile lands, also on occupied cells, where it must be refused.
            default:
                map().moveChoosenTile({way(), way()});
                if (node("EditMapPopUpLayout_UI").isVisible()) node<Widget>("settleBtn").click();
        }
        play(0.02f);
        // Checked after each step, because a tile lost and another doubled later could even out by
        // the end.
        ASSERT_EQ(everyTile(), owned) << "step " << step;
    }
    map().savePlayerMap(true), play(0.1f);
    EXPECT_EQ(savedTown(), map().convertMapInfoClsToString());
    EXPECT_EQ(everyTile(savedTown(), server().player().text("tiles")), owned);
    for (const auto& one : map().placedTiles()) {
        // The tile itself is left out, or it would collide with its own cells.
        const CellSet others = occupiedCells(map().placedTiles(), one.get());
        for (const Vec2 cell : footprint(one->tileCor, turned(sizeOf(*tileKind(one->tileId)), one->flipped)))
            EXPECT_FALSE(others.contains(cell)) << one->nodeName;
    }
}

TEST_F(Editing, UnknownTilesSurviveASaveAndHostileOnesDoNoHarm) {
    // One tile that the catalogue does not know, one far off the map, one entry without any
    // content, and a plain lamp to edit among them.
    arriveIn("77-x-60-60-1-2-0-0,4001--2147483647-999999-1-0-8-9,-----,5004--64-64-0-0-0-0");
    beginEditing(), pick(Lamp), ring("cancelBtn");
    EXPECT_THAT(map().convertMapInfoClsToString(), testing::HasSubstr("77-x-60-60-1-2-0-0"));
}

TEST_F(Editing, ATownWhoseCatalogueOrMapDidNotLoadIsNeverSaved) {
    folder.put("allTilePropertiesLan0.json", R"({"data":[]})");
    arriveIn(SmallTown);
    beginEditing(), endEditing();
    // Both tiles are still in memory although nothing could be shown of them.
    EXPECT_EQ(countTiles(g_mapInfo).size(), 2u);

    // Now the other half: the catalogue can be read again, once the remembered file lookups are
    // dropped, but there is no map.
    std::filesystem::remove(folder.path + "allTilePropertiesLan0.json");
    files::forgetLookups();
    g_mapInfo.clear();
    MapLayout::create(MapLayout::OwnTown)->savePlayerMap(true);
    // Request 201 saves the town, and the count covers both halves of the test.
    EXPECT_EQ(asked(201), 0);
}

}  // namespace
