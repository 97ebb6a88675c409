// Measures the whole game, against the stand-in server and off screen at 1280 × 720: start, window-open, screen, trips.
// Each run of the game has a process of its own, so that it finds nothing that an earlier one has loaded.
// With --cpu the milliseconds are those that all threads worked.
#include <sys/mman.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "SampleFolder.h"
#include "desktop/DesktopApp.h"
#include "desktop/Gallery.h"
#include "devserver/Server.h"
#include "engine/base/Traffic.h"
#include "engine/host/Offscreen.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/globals/Screens.h"
#include "hub/MainScene.h"
#include "level/gameScene.h"
#include "tests/support/TemporaryFolder.h"

namespace {

constexpr float Frame = 1 / 60.f;

clockid_t measuredClock = CLOCK_MONOTONIC;

double now() {
    timespec time{};
    clock_gettime(measuredClock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double megabytes() {
    long size = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> size >> resident;
    return double(resident * getpagesize()) / 1e6;
}

// How often the system has handed out memory so far: a page at a time, which may be a large one.
double pages() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return double(usage.ru_minflt);
}

// The veteran's game. Its own waits and fades pass at once.
class Run {
  public:
    Run(const std::string& option, const std::string& value) : _server(serving()) {
        files::setRoot(WORLD);
        settings::reload();
        _app.option("gate-port", std::to_string(_server.gatePort()));
        _app.option("files-port", std::to_string(_server.gatePort()));
        _app.option("game-port", std::to_string(_server.gamePort()));
        _app.option(option, value);
        _app.launch();
    }

    void until(const std::function<bool()>& condition) {
        for (const double start = now(); !condition(); director::step(Frame)) {
            if (director::ended() || now() - start > 60'000) throw std::runtime_error("it never came");
            if (traffic::isRecent()) std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    void play(double seconds) {
        until([end = director::time() + seconds] { return director::time() >= end; });
    }
    bool isReady() const { return _app.isReady(); }

    double frame() {
        const double start = now();
        director::step(Frame);
        _screen.drawAndWait();
        return now() - start;
    }

    // The medians of a frame, and of one that shows nothing but a picture. They take turns, so that the machine is as
    // busy for the one as for the other.
    std::pair<double, double> usualFrames() {
        const std::shared_ptr<Sprite> picture = Sprite::create("loginBG.jpg");
        picture->setPosition(visibleSize().center());
        picture->setScale(visibleSize().width / picture->width(), visibleSize().height / picture->height());
        std::array<double, 41> whole, bare;
        for (size_t i = 0; i < whole.size(); ++i) {
            whole[i] = frame();
            const double start = now();
            _screen.renderer()->beginFrame(Black, director::viewport(), visibleSize());
            picture->visit(*_screen.renderer(), {});
            _screen.renderer()->endFrame();
            glFinish();
            bare[i] = now() - start;
        }
        std::ranges::sort(whole), std::ranges::sort(bare);
        return {whole[whole.size() / 2], bare[bare.size() / 2]};
    }

  private:
    static devserver::Options serving() {
        devserver::Options options;
        options.veterans = true;
        return options;
    }

    devserver::Server _server;
    Offscreen _screen{1280, 720};
    DesktopApp _app;
};

struct Figures {
    double first = 0, second = 0, third = 0, fourth = 0, fifth = 0;
};

Figures apart(const std::string& what, const std::function<void(Figures&)>& measure) {
    static auto& shared = *static_cast<Figures*>(
        mmap(nullptr, sizeof(Figures), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    shared = {};
    std::fflush(stdout);
    const TemporaryFolder folder;
    const pid_t child = fork();
    if (child == 0) {
        files::setWritablePath(folder.path);
        measure(shared);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0) throw std::runtime_error(what + " couldn't be measured");
    return shared;
}

// A run isn't taken down: its process ends.
[[noreturn]] void report(Figures& figures, Figures measured) {
    figures = measured;
    std::_Exit(0);
}

bool hubStands() { return MainScene::running() && g_loadingTipLayoutExit && !director::inTransition(); }

void start() {
    const Figures figures = apart("start", [](Figures& out) {
        const double began = now();
        Run run("login", "quick");
        run.frame();
        run.until(hubStands);
        run.frame();
        report(out, {now() - began});
    });
    std::printf("start 1 %.2f\n", figures.first);
}

// Of a window: the longest of its first frames, where it opens over the hub; a frame once it stands; a bare one; and
// the fresh memory that those first frames touched, and in how many pages.
Figures measureWindow(const gallery::Line& line) {
    return apart(line.name, [&](Figures& out) {
        static gallery::Line& timed = const_cast<gallery::Line&>(line);
        static const gallery::Opener open = timed.open;
        static bool arrived = false;
        timed.open = [] { arrived = true; };
        Run run("window", line.name);
        run.until([] { return arrived; });
        for (int i = 0; i < 15; ++i) run.frame();
        const double memoryBefore = megabytes(), pagesBefore = pages(), began = now();
        open();
        double longest = now() - began + run.frame();
        for (int i = 0; i < 5; ++i) longest = std::max(longest, run.frame());
        const double fresh = megabytes() - memoryBefore, handedOut = pages() - pagesBefore;
        const bool overHub = MainScene::running();
        run.until([&] { return run.isReady(); });
        const auto [whole, bare] = run.usualFrames();
        report(out, {overHub ? longest : 0, whole, bare, fresh, handedOut});
    });
}

void windows(bool each, const std::string& only) {
    std::pair<double, std::string> slowest;
    std::pair<Figures, std::string> costliest{{0, 0, 1}, ""};
    for (const auto& [name, line] : gallery::lines()) {
        const bool isState = name.find('/') != std::string::npos;
        if (only.empty() ? isState : only != "all" && name != only) continue;
        const Figures figures = measureWindow(line);
        char opening[16] = "-";
        if (figures.first > 0) std::snprintf(opening, sizeof opening, "%.2f", figures.first);
        if (each) {
            std::printf("  %-40s %7s %7.2f %7.2f %6.1f MB %6.0f pages\n", name.c_str(), opening, figures.second,
                        figures.third, figures.fourth, figures.fifth);
        }
        slowest = std::max(slowest, {figures.first, name});
        if (figures.second / figures.third > costliest.first.second / costliest.first.third)
            costliest = {figures, name};
    }
    if (costliest.second.empty()) throw std::runtime_error("no window is named " + only);
    std::printf("window-open 1 %.2f %s\n", slowest.first, slowest.second.c_str());
    std::printf("screen-frame 1 %.2f %s\n", costliest.first.second, costliest.second.c_str());
    std::printf("screen-bare 1 %.2f\n", costliest.first.third);
}

void trips() {
    const Figures memory = apart("trips", [](Figures& out) {
        Run run("login", "quick");
        run.until(hubStands);
        double afterTen = 0;
        for (int trip = 1; trip <= 100; ++trip) {
            gallery::openLevel(trip % 2 ? 1 : 14, 3);
            run.play(6), run.frame();
            run.until([] { return gameScene::_instance->enterMainScene(); });
            run.until(hubStands), run.frame();
            if (trip == 10) afterTen = megabytes();
        }
        report(out, {afterTen, megabytes()});
    });
    std::printf("trips 10 %.1f MB\ntrips 100 %.1f MB\n", memory.first, memory.second);
}

}  // namespace

int main(int count, char** words) try {
    if (count > 1 && words[1] == std::string_view("--cpu")) measuredClock = CLOCK_PROCESS_CPUTIME_ID, --count, ++words;
    const std::string wanted = count > 1 ? words[1] : "";
    if (wanted.empty() || wanted == "start") start();
    if (wanted.empty() || wanted.starts_with("window") || wanted.starts_with("screen"))
        windows(!wanted.empty(), count > 2 ? words[2] : "");
    if (wanted.empty() || wanted == "trips") trips();
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
