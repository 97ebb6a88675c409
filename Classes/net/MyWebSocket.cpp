/*
 * Puts the engine's socket behind the MyWebSocket interface. Frames and state pass straight
 * through; only whether the game itself closed the link is remembered here.
 */
#include "net/MyWebSocket.h"

namespace {

struct RealSocket : MyWebSocket {
    explicit RealSocket(std::shared_ptr<engine::WebSocket> socket) : socket(std::move(socket)) {}
    void send(std::string frame) override { socket->send(std::move(frame)); }
    void close() override {
        // Set first, so that a handler running during close() already finds it true.
        closedByGame = true;
        socket->close();
    }
    State getReadyState() const override { return socket->state(); }
    bool wasClosedByGame() const override { return closedByGame; }

    std::shared_ptr<engine::WebSocket> socket;
    bool closedByGame = false;
};

}  // namespace

std::shared_ptr<MyWebSocket> MyWebSocket::open(const std::string& url, engine::WebSocket::Handlers handlers) {
    auto socket = engine::WebSocket::open(url, std::move(handlers));
    // A null socket isn't wrapped, because send, close and getReadyState use it without a check.
    return socket ? std::make_shared<RealSocket>(std::move(socket)) : nullptr;
}
