/*
 * Works the running hub for a test and tells whether it has come to rest. `belongs` decides which
 * of the hub's children may stay; `closeFront` closes the foremost of the others, `dismissPopups`
 * repeats that until the arrival is over, and `isFree` names what is left. They reach the scene
 * through `hub`, which throws with a picture of the stage when there is none.
 */
#include "support/TownGame.h"

#include "frame/basics/NodeTree.h"
#include "frame/globals/Screens.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "map/MapLayout.h"
#include "net/Inbox.h"

namespace {

constexpr float PopIn = 0.7f;
// A bound, so that a window that won't close can't keep `dismissPopups` in its loop for good.
constexpr int MostPopups = 40;

// What may stand in a hub in which nothing is going on.
bool belongs(const Node& child) {
    constexpr std::string_view names[] = {"MapLayout", MainInterfaceLayout_UI::Name, "mainUILayout", "BroadcastLayout"};
    if (child.name() == "MapEditLayout_UI") return !player::shows("StorehouseCloseBtn");  // it waits below the screen
    return std::ranges::count(names, child.name()) || (child.name() == "EditMapPopUpLayout_UI" && !child.isVisible());
}

}  // namespace

void TownGame::ask(int window) {
    g_openSpecificLayout = window;
    play(PopIn);
}

void TownGame::press(std::string_view button, Place place) {
    tap(button, place);
    play(PopIn);
}

void TownGame::closeFront() {
    Vec2 at{240, 4};
    const auto& all = hub().children();
    // Searched from the last child, which counts as the foremost; when only permanent ones are
    // left, nothing is tapped.
    const auto front = std::find_if(all.rbegin(), all.rend(), [](const auto& child) { return !belongs(*child); });
    if (front == all.rend()) return;
    traverseNodeTree(front->get(), [&](Node* part) {
        if ((part->name() == "closeBtn" || part->name() == "CloseBtn") && player::sight(*part))
            at = part->worldBox().center();
        return true;
    });
    // `tap` takes a place as text too: the point used without a close button becomes
    // "240.000000,4.000000".
    press(std::to_string(at.x) + "," + std::to_string(at.y));
}

void TownGame::dismissPopups() {
    for (int i = 0; i < MostPopups && !hub().isFree(); ++i) {
        play(1);
        closeFront();
    }
    play(PopIn);
}

MainScene& TownGame::hub() {
    if (!MainScene::running()) throw std::runtime_error("the player isn't in the hub:\n" + tree());
    return *MainScene::running();
}

testing::AssertionResult TownGame::isFree() const {
    const MainInterfaceLayout_UI* const interface = hub().mainInterface();
    // Each fault is added instead of ending the check, so that one failure tells all that is in
    // the way.
    std::string wrong;
    if (!hub().isFree()) wrong += "the arrival isn't over; ";
    if (!interface || !interface->isUIShown() || !interface->isVisible()) wrong += "the interface is out; ";
    if (interface && interface->child("LAYOUTTOUCHBLOCK")) wrong += "the interface is blocked; ";
    if (!hub().mapLayer() || hub().mapLayer()->isTouchBlocked()) wrong += "the town takes no touches; ";
    for (const auto& child : hub().children()) wrong += belongs(*child) ? "" : "there is a " + child->name() + "; ";
    for (const std::string& message : g_messageReceived) wrong += "nobody takes " + message.substr(0, 40) + "; ";
    return wrong.empty() ? testing::AssertionSuccess() : testing::AssertionFailure() << wrong;
}
