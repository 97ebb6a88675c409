// The game's end of its link. A test puts its own in place and plays the server without a network.
#pragma once

#include "engine/network/WebSocket.h"

class MyWebSocket {
  public:
    // Starts to connect; null when the address can't be read.
    static std::shared_ptr<MyWebSocket> open(const std::string& url, engine::WebSocket::Handlers handlers);

    virtual ~MyWebSocket() = default;
    virtual void send(std::string frame) = 0;
    virtual void close() = 0;  // final: the link doesn't come back before the next login

    using State = engine::WebSocket::State;
    virtual State getReadyState() const { return State::Open; }
    virtual bool wasClosedByGame() const { return false; }
};
