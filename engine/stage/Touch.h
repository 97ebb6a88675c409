// Fingers on the screen. A new touch is offered to nodes front-most first, in drawing order, and stays with
// those that claimed it. Invisible nodes take none, transparent ones do.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {

class Node;
class Pressable;

struct Touch {
    int id = 0;
    Vec2 position;  // in the stage's points, like `Node::toWorld`
    Vec2 previous;
    Vec2 start;
    double time = 0;  // when the finger came down, in seconds: for the time between two touches
    Vec2 delta() const { return position - previous; }
};

// One finger at a time. `began` returns whether the node claims the touch, wherever it is; a listener that swallows
// keeps it from everything below, one that doesn't lets the others have the same touch too, after itself.
struct TouchListener {
    std::function<bool(const Touch&)> began;
    std::function<void(const Touch&)> moved;
    std::function<void(const Touch&)> ended;
    std::function<void(const Touch&)> cancelled;
    bool swallows = true;
};

// All fingers that changed together and that nobody swallowed. `stop` keeps this one change from the listeners below.
struct Touches {
    std::vector<Touch> all;
    bool stopped = false;
    void stop() { stopped = true; }
};
struct TouchesListener {
    std::function<void(Touches&)> began;
    std::function<void(Touches&)> moved;
    std::function<void(Touches&)> ended;
    std::function<void(Touches&)> cancelled;
};

// While a widget is held the gate is shut: no other finger begins a touch on a widget. Game code may open it early.
// A finger that a swallowing widget had to refuse reaches nothing below that widget either.
struct TouchGate {
    bool open = true;
};
extern TouchGate touchGate;

// What the host, the `--do` script and tests call, once for all fingers that changed together.
namespace touches {

struct Finger {
    int id = 0;
    Vec2 position;
    std::optional<double> time = {};  // when it came down; left out: in this frame
};
void begin(const std::vector<Finger>& fingers);
void move(const std::vector<Finger>& fingers);
void end(const std::vector<Finger>& fingers);
void cancel(const std::vector<Finger>& fingers);
void cancelAll();  // the app goes to the background, or what they may hold goes away

// For a mouse wheel: two fingers spread about a point by that factor, at once. Only the all-at-once listeners hear of
// them, so nothing is pressed.
void pinch(Vec2 middle, float factor);

// The node that kept a finger which is down from all below it; null when none did.
Node* swallower(int finger);
// Whether what lies there would heed a finger by now; see `Widget::setCostly`.
bool isHeeded(Vec2 at);

// For a widget that can't be held any longer; whether it was.
bool release(Pressable& widget);

}  // namespace touches
}  // namespace engine
