// Tells the player that the diamonds don't suffice, and leads to the shop. The screens in and around a level each have
// their own look of it.
#pragma once

#include "frame/windows/SmallBoard.h"

inline constexpr const char* DiamondLackName = "LackDiamondsLayout";

struct DiamondLackLook {
    SmallBoard board{DiamondLackName};
    const char* goButton = "AdvertisementLayout_UI_redBtn223.png";
    const char* goFont = nullptr;  // null: the board's
    const char* goSound = Sounds::Click;
    bool closesOnGo = false;  // else it stays open under the shop
};

void openDiamondShop();

// In the middle of the parent. Null when one is open there already.
Layout* openDiamondLackWindow(Node& parent, const DiamondLackLook& look, std::function<void()> go = openDiamondShop);

// The player's diamonds on a strip, with a plus that opens the shop.
void createDiamondBalance(const Canvas& c, Vec2 at, const char* baseName, const char* icon,
                          const char* sound = nullptr);
