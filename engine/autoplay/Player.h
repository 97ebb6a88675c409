// A player's eyes and hands, for scripts and tests: finds what is on the stage, touches it and types.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Node.h"

namespace engine::player {

// A path of names such as "ShopLayout/buyBtn". It may begin anywhere on the stage: what is shown goes before what
// isn't, and what lies higher in the tree before what lies deeper.
Node* find(std::string_view path);

// The middle of a node that is shown, or a point given as "240,135"; none when there is no such thing.
std::optional<Vec2> place(std::string_view pathOrPoint);

// Fingers go from one place to another in a time; a tap goes nowhere.
class Gesture {
  public:
    struct Way {
        Vec2 from, to;
    };
    Gesture(std::vector<Way> fingers, float seconds) : _fingers(std::move(fingers)), _seconds(seconds) {}
    bool step(float seconds);  // once a frame; true when the fingers are up again

  private:
    std::vector<Way> _fingers;
    float _seconds;
    float _elapsed = 0;
    bool _down = false;
};

// The names on the stage, a line a node, those that are hidden in brackets.
std::string tree(const Node& node, int depth = 0);

}  // namespace engine::player
