// One plate on the counter of a classic kitchen, where an item grows and waits until it is served.
#pragma once

#include <memory>
#include <vector>

#include "engine/base/Geometry.h"

namespace engine {
class Node;
}

struct gameMachineVolumeName;

struct DishClass {
    int index = 0;
    int dishID = 0;  // the kind of plate
    int itemID = 0;  // on the plate now, 0 for none
    std::shared_ptr<gameMachineVolumeName> sounds;
    float scale = 0;
    int zOrder = 0;
    engine::Vec2 position;  // in the kitchen layer
    engine::Vec2 offset;
    int nameIndex = 0;
    std::shared_ptr<engine::Node> picture;  // of the item
    std::vector<int> contents;              // the plate's own id, then what was put on it
};
