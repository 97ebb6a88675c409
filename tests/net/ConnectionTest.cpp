/*
 * Plays the game's link against a test server that commands can make refuse, delay or garble
 * things. A test brings the link up, disturbs it, lets time pass with play or until, and then
 * reads window(), the events and the requests the server got. After a loss the scene stands still
 * under a window while the game makes a new link and, for a logged-in player, sends the login
 * again; after too many attempts the player has to decide. A trouble lasts until its remedy is
 * sent, so tests that go on with the same server send one.
 */
#include "GameApp.h"
#include "LinkedGame.h"
#include "engine/base/Log.h"
#include "frame/globals/Screens.h"
#include "net/OpenRequests.h"
#include "story/StoryTaskMgr.h"

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

// Just past the five seconds or so between two attempts, so playing this long lets the next one
// begin.
constexpr float RetryDelay = 5.1f;

struct Connection : LinkedGame {
    // The comma makes speak() run before HasFailure() is asked, so a failure noticed while talking
    // to the server counts. HasFailure() covers the whole test so far, so an earlier failed
    // expectation makes this false too.
    bool playsOn() {
        return until([&] { return manager.canSendHeatBeat(); }) && window().empty() && (speak(), !HasFailure());
    }
};

TEST_F(Connection, TheGateNamesTheServerAndTheKeyIsExchanged) {
    manager.askGameGateForLoginServerIP();
    EXPECT_TRUE(until([&] { return !events.empty(); }));
    EXPECT_THAT(events, ElementsAre("WsFirtConnectSuccess"));
    EXPECT_TRUE(g_aeskeyGot);
    speak();
    EXPECT_THAT(server->requests(), ElementsAre("999880"));
}

TEST_F(Connection, AGateWithoutAServerIsAskedUntilItHasOne) {
    server->command("gate none");
    manager.askGameGateForLoginServerIP();
    EXPECT_TRUE(until([&] { return !events.empty(); }));
    play(RetryDelay);
    EXPECT_EQ(events.size(), 1u);  // that was an answer: it isn't asked again
    EXPECT_FALSE(_gwsClient);

    events.clear();
    server->command("gate broken");
    manager.askGameGateForLoginServerIP();
    for (int tries = 0; events.empty() && tries < 11; ++tries) {
        // This turns true on its 31st call, which gives the request some rounds to be answered
        // before game time moves on.
        until([i = 0]() mutable { return ++i > 30; });
        play(RetryDelay);
    }
    EXPECT_THAT(events, ElementsAre("WsFirtConnectFailed"));

    server.reset();
    manager.onUserRetry();
    EXPECT_TRUE(until([&] { return events.size() == 2; }));
    EXPECT_EQ(events.back(), "WsFirtConnectFailed");
    startServer();
    play(RetryDelay);
    EXPECT_TRUE(playsOn());
}

// Whatever becomes of the first link, the login scene hears of it and can try again.
TEST_F(Connection, AFirstLinkThatFailsIsReported) {
    const std::map<std::string, std::string> troubles{
        {"refuse", "accept"}, {"hello this is no key", "hello"}, {"late 1000", "late 0"}};
    for (const auto& [trouble, remedy] : troubles) {
        SCOPED_TRACE(trouble);
        events.clear();
        server->command(trouble);
        manager.firstConnect("127.0.0.1");
        // A late server gives no error, so only its silence can tell. The 21 seconds outlast the
        // game's patience, and they are played once the attempt has begun, as time before it
        // wouldn't count.
        if (trouble.starts_with("late")) {
            until([] { return g_connectLoginOn; });
            play(21);
        }
        EXPECT_TRUE(until([&] { return !events.empty(); }));
        EXPECT_THAT(events, ElementsAre("WsFirtConnectFailed"));

        server->command(remedy);
        manager.onUserRetry();
        EXPECT_TRUE(playsOn());
    }
    manager.firstConnect("no address");
    EXPECT_EQ(events.back(), "WsFirtConnectFailed");
}

TEST_F(Connection, WhatIsAskedTooEarlyDoesntBreakTheLink) {
    manager.firstConnect("127.0.0.1");
    request(200);
    EXPECT_TRUE(playsOn());
    EXPECT_THAT(server->requests(), ElementsAre("999880"));
}

