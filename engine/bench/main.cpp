// Measures scenes, off screen at 960 × 540. One line a scene: its name, how many things it holds, and the median of a
// frame's milliseconds. With --cpu they are those that all threads worked, which a busy machine doesn't stretch.
#include <cstdio>
#include <ctime>
#include <filesystem>

#include "engine/base/Number.h"
#include "engine/bench/Bench.h"
#include "engine/host/Offscreen.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"

using namespace engine;

namespace {

// The warm-up frames are run like the others, but their times aren't kept.
constexpr int WarmUp = 30, Frames = 300;

// Only the difference between two readings of the same clock means something. 2 s and 500000 ns
// give 2000.5.
double milliseconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double median(const Bench& bench, int count, Offscreen& screen, clockid_t clock) {
    director::reset();
    director::setDesign({960, 540});
    director::setContentScale(1);
    director::replaceScene(Scene::create());
    const std::function<void()> work = bench.prepare(count);
    std::vector<double> times;
    // A scene of kind Once starts at the last index, 329, which is past the warm-up, so it runs a
    // single time and that time is kept.
    for (int i = bench.kind == Bench::Once ? WarmUp + Frames - 1 : 0; i < WarmUp + Frames; ++i) {
        const double start = milliseconds(clock);
        work();
        director::step(1 / 60.f);
        // This waits until the picture is finished, so that the drawing falls within the measured
        // time.
        if (bench.kind == Bench::Drawn) screen.drawAndWait();
        if (i >= WarmUp) times.push_back(milliseconds(clock) - start);
    }
    director::reset();
    std::ranges::sort(times);
    // Of 300 sorted times this is number 150 counted from 0, the upper of the two in the middle;
    // of a single one it is that one.
    return times[times.size() / 2];
}

// The scenes' files, gone afterwards.
class Folder {
  public:
    Folder() {
        std::string path = std::filesystem::temp_directory_path() / "dorvalune-bench-XXXXXX";
        // mkdtemp writes the real name over the X's in place, so from here on path names the new
        // folder.
        if (!mkdtemp(path.data())) return;
        files::setWritablePath(path);
        files::setSearchPaths({path});
    }
    ~Folder() { files::removeFolder(files::writablePath()); }
};

int refuse(const std::string& scene) {
    std::fprintf(stderr, "there is no scene '%s', but there are:", scene.c_str());
    for (const Bench* bench : Bench::all()) std::fprintf(stderr, " %s", bench->name.c_str());
    std::fputs("\n", stderr);
    return 2;
}

}  // namespace

int main(int words, char** word) {
    const bool cpu = words > 1 && word[1] == std::string_view("--cpu");
    if (cpu) --words, ++word;
    const std::string wanted = words > 1 ? word[1] : "";
    // "level" also means "level-frame".
    const auto isWanted = [&](const Bench* bench) {
        // The hyphen on both sides makes whole words match: "list" would not take a scene "lists",
        // since "lists-" doesn't start with "list-".
        return wanted.empty() || (bench->name + "-").starts_with(wanted + "-");
    };
    if (std::ranges::none_of(Bench::all(), isWanted)) return refuse(wanted);
    // Text that is no number becomes 0, and is refused below together with 0 and negative counts.
    const int wantedCount = words > 2 ? numberIn<int>(word[2]).value_or(0) : 0;
    if (words > 2 && wantedCount < 1) {
        std::fprintf(stderr, "'%s' is no number of things\n", word[2]);
        return 1;
    }

    Offscreen screen(960, 540);
    if (!screen.renderer()) {
        std::fputs("this machine can't draw off screen\n", stderr);
        return 1;
    }
    const Folder folder;
    for (const Bench* bench : Bench::all()) {
        if (!isWanted(bench)) continue;
        const int count = wantedCount > 0 ? wantedCount : bench->count;
        std::printf("%s %d %.2f\n", bench->name.c_str(), count,
                    median(*bench, count, screen, cpu ? CLOCK_PROCESS_CPUTIME_ID : CLOCK_MONOTONIC));
        // Each result appears as soon as it is there, also when the output goes to a file or a
        // pipe.
        std::fflush(stdout);
    }
}
