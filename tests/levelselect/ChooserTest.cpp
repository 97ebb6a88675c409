/*
 * Plays the level chooser and the random challenge by taps on named nodes and checks what is sent,
 * shown and paid. Most tests write the server's replies themselves, as text with fields between
 * colons: request 301 is answered by 3011, where a 1 in the second field grants and a 0 refuses.
 * One fixture talks to a development server instead and compares both sides' balances. Much of the
 * state lies in globals, so a test sets them before it opens the window that reads them, then
 * taps, answers and lets time run before it looks.
 */
#include "data/ActivityButtons.h"
#include "desktop/DesktopActivity.h"
#include "engine/base/Clock.h"
#include "engine/base/Missing.h"
#include "engine/system/Settings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Prices.h"
#include "frame/services/AdManager.h"
#include "frame/services/Payments.h"
#include "hub/MainScene.h"
#include "level/gameScene.h"
#include "levelselect/ChoosePartLayout_UI.h"
#include "levelselect/RandomChallengeLayout_UI.h"
#include "levelselect/Shop.h"
#include "support/ServedGame.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

template <class Base>
struct AtTheShop : Base {
    AtTheShop() {
        Base::playIn(Base::English);
        standBeforeTheShop();
        loadPriceTables();
    }

    ChoosePartLayout_UI& openChooser(int tab = 0) {
        g_choosePartClassifyBtnIndex = tab;
        return Base::template open<ChoosePartLayout_UI>();
    }
    void openChallenge() {
        g_randomChallengeStageInfo = {std::make_shared<stageLvlInfoClass>(sampleLevel(1))};
        g_randomChallengeStageInfo[0]->failType = "3,x,5";
        Base::template open<RandomChallengeLayout_UI>();
    }
    std::string textOf(std::string_view path) const { return Base::template node<Label>(path).text(); }
    static bool isInLevel() { return dynamic_cast<gameScene*>(runningScene()); }
    static void offerAds() {
        startDesktopActivity();
        for (const int place : {AdManager::Stamina, AdManager::MysteryGift})
            AdManager::getInstance()->fillAdData(place, "network");
        AdManager::getInstance()->setRestTimes(10);
    }
};

struct Chooser : AtTheShop<Game> {
    std::vector<std::string> sent(int id) {
        std::vector<std::string> found;
        for (const std::string& request : server().requests) {
            // atoi stops at the first colon, so 301:1:6 gives 301 and the whole id is compared,
            // not a prefix.
            if (std::atoi(request.c_str()) == id) found.push_back(request);
        }
        return found;
    }
    // Any frame lifts the link's own guard against touches, also one that isn't the reply.
    void hearSomethingElse() { server().answer("20021:1"); }
    // The start is asked for even at 0 stamina; it's the server's refusal that brings up
    // energyLackWindow, in which the stamina tests then go on.
    void refuseStart() {
        g_player_stamina = 0;
        tap("beginBtn");
        server().answer("3011:0:u:1:no stamina");
    }
};

using Challenge = Chooser;

struct ServedChooser : AtTheShop<VeteranGame> {
    // Both sides must start from the same balances, or the comparisons would fail before a
    // purchase. Coins go the other way, from the server to the game.
    ServedChooser() {
        server().player().set("currency1", g_player_currency);
        server().player().set("diamonds", g_player_diamond);
        g_player_gold = int(server().player().number("coins"));
    }
    void expectTheServersBalances() {
        play(1);
        const devserver::Player& player = server().player();
        EXPECT_EQ(g_player_currency, player.number("currency1"));
        EXPECT_EQ(g_player_diamond, player.number("diamonds"));
        EXPECT_EQ(g_player_gold, player.number("coins"));
        EXPECT_EQ(g_player_stamina, player.number("stamina"));
        EXPECT_EQ(g_currentStage_MaterialStr, player.text("materials1"));
        EXPECT_EQ(g_currentStage_MachineStr, player.text("machines1"));
        EXPECT_EQ(g_currentStage_DishList, player.text("dishes1"));
    }
};

}  // namespace

