// Arriving in the hub, its replies, its town and its guides.
#include "support/Hub.h"

#include <random>
#include <thread>

#include "data/StoryTasks.h"
#include "devserver/Server.h"
#include "engine/base/Missing.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/TaskQueue.h"
#include "frame/services/Visits.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "map/MapLayout.h"
#include "net/ConnectionMgr.h"
#include "net/Dispatcher.h"
#include "net/Inbox.h"
#include "net/LinkConfig.h"
#include "net/OpenRequests.h"
#include "social/SocialWindow.h"
#include "story/StoryTaskMgr.h"
#include "support/Fingers.h"

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Not;
using testing::StartsWith;
using Texts = std::vector<std::string>;

// The tile of the shop that belongs to stage 1, used wherever a test needs a place for the camera
// to go.
constexpr int LemonadeBar = 1020;

// --- Arriving -------------------------------------------------------------------------------------------------------

using Arrival = BeforeHub;

TEST_F(Arrival, TheSecondOneAsksOnlyForWhatMayHaveChanged) {
    arrive();
    EXPECT_TRUE(isFree());
    EXPECT_TRUE(sees("阿满"));
    EXPECT_THAT(server().requests(), testing::IsSupersetOf({"108:0", "302", "889:4", "920:all", "1025"}));

    // Drops the first arrival's requests, so that the checks below see the second one's alone.
    server().standIn.requests.clear();
    arrive();
    EXPECT_TRUE(isFree());
    EXPECT_THAT(server().requests(), testing::IsSupersetOf({"200", "306", "661", "990", "140"}));
    // The pattern covers the bare number and the number with fields, "108" and "108:0", but not a
    // longer one such as "1081".
    for (const char* known : {"108", "302", "500", "888", "922", "923", "996", "1017", "1025"})
        EXPECT_THAT(server().requests(), Not(Contains(testing::MatchesRegex(known + std::string("(:.*)?")))));
}

TEST_F(Arrival, LeavesNothingOfTheHubBefore) {
    Game::expectNothingLeftBy([&] {
        arrive();
        hub().removeChild("MapLayout");  // its walkers come and go
    });
}

TEST_F(Arrival, TwoWithinThreeSecondsMakeOneHub) {
    const auto first = MainScene::create();
    ASSERT_TRUE(first);
    // At 2.9 seconds create still returns null, so callers have to check for it; at 3.1 it makes a
    // hub again.
    play(2.9f);
    EXPECT_FALSE(MainScene::create());
    play(0.2f);
    EXPECT_TRUE(MainScene::create());
}

TEST_F(Arrival, TheTownIsBlockedUntilTheLastPopupHasGone) {
    // The queue outlives a hub. A task that nobody will finish any more must not hold up the
    // popups of the new one.
    TaskQueue::getInstance()->addTask("left by an earlier hub", {});
    server().command("answer 1008 10081:1:u:s:10:0:86400");
    arrive(WithPopups);
    // Tested before any popup is dismissed: the town has to be blocked already while the first is
    // open, or a tap could reach it between two popups.
    EXPECT_TRUE(hub().mapLayer()->isTouchBlocked());
    EXPECT_FALSE(hub().isFree());

    dismissPopups();
    EXPECT_TRUE(isFree());
    EXPECT_THAT(server().requests(), Contains("1008:sampleWeek"));
    EXPECT_EQ(g_player_weekCardRestTime, 86400);
    EXPECT_EQ(settings::getText(g_userID + "_autoOpenData"), "2023.1.20");
}

struct NewPlayer : BeforeHub {
    NewPlayer() : BeforeHub(false) {}
};

