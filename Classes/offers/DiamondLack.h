// Tells the player that the diamonds don't suffice, and leads to the shop. The screens around a level each have their
// own look of it.
#pragma once

#include "frame/windows/Canvas.h"

struct DiamondLackLook {
    const char* base;
    const char* closeButton;
    const char* confirmButton;
    const char* font;
    const char* name = "LackDiamondsLayout";
    bool closesOnConfirm = false;  // else it stays open under the shop
};

// In the middle of the parent. Null when one is open there already.
Layout* openDiamondLackWindow(Node& parent, const DiamondLackLook& look);

// The player's diamonds on a strip, with a plus that opens the shop.
void createDiamondBalance(const Canvas& c, Vec2 at, const char* baseName, const char* icon,
                          const char* sound = nullptr);
