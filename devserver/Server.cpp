#include "devserver/Server.h"

#include <libwebsockets.h>

#include <atomic>
#include <chrono>
#include <deque>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <mutex>
#include <set>
#include <thread>

#include "devserver/LinkCipher.h"
#include "devserver/Replies.h"

namespace devserver {
namespace {

using Clock = std::chrono::steady_clock;

struct Message {
    std::string text;
    Clock::time_point due;
};

// One link of the game.
struct Link {
    std::string key;  // empty until the game has handed it over
    std::string incoming;
    std::deque<Message> outgoing;
    bool cut = false;
};

std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    std::istringstream stream(text);
    for (std::string piece; std::getline(stream, piece, separator);) pieces.push_back(piece);
    return pieces;
}

std::string read(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

constexpr auto Help =
    "drop               cut every link\n"
    "refuse | accept    new links\n"
    "late SECONDS       wait before every answer, the greeting too\n"
    "gate ok | none | broken | silent\n"
    "                   what the gate says: the address, that there is no server, an error, or nothing\n"
    "hello [TEXT]       greet new links with this instead of the public key\n"
    "say MESSAGE        send a message to everyone, such as 8008:1:Hello\n"
    "raw TEXT           the same, not enciphered\n"
    "answer ID MESSAGE  answer this request with this message from now on; without a message, as usual\n"
    "set USER NAME VALUE  change a player, such as: set 7 coins 5000\n"
    "quit\n";

}  // namespace

struct Server::Impl {
    explicit Impl(Options given) : options(std::move(given)), world(options.players) {}

    Options options;
    // For all that follows: commands come from other threads, and the network library calls back while it is called.
    mutable std::recursive_mutex mutex;
    World world;
    std::map<lws*, Link> links;
    std::map<lws*, std::string> pages;  // HTTP bodies under way
    std::vector<std::string> requests;
    std::map<int, std::string> scripted;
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
        if (link.key.empty()) {
            link.key = openSessionKey(frame);
            return !link.key.empty();
        }
        const std::vector<std::string> fields = split(decipher(frame, link.key, options.startVector), ':');
        if (fields.size() < 2) return false;
        const Request request{std::atoi(fields[0].c_str()), {fields.begin() + 2, fields.end()}};
        say(socket, link, reply(request), late);
        return true;
    }

    std::string reply(const Request& request) {
        std::string asked = std::to_string(request.id);
        for (size_t i = 2; i < request.fields.size(); ++i) asked += ":" + request.fields[i];
        requests.push_back(asked);

        const auto written = scripted.find(request.id);
        if (written != scripted.end()) return written->second;
        if (request.id == 8) return "81:all:" + fileList();

        Player& player = world.player(request.user());
        const Player before = player;
        const Answer answer = answerTo(request, player);
        if (player != before) world.save();
        if (answer.status.empty()) return answer.whole;
        return std::to_string(request.id * 10 + 1) + ":" + answer.status + ":" + request.user() + ":" +
               request.server() + answer.payload;
    }

    // False ends the link.
    bool write(lws* socket, Link& link) {
        if (link.cut) return false;
        if (link.outgoing.empty()) return true;
        const auto wait = link.outgoing.front().due - Clock::now();
        if (wait > Clock::duration::zero()) {
            lws_set_timer_usecs(socket, std::chrono::duration_cast<std::chrono::microseconds>(wait).count() + 1);
            return true;
        }
        const std::string text = std::move(link.outgoing.front().text);
        link.outgoing.pop_front();
        std::vector<unsigned char> buffer(LWS_PRE + text.size());
        std::copy(text.begin(), text.end(), buffer.begin() + LWS_PRE);
        if (lws_write(socket, buffer.data() + LWS_PRE, text.size(), LWS_WRITE_TEXT) < 0) return false;
        if (!link.outgoing.empty()) lws_callback_on_writable(socket);
        return true;
    }

    int onGame(lws* socket, lws_callback_reasons reason, void* data, size_t size) {
        const std::lock_guard lock(mutex);
        switch (reason) {
            case LWS_CALLBACK_FILTER_NETWORK_CONNECTION:
                return refusing;
            case LWS_CALLBACK_ESTABLISHED:
                send(socket, links[socket], hello.empty() ? publicKey() : hello, late);
                return 0;
            case LWS_CALLBACK_RECEIVE: {
                Link& link = links[socket];
                link.incoming.append(static_cast<const char*>(data), size);
                if (lws_remaining_packet_payload(socket) > 0 || !lws_is_final_fragment(socket)) return 0;
                return receive(socket, link, std::exchange(link.incoming, {})) ? 0 : -1;
            }
            case LWS_CALLBACK_TIMER:
            case LWS_CALLBACK_SERVER_WRITEABLE:
                return write(socket, links[socket]) ? 0 : -1;
            case LWS_CALLBACK_CLOSED:
                links.erase(socket);
                return 0;
            case LWS_CALLBACK_EVENT_WAIT_CANCELLED:
                for (auto& [open, link] : links) lws_callback_on_writable(open);
                return 0;
            default:
                return 0;
        }
    }

    // --- The gate and the files ----------------------------------------------------------------------------------
    std::string seal(const std::string& text) { return encipher(text, options.gateKey, options.startVector); }

    // "name&&md5&&size" of every downloadable file.
    std::string fileList() const {
        std::set<std::string> entries;
        const std::filesystem::path root = options.files;
        if (!options.files.empty() && std::filesystem::is_directory(root))
            for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
                if (entry.is_regular_file())
                    entries.insert(std::filesystem::relative(entry.path(), root).generic_string() + "&&" +
                                   md5(read(entry.path())) + "&&" + std::to_string(entry.file_size()));
        std::string list;
        for (const std::string& entry : entries) list += (list.empty() ? "" : ",") + entry;
        return list;
    }

