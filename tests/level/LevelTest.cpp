// A level from its first guest to its result.
#include <random>

#include "data/StoryTasks.h"
#include "data/goods/ClothesPetDataMgr.h"
#include "data/level/PlayerLevels.h"
#include "devserver/Fate.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/player/Inventory.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/windows/Canvas.h"
#include "hub/MainScene.h"
#include "level/Props.h"
#include "levelui/TopMidResourceLayout_UI.h"
#include "net/OpenRequests.h"
#include "support/Fingers.h"
#include "support/Level.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* Offer = "AdvertisementLayout_UI";
constexpr const char* Result = "ResultLayout_UI";
constexpr int Late = 17;  // a level with the whole kitchen, without a lesson

class Playing : public Level {
  protected:
    // The server is filled first and readPlayer then brings the client level with it. Later sums
    // start from these stocks: going on costs 50 diamonds, for instance, and leaves 10 of the 60.
    Playing() {
        server().player().include("shops", "14");
        server().player().set("items", "100001-2,100002-1,100003-1,100004-1,100005-2,100006-1,100007-1");
        server().player().set("diamonds", 60);
        readPlayer();
    }

    // Nobody comes but who is put there.
    stageLvlInfoClass& quiet(int shop = 1) {
        // define hands out a reference to the level's definition, so a test makes its changes on
        // it before begin. An interval of 999 is longer than the 200 that the clock starts with.
        stageLvlInfoClass& late = define(shop, Late);
        late.customerInterval = 999;
        late.limitNum = 200;
        late.orderList = shop == 1 ? "201-1,202-1,206-1,9-1" : "711-1,731-1";
        return late;
    }
    CustomerPtr guest(int slot, const char* orders, int patience = 30) {
        // The fixed 30 is what patience climbs back to when part of an order is served; the
        // parameter is what the guest starts with. back() relies on the new guest being put at the
        // end of the list.
        level().createCustomerByOrderList(slot + 1, slot, orders, 30, patience);
        g_game_playing = true;
        return level().customers().back();
    }
    static void fillPlate(int plate, int item) {
        // Uses the guide's step 811, so a drink stands on the plate without being cooked:
        // fillPlate(0, 201) sends "x-811-0,201" and fills dish101-0.
        dispatchEvent("SpecialEvent", "x-811-" + std::to_string(plate) + "," + std::to_string(item));
    }
    void tapOn(const std::string& name) { tryTap("frontLayout/" + name); }
    std::string textOf(const char* path) { return node<Label>(path).text(); }
    static bool isInHub() { return dynamic_cast<MainScene*>(runningScene()) != nullptr; }

    // Plenty of coins and a clock already past 0 end the level. Nothing is decided until frames
    // are played, so the caller has to wait for the result.
    void winAtOnce() {
        g_earnedCoins = 1000;
        g_game_limitRemains = -1;
    }
    void loseOnTime() {
        g_game_limitRemains = 0;
        untilShown(Offer);
    }
};

// --- Guests ---------------------------------------------------------------------------------------------------------

TEST_F(Playing, AGuestComesOrdersPaysAndTheServerCountsIt) {
    // Commas part the guests and the dash joins two orders of one guest: five guests, the first
    // with 202 and 201, and six drinks. Hence the 4 guests left after the first one, and the 6 and
    // 5 in the report.
    define(1, 2).gameInfo = "202-201,201,201,202,201";
    begin(1, 2);
    cookUntil([] { return g_finishedCustomers == 1; });
    // Which guest is finished first depends on the cooking; 8 is the price of one 201, the least
    // that a guest here pays.
    EXPECT_GE(g_earnedCoins, 8);
    play(0.3f);
    EXPECT_EQ(textOf("completeLabel"), std::to_string(g_game_finishNum));
    EXPECT_EQ(textOf("limitLabel"), "4");

    cookUntil([] { return g_game_result; });
    // Two 202 at 11 and four 201 at 8 make 54. The combo reward depends on how fast they were
    // served and is taken off.
    EXPECT_EQ(g_earnedCoins - g_comboReward, 2 * 11 + 4 * 8);
    ASSERT_EQ(sent(310).size(), 1u);
    EXPECT_THAT(sent(310)[0], testing::MatchesRegex("310:1:2:[0-9]+:" + std::to_string(g_earnedCoins) +
                                                    ":6:5:[0-9]+:5:0:[0-9]:0:0:0:6"));
    EXPECT_EQ(g_game_finishStar, 3);
    EXPECT_EQ(g_player_currency, g_earnedCoins);
    EXPECT_EQ(server().player().number("currency1"), g_earnedCoins);
}

TEST_F(Playing, PatienceRunsOutThroughAngerAndOnlyWhatWasServedIsPaid) {
    // The second goal, 5-2, is the one watched here. It counts fits of anger: the same guest
    // brings it to 1 and later to 2, and then it has failed.
    quiet().targetInfo = "0-100,5-2,7-1,0-200";
    begin(1, Late);
    const CustomerPtr customer = guest(1, "201,206", 8);
    until([&] { return customer->patience == 7; });
    EXPECT_EQ(customer->mood, "normal");
    until([&] { return customer->patience == 6; });
    EXPECT_EQ(customer->figure->animation(), "angry");
    EXPECT_EQ(textOf("createGoal1/finishLabel"), "1");

    fillPlate(0, 201);
    tapOn("dish101-0");
    // Serving one of the two orders fills patience to 30 and ends the anger, so the guest can grow
    // angry a second time.
    EXPECT_EQ(customer->patience, 30);
    play(0.5f);
    EXPECT_EQ(customer->mood, "normal");
    until([&] { return !customer->waiting; }, 32);
    EXPECT_EQ(customer->patience, -1);
    // 8 is the price of the 201. The 206 was not served, so the guest isn't among the finished.
    EXPECT_EQ(std::tuple(g_earnedCoins, g_finishedCustomers, g_game_totalAngryNum), std::tuple(8, 0, 2));
    EXPECT_TRUE(shows("createGoal1/failSpr"));
    until([] { return level().customers().empty(); }, 6);
}

TEST_F(Playing, AGuestMayBeGivenAnyPatience) {
    // Counting down from Least or multiplying Most would overflow an int, so the two ends try the
    // sums made with patience. One guest has to leave at once, the other has to stay and be
    // served.
    constexpr int Least = std::numeric_limits<int>::min(), Most = std::numeric_limits<int>::max();
    quiet();
    begin(1, Late);
    const CustomerPtr hasty = guest(0, "201", Least);
    guest(1, "202", Most);
    until([&] { return !hasty->waiting; }, 2);
    fillPlate(0, 202);
    tapOn("dish101-0");
    play(1);
    EXPECT_EQ(g_satisfiedCustomers, 1);
}

