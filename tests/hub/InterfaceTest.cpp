// The hub's bars and buttons, and its three small windows.
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/Java.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "hub/HubCodes.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "levelselect/RandomChallengeLayout_UI.h"
#include "net/models/UrlModel.h"
#include "support/Hub.h"

namespace {

using testing::Contains;
using testing::ElementsAre;

// Drives the hub's bars, buttons and small windows by taps, direct calls and server messages, then
// checks labels, visible nodes, globals and the requests that went out. Time passes in the tests'
// own calls to play, so a countdown or an animation is checked at a chosen second. Much of the
// state lives in globals such as g_player_stamina: a test either changes them under the running
// interface or sets them first and calls rebuild, which opens a new interface from them.
struct Interface : Hub {
    static MainInterfaceLayout_UI& interface() { return *hub().mainInterface(); }
    std::string text(std::string_view label) const { return node<Label>(label).text(); }
    // Compares whole request texts, so the parameters belong in the argument: "300:1" does not
    // count a request "300:2".
    auto asked(const char* request) { return std::ranges::count(server().requests(), request); }

    // As at the next arrival, from the globals as they are. The town goes: minutes pass quickly without it.
    static void rebuild() {
        // The hub's timers stop before its children go. The old interface has to be removed before
        // the new one opens, because both carry the same name and lookups go by name.
        hub().unscheduleAll();
        hub().removeChild("MapLayout");
        hub().removeChild(MainInterfaceLayout_UI::Name);
        MainInterfaceLayout_UI::create()->openLayout(MainInterfaceLayout_UI::Name, HubZ::Interface);
    }
};

TEST_F(Interface, TheChallengeStaysShutUntilATwentiethLevelIsWon) {
    server().player().set("level14-20", "0-1-0000-0");
    arrive();
    tap("FunctionBtn5");
    play(0.3f);
    EXPECT_TRUE(sees(getLanTextByCode("gui_Main_Interface_Challenge_Unlock")));
    EXPECT_FALSE(shows("RandomChallengeLayout"));
}

TEST_F(Interface, EachButtonOpensItsWindowWhichGivesTheInterfaceBack) {
    // A name with a slash looks below a named parent. It is needed for the PresentBtn nodes, whose
    // names also occur in the left list's uiLayout.
    const std::pair<const char*, std::string> buttons[] = {
        {"FunctionBtn0", "RankLayout_Pos"},
        {"FunctionBtn1", "FriendLayout"},
        {"FunctionBtn6", "MailLayout_UI"},
        {"staminaBtn", "StaminaBottleLayout"},
        {"levelDirectBtn", "ChoosePartLayout_UI"},
        {"FunctionBtn2", "AchievementLayout_UI"},
        {"FunctionBtn4", "ShopLayout_Pos"},
        {"DiamondAddBtn", "ShopLayout_Pos"},
        {"FunctionBtn5", "RandomChallengeLayout"},
        {"missionBtn", "DailyAndMainTaskLayout_UI"},
        {"TopLeftLayout", "ProfileLayout"},
        {"rightLayout/PresentBtn0", "BankLayout_UI"},
        {"rightLayout/PresentBtn1", "RecommendGiftLayout"},
    };
    // All rounds share one hub, so each window must be closed and the interface free again before
    // the next button is tapped.
    for (const auto& [button, window] : buttons) {
        tap(button);
        play(2.5f);
        EXPECT_TRUE(shows(window)) << window;
        closeFront();
        play(0.5f);
        EXPECT_TRUE(isFree()) << window;
    }
    EXPECT_THAT(server().requests(), Contains("999997:interface_open:5"));
}

TEST_F(Interface, OnlyTheDiamondsPlusOpensTheShopWhereDiamondsAreSold) {
    const auto opensAtDiamonds = [&] {
        play(1);
        // Read before closeFront, as the tab goes with its window.
        const bool atDiamonds = shows("mainClassLayout/classBtn2/bgActive");
        closeFront();
        play(1);
        return atDiamonds;
    };
    tap("DiamondAddBtn");
    EXPECT_TRUE(opensAtDiamonds());
    // Follows an opening at the diamonds on purpose: the tab chosen by the plus must not carry
    // over to the next opening.
    ask(OpenLayout::Shop);  // as a task's link does
    EXPECT_FALSE(opensAtDiamonds());
}

TEST_F(Interface, TheOpenListOfAllActivitiesLeavesTheTaskButtonFree) {
    press("leftBtn");
    ASSERT_EQ(text("LeftLayout/tipsLabel"), "9");
    const auto box = [&](const char* name) { return node<Node>(name).worldBox(); };
    // World boxes make nodes with different parents comparable. The comparison is strict, so edges
    // that merely touch fail too.
    EXPECT_LT(box("uiLayout/base").maxX(), box("missionBtn").minX());
    EXPECT_LT(box("uiLayout/PresentBtn7").maxX(), box("uiLayout/PresentBtn8").minX());
    EXPECT_LT(box("uiLayout/PresentBtn8").maxX(), box("uiLayout/arrow").minX());
}

TEST_F(Interface, ADoubleTapActsOnce) {
    tap("leftBtn");
    // No time passes between the two taps. If the second one counted, it would fold the list that
    // the first had just opened; after 0.2 seconds a tap acts again.
    tryTap("leftBtn");
    play(0.2f);
    EXPECT_TRUE(shows("LeftLayout/uiLayout"));
    tap("leftBtn");
    EXPECT_FALSE(shows("LeftLayout/uiLayout"));
}

TEST_F(Interface, EveryPanelComesHomeHoweverItWasSentOut) {
    const auto places = [] {
        std::map<std::string, std::tuple<float, float, bool>> all;
        // Only direct children are recorded, by name, with position and visibility. The guide
        // arrow is left out and may stand anywhere.
        for (const auto& panel : interface().children()) {
            if (panel->name() != "guideArrowLayout")
                all[panel->name()] = {panel->position().x, panel->position().y, panel->isVisible()};
        }
        return all;
    };
    const auto home = places();
    // Two waits and two ways back make four runs. After 0.1 seconds the panels are called back
    // early, and home must still be the place they had at the start, not where they were when
    // called. Positions are compared exactly, so a small drift would show as well.
    for (const float seconds : {0.1f, 1.f}) {
        for (const bool atOnce : {false, true}) {
            interface().UIActionOut();
            play(seconds);
            atOnce ? interface().setUIShown(true) : interface().UIActionIn();
            play(1);
            EXPECT_EQ(places(), home) << seconds << atOnce;
        }
    }

    interface().UIActionOut();
    play(1);
    // The event comes while the panels are out. It must neither bring the top left panel back
    // early nor change the place it later returns to.
    dispatchEvent(Events::ProfileThemeChange);  // behind the profile's window
    EXPECT_FALSE(shows("TopLeftLayout"));
    interface().UIActionIn();
    play(1);
    EXPECT_EQ(places(), home);
}

TEST_F(Interface, ARedPointIsClearedOnceAndStaysAwayWhenTheBarUnfolds) {
    g_main_redPoint = {"M_20"};
    press("shrinkBtn");
    play(0.1f);
    EXPECT_FALSE(shows("FunctionBtn6"));
    EXPECT_TRUE(node<Widget>("DownBaseLayout").takesTouches()) << "the town lies beneath";
    press("shrinkBtn");
    play(0.3f);
    EXPECT_FALSE(shows("SingleUI0/redPoint"));
    EXPECT_TRUE(shows("SingleUI6/redPoint"));

    // Opening the window clears the point. Folding and unfolding the bar afterwards shows that it
    // does not come back, and the single 881 request that the server is not told twice.
    press("FunctionBtn6");
    closeFront();
    play(0.5f);
    press("shrinkBtn");
    play(0.1f);
    press("shrinkBtn");
    EXPECT_FALSE(shows("SingleUI6/redPoint"));
    EXPECT_EQ(asked("881:M_20"), 1);
}

TEST_F(Interface, TheChampionshipIsReportedEachTimeItIsAskedForAndOpensOnce) {
    std::string lines;
    log::debugOn = true;
    // Keeps only the lines about opened layouts and joins them without a separator, which is why
    // the expected text below runs together.
    log::setSink([&](log::Level, std::string_view line) {
        if (line.ends_with(" layout open")) lines += line;
    });
    // Both calls belong to the loop, joined by the comma. Two asks give two reports with code 32
    // but a single line in the log.
    for (int i = 0; i < 2; ++i) ask(OpenLayout::Championship), play(1);
    ask(OpenLayout::Gacha);
    // The sink holds a reference to the local lines, so it must be replaced before the test ends.
    log::setSink({});
    log::debugOn = false;
    EXPECT_EQ(lines, "Championship layout openluckyWheel layout open");
    EXPECT_EQ(asked("999997:interface_open:32"), 2);
}

TEST_F(Interface, StaminaComesBackByItself) {
    g_player_stamina = 3;
    // The label rounds minutes up: 125 seconds read as 3 minutes, and 118, seven seconds later, as
    // 2.
    g_player_nextStaminaRestoreSec = 125;
    rebuild();
    EXPECT_EQ(text("numberLabel3"), "3分钟");
    play(7);
    EXPECT_EQ(text("numberLabel3"), "2分钟");
    EXPECT_EQ(RandomChallengeLayout_UI::create()->find<Label>("randomChallenge/resLabel3")->text(), "2分钟");
    // Now 125 seconds have been played and the request is still to come. Two more seconds bring
    // the point, from 3 to 4, one request, and a new wait of 15 minutes.
    play(118);
    EXPECT_EQ(asked("300:1"), 0);
    play(2);
    EXPECT_EQ(text("EnergyLabel"), "4");
    EXPECT_EQ(text("numberLabel3"), "15分钟");
    EXPECT_EQ(asked("300:1"), 1);

    // The cap drops to what the player already has, so the countdown gives way to the word for
    // full.
    g_maxStamina = 4;
    play(1.1f);
    EXPECT_EQ(text("numberLabel3"), "已满");
}

TEST_F(Interface, ARaisedCapBeginsAWholeWaitAndTheServerSaysWhatIsLeftOfIt) {
    g_maxStamina = g_player_stamina + 3;
    // A whole wait is 15 minutes, or 900 seconds. After 70 of them 830 are left, which round up to
    // 14 minutes; no point has come yet.
    play(70);
    EXPECT_EQ(int(g_player_stamina), g_maxStamina - 3);
    EXPECT_EQ(text("numberLabel3"), "14分钟");

    server().player().set("maxStamina", g_maxStamina);
    // The server's wait began 600 seconds ago, so 300 of the 900 are left. Two seconds later 298
    // still read as 5 minutes, replacing the 14 counted here.
    server().player().set("staminaSince", int64_t(wallclock::now()) - 600);
    request(200);
    play(2);
    EXPECT_EQ(text("numberLabel3"), "5分钟");
}

TEST_F(Interface, UnlimitedStaminaRunsOut) {
    g_player_stamina = 3;
    g_player_nextStaminaRestoreSec = 30;
    g_endLess_power = g_isHardOpen = true;
    // In milliseconds, unlike the restore time above, which is in seconds. 90.5 seconds read as 2
    // minutes, 58.5 as 1, and after 94 seconds in all the endless time is over. The ordinary wait
    // of 30 seconds stood still meanwhile, or stamina would no longer be 3.
    g_endLess_staminaRemainTime = 90500;
    rebuild();
    EXPECT_EQ(text("EnergyLabel") + text("numberLabel3"), "∞2分钟");
    play(32);
    EXPECT_EQ(text("EnergyLabel") + text("numberLabel3"), "∞1分钟");
    play(62);
    EXPECT_FALSE(g_endLess_power);
    EXPECT_EQ(text("EnergyLabel"), "3");  // no point came back meanwhile

    g_player_allHardStar = 77;
    // The label takes the new number on this event.
    dispatchEvent(Events::ResourcesChange);
    EXPECT_EQ(text("hardStarNum"), "77");
}

TEST_F(Interface, AnActivityLeavesTheListWhenItEnds) {
    // Five ids add only two to the count: the repeated 4, the unreadable 6 and the 7 without a
    // line do not each get a place.
    g_serverAppearActivityID = {"4", "4", "5", "6", "7"};
    g_serverActivityInfo = {"4.1.0.2023-1-1-0-0", "4.1.0.2024-1-1-0-0", "5.1.0.2023-1-20-10-01", "6.broken"};
    rebuild();
    EXPECT_EQ(text("LeftLayout/tipsLabel"), "4");  // with the two that are always there
    // One second more than a minute, so an end given to the minute is surely passed.
    play(61);
    EXPECT_EQ(text("LeftLayout/tipsLabel"), "3");
}

TEST_F(Interface, TheAdPaysOnceAndThenRests) {
    const int before = g_player_diamond;
    interface().leftUITouch(Activity::DiamondAd);
    play(6);
    EXPECT_EQ(text("adBtnLabel"), "5分钟");
    tap("240,4");
    play(1);
    EXPECT_GT(g_player_diamond, before);

    // Still within the five minutes of rest, so this touch must not send the request a second
    // time.
    interface().leftUITouch(Activity::DiamondAd);
    play(6);
    EXPECT_EQ(asked("501:1:6"), 1);
}

TEST_F(Interface, OnlyWebPagesAreOpened) {
    std::vector<std::string> opened;
    // Answers the call to Java here and keeps the link, so the test can see which addresses would
    // have been opened.
    java::answer("AppActivity", "openUri", [&](const java::Arguments& link) {
        opened.push_back(java::text(link, 0));
        return java::Value();
    });
    interface().leftUITouch(Activity::Link);
    UrlModel::getInstance()->urls[3].url = "file:///etc/passwd";
    interface().leftUITouch(Activity::Link);
    // Exactly one element: the first touch opened its page, and the second, with the file address,
    // opened nothing.
    EXPECT_THAT(opened, ElementsAre(testing::StartsWith("http://")));
}

TEST_F(Interface, LikesCountUpAndFoldBackByThemselves) {
    const std::string next = std::to_string(g_player_greet + 1);
    server().command("say 7002:1:u:s:7");
    // Lacks the last field and must not count, so the two messages raise the number by one.
    server().command("say 7002:1:u:s");
    press("greetNumCase");
    EXPECT_EQ(text("greetNum2"), next);
    EXPECT_TRUE(shows("greetNum2") && !shows("greetNum"));
    play(5);
    EXPECT_TRUE(!shows("greetNum2") && shows("greetNum"));
}

TEST_F(Interface, TheBottleGivesOneAPressAndKeepsWhatItCannotRead) {
    press("staminaBtn");
    press("getBtn");
    EXPECT_TRUE(sees(getLanTextByCode("gui_staminaLayout_physicalOverflowTips")));

    // Set on the server and here alike, so the reply to the press starts from the same 2 points.
    server().player().set("stamina", 2);
    g_player_stamina = 2;
    press("getBtn");
    EXPECT_EQ(text("numLabel1") + " " + text("numLabel2"), "x11 3/5");

    server().command("next 200 refused");
    // Put into the queue by hand with stamina alone. Stamina goes to 4, while the bottle, not
    // mentioned, keeps its 11.
    g_messageReceived.push_back("10271:1:u:s:" + base64_encode(R"({"stamina": 4})"));
    play(0.2f);
    EXPECT_EQ(text("numLabel1") + " " + text("numLabel2"), "x11 4/5");

    server().command("next 1027 late 1");
    tap("getBtn");
    // The window goes while the answer is still on its way. The bottle must still be counted down
    // to 10 and the interface left free.
    hub().removeChild("StaminaBottleLayout");
    play(2);
    EXPECT_EQ(g_player_staminaInBottle, 10);
    EXPECT_TRUE(isFree());
}

TEST_F(Interface, BroadcastsGoByOneAfterTheOther) {
    const auto win = [&](const std::string& name, const std::string& prize) {
        // The body is base64 because fields are parted by colons, which JSON contains. Name and
        // prize go in unescaped, so they must hold no quotes.
        server().command("say 2770:1:u:s:" + base64_encode(R"({"poolID": "1", "property": "diamond", "name": ")" +
                                                           name + R"(", "itemStr": ")" + prize + "\"}"));
    };
    win("Ann", "0-1");
    // A prize without an amount is dropped, and the next message must still get its turn.
    win("Broken", "0");
    win("{{reward}}", "0-5");

