#include "engine/autoplay/Player.h"

#include "engine/stage/Director.h"

namespace engine::player {

Node* find(std::string_view path) {
    std::vector<Node*> level;
    if (Node* above = director::notificationNode()) level.push_back(above);
    if (Node* scene = runningScene()) level.push_back(scene);
    Node* hidden = nullptr;
    while (!level.empty()) {
        std::vector<Node*> below;
        for (Node* node : level) {
            Node* found = node->find(path);
            if (found && found->isShown()) return found;
            if (!hidden) hidden = found;
            for (const auto& child : node->children()) below.push_back(child.get());
        }
        level = std::move(below);
    }
    return hidden;
}

std::optional<Vec2> place(std::string_view pathOrPoint) {
    const std::string text(pathOrPoint);
    Vec2 point;
    int used = 0;
    if (std::sscanf(text.c_str(), "%f,%f%n", &point.x, &point.y, &used) == 2 && size_t(used) == text.size())
        return point;
    const Node* node = find(pathOrPoint);
    if (!node || !node->isShown()) return std::nullopt;
    return node->worldBox().center();
}

bool Gesture::step(float seconds) {
    std::vector<touches::Finger> now;
    if (_down) _elapsed += seconds;
    const float part = _seconds > 0 ? std::min(_elapsed / _seconds, 1.f) : 1;
    for (const Way& way : _fingers)
        now.push_back({int(now.size()), _down ? way.from + (way.to - way.from) * part : way.from});
    if (!_down) {
        _down = true;
        touches::begin(now);
        return false;
    }
    const bool stays = std::all_of(_fingers.begin(), _fingers.end(), [](const Way& way) { return way.from == way.to; });
    if (!stays) touches::move(now);
    if (_elapsed < _seconds) return false;
    touches::end(now);
    return true;
}

std::string tree(const Node& node, int depth) {
    const Rect box = node.worldBox();
    const std::string name = node.name().empty() ? "-" : node.name();
    char place[96];
    std::snprintf(place, sizeof place, "  %.0f,%.0f %.0fx%.0f z%d\n", box.x, box.y, box.width, box.height, node.z());
    std::string text = std::string(size_t(depth) * 2, ' ') + (node.isVisible() ? name : "(" + name + ")") + place;
    for (const auto& child : node.children()) text += tree(*child, depth + 1);
    return text;
}

}  // namespace engine::player
