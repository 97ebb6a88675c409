/*
 * Spins the lucky wheel with real or prepared replies to request 897, and checks where it stops,
 * what it costs and what it gives. Prices, tickets and video counts live in globals and the prizes
 * in a static table, so a test sets them before it opens the wheel or has it read them again. The
 * last tests call the functions for reward texts and recorded marks directly, without a spin.
 */
#include "desktop/SampleWheel.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/services/AdManager.h"
#include "gacha/wheel/LuckyWheel.h"
#include "gacha/wheel/RewardTexts.h"
#include "support/Hub.h"

namespace {

class Wheel : public Hub {
  protected:
    // The prizes must be in place before a test opens the wheel, so the constructor fills them in.
    Wheel() { fillSampleWheel(); }
    // Seven seconds let the spin end and the reward window appear before the tap that closes it.
    void takeReward() { play(7), tap("20,20"), play(1); }
    int draws() {
        return int(std::ranges::count_if(server().requests(),
                                         [](const std::string& asked) { return asked.starts_with("897"); }));
    }
};

}  // namespace

TEST_F(Wheel, StopsOnThePrizeThatTheServerNamed) {
    open<LuckyWheel>();
    for (const int prize : {1, 4, 6, 2, 5, 3}) {
        server().command("answer 897 8971:1:::" + std::to_string(prize) + ":20:0:0:0:0:1:999:0:000:5:0");
        tap("freeLottoBtnLayout");
        play(0.2f);
        // The ring's first blink means that it has stopped, so the angle read after the loop is
        // the final one.
        Node& ring = node("wheelSelected");
        while (ring.isVisible()) play(1 / 60.f);  // until it blinks
        // The server counts prizes from 1 and the nodes from 0: prize 4 is "prize3".
        const Vec2 way = node("prize" + std::to_string(prize - 1)).position() - ring.position();
        // An unturned ring marks the place at 75 degrees; turned by 60, it must mark the one at
        // 15. The remainder folds whole turns away, so 359.95 counts as -0.05 and not as a miss.
        EXPECT_NEAR(std::remainder(75 - ring.rotation() - std::atan2(way.y, way.x) * 180 / M_PI, 360), 0, 0.1) << prize;
        takeReward();
    }
    // The lowest int, from which not even 1 can be subtracted without overflow. The ring must stay
    // unturned.
    server().command("answer 897 8971:1:::-2147483648:20:0:0:0:0:1:999:0:000:5:0");
    tap("freeLottoBtnLayout");
    play(1);
    EXPECT_EQ(node("wheelSelected").rotation(), 0);
}

TEST_F(Wheel, NoTicketIsLostOrDoubledByATroubledDraw) {
    open<LuckyWheel>();
    for (const std::string trouble : {"refused no", "short", "lost", "late 2"}) {
        const int before = draws();
        server().command("next 897 " + trouble);
        tap("freeLottoBtnLayout"), tryTap("freeLottoBtnLayout");
        server().command("say 999881:1");
        if (trouble == "lost") node<Widget>("recordBtnLayout").click();  // to see what has become of it
        play(32);
        // Only a draw whose outcome the player wasn't told brings up the records, and closing them
        // once must be enough even where the player had opened them too.
        EXPECT_EQ(shows("popupRecordWindow"), trouble == "short" || trouble == "lost") << trouble;
        if (shows("popupRecordWindow")) tap("popupRecordWindow/closeBtn");
        EXPECT_FALSE(shows("popupRecordWindow")) << trouble;
        if (shows("popupGetRewardWindow")) takeReward();
        EXPECT_EQ(g_player_lottoTicket_free, server().player().number("freeTickets")) << trouble;
        EXPECT_EQ(node<Label>("freeLottoBtnLayout/numLabel").text(), std::to_string(g_player_lottoTicket_free))
            << trouble;
        // The count is exact only where the first reply is still missing when the second tap
        // comes.
        if (trouble != "refused no" && trouble != "short") {
            EXPECT_EQ(draws(), before + 1) << trouble;
        }
    }
    tap("content/closeBtn");
    play(1);
    EXPECT_TRUE(isFree());
}

