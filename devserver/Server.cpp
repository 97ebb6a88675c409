/*
 * Runs a small HTTP gate and a WebSocket game server in one libwebsockets context, served by one
 * thread. A game link starts with a greeting, gets its session key from the first frame, and from
 * then on each request is deciphered, answered by StandIn and queued until it is due and the
 * socket can be written. The gate answers with sealed texts or files, whole or spoilt on purpose.
 * Commands arrive on other threads, change the shared state under the mutex and then wake the
 * serving thread, which acts on it.
 */
#include "devserver/Server.h"

#include <libwebsockets.h>

#include <atomic>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <mutex>
#include <thread>

#include "devserver/LinkCipher.h"
#include "devserver/StandIn.h"

namespace devserver {
namespace {

using Clock = std::chrono::steady_clock;

// A frame that waits for its time. The clock is a steady one, so changing the machine's date
// doesn't move it.
struct Message {
    std::string text;
    Clock::time_point due;
};

// One link of the game.
struct Link {
    std::string key;  // empty until the game has handed it over
    // Pieces of a frame whose end hasn't come yet.
    std::string incoming;
    std::deque<Message> outgoing;
    bool cut = false;
    Server::Tally tally;
};

// A response whose headers are written and whose body waits until the socket can take it.
struct Page {
    std::string body;
    size_t lacking = 0;   // bytes that it announces and doesn't have: it ends with its link
    bool stalls = false;  // or never
};

// What becomes of a file's next downloads.
struct Spoilt {
    std::string how;
    int times = 0;
};

constexpr auto Help =
    "drop                 cut every link\n"
    "refuse | accept      new links\n"
    "late SECONDS         wait before every answer, the greeting too\n"
    "gate ok | none | broken | silent\n"
    "                     what the gate says: the address, that there is no server, an error, or nothing\n"
    "file NAME damaged | cut | stalled | missing TIMES\n"
    "                     spoil a file's next downloads\n"
    "hello [TEXT]         greet new links with this instead of the public key\n"
    "raw TEXT             send this to everyone, not enciphered\n";

}  // namespace

struct Server::Impl {
    explicit Impl(Options given)
        : options(std::move(given)), standIn({options.players, options.files, options.veterans, options.clock}) {
        standIn.world.phone = options.phone;
        standIn.world.fileList();  // now, while nobody waits for it
    }

    // Has to stay above standIn, which is built from it: members are initialized in the order of
    // their declaration.
    Options options;
    // For all that follows: commands come from other threads, and the network library calls back while it is called.
    mutable std::recursive_mutex mutex;
    StandIn standIn;
    // A map leaves each Link in place while others come and go, so a reference to one holds until
    // that link closes.
    std::map<lws*, Link> links;
    // The plain condition_variable works only with std::mutex, not with a recursive one.
    std::condition_variable_any linkEnded;
    int received = 0;  // over all of them
    // Serves as a key to look up in `links`, since the link may have closed meanwhile.
    lws* newest = nullptr;
    std::map<lws*, Page> pages;  // under way
    std::map<std::string, Spoilt> spoiltFiles;
    std::string gate = "ok";
    std::string hello;
    double late = 0;
    bool refusing = false;

    lws_context* context = nullptr;
    lws_vhost* gateHost = nullptr;
    lws_vhost* gameHost = nullptr;
    std::atomic<bool> stopping = false;
    std::thread thread;

    // --- The game server -----------------------------------------------------------------------------------------
    void send(lws* socket, Link& link, std::string text, double delay = 0) {
        const auto due =
            Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(delay));
        link.outgoing.push_back({std::move(text), due});
        lws_callback_on_writable(socket);
    }

    void say(lws* socket, Link& link, const std::string& message, double delay = 0) {
        if (!message.empty()) send(socket, link, encipher(message, link.key, options.startVector), delay);
    }

    // False ends the link.
    bool receive(lws* socket, Link& link, const std::string& frame) {
        // The first frame carries the session key, and later ones are enciphered with it. A frame
        // that yields no key ends the link.
        if (link.key.empty()) {
            link.key = openSessionKey(frame);
            return !link.key.empty();
        }
        const std::string request = decipher(frame, link.key, options.startVector);
        if (request.find(':') == std::string::npos) return false;
        const StandIn::Messages answer = standIn.answer(request);
        // The two delays add up: after "late 3", an answer that is itself late by 2 goes out after
        // 5 seconds.
        for (const std::string& message : answer.texts) say(socket, link, message, late + answer.late);
        return true;
    }

