// The events, played in the hub against the stand-in server.
#include "engine/system/Settings.h"
#include "events/ActivityLayout_signIn.h"
#include "events/championship/Ranking.h"
#include "events/collector/StampCard.h"
#include "events/festival/CollectionFestival.h"
#include "events/meet/MeetInTown.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Social.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "net/Message.h"
#include "net/OpenRequests.h"
#include "support/Hub.h"

namespace {

using devserver::Deed;

// The helpers drive a window as a player would and look at the result from three sides: has reads
// the server's player, sent its list of requests, and text a label on the screen. Comparing them
// shows whether client and server agree.
class TownEvents : public Hub {
  protected:
    static constexpr int all[] = {OpenLayout::SignInEvent,  OpenLayout::Championship,  OpenLayout::IceCreamDay,
                                  OpenLayout::FoodFestival, OpenLayout::FoodCollector, OpenLayout::MeetInTown};

    void visit(int window) { ask(window), play(0.5f); }
    void leave() { tap("content/closeBtn"), play(1); }
    void takeReward() { play(2), tryTap("content/closeBtn"), play(1); }  // the tap lands on the reward's window
    int64_t has(const char* name) { return server().player().number(name); }
    const std::string& text(std::string_view path) { return node<Label>(path).text(); }
    // Counts by prefix over the whole list, so a bare "894" would also match a longer number; a
    // colon, as in "109:", pins it down.
    long sent(const std::string& start) {
        return std::ranges::count_if(server().requests(),
                                     [&](const std::string& line) { return line.starts_with(start); });
    }
    void achieve(Deed::Kind kind, int count) { announce(server().player(), {kind, count}); }
    void fetch(int state) { request(state), play(0.2f); }
    void renewOtherStates() { renewStates({990}), play(0.2f); }

