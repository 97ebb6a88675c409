// From the town into a level and back, by taps, with the stand-in server keeping the books.
#include "desktop/Cook.h"
#include "desktop/DesktopActivity.h"
#include "desktop/Gallery.h"
#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/services/AdManager.h"
#include "level/gameScene.h"
#include "levelselect/Levels.h"
#include "net/OpenRequests.h"
#include "offers/QuickBuyPetLayout.h"
#include "support/Hub.h"

namespace {

// Paths of two buttons on the result sheet. The second names its layout because other windows have
// a closeBtn too.
constexpr const char* GoOn = "successLayout/continueBtn";
constexpr const char* Close = "SettlementLayout/closeBtn";

// Plays the whole way from town to level and back. A test first writes the player's record through
// books(), because openShop() arrives with what stands there. Then start() leads to the banner,
// win() or lose() to the result sheet, and a button from there to the next level or to town. Each
// step waits for a visible state rather than for a fixed time, so the order of these calls has to
// be kept.
class MainRoad : public BeforeHub {
  protected:
    // English is set because some tests look for English words on the screen. Three units of
    // stamina are enough for the starts that a test makes, one for each.
    MainRoad() {
        playIn(English);
        startDesktopActivity();
        books().set("stamina", 3);
    }

    devserver::Player& books() { return server().player(); }
    std::string textOf(std::string_view path) const { return node<Label>(path).text(); }
    // Counts the requests with this id that the server has received so far. The tests use it to
    // prove that an impatient second tap sent nothing.
    int sent(int id) { return int(std::ranges::count(server().requests(), id, messageId)); }

    // Steps the game by a thirtieth of a second until the condition holds, which is tested before
    // the first step too. The limit is in simulated seconds. When it is passed, the exception ends
    // the test and shows the beginning of the node tree.
    void until(const std::function<bool()>& done, float seconds = 20) {
        for (float waited = 0; !done(); waited += 1 / 30.f) {
            if (waited > seconds) throw std::runtime_error("waited in vain:\n" + tree().substr(0, 3000));
            director::step(1 / 30.f);
        }
    }
    void untilBanner() {
        until([] { return scene().find("myLayout/shieldLayer") && !director::inTransition(); });
    }
    // The town's scene may be running while the loading layer or the transition still covers it,
    // so all three conditions must hold before the windows get their three seconds to appear.
    void untilTown() {
        until([] { return MainScene::running() && g_loadingTipLayoutExit && !director::inTransition(); });
        play(3);
    }

    // Closes whatever the town shows on arrival, at most 20 windows. It does not fail when the hub
    // is still busy after that, so a test that depends on it checks isFree().
    void passGreetings() {
        for (int popup = 0; popup < 20 && !hub().isFree(); ++popup) closeFront(), play(1);
    }

    void openShop() {
        arrive();
        hub().openSpecificDrinkShop(1);
        until([] { return scene().child("ChoosePartLayout_UI"); });
        play(1);
    }
    void start() {
        tap("beginBtn");
        untilBanner();
    }
    // Leaves the playing to Cook and waits up to 200 seconds for the sheet, then three more so
    // that its numbers and the pet's show can finish.
    void win() {
        Cook::join(scene());
        until([] { return scene().find("ResultLayout_UI/SettlementLayout"); }, 200);
        play(3);
    }
    // Nobody serves here, so the level runs to its end by itself. The window that offers a way out
    // of the defeat must be closed before the result sheet appears.
    void lose() {
        until([] { return scene().find("AdvertisementLayout_UI/FailLayout"); }, 400);
        play(1);
        tap("FailLayout/closeBtn");
        until([] { return scene().child("ResultLayout_UI"); });
        play(1.5f);
    }
    // The only unit of stamina is spent on the first start. Another try therefore opens the window
    // for lacking stamina, where the tests that call this go on.
    void loseTheLastStamina() {
        books().set("stamina", 1);
        openShop();
        start();
        lose();
        tap("againBtn");
        until([] { return scene().find("ResultLayout_UI/energyLackWindow"); });
    }

