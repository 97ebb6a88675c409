/*
 * Drives the offer windows by taps and simulated seconds, then compares what is shown with what
 * the game's globals and the server hold. A test first changes the server's record, a global or
 * the clock, then lets play() pass the time that answers and animations need, and checks last.
 * Commands such as "next 805 late 1" shape an answer that is still to come, so they stand before
 * the tap that sends the request. Payments run through the paymentProvider hook, which lets a test
 * decide when, or whether, the money arrives.
 */
#include "data/goods/Products.h"
#include "engine/base/Clock.h"
#include "engine/stage/Director.h"
#include "engine/system/Settings.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/services/Payments.h"
#include "frame/services/TaskQueue.h"
#include "level/gameScene.h"
#include "net/Message.h"
#include "offers/BankLayout_UI.h"
#include "offers/GiftOffers.h"
#include "offers/NewInShopLayout.h"
#include "offers/QuickBuyPetLayout.h"
#include "offers/recharge/RechargeGiftLayout_UI.h"
#include "support/Hub.h"
#include "support/LinkedHub.h"

using Offers = Hub;

TEST_F(Offers, ReachedTiersPayOnceAndStayClaimed) {
    const int diamonds = g_player_diamond;
    ask(OpenLayout::RechargeRewards);
    play(2);
    // The answer to the claim is held back for a second, so the second tap on the same gift falls
    // while the first is still open. A claim that counted twice would show in the sum below.
    server().command("next 805 late 1");
    tap("oneGiftLayout[4]"), tryTap("oneGiftLayout[4]");
    play(4);
    tap("20,20");
    play(1);
    tap("arrowRight");
    play(0.4f);
    tap("progressItemLayout[1]");
    EXPECT_TRUE(shows("magnifier")) << "the bar only selects";
    scrollTo("rewardItemLayout7");
    tap("rewardItemLayout7");
    play(3);
    tap("20,20");
    play(1);
    EXPECT_EQ(g_player_diamond, server().player().number("diamonds"));
    // Two gifts were claimed, worth 30 and 50, so the balance is up by exactly 80. The line before
    // it checks that the server has booked the same.
    EXPECT_EQ(g_player_diamond - diamonds, 30 + 50);
    tap("content/closeBtn");
    play(3);
    EXPECT_TRUE(isFree());

    // After the restart the claimed mask can be right only if the claim was kept, not just drawn
    // in the window that is now closed.
    restartServer();
    ask(OpenLayout::RechargeRewards);
    play(1);
    tap("arrowRight");
    play(0.3f);
    EXPECT_TRUE(shows("progressItemLayout[1]/mask/claimedMask"));
}

TEST_F(Offers, TheRewardsWindowLeavesWhenItsStateDoesNotCome) {
    for (const std::string trouble : {"refused no", "short", "lost"}) {
        server().command("next 804 " + trouble);
        ask(OpenLayout::RechargeRewards);
        play(4);
        server().command("say 999881:1");  // any word ends the link's own wait
        play(1);
        EXPECT_TRUE(isFree()) << trouble;
    }
    // Here the window is closed at once, before any time has passed for its state to come, and a
    // second tap on the close button may find nothing.
    expectNothingLeftBy([&] { ask(OpenLayout::RechargeRewards), tap("closeLayout"), tryTap("closeLayout"); });
}

TEST_F(LinkedHub, TheRewardsWindowStaysAsThePlayerHasItWhileTheLinkComesBack) {
    arrive();
    ask(OpenLayout::RechargeRewards), play(2);
    const auto reconnect = [this] {
        link().cut(), play(1);
        ASSERT_TRUE(untilLinked());
        play(2);
    };
    tap("arrowRight"), play(2);
    tap("progressItemLayout[1]");
    // The list is moved away from the tier just chosen. If the reconnect built the window anew, or
    // scrolled back to that tier, the position would no longer be within 1 of the top.
    node<ScrollView>("rewardLayout/svLayout").jumpToTop();
    reconnect();
    EXPECT_TRUE(shows("magnifier"));
    EXPECT_NEAR(node<ScrollView>("rewardLayout/svLayout").percent().y, 0, 1);

    tap("arrowLeft"), play(0.5f);
    tap("oneGiftLayout[6]"), play(0.5f);
    // The recharged sum changes while the popup is open, so the state that follows the reconnect
    // differs from the one on show. The popup must still be the last child, which is the one on
    // top.
    server().player().add("recharged", 1);
    reconnect();
    const Node& popup = node("giftInfoLayout");
    EXPECT_EQ(popup.parent()->children().back().get(), &popup) << "the gifts lie over it";
    tap("giftInfoLayout/buyBtn"), play(1);
    EXPECT_TRUE(shows("ShopLayout_Pos"));
}

