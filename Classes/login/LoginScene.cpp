/*
 * Leads from start-up to the hub. Entering the scene clears the last session's globals and asks
 * the gate for a server; the first connection then starts the resource check and the heartbeat.
 * From there update drives the login frame by frame: it picks up global flags, clearing each as it
 * acts on it, and has consumeServerMsg hand the replies to their handlers. An accepted game login
 * sets _handedOver, after which update only looks for the few replies still wanted until the hub
 * has taken over.
 */
#include "login/LoginScene.h"

#include "account/Panels.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "data/LanguageTexts.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/Build.h"
#include "frame/globals/Channel.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/PerPlayer.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Social.h"
#include "frame/services/GameHelper.h"
#include "frame/services/Pictures.h"
#include "frame/services/Scenes.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "login/LanguageLayout.h"
#include "login/LoginQarvLayout.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "net/ConnectionMgr.h"
#include "net/EventTracking.h"
#include "net/LinkConfig.h"
#include "net/Message.h"

namespace {

constexpr const char* AccountLayer = "zuvologinlayout";
constexpr int AccountLayerZ = 510065407;
// At 60 frames a second this is about ten seconds.
constexpr int QueueRetryFrames = 601;
constexpr float LongestWaitForLogin = 15;
// Serves as the timer's key, so scheduling and unscheduling must both use it; the player doesn't
// see it.
constexpr const char* NoAnswer = "no answer to the game login";
constexpr float HubRetrySeconds = 0.25f;
constexpr float HubFadeSeconds = 0.3f;

bool isQarvChannel() { return GameHelper::getChannelId() == Channel::CQarv; }

// Positions are in units of the unit height, so half the width is divided by it: a width of 1280
// with a unit height of 720 gives 0.889.
ZuvoLogin_LoginScreenLayout_UI& addAccountLayer(Node& scene) {
    return Canvas(scene).put(AccountLayer, ZuvoLogin_LoginScreenLayout_UI::create(),
                             {.at = {scene.width() / 2 / unitHeight(), 0.5f}, .z = AccountLayerZ});
}

// Whoever logs in next may be somebody else.
void forgetLastSession() {
    // Replies left in the inbox would otherwise be handled as answers to the new login.
    g_messageReceived.clear();
    g_severMsgStatus.clear();
    g_token.clear();
    g_age = 0;
    g_openSpecificLayout = OpenLayout::None;
    for (bool* flag : {&g_login_success, &g_loginSuccess, &g_beginBtnTouch, &g_login_createScene, &g_aeskeyGot,
                       &g_repeatLogining, &g_deleteAccountCB, &g_reconnectShow, &g_sceneInited})
        *flag = false;
}

}  // namespace

int LoginScene::openType = LoginScene::Normal;

std::shared_ptr<LoginScene> LoginScene::createScene(int type) {
    // init takes no arguments and reads the type from here, so it must be set before the scene is
    // made.
    openType = type;
    return make<LoginScene>();
}

// --- Start-up -----------------------------------------------------------------------------------------------------

bool LoginScene::init() {
    if (!Scene::init()) return false;
    // Keeps this scene's own type, as a later createScene overwrites the static one.
    _tipsOnly = openType == TipsOnly;
    getSceneSize();
    reloadLanguageTables();
    log::debug("App启动1:创建LoginScene");
    if (!_tipsOnly) tempBG();

    listen(Events::WsFirtConnectSuccess, [this](const EventData&) { onFirstConnect(); });
    // A failure without a text is passed over, and an open tips window isn't covered by another.
    listen(Events::WsFirtConnectFailed, [this](const EventData& why) {
        // The gate is asked again and again, and may fail each time.
        if (!why.text().empty() && !child("tipsLayout")) fail(why.text());
    });
    return true;
}

void LoginScene::tempBG() {
    for (const char* atlas : {"CheckItem", "ageLimitList1", "ageLimitList2", "LoadResourceLayout_Sprite"})
        loadAtlas(atlas);
}

void LoginScene::onEnter() {
    forgetLastSession();
    // Switched off for this scene only; onExit switches it on again.
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(false);
    ConnectionMgr::getInstance()->askGameGateForLoginServerIP();
}

void LoginScene::onEntered() {
    forgetPlayer();  // only now has the last player's scene gone
    if (!_tipsOnly) runAction(call([this] { showStartScreen(); }));
}