    int sendPage(lws* socket, unsigned status, std::string body) {
        unsigned char buffer[LWS_PRE + 1024];
        unsigned char *start = buffer + LWS_PRE, *at = start, *end = buffer + sizeof buffer - 1;
        if (lws_add_http_common_headers(socket, status, "text/plain", body.size(), &at, end) ||
            lws_finalize_write_http_header(socket, start, &at, end))
            return 1;
        pages[socket] = std::move(body);
        lws_callback_on_writable(socket);
        return 0;
    }

    int onGate(lws* socket, lws_callback_reasons reason, void* user, void* data, size_t size) {
        const std::lock_guard lock(mutex);
        switch (reason) {
            case LWS_CALLBACK_HTTP: {
                const std::string path(static_cast<const char*>(data), size);
                if (path.find("..") != std::string::npos) return sendPage(socket, 404, "");
                if (path == "/vusk") {
                    if (gate == "silent") return 0;
                    if (gate == "broken") return sendPage(socket, 500, "");
                    return sendPage(socket, 200, seal(gate == "none" ? "0.0.0.0" : options.address));
                }
                if (path == "/vuskres")  // fine : host of the files : what the list adds up to : its pieces + 1
                    return sendPage(socket, 200, seal("0:" + options.address + ":" + md5(fileList()) + ":2"));
                // "/AREA/VERSION/file"
                const size_t version = path.find('/', 1);
                const size_t name = version == std::string::npos ? version : path.find('/', version + 1);
                if (name == std::string::npos || options.files.empty()) return sendPage(socket, 404, "");
                const std::string file = options.files + path.substr(name);
                if (!std::filesystem::is_regular_file(file)) return sendPage(socket, 404, "");
                const int sent = lws_serve_http_file(socket, file.c_str(), "application/octet-stream", nullptr, 0);
                return sent < 0 || (sent > 0 && lws_http_transaction_completed(socket)) ? -1 : 0;
            }
            case LWS_CALLBACK_HTTP_WRITEABLE: {
                const auto page = pages.extract(socket);
                if (!page) break;
                std::vector<unsigned char> buffer(LWS_PRE + page.mapped().size());
                std::copy(page.mapped().begin(), page.mapped().end(), buffer.begin() + LWS_PRE);
                lws_write(socket, buffer.data() + LWS_PRE, page.mapped().size(), LWS_WRITE_HTTP_FINAL);
                return lws_http_transaction_completed(socket) ? -1 : 0;
            }
            case LWS_CALLBACK_CLOSED_HTTP:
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
        lws_context_creation_info info = {};
        info.port = port;
        info.iface = options.address.c_str();
        info.vhost_name = name;
        info.protocols = protocols;
        return lws_create_vhost(context, &info);
    }

    void start() {
        static const lws_protocols gateProtocols[] = {
            {"gate",
             [](lws* socket, lws_callback_reasons reason, void* user, void* data, size_t size) {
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
        info.options = LWS_SERVER_OPTION_EXPLICIT_VHOSTS;
        info.user = this;
        context = lws_create_context(&info);
        gateHost = listen("gate", options.gatePort, gateProtocols);
        gameHost = listen("game", options.gamePort, gameProtocols);
        if (gateHost && gameHost)
            thread = std::thread([this] {
                while (!stopping && lws_service(context, 0) >= 0) {
                }
            });
    }

    void wake() { lws_cancel_service(context); }

    ~Impl() {
        stopping = true;
        wake();
        if (thread.joinable()) thread.join();
        lws_context_destroy(context);
    }
};

Server::Server(Options options) : _impl(std::make_unique<Impl>(std::move(options))) { _impl->start(); }
Server::~Server() = default;

bool Server::isRunning() const { return _impl->thread.joinable(); }
int Server::gatePort() const { return lws_get_vhost_listen_port(_impl->gateHost); }
int Server::gamePort() const { return lws_get_vhost_listen_port(_impl->gameHost); }

std::vector<std::string> Server::requests() const {
    const std::lock_guard lock(_impl->mutex);
    return _impl->requests;
}

std::string Server::command(const std::string& line) {
    std::istringstream words(line);
    std::string verb, rest;
    words >> verb >> std::ws;
    std::getline(words, rest);
    std::istringstream arguments(rest);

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
    } else if (verb == "hello") {
        server.hello = rest;
    } else if (verb == "say") {
        for (auto& [socket, link] : server.links) server.say(socket, link, rest);
    } else if (verb == "raw") {
        for (auto& [socket, link] : server.links) server.send(socket, link, rest);
    } else if (verb == "answer") {
        int id = 0;
        std::string message;
        arguments >> id >> std::ws;
        std::getline(arguments, message);
        message.empty() ? void(server.scripted.erase(id)) : void(server.scripted[id] = message);
    } else if (verb == "set") {
        std::string user, name, value;
        arguments >> user >> name >> std::ws;
        std::getline(arguments, value);
        const bool isNumber =
            !value.empty() && value.find_first_not_of("0123456789", value[0] == '-') == std::string::npos;
        Player& player = server.world.player(user);
        isNumber ? player.set(name, std::atoll(value.c_str())) : player.set(name, value);
        server.world.save();
    } else {
        return Help;
    }
    server.wake();
    return "ok\n";
}

}  // namespace devserver
