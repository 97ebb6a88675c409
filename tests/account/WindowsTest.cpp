// The account windows by themselves, against a server that says what the test wants.
#include "account/StoredAccounts.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "desktop/DesktopActivity.h"
#include "engine/system/Files.h"
#include "engine/system/Java.h"
#include "engine/widgets/TextField.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Channel.h"
#include "net/Inbox.h"
#include "support/Game.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const std::string Phone = "10000000001";

// Keeps the account's requests whole, without the keep-alive: they name no user and no server.
struct AccountLink : MyWebSocket {
    // Undoes the encryption and joins the fields with colons. The second field is left out and so
    // are empty ones: a login with a session reads "2:abc:1005:3".
    void send(std::string frame) override {
        const Reply sent(DecryptionAES(frame, g_AESKey));
        std::string request = sent.text(0);
        for (size_t i = 2; i < sent.size(); ++i) request += sent.text(i).empty() ? "" : ":" + sent.text(i);
        if (request != "0") requests.push_back(request);
    }
    void close() override {}
    std::vector<std::string> requests;
};

// Opens the login layer over a link that records requests instead of sending them. Nothing answers
// by itself: a test hands in each reply with answer() and reads with sent() what the layer asked
// for. The link is set before the layer opens, so its requests are caught from the start.
class AccountWindows : public Game {
  protected:
    AccountWindows() {
        _gwsClient = _link;
        begin(Channel::Zuvo);
    }

    // Can be called again within a test, as the tables do: the old layer goes first, and the
    // success of the case before is taken back.
    void begin(const char* channel) {
        setDesktopChannel(channel);
        if (layer) layer->removeFromParent();
        g_login_success = false;
        layer = &open<ZuvoLogin_LoginScreenLayout_UI>();
    }
    // The pause here and in the next two lets a window finish opening or closing before the test
    // looks at it.
    void show(void (ZuvoLogin_LoginScreenLayout_UI::*window)()) { (layer->*window)(), play(0.4f); }
    void press(std::string_view path, Place place = Place::current()) { tap(path, place), play(0.4f); }
    void answer(const std::string& reply) { server().answer(reply), play(0.4f); }
    // Empties the list as well, so each check sees just the requests since the last one.
    std::vector<std::string> sent() { return std::exchange(_link->requests, {}); }

    void fill(const std::string& path, const std::string& text, Place place = Place::current()) {
        tryTap(path);
        ASSERT_TRUE(TextField::openField()) << path;
        // The tables fill the same window again and again, so the text of the row before has to go
        // first.
        TextField::openField()->setText("");
        type(text, place);
        TextField::openField()->pressReturn();
        play(0.1f);
    }

    // The tip is gone when this returns, and a login button has had its rest.
    bool isTold(const char* key) {
        // Looked up before the pause, as the tip is gone after it.
        const bool told = sees(getStartLanTextByCode(key));
        play(3);
        return told;
    }

    bool looksReady(const std::string& path) { return node<Button>(path).normalPicture().ends_with("normalBtn.png"); }

    void acceptAgreements() {
        press("codeLoginLayout/agreeBtn");
        for (const std::string window : {"readAgreementLayout", "readSecretLayout"}) {
            press(window + "/agreeBtn");
            press(window + "/confirmBtnBtn");
        }
    }

    using Layer = ZuvoLogin_LoginScreenLayout_UI;
    Layer* layer = nullptr;

  private:
    std::shared_ptr<AccountLink> _link = std::make_shared<AccountLink>();
};

}  // namespace

