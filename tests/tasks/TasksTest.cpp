// Tasks, achievements and the daily sign-in, in the veteran's hub.
#include "devserver/Subsystem.h"
#include "engine/nodes/Label.h"
#include "engine/system/Settings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "net/ConnectionMgr.h"
#include "support/Hub.h"
#include "support/LinkedHub.h"
#include "tasks/Achievements.h"
#include "tasks/TaskRules.h"

using testing::ElementsAre;

namespace {

// Compares what the client shows with what the test server holds. Deeds are announced on the
// server's side, and its request log tells how often a claim was really sent.
class Rewarded : public BeforeHub {
  protected:
    // This is the server's balance; g_player_diamond is the client's own copy, and tests check
    // both to see that they agree.
    int64_t diamonds() { return server().player().number("diamonds"); }
    int sent(const std::string& request) { return int(std::ranges::count(server().requests(), request)); }
    void does(devserver::Deed::Kind deed, int count) { devserver::announce(server().player(), {deed, count}); }
    // The link holds touches back until the server says anything at all. Tests of lost replies are about what happens
    // then.
    static void withoutTheLinksWait() { ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false); }
    // The wait lets the tabs slide in before one of them is pressed.
    void openTab(int tab) {
        press("missionBtn");
        play(0.5f);
        press("tabbarLayout" + std::to_string(tab));
    }
    // A failed ASSERT_TRUE leaves only this helper, not the test that called it, so the checks
    // after the call still run.
    void takeReward() {
        play(1.5f);
        ASSERT_TRUE(shows("ActivityGetRewardLayout"));
        press("240,20");
    }
};

// --- The task window -------------------------------------------------------------------------------------------------

class Tasks : public Rewarded {
  protected:
    // With four levels of the tea house, its task and the one for stars are still to be done.
    Tasks() {
        for (int level = 5; level <= 20; ++level)
            server().player().set("level14-" + std::to_string(level), "0-0-0000-0");
        server().player().set("stars", 41);
        // The hub is entered after the server's data is set, so that it starts with these levels
        // and stars.
        arrive();
        withoutTheLinksWait();
    }
    void close() { press("DailyAndMainTaskLayout_UI/content/closeBtn"); }
};

TEST_F(Tasks, AMainTaskPaysOnceAndTheNextLeadsToAShop) {
    const int64_t before = diamonds();
    openTab(0);
    EXPECT_FALSE(sees("自由经营"));
    press("leftArrow");
    EXPECT_TRUE(sees("自由经营") && sees("12/40"));
    press("rightArrow");
    // Only the answer is lost, the payment is made. After play(35) both balances must stand 10
    // higher, so the client has caught up without its reply.
    server().command("next 1009 lost");
    press("goBtn");
    play(35);
    EXPECT_EQ(diamonds(), before + 10);
    EXPECT_EQ(g_player_diamond, before + 10);
    close();

    // With the stars raised, the second task can be claimed. The total of before + 20 also shows
    // that the first one was not paid again.
    server().player().set("stars", 45);
    openTab(0);
    press("goBtn");
    takeReward();
    EXPECT_EQ(g_player_diamond, before + 20);
    EXPECT_TRUE(sees("(4/10)"));
    press("goBtn");
    play(3);
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
    EXPECT_EQ(g_game_stage, 14);
}

TEST_F(Tasks, NobodyIsSentToAShopThatIsStillToCome) {
    server().player().set("shops", "1");
    // The constructor has already entered the hub once; entering again makes the changed list of
    // shops count.
    arrive();
    openTab(0);
    press("rightArrow");
    press("goBtn");
    EXPECT_TRUE(sees("敬请期待"));
}

