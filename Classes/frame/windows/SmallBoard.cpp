/*
 * Builds a titled board with a close button in the middle of a window and returns its box, to
 * which the caller can add more.
 */
#include "frame/windows/SmallBoard.h"

#include "frame/windows/shieldLayer.h"

Layout& openSmallBoard(Node& window, const SmallBoard& board, const std::string& title) {
    const Canvas outside(window);
    Layout& box = outside.box(board.name, {.at = outside.middle(), .height = 0.44f, .width = 0.57f, .z = board.z});
    // The shield is a child of the box, under the picture, so it goes when the box goes. Its name
    // is "mask", so the functions that look for "shieldLayer" pass it by.
    createShieldLayer(&box, 0, "mask", box.contentSize().center());

    const Canvas c = Canvas(box).with(board.font);
    c.picture("bgBase", board.picture, {.at = c.middle(), .height = 0.44f, .z = 1});
    c.text("titleLabel", title,
           {.at = {0.292f, 0.392f}, .height = 0.058f, .z = 5, .outline = {1, {164, 80, 25}}, .shrink = 0.34f});
    c.button("closeBtn", board.closeButton,
             {.at = {0.505f, 0.392f}, .height = 0.0445f, .z = 4, .zoom = true, .sound = board.closeSound},
             [&box] { box.removeFromParent(); });
    return box;
}
