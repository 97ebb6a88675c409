// The end of signing in: the server's answer, the reward, and the week behind it.
#include "data/Table.h"
#include "events/ActivityLayout_signIn.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "frame/services/AdsTestLayout.h"
#include "frame/windows/Popups.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "hub/replies/Readers.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "tasks/SignLayout_UI.h"

namespace {

constexpr const char* SignInReward = "SignLayout_UI_reward";
constexpr int SignInAd = 11;  // of `g_ads_type`
constexpr int AskSignInDays = 923;
constexpr float BeforeAd = 0.9f, AdSeconds = 5.1f;

}  // namespace

void MainScene::receiveSignCallBack(const Reply& reply) {
    const bool doubled = std::exchange(g_sign_ads, false);
    if (!reply.ok()) {
        if (!reply.text(4).empty()) GlobalTipsLayer(reply.text(4));
        renewStates({AskSignInDays});  // or a day that was signed elsewhere would be offered at every arrival
        return SignLayout_UI::finishSignIn();
    }
    const int before = g_player_diamond, diamonds = credit(g_player_diamond, reply.text(6));
    const int coins = SignLayout_UI::coinsOf(reply.askedNumber(0));
    if (coins > 0) request(200);  // it doesn't say how many the player now has

    g_today_signed = "1";
    g_signedStatus = reply.text(4);
    if (doubled) {
        g_gainReward = "d-" + std::to_string(diamonds);
        g_ads_type = SignInAd;
    }
    EventTrackingDiamondVary(EResRaryType::Gain, diamonds, doubled ? g_player_diamond : before,
                             EDiamondVaryAction::SignIn);
    if (mainInterface()) mainInterface()->additionRes();
    if (!SignLayout_UI::isUnderWay()) {
        ActivityGetRewardLayout::popupGetRewardWindow(Gains{.diamonds = diamonds, .coins = coins});
        return SignLayout_UI::askForEvents();
    }
    const std::shared_ptr<SignLayout_UI> window = SignLayout_UI::create();
    window->stampLastSignedDay();
    addCentred(window, HubZ::Interface, SignInReward);
    window->createGetRewardLayout(diamonds, coins);
}

// `reward` is a kind and a count, as "d-20".
void MainScene::rewardAfterAd(const std::string& reward) {
    g_gainReward = reward;
    g_ads_type = SignInAd;
    addCentred(SignLayout_UI::create(), HubZ::Interface, SignInReward);
    const auto pay = [this, reward] {
        auto* const window = child<SignLayout_UI>(SignInReward);
        if (!window) return;
        window->stampToday();
        window->createGetRewardLayout(table::toInt(utils::safeAt(utils::strSplit(reward, "-"), 1, "0")));
    };
    runAction(sequence(delay(BeforeAd), call([this] { AdsTestLayout::showOver(*this); }), delay(AdSeconds), call(pay)));
}

// The event's week. Its reader has booked what the reply tells.
void MainScene::receiveActivitySignCallBack(const Reply& reply) {
    if (reply.text(8) != "0") request(990);
    if (reply.text(11) != "0") request(300, 1);
    if (mainInterface()) mainInterface()->additionRes();
    // The reward that it shows asks for the tiles.
    if (auto* const window = child<ActivityLayout_signIn>("ActivityLayout_signIn"))
        window->receiveSignCallBack(window->todayIndex() + 1);
    else
        renewAfter(reply);
}