TEST_F(AccountWindows, TheAnswerToALoginDecidesWhoMayPlay) {
    const struct {
        const char* channel;
        const char* reply;
        const char* window;
        // A reply carries the number of its request followed by 1: request 2 gets 21, and 19 gets
        // 191. With a 1 in the fifth field, the sixth decides: from 180000 on the player goes
        // straight in, from 120000 on past a notice, and 119999 is turned away though the session
        // is stored. A 0 in the fifth asks for the name, but not in reply 361. Replies that are
        // cut short or hold a word in place of a number store nothing.
        bool complete, stored;
    } cases[] = {
        {Channel::Zuvo, "21:1:1005:3:1:180000:abc", "exchangeBtn", true, true},
        {Channel::Zuvo, "21:1:1005:3:1:179999:abc", "myLayout/AntiaddicionLayout", true, true},
        {Channel::Zuvo, "201:1:1005:3:1:120000:abc", "myLayout/AntiaddicionLayout", true, true},
        {Channel::Zuvo, "191:1:1005:3:1:119999:abc", "myLayout/tipsWindowLayout", false, true},
        {Channel::Zuvo, "21:1:1005:3:0:0:abc", "authenticationLayout", false, true},
        {Channel::Zuvo, "21:1:1005:3:0::abc", "authenticationLayout", false, true},
        {Channel::Zuvo, "191:1:1005:3:0:none:abc", "authenticationLayout", false, true},
        {Channel::Huawei, "361:1:1005:3:0:abc:0", "exchangeBtn", true, true},
        {Channel::Zuvo, "21:2", "prompt3", false, false},
        {Channel::Zuvo, "21:3", "myLayout/tipsWindowLayout", false, false},
        {Channel::Zuvo, "21:4", "SameAccountLoginTipLayout", false, false},
        {Channel::Zuvo, "21:0", "mainLayout", false, false},
        {Channel::Zuvo, "21:1:1005:3", "mainLayout", false, false},
        {Channel::Zuvo, "21:1:1005:3:1:old:abc", "mainLayout", false, false},
        {Channel::Zuvo, "191:3", "codeLoginLayout", false, false},
        {Channel::Zuvo, "201:1:1005:x:1:250000:abc", "tipsBase", false, false},
        {Channel::Zuvo, "201:1:1005:3:1:old:abc", "tipsBase", false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.reply);
        // Otherwise loadSession() could find the session of the row before.
        cleanLoginInfo();
        begin(c.channel);
        answer(c.reply);
        EXPECT_TRUE(shows(c.window));
        EXPECT_EQ(g_login_success, c.complete);
        EXPECT_EQ(loadSession(), c.stored);
        // Without a stored session, the session is empty and the user id is "0".
        EXPECT_EQ(g_RMID + ":" + g_userID, c.stored ? "abc:1005" : ":0");
    }
}

TEST_F(AccountWindows, ASilentServerLeavesThePlayerTheChooser) {
    g_RMID = "abc", g_userID = "1005", g_serverID = 3;
    storeSession();
    layer->loginWithRMID();
    // One second is too soon to give up: the request is out, but the chooser isn't back yet.
    play(1);
    EXPECT_THAT(sent(), ElementsAre("2:abc:1005:3"));
    EXPECT_FALSE(shows("mainLayout"));
    play(10);
    layer->loginWithRMID();  // over the next link
    // The chooser came back during the ten seconds before. The player now leaves it while the
    // second login still waits, so the end of that wait must not bring it up again.
    press("mainLayout/accountBtn");
    play(10);
    EXPECT_FALSE(shows("mainLayout")) << "it would lie over the code window";

    // Even an answer this late counts: it lets the player in and takes the code window away.
    answer("21:1:1005:3:1:250000:abc");
    EXPECT_FALSE(shows("codeLoginLayout")) << "it would lie over the begin button";
}

TEST_F(AccountWindows, APlatformThatFailsLeavesThePlayerTheChooser) {
    for (const char* call : {"thirdAutoLogin", "thirdLogin"}) {
        java::answer("AppActivity", call, [](const java::Arguments&) {
            // The failure comes back from inside the call, before the call has returned, so the
            // layer has to bear being entered again at that point.
            java::enter("ZuvoNativeHelper", "loginFailed");
            return java::Value();
        });
    }
    g_RMID = "abc", g_userID = "1005", g_serverID = 3;
    storeSession();
    setLoginWithThirdParty(true);
    begin(Channel::Huawei);
    layer->loginWithRMID();
    play(0.5f);
    // Two attempts, because the button has to work again after a failure.
    for (int attempt = 0; attempt < 2; ++attempt) press("mainLayout/touristBtn"), play(2);
    EXPECT_TRUE(shows("mainLayout/touristBtn"));
    EXPECT_THAT(sent(), IsEmpty());
    play(10);
    EXPECT_TRUE(shows("mainLayout/touristBtn"));
}

