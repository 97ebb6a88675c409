// The link breaks while nobody asks for anything, and once between a request and its reply over real sockets.
#include <sstream>
#include <thread>

#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "hub/MainScene.h"
#include "net/Message.h"
#include "shop/ShopLayout.h"
#include "support/Books.h"
#include "support/LinkedHub.h"
#include "support/StartedGame.h"

namespace {

constexpr int Melody = 100001;

// With no stamina at arrival, the server has something to give back as time passes, so a game that
// kept its old numbers would be found out. The four breaks follow each other in one hub, and each
// starts from what the last one left.
TEST_F(LinkedHub, ComesBackWithWhatTimeHasChanged) {
    server().player().set("stamina", 0);
    arrive();
    const std::pair<const char*, std::function<void()>> breaks[] = {
        {"cut", [this] { link().cut(); }},
        {"dead, and nobody says so", [this] { link().dieUnnoticed(); }},
        {"in a tunnel", [this] { link().tunnel(60); }},
        {"in the background", [this] { link().background(1); }},
    };
    for (const auto& [name, breakIt] : breaks) {
        SCOPED_TRACE(name);
        breakIt();
        // Ends the test at once, because a comparison without a link, and every break after it,
        // would tell nothing.
        ASSERT_TRUE(untilLinked());
        play(1);
        EXPECT_EQ(differencesFrom(server().player()), "");
        EXPECT_TRUE(isFree());
    }
}

TEST_F(LinkedHub, TellsAlsoWhatWasAskedWhileTheLinkCameBack) {
    arrive();
    // The delay is set before the cut, so it meets the request 15 that the returning link sends.
    // Its 2 s are the gap in which the other questions are asked.
    link().answerLate(15, 2);
    link().cut();
    // Waits up to 600 frames, which is 20 s, for that request to leave.
    for (int frames = 0; frames < 600 && link().timesSent(15) == 0; ++frames) play(1 / 30.f);
    // Emptied, these can be filled again only by answers. Left as they were, they would match the
    // server even if the three requests got lost.
    g_player_ownedPets = g_player_ownedSkin = g_player_ownedProfileTheme = "";  // as a new arrival asks for them
    request(111), request(112), request(1021);
    ASSERT_TRUE(untilLinked());
    play(1);
    EXPECT_EQ(differencesFrom(server().player()), "");
}

// Starts the game against a server that is spoken to in text commands, and is ready in town with
// no window open.
struct BrokenLink : StartedGame {
    BrokenLink() : StartedGame(true) {
        launch();
        enterTown();
        dismissPopups();
    }
    // The server's own account, read from its reply to "show", so each call asks anew.
    devserver::Record books() { return readRecord(std::istringstream(server().command("show"))); }
    bool isLinked() { return canSendRequest() && !scene().isPaused(); }
};

// Once the purchase is done but its reply lost, once the link is gone before the server hears. The
// flag counts as a number: with 3 melodies before, the first round must end with 4 and one more
// request, the second with 3 and none.
TEST_F(BrokenLink, TellsAfterwardsWhatTheServerHadDone) {
    for (const bool wasHeard : {true, false}) {
        SCOPED_TRACE(wasHeard ? "the server had acted" : "the server never heard");
        ShopLayout::openAndBuy(Melody);
        play(1);
        const int before = getItemNum(Melody), asked = timesAsked(980);
        if (wasHeard) {
            command("next 980 lost");
            tap("confirmBuyLayout/buyBtn");
            EXPECT_TRUE(until([&] { return timesAsked(980) > asked; }));
            command("drop");
        } else {
            command("drop");
            // Real time passes here while the game draws no frame, so the connection ends without
            // the game having noticed.
            std::this_thread::sleep_for(std::chrono::milliseconds(100));
            node<Widget>("confirmBuyLayout/buyBtn").click();  // before the game has seen that the link is gone
        }
        // The loss is awaited before the return. Otherwise the second wait could be met by the old
        // state, before the game saw that anything had broken.
        EXPECT_TRUE(until([&] { return !isLinked(); }));
        EXPECT_TRUE(until([&] { return isLinked(); }));
        EXPECT_TRUE(until([&] { return differencesFrom(books()).empty(); })) << differencesFrom(books());
        EXPECT_EQ(timesAsked(980), asked + wasHeard);
        EXPECT_EQ(getItemNum(Melody), before + wasHeard);
        // Closes what the round left open, ten windows at most, so that the next round starts in a
        // free hub.
        for (int window = 0; window < 10 && !isFree(); ++window) closeFront(), play(1);
        EXPECT_TRUE(isFree());
    }
}

}  // namespace
