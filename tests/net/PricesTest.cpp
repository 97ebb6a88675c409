/*
 * Checks how shop goods are priced, paid for, recognised as owned and chosen for offers. The tests
 * write small config tables, set the player's globals, and ask GoodsModel, mostly through static
 * functions that need no server reply. The choice of offers also depends on the area, the clock
 * and earlier purchases, so the fixture fixes the channel and puts the area back afterwards.
 */
#include "Models.h"
#include "frame/globals/Build.h"
#include "frame/globals/Channel.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/services/GameHelper.h"

using testing::ElementsAre;

namespace {

class Prices : public Models {
  protected:
    Prices() {
        cidCache = Channel::Zuvo;
        // GiftC has a row for hk alone, so it can't be offered while the area is cn.
        writeTable("RechargeAreaID.json", "name area id",
                   {"FirstRecharge cn first", "GiftA cn a", "GiftB cn b", "GiftC hk c"});
    }
    ~Prices() override {
        g_areaCode = "cn";
        cidCache.clear();
    }

    static std::vector<int> ids(const RefList<GoodsData>& goods) {
        std::vector<int> ids;
        for (const auto& entry : goods) ids.push_back(entry->ID);
        return ids;
    }
};

TEST_F(Prices, AreWrittenForTheirCurrencyAndStore) {
    EXPECT_EQ(GoodsModel::getRealPriceStr(GoodsData{.price = 9.9f, .CurrencyType = 0, .discount = 100}), "9.9");
    // 80 percent of 12.5 is 10, written without decimals.
    EXPECT_EQ(GoodsModel::getRealPriceStr(GoodsData{.price = 12.5f, .CurrencyType = 1, .discount = 80}), "10");
    const GoodsData sixYuan{.price = 6, .CurrencyType = 2, .discount = 100};
    EXPECT_EQ(GoodsModel::getRealPriceStr(sixYuan), "6");
    cidCache = Channel::Yyb;
    EXPECT_EQ(GoodsModel::getRealPriceStr(sixYuan), "0");
    g_areaCode = "hk";
    EXPECT_EQ(GoodsModel::getRealPriceStr(sixYuan), "0.06");
}

TEST_F(Prices, APurseMustHoldTheWholePrice) {
    g_player_diamond = 99;
    g_player_gold = 5;
    const auto costs = [](float price, int currency) {
        return std::make_shared<GoodsData>(GoodsData{.price = price, .CurrencyType = currency});
    };
    // Currency 1 is paid in diamonds and the fraction is cut off, so 99 are enough for 99.9.
    // Currency 0 is gold, where an exact match is enough. Currency 2 is paid from neither purse.
    EXPECT_TRUE(GoodsModel::checkCanBuy(costs(99.9f, 1)));
    EXPECT_FALSE(GoodsModel::checkCanBuy(costs(100, 1)));
    EXPECT_TRUE(GoodsModel::checkCanBuy(costs(5, 0)));
    EXPECT_FALSE(GoodsModel::checkCanBuy(costs(1, 2)));
    EXPECT_FALSE(GoodsModel::checkCanBuy(nullptr));
}

TEST_F(Prices, WhatIsBoughtOnceIsOwnedThen) {
    // The category decides which list is searched. Pet 6 is in the player's list, but its
    // refreshType is 1 and not 4, so it can be bought again.
    writeTable("ShopInfoLan1.json", "ID cate refreshType identifier",
               {"3 7 4 _", "4 7 4 _", "5 3 4 _", "6 7 1 _", "70 0 4 _", "71 0 4 _", "72 0 4 _", "300 4 4 _",
                "301 4 4 _", "8 8 4 _", "9 8 4 _", "500 10 4 _", "501 10 4 _", "110024 2 4 cap", "110025 2 4 cap",
                "900 2 4 gift", "901 2 4 _", "902 2 4 first"});
    // A combo is owned when all its parts are: 70 needs pet 3 and skin 5, both present, while skin
    // 6 is missing for 71. 72 has no row here and counts as not owned.
    writeTable("comboPackInfoLan1.json", "ID petID clothID", {"70 3 5", "71 3 6"});
    // Shops and themes are recorded under their own ids, which these tables link to the goods:
    // opened shop 2 stands for article 300.
    writeTable("allShopLan1.json", "ID tileID", {"2 300", "3 301"});
    writeTable("profileThemeLan1.json", "ID shopItemID", {"1 500", "2 501"});
    g_player_ownedPets = "3,6";
    g_player_ownedSkin = "5";
    g_player_ownedCustomer = "8";
    g_player_ownedProfileTheme = "1";
    g_player_shopOpened = "2";
    // The part before the dot is compared with the identifier. The record for "first" is not
    // enough for 902, which depends on g_firstDiamdond_isPurcha instead.
    g_rechargeRec = {"gift.20230501", "first.20230501"};
    g_maxStamina = 8;

    const int owned[] = {3, 5, 70, 300, 8, 500, 110024, 900};
    const int notOwned[] = {4, 6, 71, 72, 301, 9, 501, 110025, 901, 902, 12345};
    for (const int id : owned) EXPECT_TRUE(GoodsModel::checkIsOwned(id)) << id;
    for (const int id : notOwned) EXPECT_FALSE(GoodsModel::checkIsOwned(id)) << id;
    g_firstDiamdond_isPurcha = 1;
    EXPECT_TRUE(GoodsModel::checkIsOwned(902));
    EXPECT_FALSE(GoodsModel::checkIsOwned(901));
}

TEST_F(Prices, OneGiftADayIsRecommended) {
    write("MiscConfig.json", R"({"MainUIRechargeGifts":"GiftC,GiftA,GiftB"})");
    for (const char* product : {"a", "b", "c"}) goods.serverGoods[product] = {};
    EXPECT_EQ(goods.getUnPurchasedRmdGift(), "a");
    EXPECT_TRUE(GoodsModel::isOneOfRmdGift("b"));
    EXPECT_FALSE(GoodsModel::isOneOfRmdGift("c"));
    EXPECT_FALSE(GoodsModel::isOneOfRmdGift(""));

    g_rechargeRec = {"a"};
    // After a purchase nothing more is offered that day, although b is still unsold. A day later b
    // gets its turn.
    goods.setTodayPurchasedGift();
    EXPECT_EQ(goods.getUnPurchasedRmdGift(), "");
    engine::wallclock::advance(24 * 60 * 60);
    EXPECT_EQ(goods.getUnPurchasedRmdGift(), "b");
    g_rechargeRec = {"a", "b"};
    EXPECT_EQ(goods.getUnPurchasedRmdGift(), "");
}

TEST_F(Prices, AShopForATimeIsOfferedFirst) {
    writeTable("ShopInfoLan1.json", "ID cate tag",
               {"3005 4 0", "3012 4 0", "3020 4 0", "3001 4 1", "3002 4 1", "3003 4 1"});
    writeTable("allShopLan1.json", "ID tileID", {"2 3020", "3 3001"});
    g_player_shopOpened = "2,3";
    EXPECT_EQ(goods.getOneUnpurchasedShop()->ID, 3012);
    // 3001 and 3002 are now on sale until a time after the test clock. 3001 is already open
    // through shop 3, so 3002 is offered, ahead of the unlimited 3012.
    answer("10101:1:u:1:3001-0-1800000000000,3002-0-1800000000000:3003-0-1800000000000");
    EXPECT_EQ(goods.getOneUnpurchasedShop()->ID, 3002);
}

TEST_F(Prices, NewGoodsFillTheAnnouncement) {
    write("MiscConfig.json", R"({"NewProducts":"1,2,3,99,7,4,5,6"})");
    writeTable("ShopInfoLan1.json", "ID cate CurrencyType refreshType",
               {"1 7 2 4", "2 7 2 4", "3 7 2 4", "4 7 2 4", "5 7 2 4", "6 7 2 1", "7 7 1 4"});
    g_player_ownedPets = "1,2,3";
    // Owned goods are passed over at first, 99 has no row, and 7 is not sold for currency 2. That
    // leaves 4, 5 and 6, and the owned 1 fills the fourth place.
    EXPECT_THAT(ids(GoodsModel::getNewInShopGoods()), ElementsAre(4, 5, 6, 1));

    EXPECT_EQ(GoodsModel::getDataByCateNotPurchased(7, false)->ID, 6);
    g_player_ownedPets = "1,2,3,4,5";
    // No article has category 3, so there is nothing to return.
    EXPECT_EQ(GoodsModel::getDataByCateNotPurchased(3, true), nullptr);
}

}  // namespace
