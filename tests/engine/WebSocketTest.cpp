/*
 * Checks what WebSocket tells its owner, against a server scripted on the loopback. Each
 * LoopbackServer gets a function that acts the far end by hand: shakeHands answers the upgrade,
 * and only then can sendFrame and readFrame exchange raw frames. Client notes the callbacks as
 * words in order of arrival, and hears compares the whole list, so a surplus or misplaced event
 * fails too. The callbacks point back at their Client, which must outlive them.
 */
#include "engine/network/WebSocket.h"

#include <openssl/evp.h>
#include <openssl/sha.h>

#include <atomic>

#include "support/LoopbackServer.h"

using namespace engine;

namespace {

using Connection = LoopbackServer::Connection;

enum Opcode { Continued = 0, Text = 1, Close = 8, Ping = 9, Pong = 10 };

struct Frame {
    int opcode = -1;  // -1: the link is gone
    std::string data;
};

// The accept value is the Base64 text of the SHA-1 over the client's key and the protocol's fixed
// GUID. The 20 digest bytes become 28 characters, well within text.
void shakeHands(Connection& connection) {
    connection.readHead();
    const std::string key = connection.headerLine("Sec-WebSocket-Key") + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
    unsigned char digest[SHA_DIGEST_LENGTH], text[64];
    SHA1(reinterpret_cast<const unsigned char*>(key.data()), key.size(), digest);
    const int length = EVP_EncodeBlock(text, digest, sizeof digest);
    connection.write(
        "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: " +
        std::string(text, text + length) + "\r\n\r\n");
}

// Highest byte first: bytes is already lowered when the shift uses it, so 300 in 2 bytes gives 1,
// then 44.
std::string bigEndian(uint64_t value, int bytes) {
    std::string text;
    while (bytes--) text += char(value >> (8 * bytes));
    return text;
}

uint64_t number(const std::string& text) {
    uint64_t value = 0;
    // unsigned char matters: a signed byte from 0x80 up would widen to a negative number and set
    // the higher bits.
    for (const unsigned char c : text) value = value << 8 | c;
    return value;
}

// A server's frames go unmasked, so the second byte is the plain length up to 125; 126 announces
// two length bytes and 127 eight. Without last the top bit stays clear: more pieces follow.
void sendFrame(Connection& connection, int opcode, const std::string& data, bool last = true) {
    std::string head(1, char(opcode | (last ? 0x80 : 0)));
    if (data.size() < 126)
        head += char(data.size());
    else if (data.size() < 65536)
        head += char(126) + bigEndian(data.size(), 2);
    else
        head += char(127) + bigEndian(data.size(), 8);
    connection.write(head + data);
}

// A client's frames are masked, so four mask bytes precede the data. The final bit is cut off, so
// callers can't tell a piece from a whole message.
Frame readFrame(Connection& connection) {
    const std::string head = connection.read(2);
    if (head.size() < 2) return {};
    uint64_t length = head[1] & 127;
    if (length > 125) length = number(connection.read(length == 126 ? 2 : 8));
    const std::string mask = connection.read(4);
    Frame frame{head[0] & 15, connection.read(length)};
    for (size_t i = 0; i < frame.data.size(); ++i) frame.data[i] ^= mask[i % 4];
    return frame;
}

// Writes down what the socket tells.
struct Client {
    std::shared_ptr<WebSocket> socket;
    std::vector<std::string> events;
    std::function<void()> onEvent = [] {};

    void open(const std::string& host) {
        // The event is written before onEvent runs, so a handler that drops socket leaves its name
        // first and "after release" second. A callback from inside WebSocket::open, before socket
        // is assigned, would leave the same mark.
        const auto note = [this](const std::string& event) {
            events.push_back(event);
            onEvent();
            if (!socket) events.push_back("after release");  // the closure still lives
        };
        socket = WebSocket::open(
            "ws://" + host + "/game",
            {.onOpen = [=] { note("open"); },
             .onMessage =
                 [=](const std::string& text) { note(text.size() < 100 ? text : std::to_string(text.size())); },
             .onClose = [=] { note("close"); },
             .onError = [=] { note("error"); }});
        ASSERT_TRUE(socket);
    }
    // Waits for the expected number of events, then a little longer to catch one too many. False
    // means too few came; wrong words are reported by EXPECT_EQ alone.
    bool hears(std::vector<std::string> expected) {
        const bool all = waitUntil([&] { return events.size() >= expected.size(); });
        waitUntil([] { return false; }, 0.05);
        EXPECT_EQ(events, expected);
        return all;
    }
};

}  // namespace

