/*
 * Runs the game inside a test process, with a fixed clock, fixed luck, a renderer that shows
 * nothing and a scripted server. The constructor builds this world anew for each test, and the
 * destructor takes it down and reports what was missed. Game time passes through play(), frame by
 * frame, and the player's gestures are built on it. On top of that come checks for things left
 * behind, and a way to go on from one state in several copies of the process.
 */
#include "support/Game.h"

#include <sys/wait.h>
#include <unistd.h>

#include "SampleFolder.h"
#include "data/DataMgr.h"
#include "data/LanguageTexts.h"
#include "engine/base/Clock.h"
#include "engine/base/Luck.h"
#include "engine/base/Missing.h"
#include "engine/host/Offscreen.h"
#include "engine/stage/Census.h"
#include "engine/stage/NodeTasks.h"
#include "engine/system/Files.h"
#include "engine/system/Leaks.h"
#include "engine/system/Settings.h"
#include "engine/widgets/TextField.h"
#include "frame/player/Prices.h"
#include "frame/services/AssetsMgr.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/NotificationLayer.h"
#include "frame/windows/shieldLayer.h"
#include "net/ConnectionMgr.h"
#include "support/Fingers.h"

namespace {

constexpr float FrameTime = 1 / 60.f;
constexpr float PopIn = 0.6f;  // seconds that the slowest window takes to appear
// Seconds that touch() waits for a place to react before it goes ahead anyway.
constexpr float LongestGlance = 5;
// In a tm the month counts from 0 and the year from 1900; -1 leaves it to the library whether
// summer time applies.
constexpr std::tm Morning{.tm_min = 0, .tm_hour = 10, .tm_mday = 20, .tm_mon = 0, .tm_year = 123, .tm_isdst = -1};
// Half a second of game time at 60 frames a second.
constexpr int FramesADrawing = 30;
constexpr const char* HubName = "MainInterfaceLayout_UI";

// Takes the hub's place for windows that send it in and out. It remembers the last of these calls,
// which hubIsIn() reads; until then it counts as in.
struct HubStandIn : Node, HubInterface {
    void UIActionIn() override { isIn = true; }
    void UIActionOut() override { isIn = false; }
    int staminaMinutesLeft() const override { return 0; }
    bool isIn = true;
};

// Takes what the nodes draw and shows nothing. Each gets just the room that it asked for, for the sanitizers' sake.
struct BlindRenderer : Renderer {
    // The room belongs to the renderer and lasts until the next call, which frees it.
    Vertex* quads(const Paint&, size_t count) override { return (room = std::make_unique<Vertex[]>(count * 4)).get(); }
    void triangles(const Paint&, std::span<const Vertex>, std::span<const uint16_t>) override {}
    // Boxes and shapes share this count, so whatever is begun must be ended before the drawing is
    // over; draw() checks that it is back at 0.
    void beginBox(const Affine&, const Rect&) override { ++openClips; }
    void endBox() override { --openClips; }
    void beginShape(float) override { ++openClips; }
    void useShape(bool) override {}
    void endShape() override { --openClips; }
    // The drawing has to run here too, so that its nodes are exercised like the others; one pixel
    // does as the result.
    Pixels drawApart(const Rect&, const std::function<void()>& draw) override {
        return draw(), Pixels{1, 1, {0, 0, 0, 255}};
    }