    // Rows are joined by commas. own counts from 1 while the written place counts from 0:
    // ranking(2, 2) gives "0-900-0-5-Ann-100-0,1-" + g_userID + "-0-5-Ann-100-0". An own of 0
    // leaves the player out.
    static std::string ranking(int players, int own) {
        std::string text;
        for (int i = 0; i < players; ++i)
            text += numbered(i ? "," : "", i) + "-" + (i + 1 == own ? g_userID : numbered("90", i)) + "-0-5-Ann-100-0";
        return text;
    }
};

TEST_F(TownEvents, EachExplainsItselfInBothLanguagesAndLeavesTheHubFree) {
    for (const int language : {Chinese, English}) {
        playIn(language);
        for (const int window : all) {
            SCOPED_TRACE(window);
            visit(window);
            tap("descBtn");
            tap("popupDescWindow/layout/closeBtn");
            leave();
            EXPECT_TRUE(isFree());
        }
    }
    // Each window has been opened in both languages by now, so no first opening falls into this
    // round.
    expectNothingLeftBy([&] {
        for (const int window : all) visit(window), leave();
    });
}

TEST_F(TownEvents, OddStatesAndAnEndWhileOpenHarmNothing) {
    // Empty text, missing fields, bare separators, negative numbers, one too big for 32 bits, the
    // largest that fits, and a byte that is not valid UTF-8.
    for (const std::string odd : {"", "1", ";;-;9;-4;99999999999;x", "8001:1:::2147483647,x:-:-7", "..-,,.\xff.-.9"}) {
        g_foodCollectorInfo = g_meetInTownInfo = g_hardStarRankInfo = g_activitySignedStatus = g_iceCream_finishBase =
            odd;
        g_activityDailySignRewardStr = g_foodFestivalRewardInfo = {odd};
        for (const int window : all) visit(window), leave();
        EXPECT_TRUE(isFree()) << odd;
    }
    visit(OpenLayout::MeetInTown);
    visit(OpenLayout::MeetInTown);
    // The event ends under its open window, which was also asked for twice. leave still taps the
    // close button, so the window has to stay usable.
    server().command("endevent 10");
    play(1);
    leave();
    EXPECT_TRUE(isFree());
}

TEST_F(TownEvents, TheButtonComesAndGoesWithItsEvent) {
    // play comes first, so the hub has time to add or remove the button before the number in the
    // label is read.
    const auto listed = [&] { return play(1), std::stoi(node("leftBtn").parent()->child<Label>("tipsLabel")->text()); };
    const int before = listed();
    server().command("endevent 8");
    EXPECT_EQ(listed(), before - 1);
    server().command("beginevent 8");
    EXPECT_EQ(listed(), before);
}

TEST_F(TownEvents, SevenDaysAreSignedOneADay) {
    server().player().set("eventSignedDays", 0);
    const int64_t diamonds = has("diamonds");
    for (int day = 1; day <= 7; ++day) {
        // The clock moves before each signing, and the state is fetched again so that the window
        // knows of the new day. All seven together pay 40 diamonds, checked on the server and in
        // the client's copy.
        server().command("clock +1d");
        fetch(890);
        visit(OpenLayout::SignInEvent);
        tap(numbered("day", day) + "/claim/btn");
        takeReward();
        EXPECT_TRUE(shows(numbered("day", day) + "/mask"));
        EXPECT_FALSE(shows("claim/btn"));
        leave();
    }
    EXPECT_EQ(has("diamonds"), diamonds + 40);
    EXPECT_EQ(g_player_diamond, diamonds + 40);
}

TEST_F(TownEvents, EveryChangeOfPlaceEndsWithTheRowsInOrder) {
    // Places count from 1, and 0 means not in the list: {8, 1, 8} falls from first to last, {8, 3,
    // 0} drops out, {50, 5, 5} stays put.
    const struct {
        int players, former, place;
    } cases[] = {{0, 3, 0},  {1, 0, 1},   {1, 1, 0},   {8, 0, 2},   {8, 3, 0},   {8, 1, 8},
                 {50, 0, 3}, {50, 0, 50}, {50, 12, 4}, {50, 2, 40}, {50, 40, 0}, {50, 5, 5}};
    for (const auto& [players, former, place] : cases) {
        SCOPED_TRACE(testing::Message() << players << " players, " << former << " to " << place);
        // The window finds the former place here and has to replace it with the new one, which is
        // checked before leaving.
        settings::setText("activityFormerRank", "77-9," + numbered(g_userID + "-", former));
        g_hardStarRankInfo = ranking(players, place);
        visit(OpenLayout::Championship);
        play(2);
        const ScrollView& list = node<ScrollView>("content/sv");
        // Whatever moved, row i must end centred i + 0.5 row heights below the top: 0.04525 for
        // row 0, 0.13575 for row 1, in units of unitHeight.
        for (int i = 0; i < players; ++i)
            EXPECT_NEAR((list.innerSize().height - list.child(numbered("No", i))->position().y) / unitHeight(),
                        0.0905 * (i + 0.5), 0.004)
                << i;
        EXPECT_EQ(shows("selfRankLayout/onlist"), place == 0);
        // Rows are numbered from 0, so place 3 is No2.
        EXPECT_TRUE(place == 0 || shows(numbered("sv/No", place - 1) + "/nickName"));
        EXPECT_EQ(settings::getText("activityFormerRank"), "77-9," + numbered(g_userID + "-", place));
        leave();
    }
}

TEST_F(TownEvents, TheOwnBarStandsInForARowOutOfSight) {
    g_hardStarRankInfo = ranking(50, 1);
    visit(OpenLayout::Championship);
    play(2);
    // The player is first of 50, so scrolling to No40 takes the own row out of view and the gift
    // has to be reached through the bar.
    scrollTo("sv/No40");
    tap("selfRankLayout/gift");
    EXPECT_TRUE(sees("*120分钟"));
}

TEST_F(TownEvents, ARowLeadsToItsTown) {
    const std::string host = readRanking(g_hardStarRankInfo).at(0).userID;
    visit(OpenLayout::Championship);
    play(2);
    scrollTo("sv/No0");
    tap("sv/No0/home");
    play(1);
    EXPECT_EQ(sent("109:" + host), 1);
    EXPECT_FALSE(shows("Championship"));
}

TEST_F(TownEvents, ATownThatNeverComesGivesTheHubBack) {
    server().command("next 109 lost");
    visit(OpenLayout::Championship);
    play(2);
    scrollTo("sv/No0");
    tap("sv/No0/home");
    play(11);
    EXPECT_TRUE(hub().mainInterface()->isUIShown());
}

TEST_F(TownEvents, AVisitThatIsAnsweredTooLateLeavesEditModeAlone) {
    for (const bool refused : {false, true}) {
        SCOPED_TRACE(refused);
        server().command(refused ? "next 109 lost" : "next 109 late 14");
        visit(OpenLayout::Championship);
        play(2);
        scrollTo("sv/No0");
        tap("sv/No0/home");
        // The visit's wait is over by now, and edit mode opens before any answer. The late one
        // comes during play(5), since 11 + 5 passes 14; the refusal is sent by hand. Either would
        // spoil edit mode if it brought the hub's interface back.
        play(11);
        ask(OpenLayout::MapEdit);
        if (refused) server().command("say 1091:2");
        play(5);
        EXPECT_FALSE(hub().mainInterface()->isUIShown());
        press("StorehouseCloseBtn");
        play(1);
        EXPECT_TRUE(isFree());
    }
}

TEST_F(TownEvents, TheChampionshipsEndPaysThePlaceOnceAndALetterSaysSo) {
    server().player().set("hardStars", 13);  // second
    server().player().forget("redPoints");
    const int64_t diamonds = has("diamonds");
    server().command("endevent 5");
    // 200 is fetched again at the end: a second look must not pay the 60 diamonds twice.
    for (const int state : {200, 140, 880, 200}) fetch(state);
    EXPECT_EQ(g_player_diamond, diamonds + 60);
    EXPECT_THAT(g_main_redPoint, testing::ElementsAre("M_20"));
    visit(OpenLayout::Mail);
    EXPECT_EQ(text("page/title"), "锦标赛结束了");
}

TEST_F(TownEvents, TheFriendsWindowSharesTheInvitation) {
    visit(OpenLayout::Friends);
    tap("FriendLayout/shareBtn");
    EXPECT_THAT(text("shareLayout/inviteCode"), testing::EndsWith("INVITE" + g_userID));
    tap("shareLayout/closeBtn");
    tap("FriendLayout/closeBtn");
    play(1);
    EXPECT_TRUE(isFree());
}

TEST(Ranking, NamesMayHoldDashes) {
    // Four fields stand before the name and two after it, so the dashes between belong to the
    // name. The lone x is dropped, while a row that stops before the name is kept under a
    // substitute meaning "unknown player".
    const auto rows = readRanking("0-7-0-9-A-b--c-100-2,x,1-8-0-3");
    ASSERT_EQ(rows.size(), 2u);
    EXPECT_EQ(std::tie(rows[0].name, rows[0].avatar, rows[0].frame), std::tuple("A-b--c", "100", "2"));
    EXPECT_EQ(rows[1].name, "未知玩家");
}

TEST_F(TownEvents, ACardIsFilledClaimedAndRefreshed) {
    visit(OpenLayout::FoodCollector);
    tap("taskItem3/claimBtn");
    play(1);
    EXPECT_EQ(text("stampBtnLayout/num"), "3");
    for (int stamp = 0; stamp < 3; ++stamp) {
        tap("stampBtnLayout/btn");
        // A second tap while the first stamp is under way must send nothing: six taps, three
        // requests.
        tryTap("stampBtnLayout/btn");
        play(1.3f);
    }
    EXPECT_EQ(sent("894"), 3);
    EXPECT_EQ(text("stampTimesBtnLayout/times"), "6/6");

    // Looks up the first line that the server marks as complete and turns its index into the
    // number of its tile. The three stamps must have completed a line by now.
    const std::string tile =
        numbered("lineRewarLayout", StampCard::slotAt(int(server().player().text("stampLines").find('1'))));
    // Summed, so the check holds whether the line pays coins or diamonds.
    const int64_t wealth = has("coins") + has("diamonds");
    tap(tile);
    takeReward();
    EXPECT_GT(has("coins") + has("diamonds"), wealth);
    EXPECT_EQ(text(tile + "/claimable"), "已领");
    tap("stampBtnLayout/btn");
    play(1.5f);
    leave();

    const StampCard left = StampCard::read(g_foodCollectorInfo);
    // With the server restarted and the client's copy emptied, the card can only match if the
    // server kept it.
    restartServer();
    g_foodCollectorInfo.clear();
    fetch(892);
    EXPECT_EQ(left.text(), StampCard::read(g_foodCollectorInfo).text());
    EXPECT_EQ(left.refreshTimes, 0);
}

TEST_F(TownEvents, WhatIsGrantedStaysWhileOtherStatesAreRenewed) {
    visit(OpenLayout::FoodCollector);
    tap("taskItem3/claimBtn");
    play(1);
    // An answer about other states must not put the open window back to what it showed before the
    // claim.
    renewOtherStates();
    EXPECT_EQ(text("stampBtnLayout/num"), "3");
    tap("stampBtnLayout/btn");
    play(1.3f);
    renewOtherStates();
    EXPECT_EQ(text("stampTimesBtnLayout/times"), "4/6");
    leave();

    visit(OpenLayout::MeetInTown);
    tap("giftLayout0");
    takeReward();
    tap("task2/assistBtn");
    play(0.2f);
    renewOtherStates();
    EXPECT_TRUE(shows("giftLayout0/finishedMark"));
    EXPECT_TRUE(sees("(1/3)") && sees("(3/3)"));
}

TEST_F(TownEvents, EveryTierOfBothFestivalsPaysOnce) {
    achieve(Deed::WonLevel, 11);
    achieve(Deed::WonStars, 40);
    fetch(900), fetch(1015);
    const int64_t diamonds = has("diamonds");
    for (const int festival : {OpenLayout::IceCreamDay, OpenLayout::FoodFestival}) {
        visit(festival);
        for (int tier = 1; tier <= 3; ++tier) {
            tap(numbered("rewardLayout/item", tier) + "/bg");
            // The second tap comes before the first is answered; the sum at the end shows whether
            // a tier paid twice.
            tryTap(numbered("rewardLayout/item", tier) + "/bg");
            takeReward();
        }
        EXPECT_FALSE(shows("popupFloatWindow"));
        leave();
        visit(festival);
        EXPECT_EQ(text("rewardLayout/item3/label"), "已领取");
        leave();
    }
    EXPECT_EQ(has("diamonds"), diamonds + 35 + 45);
}

TEST_F(TownEvents, ALostTierAndOneThatNobodyAskedForLeaveNoTrace) {
    achieve(Deed::WonLevel, 11);
    fetch(900);
    visit(OpenLayout::IceCreamDay);
    server().command("next 901 lost");
    tap("rewardLayout/item1/bg");
    play(32);
    EXPECT_TRUE(shows("popupFloatWindow"));
    // One lost answer may raise one message, not a second on top.
    EXPECT_FALSE(player::find("popupFloatWindow[2]"));
    // Nobody is waiting for these two grants. Tiers are numbered from 1, so an item0 would be
    // their trace.
    server().command("say 9011:1:u:1:0:0:0:0:0:100");
    server().command("say 9011:1:u:1:0:0:0:0:0:100");
    play(1);
    EXPECT_FALSE(player::find("rewardLayout/item0"));
}

TEST(Festival, TheBarHasAThirdForEachTier) {
    // Within its third the bar grows evenly: 5 of 10 is half of the first, 1/6; 20 is midway from
    // 10 to 30, so 1/3 + 1/6 = 0.5. A count below zero leaves it empty.
    const FestivalTiers tiers = FestivalTiers::parseRewardInfo({"10", "30", "100"});
    for (const auto& [count, fill] : {std::pair{-1, 0.f}, {5, 1 / 6.f}, {20, 0.5f}, {30, 2 / 3.f}, {100, 1.f}})
        EXPECT_NEAR(tiers.fill(count), fill, 1e-5) << count;
}

TEST_F(Game, RowsAreBentAndEventFilesRead) {
    // Both ends lie on a circle of radius 10 centred 10 below the row. ByLength keeps x at 10,
    // which is reached at 90 degrees; ByDirection follows the line from the centre to (10, 0), at
    // 45 degrees, giving 10 sin 45 = 7.07 and 10 (cos 45 - 1) = -2.93.
    for (const auto& [bow, x, y, turned] :
         {std::tuple{Bow::ByLength, 10.f, -10.f, 90.f}, {Bow::ByDirection, 7.07f, -2.93f, 45.f}}) {
        Node& row = *scene().addChild(Node::create());
        Node& middle = *row.addChild(Node::create());
        Node& last = *row.addChild(Node::create());
        last.setPosition(10, 0);
        bowAString(row, 10, bow);
        EXPECT_EQ(middle.position(), Vec2());
        EXPECT_NEAR(last.position().x, x, 0.01f);
        EXPECT_NEAR(last.position().y, y, 0.01f);
        EXPECT_NEAR(last.rotation(), turned, 0.01f);
    }
    // One file serves both readers. Numbers may come quoted, like day, or bare, like stageNeed3;
    // the dates stay text.
    folder.put("event.json", R"({"data":[{"day":"2","item":"7-1","beginDate":"1.5","endDate":"9.5","stageNeed1":3,
                                          "stageNeed2":6,"stageNeed3":9}]})");
    EXPECT_EQ(readActivitySignInfo("event.json").at(0)->day, 2);
    const IceCreamDay_common day = *readIceCreamDayCommonInfo("event.json").at(0);
    EXPECT_EQ(std::tie(day.beginDate, day.endDate, day.stageNeed3), std::tuple("1.5", "9.5", 9));
}