TEST_F(Offers, AClaimNotedOnThisMachineLastsAndShows) {
    ask(OpenLayout::RechargeRewards);
    play(2);
    auto& window = node<RechargeGiftLayout_UI>("RechargeGiftLayout_UI");
    // Empty text and "0" are dropped, a repeated id is kept once, and 3 stands before 5 although
    // it was noted later. The five calls therefore leave "3,5", stored under a key that begins
    // with the user's id.
    for (const char* id : {"5", "", "0", "3", "5"}) window.tempHandleGetRewardStr(id);
    EXPECT_EQ(settings::getText(g_userID + "RechargeGiftInfo"), "3,5");
    window.TipsLayer("3,5");
    play(0.5f);
    EXPECT_TRUE(sees("3,5"));

    Node& icon = node("oneGiftLayout/giftIcon");
    // The window's own actions on the icon are stopped first, so that only the two started below
    // change its opacity and scale.
    icon.stopAllActions();
    icon.setOpacity(0);
    RechargeGiftLayout_UI::iconAppear(icon, 0.5f, 0.5f);
    RechargeGiftLayout_UI::giftAction2(icon, 2);
    // At 0.48 seconds the icon is still invisible while its scale is already near 2.4, so the two
    // actions run side by side. At 1.08 seconds it is fully opaque.
    play(0.48f);
    EXPECT_EQ(icon.opacity(), 0);
    EXPECT_NEAR(icon.scale(), 2.4f, 0.1f);
    play(0.6f);
    EXPECT_EQ(icon.opacity(), 255);
}

TEST_F(Game, TheGiftsBarMovesByTheMoneyBetweenTwoGifts) {
    RefList<rechargeGiftInfoClass> gifts;
    for (const int level : {6, 30, 30, 68, 128})
        gifts.push_back(std::make_shared<rechargeGiftInfoClass>(rechargeGiftInfoClass{0, level}));
    // Five gifts make four gaps of 25 percent each, however much money lies between them. A total
    // of 18 is halfway from 6 to 30 and gives 12.5. A total of 49 is halfway from 30 to 68, and
    // with the gap between the two equal gifts counted in full that gives 50 + 12.5 = 62.5. Below
    // the first gift the bar stays at 0, beyond the last at 100.
    for (const auto& [total, percent] : {std::pair{0.f, 0.f}, {6, 0}, {18, 12.5f}, {49, 62.5f}, {500, 100}})
        EXPECT_FLOAT_EQ(getLoadingBarPer(gifts, total), percent) << total;

    // The tile supplies the icon and the name, which here is the fallback text for a table that
    // was not read. The empty entry breaks nothing, and of the five entries two become extras, the
    // second being item-3-2 with its count of 2.
    const TierDetails details = detailsOf({.reward = "g-500,tile-7,,x-1,item-3-2"});
    EXPECT_EQ(details.icon + details.name, "tile7.png表没读到");
    ASSERT_EQ(details.extras.size(), 2u);
    EXPECT_EQ(details.extras[1].icon + details.extras[1].count, "item3.png2");
}

TEST_F(Offers, TheDailyGiftComesByItsRule) {
    struct Case {
        const char* signedToday;
        bool lost, endless;
        float stamina;
        bool due;
    };
    g_today_signed = "0";
    EXPECT_FALSE(DailyGiftLayout::canPopupToday()) << "not before the thirteenth level";
    server().player().set("level1-13", "1-1-1000-10");
    request(306);
    play(0.2f);
    g_game_isPlayAnyLv = true;
    // The first row is the base: signed in, won, stamina left, nothing due. Each of the next three
    // changes one thing, and each makes the gift due. The last shows that endless stamina
    // outweighs a stamina of 0.
    for (const Case& c : {Case{"1", false, false, 3, false},
                          {"0", false, false, 3, true},
                          {"1", true, false, 3, true},
                          {"1", false, false, 0, true},
                          {"1", false, true, 0, false}}) {
        g_today_signed = c.signedToday, g_game_result = !c.lost, g_endLess_power = c.endless,
        g_player_stamina = c.stamina;
        EXPECT_EQ(DailyGiftLayout::canPopupToday(), c.due) << c.signedToday << c.lost << c.endless << c.stamina;
    }
    g_game_result = false;
    // Creating the window is enough to start the pause, even after a lost game that would make the
    // gift due. It is over once 901 seconds have passed.
    DailyGiftLayout::create();
    EXPECT_FALSE(DailyGiftLayout::canPopupToday());
    wallclock::set(wallclock::now() + 901);
    EXPECT_TRUE(DailyGiftLayout::canPopupToday());
}

