/*
 * Checks the rules behind the level selection: which level to offer, what a score earns, what an
 * upgrade costs, how fast an exchange amount runs, and when stamina is discounted or a gift is
 * due. The tests fill the globals and stored settings by hand, call a rule and compare its result.
 * Steps within a test build on each other, as a later call sees the stars, settings or clock that
 * earlier lines left.
 */
#include "data/level/LevelWindows.h"
#include "engine/base/Clock.h"
#include "engine/system/Settings.h"
#include "levelselect/ExchangeAmount.h"
#include "levelselect/Levels.h"
#include "levelselect/Shop.h"
#include "offers/StaminaRules.h"
#include "support/Game.h"

using LevelRules = Game;

TEST_F(LevelRules, OfferTheFurthestLevelThatTheStarsAllow) {
    const levels::StarGates gates{std::make_shared<lvlStarReqClass>(lvlStarReqClass{46, 30})};
    EXPECT_EQ(levels::startingLevel(gates, 2), 1) << "nothing is known of the shop";
    // Five wins open level 6, but its gate asks for 30 stars in all, so 29 leave the offer at
    // level 5.
    passLevels(2, {3, 3, 3, 3, 3});
    g_player_allStars = 29;
    EXPECT_EQ(levels::startingLevel(gates, 2), 5);
    g_player_allStars = 30;
    EXPECT_EQ(levels::startingLevel(gates, 2), 6);

    std::vector<int> stars(LevelsPerShop, 4);
    stars[16] = 3;
    passLevels(2, stars);
    EXPECT_EQ(levels::startingLevel(gates, 2), 17) << "the first without its hard star";

    passLevels(2, std::vector<int>(LevelsPerShop, 4));
    // With four stars everywhere the stored level decides. Player u must not be given the entry of
    // uu; no entry, half an entry or a level past the shop's end gives the last level, 40.
    for (const auto& [stored, level] : {std::pair{"uu:2-9,u:1-5:2-30", 30}, {"0", 40}, {"u:2", 40}, {"u:2-77", 40}}) {
        settings::setText("hardLvl", stored);
        EXPECT_EQ(levels::startingLevel(gates, 2), level) << stored;
    }
}

TEST_F(LevelRules, KeepTheHardLevelByPlayerAndShop) {
    levels::storeHardLevel(3, 7);
    levels::storeHardLevel(3, 8);
    levels::storeHardLevel(5, 2);
    g_userID = "v";
    levels::storeHardLevel(1, 1);
    EXPECT_EQ(settings::getText("hardLvl"), "u:3-8:5-2,v:1-1");
}

TEST_F(LevelRules, GradeOnlyWhatReachesATarget) {
    g_game_rateNumInfoCls = readRateNumInfoJson("rateNumInfo.json");
    EXPECT_EQ(levels::grade(499, 500), std::nullopt);
    EXPECT_EQ(levels::grade(500, 500), 1);
    EXPECT_EQ(levels::grade(700, 500), 2);
    EXPECT_EQ(levels::grade(700, 0), std::nullopt);
}

TEST_F(LevelRules, ReadEachKindOfUpgradeFromItsOwnField) {
    // Types 1 and 4 read the 5 of machine 3, types 2 and 3 the 2. The price stands at place level
    // - 1, so level 2 costs 20, while levels 0 and 5 fall outside the four prices.
    g_currentStage_MachineStr = "3-2-5,9";
    g_currentStage_DishList = "7-1";
    const struct {
        const char* id;
        int type, level, request;
        const char* picture;
        std::optional<int> cost;
    } cases[]{
        {"machine3", 1, 5, 321, "machine3L-5.png", {}},  {"machine3", 2, 2, 322, "machine3LP-2.png", 20},
        {"machine3", 3, 2, 322, "machine3LP-2.png", 20}, {"machine3", 4, 5, 324, "machine3LP-5.png", {}},
        {"dish7", 1, 1, 323, "dish7L-1.png", 10},        {"dish7", 2, 0, 323, "dish7L-0.png", {}},
    };
    for (const auto& c : cases) {
        g_allMachineDishUpgradeInfo = {std::make_shared<MachineDishUpgradeInfo>(
            MachineDishUpgradeInfo{c.type, 1, c.id, "Name", "10,20,30,40", "12,10,8,6,5", ""})};
        const Upgrade upgrade = machineUpgrades().at(0);
        EXPECT_EQ(std::tuple(upgrade.level, upgrade.requestId(), upgrade.picture(upgrade.level), upgrade.cost()),
                  std::tuple(c.level, c.request, std::string(c.picture), c.cost));
    }
}

