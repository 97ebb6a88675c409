// Keeps the link to the game server: finds it, opens it, brings it back when it breaks, and shows the player
// that the game waits for an answer.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/network/Http.h"
#include "engine/stage/Director.h"
#include "frame/Prelude.h"
#include "net/Inbox.h"
#include "net/MyWebSocket.h"

class ConnectionMgr {
  public:
    static ConnectionMgr* getInstance();

    // Asks the gate for the game server and opens the link. `Events::WsFirtConnectSuccess` or
    // `Events::WsFirtConnectFailed`, with a text for the player, tells how it went.
    void askGameGateForLoginServerIP();
    void firstConnect(const std::string& address);
    void disconnect();  // no link, and nothing left of the one before

    void setStateLogged() { _state = State::LoggedIn; }  // from now on a new link logs the player in again
    void setStateConnected() { _state = State::Connected; }
    void onUserRetry();  // after the window that says that there is no link

    bool canSendHeatBeat() const;
    void sendHeartBeat();  // a server that doesn't answer it is gone, even if the link doesn't know

    // As long as the server owes an answer no touch gets through, and after a while the player is told. Whatever it
    // says counts as one.
    void onSendMsg(int id);
    void onReceiveMsg();
    // Counts: each `false` needs its `true`.
    void setWaitingMsgLayoutEnable(bool on);

    // How it opens a link. A test puts its own way in place, and plays a network.
    std::function<std::shared_ptr<MyWebSocket>(const std::string& url, engine::WebSocket::Handlers handlers)>
        openSocket = MyWebSocket::open;

  private:
    enum class State { None, FirstConnect, Connected, Reconnecting, LoggedIn, LoggingInAgain };

    void askGate();
    void onGateAnswer(const HttpReply& reply);
    void connectToWSServer(const std::string& address);

    void openLink();
    void onOpen();
    void onMessage(const std::string& frame);
    void onClose();
    void onError();
    void handOverKey(const std::string& publicKey);
    void logInAgain();
    void onLoggedInAgain(const Reply& reply);

    bool finishClosing();
    void linkLost();
    void reconnect();
    void onSuccessReconnect();
    void giveUp();
    void stopTimers();
    void holdScene(void (*showWindow)());
    void pauseScene();
    void resumeScene();
    void forgetRequests();

    State _state = State::None;
    std::string _serverUrl;
    HttpRequest _gateRequest;
    int _gateRetryCount = 0;
    int _retryCount = 0;
    double _linkOpenedAt = 0;
    bool _linkWorked = false;  // it has brought a message that could be deciphered
    bool _lastLinkDiedYoung = false;

    std::weak_ptr<Scene> _pausedScene;
    std::vector<std::weak_ptr<Node>> _pausedNodes;  // those that ran

    std::vector<int> _pendingMsgIds;
    int _waitingLayerEnable = 1;
};

void sendHeartBeatMsgToServer();
