#include "support/LinkedHub.h"

#include "devserver/LinkCipher.h"
#include "engine/base/Clock.h"
#include "engine/stage/Scheduler.h"
#include "net/ConnectionMgr.h"

namespace {

constexpr int LoginReply = 151;
constexpr int Reports[] = {999880, 999997, 250, 422};  // they ask for nothing
constexpr float Frame = 1 / 30.f;

}  // namespace

// The game's end of one link.
struct BreakableLink::Socket : MyWebSocket {
    Socket(BreakableLink& link, engine::WebSocket::Handlers handlers) : link(link), handlers(std::move(handlers)) {}
    void send(std::string frame) override { link.take(*this, frame); }
    // Only marks the socket; `step` calls `onClose` later, not from within the game's own call.
    void close() override {
        closedByGame = true;
        state = State::Closed;
    }
    State getReadyState() const override { return state; }
    bool wasClosedByGame() const override { return closedByGame; }

    BreakableLink& link;
    const engine::WebSocket::Handlers handlers;
    State state = State::Connecting;
    // Empty until the game's first frame, from which it is taken. What follows is encrypted with
    // it in both directions.
    std::string key;
    // The state stays Open meanwhile, so the game can't tell a dead link by asking the socket.
    bool isDead = false;
    bool closedByGame = false;
};

BreakableLink::BreakableLink(StandInLink& server) : _server(server) {
    ConnectionMgr::getInstance()->openSocket = [this](const std::string&, engine::WebSocket::Handlers handlers) {
        // What was under way on the old link must not reach the new one.
        lose();
        const auto socket = std::make_shared<Socket>(*this, std::move(handlers));
        _socket = socket;
        return socket;
    };
    _server.tell = [this](const std::string& message) { tell(message); };
    scheduler::schedule(this, "step", 0, [this](float) { step(); });
}

BreakableLink::~BreakableLink() {
    // The scheduled step and the manager's opener both hold `this`, so neither may stay behind.
    scheduler::unscheduleAll(this);
    ConnectionMgr& manager = *ConnectionMgr::getInstance();
    manager.disconnect();
    manager.openSocket = MyWebSocket::open;
}

void BreakableLink::logIn() {
    ConnectionMgr& manager = *ConnectionMgr::getInstance();
    manager.firstConnect("stand-in");
    while (!manager.canSendHeatBeat()) director::step(Frame);
    manager.setStateLogged();
}

// --- What becomes of it -------------------------------------------------------------------------------------------

void BreakableLink::cut() {
    if (const auto socket = _socket.lock()) socket->state = MyWebSocket::State::Closed;
    lose();
}

void BreakableLink::dieUnnoticed() {
    if (const auto socket = _socket.lock()) socket->isDead = true;
    lose();
}

// The end is a moment in game time and belongs to no socket: a link opened in the tunnel stays
// Connecting until then.
void BreakableLink::tunnel(float seconds) { _tunnelEnds = director::time() + seconds; }

void BreakableLink::background(int hours) {
    GameApp::instance->enterBackground();
    wallclock::advance(hours * 3600.);
    GameApp::instance->enterForeground();
    cut();
}

void BreakableLink::cutAt(int request, Moment moment) { _cuts[request] = moment; }
void BreakableLink::endTrouble() {
    _cuts.clear();
    _late.clear();
    _lastAnswer = 0;
    _isAnswered = false;
    _wait = 0;
}

// Kept under the answer's id: for request 980 that is 980 * 10 + 1 = 9801.
void BreakableLink::answerLate(int request, float seconds) { _late[request * 10 + 1] = seconds; }

// --- How it stands ------------------------------------------------------------------------------------------------

bool BreakableLink::isInTunnel() const { return director::time() < _tunnelEnds; }

bool BreakableLink::isLinked() const {
    const auto socket = _socket.lock();
    return socket && socket->state == MyWebSocket::State::Open && !socket->isDead && !isInTunnel() &&
           ConnectionMgr::getInstance()->canSendHeatBeat();
}

int BreakableLink::timesSent(int request) const { return int(std::ranges::count(_sent, request)); }

// --- What it brings -----------------------------------------------------------------------------------------------

