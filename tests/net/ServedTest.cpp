// The game and the stand-in server together: whose a reply is, and what the server makes of the player.
#include <gtest/gtest-spi.h>

#include <fstream>

#include "frame/globals/CustomEvents.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/player/Activities.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "frame/services/GameHelper.h"
#include "net/Dispatcher.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"
#include "support/ServedGame.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Seconds of play that are enough for a request to reach the server and for an undelayed answer to
// come back.
constexpr float Moment = 0.05f;
constexpr int Cookie = 100004, Melody = 100001;  // props, for 6 and 12 diamonds

// Sits on top of either fixture. Its base depends on the template's argument, so play() and
// server() have to be named through Fixture:: or this->.
template <class Fixture>
struct Asking : Fixture {
    // The next message that reaches the inbox; an empty one when none does.
    Reply ask(int id, const auto&... arguments) {
        // front() is the oldest message, so one left from before would be taken for the answer.
        g_messageReceived.clear();
        request(id, arguments...);
        Fixture::play(Moment);
        return Reply(g_messageReceived.empty() ? "" : g_messageReceived.front());
    }
    devserver::Player& player() { return this->server().player(); }
};
using NewPlayer = Asking<ServedGame>;
using Veteran = Asking<VeteranGame>;

// --- Whose a reply is -----------------------------------------------------------------------------------------------

struct TwoBuyers : ServedGame {
    // What the window hears: "goods+" or "goods-", "goods paid" or "unanswered".
    static std::vector<std::string> taken(const Node* window) {
        // takeReplies() calls the handlers before it returns, so they may fill this local list. A
        // reply's id is its request's with a 1 behind it, 980 giving 9801, and asked(0) is the
        // request's first argument, here the goods.
        std::vector<std::string> goods;
        takeReplies(window, {{.id = 9801,
                              .handle = [&](const Reply& r) { goods.push_back(r.asked(0) + (r.ok() ? "+" : "-")); },
                              .unanswered = [&] { goods.push_back("unanswered"); },
                              .paid = [&](const Reply& r) { goods.push_back(r.asked(0) + " paid"); }}});
        return goods;
    }
    void learnBalances() {
        // 200 brings the balances and 990 the props. Whether an unanswered purchase was paid is
        // judged by them, so tests on that learn them first.
        askForStates({200, 990});
        play(Moment);
    }

    Node* const level = scene().addChild(Node::create());
    Node* const shop = scene().addChild(Node::create());
};

TEST_F(TwoBuyers, EachGetsTheRepliesToItsOwnRequestsWhoeverLooksFirst) {
    // 999 pieces at 6 diamonds would cost 5994, which the player can't pay. So the level's first
    // reply is a refusal and its second a success, and both must stay untouched when the shop
    // looks first.
    requestFor(level, 980, Cookie, 6, 999);
    requestFor(shop, 980, Melody, 6, 1);
    requestFor(level, 980, Cookie, 6, 1);
    play(Moment);

    EXPECT_THAT(taken(shop), ElementsAre("100001+"));
    EXPECT_FALSE(isAnswerOwed(shop, 980));
    EXPECT_TRUE(isAnswerOwed(level, 980));
    EXPECT_THAT(taken(level), ElementsAre("100004-", "100004+"));
    // A null window asks whether an answer is owed to anybody.
    EXPECT_FALSE(isAnswerOwed(nullptr, 980));
}

