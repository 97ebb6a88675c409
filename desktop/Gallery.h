// Every window of the game by its name, for developers: ./play --window ShopLayout, ./play --window list
//
// Each subsystem has a source in desktop/windows/ with a line for each window, and for each tab, popup or state that is
// worth a picture:
//
//     const gallery::Lines lines{
//         {"ShopLayout", gallery::overShield<ShopLayout>()},
//         {"ShopLayout/pets", gallery::byHub(OpenLayout::Shop), "tap classBtn7"},
//         {"TipsLayout", [] { GlobalTipsLayer("Hello"); }},
//     };
#pragma once

#include <functional>
#include <map>
#include <string>

#include "frame/windows/shieldLayer.h"

namespace gallery {

using Opener = std::function<void()>;

struct Line {
    std::string name;  // the class's, or "Class/state"; without spaces
    Opener open;       // called once the sample player stands in the town
    std::string then;  // what the player does once it has popped in, in the words of --do
};

struct Lines {
    Lines(std::initializer_list<Line> lines);
};

const std::map<std::string, Line>& lines();

std::string className(const std::type_info& type);

// As the hub opens most: under its class's name, over a shield, with the hub's interface out.
void showOverShield(std::shared_ptr<Node> window, std::string name);
template <class Window, class... Arguments>
Opener overShield(Arguments... arguments) {
    return [=] { showOverShield(Window::create(arguments...), className(typeid(Window))); };
}

Opener byHub(int code);  // asks the hub for it, see OpenLayout

// With the player's own kitchen, and without paying for it; false when there is no such level.
bool openLevel(int shop, int level);

// For a shop that is for sale: `open` waits until the player has bought and opened it.
Opener owning(int shop, Opener open);

}  // namespace gallery
