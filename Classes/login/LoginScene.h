// Where the game starts: finds the server. Nobody can log in here yet.
#pragma once

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

class LoginScene : public Scene {
  public:
    static std::shared_ptr<LoginScene> createScene(int openingType);  // 0: a normal start
    static int openingType;
    bool init() override;

  protected:
    void onEnter() override;
    void onExit() override;
};
