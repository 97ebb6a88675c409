/*
 * Drives the gacha window by taps against the test server, then compares what the client shows and
 * holds with what that server has stored. A test usually sets both coin counts through openWith,
 * arms one reply with a command such as "next 897 lost", taps, and lets time pass with play. The
 * command must come before the tap, because it applies to the request that follows. Later steps
 * often rely on balances left by earlier ones, so their order matters.
 */
#include "devserver/LinkCipher.h"
#include "frame/basics/Chance.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "gacha/machine/GachaLayout.h"
#include "net/models/GoodsModel.h"
#include "support/Hub.h"

namespace {

class Machine : public Hub {
  protected:
    // Both sides get the same counts before the window opens, so a later difference can only come
    // from the test's own steps. Exclusive coins are item 100009, and setting them replaces the
    // server's whole item list: openWith(0, 12) leaves just "100009-12".
    void openWith(int common, int exclusive) {
        server().player().set("freeTickets", common),
            server().player().set("items", "100009-" + std::to_string(exclusive));
        g_player_lottoTicket_free = common, g_player_lottoTicket_paid = exclusive;
        ask(OpenLayout::Gacha);
    }
    void click(const char* button) { node<Widget>(button).click(); }  // also under the sign that asks to wait
    // The long wait comes first because a tap that falls too early doesn't dismiss the prizes.
    void takePrizes() { play(6), tap("20,20"), play(3); }
    // Matches by prefix, so "897" counts a request whatever fields follow it, but would count a
    // longer number with the same first digits too.
    int sent(const std::string& id) {
        return int(std::ranges::count_if(server().requests(),
                                         [&](const std::string& asked) { return asked.starts_with(id); }));
    }
    // The coins are compared by their labels and the rest by the client's globals, so a right
    // count that was never drawn on the labels fails as well.
    void expectTheServersCounts(const std::string& when) {
        EXPECT_EQ(node<Label>("numLabel1").text(), server().player().text("freeTickets")) << when;
        EXPECT_EQ(node<Label>("numLabel2").text(), std::to_string(server().player().count("items", "100009"))) << when;
        EXPECT_EQ(g_gacha_exchangePoint, server().player().number("gachaPoints")) << when;
        EXPECT_EQ(g_player_diamond, server().player().number("diamonds")) << when;
    }
    static bool owns(const char* kind, const char* id) {
        return GoodsModel::checkIsOwned(GoodsModel::parseRewardItem(kind, id));
    }
};

}  // namespace

TEST_F(Machine, TenCapsulesBurstAndThePromisedOutfitIsOwnedAndRecorded) {
    // With 35 draws behind the player, ten more pass the fortieth; a later test gets the same
    // outfit from one draw after 39. It is taken away first, or owning it at the end would prove
    // nothing.
    server().player().set("exclusiveDraws", 35), server().player().exclude("skins", "102");
    openWith(0, 12);
    tap("tenceBtn");
    play(3);
    tap("20,20");  // too early
    play(2);
    // All ten are still there after the early tap, which therefore closed nothing.
    EXPECT_EQ(
        std::ranges::count(node("GetPrizeLayout").children(), "prize", [](const auto& child) { return child->name(); }),
        10);
    tap("20,20");
    play(0.2f);
    EXPECT_TRUE(sees("+10") || sees("10个"));
    EXPECT_TRUE(owns("cloth", "102"));
    expectTheServersCounts("after the draw");

    for (const size_t rows : {10, 0}) {  // each pool has its own, and one request serves both
        tap("recordBtn");
        play(0.2f);
        EXPECT_EQ(node("RecordLayout/svLayout").children().size(), rows);
        tap("RecordLayout/closeBtn");
        tap("nextPoolBtn");
    }
    EXPECT_EQ(sent("1019"), 1);
    tap("content/closeBtn");
    play(3);
    EXPECT_TRUE(isFree());
}