TEST_F(TwoBuyers, WhatAWindowThatHasGoneHasBoughtIsThereAllTheSame) {
    // Looks into the inbox again and again on behalf of no window. That is enough for a removed
    // window's reply to be noticed and its props to arrive.
    scene().schedule("nobody", 0, [](float) { taken(nullptr); });
    requestFor(shop, 980, Melody, 6, 1);
    shop->removeFromParent();
    play(Moment);
    EXPECT_EQ(getItemNum(Melody), 1);

    requestFor(level, 980, Cookie, 6, 1);
    play(Moment);
    // While the level is in the scene its reply stays in the inbox, whoever else looks. Once the
    // level is removed the reply is cleared away, and the prop comes with the state.
    EXPECT_THAT(g_messageReceived, ElementsAre("9801:1:u:1:100004-1"));
    level->removeFromParent();
    play(Moment);
    EXPECT_THAT(g_messageReceived, IsEmpty());
    EXPECT_EQ(getItemNum(Cookie), 1);
    const size_t asked = server().requests().size();

    server().command("next 980 refused");
    // This window is gone before its answer arrives. The log then grows by the 980 alone, with no
    // state asked for after it.
    requestFor(scene().addChild(Node::create()), 980, Cookie, 6, 1);
    scene().removeAllChildren();
    play(Moment);
    EXPECT_EQ(server().requests().size(), asked + 1) << "a refusal changes nothing";
}

TEST_F(TwoBuyers, WhoStandsStillHoldsUpNobodyElse) {
    requestFor(level, 980, Melody, 6, 1);
    // The paused level's reply was there first and is left lying, yet the shop must get its own
    // from behind it.
    level->pause();
    play(Moment);
    askForStates({990});
    requestFor(shop, 980, Cookie, 6, 1);
    play(Moment);
    EXPECT_THAT(taken(shop), ElementsAre("100004+"));

    level->resume();
    EXPECT_THAT(taken(level), ElementsAre("100001+"));
    // Makes the count 2 for a moment. The state read afterwards replaces the sum, so 1 is left.
    addItemNum(Melody, 1);  // which the state held already
    play(Moment);
    EXPECT_EQ(getItemNum(Melody), 1);
}

TEST_F(TwoBuyers, WhoGetsNoReplyHearsOnceWhetherItWasPaid) {
    constexpr int Affordable = 1, TooMany = 999;
    learnBalances();
    // Both lost and short carry out the purchase and withhold a usable answer, so the shop hears
    // that it has paid its 12 diamonds. 999 pieces would cost 11988 and aren't sold, so there the
    // same silence ends in unanswered.
    for (const auto& [trouble, count, heard] : {std::tuple{"lost", Affordable, "100001 paid"},
                                                {"short", Affordable, "100001 paid"},
                                                {"lost", TooMany, "unanswered"}}) {
        SCOPED_TRACE(heard);
        server().command(std::string("next 980 ") + trouble);
        requestFor(shop, 980, Melody, 6, count);
        // Longer than a window is kept waiting for a lost reply.
        play(32);
        EXPECT_THAT(taken(level), IsEmpty());
        EXPECT_THAT(taken(shop), ElementsAre(heard));
        EXPECT_FALSE(isAnswerOwed(nullptr, 980));
        server().command("say 9801:1:u:1:100001-1");  // too late, but news for who doesn't know
        play(Moment);
        // A shop that was told paid mustn't hear of the same purchase twice. One that was told
        // unanswered still gets the late reply.
        EXPECT_EQ(taken(shop).empty(), count == Affordable);
        play(Moment);
        EXPECT_EQ(g_player_diamond, server().player().number("diamonds"));
    }
}

TEST_F(TwoBuyers, AnAnswerIsOwedAndCountsUntilTheStatesAreBack) {
    learnBalances();
    // At second 32 the wait for the reply is over, but the state that would settle the matter is
    // itself 5 seconds late. The real reply comes in between and is handed out; the 10 seconds
    // after it show that the state adds no second message.
    server().command("next 980 late 33");
    server().command("next 200 late 5");
    requestFor(shop, 980, Melody, 6, 1);
    play(32);
    EXPECT_THAT(taken(shop), IsEmpty());
    EXPECT_TRUE(isAnswerOwed(shop, 980));
    play(2);
    EXPECT_THAT(taken(shop), ElementsAre("100001+"));
    play(10);
    EXPECT_THAT(taken(shop), IsEmpty());

    server().command("next 980 lost");
    server().command("next 200 lost");
    requestFor(shop, 980, Melody, 6, 1);
    // Just the price of one Melody. A drop that the window made itself proves no payment, so with
    // both answers lost the verdict is unanswered, after a second wait for the state.
    g_player_diamond -= 12;  // by the window itself
    play(62);
    EXPECT_THAT(taken(shop), ElementsAre("unanswered")) << "the server never said";
}