    // False ends the link.
    bool write(lws* socket, Link& link) {
        // This is how "drop" takes effect: the command only sets the flag, and the link closes
        // when its next write comes round.
        if (link.cut) return false;
        if (link.outgoing.empty()) return true;
        // Only the front is looked at, so messages leave in the order they were queued. One with a
        // shorter delay still waits behind an earlier one with a longer delay.
        const auto wait = link.outgoing.front().due - Clock::now();
        if (wait > Clock::duration::zero()) {
            // The cast rounds down, so the extra microsecond keeps the timer from firing too
            // early. Its callback leads back to write().
            lws_set_timer_usecs(socket, std::chrono::duration_cast<std::chrono::microseconds>(wait).count() + 1);
            return true;
        }
        const std::string text = std::move(link.outgoing.front().text);
        link.outgoing.pop_front();
        ++link.tally.sent;
        // lws_write() puts the frame's header into the LWS_PRE bytes before the text, so they must
        // belong to the buffer.
        std::vector<unsigned char> buffer(LWS_PRE + text.size());
        std::copy(text.begin(), text.end(), buffer.begin() + LWS_PRE);
        if (lws_write(socket, buffer.data() + LWS_PRE, text.size(), LWS_WRITE_TEXT) < 0) return false;
        // One frame goes out per callback, so the rest of the queue needs another.
        if (!link.outgoing.empty()) lws_callback_on_writable(socket);
        return true;
    }

    int onGame(lws* socket, lws_callback_reasons reason, void* data, size_t size) {
        const std::lock_guard lock(mutex);
        switch (reason) {
            case LWS_CALLBACK_FILTER_NETWORK_CONNECTION:
                // Anything but zero turns the connection away before a Link exists for it.
                return refusing;
            case LWS_CALLBACK_ESTABLISHED:
                newest = socket;
                // Goes out as plain text, since no session key exists yet.
                send(socket, links[socket], hello.empty() ? publicKey() : hello, late);
                return 0;
            case LWS_CALLBACK_RECEIVE: {
                Link& link = links[socket];
                link.incoming.append(static_cast<const char*>(data), size);
                // A frame can arrive in several pieces. Only the last one gets past this line, so
                // the tally counts whole frames and receive() sees complete text.
                if (lws_remaining_packet_payload(socket) > 0 || !lws_is_final_fragment(socket)) return 0;
                ++link.tally.received, ++received;
                return receive(socket, link, std::exchange(link.incoming, {})) ? 0 : -1;
            }
            case LWS_CALLBACK_TIMER:
            case LWS_CALLBACK_SERVER_WRITEABLE:
                return write(socket, links[socket]) ? 0 : -1;
            case LWS_CALLBACK_CLOSED:
                links.erase(socket);
                // endProgram() may be waiting for the last link to go.
                linkEnded.notify_all();
                return 0;
            case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
                // wake() ends up here, on the serving thread. Asking every link to write lets cut
                // ones close and queued messages leave.
                for (auto& [open, link] : links) lws_callback_on_writable(open);
                return 0;
            default:
                return 0;
        }
    }

    // --- The gate and the files ----------------------------------------------------------------------------------
    std::string seal(const std::string& text) { return encipher(text, options.gateKey, options.startVector); }

    int sendPage(lws* socket, unsigned status, std::string body, size_t lacking = 0, bool stalls = false) {
        unsigned char buffer[LWS_PRE + 1024];
        unsigned char *start = buffer + LWS_PRE, *at = start, *end = buffer + sizeof buffer - 1;
        // The announced length includes the lacking bytes, so the client goes on expecting them
        // after the body has ended.
        if (lws_add_http_common_headers(socket, status, "text/plain", body.size() + lacking, &at, end) ||
            lws_finalize_write_http_header(socket, start, &at, end))
            return 1;
        pages[socket] = {std::move(body), lacking, stalls};
        lws_callback_on_writable(socket);
        return 0;
    }

    int sendSpoilt(lws* socket, const std::string& content, const std::string& how) {
        // With 1001 bytes, "damaged" announces and sends 500, so the download looks complete.
        // "cut" and "stalled" announce 1001 and send 500; then the first closes the link and the
        // second leaves it open.
        const size_t half = content.size() / 2;
        if (how == "missing") return sendPage(socket, 404, "");
        return sendPage(socket, 200, content.substr(0, half), how == "damaged" ? 0 : content.size() - half,
                        how == "stalled");
    }

