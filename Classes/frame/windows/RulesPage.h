// A lined page with a window's rules, over that window. It opens once, under the name "popupDescWindow".
#pragma once

#include <string>

#include "engine/stage/Node.h"
#include "frame/Prelude.h"

struct RulesPage {
    const char* titleKey;
    const char* textKey;
    std::string board, closeButton, line;  // frames
};

void popupRulesPage(Node& window, const RulesPage& look);
