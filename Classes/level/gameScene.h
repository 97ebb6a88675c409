// The scene in which one cooking level is played. Whoever has filled the globals of `LevelChoice.h` opens it.
#pragma once

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

class gameScene : public Scene {
  public:
    static std::shared_ptr<gameScene> create() { return make<gameScene>(); }
    static void enter();          // a new one fades in over whatever runs
    static gameScene* _instance;  // the newest, null when it is gone
    ~gameScene() override;
    bool init() override;

    int customerTotal = 0;  // who come in all, where their number is the limit
};
