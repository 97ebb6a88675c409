// Takes the hub's replies out of the inbox. What they write into the globals is in replies/; here is what the player
// sees of them.
#include "data/Table.h"
#include "engine/base/Log.h"
#include "events/ActivityLayout_signIn.h"
#include "events/collector/FoodCollector.h"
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
#include "net/Message.h"
#include "net/SharedReplies.h"
#include "profile/card/Renaming.h"
#include "tasks/SignLayout_UI.h"

namespace {

constexpr const char* SignInReward = "SignLayout_UI_reward";
// Of `g_ads_type`.
constexpr int TestAd = 10, SignInAd = 11;
constexpr float BeforeAd = 0.9f;

using Handler = std::function<void(MainScene&, const Reply&)>;

Handler just(void (*handle)(const Reply&)) {
    return [handle](MainScene&, const Reply& reply) { handle(reply); };
}

void drop(MainScene&, const Reply&) {}

void receiveRelogin(MainScene& hub, const Reply& reply) {
    if (reply.text(1) != "0") return;
    if (g_DEBUG_SHOW) hub.TipsLayer("重连成功");
    g_connection_failure = false;
}

void receiveNewName(const Reply& reply) {
    settleName(reply.ok());
    if (!reply.ok()) return GlobalTipsLayer(getLanTextByCode("gui_nicknameContainIllegalChar"));
    if (reply.size() < 5) return;
    readNewName(reply);
    g_openSpecificLayout = OpenLayout::RefreshTopLeftBar;
}

void receiveShareReward(const Reply& reply) {
    if (!reply.ok() || reply.size() < 6) return;
    ActivityGetRewardLayout::popupGetRewardWindow(reply.text(4));
    g_share_isGotWeeklyReward = reply.integer(5, -1) != 0;
}

void receiveRedeemed(const Reply& reply) {
    if (reply.size() < 5) return;
    if (!reply.ok()) return GlobalTipsLayer(reply.text(4));
    ActivityGetRewardLayout::popupGetRewardWindow(reply.text(4));
}

void refreshActivityButtons(MainScene& hub, const Reply&) {
    if (hub.mainInterface()) hub.mainInterface()->CreateLeftUI();
}

void receiveStampCard(MainScene& hub, const Reply& reply) {
    static const std::map<std::string, const char*> refusals{
        {"8931:2", "8931:任务未完成"}, {"8941:3", "8941:印章不够"},   {"8941:2", "8941:请先领取奖励"},
        {"8951:3", "8951:奖励已领取"}, {"8951:2", "8951:奖励未完成"},
    };
    auto* const window = hub.child<FoodCollector>("FoodCollector");
    if (!window) return;
    if (const auto why = refusals.find(reply.text(0) + ":" + reply.text(1)); why != refusals.end())
        log::debug(why->second);
    if (!reply.ok()) return;
    if (reply.id() == 8931) window->onReceiveClaim();
    if (reply.id() == 8941) window->receiveStampOrRefresh(reply.text(4));
    if (reply.id() == 8951) window->onReceiveClaimRewardCmd(reply);
}

}  // namespace

struct MainScene::SceneReply {
    int id;
    Handler handle;                  // after a state reply's reader, and only if that could read it
    const char* yieldsTo = nullptr;  // the window that takes it itself while it is open
    void (MainScene::*unanswered)() = nullptr;
};

const MainScene::SceneReply* MainScene::sceneReply(int id) {
    const auto testAd = [](MainScene& hub, const Reply& reply) {
        if (reply.size() != 6) return;
        g_ads_remainTime = reply.integer(4, -1);
        g_gainReward = reply.text(5);
        g_ads_type = TestAd;
        AdsTestLayout::showOver(hub);
    };
    const auto doubledSignIn = [](MainScene& hub, const Reply& reply) {
        if (reply.ok() && reply.size() >= 5) hub.rewardAfterAd("d-" + std::to_string(reply.integer(4)), 15.9f);
    };
    const auto signInForAd = [](MainScene& hub, const Reply& reply) {
        if (reply.size() == 5) hub.rewardAfterAd(reply.text(4), 5.1f);
    };
    const auto timeIsUp = [](MainScene& hub, const Reply&) {
        createShieldLayer(&hub, HubZ::Warning - 1, "shieldLayerOutWindow", hub.contentSize().center());
        hub.addCentred(OutTimeWindowLayout::create(), HubZ::Warning, "outTimeWindow");
    };

    static const SceneReply rows[] = {
        // The player
        {21, drop},
        {151, receiveRelogin},
        {2001, &MainScene::receivePlayer},
        {2021, just(receiveNewName)},
        {7002, &MainScene::receiveGreetInfo},
        {8811, just([](const Reply& reply) { log::debug(reply.ok() ? "成功取消红点" : "没有这个红点"); })},
        {10021, &MainScene::receiveAchievementInfo, "AchievementLayout_UI"},
        {10271, just(StaminaBottleLayout::onChangeStamina), StaminaBottleLayout::Name},
        {80011111, timeIsUp},

        // The town
        {1081, &MainScene::consumeMapInfoRes},
        {1091, &MainScene::receiveVisit},
        {2011, &MainScene::receiveSaveResult},
        {4111, &MainScene::receiveStock},
        {6071, &MainScene::openNewShopLayout},
        {9101, &MainScene::receiveMapWork},
        {60591, &MainScene::unlockCertainGameShop},

        // Other players
        {5241, &MainScene::receiveFriendRequest, "FriendLayout"},
        {9201, drop, "RankLayout_Pos"},

        // Activities
        {8071, just(receiveShareReward)},
        {8881, refreshActivityButtons},
        {8911, &MainScene::receiveActivitySignCallBack},
        {8931, receiveStampCard},
        {8941, receiveStampCard},
        {8951, receiveStampCard},
        {9241, &MainScene::receiveSignCallBack},
        {9301, doubledSignIn},
        {20051, signInForAd},

        // Goods and ads
        {5011, just(showAdReward)},
        {9621, refreshActivityButtons},
        {10051, drop},
        {10081, &MainScene::receiveWeekCard},
        {10131, just(receiveRedeemed)},
        {20001, testAd},
    };
    const auto found = std::ranges::find(rows, id, &SceneReply::id);
    return found == std::end(rows) ? nullptr : found;
}

