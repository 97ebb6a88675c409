// The game as the engine knows it: sets everything up at launch and runs the first scene.
#pragma once

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

class GameApp : public Application {
  public:
    static GameApp* instance;  // null until launch

    bool option(const std::string& name, const std::string& value) override;
    bool launch() override;
    void enterBackground() override;
    void enterForeground() override;

    void prepare();      // everything that the first scene needs
    void beforeStart();  // picks the fonts of the player's language, for every text made from then on
    void reStart();      // drops the link and starts again at the login scene

    static void connectFloors();  // hands the folders below what they need of those above

  protected:
    virtual std::shared_ptr<Scene> firstScene();

  private:
    uint32_t _atlasKey[4] = {};
};
