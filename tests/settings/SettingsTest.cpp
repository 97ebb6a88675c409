/*
 * Opens the settings windows, the share and language lists and the debug panel, taps their nodes
 * by name and checks what that leaves in the globals, the kept settings and the requests at the
 * server. Messages put into g_messageReceived stand for what the server says and are worked in by
 * the next play, so a check must come after one. Calls to the platform and downloads are answered
 * by the tests themselves, through java::answer and a server on the same machine.
 */
#include "data/LanguageTexts.h"
#include "engine/system/Files.h"
#include "engine/system/Java.h"
#include "engine/system/Settings.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/ShareManager.h"
#include "net/Inbox.h"
#include "net/LinkConfig.h"
#include "net/Message.h"
#include "settings/GMLayout.h"
#include "settings/Movements.h"
#include "settings/SettingLayout_ChooseLanguageWindow_UI.h"
#include "settings/SettingLayout_UI.h"
#include "settings/SettingTipLayout_UI.h"
#include "support/Hub.h"
#include "support/LoopbackServer.h"

TEST_F(Game, ASoundRowComesBackAtItsFormerStepAndTheSwitchesAreKept) {
    AudioMgr::setEffectVolume(0);  // as the pause menu does, which keeps no step
    open<SettingLayout_UI>();
    tap("tickBtn1");
    EXPECT_EQ(g_music_effect, 1);
    // The row has six steps. Switching off after step 4 must remember it, so switching on again
    // gives 4 / 6 and not the full volume.
    tap("voiceBtn1[4]");
    tap("tickBtn1");
    EXPECT_EQ(g_music_effect, 0);
    EXPECT_FALSE(shows("tickSpr1"));
    tap("tickBtn1");
    EXPECT_FLOAT_EQ(g_music_effect, 4 / 6.f);
    tap("tickBtn0");
    tap("deleteTouchTimeBtn");
    tap("SettingLayout/closeBtn");
    play(1);
    EXPECT_EQ(server().lastRequest(), "") << "the name is as it was";

    settings::flush(), settings::reload();
    // Wrong values on purpose: the 3, the silent music and step 4 found afterwards can then come
    // only from what was flushed and read back.
    g_music_bg = g_music_effect = 1, g_clickTimesToDrop = 2;
    AudioMgr::init();
    open<SettingLayout_UI>();
    EXPECT_EQ(g_clickTimesToDrop, 3);
    EXPECT_FALSE(shows("tickSpr0"));
    EXPECT_EQ(node<Button>("voiceBtn1[4]").normalPicture(), "SettingLayout_fullVoice22.png");
    EXPECT_EQ(node<Button>("voiceBtn1[5]").normalPicture(), "SettingLayout_emptyVoice22.png");
}

TEST_F(Game, TheSettingsDocumentsOpenAndCloseWithoutATrace) {
    expectNothingLeftBy([&] {
        open<SettingLayout_UI>();
        for (const auto& [link, words, way] : {std::tuple{"copyBtn1", "约束力", "readAgreementLayout/closeBtn"},
                                               {"copyBtn2", "本机", "confirmBtnBtn"}}) {
            tap(link), play(0.6f);
            EXPECT_TRUE(sees(words));
            tap(way), play(0.6f);
        }
        tap("SettingLayout/closeBtn");
    });
}

TEST_F(Hub, AGiftCodePaysOnce) {
    const int diamonds = g_player_diamond;
    ask(OpenLayout::Settings);
    tap("redeemCodeBtn");
    tap("textfield2");
    type("LEMONADE");
    tap("popupRedeemCodeLayout/confirmBtn");
    play(3);
    // Two numbers instead of a name tap a point of the screen.
    tap("20,20");
    play(1);
    EXPECT_EQ(g_player_diamond, diamonds + 20);
    tap("popupRedeemCodeLayout/confirmBtn");
    play(0.3f);
    EXPECT_TRUE(sees("已使用"));
    tap("popupRedeemCodeLayout/closeBtn");
    tap("SettingLayout/closeBtn");
    play(3);
    EXPECT_TRUE(isFree());
}

