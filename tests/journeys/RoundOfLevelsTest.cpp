// The veteran's round through the kitchens: levels won and lost, and all that comes before and after them.
#include "engine/base/Clock.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "journeys/Round.h"

namespace {

// A try at a level begins with beginBtn and awaitTheBanner, and then win or lose plays it out.
// After a win returnToTown leads back, while a loss ends at ResultLayout_UI, where againBtn begins
// the next try.
class RoundOfLevels : public Round {
  protected:
    void awaitTheBanner() {
        // The layer alone is not enough: while the scenes are still changing, the level is not
        // ready for taps.
        keepOn(
            "the level", [] { return scene().find("myLayout/shieldLayer") && !director::inTransition(); },
            [this] {
                constexpr const char* Decline = "AdFreeGfitLayout/content/closeBtn";
                if (shows(Decline)) touch(Decline), play(0.5f);
                play(0.1f);
            });
        seed(7);  // the town has drawn its lots for as long as the replies took
    }

    // The diamonds are counted before the tap. Both signs are awaited, fewer diamonds and a closed
    // FailLayout, because cooking can go on only after the purchase is through and the window is
    // gone.
    void buyTime() {
        const int before = g_player_diamond;
        touch("FailLayout/diamondsBtn");
        await("more time", [&] { return g_player_diamond < before && !shows("FailLayout"); });
    }

    // The veteran's kitchens lack upgrades, so a level may need the time that diamonds buy.
    void win() {
        // Each turn looks first whether the time has run out, since a kitchen behind FailLayout
        // can't be worked. A result without SettlementLayout doesn't count as a win yet.
        keepOn(
            "a win", [] { return g_game_result && shows("SettlementLayout"); },
            [this] { shows("FailLayout/diamondsBtn") ? buyTime() : cook(); }, 400);
        play(3);
    }

    void lose() {
        // Nothing is cooked, so the time runs out by itself. A turn lets 8 steps of 0.25 s pass,
        // which is 2 s of play between two looks at FailLayout.
        keepOn(
            "a loss", [] { return shows("FailLayout"); },
            [] {
                for (int i = 0; i < 8; ++i) director::step(0.25f);
            },
            400);
        touch("FailLayout/closeBtn");
        awaitShown("ResultLayout_UI");
    }

    void returnToTown() {
        keepOn("the town", isInTown, [this] {
            // At most one button is tapped in a turn, and then a second passes. The tap may
            // replace the window, so the next turn looks at the screen afresh.
            for (const char* button : {"SettlementLayout/closeBtn", "successLayout/continueBtn"}) {
                if (shows(button)) return tryTap(button), play(1);
            }
            play(1);
        });
    }

    // The window with beginBtn must be open already, be it a shop's or the challenge's.
    void winAndReturn() {
        touch("beginBtn");
        awaitTheBanner();
        win();
        returnToTown();
    }
};

TEST_F(RoundOfLevels, OneInEachShopAndTheChallengeAreWon) {
    arriveAfter({"set me pet 200004,200010"});
    for (const auto& [shop, level] : {std::pair{LemonadeBar, "level1-13"}, {MilkTeaHouse, "level14-21"}}) {
        tapTile(shop);
        winAndReturn();
        EXPECT_GT(books().number(level), 0) << level;
        expectTheBooks();
    }

    // The coins are read after both shops are done, so that the gain below comes from the
    // challenge alone.
    const int64_t coins = books().number("coins");
    touch("FunctionBtn5");
    winAndReturn();
    EXPECT_GT(books().number("coins"), coins);
    expectTheBooks();

    change("stamina", {"staminaBtn", "StaminaBottleLayout/content/getBtn"});
    expectTheBooks();
    expectToHaveMet({"gameScene", "StartBannerLayout_UI", "TopMidResourceLayout_UI", "TopLeftResourceLayout_UI",
                     "TopRightMidResourceLayout_UI", "ResultLayout_UI", "RandomChallengeLayout_UI", "CommonPetAnim",
                     "Pet200004Anim"});
}

TEST_F(RoundOfLevels, OnABadDayThePetAVideoAndDiamondsPayForMoreTries) {
    // Ads between levels are for those who have many stars and have spent no money.
    arriveAfter({"set me stamina 0", "set me pets 200003,200005", "set me pet 200003,200005",
                 "set me level1-13 1-1-1000-100", "set me recharged 0", "set me stars 200"});
    // The stamina is 0 here, and yet the first try begins: the pet pays for it, which the books
    // note under today.petPaidStamina.
    tapTile(LemonadeBar);
    touch("beginBtn");
    awaitTheBanner();
    EXPECT_TRUE(books().knows("today.petPaidStamina"));
    lose();

    // The second try is paid for with a video, by watchBtn.
    for (const char* path : {"againBtn", "watchBtn"}) touch(path);
    awaitTheBanner();
    lose();

    wallclock::advance(16 * 60);  // an ad is due between levels, and a point of stamina has grown
    // No watchBtn is needed this time, because the point that grew in the 16 minutes pays for the
    // third try.
    touch("againBtn");
    awaitTheBanner();
    lose();
    touch("QuickBuyPetLayout/content/closeBtn");

    // The grown point is spent, so diamonds buy the stamina for the fourth try. That one is
    // neither won nor lost but left through the pause window.
    change("today.staminaBought", {"againBtn", "diamondBaseBtn"});
    awaitTheBanner();
    for (const char* path : {"pauseBtn", "returntownBtn", "OutLayout/backBtn"}) touch(path);
    expectTheBooks();
    expectToHaveMet({"StaminaLackLayout", "Pet200003Anim", "Pet200005Anim", "AdvertisementLayout_UI",
                     "AdFreeGiftLayout", "QuickBuyPetLayout", "InGameSettingLayout_UI", "DailyGiftLayout"});
}

TEST_F(RoundOfLevels, TheLastLevelOfAShopOpensTheHardOnes) {
    std::vector<std::string> scene{"set me stars 200"};
    // Levels 1 to 39 get a record and 40 gets none, so the one win below is that of the last
    // level.
    for (int level = 1; level < 40; ++level) scene.push_back("set me level1-" + std::to_string(level) + " 3-1-1110-50");
    arriveAfter(scene);
    tapTile(LemonadeBar);
    touch("beginBtn");
    awaitTheBanner();
    win();
    change("currency1", {"adBtnLayout"});  // its coins once more, for a video
    touch("hardWindow");
    expectTheBooks();
    expectToHaveMet({"HardWindowLayout"});
}

TEST_F(RoundOfLevels, ALockedShopIsOpenedAndBeginsWithItsLesson) {
    // Level 14-1 is set apart from levels 2 to 20 by its second figure, 1 against 0. It is also
    // the one whose record must have grown at the end.
    std::vector<std::string> scene{"set me shops 1", "set me areas 1,2,3", "set me level14-1 0-1-0000-0"};
    for (int level = 2; level <= 20; ++level)
        scene.push_back("set me level14-" + std::to_string(level) + " 0-0-0000-0");
    arriveAfter(scene);
    tapTile(MilkTeaHouse);
    change("shops", {"YellowBtn"});
    play(4);  // it is celebrated
    // The same button name serves twice: the first tap opened the shop, and this one leads on to
    // the window with beginBtn.
    touch("YellowBtn");
    winAndReturn();
    EXPECT_GT(books().number("level14-1"), 0);
    expectTheBooks();
    expectToHaveMet({"NewShopInfoLayout_UI", "CookTutorialLayoutNew"});
}

}  // namespace
