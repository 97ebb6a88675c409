// The board of a confirmation, with its title and the button that closes it.
#pragma once

#include "frame/windows/Canvas.h"

namespace shop {

struct ConfirmFrame {
    const char* picture;
    Vec2 at;
    float height;
    Vec2 titleAt, closeAt;
};

void addConfirmFrame(Layout& window, const ConfirmFrame& frame, const std::string& title,
                     std::function<void()> onClose = {});

}  // namespace shop
