/*
 * Buys in the shop window as a player does and compares the client's balances and belongings with
 * those the server keeps. Buyer adds the purchase helpers to a scenery, so the same random
 * purchases run over the hub and over a level. A test usually opens the window for one kind of
 * goods, taps the buy button, lets time pass and then looks at the windows, the globals and the
 * server's record. Troubles are ordered with server().command before the tap they are meant for.
 * Purchases are counted as requests with the id 980, and coins are exchanged with 964.
 */
#include "data/town/GameShopDataMgr.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/PerPlayer.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "net/Inbox.h"
#include "net/models/GoodsModel.h"
#include "net/models/PlayerModel.h"
#include "shop/GoodsFiles.h"
#include "shop/QuickBuyShopLayout.h"
#include "shop/ShopLayout.h"
#include "support/Hub.h"
#include "support/Level.h"
#include "support/LinkedHub.h"

namespace {

// The base depends on a template parameter, so its members are found only through the using line
// or this->. A new helper that calls another inherited method needs one of the two.
template <class Scenery>
class Buyer : public Scenery {
  protected:
    using Scenery::server, Scenery::play, Scenery::tap, Scenery::tryTap;
    static constexpr const char* Buy = "confirmBuyLayout/buyBtn";

    int64_t servers(const char* balance) { return server().player().number(balance); }
    // Counts what the server has recorded so far, so a test that buys repeatedly must compare with
    // an earlier count.
    int sent(int id) { return int(std::ranges::count(server().requests(), id, messageId)); }
    int purchases() { return sent(980); }
    // Closes through the method, so it needs no close button within reach, even while a reply is
    // awaited.
    void leave() {
        this->template node<ShopLayout>(ShopLayout::NodeName).closeLayout();
        play(1);
    }