TEST_F(Wheel, ARefusalDoesNotGiveBackATicketThatNewerCountsHoldAlready) {
    open<LuckyWheel>();
    const int had = g_player_lottoTicket_free;
    server().command("answer 897 8971:2");
    // Fresh counts arrive between the draw and its refusal. With 5 tickets the client goes to 4,
    // hears 5 from the server, and must not make it 6 when the refusal comes.
    request(200);  // as a reward window does when it closes
    node<Widget>("freeLottoBtnLayout").click();
    play(1);
    EXPECT_EQ(g_player_lottoTicket_free, had);
}

TEST_F(Wheel, ThreeMarksOfOnePrizeCanBeClaimed) {
    LuckyWheel& wheel = open<LuckyWheel>();
    // One mark in each of three colours on the same prize earns the extra reward of 30 diamonds.
    for (const int color : {1, 2, 3}) wheel.updateRecordedPrize(0, color);
    wheel.updateRewardLayout();
    const int had = g_player_diamond;
    tap("claimBtn");
    takeReward();
    EXPECT_EQ(g_player_diamond, had + 30);
}

TEST_F(Wheel, AVideoThatEndsDuringASpinStillGivesItsDraw) {
    g_luckyWheel_adTimes = 2;
    open<LuckyWheel>().createAdLottoBtn();
    tap("adLottoBtn");
    play(1.5f);
    // Starts a spin while the video runs, so the video ends on a busy wheel. Its draw has to wait
    // for that spin, which makes two in all.
    node<Widget>("freeLottoBtnLayout").click();
    play(15);
    EXPECT_EQ(draws(), 2);
    EXPECT_EQ(node<Label>("adLottoBtnLayout/limit").text(), "5分钟");
}

TEST_F(Wheel, AVideoThatEndsWithoutALinkGivesItsDrawOverTheNext) {
    g_luckyWheel_adTimes = 2;
    open<LuckyWheel>().createAdLottoBtn();
    tap("adLottoBtn");
    // Takes the link out of the global but keeps it alive here, so that the very same one can be
    // put back.
    const std::shared_ptr<MyWebSocket> link = std::exchange(_gwsClient, nullptr);
    play(5);
    EXPECT_EQ(draws(), 0);
    _gwsClient = link;
    play(1);
    EXPECT_EQ(draws(), 1);
}

// The free draw must not leave its mark on the next: the ticket count stays through the first and
// falls by one in the second, on both sides.
TEST_F(Wheel, AVideoCostsNoTicketButThePaidDrawAfterItDoes) {
    g_luckyWheel_adTimes = 2;
    const int tickets = getItemNum(100009);
    open<LuckyWheel>().createAdLottoBtn();
    tap("adLottoBtn");
    play(5), takeReward();
    ASSERT_EQ(draws(), 1);
    EXPECT_EQ(server().player().count("items", "100009"), tickets);
    tap("paidLottoBtnLayout");
    takeReward();
    EXPECT_EQ(server().player().count("items", "100009"), tickets - 1);
    EXPECT_EQ(getItemNum(100009), tickets - 1);
}

TEST_F(Wheel, TicketsAreBoughtAndWhatIsWonIsOwnedAndRecorded) {
    // Both sides start without tickets, so the first tap on the paid button offers tickets and
    // only the later one draws. One press of addBtn raises the amount from 1 to 2.
    server().player().set("items", "0"), g_totalItems = "0";
    server().player().set("wheelTurns", 9);
    open<LuckyWheel>();
    tap("paidLottoBtnLayout");
    tap("addBtn");
    tap("buyBtn");
    play(1);
    EXPECT_EQ(getItemNum(100009), 2);
    EXPECT_EQ(g_player_diamond, server().player().number("diamonds"));
    tap("paidLottoBtnLayout");
    takeReward();
    EXPECT_TRUE(shows("prizeDetailItem0/claimedMask"));
    EXPECT_TRUE(server().player().has("avatarFrames", "3"));
    tap("recordBtnLayout");
    play(0.2f);
    EXPECT_TRUE(sees("2023-01-20"));
}

TEST_F(Wheel, AClaimedRewardFliesToItsCounterAndLeavesTheWheelFree) {
    LuckyWheel& wheel = open<LuckyWheel>();
    wheel.claimEffect("G-500");
    // With no reward window there is no picture to start from, so nothing flies.
    EXPECT_FALSE(wheel.child("flyingReward"));

    const Canvas c(wheel);
    // Puts up a bare reward window with the one picture that claimEffect looks for.
    c.in(c.box("popupGetRewardWindow", {})).picture("item", "LuckyWheel_prize1.png", {.height = 0.14f});
    wheel.claimEffect("G-500");
    // The wheel stays blocked while the reward flies; the same tap goes through once the picture
    // and its window have gone.
    tryTap("freeLottoBtnLayout");
    play(0.8f);
    EXPECT_EQ(draws(), 0);
    EXPECT_NEAR(node("flyingReward").worldBox().center().x, node("TopNumberSpr2").worldBox().center().x, 1);
    play(1);
    EXPECT_FALSE(wheel.child("flyingReward") || wheel.child("popupGetRewardWindow"));
    tap("freeLottoBtnLayout");
    EXPECT_EQ(draws(), 1);
}