void BreakableLink::lose() {
    _toServer.clear();
    // Messages that had already left the server go before those it still held, so they are kept in
    // the order they were said. Planned cuts and delays stay, and can strike on the next link.
    for (const Message& message : std::exchange(_toGame, {})) _kept.push_back(message.text);
    for (std::string& message : _server.dropUnderWay()) _kept.push_back(std::move(message));
    if (!_keepsMessages) _kept.clear();
    _lastAnswer = 0;
    _isAnswered = false;
}

void BreakableLink::take(Socket& socket, const std::string& frame) {
    if (socket.key.empty()) {
        socket.key = devserver::openSessionKey(frame);
        return;
    }
    const std::string request = DecryptionAES(frame, socket.key);
    const int id = messageId(request);
    // Noted before any check, so `timesSent` also counts what is lost on a dead link or by a cut.
    _sent.push_back(id);
    if (socket.isDead || socket.state != MyWebSocket::State::Open) return;
    // The last part of an Answered cut. After `cutAt(980, Answered)` the server hears 980,
    // `_lastAnswer` becomes 9801, and its delivery sets `_isAnswered`. The next request that isn't
    // a mere report then breaks the link unheard, and a cut planned for that request itself stays
    // planned.
    if (_isAnswered && !std::ranges::count(Reports, id)) return cut();
    // Taking the plan out makes it strike once, so the same request gets through when the game
    // repeats it.
    const auto planned = _cuts.extract(id);
    if (planned && planned.mapped() == Sent) return cut();
    if (isInTunnel()) return _toServer.push_back(request);
    _server.hear(request);
    if (planned && planned.mapped() == Heard) return cut();
    if (planned) _lastAnswer = id * 10 + 1;
}

// Over a link that isn't logged in the game takes nothing but the answer to that.
void BreakableLink::tell(const std::string& message) {
    const auto late = _late.extract(messageId(message));
    // A delay planned for this answer replaces the general wait and isn't added to it.
    _toGame.push_back({director::time() + (late ? late.mapped() : _wait), message});
    if (messageId(message) != LoginReply) return;
    for (std::string& kept : std::exchange(_kept, {})) _toGame.push_back({director::time(), std::move(kept)});
}

void BreakableLink::step() {
    const std::shared_ptr<Socket> socket = _socket.lock();  // the game may let go of it in its own callback
    if (!socket || socket->isDead) return;
    if (socket->state == MyWebSocket::State::Closed) {
        // Let go before the callback: if the game opens a new socket in there, a later reset would
        // drop that one.
        _socket.reset();
        return socket->handlers.onClose();
    }
    if (isInTunnel()) return;
    if (socket->state == MyWebSocket::State::Connecting) {
        socket->state = MyWebSocket::State::Open;
        socket->handlers.onOpen();
        // The server's key goes out as it is, since there is no session key yet. The game's answer
        // to it is the frame that `take` reads the key from.
        return socket->handlers.onMessage(devserver::publicKey());
    }
    for (const std::string& request : std::exchange(_toServer, {})) _server.hear(request);

    const auto isDue = [](const Message& message) { return message.due <= director::time(); };
    // Finds the first message that is due, wherever it stands, so later ones overtake a delayed
    // answer. The search starts anew each time because a callback can make the server speak and so
    // change the list.
    for (auto next = std::ranges::find_if(_toGame, isDue); next != _toGame.end();
         next = std::ranges::find_if(_toGame, isDue)) {
        const std::string text = std::move(next->text);
        _toGame.erase(next);
        // Set before the game gets the answer, as it may send its next request from within that
        // callback.
        if (messageId(text) == _lastAnswer) _isAnswered = true;
        socket->handlers.onMessage(EncryptionAES(text, socket->key));
        // The callback may have closed or replaced the link. What is left in the list must not go
        // to the old socket.
        if (_socket.lock() != socket || socket->state != MyWebSocket::State::Open) return;
    }
}

// --- The hub ------------------------------------------------------------------------------------------------------

LinkedHub::LinkedHub(bool veteran) : BeforeHub(veteran), _link(server()) { _link.logIn(); }

testing::AssertionResult LinkedHub::untilLinked(float seconds) {
    // Waits in game time and plays on meanwhile, so that the game can notice the loss and link
    // again by itself.
    for (float waited = 0; !_link.isLinked(); waited += Frame) {
        if (waited > seconds) return testing::AssertionFailure() << "there is no link again:\n" << tree();
        play(Frame);
    }
    return testing::AssertionSuccess();
}
