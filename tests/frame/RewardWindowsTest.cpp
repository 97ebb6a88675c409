// What the player is shown when something was won.
#include "data/DataMgr.h"
#include "frame/globals/Player.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/rewards/GainRewardLayout_UI.h"
#include "frame/services/AssetsMgr.h"
#include "frame/windows/shieldLayer.h"
#include "support/Game.h"

using testing::ElementsAre;

namespace {

struct RewardWindows : Game {
    // Puts each reward into one text, "kind amount icon", so that a whole list can be compared at
    // once, its order included.
    static std::vector<std::string> shown(const Gains& gains) {
        std::vector<std::string> texts;
        for (const auto& [kind, amount, icon] : gains.rewards())
            texts.push_back(kind + " " + std::to_string(amount) + " " + icon);
        return texts;
    }
    std::vector<std::string> takeRequests() { return std::exchange(server().requests, {}); }
    // The window ignores taps while it is new (the tap after 0.5 s below does nothing), so 1.1 s
    // pass before this one.
    void closeReward() {
        play(1.1f);
        tap("240,20");
    }
};

}  // namespace

TEST_F(RewardWindows, ListWhatWasWon) {
    // The rewards come in an order of their own: stamina minutes are last although they are named
    // before the items. "12-3" is 3 of item 12, and the entry "broken" is left out.
    EXPECT_THAT(shown({.diamonds = 10, .coins = 20, .staminaMinutes = 30, .items = "12-3,15-1,broken", .tiles = "4-2"}),
                ElementsAre("D 10 diamond.png", "G 20 coin.png", "item 3 item12.png", "item 1 item15.png",
                            "tile 2 tile4.png", "S 30 staminaUnlimited.png"));
    EXPECT_THAT(shown(Gains::read("0&100")), ElementsAre("G 100 coin.png"));
    // Read by position between the "&" signs: the second part is coins, the tenth the avatar, the
    // eleventh the frame. The empty second part counts as nothing won.
    EXPECT_THAT(shown(Gains::read("0&&0&0&0&0&0&0&0&7&3")),
                ElementsAre("avatar 1 avatar_7.png", "avatarFrame 1 avatarFrame_3.png"));
    EXPECT_THAT(shown(Gains::read("")), ElementsAre());
    EXPECT_THAT(shown({.cloth = 999}), ElementsAre("cloth 1 avatar_-1.png"));
}

TEST_F(RewardWindows, LeaveNothingBehindWhenThereIsNothingToShow) {
    folder.put("AtlasDep.json", R"({"data": [{"layout": "GetRewardLayout", "atlas": "rewards"}]})");
    expectMissing({"ActivityGetRewardLayout_", "checkItem.png"});  // this atlas has no pictures
    folder.put("rewards.plist", "");
    folder.put("rewards.pvr.ccz", "");
    forgetDataMgrs();
    // Nothing won means no window, and no hold on the atlas may remain, or the count would stay
    // above 0.
    EXPECT_EQ(ActivityGetRewardLayout::popupGetRewardWindow("0"), nullptr);
    EXPECT_EQ(AssetsMgr::getInstance()->depCount("rewards"), 0);
    EXPECT_TRUE(ActivityGetRewardLayout::popupGetRewardWindow("5"));
    EXPECT_EQ(AssetsMgr::getInstance()->depCount("rewards"), 1);
    closeReward();
    play(0.3f);
    EXPECT_EQ(AssetsMgr::getInstance()->depCount("rewards"), 0);
}

// In the second case the tiles "0" ask for nothing, and in the third three gains lead to two
// requests. The order of the requests counts as well.
TEST_F(RewardWindows, CloseByATapAndAskForWhatHasChanged) {
    struct {
        Gains gains;
        std::vector<std::string> requests;
    } const cases[]{
        {{.coins = 500}, {"200"}},
        {{.items = "12-3", .tiles = "0"}, {"990"}},
        {{.tiles = "4-2", .cloth = 2, .avatar = 3}, {"411", "111"}},
        {{.stamina = 1, .items = "1-1", .customer = 2, .pet = 1}, {"990", "200", "112", "1014"}},
    };
    for (const auto& [gains, requests] : cases) {
        int closed = 0;
        ActivityGetRewardLayout::popupGetRewardWindow(gains)->setOnCloseCb([&] { ++closed; });
        play(0.5f);
        tap("240,20");  // too soon
        EXPECT_EQ(closed, 0);
        // Opening may already have reported the gain, as it does for coins, so those requests are
        // dropped here; what is compared below was sent by closing.
        takeRequests();
        closeReward();
        // A second tap while the window is closing must neither call back nor ask again.
        tap("240,20");
        EXPECT_EQ(closed, 1);
        EXPECT_EQ(takeRequests(), requests);
        play(0.2f);
        EXPECT_FALSE(shows("ActivityGetRewardLayout"));
    }
    EXPECT_TRUE(g_shop_getNew);
}