TEST_F(TwoBuyers, WhoHasPaidHearsItHoweverOftenTheLinkBreaksMeanwhile) {
    learnBalances();
    server().command("next 980 lost");
    requestFor(shop, 980, Melody, 6, 1);
    // In the first two rounds the state that would tell is lost too, so the question stays open
    // across the new login. The third round gets its state, and the shop hears paid.
    for (const bool isTold : {false, false, true}) {
        if (!isTold) server().command("next 200 lost");
        openRequests::linkLost(), openRequests::loggedIn();
        play(1);
        EXPECT_TRUE(isAnswerOwed(shop, 980));
        EXPECT_EQ(taken(shop), isTold ? std::vector<std::string>{"100001 paid"} : std::vector<std::string>{});
    }
    EXPECT_FALSE(isAnswerOwed(nullptr, 980));
}

// The shop asks for more than there is money for, and gets no answer. Something else costs diamonds meanwhile.
TEST_F(TwoBuyers, NobodyHasPaidWhereSomethingElseMayHave) {
    // Takes one diamond, by which the balance falls in each case below.
    constexpr int BuyCoins = 964;
    const auto askInVain = [this] {
        server().command("next 980 lost");
        requestFor(shop, 980, Melody, 6, 999);
    };
    // The level takes this reply even where the request was made for no window.
    const auto answerOther = [this] {
        play(Moment);
        takeReplies(level, {{BuyCoins * 10 + 1, [](const Reply&) {}}});
    };
    // The cases differ in who makes the other purchase and when. The balance falls by 1 each time,
    // and as the shop's request may or may not be behind that, it hears unanswered and not paid.
    const std::function<void()> cases[] = {
        [&] { askInVain(), requestFor(level, BuyCoins, 1), answerOther(); },
        [&] { askInVain(), request(BuyCoins, 1), answerOther(); },
        [&] { request(BuyCoins, 1), askInVain(), answerOther(); },
        [&] { request(BuyCoins, 1), answerOther(), request(200), askInVain(); },  // what it cost isn't told yet
    };
    for (const auto& buy : cases) {
        SCOPED_TRACE(&buy - cases);
        learnBalances();
        const int before = g_player_diamond;
        buy();
        play(32);
        EXPECT_EQ(g_player_diamond, before - 1);
        EXPECT_THAT(taken(shop), ElementsAre("unanswered"));
    }
}

TEST_F(TwoBuyers, EachPropIsPaidWithItself) {
    // Request 991 is paid with a prop, so payment shows in that prop's count and not in the
    // diamonds. Both answers are lost, and each request has to be confirmed by its own prop.
    server().player().set("items", "100001-2,100004-2");
    learnBalances();
    std::string paid;
    for (const int prop : {Melody, Cookie}) {
        server().command("next 991 lost");
        requestFor(level, 991, std::to_string(prop) + "-1");
    }
    play(32);
    // There is no handler for unanswered, so a payment that wasn't recognised would be missing
    // from the text.
    takeReplies(level, {{.id = 9911, .handle = {}, .paid = [&](const Reply& r) { paid += r.asked(0) + " "; }}});
    EXPECT_EQ(paid, "100001-1 100004-1 ");
}

