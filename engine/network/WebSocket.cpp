/*
 * Runs all sockets on one libwebsockets thread and gives each a Link, shared between that thread
 * and the WebSocket on the main thread. `send()` and `close()` only change the Link and call
 * `wake()`, which makes the network thread run `attend()`; this connects new links and asks for a
 * turn to write, and `sendNext()` then empties the queue. Events return through `Link::report()`
 * to `happened()`, which moves the state and picks the handler. A link stays in `_links` from
 * `connect()` to `ended()`, which keeps alive the bare pointer that libwebsockets holds.
 */
#include "engine/network/WebSocket.h"

#include <libwebsockets.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <atomic>
#include <charconv>
#include <chrono>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/base/BackgroundService.h"
#include "engine/base/MainThread.h"
#include "engine/base/Traffic.h"

namespace engine {

namespace {

constexpr size_t longestMessage = 16 << 20;
// Handed to TCP_USER_TIMEOUT, so it bounds how long sent data may stay unacknowledged; a link that
// is merely quiet isn't dropped by it.
constexpr int secondsUntilDeadLinkDrops = 30;
constexpr int secondsToConnect = 15;
constexpr auto timeToSayGoodbye = std::chrono::seconds(1);

struct Address {
    std::string host;
    int port = 80;
    std::string path = "/";
};

std::optional<Address> parse(std::string_view url) {
    constexpr std::string_view scheme = "ws://";
    if (!url.starts_with(scheme)) return {};
    // Host and path go into the text of the request, where a space or a line break would end them
    // early.
    if (std::ranges::any_of(url, [](unsigned char c) { return c <= ' ' || c == 0x7f; })) return {};
    url.remove_prefix(scheme.size());

    Address address;
    const size_t hostEnd = std::min(url.find_first_of("/?"), url.size());
    std::string_view host = url.substr(0, hostEnd);
    if (hostEnd < url.size()) address.path = (url[hostEnd] == '?' ? "/" : "") + std::string(url.substr(hostEnd));

    const size_t colon = host.rfind(':');
    // The last colon starts a port only if no bracket closes after it: in "[::1]" it belongs to
    // the address, and the port stays 80.
    if (colon != host.npos && host.find(']', colon) == host.npos) {
        const std::string_view port = host.substr(colon + 1);
        const auto [end, error] = std::from_chars(port.data(), port.data() + port.size(), address.port);
        // The whole rest must be a number, so "80x" fails, and so does a colon with nothing behind
        // it.
        if (error != std::errc() || end != port.data() + port.size()) return {};
        if (address.port < 1 || address.port > 65535) return {};
        host = host.substr(0, colon);
    }
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    if (host.empty()) return {};
    address.host = host;
    return address;
}

}  // namespace

struct WebSocket::Link : std::enable_shared_from_this<Link> {
    enum class Event { Opened, Message, Ended };

    const std::shared_ptr<traffic::Tally> tally = std::make_shared<traffic::Tally>();

    // The main thread's.
    std::shared_ptr<const Handlers> handlers;  // none once the WebSocket is gone
    State state = State::Connecting;

    std::mutex mutex;  // guards these two
    std::deque<std::string> outgoing;
    bool closing = false;

    // The network thread's.
    Address address;
    lws* connection = nullptr;
    bool open = false;
    std::string incoming;

    static void report(const std::shared_ptr<Link>& link, Event event, std::string text = {}) {
        runOnMainThread([link, event, text = std::move(text)] { link->happened(event, text); });
    }

    // Runs on the main thread. An end before the link was open goes to `onError`, any other to
    // `onClose`. That includes a link closed while still connecting, since its state is Closing by
    // then.
    void happened(Event event, const std::string& text) {
        const State before = state;
        if (event == Event::Ended) state = State::Closed;
        if (event == Event::Opened && before == State::Connecting) state = State::Open;

        // A handler may drop the WebSocket, which resets `handlers`; this copy keeps the running
        // function alive.
        const auto alive = handlers;
        // After `close()`, messages still on their way are swallowed and only the end is told.
        if (!alive || (before == State::Closing && event != Event::Ended)) return;
        switch (event) {
            case Event::Opened:
                if (alive->onOpen) alive->onOpen();
                break;
            case Event::Message:
                if (alive->onMessage) alive->onMessage(text);
                break;
            case Event::Ended:
                if (const auto& handler = before == State::Connecting ? alive->onError : alive->onClose) handler();
                break;
        }
    }
};

namespace {

using Link = WebSocket::Link;

// One thread serves all sockets.
class Service {
  public:
    Service() {
        lws_set_log_level(0, nullptr);
        // Static because libwebsockets goes on using the list after this constructor returns; the
        // empty entry marks its end.
        static const lws_protocols protocols[] = {{"text", callback, 0, 1 << 16, 0, nullptr, 0}, {}};
        lws_context_creation_info info{};
        info.port = CONTEXT_PORT_NO_LISTEN;
        info.protocols = protocols;
        info.gid = gid_t(-1);
        info.uid = uid_t(-1);
        info.user = this;
        info.fd_limit_per_thread = 64;
        info.timeout_secs = secondsToConnect;
        info.http_proxy_address = "";
        _context = lws_create_context(&info);
        if (_context) _thread = std::thread([this] { run(); });
    }