    std::unique_ptr<Vertex[]> room;
    int openClips = 0;
};

BlindRenderer renderer;
int framesUndrawn = 0;
bool isCopy = false;  // of the process that began

void draw() {
    director::draw(renderer);
    EXPECT_EQ(renderer.openClips, 0);
    // Any drawing starts the count afresh, also one made for a picture, so play() draws again 30
    // frames later.
    framesUndrawn = 0;
}

using Counts = std::map<std::string, int>;

void countTasks(const Node& node, Counts& counts) {
    // A node may have no tasks at all, but its children are still visited.
    if (const NodeTasks* tasks = node.tasks()) {
        counts["timers"] += int(tasks->timers.size());
        counts["actions"] += node.runningActions();
        counts["listeners"] += int(tasks->touch.size() + tasks->touches.size());
    }
    for (const auto& child : node.ownChildren()) countTasks(*child, counts);
}

Counts countAll() {
    Counts counts{{"nodes", census::nodes()}, {"timers", census::timers()}, {"listeners", census::listeners()}};
    // The walk through the trees adds to the timers and listeners that the census gave, so the
    // sums cover both kinds.
    for (const Node* root : director::touchRoots()) countTasks(*root, counts);
    for (const auto& [atlas, count] : AssetsMgr::getInstance()->depCounts()) counts["holds on " + atlas] = count;
    return counts;
}

// A line for each thing of which there is more now.
std::string growthSince(Counts before) {
    std::string lines;
    for (const auto& [what, count] : countAll()) {
        // Something that wasn't there before is looked up as 0, which adds it to the map; that is
        // why the counts are taken by value. A decrease isn't reported.
        if (count > before[what]) lines += "  " + std::to_string(count - before[what]) + " " + what + "\n";
    }
    return lines;
}

}  // namespace

Game::Game() {
    // What an earlier test left goes first. The paths are set before the settings and tables are
    // loaded, and the renderer before the first frame, because play() may draw.
    director::reset();
    missing::clear();
    seed(1);
    director::setFrameSize({960, 540});
    wallclock::set(wallclock::fromLocalDate(Morning));
    files::setRoot(WORLD);
    files::setWritablePath(folder.path);
    settings::reload();
    _app.prepare();
    forgetDataMgrs();
    reloadLanguageTables();
    loadPriceTables();
    _server = ScriptedServer::connect();
    Renderer::current() = &renderer;
    director::replaceScene(Scene::create());
    NotificationLayer::getInstance()->init();
    play(FrameTime);
}

Game::~Game() {
    // The last picture needs the scene and the renderer, so it comes before both are taken away.
    // The check for missing things comes last and so covers the teardown as well.
    photograph();
    Renderer::current() = nullptr;
    director::reset();
    ConnectionMgr::getInstance()->disconnect();
    checkMissing();
}

void Game::playIn(int language) {
    // The language has to be chosen before the tables are loaded again, or the old texts would
    // stay.
    AssetsMgr::getInstance()->addLan(language);
    AssetsMgr::getInstance()->setUsingLanCode(language);
    reloadLanguageTables();
}

void Game::seed(uint64_t seed) { luck::seed(seed); }

Node& Game::show(std::shared_ptr<Node> window, const std::string& name) {
    if (!window) throw std::runtime_error(name + " can't be made");
    // The hub's substitute must be there before the window opens, since a window may look for it
    // as it appears.
    standInForHub();
    // The pointer is taken before the window is moved away. The returned reference lasts as long
    // as the game keeps the window.
    Node* const shown = window.get();
    gallery::showOverShield(std::move(window), name);
    play(PopIn);
    return *shown;
}

// --- The player ---------------------------------------------------------------------------------------------------

void Game::touch(std::string_view from, std::string_view to, float seconds, const Place& place) {
    photograph();
    // The place is looked up again in each frame, because a window may still be moving or not be
    // there yet. Without a place, the origin is asked about.
    const auto isHeeded = [from] { return touches::isHeeded(player::place(from).value_or(Vec2())); };
    for (float waited = 0; waited < LongestGlance && !isHeeded(); waited += FrameTime) play(FrameTime);
    const std::optional<Vec2> start = player::place(from), end = player::place(to);
    if (!start || !end) {
        // If the start was found, it must be the end that is missing.
        const std::string missing(start ? to : from);
        ADD_FAILURE_AT(place.file_name(), int(place.line())) << "the player sees no " << missing << ":\n" << tree();
        return;
    }
    // Where only a point such as "10,10" is given there may be no node, and then the check for a
    // cover is skipped.
    Node* const found = player::find(from);
    const std::weak_ptr<Node> aim = found ? found->weak() : std::weak_ptr<Node>();
    fingers::at(0) = *end;
    player::Gesture gesture({{*start, *end}}, seconds);
    // The first step comes before the check, and what it sets off may remove the node. The weak
    // pointer tells whether it can still be asked about. A cover is reported, but the gesture goes
    // on.
    gesture.step(FrameTime);
    if (const Node* cover = aim.expired() ? nullptr : player::coverOf(*found))
        ADD_FAILURE_AT(place.file_name(), int(place.line())) << from << " is covered by " << player::pathOf(*cover);
    play(FrameTime);
    perform(std::move(gesture));
}

