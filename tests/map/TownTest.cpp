// Looking at the town and working in it: the camera, taps, trash, renovation, shops, areas, travel and walkers.
#include "tests/map/Town.h"

#include "data/level/PlayerLevels.h"
#include "data/town/Walkers.h"
#include "engine/system/Settings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Story.h"
#include "frame/services/Pictures.h"
#include "map/walkers/Npc.h"
#include "map/walkers/NpcMgr.h"
#include "map/windows/MapUnlockLayout_UI.h"
#include "map/windows/OtherPlayerMapLayout.h"
#include "support/RecordingRenderer.h"

namespace {

constexpr int TeaHouse = 1021, Bakery = 6001, Florist = 6002, Cottage = 6004, BookShop = 6006;
// The last field of a tile is its heap: 1 and 2 here, 0 for none.
constexpr const char* Littered = "6001--56-56-0-0-0-1,6002--64-64-0-0-0-2";
// The last but one field is the ruin that still stands in place of the house; 0 means renovated.
constexpr const char* Ruins = "6004--64-64-0-0-2-0,6006--56-56-0-0-2-0";
constexpr Vec2 Middle{240, 135};

using Town = BeforeTown;

// --- The camera -----------------------------------------------------------------------------------------------------

TEST_F(Town, ASwipeGlidesOnUntilATouchStopsItAndTheViewIsKept) {
    arrive();
    const Vec2 start = map().position();
    fingers::swipe(Middle, Middle + Vec2{13, 0});
    EXPECT_EQ(map().position(), start) << "so short a way is a tap";

    play(1);
    fingers::swipe(Middle, Middle + Vec2{-100, 0}, 5);
    // The position is stored as the finger leaves it, 100 to the left. The glide afterwards has to
    // add more than 50 within a tenth of a second.
    EXPECT_NEAR(settings::getFloat("mapXpos"), start.x - 100, 0.01);
    play(0.1f);
    EXPECT_LT(map().position().x, start.x - 150);
    fingers::press(Middle), play(0.05f);
    const Vec2 stopped = map().position();
    play(1);
    EXPECT_EQ(map().position(), stopped);
}

TEST_F(Town, APinchZoomsAboutTheFingersAndTheBackgroundAlwaysCoversTheScreen) {
    arrive();
    const Vec2 fingersAt{180, 110}, pinched = map().toLocal(fingersAt);
    // Spreading from 40 to 160 asks for a zoom of 4, which is held at 1.5. Closing from 160 to 20
    // asks for 1.5 / 8, about 0.19, which is held at 0.5.
    fingers::pinch(fingersAt, 40, 160);
    EXPECT_EQ(map().zoom(), 1.5f);
    EXPECT_LT(map().toWorld(pinched).distance(fingersAt), 0.1f);
    fingers::pinch(fingersAt, 160, 20);
    EXPECT_EQ(settings::getFloat("mapScale"), 0.5f);

    // Pulls far beyond both corners at the smallest zoom, where the background is most likely to
    // leave a gap. Its part on the screen must still have the full area of 480 by 270.
    for (const Vec2 way : {Vec2{2000, 2000}, Vec2{-2000, -2000}}) {
        fingers::swipe(Middle, Middle + way), play(1);
        const Rect ground = node("backgroundMap").worldBox().intersection({0, 0, 480, 270});
        EXPECT_NEAR(ground.width * ground.height, 480 * 270, 5);
    }
}

TEST_F(Town, OneNotchOfTheWheelZoomsAboutThePointerButNotThroughAWindow) {
    arrive();
    const Vec2 pointer{180, 110}, pointedAt = map().toLocal(pointer);
    touches::pinch(pointer, 1.1f);
    EXPECT_NEAR(map().zoom(), 1.1f, 0.001f);
    EXPECT_LT(map().toWorld(pointedAt).distance(pointer), 0.1f);
    touches::pinch(pointer, 1 / 1.1f);
    EXPECT_NEAR(map().zoom(), 1, 0.001f);

    map().openChangeMapLayout(), play(0.1f);
    touches::pinch(pointer, 1.5f);
    EXPECT_NEAR(map().zoom(), 1, 0.001f);
}

TEST_F(Town, WhatLiesOffTheScreenIsNotDrawn) {
    std::string tiles = "4020--64-64-0-0";
    // 500 trees far from the one at 64-64. If they were drawn, they alone would exceed the 300
    // quads allowed below.
    for (int i = 0; i < 500; ++i) tiles += ",4020--" + std::to_string(90 + i % 9) + "-80-0-0";
    arriveIn(tiles);
    RecordingRenderer renderer;
    // The interface is hidden so that its own quads do not count.
    hub().child("MainInterfaceLayout_UI")->setVisible(false);
    director::draw(renderer);
    EXPECT_LT(renderer.quads().size(), 300u);
}

TEST_F(Town, ATapFindsTheTileInFrontAndAShopLeadsToItsLatestOpenLevel) {
    arriveIn("4020--63-63-0-0,1020--64-64-0-0");
    // The tap aims at the centre of the tree at 63-63, but the shop at 64-64 stands in front of it
    // there and gets the tap.
    fingers::tap(node("3-63-63").worldBox().center()), play(0.1f);
    EXPECT_EQ(std::pair(g_game_stage, g_game_lvl), std::pair(1, 13));
    play(1);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

TEST_F(Town, AVisitedTownPansAndNeitherItNorTheOwnOneTakesTaps) {
    arriveIn(Littered);
    const Vec2 own = map().position();
    request(109, 1001, 0), play(0.5f);
    const Node& visited = node("otherPlayerMap");
    const Vec2 start = visited.position();
    // The florist has a heap, so a tap that got through to the own town would send a 910.
    fingers::tap(*tile(Florist)->sprite), play(0.1f);
    fingers::swipe(Middle, Middle + Vec2{60, 0});
    EXPECT_NE(visited.position(), start);
    EXPECT_EQ(map().position(), own);
    EXPECT_EQ(asked(910), 0);

    g_exitOtherPlayerMap = true, play(0.1f);
    EXPECT_EQ(countTiles(g_mapInfo).size(), 2u);
}

// --- Trash ----------------------------------------------------------------------------------------------------------

TEST_F(Town, ALateReplyCleansItsHeapBeforeTheNextIsAskedFor) {
    arriveIn(Littered);
    EXPECT_TRUE(isGrey(Bakery));
    withoutTheLinksWait();
    server().command("next 910 late 2.5");
    tapTile(Bakery);
    // About 1.3 seconds have passed by the second tap, less than the 2.5 of the answer, so neither
    // tap on the florist may send a request.
    tapTile(Florist), play(1), tapTile(Florist);
    EXPECT_EQ(asked(910), 1);
    play(2), tapTile(Florist);
    // The cell at the end is the florist's, so the late answer for the bakery was not taken for
    // this heap.
    EXPECT_EQ(server().lastRequest(), "910:0:3:64,64");

    play(4);
    EXPECT_EQ(map().convertMapInfoClsToString(), "0|0|6001--56-56-0-0-0-0,6002--64-64-0-0-0-0|0");
    EXPECT_FALSE(isGrey(Bakery) || isGrey(Florist));
    EXPECT_FALSE(map().child("trash-64.000000-64.000000") || map().child("cleanAnim"));
    EXPECT_TRUE(sees("30"));
}

TEST_F(Town, AHeapWhoseReplyIsLostIsNotMixedUpWithTheNextNorBroughtBackByASave) {
    arriveIn(Littered);
    withoutTheLinksWait();
    server().command("next 910 lost");
    tapTile(Bakery), play(2), tapTile(Florist), play(2);
    // The save is asked for while the cleaning is open, so it is put off. It goes out once the
    // game has stopped waiting and learnt from the server which heap is gone.
    map().savePlayerMap(true), play(1);
    EXPECT_EQ(asked(201), 0) << "nobody knows yet what the server has";
    play(27);
    EXPECT_EQ(std::pair(isGrey(Bakery), isGrey(Florist)), std::pair(false, true));
    EXPECT_EQ(asked(201), 1);
    tapTile(Florist), play(3);
    EXPECT_FALSE(isGrey(Florist));
    EXPECT_EQ(savedTown(), "0|0|6002--64-64-0-0-0-0,6001--56-56-0-0-0-0|0");
}

TEST_F(Town, ARefusedCleaningLeavesItsHeapAndThereIsNoTrashBeforeItsStory) {
    arriveIn(Littered);
    server().command("next 910 refused no");
    tapTile(Bakery), play(1);
    tapTile(Florist), play(2);
    EXPECT_EQ(std::pair(tile(Bakery)->trashId, tile(Florist)->trashId), std::pair(1, 0));

    // Without this entry in the list of unlocked stories the rebuilt town shows no heaps, although
    // the bakery still has its trash id.
    std::erase(g_playerUnlockTaskList, "1029");
    map().createMap();
    EXPECT_FALSE(isGrey(Bakery));
}

TEST_F(Town, WhatLiesUnderAHeapIsFoundAlsoByAPlayerWhoHasTravelledOn) {
    arriveIn(Littered);
    withoutTheLinksWait();
    server().command("next 910 late 2");
    // The journey goes out before the cleaning is answered, so the find comes up on the other map
    // and its coins must still be counted.
    tapTile(Bakery), request(108, 1), play(5);
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_TRUE(sees("30"));
    fingers::tap(Middle), play(1);
    EXPECT_EQ(g_player_gold, server().player().number("coins"));
}

TEST_F(Town, ThePetSweepsTheWholeTownAlsoAtTheSecondTry) {
    arriveIn(Littered);
    g_player_usingPet = "200001";
    // The town is built by hand and put in place of the hub's own, so that checkCleanAllTrash()
    // starts on a fresh layer. Its touches have to be unblocked for the taps below.
    g_mapInfo = readMapString(savedTown());
    const auto town = MapLayout::create(MapLayout::OwnTown);
    hub().removeChild("MapLayout");
    hub().addChild(town, 0, "MapLayout")->setBlockTouch(false, 0);
    town->checkCleanAllTrash();
    fingers::tap(Middle), play(1.6f);
    EXPECT_EQ(asked(910), 0) << "the pet is still coming";

    server().command("next 910 refused no");
    fingers::tap(Middle), play(0.2f);
    fingers::tap(Middle), play(5);
    // The refused request and the second try. One request sweeps the whole town, so two heaps do
    // not need two.
    EXPECT_EQ(asked(910), 2);
    EXPECT_FALSE(isGrey(Bakery) || isGrey(Florist));
    EXPECT_TRUE(sees("60"));
    fingers::tap(Middle), play(1.5f);
    EXPECT_TRUE(isFree());
}

// --- Renovation -----------------------------------------------------------------------------------------------------

TEST_F(Town, ARenovationCostsToolsAndLeavesANewHouseUnderTheOldName) {
    arriveIn(Ruins);
    tapTile(Cottage);
    // 20 tools in hand and 3 needed, which leaves the 17 checked below.
    EXPECT_TRUE(sees("20/3"));
    tap("yellowBtn"), play(3.5f);
    EXPECT_EQ(node<Sprite>("3-64-64").frame()->name, "tile6004.png");
    EXPECT_EQ(map().convertMapInfoClsToString(), "0|0|6006--56-56-0-0-2-0,6004--64-64-0-0-0-0|0");
    EXPECT_EQ(g_player_tool, 17);
    EXPECT_EQ(server().player().number("tools"), 17);
    fingers::tap(Middle), play(1.5f);
    EXPECT_TRUE(isFree());
}

TEST_F(Town, TheHouseIsRenovatedAlsoWhenThatTakesLongerThanTheWindowLasts) {
    // Makes the rebuilding last 5 seconds, so the ruin's picture is still there after 4.
    folder.put("animationTimeInfo.json", R"({"data":[{"animationName":"rebuild_2","time":"5","se":"se_town_build"}]})");
    arriveIn(Ruins);
    tapTile(Cottage), tap("yellowBtn"), play(4);
    EXPECT_EQ(tile(Cottage)->sprite->frame()->name, "preTile2.png");
    // Points the global choice to another house while the cottage is being rebuilt. The end of the
    // animation must still change the cottage and leave the book shop a ruin.
    g_dismantleBuild_choosenTile = tile(BookShop);
    play(1.5f);
    EXPECT_EQ(tile(Cottage)->sprite->frame()->name, "tile6004.png");
    EXPECT_EQ(tile(BookShop)->preTileId, 2);
}

TEST_F(Town, OnlyARefusedRenovationGivesTheToolsBackAndEachLeavesAWayOn) {
    arriveIn(Ruins + std::string(",4020--60-66-0-0-2-0"));
    withoutTheLinksWait();
    // A refusal returns the 3 tools and leaves the ruin, so the second round can order the same
    // house. A lost answer may hide work that was done, so there the tools stay spent.
    for (const auto& [trouble, tools] : {std::pair("refused no", 20), {"lost", 17}}) {
        server().command(std::string("next 910 ") + trouble);
        tapTile(Cottage), tap("yellowBtn"), play(MapWork::Patience + 2);
        EXPECT_EQ(g_player_tool, tools) << trouble;
        EXPECT_TRUE(isFree()) << trouble;
    }
    tapTile(4020), tap("yellowBtn"), play(1);  // no table says what that costs
    // The two orders for the cottage are the only ones sent. Without a known price the third stops
    // before any request or payment.
    EXPECT_EQ(std::pair(g_player_tool, asked(910)), std::pair(17, 2));
    EXPECT_TRUE(isFree());
}

TEST_F(Town, ALateAnswerIsForItsOwnHouseWhileAnotherOnesWindowWaits) {
    for (const bool isRefused : {false, true}) {
        SCOPED_TRACE(isRefused ? "refused" : "granted");
        server().player().set("tools", 100);
        arriveIn(Ruins);
        withoutTheLinksWait();
        // The answers come in order, so those after this one are held up as well. The cottage's
        // window gives up first, and its answer then arrives while the book shop's window is
        // waiting.
        server().command("next 200 late 12"), request(200);  // holds up what comes after it
        if (isRefused) server().command("next 910 refused no");
        tapTile(Cottage), tap("yellowBtn"), play(MapWork::Patience + 1);
        server().command("next 910 late 4");
        tapTile(BookShop), tap("yellowBtn"), play(2);
        // By now the cottage has its answer and the book shop, 4 seconds late, has not. Mixed up,
        // the book shop would be finished or given up too early.
        EXPECT_EQ(std::pair(tile(Cottage)->preTileId, tile(BookShop)->preTileId), std::pair(isRefused ? 2 : 0, 2));
        play(6);
        EXPECT_EQ(tile(BookShop)->preTileId, 0);
        for (int window = 0; window < 3 && !isFree(); ++window) fingers::tap(Middle), play(1.5f);
        EXPECT_TRUE(isFree());
        EXPECT_EQ(g_player_tool, server().player().number("tools"));
        // The requests add up over both rounds, two orders in each, so the second round ends at 4.
        EXPECT_EQ(asked(910), isRefused ? 4 : 2);
    }
}

TEST_F(Town, WithTooFewToolsTheWindowLeadsToALevel) {
    // Without roads there are no walkers, whose coming and going would upset the check that the
    // closed window leaves nothing behind.
    folder.put("mapRoadInfo0.json", "{}");  // walkers come and go
    arriveIn(Ruins);
    Game::expectNothingLeftBy([&] { tapTile(BookShop), tap("confirmBtn"), play(1); });
    g_game_stage = 14;
    tapTile(BookShop);
    // 20 tools in hand and 30 needed, so the button leads to a level instead of renovating.
    EXPECT_TRUE(sees("20/30"));
    tap("yellowBtn"), play(1);
    EXPECT_EQ(g_game_stage, 1);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

// --- Shops, areas and the other map ---------------------------------------------------------------------------------

class ClosedTeaHouse : public Town {
  protected:
    // Has to change the player before arriveIn(), so that the town is built with shop and area 14
    // closed. The tile 4020 at 78-78 lies in that area.
    void arriveWith(int stars) {
        devserver::Player& player = server().player();
        player.exclude("shops", "14"), player.exclude("areas", "14"), player.set("stars", stars);
        arriveIn("1021--62-62-0-0,4020--78-78-0-0");
    }
};

TEST_F(ClosedTeaHouse, OpensOnceWithItsRewardsAndItsArea) {
    arriveWith(18);
    const int diamonds = g_player_diamond;
    tapTile(4020), play(0.3f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_Main_Interface_Label_Unlock")));
    EXPECT_TRUE(isGrey(4020));
    EXPECT_TRUE(player::find("shopTitle14/unlockLayout/starBase"));

    tapTile(TeaHouse), play(1);
    server().command("next 605 late 0.5");
    // Presses the button a second time while the answer is still half a second away. The opening
    // must be asked for once and its rewards given once.
    tap("YellowBtn"), node<Widget>("YellowBtn").click(), play(0.7f);
    EXPECT_EQ(asked(605), 1);
    EXPECT_TRUE(shows("iconSpr"));
    EXPECT_FALSE(player::find("shopTitle14/unlockLayout/starBase"));
    play(5.5f);
    EXPECT_EQ(g_player_diamond, diamonds + 20);
    EXPECT_FALSE(isGrey(4020));
    EXPECT_TRUE(tile(4020)->touchable);
    tap("YellowBtn"), play(3);
    EXPECT_FALSE(map().child("buildingLayout"));
    EXPECT_EQ(g_game_stage, 14);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

TEST_F(Town, AHouseGetsItsColoursOnlyWhenItIsCleanAndItsAreaIsOpen) {
    server().player().exclude("areas", "14");
    arriveIn("6001--75-75-0-0-0-1,6002--81-81-0-0-0-2");
    tapTile(Bakery), play(2);
    EXPECT_EQ(tile(Bakery)->trashId, 0);
    // Clean, but still grey because area 14 is closed. Opening it gives the bakery its colours,
    // while the florist stays grey under its heap.
    EXPECT_TRUE(isGrey(Bakery));
    map().unlockBigArea(14);
    EXPECT_FALSE(isGrey(Bakery));
    EXPECT_TRUE(isGrey(Florist));
}

TEST_F(ClosedTeaHouse, WithTooFewStarsLeadsToALevelOrBackToTheTown) {
    // One star short of the 18 that suffice in the test above.
    arriveWith(17);
    // Takes all levels away, so there is none to lead to and the window has to give the town back.
    // They are restored for the second half.
    const RefList<PlayerStageLvlInfo> levels = std::exchange(g_playerStageLvlInfos, {});
    tapTile(TeaHouse), play(1);
    tap("YellowBtn"), play(1);
    EXPECT_TRUE(isFree());

    g_playerStageLvlInfos = levels;
    tapTile(TeaHouse), play(1);
    tap("YellowBtn"), play(1);
    EXPECT_EQ(g_game_stage, 1);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
    EXPECT_EQ(asked(605), 0);
}

TEST_F(Town, TheSignpostLeadsToTheOtherMapAndBack) {
    arrive();
    const std::string home = map().convertMapInfoClsToString();
    tapTile(MapLayout::SignpostTile);
    server().command("next 108 late 0.5");
    const int loads = asked(108);
    // The second tap may find the button gone already, hence tryTap(). The journey must be asked
    // for once.
    tap("confirmBtn"), tryTap("confirmBtn"), play(1);
    EXPECT_EQ(asked(108), loads + 1);
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_TRUE(isFree());

    play(3);
    Widget& mill = node<Widget>("touchNode1");
    mill.click();
    // The mill takes no touches while it is busy and takes them again within 3.1 seconds.
    EXPECT_FALSE(mill.isTouchEnabled());
    play(3.1f);
    EXPECT_TRUE(mill.isTouchEnabled());

    tapTile(MapLayout::SignpostTile), tap("confirmBtn"), play(1);
    EXPECT_EQ(map().convertMapInfoClsToString(), home);

    // Without this story entry the signpost does not lead away, and the window must still leave
    // the player free to go on.
    std::erase(g_playerUnlockTaskList, "1035");
    tapTile(MapLayout::SignpostTile), tap("confirmBtn"), play(1);
    EXPECT_EQ(g_map_currentID, 0);
    EXPECT_TRUE(isFree());
}

// --- Walkers --------------------------------------------------------------------------------------------------------

TEST_F(Town, WalkersAndCarsKeepComingAndGoingAndRestWhileTheTownIsEdited) {
    arrive();
    const auto everybody = [] {
        std::vector<Vec2> places;
        for (const auto& child : map().children()) {
            if (child->name() == "npc") places.push_back(child->position());
        }
        return places;
    };
    EXPECT_GE(everybody().size(), 16u);
    play(90);
    EXPECT_THAT(everybody().size(), testing::AllOf(testing::Ge(5u), testing::Le(40u)));

    // Holds on to one walker, so that its place can still be read even if the town lets go of it.
    const std::shared_ptr<Node> one = map().child("npc")->shared();
    map().movePersonDisappear();
    const Vec2 place = one->position();
    play(1);
    EXPECT_EQ(one->position(), place);
    EXPECT_FALSE(one->isVisible());
    // The town picks this flag up while playing, as if the button for saving and leaving had been
    // pressed. The walker then shows itself and moves on.
    g_mapLayout_btnType = MapLayout::SaveAndLeave, play(2);
    EXPECT_TRUE(one->isVisible());
    EXPECT_NE(one->position(), place);

    // Building the town again must replace its timers. If they were added to the old ones, walkers
    // would come ever faster.
    const int timers = map().runningActions();
    map().createMap(), play(1);
    EXPECT_EQ(map().runningActions(), timers);
}

TEST_F(Town, SomeWalkersWhoMeetStopToGreetAndWalkOn) {
    // One road of seven cells for walkers and one of a single cell for cars, so a car is at the
    // end of its road as soon as it starts.
    folder.put("mapRoadInfo0.json", R"({"data":[{"area":"1_9_1","roadData":"1-1,1-2,1-3,1-4,1-5,1-6,1-7"},
                                                {"area":"0_9_1","roadData":"2-1"}]})");
    arrive();
    const auto manager = NpcMgr::create(map());
    manager->genNpc(Traffic::Car, "0_9_1", 11, true);
    EXPECT_FALSE(map().child("npc")) << "a car at its road's end leaves at once";

    int greetings = 0;
    constexpr int Meetings = 20;
    for (int meeting = 0; meeting < Meetings; ++meeting) {
        // The two start at opposite ends of the same road, so they have to meet on the way.
        for (const int walker : {2, 4}) manager->genNpc(Traffic::Walker, "1_9_1", walker, true);  // at either end
        EXPECT_TRUE(manager->isInMap(4));
        play(2.5f);
        // After 2.5 seconds they have met. The comparison adds 1 if the walker found is playing a
        // greeting.
        greetings += node<Npc>("npc").figure().animation().find("hello_") != std::string::npos;
        play(6.5f);
        // Leftover walkers would disturb the next meeting, so the test stops here if there are
        // any.
        ASSERT_FALSE(map().child("npc"));
    }
    // Whether they greet is left to chance, so neither no greeting nor 20 out of 20 is right.
    EXPECT_THAT(greetings, testing::AllOf(testing::Gt(0), testing::Lt(Meetings)));

    // An entry for figure 2 with 0.5 gives half the width of a cell. Figure 4 has no entry and
    // keeps the scale 1.
    g_mapMoveScaleInfo = {std::make_shared<mapMoveScaleInfo>(mapMoveScaleInfo{"mapMove_2", 0.5f})};
    EXPECT_EQ(manager->getSpineScale(2), map().tileSize().width / 2);
    EXPECT_EQ(manager->getSpineScale(4), 1);
    EXPECT_FALSE(manager->isInMap(4));
    EXPECT_TRUE(Walker::canRun(2) && !Walker::canRun(7));
}

// --- The windows that nothing opens ---------------------------------------------------------------------------------

TEST_F(Game, TheUnlockSignGoesWhenItsPopupIsConfirmed) {
    open<MapUnlockLayout_UI>();
    // Closing the popup or using its other button keeps the sign; confirming removes just the one
    // that was tapped.
    tap("unlockLayout1"), tap("CloseBtn");
    tap("unlockLayout2"), tap("PopGoBtn");
    tap("unlockLayout1"), tap("PopYesBtn");
    EXPECT_FALSE(shows("unlockLayout1") || shows("PopLayout"));
    EXPECT_TRUE(shows("unlockLayout2"));
}

TEST_F(Game, TheStillTownShowsOneKnownTileOnACellAndDropsItsReply) {
    loadAtlas("townTiles");
    // Two tiles share the cell 64-64 and the later one, 4001, is shown. 77 is not a known tile and
    // is left out, so two sprites remain.
    g_otherPlayer_mapInfo = readMapString("4020--64-64-0-0,4001--64-64-1-0,77--60-60-0-0,4022--62-62-0-3");
    const Node& town = open<OtherPlayerMapLayout>();
    EXPECT_EQ(town.children().size(), 2u);
    EXPECT_TRUE(node<Sprite>("3-64-64").isFlippedX());
    const auto shown = findBy(g_otherPlayer_mapInfo[0]->tiles, &mapTileClass::tileId, 4001);
    EXPECT_EQ(shown->sprite.get(), &node("3-64-64"));
    EXPECT_EQ(shown->createIndex, 1);
    // The complete successful reply is taken out of the inbox. The one with 0 in second place and
    // the one that is a field short stay there.
    for (const char* reply : {"5141:1:a:b:c:d:e", "5141:0:a:b:c:d:e", "5141:1:a:b:c:d"}) server().answer(reply);
    EXPECT_THAT(g_messageReceived, testing::ElementsAre("5141:0:a:b:c:d:e", "5141:1:a:b:c:d"));
}

}  // namespace
