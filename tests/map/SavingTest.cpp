// What becomes of a save of the town, while the player and the server go on.
#include "engine/system/Settings.h"
#include "frame/services/Visits.h"
#include "hub/loading/StartupRequests.h"
#include "map/rules/TownOnServer.h"
#include "support/LinkedHub.h"
#include "tests/map/Editing.h"

namespace {

// What becomes of a save, while new tiles come and the player goes on.
class SavingIn : public Editing, public testing::WithParamInterface<const char*> {
  protected:
    // The count is taken after the arrival, because arriveIn() replaces both the town and the
    // stock.
    SavingIn() {
        arriveIn(SmallTown, "4020-1");
        withoutTheLinksWait();
        owned = everyTile();
    }
    // Raises the expected count in the same step as the gift, so owned stays right whatever
    // becomes of the save. Request 411 then fetches the new stock, possibly while a save is still
    // unanswered.
    void receiveAnOak() {
        server().command("give tile 4020 1"), ++owned[Oak];
        request(411), play(0.1f);
    }
    // Town and stock added together. Storing or placing a tile leaves this count as it is; a gift
    // raises it.
    TileCounts owned;
};

TEST_P(SavingIn, TroubleNeitherLosesNorDoublesATile) {
    // The fate applies to the next 201, the request that saves the town, so it has to be set
    // before store() sends one.
    server().command(std::string("next 201 ") + GetParam());
    store(Bench);
    receiveAnOak();
    EXPECT_EQ(everyTile()[Bench], 1) << "the new stock may tell of the bench or not";
    // The slowest fate answers after 31 seconds. receiveAnOak() has played 0.1 already, so this
    // reaches 31.1 and the answer is in before the tiles are counted.
    play(31);
    EXPECT_EQ(everyTile(), owned);
    // A second gift makes the game fetch the stock anew, so a bench that was lost or counted twice
    // would show up here.
    receiveAnOak();
    EXPECT_EQ(everyTile(), owned);

    server().command(std::string("next 201 ") + GetParam());
    store(Lamp);
    beginEditing();
    map().addNewTileIntoMap(Oak), map().tileSettleConfirm(), play(1);
    endEditing();
    receiveAnOak(), play(31);
    EXPECT_EQ(everyTile(), owned);

    // An edit without a change gives the game an occasion to send what the server still lacks. By
    // now bench and lamp are in the stock and one oak is placed, so the town is that oak alone.
    beginEditing(), endEditing();
    EXPECT_EQ(countTiles(readMapString(savedTown())), (TileCounts{{Oak, 1}}));
    EXPECT_EQ(onServer(), owned);
    // Edit mode was left four times: by the two calls of store(), after the oak was placed, and
    // just now. A fifth request would be a save repeated without the player.
    EXPECT_LE(asked(201), 4) << "none is sent again by itself";
}

// Here the town goes out of sight while its save is in trouble: first by a journey to map 1 and
// back, then by a new hub that arrive() builds while the save of the lamp is open.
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
    // Right totals alone would not show a tile that one side has in the town and the other in the
    // stock, so the two towns are compared as well.
    EXPECT_EQ(countTiles(readMapString(savedTown())), countTiles(g_mapInfo));
    EXPECT_EQ(onServer(), owned);
}

// The names use the index, because some fates contain spaces and GoogleTest accepts just letters,
// digits and underscores in a test's name.
INSTANTIATE_TEST_SUITE_P(Fates, SavingIn, testing::Values("refused no", "lost", "short", "late 3", "late 31"),
                         [](const auto& fate) { return "Fate" + std::to_string(fate.index); });

// A link that has died, and the game doesn't know it yet.
struct DeadLink : MyWebSocket {
    // Drops the request without an error, so the save looks sent until linkLost() says otherwise.
    void send(std::string) override {}
    void close() override {}
};