// --- Levels -------------------------------------------------------------------------------------------------------

TEST_F(Chooser, SaysWhyALevelIsShutAndLeadsToStars) {
    // One star short of the 12 that createPart8 asks for. Parts count from 0, so that is level 9;
    // its stars are looked at before the missing win of level 8, while createPart6, level 7, fails
    // on the win of level 6.
    g_player_allStars = 11;
    g_allStageLvlInfos[5]->rewardTile = g_allStageLvlInfos[7]->rewardTile = "1020";
    g_player_stageRankInfo = {
        std::make_shared<choosePartRankInfo>(choosePartRankInfo{1, 6, "a-900-Ann,b-850-Bo,c-800-Cy,d-10-Di"})};
    openChooser();
    EXPECT_EQ(g_game_lvl, 6);
    EXPECT_TRUE(sees("Cy"));
    EXPECT_FALSE(sees("Di"));

    tap("createPart6");
    EXPECT_TRUE(sees("Win the previous level first."));
    tap("createPart8");
    EXPECT_EQ(textOf("unlockNewPartWindow/numLabel1") + textOf("unlockNewPartWindow/numLabel2"), "11/12");
    tap("getBtn");
    EXPECT_EQ(g_game_lvl, 3);
    EXPECT_TRUE(sees("Level 3"));
}

TEST_F(Chooser, SendsThePlayerToAnotherShopWhenThisOneHasNoStarsLeft) {
    // Shop 1 has three stars in each of its 8 passed levels, and level 9 is shut, so the stars
    // still to be won are in level 2 of shop 14, passed with 1. The chooser closes and leaves
    // shop, level and map tile in globals.
    g_playerStageLvlInfos.clear();
    passLevels(14, {3, 1});
    passLevels(1, std::vector<int>(8, 3));
    g_player_allStars = 11;
    openChooser();
    tap("createPart8");
    tap("getBtn");
    EXPECT_FALSE(shows("ChoosePartLayout_UI"));
    EXPECT_EQ(std::tuple(g_game_stage, g_game_lvl, g_mapLayout_autoMove_tileID),
              std::tuple(14, 2, levels::shopTile(14)));
    EXPECT_TRUE(g_touchOpenStageChooseLvlLayout);
}

TEST_F(Chooser, StartsOneLevelWithThePropsInTheirOrder) {
    openChooser();
    tap("createItem1/itemBtn");  // none left of this one
    tap("ShopLayout_Pos/content/closeBtn");
    play(0.5f);
    // The second tap on createItem3 takes it back, so slots 2 and 0 remain, in the order of the
    // taps: 100007, then 100003.
    for (const char* slot : {"createItem2", "createItem3", "createItem0", "createItem3"})
        tryTap(slot + std::string("/itemBtn"));  // quickly, but each in its own place
    tap("beginBtn");
    // With the link's guard gone, the chooser's own wait has to stop the second start, and the tap
    // on another part mustn't change the level that is started.
    hearSomethingElse();
    tap("beginBtn");
    tap("createPart3");
    EXPECT_THAT(sent(301), ElementsAre("301:1:6"));

    // The last field tells who pays: 0 takes one stamina, from 5 to 4, and 1 leaves it to the pet.
    server().answer("3011:1:u:1:0");
    play(1);
    EXPECT_TRUE(isInLevel());
    EXPECT_THAT(g_itemChoosenVec, ElementsAre(100007, 100003));
    EXPECT_THAT(sent(991), ElementsAre("991:100007-1,100003-1"));
    EXPECT_EQ(std::tuple(g_player_stamina, g_game_enterType, settings::getInt("ulastPlayLvl")), std::tuple(4, 0, 6));
    EXPECT_FALSE(settings::has("hardLvl"));
}

