// The sample world's levels, one after the other, as a player meets them.
#include "data/level/LevelRules.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "levelselect/Upgrades.h"
#include "support/Level.h"

namespace {

class Career : public Level, public testing::WithParamInterface<int> {
  protected:
    void buyTheCheapestUpgrades(int shop) {
        while (true) {
            takeShopProgress();
            std::vector<Upgrade> offers = materialUpgrades();
            for (const Upgrade& upgrade : machineUpgrades()) offers.push_back(upgrade);
            std::erase_if(offers, [](const Upgrade& u) { return !u.cost() || *u.cost() > g_player_currency; });
            if (offers.empty()) return;
            const Upgrade cheapest = std::ranges::min(offers, {}, &Upgrade::cost);
            const int64_t before = server().player().number("currency" + std::to_string(shop));
            request(cheapest.requestId(), shop, cheapest.id, cheapest.panelLevel + 1);
            readPlayer();
            g_messageReceived.clear();
            ASSERT_LT(server().player().number("currency" + std::to_string(shop)), before);
        }
    }
};

TEST_P(Career, TheCookWinsEveryLevelWithWhatTheOnesBeforeHaveBought) {
    const int shop = GetParam();
    frameTime = 0.1f;
    server().player().include("shops", std::to_string(shop));
    if (shop != 1) server().player().set("stars", 30);  // from the first shop
    readPlayer();
    const auto gates = readLvlStarReqInfoJson("lvlStarSeq.json");
    for (int number = 1; number <= LevelsPerShop; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        const int counted = (shop - 1) * LevelsPerShop + number;
        const int needed = lookUp(gates, &lvlStarReqClass::level, counted, &lvlStarReqClass::stars, 0);
        EXPECT_GE(server().player().number("stars"), needed);

        g_game_result = false;
        begin(shop, number);
        cookUntil([] { return g_game_result || level().child("AdvertisementLayout_UI"); });
        EXPECT_TRUE(g_game_result);
        readPlayer();
        buyTheCheapestUpgrades(shop);
    }
}

TEST_P(Career, ACookWhoDoesNothingLosesEveryLevel) {
    const int shop = GetParam();
    frameTime = 0.25f;
    server().player().include("shops", std::to_string(shop));
    for (int number = 1; number <= LevelsPerShop; ++number)  // or a lesson would wait for its tap for ever
        server().player().set("level" + std::to_string(shop) + "-" + std::to_string(number), "1-1-1000-1");
    readPlayer();
    for (int number = 1; number <= LevelsPerShop; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        g_game_result = true;
        begin(shop, number);
        until([] { return level().child("ResultLayout_UI") || level().child("AdvertisementLayout_UI"); }, 600);
        EXPECT_FALSE(g_game_result);
    }
}
INSTANTIATE_TEST_SUITE_P(Shops, Career, testing::Values(1, 14, 20));

}  // namespace
