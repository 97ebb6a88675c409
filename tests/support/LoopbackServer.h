// A server of the test's own on this machine. Every connection runs `serve` on a thread; it ends when that returns.
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <functional>
#include <mutex>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/MainThread.h"

// One thread accepts, and each connection gets another, so `serve` may run several times at once
// and must guard what it shares. The destructor waits for all of them.
class LoopbackServer {
  public:
    class Connection {
      public:
        explicit Connection(int socket) : _socket(socket) {}

        // The request's first line; its other lines are in `head`.
        std::string readHead() {
            // Byte by byte, so that nothing behind the empty line is taken: a body is still there
            // for `read`.
            while (!head.ends_with("\r\n\r\n")) {
                const std::string next = read(1);
                if (next.empty()) return {};
                head += next;
            }
            return head.substr(0, head.find("\r\n"));
        }

        std::string headerLine(const std::string& name) const {
            // The line break in front lets a name match only at the start of a line, in exactly
            // this spelling. It and the ": " are the 4 added below: for "Host" the value begins 8
            // characters after `start`.
            const size_t start = head.find("\r\n" + name + ": ");
            if (start == head.npos) return {};
            const size_t value = start + name.size() + 4;
            return head.substr(value, head.find("\r\n", value) - value);
        }

        // Less than `size` only when the other side has gone.
        std::string read(size_t size) {
            std::string data(size, '\0');
            size_t length = 0;
            while (length < size) {
                // One call may bring only a part, so it asks again for the rest; 0 means that the
                // other side has ended, less than 0 an error.
                const ssize_t count = recv(_socket, data.data() + length, size - length, 0);
                if (count <= 0) break;
                length += size_t(count);
            }
            data.resize(length);
            return data;
        }

        void write(std::string_view data) {
            while (!data.empty()) {
                // Without MSG_NOSIGNAL, writing to a side that has gone would raise SIGPIPE and
                // end the whole test process.
                const ssize_t count = send(_socket, data.data(), data.size(), MSG_NOSIGNAL);
                if (count <= 0) return;
                data.remove_prefix(size_t(count));
            }
        }

        std::string head;

      private:
        int _socket;
    };

    explicit LoopbackServer(std::function<void(Connection&)> serve) : _serve(std::move(serve)) {
        _listener = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        // The port is still 0 here, so the system picks a free one; `getsockname` then tells
        // which.
        if (bind(_listener, reinterpret_cast<sockaddr*>(&address), length) != 0)
            throw std::runtime_error("there is no free port");
        listen(_listener, 64);
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
        _thread = std::thread([this] { run(); });
    }

    ~LoopbackServer() {
        // Wakes the thread that waits in `accept`, which then fails and ends `run`. Once it is
        // joined, no connection can be added to the lists below.
        shutdown(_listener, SHUT_RDWR);
        _thread.join();
        close(_listener);
        {
            std::lock_guard lock(_mutex);
            // Ends a `recv` that still waits, or the joins below might never return. The sockets
            // are closed only after the joins, so that no thread uses a number the system has
            // given to something else.
            for (const int socket : _sockets) shutdown(socket, SHUT_RDWR);
        }
        for (std::thread& thread : _connections) thread.join();
        for (const int socket : _sockets) close(socket);
    }

    std::string host() const { return "127.0.0.1:" + std::to_string(port); }

    int port = 0;

  private:
    void run() {
        while (true) {
            const int socket = accept(_listener, nullptr, nullptr);
            if (socket < 0) return;
            std::lock_guard lock(_mutex);
            _sockets.push_back(socket);
            _connections.emplace_back([this, socket] {
                Connection connection(socket);
                _serve(connection);
                // Tells the other side that this is the end; the descriptor itself stays open
                // until the destructor closes it.
                shutdown(socket, SHUT_RDWR);
            });
        }
    }

    std::function<void(Connection&)> _serve;
    int _listener;
    std::thread _thread;
    std::mutex _mutex;
    std::vector<int> _sockets;
    std::vector<std::thread> _connections;
};

// Runs what reaches the main thread until the condition holds; false when it doesn't within some seconds.
inline bool waitUntil(const std::function<bool()>& condition, double seconds = 10) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // Work that other threads have queued for the main thread runs here, so call this from the
        // main thread. The time limit is real time, not game time.
        engine::runQueuedWork();
    }
    return true;
}