TEST_F(Game, TheAccountIsDeletedOnlyWithTheRightNumberAndALink) {
    settings::setText("userID", "77");
    open<SettingLayout_UI>();
    tap("deleteAccountBtn");
    tap("popupDeleteAccountLayout/confirmBtn");
    const auto confirm = [&](const std::string& typed) {
        // Emptied first, since confirm runs three times and the typed text would otherwise join
        // what is left from the time before.
        node<TextField>("editbox").setText("");
        tap("editboxBg");
        type(typed);
        tap("popupConfirmDeleteLayout/confirmBtn");
        play(0.2f);
    };
    // Letters are dropped and six digits kept, so a1b0000009 becomes 100000.
    confirm("a1b0000009");
    EXPECT_EQ(node<Label>("inputCode").text(), "100000");
    EXPECT_TRUE(sees("确认码错误"));

    const std::string number = node<Label>("verifyCode").text();
    // Takes the link away for one attempt. Even the right number must then delete nothing, keep
    // the user's ID and send no request; the same number works once the link is back.
    const auto link = std::exchange(_gwsClient, nullptr);
    confirm(number);
    EXPECT_TRUE(sees("没有被删除"));
    EXPECT_EQ(settings::getText("userID"), "77");
    EXPECT_EQ(server().lastRequest(), "");

    _gwsClient = link;
    confirm(number);
    EXPECT_EQ(server().lastRequest(), "9999990");
    EXPECT_EQ(settings::getText("userID"), "0");
    EXPECT_FALSE(shows("SettingLayout_UI"));
}

TEST_F(Game, AShareReportRunsTheCallbackOfTheLastPictureThatWasThere) {
    std::string shared;
    java::answer("AppActivity", "shareGame", [&](const java::Arguments& arguments) -> java::Value {
        return shared = java::text(arguments, 0) + " " + java::text(arguments, 1);
    });
    open<SettingLayout_UI>().createShareLayout();
    tap("logoBtn1");
    // This picture doesn't exist, so the call must neither reach the platform nor replace the
    // callback of the logo shared before. If it did, the report below would run ADD_FAILURE.
    ShareManager::getInstance()->shareImage("nothing.png", "QQ", [] { ADD_FAILURE(); });
    EXPECT_EQ(shared, "Common_Share_1.png WeChatFriends");
    java::enter("PayHelper", "shareCallBack");
    play(0.1f);
    EXPECT_TRUE(g_share_isGotWeeklyReward);
    share_game();
    EXPECT_EQ(shared, " ") << "what is shared is not the game's choice";
}

TEST_F(Game, AFieldForTheNameRenamesThePlayerOnceAtClosing) {
    const std::string name = g_player_name = "小满";
    folder.put("shieldWordLan0.json", R"({"data":[{"ID":"1","name":"bad"}]})");
    g_allTextStoryLanguage = readLanDesFromJsonWithKey(languageFile("storyText"));
    SettingLayout_UI& window = open<SettingLayout_UI>();
    const Canvas panel(*window.child("SettingLayout"));
    TextField& field = panel.field("textfield2", name, {.at = {0.3f, 0.4f}, .height = 0.05f, .width = 0.4f, .z = 9});
    pencilShakeAction(field);
    play(5.1f);
    EXPECT_NEAR(field.rotation(), 15, 3);
    field.stopAllActions();

    // The first word is on the list put into the folder above and the second has nine characters;
    // both leave the field empty. The third stays.
    for (const auto& [typed, left] : {std::pair{"bad", ""}, {"一二三四五六七八九", ""}, {"小橙", "小橙"}}) {
        window.modifyNickNameBtnTouch();
        type(typed);
        play(0.1f);
        EXPECT_EQ(field.text(), left);
    }
    tap("SettingLayout/closeBtn");
    play(1);
    EXPECT_EQ(server().lastRequest(), "202:小橙");
    EXPECT_EQ(g_player_name, name) << "the server hasn't agreed yet";

    open<SettingLayout_UI>();
    // Stands for the server's consent. Closing now must send nothing, so the one request remains
    // the only one.
    g_player_name = "小橙";
    tap("SettingLayout/closeBtn");
    play(1);
    EXPECT_EQ(server().requests.size(), 1u);
}

