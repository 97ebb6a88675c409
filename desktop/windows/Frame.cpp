// The windows that every screen shares, and those of the link.
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/rewards/GainRewardLayout_UI.h"
#include "frame/services/AdsTestLayout.h"
#include "frame/windows/NotificationLayer.h"
#include "frame/windows/Popups.h"
#include "frame/windows/WoxletActivityLayout.h"
#include "net/ReconnectLayout_UI.h"

namespace {

void showRewards() {
    // The amounts are given here, so the window needs no reply from the server to have something
    // to show.
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = 20, .coins = 500, .stamina = 5, .staminaMinutes = 30});
}

// Late, or it would have faded before it is photographed.
void showTip() {
    // The text is looked up when the delay is over, in the language then loaded. The lambda
    // captures nothing and so needs no owner.
    utils::runInDelay([] { GlobalTipsLayer(getLanTextByCode("gui_ADInCD")); }, 0.6f);
}

void showInvitation() {
    // Replaces the whole list of activities with this one entry, and does so before the window is
    // created, which may then read it.
    g_serverActivityInfo = {"14.1.2026-07-01-10-00.2026-07-31-10-00"};
    // The first pair of brackets makes the opener and the second runs it; without the second
    // nothing would appear.
    gallery::overShield<WoxletActivityLayout>()();
}

// This table is built before main, when no language is loaded yet. The lambdas put off
// getLanTextByCode until the window is opened, after ShortcutScene has loaded the texts. A
// function without arguments can stand here by itself.
const gallery::Lines lines{
    {"ActivityGetRewardLayout", showRewards},
    {"ActivityGetRewardLayout/newFigure", ActivityGetRewardLayout::popupGetNewKankanWindow},
    {"AdsTestLayout", [] { AdsTestLayout::playAd(); }},
    {"CommonLoadingLayout", [] { CommonLoadingLayout::popupLayout(getLanTextByCode("gui_ADLoading"), "waiting"); }},
    {"GainRewardLayout_UI", gallery::overShield<GainRewardLayout_UI>("d-50,g-1200")},
    {"NotificationLayer", [] { NotificationLayer::toast(getLanTextByCode("gui_ADInCD"), 30); }},
    {"ReconnectLayout_UI", ReconnectLayout_UI::popupReconnectingLayout},
    {"ReconnectLayout_UI/failed", ReconnectLayout_UI::popupReconnectFailedLayout},
    {"ReconnectLayout_UI/end", ReconnectLayout_UI::popupLayout},
    {"shieldLayer", [] { createShieldLayer(runningScene(), 1 << 30, "shieldLayer", visibleSize().center()); }},
    {"TipsLayout", showTip},
    {"WoxletActivityLayout", showInvitation},
};

}  // namespace
