/*
 * Runs the link as a state machine. The gate's answer gives the server address, openLink opens a
 * socket to it, and the first frame is a public key under which the AES key goes back; later
 * frames are deciphered and handed to the dispatcher. A link that breaks turns Connected into
 * Reconnecting and LoggedIn into LoggingInAgain, and the same path runs again, at once or after a
 * pause. Meanwhile the scene stays paused under a window. Timers are kept by name, so a step has
 * to stop the one it replaces.
 */
#include "net/ConnectionMgr.h"

#include "engine/base/Log.h"
#include "engine/stage/Scheduler.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/Build.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Screens.h"
#include "frame/windows/CommonLoadingLayout.h"
#include "frame/windows/NotificationLayer.h"
#include "frame/windows/Popups.h"
#include "net/Dispatcher.h"
#include "net/LinkConfig.h"
#include "net/LinkHooks.h"
#include "net/Message.h"
#include "net/OpenRequests.h"
#include "net/ReconnectLayout_UI.h"

namespace {

// Cipher.cpp takes AES keys of exactly this length.
constexpr int KeyLength = 16;
constexpr float RetryDelay = 5;
constexpr int RetryLimit = 10;
constexpr float ReloginPeriod = 3;
constexpr float LongestSilence = 20;  // of a server that owes a key, a login or a heartbeat
constexpr float ShortLife = 10;       // of a link
constexpr float WaitingShownAfter = 3;
constexpr float BarredSeconds = 10000;

constexpr int Relogin = 15;
constexpr int ReloginReply = 151;
constexpr int HeartBeat = 999880;
constexpr int PlayerData = 200;
constexpr const char* WaitingLayer = "WaitingMsgLayout";

// The manager's timers. They aren't the scene's: the link must come back whatever happens to that.
constexpr const char* Gate = "gate";
// One name for three waits: for a new link's key, before a retry, and for the answer to a
// heartbeat. So stopTimers ends whichever is running.
constexpr const char* NextStep = "next step";
constexpr const char* LogIn = "log in";
constexpr const char* Hold = "hold";

}  // namespace

ConnectionMgr* ConnectionMgr::getInstance() {
    static ConnectionMgr instance;
    return &instance;
}

// --- Finding the server -----------------------------------------------------------------------------------------

void ConnectionMgr::askGameGateForLoginServerIP() {
    // A retry still waiting would otherwise ask a second time alongside this call.
    scheduler::unschedule(this, Gate);
    resumeScene();
    _gateRetryCount = 0;
    askGate();
}

void ConnectionMgr::askGate() {
    log::debug("App启动2:请求登录服ip");
    const std::string url = gateUrl("vusk?areaCode=" + g_areaCode);
    _gateRequest = httpGet(
        url, [this](const HttpReply& reply) { onGateAnswer(reply); }, "askGameGateForLoginServerIP");
}

void ConnectionMgr::onGateAnswer(const HttpReply& reply) {
    if (reply.status == 200) {
        log::debug("App启动3:获得登录服ip");
        const std::string address = DecryptionAES(reply.body, g_clientAES);
        if (!address.empty()) return connectToWSServer(address);
    }
    // An answer that can't be deciphered counts as a failure like any other. Ten retries make
    // eleven requests in all. The failure event goes out after the last one, and before that just
    // for status 0; other failures are retried quietly.
    const bool again = _gateRetryCount < RetryLimit;
    if (!again || reply.status == 0) dispatchEvent(Events::WsFirtConnectFailed, "门户服务器无法连接");
    if (!again) return;
    ++_gateRetryCount;
    scheduler::scheduleOnce(this, Gate, RetryDelay, [this](float) { askGate(); });
}

void ConnectionMgr::connectToWSServer(const std::string& address) {
    log::debug("App启动4:连接登录服");
    // The gate names this address when it has no server to offer, so there is no retry.
    if (address != "0.0.0.0") return firstConnect(address);
    dispatchEvent(Events::WsFirtConnectFailed, getStartLanTextByCode("gui_No_Available_Server"));
}

void ConnectionMgr::firstConnect(const std::string& address) {
    _serverUrl = "ws://" + address + ":" + std::to_string(linkConfig().gamePort);
    _state = State::FirstConnect;
    _retryCount = 0;
    _lastLinkDiedYoung = false;
    resumeScene();
    openRequests::forget();  // the last scene may have gone on asking
    openLink();
}