TEST(WebSocket, CarriesTextsBothWays) {
    LoopbackServer server([](Connection& connection) {
        shakeHands(connection);
        sendFrame(connection, Text, "key");
        // One message in three pieces; the ping among them must not disturb their joining.
        sendFrame(connection, Text, "in ", false);
        sendFrame(connection, Ping, "");
        sendFrame(connection, Continued, "three ", false);
        sendFrame(connection, Continued, "pieces");
        // Echoes everything but pongs, up to and including a Close. Each echo goes out as a last
        // frame, so the single 3145728 below needs the big text to arrive in one frame.
        for (Frame frame = readFrame(connection); frame.opcode != -1; frame = readFrame(connection)) {
            if (frame.opcode != Pong) sendFrame(connection, frame.opcode, frame.data);
            if (frame.opcode == Close) return;
        }
    });
    Client client;
    client.open(server.host());
    client.socket->send("sent before the link was open");
    client.socket->send(std::string(3 << 20, 'x'));
    client.socket->send("中");
    EXPECT_EQ(client.socket->state(), WebSocket::State::Connecting);
    EXPECT_TRUE(client.hears({"open", "key", "in three pieces", "sent before the link was open", "3145728", "中"}));
    EXPECT_EQ(client.socket->state(), WebSocket::State::Open);
    client.events.clear();
    client.socket->close();
    EXPECT_TRUE(client.hears({"close"}));
    EXPECT_EQ(client.socket->state(), WebSocket::State::Closed);
}

TEST(WebSocket, TellsAFailedConnectFromADroppedLink) {
    const struct {
        const char* what;
        std::function<void(Connection&)> serve;
        std::vector<std::string> events;
    } cases[] = {
        {"refused",
         [](Connection& connection) { connection.write("HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\n\r\n"); },
         {"error"}},
        {"sent elsewhere",
         [](Connection& connection) {
             connection.write("HTTP/1.1 302 Found\r\nLocation: https://127.0.0.1/\r\nContent-Length: 0\r\n\r\n");
         },
         {"error"}},
        {"no answer", [](Connection& connection) { connection.readHead(); }, {"error"}},
        {"dropped", [](Connection& connection) { shakeHands(connection); }, {"open", "close"}},
        {"closed",
         [](Connection& connection) {
             shakeHands(connection), sendFrame(connection, Close, ""), readFrame(connection);
         },
         {"open", "close"}},
        {"endless message",
         [](Connection& connection) {
             shakeHands(connection);
             // 20 MiB in pieces, none marked last. The server then just listens, so the client has
             // to end it.
             for (int i = 0; i < 20; ++i) sendFrame(connection, i ? Continued : Text, std::string(1 << 20, 'x'), false);
             readFrame(connection);
         },
         {"open", "close"}},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.what);
        LoopbackServer server(row.serve);
        Client client;
        client.open(server.host());
        EXPECT_TRUE(client.hears(row.events));
    }
    for (const std::string host : {"127.0.0.1:1", "no-such-host.invalid:3308"}) {
        SCOPED_TRACE(host);
        Client client;
        client.open(host);
        EXPECT_TRUE(client.hears({"error"}));
        EXPECT_EQ(client.socket->state(), WebSocket::State::Closed);
    }
    for (const char* url :
         {"", "ws://", "wss://host:1/", "http://host/", "ws://host:0", "ws://host:70000", "ws://host:3x", "ws://a b"}) {
        EXPECT_FALSE(WebSocket::open(url, {})) << url;
    }
}

TEST(WebSocket, DeliversWhatWasSentBeforeItIsClosedOrReleased) {
    std::atomic<int> delivered = 0;
    LoopbackServer server([&](Connection& connection) {
        shakeHands(connection);
        // The first client has called close before it could hear this, and the second lets go of
        // its socket at "open".
        sendFrame(connection, Text, "too late to be heard");
        while (readFrame(connection).opcode == Text) ++delivered;
        sendFrame(connection, Close, "");
    });
    Client closed;
    closed.open(server.host());
    closed.socket->send("delete my account");
    closed.socket->close();
    EXPECT_TRUE(closed.hears({"close"}));
    EXPECT_EQ(delivered, 1);

    Client released;
    released.open(server.host());
    // Runs inside note for "open" and drops the client's reference in the middle of the callback.
    // The goodbye leaves no event to wait for, so delivered is polled until it reaches 1 + 1.
    released.onEvent = [&] {
        released.socket->send("goodbye");
        released.socket.reset();
    };
    EXPECT_TRUE(released.hears({"open", "after release"}));
    EXPECT_TRUE(waitUntil([&] { return delivered == 2; }));
}

TEST(WebSocket, GivesUpAConnectThatIsClosed) {
    std::atomic<bool> gone = false;
    LoopbackServer silent([&](Connection& connection) {
        connection.readHead();
        // The upgrade is never answered, so an empty read means that the client has dropped the
        // link.
        gone = connection.read(1).empty();
    });
    Client client;
    client.open(silent.host());
    waitUntil([] { return false; }, 0.05);
    client.socket->close();
    EXPECT_TRUE(client.hears({"close"}));
    EXPECT_TRUE(waitUntil([&] { return gone.load(); }));
}
