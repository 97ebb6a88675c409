// Takes the hub's replies out of the inbox. What they write into the globals is in replies/; here is what the player
// sees of them.
#include "data/Table.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AdsTestLayout.h"
#include "frame/windows/Popups.h"
#include "frame/windows/shieldLayer.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "hub/replies/Readers.h"
#include "hub/replies/StateReplies.h"
#include "hub/windows/StaminaBottleLayout.h"
#include "login/notices/OutTimeWindowLayout.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"
#include "profile/card/Renaming.h"
#include "tasks/SignLayout_UI.h"

namespace {

// Sorts the server's replies to the hub and shows their results. `consumeServerMsg` claims a reply
// if its id has a row in the table of `sceneReply` or is a state reply, unless the row names a
// window that is open. A state reply goes through its reader first, and the row's handler follows
// only if that succeeds. A reply marked as missing goes to the row's `unanswered` handler instead,
// if there is one. Small adapters bring plain functions to the one signature that the table holds.
constexpr int TestAd = 10;  // of `g_ads_type`

using Handler = std::function<void(MainScene&, const Reply&)>;

// For functions that need only the reply; the hub is dropped on the way.
Handler just(void (*handle)(const Reply&)) {
    return [handle](MainScene&, const Reply& reply) { handle(reply); };
}

Handler alone(void (*handle)()) {
    return [handle](MainScene&, const Reply&) { handle(); };
}

// Serves as an `unanswered` handler: acts only when the reply is marked as paid. The `void()` is
// there because both branches of the conditional need the same type.
Handler ifPaid(void (*handle)()) {
    return [handle](MainScene&, const Reply& reply) { reply.isPaid ? handle() : void(); };
}

// A row is still needed for such replies: without one, an id that is no state reply would not be
// claimed. It also carries `yieldsTo`, as for 9201.
void nothingMore(MainScene&, const Reply&) {}  // than what its reader has done, if it has one

void receiveRelogin(MainScene& hub, const Reply& reply) {
    // Only "0" clears the failure flag; after any other answer it keeps its value.
    if (reply.text(1) != "0") return;
    if (g_DEBUG_SHOW) hub.TipsLayer("重连成功");
    g_connection_failure = false;
}

void showNewName() {
    dispatchEvent(OwnNameChange);
    g_openSpecificLayout = OpenLayout::RefreshTopLeftBar;
}

// Also runs for a paid reply that went missing. Then neither `readNewName` nor `payForName` is
// called, only the success is shown.
void tellOfNewName() {
    GlobalTipsLayer(getLanTextByCode("gui_Option_Float_Change_Name_Success"));
    showNewName();
}

void receiveNewName(const Reply& reply) {
    if (!reply.ok()) return GlobalTipsLayer(getLanTextByCode("gui_nicknameContainIllegalChar"));
    if (reply.size() < 5) return;
    // Has to precede both ways out below, since each of them shows the name.
    readNewName(reply);
    if (reply.asked(0).empty()) return showNewName();  // the opening story's name costs nothing
    payForName();
    tellOfNewName();
}

void receiveShareReward(const Reply& reply) {
    if (!reply.ok()) return renewStates({806});  // the poster has counted on it
    if (reply.size() < 6) return;
    ActivityGetRewardLayout::popupGetRewardWindow(reply.text(4));
    // An unreadable field falls back to -1 and so counts as received; only 0 turns the flag false.
    g_share_isGotWeeklyReward = reply.integer(5, -1) != 0;
}

void receiveRedeemed(const Reply& reply) {
    // Checked before `ok()`, because field 4 is used either way: as the message of a refusal or as
    // the reward to show.
    if (reply.size() < 5) return;
    if (!reply.ok()) return GlobalTipsLayer(reply.text(4));
    ActivityGetRewardLayout::popupGetRewardWindow(reply.text(4));
}

void refreshActivityButtons(MainScene& hub, const Reply&) {
    if (hub.mainInterface()) hub.mainInterface()->CreateLeftUI();
}

}  // namespace

// One row of the table. For a given reply at most one of `handle` and `unanswered` runs: the
// second takes over when the reply is marked as missing.
struct MainScene::SceneReply {
    int id;
    Handler handle;                  // after a state reply's reader, and only if that could read it
    const char* yieldsTo = nullptr;  // the window that takes it itself while it is open
    Handler unanswered = {};         // also for what is known to be paid: the reply says so
};