    void add(const std::shared_ptr<Link>& link) {
        // Without a context no thread runs, so the failure is reported right here, and a link that
        // is still connecting gets `onError`.
        if (!_context) return Link::report(link, Link::Event::Ended);
        {
            std::lock_guard lock(_mutex);
            _fresh.push_back(link);
        }
        wake();
    }

    void wake() {
        // This libwebsockets call is meant for other threads. It comes back on the network thread
        // as LWS_CALLBACK_EVENT_WAIT_CANCELLED, which runs `attend()`.
        if (_context) lws_cancel_service(_context);
    }

    void stop() {
        if (!_context) return;
        _stopping = true;  // closes all sockets, after what was sent last
        wake();
        // Waits for the links to send what is queued and to close. When the second is over,
        // `_late` lets the thread leave with links still open.
        if (_done.get_future().wait_for(timeToSayGoodbye) == std::future_status::timeout) {
            _late = true;
            wake();
        }
        _thread.join();
        // Closes the sockets that are left. Their callbacks run on this thread and touch `_links`,
        // so the join has to come first.
        lws_context_destroy(std::exchange(_context, nullptr));
    }

  private:
    void run() {
        surviveLostLinks();
        while (!_stopping) lws_service(_context, 0);

        // The loop above can end on `_stopping` before `attend()` has seen it; this round makes
        // sure that each link is told to close.
        attend();
        while (!_links.empty() && !_late) lws_service(_context, 0);
        _done.set_value();
    }

    // Does what the main thread asked for since the last time.
    void attend() {
        std::vector<std::shared_ptr<Link>> fresh;
        {
            std::lock_guard lock(_mutex);
            fresh.swap(_fresh);
        }
        for (const auto& link : fresh) connect(link);

        // The copy also keeps the links themselves alive through the loop.
        const auto links = _links;  // a connection that is given up leaves the list at once
        for (const auto& link : links) {
            std::unique_lock lock(link->mutex);
            const bool idle = link->outgoing.empty();
            const bool closing = link->closing || _stopping;
            // The lock covers only the two reads, so it isn't held during calls into
            // libwebsockets.
            lock.unlock();
            if (link->open && (closing || !idle)) lws_callback_on_writable(link->connection);
            // A link with texts still queued goes on connecting despite the close: after `send()`
            // and then `close()` on a fresh link, it opens, sends the text and only then closes.
            if (!link->open && closing && idle) {
                lws_set_timeout(link->connection, PENDING_TIMEOUT_USER_OK, LWS_TO_KILL_ASYNC);
            }
        }
    }

    void connect(const std::shared_ptr<Link>& link) {
        const Address& address = link->address;
        const std::string host = address.host + ":" + std::to_string(address.port);
        lws_client_connect_info info{};
        info.context = _context;
        info.address = address.host.c_str();
        info.port = address.port;
        info.path = address.path.c_str();
        info.host = host.c_str();
        // Leaves out the flag for TLS, so the connection is plain, and a redirect isn't followed.
        info.ssl_connection = LCCSCF_HTTP_NO_FOLLOW_REDIRECT;
        info.ietf_version_or_minus_one = -1;
        info.userdata = link.get();
        info.pwsi = &link->connection;
        // Listed before connecting, because a failure may call back during the call below, and
        // `ended()` finds a link only in this list.
        _links.push_back(link);
        if (!lws_client_connect_via_info(&info)) ended(link.get());
    }

    void ended(const Link* link) {
        const auto found = std::ranges::find(_links, link, &std::shared_ptr<Link>::get);
        // A failed connect can arrive here both from the callback and from `connect()`. The second
        // time the link is gone from the list, so its end is reported once.
        if (found == _links.end()) return;
        Link::report(*found, Link::Event::Ended);
        _links.erase(found);
    }

    void opened(Link& link) {
        link.open = true;
        const int milliseconds = secondsUntilDeadLinkDrops * 1000;
        setsockopt(lws_get_socket_fd(link.connection), IPPROTO_TCP, TCP_USER_TIMEOUT, &milliseconds,
                   sizeof milliseconds);
        Link::report(link.shared_from_this(), Link::Event::Opened);
        // Texts sent while connecting are waiting in the queue, and `attend()` asks for no turn to
        // write before the link is open.
        lws_callback_on_writable(link.connection);
    }