TEST_F(Playing, TwoOrdersServedInOneBreathArePaidOnceAndCombosPayFromTheThird) {
    quiet().targetInfo = "0-20,4-3,7-1,0-200";
    begin(1, Late);
    guest(0, "201,201,201");
    for (const int plate : {0, 1, 2}) fillPlate(plate, 201);
    for (const char* plate : {"dish101-0", "dish101-1", "dish101-2"}) tapOn(plate);
    EXPECT_TRUE(sees("+ 5"));
    play(1);
    // Three drinks at 8 and one combo reward of 5 make 29; the first two drinks of the combo bring
    // nothing extra. That meets the first goal, 20 coins, and the second, a combo of 3, hence two
    // stars.
    EXPECT_EQ(std::tuple(g_earnedCoins, g_comboReward, g_game_maxCombo, g_finishedCustomers),
              std::tuple(3 * 8 + 5, 5, 3, 1));
    EXPECT_EQ(g_game_finishStar, 2);
    EXPECT_TRUE(shows("createGoal1/starSpr"));
    EXPECT_EQ(textOf("completeLabel1"), "/32");
    // With the second played above, 3.1 seconds have passed since the last drink, and the combo is
    // over.
    play(2.1f);
    EXPECT_EQ(textOf("comboLayout/comboLabel"), "0");
}

TEST_F(Playing, ThePuppyBegsForTips) {
    g_player_usingPet = "200006";
    // Writing the same buff over that of each pet makes the tip certain: 3 on top of the 11 that a
    // 202 costs.
    for (const auto& pet : ClothesPetDataMgr::getPetInstance()->getAllData())
        pet->buffs = parseBuffType("addTips-20-100");
    quiet();
    begin(1, Late);
    guest(2, "202");
    fillPlate(0, 202);
    tapOn("dish101-0");
    play(0.4f);
    EXPECT_EQ(std::pair(g_earnedCoins, g_game_tips), std::pair(11 + 3, 3));
    EXPECT_TRUE(sees("+3"));
}

TEST_F(Playing, TimeIsTheSameAtAnyFrameRate) {
    for (const int shop : {1, 14}) {
        for (const float rate : {20.f, 60.f, 144.f}) {
            SCOPED_TRACE(testing::Message() << shop << " at " << rate);
            frameTime = 1 / rate;
            quiet(shop).limitNum = 30;
            begin(shop, Late);
            const double start = director::time();
            // Times are measured from start, not from the step before, so small errors of a clock
            // would add up and show. The 0.15 allowed is three frames at 20 a second.
            const auto expectAfter = [&](double seconds, const Condition& done) {
                until(done, 40);
                EXPECT_NEAR(director::time() - start, seconds, 0.15);
            };
            const CustomerPtr customer = guest(0, "9", 9);
            node<Widget>(shop == 1 ? "material52" : "material85-0").click();
            const Skeleton& oven = node<Skeleton>(shop == 1 ? "machine16-0" : "machine74-0");
            const double work = shop == 1 ? 5 : 6;
            expectAfter(work, [&] { return oven.animation(0) == "1-21-2" || oven.animation(1) == "1-workingFinish"; });
            // Patience of 9 lasts 10 seconds, since the guest leaves at -1 and not at 0.
            expectAfter(10, [&] { return !customer->waiting; });
            // What nobody takes off burns 20 seconds after it is done: at 25 in shop 1, at 26 in
            // shop 14.
            expectAfter(work + 20, [] { return g_game_overCookNum == 1; });
            expectAfter(30, [] { return g_game_limitRemains == 0; });
        }
    }
}

// --- Losing and going on --------------------------------------------------------------------------------------------

TEST_F(Playing, EachRuleLosesTheLevelInBothKitchensAndOnlyWhereItHolds) {
    struct Case {
        int shop, rule;
        std::vector<std::string> taps;
    };
    // Tapping a finished drink twice throws it away, and a machine left alone spoils what is on
    // it. The last case needs no tap, just a guest who runs out of patience.
    for (const Case& c : {Case{1, Fail::Discarded, {"material1", "", "machine12-0", "dish101-0", "dish101-0"}},
                          {14, Fail::Discarded, {"material81-0", "", "machine71-0", "food711-0", "food711-0"}},
                          {1, Fail::Spoiled, {"material52"}},
                          {14, Fail::Spoiled, {"material85-0"}},
                          {14, Fail::CustomerLeft, {}}}) {
        for (const bool holds : {true, false}) {
            SCOPED_TRACE(testing::Message() << c.shop << " " << c.rule << " " << holds);
            // The same mishap is played twice: with failType naming just its rule, and with the
            // list 3,4,5, under which play has to go on.
            quiet(c.shop).failType = holds ? std::to_string(c.rule) : "3,4,5";
            begin(c.shop, Late);
            if (c.rule == Fail::CustomerLeft) guest(3, "731", 1);
            // An entry without a name is a wait of 4.2 seconds, in which the machine finishes its
            // drink.
            for (const std::string& name : c.taps) name.empty() ? play(4.2f) : tapOn(name);
            until([] { return g_game_discardNum + g_game_overCookNum + g_game_totalAngryNum > 0; });
            play(3);
            EXPECT_EQ(level().child(Offer) != nullptr, holds);
            EXPECT_EQ(g_game_playing, !holds);
        }
        // Read after the round in which the rule didn't hold, so the reason of the earlier loss
        // must have outlived the new level.
        EXPECT_EQ(g_game_getFail, c.rule);
    }
    EXPECT_THAT(sent(310), IsEmpty());
}

// A slow game hears of two taps at once, or of one after the other.
TEST_F(Playing, OnlyWhoTapsTwiceInARowThrowsADrinkAwayHoweverTheGameStutters) {
    struct Kitchen {
        int shop;
        const char *material, *machine, *drink;
    };
    for (const auto& [shop, material, machine, drink] :
         {Kitchen{1, "material1", "machine12-0", "dish101-0"}, {14, "material81-0", "machine71-0", "food711-0"}}) {
        // Seconds between the taps, length of a frame put between them, drinks thrown away. 0.35
        // seconds are too long for a double tap even when one slow frame spans most of them; 0.15
        // are short enough with or without that frame.
        for (const auto& [apart, frame, thrownAway] :
             {std::tuple{0.6, 0.f, 0}, {0.35, 0.25f, 0}, {0.15, 0.25f, 1}, {0.15, 0.f, 1}}) {
            SCOPED_TRACE(testing::Message() << shop << ": " << apart << " s apart, after a frame of " << frame);
            quiet(shop);
            begin(shop, Late);
            tapOn(material), play(4.2f), tapOn(machine), play(1);
            const Vec2 at = node(std::string("frontLayout/") + drink).worldBox().center();
            const double first = director::time();
            for (const double time : {first, first + apart}) {
                // The long frame comes before the second tap alone. Both touches carry their own
                // time, so the verdict has to rest on the 0.15 or 0.35 between them and not on the
                // frame's 0.25.
                if (time != first && frame > 0) director::step(frame);
                touches::begin({{0, at, time}}), fingers::lift();
            }
            EXPECT_EQ(g_game_discardNum, thrownAway);
        }
    }
}