TEST_F(Offers, TheLevelStartsAfterTheAdsGiftButNotWhenTheSceneGoes) {
    int starts = 0;
    AdFreeGiftLayout::offer([&] { ++starts; });
    play(0.5f);
    tap("AdFreeGfitLayout/content/closeBtn");
    play(0.5f);
    EXPECT_EQ(starts, 1);
    // The second offer is still open when its scene is replaced. Its callback must not run then,
    // or a level would start from a scene that is gone.
    AdFreeGiftLayout::offer([&] { ++starts; });
    director::replaceScene(Scene::create());
    play(0.5f);
    EXPECT_EQ(starts, 1);
}

TEST_F(Offers, TheRecommendedGiftLeavesTheTownOnceItIsPaidFor) {
    std::function<void()> pay;
    // Keeps the callback instead of calling it, so that the payment can arrive after the window
    // has been closed.
    paymentProvider = [&](const std::string&, std::function<void()> onPaid) { pay = std::move(onPaid); };
    const auto offers = [] { return runningScene()->find("MainInterfaceLayout_UI/rightLayout")->children().size(); };
    const size_t before = offers();
    tap("rightLayout/PresentBtn1");
    play(1);
    tap("buyBtn");
    tap("RecommendGiftLayout/content/closeBtn");  // the money takes its time
    play(1);
    EXPECT_EQ(offers(), before);

    pay();
    EXPECT_EQ(offers(), before - 1);
}

TEST_F(Offers, ThePotIsSoldOnlyWhenItIsFull) {
    std::string sold;
    paymentProvider = [&](const std::string& product, std::function<void()>) { sold += product; };
    ask(OpenLayout::SavingPot);
    // One coin short of 18000 sells nothing. The hook appends the product's name, so a sale at
    // both taps would read "samplePotsamplePot".
    for (const int coins : {17999, 18000}) g_player_bankGold = coins, tap("BuyBtn");
    EXPECT_EQ(sold, "samplePot");
    tap("CloseBtn");
    play(3);
    EXPECT_TRUE(isFree());
}

TEST_F(Offers, ThePotIsFullSizeOnceItHasShone) {
    ask(OpenLayout::SavingPot);
    BankLayout_UI& window = node<BankLayout_UI>("BankLayout_UI");
    // Looks the pot up afresh at each use, because CreateMoneyBoxWindow is called again in between
    // and an earlier reference might not outlive that.
    const auto pot = [&]() -> Node& { return *window.find("MoneyBoxbaseLayout/MoneyBoxCoinSpr"); };
    window.CreateMoneyBoxWindow();
    EXPECT_FLOAT_EQ(pot().parent()->scale(), 0.8f);
    window.MoneyBoxWindowAction(pot());
    const BankLayout_UI::Stencil coin{"BankLayout_UI_CoinSpr22.png", pot()};
    BankLayout_UI::RotationAction(pot(), "BankLayout_UI_MoneyBoxEffect.png", 0.6f, &coin);
    play(1);
    EXPECT_NEAR(window.find("MoneyBoxbaseLayout/BackEffect")->rotation(), 90, 5);
    EXPECT_TRUE(window.find("MoneyBoxbaseLayout/clip/BackEffect"));
    window.CreateMoneyBoxWindow();
    EXPECT_FLOAT_EQ(pot().parent()->scale(), 1);

    // A name that matches no child must leave the window as it is, and the right one must take the
    // box away.
    BankLayout_UI::simpleCloseBtnTouch(window, "nothing");
    BankLayout_UI::simpleCloseBtnTouch(window, "MoneyBoxbaseLayout");
    EXPECT_FALSE(window.child("MoneyBoxbaseLayout"));
}

