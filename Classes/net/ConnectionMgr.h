// Keeps the link to the game server: finds it, opens it, brings it back when it breaks, and shows the player
// that the game waits for an answer.
#pragma once

#include <vector>

class ConnectionMgr {
  public:
    static ConnectionMgr* getInstance();

    void onSendMsg(int id);
    void onReceiveMsg();
    // Counts: each `false` needs its `true`.
    void setWaitingMsgLayoutEnable(bool on) { _waitingLayerEnable += on ? 1 : -1; }

  private:
    std::vector<int> _pendingMsgIds;
    int _waitingLayerEnable = 1;
};