void LoginScene::onExit() {
    _gateRequest = nullptr;
    endDownload();
    ConnectionMgr::getInstance()->setWaitingMsgLayoutEnable(true);
    removeEventListeners(this);
}

void LoginScene::showStartScreen() {
    const Canvas c(*this);
    startScreen = &c.put("loadingBarLayout", SingleLoadingBarLayout_UI::create(), {.at = c.middle(), .z = 999999});
    if (!g_isOverseas) showAgeBanner();
    startScreen->barLayout->setVisible(false);
    // update starts here, once startScreen is set, which is why offerBeginButton and
    // expectGameLogin can use it without a check.
    scheduleUpdate();
}

void LoginScene::onFirstConnect() {
    if (!_tipsOnly) removeChild("tipsLayout");  // it said that there was no server
    log::debug("App启动6:请求服务器总资源md5");
    askGameGateForRes("vuskres?lanCode=" + g_areaCode + "-" + g_Res_versionCode);
    startHeartBeat();
}

void LoginScene::startHeartBeat() { schedule("sentHeartBeatMsg", 1, sentHeartBeatMsg); }

void LoginScene::sentHeartBeatMsg(float) {
    sendHeartBeatMsgToServer();
    // With one call a second, the counter gives the seconds spent in a failed connection.
    if (!g_connection_failure) return;
    ++g_heartBeat_receive_gapSec;
    log::debug("g_heartBeat_receive_gapSec %d", g_heartBeat_receive_gapSec);
}

void LoginScene::update(float) {
    if (_handedOver) return consumeServerMsg();
    watchDownload();
    retryAfterQueue();
    // Returning skips the rest of this frame only. A g_beginBtnTouch set meanwhile keeps its value
    // and is handled in the next one.
    if (std::exchange(g_reconnectShow, false))
        return createShieldLayer(this, 9999998, "networkShieldLayer", visibleSize().center());

    if (g_connectLoginOn) {
        consumeServerMsg();
        // consumeServerMsg makes this offer before it handles the replies. The second call catches
        // a g_login_success that reply 311 has set in this same frame.
        offerBeginButton();
        if (std::exchange(g_aeskeyGot, false)) {
            g_RMID = settings::getText("rMID", "null");
            sendRequest(1, g_versionCode + ":" + g_versionCheckStr + ":" + g_userID + ":" + g_RMID);
            startHeartBeat();
        }
    }
    if (std::exchange(g_beginBtnTouch, false)) logIntoGame();
    takeCompleteList();
}

// --- The account --------------------------------------------------------------------------------------------------

void LoginScene::openZuvoLogin() {
    // The language question may stay open for a while, so its continuation is bound to this scene.
    // Without a start screen there is no place for the notices, and the account login opens
    // directly.
    LanguageLayout::firstOpenCheck(whileOnStage(*this, [this] {
        if (!startScreen) return openAccountLogin(*this);
        startScreen->barLayout->setVisible(false);
        startScreen->removeChild("loadSv");
        startScreen->createNoticeWindow();
    }));
}

void LoginScene::openAccountLogin(Node& scene) {
    // Guards the account layer only; the other login panel checks for itself.
    if (scene.child(AccountLayer)) return;
    if (isQarvChannel()) return LoginQarvLayout::openLoginLayout();
    addAccountLayer(scene).loginWithRMID();
}

void LoginScene::detectClientVerify(const std::string& status) {
    if (status == "1") return;
    if (isQarvChannel()) {
        LoginQarvLayout::openLoginLayout();
    } else {
        addAccountLayer(*this).serverErrorTips(ZuvoLogin_LoginScreenLayout_UI::ClientOutdated);
    }
    log::debug("客户端不合法");
}

void LoginScene::offerBeginButton() {
    // Turns the one-time signal into the lasting g_loginSuccess, so each success creates one begin
    // button.
    if (!std::exchange(g_login_success, false)) return;
    g_loginSuccess = true;
    startScreen->createBeginBtn();
}

// Takes away what the last attempt has left in the way.
void LoginScene::backToLogin() {
    // A timer left running would bring the begin button back over the login.
    unschedule(NoAnswer);
    detectAndRemoveChild(this, "loadingPage");
    removeChild(AccountLayer);
    if (startScreen) startScreen->removeChild("beginBtnLayout");
    openZuvoLogin();
}

// --- The game login -----------------------------------------------------------------------------------------------

