/*
 * Plays the game through its screen and compares what it shows with the server's books. A start
 * schedules two jobs: one holds frames back until the link's traffic has arrived, the other notes
 * the types of visible nodes for expectToHaveMet. Waits go through keepOn, which alternates
 * between a condition and an action until a limit in game time, so an action has to let time pass.
 * playAndKill runs the test a second time in a child process, which leaves its notes in the shared
 * home folder before it kills itself; the parent then takes up the same folder, a second later by
 * the clock.
 */
#include "journeys/Journey.h"

#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <thread>

#include "desktop/Cook.h"
#include "engine/base/Clock.h"
#include "engine/base/Missing.h"
#include "engine/base/Traffic.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/stage/Scheduler.h"
#include "engine/system/Files.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "hub/MainScene.h"
#include "map/MapLayout.h"
#include "net/Message.h"
#include "support/Books.h"
#include "support/Fingers.h"

namespace {

constexpr float Glance = 0.1f;
constexpr float LookAround = 0.25f;
constexpr float ComingToRest = 0.7f;
constexpr float LongestBlock = 1.2f;            // of the touches, by a window that moves in
constexpr std::chrono::seconds LongestWay{20};  // real ones
// The n-th frame of a wait sleeps n milliseconds, so one wait costs at most 1+2+...+60 = 1830 of
// them.
constexpr int SlowFrames = 60;

constexpr const char* HomeVariable = "JOURNEY_HOME";  // set only in the process that is going to be killed

// The stage without the town's hundreds of tiles, front first.
std::string windows() {
    std::string text;
    // Each child goes in before those already there, which puts the last one, drawn on top, first.
    for (const auto& child : runningScene()->children())
        text.insert(0, child->name() == "MapLayout" ? "" : player::tree(*child));
    return text;
}

}  // namespace

void Journey::start() {
    launch();
    scheduler::schedule(this, "server's time", 0, [this](float) { giveTheServerTime(); });
    // Four looks a second; a window that comes and goes between two of them isn't noted.
    scheduler::schedule(this, "look around", LookAround, [this](float) {
        for (const Node* root : director::touchRoots()) meet(*root);
    });
    enterTown();
}

// The other process is this program again, with only this test, which gets here in the same way.
devserver::Record Journey::playAndKill(const std::function<devserver::Record()>& run) {
    // In the child this never returns, so all that follows is the parent's part.
    if (const char* home = std::getenv(HomeVariable)) playToTheKill(home, run);

    const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    const std::string filter = std::string("--gtest_filter=") + test.test_suite_name() + "." + test.name();
    // The strings must outlive the call, since `words` holds only pointers into them. `env` sets
    // both variables and then runs the program.
    std::vector<std::string> settings{HomeVariable + ("=" + _home.path), "TMPDIR=" + _home.path};
    std::vector<const char*> words{"env",           settings[0].c_str(), settings[1].c_str(),
                                   program.c_str(), filter.c_str(),      nullptr};
    pid_t child = 0;
    int status = 0;
    // Only death by SIGKILL is a success. A child that exits by itself, even with 0, has not
    // reached the end of its run.
    if (posix_spawnp(&child, words[0], nullptr, nullptr, const_cast<char**>(words.data()), environ) != 0 ||
        waitpid(child, &status, 0) != child || !WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL)
        throw std::runtime_error("the first run has failed");

    const devserver::Record notes = readRecord(std::ifstream(_home.path + "notes"));
    // The clock goes on from the kill, so that no time stored by the first run lies in the future
    // of the second.
    wallclock::set(double(notes.number("killedAt")) + 1);
    moveInto(_home.path);
    return notes;
}