void ConnectionMgr::disconnect() {
    // With no state left, a late onClose or onError finds nothing to retry.
    _state = State::None;
    _gateRequest = nullptr;
    _gwsClient = nullptr;
    scheduler::unscheduleAll(this);
    _pendingMsgIds.clear();
    openRequests::forget();
    // Forgets the paused nodes without waking them. Who wants the scene to run again calls
    // resumeScene first.
    _pausedNodes.clear();
    _pausedScene.reset();
}

// --- The link ---------------------------------------------------------------------------------------------------

void ConnectionMgr::openLink() {
    openRequests::linkLost();
    // Zero marks the next frame as the server's public key, which comes unciphered.
    g_messageReceivedCount = 0;
    _linkOpenedAt = director::time();
    _linkWorked = false;
    _gwsClient = openSocket(_serverUrl, {.onOpen = [this] { onOpen(); },
                                         .onMessage = [this](const std::string& frame) { onMessage(frame); },
                                         .onClose = [this] { onClose(); },
                                         .onError = [this] { onError(); }});
    if (!_gwsClient) {
        log::warn("ws_ error");
        return onError();
    }
    // The key has 20 seconds to arrive. When the player must be logged in again, the same deadline
    // also covers that login, because handOverKey leaves it running then.
    scheduler::scheduleOnce(this, NextStep, LongestSilence, [this](float) { onError(); });
}

void ConnectionMgr::onOpen() {
    if (_state == State::FirstConnect) g_connectLoginOn = true;
    if (_state == State::LoggingInAgain) log::debug("open成功");
}

void ConnectionMgr::onMessage(const std::string& frame) {
    if (g_messageReceivedCount == 0) return handOverKey(frame);
    ++g_messageReceivedCount;
    const std::string message = DecryptionAES(frame, g_AESKey);
    // What can't be deciphered proves nothing about the link, so the deadline runs on.
    if (message.empty()) return;
    _linkWorked = true;
    // Until the login is answered, other messages go no further than this.
    if (_state == State::LoggingInAgain) return onLoggedInAgain(Reply(message));
    // Any readable message shows that the server lives, and so also settles a heartbeat.
    scheduler::unschedule(this, NextStep);
    gotoConsumeGeneralServerMsg(message);
    onReceiveMsg();
}

void ConnectionMgr::handOverKey(const std::string& publicKey) {
    const std::string key = EncryptionRSA(KeyLength, g_AESKey, publicKey);
    if (key.empty()) return onError();
    _gwsClient->send(key);
    // From here on frames are deciphered, and heartbeats may go out once the state allows it.
    g_messageReceivedCount = 1;

    if (_state == State::LoggingInAgain) return logInAgain();
    stopTimers();
    ReconnectLayout_UI::removeReconnectingLayout();
    openRequests::loggedIn();  // or there is no login yet, and nothing to ask for
    // The old state tells a restored link, which just wakes the scene, from a first one, which
    // announces itself.
    const State before = std::exchange(_state, State::Connected);
    if (before == State::Reconnecting) {
        resumeScene();
    } else {
        g_aeskeyGot = true;
        log::debug("App启动5:登录服连接成功");
        dispatchEvent(Events::WsFirtConnectSuccess);
    }
}

void ConnectionMgr::logInAgain() {
    if (g_userID == "0") return giveUp();
    // The login is asked for at once and then every 3 seconds, until an answer comes or the link's
    // deadline passes.
    const auto ask = [](float = 0) { request(Relogin, g_token); };
    ask();
    scheduler::schedule(this, LogIn, ReloginPeriod, ask);
}

void ConnectionMgr::onLoggedInAgain(const Reply& reply) {
    if (reply.text(0) != std::to_string(ReloginReply)) return;
    scheduler::unschedule(this, LogIn);
    // "0" and "2" mean success, "1" leaves it to the player, and "4" bars the player: the link
    // goes and touches are blocked. After another answer the login isn't repeated, but the link's
    // deadline still runs and leads to a new attempt.
    const std::string& answer = reply.text(1);
    if (answer == "0" || answer == "2") {
        log::debug("重连成功");
        onSuccessReconnect();
    } else if (answer == "1") {
        giveUp();
    } else if (answer == "4") {
        stopTimers();
        _gwsClient = nullptr;
        NotificationLayer::toast("该玩家被限制登录，如有疑问请咨询客服", 0);
        utils::blockTouch(nullptr, BarredSeconds);
    }
}

