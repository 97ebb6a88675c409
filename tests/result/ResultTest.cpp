// The banner before a level, and the result after it.
#include "data/StoryTasks.h"
#include "data/level/PlayerLevels.h"
#include "engine/base/Clock.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "hub/MainScene.h"
#include "levelui/result/ResultLayout_UI.h"
#include "net/models/PetModel.h"
#include "support/Level.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int Timed = 12, Counted = 13;  // levels of the first shop: 70 seconds, 10 guests

struct Banner : Level {
    std::string textOf(std::string_view path) const { return node<Label>(path).text(); }

    // The seconds until it has gone.
    float watch(int number) {
        // The clock is read before the first step, so its 0.1 seconds count too. That step lets
        // the shield come up; without it the wait could find no shield and end before the banner
        // had begun.
        gallery::openLevel(1, number);
        const double began = director::time();
        play(0.1f);
        until([] { return !level().find("myLayout/shieldLayer"); });
        return float(director::time() - began);
    }
};

TEST_F(Banner, TellsGoalLimitAndRuleWhileTheLevelWaits) {
    playIn(English);
    define(1, 21).targetNum = 1;  // the first star's goal goes before it
    gallery::openLevel(1, 21);
    play(2);
    EXPECT_EQ(textOf("conditionLabel2"), "365");
    EXPECT_EQ(textOf("timeNumLabel"), "80");
    EXPECT_TRUE(shows("startBannerLayout/specialConditionIcon"));
    // Now 3.5 seconds have passed, less than the 3.793 that a plain banner stands in the test
    // below, so the level's clock must still rest. At 4.5 seconds it must run and the banner be
    // gone.
    play(1.5f);
    EXPECT_FALSE(level().isScheduled("timeOut"));
    play(1);
    EXPECT_TRUE(level().isScheduled("timeOut"));
    EXPECT_THAT(node("myLayout").children(), IsEmpty());

    define(1, 21).failType = "3,4";
    gallery::openLevel(1, 21);
    play(1);
    EXPECT_FALSE(shows("specialConditionLabel"));
}

// Each row measures how long the banner stands. The limit holds the bonuses even when no skill is
// shown: 200002 turns 70 seconds into 80 either way. Skills don't add up their time, as 200002
// takes 2.96 seconds more both alone and beside 200005.
TEST_F(Banner, ShowsOneSkillAndAppliesEachOnce) {
    struct Case {
        int level;
        const char *pets, *outfit;
        bool shown;
        int limit;
        float longer;
    };
    // In the counted rows 200002 leaves the limit alone. Outfit 102 brings one guest, so 200008
    // brings two, 10 + 1 + 2 = 13, and 200007 one more, 14.
    for (const Case& c : {Case{Timed, "0", "102", true, 70, 0},
                          {Timed, "200002", "100", true, 80, 2.96f},
                          {Timed, "200002,200005", "100", true, 80, 2.96f},
                          {Timed, "200002,200006", "100", false, 80, 0},
                          {Timed, "200008,200010", "100", true, 70, 4.96f},
                          {Counted, "200002,200009", "100", true, 10, 2.96f},
                          {Counted, "200007,200008", "102", true, 14, 4.96f},
                          {Counted, "200008", "102", false, 13, 0.96f}}) {
        SCOPED_TRACE(c.pets);
        g_player_usingPet = c.pets, g_player_usingSkin = c.outfit;
        // Sets the flag anew for the ids from 200000 to 200010, so that no row inherits what an
        // earlier one left.
        for (int pet = 200000; pet <= 200010; ++pet)
            PetModel::getInstance()->setPlaySkillAnim(std::to_string(pet), c.shown);
        EXPECT_NEAR(watch(c.level), 3.793f + c.longer, 0.1f);
        EXPECT_EQ(g_game_limitRemains, c.limit);
        EXPECT_TRUE(c.level == Timed || level().customerTotal == c.limit);
        EXPECT_THAT(node("myLayout").children(), IsEmpty());
    }
}

// Puts the result window over a level that nobody has played. The outcome goes into the globals
// first and the window is made afterwards, so a test states in setup how the level ended.
struct Result : Banner {
    // As if the server had judged it so.
    void settle(
        int number, int stars, const std::function<void()>& setup = [] {}) {
        gallery::openLevel(1, number);
        play(0.6f);
        // Taken away after 0.6 seconds, long before it would go by itself, so the times in the
        // tests run from the window and not from the banner.
        level().removeChild("myLayout");
        g_game_finishStar = stars, g_earnedCoins = 350;
        g_game_getToolNum = g_game_getTileID = "0";
        g_game_resulrCreate = stars > 0 ? Pending::Nothing : Pending::LoseWindow;
        // Runs after the defaults, which it may overwrite, and before the window is made, so that
        // the window finds the values it leaves.
        setup();
        const auto window = ResultLayout_UI::create(stars > 0);
        window->setPosition(visibleSize().center());
        level().addChild(window, 999999, ResultLayout_UI::Name);
    }
    // Levels count from 1 and the list from 0. A number of 0 becomes a huge index, for which at
    // throws instead of reading outside the list.
    static PlayerStageLvlInfo& record(int number) { return *g_playerStageLvlInfos.at(size_t(number - 1)); }
};

