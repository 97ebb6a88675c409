#include "support/StartedGame.h"

#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Scheduler.h"
#include "engine/system/Settings.h"
#include "frame/globals/Screens.h"
#include "frame/services/AssetsMgr.h"
#include "frame/windows/NotificationLayer.h"
#include "hub/MainScene.h"
#include "login/LoginScene.h"
#include "net/ConnectionMgr.h"
#include "net/LinkConfig.h"
#include "net/Message.h"

namespace {

using namespace std::chrono_literals;

constexpr float FrameTime = 1 / 60.f;
constexpr float ComingToRest = 0.6f;
constexpr auto LongestWait = 20s;  // real ones

// `atoi` stops at the first colon, so "980:1:2" is request 980.
bool isRequest(const std::string& text, int id) { return std::atoi(text.c_str()) == id; }

}  // namespace

StartedGame::StartedGame(bool veteran) : _veteran(veteran) {
    serve(_players.path);
    log::debugOn = true;
    log::setSink([this](log::Level level, std::string_view line) {
        const std::lock_guard lock(_mutex);
        // A warning goes into both texts, so `warnings` holds a part of what `logged` returns.
        if (level == log::Level::Warning) _warnings.append(line).push_back('\n');
        _log.append(line).push_back('\n');
    });
}

void StartedGame::serve(const std::string& players) {
    // The old server is destroyed before the next is built, so that the two never run side by side
    // on the same players.
    _server.reset();
    // The server's clock reads `_now`, so it must hold a time before the server is built;
    // `keepPace` refreshes it from then on.
    _now = int64_t(wallclock::now());
    const auto phone = [this](const std::string&, const std::string& code) {
        const std::lock_guard lock(_mutex);
        _code = code;
    };
    _server = std::make_unique<devserver::Server>(devserver::Options{
        .players = players, .files = offered.path, .veterans = _veteran, .phone = phone, .clock = [this] {
            return _now.load();
        }});
    command("seed 1");
    linkConfig().gatePort = linkConfig().filesPort = _server->gatePort();
    linkConfig().gamePort = _server->gamePort();
}

StartedGame::~StartedGame() {
    EXPECT_THAT(_server->complaints(), testing::IsEmpty()) << "the stand-in server couldn't answer";
    scheduler::unscheduleAll(this);
    ConnectionMgr::getInstance()->disconnect();
    log::debugOn = false;
    // The sink captures `this`, so it has to go before the texts and the mutex that it uses are
    // destroyed.
    log::setSink({});
    linkConfig() = {};
}

void StartedGame::launch() {
    // Read before the reset and set again after it, so that a frame size chosen by the test
    // outlives the restart.
    const Size frame = director::frameSize();
    director::reset();
    ConnectionMgr::getInstance()->disconnect();
    g_userID = "0";
    g_serverID = 0;
    g_connectLoginOn = false;
    // Measured from minus infinity, the time since the last hub is infinite, however soon the next
    // one follows.
    MainScene::lastTimeCreate = -std::numeric_limits<double>::infinity();

    director::setFrameSize(frame);
    settings::reload();
    AssetsMgr::getInstance()->init();
    GameApp::instance->prepare();
    const std::shared_ptr<Scene> first = LoginScene::createScene(LoginScene::Normal);
    director::replaceScene(first);
    NotificationLayer::getInstance()->init(first.get());
    scheduler::schedule(this, "pace", 0, [this](float) { keepPace(); });
    play(FrameTime);
}

// While the server owes a key or a heartbeat, frames take their real time: the game's patience never ends because the
// test is faster than the sockets.
void StartedGame::keepPace() {
    _now = int64_t(wallclock::now());
    if (scheduler::isScheduled(ConnectionMgr::getInstance(), "next step"))
        std::this_thread::sleep_for(std::chrono::duration<float>(FrameTime));
}

// --- Waiting ------------------------------------------------------------------------------------------------------

testing::AssertionResult StartedGame::until(const std::function<bool()>& condition) {
    // The condition is looked at before the clock, so one that already holds passes without
    // playing a frame. Each round plays one frame and then sleeps a millisecond, in which the
    // server's threads can work.
    const auto end = std::chrono::steady_clock::now() + LongestWait;
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return testing::AssertionFailure() << "it stays at\n" << tree();
        play(FrameTime);
        std::this_thread::sleep_for(1ms);
    }
    return testing::AssertionSuccess();
}

testing::AssertionResult StartedGame::untilShown(std::string_view path) {
    return until([path] { return shows(path); }) << "without " << path;
}

testing::AssertionResult StartedGame::untilSeen(std::string_view text) {
    return until([text] { return sees(text); }) << "without " << text;
}

testing::AssertionResult StartedGame::untilInTown() {
    // The flag alone may be the last hub's.
    const auto isThere = [] { return MainScene::running() && hub().mainInterface() && g_loadingTipLayoutExit; };
    return until(isThere) << "without reaching the town";
}

void StartedGame::require(const testing::AssertionResult& result) {
    // An exception leaves the test's body from any depth, whereas a fatal assertion would leave
    // only the helper that it stands in. GoogleTest reports it as a failure.
    if (!result) throw std::runtime_error(result.message());
}

void StartedGame::tapWhenShown(std::string_view path, Place place) {
    require(untilShown(path));
    // A button can be shown while it still moves in; after these 0.6 seconds the tap looks for it
    // where it has settled.
    play(ComingToRest);
    tap(path, place);
}

// --- The way in ---------------------------------------------------------------------------------------------------

void StartedGame::closeNotices() { tapWhenShown(std::string(Notices) + "/closeBtn"); }

void StartedGame::logIn() {
    closeNotices();
    // Either button may come first: the account button when the game waits for the one tap, the
    // begin button when it logs in by itself. Both ways end with the begin button shown, on which
    // `enterTown` relies.
    require(until([] { return shows(AccountButton) || shows(BeginButton); }));
    if (shows(AccountButton)) tapWhenShown(AccountButton);
    require(untilShown(BeginButton));
}

void StartedGame::enterTown() {
    logIn();
    tapWhenShown(BeginButton);
    require(untilInTown());
}

// --- The server and the log ---------------------------------------------------------------------------------------

void StartedGame::command(const std::string& line) {
    // An answer whose last line is "quit" is taken as the sign of an unknown command.
    EXPECT_FALSE(_server->command(line).ends_with("\nquit\n")) << "the stand-in server has no command " << line;
}

int StartedGame::timesAsked(int request) const {
    return int(std::ranges::count_if(_server->requests(), [=](const auto& text) { return isRequest(text, request); }));
}

std::string StartedGame::lastAsked(int request) const {
    std::string last;
    for (const std::string& text : _server->requests()) last = isRequest(text, request) ? text : last;
    return last;
}

std::string StartedGame::codeOnPhone() const {
    // The text is copied while the lock is held, so the caller can read it while other threads go
    // on writing.
    const std::lock_guard lock(_mutex);
    return _code;
}

std::string StartedGame::logged() const {
    const std::lock_guard lock(_mutex);
    return _log;
}

std::string StartedGame::warnings() const {
    const std::lock_guard lock(_mutex);
    return _warnings;
}