TEST_F(NewPlayer, IsGreetedByNoPopupAndFindsMostThingsLocked) {
    server().command("answer 661 6611:1:u:s:0:0:0");
    arrive(WithPopups);
    EXPECT_TRUE(isFree());
    EXPECT_FALSE(shows("leftBtn"));
    EXPECT_FALSE(shows("missionBtn"));

    press("FunctionBtn3");
    EXPECT_FALSE(shows("mainUILayout"));
    // For a veteran this button opens the mail. Here it only floats a notice, and must leave no
    // shield behind.
    tap("FunctionBtn6");
    play(0.3f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_Main_Interface_Float_Unlock")));
    EXPECT_TRUE(isFree());
}

struct Trouble : Arrival, testing::WithParamInterface<std::tuple<int, std::string>> {};

TEST_P(Trouble, LeavesAHubToPlayIn) {
    // The popups wait for the replies to these requests, so only here are they let in. The other
    // cases arrive quietly, which keeps them short.
    constexpr int popupsHangOn[] = {1008, 200, 108, 920, 922, 923};
    const auto& [request, trouble] = GetParam();
    server().command("next " + std::to_string(request) + " " + trouble);
    arrive(std::ranges::count(popupsHangOn, request) ? WithPopups : Quietly);
    dismissPopups();
    server().command("say 999881:1");  // any word of the server, as the next heartbeat brings, ends the waiting layer
    play(0.1f);
    // The wait is spent only if something is still missing, since 29 requests with three troubles
    // each make 87 cases.
    if (!isFree() || g_allStageLvlInfos.empty() || g_playerStageLvlInfos.empty())
        play(15);     // until the hub has asked again
    dismissPopups();  // those that waited behind the week card

    EXPECT_TRUE(isFree());
    EXPECT_TRUE(shows("leftBtn"));
    // A hub that merely looks free isn't enough; the way to the next level must work with whatever
    // data has come in.
    tap("levelDirectBtn");
    play(3);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

// Case names may hold only letters, digits and underscores, and must differ. Trouble and number
// together give names such as "lost500".
INSTANTIATE_TEST_SUITE_P(Startup, Trouble,
                         testing::Combine(testing::Values(500, 520, 306, 720, 661, 888, 922, 923, 962, 1018, 996, 1010,
                                                          200, 108, 411, 990, 302, 313, 889, 890, 899, 892, 800, 900,
                                                          1015, 1017, 1020, 920, 1008),
                                          testing::Values("lost", "refused", "short")),
                         [](const auto& c) { return std::get<1>(c.param) + std::to_string(std::get<0>(c.param)); });

// --- Replies --------------------------------------------------------------------------------------------------------

TEST_F(Hub, TakesItsOwnRepliesInOneFrameAndLeavesTheOthersInOrder) {
    // An empty node under this name is enough for the hub to think that the friends window is
    // open, and to leave reply 5241 to it.
    hub().addChild(Node::create(), 0, "FriendLayout");
    g_messageReceived = {"77771:1", "8001:1:u:s:a", "8061:1:u:s:1", "5241:1", "x2001:1", "1121:10:u:s:9"};
    play(1 / 60.f);
    // What isn't the hub's stays in the queue in its old order, for whoever it belongs to. The
    // three others are gone after a single frame.
    EXPECT_THAT(g_messageReceived, ElementsAre("77771:1", "5241:1", "x2001:1"));
    EXPECT_EQ(g_meetInTownInfo, "8001:1:u:s:a");
    EXPECT_TRUE(g_share_isGotWeeklyReward);
    // This reply has status 10 instead of 1, so it is taken from the queue but its 9 isn't stored.
    EXPECT_NE(g_player_ownedPets, "9");

    // With the window gone, the reply that waited for it falls to the hub.
    hub().removeChild("FriendLayout");
    play(0.3f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_Friend_Float_Add_Send_2")));
}

TEST_F(Hub, ARewardThatIsNoNumberTakesNothingAway) {
    const int diamonds = g_player_diamond, gold = g_player_gold;
    // An answer would overwrite the sums below with balances that never held these rewards.
    server().command("next 200 lost");  // it knows nothing of these rewards
    // Neither the x nor the -7 may lower a balance; the 50 arrives as gold, and the signed days
    // are still taken over from the second reply.
    g_messageReceived = {"8911:1:u:s:1,0:0:x:0:100001-1:50:0:0", "9241:1:u:s:1,1:0:-7"};
    play(0.1f);
    EXPECT_EQ(std::pair(g_player_diamond, g_player_gold), std::pair(diamonds, gold + 50));
    EXPECT_EQ(g_signedStatus, "1,1");
    EXPECT_TRUE(sees(std::to_string(gold + 50)));
}

TEST_F(Hub, SurvivesHostileFieldsInEveryReply) {
    constexpr int ids[] = {21,    151,   1081,  1091,  1111,  1121,  1401,  2001,  2011,  2021,  3021,  3061,
                           3131,  4111,  4411,  5001,  5011,  5201,  5241,  6071,  7002,  7201,  8001,  8061,
                           8071,  8801,  8811,  8881,  8891,  8901,  8911,  8921,  8991,  9001,  9101,  9201,
                           9231,  9241,  9301,  9621,  9901,  9961,  10021, 10051, 10081, 10101, 10131, 10141,
                           10151, 10171, 10181, 10201, 10211, 10251, 10271, 20001, 20051, 60591, 2770,  80011111};
    const Texts hostile{"",    "0",   "1",    "-1", "2147483647", "-2147483648", "99999999999999999999", "1e40",
                        "nan", "abc", "\xff", ",",  "1-2,3",      "&&.&|-",      "1&2&3&4&5&6.7&8&9",    "undefined"};
    const missing::Probe picturesOfNothing;
    // A fixed seed gives the same replies in every run, so a failure can be repeated.
    std::mt19937 random(7);
    for (const int id : ids) {
        for (const size_t fields : {1, 2, 4, 5, 6, 7, 9, 11, 12, 15, 31, 41}) {
            for (int round = 0; round < 3; ++round) {
                // The first round draws a status from 0 to 3. The other two use 1, because a
                // successful reply is the one whose fields are read the furthest.
                Texts reply{std::to_string(id), round == 0 ? std::to_string(random() % 4) : "1"};
                while (reply.size() < fields) reply.push_back(hostile[random() % hostile.size()]);
                // Cuts off the status when only one field is wanted; the loop above can only
                // lengthen a reply.
                reply.resize(fields);
                openRequests::sent(id / 10, "");  // or what answers nothing would be dropped
                gotoConsumeGeneralServerMsg(utils::strVecJoin(reply, ":"));
            }
        }
        // A reply may have asked for a window to open, which would then lie over the rounds that
        // follow.
        g_openSpecificLayout = OpenLayout::None;
        hub().update(0);
        EXPECT_THAT(g_messageReceived, Not(Contains(StartsWith(std::to_string(id) + ":"))));
        play(0.05f);
    }
    play(2);
    // The interface is built anew from the globals that the replies have filled, so a bad value
    // that was stored quietly shows up here at the latest.
    hub().removeChild(MainInterfaceLayout_UI::Name);  // whatever came in can be shown
    request(200);
    play(1);
    EXPECT_TRUE(hub().mainInterface());
}

TEST_F(Hub, TheTestAdTakesItsShieldAlong) {
    ask(OpenLayout::AdWatch);
    EXPECT_TRUE(shows("AdsTestLayout"));
    EXPECT_EQ(g_gainReward, "d-5");
    play(8);
    EXPECT_TRUE(isFree());
}

TEST_F(Hub, AchievementsAreAskedForOnceUntilTheAnswerIsOverdue) {
    // The answer carries another number than the one that achievements wait for, so the request
    // stays open. The second ask is swallowed, and the third goes out after ten seconds.
    server().command("answer 1002 2501:1");
    ask(OpenLayout::Achievements);
    ask(OpenLayout::Achievements);
    EXPECT_EQ(std::ranges::count(server().requests(), "1002"), 1);
    play(10);
    ask(OpenLayout::Achievements);
    EXPECT_EQ(std::ranges::count(server().requests(), "1002"), 2);
}

TEST_F(Hub, BeingThrownOutShowsWhyOverAShield) {
    server().command("say 1000000:1");
    server().command("say 99999900:1");
    server().command("say 80011111:1");
    play(1);
    for (const char* window : {"repeatLogin", "deleteAccountSuccessCB", "outTimeWindow"}) EXPECT_TRUE(shows(window));
    // The mail button lies below the three windows, and their shield has to swallow the tap.
    tryTap("FunctionBtn6");
    play(1);
    EXPECT_FALSE(shows("MailLayout_UI"));
}

TEST_F(Hub, AnotherLanguageBringsANewHubThatSpeaksIt) {
    // A weak pointer shows whether the old hub was really destroyed and not just replaced on the
    // screen; anything that still holds it would keep this from expiring.
    const std::weak_ptr<Node> before = hub().weak();
    playIn(English);
    g_refreshLanguage = true;
    play(8);
    EXPECT_TRUE(before.expired());
    dismissPopups();
    EXPECT_TRUE(sees("Rankings"));
    EXPECT_TRUE(isFree());
}

// Over real sockets.
TEST_F(Game, ALostLinkComesBackToTheSameHub) {
    // Each frame also sleeps a real millisecond, because the sockets need real time and not only
    // the game's. After 5000 frames it gives up, so a link that never comes fails the test instead
    // of hanging it.
    const auto until = [](const std::function<bool()>& condition) {
        for (int frame = 0; frame < 5000 && !condition(); ++frame) {
            play(1 / 60.f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return condition();
    };
    // Port 0 lets the system choose a free port, so the client has to be told below which one it
    // became.
    devserver::Server standIn({.gatePort = 0, .gamePort = 0, .players = folder.path + "players", .veterans = true});
    ConnectionMgr& link = *ConnectionMgr::getInstance();
    linkConfig().gamePort = standIn.gamePort();
    link.firstConnect("127.0.0.1");
    ASSERT_TRUE(until([&] { return link.canSendHeatBeat(); }));
    link.setStateLogged();

    const auto hub = MainScene::create();
    hub->arriveQuietly();
    director::replaceScene(hub);
    ASSERT_TRUE(until([&] { return hub->isFree(); }));

    // Both waits are needed: without the first, the second would be true at once, before the
    // client has noticed the loss.
    standIn.command("drop");
    ASSERT_TRUE(until([&] { return shows("ReconnectingLayout"); }));
    ASSERT_TRUE(until([&] { return !shows("ReconnectingLayout"); }));
    EXPECT_EQ(MainScene::running(), hub.get());
    // The same hub on the screen doesn't prove that the new link works, but a window that opens on
    // an answer does.
    tap("FunctionBtn6");
    EXPECT_TRUE(until([&] { return shows("MailLayout_UI"); }));
}

// --- The town -------------------------------------------------------------------------------------------------------

TEST_F(Hub, AnotherMapReplacesTheTownAndOneWithoutANumberDoesNot) {
    const std::weak_ptr<Node> first = hub().mapLayer()->weak();
    // The first map number is no number and the second is the current map, so neither may rebuild
    // the town or store a choice.
    server().command("say 1081:1:u:s:0:x:undefined");
    server().command("say 1081:1:u:s:0:0:undefined");
    play(0.2f);
    EXPECT_FALSE(first.expired());
    EXPECT_FALSE(settings::has(g_userID + "CurrentMap"));

    // Puts the interface into the state in which a journey leaves it, so that the arrival has
    // something to give back.
    hub().setMainInterfaceChange();
    server().command("say 1081:1:u:s:0:1:undefined");
    play(0.5f);
    EXPECT_TRUE(first.expired());
    EXPECT_EQ(settings::getInt(g_userID + "CurrentMap"), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(Hub, AVisitShowsTheOtherTownUntilThePlayerGoesHome) {
    hub().setMainInterfaceChange();
    // A visit without the host's details must end with a notice and a free hub, not with an empty
    // town.
    server().command("say 1091:1:u:s:0:0:undefined");
    play(0.5f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_visit_lack")));
    EXPECT_TRUE(isFree());

    // The same reply comes twice, yet one press of returnBtn must lead home; a second town on top
    // of the first would still hide it.
    for (int visits = 0; visits < 2; ++visits) server().command("say 1091:1:u:s:0:0:undefined:1:Nina:3:40:500");
    play(0.5f);
    EXPECT_TRUE(sees("Nina"));
    // The home map is only hidden during a visit, so going home needs no reply from the server.
    EXPECT_FALSE(hub().mapLayer()->isVisible());
    press("returnBtn");
    EXPECT_TRUE(hub().mapLayer()->isVisible());
    EXPECT_TRUE(isFree());
}

TEST_F(Hub, AVisitKeepsTheInterfaceOutButOneThatNeverBeginsOrEndsDoesNot) {
    // Eleven seconds are enough for a visit to begin or for the hub to give up waiting for it.
    const auto visit = [] {
        hub().setMainInterfaceChange();
        askToVisit("1001");
        play(11);
    };
    server().command("next 109 lost");
    visit();
    EXPECT_TRUE(hub().mainInterface()->isUIShown());

    visit();
    showHubInterface();  // as the last popup of an arrival does
    EXPECT_FALSE(hub().mainInterface()->isUIShown());

    // The visit above is never ended by hand. A new arrival has to forget it, or the interface
    // would stay out for good.
    arrive();  // after a new login
    tap("levelDirectBtn");
    play(3);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

TEST_F(Hub, TheShortcutToAShopThatTheServerKeepsShutGivesTheInterfaceBack) {
    // Only the first shop is open, so the shortcut leads to the terms of another, and the refusal
    // of 607 must not leave the interface hidden.
    g_player_shopOpened = "1";
    server().command("next 607 refused");
    tap("levelDirectBtn");
    play(5);
    EXPECT_THAT(server().requests(), Contains("607:14"));
    EXPECT_TRUE(isFree());
}

TEST_F(Hub, TheTownFollowsAChooserThatSendsThePlayerToAnotherShop) {
    MapLayout& map = *hub().mapLayer();
    const auto offCentre = [&] {
        // Measures how far the shop stands from the middle of the 480 by 270 screen.
        return map.toWorld(map.findNodeByTileID(LemonadeBar)->position()).distance({240, 135});
    };
    map.setPosition(map.position() + Vec2{90, 40});
    // Guards the test itself: had the map not moved, the check at the end would pass without any
    // flight.
    ASSERT_GT(offCentre(), 30);

    // An unknown tile must leave the map where it is instead of looking up the position of
    // nothing.
    g_mapLayout_autoMove_tileID = 777;  // not on this map
    play(1.2f);
    EXPECT_GT(offCentre(), 30);

    g_game_stage = 1;
    g_mapLayout_autoMove_tileID = LemonadeBar;
    g_touchOpenStageChooseLvlLayout = true;
    play(1.2f);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
    EXPECT_LT(offCentre(), 10);
    // The wish is cleared once it is fulfilled, or the map would be pulled back whenever the
    // player scrolls it.
    EXPECT_EQ(g_mapLayout_autoMove_tileID, 0);
}

TEST_F(Hub, EditModeKeepsItsWayOutWhenTheStockChanges) {
    // Counts the signs instead of asking whether there is one, so a second sign after edit mode
    // would be noticed.
    const auto signs = [] {
        return std::ranges::count_if(hub().mapLayer()->children(), [](auto& c) { return c->name() == "shopTitle1"; });
    };
    hub().showDrinkShopTipLayout();
    EXPECT_EQ(signs(), 1);

    press("FunctionBtn3");
    EXPECT_EQ(signs(), 0);
    // Fresh stock arrives in the middle of editing, and the button that leaves edit mode must
    // still be there to press.
    request(411);
    play(0.5f);
    press("StorehouseCloseBtn");
    play(1);
    EXPECT_EQ(signs(), 1);
    EXPECT_TRUE(hub().mainInterface()->isUIShown());
    EXPECT_FALSE(hub().mapLayer()->isEditMode());
}

TEST_F(Hub, NothingThatComesTooLateLiesOverBuild) {
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);  // the player needn't wait for an answer
    // Each case starts something whose end falls into the time after Build has been opened.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"achievements", [this] { server().command("next 1002 late 3"), ask(OpenLayout::Achievements); }},
        {"a shop's terms", [this] { server().command("next 607 late 3"), request(607, 14); }},
        {"a flight to a shop",
         [] {
             // Pushes the map far to one side and lets correctPos bring it back to its edge, so
             // the camera has a way to go when Build is pressed.
             hub().mapLayer()->setPosition({-1e4f, 0}), hub().mapLayer()->correctPos();
             g_game_stage = 1, g_gameShopStageChoosenOpen = LemonadeBar;
         }},
        {"a visit that never begins", [this] { server().command("next 109 lost"), askToVisit("1001"); }},
    };
    for (const auto& [what, begin] : cases) {
        SCOPED_TRACE(what);
        arrive();
        begin();
        press("FunctionBtn3");
        // Outlasts the replies that are three seconds late as well as the wait for a visit that
        // never begins.
        play(11);
        EXPECT_FALSE(hub().mainInterface()->isUIShown());
        for (const char* window : {"AchievementLayout_UI", "NewShopInfoLayout_UI", "ChoosePartLayout_UI"})
            EXPECT_FALSE(shows(window)) << window;
        press("StorehouseCloseBtn");
        play(1);
        EXPECT_TRUE(isFree());
    }
}

TEST_F(Hub, ALessonWaitsUntilThePlayerHasLeftBuild) {
    press("FunctionBtn3");
    updateStoryTasks("4002");
    play(2);
    // The lesson is due but held back, since it would point at things that Build covers. Leaving
    // must start it without any further event.
    EXPECT_FALSE(StoryTaskMgr::getInstance()->isGuideRuning());
    press("StorehouseCloseBtn");
    EXPECT_TRUE(StoryTaskMgr::getInstance()->isGuideRuning());
}

// It would lie over what the lesson points at, and the lesson over the window.
TEST_F(Hub, NoWindowOpensByItselfUnderALesson) {
    // Hides the fixture's press on purpose: this one leaves the finger down, so a lesson can begin
    // between touch and release.
    const auto press = [this](const char* button) { fingers::press(node(button).worldBox().center()), play(0.1f); };
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a finger is on Continue", [&] { press("levelDirectBtn"); }},
        {"a finger is on the button of the shop for goods", [&] { press("FunctionBtn4"); }},
        {"the camera flies to a shop",
         [&] {
             hub().mapLayer()->setPosition({-1e4f, 0}), hub().mapLayer()->correctPos();
             press("levelDirectBtn"), fingers::lift(), play(0.1f);
         }},
        {"a shop was tapped in that moment", [] { hub().mapLayer()->touchDrinkShop(1); }},
    };
    for (const auto& [what, begin] : cases) {
        SCOPED_TRACE(what);
        arrive();
        begin();
        // The lesson begins while the finger, the camera or the tapped shop is still under way.
        // Letting go afterwards must not open what the touch was meant for.
        updateStoryTasks("1007"), play(0.1f);
        ASSERT_TRUE(StoryTaskMgr::getInstance()->isGuideRuning());
        fingers::lift(), play(5);
        for (const char* window : {"ChoosePartLayout_UI", "ShopLayout_Pos"}) EXPECT_FALSE(shows(window)) << window;
        // The lesson's own finger is the one way on, and following it must still open the chooser.
        fingers::tap(*scene().child("fingerSpr")), play(3);
        EXPECT_EQ(StoryTaskMgr::getInstance()->stepIndex, 3) << "in the chooser that the lesson has opened";
    }
}

TEST_F(Hub, WhoIsOnTheWayToTheNextLevelGetsThereAfterADialogue) {
    g_game_stage = 1;
    // The wish for the chooser is set before the dialogue begins, and has to be kept until it
    // ends.
    g_touchOpenStageChooseLvlLayout = true;
    updateStoryTasks("10003"), play(0.1f);
    ASSERT_TRUE(StoryTaskMgr::getInstance()->isGuideRuning());
    // The limit of 20 taps lets a dialogue that is stuck fail the test rather than run for ever.
    for (int taps = 0; taps < 20 && StoryTaskMgr::getInstance()->isGuideRuning(); ++taps) tap("240,150"), play(0.7f);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

TEST_F(Hub, AGuideMayGoFromBuildToAShopAtOnce) {
    press("FunctionBtn3");
    hub().guideSpecialEvent("1-109"), play(0.1f);
    // Comes a tenth of a second after the step that leaves Build, so the flight to the shop has to
    // cope with a town that is just coming back.
    hub().guideSpecialEvent("1-103-1"), play(2);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
}

TEST_F(Hub, WhoTapsARewardAwayInAHurryIsHeardBelowIt) {
    // Presses for 0.05 seconds and rests for 0.35, so eight taps take about three seconds. The
    // first ones fall on the reward window, and those after it has gone must reach what lies
    // below.
    const auto tapUntil = [](const std::function<bool()>& done) {
        for (int taps = 0; taps < 8 && !done(); ++taps)
            fingers::press({240, 136}), play(0.05f), fingers::lift(), play(0.35f);
        return done();
    };
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = 5}), play(2);
    updateStoryTasks("4002"), play(1);
    EXPECT_TRUE(tapUntil([] { return !StoryTaskMgr::getInstance()->isGuideRuning(); })) << "a dialogue";
    play(2);

    hub().moveMapToCertainTile(1, LemonadeBar, 1, 0, 0), play(2);
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = 5}), play(2);
    EXPECT_TRUE(tapUntil([] { return shows("ChoosePartLayout_UI"); })) << "a shop";
}

// --- Guides ---------------------------------------------------------------------------------------------------------

struct Guided : Hub {
    Guided() {
        // Listens from the start, so the codes are collected in the order in which the steps
        // report them, and a missing or doubled report shows in the list.
        hub().listen("GuideNext", [this](const EventData& step) { heard.push_back(step.text()); });
    }
    Texts heard;
};

TEST_F(Guided, TheCameraFliesToAShopAndSaysWhenItIsThere) {
    hub().mapLayer()->setZoom(1.4f);
    dispatchEvent("MoveCameraToPos", "0-50-50-1500");
    // The last number is the flight's length in milliseconds. At 1.4 seconds the camera is still
    // on its way and the town blocked; at 1.9 it has reported.
    play(1.4f);
    EXPECT_TRUE(heard.empty() && hub().mapLayer()->isTouchBlocked());
    play(0.5f);
    EXPECT_THAT(heard, ElementsAre("MoveCameraToPos"));

    dispatchEvent("MoveCamera", "2-1");
    // Tile 777 isn't on this map, so of the two moves only the first reports, and a single
    // "MoveCamera" is added.
    dispatchEvent("MoveCamera", "1-777");
    play(4);
    EXPECT_THAT(heard, ElementsAre("MoveCameraToPos", "MoveCamera"));
    const Vec2 shop = hub().mapLayer()->toWorld(hub().mapLayer()->findNodeByTileID(LemonadeBar)->position());
    // The flight puts the shop at about 128.5 and not in the exact middle, which would be 135.
    EXPECT_LT(shop.distance({240, 0.476f * 270}), 1);
    EXPECT_TRUE(isFree());
}

TEST_F(Guided, StepsReportTheirCodeUnlessTheyLackSomething) {
    for (const char* step : {"0-111", "0-102-1-2", "0-110", "0", "0-135-14", "0-105", "0-137-11"})
        dispatchEvent("SpecialEvent", step);
    // Of seven steps three report. The others lack a field or a thing to work on, and a report
    // from them would send the guide on past a step that never happened.
    EXPECT_THAT(heard, ElementsAre("111", "105", "137"));
    EXPECT_FALSE(hub().mainInterface()->isUIShown());

    dispatchEvent("SpecialEvent", "0-112");
    play(0.5f);
    EXPECT_TRUE(shows("missionBtn") && !shows("FakeMissionBtn"));

    dispatchEvent("SpecialEvent", "0-103-1");
    play(2);
    EXPECT_EQ(heard.back(), "103");
    dispatchEvent("SpecialEvent", "0-133");
    dispatchEvent("SpecialEvent", "0-143");
    play(0.5f);
    EXPECT_TRUE(isFree());
}

TEST_F(Guided, StepsEditTheTownAskForAShopAndTravel) {
    const auto follow = [](const char* step, float seconds) { dispatchEvent("SpecialEvent", step), play(seconds); };
    // The house must be in the stock on both sides before editing begins, so the gift is followed
    // by a request for the stock.
    server().command("give tile 4019 1");
    request(411);
    play(0.1f);
    const MapLayout& home = *hub().mapLayer();
    const auto houses = [&] { return findAll(home.placedTiles(), &mapTileClass::tileId, 4019).size(); };
    const size_t before = houses();
    // These four steps go through Build from entering to leaving, and place one house on the way.
    // Their order can't be changed, as each needs the state that the one before has left.
    follow("0-106", 1);
    EXPECT_TRUE(home.isEditMode());
    follow("0-107", 1);
    follow("0-108", 1);
    follow("0-109", 2);
    EXPECT_EQ(houses(), before + 1);
    EXPECT_TRUE(isFree());

    follow("0-134-14", 1);
    EXPECT_TRUE(shows("NewShopInfoLayout_UI"));
    // The shop's terms would otherwise lie over the window for choosing a map.
    closeFront();

    follow("0-140", 1);
    EXPECT_TRUE(shows("ChangeMapLayout"));
    follow("0-141", 1);
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_TRUE(isFree());
    EXPECT_THAT(heard, ElementsAre("106", "107", "108", "109", "134", "140", "141"));
}

TEST_F(Guided, TheLastTaskThatIsDueBegins) {
    const missing::Probe storysOwnPictures;
    g_allStoryTaskInfos.clear();
    for (const int id : {10007, 10008}) {
        // Both tasks have the same trigger, so only their place in the list decides which begins.
        g_allStoryTaskInfos.push_back(std::make_shared<StoryTaskGeneralInfo>(
            StoryTaskGeneralInfo{.ID = id, .type = -1, .triggerCondition = "8", .triggerDetail = "1"}));
    }
    g_storyTaskList = "10007,10008";
    EXPECT_TRUE(hub().showTaskLayout());
    // The server hears of the later task alone, 10008 with step 1.
    EXPECT_THAT(server().requests(), Contains("999997:story:10008,1"));
    EXPECT_FALSE(hub().mainInterface()->isVisible());

    dispatchEvent("GuideEnd");
    // The end of the guide clears the list to "0", the earlier task included, so that one doesn't
    // begin afterwards.
    EXPECT_EQ(g_storyTaskList, "0");
    EXPECT_TRUE(hub().mainInterface()->isVisible());
}

}  // namespace
