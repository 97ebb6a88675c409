// The veteran's round through the town: the hub's buttons, and all that lies behind them and on the map.
#include "journeys/Round.h"

#include "engine/base/Clock.h"
#include "engine/nodes/Label.h"
#include "engine/system/Java.h"
#include "engine/widgets/Widget.h"
#include "events/collector/StampCard.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/TownMap.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "map/MapLayout.h"
#include "net/Cipher.h"

namespace {

// Numbers of tiles on the town's map, as tapTile takes them.
constexpr int Bench = 4001, RunDownBookShop = 6006;

// In the order of the hub's left list.
constexpr const char* Activities[] = {"NoticeLayout", "RechargeGiftLayout_UI", "ActivityLayout_signIn", "Championship",
                                      "IceCreamDay",  "GachaLayout",           "FoodCollector",         "MeetInTown",
                                      "FoodFestival"};

// The helpers start from the hub and leave their window open, so a test has to come to rest before
// it taps another of the hub's buttons.
class TownRound : public Round {
  protected:
    // The place of the window in Activities is the number of its button: Championship stands at
    // index 3 and is opened by PresentBtn3. A window that isn't in the list would give 9, one past
    // the last button, so a new activity has to be entered there in the hub's order.
    void openActivity(std::string_view window) {
        // The list may still be unfolded from the activity before, and then leftBtn is left alone.
        if (!shows("LeftLayout/uiLayout")) touch("leftBtn");
        touch("uiLayout/PresentBtn" + std::to_string(std::ranges::find(Activities, window) - Activities));
        awaitShown(std::string(window));
    }

    // Money buys nothing on a desktop, and the window says so.
    void tryToPay(const std::string& button) {
        // The message is looked for by its text in the current language, 0.3 s after the tap.
        touch(button);
        play(0.3f);
        EXPECT_TRUE(sees(getLanTextByCode("gui_Payment_Unavailable"))) << button;
    }

