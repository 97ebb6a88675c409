// What the popups of the capsule machine and of its stamp shop have in common.
#pragma once

#include "frame/windows/Canvas.h"

namespace gacha {

inline constexpr Color Amber{227, 113, 7}, Rose{237, 72, 93};

// Over all of the window, which it darkens with its "mask".
Layout& cover(Node& window, std::string name, int z);
void addCloseButton(Layout& popup, Vec2 at);

struct Question {
    std::string title, text, yes;
    std::string no = "取 消";
    std::string closeButton = "Gacha_closeBtn.png";
    float closeHeight = 0.104f;
    bool costly = false;  // "yes" pays
};
// "No" and the close button take the popup away; "yes" does only what it is given.
void ask(Layout& popup, const Question& question, Widget::Click onYes);

}  // namespace gacha