TEST_F(Game, ABindingConflictIsShownOnlyWhenItIsWhole) {
    open<SettingTipLayout_UI>().createChooseBind(1);
    // The first message lacks the fourth part after Mo and the second has a word in its place, so
    // no window may come up. The complete one further down opens it.
    g_messageReceived = {"20031:1:::1:Mo,3,12", "20031:1:::1:Mo,3,12,many", "20041:1:::0"};
    play(0.1f);
    EXPECT_FALSE(shows("bindingLayout"));
    g_messageReceived.push_back("20031:1:::1:Mo,3,12,250");
    play(0.1f);
    EXPECT_TRUE(sees("3-12"));
    tap("greenBtn");
    play(0.3f);
    EXPECT_EQ(g_settingLayoutRefresh, 1);
    EXPECT_FALSE(shows("SettingTipLayout_UI") || shows("shieldLayer"));
}

TEST_F(Game, TheLanguageListChangesTheLanguageOnlyWhenThatIsAllowed) {
    // The refused round comes first, as it leaves the language at 0 for the one that changes it to
    // 3.
    for (const bool allowed : {false, true}) {
        g_refreshLanguage_isSetting = allowed;
        open<SettingLayout_ChooseLanguageWindow_UI>();
        tap("languageLayout3");
        tap("confirmBtn");
        play(1);
        EXPECT_EQ(g_refreshLanguage, allowed);
        EXPECT_EQ(g_languageCode, allowed ? 3 : 0);
    }
}

TEST_F(Game, TheDebugPanelsOutlinesFollowTheKitchensThingsAndGoWithThem) {
    Node& layer = *scene().addChild(Node::create(), 0, "baseLayout")->addChild(Node::create(), 0, "frontLayout");
    Node& machine = *layer.addChild(Layout::create({10, 10}), 0, "machine12");
    layer.addChild(Layout::create({10, 10}), 0, "customer");
    open<GMLayout>();
    tap("machineAABB");
    machine.setPosition(30, 40);
    play(0.1f);
    // The machine, the customer and one outline make three: the customer gets none. The outline
    // takes over the machine's new place and goes in the step after the machine does.
    EXPECT_EQ(layer.children().size(), 3u);
    EXPECT_EQ(layer.child("aabb")->position(), machine.position());
    machine.removeFromParent();
    play(0.1f);
    EXPECT_FALSE(layer.child("aabb"));
}

TEST_F(Game, TheDebugPanelsDownloadStaysInTheGamesFolderAndLaterOnesComeFromThereToo) {
    const LoopbackServer host([](LoopbackServer::Connection& connection) {
        // One handler serves both kinds of request: the listing for getAllRes, and the same
        // one-letter body for each file. The second name in the listing points out of the folder.
        const bool listing = connection.readHead().find("getAllRes") != std::string::npos;
        const std::string md5 = R"("md5":"0cc175b9c0f1b6a831c399e269772661")";
        const std::string body = listing ? R"([{"name":"a",)" + md5 + R"(},{"name":"../b",)" + md5 + "}]" : "a";
        connection.write("HTTP/1.0 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    });
    linkConfig().developmentFiles = "http://" + host.host() + "/";
    open<GMLayout>();
    tap("downloadResBtn");
    EXPECT_TRUE(waitUntil([&] { return sees("下载成功"); }));
    EXPECT_TRUE(sees("正在下载文件:../b"));
    EXPECT_EQ(files::read("a"), "a");
    EXPECT_EQ(AssetsMgr::getInstance()->_downloadUrl, linkConfig().developmentFiles);
}
