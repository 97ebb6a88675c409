/*
 * Puts a waiting layout over the running scene and takes it away again, with a child's name as the
 * link between the two. popupLayout gives back the layout already there under that name, or makes
 * one, fills it through createContent and hands it to utils::popupLayout. closeLayout looks the
 * same name up, so callers need not keep a pointer.
 */
#include "frame/windows/CommonLoadingLayout.h"

#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/Popups.h"

void showWaiting(const Canvas& canvas, const std::string& text) {
    const float middle = canvas.middle().x;
    canvas.figure("cup", "orderProcessing", "normal", {.at = {middle - 0.148f, 0.458f}, .z = 1, .scale = 0.0005f});
    Label& words = canvas.text(
        "label", text, {.at = {middle - 0.065f, 0.503f}, .height = 0.065f, .anchor = {0, 0.5f}, .font = Fonts::Round});
    // `dots` counts 0, 1, 2, 3, so the text gets one, two, three dots, then one again.
    words.runAction(forever(sequence(delay(0.5f), call([&words, text, dots = 0]() mutable {
                                         words.setText(text + std::string(size_t(dots++ % 3) + 1, '.'));
                                     }))));
}

bool CommonLoadingLayout::init() {
    if (!Layout::init()) return false;
    setContentSize(windowSize());
    setAnchor(Center);
    return true;
}

void CommonLoadingLayout::createContent(const std::string& text) {
    detectAndRemoveChild(this, "content");
    const Canvas c(*this);
    Layout& content = c.box("content", {.z = 1});
    utils::addBlockTouchLayer(&content, 128);
    showWaiting(c.in(content), text);
}

CommonLoadingLayout* CommonLoadingLayout::popupLayout(const std::string& text, const std::string& name) {
    if (!runningScene()) return nullptr;
    if (auto* open = runningScene()->child<CommonLoadingLayout>(name)) return open;
    const std::shared_ptr<CommonLoadingLayout> layout = create();
    layout->createContent(text);
    utils::popupLayout(layout, name);
    return layout.get();
}

void CommonLoadingLayout::closeLayout(const std::string& name, bool now) {
    Node* open = runningScene() ? runningScene()->child(name) : nullptr;
    if (!open) return;
    if (now) return open->removeFromParent();
    // Until the timer fires the layout stays in the scene and its name stays taken.
    open->scheduleOnce("close", 0.01f, [open](float) { open->removeFromParent(); });
}
