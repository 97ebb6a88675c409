/*
 * Looks at the start screen on every turn until it can send requests, opens the account login and
 * clicks its button, then marks the begin button as touched once that appears and stops looking.
 */
#include "desktop/QuickLogin.h"

#include "engine/stage/Scheduler.h"
#include "engine/widgets/Widget.h"
#include "frame/globals/Screens.h"
#include "login/LoginScene.h"
#include "net/Message.h"

namespace {

bool asked = false;

void step(float) {
    Scene* const scene = runningScene();
    if (!scene || !scene->child("loadingBarLayout") || !canSendRequest() || g_aeskeyGot) return;
    if (scene->find("loadingBarLayout/beginBtnLayout")) {
        g_beginBtnTouch = true;
        return scheduler::unscheduleAll(&asked);
    }
    LoginScene::openAccountLogin(*scene);
    Widget* const button = scene->find<Widget>("zuvologinlayout/mainLayout/accountBtn");
    // The flag is set only when the button exists, so a missing one is tried again next turn and a
    // found one is clicked once.
    if (button && !std::exchange(asked, true)) button->click();
}

}  // namespace

void startQuickLogin() { scheduler::schedule(&asked, "step", 0, step); }