TEST_F(Wheel, OnceAllBigPrizesAreWonTheirPlacesGiveDiamonds) {
    for (const char* type : {"", "C", "D"}) {
        // The table is static, so each round overwrites the types that the round before has left.
        for (LuckyWheelPrizeSlot& slot : LuckyWheel::_prizeData) {
            if (slot.isSR) slot.type = type;
        }
        g_luckyWheel_isGotRare = "111";
        open<LuckyWheel>();
        EXPECT_TRUE(sees("x300")) << type;
        tap("content/closeBtn");
        play(1);
    }
}

TEST_F(Wheel, ItsRewardsAreReadFromTextsAndAddedUp) {
    EXPECT_EQ(getRewardString({}), "");
    EXPECT_EQ(getRewardString({.diamonds = 20, .coins = 500, .items = "100004-1"}), "D-20,G-500,item-100004-1");
    // A text without a number counts as -1, which keeps it apart from a real amount. An unknown
    // kind gets the fallback picture but keeps its number.
    for (const auto& [reward, icon, count] : {std::tuple{"D-20", "diamond.png", 20},
                                              {"G", "coin.png", -1},
                                              {"S-30", "staminaUnlimited.png", 30},
                                              {"nothing-1", "checkItem.png", 1},
                                              {"", "checkItem.png", -1}}) {
        EXPECT_EQ(getRewardImgPath(reward), icon) << reward;
        EXPECT_EQ(getRewardNum(reward), count) << reward;
    }
    EXPECT_EQ(getRewardType("E"), 2);
    EXPECT_EQ(getRewardType("x"), 5);

    g_totalItems = "100004-1", g_player_diamond = 1, g_player_gold = 2, g_player_stamina = 3;
    // S and stamina both add to stamina, 3 + 1 + 1 = 5, and the empty and unknown pieces are
    // skipped.
    addRes("D-10,G-20,S-1,stamina-1,item-100004-2,item-100005-2,,x");
    EXPECT_EQ(g_totalItems, "100004-3");
    EXPECT_EQ(std::tuple(g_player_diamond, g_player_gold, g_player_stamina), std::tuple(11, 22, 5));
}

TEST_F(Wheel, TheCostOfADrawTurnsFromCoinsToDiamonds) {
    g_luckyWheel_goldCost = {100, 200}, g_luckyWheel_diamondCost = {5};
    LuckyWheel& wheel = open<LuckyWheel>();
    const Canvas c(*wheel.child("content"));
    const Label& cost = c.text("coinNum", "?", {});
    c.picture("currencyIcon", "LuckyWheel_prize2.png", {});
    wheel.updateCoinCostUI();
    EXPECT_EQ(cost.text(), "0");
    for (const auto& [turns, type] : {std::pair{1, 0}, {2, 1}}) {
        // There are two coin prices, at 0 and 1. After one turn the second still applies; after
        // two they are used up and diamonds are due.
        g_luckyWheel_todayPlayTimes = turns;
        wheel.receiveInfo();
        EXPECT_EQ(wheel.getNextCostType(), type) << turns;
    }
    EXPECT_EQ(wheel.getPrizeById(2)->ID, 2);
    EXPECT_EQ(wheel.getPrizeById(-1), nullptr);
}

TEST(WheelMarks, PayForThreeOfAColourOrOfAType) {
    // The first row pays for its colours and the second for its types. The third has three of
    // neither, the fourth only two marks, and the fifth no valid colours although its types agree.
    for (const auto& [colors, types, due] : {std::tuple{"222", "ABC", true},
                                             {"123", "BBB", true},
                                             {"122", "AAB", false},
                                             {"22", "A0A", false},
                                             {"-1", "AAA", false}})
        EXPECT_EQ(haveExtraReward(handleRecordPrize(colors, types)), due) << colors << types;
}