TEST_F(Machine, NoCoinOrStampIsLostOrDoubledByATroubledDraw) {
    openWith(0, 12);
    for (const std::string trouble :
         {"next 897 refused no", "next 897 short", "next 897 lost", "answer 897 8971:1:::e30=", "next 897 late 3"}) {
        const int before = sent("897");
        server().command(trouble);
        // The second tap comes while the first draw is unsettled, and must not pay for another.
        tap("onceBtn"), tryTap("onceBtn");
        for (int i = 0; i < 2; ++i) click("nextPoolBtn");  // the machine that was turned is gone
        server().command("say 999881:1");
        // After these two the player hasn't been told the outcome, so the records have to show it.
        const bool isUntold = trouble == "next 897 short" || trouble == "next 897 lost";
        if (isUntold) click("recordBtn");  // to see what has become of it
        play(32);
        EXPECT_EQ(shows("RecordLayout"), isUntold) << trouble;
        if (isUntold) {
            EXPECT_EQ(node("RecordLayout/svLayout").children().size(), server().player().ids("gachaRecords").size());
            // One tap must be enough: the list that the player opened and one that opens by itself
            // mustn't lie on each other.
            tap("RecordLayout/closeBtn");
            EXPECT_FALSE(shows("RecordLayout")) << trouble;
        }
        if (shows("GetPrizeLayout")) takePrizes();
        EXPECT_LE(sent("897"), before + 1) << trouble;
        expectTheServersCounts(trouble);
    }
    // The reply comes after two seconds, when the window has gone, yet a reopened window must show
    // the balances after that draw.
    server().command("next 897 late 2");
    tap("onceBtn"), click("GachaLayout/content/closeBtn");
    play(4);
    EXPECT_TRUE(isFree());
    ask(OpenLayout::Gacha);
    expectTheServersCounts("closed before the reply");
}

TEST_F(Machine, ADrawThatNeverReachedTheServerOpensNoList) {
    openWith(0, 12);
    server().player().set("items", "100009-11");
    // This fixed answer takes the place of a real draw, so the server's coins were set to 11 by
    // hand to agree with its ticketPay.
    server().command("answer 897 8971:1:::" + devserver::toBase64(R"({"poolID": "2", "ticketPay": 11})"));
    tap("onceBtn");
    takePrizes();
    server().command("next 897 lost");
    tap("onceBtn");
    server().command("say 999881:1");
    play(32);
    EXPECT_FALSE(shows("RecordLayout"));
    // The third request shows that the unanswered draw hasn't left the machine locked.
    tap("onceBtn");
    EXPECT_EQ(sent("897"), 3);
}

TEST_F(Machine, AnOutfitIsOwnedThoughItsDrawWasNeverHeardOf) {
    for (const std::string trouble : {"short", "lost", "lost, then another draw", "closed"}) {
        // The next draw is the fortieth and brings the outfit. Request 111 then tells the client
        // that it isn't owned, so that ownership seen later must have been learnt after the draw.
        server().player().set("exclusiveDraws", 39), server().player().exclude("skins", "102");
        request(111);
        openWith(0, 12);
        ASSERT_FALSE(owns("cloth", "102"));
        server().command(trouble == "short"    ? "next 897 short"
                         : trouble == "closed" ? "next 897 late 2"
                                               : "next 897 lost");
        tap("onceBtn");
        // The second draw goes out while the first is still unexplained, and mustn't make the
        // client forget to find out about it.
        if (trouble == "lost, then another draw") play(2.1f), click("onceBtn");
        if (trouble == "closed") click("GachaLayout/content/closeBtn");
        server().command("say 999881:1");
        play(32);
        EXPECT_TRUE(owns("cloth", "102")) << trouble;
        if (shows("GetPrizeLayout")) takePrizes();
        if (trouble != "closed") click("GachaLayout/content/closeBtn");
        play(1);
    }
}

TEST_F(Machine, ARandomBuyerEndsWithTheServersBalancesAndPaysOnce) {
    openWith(0, 0);
    for (const bool leaves : {false, true}) {
        for (const std::string trouble : {"late 3", "refused no", "short", "lost"}) {
            const int before = sent("980");
            tap("buyCoin2Btn");
            for (int more = randomInt(0, 3); more > 0; --more) tap("incBtn");
            server().command("next 980 " + trouble);
            tap("buyBtn");
            if (trouble == "late 3" || trouble == "lost") {
                // Buys again while the first reply is missing; exactly one request may have gone
                // out at the end.
                click("buyBtn");
                if (leaves) click("GachaLayout/content/closeBtn");
            }
            server().command("say 999881:1");
            play(32);
            if (!shows("GachaLayout")) ask(OpenLayout::Gacha);
            // A purchase window left open would cover the buttons of the next round.
            if (shows("BuyGachaCoinsLayout")) tap("BuyGachaCoinsLayout/closeBtn");
            EXPECT_EQ(sent("980"), before + 1) << trouble;
            expectTheServersCounts(trouble + (leaves ? ", and gone" : ""));
        }
    }
}