TEST_F(Chooser, OffersNoWayToAnotherLevelWhileAStartIsOut) {
    g_player_allStars = 11;
    openChooser();
    tap("beginBtn");
    hearSomethingElse();
    tap("createPart8");
    EXPECT_FALSE(shows("unlockNewPartWindow"));
}

TEST_F(Chooser, IsLeftOnlyWhenNobodyHasPaidForALevel) {
    // Each window is closed while its start is unanswered. A grant that comes afterwards must
    // still lead into the level, since it's paid for; closing at once would lose it.
    const struct {
        const char* name;
        std::function<void()> open;
        const char* close;
    } windows[] = {{"chooser", [this] { openChooser(); }, "choosePartLayout/closeBtn"},
                   {"challenge", [this] { openChallenge(); }, "randomChallenge/closeBtn"},
                   {"next level", [] { ChoosePartLayout_UI::popupContinueLayout(1, 4), play(1.5f); },
                    "choosePartLayout/closeBtn"}};
    for (const auto& [name, open, close] : windows) {
        SCOPED_TRACE(name);
        director::replaceScene(Scene::create());
        play(1);
        open();
        tap("beginBtn");
        hearSomethingElse();
        tap(close);
        play(1);
        server().answer("3011:1:u:1:0");
        play(1);
        EXPECT_TRUE(isInLevel());
    }

    director::replaceScene(Scene::create());
    play(1);
    openChooser();
    tap("beginBtn");
    hearSomethingElse();
    tap("choosePartLayout/closeBtn");
    EXPECT_TRUE(shows("ChoosePartLayout_UI"));
    // The tap on closeBtn was put off, not lost: once the refusal is in, the window goes without a
    // second tap.
    server().answer("3011:0:u:1:no stamina");
    play(1);
    EXPECT_FALSE(shows("ChoosePartLayout_UI") || shows("leavingWait"));
    EXPECT_TRUE(hubIsIn());
}

TEST_F(Chooser, StartsOnlyAfterTheScreenAd) {
    offerAds();
    AdManager::getInstance()->fillAdData(AdManager::AroundLevels, "network");
    g_player_allStars = 200;  // beginners see none
    // An hour on, an ad is due. The assertion makes sure of it, since without an ad the test would
    // prove nothing.
    wallclock::advance(3600);
    ASSERT_TRUE(AdManager::getInstance()->shouldEnterGameAdPlay());
    openChooser();
    tap("beginBtn");
    server().answer("3011:1:u:1:0");
    play(1);
    // Stamina is taken when the start is granted, before the ad ends, and it's still 4 once the
    // level is in: nothing is paid twice.
    EXPECT_EQ(std::pair(isInLevel(), g_player_stamina), std::pair(false, 4.f));
    tryTap("choosePartLayout/closeBtn");
    play(8);  // the gift that follows isn't on sale, and closes by itself
    EXPECT_EQ(std::pair(isInLevel(), g_player_stamina), std::pair(true, 4.f));
}

TEST_F(Chooser, CanStartAgainAfterAnOddReplyAndLetsThePetPay) {
    openChooser();
    // The first two lack fields and the third has a 7 for the payer; each must free the button for
    // the next tap. The check at the head of the loop judges the reply before. With the last one
    // the pet pays, so stamina stays at 5.
    for (const char* reply : {"3011", "3011:1:u:1", "3011:1:u:1:7", "3011:1:u:1:1"}) {
        EXPECT_FALSE(isInLevel()) << reply;
        tap("beginBtn");
        server().answer(reply);
        play(0.5f);
    }
    for (int second = 0; second < 10 && !isInLevel(); ++second) play(1);
    EXPECT_TRUE(isInLevel());
    EXPECT_EQ(g_player_stamina, 5);
    EXPECT_THAT(sent(991), IsEmpty());
}

