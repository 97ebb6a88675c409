// The dark pane under every window: whoever taps beside the window taps this.
#pragma once

#include <string>

#include "engine/widgets/Widget.h"
#include "frame/Prelude.h"

class shieldLayer : public Layout {
  public:
    static std::shared_ptr<shieldLayer> create() { return make<shieldLayer>(); }
    static shieldLayer* frontOneIn(const Node* node);  // among its children, but for those that are leaving
    bool init() override;

    // Fades away first; asked a second time, it goes at once.
    void removeFromParent(bool cleanup = true) override;

    void fadeInOver(float seconds);
    void leaveOver(float seconds, float after = 0);
};

void createShieldLayer(Node* parent, int z, std::string name, Vec2 position);
void removeShieldBeside(const Node& window);  // the first of its parent's children with that name

// Opens a window as the hub does: in the middle of the screen, with a shield just below it.
Node* openOverShield(std::shared_ptr<Node> window, std::string name);