void Journey::playToTheKill(const std::string& home, const std::function<devserver::Record()>& run) {
    moveInto(home);
    devserver::Record notes = run();
    // The parent sets its clock by this entry, so it has to be in the notes before they are
    // written.
    notes.set("killedAt", int64_t(wallclock::now()));
    std::ofstream file(home + "notes");
    // endl flushes each line; after the kill no destructor would do it.
    for (const auto& [name, value] : notes.values()) file << name << ' ' << value << std::endl;
    // Has to stand before HasFailure is asked, or a failure here would still end in the kill that
    // means success.
    EXPECT_THAT(missing::list(), testing::IsEmpty());
    // SIGKILL throws away what is still buffered, and with it the test's messages.
    std::fflush(nullptr);
    if (!HasFailure()) std::raise(SIGKILL);
    std::_Exit(1);
}

void Journey::moveInto(const std::string& home) {
    // `home` must end with a slash, as the names are simply appended.
    files::setWritablePath(home + "game/");
    serve(home + "server");
}

// No frame ends while a request or a reply is on its way, so that a busy machine makes none late. For what can't be
// counted so (a new link, a reply that is to be late) frames get ever slower; a lost one isn't waited for at that pace.
void Journey::giveTheServerTime() {
    // Something is on its way if either side has received less than the other has sent: with 5
    // sent here and 4 received there, one request is still travelling.
    const auto isUnderWay = [this] {
        const std::optional<devserver::Server::Tally> there = server().tally();
        const std::shared_ptr<traffic::Tally> here = traffic::ofNewestLink;
        return canSendRequest() && there && (there->received < here->sent || here->received < there->sent);
    };
    // Measured on the steady clock, because game time stands still in this loop.
    for (const auto end = std::chrono::steady_clock::now() + LongestWay; isUnderWay();) {
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error("a frame of the link never arrived");
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }

    const bool waits = isWaitingForServer() || (runningScene() && scene().child("loadingPage"));
    _framesWaited = waits ? _framesWaited + 1 : 0;
    if (_framesWaited <= SlowFrames) std::this_thread::sleep_for(std::chrono::milliseconds(_framesWaited));
}

// --- Waiting and tapping ------------------------------------------------------------------------------------------

void Journey::keepOn(const std::string& aim, const std::function<bool()>& reached, const std::function<void()>& act,
                     float seconds) {
    // The condition is looked at again after each act and before the limit, so a last act that
    // succeeds late still counts.
    for (const double end = director::time() + seconds; !reached(); act()) {
        if (director::time() > end) throw std::runtime_error("waited in vain for " + aim + ":\n" + windows());
    }
}

void Journey::await(const std::string& aim, const std::function<bool()>& reached) {
    keepOn(aim, reached, [] { play(Glance); });
}

void Journey::awaitShown(const std::string& path) {
    await(path, [&] { return shows(path) && !isWaitingForServer() && !director::inTransition(); });
}

void Journey::touch(const std::string& path, Place place) {
    awaitShown(path);
    // A window that moves in may block touches for a while although its button is shown.
    // Afterwards the path is awaited again, as the screen may have changed.
    play(LongestBlock);
    awaitShown(path);
    // Noted before the tap, which may take the node away.
    touched.insert(player::pathOf(node(path)));
    tap(path, place);
}

void Journey::tapAt(Vec2 point) { fingers::tap(point); }

void Journey::tapTile(int id) {
    const auto tile = findBy(hub().mapLayer()->placedTiles(), &mapTileClass::tileId, id);
    if (!tile) throw std::runtime_error("the town has no tile " + std::to_string(id));
    const Vec2 middle = visibleSize().center();
    // Worked out anew at each call, since every swipe moves the tile.
    const auto off = [&] { return tile->sprite->worldBox().center() - middle; };
    keepOn(
        "tile " + std::to_string(id), [&] { return std::abs(off().x) < 120 && std::abs(off().y) < 70; },
        [&] {
            // Swipes against the offset, at most 100 by 60 at a time. If the town follows the
            // finger, a tile 250 to the right is at 150 after one swipe and at 50 after two, which
            // is near enough.
            fingers::swipe(middle, middle - Vec2{std::clamp(off().x, -100.f, 100.f), std::clamp(off().y, -60.f, 60.f)});
            play(ComingToRest);
        });
    tapAt(middle + off());
}

bool Journey::isWaitingForServer() { return runningScene() && scene().child("WaitingMsgLayout"); }

