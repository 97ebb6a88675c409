// The ring and the finger with which a guide points at one thing on the screen. They lie in the scene, over the window.
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Story.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/TutorialLayers.h"
#include "story/StoryTaskLayout.h"

namespace {

// StoryTaskMgr opens the window at 1000001, so the copy of the target lies beneath it, and the
// ring and then the shield lie above it.
constexpr int ShadowZ = 999999, RingZ = 1000003, ShieldZ = 1000004;
constexpr int Dimmed = 76;
constexpr float RetrySeconds = 1;
constexpr float SecondTapSeconds = 0.2f;
constexpr const char* Ring = "GuideLayout_pointRound23.png";

// On the stage, in units.
Vec2 placeOf(const Node& node) {
    // The anchor point in the node's own space, taken to the screen and divided into units. A node
    // of 100 by 40 with its anchor at 0.5, 0.5 starts from 50, 20.
    return node.toWorld({node.anchor().x * node.width(), node.anchor().y * node.height()}) * (1 / unitHeight());
}

bool canBeReached(const Node& node) {
    // placeOf gives units, so the place is turned back into the screen's measure. Only the anchor
    // point counts: a target that is partly outside still passes if that point is inside.
    return node.isShown() &&
           Rect{0, 0, visibleSize().width, visibleSize().height}.contains(placeOf(node) * unitHeight());
}

std::shared_ptr<Sprite> copyOfPicture(const Node& node) {
    if (const auto* sprite = dynamic_cast<const Sprite*>(&node)) return Sprite::create(sprite->frame());
    const auto* button = dynamic_cast<const Button*>(&node);
    // Null for a node that is neither sprite nor button, or a button whose picture isn't loaded.
    // addClipNode then does without the shadow.
    return button && frames::has(button->normalPicture()) ? Sprite::create(button->normalPicture()) : nullptr;
}

}  // namespace

Node* StoryTaskLayout::findTarget(const std::string& path) const {
    log::debug("061103 showNoviceCircle");
    log::debug("061103 nextStepDetail %s", path);
    // An empty path, or one that ends in a comma, finds nothing. Otherwise "a,b" means the child b
    // of the child a of the window's parent.
    Node* node = path.empty() || path.ends_with(',') ? nullptr : parent();
    for (const std::string& name : SplitString(path, ",")) {
        if (!node) break;
        node = node->child(name);
        log::debug(node ? "06110301 find %s" : "06110301 could not find %s", name);
    }
    return node;
}

void StoryTaskLayout::showNoviceCircleWithoutShield(const std::string& path) {
    const Node* const target = findTarget(path);
    // There is no second try here, unlike in showNoviceCircle: the step ends with a simple touch,
    // ring or no ring.
    if (!target) return;
    allowTouchThrough(false);
    focusRings.push_back(
        Canvas(*parent()).item("pointRound", Ring, {.at = placeOf(*target), .width = 0.16f, .z = RingZ}).weak());
}

void StoryTaskLayout::showNoviceCircle(const std::string& path) {
    const Node* const target = findTarget(path);
    // Looks again every second, as the target may appear or come into view later. finishGuide
    // stops this through stopAllActions, and watchStep gives the task up if nothing is pointed at
    // when its time is over.
    if (!target || !canBeReached(*target))
        return runAction(sequence(delay(RetrySeconds), call([this, path] { showNoviceCircle(path); })));
    allowTouchThrough(false);
    addClipNode(*parent(), *target);
}

void StoryTaskLayout::addClipNode(Node& parent, const Node& target) {
    g_nextStepType = "1";
    parent.removeChild("tutorialShieldLayer");
    log::debug("062802 endnode name %s", target.name());
    doubleTouchArmed = false;

    const Canvas c(parent);
    const Vec2 at = placeOf(target);
    if (const auto copy = copyOfPicture(target))
        c.put("nextShadow", copy, {.at = at, .z = ShadowZ, .opacity = 1}).setScale(target.scale());

    // The hole is measured once, when the pointing starts. The same box later decides which
    // touches count.
    const std::shared_ptr<Node> stencil = Node::create();
    const Rect hole =
        c.in(*stencil).picture("hole", "GuideLayout_PointMask.png", {.at = at, .width = 0.15f}).boundingBox();
    ClippingNode& shield = *parent.addChild(ClippingNode::create(stencil), ShieldZ, "tutorialShieldLayer");
    // Inverted, the stencil cuts the dark layer away where the mask is drawn, instead of showing
    // it only there. Parts of the mask below half alpha cut nothing.
    shield.setInverted(true);
    shield.setAlphaThreshold(0.5f);

    // A touch beside the hole goes on to the window, which keeps it from the screen.
    Layout& dark = c.in(shield).put("dark", tutorialLayer::create(), {.at = c.middle(), .opacity = Dimmed});
    // The window is held weakly and checked before use. The stencil is a plain reference, so it
    // must live as long as the shield that it clips.
    dark.listenTouch({.began =
                          [window = weak<StoryTaskLayout>(), &stencil = *stencil, hole](const Touch& touch) {
                              log::debug("0628 i touched listern");
                              if (window.expired() || !hole.contains(touch.position)) return false;
                              window.lock()->touchHole(stencil);
                              return true;
                          },
                      .cancelled = [](const Touch&) { log::debug("061901 player touched cancelled"); }});

    c.picture("fingerSpr", Ring, {.at = at, .width = 0.16f, .z = RingZ});
    const Vec2 way = c.point({0.08f, -0.08f});
    c.picture("fingerSpr", "GuideLayout_pointHand.png",
              {.at = at + Vec2{0.05f, -0.05f}, .height = 0.1f, .anchor = {0, 1}, .z = ShieldZ})
        .runAction(forever(sequence(moveBy(1, way), moveBy(1, way * -1))));
}

// The first tap is told a moment later, unless a second one comes.
void StoryTaskLayout::touchHole(Node& stencil) {
    // Taps alternate. Two within 0.2 seconds tell only of the double touch. The timer doesn't
    // clear the flag, so if the first tap hasn't ended the step, a slower second one still counts
    // as double.
    doubleTouchArmed = !doubleTouchArmed;
    if (doubleTouchArmed) {
        // The timer runs on the stencil, so that the second tap can stop it without touching the
        // window's own actions.
        return stencil.runAction(
            sequence(delay(SecondTapSeconds), call([] { dispatchEvent("GuideNext", "TargetTouched"); })));
    }
    stencil.stopAllActions();
    dispatchEvent("GuideNext", "TargetDoubleTouched");
}

bool StoryTaskLayout::isPointing() const { return parent() && parent()->child("tutorialShieldLayer"); }

void StoryTaskLayout::cleanFinger() {
    for (const char* name : {"fingerSpr", "tutorialShieldLayer", "nextShadow"}) detectAndRemoveChild(parent(), name);
}

void StoryTaskLayout::cleanFocusCircle() {
    // The list is emptied before the rings go. A ring that has already gone with its scene is
    // passed over.
    for (const std::weak_ptr<Node>& ring : std::exchange(focusRings, {})) {
        if (!ring.expired()) ring.lock()->removeFromParent();
    }
}