    int onGate(lws* socket, lws_callback_reasons reason, void* user, void* data, size_t size) {
        const std::lock_guard lock(mutex);
        switch (reason) {
            case LWS_CALLBACK_HTTP: {
                const std::string path(static_cast<const char*>(data), size);
                // The path is appended to the folder of files below, and ".." would lead out of
                // it.
                if (path.find("..") != std::string::npos) return sendPage(socket, 404, "");
                if (path == "/vusk") {
                    // The request is accepted but nothing is ever written, so the client is left
                    // waiting.
                    if (gate == "silent") return 0;
                    if (gate == "broken") return sendPage(socket, 500, "");
                    return sendPage(socket, 200, seal(gate == "none" ? "0.0.0.0" : options.address));
                }
                if (path == "/vuskres")  // fine : host of the files : what the list adds up to : its pieces + 1
                    return sendPage(socket, 200,
                                    seal(joined(':', 0, options.address, md5(standIn.world.fileList()),
                                                World::FileListPieces + 1)));
                // "/AREA/VERSION/file"
                const size_t version = path.find('/', 1);
                // Finds the third slash. In "/a/1/x/y.bin" `version` is 2 and `name` is 4, which
                // leaves "/x/y.bin" to look for in the folder and "x/y.bin" as the name that the
                // "file" command uses.
                const size_t name = version == std::string::npos ? version : path.find('/', version + 1);
                if (name == std::string::npos || options.files.empty()) return sendPage(socket, 404, "");
                const std::string file = options.files + path.substr(name);
                std::error_code tooLong;  // a name may be longer than any file's
                if (!std::filesystem::is_regular_file(file, tooLong)) return sendPage(socket, 404, "");
                // The lookup adds an entry for a name it doesn't know, with `times` at 0, which
                // counts as not spoilt. Otherwise each download uses up one: after TIMES 2, the
                // third is whole again.
                if (Spoilt& spoilt = spoiltFiles[path.substr(name + 1)]; spoilt.times > 0)
                    return --spoilt.times, sendSpoilt(socket, readFile(file), spoilt.how);
                const int sent = lws_serve_http_file(socket, file.c_str(), "application/octet-stream", nullptr, 0);
                // Zero means that the library is still sending the file and will go on by itself.
                // A negative result closes the link, and a positive one means that the file is
                // out, so the link may serve another request.
                return sent < 0 || (sent > 0 && lws_http_transaction_completed(socket)) ? -1 : 0;
            }
            case LWS_CALLBACK_HTTP_WRITEABLE: {
                // Taking the page out of the map makes sure that its body is written once, even if
                // another callback follows.
                const auto page = pages.extract(socket);
                if (!page) break;
                const auto& [body, lacking, stalls] = page.mapped();
                std::vector<unsigned char> buffer(LWS_PRE + body.size());
                std::copy(body.begin(), body.end(), buffer.begin() + LWS_PRE);
                lws_write(socket, buffer.data() + LWS_PRE, body.size(), stalls ? LWS_WRITE_HTTP : LWS_WRITE_HTTP_FINAL);
                // A stalled page keeps its link open without finishing the transaction. One that
                // lacks bytes closes the link at once, and a complete one lets the library decide
                // whether the link is kept.
                if (stalls) return 0;
                return lacking > 0 || lws_http_transaction_completed(socket) ? -1 : 0;
            }
            case LWS_CALLBACK_CLOSED_HTTP:
                // The client may leave before the body was written, and a later connection could
                // get the same pointer.
                pages.erase(socket);
                break;
            default:
                break;
        }
        return lws_callback_http_dummy(socket, reason, user, data, size);
    }

    // --- Running -------------------------------------------------------------------------------------------------
    static Impl& of(lws* socket) { return *static_cast<Impl*>(lws_context_user(lws_get_context(socket))); }

    lws_vhost* listen(const char* name, int port, const lws_protocols* protocols) {
        if (!options.address.starts_with("127.")) return nullptr;  // it checks nobody: this machine only
        lws_context_creation_info info = {};
        info.options = LWS_SERVER_OPTION_DISABLE_IPV6;  // or it listens at every address, whatever `iface` says
        info.port = port;
        info.iface = options.address.c_str();
        info.vhost_name = name;
        info.protocols = protocols;
        return lws_create_vhost(context, &info);
    }

    void start() {
        // Static, because the library keeps using the protocol table after start() has returned.
        static const lws_protocols gateProtocols[] = {
            {"gate",
             [](lws* socket, lws_callback_reasons reason, void* user, void* data, size_t size) {
                 // A callback for the C library can't capture anything, so the Impl is found
                 // through the context's user pointer, set below.
                 return of(socket).onGate(socket, reason, user, data, size);
             },
             0, 0, 0, nullptr, 0},
            {}};
        static const lws_protocols gameProtocols[] = {
            {"game",
             [](lws* socket, lws_callback_reasons reason, void*, void* data, size_t size) {
                 return of(socket).onGame(socket, reason, data, size);
             },
             0, 65536, 0, nullptr, 0},
            {}};

        publicKey();
        lws_set_log_level(0, nullptr);
        lws_context_creation_info info = {};
        // No default host is made along with the context, so the two listen() calls add the only
        // ones.
        info.options = LWS_SERVER_OPTION_EXPLICIT_VHOSTS;
        info.user = this;
        context = lws_create_context(&info);
        gateHost = listen("gate", options.gatePort, gateProtocols);
        gameHost = listen("game", options.gamePort, gameProtocols);
        // The thread exists only when both ports are open, which is what isRunning() reports.
        if (gateHost && gameHost)
            thread = std::thread([this] {
                while (!stopping && lws_service(context, 0) >= 0) {
                }
            });
    }

