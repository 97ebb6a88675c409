// Rearranging the town, and never losing a tile of it.
#include <random>

#include "engine/system/Files.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Story.h"
#include "map/edit/MapEditLayout_UI.h"
#include "story/StoryTaskMgr.h"
#include "tests/map/Town.h"

namespace {

constexpr int Bench = 4001, Oak = 4020, Lamp = 5004, Hall = 9006, Bakery = 6001, Cottage = 6004;
constexpr const char* SmallTown = "4001--64-64-0-0-0-0,5004--66-64-0-0-0-0";

class Editing : public BeforeTown {
  protected:
    void beginEditing() { ask(OpenLayout::MapEdit), play(0.3f); }
    void endEditing() { tap("StorehouseCloseBtn"), play(1.2f); }
    void pick(int id) { tapTile(id), play(1.2f); }
    void takeFromCase(int index) { tap("buildingLayout" + std::to_string(index)), play(1.1f); }
    void ring(const std::string& button) { tap("rangeLayout/" + button), play(0.7f); }

    void dragBy(Vec2 cells) {
        const Vec2 from = node("rangeLayout/circle").worldBox().center();
        fingers::swipe(from, from + map().translateTileCorIntoMapPos(cells) - map().translateTileCorIntoMapPos({}));
        play(0.1f);
    }

    // Puts a tile away, and leaves edit mode.
    void store(
        int id, const std::function<void()>& beforeLeaving = [] {}) {
        beginEditing();
        map().setEditingTile(tile(id), false), map().tilePutIntoStock(), play(1);
        beforeLeaving();
        endEditing();
    }

