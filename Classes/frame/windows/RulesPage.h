// A lined page with a window's rules, over that window. It opens once, under the name "popupDescWindow".
#pragma once

#include <string>

#include "frame/windows/Canvas.h"

struct RulesPage {
    std::string title, text;
    std::string board, closeButton, line;  // frames
    float lineHeight = 0.0155f;
    Color ink{41, 62, 84};
    Canvas::Outline titleRim{1, {157, 164, 170}};
    float titleX = -0.243f;  // from the middle
    Vec2 titleAnchor = Center;
    const char* titleFont = Fonts::Plain;
    const char* closeSound = nullptr;
    bool keepsToRuling = false;  // whichever font the device has; else the lines have a fixed gap
};

Node* popupRulesPage(Node& window, const RulesPage& look);  // null when it was open
