// The town hub's own buttons and bars, as the windows that open over them know them.
#pragma once

#include "frame/Prelude.h"

namespace engine {
class Node;
}

class HubInterface {
  public:
    virtual ~HubInterface() = default;
    virtual void UIActionIn() = 0;               // slides them back in; nothing when they are there
    virtual void UIActionOut() = 0;              // slides them out and hides them
    virtual int staminaMinutesLeft() const = 0;  // until the next point, as the top bar counts
};

// The one among the node's children, null in scenes that have none.
HubInterface* hubInterfaceIn(const Node* node);

// That of the running scene; nothing outside the hub.
void showHubInterface();
void hideHubInterface();
