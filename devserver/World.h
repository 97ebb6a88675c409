// The players that the server knows, kept in one JSON file between runs.
#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace devserver {

// What the server remembers of a player: numbers ("coins") and texts ("map") by name. A name that was never
// written reads as 0 or as "0", which is also how the game's messages say "none".
class Player {
  public:
    Player();  // somebody who begins today

    int64_t number(const std::string& name) const;
    void set(const std::string& name, int64_t value) { _numbers[name] = value; }
    // Takes the price out of a purse, or takes nothing.
    bool pay(const std::string& purse, int64_t price);

    std::string text(const std::string& name) const;
    void set(const std::string& name, std::string value) { _texts[name] = std::move(value); }

    // To a list such as "12-3,15-1": id and count.
    void add(const std::string& list, const std::string& id, int amount);

    bool operator==(const Player&) const = default;

  private:
    friend class World;
    std::map<std::string, int64_t> _numbers;
    std::map<std::string, std::string> _texts;
};

class World {
  public:
    explicit World(std::string folder);  // "": nothing is kept

    Player& player(const std::string& id) { return _players[id]; }
    void save() const;

  private:
    std::string _file;
    std::map<std::string, Player> _players;
};

}  // namespace devserver