void MainScene::consumeServerMsg() {
    const auto isOurs = [this](int id) {
        const SceneReply* const row = sceneReply(id);
        return row ? !row->yieldsTo || !child(row->yieldsTo) : isStateReply(id);
    };
    takeReplies(this, isOurs, [this](const Reply& reply) {
        const SceneReply* const row = sceneReply(reply.id());
        if (reply.isMissing) return row && row->unanswered ? (this->*row->unanswered)() : void();
        const bool sound = !isStateReply(reply.id()) || readStateReply(reply);
        if (sound && row) row->handle(*this, reply);
    });
}

// --- The player -----------------------------------------------------------------------------------------------------

void MainScene::receivePlayer(const Reply&) {
    showMainInterfaceLayout();
    g_main_refreshStamina = false;  // the top bar is fresh now
}

void MainScene::receiveGreetInfo(const Reply& reply) {
    if (!reply.ok() || reply.size() != 5) return;
    credit(g_player_greet, "1");
    if (mainInterface()) mainInterface()->greetAction(g_player_greet);
}

void MainScene::receiveFriendRequest(const Reply& reply) {
    if (reply.ok()) return TipsLayer(getLanTextByCode("gui_Friend_Float_Add_Send_2"));
    if (reply.size() >= 5) GlobalTipsLayer(reply.text(4));
}

void MainScene::receiveAchievementInfo(const Reply& reply) {
    if (!isScheduled(AchievementsAsked)) return;
    unschedule(AchievementsAsked);
    if (!reply.ok() || reply.size() < 7) return;
    g_playerAchTaskInfo = reply.text(4);
    g_playerAchFinished = reply.text(5);
    g_playerAchRewarded = reply.text(6);
    openWindow(OpenLayout::Achievements);
}

// --- Signing in -----------------------------------------------------------------------------------------------------

void MainScene::receiveActivitySignCallBack(const Reply& reply) {
    if (reply.text(8) != "0") request(990);
    if (reply.text(11) != "0") request(300, 1);
    if (mainInterface()) mainInterface()->additionRes();
    if (auto* const window = child<ActivityLayout_signIn>("ActivityLayout_signIn"))
        window->receiveSignCallBack(window->todayIndex() + 1);
}

void MainScene::receiveSignCallBack(const Reply& reply) {
    const bool doubled = std::exchange(g_sign_ads, false);
    if (!reply.ok() || reply.size() < 7) {
        if (reply.ok())
            request(200);  // paid, and it doesn't say how much
        else
            GlobalTipsLayer(reply.text(4));
        return SignLayout_UI::finishSignIn();
    }
    const int before = g_player_diamond, diamonds = credit(g_player_diamond, reply.text(6));
    const std::string reward = "d-" + std::to_string(diamonds);

    g_today_signed = "1";
    g_signedStatus = reply.text(4);
    if (doubled) {
        g_gainReward = reward;
        g_ads_type = SignInAd;
    }
    EventTrackingDiamondVary(EResRaryType::Gain, diamonds, doubled ? g_player_diamond : before,
                             EDiamondVaryAction::SignIn);
    const std::shared_ptr<SignLayout_UI> window = SignLayout_UI::create();
    window->stampLastSignedDay();
    addCentred(window, HubZ::Interface, SignInReward);
    showSignInReward(reward);
}

// `reward` is a kind and a count, as "d-20".
void MainScene::showSignInReward(const std::string& reward) {
    if (auto* const window = child<SignLayout_UI>(SignInReward))
        window->createGetRewardLayout(table::toInt(utils::safeAt(utils::strSplit(reward, "-"), 1, "0")));
    if (mainInterface()) mainInterface()->additionRes();
}

void MainScene::rewardAfterAd(const std::string& reward, float adSeconds) {
    g_gainReward = reward;
    g_ads_type = SignInAd;
    addCentred(SignLayout_UI::create(), HubZ::Interface, SignInReward);
    runAction(sequence(delay(BeforeAd), call([this] { AdsTestLayout::showOver(*this); }), delay(adSeconds),
                       call([this, reward] { showSignInReward(reward); })));
}
