// A short notice in the middle of a window: a board with a title and a close button. Nothing beside it takes a touch.
#pragma once

#include "frame/windows/Canvas.h"

// As it looks inside a level, unless it says otherwise.
struct SmallBoard {
    const char* name;
    const char* picture = "InGameSettingLayout_UI_promptBase222.png";
    const char* closeButton = "InGameSettingLayout_UI_closeBtn222.png";
    Canvas::Face font = {Fonts::Title, 10};
    int z = 9;
    const char* closeSound = Sounds::HideWindow;
};

Layout& openSmallBoard(Node& window, const SmallBoard& board, const std::string& title);