TEST_F(Playing, ABurntWaffleGoesWithTheThirdTap) {
    quiet();
    begin(1, Late);
    tapOn("material52");
    until([] { return g_game_overCookNum == 1; });
    // What the counter must read after each of the three taps: two are forgiven, the third counts.
    for (const int thrownAway : {0, 0, 1}) {
        tapOn("machine16-0");
        EXPECT_EQ(g_game_discardNum, thrownAway);
    }
    EXPECT_EQ(node<Skeleton>("machine16-0").animation(), "1-0-5");
}

TEST_F(Playing, DiamondsBuyThirtySecondsOnlyWhenTheServerAgrees) {
    quiet();
    begin(1, Late);
    loseOnTime();
    // The answer takes 2 seconds, so after 1.5 the clock must still stand at -1: play doesn't go
    // on ahead of the server's consent.
    server().command("next 921 late 2");
    tap("diamondsBtn");
    play(1.5f);
    EXPECT_EQ(std::pair(g_game_playing, g_game_limitRemains), std::pair(false, -1));
    until([] { return g_game_playing; });
    EXPECT_THAT(g_game_limitRemains, testing::AnyOf(30, 29));  // the clock may tick in the same frame
    EXPECT_EQ(g_player_diamond, 10);
    EXPECT_FALSE(shows("baseLayout/shieldLayer"));

    // 10 diamonds are left and going on costs 50, so the button leads to the dialog for lack of
    // diamonds and no request goes out.
    loseOnTime();
    tap("diamondsBtn");
    tap("LackDiamondsLayout/comfirnBtn");
    tap("ShopLayout_Pos/content/closeBtn");
    play(0.5f);
    tap("LackDiamondsLayout/closeBtn");
    // Raised on the client alone. The server still counts 10 and refuses, which leads to the
    // result; with the first continue that makes two requests.
    g_player_diamond = 50;
    tap("diamondsBtn");
    untilShown(Result, 3);
    EXPECT_EQ(g_game_limitRemains, -1);
    EXPECT_EQ(sent(921).size(), 2u);
}

TEST_F(Playing, NobodyWhoPaidToGoOnIsToldThatTheLevelIsLost) {
    for (const char* trouble : {"late 12", "lost"}) {
        SCOPED_TRACE(trouble);
        // Both sides start each round at 60, or the second round couldn't pay: the first leaves
        // 10.
        server().player().set("diamonds", g_player_diamond = 60);
        quiet();
        begin(1, Late);
        loseOnTime();
        server().command(std::string("next 921 ") + trouble);
        tap("diamondsBtn");
        // Either outcome ends the wait, so a level that is wrongly given up fails at the next
        // check instead of running into the limit.
        until([] { return level().child(Result) || g_game_playing; }, 35);
        EXPECT_TRUE(g_game_playing);
        EXPECT_EQ(g_player_diamond, 10);
        EXPECT_FALSE(shows("continueWait"));
    }
}

TEST_F(Playing, ARefusalToGoOnThatComesLateLeavesTheResultAsItIs) {
    quiet();
    begin(1, Late);
    loseOnTime();
    server().command("answer 921 999881:1");  // nothing of it
    tap("diamondsBtn");
    untilShown(Result, 40);
    const std::weak_ptr<Node> result = level().child(Result)->weak();  // another level may be asked for there
    // An answer bears the request's number with a 1 behind it, so 9211 answers 921; the 0 after it
    // is a refusal.
    server().command("say 9211:0");
    play(2);
    EXPECT_FALSE(result.expired());
}

TEST_F(Playing, APropThatIsRefusedInAPauseCanBePickedThere) {
    quiet();
    begin(1, Late);
    tap("pauseBtn"), tap("PauseLayout/prop100003");
    // Emptied on the server alone: the client still believes in its prop, asks for it when play
    // goes on, and is refused.
    server().player().set("items", "0");
    server().command("next 991 late 2");
    // The second pause begins 0.6 seconds into the 2 that the answer takes, so the refusal arrives
    // while the pause is open and has to take the tick away there.
    tap("continueBtn"), play(0.6f), tap("pauseBtn");
    EXPECT_TRUE(shows("checkIcon100003"));
    play(3);
    EXPECT_FALSE(shows("checkIcon100003"));
}

TEST_F(Playing, AContinueThatComesUnderAPurchaseDialogWaitsForItToClose) {
    g_totalItems = "0";
    quiet();
    begin(1, Late);
    loseOnTime();
    server().command("next 921 late 3");
    tap("diamondsBtn");
    tap("prop100001/addBTn");
    play(8);
    // The continue was granted after 3 of the 8 seconds: the diamonds are gone and the clock is
    // set to 30, but it doesn't run until the dialog closes.
    EXPECT_EQ(g_game_limitRemains, 30);
    EXPECT_EQ(textOf("ResLayout/diamondsLabel"), "10");
    tap("QuickBuyLayout/closeBtn");
    until([] { return g_game_limitRemains == 28; }, 3);
    EXPECT_TRUE(level().isScheduled("customerAppearSchedule") && level().isScheduled("machineBoiling"));
}

TEST_F(Playing, MoreGuestsComeAfterTheLastOneOrAfterOneHasWalkedOut) {
    // With rule 0 the level is lost because its single guest doesn't bring the 50 asked for, and
    // going on adds three guests. With rule 4 the guest's leaving loses it, and one more comes.
    for (const auto& [rule, more] : {std::pair{"0", 3}, {"4", 1}}) {
        server().player().set("diamonds", g_player_diamond = 50);
        stageLvlInfoClass& short_ = define(1, 4);
        short_.limitNum = 1, short_.customerPatience = 2, short_.failType = rule;
        short_.targetNum = more == 1 ? 0 : 50;  // reached: the rule is all that lost it
        begin(1, 4);
        untilShown(Offer);
        tap("diamondsBtn");
        until([] { return g_game_playing; });
        EXPECT_EQ(textOf("limitLabel"), std::to_string(more));
        // The label could be right with nobody coming, so a guest has to be standing there as
        // well.
        until([] { return mostImpatient(level().customers(), 0) != nullptr; });
    }
}