TEST_F(TwoBuyers, AReplyThatMayBeAnothersIsCheckedOnce) {
    server().command("next 980 lost");
    requestFor(shop, 980, Melody, 6, 1);
    play(31);
    taken(shop);
    const auto timesRenewed = [&] { return std::ranges::count(server().requests(), "990"); };
    const auto before = timesRenewed();
    // The shop's lost reply might still turn up and look like this one's. The level gets its
    // success at once, and a single further request for the props makes sure of the count.
    requestFor(level, 980, Cookie, 6, 1);
    play(Moment);
    EXPECT_THAT(taken(level), ElementsAre("100004+"));
    play(Moment);
    EXPECT_EQ(timesRenewed(), before + 1);
    // The straggler tells of the shop's purchase, which the shop has heard of already, so it goes
    // to neither window.
    server().command("say 9801:1:u:1:100001-1");
    play(Moment);
    EXPECT_THAT(taken(level), IsEmpty());
    EXPECT_THAT(taken(shop), IsEmpty());
}

TEST_F(TwoBuyers, AStateAskedForAfterTroubleIsReadThoughAWindowDropsItsLike) {
    bool isRenewed = false;
    level->listen(Events::StatesRenewed, [&](const EventData&) { isRenewed = true; });
    // Handlers that do nothing, for the purchase and both states. The purchase's answer is cut
    // short, so the Cookie can be learned from the state alone, which has to be read before this
    // window throws it away.
    const auto drop = [](const Reply&) {};
    shop->schedule("look", 0, [&](float) { takeReplies(shop, {{9801, drop}, {9901, drop}, {2001, drop}}); });
    server().command("next 980 short");
    requestFor(shop, 980, Cookie, 6, 1);
    play(0.2f);
    EXPECT_TRUE(isRenewed);
    EXPECT_EQ(getItemNum(Cookie), 1);
}

TEST_F(TwoBuyers, AStateThatCrossesAPurchaseIsAskedForOnceMore) {
    // This state was asked for before the purchase and arrives after it, so it can't be relied on
    // to hold the Cookie. A second 990 has to follow, which makes two in the log.
    server().command("next 990 late 1");
    renewStates({990});
    play(Moment);
    requestFor(shop, 980, Cookie, 6, 1);
    play(2);
    taken(shop);
    play(Moment);
    EXPECT_EQ(std::ranges::count(server().requests(), "990"), 2);
}

TEST_F(TwoBuyers, RepliesAreTakenInTheirOrderOwnOrNot) {
    std::string order;
    const auto note = [&](const Reply& r) { order += std::to_string(r.id()) + " "; };
    // Replies to request() belong to no window. Handing out the shop's own first would give 9801
    // 9901 9901.
    request(990);
    requestFor(shop, 980, Melody, 6, 1);
    request(990);
    play(Moment);
    takeReplies(shop, {{9801, note}, {9901, note}});
    EXPECT_EQ(order, "9901 9801 9901 ");
}

TEST_F(TwoBuyers, APurchaseAndTheStateAroundItCountInTheOrderOfTheirArrival) {
    renewStates({990});
    requestFor(shop, 980, Cookie, 6, 1);  // that state is older, and this one's reply asks for the next
    // Books the purchase as a window would that keeps count itself; the request's third argument
    // is the number bought.
    const auto book = [](const Reply& reply) { addItemNum(Cookie, reply.askedNumber(2)); };
    play(Moment);
    takeReplies(shop, {{9801, book}});
    play(Moment);
    EXPECT_EQ(getItemNum(Cookie), 1);

    requestFor(shop, 980, Cookie, 6, 3);
    // The state says 4, the 1 from before and the 3 just bought. Read at once, it would grow to 7
    // when the reply is booked, so it is held back until the reply has been taken.
    renewStates({990});  // this one holds the purchase, which is still to be taken
    play(Moment);
    EXPECT_EQ(getItemNum(Cookie), 1);
    takeReplies(shop, {{9801, book}});
    play(Moment);
    EXPECT_EQ(getItemNum(Cookie), 4);
}