// --- Lost and found ---------------------------------------------------------------------------------------------

// What the next link must bring back.
void ConnectionMgr::linkLost() {
    // Other states stay as they are, so a second call changes nothing.
    if (_state == State::Connected) _state = State::Reconnecting;
    if (_state == State::LoggedIn) _state = State::LoggingInAgain;
}

// A link that the game has closed itself isn't lost.
bool ConnectionMgr::finishClosing() {
    if (!_gwsClient || !_gwsClient->wasClosedByGame()) return false;
    forgetRequests();
    ReconnectLayout_UI::removeReconnectingLayout();
    // Must come before disconnect, which clears the list of paused nodes and would leave them
    // asleep.
    resumeScene();
    disconnect();
    return true;
}

void ConnectionMgr::onClose() {
    if (finishClosing()) return;
    // In the other states no working link was lost; an attempt failed, and onError counts it.
    if (_state != State::Connected && _state != State::LoggedIn) return onError();
    linkLost();
    // A server that said nothing, or that drops one link after the other, may do so again: the next attempt waits
    // its turn, and counts.
    const bool young = director::time() - _linkOpenedAt < ShortLife;
    // The flag is renewed on each pass, whatever the result. A link that dies after 4 seconds sets
    // it; if the next one dies after 6, this is true and the attempt has to wait. One that lasts
    // 10 seconds clears it.
    const bool youngAgain = std::exchange(_lastLinkDiedYoung, young) && young;
    const bool atOnce = _linkWorked && !youngAgain;
    // A link that brought nothing, or the second short one in a row, keeps the count, so such a
    // server does reach the limit.
    if (atOnce) _retryCount = 0;

    if (linkHooks.isGuideRunning()) return giveUp();
    if (atOnce) return reconnect();
    holdScene(ReconnectLayout_UI::popupReconnectingLayout);
    // linkLost has already set a state in which this counts the attempt and schedules it.
    onError();
}

void ConnectionMgr::onError() {
    if (finishClosing()) return;
    stopTimers();
    _gwsClient = nullptr;
    // A first connection isn't retried here; whoever hears the event decides.
    if (_state == State::FirstConnect)
        return dispatchEvent(Events::WsFirtConnectFailed, getStartLanTextByCode("gui_No_Available_Server"));
    if (_state != State::Reconnecting && _state != State::LoggingInAgain) return;
    // Ten delayed attempts are made, 5 seconds after each failure, before the player is asked.
    if (_retryCount >= RetryLimit) return giveUp();
    ++_retryCount;
    log::debug("第%d次重试", _retryCount);
    scheduler::scheduleOnce(this, NextStep, RetryDelay, [this](float) { reconnect(); });
}

void ConnectionMgr::reconnect() {
    // The old link's answers won't come any more, and the waiting layer would stay for them.
    forgetRequests();
    holdScene(ReconnectLayout_UI::popupReconnectingLayout);
    openLink();
}

void ConnectionMgr::onSuccessReconnect() {
    stopTimers();
    _state = State::LoggedIn;
    openRequests::linkLost();  // until now the server took nothing but the login
    openRequests::loggedIn();
    renewStates({PlayerData});  // the game may have slept for hours, while the stamina grew
    ReconnectLayout_UI::removeReconnectingLayout();
    resumeScene();
}

// The player decides how it goes on.
void ConnectionMgr::giveUp() {
    stopTimers();
    // The state is kept, so that onUserRetry knows whether the next link must log in.
    _gwsClient = nullptr;
    holdScene(ReconnectLayout_UI::popupReconnectFailedLayout);
}

void ConnectionMgr::onUserRetry() {
    // Before the first link stood there is nothing to restore, so the search starts at the gate
    // again.
    if (_state == State::None || _state == State::FirstConnect) return askGameGateForLoginServerIP();
    linkLost();
    // Grants ten new attempts. onError below counts the first and starts it after the usual pause.
    _retryCount = 0;
    holdScene(ReconnectLayout_UI::popupReconnectingLayout);
    onError();
}

