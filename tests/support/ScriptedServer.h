// Plays the game server in a test, without a network: shows what the game sent and says what the test wants.
#pragma once

#include "net/Message.h"

class ScriptedServer : public MyWebSocket {
  public:
    // From now on the game is linked to this server, with a key and as player "u" on server 1.
    static std::shared_ptr<ScriptedServer> connect();

    // What the game asked, oldest first, as "id:argument:argument...".
    std::vector<std::string> requests;
    std::string lastRequest() const { return requests.empty() ? "" : requests.back(); }

    void answer(const std::string& message);  // the game has seen it when the call returns

    void send(std::string frame) override;
    void close() override {}
};
