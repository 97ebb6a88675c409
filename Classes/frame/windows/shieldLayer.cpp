/*
 * Provides the dark pane that catches touches beside a window, and opens windows above one. A pane
 * opened by openOverShield is the window's sibling, not its child, so closing the window must also
 * remove the pane, as removeShieldBeside does. Leaving takes time, and an action under FadeTag
 * marks a pane that is on its way out.
 */
#include "frame/windows/shieldLayer.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"

namespace {

constexpr Size Everything{4000, 4000};
constexpr int FadeTag = 10086;
constexpr int WindowZ = 1000000;

}  // namespace

bool shieldLayer::init() {
    if (!Layout::init()) return false;
    setContentSize(Everything);
    setAnchor(Center);
    setBackground(Black, 128);
    setTouchEnabled(true);
    setPassToParents(false);
    onPress([](Press press, const Touch&) {
        if (press == Press::Began) log::debug("230812 touched shieldLayer");
    });
    return true;
}

// The last match among the children wins. A fading pane is still a child, so the tag must rule it
// out.
shieldLayer* shieldLayer::frontOneIn(const Node* node) {
    shieldLayer* front = nullptr;
    if (!node) return front;
    for (const auto& child : node->children()) {
        if (child->name() != "shieldLayer" || child->isRunningAction(FadeTag)) continue;
        if (auto* const shield = dynamic_cast<shieldLayer*>(child.get())) front = shield;
    }
    return front;
}

// After the first call the pane remains with its parent for about 0.11 seconds; code that needs it
// gone at once has to call again.
void shieldLayer::removeFromParent(bool cleanup) {
    if (isRunningAction(FadeTag)) return Layout::removeFromParent(cleanup);
    leaveOver(0.1f, 0.01f);
}

// This fade has no tag, so a pane that is still appearing counts as present.
void shieldLayer::fadeInOver(float seconds) {
    setOpacity(0);
    runAction(fadeIn(seconds));
}

void shieldLayer::leaveOver(float seconds, float after) {
    runAction(sequence(delay(after), fadeOut(seconds), removeSelf()), FadeTag);
}

void createShieldLayer(Node* parent, int z, std::string name, Vec2 position) {
    const std::shared_ptr<shieldLayer> shield = shieldLayer::create();
    shield->setPosition(position);
    parent->addChild(shield, z, std::move(name));
}

void removeShieldBeside(const Node& window) {
    if (Node* const shield = window.parent() ? window.parent()->child("shieldLayer") : nullptr)
        shield->removeFromParent();
}

// Adds the pane at 999999 and the window at 1000000, so nothing with another whole z comes between
// them. Null means that neither was added.
Node* openOverShield(std::shared_ptr<Node> window, std::string name) {
    Scene* const scene = runningScene();
    if (!scene || !window) return nullptr;
    const Vec2 middle = visibleSize().center();
    createShieldLayer(scene, WindowZ - 1, "shieldLayer", middle);
    window->setAnchor(Center);
    window->setPosition(middle);
    return scene->addChild(std::move(window), WindowZ, std::move(name));
}