    // With every kind of trouble; one in three who wait for a reply leaves before it comes.
    void buyAtRandom() {
        // Fifteen rounds go through the five troubles three times, in order; only the goods and
        // their number are random.
        const std::vector<std::string> troubles{"", "late 3", "refused no", "short", "lost"};
        for (int round = 0; round < 15; ++round) {
            ShopLayout::openAndBuy(randomPick(std::vector{100001, 100004, 4001, 4021}));
            for (int more = randomInt(0, 3); more > 0; --more) tap("confirmBuyLayout/plusBtn");
            const std::string& trouble = troubles[round % troubles.size()];
            if (!trouble.empty()) server().command("next 980 " + trouble);
            const int before = purchases();
            tap(Buy);
            const bool isOut = trouble == "late 3" || trouble == "lost";
            // With these two the reply is still out after 2.1 seconds, so the further taps fall
            // into the wait. None of them may send a second purchase, which the count below
            // checks.
            if (isOut) {
                tryTap(Buy);
                play(2.1f);
                tryTap("confirmBuyLayout/plusBtn");
                tryTap(Buy);
            }
            // True for rounds 5 to 9, which hits round 6 with its late reply and round 9 with its
            // lost one.
            const bool leavesEarly = isOut && round / troubles.size() == 1;
            if (leavesEarly) leave();
            // A lost reply needs the long wait, until the client gives up on it and takes over the
            // server's balances. A late one is in by then: 2.1 + 2 seconds are more than 3.
            play(trouble == "lost" ? 31 : 2);
            EXPECT_EQ(purchases(), before + 1) << trouble;
            EXPECT_EQ(g_player_gold, servers("coins")) << round;
            EXPECT_EQ(g_player_diamond, servers("diamonds")) << round;
            EXPECT_EQ(getItemNum(100004), server().player().count("items", "100004")) << round;
            if (leavesEarly) continue;
            EXPECT_EQ(this->template node<Label>("resLayout/goldNum").text(), std::to_string(servers("coins")))
                << trouble;
            EXPECT_EQ(this->template node<Label>("resLayout/diamondNum").text(), std::to_string(servers("diamonds")))
                << trouble;
            leave();
        }
    }
};
using Shop = Buyer<Hub>;
using ShopOverLevel = Buyer<Level>;

TEST_F(Shop, EveryButtonOfEveryTabShowsGoodsAndTheHubComesBack) {
    ask(OpenLayout::Shop);
    for (const int tab : {2, 3, 4, 5, 6, 7, 8, 10}) {
        tap("classBtn" + std::to_string(tab));
        // Null for a tab without a second row of buttons; the loop then runs once and looks at the
        // goods of the tab itself.
        const Node* const column = node("ShopLayout_Pos/content/mainLayout").child("subClassLayout");
        for (size_t i = 0; i < (column ? column->children().size() : 1); ++i) {
            if (column) tap("subClassBtn" + std::to_string(i));
            play(0.4f);
            EXPECT_FALSE(node("ShopLayout_Pos/content/mainLayout/sv").children().empty()) << tab << "/" << i;
        }
    }
    tap("ShopLayout_Pos/content/closeBtn");
    play(3);
    EXPECT_TRUE(isFree());
}

TEST_F(Shop, WhatIsBoughtArrives) {
    // The counts in had are taken while the table is built, before the first purchase, so no
    // earlier row may bring an item that a later one counts.
    const std::pair<int, std::function<bool()>> cases[] = {
        {100001, [had = getItemNum(100001)] { return getItemNum(100001) == had + 1; }},
        {110002, [had = getItemNum(100004)] { return getItemNum(100004) == had + 3; }},
        {102, [] { return isSkinUnlocked("102") && g_player_usingSkin == "102"; }},
        {5004, [] { return ("," + g_player_tiles).find(",5004-") != std::string::npos; }},
        {1022, [] { return ("," + g_player_tiles).find(",1022-") != std::string::npos; }},
        {200005, [] { return isPetUnlocked("200005"); }},
        {2003, [] { return isOwnProfileTheme("3"); }},
        {5, [] { return isOwnCustomer(5); }},
        {301, [] { return isSkinUnlocked("104") && isPetUnlocked("200010") && isOwnProfileTheme("4"); }},
    };
    for (const auto& [goods, arrived] : cases) {
        EXPECT_FALSE(arrived()) << goods;
        ShopLayout::openAndBuy(goods);
        // A pet first shows itself off behind a shield, which must be gone before the buy button
        // can be tapped.
        if (shows("petAnimationShield")) play(10);
        tap(Buy);
        play(1);
        EXPECT_TRUE(arrived()) << goods;
        const bool waitsInBuild = goods == 5004 || goods == 1022;
        EXPECT_EQ(sees(getLanTextByCode("gui_successBuyShop")), waitsInBuild) << goods;
        EXPECT_FALSE(shows("confirmBuyLayout")) << goods;
        leave();
    }
}

TEST_F(Shop, TheWeekCardIsSoldFromAMiddlePlaceToo) {
    using namespace shop;
    ask(OpenLayout::Shop);
    const ShopLayout& window = node<ShopLayout>(ShopLayout::NodeName);
    // Clears the middle place of its other goods, so that the week card is the one found there.
    // The goods are shared with the window, and changing tabs back and forth builds the first one
    // again from them.
    for (const Goods& goods : window.getRecommondGoodsByType(Special::LeftMid)) goods->special = 0;
    window.getShopInfoById(GoodsId::WeekCard)->special = Special::LeftMid;
    tap("classBtn2"), tap("classBtn1");
    tap("midCardLayout");
    EXPECT_TRUE(shows(Buy));
}

TEST_F(Shop, TheDiamondsThatItTakesAreReported) {
    ShopLayout::openAndBuy(100001);
    tap(Buy);
    play(1);
    EXPECT_THAT(server().requests(),
                testing::Contains("999997:diamond_variation:2;12;" + std::to_string(g_player_diamond) + ";9"));
}

// Goods 6001 cost 60000 coins. A diamond buys 100, and the number is rounded up: with 150 missing
// it takes (150 + 99) / 100 = 2 diamonds, and 50 coins are left over. The remainder therefore
// stays below 100. The first tap on the buy button leads to the exchange and sends no purchase.
TEST_F(Shop, TooFewCoinsLeadToTheExchangeAndBack) {
    const int missing = 60000 - g_player_gold, diamonds = g_player_diamond;
    ShopLayout::openAndBuy(6001);
    tap(Buy);
    tap("popupLackGoldWindow/buyBtn");
    play(2.1f);
    tap(Buy);
    play(1);
    EXPECT_EQ(purchases(), 1);
    EXPECT_LT(g_player_gold, 100);
    EXPECT_EQ(g_player_diamond, diamonds - (missing + 99) / 100);
}

// Each round lacks 60000 - 59000 = 1000 coins, so the exchange must cost 10 diamonds, however
// often the button is clicked. Sixteen clicks of 2.1 seconds make over 33 seconds, enough to sit
// out a lost reply.
TEST_F(Shop, CoinsAreExchangedOnceWhateverBecomesOfTheReply) {
    for (const std::string trouble : {"late 4", "late 8", "short", "lost"}) {
        server().player().set("coins", g_player_gold = 59000);
        const int diamonds = g_player_diamond;
        ShopLayout::openAndBuy(6001);
        tap(Buy);
        server().command("next 964 " + trouble);
        for (int taps = 0; taps < 16 && shows("popupLackGoldWindow"); ++taps) {
            node<Widget>("popupLackGoldWindow/buyBtn").click();  // also under the sign that asks to wait
            play(2.1f);
        }
        EXPECT_FALSE(shows("popupLackGoldWindow")) << trouble;
        EXPECT_EQ(servers("diamonds"), diamonds - 10) << trouble;
        EXPECT_EQ(std::pair(g_player_gold, g_player_diamond), std::pair(60000, diamonds - 10)) << trouble;
        leave();
    }
}

TEST_F(Shop, AnExchangeEndsWhereNumbersDo) {
    server().player().set("coins", g_player_gold = 59000);
    ShopLayout::openAndBuy(6001);
    tap(Buy);
    // These two ends of the range of int would carry both balances past it; they must stop at
    // INT_MAX instead of wrapping round. The reply to 200 is withheld, as it would bring back the
    // server's own numbers.
    server().command("answer 964 9641:1:u:1:-2147483648:2147483647");
    server().command("next 200 lost");
    tap("popupLackGoldWindow/buyBtn");
    play(1);
    EXPECT_EQ(std::pair(g_player_diamond, g_player_gold), std::pair(INT_MAX, INT_MAX));
}

TEST_F(Shop, ARandomBuyerEndsWithTheServersBalancesAndPaysOnce) { buyAtRandom(); }

TEST_F(Shop, ARandomBuyerOverTheCapsuleMachineBuysNoCapsuleCoins) {
    ask(OpenLayout::Gacha);
    const std::string coins = node<Label>("numLabel2").text();
    buyAtRandom();
    EXPECT_EQ(node<Label>("numLabel2").text(), coins);
    for (int lost = 0; lost < 3; ++lost)
        server().command("say 999881:1");  // as heartbeats do, these end the link's wait
    play(0.1f);
    tap("GachaLayout/content/closeBtn");
    play(3);
    EXPECT_TRUE(isFree());
}

TEST_F(ShopOverLevel, ARandomBuyerEndsWithTheServersBalancesAndPaysOnce) {
    // Set at the server first and then read by the client, so that both begin with the same
    // balances.
    server().player().set("coins", 20000);
    server().player().set("diamonds", 2000);
    readPlayer();
    begin(1, 5);
    buyAtRandom();
}

TEST_F(Shop, ASetBringsItsBonusAndOutlastsARestart) {
    ShopLayout::openAndBuy(301);
    tap(Buy);
    play(1);
    leave();
    EXPECT_GT(servers("endlessUntil"), 0);
    const int diamonds = g_player_diamond;
    restartServer();
    // The client's own knowledge is wiped, so what is there after arriving can come only from the
    // server, which has been restarted in between.
    g_player_ownedSkin = g_player_ownedPets = "0";
    g_player_diamond = 0;
    arrive();
    EXPECT_TRUE(isSkinUnlocked("104") && isPetUnlocked("200010"));
    EXPECT_EQ(g_player_diamond, diamonds);
}

TEST_F(Shop, TheServerRefusesWhatItNoLongerSells) {
    const int64_t diamonds = servers("diamonds");
    ShopLayout::openAndBuy(110003);
    // Only the server's clock moves, and only after the window is open. The client still offers
    // the goods and sends the request; the refusal must cost nothing.
    server().command("clock +8d");
    tap(Buy);
    play(0.5f);
    EXPECT_EQ(purchases(), 1);
    EXPECT_TRUE(sees("商品已下架"));
    EXPECT_EQ(servers("diamonds"), diamonds);
}

TEST_F(Shop, AnAdPaysAlsoWhenTheShopHasClosedMeanwhile) {
    const int64_t had = server().player().count("items", "100005");
    ShopLayout::openAndBuy(shop::GoodsId::RandomItem);
    tap(Buy);
    // The window goes while the ad is still running. The item must arrive all the same, and not
    // through a purchase request.
    leave();
    play(10);
    EXPECT_EQ(server().player().count("items", "100005"), had + 1);
    EXPECT_EQ(purchases(), 0);
}

TEST_F(Shop, TheTicketAdGivesOneTicketAndThenRests) {
    const std::string ticketName = GoodsModel::getGoodsDataByID(shop::GoodsId::LottoTicket)->name;
    const auto adCard = [&]() -> std::string {
        for (const auto& card : node("mainLayout/sv").children())
            if (card->child<Label>("name")->text() == ticketName) return card->name();
        return "";
    };
    const int had = g_player_lottoTicket_free;
    ShopLayout::openBuyPropLayout();
    play(0.5f);
    const std::string card = adCard();
    ASSERT_NE(card, "");
    scrollTo(card);
    // Holds back the server's balances for 20 seconds. After 10 the client must have counted the
    // ticket by itself, and after 30 the number must still be had + 1, not had + 2.
    server().command("next 200 late 20");
    // The second tap comes while the first one's ad is under way and must not ask for another
    // ticket.
    tap(card), tryTap(card);
    EXPECT_FALSE(shows("confirmBuyLayout"));
    play(10);
    EXPECT_EQ(sent(501), 1);
    EXPECT_EQ(g_player_lottoTicket_free, had + 1) << "before the server has said so";
    play(20);
    EXPECT_EQ(servers("freeTickets"), had + 1);
    EXPECT_EQ(g_player_lottoTicket_free, had + 1);
    EXPECT_EQ(adCard(), "");

    wallclock::advance(1800);
    // Builds the tab again, as the half hour that has passed brings the card back.
    node<ShopLayout>(ShopLayout::NodeName).onClickMainClassBtn(shop::Tab::Props, true);
    EXPECT_NE(adCard(), "");
}

TEST_F(Shop, AThemeIsTriedOnOverTheShopWithoutBeingWorn) {
    const std::string worn = PlayerModel::getInstance()->getSelfInfo().profileTheme;
    ask(OpenLayout::Shop);
    tap("classBtn10");
    tap("subClassBtn1");
    press("tryBtn");
    tap("ProfileLayout/main/closeBtn");
    play(1);
    EXPECT_EQ(PlayerModel::getInstance()->getSelfInfo().profileTheme, worn);
    tap("ShopLayout_Pos/content/closeBtn");
    play(3);
    EXPECT_TRUE(isFree());
}

TEST_F(Shop, APetShowsItselfOffOnceAndThenLetsThePlayerOn) {
    ShopLayout::openAndBuy(200008);
    const auto showing = [&] { return node(ShopLayout::NodeName).child("petAnimationShield") != nullptr; };
    EXPECT_TRUE(showing());
    // Looks every tenth of a second, so that the next check falls right after the shield goes,
    // when the buy button must still ignore touches. Half a second later it must take them.
    for (float shown = 0; showing() && shown < 10; shown += 0.1f) play(0.1f);
    EXPECT_FALSE(showing());
    EXPECT_FALSE(touches::isHeeded(*player::place("buyBtn"))) << "it has only now come into sight";
    play(0.5f);
    EXPECT_TRUE(touches::isHeeded(*player::place("buyBtn")));
    leave();
    ShopLayout::openAndBuy(200008);
    EXPECT_FALSE(showing());
}

TEST_F(Shop, TheTicketOpenerShowsTheTicketsAndWhenTheyAreBoughtOnlyTheirPacks) {
    ShopCatalogue catalogue;
    catalogue.readTables();
    ShopLayout::openBuyTicketLayout();
    play(0.5f);
    const shop::Goods ticket = catalogue.getOneFreeTicketGoods();
    // Stops here if there is no such ticket, as the lines below read its name and ID.
    ASSERT_TRUE(ticket);
    EXPECT_TRUE(sees(ticket->name));
    leave();

    const int64_t had = servers("freeTickets");
    ShopLayout::openAndBuy(ticket->ID);
    tap(Buy);
    play(1);
    EXPECT_EQ(servers("freeTickets"), had + 1);
    EXPECT_EQ(g_player_lottoTicket_free, had + 1);
    leave();
    // The ticket is used up now, so the same opener must turn to the packs that hold tickets and
    // leave out the others.
    ShopLayout::openBuyTicketLayout();
    play(0.5f);
    EXPECT_TRUE(sees("五连扭蛋"));
    EXPECT_FALSE(sees("厨房礼包"));
}

TEST_F(Shop, TheRecommendedSetIsTheLastOfWhichThePlayerHasNothing) {
    ShopCatalogue catalogue;
    catalogue.readTables();
    g_player_ownedSkin = g_player_ownedPets = g_player_ownedProfileTheme = "0";
    // Set 300 is ruled out by outfit 102 and set 301 by 104. With neither owned 300 comes first,
    // with 102 it is 301, and with both there is none, which counts as 0.
    for (const auto& [outfits, expected] : {std::pair{"0", 300}, {"102", 301}, {"102,104", 0}}) {
        g_player_ownedSkin = outfits;
        const shop::Goods set = catalogue.getRecommondComboPack();
        EXPECT_EQ(set ? set->ID : 0, expected) << outfits;
    }
}

TEST_F(Shop, TheOfferOfOneShopAsksOnceAndStaysWhenRefused) {
    QuickBuyShopLayout::openSpecificShop(1021);
    play(0.5f);
    // The reply is a second away, so the second tap falls into the wait and must not send another
    // request.
    server().command("next 980 late 1");
    tap("QuickBuyShopLayout/content/buyBtn");
    tryTap("QuickBuyShopLayout/content/buyBtn");
    play(1.2f);
    EXPECT_EQ(purchases(), 1);
    EXPECT_TRUE(sees("该商品只能购买一次"));
    EXPECT_TRUE(shows("QuickBuyShopLayout"));
}

TEST_F(LinkedHub, TheShopStaysWhereThePlayerHasScrolledItWhileTheLinkComesBack) {
    arrive();
    ask(OpenLayout::Shop);
    tap("classBtn5"), play(0.5f);
    // Looked up afresh each time, since the list may be built again when the link returns. The
    // stamina of 1 shows that the player's data did come anew.
    const auto goods = [this]() -> ScrollView& { return node<ScrollView>("ShopLayout_Pos/content/mainLayout/sv"); };
    goods().jumpTo(0, 50);
    server().player().set("stamina", 1);
    link().cut(), play(1);
    ASSERT_TRUE(untilLinked());
    play(1);
    EXPECT_NEAR(goods().percent().y, 50, 1);
    EXPECT_EQ(int(g_player_stamina), 1);
}

TEST_F(Shop, AVisitLeavesNothingBehind) {
    expectNothingLeftBy([&] {
        ShopLayout::openAndBuy(103);
        leave();
    });
}

TEST_F(Shop, TheBargainClosesTheShopWithItsWindowAndIsNeverGivenAway) {
    const int diamonds = g_player_diamond;
    ShopLayout::openBuyBargainDiamondLayout();
    tap(Buy);
    // Closing the question must close the shop behind it as well, or the hub would not be free.
    tap("confirmBuyLayout/closeBtn");
    play(3);
    EXPECT_EQ(purchases(), 0);
    EXPECT_EQ(g_player_diamond, diamonds);
    EXPECT_TRUE(isFree());
}

TEST_F(VeteranGame, AwayFromTheHubALostReplyStillEndsThePurchaseWithTheServersBalance) {
    // The client starts out with the server's balance here, so that the comparison at the end
    // speaks for the purchase alone.
    g_player_diamond = int(server().player().number("diamonds"));
    const int before = g_player_diamond;
    ShopLayout::openAndBuy(100004);
    server().command("next 980 lost");
    tap("confirmBuyLayout/buyBtn");
    play(31);
    EXPECT_FALSE(shows("confirmBuyLayout"));
    EXPECT_TRUE(sees(getLanTextByCode("gui_Shop_Float_Purchase_Success")));
    EXPECT_LT(g_player_diamond, before);
    EXPECT_EQ(g_player_diamond, server().player().number("diamonds"));
}

// The reply to the first purchase is lost, and meanwhile the player asks about other goods. When
// the first one is settled after the wait, its item must be counted, but the new question has to
// stay open.
TEST_F(Shop, AnAnswerClosesNoQuestionAboutOtherGoods) {
    constexpr int Melody = 100001;
    ShopLayout::openAndBuy(Melody);
    server().command("next 980 lost");
    tap("confirmBuyLayout/buyBtn"), play(0.5f);
    server().command("say 999881"), play(0.1f);  // lifts the waiting layer
    tap("confirmBuyLayout/closeBtn"), tap("prop4"), play(32);
    EXPECT_EQ(getItemNum(Melody), server().player().count("items", "100001"));
    EXPECT_TRUE(shows("confirmBuyLayout"));
}

TEST_F(Game, PackContentsAreReadByTheirKindAndBrokenOnesLeftOut) {
    ShopCatalogue catalogue;
    // Seven entries give four lines: pet-9-1, x and clothes-12, which lacks its number, are left
    // out. The item's ID goes into its picture's name, and stamina-1 reads as -1.
    catalogue._packageContents = {std::make_shared<PackageContentClass>(
        PackageContentClass{1, "diamond-500,item150001-3,stamina-1,pet-9-1,clothes-12,clothes-12-1,x"})};
    const std::vector<ShopLayout_PackageContentInfo> lines{{"diamond", "diamond.png", 500},
                                                           {"item", "item150001.png", 3},
                                                           {"stamina", "stamina.png", -1},
                                                           {"clothes", "avatar_12.png", 1}};
    EXPECT_TRUE(catalogue.getPackageContentById(1) == lines);
}

TEST_F(Game, EachSmallCatalogueTakesItsOwnKeysFromARow) {
    // Keys differ by case, so id is 1 and ID is 2. Numbers are read as far as they go: 12.5 gives
    // 12, a leading blank is skipped, abc gives 0. Of two equal keys the first counts.
    folder.put("goods.json", R"({"data":[
        {"id":"1","ID":"2","currency":"3","price":"12.5","diamondNum":" 7","mark":"-3","limit":"4","limit":"9","num":"5",
         "semiCate":"6 lamps","skin":"8","purchasable":"10","special":"11","occupiedX":"13","occupiedY":"14",
         "discount":"15","name":"n","description":"d","content":"c","identifier":"i"},
        {"id":"1","price":"abc"}]})");
    using std::tuple;
    const auto packs = readDiamondShopJsonFile("goods.json");
    ASSERT_EQ(packs.size(), 2u);
    const auto& pack = *packs[0];
    EXPECT_EQ(tuple(pack.id, pack.currency, pack.price, pack.diamondNum, pack.limit, pack.mark, pack.identifier),
              tuple(1, 3, 12, 7, 4, -3, "i"));
    EXPECT_EQ(tuple(packs[1]->id, packs[1]->price, packs[1]->identifier), tuple(1, 0, ""));

    // Copied, because the list that the reader returns is gone at the end of the line.
    const auto tile = *readDecorateShopInfoJsonFile("goods.json").at(0);
    EXPECT_EQ(tuple(tile.ID, tile.semiCate, tile.skin, tile.purchasable, tile.limit, tile.currency, tile.price,
                    tile.special, tile.discount, tile.occupiedX, tile.occupiedY, tile.name),
              tuple(2, 6, 8, 10, 4, 3, 12, 11, 15, 13, 14, "n"));
    const auto item = *readItemShopJsonFile("goods.json").at(0);
    EXPECT_EQ(tuple(item.id, item.currency, item.price, item.num, item.limit, item.name, item.description),
              tuple(1, 3, 12, 5, 4, "n", "d"));
    const auto gift = *readGiftShopJsonFile("goods.json").at(0);
    EXPECT_EQ(
        tuple(gift.id, gift.currency, gift.price, gift.limit, gift.mark, gift.name, gift.content, gift.identifier),
        tuple(1, 3, 12, 4, -3, "n", "c", "i"));
    // The same text that gave the tile the number 6 is kept whole here.
    EXPECT_EQ(readShopSemicateJsonFile("goods.json").at(0)->semiCate, "6 lamps");
    EXPECT_EQ(readSkinInfoJsonFile("goods.json").at(0)->skin, "8");
}