TEST_F(TwoBuyers, AStateWaitsForAReplyThatIsTakenMuchLater) {
    requestFor(level, 980, Cookie, 6, 3);
    renewStates({990});
    // Longer than the wait for a lost reply. This one has arrived and merely lies untaken, so
    // neither it nor the state behind it may lapse.
    play(40);
    EXPECT_EQ(getItemNum(Cookie), 0);
    // taken() books nothing itself, so the 3 that follow come from the state.
    EXPECT_THAT(taken(level), ElementsAre("100004+"));
    play(Moment);
    EXPECT_EQ(getItemNum(Cookie), 3);
}

TEST_F(TwoBuyers, AReplyThatNobodyWaitsForBringsTheStateInstead) {
    requestFor(shop, 980, Melody, 6, 1);
    play(Moment);
    // The shop's one request is settled by the first reply, so this second one finds nobody who
    // asked. The count stays 1 because it is fetched anew and not added up.
    server().command("say 9801:1:u:1:100001-1");
    EXPECT_THAT(taken(shop), ElementsAre("100001+"));
    play(Moment);
    EXPECT_THAT(taken(shop), IsEmpty());
    EXPECT_EQ(getItemNum(Melody), 1);
}

// Whoever has asked for them, and by whatever way.
TEST_F(NewPlayer, StatesThatWentWithTheLinkAreAskedForOnTheNext) {
    const auto timesAsked = [&](const char* id) { return std::ranges::count(server().requests(), id); };
    const std::string adPlaces = "500:" + GameHelper::getAdChannelId();
    const std::shared_ptr<MyWebSocket> link = _gwsClient;
    request(411);
    play(Moment);
    // The server gets both requests but their answers are lost, so they are asked twice. 411 was
    // answered before and isn't repeated.
    server().command("next 200 lost");
    server().command("next 1002 lost");
    request(200), request(1002);
    play(Moment);
    // Without a client these two don't reach the server, so the one time counted for them below is
    // the repeat after the login.
    _gwsClient = nullptr;
    request(990), request(500);

    openRequests::linkLost();
    _gwsClient = link;
    openRequests::loggedIn();
    play(Moment);
    for (const auto& [id, times] : {std::pair{"411", 1}, {"200", 2}, {"1002", 2}, {"990", 1}, {adPlaces.c_str(), 1}})
        EXPECT_EQ(timesAsked(id), times) << id;
    EXPECT_EQ(g_player_gold, player().number("coins"));
    // Nothing is outstanding by now, so another login repeats nothing.
    openRequests::linkLost(), openRequests::loggedIn();
    play(Moment);
    EXPECT_EQ(timesAsked("200"), 2);
}

TEST_F(NewPlayer, AScreenThatTakesThePropsItselfEndsTheWaitForThem) {
    int renewed = 0;
    scene().listen(Events::StatesRenewed, [&](const EventData&) { ++renewed; });
    server().command("next 990 lost");
    renewStates({990});
    play(Moment);
    // The answer to the request itself was lost. Props handed in directly count just as well, and
    // the event goes out once.
    receiveItems(Reply("9901:1:u:1:100001-2"));
    EXPECT_EQ(renewed, 1);
}

TEST_F(NewPlayer, AStateThatIsNeverToldKeepsNobodyWaitingForTheOthers) {
    int renewed = 0;
    scene().listen(Events::StatesRenewed, [&](const EventData&) { ++renewed; });
    server().command("next 990 lost");
    // The event waits for both states. Between seconds 20 and 31 the wait for 990 is given up, and
    // the event goes out although 200 alone was told.
    renewStates({990, 200});
    play(20);
    EXPECT_EQ(renewed, 0);
    play(11);
    EXPECT_EQ(renewed, 1);
}