TEST_F(Playing, AnAdContinuesOnceALevel) {
    AdManager::getInstance()->fillAdData(AdManager::ContinueLevel, "video");
    // Five times are left, so it is not this stock that takes the button away after the second
    // loss, but the one ad already seen in this level.
    AdManager::getInstance()->setRestTimes(5);
    quiet();
    begin(1, Late);
    g_game_advertisementAppearTime = 8;  // from here on it is always offered
    loseOnTime();
    tap("advertBtn");
    const auto revivals = [&] {
        return std::ranges::count_if(sent(999997),
                                     [](const std::string& event) { return event.find("level_revive") != event.npos; });
    };
    // The revival is reported when play goes on, not when the button is tapped.
    EXPECT_EQ(revivals(), 0);
    until([] { return g_game_playing; });
    EXPECT_EQ(revivals(), 1);
    EXPECT_THAT(g_game_limitRemains, testing::AnyOf(30, 29));
    play(0.6f);
    EXPECT_FALSE(shows(Offer) || shows("baseLayout/shieldLayer"));

    loseOnTime();
    EXPECT_FALSE(shows("advertBtn"));
    tap("FailLayout/closeBtn");
    untilShown(Result, 2);
    EXPECT_FALSE(g_game_result);
}

// --- The result -----------------------------------------------------------------------------------------------------

TEST_F(Playing, AResultThatIsLateOrComesTwiceIsPaidOnce) {
    quiet();
    begin(1, Late);
    // The way to town shows within 12 seconds although the answer takes 15; a player who waits on
    // still gets the result.
    server().command("next 310 late 15");
    winAtOnce();
    untilShown("loadingPage/townBtn", 12);
    until([] { return g_game_result; }, 6);
    server().command("say 3101:1:u:1:3:1110:1000:0:0:0:0:0");
    play(1.2f);
    // Adding 0 reads the balance: 1000, and not 2000 from the answer that was said a second time.
    EXPECT_EQ(addCurrency(1, 0), 1000);
    EXPECT_EQ(sent(310).size(), 1u);
    EXPECT_FALSE(shows("loadingPage"));
}

class Unanswered : public Playing, public testing::WithParamInterface<const char*> {};

TEST_P(Unanswered, TheTownIsAlwaysAWayOn) {
    quiet();
    begin(1, Late);
    // One case plays without a link. It is kept here and put back before the tap, for the way to
    // town and whatever follows.
    const std::shared_ptr<MyWebSocket> link = _gwsClient;
    *GetParam() ? server().command(GetParam()) : void(_gwsClient = nullptr);
    winAtOnce();
    untilShown("loadingPage/townBtn", 12);
    _gwsClient = link;
    EXPECT_FALSE(g_game_result);
    tap("townBtn");
    EXPECT_TRUE(isInHub());
    EXPECT_LE(sent(310).size(), 1u);
}
INSTANTIATE_TEST_SUITE_P(Results, Unanswered,
                         testing::Values("next 310 lost", "answer 310 3101:1:u:1:3", "answer 310 3101", ""));

TEST_F(Playing, PetsAndTheOutfitAddToWhatAWonLevelPays) {
    devserver::Player& player = server().player();
    player.set("skin", "103");
    player.set("pet", "200000,200004");
    // A fixed seed gives the same luck in each run, so the bounds at the end can't fail by chance.
    devserver::fate::seed(1);
    constexpr int Plays = 12;
    int found = 0;
    for (int i = 0; i < Plays; ++i) {
        quiet();
        begin(1, Late);
        winAtOnce();
        untilShown(Result);
        // The outfit and the pets each add 100 to the 1000 earned, which makes 1200.
        EXPECT_EQ(std::tuple(g_earnedCoins, g_game_skinAddGold, g_game_petAddGold), std::tuple(1200, 100, 100));
        found += g_game_petAddDiamond;
    }
    EXPECT_EQ(player.number("currency1"), Plays * 1200);
    // found sums what the client was told, so this also checks that the server booked the same
    // diamonds.
    EXPECT_EQ(player.number("diamonds"), 60 + found);
    EXPECT_THAT(found, testing::AllOf(testing::Gt(0), testing::Lt(Plays)));  // the mole digs only now and then
}

TEST_F(Playing, TheHardStarAndTheChallengeAreJudgedByTheirOwnGoals) {
    // Three stars and 400 coins to begin with. The hard win turns them into 4 and 1000, and the
    // last digit of 1110 into a 1.
    server().player().set("level1-17", "3-1-1110-400");
    readPlayer();
    g_game_enterType = Entry::Hard;
    quiet();
    begin(1, Late);
    EXPECT_TRUE(shows("createGoal0/finishLabel"));
    EXPECT_FALSE(shows("createGoal1"));
    winAtOnce();
    until([] { return g_game_result; });
    EXPECT_EQ(g_game_finishStar, 4);
    EXPECT_EQ(server().player().text("level1-17"), "4-1-1111-1000");

    g_game_enterType = Entry::Challenge;
    // The challenge gets a copy of level 11 in a shared pointer of its own, since define returns
    // just a reference.
    g_randomChallengeStageInfo = {std::make_shared<stageLvlInfoClass>(define(1, 11))};
    begin(1, Late);
    cookUntil([] { return g_finishedCustomers == 1; });
    EXPECT_EQ(g_game_finishNum, g_finishedCups);
    winAtOnce();
    play(1);
    // A challenge is reported under shop 0, though the level was begun in shop 1.
    EXPECT_THAT(sent(310).back(), testing::StartsWith("310:0:17:"));
}

TEST_F(Playing, TheNextLevelBeginsCleanAndNothingIsLeftOfTheOneBefore) {
    expectNothingLeftBy([&] {
        define(1, 4).failType = "3";
        begin(1, 4);
        cookUntil([] { return g_finishedCups == 1; });  // who is about to pay and to count off
        quiet(14);
        g_game_stage = 14, g_game_lvl = Late;
        // Enters the new scene directly, with the old guest's payment still on its way. The 6
        // seconds then give anything left behind time to add coins or cups to the new level.
        gameScene::enter();
        play(6);
        EXPECT_EQ(std::tuple(g_earnedCoins, g_finishedCups, g_game_failType, g_combo), std::tuple(0, 0, 0, 0));
    });
}

// --- Props ----------------------------------------------------------------------------------------------------------

