// The maker's own accounts from the start screen on, against the stand-in server.
#include <regex>

#include "account/StoredAccounts.h"
#include "engine/system/Files.h"
#include "engine/widgets/TextField.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Channel.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Social.h"
#include "frame/globals/TownMap.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/TaskQueue.h"
#include "net/Inbox.h"
#include "net/models/PlayerModel.h"
#include "story/StoryTaskMgr.h"
#include "support/StartedGame.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Phone numbers of eleven digits, which also serve as the names of the accounts in the device's
// list.
const std::string Ann = "10000000001", Ben = "10000000002";
// The seventh to the fourteenth character hold the day of birth: 1 January of 1990, of 2008 and of
// 2015.
const std::string Adult = "00000019900101000X", Minor = "00000020080101000X", Child = "00000020150101000X";

class OwnAccounts : public StartedGame {
  protected:
    explicit OwnAccounts(bool veterans = false) : StartedGame(veterans) {
        setDesktopChannel(Channel::Zuvo);
        launch();
        closeNotices();
        tapWhenShown(AccountButton);
    }

    // Types into a field and closes it with return. It doesn't empty the field first, so a second
    // call can add to what is there, which the password test uses.
    void fill(const std::string& path, const std::string& text) {
        ASSERT_TRUE(untilShown(path));
        play(0.5f);
        tryTap(path);
        ASSERT_TRUE(TextField::openField()) << path;
        type(text);
        TextField::openField()->pressReturn();
        play(0.1f);
        // Taken once the text is in, so that a field that shows its secret is found by the search
        // in the password test.
        trees += tree();
    }

    // An earlier code may still be on the phone, so it is remembered before the next is asked for.
    // Just a code that differs counts as the answer; otherwise the old one would be typed.
    void fillCode(const std::string& window) {
        const std::string before = codeOnPhone();
        tapWhenShown(window + "/getCodeBtn");
        ASSERT_TRUE(until([&] { return codeOnPhone() != before; }));
        fill(window + "/codeEditBox", codeOnPhone());
    }

    // From the code window on.
    void logInByCode(const std::string& phone) {
        fill("codeLoginLayout/accountEditBox", phone);
        // Tag 0 stands for not yet agreed. The order of the taps matters: the first brings up the
        // agreement, and confirming that brings up the policy.
        if (node("codeLoginLayout/agreeBtn").tag() == 0) {
            for (const char* button :
                 {"codeLoginLayout/agreeBtn", "readAgreementLayout/agreeBtn", "readAgreementLayout/confirmBtnBtn",
                  "readSecretLayout/agreeBtn", "readSecretLayout/confirmBtnBtn"})
                tapWhenShown(button);
        }
        fillCode("codeLoginLayout");
        tap("codeLoginLayout/confirmBtnBtn");
    }

    // For a phone that is new to the server: its code leads to the window for the name and the
    // identity number. This returns right after the last tap, so the caller has to wait for the
    // begin button or for the window that holds the player back.
    void signUp(const std::string& phone, const std::string& identity = Adult) {
        logInByCode(phone);
        fill("authenticationLayout/passwordTextField_1", "Somebody");
        fill("authenticationLayout/passwordTextField_2", identity);
        tap("authenticationLayout/confirmBtnBtn");
    }

    void begin() {
        tapWhenShown(BeginButton);
        ASSERT_TRUE(untilInTown());
    }

    // Out of the town and, after the automatic login, into the list of accounts.
    void leaveTown() {
        command("elsewhere");
        tapWhenShown("repeatLoginLayout/redBtn2");
        closeNotices();
        tapWhenShown("exchangeBtn");
    }

    // Row 0 is the first of storedAccounts(), not the account that was used last.
    void logInStored(int row) {
        tapWhenShown("changeAccountLayout/downBtnLayout");
        tapWhenShown("downLayout/phoneLabel" + std::to_string(row));
        tapWhenShown("changeAccountLayout/confirmBtnBtn");
    }

    std::string trees;  // after each field that was filled
};

// Its test counts on Ann beginning with friends, and on the command "newcomers new" making Ben
// begin without them.
class VeteransDevice : public OwnAccounts {
  protected:
    VeteransDevice() : OwnAccounts(true) {}
};

}  // namespace

