/*
 * Gives windows their size, their atlases and their ways in and out. Loaded atlases are noted and
 * given back when the window leaves the stage, or else by the destructor. Windows grow from
 * nothing to their full size, and closing ends with their removal from the parent; `appear`,
 * `disappear` and `vanish` also treat the shield in front among the parent's children.
 */
#include "frame/windows/BaseLayout.h"

#include "data/AtlasDepDataMgr.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Touches.h"
#include "frame/services/AssetsMgr.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"

namespace {

constexpr float PopSeconds = 0.2f;
constexpr float ShieldSeconds = 1 / 6.f;
// The tag by which `cancelAutoExitLayout` finds the action again.
constexpr int AutoExitTag = 26811519;

// What can't be meant yet has come with the window, and counts as in sight from when that has popped in.
void arrive(Node& window) {
    traverseNodeTree(&window, [](Node* node) {
        auto* const widget = dynamic_cast<Widget*>(node);
        if (widget && !widget->heeds({.time = director::time()})) widget->setCostly();
        return true;
    });
}

// A sequence wants an action in each place, so a missing function becomes a delay of zero.
ActionPtr callIfAny(std::function<void()> function) { return function ? call(std::move(function)) : delay(0); }

}  // namespace

// The derived part is already gone here, so an override can't run and this class's version is
// named outright. It does nothing if `onExit` has given the atlases back.
BaseLayout::~BaseLayout() { BaseLayout::releaseAssets(); }

bool BaseLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    return true;
}

void BaseLayout::loadAssets() {
    // `_atlasGroup` and `_extraAtlases` have to be set before this call. The names are noted just
    // as they were loaded, repeats included, so that loads and releases balance.
    std::vector<std::string> names = AtlasDepDataMgr::getInstance()->getAtlasByLayoutName(_atlasGroup);
    names.insert(names.end(), _extraAtlases.begin(), _extraAtlases.end());
    AssetsMgr::getInstance()->loadAtlas(names);
    _loadedAtlases.insert(_loadedAtlases.end(), names.begin(), names.end());
}

void BaseLayout::releaseAssets() {
    // The exchange empties the list, so a second call releases nothing twice.
    if (!_loadedAtlases.empty()) AssetsMgr::getInstance()->releaseAtlas(std::exchange(_loadedAtlases, {}));
}

void BaseLayout::onExit() {
    releaseAssets();
    Layout::onExit();
}

// --- Coming and going ---------------------------------------------------------------------------------------------

void BaseLayout::openAnim(Node* node) {
    if (!node) node = this;
    // Touches stay off until the node has its full size, when the last step of the sequence turns
    // them on again.
    utils::blockTouch(node, -1);
    node->setOpacity(0);
    node->setScale(0);
    node->runAction(sequence(spawn(easeSineIn(scaleTo(PopSeconds, 1)), easeSineIn(fadeIn(PopSeconds))),
                             call([node] { utils::enableTouch(node), arrive(*node); })));
}

void BaseLayout::closeAnim() {
    touches::cancelAll();  // a button that is still held would buy once more
    utils::blockTouch(this, -1);
    runAction(sequence(spawn(easeBackIn(scaleTo(PopSeconds, 0)), fadeOut(PopSeconds)), removeSelf()));
}

void BaseLayout::openLayout(const std::string& name, int z) {
    if (parent()) return log::debug("界面:%s已经打开", name);
    Scene* const scene = runningScene();
    if (!scene) return;
    setAnchor(Center);
    setPosition(scene->contentSize().center());
    scene->addChild(shared(), z, name);
}

void BaseLayout::closeLayout(std::function<void()> onClosed) {
    utils::commonCloseLayoutAnim(this, std::move(onClosed));
}

void BaseLayout::autoExitLayout(float seconds) { runAction(sequence(delay(seconds), removeSelf()), AutoExitTag); }
void BaseLayout::cancelAutoExitLayout() { stopAction(AutoExitTag); }

void BaseLayout::appear() {
    // The usual call comes from `init`, before the window has a parent in which to look for the
    // shield, so the wish is kept for `onEnter`.
    _darkens = true;
    grow(swell(0.3f, 1.2f), swell(0.2f, 1));
}

void BaseLayout::appearSoftly() { grow(easeOut(scaleTo(0.3f, 1.1f), 2), easeOut(scaleTo(0.2f, 1), 2)); }

void BaseLayout::grow(ActionPtr beyond, ActionPtr back) {
    setOpacity(0);
    setScale(0);
    // For `appear` the window reaches 1.2 after 0.3 seconds, just when the fade ends, and settles
    // at 1 after 0.5. `arrive` runs at the largest size, not at the end.
    runAction(spawn(sequence(std::move(beyond), call([this] { arrive(*this); }), std::move(back)), fadeIn(0.3f)));
}

void BaseLayout::onEnter() {
    Layout::onEnter();
    // The flag is used up here, so entering the stage again doesn't repeat the darkening.
    if (!std::exchange(_darkens, false)) return;
    if (shieldLayer* const shield = shieldLayer::frontOneIn(parent())) shield->fadeInOver(ShieldSeconds);
}

void BaseLayout::disappear(std::function<void()> onClosed) {
    utils::blockTouch(this, -1);
    if (shieldLayer* const shield = shieldLayer::frontOneIn(parent())) shield->leaveOver(ShieldSeconds);
    runAction(sequence(swell(0.3f, 1.2f), spawn(swell(0.2f, 0), fadeOut(0.2f)), callIfAny(std::move(onClosed)),
                       removeSelf()));
}

void BaseLayout::vanish(std::function<void()> onClosed) {
    // Keeps the window alive to the end of this method: `onClosed` may drop its last other owner,
    // and `removeFromParent` is still to come.
    const std::shared_ptr<Node> held = shared();
    // Taken away before `onClosed`, which may open another window whose shield could then be the
    // front one.
    if (shieldLayer* const shield = shieldLayer::frontOneIn(parent())) shield->removeFromParent();
    if (onClosed) onClosed();
    removeFromParent();
}