TEST_F(Game, OnlyASmallCatalogueThatIsBrokenIsLogged) {
    expectMissing({"goods.json"});
    std::string logged;
    log::debugOn = true;
    log::setSink([&](log::Level, std::string_view line) { logged += line; });
    // The comma after the last entry breaks the first text, which is logged. The other two are
    // sound JSON without a list of goods and give an empty result in silence.
    for (const auto& [text, line] :
         {std::pair{R"({"data":[{"id":"1"},]})", "0320 error goods.json"}, {"[]", ""}, {R"({"data":{}})", ""}}) {
        folder.put("goods.json", text);
        EXPECT_TRUE(readDiamondShopJsonFile("goods.json").empty()) << text;
        EXPECT_EQ(std::exchange(logged, ""), line) << text;
    }
    // The sink refers to the local string, so it must be taken out before the test ends.
    log::setSink({});
}

}  // namespace

class ShopForSale : public Buyer<BeforeHub> {
  protected:
    bool isOfferedOnArrival() {
        arrive(WithPopups);
        // Closes one popup after another until the offer shows or the hub is free; twelve tries
        // keep it from running on without end.
        for (int popups = 0; popups < 12 && !shows("QuickBuyShopLayout") && !isFree(); ++popups) closeFront(), play(1);
        return shows("QuickBuyShopLayout");
    }
};

