/*
 * Small helpers for walking the node tree, switching touch, showing tips and loading frames. Most
 * are independent of each other; setCascadeTouchEnabled works through traverseNodeTree.
 */
#include "frame/NodeTools.h"

#include <limits>

#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Frames.h"
#include "frame/TipsLayout.h"

Node* getChildByPath(Node* node, std::string_view path) { return node ? node->find(path) : nullptr; }

void detectAndRemoveChild(Node* node, std::string_view name) {
    while (node && node->child(name)) node->removeChild(name);
}

void traverseNodeTree(Node* node, const std::function<bool(Node*)>& visitor) {
    if (!node || !visitor(node)) return;
    // Walks over a copy, so a visitor may add or remove children without upsetting the loop.
    for (const auto& child : node->childrenCopy()) traverseNodeTree(child.get(), visitor);
}

void setCascadeTouchEnabled(Node* node, bool enabled) {
    traverseNodeTree(node, [&](Node* below) {
        auto* const widget = dynamic_cast<Widget*>(below);
        // The node itself keeps its setting. Returning true regardless lets the walk go on below
        // nodes that aren't widgets.
        if (widget && below != node) widget->setTouchEnabled(enabled);
        return true;
    });
}

void limitClick(Widget* widget, float seconds) {
    widget->setTouchEnabled(false);
    widget->runAction(sequence(delay(seconds), call([widget] { widget->setTouchEnabled(true); })));
}

void GlobalTipsLayer(const std::string& text) {
    Scene* const scene = runningScene();
    if (!scene) return;
    // The tip is positioned and added only with a running scene; without one the text is dropped.
    const std::shared_ptr<TipsLayout> tip = TipsLayout::create(text, 0.1f);
    tip->setPosition(scene->contentSize().center());
    scene->addChild(tip, std::numeric_limits<int>::max() - 1, "mainUILayout");
}

void loadAtlas(const std::string& name, const std::string& folder) {
    const std::string plist = folder + name + ".plist", texture = folder + name + ".pvr.ccz";
    // Loads nothing, without a message, unless both files are there.
    if (files::exists(plist) && files::exists(texture)) frames::load(plist, texture);
}

std::string getSafeSpriteFrameName(const std::string& name) { return frames::has(name) ? name : "checkItem.png"; }

Size getSafeSize() { return {visibleSize().width - director::safeArea().minX(), visibleSize().height}; }

// The quotient is never negative, so a probability of 0 never hits; 0.25 hits about one time in
// four.
bool randomHit(float probability) { return float(std::rand()) / (float(RAND_MAX) + 1) < probability; }
