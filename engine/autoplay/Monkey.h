// Random fingers: taps, drags and types on whatever can be touched, and notices when the game is stuck.
#pragma once

#include <deque>
#include <map>
#include <memory>
#include <random>
#include <set>
#include <string>

#include "engine/autoplay/Player.h"

namespace engine {

// Each game defines this one: the paths of the notices from which there is, on purpose, no way on.
std::vector<std::string> finalNotices();

class Monkey {
  public:
    explicit Monkey(uint64_t seed, std::vector<std::string> finalNotices = {})
        : _luck(seed), _finalNotices(std::move(finalNotices)) {}

    void step(float seconds);  // after each frame
    // For half a minute the same things could be touched and nothing new was to be read, whatever spot it tried
    // and whatever it pulled at.
    bool isStuck() const;
    // Why the run is over although nothing is wrong: the game has quit, or shows a final notice.
    std::optional<std::string> properEnd() const;
    std::string report() const;  // its last moves, and what can be touched

  private:
    struct Target {
        std::string path;
        Vec2 at;
    };
    // Since anything new was seen.
    struct Search {
        float seconds = 0;
        int spots = 0;       // of the screen, tapped
        size_t pulled = 0;   // widgets beyond the screen that a drag brought no nearer
        float distance = 0;  // of the next of those before the last drag; 0 before the first
        bool isOver = false;
    };
    static std::vector<Target> targets();
    void look();
    void move();
    void search();
    void pull();
    void tap(const std::string& what, Vec2 at);
    void type();
    const Target& leastTried();
    float between(float least, float most);
    Vec2 anywhere();

    std::mt19937_64 _luck;  // its own, so that the game's stays as its seed has it
    std::vector<std::string> _finalNotices;
    std::optional<std::string> _finalNotice;  // the one that it has seen
    std::unique_ptr<player::Gesture> _gesture;
    float _rest = 0;
    std::vector<Target> _targets;
    std::set<std::string> _read;  // since the targets last changed
    Search _search;
    std::map<std::string, int> _tries;
    std::deque<std::string> _lastMoves;
};

}  // namespace engine