TEST_F(Playing, TheColumnsPropsCalmAndServe) {
    quiet();
    begin(1, Late);
    tap("prop100001");
    EXPECT_THAT(sent(991), IsEmpty());

    const CustomerPtr calm = guest(0, "201", 20), angry = guest(1, "201,206", 5), third = guest(2, "202", 12);
    tap("prop100004");
    // Tapped before the first answer is in, and without effect: one request goes out, not two.
    tryTap("prop100001");
    play(1.5f);
    EXPECT_THAT(sent(991), ElementsAre("991:100004-1"));
    EXPECT_GT(angry->patience, 25);
    // 100004 calms the most impatient guest, the one with 5; the others go on losing patience.
    EXPECT_LT(third->patience, 12);
    EXPECT_TRUE(shows("prop100004/addBTn"));

    tap("prop100005");
    play(1.5f);
    // With the angry guest calmed, the third is the most impatient at under 12, so the prop serves
    // that 202 and earns 11.
    EXPECT_EQ(std::tuple(g_earnedCoins, g_finishedCups, third->finished), std::tuple(11, 1, true));
    tap("prop100001");
    play(0.6f);
    EXPECT_GE(calm->patience, 29);
    EXPECT_EQ(server().player().count("items", "100001"), 1);

    // One order of several: the guest waits on for the other.
    const CustomerPtr hasty = guest(3, "201,202", 9);
    level().satisfyCustomerOrderByInnerItem(true);
    play(1.2f);
    // A drink given this way doesn't refill patience as a tapped one does: 9 has fallen to 8 in
    // the 1.2 seconds, with one order still open.
    EXPECT_EQ(std::pair(openOrders(*hasty), hasty->patience), std::pair(1, 8));

    auto& panel = node<TopMidResourceLayout_UI>("goalLayout");
    panel.limitConditionAction(TopMidResourceLayout_UI::Green, "00:35");
    EXPECT_EQ(textOf("limitLabel"), "00:35");
    EXPECT_EQ(node<Label>("limitLabel").textColor(), (Color{0, 161, 11}));
}

TEST_F(Playing, APropThatIsRefusedComesBackAndNoAnswerBlocksNothing) {
    quiet();
    begin(1, Late);
    guest(0, "201");
    server().command("next 991 refused no");
    tap("prop100001");
    play(0.6f);
    EXPECT_EQ(getItemNum(Prop::CalmAll), 2);
    server().command("next 991 lost");
    tap("prop100001");
    // After 5.1 seconds without an answer the column has to take taps again, or the props that
    // follow would be ignored.
    play(5.1f);
    server().command("next 991 refused no");
    tap("prop100005");
    play(0.6f);
    EXPECT_EQ(getItemNum(Prop::ServeOne), 2);
    tap("prop100005");
    play(1.5f);
    EXPECT_EQ(g_finishedCustomers, 1);
}

TEST_F(Playing, APropWorksThoughItsAnswerIsLost) {
    quiet();
    begin(1, Late);
    guest(0, "201", 100);
    // With patience 100 the guest outlasts the 32 seconds. The prop has to act without its answer:
    // one drink is served and the stock goes from 2 to 1.
    server().command("next 991 lost");
    tap("prop100005");
    play(32);
    EXPECT_EQ(std::pair(g_finishedCups, getItemNum(Prop::ServeOne)), std::pair(1, 1));
}

TEST_F(Playing, AGuestWaitsForThePropThatKeepsThemButNotForEver) {
    quiet();
    begin(1, Late);
    for (const auto& [fate, stays] : {std::pair{"late 2.5", true}, {"lost", false}}) {
        // Patience of 1 is used up after 2 seconds. At 4 the open request still holds the guest in
        // both rounds; at 9 the guest is there just in the round whose answer came.
        const CustomerPtr customer = guest(0, "201", 1);
        server().command(std::string("next 991 ") + fate);
        tap("prop100001");
        play(4);
        EXPECT_TRUE(customer->waiting);
        play(5);
        EXPECT_EQ(customer->waiting, stays) << fate;
        // Frees the place for the next round: a guest who stayed is served and has 8 seconds to
        // leave.
        level().satisfyCustomerOrderByInnerItem(false);
        play(8);
    }
}

TEST_F(Playing, ThePropOfTheLastSecondWorksAndNoOtherHoldsTheClock) {
    // The prop is tapped when the clock already stands at 0. An answer after 1.2 seconds still
    // earns the 8 coins; a lost one mustn't keep the level from ending, with 0.
    for (const auto& [fate, coins] : {std::pair{"late 1.2", 8}, {"lost", 0}}) {
        quiet();
        begin(1, Late);
        tap("pauseBtn"), tap("continueBtn");  // from here on the timers don't tick together
        guest(0, "201");
        g_game_limitRemains = 0;
        server().command(std::string("next 991 ") + fate);
        tap("prop100005");
        // Taps another prop before each check, to see that this doesn't hold the clock as well.
        // The comma drops what tryTap returns, so the end of play alone stops the loop.
        until([&] { return tryTap("prop100001"), !g_game_playing; });
        EXPECT_EQ(g_earnedCoins, coins);
    }
    EXPECT_THAT(sent(991), ElementsAre("991:100005-1", "991:100005-1"));
}

TEST_F(Playing, NoPropIsSpentOnALostLevel) {
    quiet().failType = std::to_string(Fail::CustomerLeft);
    begin(1, Late);
    guest(0, "201"), guest(1, "201", 0);
    until([] { return !g_game_playing; }, 2);
    // A guest is still waiting, so it is the lost level that keeps the request from going out.
    tryTap("prop100001");
    EXPECT_THAT(sent(991), IsEmpty());
}

TEST_F(Playing, APropBoughtInAGuestsLastSecondComesInTime) {
    // Half a second shifts the guest's arrival against the level's timers, so that patience 0 runs
    // out at another point of their beat.
    for (const float phase : {0.f, 0.5f}) {
        g_totalItems = "0";
        quiet();
        begin(1, Late);
        play(phase);
        const CustomerPtr customer = guest(0, "201", 0);
        tap("prop100001/addBTn");
        server().command("next 980 late 1.2");
        tap("QuickBuyLayout/prop100001/buyBtn");
        until([] { return shows("prop100001/numberLabel"); }, 3);
        play(0.4f);
        tap("prop100001");
        play(2);
        EXPECT_TRUE(customer->waiting);
    }
}

TEST_F(Playing, AnOlderAnswerTakesBackNothingNewer) {
    server().player().set("items", "100001-2");
    readPlayer();
    quiet();
    begin(1, Late);
    guest(0, "201");
    server().command("next 990 late 1");
    // Asks for the stock while it is 2, to be answered a second later. By then one prop is used,
    // and the old answer mustn't raise the count from 1 to 2.
    request(990);
    tap("prop100001");
    play(2);
    EXPECT_EQ(getItemNum(Prop::CalmAll), 1);

    loseOnTime();
    server().command("next 921 late 2");
    tap("diamondsBtn");
    request(990);
    tap("prop100004/addBTn");
    tap("QuickBuyLayout/prop100004/buyBtn");
    play(3);
    EXPECT_EQ(getItemNum(Prop::CalmOne), 1);
    // 50 for going on and 6 for the prop leave 4 of the 60. The continue is answered after the
    // purchase was made and mustn't bring the 6 back.
    EXPECT_EQ(std::pair(g_player_diamond, server().player().number("diamonds")), std::pair(4, int64_t(4)));
}

TEST_F(Playing, AllThePropsTakenAlongAreUsedUp) {
    quiet();
    begin(1, Late);
    // One request may name several props, and the client has to count down each of them, not just
    // the first.
    request(991, "100002-1,100003-1");
    play(0.6f);
    for (const int prop : {Prop::InstantComplete, Prop::DoubleCoins}) {
        EXPECT_EQ(server().player().count("items", std::to_string(prop)), 0);
        EXPECT_EQ(getItemNum(prop), 0);
    }
}