TEST_F(AccountWindows, ACodeIsSentOnlyAfterBothAgreements) {
    show(&Layer::createCodeLoginLayout);
    // Dashes make it a bad number, and this is told before the agreements are.
    fill("accountEditBox", "200-0000-0001");
    press("getCodeBtn");
    EXPECT_TRUE(isTold("gui_Login_Float_Error_Bad_Num"));
    fill("accountEditBox", Phone);
    fill("codeEditBox", "123456");
    press("getCodeBtn");
    EXPECT_TRUE(isTold("gui_Login_Float_Error_Read_Agreement_And_Policy_First"));

    // The refused request has brought up the agreement by itself. Confirming it without the tick
    // just brings a tip, and the same holds for the policy after it.
    press("readAgreementLayout/confirmBtnBtn");
    EXPECT_TRUE(isTold("gui_Login_Float_Error_Haven't_Read_Agreement"));
    press("readAgreementLayout/agreeBtn");
    press("readAgreementLayout/confirmBtnBtn");
    press("readSecretLayout/confirmBtnBtn");
    EXPECT_TRUE(isTold("gui_Login_Float_Error_Haven't_Read_Policy"));
    EXPECT_TRUE(layer->child("shieldLayout89"));
    EXPECT_FALSE(looksReady("codeLoginLayout/confirmBtnBtn"));
    EXPECT_THAT(sent(), IsEmpty());

    press("readSecretLayout/agreeBtn");
    press("readSecretLayout/confirmBtnBtn");
    EXPECT_TRUE(looksReady("codeLoginLayout/confirmBtnBtn"));
    press("getCodeBtn");
    press("codeLoginLayout/confirmBtnBtn");
    // The code typed before the agreements were read is still in its field.
    EXPECT_THAT(sent(), ElementsAre("18:" + Phone, "19:" + Phone + ":123456"));
}

TEST_F(AccountWindows, TheNextCodeTakesAMinuteUnlessTheServerSentNone) {
    show(&Layer::createCodeLoginLayout);
    acceptAgreements();
    fill("accountEditBox", Phone);
    press("getCodeBtn");
    EXPECT_TRUE(sees("获取中"));
    play(5);
    // A 0 says that no code was sent, so the button is free after five seconds instead of a
    // minute.
    answer("181:0");
    press("getCodeBtn");
    play(0.8f);
    // The count starts with the second press: 0.4 and 0.8 seconds later, 59 are left. The tap
    // after this has no effect, which leaves two requests in all.
    EXPECT_TRUE(sees("59秒"));
    tryTap("getCodeBtn");
    EXPECT_EQ(sent().size(), 2u);

    press("passwordLoginBtn");
    press("PassWordLoginLayout/labelLayout");
    // The count goes on in another window: with the pauses of the presses, about 59 of the 60
    // seconds are over, so the button there shows the last one.
    play(57);
    EXPECT_EQ(node<Button>("retrieveLayout/getCodeBtn").title()->text(), "1秒");
    play(1);
    EXPECT_TRUE(sees(getStartLanTextByCode("gui_Login_Btn_Retrieve")));

    fill("accountEditBox", Phone);
    press("getCodeBtn");
    answer("171:0");
    press("getCodeBtn");
    EXPECT_THAT(sent(), ElementsAre("17:" + Phone, "17:" + Phone));
}

TEST_F(AccountWindows, ANewPasswordIsCheckedBeforeItsDigestLeaves) {
    const struct {
        std::string phone, code, password, repeated;
        const char* tip;
    } cases[] = {
        {"", "1", "Lemon123", "Lemon123", "gui_Login_Text_Enter_Phone_Number_2"},
        {"1000000000", "1", "Lemon123", "Lemon123", "gui_Login_Float_Error_Wrong_Phone_Number"},
        {Phone, "1", "", "", "gui_Login_Float_Error_Empty_Password"},
        {Phone, "1", "lemon123", "lemon123", "gui_Login_Btn_Repeat_Password_4"},
        {Phone, "1", "Lemon123", "Lemon124", "gui_Login_Float_Error_Password_Inconsistent"},
        {Phone, "1", "Lemon123", "Lemon123", nullptr},
    };
    show(&Layer::createRetrieveLayout);
    for (const auto& c : cases) {
        fill("accountEditBox", c.phone);
        fill("codeEditBox", c.code);
        fill("passwordTextField_1", c.password);
        fill("passwordTextField_2", c.repeated);
        press("confirmBtnBtn");
        // isTold() also gives the button its rest before the next row.
        EXPECT_TRUE(!c.tip || isTold(c.tip)) << c.tip;
    }
    EXPECT_THAT(sent(), ElementsAre("30:" + Phone + ":1:" + files::md5("Lemon123")));
}