TEST_F(Connection, TheServerKeepsWhatThePlayerBuys) {
    // Clearing first means the reply that ends the wait came after the request. If none comes, the
    // Reply is made from an empty string, as back() on an empty list is undefined.
    const auto ask = [&](int id, auto... arguments) {
        g_messageReceived.clear();
        request(id, arguments...);
        EXPECT_TRUE(until([] { return !g_messageReceived.empty(); }));
        return Reply(g_messageReceived.empty() ? "" : g_messageReceived.back());
    };
    connect();
    const int diamonds = ask(200).integer(8);
    EXPECT_TRUE(ask(980, 100004, 6, 2).ok());
    EXPECT_FALSE(ask(980, 100004, 6, 1000).ok());

    // Destroying the server object leaves only what was stored outside it, so the checks after the
    // restart prove that the purchase was kept there.
    server.reset();
    EXPECT_TRUE(until([&] { return !_gwsClient; }));
    startServer();
    play(RetryDelay);
    EXPECT_TRUE(playsOn());
    EXPECT_LT(ask(200).integer(8), diamonds);
    EXPECT_NE(ask(990).text(4).find("100004-2"), std::string::npos);
}

TEST_F(Connection, ALostLinkStopsTheSceneUntilItIsBack) {
    int ticks = 0;
    engine::Node* const clock = scene().addChild(engine::Node::create());
    engine::Node* const sleeper = scene().addChild(engine::Node::create());
    // Three kinds of node meet the stop: one running, one already paused and, below, one that is
    // removed meanwhile. The link's return may wake only the first, and nothing kept for that
    // waking may hold the removed one alive.
    for (engine::Node* node : {clock, sleeper}) node->schedule("tick", 0.1f, [&](float) { ++ticks; });
    sleeper->pause();
    std::weak_ptr<engine::Node> closed = scene().addChild(engine::Node::create())->weak();

    connect();
    server->command("refuse");
    drop();
    EXPECT_TRUE(until([&] { return window() == "reconnecting"; }));
    EXPECT_TRUE(until([&] { return !_gwsClient; }));
    const int before = ticks;
    play(1);
    EXPECT_EQ(ticks, before);
    closed.lock()->removeFromParent();

    server->command("accept");
    play(RetryDelay);
    EXPECT_TRUE(playsOn());
    play(1);
    EXPECT_GT(ticks, before);
    EXPECT_TRUE(sleeper->isPaused());
    EXPECT_TRUE(closed.expired());
}

TEST_F(Connection, APlayerIsLoggedInAgain) {
    struct Case {
        const char* answer;
        const char* window;
        bool plays;
    };
    // Codes 0 and 2 let the player go on, 1 ends in the window that needs a decision, and 4 closes
    // the link while the game keeps reconnecting.
    for (const Case& c :
         {Case{"151:0", "", true}, {"151:2", "", true}, {"151:1", "failed", false}, {"151:4", "reconnecting", false}}) {
        SCOPED_TRACE(c.answer);
        engine::director::replaceScene(engine::Scene::create());
        play(0.1f);
        connect(true);
        server->command(std::string("answer 15 ") + c.answer);
        drop();
        // Without this wait the next one could be satisfied by the old link, before its loss was
        // noticed.
        EXPECT_TRUE(until([&] { return window() == "reconnecting"; }));
        EXPECT_TRUE(until([&] { return manager.canSendHeatBeat() || !_gwsClient; }));
        EXPECT_EQ(manager.canSendHeatBeat(), c.plays);
        EXPECT_EQ(window(), c.window);
        EXPECT_EQ(scene().child("LAYOUTTOUCHBLOCK") != nullptr, std::string(c.answer) == "151:4");
        EXPECT_EQ(server->requests().back(), "15:secret-token");
    }
}

