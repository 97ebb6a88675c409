// The town hub, where the player stands between levels: it holds the map and the interface, takes the server's replies
// and opens the windows.
//
//     if (const auto hub = MainScene::create()) director::replaceScene(hub, 0.3f);
#pragma once

#include <string>

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

class MainScene : public Scene {
  public:
    // Null less than three seconds after the last one, so that a double tap makes one hub. Stops the running scene's
    // timers.
    static std::shared_ptr<MainScene> create() { return make<MainScene>(); }
    static std::shared_ptr<MainScene> createScene() { return create(); }
    static double lastTimeCreate;

    bool init() override;
};