// The 350 earned coins already hold the combo's 50, so the window begins at 300 and +50 and counts
// to 350 and +0. The balance holds them as well: after closing it reads 1350 - 350 = 1000 and is
// back at 1350 when the coins have flown.
TEST_F(Result, CountsTheComboIntoTheCoinsAndFliesThemToTheBalance) {
    settle(Timed, 2,
           [] { g_comboReward = 50, g_player_currency = 1350, g_game_getToolNum = "2", g_game_getTileID = ""; });
    play(1.6f);
    EXPECT_EQ(textOf("tipsLabelg"), "300");
    EXPECT_EQ(textOf("coinAddLabel/createLabel1"), "+50");
    play(1.3f);
    EXPECT_EQ(textOf("tipsLabelg"), "350");
    EXPECT_EQ(textOf("coinAddLabel/createLabel1"), "+0");
    EXPECT_TRUE(shows("SettlementLayout/starSpr1") && !shows("SettlementLayout/starSpr2") && !shows("tileSprtile"));
    EXPECT_EQ(record(Timed + 1).unlocked, 1);

    tap("SettlementLayout/closeBtn");
    EXPECT_EQ(textOf("ResLayout/goldLabel"), "1000");
    // Tapped while the coins are on their way. Neither button may start a level now, which the
    // empty list of 301 requests and the unchanged level number show below.
    tryTap("playAgainBtn");
    tryTap("successLayout/continueBtn");
    play(1.2f);
    EXPECT_EQ(textOf("ResLayout/goldLabel"), "1350");
    EXPECT_EQ(textOf("ResLayout/woodLabel"), std::to_string(g_player_tool));
    EXPECT_THAT(sent(301), IsEmpty());
    EXPECT_EQ(g_game_lvl, Timed);
}

TEST_F(Result, AHardReplayShowsOnlyTheFourthStar) {
    for (const int stars : {3, 4}) {
        settle(Timed, stars, [] { g_game_enterType = Entry::Hard; });
        play(2.5f);
        // Star pictures count from 0, so index 3 is the fourth star.
        EXPECT_EQ(shows("SettlementLayout/starSpr3"), stars == 4);
        EXPECT_FALSE(shows("SettlementLayout/starSpr0") || shows("SettlementLayout/starSprn2"));
    }
}

TEST_F(Result, ALostLevelMarksTheRuleThatWasBroken) {
    // Three entries make three icons, even x, which is no number. The guest who left breaks rule
    // 4, so the second icon alone carries the failure picture.
    define(1, 11).failType = "3,4,x";
    g_openTaskUnlockStatus = false;
    settle(11, 0, [] { g_game_getFail = Fail::CustomerLeft, g_game_finishNum = 4; });
    play(1);
    EXPECT_EQ(textOf("finishLabel") + textOf("finishLabel2"), "4/9");  // of a level without star goals
    std::vector<bool> crossed;
    for (const auto& part : node("successLayout").children()) {
        if (part->name() == "finiishIcon")
            crossed.push_back(static_cast<Sprite&>(*part).frame() == frames::picture("ResultLayout_UI_failIcon.png"));
    }
    EXPECT_THAT(crossed, ElementsAre(false, true, false));
    tryTap("lvuUpBtn");
    EXPECT_FALSE(scene().child("UpgradeLayout"));
}

TEST_F(Result, ALostLevelShowsNoCoinsThatAPetFoundInTheLastOne) {
    g_player_usingPet = "200004", g_game_petAddGold = 30;
    // The line of pet 200004 hangs on g_game_petAddGold. It must be there first, or the empty list
    // at the end would prove nothing.
    ASSERT_EQ(getPetBuff().size(), 1u);
    settle(11, 0, [] {});
    EXPECT_THAT(getPetBuff(), IsEmpty());
}

TEST_F(Result, TheTownIsAskedForUntilItComes) {
    settle(Timed, 0);
    play(1);
    // A town made this very moment holds off the next one, so after two seconds there is still
    // none. It must come within two more without another tap.
    MainScene::lastTimeCreate = director::time();
    tap("SettlementLayout/closeBtn");
    play(2);
    EXPECT_FALSE(MainScene::running());
    until([] { return MainScene::running(); }, 2);
}

