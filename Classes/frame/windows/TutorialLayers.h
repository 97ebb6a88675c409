// What lies over the screen while a guide leads the player's finger.
#pragma once

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

// Darkens all but the hole that the guide's clipping node leaves. Takes no touches.
class tutorialLayer : public Layout {
  public:
    static std::shared_ptr<tutorialLayer> create() { return make<tutorialLayer>(); }
    bool init() override;
};

// Unseen: the next tap anywhere goes on to the level chooser's next lesson and takes the pointer away, and the layer.
class tutorialClearLayer : public Layout {
  public:
    static std::shared_ptr<tutorialClearLayer> create() { return make<tutorialClearLayer>(); }
    bool init() override;

  private:
    void goOn();
};

// Keeps all touches from the kitchen, and tells the level of those that the cooking lesson waits for. It lies in a
// clipping node on the node whose children are the kitchen's objects.
class cookTutorialLayer : public Layout {
  public:
    static std::shared_ptr<cookTutorialLayer> create() { return make<cookTutorialLayer>(); }
    bool init() override;

  private:
    void touched(Vec2 point);
};