TEST_F(Chooser, ExplainsALevelsTermsWhileTheFingerStays) {
    g_goalTraitInfoCls = {std::make_shared<goalTraitInfo>(goalTraitInfo{1, "Serve things: "})};
    openChooser();
    for (const auto& [part, words] :
         {std::pair{"createLimit", "90"}, {"failLogo", "guest"}, {"goalBase[2]", "Serve things: 12"}}) {
        bool wasTold = false;
        // hold returns after the finger is up, when the hint is gone, so the look is scheduled for
        // 0.3 into the 0.5 of the hold. The init-capture copies words because a structured binding
        // can't be captured directly before C++20.
        scene().scheduleOnce("look", 0.3f, [&, words = words](float) { wasTold = sees(words) && shows("wordLabel"); });
        hold(part, 0.5f);
        EXPECT_TRUE(wasTold) << part;
        EXPECT_FALSE(shows("infoWindow") || shows("goalTraitInfoWindow"));
    }
}

TEST_F(Chooser, AsksOnlyForTheFourthStarInHardMode) {
    // With three stars everywhere the chooser goes back to level 1 and enters it with type 1. It
    // shows the 500 that the fourth star asks for and not the 300.
    passLevels(1, std::vector<int>(LevelsPerShop, 3));
    openChooser();
    EXPECT_TRUE(shows("createPart0/starSpr3"));
    EXPECT_TRUE(sees("x500"));
    EXPECT_FALSE(sees("x300"));
    tap("beginBtn");
    server().answer("3011:1:u:1:0");
    play(1);
    EXPECT_EQ(g_game_enterType, 1);
    EXPECT_EQ(settings::getText("hardLvl"), "u:1-1");
}

TEST_F(Chooser, KeepsChosenPropsWhenTheirCountsChangeButNotOnAnotherLevel) {
    openChooser();
    tap("createItem0/itemBtn");
    // The new count comes in by the event while another prop is chosen. The slots are brought up
    // to date without losing that choice; a change of level clears it.
    g_totalItems += ",100002-7";
    dispatchEvent(Events::ItemChange);
    play(1);
    EXPECT_EQ(textOf("createItem1/limitNumLabel"), "7");
    EXPECT_TRUE(shows("createItem0/chooseSpr"));
    tap("createPart3");
    EXPECT_FALSE(shows("createItem0/chooseSpr"));
}

TEST_F(Chooser, KeepsTabsShutUntilTheStoryOpensThemAndLeavesNothingBehind) {
    g_playerUnlockTaskList = {"1003"};
    expectNothingLeftBy([&] {
        openChooser();
        tap("createClassify1/classifyBtn");
        EXPECT_TRUE(shows("partInfoLayout"));
        tap("createClassify2/classifyBtn");
        EXPECT_TRUE(sees("Juicer"));
        tap("choosePartLayout/closeBtn");
        EXPECT_TRUE(hubIsIn());
    });
}

// No tab leads there, only a guide.
TEST_F(Chooser, SellsNothingOnThePracticePageYet) {
    openChooser(ChoosePartLayout_UI::ExerciseTab);
    tap("createAbility1");
    tap("levelUpBtn");
    tap("abilityUpSecondWindow/getBtn");
    EXPECT_TRUE(sees("This isn't open yet."));
    EXPECT_FALSE(shows("abilityUpSecondWindow"));
}

// --- Stamina ------------------------------------------------------------------------------------------------------

TEST_F(Chooser, SellsStaminaAtTodaysPriceThreeTimes) {
    // The price rises with the number bought today: 60, 80, 120. At 59 the lack shows before a
    // request is sent.
    g_player_diamond = 59;
    openChooser();
    refuseStart();
    tap("diamondBaseBtn");
    EXPECT_THAT(sent(963), IsEmpty());
    tap("diamondLackWindow/closeBtn");

    g_player_diamond = 60 + 80 + 120;
    // The refused purchase costs nothing, so 260 diamonds pay for exactly three. After the third
    // the button does nothing even with 500 left: four requests, not five.
    for (const char* reply : {"9631:0:u:0:closed", "9631:1:u:1:5", "9631:1:u:2:5", "9631:1:u:3:5"}) {
        refuseStart();
        tap("diamondBaseBtn");
        server().answer(reply);
    }
    EXPECT_EQ(std::pair(g_player_diamond, g_player_stamina), std::pair(0, 5.f));
    g_player_diamond = 500;
    refuseStart();
    tryTap("diamondBaseBtn");
    EXPECT_EQ(sent(963).size(), 4);
}