TEST_F(Tasks, TwoDailyClaimsAtOnceEachMarkTheirOwnTask) {
    does(devserver::Deed::WonLevel, 3);
    does(devserver::Deed::ServedGuests, 25);
    openTab(1);
    // Only the first of the claims is refused. A client that matched answers to rows wrongly would
    // mark the refused task as paid.
    server().command("next 1001 refused no");
    // Row 1 is clicked twice with no play in between, yet its claim may go out once only.
    for (const char* row : {"0", "1", "1"}) node<Widget>("dailyTaskItemLayout" + std::string(row) + "/goBtn").click();
    takeReward();
    EXPECT_EQ(sent("1001:2"), 1);
    EXPECT_TRUE(sees("早上好") && sees("排到街角"));
    EXPECT_EQ(node<Label>("dailyTaskItemLayout5/desc").text(), "照常营业");
    EXPECT_TRUE(node("dailyTaskItemLayout5/rewardClaimedMark").isVisible());
    close();

    // The window is opened again in the same hub, so the new day's progress has to be fetched
    // without a new arrival.
    server().command("clock +1d");
    openTab(1);
    EXPECT_TRUE(sees("(0/3)"));
}

TEST_F(LinkedHub, TheDaysTasksStayWhereThePlayerHasScrolledThemWhileTheLinkComesBack) {
    arrive();
    press("missionBtn"), play(0.5f);
    press("tabbarLayout1");
    // The view is looked up on each call, so the last check reads the list that stands there then,
    // even if it was built anew.
    const auto list = [this]() -> ScrollView& { return node<ScrollView>("contentLayout/content/sv"); };
    list().jumpTo(0, 60);
    // Progress changes just before the link is cut. Seeing (1/3) later proves that the list was
    // refreshed, without which an unchanged scroll position would prove nothing.
    devserver::announce(server().player(), {devserver::Deed::WonLevel, 1});
    link().cut(), play(1);
    ASSERT_TRUE(untilLinked());
    play(1);
    EXPECT_THAT(node<Label>("dailyTaskItemLayout1/progrees").text(), testing::HasSubstr("(1/3)"));
    EXPECT_NEAR(list().percent().y, 60, 1);
}

TEST_F(Tasks, ATabThatIsTappedWhileItSlidesInStaysInTheWindow) {
    tap("missionBtn");
    while (!player::find("tabbarLayout1")) play(0.02f);
    // This stops in the middle of the slide; the opacity below 255 confirms it, as a tab already
    // at rest would not test anything.
    play(0.45f);
    Widget& tab = node<Widget>("tabbarLayout1");
    EXPECT_LT(tab.opacity(), 255);
    tab.click();
    play(1);
    EXPECT_NEAR(tab.position().x, 0.273f * visibleSize().height, 0.1f);
    EXPECT_EQ(tab.opacity(), 255);
}

TEST_F(Tasks, LostRepliesLeaveAWayOn) {
    server().command("next 661 lost");
    press("missionBtn");
    play(25);
    EXPECT_TRUE(isFree());
    // "next" spoils a single answer, so pressing the tab again after the wait asks anew and gets
    // its tasks.
    server().command("next 1004 lost");
    openTab(1);
    play(25);
    press("tabbarLayout1");
    EXPECT_TRUE(sees("早上好"));
}

TEST(TaskRules, FindTasksAndShopsByTheirIds) {
    const RefList<MainTaskClass> tasks{std::make_shared<MainTaskClass>(MainTaskClass{.ID = 3, .title = "brew"}),
                                       std::make_shared<MainTaskClass>(MainTaskClass{.ID = 7, .title = "bake"})};
    EXPECT_EQ(getMainTaskById(tasks, 7)->title, "bake");
    // An unknown id gives a null task, and below an empty shop name, so callers must check the
    // task before using it.
    EXPECT_FALSE(getMainTaskById(tasks, 8));
    const RefList<ShopInfoClass> shops{std::make_shared<ShopInfoClass>(ShopInfoClass{.ID = 14, .name = "Tea house"})};
    EXPECT_EQ(getShopName(shops, 14), "Tea house");
    EXPECT_EQ(getShopName(shops, 15), "");
}