    // False ends the connection.
    bool receive(Link& link, std::string_view data) {
        // Counts all fragments of a message together: after 10 MiB, another 7 MiB would pass the
        // 16 and end the connection, although each part alone would fit.
        if (link.incoming.size() + data.size() > longestMessage) return false;
        link.incoming += data;
        if (lws_is_final_fragment(link.connection)) {
            // A message may come in several pieces and is reported when the last is there; the
            // exchange leaves the buffer empty for the next.
            Link::report(link.shared_from_this(), Link::Event::Message, std::exchange(link.incoming, {}));
            ++link.tally->received;
        }
        return true;
    }

    // Sends one text for each turn to write, as libwebsockets expects, and asks for another turn.
    // The turn that finds the queue empty either rests or, when closing, ends the connection, so a
    // close comes after all that was queued before it. False ends the connection.
    bool sendNext(Link& link) {
        std::string text;
        {
            std::lock_guard lock(link.mutex);
            if (link.outgoing.empty()) {
                if (!link.closing && !_stopping) return true;
                // The reason has to be set before returning false, as libwebsockets puts it into
                // the close frame it then sends.
                lws_close_reason(link.connection, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
                return false;
            }
            text = std::move(link.outgoing.front());
            link.outgoing.pop_front();
        }
        const size_t length = text.size();
        // `lws_write` writes the head into the LWS_PRE bytes before the payload. The length is
        // taken before this insertion, so it counts the text alone.
        text.insert(0, LWS_PRE, '\0');  // room for the frame's head
        auto* payload = reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE;
        if (lws_write(link.connection, payload, length, LWS_WRITE_TEXT) < int(length)) return false;
        lws_callback_on_writable(link.connection);
        return true;
    }

    static int callback(lws* connection, lws_callback_reasons reason, void* user, void* data, size_t length) {
        auto& service = *static_cast<Service*>(lws_context_user(lws_get_context(connection)));
        auto* link = static_cast<Link*>(user);
        const auto endUnless = [](bool goesOn) { return goesOn ? 0 : -1; };
        switch (reason) {
            case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
                service.attend();
                return 0;
            case LWS_CALLBACK_CLIENT_ESTABLISHED:
                service.opened(*link);
                return 0;
            case LWS_CALLBACK_CLIENT_RECEIVE:
                return endUnless(service.receive(*link, {static_cast<char*>(data), length}));
            case LWS_CALLBACK_CLIENT_WRITEABLE:
                return endUnless(service.sendNext(*link));
            case LWS_CALLBACK_WSI_DESTROY:
                // Comes last for a connection, whether it failed, was closed or timed out, so the
                // end is handled here alone and not for each cause.
                service.ended(link);
                return 0;
            default:
                return 0;
        }
    }

    lws_context* _context = nullptr;
    std::atomic<bool> _stopping = false;
    std::atomic<bool> _late = false;
    std::promise<void> _done;
    std::thread _thread;

    std::mutex _mutex;  // guards the fresh links
    std::vector<std::shared_ptr<Link>> _fresh;
    std::vector<std::shared_ptr<Link>> _links;  // the network thread's
};

Service& service() { return backgroundService<Service>(); }

}  // namespace

std::shared_ptr<WebSocket> WebSocket::open(const std::string& url, Handlers handlers) {
    traffic::note();
    auto address = parse(url);
    if (!address) return nullptr;
    const auto link = std::make_shared<Link>();
    link->address = std::move(*address);
    link->handlers = std::make_shared<const Handlers>(std::move(handlers));
    traffic::ofNewestLink = link->tally;
    // From here on the network thread may read the link, so the address and the handlers have to
    // be set before.
    service().add(link);
    return std::shared_ptr<WebSocket>(new WebSocket(link));
}

WebSocket::WebSocket(std::shared_ptr<Link> link) : _link(std::move(link)) {}

WebSocket::~WebSocket() {
    // Silences the link before closing it. Texts already queued still go out, because the service
    // holds the Link on its own.
    _link->handlers.reset();
    close();
}

void WebSocket::send(std::string text) {
    traffic::note();
    // While connecting, texts are accepted and wait in the queue; once closing has begun, they are
    // dropped without notice.
    if (_link->state == State::Closing || _link->state == State::Closed) return;
    {
        std::lock_guard lock(_link->mutex);
        _link->outgoing.push_back(std::move(text));
    }
    // Counts texts as they are queued, not as they leave.
    ++_link->tally->sent;
    service().wake();
}

void WebSocket::close() {
    // Makes a second call do nothing, so the destructor can call this whatever the state.
    if (_link->state == State::Closing || _link->state == State::Closed) return;
    _link->state = State::Closing;
    {
        std::lock_guard lock(_link->mutex);
        _link->closing = true;
    }
    service().wake();
}

WebSocket::State WebSocket::state() const { return _link->state; }

}  // namespace engine