TEST_F(Chooser, TakesARaisedStaminaCapOnlyWhereItIsANumber) {
    openChooser();
    refuseStart();
    for (const char* reply : {"9651:0:u:1:9", "9651:1:u:1:8", "9651:1:u:1:x"}) server().answer(reply);
    EXPECT_EQ(g_maxStamina, 8);
    EXPECT_FALSE(shows("energyLackWindow"));
}

TEST_F(Chooser, StartsWithoutStaminaAfterAVideo) {
    offerAds();
    openChooser();
    refuseStart();
    g_ads_staminaRemainTime = 125;
    play(1);
    EXPECT_EQ(textOf("watchBtnLabel"), "00:02:05");
    tap("watchBtn");
    play(6);
    EXPECT_TRUE(isInLevel());
    // The video replaces the payment: the one 301 is the refused one, no second is sent, and
    // stamina stays at 0.
    EXPECT_EQ(std::pair(g_player_stamina, sent(301).size()), std::pair(0.f, size_t(1)));
}

TEST_F(Chooser, TakesNoVideoThatWasWatchedAtAResult) {
    g_game_adsStamina = true;
    openChooser();
    refuseStart();
    play(1);
    EXPECT_TRUE(shows("energyLackWindow") && !isInLevel());
}

TEST_F(Chooser, SellsTheStaminaGiftOnlyThroughAProviderAndAtThePriceThatItShows) {
    settings::setText("upStaminaDate", "0");
    openChooser();
    refuseStart();
    tap("oriPriceBg");
    play(1.1f);
    EXPECT_TRUE(sees("Purchases aren't available here."));
    EXPECT_FALSE(shows("popupStaminaUpAnimLayout"));

    std::vector<std::string> products;
    // Calls paid for the second purchase only. The first stays open, like one that was given up,
    // and mustn't block another.
    paymentProvider = [&](const std::string& product, const std::function<void()>& paid) {
        products.push_back(product);
        if (products.size() == 2) paid();
    };
    tap("oriPriceBg");
    // Half an hour later the reduced price is gone, and the product asked for has to change with
    // it.
    director::step(1800);
    play(0.1f);
    EXPECT_FALSE(shows("curPrice"));
    tap("oriPriceBg");
    EXPECT_THAT(products, ElementsAre("sampleStaminaHalf", "sampleStamina"));
    hearSomethingElse();
    play(1.5f);
    EXPECT_TRUE(shows("popupStaminaUpAnimLayout"));
    play(2);
    EXPECT_FALSE(shows("energyLackWindow"));
}

TEST_F(Chooser, OffersTheMysteryGiftUntilItIsTaken) {
    offerAds();
    g_playerUnlockTaskList.push_back("1016");
    // The gift needn't come at the first opening, so the chooser is opened up to 20 times, over an
    // emptied scene and with the flag raised again.
    for (int opening = 0; opening < 20 && !shows("specialGfitLayout"); ++opening) {
        scene().removeAllChildren();
        g_ad_couldMysteryGiftShow = true;
        openChooser();
    }
    tap("adbtn");
    play(6);
    EXPECT_EQ(sent(501).size(), 1);
    EXPECT_FALSE(shows("specialGfitLayout") || g_ad_couldMysteryGiftShow);
}

// --- Upgrades -----------------------------------------------------------------------------------------------------