TEST_F(Veteran, PropsAndAnAdsRewardAreTakenAlikeByAnyScreen) {
    g_severMsgStatus.clear();
    receiveItems(ask(990));
    EXPECT_EQ(g_player_lottoTicket_paid, player().count("items", "100009"));
    const std::string items = g_totalItems;
    // A refusal and a reply without its fifth field leave the props alone but are still counted,
    // which makes 3 entries for three calls.
    receiveItems(Reply("9901:0:u:1:refused"));
    receiveItems(Reply("9901:1:u:1"));
    EXPECT_EQ(g_totalItems, items);
    EXPECT_EQ(g_severMsgStatus.size(), 3u) << "the loading screen goes on";

    // The first reply is a refusal and the second lacks its last fields; both name 77. The third
    // alone may open a window, for 41.
    for (const char* reply : {"5011:0:u:1:77:0:0:0:0", "5011:1:u:1:77", "5011:1:u:1:41:0:0:0:0"})
        showAdReward(Reply(reply));
    play(2);
    EXPECT_TRUE(sees("41")) << "a window for one of the others would stand before it";
}

TEST_F(NewPlayer, AToastOfMegabytesIsCut) {
    std::string text = "x";
    while (text.size() < 2'000'000) text += "很长";
    server().command("say 8008:1:" + text);
    play(1);
    EXPECT_TRUE(sees("x很长"));
    // The cut falls on a whole character in UTF-8: 1 byte for the x and 999 for 333 characters of
    // 3 bytes.
    EXPECT_FALSE(sees(text.substr(0, 1000)));
}

// --- The stand-in -------------------------------------------------------------------------------------------------

TEST(StandIn, NoRequestHasTwoSources) {
    // Counts the entries for each request id over the subsystems, replies at login included. A
    // second entry fails the test, even within one subsystem.
    std::map<int, int> sources;
    for (const devserver::Subsystem& subsystem : devserver::subsystems()) {
        for (const auto& reply : subsystem.replies) ++sources[reply.first];
        for (const auto& reply : subsystem.loginReplies) ++sources[reply.first];
    }
    for (const auto& [id, count] : sources) EXPECT_EQ(count, 1) << id;
}

TEST_F(NewPlayer, AnUnknownRequestIsRefusedAndFailsTheTest) {
    EXPECT_EQ(ask(777).whole(), "7771:0:u:1:unknown request 777");
    // The restart reports the unknown request as a failure of the running test, which is caught
    // here because it is expected.
    EXPECT_NONFATAL_FAILURE(restartServer(), "unknown request 777");
}

TEST(StandIn, AnswersAllThatTheHubAsksAtItsStartInFull) {
    // The number of fields in a full reply. The four that open each reply are included, so 4 for
    // request 250 means that nothing follows them.
    const std::map<std::string, size_t> fields{
        {"500", 5},  {"520", 15}, {"306", 5},   {"720", 8},  {"661", 7},  {"888", 6},  {"922", 11}, {"923", 6},
        {"962", 11}, {"1018", 5}, {"996", 5},   {"1010", 6}, {"200", 41}, {"108", 7},  {"411", 6},  {"990", 5},
        {"302", 5},  {"313", 5},  {"889", 11},  {"890", 6},  {"899", 5},  {"892", 14}, {"800", 15}, {"900", 6},
        {"1015", 6}, {"1017", 7}, {"1020", 10}, {"920", 10}, {"806", 5},  {"111", 7},  {"112", 5},  {"1021", 5},
        {"1014", 5}, {"140", 6},  {"880", 5},   {"250", 4},  {"1025", 5}};
    for (const bool veteran : {false, true}) {
        devserver::StandIn standIn({.veterans = veteran});
        for (const auto& [id, count] : fields) {
            // The 7 in the request's third place has to come back in the reply. at(0) throws if
            // there is no answer, which fails the test too.
            const Reply reply(standIn.answer(id + ":x:7:1:0").texts.at(0));
            EXPECT_TRUE(reply.whole().starts_with(id + "1:1:7:1")) << reply.whole();
            EXPECT_EQ(reply.size(), count) << reply.whole();
        }
    }
}

