// From the first picture to the town.
#include "account/ChannelLogin.h"
#include "engine/system/Files.h"
#include "engine/system/Java.h"
#include "frame/globals/Build.h"
#include "frame/globals/Channel.h"
#include "frame/services/AssetsMgr.h"
#include "hub/MainScene.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "login/changeLanguageScene.h"
#include "login/notices/WarnScene.h"
#include "net/Inbox.h"
#include "net/Message.h"
#include "support/StartedGame.h"

using testing::HasSubstr;

// Leads the game from its first picture through notices and login to the town, then tries parts of
// the start screen that this way does not pass. Tests on StartedGame launch the whole game and act
// by taps, while those on Game open one screen and call its methods directly. A second launch()
// inside a test is a new start that finds what the first one stored, which is how the automatic
// login is checked. Request counts run on over such starts, so the two logins here give 2.
TEST_F(StartedGame, TheFirstStartTakesOneTapAndTheSecondLogsInByItself) {
    launch();
    closeNotices();
    EXPECT_THAT(lastAsked(1), testing::EndsWith(":0:null"));
    tapWhenShown(AccountButton);
    tapWhenShown(BeginButton);
    ASSERT_TRUE(untilInTown());
    const std::string user = g_userID;

    launch();
    closeNotices();
    ASSERT_TRUE(untilShown(BeginButton));
    EXPECT_FALSE(shows(AccountButton));
    tapWhenShown(BeginButton);
    ASSERT_TRUE(untilInTown());
    EXPECT_EQ(g_userID, user);
    EXPECT_EQ(timesAsked(15), 2);
}

TEST_F(StartedGame, NoSecretIsLogged) {
    // The first round logs in by a tap and the second by what was stored, so both ways are
    // searched.
    for (int start = 0; start < 2; ++start) {
        launch();
        enterTown();
        // Without a line known to be there, an empty log would pass as one that holds no secret.
        ASSERT_THAT(logged(), HasSubstr("msg consumed:151"));
        for (const std::string& secret : {g_token, g_RMID, g_AESKey}) {
            // A very short value could turn up in the log by chance, so a length above 8 is
            // required before the search means anything.
            ASSERT_GT(secret.size(), 8u);
            EXPECT_EQ(logged().find(secret), std::string::npos) << secret;
        }
    }
}

TEST_F(StartedGame, TheAgeSignComesLateAndOpensItsWindowOnce) {
    launch();
    play(2.5f);
    EXPECT_FALSE(shows("agreeBanner"));
    tapWhenShown("agreeBanner");
    play(1);
    // The window is already open, so this second tap must not open another. If it did, the single
    // confirmation below would close one and leave the other behind.
    tryTap("agreeBanner");
    play(1);
    tap("radFitAgeLayout/confirmBtnBtn");
    play(1.1f);
    EXPECT_FALSE(scene().child("fitAgeTipsWindow"));
    enterTown();
}

TEST_F(StartedGame, NoticesAreThoseOpenForThisChannel) {
    // Of the five entries, ID 1 is not open and ID 3 is for other channels. The rest keep the
    // order of the list and not that of their IDs: 4 comes up first, 2 is under radio1 and 5 under
    // radio2.
    folder.put("NoticeInfoLan0.json", R"({"data": [
        {"ID": "1", "btnWord": "shut", "content": "a", "open": "0", "channel": "0"},
        {"ID": "3", "btnWord": "elsewhere", "content": "b", "open": "1", "channel": "998,999"},
        {"ID": "4", "btnWord": "plain", "content": "one&ltwo", "open": "1", "channel": "all"},
        {"ID": "2", "btnWord": "marked", "content": "一&l二&l三", "open": "1", "channel": "0"},
        {"ID": "5", "btnWord": "picture", "open": "1", "channel": "0",
         "content": "{\"imgPath\": \"loginBG.jpg\", \"url\": \"http://somewhere\"}"}]})");
    std::string opened;
    // The comma operator first keeps the link the game wants opened and then returns an empty
    // answer to the caller.
    java::answer("AppActivity", "openUri",
                 [&](const java::Arguments& link) { return opened = java::text(link, 0), java::Value(); });
    launch();
    ASSERT_TRUE(untilSeen("one&ltwo"));
    EXPECT_FALSE(sees("shut") || sees("elsewhere"));
    tap("radio1");
    // Both &l marks are gone from this text, while the single one in the first notice is shown as
    // it stands.
    EXPECT_TRUE(sees("一二三"));
    tap("radio2");
    tap("scrollview_agreement/img");
    EXPECT_EQ(opened, "http://somewhere");
}

TEST_F(StartedGame, TheTownIsEnteredAlsoRightAfterTheLastOne) {
    launch();
    logIn();
    // Setting the time of the last town to now makes the coming entry fall right after it.
    MainScene::lastTimeCreate = director::time();
    tapWhenShown(BeginButton);
    ASSERT_TRUE(untilInTown());
    EXPECT_EQ(timesAsked(15), 1);

    MainScene::lastTimeCreate = director::time();
    director::replaceScene(changeLanguageScene::create());
    // The change to the town is put off and not refused: after 2.5 seconds it is not running yet,
    // but it still comes.
    play(2.5f);
    EXPECT_FALSE(MainScene::running());
    EXPECT_TRUE(untilInTown());
}

