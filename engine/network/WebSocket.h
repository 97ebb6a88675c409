// A websocket client with text frames. Its callbacks come on the main thread.
// A failed connect gives `onError` alone, a link that drops later gives `onClose` alone.
// It may be released inside its own callback and is silent from then on; what was sent before is still delivered.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {

class WebSocket {
  public:
    enum class State { Connecting, Open, Closing, Closed };

    struct Handlers {
        std::function<void()> onOpen;
        std::function<void(const std::string&)> onMessage;
        std::function<void()> onClose;
        std::function<void()> onError;
    };

    // Starts to connect to "ws://host:port/path"; null when the address can't be read.
    static std::shared_ptr<WebSocket> open(const std::string& url, Handlers handlers);
    ~WebSocket();
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    void send(std::string text);  // before the link is open: kept until it is
    void close();                 // after what was sent is out; nothing follows but one `onClose`
    State state() const;

    struct Link;  // what the network thread shares with this object

  private:
    explicit WebSocket(std::shared_ptr<Link> link);
    std::shared_ptr<Link> _link;
};

}  // namespace engine
