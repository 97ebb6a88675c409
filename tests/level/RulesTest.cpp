// The rules of a level that need no scene.
#include "data/StoryTasks.h"
#include "data/level/LevelPrices.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "level/ItemPictures.h"
#include "level/rules/Customers.h"
#include "level/rules/Goals.h"
#include "level/rules/LevelStory.h"
#include "level/rules/PlayerKitchen.h"
#include "level/rules/TapSeries.h"
#include "levelui/PurchaseDialogs.h"
#include "levelui/TopMidResourceLayout_UI.h"
#include "support/Game.h"

namespace {

using testing::ElementsAre;

template <class T>
RefList<T> listOf(std::initializer_list<T> records) {
    RefList<T> list;
    for (const T& record : records) list.push_back(std::make_shared<T>(record));
    return list;
}

CustomerClass waitingFor(std::initializer_list<OrderClass> orders, int patience, int id = 0) {
    return {.customerID = id, .fullPatience = 30, .patience = patience, .waiting = true, .orders = listOf(orders)};
}

TEST(Serving, WhoHasLeastPatienceComesFirstAndOfEqualsWhoCameFirst) {
    CustomerClass walkingIn = waitingFor({{7}}, 1, 5);
    walkingIn.waiting = false;
    const auto customers =
        listOf({waitingFor({{7}}, 5, 1), waitingFor({{7, true}, {8}, {7}}, 3, 2), waitingFor({{7}}, 3, 3),
                waitingFor({{7}, {9}}, 0, 4), walkingIn, waitingFor({{7, true}}, 1, 6)});
    // The second argument is the least patience that still counts. Customer 4 has 0 and drops out,
    // 6 already got the 7, and 2 and 3 are level at 3, so the earlier in the list wins. Nobody is
    // found for the 9, because customer 4 alone ordered it.
    EXPECT_EQ(mostImpatient(customers, 1, "7")->customerID, 2);
    EXPECT_EQ(openOrderOf(*customers[1], "7"), 2);
    EXPECT_EQ(mostImpatient(customers, 1, "9"), nullptr);
    EXPECT_EQ(mostImpatient(customers, 0)->customerID, 4);
}

TEST(Paying, OnlyWhatWasServedIsPaidFor) {
    const auto prices = listOf<DishPrice>({{7, 10}, {8, 25}});
    // Two served 7s make 20. The 8 is still open, and the served 99 has no price and adds nothing.
    EXPECT_EQ(priceOfServed(waitingFor({{7, true}, {8}, {7, true}, {99, true}}, 9), prices), 20);
    EXPECT_EQ(tipFor(48, 20), 10);
    EXPECT_EQ(tipFor(50, 20), 10);
    EXPECT_TRUE(isSatisfied(waitingFor({{7, true}}, 15)));
    EXPECT_FALSE(isSatisfied(waitingFor({{7, true}}, 14)));
    EXPECT_FALSE(isSatisfied(waitingFor({{7, true}, {8}}, 30)));
    for (const auto& [combo, bonus] : {std::pair{1, 0}, {2, 0}, {3, 5}, {4, 10}, {5, 15}, {12, 15}})
        EXPECT_EQ(comboBonus(combo), bonus) << combo;
}

TEST(Arriving, ADrawWithoutAChoiceEnds) {
    const auto present = listOf({waitingFor({}, 1, 1), waitingFor({}, 1, 2)});
    // A draw is random, so these lists leave one possible result or none. With 1 and 2 both
    // present, drawing again until a free one turns up would never end.
    EXPECT_EQ(drawCustomer({1, 2}, present), std::nullopt);
    EXPECT_EQ(drawCustomer({1, 3, 2}, present), 3);
    EXPECT_THAT(drawOrders("7-0", 2), testing::IsEmpty());
    // Dish 7 goes because it's fixed and 9 because it has no recipe. The 8 is left alone, so three
    // draws must give it three times although the others weighed 100.
    const auto recipes = listOf<RecipeClass>({{.ID = 7, .isFixDish = 1}, {.ID = 8}});
    EXPECT_THAT(drawOrders(unfixedDishes("7-100,8-1,9-100", recipes), 3), ElementsAre(8, 8, 8));
}

TEST(Goals, TheBarRunsFromEachThresholdToTheNext) {
    struct Case {
        int score, passed, target;
        float fraction;
    };
    // The factors turn 100 into thresholds 100, 110 and 120. A score of 105 is half way from 100
    // to 110, thus 0.5; 110 hits its threshold exactly, counts as passed and starts the bar again
    // at 0. At 120 there is no next threshold, and the fraction stays at 1.
    for (const Case& c :
         {Case{50, 0, 100, 0.5f}, {105, 1, 110, 0.5f}, {110, 2, 120, 0}, {120, 3, 120, 1}, {130, 3, 120, 1}}) {
        const StarBar bar = starBar(c.score, 100, {1, 1.1f, 1.2f});
        EXPECT_EQ(std::tuple(bar.passed, bar.target, bar.fraction), std::tuple(c.passed, c.target, c.fraction))
            << c.score;
    }
    EXPECT_EQ(starBar(5, 10, {}).fraction, 0.5f);
    EXPECT_TRUE(starBar(0, 0, {1, 2}).full);
    // An entry without a dash keeps its place as an empty goal, so the later ones don't move up to
    // another star. Three entries are too few, and the whole list is then dropped.
    EXPECT_THAT(starGoals("0-30,4,7-2,1-9"), ElementsAre(Goal{0, 30}, std::nullopt, Goal{7, 2}, Goal{1, 9}));
    EXPECT_TRUE(starGoals("0-30,1-2,7-2").empty());
}

TEST(Goals, TheOfferSaysWhyTheLevelWasLost) {
    struct Case {
        int limit, score, remains, fail;
        Loss loss;
    };
    // The second number of failType, 5, is the count at which the limit breaks. At 5 that is the
    // reason for the loss even with 100 points or 20 left; at 4 it's the time.
    for (const Case& c : {Case{Limit::Time, 99, -1, 0, Loss::TimeOut},
                          {Limit::Customers, 99, 0, 0, Loss::CustomersOut},
                          {Limit::Time, 100, -1, 0, Loss::TimeOut},  // by the goal of a hard replay
                          {Limit::Time, 100, -1, 5, Loss::LimitBroken},
                          {Limit::Time, 0, 20, 5, Loss::LimitBroken},
                          {Limit::Time, 0, 20, 4, Loss::TimeOut}})
        EXPECT_EQ(lossOf({.targetNum = 100, .limitType = c.limit, .failType = "3,5"}, c.score, c.remains, c.fail),
                  c.loss);
    EXPECT_EQ(TopMidResourceLayout_UI::calculateTime(599), "09:59");
    EXPECT_EQ(TopMidResourceLayout_UI::calculateTime(7500), "125:00");
    for (const auto& [text, seconds] : {std::pair{"01:30", 90}, {"125:00", 7500}, {"9", 0}})
        EXPECT_EQ(TopMidResourceLayout_UI::calculateTime(std::string(text)), seconds);
    // A pack costs 2.7 single prices, rounded: 7 gives 18.9 and so 19.
    for (const auto& [single, pack] : {std::pair{1, 3}, {7, 19}, {10, 27}, {100, 270}})
        EXPECT_EQ(PurchaseDialogs::packPrice(single), pack);
}

TEST(Taps, APlateIsEmptiedByQuickTapsAndAMachineByThreeInARow) {
    const int plate = 0, other = 0, machine = 0;
    TapSeries taps;
    // A second tap 0.31 after the first is too late, and a tap on another plate starts a new
    // series. The one at 7.61 comes 0.29 after that and completes two.
    EXPECT_FALSE(taps.onPlate(&plate, 7, 2));
    EXPECT_FALSE(taps.onPlate(&plate, 7.31, 2));
    EXPECT_FALSE(taps.onPlate(&other, 7.32, 2));
    EXPECT_TRUE(taps.onPlate(&other, 7.61, 2));
    // The time counts from the previous tap, not from the first: 8.39 is 0.39 after 8 but 0.19
    // after 8.2.
    for (const auto& [time, drops] : {std::pair{8., false}, {8.2, false}, {8.39, true}})
        EXPECT_EQ(taps.onPlate(&plate, time, 3), drops);
    // Machines take no time into account. The first drop needs three taps, the next one two more.
    for (const bool drops : {false, false, true, false, true}) EXPECT_EQ(taps.onMachine(&machine, 2), drops);
}

TEST(PlayerKitchen, CopiesLevelsAndTimesFollowTheKindOfMachine) {
    g_game_machineList = "1,2,3,4,5,145,148,24,../6";
    g_currentStage_MaterialStr = "9-3";
    g_allMachineDishUpgradeInfo =
        listOf<MachineDishUpgradeInfo>({{.type = 2, .ID = "machine1", .upgradeInfo = "9,9,9"},
                                        {.type = 1, .ID = "machine1", .upgradeInfo = "4,3,2.5"}});
    const auto place = [](const char* id, const char* type, const char* link = "0", int lvlUp = 1) {
        return gameData{.type = type, .ID = id, .linkLvlMachine = link, .lvlUp = lvlUp};
    };
    const KitchenFiles files{
        .objects =
            listOf({place("machine1", "machine"), place("machine2", "autoMachine"), place("machine145", "autoMachine"),
                    place("machine3", "linkMachine", "machine1"), place("machine4", "machine", "material9"),
                    place("machine5", "machine", "0", 0), place("machine148", "machine"), place("machine24", "machine"),
                    place("machine7", "machine"), place("machine../6", "machine")})};
    // Machine 5 has lvlUp 0 and stays at level 1; 148 has one copy and reads its count as the
    // level. Machine 7 is left out because g_game_machineList lacks it, as are an entry of two
    // fields and one whose id isn't a number, though that one is listed.
    struct Case {
        const char* owned;
        size_t copies;
        int level, ticks, links;
    };
    // An entry reads id, copies, level. Level 3 of machine1 takes 2.5, which makes 25 ticks, and a
    // level past the end of that list falls back to 20. Machine 2 gets one copy more than owned,
    // 145 doesn't. Machine 3 takes level 2 from its link, machine 1, and 4 takes level 3 from
    // material 9.
    for (const Case& c : {Case{"1-2-3", 2, 3, 25, 1},
                          {"1-1-4", 1, 4, 20, 1},
                          {"2-2-3", 3, 3, 20, 1},
                          {"145-2-3", 2, 3, 20, 1},
                          {"3-5-1,1-0-2", 1, 2, 20, 0},
                          {"4-1-1", 1, 3, 20, 1},
                          {"5-1-3", 1, 1, 20, 1},
                          {"148-2-3", 1, 2, 20, 1},
                          {"24-2-3", 2, 2, 0, 1},
                          {"7-1-1", 0},
                          {"1-2", 0},
                          {"../6-1-1", 0}}) {
        const RefList<MachineClass> machines = readPlayerGameDataFromServer(c.owned, files);
        ASSERT_EQ(machines.size(), c.copies) << c.owned;
        for (const auto& m : machines)
            EXPECT_EQ(std::tuple(m->level, m->workTicks, m->linkCount), std::tuple(c.level, c.ticks, c.links))
                << c.owned;
    }
}

TEST(LevelStory, TheLastOpenTaskThatFitsIsStarted) {
    const auto task = [](int id, const char* condition, const char* detail = "0") {
        return StoryTaskGeneralInfo{.ID = id, .triggerCondition = condition, .triggerDetail = detail};
    };
    g_allStoryTaskInfos =
        listOf({task(1, "17"), task(2, "17"), task(3, "6", "gameScene-3-2"), task(4, "6", "mainScene-3-2")});
    g_allStoryTaskInfos[0]->steps = listOf<StoryTaskOneStep>({{}, {.indexNo = 1, .otherInfo = "x-806-7-8"}});
    // The order of this list decides, not that of the records: 2 and 1 both fit condition 17, and
    // 1 stands later.
    g_storyTaskList = "2,1,3,4";
    g_currentLayout = "gameScene";
    g_game_stage = 3;
    EXPECT_EQ(storyTaskFor("0"), std::nullopt);
    g_game_lvl = 2;
    EXPECT_EQ(storyTaskFor("0"), 3);
    EXPECT_EQ(storyTaskFor("17"), 1);
    EXPECT_EQ(storyTaskFor("15"), std::nullopt);

    // A task that is under way goes before a new one: task 1 comes back although 3 still fits. Of
    // its step's x-806-7-8 the second field names the window, and the rest stays joined.
    g_currentTaskID = g_currentIndex = 1;
    EXPECT_EQ(storyTaskFor("0"), 1);
    renewStoryTaskBasicInfoToGlobalVal();
    EXPECT_EQ(g_storyTask_PopUpWin, 806);
    EXPECT_EQ(g_storyTask_otherInfo, "7-8");
}

// The sample world has nothing that is made of pieces.
TEST_F(Game, PiecesAreStackedAsEachShopHasIt) {
    expectMissing({"emiItem"});
    // Heights are divided by unitHeight and rounded to thousandths, so the numbers don't depend on
    // the last bits of a float.
    const auto heightsIn = [](int shop, const std::vector<std::string>& pieces, bool plated) {
        g_game_stage = shop;
        std::vector<int> thousandths;
        const auto item = createIcecrea(pieces, plated);
        for (const auto& piece : item->children())
            thousandths.push_back(int(std::lround(piece->position().y / unitHeight() * 1000)));
        return thousandths;
    };
    EXPECT_THAT(heightsIn(5, {"142", "143", "152", "144"}, false), ElementsAre(75, 50, 100));
    EXPECT_THAT(heightsIn(12, {"262", "260", "250", "261"}, false), ElementsAre(30, 20, testing::AnyOf(26, 27)));
    EXPECT_THAT(heightsIn(12, {"262", "260", "250", "261", "251"}, true), ElementsAre(-160, -80));
    EXPECT_THAT(heightsIn(103, {"442", "433", "434", "438", "440"}, true), ElementsAre(50, 26, 26));
}

}  // namespace
