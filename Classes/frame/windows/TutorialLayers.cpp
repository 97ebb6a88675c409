/*
 * Makes the three layers that cover the screen during lessons: one just darkens, one waits for any
 * tap, one checks taps against the current cooking lesson. They share makeMask for their size and
 * colour. The lessons' progress lies in globals, through which these layers and the rest of the
 * game tell each other where the player stands.
 */
#include "frame/windows/TutorialLayers.h"

#include "data/level/CookTutorial.h"
#include "engine/base/Log.h"
#include "engine/nodes/Shapes.h"
#include "frame/basics/Placing.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"

namespace {

constexpr int TapObject = 2;  // kinds of cooking lessons
constexpr int TapAnywhere = 0;
constexpr float SinkOfTeaMachine = 0.7f;  // its hole is shown above the machine itself

// `opacity` is the layer's own and `blackness` the alpha of the coloured pane in it; `corner` is
// where the pane starts within the layer.
void makeMask(Layout& layer, Size size, Size colored, Vec2 corner, int opacity, int blackness) {
    layer.setContentSize(size);
    layer.setAnchor(Center);
    layer.setOpacity(opacity);
    const std::shared_ptr<ColorLayer> color = ColorLayer::create(Black.withAlpha(uint8_t(blackness)), colored);
    color->setPosition(corner);
    layer.addChild(color, 0, "colorLayer");
}

}  // namespace

bool tutorialLayer::init() {
    if (!Layout::init()) return false;
    // The pane reaches from -2000 to 6000 in a layer of 4000, so it stands out by 2000 on each
    // side.
    makeMask(*this, {4000, 4000}, {8000, 8000}, {-2000, -2000}, 255, 255);
    return true;
}

// --- The level chooser's lessons ----------------------------------------------------------------------------------

bool tutorialClearLayer::init() {
    if (!Layout::init()) return false;
    // With a blackness of 0 the pane can't be seen; the layer is there for its touches.
    makeMask(*this, {8000, 8000}, {4000, 4000}, {}, 127, 0);
    listenTouch({.began =
                     [](const Touch&) {
                         log::debug("1023  touch clear shield");
                         return true;
                     },
                 .ended = [this](const Touch&) { goOn(); }});
    return true;
}

// The siblings go first, because after its own removal the layer has no parent to ask.
void tutorialClearLayer::goOn() {
    ++g_tutorialIndex;
    parent()->removeChild("outter");
    parent()->removeChild("finger");
    removeFromParent();
}

// --- The kitchen's lessons ----------------------------------------------------------------------------------------

bool cookTutorialLayer::init() {
    if (!Layout::init()) return false;
    makeMask(*this, {4000, 4000}, {4000, 4000}, {-1000, -1000}, 76, 255);
    // Clears the answer to an earlier lesson before this one waits for its own.
    g_cookTutorialTouched = false;
    listenTouch({.began = [this](const Touch& touch) {
        log::debug("230819 touched %s", name());
        touched(touch.position);
        return true;
    }});
    return true;
}

void cookTutorialLayer::touched(Vec2 point) {
    // Two steps up: the clipping node, then the node that holds the kitchen's objects.
    const Node* const kitchen = parent()->parent();
    CookTutorialClass lesson;
    // The search runs to the end, so of several steps with the same ID the last counts; without a
    // match the lesson keeps its defaults.
    for (const auto& step : g_cookTutorialData) {
        if (step->ID == g_cookTutorialIndex) lesson = *step;
    }
    log::debug("230819 sceneID %d node %s", lesson.sceneID, lesson.node);
    if (lesson.sceneID == TapAnywhere && lesson.node == "0") {
        // The exchange reads and clears the flag in one go, so further taps don't skip lessons
        // until the flag is set again.
        if (std::exchange(g_cookTutorial_enableTouch, false)) ++g_cookTutorialIndex;
    }
    if (lesson.sceneID != TapObject || !kitchen) return;

    const Node* const object = kitchen->child(lesson.node);
    if (!object) return log::debug("230819 cant find node");
    Vec2 place = kitchen->toLocal(point);
    // Brings a tap in the raised hole down to the machine's box: a height of 500 is tested as 350.
    if (lesson.node == "machine16-0") place.y *= SinkOfTeaMachine;
    // A hit just raises the flag `g_cookTutorialTouched`; unlike a tap-anywhere lesson, it leaves
    // the index alone.
    if (g_cookTutorial_enableTouch && utils::shownBox(*object).contains(place)) {
        g_cookTutorial_enableTouch = false;
        g_cookTutorialTouched = true;
    }
}