TEST_F(Rewarded, OtherShopsLeadToWhereTheyAreHad) {
    // The table is written before the hub is entered. Of its five shops, the ones with getMethod 0
    // and 1 must stay out of the tab.
    folder.put("allShopLan0.json", R"({"data":[{"ID":"1","tileID":"1020","getMethod":"0","name":"main"},
        {"ID":"14","tileID":"1021","getMethod":"2","name":"owned"}, {"ID":"20","tileID":"77","getMethod":"1","name":"gone"},
        {"ID":"21","tileID":"78","getMethod":"3","name":"lacking"}, {"ID":"26","tileID":"79","getMethod":"2","name":"prize"}]})");
    arrive();
    openTab(2);
    EXPECT_TRUE(sees("owned") && sees("(20/40)") && sees("lacking"));
    EXPECT_FALSE(sees("main") || sees("gone"));
    press("otherShopItemLayout0[2]/progressBg");
    EXPECT_TRUE(isFree());
    // The first press has closed the window and left the hub free, so the tab is opened again for
    // the next row.
    openTab(2);
    press("otherShopItemLayout0[3]/progressBg");
    play(1);
    EXPECT_TRUE(shows("GachaLayout"));
}

TEST_F(Tasks, TheOtherMapCanBeChosen) {
    openTab(0);
    press("changeMapBtn");
    // Choosing the map one is on only brings up a message and keeps the window open, so the other
    // map can be pressed right after.
    press("sv/map0[1]");
    EXPECT_TRUE(sees("你已经在这里了"));
    press("sv/map0[2]");
    play(2);
    EXPECT_EQ(g_map_currentID, 1);
    EXPECT_FALSE(shows("DailyAndMainTaskLayout_UI"));
}

TEST_F(Tasks, LeaveNothingBehind) {
    // Both windows are opened and closed within the measured call, so anything they keep alive
    // afterwards counts as left behind.
    expectNothingLeftBy([&] {
        openTab(1);
        close();
        ask(OpenLayout::Achievements);
        press("AchievementLayer/closeBtn");
    });
    EXPECT_TRUE(isFree());
}

TEST_F(Game, DailyTasksAreSortedAndKeepTheirFacesForTheDay) {
    RefList<DailyTaskClass> table;
    // Each entry is id, progress and state. "6-1" is too short, "x" is no number and 99 is not in
    // the table, so these three are dropped.
    std::string states = "1-5-2,2-1-0,3-0-0,4-9-0,5-3-0,6-1,x-1-0,99-1-0";
    for (int id = 1; id <= 20; ++id)
        table.push_back(std::make_shared<DailyTaskClass>(DailyTaskClass{.ID = id, .count = id == 3 ? 0 : 5}));
    std::vector<int> order;
    for (const DailyTask& task : parseDailyTaskMsg(states, table)) order.push_back(task.info->ID);
    // Tasks ready to claim come first: 3 needs 0 and 4 has 9 of 5. Then 5 with 3 of 5 goes before
    // 2 with 1 of 5, and 1, already in state 2, comes last.
    EXPECT_THAT(order, ElementsAre(3, 4, 5, 2, 1));

    for (int id = 6; id <= 20; ++id) states += "," + std::to_string(id) + "-0-0";
    const std::vector<DailyTask> many = parseDailyTaskMsg(states, table);
    std::set<std::string> faces;
    // The five valid tasks and 15 more make 20. Asking twice must add nothing to the set: a face
    // that changed between the rounds would be a 21st entry.
    for (int round = 0; round < 2; ++round) {
        for (const DailyTask& task : many)
            faces.insert(std::to_string(task.info->ID) + getDailyClientAvatar(task.info->ID, many));
    }
    EXPECT_EQ(faces.size(), many.size());
}

