// A customer at the counter and what they ordered.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Node;
class Skeleton;
}  // namespace engine

struct OrderClass {
    int itemID = 0;
    bool served = false;
};

struct CustomerClass {
    std::shared_ptr<engine::Skeleton> figure;
    int slot = 0;  // 0 to 3, from the left
    int customerID = 0;
    int fullPatience = 0;         // seconds
    int patience = 0;             // left; -1 when it has run out
    bool waiting = false;         // from the order bubble's appearing until they leave
    std::string mood = "normal";  // or "angry"
    std::vector<std::shared_ptr<OrderClass>> orders;

    std::weak_ptr<engine::Node> bubble;
    bool walking = false;   // in or out
    bool finished = false;  // has paid, if for anything
};
