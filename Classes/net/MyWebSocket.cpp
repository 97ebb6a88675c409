#include "net/MyWebSocket.h"

std::shared_ptr<MyWebSocket> MyWebSocket::open(const std::string& url, engine::WebSocket::Handlers handlers) {
    auto socket = engine::WebSocket::open(url, std::move(handlers));
    if (!socket) return nullptr;
    auto link = std::make_shared<MyWebSocket>();
    link->_socket = std::move(socket);
    return link;
}
