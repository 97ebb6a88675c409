// The commands, typed as a new user does: what they say, and how they end.
#include <sys/wait.h>

#include "SampleFolder.h"
#include "SourceFolder.h"
#include "support/TemporaryFolder.h"

namespace {

namespace fs = std::filesystem;

// A copy of the project as it is after its build, with a home of its own and no display.
class Commands : public testing::Test {
  protected:
    Commands() {
        for (const char* name : {"play", "check", "album", "bench", "cmake"})
            fs::create_symlink(fs::path(SOURCES) / name, _folder.path + name);
        fs::create_directory(_folder.path + "build");
        fs::create_symlink(fs::path(WORLD).parent_path().parent_path(), _folder.path + "build/play");
        _folder.put("build/one/CTestTestfile.cmake", "add_test(TheOnlyOne true)");
    }

    // Runs a line of the shell to its end; gives its status, and all that it said.
    std::pair<int, std::string> type(const std::string& line) const {
        _folder.put("line.sh", line);
        const std::string command =
            "cd " + _folder.path + " && exec timeout 120 env -u DISPLAY -u WAYLAND_DISPLAY -u XDG_DATA_HOME " +
            "-u XDG_RUNTIME_DIR -u PRESET BUILT=1 HOME=$PWD LANG=en bash line.sh 2>&1 </dev/null";
        FILE* const output = popen(command.c_str(), "r");
        std::string said;
        for (int letter; (letter = std::fgetc(output)) != EOF;) said += char(letter);
        return {WEXITSTATUS(pclose(output)), said};
    }