TEST_F(ShopForSale, IsOfferedOnceOnArrivalAndGivesTheHubBack) {
    ASSERT_TRUE(isOfferedOnArrival());
    tap("QuickBuyShopLayout/content/closeBtn");
    dismissPopups();
    EXPECT_TRUE(isFree());
    EXPECT_FALSE(isOfferedOnArrival());
}

TEST_F(ShopForSale, StaysAwayForTheDayWhenThePlayerSaysSo) {
    ASSERT_TRUE(isOfferedOnArrival());
    // Each tap turns the mark over, so three leave it set.
    for (int taps = 0; taps < 3; ++taps) tap("QuickBuyShopLayout/content/radio");
    tap("QuickBuyShopLayout/content/closeBtn");
    dismissPopups();
    forgetPlayer();  // as a new launch does
    arrive();
    EXPECT_FALSE(QuickBuyShopLayout::canPopupToday());
    wallclock::advance(24 * 3600);
    EXPECT_TRUE(QuickBuyShopLayout::canPopupToday());
}

TEST_F(ShopForSale, IsNotOfferedBeforeTheMainShopsAreOpenNorToWhoHasIt) {
    server().command("set me shops 1");
    EXPECT_FALSE(isOfferedOnArrival());
    server().command("set me shops 1,14");
    // The shops would now allow the offer, but the player owns its tile. Once the tile is taken
    // away the offer comes, so nothing else had held it back.
    server().command("give tile 1022 1");
    EXPECT_FALSE(isOfferedOnArrival());
    server().command("set me tiles 0");
    EXPECT_TRUE(isOfferedOnArrival());
}

