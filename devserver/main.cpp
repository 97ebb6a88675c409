#include <fcntl.h>
#include <poll.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <thread>

#include "devserver/Sample.h"
#include "devserver/Server.h"
#include "engine/host/SaveFolder.h"

namespace {

using namespace std::chrono_literals;

constexpr auto LongestSilence = 5s;  // of a link that is still there when the game has ended
constexpr auto LongestWait = 30s;    // for the stand-in before, whose disk may take its time

// A pipe of ours stays, since somebody may be waiting there for us to listen. All else goes, such as what was written
// there while nobody did, or another user's link.
void makePipe(const std::string& path) {
    struct stat info {};
    if (lstat(path.c_str(), &info) == 0 && S_ISFIFO(info.st_mode) && info.st_uid == geteuid()) return;
    unlink(path.c_str());
    mkfifo(path.c_str(), 0600);
}

// One stand-in at a time keeps its players there. That of a game which was closed just now may still be saving: until
// it has ended, ours has the game's folder, so that no other game begins. Gives the refusal.
std::string takeFolder(const std::string& data, const std::string& players) {
    const int folder = open(players.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // locked until the program ends
    const auto isTaken = [&] { return flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; };
    if (!isTaken()) return "";
    const engine::SaveFolder game(data);
    if (!game.refusal().empty()) return game.refusal();
    const auto latest = std::chrono::steady_clock::now() + LongestWait;
    while (isTaken()) {
        pollfd input{STDIN_FILENO, POLLIN, 0};
        poll(&input, 1, 0);
        if (input.revents == POLLHUP) std::_Exit(0);  // whoever started us has gone, and has left no command
        std::this_thread::sleep_for(50ms);
        if (std::chrono::steady_clock::now() > latest)
            return "Another server is saving to " + players + ". End it, or play from another folder with --data.";
    }
    return "";
}

void obey(devserver::Server& server, std::istream& commands) {
    for (std::string line; std::getline(commands, line);) {
        if (line == "quit") server.endProgram(0s);
        std::cerr << server.command(line);
    }
}

}  // namespace

// dorvalune-server [--gate PORT] [--game PORT] [--address IP] [--data FOLDER] [--files FOLDER]
//                  [--player new|veteran] [--language zh|en]
// Says its ports on the standard output. Takes commands (try "help") from its standard input, and ends after that and
// the links; its answers are messages for whoever plays. In the folder that the game saves into it has one of its own,
// "server": it keeps its players there, and takes commands from a named pipe.
int main(int count, char** arguments) {
    devserver::Options options;
    options.gatePort = 660;
    options.gamePort = 3308;
    options.phone = [](const std::string& number, const std::string& code) {
        std::fprintf(stderr, "The phone %s shows: your code is %s\n", number.c_str(), code.c_str());
    };
    std::string data, pipe;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--gate") options.gatePort = std::atoi(value.c_str());
        if (name == "--game") options.gamePort = std::atoi(value.c_str());
        if (name == "--address") options.address = value;
        if (name == "--data") data = value;
        if (name == "--player") options.veterans = value == "veteran";
        if (name == "--language") devserver::speaksEnglish = value == "en";
        if (name == "--files") options.files = value;
    }
    if (!data.empty()) {
        options.players = data + "/server";
        pipe = options.players + "/commands";
        std::string refusal = engine::SaveFolder::prepare(data);
        if (refusal.empty()) {
            std::error_code unwritable;  // whatever fails to be saved there says so
            std::filesystem::create_directory(options.players, unwritable);
            refusal = takeFolder(data, options.players);
        }
        if (!refusal.empty()) {
            std::fprintf(stderr, "%s\n", refusal.c_str());
            return 1;
        }
    }

    devserver::Server server(options);
    if (!server.isRunning()) {
        std::fprintf(stderr, "can't listen on loopback ports %d and %d of %s\n", options.gatePort, options.gamePort,
                     options.address.c_str());
        return 1;
    }
    if (!pipe.empty()) makePipe(pipe);
    std::printf("gate %d game %d\n", server.gatePort(), server.gamePort());
    std::fflush(stdout);

    if (!pipe.empty()) {
        std::thread([&server, pipe] {
            std::fstream commands(pipe);  // also for writing: it doesn't end when a writer goes
            obey(server, commands);
        }).detach();
    }
    obey(server, std::cin);
    server.endProgram(LongestSilence);
}