    TemporaryFolder _folder;
};

struct Line {
    std::string typed;
    int status;
    std::string says;
};
void PrintTo(const Line& line, std::ostream* out) { *out << line.typed; }

class Typed : public Commands, public testing::WithParamInterface<Line> {};

TEST_P(Typed, SaysWhatIsWrong) {
    const auto [status, said] = type(GetParam().typed);
    EXPECT_EQ(status, GetParam().status) << GetParam().typed << "\n" << said;
    EXPECT_THAT(said, testing::HasSubstr(GetParam().says)) << GetParam().typed;
}

const std::string Server = "~/.local/share/dorvalune/server/commands";

INSTANTIATE_TEST_SUITE_P(
    Every, Typed,
    testing::Values(
        // Without a build.
        Line{"BUILT= PRESET=none ./play --help", 0, "--atlas-key"}, Line{"BUILT= PRESET=none ./check --help", 0, "-R"},
        Line{"BUILT= PRESET=none ./album --help", 0, "PATTERN"}, Line{"BUILT= ./bench --help", 0, "--cpu"},
        Line{"BUILT= PRESET=none ./play --langauge zh", 2, "'--langauge'"},
        Line{"BUILT= PRESET=none ./play --files /nope", 2, "'/nope'"},
        Line{"BUILT= PRESET=none ./check nosuchfolder", 2, "'nosuchfolder'"},

        Line{"PRESET=one ./check", 0, "100% tests passed"}, Line{"PRESET=one ./check -R Nothing", 2, "-R Nothing"},
        Line{"./album pictures Nothing", 2, "'Nothing'"},
        Line{"LOOKS=en-480x270 ./album 'my album' '^TipsLayout$' && test -s 'my album/en-480x270/TipsLayout.png' && "
             "test -s 'my album/en-480x270-sheet00.png'",
             0, ""},
        Line{"./bench nope", 2, "window-open"},

        Line{"mkdir saved; flock saved ./play --data saved", 1, "Another game is playing from"},
        // Nor does one begin while the server of the last one is still saving.
        Line{"mkdir -m 700 town{,/server}; flock town/server sh -c 'touch busy; sleep 4; touch saved' & "
             "until [ -e busy ]; do sleep 0.1; done; ./play --data town --do quit; test -e saved",
             0, ""},
        // A server that has to wait for the last one still does what it is told.
        Line{"mkdir -m 700 town{,/server}; flock town/server sh -c 'touch busy; sleep 2' & "
             "until [ -e busy ]; do sleep 0.1; done; "
             "echo help | build/play/dorvalune-server --gate 0 --game 0 --data town",
             0, "clock +2d"},
        Line{"chmod 755 .; ./play --data .", 1, ". is open to others"},
        Line{"mkdir -m 770 home; touch home/letter; ./play --data home || stat -c 'still %a' home", 0, "still 770"},
        Line{"./play --size 0x0", 2, "--size 0x0"}, Line{"./play --window Nope", 2, "--window Nope"},
        Line{"./play --world /nope", 2, "--world /nope"}, Line{"./play --monkey abc", 2, "--monkey abc"},
        Line{"./play --channel abc", 2, "--channel abc"}, Line{"./play --gate-port abc", 2, "--gate-port abc"},
        Line{"./play --level 99-1", 1, "99-1"}, Line{"./play --level 1-999", 1, "1-999"},
        Line{"./play --player new --level 14-1", 1, "hasn't shop 14"},

        Line{"./play --do 'wait abc'", 1, "'abc'"}, Line{"./play --do 'tree Nope'", 1, "'Nope'"},
        Line{"./play --do 'tap 640,360'", 1, "640,360"},
        Line{"./play --do 'shot now.png; wait 600' & until [ -e now.png ]; do sleep 0.1; done; kill $!; wait $!", 1,
             "'wait 600'"},

        Line{"./play 2>said & until grep display said; do sleep 0.1; done; kill $!", 0, "There is no display"},
        Line{"DISPLAY=:987 ./play", 1, "no window: "},
        // Also when it was said too early once, and lies there as a file.
        Line{"umask 077; mkdir -p $(dirname " + Server + "); echo help >" + Server + "; ./play 2>said & until [ -p " +
                 Server + " ]; do sleep 0.1; done; echo help >" + Server +
                 "; until grep clock said; do sleep 0.1; done; kill $!",
             0, "clock +2d"}));

// However the game ends: both get a Ctrl-C, and hear of the terminal's end; at a logout the display can go first. The
// server is held up until the game has ended, as by a slow disk.
TEST_F(Commands, TheServerOutlivesTheGameAndTakesTheTownThatItSavesLast) {
    for (const std::string end : {"kill -INT -- -$game", "kill -HUP -- -$game", "kill $display"}) {
        const auto [status, said] = type(R"(
            set -m
            trap 'kill $display; kill -CONT $server' EXIT  # or this test would wait for it for ever
            rm -rf town now.png number
            Xvfb -displayfd 3 3>number >/dev/null 2>&1 & display=$!
            until [ -s number ]; do sleep 0.1; done
            DISPLAY=:$(cat number) ./play --window MapEditLayout_UI --data town --fast --do 'wait 1
                tap buildingLayout0; wait 1.2; drag rangeLayout/circle 60,110; wait 0.5; tap rangeLayout/settleBtn
                shot now.png; wait 600' & game=$!
            until [ -e now.png ]; do sleep 0.1; done
            server=$(cat /proc/$game/task/*/children)
            kill -STOP $server
            )" + end + R"(
            wait $game
            kill -CONT $server
            for try in {1..100}; do
                grep -o 4001-1,4002-1 town/server/players.json && exit
                sleep 0.1
            done
            exit 1)");
        EXPECT_EQ(status, 0) << "two benches are still in stock after " << end << "\n" << said;
    }
}

// Its own lines of ./play, the longest shortened; those that would go on for ever quit once they are there.
std::vector<std::string> examplesOfReadme() {
    std::vector<std::string> examples;
    std::ifstream readme(SOURCES "/README.md");
    for (std::string line; std::getline(readme, line);) {
        if (!line.starts_with("./play --")) continue;
        line.insert(std::string("./play").size(), " --do quit");
        if (const size_t wait = line.find("wait 600"); wait != line.npos) line.replace(wait, 8, "wait 20");
        examples.push_back(line);
    }
    return examples;
}

class Readme : public Commands, public testing::WithParamInterface<std::string> {};

TEST_P(Readme, GivesExamplesThatWork) {
    const auto [status, said] = type(GetParam());
    EXPECT_EQ(status, 0) << GetParam() << "\n" << said;
    EXPECT_THAT(said, testing::Not(testing::HasSubstr("missing"))) << GetParam();
}

INSTANTIATE_TEST_SUITE_P(Every, Readme, testing::ValuesIn(examplesOfReadme()));

}  // namespace
