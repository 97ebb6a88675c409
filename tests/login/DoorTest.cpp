// What keeps a player out of the town or ends the day there, and the way on from each.
#include "engine/system/Java.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Channel.h"
#include "frame/globals/Player.h"
#include "hub/MainScene.h"
#include "login/notices/RepeatLoginLayout_UI.h"
#include "support/StartedGame.h"

namespace {

class Door : public StartedGame {
  protected:
    Door() : StartedGame(true) {}

    // The door is set before the launch, so that the first login already meets it.
    void knock(const std::string& door) {
        command("door " + door);
        launch();
        logIn();
        tapWhenShown(BeginButton);
    }
};

TEST_F(Door, TheQueueShowsTheLatestPlaceAndLetsIn) {
    knock("queue");
    ASSERT_TRUE(untilSeen("队列位置:3"));
    command("say 8005:1");  // nobody takes this one
    command("say 8003:2");
    ASSERT_TRUE(untilSeen("队列位置:2"));
    EXPECT_FALSE(sees("队列位置:3"));
    // A better place in the queue is not yet a way in: the loading page has to stay until the door
    // opens.
    play(20);
    EXPECT_TRUE(shows("loadingPage"));

    command("door open");
    ASSERT_TRUE(untilInTown());
    // The queue lets the player in on the first request, without asking again.
    EXPECT_EQ(timesAsked(15), 1);
}

TEST_F(Door, ABusyServerIsAskedAgainUntilItHasRoom) {
    knock("busy");
    ASSERT_TRUE(untilSeen("当前等待人数 12"));
    EXPECT_FALSE(shows("tipsLayout/confirmBtn"));
    // The door may open only after the second request has met a busy server. Opened sooner, that
    // request would get in and the count below would be 2, not 3.
    ASSERT_TRUE(until([&] { return timesAsked(15) == 2 && shows("tipsLayout"); }));
    command("door open");
    ASSERT_TRUE(untilInTown());
    EXPECT_EQ(timesAsked(15), 3);
}

// The word for the server, the window whose confirm button is tapped, and a text that must be seen
// first. The word also names the test case, so it must be unique and made of letters, digits or
// underscores.
struct Shut {
    const char *door, *window, *text;
};

class ShutDoor : public Door, public testing::WithParamInterface<Shut> {};

TEST_P(ShutDoor, SaysWhyAndLeadsBackToTheLogin) {
    knock(GetParam().door);
    ASSERT_TRUE(untilSeen(GetParam().text));
    tap(std::string(GetParam().window) + "/confirmBtn");
    command("door closed");  // no message says that a player has left the queue: this empties it
    command("door open");
    // Gives the game time to return to the login, as enterTown goes on from there without a new
    // launch.
    play(1);
    enterTown();
}

INSTANTIATE_TEST_SUITE_P(, ShutDoor,
                         testing::Values(Shut{"queue", "inQueueLayout", "登录排队"},
                                         Shut{"closed", "maxRegisterLayout", "今日注册名额已达上限"},
                                         Shut{"maintenance", "tipsLayout", "小镇正在维护"},
                                         Shut{"barred", "tipsLayout", "该玩家被限制登录"}),
                         [](const auto& info) { return info.param.door; });

// Unlike the doors above, this window's button ends the game instead of leading back to the login.
TEST_F(Door, AFullQueueEndsTheGame) {
    knock("full");
    tapWhenShown("serverOverLoadLayout/confirmBtn");
    EXPECT_TRUE(director::ended());
}

TEST_F(Door, AnOutdatedGameIsSentForItsUpdate) {
    int updates = 0;
    // The answer has to be in place before the button calls it. It counts the call and returns an
    // empty value.
    java::answer("AppActivity", "forceUpdateApp", [&](const java::Arguments&) { return ++updates, java::Value(); });
    command("door outdated");
    launch();
    tapWhenShown("tipsLayout/confirmBtn");
    EXPECT_EQ(updates, 1);
    // The window stays after the tap, so the outdated game cannot be played on.
    EXPECT_TRUE(shows("tipsLayout"));
}

class LostLogin : public Door, public testing::WithParamInterface<const char*> {};

TEST_P(LostLogin, GivesTheBeginButtonBack) {
    // Spoils the answer to the next request 15 alone, so the second tap on the begin button can
    // succeed.
    command(std::string("next 15 ") + GetParam());
    knock("open");
    ASSERT_TRUE(until([&] { return timesAsked(15) == 1 && !scene().child("loadingPage"); }));
    tapWhenShown(BeginButton);
    EXPECT_TRUE(untilInTown());
}

INSTANTIATE_TEST_SUITE_P(, LostLogin, testing::Values("lost", "short"), [](const auto& info) { return info.param; });

TEST_F(Door, WithoutAServerTheGameSaysSoAndStartsAnew) {
    command("gate none");
    launch();
    ASSERT_TRUE(untilSeen(getStartLanTextByCode("gui_No_Available_Server")));
    // The server must be back before the tap, because confirming starts the search anew.
    command("gate ok");
    tap("tipsLayout/confirmBtn");
    enterTown();
}

TEST_F(Door, ThePublishersLoginNeedsNoBeginButton) {
    // The channel is chosen before the launch, and knock is not used because it would wait for the
    // begin button.
    setDesktopChannel(Channel::CQarv);
    launch();
    closeNotices();
    tapWhenShown("QarvLogin/content/accountBtn");
    ASSERT_TRUE(untilInTown());
    EXPECT_EQ(lastAsked(31), "31:desktop:0");
}

// --- In the town --------------------------------------------------------------------------------------------------

class InTown : public Door {
  protected:
    // Enters the town before each test body runs, so what a test commands meets a player who is
    // already logged in.
    InTown() {
        launch();
        enterTown();
        dismissPopups();
    }
};

TEST_F(InTown, ALoginElsewhereLeadsBackToTheStart) {
    command("elsewhere");
    ASSERT_TRUE(untilSeen(getStartLanTextByCode("gui_Repeat_Entry_Tip")));
    play(30);  // the link stays closed meanwhile
    // Still the one request from entering the town: the game must not log in again by itself and
    // throw out the other player.
    EXPECT_EQ(timesAsked(15), 1);
    tap("repeatLoginLayout/redBtn2");
    play(1);
    enterTown();
    dismissPopups();
    EXPECT_TRUE(isFree());
}

TEST_F(InTown, TheSpareWindowsRetryLogsInOverTheOpenLink) {
    // The window is put up by hand, without a login elsewhere, so the link is still open when
    // retry is tapped.
    gallery::showOverShield(RepeatLoginLayout_UI::create(), "RepeatLoginLayout_UI");
    tapWhenShown("repeatLayout/yellowBtn");
    play(1.5f);
    enterTown();
    dismissPopups();
    EXPECT_TRUE(isFree());
}

// Built on StartedGame directly, since Door's player would not get the opening. It leaves by
// redBtn1, where the other tests use redBtn2, and does not dismiss popups, as the opening itself
// is awaited.
TEST_F(StartedGame, ANewPlayerThrownOutOfTheOpeningGetsItAgain) {
    launch();
    enterTown();
    ASSERT_TRUE(untilShown("BeginActionLayout_UI"));
    command("elsewhere");
    tapWhenShown("repeatLoginLayout/redBtn1");
    play(1);
    enterTown();
    EXPECT_TRUE(untilShown("BeginActionLayout_UI"));
}

TEST_F(InTown, ALoginElsewhereEndsALevelToo) {
    gallery::openLevel(1, 3);
    play(5);
    // Makes sure that the town has been left, or the message would not be tested inside a level.
    ASSERT_FALSE(MainScene::running());
    command("elsewhere");
    tapWhenShown("repeatLoginLayout/redBtn2");
    play(1);
    enterTown();
    dismissPopups();
    EXPECT_TRUE(isFree());
}

TEST_F(InTown, TheEndOfPlayTimeEndsTheGame) {
    command("timeup");
    tapWhenShown("outTimeWindow/prompt3/btn1");
    EXPECT_TRUE(director::ended());
}

TEST_F(InTown, ADeletedAccountBeginsAnew) {
    // Copied now, because the next login overwrites the global with the new player's gold.
    const int veteransGold = g_player_gold;
    // Has to come before the deletion, so that the login after it already gets a new player.
    command("newcomers new");
    command("deleted");
    tapWhenShown("deleteAccountSuccessCB/redBtn1");
    play(1);
    enterTown();
    EXPECT_LT(g_player_gold, veteransGold);
}

}  // namespace