TEST_F(TownEvents, AMessageMayTellHowAFestivalStands) {
    visit(OpenLayout::IceCreamDay);
    // Hands the fields straight to the window, without a request, so the labels can only have
    // changed through them.
    node<CollectionFestival>("IceCreamDay").receiveIceInfo({"9001", "1", "u", "1", "12", "100"});
    EXPECT_EQ(text("Layout/num"), "12");
    EXPECT_EQ(text("rewardLayout/item1/label"), "已领取");
}

TEST_F(TownEvents, AssistsBuyPresentsAndClaimsAreRemembered) {
    const int64_t diamonds = has("diamonds"), coins = has("coins");
    visit(OpenLayout::MeetInTown);
    // Neither holding the gift nor tapping claimState may send a claim before the assist has been
    // made.
    hold("giftLayout0", 0.4f);
    tap("claimState");
    EXPECT_EQ(sent("801"), 0);
    tap("task2/assistBtn");
    play(0.2f);
    tap("claimState");
    takeReward();
    tap("giftLayout0");
    takeReward();
    EXPECT_EQ(has("diamonds"), diamonds + 10);
    EXPECT_EQ(has("coins"), coins + 500);

    // The first round only reopens the window. The second also restarts the server and empties the
    // client's copy, so the marks must come from what the server stored.
    for (const bool restarted : {false, true}) {
        leave();
        if (restarted) restartServer(), g_meetInTownInfo.clear(), fetch(800);
        visit(OpenLayout::MeetInTown);
        EXPECT_TRUE(shows("giftLayout0/finishedMark"));
        EXPECT_TRUE(sees("(0/5)"));
        EXPECT_TRUE(sees("(1/3)"));
    }
}