TEST_F(ShopForSale, IsBoughtOnceFromTheShopsTabAndOpensOnlyThen) {
    arrive();
    const auto opens = [&] {
        // Asks the server to open shop 20 and reads from its record whether it did.
        request(605, 20);
        return server().player().has("shops", "20");
    };
    EXPECT_FALSE(opens());
    const int64_t before = servers("diamonds");
    ask(OpenLayout::Shop);
    for (const char* button : {"classBtn6", "buyBtn", Buy}) press(button);
    play(2);
    EXPECT_TRUE(GameShopDataMgr::getInstance()->isShopOwned(20));
    EXPECT_EQ(g_player_diamond, before - 300);
    // Sent past the window, which wouldn't offer it again. The server must neither take another
    // 300 diamonds nor add a second tile.
    request(980, 1022, 4, 1);
    EXPECT_EQ(servers("diamonds"), before - 300);
    EXPECT_EQ(server().player().count("tiles", "1022"), 1);
    EXPECT_TRUE(opens());
}

// The question's buy button comes up under the finger that tapped the card. Taps that go on there
// must not buy; after a second's pause the button counts.
TEST_F(Shop, WhoTapsACardTwiceIsAskedBeforeItIsBought) {
    ask(OpenLayout::Shop);
    tap("260,59");  // the question's button comes up there
    tapOn(1.5f);
    EXPECT_EQ(purchases(), 0);
    EXPECT_TRUE(shows("confirmBuyLayout/buyBtn"));
    play(1);
    tap("confirmBuyLayout/buyBtn"), play(1);
    EXPECT_EQ(purchases(), 1);
}
