// The hub itself, and the windows that belong to its interface.
#include "desktop/Gallery.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "hub/loading/LoadLayout_UI.h"
#include "hub/windows/BroadcastLayout.h"
#include "net/Cipher.h"

namespace {

// A line is opened only when the hub is already running and free, so these lines need nothing but
// their taps.
void stayInHub() {}

void showHardMode() {
    g_isHardOpen = g_endLess_power = true;
    // 25 minutes in milliseconds, 1,500,000.
    g_endLess_staminaRemainTime = 25 * 60 * 1000;
    g_challenge_success = 12;
    // The interface standing there was built before the values above changed, so it is taken out
    // and made anew under the same name. The hub isn't checked for null, because the visit calls
    // an opener only after finding one.
    MainScene::running()->removeChild(MainInterfaceLayout_UI::Name);
    MainInterfaceLayout_UI::create()->openLayout(MainInterfaceLayout_UI::Name, HubZ::Interface);
}

// The server doesn't answer the third.
void showLoading() {
    // Built by hand and put straight into the scene, so it stands there without any loading being
    // asked for by the hub.
    const auto screen = LoadLayout_UI::create({{200}, {990}, {999997, ":gallery:0"}});
    screen->setPosition(visibleSize().center());
    runningScene()->addChild(screen, HubZ::Loading, "loadingLayout");
}

void showBroadcast() {
    const char* const win = R"({"name": "Mai", "poolID": "1", "property": "diamond", "itemStr": "0-50"})";
    // The last field carries the JSON in base64, so the text is encoded here just as pushMsg is to
    // receive it.
    BroadcastLayout::pushMsg({"2770", "1", "", "", base64_encode(win)});
}

// Goes through the interface's own handler for its left side, as a touch on the notice board
// would.
void showNotices() { MainScene::running()->mainInterface()->leftUITouch(Activity::NoticeBoard); }

// The first two names open the same view, once for the scene and once for its interface. The
// notice lines share an opener and differ only in the tab that is tapped.
const gallery::Lines lines{
    {"MainScene", stayInHub},
    {"MainInterfaceLayout_UI", stayInHub},
    {"MainInterfaceLayout_UI/activities", stayInHub, "tap LeftLayout/leftBtn; wait 0.2; tap greetNumCase"},
    {"MainInterfaceLayout_UI/folded", stayInHub, "tap shrinkBtn; wait 0.3"},
    {"MainInterfaceLayout_UI/hardMode", showHardMode},
    {"LoadLayout_UI", showLoading},
    {"StaminaBottleLayout", stayInHub, "tap staminaBtn"},
    {"BroadcastLayout", showBroadcast, "wait 2.2"},
    {"NoticeLayout", showNotices},
    {"NoticeLayout/second", showNotices, "tap radio1"},
    {"NoticeLayout/picture", showNotices, "tap radio2"},
};

}  // namespace
