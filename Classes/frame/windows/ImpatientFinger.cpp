#include "frame/windows/ImpatientFinger.h"

#include "engine/stage/Director.h"
#include "engine/stage/Touch.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Touches.h"
#include "frame/windows/CommonLoadingLayout.h"

namespace {

using Paths = std::vector<std::string>;

constexpr const char* DeafPlace = "deafPlace";
constexpr float BetweenTaps = 0.8f;  // seconds, at most
constexpr float BetweenDoubleTaps = 0.5f;
constexpr float LongestBurst = 3;
constexpr float Trembling = 0.1f;  // of the scene's height

// What is built anew has its former path.
std::string pathOf(const Node* node) { return node ? pathOf(node->parent()) + node->name() + '/' : ""; }

bool isOfWaitingPage(const Node* node) {
    return node && (dynamic_cast<const CommonLoadingLayout*>(node) || isOfWaitingPage(node->parent()));
}

// But for what comes and goes by itself.
Paths pathsAt(Vec2 place) {
    Paths paths;
    for (const Node* const node : touches::swallowersAt(place)) {
        if (node->name() != DeafPlace && !isOfWaitingPage(node)) paths.push_back(pathOf(node));
    }
    return paths;
}

// Of the window that is blocked; "" for what is no block.
std::string blockedBy(const std::string& path) {
    const std::string block = std::string(utils::TouchBlock) + '/';
    return path.ends_with(block) ? path.substr(0, path.size() - block.size()) : "";
}

// What the finger means: a block is only there for a while. "" when nothing is there.
std::string tappedOf(const Paths& paths) {
    const auto found = std::ranges::find(paths, "", blockedBy);
    return found == paths.end() ? "" : *found;
}

bool isAmong(const Paths& paths, const std::string& path) { return std::ranges::count(paths, path) > 0; }

// Whether something lay there that stands on the same as this does. Only buttons count: a tap costs nothing on the bare
// scene, nor on a window that takes it anywhere, as a dialogue does.
bool isOld(const std::string& path, const Paths& before) {
    if (std::ranges::count(path, '/') <= 2) return false;
    const std::string around = path.substr(0, path.rfind('/', path.size() - 2) + 1);
    return std::ranges::any_of(before, [&](const auto& other) { return other.starts_with(around); });
}

// A window that goes with a movement takes no more touches.
bool isClosing(const std::string& tapped, const Paths& before, const Paths& now) {
    return std::ranges::any_of(now, [&](const std::string& path) {
        const std::string window = blockedBy(path);
        return !window.empty() && tapped.starts_with(window) && !isAmong(before, path);
    });
}

void keepFingerFrom(const Paths& below, const std::string& tapped, float rest = BetweenTaps) {
    Scene* const scene = runningScene();
    if (!scene) return;
    scene->removeChild(DeafPlace);
    Node& place = *scene->addChild(Node::create(), utils::frontZ(*scene), DeafPlace);
    const auto stay = [&place, rest] {
        place.scheduleOnce("rest", rest, [&place](float) { place.removeFromParent(); });
    };
    const Vec2 at = touches::last.position;
    const float reach = Trembling * scene->height();
    place.listenTouch({.began = [=, &place](const Touch& touch) {
        if ((touch.position - at).length() > reach) return place.removeFromParent(), false;
        const std::string front = tappedOf(pathsAt(touch.position));
        if (front == tapped || !isOld(front, below)) return false;
        stay();
        return true;
    }});
    stay();
    place.runAction(sequence(delay(LongestBurst), removeSelf()));
}

}  // namespace

void keepImpatientFingerFrom(const Node& question) { keepFingerFrom({pathOf(&question)}, "", BetweenDoubleTaps); }

ImpatientFinger::ImpatientFinger() {
    const bool taps = touches::last.isDown || director::time() - touches::last.time <= BetweenTaps;
    if (taps) _under = pathsAt(touches::last.position);
}

ImpatientFinger::~ImpatientFinger() {
    const std::string tapped = tappedOf(_under);
    if (tapped.empty()) return;
    const Paths now = pathsAt(touches::last.position);
    if (isAmong(now, tapped) && !isClosing(tapped, _under, now)) return;
    if (touches::last.isDown) touches::cancelAll();
    keepFingerFrom(_under, tapped);
}