TEST_F(NewPlayer, GetsTheOpeningStoryAndThenTheNextTask) {
    ask(661);
    EXPECT_EQ(g_storyTaskList, "10000");
    EXPECT_FALSE(taskFinish("10000"));
    ask(662, 10000);
    // 662 finishes the task on the server; the game's own list changes when 661 is asked again.
    ask(661);
    EXPECT_TRUE(taskFinish("10000"));
    EXPECT_EQ(g_storyTaskList, "10001,1004");
}

TEST_F(Veteran, HasTheStoryBehindAndEveryEventAheadUntilItEnds) {
    ask(661);
    EXPECT_EQ(g_storyTaskList, "0");
    EXPECT_TRUE(taskFinish("10000") && taskFinish("4003"));
    EXPECT_EQ(ask(200).text(5), "1,14");
    // isActivityOpening() reads this global, so the test has to fill it again after the clock has
    // moved.
    g_serverActivityInfo = devserver::split(ask(888).text(5), ',');
    for (const int activity : {4, 5, 6, 7, 8, 10, 11}) EXPECT_TRUE(isActivityOpening(activity)) << activity;

    server().command("clock +40d");
    g_serverActivityInfo = devserver::split(ask(888).text(5), ',');
    EXPECT_FALSE(isActivityOpening(8));
}

TEST_F(Veteran, BuysAtTheCataloguesPricesAndKeepsItOverARestart) {
    // cost is the total, so two Cookies at 6 make 12. request and field say where the goods show
    // up afterwards, and listed what to find there: 2003, for one, is listed as 3.
    struct Case {
        int goods, count;
        const char* purse;
        int cost, request, field;
        const char* listed;
    };
    for (const Case& c : {Case{Cookie, 2, "diamonds", 12, 990, 4, "100004-7"},
                          {4001, 1, "coins", 120, 411, 5, "4001-"},
                          {102, 1, "diamonds", 128, 111, 4, "102"},
                          {200003, 1, "diamonds", 168, 112, 4, "200003"},
                          {5, 1, "diamonds", 60, 1014, 4, "5"},
                          {2003, 1, "diamonds", 60, 1021, 4, "3"}}) {
        SCOPED_TRACE(c.goods);
        const std::string before = ask(c.request).text(c.field);
        const int64_t balance = player().number(c.purse);
        // The 0 stands where other tests send 6. The catalogue's price is charged regardless.
        EXPECT_EQ(ask(980, c.goods, 0, c.count).text(4), devserver::joined('-', c.goods, c.count));
        // Restarting before the checks makes them read the saved record and not the one in memory.
        restartServer();
        EXPECT_EQ(player().number(c.purse), balance - c.cost);
        EXPECT_NE(ask(c.request).text(c.field), before);
        EXPECT_THAT(ask(c.request).text(c.field), testing::HasSubstr(c.listed));
    }

    // A copy, to show that the refusals change no value. Goods 102 were bought above and aren't
    // sold a second time.
    const devserver::Record before = player();
    for (const auto& [goods, count] :
         {std::pair{102, 1}, {Cookie, 0}, {Cookie, -1}, {Cookie, 9000}, {110015, 1}, {404, 1}})
        EXPECT_EQ(ask(980, goods, 0, count).text(1), "0") << goods << " " << count;
    // The diamond could be paid but 99 Cookies couldn't, and then nothing is taken at all.
    EXPECT_FALSE(devserver::pay(player(), {.diamonds = 1, .items = "100004-99"}));
    EXPECT_EQ(player().values(), before.values());
}

