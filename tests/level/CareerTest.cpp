// The sample world's levels, one after the other, as a player meets them.
#include "data/level/LevelRules.h"
#include "data/level/LevelWindows.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "level/rules/Goals.h"
#include "levelselect/Levels.h"
#include "levelselect/Upgrades.h"
#include "support/Level.h"

namespace {

constexpr int MostReplays = 12;  // of one level: what its guests order is luck

// The parameter is the shop. What a level brings pays for upgrades that the following levels are
// cooked with, so the order in which levels are played matters.
class Career : public Level, public testing::WithParamInterface<int> {
  protected:
    static int starsOf(int shop, int number) { return levels::getPlayerStageLvlInfoByID(shop, number).stars; }

    // Whether it was won. What it brought is spent at once.
    bool cookLevel(int shop, int number) {
        // Cleared first, or a win in the level before would pass for one here if this level ends
        // without setting it.
        g_game_result = false;
        g_game_enterType = starsOf(shop, number) >= levels::UsualStars ? Entry::Hard : Entry::Normal;
        begin(shop, number);
        cookUntil([] { return level().child("ResultLayout_UI") || level().child("AdvertisementLayout_UI"); });
        const bool won = g_game_result;
        // The purchases compare prices with g_player_currency, so the client takes over the
        // server's figures first.
        readPlayer();
        buyTheCheapestUpgrades(shop);
        return won;
    }

    // Offers are gathered anew after each purchase, since the upgrade bought and the money left
    // have both changed. It ends when nothing can be paid for.
    void buyTheCheapestUpgrades(int shop) {
        while (true) {
            takeShopProgress();
            std::vector<Upgrade> offers = materialUpgrades();
            for (const Upgrade& upgrade : machineUpgrades()) offers.push_back(upgrade);
            // Offers without a cost are sorted out by the first half of the condition, before a
            // price is read.
            std::erase_if(offers, [](const Upgrade& u) { return !u.cost() || *u.cost() > g_player_currency; });
            if (offers.empty()) return;
            const Upgrade cheapest = std::ranges::min(offers, {}, &Upgrade::cost);
            const int64_t before = server().player().number("currency" + std::to_string(shop));
            request(cheapest.requestId(), shop, cheapest.id, cheapest.panelLevel + 1);
            readPlayer();
            g_messageReceived.clear();
            // A purchase that takes no money would bring the same offer back for ever; the
            // assertion leaves the loop instead.
            ASSERT_LT(server().player().number("currency" + std::to_string(shop)), before);
        }
    }
};

TEST_P(Career, TheCookWinsEveryLevelAndThenEveryStarWithWhatItHasEarned) {
    const int shop = GetParam();
    frameTime = 0.1f;
    server().player().include("shops", std::to_string(shop));
    if (shop != 1) server().player().set("stars", 30);  // from the first shop
    readPlayer();
    const auto gates = readLvlStarReqInfoJson("lvlStarSeq.json");
    for (int number = 1; number <= LevelsPerShop; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        // The gates count levels across shops: level 1 of shop 14 is 13 * LevelsPerShop + 1.
        const int counted = (shop - 1) * LevelsPerShop + number;
        const int needed = lookUp(gates, &lvlStarReqClass::level, counted, &lvlStarReqClass::stars, 0);
        EXPECT_GE(server().player().number("stars"), needed);
        EXPECT_TRUE(cookLevel(shop, number));
    }

    ASSERT_TRUE(levels::isHardModeOpen(shop));
    for (int number = 1; number <= LevelsPerShop; ++number) {
        SCOPED_TRACE("level " + std::to_string(number) + ", again");
        // Replays end as soon as the hard star is there. Each one buys upgrades too, so a later
        // try may be cooked with a better kitchen.
        for (int replays = 0; replays < MostReplays && starsOf(shop, number) < levels::HardStars; ++replays)
            cookLevel(shop, number);
        EXPECT_EQ(starsOf(shop, number), levels::HardStars);
    }
    EXPECT_EQ(server().player().number("hardStars"), LevelsPerShop);
}

TEST_P(Career, AHardGoalAsksMoreThanTheLevelsOthers) {
    const float bestGrade = g_game_rateNumInfoCls.back()->num;
    for (int number = 1; number <= LevelsPerShop; ++number) {
        SCOPED_TRACE("level " + std::to_string(number));
        const stageLvlInfoClass& definition = define(GetParam(), number);
        const auto goals = starGoals(definition.targetInfo);
        // Without listed goals, resultValue has to exceed the bar that starBar gives for targetNum
        // at the last grade of the table.
        if (goals.empty()) {
            EXPECT_GT(definition.resultValue, starBar(0, definition.targetNum, {bestGrade}).target);
            continue;
        }
        const Goal hard = goals[HardGoal].value();
        // Values compare only within one kind: a goal of the hard goal's kind must ask less, one
        // of another kind may have any value.
        for (size_t i = 0; i < HardGoal; ++i)
            EXPECT_TRUE(goals[i].value().kind != hard.kind || goals[i]->value < hard.value);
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
        // Set to the opposite of what is expected, so that a level that ends without a verdict
        // fails.
        g_game_result = true;
        begin(shop, number);
        until([] { return level().child("ResultLayout_UI") || level().child("AdvertisementLayout_UI"); }, 600);
        EXPECT_FALSE(g_game_result);
    }
}
INSTANTIATE_TEST_SUITE_P(Shops, Career, testing::Values(1, 14, 20));

}  // namespace