TEST_F(Game, PlayGoesOnInTheNextShopOnceTheLastLevelIsWon) {
    g_player_shopOpened = "1,3,5";
    settings::setInt("ulastPlayShop", 3);
    // Only level 40 when won moves play on, from shop 3 to 5, the next one in the opened list.
    // Level 39 won or level 40 lost stays in shop 3.
    for (const auto& [level, won, shop] : {std::tuple{39, true, 3}, {40, false, 3}, {40, true, 5}}) {
        settings::setInt("ulastPlayLvl", level);
        settings::setBool("ulastPlaySuccess", won);
        EXPECT_EQ(getContinueGameShop(), shop);
    }
    EXPECT_EQ(getMainTaskProgress({.type = 1, .target = "1"}).percent(), 100);
}

// --- Achievements ----------------------------------------------------------------------------------------------------

TEST_F(Game, AchievementsStandInOrderAndWaitForThoseBeforeThem) {
    RefList<AchievementInfoClass> all;
    for (const int id : {1, 2, 4, 5, 6, 9})
        all.push_back(std::make_shared<AchievementInfoClass>(
            AchievementInfoClass{.ID = id, .preID = id == 6 ? 3 : 0, .count = 10}));
    // Finished 4 is at stage 2 and comes first, those in progress are at stage 1, and rewarded 1
    // and 2 go last at stage 3. 6 is left out because 3, which it waits for, is not rewarded; 77
    // is not in the table.
    g_playerAchTaskInfo = "5-3,6-0,9", g_playerAchFinished = "4", g_playerAchRewarded = "1,2,77";
    std::vector<std::string> rows;
    for (const Achievement& row : sortTaskVec(all))
        rows.push_back(std::to_string(row.info->ID) + ":" + std::to_string(row.stage) + row.progress.text());
    EXPECT_THAT(rows, ElementsAre("4:2(10/10)", "5:1(3/10)", "9:1(10/10)", "1:3(10/10)", "2:3(10/10)"));
}

TEST_F(Rewarded, AnAchievementShowsItsRedPointAndPaysOnce) {
    // The red points are forgotten and the deed is done before arrival, so the point must come
    // from this achievement as the hub opens.
    server().player().forget("redPoints");
    does(devserver::Deed::Upgraded, 3);
    arrive();
    const int64_t before = diamonds();
    EXPECT_TRUE(shows("SingleUI2/redPoint"));
    press("FunctionBtn2");
    tap("myLayout2/reward");
    // A second tap follows at once, before the reward is shown; the claim must still be sent and
    // paid a single time.
    tryTap("myLayout2/reward");
    takeReward();
    EXPECT_EQ(sent("1003:7"), 1);
    EXPECT_EQ(g_player_diamond, before + 10);
    EXPECT_EQ(node<Label>("myLayout2/createName").text(), "在柜台赚到5000金币");
    press("AchievementLayer/closeBtn");
    EXPECT_TRUE(isFree());
}

// --- Signing in ------------------------------------------------------------------------------------------------------

class SignIn : public Rewarded {
  protected:
    SignIn() { arrive(); }
    // These globals outlast a hub, so they are reset by hand to make the next arrival behave like
    // a fresh start of the game.
    void startAgain() {
        g_signedStatus.clear();
        g_dailySignFinish = false;
        arrive(WithPopups);
    }
    void comeTomorrow() {
        server().command("clock +1d");
        startAgain();
        withoutTheLinksWait();
        // Other popups may stand in front of the sign-in window. The limit of five ends the loop
        // if it never appears, and the test then fails at its own checks.
        for (int i = 0; i < 5 && !player::find("SignLayout_UI"); ++i) closeFront();
        play(1);
    }
    void expectHubGoesOn() {
        dismissPopups();
        play(3);
        EXPECT_TRUE(g_dailySignFinish);
        EXPECT_TRUE(isFree());
    }
};

