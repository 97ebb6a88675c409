#include "support/ScriptedServer.h"

#include "engine/stage/Director.h"
#include "net/ConnectionMgr.h"
#include "net/Dispatcher.h"
#include "net/Inbox.h"

std::shared_ptr<ScriptedServer> ScriptedServer::connect() {
    g_AESKey = createRandStr(16);
    g_userID = "u";
    g_serverID = 1;
    g_messageReceivedCount = 1;
    g_messageReceived.clear();
    auto server = std::make_shared<ScriptedServer>();
    _gwsClient = server;
    return server;
}

void ScriptedServer::answer(const std::string& message) {
    constexpr int Moment = 5;  // frames: what an answer opens has begun to show
    gotoConsumeGeneralServerMsg(message);
    for (int i = 0; i < Moment; ++i) engine::director::step(1 / 60.f);
}

void ScriptedServer::send(std::string frame) {
    const Reply sent(DecryptionAES(frame, g_AESKey));  // id, filler, user, server, arguments
    std::string request = sent.text(0);
    for (size_t i = 4; i < sent.size(); ++i) request += ":" + sent.text(i);
    requests.push_back(request);
    ConnectionMgr::getInstance()->onReceiveMsg();  // the player needn't wait until the test answers
}