bool Journey::isInTown() {
    return MainScene::running() && hub().mainInterface() && g_loadingTipLayoutExit && !director::inTransition();
}

void Journey::putAway() {
    // The reward goes first, and each call puts away one thing at most; callers repeat it.
    if (player::find("ActivityGetRewardLayout")) return tapAt({240, 20});
    for (const char* button : {"ReturnBtn", "ItemBaseBtn", "closeLayout"}) {
        if (shows(button)) return tryTap(button);
    }
    closeFront();
}

void Journey::comeToRest() {
    await("the town", isInTown);
    int calmLooks = 0;
    // Asks for two free looks in a row, with a pause between them, because one window may follow
    // another. Anything that comes up sets the count back to 0.
    keepOn(
        "a free hub", [&] { return (calmLooks = isFree() ? calmLooks + 1 : 0) > 1; },
        [this] {
            play(ComingToRest);
            if (!isWaitingForServer()) putAway();
        });
}

void Journey::cook() {
    // Joins once for each level. The weak pointer is empty once a scene is gone, so a new scene at
    // the same address isn't taken for the old one.
    if (_kitchen.lock().get() != &scene()) Cook::join(scene()), _kitchen = scene().weak();
    for (int frame = 0; frame < 10; ++frame) director::step(1 / 30.f);  // undrawn: levels are most of a journey
}

// --- The books ----------------------------------------------------------------------------------------------------

devserver::Record Journey::books() { return readRecord(std::istringstream(server().command("show"))); }

void Journey::change(const std::string& entry, std::initializer_list<const char*> taps, Place place) {
    // Read before the first tap, as a quick reply could otherwise be missed. Taps that leave the
    // entry as it was end in the exception of keepOn.
    const std::string before = books().text(entry);
    for (const char* path : taps) touch(path, place);
    await("a change of " + entry, [&] { return books().text(entry) != before && !isWaitingForServer(); });
    play(2);
}

void Journey::buyAnUpgrade() {
    tapTile(LemonadeBar);
    change("currency1", {"createClassify1/classifyBtn", "lvlUpBtn"});
    EXPECT_EQ(node<Label>("createCoinLabel").text(), books().text("currency1"));
}

void Journey::expectTheBooks(Place place) {
    SCOPED_TRACE("the books of line " + std::to_string(place.line()));
    comeToRest();
    // A point of stamina may be growing just now, on one side a moment before the other.
    const auto stamina = [this] {
        const devserver::Record now = books();
        return double(now.number("endlessUntil")) > wallclock::now() ? "∞" : now.text("stamina");
    };
    // One difference is forgiven: three seconds later the label and the books are read again, and
    // then they must agree.
    if (node<Label>("EnergyLabel").text() != stamina()) play(3), comeToRest();
    EXPECT_EQ(node<Label>("EnergyLabel").text(), stamina());
    EXPECT_THAT(server().complaints(), testing::IsEmpty());

    // Read after the town has come to rest, so that nothing claimed on the way is missing.
    const devserver::Record held = books();
    for (const auto& [label, name] : {std::pair{shows("starNum") ? "starNum" : "numberLabel0", "stars"},
                                      {"numberLabel1", "diamonds"},
                                      {"numberLabel2", "coins"}})
        EXPECT_EQ(node<Label>(label).text(), held.text(name)) << name;
    EXPECT_TRUE(sees(held.text("name")));

    EXPECT_EQ(differencesFrom(held), "");
}

// --- What was met ------------------------------------------------------------------------------------------------

void Journey::meet(const Node& node) {
    // An invisible node hides its children too, so the whole branch is left out.
    if (!node.isVisible()) return;
    // The set of types keeps className to one call for each type, however often the stage is
    // looked at.
    if (_types.insert(typeid(node)).second) _met.insert(gallery::className(typeid(node)));
    for (const auto& child : node.children()) meet(*child);
}

void Journey::expectToHaveMet(std::initializer_list<std::string> classes) {
    for (const std::string& name : classes) EXPECT_TRUE(_met.contains(name)) << "the player never met " << name;
}
