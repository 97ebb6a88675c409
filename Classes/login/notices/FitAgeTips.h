// Explains for which ages the game is meant; the start screen's age sign opens it.
#pragma once

#include "frame/windows/BaseLayout.h"

class FitAgeTips : public BaseLayout {
  public:
    static std::shared_ptr<FitAgeTips> create() { return make<FitAgeTips>(); }
    bool init() override;

  private:
    void createReadFitAgeLayout();
};
