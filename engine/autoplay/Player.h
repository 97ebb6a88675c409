// A player's eyes and hands, for scripts and tests: finds what is on the stage, touches it and types.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Node.h"

namespace engine::player {

// A path of names such as "ShopLayout/buyBtn". It may begin anywhere on the stage: what is in sight goes before what
// isn't, and what lies higher in the tree before what lies deeper. "list/card[2]/buyBtn" means the second of the cards
// that aren't hidden.
Node* find(std::string_view path);

// The part of a node that is in sight. None when it is hidden, scrolled away, clipped, off the screen, scaled to
// nothing or wholly transparent, and all that stands on it too.
std::optional<Rect> sight(const Node& node);
bool shows(std::string_view path);
bool sees(std::string_view text);  // also as a part of a longer one

// The middle of what is in sight of a node, or a point given as "240,135"; none when there is no such thing.
std::optional<Vec2> place(std::string_view pathOrPoint);

// While the first finger is down: what lies over the node and took the touch from it. Null when nothing did.
Node* coverOf(const Node& node);

void scrollIntoView(const Node& node);  // moves every view around it at once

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

std::string pathOf(const Node& node);

// The names on the stage with their texts, a line a node, those that are hidden in brackets.
std::string tree(const Node& node, int depth = 0);

}  // namespace engine::player
