#include "net/ConnectionMgr.h"

ConnectionMgr* ConnectionMgr::getInstance() {
    static ConnectionMgr instance;
    return &instance;
}

void ConnectionMgr::onSendMsg(int id) {
    static constexpr int NeverWait[] = {999880, 999997, 15, 300, 1018, 306, 996, 1020, 1025};
    if (_waitingLayerEnable < 1 || std::count(std::begin(NeverWait), std::end(NeverWait), id)) return;
    _pendingMsgIds.push_back(id);
}

void ConnectionMgr::onReceiveMsg() {
    if (_waitingLayerEnable >= 1 && !_pendingMsgIds.empty()) _pendingMsgIds.pop_back();
}
