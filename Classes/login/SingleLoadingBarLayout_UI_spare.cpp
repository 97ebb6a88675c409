// What the start screen can do beyond the way in.
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/globals/Build.h"
#include "frame/globals/Channel.h"
#include "frame/services/GameHelper.h"
#include "frame/services/VerifiedDownload.h"
#include "login/LoginQarvLayout.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "net/Message.h"

void SingleLoadingBarLayout_UI::detectServerOpen() { request(11); }

// The six values travel as one text with ":" between them, so their order is part of the request.
// Account type and ID have "0" as their default.
void SingleLoadingBarLayout_UI::loginWithThirdParty() {
    log::debug("21122901 loginWithThirdParty");
    sendRequest(12, utils::strVecJoin({g_RMID, g_userID, g_randKey, std::to_string(g_serverID),
                                       settings::getText("accountType", "0"), settings::getText("accountID", "0")},
                                      ":"));
}

void SingleLoadingBarLayout_UI::showThirdPartyLoginLayout() { log::debug("21122901 showThirdPartyLoginLayout"); }

// The flag is raised in the same step that reads it, so a second call does nothing.
// `showLoginLayout` itself neither reads nor raises it.
void SingleLoadingBarLayout_UI::showStartGame() {
    if (!std::exchange(loginLayerShown, true)) showLoginLayout();
}

void SingleLoadingBarLayout_UI::showLoginLayout() {
    if (GameHelper::getChannelId() == Channel::CQarv) return LoginQarvLayout::openLoginLayout();
    const Canvas c = canvas();
    c.put("ZuvoLogin", ZuvoLogin_LoginScreenLayout_UI::create(), {.at = c.middle(), .z = 999999}).createMainLayout();
}

void SingleLoadingBarLayout_UI::createLoginIconBtn() {
    static const std::map<int, std::vector<int>> iconsOfMachine{{1, {1, 3, 4}}, {2, {1, 2, 3, 4}}};
    removeChild("loginIconBtnLayout");
    const Canvas c =
        canvas().in(canvas().box("loginIconBtnLayout", {.height = 0.5f, .width = 0.17f, .anchor = {0, 0}, .z = 99999}));
    const auto icons = iconsOfMachine.find(g_player_enterMachine);
    if (icons == iconsOfMachine.end()) return;
    float y = 0.096f;
    for (const int id : icons->second) {
        c.button("icon" + std::to_string(id), "LoadResourceLayout_icon_" + std::to_string(id) + ".png",
                 {.at = {0.096f, y}, .height = 0.111f}, [this, id] { loginBtnTouch(id); });
        y += 0.12f;
    }
}

bool SingleLoadingBarLayout_UI::detectFileMD5(const std::string& name, const std::string& md5) {
    // Without the leading `::` the name would find this method, which would then call itself
    // without end. The folder and the name are joined as they are, with no separator put between.
    return ::detectFileMD5(AssetsMgr::downloadFolder() + name, md5);
}

void SingleLoadingBarLayout_UI::cleanLoad() {
    detectAndRemoveChild(this, "loadLabel");
    detectAndRemoveChild(this, "loadSv");
}

void SingleLoadingBarLayout_UI::loadLabelCallback(Label* label) {
    if (label->text() == "100%") label->runAction(sequence(fadeOut(0.3f), removeSelf()));
}

void SingleLoadingBarLayout_UI::loadingBarCutInAction(Node* node) {
    node->setOpacity(0);
    node->runAction(fadeIn(0.3f));
}

// Null is allowed, as `refreshLoadingBar` passes whatever `child` finds.
void SingleLoadingBarLayout_UI::loadingBarCutOutAction(Node* node) {
    if (node) node->runAction(sequence(fadeOut(0.3f), delay(0.1f), removeSelf()));
}

void SingleLoadingBarLayout_UI::refreshLoadingBar() {
    schedule("refreshLoadingBar", 0.05f, [this, count = 0](float) mutable {
        createLoadingBarLayout(float(count), true, 80, 100, 30);
        if (count++ < 100) return;
        barLayout->runAction(sequence(fadeOut(0.3f), hide()));  // it stays: the login scene still switches it
        loadingBarCutOutAction(child("loadLabel"));
        removeChild("loadSv");
        utils::runInDelay(
            [this] {
                // Confirming here still calls `startDownloadResources`; only the extra callback is
                // empty.
                needUpdateWindow(true, 30, {});
                clientExpiredWindow(true);
                maintainWindow(true, "00:00-24:00");
            },
            3, this);
        // Without this the next tick, with the count at 101, would run the whole ending again.
        unschedule("refreshLoadingBar");
    });
}