TEST_F(Offers, APetIsOfferedAtTheThirdTryOfOneTimedLevelUntilThePlayerSaysNo) {
    g_player_ownedPets = "0";
    const auto offered = [&](int limitType) {
        // Level 5 is tried for the third time at the fourth call, since the try of level 6 does
        // not count towards it. The check before each call proves that the offer did not come
        // earlier.
        for (const int level : {5, 6, 5, 5}) {
            EXPECT_FALSE(shows("QuickBuyPetLayout"));
            QuickBuyPetLayout::checkAndPopup(1, level, limitType);
            play(0.3f);
        }
        return shows("QuickBuyPetLayout");
    };
    // Tries with limit type 1 bring no offer and are not counted either: the run with type 0 that
    // follows still needs all its calls.
    EXPECT_FALSE(offered(1));
    ASSERT_TRUE(offered(0));
    // With the radio button set, closing the window holds further offers back, even at a third
    // try, until a day has passed.
    tap("radio");
    tap("QuickBuyPetLayout/content/closeBtn");
    EXPECT_FALSE(offered(0));
    wallclock::set(wallclock::now() + 24 * 3600);
    EXPECT_TRUE(offered(0));
}

TEST_F(Offers, NewGoodsLeadIntoTheShopAndFreeTheQueueHoweverTheyGo) {
    bool next = false;
    TaskQueue::getInstance()->addTask("NewInShop", [] { NewInShopLayout::create()->openLayout("news", 2147483646); });
    TaskQueue::getInstance()->addTask("Next", [&] { next = true; });
    TaskQueue::getInstance()->startRun();
    play(0.5f);
    EXPECT_FALSE(NewInShopLayout::canOpen());
    tap("jumpBtn");
    play(1);
    EXPECT_TRUE(shows("ShopLayout_Pos"));
    // The window is torn out instead of closed by its button. The queue must still notice that its
    // task is over, or "Next" would never run.
    node("news").removeFromParent();
    play(0.2f);
    EXPECT_TRUE(next);
}

// What the server knows of the player brings each offer about.
class OffersInTown : public BeforeHub {
  protected:
    devserver::Player& books() { return server().player(); }
    // Arrives in town and closes one window after another until the wanted part shows, the hub is
    // free or twelve have gone. When it returns true the part is still open, and the caller has to
    // deal with it.
    bool greetedBy(const char* part) {
        arrive(WithPopups);
        for (int popups = 0; popups < 12 && !shows(part) && !hub().isFree(); ++popups) closeFront(), play(1);
        return shows(part);
    }
};

TEST_F(OffersInTown, NewGoodsGreetOnceAndTheShopLeadsBackToThem) {
    ASSERT_TRUE(greetedBy("otherGoodsLayout"));
    press("clothLayout");
    tap("confirmBuyLayout/closeBtn");
    press("ShopLayout_Pos/content/closeBtn");
    press("otherGoodsLayout/item0");
    tap("confirmBuyLayout/closeBtn");
    press("ShopLayout_Pos/content/closeBtn");
    dismissPopups();
    EXPECT_TRUE(isFree());
    EXPECT_FALSE(greetedBy("otherGoodsLayout"));
}

TEST_F(OffersInTown, TheDailyGiftGreetsWhoHasNoStaminaUntilItIsBought) {
    books().set("level1-13", "1-1-1000-10");
    greetedBy("DailyGiftLayout");  // the first arrival of the day, on which the player signs in
    dismissPopups();
    books().set("stamina", 3);
    EXPECT_FALSE(greetedBy("DailyGiftLayout"));
    books().set("stamina", 0);
    ASSERT_TRUE(greetedBy("DailyGiftLayout"));
    press("DailyGiftLayout/content/buyBtn");
    EXPECT_TRUE(shows("DailyGiftLayout")) << "nothing takes the money";
    dismissPopups();
    EXPECT_TRUE(isFree());
    // The purchase is written as the product, a dot and the time in whole seconds. With it on
    // record for today, the gift stays away although stamina is still 0.
    books().set("today.purchases", "sampleSix." + std::to_string(std::int64_t(wallclock::now())));
    EXPECT_FALSE(greetedBy("DailyGiftLayout"));
}

TEST_F(OffersInTown, TheAdsGiftStandsBetweenTheAdAndTheLevel) {
    books().set("recharged", 0);
    books().set("stars", 200);  // neither who pays nor a beginner sees ads
    arrive();
    wallclock::advance(3600);
    hub().openSpecificDrinkShop(1);
    play(3);
    tap("beginBtn");
    play(10);
    ASSERT_TRUE(shows("AdFreeGfitLayout"));
    tap("AdFreeGfitLayout/content/closeBtn");
    play(4);
    // The cast gives null for a scene of another type, so this holds only once the level itself is
    // running.
    EXPECT_TRUE(dynamic_cast<gameScene*>(runningScene()));
}