TEST_F(Game, APlatformsAnswerCountsOnceAndMayBeginTheNextLogin) {
    java::answer("AppActivity", "thirdLogin", [](const java::Arguments&) { return java::Value(); });
    std::string heard;
    const auto second = [&](const std::string& answer) { heard += answer; };
    // The first callback begins another login while it is being called. So "a" goes to it, "b"
    // goes to the callback it has just set, and "c" finds nobody waiting, which gives "ab".
    thirdPartyLogin(8, [&](const std::string& answer) { heard += answer, thirdPartyLogin(8, second, {}); }, {});
    for (const char* answer : {"a", "b", "c"}) java::enter("ZuvoNativeHelper", "loginSuccess", {std::string(answer)});
    play(0.1f);
    EXPECT_EQ(heard, "ab");
}

// --- What nothing calls on the way in -------------------------------------------------------------------------------

TEST_F(Game, TheStartScreenCanAlsoOfferEveryLoginByItself) {
    setDesktopChannel(Channel::Zuvo);
    SingleLoadingBarLayout_UI& screen = open<SingleLoadingBarLayout_UI>();
    // The first element names its type, and the other braces are converted to it. The same screen
    // is used for 3, 4 and then 0 icons, so those of the call before must not remain in the
    // layout.
    for (const auto& [machine, icons] : {std::pair{1, 3u}, {2, 4u}, {3, 0u}}) {
        g_player_enterMachine = machine;
        screen.createLoginIconBtn();
        EXPECT_EQ(screen.child("loginIconBtnLayout")->children().size(), icons);
    }
    screen.showStartGame();
    play(0.5f);
    EXPECT_TRUE(shows("ZuvoLogin/mainLayout"));
    screen.removeChild("ZuvoLogin");
    screen.showStartGame();
    EXPECT_FALSE(shows("ZuvoLogin")) << "once is enough";

    SingleLoadingBarLayout_UI::detectServerOpen();
    EXPECT_EQ(server().lastRequest(), "11");
    SingleLoadingBarLayout_UI::loginWithThirdParty();
    EXPECT_THAT(server().lastRequest(), testing::StartsWith("12:"));
    files::write(AssetsMgr::downloadFolder() + "a.txt", "a");
    EXPECT_TRUE(SingleLoadingBarLayout_UI::detectFileMD5("a.txt", "0cc175b9c0f1b6a831c399e269772661"));
    // This file was not written, and a missing file must count as not matching.
    EXPECT_FALSE(SingleLoadingBarLayout_UI::detectFileMD5("b.txt", "0cc175b9c0f1b6a831c399e269772661"));
}

TEST_F(Game, TheStartScreenShowsOffItsBarAndItsWindows) {
    SingleLoadingBarLayout_UI& screen = open<SingleLoadingBarLayout_UI>();
    Label& done = *screen.addChild(Label::create("100%", "未来圆SC-Bold.ttf", 10));
    SingleLoadingBarLayout_UI::loadLabelCallback(&done);
    Node& placeholder = *screen.addChild(Node::create(), 0, "placeholder");
    SingleLoadingBarLayout_UI::loadingBarCutInAction(&placeholder);
    screen.spineDuangAction(&placeholder, 0, "LoginLayout_progress", 0, "normal", {100, 100});
    screen.refreshLoadingBar();
    // The effects run by time: after 2 seconds the placeholder has gone while the bar is still up,
    // and after 10 the bar has gone too and the three windows exist.
    play(2);
    EXPECT_FALSE(screen.child("placeholder"));
    EXPECT_TRUE(shows("LoadingBarLayout/storageLabel"));
    play(8);
    EXPECT_FALSE(shows("LoadingBarLayout"));
    for (const char* window : {"needUpdateWindow", "clientExpiredWindow", "maintainWindow"})
        EXPECT_TRUE(screen.child(window)) << window;
    screen.cleanLoad();
}

TEST_F(Game, TheWarningKeepsWatchOverTheLink) {
    const std::shared_ptr<WarnScene> warning = WarnScene::createScene();
    director::replaceScene(warning);
    play(0.5f);
    EXPECT_TRUE(sees("0毫秒"));
    server().answer("999888:1");
    EXPECT_TRUE(g_messageReceived.empty());

    // Three calls follow in all. The first leaves the reconnect window closed, the next two bring
    // it up, and the count still rises only from 15 to 16.
    g_hearBeatCount = 15;
    warning->oneSecCount(1);
    EXPECT_FALSE(shows("ReconnectLayout_UI"));
    for (int second = 0; second < 2; ++second) warning->oneSecCount(1);
    EXPECT_TRUE(shows("ReconnectLayout_UI"));
    EXPECT_EQ(g_hearBeatCount, 16);
}