TEST_F(Playing, TheLastingPropsWorkInBothKitchens) {
    for (const int shop : {1, 14}) {
        SCOPED_TRACE(shop);
        server().player().set("items", g_totalItems = "100002-1,100003-1,100006-1,100007-1");
        // Chosen before the level, unlike the three picked in the pause; together they make the
        // four shown on the left.
        g_itemChoosenVec = {Prop::NeverSpoil};
        quiet(shop);
        begin(shop, Late);
        tap("pauseBtn");
        play(0.5f);
        for (const char* prop : {"prop100002", "prop100003", "prop100006"}) tryTap("PauseLayout/" + std::string(prop));
        tap("continueBtn");
        EXPECT_EQ(node("leftLayout/TopLeftResourceLayout").children().size(), 4u);
        play(0.6f);

        const char* const batter = shop == 1 ? "material52" : "material85-0";
        guest(0, shop == 1 ? "206" : "731");
        tapOn(batter);
        // 2.6 seconds are less than the 5 or 6 that the machine needs, and nobody taps it: the
        // props finish the work and bring it to the guest. The price of 12 is doubled to 24.
        play(2.6f);
        EXPECT_EQ(g_earnedCoins, 2 * 12);
        if (shop == 1) {
            for (const int plate : {0, 1, 2}) fillPlate(plate, 201);  // or the waffle would leave the iron
        }
        tapOn(batter);
        play(25);
        EXPECT_EQ(g_game_overCookNum, 0);
    }
}

TEST_F(Playing, APropThatIsGrantedLateIsTickedLikeAnyOther) {
    quiet();
    begin(1, Late);
    tap("pauseBtn");
    tap("prop100003");
    // The answer takes 33 of the 35 seconds played. However late, the prop must show on the left
    // and be ticked in the next pause.
    server().command("next 991 late 33");
    tap("continueBtn");
    play(35);
    EXPECT_EQ(node("leftLayout/TopLeftResourceLayout").children().size(), 1u);
    tap("pauseBtn");
    EXPECT_TRUE(shows("checkIcon100003"));
}

TEST_F(Playing, BuyingStopsPlayAndEachPurchaseCostsItsOwnPrice) {
    g_totalItems = "0";
    quiet();
    begin(1, Late);
    const CustomerPtr customer = guest(0, "201");
    tap("prop100001/addBTn");
    // An answer that arrives while the dialog is open mustn't set play going: patience and clock
    // stay at 30 and 200.
    server().command("say 9901:1:u:1:0");
    play(3);
    EXPECT_EQ(std::pair(customer->patience, g_game_limitRemains), std::pair(30, 200));

    server().command("next 980 late 2");
    // The entry with index 2 is the pack of three, for 33. Its answer is still on its way when the
    // next prop is bought for 6, so the purchases overlap, and 60 - 33 - 6 leaves 21.
    tap("QuickBuyLayout/prop100001[2]/buyBtn");
    tap("prop100004/addBTn");
    tap("QuickBuyLayout/prop100004/buyBtn");
    play(3);
    EXPECT_THAT(sent(980), ElementsAre("980:100001:0:3", "980:100004:6:1"));
    EXPECT_EQ(g_player_diamond, 60 - 33 - 6);
    EXPECT_EQ(g_player_diamond, server().player().number("diamonds"));
    EXPECT_EQ(textOf("prop100001/numberLabel"), "3");

    server().command("next 980 refused no");
    tap("prop100005/addBTn");
    tap("QuickBuyLayout/prop100005/buyBtn");
    play(1);
    EXPECT_EQ(g_player_diamond, 21);
    EXPECT_TRUE(g_game_playing && level().isScheduled("customerAppearSchedule"));
}

TEST_F(Playing, WhatTheServerSaysIsLoggedByItsNumberAlone) {
    begin(1, Late);
    std::string lines;
    // The sink holds a reference to lines, so it has to be reset before this test ends.
    log::setSink([&](auto, std::string_view line) { lines += line; });
    log::debugOn = true;
    server().command("say 2001:1:private-session");  // a login's, when the link drops in a level
    play(2);
    log::debugOn = false;
    log::setSink({});
    EXPECT_THAT(lines, testing::HasSubstr("1007 g_messageReceived 2001"));
    EXPECT_THAT(lines, testing::Not(testing::HasSubstr("private")));
}

// --- The pause ------------------------------------------------------------------------------------------------------

TEST_F(Playing, APauseStopsEverythingAndLosesNothing) {
    for (const int shop : {1, 14}) {
        quiet(shop);
        begin(shop, Late);
        const CustomerPtr customer = guest(0, shop == 1 ? "206" : "731");
        tapOn(shop == 1 ? "material52" : "material85-0");
        tap("pauseBtn");
        tryTap("pauseBtn");
        // Longer than the 31 seconds that patience of 30 lasts, and than the 26 at most until the
        // food burns, so a timer that ran on would show.
        play(40);
        EXPECT_EQ(std::tuple(customer->patience, g_game_limitRemains, g_game_overCookNum), std::tuple(30, 200, 0));
        tap("returntownBtn");
        tap("OutLayout/returnBtn");
        cookUntil([] { return g_finishedCustomers == 1; }, 8);
    }
}

TEST_F(Playing, APropThatIsGrantedInAPauseWorksWhenPlayGoesOn) {
    for (const int shop : {1, 14}) {
        quiet(shop);
        begin(shop, Late);
        guest(0, shop == 1 ? "201" : "731");
        server().command("next 991 late 1");
        tap("prop100005");
        tap("pauseBtn");
        play(5);
        // Granted while the pause lasts: the cup is counted, but the coins wait until play goes
        // on.
        EXPECT_EQ(std::pair(g_finishedCups, g_earnedCoins), std::pair(1, 0));
        tap("continueBtn");
        play(1.5f);
        EXPECT_GT(g_earnedCoins, 0);
    }
}

TEST_F(Playing, WhoBuysAgainBeforeTheAnswerPaysOnce) {
    quiet();
    begin(1, Late);
    server().player().set("items", g_totalItems = "100001-1");
    // The answer is still out when the second round of the loop taps the same purchase. That tap
    // gets the notice that one is pending, and no second request is sent.
    server().command("next 980 late 2");
    for (int time = 0; time < 2; ++time) {
        tap("pauseBtn");
        play(0.6f);
        tap("PauseLayout/prop100006/addBTn");
        tap("QuickBuyLayout/prop/buyBtn");
    }
    EXPECT_TRUE(sees(getLanTextByCode("gui_Shop_Label_Purchase_Pending")));
    play(2);
    EXPECT_EQ(sent(980).size(), 1u);
    EXPECT_EQ(textOf("ResLayout/diamondsLabel"), server().player().text("diamonds"));
    tap("QuickBuyLayout/closeBtn");
    EXPECT_EQ(textOf("PauseLayout/prop100006/numberLabel"), "1");
}

