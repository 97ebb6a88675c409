// The game as it runs on a desktop: with a stand-in for the phone's Java side.
#pragma once

#include "frame/GameApp.h"

class DesktopApp : public GameApp {
  public:
    DesktopApp();
};
