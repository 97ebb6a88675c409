/*
 * Looks up, removes, visits and logs nodes by walking down from a given one, and answers two
 * questions about a node's direct children. A null node is accepted wherever a pointer is taken,
 * and ends the walk.
 */
#include "frame/basics/NodeTree.h"

#include <limits>

#include "engine/base/Log.h"
#include "engine/nodes/Label.h"

Node* getChildByPath(Node* node, std::string_view path) { return node ? node->find(path) : nullptr; }

void detectAndRemoveChild(Node* node, std::string_view name) {
    while (node && node->child(name)) node->removeChild(name);
}

void traverseNodeTree(Node* node, const std::function<bool(Node*)>& visitor) {
    if (!node || !visitor(node)) return;
    // Walks over a copy, so the visitor may add or remove children without breaking the loop.
    for (const auto& child : node->childrenCopy()) traverseNodeTree(child.get(), visitor);
}

void printStructure(const Node* node, int depth) {
    if (!node) return;
    log::debug("%s(%d)%s", std::string(size_t(depth) * 2, ' '), depth, node->name());
    if (dynamic_cast<const Label*>(node)) return;  // its children are its letters
    for (const auto& child : node->children()) printStructure(child.get(), depth + 1);
}

namespace utils {

int frontZ(const Node& parent) {
    const auto& children = parent.children();
    // The last child counts as the front one; an empty parent gives 0.
    return children.empty() ? 0 : std::min(children.back()->z(), std::numeric_limits<int>::max() - 1);
}

bool containsAnyChild(const Node* node, const std::vector<std::string>& names) {
    return node && std::any_of(names.begin(), names.end(), [&](const auto& name) { return node->child(name); });
}

}  // namespace utils