    // Compares what the game holds with what the server has booked. The default argument is
    // evaluated at the call, so a failure names the line of the test and not this one.
    void expectTheBooks(Place place = Place::current()) {
        SCOPED_TRACE("line " + std::to_string(place.line()));
        EXPECT_EQ(g_player_currency, books().number("currency1"));
        EXPECT_EQ(g_player_diamond, books().number("diamonds"));
        EXPECT_EQ(g_player_stamina, books().number("stamina"));
        EXPECT_EQ(g_player_tool, books().number("tools"));
    }
    // Reads the labels in the town's bar instead of the globals, so a balance that is right but
    // not drawn is found as well.
    void expectTheBooksInTown() {
        untilTown();
        EXPECT_EQ(textOf("numberLabel0"), books().text("stars"));
        EXPECT_EQ(textOf("numberLabel1"), books().text("diamonds"));
        EXPECT_EQ(textOf("numberLabel2"), books().text("coins"));
        EXPECT_EQ(g_player_stamina, books().number("stamina"));
    }
};

TEST_F(MainRoad, OffersAPetAfterTheThirdLossAgainstTheClockAndLeadsBackToTown) {
    books().set("level1-13", "1-1-1000-10");  // the next one has a clock
    books().exclude("pets", "200002");
    openShop();
    start();
    ASSERT_EQ(g_game_limitType, 0);
    // Two calls by hand take the place of two earlier defeats. The one that lose() brings about is
    // the third, at which the pet is offered.
    for (int loss = 1; loss < 3; ++loss) QuickBuyPetLayout::checkAndPopup(g_game_stage, g_game_lvl, g_game_limitType);
    lose();
    tap("QuickBuyPetLayout/content/closeBtn");
    tap(Close);
    untilTown();
    passGreetings();
    EXPECT_TRUE(isFree());
}

TEST_F(MainRoad, LeadsThroughTwoLevelsAndBackToTown) {
    books().set("items", "100003-2");
    openShop();
    ASSERT_EQ(g_game_lvl, 13);
    tap("createItem0/itemBtn");
    start();
    expectTheBooks();
    win();
    expectTheBooks();
    EXPECT_EQ(g_game_finishStar, books().number("level1-13"));
    // The stars are numbered from 0, so with three stars it is starSpr2 that must show.
    EXPECT_TRUE(shows("SettlementLayout/starSpr" + std::to_string(g_game_finishStar - 1)));
    // The shop began with 3000 coins, and the sheet must name just what this level has added.
    EXPECT_EQ(textOf("tipsLabelg"), std::to_string(books().number("currency1") - 3000));

    AdManager::getInstance()->setRestTimes(0);  // no gift over the next level's sheet
    tap(GoOn);
    play(2);
    // One of the two items was used in the first level. The choice must not carry over, so the
    // list of chosen items is empty when the second level begins.
    EXPECT_EQ(textOf("createItem0/limitNumLabel"), "1");
    EXPECT_EQ(books().count("items", "100003"), 1);
    start();
    EXPECT_EQ(g_game_lvl, 14);
    EXPECT_TRUE(g_itemChoosenVec.empty());
    expectTheBooks();
    win();
    expectTheBooks();

    tap(Close);
    expectTheBooksInTown();
    // Two levels were started with three units of stamina, which leaves one.
    EXPECT_EQ(books().number("stamina"), 1);
    EXPECT_EQ(levels::getPlayerStageLvlInfoByID(1, 14).stars, books().number("level1-14"));
    dismissPopups();
    EXPECT_TRUE(isFree());
}

TEST_F(MainRoad, ALevelThatIsPaidForComesBeforeTheStory) {
    openShop();
    books().exclude("finishedTasks", "10002");
    books().set("storyTasks", "10002");
    // The list with the unfinished story task comes after one second, the answer to the level's
    // start after two. The story is thus known first, but the level has been paid for and must
    // come before it.
    server().command("next 661 late 1");
    request(661);              // as the list of tasks does
    server().tell("20021:1");  // lifts the link's own guard against touches
    server().command("next 301 late 2");
    tap("beginBtn");
    server().tell("20021:1");
    // The sheet is closed while the start is still unanswered. The level must open all the same.
    tap("choosePartLayout/closeBtn");
    untilBanner();
    expectTheBooks();
}

TEST_F(MainRoad, AWindowThatIsTakenAwayWhileItWaitsToBeLeftHoldsNobody) {
    openShop();
    server().command("next 301 late 5");
    tap("beginBtn");
    server().tell("20021:1");
    tap("choosePartLayout/closeBtn");
    // Closing while the start is pending puts up this layer, which waits for the answer. When its
    // window is removed from outside, the layer has to go too, or it would keep blocking the
    // touches until the answer came.
    EXPECT_TRUE(shows("leavingWait"));
    scene().removeChild("ChoosePartLayout_UI");  // as the end of a guide does
    play(0.1f);
    EXPECT_FALSE(shows("leavingWait"));
}

TEST_F(MainRoad, AWonLevelCountsInTheEvents) {
    books().set("stampTask4", 0);
    openShop();
    start();
    win();
    const int stars = g_game_finishStar;
    tap(Close);
    untilTown();
    passGreetings();
    // Each row names an event's window, a label in it and how its text must end. With two stars,
    // for instance, the second must end in 62.
    const struct {
        int window;
        const char* label;
        std::string words;
    } counts[] = {{OpenLayout::IceCreamDay, "Layout/num", "15"},
                  {OpenLayout::FoodFestival, "Layout/num", std::to_string(60 + stars)},
                  {OpenLayout::FoodCollector, "taskItem3/progress", "1/3"},
                  {OpenLayout::MeetInTown, "task2/taskDesc", "(5/3)"}};
    for (const auto& [window, label, words] : counts) {
        ask(window), play(0.5f);
        EXPECT_THAT(textOf(label), testing::EndsWith(words));
        tap("content/closeBtn"), play(1);
    }
}

TEST_F(MainRoad, AVideoDoublesTheCoinsOnceAndTheChooserOffersTheNextLevel) {
    openShop();
    start();
    win();
    const int coins = g_earnedCoins;
    server().command("next 930 late 4");
    tap("adBtnLayout");
    until([this] { return sent(930) == 1; });
    // The answer needs 4 seconds and only about 3.2 have passed, so the doubling is still open
    // when the three buttons are tried.
    play(3.2f);
    for (const char* button : {"adBtnLayout", GoOn, "playAgainBtn"}) tryTap(button);
    expectTheBooksInTown();
    EXPECT_EQ(books().number("currency1"), 3000 + 2 * coins);
    // One doubling and one start are all that was sent, so none of the three taps had an effect.
    // The coins are added twice to the 3000 in total, once for the level and once for the video.
    EXPECT_EQ(std::pair(sent(930), sent(301)), std::pair(1, 1));
    passGreetings();
    until([] { return scene().child("ChoosePartLayout_UI"); });
    EXPECT_EQ(g_game_lvl, 14);
    expectTheBooks();
}

TEST_F(MainRoad, ARefusedDoublingLeavesTheWayOn) {
    openShop();
    start();
    win();
    server().command("next 930 refused no");
    tap("adBtnLayout");
    until([this] { return sent(930) == 1; });
    play(1);
    // After the refusal the sheet must be usable again, and playing again means the same level,
    // not the next.
    tap("playAgainBtn");
    untilBanner();
    EXPECT_EQ(g_game_lvl, 13);
    expectTheBooks();
}

TEST_F(MainRoad, NothingElseBeginsWhileTheAdBeforeAnotherTryLoads) {
    openShop();
    start();
    win();
    wallclock::advance(3600);
    // Brings the player into the group that sees ads. The check that follows makes sure that an ad
    // is really due, as the test would otherwise prove nothing.
    g_player_allStars = 200, g_player_rechargeMoney = 0;  // who began lately or has paid much sees none
    ASSERT_TRUE(AdManager::getInstance()->shouldEnterGameAdPlay());
    tap("playAgainBtn");
    play(3.3f);
    // An answer to another request arrives while the ad is loading. It must not free the buttons
    // that are waiting for the ad.
    askForStates({200});
    for (const char* button : {"playAgainBtn", GoOn, Close}) tryTap(button);
    until([] { return shows("AdFreeGfitLayout/content/closeBtn"); });
    play(1);
    tap("AdFreeGfitLayout/content/closeBtn");
    untilBanner();
    // The second start is the one from the first tap. More than two would mean that one of the
    // tried buttons had got through.
    EXPECT_EQ(std::pair(g_game_lvl, sent(301)), std::pair(13, 2));
    expectTheBooks();
}

TEST_F(MainRoad, ADoublingThatComesToTheTownIsNoSignIn) {
    openShop();
    start();
    win();
    server().command("answer 930 9301:1:u:1:6");
    // The answer takes 8 seconds and so arrives after the player has left the sheet. The town is
    // watched for ten, second by second, so that a window which appears at any of these checks
    // ends the test.
    server().command("next 930 late 8");
    tap("adBtnLayout");
    until([this] { return sent(930) == 1; });
    tap(Close);
    untilTown();
    for (int second = 0; second < 10; ++second) {
        play(1);
        ASSERT_FALSE(scene().child("AdsTestLayout"));
    }
}

TEST_F(MainRoad, AWorseReplayTakesNoStarAndAllIsThereAfterARestart) {
    openShop();
    start();
    win();
    const int stars = g_game_finishStar;
    // With a single star there could be no worse result, and the comparison below would be empty.
    ASSERT_GT(stars, 1);
    tap("playAgainBtn");
    untilBanner();
    g_earnedCoins = g_game_targetNums, g_game_limitRemains = 0, g_game_discardNum = 9;  // the first goal and no more
    win();
    expectTheBooks();
    const int coins = g_player_currency;
    tap(Close);
    expectTheBooksInTown();

    restartServer();
    // The game's own copies are cleared as well, so that stars and coins can only come from what
    // the server has kept.
    g_playerStageLvlInfos.clear(), g_player_currencyInfo.clear();
    openShop();
    EXPECT_EQ(levels::getPlayerStageLvlInfoByID(1, 13).stars, stars);
    EXPECT_EQ(std::pair(g_game_lvl, g_player_currency), std::pair(14, coins));
    expectTheBooks();
}

TEST_F(MainRoad, ALostLevelLeadsToTheUpgradesAndIsTriedAgainForOneStamina) {
    openShop();
    start();
    lose();
    tap("lvuUpBtn");
    play(1);
    tap("lvlUpBtn");
    play(2);
    EXPECT_LT(g_player_currency, 3000);
    tap("UpgradeLayout/choosePartLayout/closeBtn");
    play(1);

    // The answer takes 5 seconds, and the button is tried again after 3.5. Two starts in all, the
    // lost one and this, show that the second tap was ignored.
    server().command("next 301 late 5");
    tap("againBtn");
    play(3.5f);
    tryTap("againBtn");
    untilBanner();
    EXPECT_EQ(std::pair(g_game_lvl, sent(301)), std::pair(13, 2));
    EXPECT_EQ(g_currentStage_MaterialStr, books().text("materials1"));
    expectTheBooks();
}

TEST_F(MainRoad, BoughtStaminaIsPaidOnceAndLeadsIntoTheLevel) {
    loseTheLastStamina();
    // One diamond less than the price of 60. The exchange keeps the real balance for later, and
    // the number of story requests is taken now to be compared after the purchase.
    const int diamonds = std::exchange(g_player_diamond, 59), storyRequests = sent(661);
    tap("diamondBaseBtn");
    press("LackDiamondsLayout/comfirnBtn");
    EXPECT_TRUE(shows("classBtn2/bgActive")) << "the shop, at its diamonds";
    press("ShopLayout_Pos/content/closeBtn");
    tap("LackDiamondsLayout/closeBtn");
    // The way through the shop and back must not have sent a purchase.
    EXPECT_EQ(sent(963), 0);

    g_player_diamond = diamonds;
    play(3.1f);
    server().command("next 963 late 4");
    tap("diamondBaseBtn");
    play(3.2f);
    tryTap("diamondBaseBtn");
    untilBanner();
    play(1);
    // The button was tried again while the purchase was open, so a second payment would leave 120
    // less instead of 60.
    EXPECT_EQ(g_player_diamond, diamonds - 60);
    EXPECT_EQ(sent(661), storyRequests + 1);
    expectTheBooks();
}

TEST_F(MainRoad, AVideoPaysForAnotherTry) {
    loseTheLastStamina();
    tap("watchBtn");
    untilBanner();
    expectTheBooks();
}

TEST_F(MainRoad, TheStaminaPetPaysForAnotherTry) {
    books().set("pet", "200003");
    loseTheLastStamina();
    // No button is tapped here: with this pet along, the level begins again by itself.
    untilBanner();
    expectTheBooks();
}

TEST_F(MainRoad, TheStaminaPetsShowTakesATapOnlyAfterItsFirstSecond) {
    books().set("pet", "200003");
    loseTheLastStamina();
    // This tap comes too early and must be ignored. The one after 1.5 seconds cuts the show short,
    // and it has to be gone within 1.2 more.
    tryTap("petAnim/content/mask");
    play(1.5f);
    tap("petAnim/content/mask");
    until([] { return !scene().child("petAnim"); }, 1.2f);
    untilBanner();
    EXPECT_EQ(sent(301), 2);
    expectTheBooks();
}

TEST_F(MainRoad, EachPetThatComesAlongPerformsOverTheBanner) {
    openShop();
    // The names are those that the nodes carry, and the first two have one zero less than the
    // pet's id.
    for (const auto& [pet, name] : {std::pair{"200005", "pet20005Anim"},
                                    {"200006", "pet20006Anim"},
                                    {"200007", "pet200007Anim"},
                                    {"200008", "pet200008Anim"},
                                    {"200009", "pet200009Anim"},
                                    {"200010", "pet200010Anim"}}) {
        SCOPED_TRACE(pet);
        const std::string show = std::string("myLayout/") + name;
        g_player_usingPet = pet;
        gallery::openLevel(1, 13);
        play(2);
        EXPECT_TRUE(shows(show + "/content/sp"));
        // The show has to be over by the time play begins, or it would lie over the running level.
        until([] { return g_game_start; });
        EXPECT_FALSE(scene().find(show));
    }
}

TEST_F(MainRoad, TheHamsterComesWithTheCoinsThatItFoundAndLetsTheButtonsWork) {
    openShop();
    start();
    win();
    EXPECT_GT(g_game_petAddGold, 0);
    EXPECT_TRUE(shows("petAnim/content/sp"));
    // The pet is still performing when this is tapped. The tap must reach the button beneath, take
    // the show away and lead on to level 14.
    tryTap(GoOn);
    play(0.6f);
    EXPECT_FALSE(scene().child("petAnim"));
    EXPECT_EQ(g_game_lvl, 14);
}

TEST_F(MainRoad, TheChallengeIsLostTriedAgainAndWon) {
    arrive();
    const int64_t coins = books().number("coins");
    tap("FunctionBtn5");
    play(2.5f);
    start();
    lose();
    EXPECT_FALSE(shows("lvuUpBtn"));
    tap("againBtn");
    untilBanner();
    win();
    EXPECT_FALSE(shows("playAgainBtn") || shows("SettlementLayout/starSprn1"));
    // The challenge pays into the town's coins, so the sheet is compared with their growth and not
    // with the shop's purse.
    EXPECT_EQ(textOf("tipsLabelg"), std::to_string(books().number("coins") - coins));
    EXPECT_EQ(textOf("tipsLabelt"), "1");  // one of the day's extra rewards
    server().command("answer 930 9301");   // the server has done nothing
    tap("adBtnLayout");
    until([this] { return sent(930) == 1; });
    // The renewed state brings the level's coins in. If the sheet took any growth for the video's
    // reward, the button would vanish although nothing was doubled.
    renewStates({200});  // as after a new login
    play(1);
    EXPECT_TRUE(shows("adBtnLayout")) << "the coins that have come are the level's, not the video's";
    tap(GoOn);
    play(1.2f);
    EXPECT_EQ(textOf("ResLayout/goldLabel"), books().text("coins"));
    expectTheBooksInTown();
    EXPECT_EQ(books().number("stamina"), 1);
    // Adding 0 serves to read the shop's purse, which still holds its first 3000.
    EXPECT_EQ(addCurrency(g_game_stage, 0), 3000);  // its coins are the town's, not the shop's
}

TEST_F(MainRoad, TheLastLevelDoubledBringsTheNewsOfHardModeThroughTheGreetings) {
    for (int level = 1; level < 40; ++level) books().set("level1-" + std::to_string(level), "3-1-1110-50");
    books().set("stars", 200);
    openShop();
    start();
    ASSERT_EQ(g_game_lvl, 40);
    // The counts are far above what a level asks for, and with nothing left of its limit it ends
    // at once.
    g_earnedCoins = g_finishedCups = g_finishedCustomers = g_satisfiedCustomers = 5000, g_game_limitRemains = 0;
    win();
    tap("adBtnLayout");
    untilTown();
    EXPECT_TRUE(sees("fourth star"));
    tap("hardWindow");
    passGreetings();
    // The news and the greetings come in between, but the chooser for the next level must still
    // open at the end.
    until([] { return scene().child("ChoosePartLayout_UI"); });
}

TEST_F(MainRoad, AHardStarClimbsInTheChampionship) {
    for (int level = 1; level <= 40; ++level) books().set("level1-" + std::to_string(level), "3-1-1110-50");
    books().set("stars", 200), books().set("hardStars", 12);  // as many as the second
    books().set("materials1", "1-3,2-3,3-3,4-3,5-3,6-3,7-3,52-3");
    arrive();
    ask(OpenLayout::Championship);
    play(3);
    EXPECT_EQ(textOf("sv/No2/nickName"), g_player_name);
    closeFront(), play(1);

    hub().openSpecificDrinkShop(1);
    until([] { return scene().child("ChoosePartLayout_UI"); });
    play(1);
    start();
    ASSERT_EQ(g_game_enterType, Entry::Hard);
    win();
    tap(Close);
    untilTown();
    passGreetings();
    ask(OpenLayout::Championship);
    // The row's height is taken as soon as the window opens. Three seconds later it must be
    // higher, which shows that the climb from second to first place is played and not just its
    // result.
    const float takeOff = node("sv/No1").position().y;
    play(3);
    EXPECT_EQ(textOf("sv/No1/nickName"), g_player_name);
    EXPECT_EQ(textOf("sv/No1/starNum"), "13");
    EXPECT_GT(node("sv/No1").position().y, takeOff);
}

TEST_F(MainRoad, TheNewsOfHardModeGoesAtATap) {
    arrive();
    expectNothingLeftBy([this] {
        ask(OpenLayout::HardLevelTips);
        // Asked for twice in a row, the news must still go at one tap and leave nothing behind.
        ask(OpenLayout::HardLevelTips);
        EXPECT_TRUE(sees("fourth star"));
        tap("hardWindow");
    });
    EXPECT_TRUE(isFree());
}

}  // namespace