void LoginScene::logIntoGame() {
    request(15);
    expectGameLogin();
}

// After 15 seconds without an answer the loading page goes and the begin button returns for
// another try. In the busy queue the timer does nothing, because retryAfterQueue logs in again by
// itself.
void LoginScene::expectGameLogin() {
    scheduleOnce(NoAnswer, LongestWaitForLogin, [this](float) {
        if (retryLoginAfterQueue) return;
        detectAndRemoveChild(this, "loadingPage");
        startScreen->createBeginBtn();
    });
}

// Each heartbeat's answer sets the shared counter back, so the scene counts for itself as well.
void LoginScene::retryAfterQueue() {
    // Whichever counter runs out first triggers the retry. If the shared one stands at 400 when
    // the wait begins and isn't set back, it wraps on the 202nd frame; the scene's own count
    // allows the retry on the 602nd at the latest.
    const bool wrapped = g_hearBeatCount >= QueueRetryFrames;
    g_hearBeatCount = wrapped ? 0 : g_hearBeatCount + 1;
    if (!retryLoginAfterQueue || (++_framesInQueue <= QueueRetryFrames && !wrapped)) return;
    // Cleared before the new attempt, since the timer that logIntoGame starts would otherwise do
    // nothing when it fires.
    retryLoginAfterQueue = false;
    removeChild(AccountLayer);
    removeChild("tipsLayout");
    logIntoGame();
}

void LoginScene::consumeServerMsg() {
    const auto by = [this](auto handler) { return [this, handler](const Reply& reply) { (this->*handler)(reply); }; };
    if (_handedOver) {
        if (!_loginReported) takeReplies({{9901, by(&LoginScene::reportLogin), 5}});
        // The hub has asked for this one and waits for it, so it stays in the inbox.
        for (const std::string& message : g_messageReceived) {
            if (messageId(message) != 5201) continue;
            // Field 10 is the eleventh, hence the size check. The message is found again each
            // frame while it stays in the inbox, which merely sets the same code again.
            if (const Reply reply(message); reply.ok() && reply.size() > 10) g_friend_inviteCode = reply.text(10);
        }
        return;
    }
    offerBeginButton();
    takeReplies({
        {11,
         [this](const Reply& r) {
             detectClientVerify(r.text(1));
             if (r.text(1) == "0") showVersionCodeNotMatched(r.text(2));
         },
         2},
        {81, by(&LoginScene::onListPiece), 2},
        {151, by(&LoginScene::onGameLogin)},
        {311, by(&LoginScene::onChannelLogin), 4},
        {8002, [this](const Reply& r) { isTurnedAway(r) ? popupMaxRegisterWindow() : void(); }},
        {8003, by(&LoginScene::onQueuePosition), 2},
        {8004, [this](const Reply& r) { isTurnedAway(r) ? popupQueueFullWindow() : void(); }},
        {8006, [this](const Reply& r) { isTurnedAway(r) ? fail(r.text(2)) : void(); }, 3},
        {8007, by(&LoginScene::onServerBusy), 3},
    });
}

// Status 1, 3 or 4 stops the timer and shows the refusal. Status 0 or 2 logs in, provided the
// token in field 3 is there. Anything else is ignored and the timer runs on, so the player gets
// the begin button back. The check of _handedOver keeps a second answer from entering the hub
// twice.
void LoginScene::onGameLogin(const Reply& reply) {
    static const std::map<std::string, std::string> refusals{
        {"1", "前方服务器拥堵，请稍后再试~"},
        {"3", "服务器人数已满，请稍后再试"},
        {"4", "该玩家被限制登录，如有疑问请咨询客服"},
    };
    const std::string& status = reply.text(1);
    log::debug("msg consumed:%s", "151:" + status);
    if (const auto refusal = refusals.find(status); refusal != refusals.end()) {
        unschedule(NoAnswer);
        return fail(refusal->second);
    }
    if ((status != "0" && status != "2") || reply.size() < 4 || _handedOver) return;
    g_token = reply.text(3);
    ConnectionMgr::getInstance()->setStateLogged();
    afterConfirmNotExist();
}

void LoginScene::onChannelLogin(const Reply& reply) {
    // The server number is parsed before anything is stored, so a reply that can't be read leaves
    // the user and server as they were.
    const std::optional<int> server = utils::toInt(reply.text(3));
    if (!reply.ok() || !server) return;
    g_userID = reply.text(2);
    g_serverID = *server;
    g_login_success = true;
    detectAndRemoveChild(this, "QarvLogin");
    logIntoGame();
}