TEST_F(SignIn, PaysOnceADayAndTwiceAsMuchAfterAnAd) {
    // The same steps run on two days in a row: day 4 is claimed plainly with a final 1 in the
    // request, day 5 through the ad with a final 2.
    for (const auto& [button, request, pays] :
         {std::tuple{"DayLayout4/ItemBaseBtn", "924:4:1", 10}, {"GetBtn", "924:5:2", 30}}) {
        comeTomorrow();
        const int64_t before = diamonds();
        EXPECT_FALSE(shows("ReturnBtn"));
        tap(button);
        // The request may go out well after the tap, as with the ad, so time is played in steps
        // until it is logged, 30 at most.
        for (int i = 0; i < 30 && !sent(request); ++i) play(1);
        takeReward();
        EXPECT_EQ(g_player_diamond, before + pays);
        EXPECT_FALSE(shows("ItemBaseBtn") || shows("GetBtn"));
        press("ReturnBtn");
        expectHubGoesOn();
    }
    // It is still the same day on the server, so even with the client's globals reset the window
    // must not come back.
    startAgain();
    play(2);
    EXPECT_FALSE(player::find("SignLayout_UI"));
}

TEST_F(SignIn, ARefusedOrLostClaimDoesNotHoldTheHub) {
    // Each fate gets a new day, because the claim before it may have used up the current one.
    for (const char* fate : {"refused no", "short", "lost"}) {
        comeTomorrow();
        server().command(std::string("next 924 ") + fate);
        tap("ItemBaseBtn");
        play(25);
        expectHubGoesOn();
    }
}

TEST_F(SignIn, ALateAnswerLeavesEditModeAlone) {
    for (const auto& [fate, paid] : {std::pair{"lost", false}, {"late 28", true}}) {
        SCOPED_TRACE(fate);
        comeTomorrow();
        server().command(std::string("next 924 ") + fate);
        tap("ItemBaseBtn");
        play(11);
        dismissPopups();
        ask(OpenLayout::MapEdit);
        // Together with the 11 played before, this passes 28, so the late answer arrives while the
        // map is being edited. Its reward is shown, but the main interface must stay hidden.
        play(20);
        EXPECT_EQ(shows("ActivityGetRewardLayout"), paid);
        if (paid) takeReward();
        EXPECT_FALSE(hub().mainInterface()->isUIShown());
        press("StorehouseCloseBtn");
        play(1);
        EXPECT_TRUE(isFree());
        EXPECT_EQ(g_player_diamond, diamonds());
    }
}

TEST_F(SignIn, APaidDayIsNotOfferedToWhoArrivesBeforeTheAnswer) {
    comeTomorrow();
    server().command("next 924 lost");
    tap("ItemBaseBtn");
    play(12);
    // This calls arrive directly instead of startAgain, so what the client noted about the sign-in
    // is kept and has to prevent a second offer.
    arrive(WithPopups);
    play(2);
    EXPECT_FALSE(player::find("SignLayout_UI"));
}

TEST_F(SignIn, ADayOfCoinsReachesTheTopBar) {
    // Five signed days make day 6 the one to claim, and must be set before comeTomorrow enters the
    // hub.
    server().player().set("signedDays", 5);
    const int coins = g_player_gold;
    comeTomorrow();
    tap("DayLayout6/ItemBaseBtn");
    play(2);
    takeReward();
    EXPECT_EQ(g_player_gold, coins + 500);
    press("ReturnBtn");
    expectHubGoesOn();
    EXPECT_TRUE(sees(std::to_string(coins + 500)));
}

TEST_F(SignIn, AWeekWithNothingToClaimCanBeClosed) {
    // startAgain does not reset this list, so the seven zeros are still there when the window
    // opens. With nothing to claim, ReturnBtn has to be there from the start, or the player could
    // not leave.
    g_dailySignRewardStr.assign(7, "0");
    comeTomorrow();
    press("ReturnBtn");
    expectHubGoesOn();
}

}  // namespace