TEST_F(Editing, ATownThatTheServerNeverHeardOfIsSavedWhenTheLinkIsBack) {
    for (const bool isLeft : {false, true}) {
        SCOPED_TRACE(isLeft ? "in the next hub" : "on the spot");
        arriveIn(SmallTown, "0");
        // Keeps the working link alive while _gwsClient points to the dead one, so that it can be
        // put back afterwards.
        const std::shared_ptr<MyWebSocket> link = _gwsClient;
        store(Bench, [] { _gwsClient = std::make_shared<DeadLink>(); });
        if (isLeft) director::replaceScene(Scene::create()), play(1);
        // The order matters: the loss is reported while the dead link is still in place, and the
        // login comes last, when there is a link again to send over.
        openRequests::linkLost(), _gwsClient = link, openRequests::loggedIn(), play(1);
        if (isLeft) arrive(), play(1);
        EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
        EXPECT_EQ(server().player().text("tiles"), "4001-1");
        EXPECT_EQ(map().convertMapInfoClsToString(), savedTown());
    }
    // The server's list of requests runs on over both rounds, so two means one save in each. What
    // went into the dead link does not count.
    EXPECT_EQ(asked(201), 2);
}

TEST_F(Editing, ASaveThatWaitsForWorkHoldsWhatWasDoneMeanwhile) {
    for (const bool renovates : {false, true}) {
        SCOPED_TRACE(renovates ? "and a house is being rebuilt" : "a heap is cleaned");
        arriveIn("6001--56-56-0-0-0-1,6004--64-64-0-0-2-0,5004--66-68-0-0-0-0");
        withoutTheLinksWait();
        const int before = asked(201);
        // The cleaning is answered after 4 seconds. A save sent before that would still carry the
        // heap that the server is about to remove, so it has to wait.
        server().command("next 910 late 4");
        tapTile(Bakery);
        store(Lamp);
        if (renovates) tapTile(Cottage), tap("yellowBtn");
        EXPECT_EQ(asked(201), before);
        play(8);
        EXPECT_EQ(asked(201), before + 1);

        // The last but one field of a tile is 2 for a ruin and 0 for a finished house; the last
        // field is its heap. The order of the two tiles in the text is left open.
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
        // 32 seconds outlast the 4 of the late answer and also the time after which the game stops
        // waiting for a lost one.
        tap("confirmBtn"), play(32);
        EXPECT_EQ(g_map_currentID, 1);
        if (shows("ActivityGetRewardLayout")) fingers::tap({240, 20}), play(1);
        EXPECT_TRUE(isFree());
        // The heap is gone also where the answer was lost: the server did the work, and the game
        // must have learnt of it before it saved.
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
        // Either the journey waits behind a save that itself waits for the cleaning, or request
        // 108 is slow by itself. In both cases the player cancels about half a second after
        // confirming, long before the 6 seconds are over.
        server().command(waitsForWork ? "next 910 late 6" : "next 108 late 6");
        if (waitsForWork) tapTile(Bakery), store(Lamp);
        map().openChangeMapLayout(), play(0.5f);
        tap("confirmBtn"), play(0.5f);
        tap("cancelBtn"), play(0.5f);
        beginEditing();
        // In the slow case the lamp is stored within the edit that the late map would disturb; in
        // the other it was stored before the journey was confirmed.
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
    // Changes the stock behind the game's back. The game still counts one oak where the server has
    // two, so its save no longer adds up there.
    server().player().set("tiles", "4020-2");
    store(Bench);
    // The refused save and the one that makes up for it once the game knows the server's tiles.
    // The stock below then has both oaks and the bench.
    EXPECT_EQ(asked(201), 2);
    EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
    EXPECT_EQ(g_player_tiles, "4001-1,4020-2");

    // Now both sides agree on the tiles, so asking again would change nothing. The count rises
    // from 2 to 3 and stays there until the next edit ends, which then saves a town without any
    // tile.
    server().command("next 201 refused no");
    store(Lamp), play(5);
    EXPECT_EQ(asked(201), 3);
    beginEditing(), endEditing();
    EXPECT_EQ(savedTown(), "0|0|0|0");
}

// --- What the server says of the town meanwhile --------------------------------------------------------------------

// Answers that overtake each other.
struct SlowServer : Editing {
    // The member link has its own initializer, so it exists by the time this body logs in over it.
    SlowServer() { link.logIn(), withoutTheLinksWait(); }
    BreakableLink link{server()};
};

TEST_F(SlowServer, WhatItSaysOfTheTownCountsOnlyIfItWasAskedAfterTheLastChange) {
    for (const int state : {108, 411}) {
        SCOPED_TRACE(state);
        arriveIn(SmallTown, "4020-1");
        const TileCounts owned = everyTile();
        // The delay is set before the request goes out, so the answer tells of the time before the
        // edit but arrives after it. Taken as it is, it would bring back the bench or the oak in
        // the stock.
        link.answerLate(state, 12);
        request(state, 0);
        store(Bench);
        beginEditing();
        map().addNewTileIntoMap(Oak), map().tileSettleConfirm(), play(1);
        endEditing();
        EXPECT_EQ(g_player_tiles, "4001-1");
        play(12);
        EXPECT_EQ(g_player_tiles, "4001-1");
        EXPECT_EQ(everyTile(), owned);
        EXPECT_EQ(onServer(), owned);
    }
}

TEST_F(SlowServer, MayAnswerTheLastWorkAndTheJourneyAtOnce) {
    arriveIn("6001--56-56-0-0-0-1,5004--66-68-0-0-0-0");
    const double answered = director::time() + 10;
    link.answerLate(910, 10);
    tapTile(Bakery);
    store(Lamp);
    map().openChangeMapLayout(), play(0.5f);
    // Gives the journey what is left of the 10 seconds, so both answers fall due together. If 1
    // second has passed since the start, the delay is 9.
    link.answerLate(108, float(answered - director::time()));
    tap("confirmBtn"), play(15);
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_EQ(savedTown(), "0|0|6001--56-56-0-0-0-0|0");
}

TEST_F(SlowServer, MayEndAJourneyWhileAHouseIsBeingRenovated) {
    const char* const ruin = "0|0|6004--56-56-0-0-2-0|0";
    arriveIn("6004--56-56-0-0-2-0");
    // The other map gets the same ruin on the same cell. If the renovation were booked on the map
    // that is shown by then, it would find a matching house there and go wrong unnoticed.
    server().player().set("map1", ruin);
    link.answerLate(108, 2);
    request(108, 1);
    tapTile(Cottage), play(4);
    EXPECT_EQ(g_map_currentID, 1);
    tap("yellowBtn"), play(5);
    EXPECT_EQ(savedTown(), "0|0|6004--56-56-0-0-0-0|0");
    EXPECT_EQ(server().player().text("map1"), ruin);
}

TEST_F(SlowServer, NoHouseThatWasPaidForBecomesARuinAgain) {
    constexpr int Villa = 6002;
    arriveIn("6004--56-56-0-0-2-0,6002--64-64-0-0-2-0,5004--66-70-0-0-0-0");
    const auto renovate = [&](int house) { tapTile(house), play(1), tap("yellowBtn"), play(0.2f); };
    // 33 seconds are longer than the game waits, so this answer comes when the cottage has been
    // given up and the villa is already ordered.
    link.answerLate(910, 33);
    renovate(Cottage);
    play(29.5f);
    link.answerLate(108, 8);  // what the game asks for when it gives up waiting
    play(1);
    link.answerLate(910, 10);
    renovate(Villa);
    play(5), fingers::tap({240, 20}), play(1);  // the answer for the cottage is taken for this one's
    store(Lamp);
    play(40);
    for (const int house : {Cottage, Villa}) EXPECT_EQ(tile(house)->preTileId, 0) << house;
    // "-2-0" is how a ruin without a heap ends in the saved text.
    EXPECT_THAT(savedTown(), testing::Not(testing::HasSubstr("-2-0")));
}

TEST_F(SlowServer, HasATileThatWasJustPlacedOnlyOnce) {
    arriveIn(SmallTown, "4020-1");
    link.answerLate(201, 7);
    beginEditing();
    map().addNewTileIntoMap(Oak), map().tileSettleConfirm(), play(1);
    endEditing();
    request(108, 1), play(1);
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_EQ(g_player_tiles, "0");
    // The answer to the save comes now, with the other map on show. It must not put the placed oak
    // back into the stock.
    play(8);
    EXPECT_EQ(g_player_tiles, "0");
}

TEST_F(SlowServer, MayLoseTheSaveAfterOneThatItRefused) {
    arriveIn(SmallTown);
    server().command("next 201 refused no");
    store(Bench), play(1);
    // The cut hits the save that the empty edit sends to make up for the refused one. Nothing is
    // edited after that, so the game has to recover by itself within the 5 seconds.
    link.cutAt(201, BreakableLink::Sent);
    beginEditing(), endEditing();
    play(5);
    EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
}

TEST_F(SlowServer, MayRefuseASaveWhenItsHubHasGone) {
    arriveIn(SmallTown, "4020-1");
    server().player().set("tiles", "4020-2");
    link.answerLate(201, 6);
    store(Bench);
    director::replaceScene(Scene::create()), play(1);
    // The refusal takes 6 seconds and 1 has passed, so it reaches the new hub, which did not send
    // the save and still has to make up for it.
    arrive(), play(6);
    EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
    EXPECT_EQ(g_player_tiles, "4001-1,4020-2");
}

TEST_F(SlowServer, MayRefuseWorkWhenItsHubHasGoneAndASaveWaitsForIt) {
    arriveIn("6001--56-56-0-0-0-1,5004--66-68-0-0-0-0");
    server().command("next 910 refused no");
    link.answerLate(910, 16);
    tapTile(Bakery);
    store(Lamp);
    director::replaceScene(Scene::create()), play(1);
    arrive();
    // The new hub must also hold the save back while the cleaning is unanswered. After the refusal
    // the town is saved with its heap, but without the lamp.
    EXPECT_EQ(asked(201), 0);
    play(16);
    EXPECT_EQ(savedTown(), "0|0|6001--56-56-0-0-0-1|0");
}

TEST_F(SlowServer, MayNeverTellWhatWasAskedBeforeASaveAndTheNextHubStillLoads) {
    arriveIn(SmallTown);
    server().command("next 411 lost");
    request(411);
    store(Bench);
    // The answer to 411 will not come, so loading must not wait for it.
    arrive();
    EXPECT_EQ(g_player_tiles, "4001-1");
}

TEST_F(SlowServer, DoesNotBringBackTheTownThatThePlayerHasLeft) {
    arriveIn(SmallTown);
    link.answerLate(108, 9);
    request(108, 0);
    store(Bench);
    // The answer for map 0 is due after 9 seconds, when the player is already on map 1. It must
    // neither move the player back nor undo the storing of the bench.
    request(108, 1), play(12);
    EXPECT_EQ(g_map_currentID, 1);
    request(108, 0), play(1);
    EXPECT_EQ(map().convertMapInfoClsToString(), "0|0|5004--66-64-0-0-0-0|0");
}

// The player has gone on with the town on another phone while this one had no link.
TEST_F(Editing, AnOldTownIsNotSavedOverANewerOne) {
    // The stock is the server's, and "then" is the town that must remain. In the first two cases
    // the newer town wins. In the last two the edit made here is saved after all, and what it does
    // not place goes to the stock: with the gift, the bench and two oaks.
    const struct {
        const char* what;
        std::string town, stock, then;
    } cases[] = {
        {"rearranged", "5004--70-70-0-0-0-0,4001--64-64-0-0-0-0", "0", "5004--70-70-0-0-0-0,4001--64-64-0-0-0-0"},
        {"with something from the storehouse", std::string(SmallTown) + ",4020--70-70-0-0-0-0", "0",
         std::string(SmallTown) + ",4020--70-70-0-0-0-0"},
        {"with a gift of the server's", std::string(SmallTown) + ",4020--70-70-0-0-0-0", "4020-1",
         "5004--66-64-0-0-0-0"},
        {"as it was", SmallTown, "4020-1", "5004--66-64-0-0-0-0"},
    };
    for (const auto& [what, town, stock, then] : cases) {
        SCOPED_TRACE(what);
        arriveIn(SmallTown, "4020-1");
        const std::shared_ptr<MyWebSocket> link = _gwsClient;
        store(Bench, [] { _gwsClient = std::make_shared<DeadLink>(); });
        server().player().set("map0", "0|0|" + town + "|0");
        server().player().set("tiles", stock);
        // Counted on the server after its town was changed, because a gift makes it more than the
        // game knew of.
        const TileCounts owned = onServer();
        openRequests::linkLost(), _gwsClient = link, openRequests::loggedIn(), play(2);
        EXPECT_EQ(savedTown(), "0|0|" + then + "|0");
        EXPECT_EQ(map().convertMapInfoClsToString(), savedTown());
        EXPECT_EQ(everyTile(), owned);
        EXPECT_EQ(onServer(), owned);
    }
}

TEST_F(SlowServer, TakesWhatThePlayerDoesInTheNewerTown) {
    arriveIn("6001--56-56-0-0-0-1,4001--64-64-0-0-0-0,5004--66-68-0-0-0-0");
    const std::shared_ptr<MyWebSocket> socket = _gwsClient;
    store(Bench, [] { _gwsClient = std::make_shared<DeadLink>(); });
    server().player().set("map0", "0|0|6001--56-56-0-0-0-1,4001--64-70-0-0-0-0,5004--66-68-0-0-0-0|0");
    openRequests::linkLost(), _gwsClient = socket, openRequests::loggedIn(), play(2);
    // The bench stood at 64 here and at 70 on the server, so this shows that the newer town was
    // taken over.
    EXPECT_EQ(tile(Bench)->tileCor.y, 70);

    server().command("next 910 lost");
    tapTile(Bakery), play(29);
    link.answerLate(108, 12);  // what the game asks for when it gives up waiting
    play(2.5f);
    store(Lamp), play(15);
    // The bench stays at 70 through the lost answer and the reload. A save built on the older town
    // would put it back to 64.
    EXPECT_EQ(savedTown(), "0|0|4001--64-70-0-0-0-0,6001--56-56-0-0-0-0|0");
}

TEST_F(Editing, WhatThePlayerLeavesCountsAlsoOverATownThatIsNewerThanTheEdit) {
    for (const bool hasLostAnAnswer : {false, true}) {
        SCOPED_TRACE(hasLostAnAnswer);
        arriveIn(SmallTown);
        if (hasLostAnAnswer) townOnServer.forget();
        // The newer town arrives in the middle of the edit. It differs in the place of the lamp,
        // yet the edit counts as a whole and the lamp is saved at 66-64.
        store(Bench, [this] {
            server().player().set("map0", "0|0|4001--64-64-0-0-0-0,5004--70-70-0-0-0-0|0");
            renewStates({108, 411}), play(1);
        });
        EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
        EXPECT_EQ(map().convertMapInfoClsToString(), savedTown());
    }
}

TEST_F(Editing, WhoOnlyLooksIntoEditModeChangesNothing) {
    const std::string newer = "0|0|6001--56-56-0-0-0-0,5004--70-70-0-0-0-0|0";
    for (const bool hasLostAnAnswer : {false, true}) {
        for (const bool leavesTheHub : {false, true}) {
            SCOPED_TRACE(testing::PrintToString(std::pair(hasLostAnAnswer, leavesTheHub)));
            arriveIn("6001--56-56-0-0-0-1,5004--66-68-0-0-0-0");
            tapTile(Bakery), play(3), fingers::tap({240, 20}), play(1);
            if (hasLostAnAnswer) townOnServer.forget();
            beginEditing();
            server().player().set("map0", newer);
            renewStates({108, 411}), play(1);
            // Both ways out of edit mode are tried. The comma belongs to the middle operand, so
            // play(1) runs just when the hub is left.
            leavesTheHub ? director::replaceScene(Scene::create()), play(1) : endEditing();
            EXPECT_EQ(savedTown(), newer);
            if (leavesTheHub) arrive();
            EXPECT_EQ(map().convertMapInfoClsToString(), newer);
        }
    }
}

TEST_F(Editing, WhoLooksInAgainSavesNothingAlsoWhenTheServerHasNumberedTheTiles) {
    arriveIn(SmallTown);
    store(Lamp);
    EXPECT_EQ(asked(201), 1);
    // The server has filled in the second field of the tile, 17. That alone must not pass for a
    // change by the player.
    server().player().set("map0", "0|0|4001-17-64-64-0-0-0-0|0");
    renewStates({108, 411}), play(1);
    beginEditing(), endEditing();
    EXPECT_EQ(asked(201), 1);
}

TEST_F(Editing, BuildHasWhatWasBoughtAlsoWhenTheTownWasNotTold) {
    arriveIn("6004--56-56-0-0-2-0,5004--66-68-0-0-0-0");
    withoutTheLinksWait();
    for (const char* trouble : {"next 910 lost", "next 108 lost"}) server().command(trouble);
    // Two answers are lost in a row, that of the work and that of the reload after it. 65 seconds
    // leave room for both waits.
    tapTile(Cottage), play(1), tap("yellowBtn"), play(65);
    server().command("give tile 4020 1");
    request(411), play(0.5f);
    beginEditing(), play(1);
    EXPECT_EQ(g_player_tiles, "4020-1");
    EXPECT_TRUE(shows("buildingLayout0"));
}

TEST_F(Editing, AHouseThatWasRenovatedOnAnotherPhoneIsNoRuinHereEither) {
    arriveIn("6004--56-56-0-0-2-0,5004--66-68-0-0-0-0");
    // The game still shows a ruin that the server has as a finished house, so the order goes out
    // for work already done. The tools must end up as the server counts them.
    server().player().set("map0", "0|0|6004--56-56-0-0-0-0,5004--66-68-0-0-0-0|0");
    tapTile(Cottage), play(1), tap("yellowBtn"), play(2);
    store(Lamp);
    EXPECT_EQ(savedTown(), "0|0|6004--56-56-0-0-0-0|0");
    EXPECT_EQ(g_player_tool, server().player().number("tools"));
}

// --- Travelling -----------------------------------------------------------------------------------------------------

TEST_F(Editing, AJourneyWhoseEndNoHubSeesEndsInTheNext) {
    for (const bool isInLevel : {false, true}) {
        SCOPED_TRACE(isInLevel ? "it ends in a level" : "it ends as the hub goes");
        arriveIn(SmallTown);
        server().player().set("map1", "0|0|4021--64-64-0-0-0-0|0");
        if (isInLevel) server().command("next 108 late 1");
        request(108, 1);
        // One frame lets the journey start before its hub is taken away.
        director::step(1 / 60.f);
        director::replaceScene(Scene::create());
        director::step(1 / 60.f);
        if (isInLevel) renewStates({108});
        play(2);
        arrive(), play(1);
        // Whichever map the player ends up on, its number and its tiles must belong together.
        // Otherwise the edit below would save one town over the other.
        EXPECT_EQ(map().convertMapInfoClsToString(), server().player().text("map" + std::to_string(g_map_currentID)));
        beginEditing(), endEditing();
        EXPECT_EQ(savedTown(), std::string("0|0|") + SmallTown + "|0");
        EXPECT_EQ(server().player().text("map1"), "0|0|4021--64-64-0-0-0-0|0");
        // The number is global and would carry over into the next round.
        g_map_currentID = 0;
    }
}

TEST_F(Editing, TheTownThatTheServerTellsFirstIsBuiltAlsoIfAnotherWasAskedFor) {
    g_mapInfo.clear();
    // Makes the new hub ask for map 1. That answer is lost, and the server tells of the town
    // unasked instead.
    settings::setInt(currentMapKey(), 1);
    const std::string orchard = server().player().text("map1");
    server().command("next 108 lost");
    server().command(std::string("say 1081:1:u:s:0:0:0|0|") + SmallTown + "|0");
    server().player().set("map0", std::string("0|0|") + SmallTown + "|0");
    arrive();
    EXPECT_EQ(g_map_currentID, 0);
    store(Bench);
    EXPECT_EQ(savedTown(), "0|0|5004--66-64-0-0-0-0|0");
    // Had the game kept number 1 with the tiles of map 0, the save would have overwritten this
    // map.
    EXPECT_EQ(server().player().text("map1"), orchard);
}

TEST_F(Editing, AJourneyThatEndsDuringAVisitWaitsBehindIt) {
    arriveIn(SmallTown);
    withoutTheLinksWait();
    server().command("next 108 late 2");
    request(108, 1);
    hub().setMainInterfaceChange();
    askToVisit("1001");
    play(4);
    // The journey counts as ended, but its map stays hidden until the player returns from the
    // visit.
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_TRUE(shows("otherPlayerMap"));
    EXPECT_FALSE(map().isVisible());
    press("returnBtn");
    EXPECT_TRUE(map().isVisible());
}

}  // namespace