TEST_F(Connection, ALoginThatIsntAnsweredIsRepeatedAndThenTriedAnew) {
    connect(true);
    // This answer has another id, so the login stays open: it is sent again after about three
    // seconds, and the link is given up within 21 more.
    server->command("answer 15 5:nothing");
    drop();
    const auto asked = [&] { return std::ranges::count(server->requests(), "15:secret-token"); };
    EXPECT_TRUE(until([&] { return asked() == 1; }));
    play(3.1f);
    EXPECT_TRUE(until([&] { return asked() == 2; }));
    play(21);
    EXPECT_FALSE(_gwsClient);

    server->command("answer 15");
    play(RetryDelay);
    EXPECT_TRUE(playsOn());
    const auto last = asked();
    play(10);
    speak();
    EXPECT_EQ(asked(), last);
}

TEST_F(Connection, AfterTenRetriesThePlayerDecides) {
    for (const bool loggedIn : {false, true}) {
        connect(loggedIn);
        server.reset();
        // Round 0 sees the loss itself, rounds 1 to 10 one failed retry each. So the window still
        // reads reconnecting after nine retries, in round 9, and failed after the tenth.
        for (int retries = 0; retries <= 10; ++retries) {
            EXPECT_TRUE(until([&] { return !_gwsClient; })) << retries;
            EXPECT_EQ(window(), retries < 10 ? "reconnecting" : "failed") << retries;
            play(RetryDelay);
        }
        startServer();
        play(60);
        EXPECT_EQ(window(), "failed");
        retry();
        EXPECT_EQ(window(), "reconnecting");
        play(RetryDelay);
        EXPECT_TRUE(playsOn());
    }
}

TEST_F(Connection, AGuideIsntLedOnOverALostLink) {
    connect(true);
    // With a guide under way the loss is put to the player, though the server would take a new
    // link. The count is put back at the end because the instance is shared.
    StoryTaskMgr::getInstance()->stepCount = 3;
    drop();
    EXPECT_TRUE(until([&] { return window() == "failed"; }));
    retry();
    play(RetryDelay);
    EXPECT_TRUE(playsOn());
    StoryTaskMgr::getInstance()->stepCount = 0;
}

TEST_F(Connection, AServerThatFallsSilentIsLeft) {
    for (const bool loggedIn : {false, true}) {
        connect(loggedIn);
        for (int seconds = 0; seconds < 30; ++seconds) {
            play(1);
            speak();
        }
        EXPECT_EQ(window(), "");

        server->command("late 1000");
        // The limit of silence runs from a message that gets no answer: nothing happens within 19
        // seconds, and by 21 the link is left.
        sendHeartBeatMsgToServer();
        play(19);
        EXPECT_EQ(window(), "");
        play(2);
        EXPECT_EQ(window(), "reconnecting");
        server->command("late 0");
        EXPECT_TRUE(until([&] { return manager.canSendHeatBeat(); }, 0.06f));
        EXPECT_TRUE(playsOn());
    }
}

// Each link begins with a key, whatever the one before had come to.
TEST_F(Connection, AServerThatMisbehavesWhileTheLinkComesBackIsTriedAgain) {
    for (const bool loggedIn : {false, true}) {
        for (const char* trouble : {"hello this is no key", "late 1000", "refuse"}) {
            SCOPED_TRACE(trouble);
            connect(loggedIn);
            server->command(trouble);
            drop();
            // The end is worked out once, when the lambda is made, so the wait covers 30 seconds
            // of engine time. That is too short for the ten attempts after which the window would
            // read failed.
            until([end = engine::director::time() + 30] { return engine::director::time() > end; }, 0.1f);
            EXPECT_EQ(window(), "reconnecting");
            for (const char* remedy : {"hello", "late 0", "accept"}) server->command(remedy);
            EXPECT_TRUE(until([&] { return manager.canSendHeatBeat(); }, 0.06f));
            EXPECT_TRUE(playsOn());
        }
    }
}