TEST_F(AccountWindows, AnUnansweredLoginHoldsBackTheNextForFiveSeconds) {
    show(&Layer::createPassWordLoginLayout);
    fill("accountEditBox", Phone);
    fill("passwordTextField_1", "x");
    // The presses come at about 0, 3.4 and 6.8 seconds. The second falls within the five seconds
    // and sends nothing; the third is past them.
    for (const size_t requests : {1u, 0u, 1u}) {
        press("confirmBtnBtn");
        EXPECT_EQ(sent().size(), requests);
        play(3);
    }
}

TEST_F(AccountWindows, TheRealNameLetsOnlyAdultsStraightIn) {
    const struct {
        std::string born;
        const char* window;
        // By the rule that RulesTest checks, one is of age from the day after the 18th birthday,
        // so the first two rows hold just while the game's clock stands on 20 or 21 January 2023.
        bool complete;
    } cases[] = {{"20050119", "exchangeBtn", true},
                 {"20050121", "myLayout/AntiaddicionLayout", false},
                 {"20150101", "myLayout/tipsWindowLayout", false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.born);
        const std::string number = "000000" + c.born + "000X";
        begin(Channel::Zuvo);
        answer("21:1:1005:3:0:0:abc");
        fill("passwordTextField_2", number);
        // The empty name and the one with a colon are refused. The first "Ann" is sent, and the
        // second is held back because no answer has come yet, which makes one request in all.
        for (const char* name : {"", "A:nn", "Ann", "Ann"}) {
            fill("passwordTextField_1", name);
            press("authenticationLayout/confirmBtnBtn");
        }
        EXPECT_THAT(sent(), ElementsAre("6:1005:" + number + ":Ann"));
        answer("61:1");
        EXPECT_TRUE(shows(c.window));
        EXPECT_EQ(g_login_success, c.complete);
        // Drops what the answer may have caused, so that the next row starts with an empty list.
        sent();
    }
}

TEST_F(AccountWindows, AWindowThatGoesWhileItOpensOrIsTypedInLeavesNoShield) {
    // Opened twice at once, so the second comes while the first is still on its way in.
    layer->createMainLayout();
    show(&Layer::createMainLayout);
    press("mainLayout/accountBtn");
    // Without a pause, so the reply arrives while the field is open for typing. A shield left
    // behind would swallow the next press.
    tap("codeEditBox");
    answer("191:3");
    press("passwordLoginBtn");
    EXPECT_TRUE(shows("PassWordLoginLayout"));

    // The round begins and ends in the password window, by way of the retrieve, code and agreement
    // windows, so whatever is there in addition afterwards was left behind.
    expectNothingLeftBy([&] {
        for (const char* button : {"PassWordLoginLayout/labelLayout", "backBtn", "codeLoginLayout/labelLayout",
                                   "readAgreementLayout/closeBtn", "passwordLoginBtn"})
            press(button);
    });
}

TEST_F(AccountWindows, DeletingTheLastAccountEndsItsSessionAndAnothersDoesNot) {
    for (const std::string account : {"A", "B", "C"}) {
        // Each turn stores its session over the one before, so C's is the one that stays.
        g_RMID = "session" + account, g_userID = "user" + account;
        rememberAccount(account);
        storeSession();
    }
    // btn1 keeps the account, btn2 deletes it. Rows count from 0 and move up after a deletion:
    // with A gone, row 1 is C.
    const auto erase = [&](const std::string& row, const std::string& button) {
        press("downBtnLayout");
        press("downLayout/deleteBtn" + row);
        press("DeleteLayout/" + button);
    };
    show(&Layer::createChangeAccountLayout);
    erase("1", "btn1");
    erase("0", "btn2");
    EXPECT_THAT(storedAccounts(), ElementsAre("B", "C"));
    // A's deletion leaves C's session alone; it ends below, with C itself.
    EXPECT_TRUE(loadSession());

    erase("1", "btn2");
    EXPECT_FALSE(loadSession());
    show(&Layer::createChangeAccountLayout);
    press("changeAccountLayout/confirmBtnBtn");
    EXPECT_TRUE(sees("未选择账号"));
    EXPECT_THAT(sent(), IsEmpty());
}
