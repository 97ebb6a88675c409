// What the windows that offer one thing by itself have in common: a text to read, and "not again today".
#pragma once

#include "frame/windows/Canvas.h"

namespace quickBuy {

// A picture of these windows: "bg" gives "QuickBuyShopLayout_bg.png".
std::string frame(const std::string& name);

void addDescription(const Canvas& c, const std::string& text, Canvas::Spec room, Color ink);
// `toggle` changes the player's mind, and says whether the window may come again today.
void addToggle(const Canvas& c, Vec2 at, const Canvas::Spec& words, std::function<bool()> toggle);

}  // namespace quickBuy
