/*
 * Shows the news of the fourth star in one panel over a darkened shield, where the panel and the
 * shield share the same closing action, so a tap on either removes the window.
 */
#include "levelui/HardWindowLayout.h"

#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/shieldLayer.h"

bool HardWindowLayout::init() {
    if (!BaseLayout::init()) return false;
    createShieldLayer(this, 0, "shieldLayer", contentSize().center());
    child<Layout>("shieldLayer")->setBackgroundOpacity(215);  // the hint lies over the hub's buttons
    hardWindow();
    return true;
}

void HardWindowLayout::hardWindow() {
    const auto close = [this] { removeFromParent(); };
    child<Widget>("shieldLayer")->onClick(close);  // beside the window, on a wide screen
    const Canvas c = Canvas(Canvas(*this).panel("hardWindow", {}, close)).with({Fonts::Title, 10});
    // The figure may be null, and then the text stands alone. "start" plays once; after 43 / 30,
    // about 1.43 seconds, the looping "circulation" takes over.
    if (Skeleton* const bear =
            c.figure("logo", "HardWindowLayout_bear", "start", {.at = {0.889f, 0.48f}, .height = 0.65f}, false))
        utils::runInDelay([bear] { bear->setAnimation(0, "circulation", true); }, 43 / 30.f, bear);

    const std::string news = getLanTextByCode("gui_Fourstars_Unlock_tips");
    c.text("windowLabel", news, {.at = {0.891f, 0.418f}, .height = 0.098f, .z = 3, .outline = {1, {111, 76, 121}}});
    // The same words again, 0.003 lower and one layer further back, so they show as a rim below
    // the title.
    c.text("windowLabelShadow", news,
           {.at = {0.891f, 0.415f}, .height = 0.098f, .z = 2, .outline = {1, {181, 78, 210}}});
    c.text("windowLabel2", getLanTextByCode("gui_Fourstars_Unlock_Click"),
           {.at = {0.891f, 0.116f}, .height = 0.036f, .z = 3, .color = {153, 153, 153}});
}
