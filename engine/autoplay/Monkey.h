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

class Monkey {
  public:
    explicit Monkey(uint64_t seed) : _luck(seed) {}

    void step(float seconds);  // after each frame
    // For half a minute the same things could be touched and nothing new was to be read, whatever spot it tried.
    bool isStuck() const;
    std::string report() const;  // its last moves, and what can be touched

  private:
    struct Target {
        std::string path;
        Vec2 at;
    };
    static std::vector<Target> targets();
    void look();
    void move();
    void tap(const std::string& what, Vec2 at);
    void type();
    const Target& leastTried();
    float between(float least, float most);
    Vec2 anywhere();

    std::mt19937_64 _luck;  // its own, so that the game's stays as its seed has it
    std::unique_ptr<player::Gesture> _gesture;
    float _rest = 0;
    std::vector<Target> _targets;
    std::set<std::string> _read;  // since the targets last changed
    float _unchanged = 0;         // seconds without anything new
    int _searched = 0;            // spots of the screen since then
    std::map<std::string, int> _tries;
    std::deque<std::string> _lastMoves;
};

}  // namespace engine