TEST(ExchangeAmount, GoesFasterWhileHeldAndStopsAtItsEnds) {
    ExchangeAmount amount{.add = {true}};
    int frame = 0;
    // The frame count runs on between calls, so until is a total and not a number of further
    // frames.
    const auto at = [&](int until, int owned) {
        for (; frame < until; ++frame) amount.stepHolds(owned);
        return amount.exchangeNum;
    };
    // The average step per frame grows from 0.1 to 1, 5, 10 and 30. The last ten frames would
    // reach 5055, but the 5000 owned are the limit.
    for (const auto& [until, number] : {std::pair{50, 5}, {100, 55}, {200, 555}, {350, 2055}, {440, 4755}, {450, 5000}})
        EXPECT_EQ(at(until, 5000), number);
    EXPECT_TRUE(amount.isAddLocked && !amount.add.isHeld);

    amount = {.exchangeNum = 1000, .isAddLocked = true, .reduce = {true}}, frame = 0;
    for (const auto& [until, number] : {std::pair{50, 995}, {200, 445}, {240, 45}, {250, 0}})
        EXPECT_EQ(at(until, 1000), number);
    EXPECT_FALSE(amount.isAddLocked || amount.reduce.isHeld);
}

TEST_F(LevelRules, GiveEachPlayerHalfAnHourOfDiscountADay) {
    const auto setClock = [](int day, int minute, int second) {
        // Months count from 0 and years from 1900, so this is March 2024.
        wallclock::set(wallclock::fromLocalDate(
            {.tm_sec = second, .tm_min = minute, .tm_hour = 10, .tm_mday = day, .tm_mon = 2, .tm_year = 124}));
    };
    g_userID = "123";
    setClock(7, 20, 30);
    EXPECT_EQ(beginStaminaDiscount(), 1800);
    setClock(7, 25, 10);
    // 280 of the 1800 seconds have gone since 10:20:30.
    EXPECT_EQ(beginStaminaDiscount(), 1520);
    setClock(7, 50, 30);
    EXPECT_EQ(beginStaminaDiscount(), 0);
    g_userID = "12";
    EXPECT_EQ(beginStaminaDiscount(), 1800);
    g_userID = "123";
    // Less than 24 hours after the first start: the new date counts, not a full day.
    setClock(8, 0, 0);
    EXPECT_EQ(beginStaminaDiscount(), 1800);
    EXPECT_EQ(settings::getText("upStaminaDate"), "0,123-2024.3.8.10.0.0,12-2024.3.7.10.50.30");
}

TEST_F(LevelRules, NeverOfferABoughtStaminaGiftAgain) {
    g_maxStamina = 5;
    EXPECT_EQ(dueStaminaGift(), StaminaGift::StaminaCap8);
    g_player_rechargeInfo = "sampleStaminaHalf";
    EXPECT_EQ(dueStaminaGift(), StaminaGift::StaminaCap12);
    g_player_rechargeInfo += ",sampleStaminaFour";
    EXPECT_EQ(dueStaminaGift(), StaminaGift::ExtraStaminaTime);
    EXPECT_EQ(getGiftTypeByGid("sampleStaminaThree"), StaminaGift::StaminaCap12);
    EXPECT_EQ(getGiftTypeByGid("nothing"), StaminaGift::NoGift);
}
