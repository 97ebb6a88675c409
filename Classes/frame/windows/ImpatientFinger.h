// A finger that goes on tapping where the player has tapped doesn't mean what comes up there from below. One of these
// stands around whatever may take a window away under it:
//
//     const ImpatientFinger finger;
//     window.removeFromParent();
//
// What lay below stays deaf for the finger until it rests or taps elsewhere.
#pragma once

#include <string>
#include <vector>

namespace engine {
class Node;
}

// The same for a question that has just come up under the finger: its buttons wait until that rests or goes elsewhere.
void keepImpatientFingerFrom(const engine::Node& question);

class ImpatientFinger {
  public:
    ImpatientFinger();
    ~ImpatientFinger();
    ImpatientFinger(const ImpatientFinger&) = delete;
    ImpatientFinger& operator=(const ImpatientFinger&) = delete;

  private:
    std::vector<std::string> _under;  // the paths of what lies there, front-most first; empty while no finger taps
};
