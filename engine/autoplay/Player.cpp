/*
 * Answers what a player could see and touch by walking the node tree, and plays finger movements
 * over several frames. A path goes through find, which narrows a list of nodes name by name and
 * prefers one that has a sight; place turns that sight into a point. A Gesture takes such points
 * to the touch system, one step a frame. coverOf belongs between a gesture's first step and its
 * last, since it asks who holds the first finger. The tree is read anew at each call, and the node
 * pointers returned own nothing.
 */
#include "engine/autoplay/Player.h"

#include "engine/nodes/Shapes.h"
#include "engine/stage/Director.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"

namespace engine::player {
namespace {

constexpr float Sliver = 0.5f;  // points: nobody sees less of a thing
// Compared with a determinant, which is a factor of area: a scale of 0.0001 both ways comes to
// about 1e-8.
constexpr float Flat = 1e-8f;

// What is higher in the tree comes first.
std::vector<Node*> allNodes() {
    std::vector<Node*> nodes;
    if (Node* above = director::notificationNode()) nodes.push_back(above);
    if (Node* scene = runningScene()) nodes.push_back(scene);
    // The list grows while it is walked, which gives breadth-first order. It takes an index
    // because push_back may move the elements.
    for (size_t i = 0; i < nodes.size(); ++i) {
        for (const auto& child : nodes[i]->children()) nodes.push_back(child.get());
    }
    return nodes;
}

// Keeps those that "name" or "name[2]" means.
void narrow(std::vector<Node*>& nodes, std::string_view step) {
    // "card[2]" is cut into "card" and 2. Without a bracket the position is npos, and substr then
    // takes the whole step.
    const size_t bracket = step.ends_with(']') ? step.rfind('[') : step.npos;
    std::erase_if(nodes, [name = step.substr(0, bracket)](const Node* node) { return node->name() != name; });
    // Shown nodes move ahead of hidden ones and otherwise keep their order, so an index counts the
    // shown ones first.
    std::ranges::stable_partition(nodes, &Node::isShown);
    if (bracket == step.npos) return;
    // Paths count from 1. "[0]" or a word that is no number wraps round to a huge index, which
    // leaves the list empty.
    const size_t index = size_t(std::atoi(std::string(step.substr(bracket + 1)).c_str())) - 1;
    nodes = index < nodes.size() ? std::vector{nodes[index]} : std::vector<Node*>();
}

std::string textOf(const Node& node) {
    if (const auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (const auto* field = dynamic_cast<const TextField*>(&node)) return field->text();
    const auto* button = dynamic_cast<const Button*>(&node);
    return button && button->title() && button->title()->isVisible() ? button->title()->text() : "";
}

// The box outside which nothing on this node shows, if it has one.
std::optional<Rect> clipOf(const Node& node) {
    if (node.clipsTouches()) return node.worldBox();
    const auto* mask = dynamic_cast<const ClippingNode*>(&node);
    // An inverted mask, or one whose stencil is missing or has no width, counts as no limit.
    if (!mask || mask->isInverted() || !mask->stencil() || mask->stencil()->width() == 0) return std::nullopt;
    return mask->stencil()->worldBox();
}

// Without what stands on it. A node without a size is the point where it lies.
std::optional<Rect> ownSight(const Node& node) {
    if (!node.isShown() || node.displayedTint().a == 0) return std::nullopt;
    if (std::abs(node.worldTransform().determinant()) < Flat) return std::nullopt;
    const Rect whole = node.worldBox();
    Rect part = whole;
    const auto survives = [&](const Rect& clip) {
        // Needed besides the size test below: for a node without a size, an intersection of 0 by 0
        // would pass even far outside the clip.
        if (!part.intersects(clip)) return false;
        part = part.intersection(clip);
        // A node 100 wide must keep 0.5 points, one 0.4 wide only 0.2, and one without a size
        // nothing.
        return part.width >= std::min(Sliver, whole.width / 2) && part.height >= std::min(Sliver, whole.height / 2);
    };
    // Starts at the parent, so a node's own clip doesn't count against its own box.
    for (const Node* around = node.parent(); around; around = around->parent()) {
        if (const std::optional<Rect> clip = clipOf(*around); clip && !survives(*clip)) return std::nullopt;
    }
    return survives({0, 0, visibleSize().width, visibleSize().height}) ? std::optional(part) : std::nullopt;
}

bool isWithin(const Node* node, const Node& around) {
    while (node && node != &around) node = node->parent();
    return node != nullptr;
}

// The places among their parents' children, from the root down: of two nodes, the greater is drawn later.
std::vector<long> drawingPlace(const Node& node) {
    // The root's place is 1 for the notification node and 0 for others, so all on the notification
    // node compares as later. Vectors compare item by item: {0,2} comes after {0,1,5} and before
    // its own child {0,2,0}.
    if (!node.parent()) return {&node == director::notificationNode()};
    std::vector<long> place = drawingPlace(*node.parent());
    const auto& siblings = node.parent()->ownChildren();
    place.push_back(std::ranges::find(siblings, &node, &std::shared_ptr<Node>::get) - siblings.begin());
    return place;
}

}  // namespace

Node* find(std::string_view path) {
    std::vector<Node*> found = allNodes();
    // The first name may match anywhere, each later one only direct children of what matched
    // before. An index counts across the children of all those parents together.
    for (size_t slash; (slash = path.find('/')) != path.npos; path.remove_prefix(slash + 1)) {
        narrow(found, path.substr(0, slash));
        for (const Node* node : std::exchange(found, {})) {
            for (const auto& child : node->children()) found.push_back(child.get());
        }
    }
    narrow(found, path);
    // When nothing found is in sight the first match is still returned, so that a node scrolled
    // away can be found and scrolled to.
    const auto seen = std::ranges::find_if(found, [](const Node* node) { return sight(*node).has_value(); });
    return seen != found.end() ? *seen : found.empty() ? nullptr : found.front();
}

std::optional<Rect> sight(const Node& node) {
    if (!node.isShown()) return std::nullopt;
    // The node's own box goes first, then the first child with a sight, depth first. The result is
    // one part, not a box around them all.
    if (const std::optional<Rect> own = ownSight(node)) return own;
    for (const auto& child : node.children()) {
        if (const std::optional<Rect> part = sight(*child)) return part;
    }
    return std::nullopt;
}

bool shows(std::string_view path) {
    const Node* node = find(path);
    return node && sight(*node);
}

bool sees(std::string_view text) {
    return std::ranges::any_of(allNodes(), [text](const Node* node) {
        return textOf(*node).find(text) != std::string::npos && ownSight(*node);
    });
}

std::optional<Vec2> place(std::string_view pathOrPoint) {
    const std::string text(pathOrPoint);
    Vec2 point;
    int used = 0;
    // %n tells how many characters were read: "240,135" uses all 7 and is a point, while
    // "240,135x" leaves one over and is looked up as a path.
    if (std::sscanf(text.c_str(), "%f,%f%n", &point.x, &point.y, &used) == 2 && size_t(used) == text.size())
        return point;
    const Node* node = find(pathOrPoint);
    const std::optional<Rect> part = node ? sight(*node) : std::nullopt;
    return part ? std::optional(part->center()) : std::nullopt;
}

Node* coverOf(const Node& node) {
    Node* const taker = touches::swallower(0);
    // A taker inside the node, or around it, is no cover: a button's own child or the view that
    // holds it may rightly take the touch.
    if (!taker || !node.isOnStage() || isWithin(taker, node) || isWithin(&node, *taker)) return nullptr;
    return drawingPlace(*taker) > drawingPlace(node) ? taker : nullptr;
}

void scrollIntoView(const Node& node) {
    // Goes from the innermost view outwards and reads the world box again for each, as the jump
    // before may have moved the node.
    for (Node* around = node.parent(); around; around = around->parent()) {
        auto* const view = dynamic_cast<ScrollView*>(around);
        if (!view) continue;
        const Size content = view->innerSize(), window = view->contentSize();
        const Vec2 middle = view->inner().toLocal(node.worldBox().center());
        const auto percent = [](float at, float whole, float shown) {
            // Puts the node in the middle of the window: at 250 in a content of 500 with 100
            // shown, (250 - 50) / 400 gives 50 percent. Content that fits stays at 0, which also
            // avoids dividing by 0.
            return whole > shown ? (at - shown / 2) / (whole - shown) * 100 : 0;
        };
        // The vertical share is counted from the top, while y goes upwards, hence the height minus
        // y.
        view->jumpTo(percent(middle.x, content.width, window.width),
                     percent(content.height - middle.y, content.height, window.height));
    }
}

bool Gesture::step(float seconds) {
    std::vector<touches::Finger> now;
    // The first step only puts the fingers down and its time doesn't count, so even a gesture of 0
    // seconds takes two steps.
    if (_down) _elapsed += seconds;
    // The limit of 1 keeps a long frame from carrying the fingers past their goal.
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

std::string pathOf(const Node& node) {
    const std::string name = node.name().empty() ? "-" : node.name();
    // The root's name is left out unless the node is the root itself.
    return node.parent() && node.parent()->parent() ? pathOf(*node.parent()) + "/" + name : name;
}

std::string tree(const Node& node, int depth) {
    const Rect box = node.worldBox();
    const std::string name = node.name().empty() ? "-" : node.name();
    char place[96];
    std::snprintf(place, sizeof place, "  %.0f,%.0f %.0fx%.0f z%d", box.x, box.y, box.width, box.height, node.z());
    std::string text = std::string(size_t(depth) * 2, ' ') + (node.isVisible() ? name : "(" + name + ")") + place;
    std::string says = textOf(node);
    if (dynamic_cast<const TextField*>(&node)) says.assign(says.size(), '*');  // what a player types may be a secret
    text += says.empty() ? "\n" : "  \"" + says + "\"\n";
    for (const auto& child : node.children()) text += tree(*child, depth + 1);
    return text;
}

}  // namespace engine::player