    void wake() { lws_cancel_service(context); }

    ~Impl() {
        // The order matters: the flag is set before the wake-up, so the loop sees it when
        // lws_service() returns, and the context is destroyed only once the thread has stopped
        // using it. Destroying it can still call back for open links, which needs the members
        // alive.
        stopping = true;
        wake();
        if (thread.joinable()) thread.join();
        lws_context_destroy(context);
    }
};

Server::Server(Options options) : _impl(std::make_unique<Impl>(std::move(options))) { _impl->start(); }
// Defined here because unique_ptr needs the complete Impl to delete it.
Server::~Server() = default;

bool Server::isRunning() const { return _impl->thread.joinable(); }
// Asks the library, because the port in the options may be 0. Needs isRunning(), as a host that
// couldn't listen is null.
int Server::gatePort() const { return lws_get_vhost_listen_port(_impl->gateHost); }
int Server::gamePort() const { return lws_get_vhost_listen_port(_impl->gameHost); }

void Server::endProgram(std::chrono::seconds longestSilence) {
    std::unique_lock lock(_impl->mutex);
    const auto isAlone = [this] { return _impl->links.empty(); };
    // Each round waits for the links to go and, failing that, compares the count of frames. If it
    // was 7 and is 9 after the wait, another round starts; if it is still 9 after that, the
    // program ends.
    for (int heard = -1; heard != _impl->received;) {
        heard = _impl->received;
        if (_impl->linkEnded.wait_for(lock, longestSilence, isAlone)) break;
    }
    // The mutex is still held here, and answers and commands save while holding it, so none of
    // them is halfway through. No destructors run.
    std::_Exit(0);
}

std::vector<std::string> Server::requests() const {
    const std::lock_guard lock(_impl->mutex);
    return _impl->standIn.requests;
}

std::vector<std::string> Server::complaints() const {
    const std::lock_guard lock(_impl->mutex);
    return _impl->standIn.complaints;
}

std::optional<Server::Tally> Server::tally() const {
    const std::lock_guard lock(_impl->mutex);
    const auto link = _impl->links.find(_impl->newest);
    // A cut link counts as gone at once, though its socket closes a little later.
    if (link == _impl->links.end() || link->second.cut) return std::nullopt;
    Tally tally = link->second.tally;
    const std::deque<Message>& queued = link->second.outgoing;
    // Adds one for a front message that is due but not yet written, so the count doesn't depend on
    // how quickly the serving thread gets to it.
    tally.sent += !queued.empty() && queued.front().due <= Clock::now();
    return tally;
}

std::string Server::command(const std::string& line) {
    std::istringstream words(line);
    std::string verb, rest;
    words >> verb >> std::ws;
    std::getline(words, rest);
    std::string said = "ok\n";

    const std::lock_guard lock(_impl->mutex);
    Impl& server = *_impl;
    if (verb == "drop") {
        for (auto& [socket, link] : server.links) link.cut = true;
    } else if (verb == "refuse" || verb == "accept") {
        server.refusing = verb == "refuse";
    } else if (verb == "late") {
        server.late = std::atof(rest.c_str());
    } else if (verb == "gate") {
        server.gate = rest;
    } else if (verb == "file") {
        std::istringstream arguments(rest);
        std::string name;
        Spoilt spoilt;
        arguments >> name >> spoilt.how >> spoilt.times;
        // Replaces what was set for the file before. Without a number `times` stays 0, which makes
        // its downloads normal again.
        server.spoiltFiles[name] = spoilt;
    } else if (verb == "hello") {
        // Without a text this is empty, and new links get the public key again.
        server.hello = rest;
    } else if (verb == "raw") {
        for (auto& [socket, link] : server.links) server.send(socket, link, rest);
    } else {
        // Other verbs go to StandIn with the whole line, and one that it doesn't know either is
        // answered with the list of commands. What a command pushes is enciphered for each link
        // with that link's own key.
        const StandIn::Outcome outcome = server.standIn.command(line);
        said = outcome.known ? outcome.said : Help + StandIn::help() + "quit\n";
        for (auto& [socket, link] : server.links) {
            for (const std::string& push : outcome.pushes) server.say(socket, link, push);
        }
    }
    // The serving thread may be asleep in lws_service() and would notice a cut or a new message
    // only at the next network event.
    server.wake();
    return said;
}

}  // namespace devserver
