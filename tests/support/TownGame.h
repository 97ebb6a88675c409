// What a test can do and see in the real hub, whichever server stands behind it and however the player got there.
#pragma once

#include "support/Game.h"

class MainScene;

class TownGame : public Game {
  protected:
    void ask(int window);  // one of OpenLayout; it has popped in when the call returns
    void press(std::string_view button, Place place = Place::current());  // the same by a tap

    void closeFront();     // the window in front: by its "closeBtn", or without one by a tap beside it
    void dismissPopups();  // until the arrival is over

    static MainScene& hub();

    // The interface is in, the town takes touches, and no window, shield or reply is left.
    testing::AssertionResult isFree() const;
};