TEST_F(NewPlayer, StaminaGrowsWithTheClockAndTheNightRenewsTheDaysLimits) {
    const int ads = ask(200).integer(33);
    ASSERT_TRUE(devserver::pay(player(), {.stamina = 3}));
    // Uses up one of the day's ads, hence ads - 1 below.
    ask(501, "network", 6);
    player().set("today.staminaBought", 2);

    server().command("clock +20m");
    Reply data = ask(200);
    EXPECT_EQ(data.integer(9), 3);
    // Milliseconds: 600,000 are ten minutes, and 2000 allow for the time the test itself takes.
    EXPECT_NEAR(data.integer(10), 600'000, 2000);
    EXPECT_EQ(data.integer(19), 2);
    EXPECT_EQ(data.integer(33), ads - 1);

    server().command("clock +1d");
    restartServer();  // the clock doesn't go back
    data = ask(200);
    EXPECT_EQ(data.integer(9), data.integer(16));
    EXPECT_EQ(data.integer(19), 0);
    EXPECT_EQ(data.integer(33), ads);

    // For ten minutes stamina costs nothing, so even 99 can be paid. The jump to 2030 ends that,
    // and the same payment fails.
    server().command("give staminaLast 10");
    EXPECT_TRUE(devserver::pay(player(), {.stamina = 99}));
    EXPECT_NEAR(ask(200).integer(28), 600'000, 2000);
    EXPECT_EQ(server().standIn.command("clock 2030-05-01-10-00").said, "2030-05-01-10-00\n");
    EXPECT_FALSE(devserver::pay(player(), {.stamina = 99}));
}

TEST_F(NewPlayer, ASeedRepeatsItsDraws) {
    const auto draws = [&](const char* seed) {
        server().command(seed);
        std::vector<size_t> drawn(40);
        // With weights 1, 0 and 3, index 1 can't come up, and of 40 draws about 30 should be index
        // 2 and 10 index 0.
        for (size_t& index : drawn) index = devserver::drawByWeight({1, 0, 3});
        return drawn;
    };
    const std::vector<size_t> first = draws("seed 7");
    EXPECT_EQ(draws("seed 7"), first);
    EXPECT_NE(draws("seed 8"), first);
    EXPECT_EQ(std::ranges::count(first, 1), 0);
    EXPECT_GT(std::ranges::count(first, 2), std::ranges::count(first, 0));
}

TEST_F(NewPlayer, TroubleBefallsOneAnswerOnly) {
    struct Case {
        const char* trouble;
        const char* reply;
        int bought;
    };
    for (const Case& c : {Case{"refused sold out", "9801:0:u:1:sold out", 0}, {"short", "", 1}, {"lost", "", 1}}) {
        // Without this the Cookies of the case before would be counted too.
        player().forget("items");
        server().command(std::string("next 980 ") + c.trouble);
        EXPECT_EQ(ask(980, Cookie, 6, 1).whole(), c.reply);
        EXPECT_EQ(player().count("items", "100004"), c.bought) << c.trouble;
        EXPECT_EQ(ask(980, Cookie, 6, 1).size(), 5u);
    }

    // A pushed message travels with the next answer and stands behind it.
    player().push("7002:1:u:1:1");
    ask(990);
    EXPECT_THAT(g_messageReceived, ElementsAre(testing::StartsWith("9901"), "7002:1:u:1:1"));
}

TEST_F(NewPlayer, ASaveThatWasCutOffLeavesTheRecordBeforeIt) {
    server().command("set me coins 4711");
    // A save is written to this file first, so one that was cut off ends here, and the whole
    // record in players.json still counts.
    std::ofstream(folder.path + "server/players.json.new") << R"({"u": {"coi)";
    restartServer();
    EXPECT_EQ(ask(200).integer(7), 4711);
}

TEST_F(NewPlayer, ARecordThatAPowerCutEmptiedIsReportedAndKept) {
    // Opening the file for writing is enough to empty it.
    std::ofstream(folder.path + "server/players.json").close();
    testing::internal::CaptureStderr();
    restartServer();
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("players.json"));
    EXPECT_TRUE(std::filesystem::exists(folder.path + "server/players.json.broken"));
}

}  // namespace
