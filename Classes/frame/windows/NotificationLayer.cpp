/*
 * Holds a node that belongs to the director instead of a scene, and hangs short tips on it. `init`
 * must run before the first toast, since it makes that node; `toast` then reaches it through the
 * single instance. The layer keeps just a weak pointer, so it never prolongs the node's life.
 */
#include "frame/windows/NotificationLayer.h"

#include <limits>

#include "frame/windows/Canvas.h"
#include "frame/windows/TipsLayout.h"

NotificationLayer* NotificationLayer::inst = nullptr;

NotificationLayer* NotificationLayer::getInstance() {
    static NotificationLayer layer;
    return inst = &layer;
}

bool NotificationLayer::init(Node* firstScene) {
    const auto makeNode = [] {
        const std::shared_ptr<Layout> node = Layout::create(windowSize());
        node->setName("NotiNode");
        node->setAnchor(Center);
        node->setPosition(visibleSize().center());
        return node;
    };
    // A node stands in one place only: the scene gets an empty twin, by which its popups come before all else.
    if (firstScene) firstScene->addChild(makeNode(), std::numeric_limits<int>::max());
    const std::shared_ptr<Layout> node = makeNode();
    _node = node;
    director::setNotificationNode(node);
    return true;
}

void NotificationLayer::toast(const std::string& text, float seconds) {
    const std::shared_ptr<Layout> node = getInstance()->_node.lock();
    // The lock gives null both before `init` and after the node is gone; the message is then
    // dropped.
    if (!node) return;
    const std::shared_ptr<TipsLayout> tip = TipsLayout::create(text, seconds);
    tip->setPosition(node->contentSize().center());
    node->addChild(tip, 20, "mainUILayout");
}