TEST_F(OwnAccounts, ACodeAndANameLeadIntoTheTownAndTheNextStartAsksForNothing) {
    fill("codeLoginLayout/accountEditBox", Ann);
    fill("codeLoginLayout/codeEditBox", "0");
    tap("codeLoginLayout/confirmBtnBtn");
    ASSERT_TRUE(untilSeen(getStartLanTextByCode("gui_Login_Text_Wrong_Verification_Code")));
    signUp(Ann);
    begin();
    const std::string user = g_userID;

    launch();
    closeNotices();
    // The device's storage outlives the second launch: the greeting shows Ann's number though
    // nobody typed it again.
    ASSERT_TRUE(untilSeen(Ann + "，"));
    begin();
    EXPECT_EQ(g_userID, user);
}

TEST_F(OwnAccounts, AForgottenPasswordIsReplacedAndNoSecretShowsInALogOrATree) {
    const std::string password = "Lemon123";
    signUp(Ann);
    // The new password needs a second code, which takes the place of this one on the phone, so the
    // first is kept for the search below.
    const std::string user = g_userID, firstCode = codeOnPhone();
    tapWhenShown("exchangeBtn");
    tapWhenShown("changeAccountLayout/confirmBtnBtn[2]");
    fill("retrieveLayout/accountEditBox", Ann);
    fillCode("retrieveLayout");
    fill("retrieveLayout/passwordTextField_1", password);
    fill("retrieveLayout/passwordTextField_2", password);
    tap("retrieveLayout/confirmBtnBtn");

    tapWhenShown("PassWordLoginLayout/downBtnLayout");
    tapWhenShown("downLayout/phoneLabel0");
    // "Lemon12" is refused. The next call types just the missing "3", and the login succeeds
    // because the field kept its first seven characters.
    fill("PassWordLoginLayout/passwordTextField_1", password.substr(0, 7));
    tap("PassWordLoginLayout/confirmBtnBtn");
    ASSERT_TRUE(untilSeen(getStartLanTextByCode("gui_Login_Float_Error_Wrong_Account_Or_Password")));
    EXPECT_FALSE(shows(BeginButton));
    play(3);
    fill("PassWordLoginLayout/passwordTextField_1", password.substr(7));
    tap("PassWordLoginLayout/confirmBtnBtn");
    begin();
    EXPECT_EQ(g_userID, user);

    // These two prove that the log and the trees really hold the logins; in empty ones the search
    // below would find nothing and pass.
    ASSERT_THAT(logged(), HasSubstr("1017 received msg:201"));
    ASSERT_THAT(trees, HasSubstr("passwordTextField_2"));
    // Each secret becomes a pattern between two word boundaries. An empty one would match at the
    // first word, so a missing session or token fails here too.
    for (const std::string& secret :
         {password, files::md5(password), firstCode, codeOnPhone(), Adult, g_RMID, g_token}) {
        // As a whole word: six digits may be a part of any long number.
        EXPECT_FALSE(std::regex_search(logged() + trees, std::regex("\\b" + secret + "\\b"))) << secret;
    }
}

TEST_F(OwnAccounts, AnAccountThatIsDeletedFromTheListNeedsItsCodeAgain) {
    signUp(Ann);
    ASSERT_TRUE(untilShown(BeginButton));
    const std::string user = g_userID;
    play(0.5f);
    tapWhenShown("loginSuccessfulLayout/labelLayout");
    EXPECT_FALSE(shows(BeginButton));
    for (const char* button : {"changeAccountLayout/downBtnLayout", "downLayout/deleteBtn0", "DeleteLayout/btn2"})
        tapWhenShown(button);

    launch();
    closeNotices();
    tapWhenShown(AccountButton);
    // The code is enough this time, as no name is asked for. The same user id shows that the
    // deletion left the account on the server.
    logInByCode(Ann);
    ASSERT_TRUE(untilShown(BeginButton));
    EXPECT_EQ(g_userID, user);
}