TEST_F(Chooser, PaysForEachUpgradeThatTheServerGrantsAndForNoOther) {
    g_player_currencyInfo.clear();
    openChooser(ChoosePartLayout_UI::MaterialTab);
    tap("lvlUpBtn");
    server().answer("3201:0:u:1:no");
    // The refusal has freed the button, so this tap sends again. That request stays unanswered,
    // and the third tap sends none, though the link itself would let it through.
    tap("lvlUpBtn");
    hearSomethingElse();
    tap("lvlUpBtn");
    EXPECT_THAT(sent(320), ElementsAre("320:1:1:2", "320:1:1:2"));

    tap("createClassify2/classifyBtn");
    tap("lvlUpBtn");
    hearSomethingElse();
    // The replies come when another tab is open, and the first belongs to the tab before last.
    // Each must still charge its own price: 450 less 60 for the material, then less 100 for the
    // machine.
    tap("createClassify0/classifyBtn");
    server().answer("3201:1:u:1:1:1:1-2,2-1");
    EXPECT_EQ(g_player_currency, 450 - 60);
    server().answer("3211:1:u:1:1:12:12-1-2");
    takeShopProgress();
    EXPECT_EQ(g_player_currency, 450 - 60 - 100);
    tap("createClassify1/classifyBtn");
    EXPECT_EQ(textOf("materialUpInfoLayout/btnLabel"), "120");
}

TEST_F(ServedChooser, KeepsEveryBalanceThatOfTheServer) {
    openChooser(ChoosePartLayout_UI::MachineTab);
    for (int level = 0; level < 2; ++level) tap("lvlUpBtn"), expectTheServersBalances();
    EXPECT_TRUE(sees("Fully upgraded"));

    tap("createMaterialGrop0/createMaterial1");
    // Here the currency falls short, so the first tap offers to buy what is missing and the second
    // one upgrades. The result 12-2-3 reads machine 12, two copies, level 3.
    tap("lvlUpBtn");
    EXPECT_EQ(textOf("numLabel3"), "2");
    tap("buyBtn"), expectTheServersBalances();
    tap("lvlUpBtn"), expectTheServersBalances();
    EXPECT_EQ(g_currentStage_MachineStr, "12-2-3,16-1-1,18-1-1,30-1-1");

    scrollTo("createMaterialGrop3/createMaterial0");
    tap("createMaterialGrop3/createMaterial0");
    tap("lvlUpBtn");
    tap("buyBtn"), expectTheServersBalances();
    tap("lvlUpBtn"), expectTheServersBalances();
    EXPECT_EQ(g_currentStage_DishList, "101-4");

    tap("exchangeBtn");
    tap("reduceBtn"), tap("reduceBtn");
    tap("rightBtn"), expectTheServersBalances();
    EXPECT_EQ(textOf("createCoinLabel"), "1");

    // Set on both sides, as the comparison covers stamina. The first beginBtn is refused; the
    // second follows the purchase and takes 1, which leaves 4.
    g_player_stamina = 0, server().player().set("stamina", 0);
    tap("createClassify0/classifyBtn");
    tap("beginBtn"), expectTheServersBalances();
    tap("diamondBaseBtn"), expectTheServersBalances();
    tap("beginBtn"), expectTheServersBalances();
    EXPECT_TRUE(isInLevel());
    EXPECT_EQ(g_player_stamina, 4);
}

TEST_F(Chooser, BalancesEndWhereNumbersDo) {
    // Taking away -2147483648 from a positive balance, or adding 2147483647 to it, leaves the
    // range of int, which is undefined in C++. Both must stop at INT_MAX.
    const std::string leastAndMost = ":1:u:1:-2147483648:2147483647";
    storeShopCoins(1);
    openChooser(ChoosePartLayout_UI::MaterialTab);
    tap("lvlUpBtn");
    tap("buyBtn");
    server().answer("10071" + leastAndMost);
    EXPECT_EQ(std::pair(g_player_diamond, g_player_currency), std::pair(INT_MAX, INT_MAX));
    g_player_gold = 1;
    tap("exchangeBtn");
    tap("exchangeWindow/addBtn");
    tap("exchangeWindow/rightBtn");
    server().answer("10061" + leastAndMost);
    EXPECT_EQ(std::pair(g_player_gold, g_player_currency), std::pair(INT_MAX, INT_MAX));
}