void Game::perform(player::Gesture gesture) {
    while (!gesture.step(FrameTime)) play(FrameTime);
    // One more frame lets the game react to the end of the gesture.
    play(FrameTime);
}

void Game::tryTap(std::string_view path) {
    // Unlike tap(), this neither waits nor minds a cover, so a test can tap where the tap is meant
    // to be held back.
    const Vec2 at = fingers::at(0) = node(path).worldBox().center();
    perform({{{at, at}}, 0});
}

void Game::tapOn(float seconds) {
    // Taps on wherever the last gesture ended, whatever is there by now.
    const Vec2 at = fingers::at(0);
    const double end = director::time() + seconds;
    // The pauses alternate between 0.3 and 0.2 seconds. The gestures take game time too, and the
    // last tap may come slightly after the end.
    for (float pause = 0.3f; director::time() < end; pause = 0.5f - pause) {
        play(pause);
        perform({{{at, at}}, 0});
    }
}

void Game::scrollTo(std::string_view path) {
    draw();  // lists settle when they are drawn
    player::scrollIntoView(node(path));
    play(FrameTime);
}

void Game::tap(std::string_view where, Place place) { touch(where, where, 0, place); }
void Game::hold(std::string_view where, float seconds, Place place) { touch(where, where, seconds, place); }
void Game::drag(std::string_view from, std::string_view to, float seconds, Place place) {
    touch(from, to, seconds, place);
}

void Game::type(const std::string& text, Place place) {
    // The text goes to the field that is open, so a test has to open one first, for example with a
    // tap.
    if (TextField* field = TextField::openField()) return field->type(text), play(FrameTime);
    ADD_FAILURE_AT(place.file_name(), int(place.line())) << "no field is open for \"" << text << "\"";
}

void Game::play(float seconds) {
    // Time is rounded to whole frames: play(1) is 60 of them and play(0.1f) is 6. Less than half a
    // frame plays nothing.
    for (int i = 0, frames = int(std::lround(seconds / FrameTime)); i < frames; ++i) {
        director::step(FrameTime);
        if (++framesUndrawn >= FramesADrawing) draw();
    }
}

// --- What the player sees -----------------------------------------------------------------------------------------

std::string Game::tree() {
    // The notification node is printed separately from the scene and may not exist.
    const Node* above = director::notificationNode();
    return (runningScene() ? player::tree(*runningScene()) : "no scene") + (above ? player::tree(*above) : "");
}

void Game::photograph() {
    // The drawing happens even when no pictures are kept, so each touch() also checks that boxes
    // and shapes are closed.
    draw();
    const char* folder = std::getenv("KEEP_PICTURES");
    if (!folder || !runningScene() || isCopy) return;  // a graphics library doesn't live on in a copy
    // Made for the first picture and then shared by the later tests of this process.
    static Offscreen screen(960, 540);
    if (!screen.renderer()) return;
    keepLibraries();
    const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
    files::write(std::string(folder) + "/" + test + std::to_string(++_pictures) + ".png",
                 textures::encodePng(screen.draw()));
}

// --- What the game must not do ------------------------------------------------------------------------------------

void Game::expectMissing(std::initializer_list<std::string> names) {
    _expectedMissing.insert(_expectedMissing.end(), names);
}

