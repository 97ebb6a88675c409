#include <sys/stat.h>

#include <cstdio>
#include <fstream>
#include <iostream>
#include <thread>

#include "devserver/Sample.h"
#include "devserver/Server.h"

namespace {

void obey(devserver::Server& server, std::istream& commands) {
    for (std::string line; std::getline(commands, line);) {
        if (line == "quit") std::_Exit(0);  // whatever players did is saved
        std::cerr << server.command(line);
    }
}

}  // namespace

// dorvalune-server [--gate PORT] [--game PORT] [--address IP] [--players FOLDER] [--files FOLDER] [--commands PIPE]
//                  [--player new|veteran] [--language zh|en]
// Says its ports on the standard output. Takes commands (try "help") from its standard input, with which it ends, and
// from a named pipe that it makes; its answers are messages for whoever plays.
int main(int count, char** arguments) {
    devserver::Options options;
    options.gatePort = 660;
    options.gamePort = 3308;
    options.phone = [](const std::string& number, const std::string& code) {
        std::fprintf(stderr, "The phone %s shows: your code is %s\n", number.c_str(), code.c_str());
    };
    std::string pipe;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--gate") options.gatePort = std::atoi(value.c_str());
        if (name == "--game") options.gamePort = std::atoi(value.c_str());
        if (name == "--address") options.address = value;
        if (name == "--players") options.players = value;
        if (name == "--player") options.veterans = value == "veteran";
        if (name == "--language") devserver::speaksEnglish = value == "en";
        if (name == "--files") options.files = value;
        if (name == "--commands") pipe = value;
    }

    devserver::Server server(options);
    if (!server.isRunning()) {
        std::fprintf(stderr, "can't listen on loopback ports %d and %d of %s\n", options.gatePort, options.gamePort,
                     options.address.c_str());
        return 1;
    }
    if (!pipe.empty()) mkfifo(pipe.c_str(), 0600);
    std::printf("gate %d game %d\n", server.gatePort(), server.gamePort());
    std::fflush(stdout);

    if (!pipe.empty()) {
        std::thread([&server, pipe] {
            std::fstream commands(pipe);  // also for writing: it doesn't end when a writer goes
            obey(server, commands);
        }).detach();
    }
    obey(server, std::cin);
    std::_Exit(0);
}