TEST_F(OwnAccounts, AMinorPlaysOnlyInTheHoursAndAChildDoesNotLockTheDevice) {
    signUp(Ann, Minor);
    tapWhenShown("AntiaddicionLayout/redBtn");
    // Right after the name is registered, this window doesn't let a minor in; a login from the
    // list has to follow.
    EXPECT_FALSE(shows(BeginButton));
    command("logins curfew");
    logInStored(0);
    tapWhenShown("prompt3/btn1");
    command("logins ok");
    logInStored(0);
    tapWhenShown("AntiaddicionLayout/redBtn");
    EXPECT_TRUE(untilShown(BeginButton));

    tapWhenShown("exchangeBtn");
    tapWhenShown("changeAccountLayout/otherBtn");
    signUp(Ben, Child);
    ASSERT_TRUE(untilShown("tipsWindowLayout"));
    // The first start still ends in the tip for the child; the second offers the account button
    // again, so another account can be used.
    for (const char* window : {"tipsWindowLayout", AccountButton}) {
        launch();
        closeNotices();
        ASSERT_TRUE(untilShown(window));
        EXPECT_FALSE(shows(BeginButton));
    }
}

TEST_F(VeteransDevice, TwoAccountsKeepTheirTownsAndNothingOfOneReachesTheOther) {
    signUp(Ann);
    begin();
    dismissPopups();
    const std::string ann = g_userID, annsName = g_player_name, annsPets = g_player_ownedPets;
    const int annsCoins = g_player_gold;
    const size_t annsFriends = g_friend_friendClass.size();
    // Without friends here, Ben's empty list below would prove nothing.
    ASSERT_GT(annsFriends, 0u);

    // She is thrown out with much under way.
    PlayerModel::getInstance()->requestPlayerInfo(ann);
    ASSERT_TRUE(until([&] {
        takeReplies({{10231, [](const Reply& reply) { PlayerModel::getInstance()->parsePlayerInfo(reply); }}});
        return PlayerModel::getInstance()->hasPlayerInfo(ann);
    }));
    command("elsewhere");
    tapWhenShown("repeatLoginLayout/redBtn2");
    for (const int coins : {1, 2, 3}) ActivityGetRewardLayout::popupGetRewardWindow({.coins = coins});
    // Must be dropped with her session: if it ever runs, even during Ben's turn, the test fails.
    TaskQueue::getInstance()->addTask("Ann's", [] { ADD_FAILURE() << "her popup ran"; });
    g_game_finishInfo = "her level";
    g_messageReceived.push_back("77771:1");

    closeNotices();
    EXPECT_FALSE(shows("ActivityGetRewardLayout"));
    EXPECT_TRUE(TaskQueue::getInstance()->isAllTaskFinished());
    EXPECT_FALSE(PlayerModel::getInstance()->hasPlayerInfo(ann));
    EXPECT_THAT(g_messageReceived, Not(testing::Contains("77771:1")));
    // Joined, so that both have to be empty.
    EXPECT_EQ(g_game_finishInfo + g_player_name, "");
    EXPECT_THAT(g_mapInfo, IsEmpty());

    // He is new, and leaves in the middle of a guide.
    command("newcomers new");
    tapWhenShown("exchangeBtn");
    tapWhenShown("changeAccountLayout/otherBtn");
    signUp(Ben);
    begin();
    play(3);
    EXPECT_NE(g_userID, ann);
    EXPECT_NE(g_player_gold, annsCoins);
    EXPECT_EQ(g_player_ownedPets, "0");
    EXPECT_THAT(g_friend_friendClass, IsEmpty());
    // Ann stays first though Ben came last, which is why row 0 below is hers.
    EXPECT_THAT(storedAccounts(), ElementsAre(Ann, Ben));
    readTaskDetailFromServer("10001");
    StoryTaskMgr::getInstance()->createStoryTaskLayout(10001);
    StoryTaskMgr::getInstance()->startAGuide();
    // The guide has to be running before he leaves, or its end below would prove nothing.
    ASSERT_TRUE(StoryTaskMgr::getInstance()->isGuideRuning());

    leaveTown();
    EXPECT_FALSE(StoryTaskMgr::getInstance()->isGuideRuning());
    logInStored(0);
    begin();
    dismissPopups();
    EXPECT_TRUE(isFree());
    EXPECT_EQ(std::tie(g_userID, g_player_name, g_player_ownedPets, g_player_gold),
              std::tie(ann, annsName, annsPets, annsCoins));
    EXPECT_EQ(g_friend_friendClass.size(), annsFriends);
}