// The player taps for another try and leaves at once. The level still starts when the reply is
// late or lost; a refusal lets the leaving stand and leads to town.
TEST_F(Result, WhoHasPaidForAnotherTryGetsItThoughTheyLeave) {
    server().player().set("level1-11", "3-1-1110-350");
    for (const auto& [fate, goesTo] : {std::pair{"late 1", "gameScene"},
                                       {"late 6", "gameScene"},
                                       {"refused no", "MainScene"},
                                       {"lost", "gameScene"}}) {
        SCOPED_TRACE(fate);
        server().player().set("stamina", 3);
        settle(Timed, 3);
        play(3);
        server().command(std::string("next 301 ") + fate);
        tap("playAgainBtn");
        tap("SettlementLayout/closeBtn");
        until([] { return !scene().find("ResultLayout_UI") && !director::inTransition(); }, 36);
        EXPECT_EQ(scene().name(), goesTo);
        // Moves the last town far into the past, so that it doesn't hold off the one of the next
        // round.
        MainScene::lastTimeCreate = -1000;
    }
}

TEST_F(Result, AVideoPaysForNoOtherLevel) {
    g_game_adsStamina = true;  // its start was never answered
    settle(Timed, 1);
    play(3);
    server().command("next 301 refused no");
    tap("playAgainBtn");
    play(1);
    EXPECT_TRUE(shows("energyLackWindow"));
}

// The pet's three diamonds are already in the server's 13; adding them again would make 16. After
// five seconds the settlement panel is still held back, and four seconds later the line for the
// diamonds is there.
TEST_F(Result, TheDiggingPetComesFirstAndItsDiamondsCountOnce) {
    g_player_usingPet = "200000", g_player_diamond = 10;
    settle(Timed, 3, [] { g_game_petAddDiamond = 3; });
    play(1);
    g_player_diamond = 13;  // the server tells them meanwhile
    play(4);
    EXPECT_EQ(textOf("ResultLayout_UI/diamondLabel"), "13");
    EXPECT_FALSE(scene().find("ResultLayout_UI/SettlementLayout"));
    play(4);
    EXPECT_TRUE(sees("钻石+3"));
    EXPECT_EQ(g_player_diamond, 13);
}

TEST_F(Result, AnAdThatTheServerOrdersLeavesTheWindowFreeWhenItEnds) {
    settle(Timed, 1, [] {});
    g_messageReceived.push_back("9701:1:u:s:0:40");
    play(1);
    EXPECT_TRUE(shows("AdsTestLayout"));
    play(8);
    tap("SettlementLayout/closeBtn");
    play(3);
    EXPECT_EQ(scene().name(), "MainScene");
}

TEST_F(Result, EndlessStaminaRunsOutWhileItStands) {
    server().player().set("endlessUntil", int64_t(wallclock::now()) + 65);
    settle(Timed, 1, [] { g_endLess_power = true, g_endLess_staminaRemainTime = 65000; });
    g_messageReceived.push_back("9651:1:u:s:8");
    server().command("next 301 lost");
    play(0.2f);
    EXPECT_EQ(g_maxStamina, 8);
    // No button has been tapped, yet the request for level 12 of shop 1 is out, and there is just
    // one.
    EXPECT_THAT(sent(301), ElementsAre("301:1:12"));
    // Minutes are rounded up: 65 seconds read as 2 minutes, and some 7 seconds later the remaining
    // 58 as 1.
    EXPECT_EQ(textOf("ResLayout/staminaLabel"), "2分钟");
    play(7);
    EXPECT_EQ(textOf("ResLayout/staminaLabel"), "1分钟");
    until([] { return !g_endLess_power; }, 62);
    EXPECT_TRUE(shows("ResLayout/EnergyLabelLayout") && !shows("ResLayout/EnergyLabel"));
}

// The point that was won makes 2 + 1 = 3. The next was due in 610 seconds; after three of them 607
// remain, which rounded up to minutes gives 11.
TEST_F(Result, AWonStaminaPointCountsAtOnceAndTheNextComesInItsTime) {
    settle(Timed, 1, [] {
        g_game_isGetStamina = true;
        g_player_stamina = 2, g_maxStamina = 5, g_player_nextStaminaRestoreSec = 610;
    });
    play(3);
    EXPECT_EQ(g_player_stamina, 3);
    tap("SettlementLayout/closeBtn");
    EXPECT_EQ(textOf("ResLayout/staminaLabel"), "11分钟");
}

