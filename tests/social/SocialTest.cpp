/*
 * Drives ranking popups and lists, a player's card, the friends window, mails and the visit
 * overlay through a running game, then checks the screen, globals and server requests. The fixture
 * Places queues a "Rank" task with "Next" behind it and opens the ranking window in between.
 * "Next" gets its turn once "Rank" is finished, so its counter tells whether a window has handed
 * the hub back. expectHubFree checks that and empties the queue, which lets a test arrive again.
 * Time advances through play calls, so their seconds are part of what is tested.
 */
#include "engine/system/Settings.h"
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "frame/services/TaskQueue.h"
#include "net/Message.h"
#include "net/models/FriendLayout_UI_friendInfoClass.h"
#include "net/models/RankModel.h"
#include "net/models/mailInfoClass.h"
#include "social/FriendLayout_UI.h"
#include "social/MailLayout_UI.h"
#include "social/RankLayout.h"
#include "social/RankLayout_Pos.h"
#include "social/VisitFriendLayout_UI.h"
#include "support/ServedGame.h"

namespace {

// So many players, with the player on that place.
std::string ranking(int players, int ownPlace) {
    // Entries start with the place counted from 0 and end with a comma. With ownPlace 1,
    // ranking(2, 1) gives the player's entry first and then "1-902-50-0-name902-2-1-7,". An
    // ownPlace of 0 matches no place and leaves the player off the list.
    std::string text;
    for (int place = 1; place <= players; ++place) {
        const std::string id = place == ownPlace ? g_userID : "90" + std::to_string(place);
        text += std::to_string(place - 1) + "-" + id + "-50-0-name" + id + "-2-1-7,";
    }
    return text;
}

class Places : public Game {
  protected:
    // As the hub does on arrival, with another task behind it.
    RankLayout_Pos& arrive() {
        // Its callback is empty because the window is opened by hand below; the task stays
        // unfinished until a way out of the window finishes it, and "Next" waits that long.
        TaskQueue::getInstance()->addTask("Rank", [] {});
        TaskQueue::getInstance()->addTask("Next", [this] { ++nextTasks; });
        TaskQueue::getInstance()->startRun();
        play(0.1f);
        const std::shared_ptr<RankLayout_Pos> window = RankLayout_Pos::create();
        window->openLayout("RankLayout_Pos", 10);
        // The local pointer ends here, so the reference is good only as long as the opened window
        // is kept alive elsewhere; don't use it after closing.
        return *window;
    }
    void greet() { arrive().rankWindow(0); }
    // A popup ignores taps in its first seconds, hence the wait of 2.1 before the tap; the 0.5
    // after it lets the popup go.
    void tapAway() { play(2.1f), tap("20,20"), play(0.5f); }
    void expectHubFree() {
        play(1);
        EXPECT_FALSE(scene().child("RankLayout_Pos"));
        // Exactly one run is expected: 0 means the hub is still held, 2 that it was freed twice.
        // The exchange resets the counter for another arrival in the same test.
        EXPECT_EQ(std::exchange(nextTasks, 0), 1);
        // Without this "Next" would stay at the head of the queue and hold up the tasks of the
        // next arrive.
        TaskQueue::getInstance()->finishTask("Next");
        play(0.1f);
    }
    int nextTasks = 0;
};

}  // namespace

TEST_F(Places, EachPlaceAmongTheFirstHundredIsToldOnceARun) {
    // Two of the four lists have something to tell: place 2 and place 100. Place 101 is just past
    // the limit, and the malformed list must be passed over without stopping the others.
    g_greetRankInfo = ranking(5, 2), g_starRankInfo = ranking(120, 101), g_challengeRankInfo = "junk,-,1-2",
    g_mapScoreRankInfo = ranking(100, 100);
    greet();
    play(1);
    tap("20,20");
    play(0.6f);
    EXPECT_TRUE(scene().find("RankLayout_Pos/rankWindow/medal")) << "a tap in the first seconds does nothing";
    tapAway();
    play(1);
    EXPECT_TRUE(shows("rankWindow/rankNumSpr3"));
    tapAway();
    expectHubFree();
    // The lists are unchanged, but this run has told them already, so the hub must come free
    // without a tap.
    greet();
    expectHubFree();
}

