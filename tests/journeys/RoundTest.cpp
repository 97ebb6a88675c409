// The veteran's round: every button of the hub, something done behind them, and a level of each kind.
#include "engine/nodes/Label.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "journeys/Journey.h"

namespace {

constexpr int Bench = 4001;

class Round : public Journey {
  protected:
    Round() : Journey(true) {}

    void arrive() {
        start();
        expectTheBooks();
    }

    void openActivity(int index) {
        if (!shows("LeftLayout/uiLayout")) touch("leftBtn");
        touch("uiLayout/PresentBtn" + std::to_string(index));
    }
    // Behind whichever of the list's buttons it is.
    void openActivity(const std::string& window) {
        for (int index = 0; comeToRest(), index < 20; ++index) {
            openActivity(index);
            await("an activity's window", [this] { return !isFree() && !isWaitingForServer(); });
            play(1);
            if (scene().child(window)) return;
        }
    }

    void buyTime() {
        const int before = g_player_diamond;
        touch("FailLayout/diamondsBtn");
        awaitReply("more time", [&] { return g_player_diamond < before && !shows("FailLayout"); });
    }

    void winAndReturn() {
        touch("beginBtn");
        keepOn(
            "the level", [] { return scene().find("myLayout/shieldLayer") && !director::inTransition(); },
            [this] { scene().child("AdFreeGfitLayout") ? closeFront() : play(0.1f); });
        seed(7);  // the town has drawn its lots for as long as the replies took
        // The veteran's kitchens lack upgrades, so a level may need the time that diamonds buy.
        keepOn(
            "a win", [] { return g_game_result && shows("SettlementLayout"); },
            [this] { shows("FailLayout/diamondsBtn") ? buyTime() : cook(); }, 400);
        play(3);
        keepOn("the town", isInTown, [this] {
            for (const char* button : {"SettlementLayout/closeBtn", "successLayout/continueBtn"}) {
                if (shows(button)) return tryTap(button), play(1);
            }
            play(1);
        });
    }
};

TEST_F(Round, EveryButtonOfTheHubOpensAWindowAndLeadsBack) {
    arrive();
    const std::pair<const char*, const char*> buttons[] = {
        {"FunctionBtn0", "RankLayout_Pos"},
        {"FunctionBtn1", "FriendLayout"},
        {"FunctionBtn2", "AchievementLayout_UI"},
        {"FunctionBtn4", "ShopLayout_Pos"},
        {"FunctionBtn6", "MailLayout_UI"},
        {"staminaBtn", "StaminaBottleLayout"},
        {"levelDirectBtn", "ChoosePartLayout_UI"},
        {"DiamondAddBtn", "ShopLayout_Pos"},
        {"missionBtn", "DailyAndMainTaskLayout_UI"},
        {"TopLeftLayout", "ProfileLayout"},
        {"rightLayout/PresentBtn0", "BankLayout_UI"},
        {"rightLayout/PresentBtn1", "RecommendGiftLayout"},
    };
    for (const auto& [button, window] : buttons) {
        touch(button);
        awaitShown(window);
        comeToRest();
    }

    std::set<std::string> opened;
    const int activities = std::stoi(node<Label>("LeftLayout/tipsLabel").text());
    for (int index = 0; index < activities; ++index) {
        openActivity(index);
        await("activity " + std::to_string(index), [this] { return !isFree() && !isWaitingForServer(); });
        play(2);
        for (const auto& child : scene().children()) opened.insert(child->name());
        comeToRest();
    }
    EXPECT_THAT(opened,
                testing::IsSupersetOf({"NoticeLayout", "RechargeGiftLayout_UI", "ActivityLayout_signIn", "Championship",
                                       "IceCreamDay", "GachaLayout", "FoodCollector", "MeetInTown", "FoodFestival"}));
    expectTheBooks();
}

TEST_F(Round, WhatIsBoughtClaimedDrawnAndChangedIsThereAtTheNextStart) {
    arrive();
    change("items", {"FunctionBtn4", "classBtn5", "sv/prop3", "confirmBuyLayout/buyBtn"});
    expectTheBooks();

    change("skin", {"TopLeftLayout", "tabBar2/nameLabel", "clothItem101", "changeBtn"});
    expectTheBooks();

    for (const char* path : {"TopLeftLayout", "settingBtn", "redeemCodeBtn", "textfield2"}) touch(path);
    type("LEMONADE");
    change("diamonds", {"popupRedeemCodeLayout/confirmBtn"});
    expectTheBooks();

    buyAnUpgrade();
    expectTheBooks();

    change("achievements", {"FunctionBtn2", "myLayout0/reward"});
    expectTheBooks();

    openActivity("GachaLayout");
    change("gachaPoints", {"onceBtn"});
    expectTheBooks();

    touch("FunctionBtn3");
    awaitShown("StorehouseCloseBtn");
    play(1);
    tapTile(Bench);
    change("map0", {"rangeLayout/putBackBtn", "StorehouseCloseBtn"});
    expectTheBooks();

    for (const char* path : {"FunctionBtn1", "friend1001", "ProfileLayout/content/visitBtn", "returnBtn"}) touch(path);
    expectTheBooks();

    arrive();
}

TEST_F(Round, ALevelInEachShopAndTheChallengeAreWon) {
    start();
    command("set me level1-20 1-1-1000-100");  // which opens the challenge
    arrive();
    for (const auto& [shop, level] : {std::pair{LemonadeBar, "level1-13"}, {MilkTeaHouse, "level14-5"}}) {
        tapTile(shop);
        winAndReturn();
        EXPECT_GT(books().number(level), 0) << level;
        expectTheBooks();
    }

    const int64_t coins = books().number("coins");
    touch("FunctionBtn5");
    winAndReturn();
    EXPECT_GT(books().number("coins"), coins);
    expectTheBooks();

    change("stamina", {"staminaBtn", "StaminaBottleLayout/content/getBtn"});
    expectTheBooks();
}

}  // namespace