TEST_F(Playing, ALevelAfterABrokenOffLessonCanBePaused) {
    // The lesson is left in the middle. It forbids the pause while it runs, and that mustn't carry
    // over to the level begun after it.
    begin(1, 1);
    play(0.5f);
    EXPECT_TRUE(shows("dialog"));
    quiet();
    begin(1, Late);
    tap("pauseBtn");
    EXPECT_EQ(g_game_pause, 1);
}

TEST_F(Playing, APauseOverAPurchaseDoesNotWakeTheOven) {
    g_totalItems = "0";
    quiet(14);
    begin(14, Late);
    tapOn("material85-0");
    tap("prop100001/addBTn");
    tap("pauseBtn");
    // The pause ends, but the dialog is still open, so the oven has to stand still. 30 seconds
    // would be enough to burn; it burns once the dialog closes.
    tap("continueBtn");
    play(30);
    EXPECT_EQ(g_game_overCookNum, 0);
    tap("QuickBuyLayout/closeBtn");
    until([] { return g_game_overCookNum == 1; });
}

TEST_F(Playing, TheSwitchesAreKeptAndLeavingUsesNothing) {
    g_openTaskUnlockStatus = false;
    g_playerUnlockTaskList = {"1003"};
    settings::setFloat("formerVolume", 3);
    quiet();
    begin(1, Late);
    tap("pauseBtn");
    for (const char* which : {"checkBtn[1]", "checkBtn[2]", "checkBtn[2]", "checkBtn[3]"}) tap(which);
    EXPECT_EQ(std::tuple(g_music_bg, g_music_effect, settings::getInt("ClickTimesToDrop")), std::tuple(0.f, 0.5f, 3));
    tap("prop100007");
    EXPECT_TRUE(sees("1-9"));
    tap("confirmBtn");
    tap("prop100003");
    tap("returntownBtn");
    tap("backBtn");
    EXPECT_TRUE(isInHub());
    // 100003 was ticked, but a ticked prop is asked for when play goes on; leaving from the pause
    // sends neither that request nor a result.
    EXPECT_TRUE(sent(991).empty() && sent(310).empty());
}

TEST_F(Playing, TheNewLoginEndsTheSecondsWithoutALink) {
    quiet();
    begin(1, Late);
    g_reconnectShow = true;
    play(2.5f);
    EXPECT_GT(g_heartBeat_receive_gapSec, 0);
    server().command("say 151:0");
    play(1.5f);
    EXPECT_FALSE(g_connection_failure);
}

// --- Lessons and the story ------------------------------------------------------------------------------------------

TEST_F(Playing, ALessonLeadsThroughItsRecipeAndAllowsNothingElse) {
    for (const auto& [shop, number] : {std::pair{1, 1}, {1, 3}, {14, 1}}) {
        SCOPED_TRACE(testing::Message() << shop << "-" << number);
        begin(shop, number);
        play(0.5f);
        tryTap("pauseBtn");
        EXPECT_EQ(g_game_pause, 0);
        // Taps on a bare spot lead on through the talk until the finger shows what to do. There
        // the lesson waits: 10 seconds pass and play hasn't begun.
        tap("400,100");
        play(0.5f);
        tap("400,100");
        play(10);
        EXPECT_TRUE(shows("finger"));
        EXPECT_FALSE(g_game_playing);
        cookUntil([] { return g_game_playing; }, 20);
        play(0.5f);
        EXPECT_EQ(g_finishedCustomers, 1);
        EXPECT_FALSE(g_tutorialLayout_on || shows("dialog"));
    }
    // With a result noted for level 1-1 the lesson is no longer due, and play begins at once.
    readPlayerStageLvlInfoToMemo("1-1", 1);
    begin(1, 1);
    EXPECT_TRUE(g_game_playing);
}

// Several timers tick in one long frame. Whoever isn't asked to serve doesn't learn it.
TEST_F(Playing, ALessonAsksForEveryTapHoweverTheGameStutters) {
    server().player().include("shops", "20");
    readPlayer();
    // A fixed seed, so a round that fails does so again with the same frames.
    std::mt19937 dice{7};
    std::uniform_real_distribution<float> stutter{0.05f, 0.45f};
    for (const auto& [shop, number] : {std::pair{1, 1}, {1, 3}, {14, 1}, {20, 1}}) {
        std::vector<std::string> smooth;
        for (int round = 0; round < 8; ++round) {
            SCOPED_TRACE(testing::Message() << shop << "-" << number << ", round " << round);
            begin(shop, number);
            std::vector<std::string> heard;
            const auto listenUntilPlay = [&] {
                // Picks a new frame length each time the condition is asked. Round 0 keeps the
                // steady rate and gives the words that the other seven rounds are held to.
                if (round > 0) frameTime = stutter(dice);
                const auto* const words = dynamic_cast<Label*>(player::find("dialog/wordLabel"));
                if (words && (heard.empty() || heard.back() != words->text())) {
                    heard.push_back(words->text());
                    // 点一下 asks for a tap; without a finger the player wouldn't know where.
                    EXPECT_TRUE(shows("finger") || heard.back().find("点一下") == std::string::npos) << heard.back();
                }
                return g_game_playing;
            };
            cookUntil(listenUntilPlay, 40);
            frameTime = 1 / 30.f;
            if (round == 0) smooth = heard;
            EXPECT_GE(heard.size(), 5u);
            EXPECT_EQ(heard, smooth);
        }
    }
}

TEST_F(Playing, NoBrokenLessonLeavesTheLevelFrozen) {
    const auto write = [&](const char* file, const std::string& rows) {
        files::write(files::writablePath() + file, "{\"data\":[" + rows + "]}");
    };
    write("cookTutorialLvl1.json", R"({"stage":"1","lvl":"1","recipeID":"201,5"})");
    write("cookTutorialDataItem5Lan0.json", "");
    write("cookTutorialDataItem201Lan0.json", R"({"ID":"1","sceneID":"2","node":"nothing","person":"0"},
        {"ID":"2","sceneID":"0","node":"0","person":"1"}, {"ID":"3","sceneID":"1","node":"machine12-0","person":"0"},
        {"ID":"4","sceneID":"0","node":"material1","person":"0"}, {"ID":"5","sceneID":"3","node":"dish9-9","person":"0"})");
    write("cookTutorialLvl14.json",
          R"({"stage":"14","lvl":"1","recipeID":"712"}, {"stage":"14","lvl":"2","recipeID":"711"})");
    write(
        "cookTutorial14Lan0.json",
        R"({"ID":"712","index":"1","cmd":"DialogAndCircle","face":"1","target":"nothing","waitEvent":"SinglTouchNode"},
        {"ID":"712","index":"2","waitEvent":"MachineWorkingFinish","eventArg":"machine71-0"}, {"ID":"712","index":"3","waitEvent":"Never"})");
    // In 14-1 the lesson waits for things that can't come, such as a touch on a target called
    // nothing; 14-2 teaches recipe 711, for which the file has no step. In 1-1 the steps for 201
    // name nodes like dish9-9, and 5 has no steps.
    for (const auto& [shop, number] : {std::pair{1, 1}, {14, 1}, {14, 2}}) {
        begin(shop, number);
        cookUntil([] { return g_game_playing; }, 8);
        cookUntil([] { return g_finishedCustomers > 0; }, 30);
    }
}

