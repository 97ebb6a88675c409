#include "account/AccountLook.h"
#include "account/AntiAddictionLayout_UI.h"
#include "account/ChannelLogin.h"
#include "account/StoredAccounts.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Channel.h"
#include "frame/services/GameHelper.h"
#include "frame/windows/Popups.h"
#include "net/Inbox.h"
#include "net/Message.h"

using namespace account;

namespace {

constexpr int ApplePlatform = 0;
constexpr int AnyPlatform = 999;
constexpr float LongestWait = 10;

// The fields of a login's answer.
enum Field { Status = 1, User, Server, Name, AgeCode, Session, FieldCount };

// The other channels check their players' age themselves.
bool channelChecksAge() {
    const std::string channel = GameHelper::getChannelId();
    return channel == Channel::Woxlet || channel == Channel::Zuvo || channel == Channel::GoodGame;
}

// These want to see their platform's word at every login.
bool channelRenewsLogin() {
    const std::string channel = GameHelper::getChannelId();
    return channel == Channel::BiliBili || channel == Channel::XiaoMi || channel == Channel::Oppo ||
           channel == Channel::Vivo;
}

// After a login by code, the phone number stands for a name that isn't there.
bool hasRealName(const Reply& reply, const std::string& phone = "0") {
    return reply.text(Name) != "0" && reply.text(Name) != phone;
}

bool bringsSession(const Reply& reply, bool isNamed) {
    const bool showsAge = !channelChecksAge() || !isNamed || utils::toInt(reply.text(AgeCode));
    return reply.ok() && reply.size() >= FieldCount && utils::toInt(reply.text(Server)) && showsAge;
}

void takeSession(const Reply& reply, Field session) {
    g_RMID = reply.text(session);
    g_userID = reply.text(User);
    g_serverID = reply.integer(Server);
    storeSession();
}

}  // namespace

// --- Asking -------------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::loginWithRMID() {
    if (!loadSession()) return letPlayerChoose();
    // Whatever stays silent, the platform or the server, the player isn't left before an empty screen.
    scheduleOnce(Unanswered, LongestWait, [this](float) { letPlayerChoose(); });
    if (!isLoginWithThirdParty()) return sendStoredSession();
    thirdPartyAutoLogin(AnyPlatform,
                        whileOnStage(*this,
                                     [this](const std::string& answer) {
                                         channelRenewsLogin() ? onThirdPartyLoginSuccess(answer) : sendStoredSession();
                                     }),
                        whileOnStage(*this, [this] { letPlayerChoose(); }));
}

void ZuvoLogin_LoginScreenLayout_UI::sendStoredSession() {
    sendLoginRequest(SessionLogin, g_RMID + ":" + g_userID + ":" + std::to_string(g_serverID));
}

void ZuvoLogin_LoginScreenLayout_UI::letPlayerChoose() {
    unschedule(Unanswered);
    closeLayoutTouch(PasswordWindow);
    createMainLayout();
}

void ZuvoLogin_LoginScreenLayout_UI::outWayLoginEventTouch(int platformId) {
    if (platformId == ApplePlatform) return loginIos({});
    thirdPartyLogin(platformId,
                    whileOnStage(*this, [this](const std::string& answer) { onThirdPartyLoginSuccess(answer); }),
                    [platformId] { log::debug("第三方登录失败, 登录方式:%d", platformId); });
}

void ZuvoLogin_LoginScreenLayout_UI::onThirdPartyLoginSuccess(const std::string& answer) {
    const ChannelRequest request = channelRequestFor(answer);
    if (request.id != 0) sendRequest(request.id, request.body);
    _loginAccount = request.userName.empty() ? getStartLanTextByCode("gui_DefaultUserName") : request.userName;
    saveRecentlyLoginAccount(_loginAccount);
}

// --- Answers ------------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::consumeServerMsg() {
    if (g_messageReceived.empty()) return;
    using Self = ZuvoLogin_LoginScreenLayout_UI;
    const auto by = [this](void (Self::*handler)(const Reply&)) {
        return [this, handler](const Reply& reply) {
            log::debug("1017 received msg:%s", reply.id());
            (this->*handler)(reply);
        };
    };
    const auto channel = by(&Self::onChannelLogin);
    takeReplies({
        {21, by(&Self::onSessionLogin)},
        {61, by(&Self::onRealName)},
        {171, by(&Self::onCodeForReset)},
        {181, by(&Self::onCodeForLogin)},
        {191, by(&Self::onPhoneLogin)},
        {201, by(&Self::onPhoneLogin)},
        {301, by(&Self::onPasswordReset)},
        {321, channel},
        {331, channel},
        {341, channel},
        {351, channel},
        {361, channel},
        {371, channel},
        {381, channel},
        {391, channel},
        {401, channel},
        {411, channel},
    });
}

void ZuvoLogin_LoginScreenLayout_UI::onSessionLogin(const Reply& reply) {
    _requestAllowed = true;
    unschedule(Unanswered);
    removeChild(AccountsWindow);
    if (const bool isNamed = hasRealName(reply); bringsSession(reply, isNamed)) {
        // The answer was late, or the player came by the play-time notice: none of these could be closed.
        for (const char* window : {Chooser, CodeWindow, PasswordWindow, RetrieveWindow}) removeChild(window);
        takeSession(reply, Session);
        if (!_loginAccount.empty()) saveRecentlyLoginAccount(_loginAccount);
        return admit(isNamed, reply.integer(AgeCode));
    }
    const std::string& status = reply.text(Status);
    if (status == "2") {
        createPrompt3Layout(1);
    } else if (status == "3") {
        showAgeNotice(AgeGroup::Child);
    } else if (status == "4") {
        createSameAccountLoginTipLayout(2);
    } else {
        createMainLayout();
    }
    cleanLoginInfo();
}