TEST_F(Places, TheHubIsFreedWhenThereIsNothingToTell) {
    for (const std::string& text : {std::string("0"), std::string(), ranking(3, 0)}) {
        // Cleared on each pass, since a flag left over from an earlier pass would keep the popups
        // away by itself and prove nothing about the texts.
        g_rankWindowAppear = false;
        g_greetRankInfo = g_starRankInfo = g_challengeRankInfo = g_mapScoreRankInfo = text;
        greet();
        expectHubFree();
    }
}

TEST_F(Places, TheToggleSilencesThemForTheDay) {
    g_greetRankInfo = g_starRankInfo = g_challengeRankInfo = g_mapScoreRankInfo = ranking(5, 1);
    const auto silencedOn = [] { return settings::getText(g_userID + "_rankWindowDisappearData", "0"); };
    greet();
    play(1);
    // Three taps switch the silence on, off and on again, and the setting must be written at each
    // tap, not when the popup closes.
    for (const char* day : {"2023.1.20", "0", "2023.1.20"}) {
        tap("tipsBtn");
        EXPECT_EQ(silencedOn(), day) << "the game may be closed before the popup";
    }
    tapAway();
    EXPECT_EQ(silencedOn(), "2023.1.20");
    tapAway();  // the one that was due next still shows
    expectHubFree();
    // With the flag for this run cleared, only the stored day can still keep the popups away.
    g_rankWindowAppear = false;
    greet();
    expectHubFree();
}

TEST_F(Places, TheListMovesThePlayersRowAndEveryWayOutFreesTheHub) {
    g_rankWindowAppear = true, g_starRankInfo = ranking(30, 12), g_rank_starFormeRank = 20;
    arrive();
    // Read before any frame has played, while the rows still lie in their final places; afterwards
    // row 12 starts its way up from place 20.
    const float home = node("rankCase12").position().y, former = node("rankCase20").position().y;
    play(1.35f);
    // After 1.35 seconds the row must still be within a third of the way from its former place.
    // The tolerance is positive only because place 12 lies above place 20.
    EXPECT_NEAR(node("rankCase12").position().y, former, (home - former) / 3);
    play(1);
    EXPECT_NEAR(node("rankCase12").position().y, home, 0.01);
    EXPECT_EQ(g_rank_starFormeRank, 12);
    tap("createLeftInfo2/visitBtn");
    EXPECT_EQ(server().lastRequest(), "109:902:0");
    expectHubFree();

    arrive();
    play(2);
    // Gives the leaderboard's model an entry for player 902 with 2468 in it, a number that the
    // star list lacks, so seeing it proves where the card took its data.
    RankModel::getInstance()->parseData(
        Reply("9201:1:u:1:likes.0-902-50-3-name902-2-1-7-1-2468-100-860-0-45-70-100|2|1|0|1-1"));
    tap("createLeftInfo2/portraitSpr");
    play(0.5f);
    EXPECT_TRUE(sees("2468")) << "the leaderboard knows more of that player";
    tap("ProfileLayout/content/visitBtn");
    expectHubFree();

    // Two entries of kind d and one of another kind: 50 and 7 must get labels, while x-1 must be
    // skipped without spoiling the one after it.
    arrive().secondRewards = "d-50,x-1,d-7";
    play(0.1f);
    tap("rankBtn0");
    tap("rewardBtn");
    EXPECT_TRUE(shows("diamondLabel[7]") && sees("x300") && sees("x50") && sees("x7"));
    EXPECT_FALSE(shows("diamondLabel[8]") || sees("x1"));
    tap("20,20");
    tap("closeBtn");
    expectHubFree();
}

