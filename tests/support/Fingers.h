// A player's fingers, for tests: points are the stage's.
#pragma once

#include "engine/stage/Node.h"
#include "engine/stage/Touch.h"

namespace fingers {

inline engine::Vec2& at(int id) {
    static std::map<int, engine::Vec2> places;
    return places[id];
}

inline void press(engine::Vec2 point, int id = 0) { engine::touches::begin({{id, at(id) = point}}); }
inline void drag(engine::Vec2 point, int id = 0) { engine::touches::move({{id, at(id) = point}}); }
inline void lift(int id = 0) { engine::touches::end({{id, at(id)}}); }

inline void tap(engine::Vec2 point) {
    press(point);
    lift();
}
inline void tap(const engine::Node& node) { tap(node.worldBox().center()); }

// In so many steps, then lifts.
inline void swipe(engine::Vec2 from, engine::Vec2 to, int steps = 10) {
    press(from);
    for (int i = 1; i <= steps; ++i) drag(from + (to - from) * (float(i) / float(steps)));
    lift();
}

// Two fingers side by side go from one distance to another in so many steps, then lift.
inline void pinch(engine::Vec2 middle, float from, float to, int steps = 10) {
    const auto pair = [middle](float distance) {
        const engine::Vec2 half{distance / 2, 0};
        return std::vector<engine::touches::Finger>{{0, middle - half}, {1, middle + half}};
    };
    engine::touches::begin(pair(from));
    for (int i = 1; i <= steps; ++i) engine::touches::move(pair(std::lerp(from, to, float(i) / float(steps))));
    engine::touches::end(pair(to));
}

}  // namespace fingers
