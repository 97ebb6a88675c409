// Finding nodes, switching their touch, tips over everything, and chance.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Widget.h"
#include "frame/Prelude.h"

namespace engine {
class Sprite;
}

// Goes down a path such as "content/bg"; "" is the node itself. Null when a part is missing.
Node* getChildByPath(Node* node, std::string_view path);
void detectAndRemoveChild(Node* node, std::string_view name);  // all of that name

// Parents before children; below a node for which the visitor says false it doesn't look.
void traverseNodeTree(Node* node, const std::function<bool(Node*)>& visitor);
void setCascadeTouchEnabled(Node* node, bool enabled);  // of all widgets below it

void limitClick(Widget* widget, float seconds);  // no second tap so soon

void GlobalTipsLayer(const std::string& text);  // a tip that floats over the running scene

// The frames of an atlas, for good: windows load theirs through AssetsMgr, which counts.
void loadAtlas(const std::string& name, const std::string& folder = {});
std::string getSafeSpriteFrameName(const std::string& name);  // "checkItem.png" for one that isn't loaded

Size getSafeSize();  // of the screen, without a notch on the left

bool randomHit(float probability);

// Tiles are hit by their boxes alone, and have no layouts of their own.
constexpr bool pixelHitTest(const Sprite&, Vec2) { return true; }
constexpr Node* getTileLayoutByTileIDInMap(int) { return nullptr; }