TEST_F(Places, EveryChangeBringsTheRowsToTheirPlaces) {
    g_rankWindowAppear = true;
    const auto row = [this](int place) -> Node& { return node("rankSv/rankCase" + std::to_string(place)); };
    const auto lies = [&](int place) {
        return std::tuple(row(place).position(), row(place).scale(), row(place).opacity());
    };
    // One pair for each animated change: a short rise, an entry from outside the list (0), a fall
    // and a drop out of the top.
    for (const auto& [former, now] : {std::pair{7, 5}, {0, 40}, {30, 31}, {2, 6}}) {
        SCOPED_TRACE(testing::Message() << former << " to " << now);
        g_starRankInfo = ranking(60, now), g_rank_starFormeRank = former;
        arrive();
        const auto home = lies(now), neighboursHome = lies(now + 1);
        bool moved = false;
        // Three seconds in steps of 0.1. The row must be seen away from home at least once, or the
        // comparison afterwards would also pass if nothing had moved.
        for (int i = 0; i < 30; ++i) play(0.1f), moved |= lies(now) != home;
        EXPECT_TRUE(moved);
        EXPECT_EQ(lies(now), home);
        EXPECT_EQ(lies(now + 1), neighboursHome);
        tap("closeBtn");
        expectHubFree();
    }

    // Equal places start no animation on arrival, so the one called directly below runs alone.
    g_starRankInfo = ranking(60, 2), g_rank_starFormeRank = 2;
    RankLayout_Pos& window = arrive();
    play(1);
    const auto home = lies(7);
    // Index 1 is the second entry, which is the player on place 2.
    window.rankChangeIn3(node<ScrollView>("rankSv"), 6, 2, readRanking(Ranking::Stars)[1]);
    play(2);
    EXPECT_EQ(lies(7), home);
    EXPECT_TRUE(shows("createLeftInfo2/portraitSpr"));
    EXPECT_FALSE(shows("tempCreate7"));
    Label& label = node<Label>("createLeftInfo2/score");
    // Counts down as well as up: from 10 it reads 8 after one second and stops at 7 after two.
    window.numScroll(label, 10, 7);
    play(1);
    EXPECT_EQ(label.text(), "8");
    play(1);
    EXPECT_EQ(label.text(), "7");
}

TEST_F(Places, APlayersCardAsksForFriendshipAndLeadsToTheirTown) {
    g_rank_friendList = "907", g_rankWindowAppear = true;
    RankLayout_Pos& window = arrive();
    play(1);
    const auto asked = [this] { return std::ranges::count(server().requests, "524:901"); };
    // Neither the player nor somebody already on the friend list may be sent a request.
    for (const std::string& known : {g_userID, g_rank_friendList}) {
        window.createPortraitDetailInfoCase({.userID = known});
        tap("portraitDetailInfoCase/btn1");
    }
    EXPECT_THAT(server().requests, testing::Not(testing::Contains(testing::StartsWith("524"))));

    window.createPortraitDetailInfoCase({.userID = "901"});
    // The second tap follows at once and must be swallowed; after 2.1 seconds the button asks
    // again.
    for (int i = 0; i < 2; ++i) tap("portraitDetailInfoCase/btn1");
    EXPECT_EQ(asked(), 1);
    play(2.1f);
    tap("portraitDetailInfoCase/btn1");
    EXPECT_EQ(asked(), 2);
    tap("portraitDetailInfoCase/btn2");
    EXPECT_EQ(server().lastRequest(), "109:901:0");
    expectHubFree();
}

TEST_F(Places, TheOpenLeaderboardHoldsThePopupsBackUntilItCloses) {
    TaskQueue::getInstance()->addTask("Rank", [] {});
    TaskQueue::getInstance()->addTask("Next", [this] { ++nextTasks; });
    open<RankLayout>();
    // The queue is started with the leaderboard already open. Nothing here finishes "Rank" by
    // hand, so closing the leaderboard has to let the queue go on.
    TaskQueue::getInstance()->startRun();
    play(1);
    EXPECT_EQ(nextTasks, 0);
    tap("closeBtn");
    expectHubFree();
}

