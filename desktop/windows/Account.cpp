// The windows of the maker's own accounts. ./play --channel own plays them for real.
#include "account/StoredAccounts.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/basics/Later.h"
#include "net/Message.h"

namespace {

using Layer = ZuvoLogin_LoginScreenLayout_UI;

// Makes an opener from one of the layer's build methods. The arguments are copied into it and
// passed on when it runs, so the 2 given for "/elsewhere" reaches createSameAccountLoginTipLayout.
template <class... Arguments>
gallery::Opener window(void (Layer::*build)(Arguments...), Arguments... arguments) {
    return [=] {
        // Stored anew at each opening, so that the list of accounts has entries to show whatever
        // was saved before.
        for (const char* phone : {"10000000001", "10000000002"}) {
            localSaveAccount(phone);
            saveRecentlyLoginAccount(phone);
        }
        g_aeskeyGot = false;  // or the layer logs in by itself
        const std::shared_ptr<Layer> layer = Layer::create();
        gallery::showOverShield(layer, "zuvologinlayout");
        ((*layer).*build)(arguments...);
    };
}

// Late, or it would have faded before it is photographed.
void showTip() {
    // The last pair of brackets runs the opener at once, so the layer is already in the scene when
    // the next line looks it up by the name that window gave it.
    window (&Layer::createCodeLoginLayout)();
    Layer* const layer = runningScene()->child<Layer>("zuvologinlayout");
    // The visit's script ends after 0.7 seconds, so the tip is then about a tenth of a second old.
    // The lambda holds a plain pointer, which doesn't keep the layer alive.
    utils::runInDelay([layer] { layer->serverErrorTips(Layer::ClientOutdated); }, 0.6f, layer);
}

// Has to stand above the table: within one source, globals are constructed from top to bottom, and
// the table's names are built from this one.
const std::string Name = "ZuvoLogin_LoginScreenLayout_UI";

// Needed only for its constructor, which enters these lines in the gallery's table before any
// option can ask for a window.
const gallery::Lines lines{
    {Name, window(&Layer::createMainLayout)},
    {Name + "/password", window(&Layer::createPassWordLoginLayout)},
    {Name + "/code", window(&Layer::createCodeLoginLayout)},
    {Name + "/retrieve", window(&Layer::createRetrieveLayout)},
    {Name + "/realName", window(&Layer::createAuthenticationLayout)},
    {Name + "/agreement", window(&Layer::createReadAgreementLayout)},
    {Name + "/privacy", window(&Layer::createReadSecretLayout)},
    {Name + "/accounts", window(&Layer::createChangeAccountLayout), "tap changeAccountLayout/downBtnLayout"},
    {Name + "/delete", window(&Layer::createDeleteLayout)},
    {Name + "/elsewhere", window(&Layer::createSameAccountLoginTipLayout, 2)},
    {Name + "/playTime", window(&Layer::createPrompt3Layout, 1)},
    {Name + "/welcome", window(&Layer::createLoginSuccessfulLayout), "wait 0.3"},
    {Name + "/switchButton", window(&Layer::createExchangeAccountBtnLayout)},
    {"ZuvoLogin_TipsLayout", showTip},
};

}  // namespace
