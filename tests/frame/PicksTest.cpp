/*
 * Small catalogues are filled by hand or written as tables, then asked for a weighted draw, a
 * bonus, a size, a voice or a price. The answers for an unknown id matter as much as the others:
 * each function has its own, such as "1x1", "0" or the caller's fallback. Where two entries share
 * an id, the first one answers.
 */
#include "frame/player/Picks.h"

#include "data/DataTest.h"
#include "data/goods/OutfitVoices.h"
#include "data/goods/Products.h"
#include "data/town/tileClass.h"
#include "frame/globals/Player.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Prices.h"

TEST(Picks, HeavierIdsComeMoreOften) {
    std::map<std::string, int> drawn;
    // The weights add up to 100, so in 10,000 draws each point of weight is worth about a hundred.
    for (int i = 0; i < 10'000; ++i) ++drawn[probProduceMachine("1-50,2-0,x-30,3-20")];
    EXPECT_NEAR(drawn["1"], 5000, 400);
    EXPECT_NEAR(drawn["x"], 3000, 400);
    EXPECT_NEAR(drawn["3"], 2000, 400);
    // The map gets an entry only for what was drawn, so three entries mean that the id with weight
    // 0 did not come up.
    EXPECT_EQ(drawn.size(), 3u);

    for (const char* nothing : {"", "5-0", "5", "5-x"}) EXPECT_EQ(probProduceMachine(nothing), "") << nothing;
    // Together these weights are about twice the largest int, so their sum needs a wider type.
    EXPECT_NE(probProduceMachine("1-2147483647,2-2147483647"), "");
}

struct Company : DataTest {};

TEST_F(Company, LengthensCombosAndPatience) {
    writeTable("petsShopIDLan1.json", "ID buffType", {"1 addComboTime-2", "2 addPatience-5"});
    writeTable("clothesIDLan1.json", "ID buffType", {"3 addPatience-10,addComboTime-1"});
    g_player_usingPet = g_player_usingSkin = "0";
    EXPECT_EQ(getComboEndurance(), 3);
    EXPECT_EQ(extraCustomerPatience(), 0);

    // Pets and skin add up over all ids in use and all bonuses of one id: the combo lasts 3 + 2 +
    // 1 = 6, patience gains 5 + 10 = 15.
    g_player_usingPet = "1,2";
    g_player_usingSkin = "3";
    EXPECT_EQ(getComboEndurance(), 6);
    EXPECT_EQ(extraCustomerPatience(), 15);
    // Back to "0", nothing in use, as these globals outlive the test.
    g_player_usingPet = g_player_usingSkin = "0";
}

TEST(Picks, CataloguesAnswerWithTheirFirstMatch) {
    g_tileProperties = {std::make_shared<tileClass>(tileClass{.ID = 4, .occupiedX = 2, .occupiedY = 3, .score = 50}),
                        std::make_shared<tileClass>(tileClass{.ID = 4, .score = 60})};
    EXPECT_EQ(getTileSize(4), "2x3");
    EXPECT_EQ(getTileSize(5), "1x1");
    EXPECT_EQ(getTileScore(4, -1), 50);
    EXPECT_EQ(getTileScore(5, -1), -1);
    g_tileProperties.clear();

    g_allSkinVoiceInfo = {
        std::make_shared<allSkinVoiceInfoClass>(allSkinVoiceInfoClass{.ID = 7, .voice = "hello", .state = "change"})};
    EXPECT_EQ(getKanbanVoiceByIDAndState("7", "change"), "hello");
    // The state must match in upper and lower case too; "0" means that there is no such voice.
    EXPECT_EQ(getKanbanVoiceByIDAndState("7", "Change"), "0");
    EXPECT_EQ(getKanbanVoiceByIDAndState("8", "change"), "0");
    g_allSkinVoiceInfo.clear();
}

TEST(Prices, FollowTheProductsPriceLevel) {
    EXPECT_EQ(getCurrencySymbol(), "");
    g_allInAppPurchase = {
        std::make_shared<inAppPurchaseClass>(inAppPurchaseClass{.priceLvl = 2, .identifier = "pot"}),
        std::make_shared<inAppPurchaseClass>(inAppPurchaseClass{.priceLvl = 9, .identifier = "rare"})};
    g_allCountryCurrency = {std::make_shared<inAppPurchaseCurrency>(inAppPurchaseCurrency{0, "¥"}),
                            std::make_shared<inAppPurchaseCurrency>(inAppPurchaseCurrency{2, "¥6"})};
    // The symbol comes from the entry of level 0, the prices from the entry with the product's own
    // level.
    EXPECT_EQ(getCurrencySymbol(), "¥");
    EXPECT_EQ(getPriceByIdentifierStr("pot"), "¥6");
    // "rare" is a known product, but its level 9 has no price; it gets the same answer as an
    // identifier that isn't known.
    EXPECT_EQ(getPriceByIdentifierStr("rare"), "未知");
    EXPECT_EQ(getPriceByIdentifierStr("Pot"), "未知");
    g_allInAppPurchase.clear();
    g_allCountryCurrency.clear();
}

TEST(Prices, SortPlayersByWhatTheySpend) {
    const struct {
        float money;
        int stars, hardStars, type;
    } cases[] = {{9, 0, 0, 4}, {8.99f, 100, 50, 1}, {0, 0, 831, 2}, {0, 100, 100, 2}, {0.5f, 250, 0, 3}};
    for (const auto& c : cases) {
        g_player_rechargeMoney = c.money;
        g_player_allStars = c.stars;
        g_player_allHardStar = c.hardStars;
        EXPECT_EQ(getRechargePlayerType(), c.type) << c.money;
    }
}