TEST(RankChanges, AreChosenByBothPlaces) {
    using enum RankChange;
    // A place of 0 means not on the list. Entering at 100 is animated but entering at 2 is not,
    // and leaving the list, as 9 to 0, shows nothing. From place 2, falling to 6 is a change of
    // its own while falling to 9 is none.
    for (const auto& [former, now, change] :
         std::initializer_list<std::tuple<int, int, RankChange>>{{7, 5, ShortRise},
                                                                 {20, 12, Rise},
                                                                 {0, 100, Entry},
                                                                 {0, 2, None},
                                                                 {9, 0, None},
                                                                 {5, 2, None},
                                                                 {30, 31, Fall},
                                                                 {6, 6, None},
                                                                 {2, 6, OutOfTheTop},
                                                                 {2, 9, None}}) {
        EXPECT_EQ(chooseRankChange(former, now), change) << former << " to " << now;
    }
}

TEST_F(VeteranGame, TheLeaderboardAsksOnceAMinuteAndShowsThePlayerAmongTheNeighbours) {
    server().player().set("pet", "200004,200006");
    open<RankLayout>();
    tap("tab2");
    EXPECT_EQ(node<Label>("rows/row0/name").text(), "桃子");
    EXPECT_TRUE(shows("ownRow/place"));
    const RankInfo* const own = RankModel::getInstance()->getPlayerSelfRankInfo(RankType::Likes);
    ASSERT_TRUE(own);
    EXPECT_THAT(own->ownedSkins, testing::ElementsAre("100", "101"));
    EXPECT_THAT(own->ownedPets, testing::SizeIs(testing::Ge(4u)));
    tap("closeBtn");
    play(1);
    EXPECT_TRUE(hubIsIn());
    // Opens the leaderboard a second time within the minute, so the single request counted below
    // shows that the first answer was used again.
    expectNothingLeftBy([&] { open<RankLayout>(), tap("closeBtn"); });
    EXPECT_EQ(std::ranges::count(server().requests(), "920:all"), 1);
}

TEST_F(Game, TheFriendsWindowAsksForAProfileAndTellsOfRequests) {
    g_friend_friendClass = {
        std::make_shared<FriendLayout_UI_friendInfoClass>(FriendLayout_UI_friendInfoClass{"1001", "阿柠"})};
    open<FriendLayout_UI>();
    tap("friend1001");
    EXPECT_EQ(server().lastRequest(), "1023:1001");
    server().answer("10231:0");
    // A refusal that arrives while the window is open must reach the player as text.
    server().answer("5241:0:::too many friends");
    play(0.3f);
    EXPECT_TRUE(sees("too many friends"));
    tap("closeBtn");
    play(1);
    EXPECT_TRUE(hubIsIn());
}

TEST_F(Game, MailsAreReadNewestFirstWithWhatIsAttached) {
    // The vector runs from old to new, and the window opens on its last mail, so mail1 is the
    // older one. A diamond count of -1 must give no label.
    g_player_totalMail = {
        std::make_shared<mailInfoClass>(mailInfoClass{.title = "old", .content = "first", .gold = 200, .diamond = -1}),
        std::make_shared<mailInfoClass>(mailInfoClass{.title = "new", .content = "second"})};
    open<MailLayout_UI>();
    EXPECT_TRUE(sees("second"));
    tap("mail1");
    EXPECT_TRUE(sees("first") && sees("x200"));
    EXPECT_FALSE(sees("second") || sees("x-1"));
    EXPECT_EQ(server().lastRequest(), "");
}

TEST_F(Game, TheWayHomeFromAVisitRemovesItsOverlay) {
    scene().addChild(VisitFriendLayout_UI::create(visibleSize(), {}, "桃子", 1, 2, 3), 1, "visit");
    tap("returnBtn");
    EXPECT_TRUE(g_exitOtherPlayerMap);
    EXPECT_FALSE(scene().child("visit"));
}