TEST_F(Chooser, LetsAHeldMinusStopAtNothing) {
    openChooser(ChoosePartLayout_UI::MaterialTab);
    tap("exchangeBtn");
    // A hold repeats the step, and 0 seconds are a single tap. The held minus halts at 0; a new
    // tap goes on from there, round to the whole 450.
    for (const auto& [button, seconds, amount] :
         {std::tuple{"addBtn", 0.5f, "3"}, {"addBtn", 0.f, "4"}, {"reduceBtn", 3.f, "0"}, {"reduceBtn", 0.f, "450"}}) {
        hold(std::string("exchangeWindow/") + button, seconds);
        EXPECT_EQ(textOf("costNumLabel"), amount) << button;
    }
}

// --- After a level ------------------------------------------------------------------------------------------------

TEST_F(Chooser, ContinuesWithOneLevelAlsoAfterAVisitToTheUpgrades) {
    ChoosePartLayout_UI::popupContinueLayout(1, 4);
    play(1.5f);
    EXPECT_FALSE(shows("totalPartySv"));
    tap("openUpgradeBtn");
    EXPECT_FALSE(shows("createClassify0") || shows("beginBtn"));
    // The upgrades and the window with the level both have a choosePartLayout, so the path names
    // which one is to close.
    tap("UpgradeLayout/choosePartLayout/closeBtn");
    play(0.5f);
    tap("beginBtn");
    server().answer("3011:0");
    EXPECT_THAT(sent(301), ElementsAre("301:1:4"));
    EXPECT_TRUE(shows("energyLackWindow"));
}

TEST_F(Chooser, OffersTheMachinesAloneWhileTheMaterialsAreShut) {
    g_playerUnlockTaskList = {"1003"};
    ChoosePartLayout_UI::popupUpgradeLayout();
    play(1);
    EXPECT_TRUE(sees("Juicer"));
    EXPECT_FALSE(shows("createClassify0") || shows("beginBtn"));
}

TEST_F(Chooser, WaitsForAHubThatCannotBeMadeYet) {
    // Has to be a named object: a temporary would end at once, and the hub is made again when the
    // window closes.
    const missing::Probe hubArtIsTestedWithTheHub;
    ASSERT_TRUE(MainScene::create());
    ChoosePartLayout_UI::popupContinueLayout(1, 4);
    play(1.5f);
    tap("choosePartLayout/closeBtn");
    play(2);
    EXPECT_TRUE(dynamic_cast<MainScene*>(runningScene()));
}

// --- The tutorial -------------------------------------------------------------------------------------------------

TEST_F(Chooser, PointsAtStartOnce) {
    g_tutorialIndex = 12;
    openChooser();
    EXPECT_TRUE(shows("partInfoLayout/finger"));
    EXPECT_THAT(sent(422), ElementsAre("422:13"));
    tap("createPart3");
    EXPECT_FALSE(shows("partInfoLayout/finger"));
    tap("beginBtn");
    EXPECT_EQ(sent(301).size(), 1);
}

TEST_F(Chooser, TakesItsPointerAwayWhenALessonIsOver) {
    g_guildData = {std::make_shared<GuildClass>(GuildClass{1, 1, "closeBtn", "choosePartLayout", "0", "0", "0"}),
                   std::make_shared<GuildClass>(GuildClass{2, 98, "0", "0", "0", "0", "0"})};
    openChooser();
    EXPECT_TRUE(shows("outter"));
    tryTap("beginBtn");
    play(0.1f);
    EXPECT_FALSE(shows("outter") || shows("finger"));
    EXPECT_EQ(node("choosePartLayout").z(), 1);
    // Nothing is sent yet, neither for beginBtn nor for this tap; the next tap on the same button
    // counts again.
    tryTap("lvlUpBtn");
    play(0.1f);
    EXPECT_THAT(server().requests, IsEmpty());
    tap("lvlUpBtn");
    EXPECT_EQ(sent(320).size(), 1);
}