TEST_F(Result, EachBalanceHasABoxOfItsOwn) {
    settle(Timed, 1, [] { g_player_currency = 1350, g_player_diamond = 7, g_player_tool = 9; });
    play(3);
    auto& window = node<ResultLayout_UI>("ResultLayout_UI");
    for (const auto& [type, amount] : {std::pair{ResultLayout_UI::Coins, "1350"}, {ResultLayout_UI::Tools, "9"}}) {
        window.createResLayout(type, 1);
        EXPECT_EQ(textOf("ResLayout/goldLabel"), amount);
        EXPECT_FALSE(shows("ResLayout/addBtn") || shows("ResLayout/woodLabel"));
    }
    // The second argument changes what the add button does: with 1 it brings up tips, without it
    // the shop.
    window.createResLayout(ResultLayout_UI::Diamonds, 1);
    tap("ResLayout/addBtn");
    EXPECT_TRUE(shows("TipsLayout"));
    window.removeChild("ResLayout");
    window.createResLayout(ResultLayout_UI::Diamonds);
    EXPECT_EQ(textOf("ResLayout/goldLabel"), "7");
    tap("ResLayout/addBtn");
    play(1);
    EXPECT_TRUE(shows("ShopLayout_Pos"));
}

TEST_F(Result, SpinningCoinsGatherWhereTheyAreWanted) {
    settle(Timed, 1);
    auto& window = node<ResultLayout_UI>("ResultLayout_UI");
    window.goldFlyAction({100, 200});
    play(1.3f);
    // Positions are compared exactly, so a coin that is still on its way doesn't count.
    const auto isThere = [](const auto& part) {
        return part->name() == "goldIcon" && part->position() == Vec2{100, 200};
    };
    EXPECT_EQ(std::ranges::count_if(window.children(), isThere), 8);
}

// One star must not lower the three on record, nor the next level's 2, yet the game moves on from
// level 5 to 6. From level 40 it goes no further.
TEST_F(Result, RecordsOnlyRiseAndTheLastLevelTellsOfHardModeOnce) {
    g_game_lvl = 5, record(5).stars = 3, record(6).unlocked = 2;
    advanceAfterDoubleReward(1);
    EXPECT_EQ(std::tuple(record(5).stars, record(6).unlocked, g_game_lvl), std::tuple(3, 2, 6));
    g_game_lvl = 40;
    for (const int window : {OpenLayout::HardLevelTips, OpenLayout::None}) {
        advanceAfterDoubleReward(2);
        EXPECT_EQ(std::exchange(g_openSpecificLayout, 0), window);
    }
    EXPECT_EQ(g_game_lvl, 40);
}

TEST_F(Result, AStoryTaskThatIsDueCallsThePlayerToTown) {
    g_game_lvl = 4, g_player_allStars = 7, g_storyTaskList = "9,77";
    const auto task = std::make_shared<StoryTaskGeneralInfo>(StoryTaskGeneralInfo{.ID = 77});
    g_allStoryTaskInfos = {task};
    // Level 4 fits 1-4 but not 1-5, and a detail without its level part isn't due. For condition 8
    // the 7 stars and the 2 passed in make 9, which reaches 9 but not 10.
    for (const auto& [condition, detail, due, inChooser] : {std::tuple{"5", "1-4", true, false},
                                                            {"5", "1-5", false, false},
                                                            {"5", "1", false, false},
                                                            {"6", "mainScene", true, false},
                                                            {"20", "choosePartLayout", true, true},
                                                            {"6", "choosePartLayout-1-4", true, true},
                                                            {"6", "choosePartLayout-1", false, false},
                                                            {"8", "9", true, false},
                                                            {"8", "10", false, false},
                                                            {"11", "mainScene", false, false}}) {
        task->triggerCondition = condition, task->triggerDetail = detail;
        EXPECT_EQ(haveGuideInMainScene(2), due) << detail;
        // Cleared after each row, or a chooser asked for once would count for the rows after it.
        EXPECT_EQ(std::exchange(g_touchOpenStageChooseLvlLayout, false), inChooser) << detail;
    }
}

TEST_F(Result, BonusLinesFollowTheKindOfLevel) {
    using Line = BuffDetail;
    g_player_usingPet = "200002,200005,200004", g_player_usingSkin = "102", g_game_skinAddGold = 7,
    g_game_petAddGold = 0;
    // A timed level takes the 10 seconds of 200002 and not the patience of 200005; counted guests
    // turn that around. Pet 200004 has no line until its coins rise above 0.
    g_game_limitType = Limit::Time;
    EXPECT_THAT(getPetBuff(), ElementsAre(Line{"200002", "addTime", 10}));
    EXPECT_THAT(getClothBuff(), ElementsAre(Line{"102", "addCoin", 7}, Line{"102", "addPatience", 2}));
    g_game_limitType = Limit::Customers, g_game_petAddGold = 120;
    EXPECT_THAT(getPetBuff(), ElementsAre(Line{"200005", "addPatience", 2}, Line{"200004", "addCoin", 120}));
    EXPECT_EQ(getClothBuff().at(1), (Line{"102", "addCustomer", 1}));
}

}  // namespace
