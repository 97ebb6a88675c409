// Stands in for the game's servers on this machine: the gate that names the game server, the game server itself,
// and the host of the downloadable files. It makes trouble on command.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace devserver {

struct Options {
    int gatePort = 0;  // 0: any free port
    int gamePort = 0;
    std::string address = "127.0.0.1";  // where it listens, and what the gate names
    std::string players;                // folder that keeps the players between runs; "": they are forgotten
    std::string files;                  // folder of downloadable files
    bool veterans = false;              // whoever begins is the sample world's veteran
    std::function<void(const std::string& number, const std::string& code)> phone;  // gets the codes for logging in
    std::function<int64_t()> clock;                                                 // null: the machine's
    std::string gateKey = "devGateKey012345";
    std::string startVector = "devstartvectorab";
};

class Server {
  public:
    explicit Server(Options options = {});
    ~Server();  // as if its machine went down

    bool isRunning() const;  // false when a port was taken, or the address isn't loopback
    int gatePort() const;
    int gamePort() const;

    // One line of what `help` lists, such as "drop" or "late 3". Gives what there is to say to it.
    std::string command(const std::string& line);

    // Ends the program when no link is left, since the last thing that comes over a link is its end, or when nothing
    // has come for so long. Never in the middle of a save.
    [[noreturn]] void endProgram(std::chrono::seconds longestSilence);

    // What the game asked, oldest first, as "id:argument:argument...".
    std::vector<std::string> requests() const;
    std::vector<std::string> complaints() const;  // requests that nobody knows, or whose answer failed

    // The frames of the newest link; none while that is cut or gone. One that is to be late counts once it is due.
    struct Tally {
        int received = 0, sent = 0;
    };
    std::optional<Tally> tally() const;

  private:
    struct Impl;
    std::unique_ptr<Impl> _impl;
};

}  // namespace devserver