void LoginScene::onQueuePosition(const Reply& reply) {
    const std::optional<int> position = utils::toInt(reply.text(1));
    if (!position) return;
    // From position 1 on the player is waiting, and the time limit is lifted. At 0 the queue is
    // over, and the limit starts afresh if the loading page shows that a login is still under way.
    if (*position >= 1) {
        unschedule(NoAnswer);
        return popupInQueueWindow(*position);
    }
    removeChild("inQueueLayout");
    if (child("loadingPage")) expectGameLogin();
}

void LoginScene::onServerBusy(const Reply& reply) {
    if (!isTurnedAway(reply)) return;
    // The old value tells whether the player was already waiting; if so, the earlier window makes
    // room for one with the new number. Each such reply also restarts the frame count. The window
    // has no button, as retryAfterQueue ends the wait.
    if (std::exchange(retryLoginAfterQueue, true)) removeChild("tipsLayout");
    _framesInQueue = 0;
    popupCommonTipsWindow("服务器繁忙排队中，当前等待人数 " + reply.text(2), "排队中", "", {});
}

// If so, the login ends here.
bool LoginScene::isTurnedAway(const Reply& reply) {
    // A reply that isn't ok counts as no refusal and leaves the timer and the account layer alone.
    if (!reply.ok()) return false;
    unschedule(NoAnswer);
    removeChild(AccountLayer);
    return true;
}

void LoginScene::reportLogin(const Reply& reply) {
    _loginReported = true;
    EventTracking("login", {"0", "0", g_versionCode, std::to_string(g_serverID), g_userID, "2",
                            std::to_string(utils::getNow()), "0", reply.text(4), "0"});
}

void LoginScene::afterConfirmNotExist() {
    // Set before the hub is tried, so that update stops the normal login work even while enterHub
    // has to wait.
    _handedOver = true;
    unschedule(NoAnswer);
    // Stored only when the files have been found current; otherwise the saved value would vouch
    // for files that don't match it.
    if (_filesAreCurrent) settings::setText("clientMD5Info", clientMd5Info);
    enterHub();
}

void LoginScene::enterHub() {
    AssetsMgr::getInstance()->clearAllAtlas();
    const std::shared_ptr<Scene> hub = scenes::createHub();
    // Tries again every 0.25 seconds until there is a hub; the steps below run only then.
    if (!hub) return utils::runInDelay([this] { enterHub(); }, HubRetrySeconds, this);  // too soon after the last
    g_beginBtnTouch = false;
    g_hearBeatCount = 0;  // frames here, seconds in the hub
    scheduleUpdate();     // the new hub has stopped it, and the answer to this may come during the fade
    request(990);
    director::replaceScene(hub, HubFadeSeconds);
}

// --- Not on the way in --------------------------------------------------------------------------------------------

void LoginScene::verifyAccount() {
    g_userID = settings::getText("userID", "0");
    g_serverID = settings::getInt("serverID");
}

int LoginScene::detectConnection() {
    log::debug("retry connection");
    // Without a client the connection counts as closed.
    return _gwsClient ? int(_gwsClient->getReadyState()) : int(MyWebSocket::State::Closed);
}

void LoginScene::bindToken(const std::string& text) {
    const std::vector<std::string> parts = SplitString(text, ",");
    // "abc,def" sets the token to abc and g_RMID to def. Text without a comma changes neither.
    if (parts.size() < 2) return;
    g_token = parts[0];
    g_RMID = parts[1];
    log::debug("bind token");
}

void LoginScene::getSceneSize() {
    // Compares with 16:9 for the log only: 1024 by 768 gives 1365 > 1024, not wide, while 1280 by
    // 720 gives 1280 on both sides and counts as wide.
    log::debug(visibleSize().height * 16 / 9 > visibleSize().width ? "200503 屏幕为非宽屏" : "200503 屏幕为宽屏");
}

void LoginScene::testLabelShown(const std::string& text, int row) {
    constexpr float Line = 0.031f;
    const Canvas c(*this);
    c.text("testLabel", text,
           {.at = {c.room().width * 0.25f, c.room().height * 0.2f + float(row) * Line},
            .height = Line,
            .z = 999999999,
            .font = {panels::Letters, 10},
            .color = Black});
}