    static TileCounts everyTile(const std::string& town, const std::string& stock) {
        TileCounts counts = countTiles(readMapString(town));
        for (const auto& entry : utils::idNumbers(stock)) counts[std::stoi(entry.id)] += entry.number;
        return counts;
    }
    static TileCounts everyTile() { return everyTile(map().convertMapInfoClsToString(), g_player_tiles); }
    TileCounts onServer() { return everyTile(savedTown(), server().player().text("tiles")); }
};

TEST_F(Editing, WhatIsMovedFlippedStoredAndPlacedIsThereAfterARestart) {
    arriveIn(SmallTown, "4020-2");
    beginEditing();
    pick(Bench);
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
    g_mapInfo.clear();
    arrive();
    EXPECT_EQ(map().convertMapInfoClsToString(), town);
    EXPECT_EQ(g_player_tiles, "4020-1,5004-1");
}

TEST_F(Editing, ATileIsNotSettledOnAnotherAndCancellingPutsItBackAsItWas) {
    arriveIn("4020--62-62-0-0-0-0,5004--66-64-0-0-0-0");
    const Sprite& oak = *tile(Oak)->sprite;
    const auto before = std::tuple(oak.position(), oak.anchor(), oak.z(), oak.isFlippedX());
    beginEditing();
    pick(Oak);
    EXPECT_EQ(node<Sprite>("MapLayout/base").frame()->name, "mapLayout_floor_T22.png");
    dragBy({3, 1});
    EXPECT_EQ(node<Sprite>("MapLayout/base").frame()->name, "mapLayout_floor_F22.png");
    tap("settleBtn"), play(0.3f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_Edit_Float_Used")));
    ring("flipBtn");
    ring("cancelBtn");
    EXPECT_EQ(std::tuple(oak.position(), oak.anchor(), oak.z(), oak.isFlippedX()), before);
    EXPECT_FALSE(shows("MapLayout/base"));
    EXPECT_TRUE(shows("StorehouseCloseBtn"));
}

TEST_F(Editing, RuinsTrashAndLockedTilesStayWhereTheyAre) {
    arriveIn("4019--56-56-0-0-1-0,6001--64-64-0-0-0-2,4020--90-90-0-0-0-0");
    beginEditing();
    for (const int id : {4019, 6001, Oak}) {
        tapTile(id), play(0.3f);
        EXPECT_FALSE(shows("rangeLayout")) << id;
        EXPECT_EQ(sees(getLanTextByCode("gui_thisTileCantEdit")), id != Oak) << id;
        play(3);
    }
    EXPECT_EQ(asked(910), 0);
}

TEST_F(Editing, TheStorehouseShowsOneGroupAndComesBackWhenTheMapRefusesATile) {
    arriveIn("9006--56-56-0-0-0-0,9006--60-60-0-0-0-0", "77-1,4001-150,9006-1");
    beginEditing(), play(0.5f);
    EXPECT_FALSE(shows("buildingLayout0")) << "nobody knows that tile";
    EXPECT_TRUE(sees("X99+"));
    tap("StoreHouseBtnLayout/BaseLayout2[2]"), play(0.6f);
    EXPECT_FALSE(sees("X99+"));
    takeFromCase(0);
    EXPECT_EQ(findAll(map().placedTiles(), &mapTileClass::tileId, Hall).size(), 2u);
    EXPECT_EQ(g_player_tiles, "77-1,4001-150,9006-1");
    endEditing();
}

// What becomes of a save, while new tiles come and the player goes on.
class SavingIn : public Editing, public testing::WithParamInterface<const char*> {
  protected:
    SavingIn() {
        arriveIn(SmallTown, "4020-1");
        withoutTheLinksWait();
        owned = everyTile();
    }
    void receiveAnOak() {
        server().command("give tile 4020 1"), ++owned[Oak];
        request(411), play(0.1f);
    }
    TileCounts owned;
};

TEST_P(SavingIn, TroubleNeitherLosesNorDoublesATile) {
    server().command(std::string("next 201 ") + GetParam());
    store(Bench);
    receiveAnOak();
    EXPECT_EQ(everyTile()[Bench], 1) << "the new stock may tell of the bench or not";
    play(31);
    EXPECT_EQ(everyTile(), owned);
    receiveAnOak();
    EXPECT_EQ(everyTile(), owned);

    server().command(std::string("next 201 ") + GetParam());
    store(Lamp);
    beginEditing();
    map().addNewTileIntoMap(Oak), map().tileSettleConfirm(), play(1);
    endEditing();
    receiveAnOak(), play(31);
    EXPECT_EQ(everyTile(), owned);

    beginEditing(), endEditing();
    EXPECT_EQ(countTiles(readMapString(savedTown())), (TileCounts{{Oak, 1}}));
    EXPECT_EQ(onServer(), owned);
    EXPECT_LE(asked(201), 4) << "none is sent again by itself";
}

TEST_P(SavingIn, TroubleWhileThePlayerTravelsOrLeavesKeepsEveryTile) {
    server().command(std::string("next 201 ") + GetParam());
    store(Bench);
    request(108, 1), play(0.5f);
    receiveAnOak();
    play(31);
    request(108, 0), play(0.5f);
    EXPECT_EQ(everyTile(), owned);

    server().command(std::string("next 201 ") + GetParam());
    store(Lamp);
    arrive();
    receiveAnOak();
    play(31);
    EXPECT_EQ(everyTile(), owned);
    beginEditing(), endEditing();
    EXPECT_EQ(countTiles(readMapString(savedTown())), countTiles(g_mapInfo));
    EXPECT_EQ(onServer(), owned);
}

INSTANTIATE_TEST_SUITE_P(Fates, SavingIn, testing::Values("refused no", "lost", "short", "late 3", "late 31"),
                         [](const auto& fate) { return "Fate" + std::to_string(fate.index); });

// A link that has died, and the game doesn't know it yet.
struct DeadLink : MyWebSocket {
    void send(std::string) override {}
    void close() override {}
};

TEST_F(Editing, ATownThatTheServerNeverHeardOfIsSavedWhenTheLinkIsBack) {
    for (const bool isLeft : {false, true}) {
        SCOPED_TRACE(isLeft ? "in the next hub" : "on the spot");
        arriveIn(SmallTown, "0");
        const std::shared_ptr<MyWebSocket> link = _gwsClient;
        store(Bench, [] { _gwsClient = std::make_shared<DeadLink>(); });
        if (isLeft) director::replaceScene(Scene::create()), play(1);
        openRequests::linkLost(), _gwsClient = link, openRequests::loggedIn(), play(1);
        if (isLeft) arrive(), play(1);
        EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
        EXPECT_EQ(server().player().text("tiles"), "4001-1");
        EXPECT_EQ(map().convertMapInfoClsToString(), savedTown());
    }
    EXPECT_EQ(asked(201), 2);
}

TEST_F(Editing, ASaveThatWaitsForWorkHoldsWhatWasDoneMeanwhile) {
    for (const bool renovates : {false, true}) {
        SCOPED_TRACE(renovates ? "and a house is being rebuilt" : "a heap is cleaned");
        arriveIn("6001--56-56-0-0-0-1,6004--64-64-0-0-2-0,5004--66-68-0-0-0-0");
        withoutTheLinksWait();
        const int before = asked(201);
        server().command("next 910 late 4");
        tapTile(Bakery);
        store(Lamp);
        if (renovates) tapTile(Cottage), tap("yellowBtn");
        EXPECT_EQ(asked(201), before);
        play(8);
        EXPECT_EQ(asked(201), before + 1);

        const std::string ruin = renovates ? "0" : "2";
        const auto isRight = testing::AnyOf("0|0|6001--56-56-0-0-0-0,6004--64-64-0-0-" + ruin + "-0|0",
                                            "0|0|6004--64-64-0-0-" + ruin + "-0,6001--56-56-0-0-0-0|0");
        EXPECT_THAT(savedTown(), isRight);
        arrive();
        EXPECT_THAT(map().convertMapInfoClsToString(), isRight);
    }
}

TEST_F(Editing, ThePlayerTravelsWhenTheTownIsSaved) {
    for (const char* trouble : {"late 4", "lost"}) {
        SCOPED_TRACE(trouble);
        arriveIn("6001--56-56-0-0-0-1,5004--66-68-0-0-0-0");
        withoutTheLinksWait();
        server().command(std::string("next 910 ") + trouble);
        tapTile(Bakery);
        store(Lamp);
        map().openChangeMapLayout(), play(0.5f);
        tap("confirmBtn"), play(32);
        EXPECT_EQ(g_map_currentID, 1);
        if (shows("ActivityGetRewardLayout")) fingers::tap({240, 20}), play(1);
        EXPECT_TRUE(isFree());
        EXPECT_EQ(savedTown(), "0|0|6001--56-56-0-0-0-0|0");
        EXPECT_EQ(g_player_tiles, "5004-1");
        request(108, 0), play(1);  // and home
    }
}

TEST_F(Editing, AnotherMapThatComesTooLateLeavesTheEditAlone) {
    for (const bool waitsForWork : {false, true}) {
        SCOPED_TRACE(waitsForWork ? "because a save had to wait" : "because the server is slow");
        arriveIn("6001--56-56-0-0-0-1,5004--66-68-0-0-0-0", "4020-1");
        withoutTheLinksWait();
        const TileCounts owned = everyTile();
        server().command(waitsForWork ? "next 910 late 6" : "next 108 late 6");
        if (waitsForWork) tapTile(Bakery), store(Lamp);
        map().openChangeMapLayout(), play(0.5f);
        tap("confirmBtn"), play(0.5f);
        tap("cancelBtn"), play(0.5f);
        beginEditing();
        if (!waitsForWork) map().setEditingTile(tile(Lamp), false), map().tilePutIntoStock();
        play(8);
        if (waitsForWork) fingers::tap({240, 135}), play(1);  // what was found in the heap
        endEditing(), play(2);
        EXPECT_EQ(g_map_currentID, 0);
        EXPECT_TRUE(isFree());
        EXPECT_EQ(savedTown(), "0|0|6001--56-56-0-0-0-" + std::string(waitsForWork ? "0" : "1") + "|0");
        EXPECT_EQ(everyTile(), owned);
        EXPECT_EQ(onServer(), owned);
    }
}

TEST_F(Editing, ARefusedSaveIsMadeUpForOnlyWhereTheServerHasOtherTiles) {
    arriveIn(SmallTown, "4020-1");
    server().player().set("tiles", "4020-2");
    store(Bench);
    EXPECT_EQ(asked(201), 2);
    EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
    EXPECT_EQ(g_player_tiles, "4001-1,4020-2");

    server().command("next 201 refused no");
    store(Lamp), play(5);
    EXPECT_EQ(asked(201), 3);
    beginEditing(), endEditing();
    EXPECT_EQ(savedTown(), "0|0|0|0");
}

TEST_F(Editing, LeavingInTheMiddleOfAnEditLosesNothing) {
    arriveIn(SmallTown, "4020-1");
    const TileCounts owned = everyTile();
    beginEditing(), pick(Lamp), ring("putBackBtn");
    takeFromCase(0);
    arrive();
    EXPECT_FALSE(tile(Oak)) << "it was still in the hand";
    EXPECT_EQ(everyTile(), owned);

    request(108, 1), play(0.5f);
    request(108, 0), play(0.5f);
    EXPECT_EQ(everyTile(), owned);
}

TEST_F(Editing, NoRunOfEditsChangesWhatThePlayerOwnsOrPutsTwoTilesOnOneCell) {
    arrive();
    const TileCounts owned = everyTile();
    beginEditing();
    std::mt19937 luck(3);
    for (int step = 0; step < 400; ++step) {
        const auto placed = map().placedTiles()[luck() % map().placedTiles().size()];
        const auto stock = utils::idNumbers(g_player_tiles);
        const auto way = [&] { return float(luck() % 300) - 150; };
        switch (luck() % 9) {
            case 0:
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
            default:
                map().moveChoosenTile({way(), way()});
                if (node("EditMapPopUpLayout_UI").isVisible()) node<Widget>("settleBtn").click();
        }
        play(0.02f);
        ASSERT_EQ(everyTile(), owned) << "step " << step;
    }
    map().savePlayerMap(true), play(0.1f);
    EXPECT_EQ(savedTown(), map().convertMapInfoClsToString());
    EXPECT_EQ(everyTile(savedTown(), server().player().text("tiles")), owned);
    for (const auto& one : map().placedTiles()) {
        const CellSet others = occupiedCells(map().placedTiles(), one.get());
        for (const Vec2 cell : footprint(one->tileCor, turned(sizeOf(*tileKind(one->tileId)), one->flipped)))
            EXPECT_FALSE(others.contains(cell)) << one->nodeName;
    }
}

TEST_F(Editing, UnknownTilesSurviveASaveAndHostileOnesDoNoHarm) {
    arriveIn("77-x-60-60-1-2-0-0,4001--2147483647-999999-1-0-8-9,-----,5004--64-64-0-0-0-0");
    beginEditing(), pick(Lamp), ring("cancelBtn");
    EXPECT_THAT(map().convertMapInfoClsToString(), testing::HasSubstr("77-x-60-60-1-2-0-0"));
}

TEST_F(Editing, ATownWhoseCatalogueOrMapDidNotLoadIsNeverSaved) {
    folder.put("allTilePropertiesLan0.json", R"({"data":[]})");
    arriveIn(SmallTown);
    beginEditing(), endEditing();
    EXPECT_EQ(countTiles(g_mapInfo).size(), 2u);

    std::filesystem::remove(folder.path + "allTilePropertiesLan0.json");
    files::forgetLookups();
    g_mapInfo.clear();
    MapLayout::create(MapLayout::OwnTown)->savePlayerMap(true);
    EXPECT_EQ(asked(201), 0);
}

}  // namespace