void ConnectionMgr::stopTimers() {
    scheduler::unschedule(this, NextStep);
    scheduler::unschedule(this, LogIn);
}

// Stops the scene under a window, and so each scene that follows while the link is down.
void ConnectionMgr::holdScene(void (*showWindow)()) {
    pauseScene();
    showWindow();
    scheduler::unschedule(this, Hold);
    // Compares the running scene with the paused one at each tick, and treats a new scene like the
    // first. The last call's window wins, as its timer replaces the earlier one.
    scheduler::schedule(this, Hold, 0, [this, showWindow](float) {
        if (_pausedScene.lock().get() == runningScene()) return;
        pauseScene();
        showWindow();
    });
}

void ConnectionMgr::pauseScene() {
    Scene* const scene = runningScene();
    // A second walk over the same scene would find its nodes paused, leave the list empty, and
    // nothing would wake them later.
    if (!scene || _pausedScene.lock().get() == scene) return;
    _pausedScene = scene->weak<Scene>();
    _pausedNodes.clear();
    traverseNodeTree(scene, [this](Node* node) {
        // Nodes that someone else had paused aren't noted, so resumeScene doesn't wake them.
        if (node->isPaused()) return true;
        _pausedNodes.push_back(node->weak());
        node->pause();
        return true;
    });
}

void ConnectionMgr::resumeScene() {
    // Stopped first, or the next tick would pause the scene again.
    scheduler::unschedule(this, Hold);
    for (const std::weak_ptr<Node>& paused : std::exchange(_pausedNodes, {})) {
        // A node may have been removed while the scene stood still.
        if (const std::shared_ptr<Node> node = paused.lock()) node->resume();
    }
    _pausedScene.reset();
}

// --- Requests that wait -----------------------------------------------------------------------------------------

void ConnectionMgr::onSendMsg(int id) {
    static constexpr int NeverWait[] = {HeartBeat, 999997, Relogin, 300, 1018, 306, 996, 1020, 1025};
    if (_waitingLayerEnable < 1 || std::count(std::begin(NeverWait), std::end(NeverWait), id)) return;
    _pendingMsgIds.push_back(id);

    CommonLoadingLayout* const layer =
        CommonLoadingLayout::popupLayout(getLanTextByCode("gui_checkingNetwork"), WaitingLayer);
    if (!layer) return;
    // The layer is up at once but invisible. This ends the delay of an earlier request, so the 3
    // seconds until it shows count from the latest one.
    layer->stopAllActions();
    layer->setOpacity(0);
    utils::runInDelay([layer] { layer->setOpacity(255); }, WaitingShownAfter, layer);
}

void ConnectionMgr::onReceiveMsg() {
    if (_waitingLayerEnable < 1) return;
    // The list serves as a count: the last id goes, whichever request was answered.
    if (!_pendingMsgIds.empty()) _pendingMsgIds.pop_back();
    if (_pendingMsgIds.empty()) CommonLoadingLayout::closeLayout(WaitingLayer, true);
}

void ConnectionMgr::forgetRequests() {
    _pendingMsgIds.clear();
    CommonLoadingLayout::closeLayout(WaitingLayer, true);
}

void ConnectionMgr::setWaitingMsgLayoutEnable(bool on) {
    // Starts at 1. Two calls with `false` bring it to -1, and it takes two with `true` until
    // requests are counted again.
    _waitingLayerEnable += on ? 1 : -1;
    if (_waitingLayerEnable < 1) forgetRequests();  // their answers don't count from now on
}

bool ConnectionMgr::canSendHeatBeat() const {
    return g_messageReceivedCount != 0 && (_state == State::Connected || _state == State::LoggedIn);
}

void ConnectionMgr::sendHeartBeat() {
    if (!canSendHeatBeat()) return;
    request(HeartBeat);
    // A deadline already running is left alone, or steady heartbeats would keep pushing it back.
    // It ends in onClose and not in onError, which would drop the link of a connected state
    // without starting a new one.
    if (!scheduler::isScheduled(this, NextStep))
        scheduler::scheduleOnce(this, NextStep, LongestSilence, [this](float) { onClose(); });
}

void sendHeartBeatMsgToServer() { ConnectionMgr::getInstance()->sendHeartBeat(); }
