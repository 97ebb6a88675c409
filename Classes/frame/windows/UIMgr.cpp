/*
 * Finds the hub's interface in the running scene by name and type, shows or hides it, and closes
 * windows together with their shield.
 */
#include "frame/windows/UIMgr.h"

#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"

HubInterface* hubInterfaceIn(const Node* node) {
    return node ? dynamic_cast<HubInterface*>(node->child("MainInterfaceLayout_UI")) : nullptr;
}

UIMgr* UIMgr::getInstance() {
    static UIMgr manager;
    return &manager;
}

void UIMgr::close(BaseLayout* window) {
    if (!runningScene() || !window) return;
    detectAndRemoveChild(runningScene(), "shieldLayer");
    if (HubInterface* const hub = hubInterfaceIn(runningScene())) hub->UIActionIn();
    window->closeLayout();
}

// A missing window arrives as null at the other `close`, which returns before it touches the
// shield or the hub.
void UIMgr::close(const std::string& name) {
    if (runningScene()) close(runningScene()->child<BaseLayout>(name));
}

void showHubInterface() {
    if (HubInterface* const interface = hubInterfaceIn(runningScene())) interface->UIActionIn();
}

void hideHubInterface() {
    if (HubInterface* const interface = hubInterfaceIn(runningScene())) interface->UIActionOut();
}