// Gives the row for an id, or null. The table is static, built at the first call and shared by
// later hubs, so handlers get the hub as an argument and must not capture one. Pointers into it
// stay valid.
const MainScene::SceneReply* MainScene::sceneReply(int id) {
    const auto testAd = [](MainScene& hub, const Reply& reply) {
        // A reply of any other length leaves the ad globals as they were and shows no ad.
        if (reply.size() != 6) return;
        g_ads_remainTime = reply.integer(4, -1);
        g_gainReward = reply.text(5);
        g_ads_type = TestAd;
        AdsTestLayout::showOver(hub);
    };
    const auto signInForAd = [](MainScene& hub, const Reply& reply) {
        if (reply.size() == 5) hub.rewardAfterAd(reply.text(4));
    };
    const auto timeIsUp = [](MainScene& hub, const Reply&) {
        // One step below the warning, so that the shield lies over what is lower but under the
        // window itself.
        createShieldLayer(&hub, HubZ::Warning - 1, "shieldLayerOutWindow", hub.contentSize().center());
        hub.addCentred(OutTimeWindowLayout::create(), HubZ::Warning, "outTimeWindow");
    };

    // Pointers to member functions fit in as they are: std::function calls them with the hub as
    // the object.
    static const SceneReply rows[] = {
        // The player
        {21, nothingMore},
        {151, receiveRelogin},
        {2001, &MainScene::receivePlayer},
        {2021, just(receiveNewName), nullptr, ifPaid(tellOfNewName)},
        {7002, &MainScene::receiveGreetInfo},
        {8811, just([](const Reply& reply) { log::debug(reply.ok() ? "成功取消红点" : "没有这个红点"); })},
        {10021, &MainScene::receiveAchievementInfo, "AchievementLayout_UI"},
        {10271, just(StaminaBottleLayout::onChangeStamina), StaminaBottleLayout::Name},
        {80011111, timeIsUp},

        // The town
        {1081, &MainScene::consumeMapInfoRes},
        {1091, &MainScene::receiveVisit},
        {2011, &MainScene::receiveSaveResult, nullptr, &MainScene::loseSaveResult},
        {4111, &MainScene::receiveStock},
        {6071, &MainScene::openNewShopLayout},
        {9101, &MainScene::receiveMapWork, nullptr, &MainScene::loseMapWork},
        {60591, &MainScene::unlockCertainGameShop},

        // Other players
        {5241, &MainScene::receiveFriendRequest, "FriendLayout"},
        {9201, nothingMore, "RankLayout_Pos"},

        // Activities
        {8071, just(receiveShareReward)},
        {8881, refreshActivityButtons},
        {8911, &MainScene::receiveActivitySignCallBack},
        {9241, &MainScene::receiveSignCallBack, nullptr, alone(SignLayout_UI::finishSignIn)},
        {9301, just([](const Reply&) {
             renewStates({200, 306});
         })},  // of a level that the player has left
        {20051, signInForAd},

        // Goods and ads
        {5011, just(showAdReward)},
        {9621, refreshActivityButtons},
        {10051, nothingMore},
        {10081, &MainScene::receiveWeekCard, nullptr, alone(finishWeekCard)},
        {10131, just(receiveRedeemed)},
        {20001, testAd},
    };
    const auto found = std::ranges::find(rows, id, &SceneReply::id);
    return found == std::end(rows) ? nullptr : found;
}

void MainScene::consumeServerMsg() {
    const auto isOurs = [this](int id) {
        const SceneReply* const row = sceneReply(id);
        // A row decides alone; only without one does `isStateReply` count. So 10021 stays in the
        // inbox while "AchievementLayout_UI" is open, and the hub doesn't run its reader either.
        return row ? !row->yieldsTo || !child(row->yieldsTo) : isStateReply(id);
    };
    takeReplies(this, isOurs, [this](const Reply& reply) {
        const SceneReply* const row = sceneReply(reply.id());
        // Ends here in any case, before the reader and `handle`. A missing 2021 reaches `ifPaid`;
        // a missing 1081 has no such handler and is dropped.
        if (reply.isMissing) return row && row->unanswered ? row->unanswered(*this, reply) : void();
        // An id that is no state reply counts as sound without any reader. A state reply without a
        // row is finished once it has been read.
        const bool sound = !isStateReply(reply.id()) || readStateReply(reply);
        if (sound && row) row->handle(*this, reply);
    });
}

// --- The player -----------------------------------------------------------------------------------------------------

void MainScene::receivePlayer(const Reply&) {
    // Must come first: the next line uses `mainInterface()` without a null check.
    showMainInterfaceLayout();
    mainInterface()->handleStamina();
    g_main_refreshStamina = false;  // the top bar is fresh now
}

void MainScene::receiveGreetInfo(const Reply& reply) {
    if (!reply.ok() || reply.size() != 5) return;
    // The amount is fixed at one and not taken from the reply. It is booked first, so that the
    // interface gets the new count.
    credit(g_player_greet, "1");
    if (mainInterface()) mainInterface()->greetAction(g_player_greet);
}

void MainScene::receiveFriendRequest(const Reply& reply) {
    if (reply.ok()) return GlobalTipsLayer(getLanTextByCode("gui_Friend_Float_Add_Send_2"));
    // A refusal with fewer than five fields has no message to show and passes silently.
    if (reply.size() >= 5) GlobalTipsLayer(reply.text(4));
}

void MainScene::receiveAchievementInfo(const Reply& reply) {
    // The scheduled entry marks a request that is still waited for. An answer that finds it gone
    // is ignored, and removing it keeps a second answer from opening the window again.
    if (!isScheduled(AchievementsAsked)) return;
    unschedule(AchievementsAsked);
    // The wait is over even if this fails: a refused or short reply, or one that comes in edit
    // mode, opens nothing.
    if (reply.ok() && reply.size() >= 7 && !_inEditMode) openWindow(OpenLayout::Achievements);
}
