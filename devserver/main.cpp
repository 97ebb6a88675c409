#include <unistd.h>

#include <cstdio>
#include <iostream>

#include "devserver/Server.h"

// dorvalune-server [--gate PORT] [--game PORT] [--address IP] [--players FOLDER] [--files FOLDER]
int main(int count, char** arguments) {
    devserver::Options options;
    options.gatePort = 660;
    options.gamePort = 3308;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = arguments[i], value = arguments[i + 1];
        if (name == "--gate") options.gatePort = std::atoi(value.c_str());
        if (name == "--game") options.gamePort = std::atoi(value.c_str());
        if (name == "--address") options.address = value;
        if (name == "--players") options.players = value;
        if (name == "--files") options.files = value;
    }

    devserver::Server server(options);
    if (!server.isRunning()) {
        std::fprintf(stderr, "can't listen on ports %d and %d\n", options.gatePort, options.gamePort);
        return 1;
    }
    std::printf("gate %d game %d\n", server.gatePort(), server.gamePort());
    std::fflush(stdout);

    for (std::string line; std::getline(std::cin, line);) {
        if (line == "quit") return 0;
        std::cout << server.command(line) << std::flush;
    }
    pause();  // nobody types: until it is ended
}