TEST_F(Playing, AGuideSetsTheStageAndHearsOfEachStep) {
    quiet();
    begin(1, Late);
    std::vector<std::string> heard;
    level().listen("GuideNext", [&](const EventData& event) { heard.push_back(event.text()); });
    // A known step is answered by its number even if it can do nothing, like plate 9 in step 811;
    // x and x-999 get no answer.
    for (const char* step : {"", "x", "x-817-1&0&201&30&30,2&3&206&30&9,3&7&201&30&30", "x-811-9,201", "x-811-1,201",
                             "x-804", "x-815-1", "x-816-1", "x-816-7", "x-814-2", "x-999"})
        dispatchEvent("SpecialEvent", step);
    EXPECT_THAT(heard, ElementsAre("817", "811", "811", "804", "815", "816", "816", "814"));
    ASSERT_EQ(level().customers().size(), 2u);
    EXPECT_EQ(level().customers()[1]->patience, 28);
    EXPECT_EQ(g_finishedCups, 1);
    EXPECT_THAT(g_itemChoosenVec, ElementsAre(Prop::NeverSpoil));
    EXPECT_FALSE(shows("fakeProp"));
}

// One that begins in the middle of a level stops the arrivals.
TEST_F(Playing, AStoryThatIsSkippedLetsTheGuestsComeAgain) {
    quiet().customerInterval = 2;
    begin(1, Late);
    until([] { return level().customers().size() == 1; });
    const StoryTaskOneStep talk{.leftNpc = "1_2", .dialog = "你好", .nextStepType = "0", .sayingName = "1_x"};
    // The trigger names this very level, shop 1 and number 17, so it has to change together with
    // Late.
    g_allStoryTaskInfos.push_back(std::make_shared<StoryTaskGeneralInfo>(StoryTaskGeneralInfo{
        .ID = 10099, .indexCount = 1, .triggerCondition = "6", .triggerDetail = "gameScene-1-17"}));
    g_allStoryTaskInfos.back()->steps = {std::make_shared<StoryTaskOneStep>(talk)};
    g_storyTaskList = "10099";
    g_storyTask_waitRenewTaskMsg = true;
    untilShown("StoryTaskLayout", 2);
    // More than two intervals of 2 seconds, so another guest would have come if arrivals weren't
    // stopped.
    play(5);
    EXPECT_EQ(level().customers().size(), 1u);
    tap("skipBtn/baseLayout/skipbtn");
    tap("PopYesBtn");
    until([] { return level().customers().size() == 2; }, 4);
}

TEST_F(Playing, TheOldStepsOfAStoryLeadThroughALevel) {
    quiet();
    begin(1, Late);
    // Fills in the step's scene, code and detail before raising the flag that starts it, then
    // plays a second for it to be carried out.
    const auto step = [&](int code, const char* with = "") {
        g_currentTask_currentScene = "gameScene";
        g_storyTask_PopUpWin = code;
        g_storyTask_otherInfo = with;
        g_storyTaskStart = true;
        play(1);
    };
    step(803);
    EXPECT_EQ(level().customers().size(), 2u);
    EXPECT_TRUE(shows("dish101-2"));
    step(804);
    EXPECT_EQ(g_finishedCups, 1);
    step(806, "201");
    EXPECT_EQ(level().customers().size(), 3u);
    step(800, "201");
    EXPECT_TRUE(shows("dialog"));
    cookUntil([] { return g_game_playing; }, 30);
    // Step 801 must leave the clock running: 3 seconds on, it has to be lower than here.
    const int left = g_game_limitRemains;
    step(801);
    play(2);
    EXPECT_LT(g_game_limitRemains, left);
    step(802);
    EXPECT_TRUE(isInHub());
}

// A shop that the sample world doesn't have: its machine 93 takes a strawberry onto the juice that it holds.
TEST_F(Playing, AMachineTakesMaterialsAndItemsAreMadeOfPieces) {
    expectMissing({"emiItem"});
    const auto change = [](const std::string& from, const std::string& to,
                           const std::vector<std::pair<std::string, std::string>>& words) {
        std::string text = files::read(from);
        for (const auto& [before, after] : words) StringReplace(text, before, after);
        // The changed copy goes to the writable path, so the file it was read from stays as it is
        // even when the name is the same.
        files::write(files::writablePath() + to, text);
    };
    change("machine12.atlas", "machine93.atlas", {});
    change("machine12.json", "machine93.json",
           {{"\"1-7-0\"", "\"1-204-0\""}, {"\"1-7-2\"", "\"1-204-2\""}, {"\"1-8-2\"", "\"1-205-2\""}});
    // Machine 93 takes the place of 18, makes 204 where 16 made 21, and takes material 33 in place
    // of dish 101, so a 205 is completed on the machine.
    change("gameData1.json", "gameData1.json",
           {{R"("machine18","index":"0","type":"autoMachine")", R"("machine93","index":"0","type":"machine")"},
            {R"("produced":"21","addMaterial":"0","openMachine":"16")",
             R"("produced":"204","addMaterial":"0","openMachine":"93")"},
            {R"("addMaterial":"33","openMachine":"0","dish":"101")",
             R"("addMaterial":"33","openMachine":"0","dish":"93")"}});
    change("recipe1.json", "recipe1.json",
           {{R"("ID":"205","free":"0","material":"101,8,33","shopID":"1","isFixDish":"0")",
             R"("ID":"205","free":"0","material":"101,8,33","shopID":"1","isFixDish":"1")"}});
    // The player has to own 93 and the level has to list it, or the machine wouldn't stand in the
    // kitchen.
    server().player().set("machines1", "93-1-1");
    readPlayer();
    stageLvlInfoClass& late = quiet();
    late.machineList = "93", late.orderList = "205-1";
    begin(1, Late);
    guest(0, "205");
    tapOn("material52");
    play(3);
    tapOn("material6");
    EXPECT_EQ(node<Skeleton>("machine93-0").animation(), "1-205-2");
    // With isFixDish set to 1, the 205 goes from the machine to the guest with no plate between.
    tapOn("machine93-0");
    play(0.6f);
    EXPECT_EQ(g_finishedCustomers, 1);
}

}  // namespace