void ZuvoLogin_LoginScreenLayout_UI::onRealName(const Reply& reply) {
    utils::runInDelay([this] { _requestAllowed = true; }, 1, this);
    const std::string& status = reply.text(Status);
    if (status == "0") return TipsLayer("请输入正确的姓名和身份证号码");
    if (status == "2") return createAuthenticationLayout();
    if (status == "3") return GlobalTipsLayer("该身份证已多次注册岚沃网络账号");
    if (!reply.ok()) return;

    TipsLayer("身份验证成功");
    closeLayoutTouch(RealNameWindow);
    removeChild(CodeWindow);
    rememberAccount(_loginAccount);
    if (_adultById) return completeLogin();
    if (ageGroupOf(g_age) == AgeGroup::Child) return showAgeNotice(AgeGroup::Child);
    // Also in the year of the 18th birthday, before that day.
    createChangeAccountLayout();
    sendLoginRequest(LogOut, "");
    showAgeNotice(AgeGroup::Minor);
}

void ZuvoLogin_LoginScreenLayout_UI::onCodeForReset(const Reply& reply) {
    if (reply.ok()) return TipsLayer("验证码发送成功");
    if (reply.text(Status) != "0") return;
    TipsLayer("请先注册账号");
    cancelGetCodeTimeOut();
}

void ZuvoLogin_LoginScreenLayout_UI::onCodeForLogin(const Reply& reply) {
    if (reply.ok()) return tip("gui_Login_Float_Verification_Code_Sent2");
    tip("gui_Login_Float_Error_Get_Verification_Code_Failed");
    resumeCodeBtnStage(CodeForLogin, CodeWindow);
    _requestAllowed = true;
}

void ZuvoLogin_LoginScreenLayout_UI::onPhoneLogin(const Reply& reply) {
    _requestAllowed = true;
    verifyAndRestoreAccountInfo(reply);
    setLoginWithThirdParty(false);
}

void ZuvoLogin_LoginScreenLayout_UI::onPasswordReset(const Reply& reply) {
    _requestAllowed = true;
    if (reply.text(Status) == "0") return tip("gui_Login_Text_Wrong_Verification_Code");
    if (reply.text(Status) == "2") return TipsLayer("密码修改失败");
    if (!reply.ok()) return;
    closeLayoutTouch(RetrieveWindow);
    TipsLayer("已修改密码");
    createPassWordLoginLayout();
}

void ZuvoLogin_LoginScreenLayout_UI::onChannelLogin(const Reply& reply) {
    _requestAllowed = true;
    const bool automatic = isScheduled(Unanswered);
    unschedule(Unanswered);
    const bool succeeds = bringsSession(reply, hasRealName(reply, _codeLoginPhone));
    if (succeeds) {
        utils::commonCloseLayoutAnim(child(Chooser));
        setLoginWithThirdParty(true);
    }
    verifyAndRestoreAccountInfo(reply);
    // A login that was refused by itself has no window to stay in; two of the refusals bring their own.
    const std::string& status = reply.text(Status);
    if (!automatic || succeeds || status == "2" || status == "3") return;
    createMainLayout();
}

void ZuvoLogin_LoginScreenLayout_UI::verifyAndRestoreAccountInfo(const Reply& reply) {
    const std::string& status = reply.text(Status);
    if (const bool isNamed = hasRealName(reply, _codeLoginPhone); bringsSession(reply, isNamed)) {
        for (const char* window : {CodeWindow, AccountsWindow, PasswordWindow}) detectAndRemoveChild(this, window);
        takeSession(reply, reply.text(Session) == "0" ? AgeCode : Session);
        admit(isNamed, reply.integer(AgeCode));
        rememberAccount(_loginAccount);
    } else if (status == "2") {
        createPrompt3Layout(1);
        closeLayoutTouch(CodeWindow);
        cleanLoginInfo();
    } else if (status == "3") {
        tip("gui_Login_Text_Wrong_Verification_Code");
        createCodeLoginLayout();
    } else if (status == "4") {
        createSameAccountLoginTipLayout(1);
        cleanLoginInfo();
    } else {
        tip("gui_Login_Float_Error_Wrong_Account_Or_Password");
    }
}

// --- Who may play -------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::admit(bool hasRealName, int ageCode) {
    if (!channelChecksAge()) return completeLogin();
    if (!hasRealName) return createAuthenticationLayout();
    g_age = yearsOfAgeCode(ageCode);
    const AgeGroup group = ageGroupOf(g_age);
    if (group != AgeGroup::Adult) showAgeNotice(group);
    if (group != AgeGroup::Child) completeLogin();
}

void ZuvoLogin_LoginScreenLayout_UI::showAgeNotice(AgeGroup group) {
    AntiAddictionLayout_UI& notice =
        canvas().put("myLayout", AntiAddictionLayout_UI::create(), {.at = canvas().middle(), .z = 999999});
    group == AgeGroup::Child ? notice.createTipsWindowLayout() : notice.createAntiAddictionLayout();
}

void ZuvoLogin_LoginScreenLayout_UI::completeLogin() {
    g_login_success = true;
    createLoginSuccessfulLayout();
    createExchangeAccountBtnLayout();
}
