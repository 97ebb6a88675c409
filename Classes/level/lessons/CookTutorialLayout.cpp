/*
 * Turns the data of a lesson step into nodes on whatever Canvas it is given, with places as shares
 * of that canvas. CookTutorialLayout::init loads its atlas first and then draws the speech box
 * through showLessonSpeech. That function and showLessonPointer keep no state, so other lessons
 * can use them too, and whoever owns the canvas has to remove the nodes.
 */
#include "level/lessons/CookTutorialLayout.h"

#include "engine/base/Log.h"
#include "frame/windows/TutorialLayers.h"

bool CookTutorialLayout::init(const CookTutorialClass& step) {
    if (!BaseLayout::init()) return false;
    _extraAtlases = {"t_tutorial1"};
    loadAssets();
    const Canvas c(*this);
    setContentSize(c.size(0.952f, 0.3f));
    log::debug("112601 pos %d %d", step.pos, step.ID);
    if (step.person != "0") showLessonSpeech(c, {}, step.pos, step.person, step.dialog);
    return true;
}

void showLessonSpeech(const Canvas& c, Vec2 corner, int place, const std::string& face, const std::string& text) {
    constexpr std::array<Vec2, 5> Offsets{{{0, 0}, {0.3f, 0.26f}, {0, 0.5f}, {-0.3f, 0.25f}, {0, 0.25f}}};
    // Place 3 moves the box by -0.3 and 0.25, place 0 leaves it at its corner. Numbers outside 0
    // to 4, negative ones included, move nothing.
    if (size_t(place) < Offsets.size()) corner += Offsets[size_t(place)];
    c.picture("caseBase", "tutorial_dialogBase22.png", {.at = corner + Vec2{0.476f, 0.15f}, .height = 0.3f});
    c.picture("caseLogo", "Guide_character_" + face + ".png",
              {.at = corner + Vec2{0.137f, 0.222f}, .height = 0.4f, .z = 1});
    c.text("wordLabel", text,
           {.at = corner + Vec2{0.576f, 0.132f},
            .height = 0.042f,
            .z = 2,
            .color = {164, 80, 25},
            .wrap = 0.472f,
            .sample = "A"});
    const Vec2 up = c.point({0, 0.03f});
    c.picture("arrowSpr", "tutorial_arrow22.png", {.at = corner + Vec2{0.876f, 0.065f}, .height = 0.034f})
        .runAction(forever(sequence(moveBy(1, up), moveBy(1, -up))));
}

void showLessonPointer(const Canvas& c, Vec2 at, int veilZ) {
    constexpr int AboveAll = 999999;
    c.picture("circleOutter", "GuideLayout_pointRound23.png", {.at = at, .height = 0.4f, .z = AboveAll});
    c.figure("finger", "Guidance_Hand", "click", {.at = at, .height = 0.13f, .z = AboveAll});
    ClippingNode& veil = c.mask("tutorialShieldLayer", "tutorial_circle.png", {.at = at, .height = 0.3f, .z = veilZ});
    // Inverted, the circle becomes the hole: the dark layer is drawn everywhere but inside it.
    veil.setInverted(true);
    veil.addChild(cookTutorialLayer::create())->setAnchor({0, 0});
}
