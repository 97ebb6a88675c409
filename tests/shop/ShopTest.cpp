#include "frame/basics/Chance.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/player/Ownership.h"
#include "shop/QuickBuyShopLayout.h"
#include "shop/ShopLayout.h"
#include "support/Hub.h"

namespace {

class Shop : public Hub {
  protected:
    static constexpr const char* Buy = "confirmBuyLayout/buyBtn";

    int64_t servers(const char* balance) { return server().player().number(balance); }
    int purchases() {
        return int(std::ranges::count_if(server().requests(), [](const auto& r) { return r.starts_with("980:"); }));
    }
    void leave() {
        node<ShopLayout>(ShopLayout::NodeName).closeLayout();
        play(1);
    }
};

TEST_F(Shop, EveryButtonOfEveryTabShowsGoodsAndTheHubComesBack) {
    ask(OpenLayout::Shop);
    for (const int tab : {2, 3, 4, 5, 6, 7, 8, 10}) {
        tap("classBtn" + std::to_string(tab));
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
    const std::pair<int, std::function<bool()>> cases[] = {
        {100001, [had = getItemNum(100001)] { return getItemNum(100001) == had + 1; }},
        {110002, [had = getItemNum(100004)] { return getItemNum(100004) == had + 3; }},
        {103, [] { return isSkinUnlocked("103") && g_player_usingSkin == "103"; }},
        {5, [] { return isOwnCustomer(5); }},
        {301, [] { return isSkinUnlocked("104") && isPetUnlocked("200010") && isOwnProfileTheme("4"); }},
    };
    for (const auto& [goods, arrived] : cases) {
        ShopLayout::openAndBuy(goods);
        tap(Buy);
        play(1);
        EXPECT_TRUE(arrived()) << goods;
        EXPECT_FALSE(shows("confirmBuyLayout")) << goods;
        leave();
    }
}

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

TEST_F(Shop, ARandomBuyerEndsWithTheServersBalancesAndPaysOnce) {
    const std::vector<std::string> troubles{"", "late 3", "refused no", "short", "lost"};
    for (int round = 0; round < 15; ++round) {
        ShopLayout::openAndBuy(randomPick(std::vector{100001, 100004, 4001, 4021}));
        for (int more = randomInt(0, 3); more > 0; --more) tap("confirmBuyLayout/plusBtn");
        const std::string& trouble = troubles[round % troubles.size()];
        if (!trouble.empty()) server().command("next 980 " + trouble);
        const int before = purchases();
        tap(Buy);
        const bool isOut = trouble == "late 3" || trouble == "lost";
        if (isOut) {
            tryTap(Buy);
            play(2.1f);
            tryTap("confirmBuyLayout/plusBtn");
            tryTap(Buy);
        }
        play(trouble == "lost" ? 31 : 2);
        EXPECT_EQ(purchases(), before + 1) << trouble;
        EXPECT_EQ(node<Label>("resLayout/goldNum").text(), std::to_string(servers("coins"))) << trouble;
        EXPECT_EQ(node<Label>("resLayout/diamondNum").text(), std::to_string(servers("diamonds"))) << trouble;
        leave();
    }
}

TEST_F(Shop, TheOfferOfOneShopAsksOnceAndStaysWhenRefused) {
    QuickBuyShopLayout::openSpecificShop(1021);
    play(0.5f);
    server().command("next 980 late 1");
    tap("QuickBuyShopLayout/content/buyBtn");
    tryTap("QuickBuyShopLayout/content/buyBtn");
    play(1.2f);
    EXPECT_EQ(purchases(), 1);
    EXPECT_TRUE(sees("该商品只能购买一次"));
    EXPECT_TRUE(shows("QuickBuyShopLayout"));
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
    tap("confirmBuyLayout/closeBtn");
    play(3);
    EXPECT_EQ(purchases(), 0);
    EXPECT_EQ(g_player_diamond, diamonds);
    EXPECT_TRUE(isFree());
}

TEST_F(VeteranGame, AwayFromTheHubALostReplyStillEndsWithTheServersBalance) {
    g_player_diamond = int(server().player().number("diamonds"));
    const int before = g_player_diamond;
    ShopLayout::openAndBuy(100004);
    server().command("next 980 lost");
    tap("confirmBuyLayout/buyBtn");
    play(31);
    EXPECT_LT(g_player_diamond, before);
    EXPECT_EQ(g_player_diamond, server().player().number("diamonds"));
}

TEST_F(Game, PackContentsAreReadByTheirKindAndBrokenOnesLeftOut) {
    ShopCatalogue catalogue;
    catalogue._packageContents = {std::make_shared<PackageContentClass>(
        PackageContentClass{1, "diamond-500,item150001-3,stamina-1,pet-9-1,clothes-12,clothes-12-1,x"})};
    const std::vector<ShopLayout_PackageContentInfo> lines{{"diamond", "diamond.png", 500},
                                                           {"item", "item150001.png", 3},
                                                           {"stamina", "stamina.png", -1},
                                                           {"clothes", "avatar_12.png", 1}};
    EXPECT_TRUE(catalogue.getPackageContentById(1) == lines);
}

}  // namespace