// However much of a link such a server lets come about, it is left alone after ten attempts.
TEST_F(Connection, AServerThatDropsEveryLinkIsntPestered) {
    struct Case {
        const char* says;
        bool loggedIn;
        int links;  // the first, one at once where it worked, ten more
    };
    // After junk the link doesn't count as one that worked: 1 + 10 = 11. A proper message earns
    // the attempt at once: 1 + 1 + 10 = 12.
    for (const Case& c : {Case{"raw junk", false, 11}, {"say 999881", false, 12}, {"say 999881", true, 12}}) {
        SCOPED_TRACE(c.says);
        manager.firstConnect("127.0.0.1");
        const double start = engine::director::time();
        int links = 0;
        while (links < 20 && until([&] { return manager.canSendHeatBeat(); })) {
            ++links;
            if (c.loggedIn) manager.setStateLogged();
            const size_t asked = server->requests().size();
            request(999997);  // once the server has this, it has the key too
            ASSERT_TRUE(until([&] { return server->requests().size() > asked; }));
            const int frames = g_messageReceivedCount;
            server->command(c.says);
            ASSERT_TRUE(until([&] { return g_messageReceivedCount > frames; }));
            drop();
            ASSERT_TRUE(until([&] { return !window().empty(); }));
            if (window() == "failed") break;
            if (!_gwsClient) play(RetryDelay);
        }
        EXPECT_EQ(links, c.links);
        // Ten delayed attempts at about five seconds each take more than 50, so none was hurried.
        EXPECT_GT(engine::director::time() - start, 50);
    }
}

TEST_F(Connection, ALinkThatTheGameClosesStaysClosedUntilTheNextLogin) {
    connect(true);
    _gwsClient->close();
    EXPECT_TRUE(until([] { return !_gwsClient; }));
    play(60);
    EXPECT_FALSE(_gwsClient);
    EXPECT_EQ(window(), "");
    EXPECT_FALSE(scene().isPaused());
    EXPECT_THAT(server->requests(), ElementsAre("999880"));

    request(200);  // as a loading screen goes on doing
    connect(true);
    // Two links give 999880 twice and nothing else: the request made without a link was dropped,
    // and no login with the token was sent.
    EXPECT_THAT(server->requests(), ElementsAre("999880", "999880")) << "nobody was logged in";
    drop();
    EXPECT_TRUE(until([&] { return window() == "reconnecting"; }));
    EXPECT_TRUE(playsOn());
}

TEST_F(Connection, TheWayOutFollowsThePlayerIntoEachScene) {
    // Called in each state of the link: failed and reconnecting have to carry their window into
    // the new scene, while a link that is back must not.
    const auto changeScene = [] {
        engine::director::replaceScene(engine::Scene::create());
        play(0.1f);
    };
    connect(true);
    server->command("answer 15 151:1");
    drop();
    EXPECT_TRUE(until([&] { return window() == "failed"; }));
    changeScene();
    ASSERT_EQ(window(), "failed");
    EXPECT_TRUE(scene().isPaused());

    server->command("answer 15");
    retry();
    changeScene();
    EXPECT_EQ(window(), "reconnecting");
    play(RetryDelay);
    EXPECT_TRUE(playsOn());
    EXPECT_FALSE(scene().isPaused());
    changeScene();
    EXPECT_EQ(window(), "");
}

TEST_F(Connection, OverANewLinkTheGameLearnsWhatBecameOfItsRequests) {
    connect();
    server->command("next 980 lost");
    requestFor(&scene(), 980, 100004, 6, 1);
    speak();
    EXPECT_TRUE(isAnswerOwed(&scene(), 980));
    drop();
    EXPECT_TRUE(until([&] { return window() == "reconnecting"; }));
    EXPECT_TRUE(isAnswerOwed(&scene(), 980));
    bool isUnanswered = false;
    // Scheduled on the scene, this runs on each frame but not while the scene is paused, so it can
    // report only once the link is back. It asks for 9801, the id under which request 980 is
    // answered.
    const auto look = [&](float) {
        takeReplies(&scene(),
                    {{.id = 9801, .handle = [](const Reply&) {}, .unanswered = [&] { isUnanswered = true; }}});
    };
    scene().schedule("look", 0, look);
    EXPECT_TRUE(until([&] { return isUnanswered; }));
    EXPECT_FALSE(isAnswerOwed(nullptr, 980));
    // The test doesn't ask for 990, whose reply lists what was bought; the game does so by itself
    // over the new link, and just once.
    EXPECT_EQ(std::ranges::count(server->requests(), "990"), 1);
}

