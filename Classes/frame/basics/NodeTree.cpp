#include "frame/basics/NodeTree.h"

#include <limits>

Node* getChildByPath(Node* node, std::string_view path) { return node ? node->find(path) : nullptr; }

void detectAndRemoveChild(Node* node, std::string_view name) {
    while (node && node->child(name)) node->removeChild(name);
}

void traverseNodeTree(Node* node, const std::function<bool(Node*)>& visitor) {
    if (!node || !visitor(node)) return;
    for (const auto& child : node->childrenCopy()) traverseNodeTree(child.get(), visitor);
}

namespace utils {

int frontZ(const Node& parent) {
    const auto& children = parent.children();
    return children.empty() ? 0 : std::min(children.back()->z(), std::numeric_limits<int>::max() - 1);
}

bool containsAnyChild(const Node* node, const std::vector<std::string>& names) {
    return node && std::any_of(names.begin(), names.end(), [&](const auto& name) { return node->child(name); });
}

}  // namespace utils
