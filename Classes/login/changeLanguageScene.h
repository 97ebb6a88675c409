// Two seconds of black between the town in the old language and the town in the new one.
#pragma once

#include "engine/stage/Director.h"
#include "frame/Prelude.h"

class changeLanguageScene : public Scene {
  public:
    static std::shared_ptr<changeLanguageScene> create() { return make<changeLanguageScene>(); }
    static std::shared_ptr<changeLanguageScene> createScene() { return create(); }
    bool init() override;

  private:
    void enterHub();
};