    // Not its panels, which only keep touches from the town.
    static std::set<std::string> buttonsOfTheHub() {
        const std::set<std::string> panels{"mask", "TopBaseLayout", "DownBaseLayout"};
        std::set<std::string> paths;
        // A part counts if it is a widget that takes touches and its name isn't among the panels.
        // The paths are written as player::pathOf gives them, so that they can be compared with
        // those in touched.
        traverseNodeTree(hub().mainInterface(), [&](Node* part) {
            if (part->asWidget() && part->asWidget()->takesTouches() && !panels.contains(part->name()))
                paths.insert(player::pathOf(*part));
            return true;
        });
        return paths;
    }
};

TEST_F(TownRound, EveryButtonOfTheHubDoesItsThingAndLeadsBack) {
    std::string page;
    // The call that would leave the game for a web page is answered here, and its first argument
    // is kept. The variable page is declared outside because it is read long after the call.
    java::answer("AppActivity", "openUri", [&](const java::Arguments& arguments) {
        page = java::text(arguments, 0);
        return java::Value();
    });
    arrive();
    // The buttons are gathered before the first tap, while the hub is as the player finds it. The
    // end of the test asks that each of them was touched, so a new button in the hub fails the
    // test until it is given something to do here.
    const std::set<std::string> all = buttonsOfTheHub();

    // Two buttons may share a window: staminaBtn and its addBtn both lead to StaminaBottleLayout,
    // FunctionBtn4 and DiamondAddBtn both to ShopLayout_Pos. FunctionBtn3 is not in the table,
    // since the storehouse is left by a button of its own.
    const std::pair<const char*, const char*> buttons[] = {
        {"FunctionBtn0", "RankLayout_Pos"},           {"FunctionBtn1", "FriendLayout"},
        {"FunctionBtn2", "AchievementLayout_UI"},     {"FunctionBtn4", "ShopLayout_Pos"},
        {"FunctionBtn5", "RandomChallengeLayout"},    {"FunctionBtn6", "MailLayout_UI"},
        {"staminaBtn", "StaminaBottleLayout"},        {"staminaBtn/addBtn", "StaminaBottleLayout"},
        {"levelDirectBtn", "ChoosePartLayout_UI"},    {"DiamondAddBtn", "ShopLayout_Pos"},
        {"missionBtn", "DailyAndMainTaskLayout_UI"},  {"TopLeftLayout", "ProfileLayout"},
        {"rightLayout/PresentBtn0", "BankLayout_UI"}, {"rightLayout/PresentBtn1", "RecommendGiftLayout"},
    };
    // Each window is closed again before the next tap, or it would lie over the hub's buttons.
    for (const auto& [button, window] : buttons) {
        touch(button);
        awaitShown(window);
        comeToRest();
    }
    for (const char* window : Activities) openActivity(window), comeToRest();
    touch("uiLayout/arrow");
    EXPECT_FALSE(shows("LeftLayout/uiLayout"));

    for (const char* path : {"FunctionBtn3", "StorehouseCloseBtn"}) touch(path);
    comeToRest();
    change("diamonds", {"rightLayout/PresentBtn2"});  // for a video
    comeToRest();
    touch("rightLayout/PresentBtn3");
    // This button opens no window of the game, so the address that it passed on is what can be
    // checked.
    EXPECT_EQ(page, "http://127.0.0.1/TownNews");
    touch("MainInterfaceLayout_UI/greetNumCase");
    awaitShown("greetNum2");
    // The same button folds the bar and unfolds it, and FunctionBtn0 stands for all that is on the
    // bar.
    touch("DownBaseLayout/shrinkBtn");
    await("a folded bar", [] { return !shows("FunctionBtn0"); });
    touch("DownBaseLayout/shrinkBtn");
    awaitShown("FunctionBtn0");

    expectTheBooks();
    // More may have been touched than the hub's own buttons, such as those inside the windows,
    // hence a superset and not equality.
    EXPECT_THAT(touched, testing::IsSupersetOf(all));
    expectToHaveMet({"LoginScene", "SingleLoadingBarLayout_UI", "ZuvoLogin_LoginScreenLayout_UI", "LoadLayout_UI",
                     "MainScene", "MainInterfaceLayout_UI", "MapLayout", "ShopTipLayout_UI", "shieldLayer",
                     "CommonLoadingLayout", "RankLayout_Pos", "NewInShopLayout", "QuickBuyShopLayout",
                     "StaminaBottleLayout"});
}

TEST_F(TownRound, WhatIsBoughtClaimedDrawnAndChangedIsThereAtTheNextStart) {
    // The record is returned from within, as the last thing before the game is killed. It
    // therefore holds the final state of entries that change more than once, like diamonds and
    // gachaPoints.
    const devserver::Record evening = playAndKill([this] {
        arrive();
        change("items", {"FunctionBtn4", "classBtn5", "sv/prop3", "confirmBuyLayout/buyBtn"});
        expectTheBooks();

        // The text field is touched last, so that the typed code goes into it.
        for (const char* path : {"TopLeftLayout", "settingBtn", "redeemCodeBtn", "textfield2"}) touch(path);
        type("LEMONADE");
        change("diamonds", {"popupRedeemCodeLayout/confirmBtn"});
        expectTheBooks();

        // The changes from here to the name share one visit to the profile. Only this line opens
        // it by TopLeftLayout, and the ones below begin with a tab, so their order can't be
        // changed freely.
        change("skin", {"TopLeftLayout", "tabBar2/nameLabel", "clothItem101", "changeBtn"});
        change("avatar", {"appearTabBar2", "avatarItem101", "changeBtn"});
        change("avatarFrame", {"appearTabBar3", "avatarFrameItem3", "changeBtn"});
        change("theme", {"appearTabBar4", "sv/appearProfileCardItemLayout[2]", "changeBtn"});
        change("pet", {"tabBar3/nameLabel", "pet0[2]", "restBtn", "confirmBtn"});
        for (const char* path : {"tabBar4/nameLabel", "playBtn"}) touch(path);
        // The line is found by its text, because playing it leaves no trace in the books.
        await("a spoken line", [] { return sees("今天做点什么呢"); });
        for (const char* path : {"tabBar1/nameLabel", "changeNameBtn", "changeCase"}) touch(path);
        type("Mina");
        change("name", {"changeNameWindow/changeBtn"});
        expectTheBooks();

        buyAnUpgrade();
        expectTheBooks();

        change("achievements", {"FunctionBtn2", "myLayout0/reward"});
        expectTheBooks();

        // After expectTheBooks the player starts again from the hub, which is why this window is
        // opened twice. The draw and the exchange must each change the points.
        openActivity("GachaLayout");
        change("gachaPoints", {"onceBtn"});
        expectTheBooks();
        openActivity("GachaLayout");
        change("gachaPoints", {"exchangeBtn", "goodsItem0", "yesBtn"});
        expectTheBooks();

        expectToHaveMet({"ShopLayout", "SettingLayout_UI", "ProfileLayout", "ChoosePartLayout_UI",
                         "AchievementLayout_UI", "ActivityGetRewardLayout", "GachaLayout", "GachaShopLayout"});
        return books();
    });
    // This is the second start, and the game now knows only what was kept. The entries are
    // compared as text, so lists and numbers are treated alike.
    arrive();
    for (const char* entry : {"name", "items", "diamonds", "skin", "avatar", "pet", "achievements", "gachaPoints"})
        EXPECT_EQ(books().text(entry), evening.text(entry)) << entry;
}

TEST_F(TownRound, EachEventAndOfferGivesWhatIsDue) {
    start();
    command("set me potCoins 18000");
    // The clock moves before the arrival, so the town is entered on the new day.
    wallclock::advance(24 * 3600);  // today is signed for already
    arrive();
    // Every claim has the same course: the window is opened from the hub, the taps must change the
    // given entry, and then the books are compared. The trace names the window when one of these
    // steps fails.
    const auto claim = [this](const char* window, const std::string& entry, std::initializer_list<const char*> taps) {
        SCOPED_TRACE(window);
        openActivity(window);
        change(entry, taps);
        expectTheBooks();
    };
    claim("ActivityLayout_signIn", "eventSignedDays", {"claim/btn"});
    claim("IceCreamDay", "iceCreamClaimed", {"rewardLayout/item1/bg"});
    claim("FoodFestival", "foodFestivalClaimed", {"rewardLayout/item1/bg"});
    // This window has two kinds of reward under one entry. The task has to be helped along before
    // it can be claimed, while the gift below takes a single tap.
    claim("MeetInTown", "meetClaimed", {"task2/assistBtn", "claimState"});
    claim("MeetInTown", "meetClaimed", {"giftLayout0"});
    claim("RechargeGiftLayout_UI", "rechargeClaims", {"oneGiftLayout[4]"});

    openActivity("RechargeGiftLayout_UI");
    for (const char* path : {"arrowRight", "progressItemLayout[1]"}) touch(path);
    // The track shows only a part of its rewards. Each drag moves it by 80 units and lets it
    // settle for a second, until the icon of the seventh is in view.
    keepOn(
        "the first reward of the track", [] { return shows("rewardItemLayout7/mask/icon"); },
        [this] { drag("370,180", "370,100"), play(1); });
    change("rechargeClaims", {"rewardItemLayout7"});
    expectTheBooks();

    openActivity("FoodCollector");
    change("stampChances", {"taskItem3/claimBtn"});
    // A stamp uses one of the chances claimed just before. The three of them have to complete a
    // line, for the reward below depends on it.
    for (int stamp = 0; stamp < 3; ++stamp) change("stampedCells", {"stampBtnLayout/btn"});
    const int earned = int(books().text("stampLines").find('1'));
    change("stampLines", {("lineRewarLayout" + std::to_string(StampCard::slotAt(earned))).c_str()});
    expectTheBooks();

    openActivity("Championship");
    // The second tap visits the home of a rival, and returnBtn leads back from there.
    for (const char* path : {"sv/No2/gift", "sv/No0/home", "returnBtn"}) touch(path);
    expectTheBooks();
    // The diamonds are read before the event is ended, since the prize is given without a tap and
    // shows only as a difference after the next arrival.
    const int64_t diamonds = books().number("diamonds");
    command("set me hardStars 50");
    command("endevent 5");  // its prize needs no claim
    arrive();
    EXPECT_GT(books().number("diamonds"), diamonds);

    touch("rightLayout/PresentBtn0");
    tryToPay("BuyBtn");
    comeToRest();
    touch("rightLayout/PresentBtn1");
    tryToPay("RecommendGiftLayout/content/buyBtn");
    expectTheBooks();
    expectToHaveMet({"ActivityLayout_signIn", "IceCreamDay", "FoodFestival", "MeetInTown", "FoodCollector",
                     "Championship", "RechargeGiftLayout_UI", "BankLayout_UI", "RecommendGiftLayout", "TipsLayout"});
}

TEST_F(TownRound, TheNewsAreReadAndTheNeighboursMet) {
    arrive();
    // The text is copied before the tap, because the same label is filled anew with the other
    // page.
    const auto turnThePage = [this](const char* button, const char* page) {
        awaitShown(page);
        const std::string before = node<Label>(page).text();
        touch(button);
        EXPECT_NE(node<Label>(page).text(), before);
        comeToRest();
    };
    touch("FunctionBtn6");
    turnThePage("mail1", "page/title");
    openActivity("NoticeLayout");
    turnThePage("radio1", "contentLabel");

    change("friendsAsked", {"FunctionBtn0", "tab2", "rows/row3", "ProfileLayout/content/addFriendBtn"});
    expectTheBooks();
    for (const char* path : {"FunctionBtn1", "friend1001", "ProfileLayout/content/visitBtn", "returnBtn"}) touch(path);
    expectTheBooks();
    // The visit has to be noted exactly once, though it went through a profile and back.
    EXPECT_EQ(books().count("deeds", "Visited"), 1);
    expectToHaveMet({"MailLayout_UI", "NoticeLayout", "RankLayout", "FriendLayout_UI", "VisitFriendLayout_UI"});
}

TEST_F(TownRound, TheTownIsRebuiltAndTheOtherMapSeen) {
    arriveAfter({"set me tools 40"});
    touch("FunctionBtn3");
    awaitShown("StorehouseCloseBtn");
    // The storehouse gets a second to settle, since the next tap goes to the map and not to a
    // button.
    play(1);
    // With the storehouse open, a tap on a tile picks the building up for moving or putting back,
    // which is what rangeLayout/putBackBtn then does.
    tapTile(Bench);
    change("map0", {"rangeLayout/putBackBtn", "StorehouseCloseBtn"});
    expectTheBooks();

    tapTile(RunDownBookShop);
    change("tools", {"yellowBtn"});
    expectTheBooks();

    // The map is written as parts between bars, and the third of them lists the tiles, separated
    // by commas.
    const auto tiles = [] {
        return utils::strSplit(utils::strSplit(hub().mapLayer()->convertMapInfoClsToString(), "|").at(2), ",");
    };
    // The town is noted after the rebuilding, so the journey to the other map and back must
    // preserve the changes too.
    const std::vector<std::string> town = tiles();
    for (const int map : {1, 0}) {
        tapTile(MapLayout::SignpostTile);
        touch("confirmBtn");
        await("another map", [map] { return g_map_currentID == map; });
        expectTheBooks();
    }
    // The tiles may come back in another order, which makes no difference to the town.
    EXPECT_THAT(tiles(), testing::UnorderedElementsAreArray(town));
    expectToHaveMet({"MapEditLayout_UI", "EditMapPopUpLayout_UI", "DismantleBuildingLayout_UI", "ChangeMapLayout"});
}

TEST_F(TownRound, WhatTheServerAnnouncesComesAndGoes) {
    start();
    // The answer is prepared before the arrival, so that it is there when the town asks for it.
    // The messages below are sent to a player who is in town already.
    command("answer 888 8881:1:me:1:14:14.1.2023-01-01-10-00.2023-02-01-10-00.0.4003.0.0");  // a store's own event
    arrive();
    command("say 8008:1:Welcome");
    await("a toast", [] { return sees("Welcome"); });
    command("say 2770:1:::" +
            base64_encode(R"({"name": "Mai", "poolID": "1", "property": "diamond", "itemStr": "0-50"})"));
    await("the marquee", [] { return sees("Mai"); });
    command("say 20051:1:::d-0");
    await("an ad", [] { return shows("AdsTestLayout"); });
    // Nobody touches the ad: it has to leave by itself.
    await("its end", [] { return !shows("AdsTestLayout"); });
    expectTheBooks();

    command("elsewhere");
    await("a farewell", [] { return shows("repeatLogin"); });
    touch("redBtn2");
    // After the farewell the player is back before the login and has to pass its windows again, in
    // this order.
    for (const char* path : {"agreeBanner", "radFitAgeLayout/confirmBtnBtn"}) tapWhenShown(path), play(1);
    enterTown();
    expectTheBooks();

    command("timeup");
    await("the end of play", [] { return shows("outTimeWindow"); });
    touch("prompt3/btn1");
    // This has to stay the last act of the test, because the game has ended and nothing more can
    // be tapped.
    EXPECT_TRUE(director::ended());
    expectToHaveMet({"WoxletActivityLayout", "BroadcastLayout", "AdsTestLayout", "AntiAddictionLayout_UI", "FitAgeTips",
                     "OutTimeWindowLayout"});
}

}  // namespace