TEST_F(RewardWindows, ReportWhatWasGained) {
    g_player_gold = 700;
    ActivityGetRewardLayout::popupGetRewardWindow({.coins = 500, .stamina = 5, .staminaMinutes = 30});
    // 500 was gained and 700 is g_player_gold as it stands: the window doesn't add the gain
    // itself. For 5 stamina and 30 minutes there is one report, carrying the 30.
    EXPECT_THAT(takeRequests(), ElementsAre("999997:gold_variation:1;500;700;8", "999997:hp_get:6;30"));
}

TEST_F(RewardWindows, ComeOneAfterTheOther) {
    ActivityGetRewardLayout::popupGetRewardWindow({.coins = 1});
    // The first window stands at once, before a frame has run; the two asked for next wait for it.
    EXPECT_TRUE(scene().child("ActivityGetRewardLayout"));
    ActivityGetRewardLayout::popupGetRewardWindow({.coins = 2});
    ActivityGetRewardLayout::popupGetRewardWindow({.coins = 3});
    play(0.5f);
    EXPECT_TRUE(sees("x1") && !sees("x2"));
    closeReward();
    play(0.5f);
    EXPECT_TRUE(sees("x2") && !sees("x1") && !sees("x3"));

    // A scene that goes takes its window along; the next one comes in the new scene.
    director::replaceScene(Scene::create(), 0.5f);
    play(1.1f);
    EXPECT_TRUE(sees("x3") && !sees("x2"));
    EXPECT_TRUE(shows("ActivityGetRewardLayout"));

    ActivityGetRewardLayout::popupGetNewKankanWindow();  // waits for nobody
    ActivityGetRewardLayout::popupGetRewardWindow({.coins = 4});
    // Two windows are open now, the one with x3 and the one that didn't wait, so it takes two
    // closings before x4 has its turn.
    closeReward();
    play(0.3f);
    closeReward();
    play(0.5f);
    EXPECT_TRUE(sees("x4"));
}

TEST_F(RewardWindows, WaitForTheSceneThatIsAboutToCome) {
    // Asked for before or after the replacement, with a fade or without, the window must end up in
    // the new scene and not go down with the old one.
    for (const float fade : {0.f, 0.3f}) {
        for (const bool askedFirst : {true, false}) {
            const auto next = Scene::create();
            if (askedFirst) ActivityGetRewardLayout::popupGetRewardWindow({.coins = 7});
            director::replaceScene(next, fade);
            if (!askedFirst) ActivityGetRewardLayout::popupGetRewardWindow({.coins = 7});
            play(0.5f);
            EXPECT_TRUE(next->child("ActivityGetRewardLayout") && sees("x7")) << fade << askedFirst;
            closeReward();
            play(0.3f);
            EXPECT_FALSE(shows("ActivityGetRewardLayout"));
        }
    }
}

TEST_F(RewardWindows, StandInRowsOfFive) {
    ActivityGetRewardLayout::popupGetRewardWindow(
        {.diamonds = 10, .coins = 20, .stamina = 5, .staminaMinutes = 30, .items = "1-1,2-2,3-3"});
    play(1.5f);
    EXPECT_TRUE(sees("x30分钟"));
    const Node& content = node("popupGetRewardWindow");
    std::map<std::string, std::vector<int>> places;
    for (const auto& child : content.children()) {
        if (child->name().starts_with("item"))
            places[child->name()].push_back(int(std::lround(child->worldBox().center().x)));
    }
    EXPECT_THAT(places["item0"], ElementsAre(117, 179, 241, 303, 366));
    // Seven rewards make a row of five and one of two, which is centered: 210 and 272 lie around
    // 241.
    EXPECT_THAT(places["item1"], ElementsAre(210, 272));
}

TEST_F(RewardWindows, CelebrateInTheHubUntilTapped) {
    open<GainRewardLayout_UI>("d-50,item5.png");
    EXPECT_TRUE(sees("X50") && sees("恭") && sees("!"));
    tap("240,20");
    EXPECT_FALSE(shows("GainRewardLayout_UI"));
    EXPECT_FALSE(shows("shieldLayer"));
    EXPECT_THAT(takeRequests(), ElementsAre());
}