    std::vector<std::string> lines;
    for (int second = 0; second < 30; ++second) {
        play(1);
        // Looked up anew each second, since the label may be absent before, between and after the
        // lines. A text is kept only when it differs from the last one.
        const Label* const line = hub().find<Label>("BroadcastLayout/content/labelLayout/label");
        if (line && (lines.empty() || lines.back() != line->text())) lines.push_back(line->text());
    }
    EXPECT_THAT(lines, ElementsAre("恭喜Ann在扭蛋机中获得钻石！", "恭喜{{reward}}在扭蛋机中获得钻石x5！"));
    EXPECT_FALSE(hub().child("BroadcastLayout"));
}

TEST_F(Interface, TheNoticeBoardShowsWhatIsOpenForThisChannel) {
    // One and Two pass, by channel all and channel 0, so radio1 is Two, counted from zero. The
    // content 2024 is valid JSON by itself and must still appear as text, while the object with
    // imgPath becomes a picture.
    folder.put("NoticeInfoLan0.json", R"({"data": [
        {"ID": "1", "btnWord": "One", "content": "2024", "open": "1", "channel": "all"},
        {"ID": "2", "btnWord": "Shut", "content": "x", "open": "0", "channel": "all"},
        {"ID": "3", "btnWord": "Foreign", "content": "x", "open": "1", "channel": "99"},
        {"ID": "4", "btnWord": "Two", "content": "{\"imgPath\": \"particle_star.png\"}", "open": "1", "channel": "0"}]})");
    // The window must be closed inside the callback, since what remains after it counts as left
    // over.
    expectNothingLeftBy([&] {
        interface().leftUITouch(Activity::NoticeBoard);
        EXPECT_TRUE(sees("2024") && !sees("Shut") && !sees("Foreign"));
        press("radio1");
        EXPECT_TRUE(shows("scrollview_agreement/img") && !sees("2024"));
        closeFront();
    });
}

}  // namespace