TEST_F(TownEvents, ALateClaimDoesNotBuyTheNextOffer) {
    server().player().set("meetPoints", 100);
    fetch(800);
    visit(OpenLayout::MeetInTown);
    // Points left and the next price. The first offer takes 3 of 100, then 97 - 5 = 92, 92 - 8 =
    // 84 and 84 - 12 = 72. Each late answer must settle just the offer that was tapped; the empty
    // entry stands for the end, when the last is bought.
    for (const char* next : {"(97/5)", "(92/8)", "(84/12)", "(72/20)", ""}) {
        server().command("next 801 lost");
        tap("claimState");
        play(32);
        server().command("say 8011:1:u:1:1:0:0:0:0:0:0");
        takeReward();
        EXPECT_TRUE(*next ? sees(next) : shows("rewardLayout/finishedMark")) << next;
    }
}

TEST_F(TownEvents, ThePosterGoesAloneOrWithItsPage) {
    visit(OpenLayout::MeetInTown);
    tap("content/share");
    tap("shareLayout/closeBtn");
    EXPECT_FALSE(shows("shareLayout"));
    leave();
    // Opened with no MeetInTown window beneath it, the poster must still give the hub back when
    // closed.
    MeetInTown::opneShareLayout(ShareSource::Book);
    tap("shareLayout/closeBtn");
    EXPECT_TRUE(isFree());
}

}  // namespace