TEST_F(Chooser, UpgradesForTheGuideOnlyOnceAndAtAReadablePrice) {
    ChoosePartLayout_UI& chooser = openChooser();
    chooser.createGuideFakeProp(1);
    chooser.useGuideFakeProp();
    play(1);
    EXPECT_TRUE(shows("fakeItem/chooseSpr") && !shows("createItem1") && !shows("fakeItem/numBase"));

    // A price that isn't a number must not count as free: the material sends nothing. The machine
    // is asked for twice but sent once.
    g_allMaterialPriceInfo[0]->upgradePrice = "dear";
    chooser.classifyBtnTouch(ChoosePartLayout_UI::MaterialTab);
    chooser.guideItemLevelUp();
    chooser.classifyBtnTouch(ChoosePartLayout_UI::MachineTab);
    chooser.guideItemLevelUp();
    chooser.guideItemLevelUp();
    EXPECT_THAT(server().requests, ElementsAre("321:1:12:2"));
}

// --- The random challenge -----------------------------------------------------------------------------------------

TEST_F(Challenge, DoesNotOpenWithoutALevel) {
    EXPECT_FALSE(RandomChallengeLayout_UI::create());
    play(0.5f);
    EXPECT_TRUE(sees("no challenge"));
}

TEST_F(Challenge, StartsTheLevelThatItShowsOnceInItsOwnShop) {
    openChallenge();
    // The window must hold the level itself, as the list it came from is emptied here.
    g_randomChallengeStageInfo.clear();
    // Foreign values that the start has to replace: afterwards the materials and the currency,
    // 450, are those of shop 1 again. The server's word decides, so half a stamina is no obstacle.
    g_currentStage_MaterialStr = "81-1", g_player_currency = 7, g_player_stamina = 0.5f;
    tap("createItem3/itemBtn");
    tap("beginBtn");
    hearSomethingElse();
    tap("beginBtn");
    EXPECT_THAT(sent(301), ElementsAre("301:0:0"));
    server().answer("3011:1:u:1:2");
    play(1);
    EXPECT_TRUE(isInLevel());
    EXPECT_EQ(std::tuple(g_game_enterType, g_game_lvl, g_player_currency), std::tuple(2, 0, 450));
    EXPECT_THAT(g_currentStage_MaterialStr, testing::StartsWith("1-1,"));
    EXPECT_THAT(sent(991), ElementsAre("991:100006-1"));
}

TEST_F(Challenge, WarnsWithoutExtraRewardsUntilThePlayerGoesOnWithATick) {
    g_player_extraRewardTime = 0;
    for (const char* answer : {"extraLackWindow/closeBtn", "redBtn"}) {
        openChallenge();
        tap("beginBtn");
        tap("tipsBtn");
        // A tick counts only when the player goes on. The first round closes the warning, so it
        // returns in the second; there redBtn goes on, and the third start meets no warning. That
        // makes two starts, none from the first round.
        tap(answer);
        server().answer("3011:0:u:1:no");
        if (shows("energyLackWindow")) tap("energyLackWindow/energyLackWindow/closeBtn");
        tap("randomChallenge/closeBtn");
        EXPECT_TRUE(hubIsIn());
    }
    openChallenge();
    tap("beginBtn");
    EXPECT_FALSE(shows("extraLackWindow"));
    EXPECT_EQ(sent(301).size(), 2);
}

TEST_F(Challenge, ShowsBoughtStaminaAtOnce) {
    openChallenge();
    refuseStart();
    tap("diamondBaseBtn");
    server().answer("9631:1:u:1:7");
    // The full path picks the label in the challenge window itself, which has to follow a purchase
    // made in the window for stamina.
    EXPECT_EQ(scene().find<Label>("RandomChallengeLayout_UI/randomChallenge/staminaLabel")->text(), "7");
    EXPECT_EQ(g_player_diamond, 40);
}