void Game::checkMissing() const {
    // A part of the line is enough, so a short name may cover several lines.
    const auto names = [](const std::string& line, const std::string& name) { return line.find(name) != line.npos; };
    std::string lines;
    for (const std::string& line : missing::list()) {
        if (std::ranges::none_of(_expectedMissing, [&](const auto& name) { return names(line, name); }))
            lines += "  missing: " + line + "\n";
    }
    for (const std::string& name : _expectedMissing) {
        // An expectation that didn't come true is a failure as well, so outdated ones don't
        // linger.
        if (std::ranges::none_of(missing::list(), [&](const auto& line) { return names(line, name); }))
            lines += "  expected to be missed, but wasn't: " + name + "\n";
    }
    if (!lines.empty()) ADD_FAILURE() << lines;
}

// What one visit leaves, each does; so three say as much as a hundred. The first may fill caches.
void Game::expectNothingLeftBy(const std::function<void()>& visit, Place place) {
    constexpr int Visits = 3;
    constexpr float Settling = 4;  // seconds, in which windows close and tips float away
    visit();
    play(Settling);
    // The baseline is taken after the same pause that follows the later visits, so that closing
    // windows don't distort the difference. One node left per visit is reported as 3.
    const Counts before = countAll();
    for (int i = 0; i < Visits; ++i) {
        visit();
        play(Settling);
    }
    if (const std::string left = growthSince(before); !left.empty())
        ADD_FAILURE_AT(place.file_name(), int(place.line())) << Visits << " visits left behind:\n" << left << tree();
}

// --- What may come next -------------------------------------------------------------------------------------------

namespace {

// The copy's other tests are the first process's.
struct EndsWithItsTest : testing::EmptyTestEventListener {
    // The exit code carries the result to the waiting first process: 0 for passed, 1 for failed.
    void OnTestEnd(const testing::TestInfo& test) override { std::exit(test.result()->Failed()); }
};

}  // namespace

// Returns once in each copy, with that copy's name, and once in the first process, with "" after
// the copies are done. The caller goes on with a name and stops at "".
std::string Game::goOnAsEachOf(const std::vector<std::string>& names) {
    // With ONLY set nothing is forked: the chosen way is taken in this very process, which is
    // easier to follow in a debugger.
    if (const char* only = std::getenv("ONLY")) {
        const bool isKnown = std::ranges::count(names, only) > 0;
        EXPECT_TRUE(isKnown) << "nothing here is called " << only;
        return isKnown ? only : "";
    }
    settings::flush();  // a copy has no other thread that would write them
    std::string failed;
    for (const std::string& name : names) {
        // Output still in the buffers would otherwise be copied along and printed twice.
        std::fflush(nullptr);
        const pid_t copy = fork();
        if (copy == 0) {
            isCopy = true;
            // The folder on disk is shared with the first process and the copies that follow,
            // which still need it after this one has ended.
            folder.keep();
            testing::UnitTest::GetInstance()->listeners().Append(new EndsWithItsTest);
            return name;
        }
        // Waiting here makes the copies run one after another. The -1 stays if waitpid() gives no
        // status, and a crash gives something other than 0, so both count as failed.
        int status = -1;
        waitpid(copy, &status, 0);
        if (status != 0) failed += name + " ";
    }
    EXPECT_EQ(failed, "");  // at last: a copy takes over whether its test has failed
    return "";
}

// --- The others ---------------------------------------------------------------------------------------------------

void Game::standInForHub() {
    // A second call changes nothing, so show() can make it for each window.
    if (!scene().child(HubName)) scene().addChild(make<HubStandIn>(), 0, HubName);
}

bool Game::hubIsIn() {
    const auto* hub = scene().child<HubStandIn>(HubName);
    if (!hub) throw std::runtime_error("nothing stands in for the hub: call standInForHub() before the window opens");
    return hub->isIn;
}
