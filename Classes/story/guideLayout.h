// The box in which somebody explains the level chooser: a portrait and the words of the lesson that is due.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class guideLayout : public Layout {
  public:
    static std::shared_ptr<guideLayout> create() { return make<guideLayout>(); }
    bool init() override;

  private:
    void createGuideCaseLayer();
};