TEST_F(Connection, ANewStartKnowsNothingOfTheOldLink) {
    for (const bool lost : {false, true}) {
        SCOPED_TRACE(lost);
        connect();
        server->command("late 1000");
        request(200);
        if (lost) {
            server->command("refuse");
            drop();
            EXPECT_TRUE(until([&] { return window() == "reconnecting" && !_gwsClient; }));
        }
        // The server would take a link again but the gate names none, so a client seen after
        // RetryDelay could come only from the old link's attempts.
        for (const char* command : {"late 0", "accept", "gate none"}) server->command(command);
        GameApp().reStart();
        EXPECT_TRUE(until([&] { return scene().child("tipsLayout") != nullptr; }));
        play(RetryDelay);
        EXPECT_FALSE(_gwsClient);

        server->command("gate ok");
        GameApp().reStart();  // as its button does
        EXPECT_TRUE(playsOn());
        EXPECT_FALSE(scene().isPaused());

        engine::director::replaceScene(engine::Scene::create());
        play(0.1f);
        g_messageReceived.clear();
        // Just one request is open, so the layout has to go with its answer. It would stay if the
        // request left unanswered before the restart still counted.
        request(200);
        EXPECT_TRUE(scene().child("WaitingMsgLayout"));
        EXPECT_TRUE(until([] { return !g_messageReceived.empty(); }));
        EXPECT_FALSE(scene().child("WaitingMsgLayout"));
    }

    drop();
    EXPECT_TRUE(until([&] { return window() == "reconnecting"; }));
    EXPECT_TRUE(scene().isPaused());
    EXPECT_TRUE(playsOn());
    EXPECT_FALSE(scene().isPaused());
}

TEST_F(Connection, ThePlayerIsToldWhenAnAnswerTakesLong) {
    connect();
    const auto waiting = [] { return scene().child("WaitingMsgLayout"); };
    server->command("late 0.05");
    request(200);
    play(2);
    request(1025);  // not one to wait for
    request(111);
    ASSERT_TRUE(waiting());
    // The layout is there at once but can't be seen yet: not 4 seconds after the first request and
    // 2 after the last, but by 5.1 and 3.1.
    play(2);
    EXPECT_EQ(waiting()->opacity(), 0);
    play(1.1f);
    EXPECT_EQ(waiting()->opacity(), 255);
    EXPECT_TRUE(until([&] { return g_messageReceived.size() == 3; }));
    EXPECT_FALSE(waiting());
    g_messageReceived.clear();

    // A level doesn't wait, neither for what was asked before it.
    const auto answers = [](size_t count) { return until([count] { return g_messageReceived.size() == count; }); };
    request(200);
    manager.setWaitingMsgLayoutEnable(false);
    request(200);
    EXPECT_FALSE(waiting());
    EXPECT_TRUE(answers(2));
    manager.setWaitingMsgLayoutEnable(true);
    request(200);
    EXPECT_TRUE(waiting());
    EXPECT_TRUE(answers(3));
    EXPECT_FALSE(waiting());
}

TEST_F(Connection, NothingSecretIsLogged) {
    std::string lines;
    engine::log::setSink([&](auto, std::string_view line) { lines += line; });
    engine::log::debugOn = true;
    manager.askGameGateForLoginServerIP();
    EXPECT_TRUE(playsOn());
    manager.setStateLogged();
    request(980, "private-argument", 1, 1);
    drop();
    EXPECT_TRUE(until([&] { return window() == "reconnecting"; }));
    EXPECT_TRUE(playsOn());
    server->command("say 8008:1:private-message");
    server->command("raw damaged-frame");
    speak();
    engine::log::debugOn = false;
    engine::log::setSink({});

    EXPECT_NE(lines.find("App启动5"), std::string::npos);
    // An empty secret would be found at position 0 and fail the check, so each of them must have
    // been set by now.
    for (const std::string& secret :
         {g_AESKey, g_clientAES, g_token, std::string("private"), std::string("damaged"), std::string("BEGIN")})
        EXPECT_EQ(lines.find(secret), std::string::npos) << secret;
}

}  // namespace