TEST_F(Machine, MissingCoinsAreBoughtOrCoveredByTheOtherKind) {
    openWith(3, 4);
    // Four exclusive coins lack six for ten draws. Accepting buys these six, which makes 10, but
    // doesn't start the draw.
    tap("tenceBtn"), tap("yesBtn");
    play(2);
    EXPECT_FALSE(shows("LackGachaCoinLayout"));
    EXPECT_EQ(g_player_lottoTicket_paid, 10);
    EXPECT_EQ(sent("897"), 0);
    expectTheServersCounts("bought");

    // Three common coins and seven exclusive ones pay for this draw, so 10 - 7 = 3 stay. The
    // single draw after it finds no common coin and takes one more, which leaves 2.
    tap("nextPoolBtn"), tap("tenceBtn"), tap("checkBox"), tap("yesBtn");
    takePrizes();
    EXPECT_EQ(g_player_lottoTicket_paid, 3);
    tap("onceBtn");  // isn't asked again today
    takePrizes();
    EXPECT_EQ(g_player_lottoTicket_paid, 2);

    tap("tenceBtn"), tap("yesBtn");
    play(1);
    EXPECT_TRUE(shows("ShopLayout_Pos"));
    EXPECT_FALSE(shows("GachaLayout"));
}

TEST_F(Machine, WhoCannotPayForADrawIsOfferedCoins) {
    openWith(1, 4);
    GachaLayout& machine = node<GachaLayout>("GachaLayout");
    EXPECT_TRUE(machine.checkBeforePlay(4));
    EXPECT_FALSE(machine.checkBeforePlay(10));
    // Ten draws less the four coins at hand.
    EXPECT_TRUE(sees("6"));
    tap("noBtn");
    tap("nextPoolBtn");
    EXPECT_TRUE(machine.checkBeforePlay(10)) << "a common coin will do";
}

TEST_F(Machine, StampsAreExchangedEvenIfTheShopClosesBeforeTheReply) {
    openWith(0, 1);
    tap("exchangeBtn");
    play(0.3f);
    tap("goodsItem0"), tap("yesBtn");
    play(0.3f);
    EXPECT_EQ(node<Label>("resLayout/numLabel").text(), "230");

    server().command("next 1026 late 2");
    // The shop closes before the reply, which must still hand over the customer and lower the
    // stamps from 230 to 110.
    tap("tabbar4"), tap("bigSv/item"), tap("yesBtn"), click("GachaShop/content/closeBtn");
    play(4);
    EXPECT_TRUE(shows("Pool2Layout"));
    EXPECT_TRUE(owns("customer", "9"));
    EXPECT_EQ(g_gacha_exchangePoint, 110);
}

TEST_F(Machine, TheStampShopStaysWhereThePlayerHasScrolledIt) {
    openWith(0, 1);
    tap("exchangeBtn");
    play(0.3f);
    std::vector<GachaGoodsInfo>& goods = GachaModel::getInstance()->shopGoods;
    // Copies of one tile make the list long enough to scroll; in a short list the bottom would be
    // the top, and a jump back would go unseen.
    goods.insert(goods.end(), 6, GachaGoodsInfo(GachaModel::getInstance()->getGoodsByType(EGameRes::Tile).front()));
    tap("tabbar1");
    node<ScrollView>("goodsSv").jumpToBottom();
    tap("goodsItem3"), tap("yesBtn");
    play(0.3f);
    EXPECT_EQ(node<Label>("resLayout/numLabel").text(), "230");
    EXPECT_NEAR(node<ScrollView>("goodsSv").percent().y, 100, 1);
}

TEST_F(Machine, AnExchangeWhoseReplyIsLostArrivesWithTheNext) {
    openWith(0, 1);
    tap("exchangeBtn");
    play(0.3f);
    server().command("next 1026 lost");
    tap("tabbar4"), tap("bigSv/item"), tap("yesBtn");
    server().command("say 999881:1");
    play(32);
    tap("tabbar1"), tap("goodsItem0"), tap("yesBtn");
    play(0.3f);
    EXPECT_TRUE(owns("customer", "9"));
    // The lost exchange costs 120 stamps. Were it forgotten, the second alone would leave 230, as
    // in the tests above.
    EXPECT_EQ(node<Label>("GachaShop/content/resLayout/numLabel").text(), "110");
}

TEST_F(Machine, ClosesItselfWithoutPools) {
    GachaModel::getInstance()->poolDataReady = false;
    ask(OpenLayout::Gacha);
    play(1);
    EXPECT_TRUE(isFree());
}
