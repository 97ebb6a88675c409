// The game's end of its link. A test puts its own in place and plays the server without a network.
#pragma once

#include "engine/WebSocket.h"

class MyWebSocket {
  public:
    // Null when the address can't be read.
    static std::shared_ptr<MyWebSocket> open(const std::string& url, engine::WebSocket::Handlers handlers);

    virtual ~MyWebSocket() = default;
    virtual void send(std::string frame) { _socket->send(std::move(frame)); }
    virtual void close() { _socket->close(); }

  private:
    std::shared_ptr<engine::WebSocket> _socket;
};
