// The game server without its network: a request goes in, messages come out. It makes trouble on command.
#pragma once

#include "devserver/Subsystem.h"

namespace devserver {

struct Setup {
    std::string players;  // folder that keeps the players between runs; "": they are forgotten
    std::string files;    // folder of downloadable files
    bool veterans = false;
    std::function<int64_t()> clock;  // null: the machine's
};

class StandIn {
  public:
    explicit StandIn(const Setup& setup = {});

    struct Messages {
        Texts texts;
        double late = 0;  // seconds that the link holds them back
    };
    Messages answer(const std::string& request);  // "id:filler:user:server:argument..."

    struct Outcome {
        bool known = true;
        std::string said;  // to whoever gave the command
        Texts pushes;      // to the game
    };
    Outcome command(const std::string& line);
    static std::string help();

    World world;
    Texts requests;    // oldest first, as "id:argument:argument..."
    Texts complaints;  // requests that nobody knows, or whose answer failed

  private:
    struct Trouble {
        std::string kind;
        std::string detail;
    };

    Texts respond(const Request& request, bool isLogin, const std::string& echo);
    Answer ask(const Request& request, bool isLogin);
    Answer complain(const std::string& what);
    bool setClock(const std::string& when);

    std::map<int, std::string> _scripted;
    std::multimap<int, Trouble> _troubles;
};

}  // namespace devserver
