// What `g_openSpecificLayout` asks for. A window is one row of the table; a code without one does nothing.
#include "engine/base/Log.h"
#include "events/ActivityLayout_signIn.h"
#include "events/championship/Championship.h"
#include "events/collector/FoodCollector.h"
#include "events/festival/CollectionFestival.h"
#include "events/meet/MeetInTown.h"
#include "frame/basics/NodeTree.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/rewards/GainRewardLayout_UI.h"
#include "frame/windows/shieldLayer.h"
#include "gacha/machine/GachaLayout.h"
#include "hub/HubCodes.h"
#include "hub/MainScene.h"
#include "hub/interface/MainInterfaceLayout_UI.h"
#include "levelselect/RandomChallengeLayout_UI.h"
#include "levelui/HardWindowLayout.h"
#include "map/MapLayout.h"
#include "map/edit/MapEditLayout_UI.h"
#include "map/windows/MapUnlockLayout_UI.h"
#include "net/EventTracking.h"
#include "net/Inbox.h"
#include "net/Message.h"
#include "offers/BankLayout_UI.h"
#include "offers/recharge/RechargeGiftLayout_UI.h"
#include "profile/card/ProfileLayout.h"
#include "settings/SettingLayout_UI.h"
#include "shop/ShopLayout.h"
#include "social/FriendLayout_UI.h"
#include "social/InvitationLayout_UI.h"
#include "social/MailLayout_UI.h"
#include "social/RankLayout.h"
#include "social/RankLayout_Pos.h"
#include "tasks/AchievementLayout_UI.h"
#include "tasks/SignLayout_UI.h"
#include "tasks/TaskLayout.h"

namespace {

using OpenLayout::Code;

constexpr float AchievementsPatience = 10;

// Bits that a row joins with `|`, so each new one needs its own power of two. `Covering` is 3, and
// `OnlyOne | Covering | Tracked` comes to 15.
enum Manner {
    Plain = 0,
    Shielded = 1,
    HidesInterface = 2,  // the window brings it back
    Tracked = 4,
    OnlyOne = 8,    // one that is open stays
    Replaces = 16,  // or makes way
    Covering = Shielded | HidesInterface,
};

// Used only by rows marked `Shielded`. A row names its own when the shield must lie at another
// depth than the interface.
struct Shield {
    const char* name = "shieldLayer";
    int z = HubZ::Interface;
};

// The functions are plain pointers, which lets the table be `constexpr`; a lambda put here can't
// capture anything. The first row with a code is the one used, so codes must not repeat. Names
// may: the two ranking rows share one, and as both are `OnlyOne`, whichever window is open also
// answers for the other's code.
struct HubWindow {
    int code;
    const char* name;
    const char* logged;               // what the log calls it, if it does
    std::shared_ptr<Node> (*make)();  // null: nothing happens
    int manner = Plain;
    int z = HubZ::Window;
    Shield shield = {};
    void (*then)(Node&) = nullptr;  // once it stands in the scene
};

// Gives the differently typed `create` functions one signature, so that they fit the `make`
// column.
template <class Window>
std::shared_ptr<Node> a() {
    return Window::create();
}

// The reward is read from the global when the window is made, so it must be set before the code is
// asked for.
std::shared_ptr<Node> gainedReward() { return GainRewardLayout_UI::create(g_gainReward); }

void turnToAskedTab(Node& window) {
    // The wish is cleared as it is read, so the next opening starts on the usual tab. The cast
    // below holds because only the shop's row names this function.
    if (std::exchange(g_shop_classifyIndex, 0) == ShopForDiamonds)
        static_cast<ShopLayout&>(window).onClickMainClassBtn(shop::Tab::Gifts, false);
}

// clang-format off
constexpr HubWindow windows[] = {
    {Code::Settings, "settingLayout", "setting", a<SettingLayout_UI>, Plain, AboveAllWindows},
    {Code::Shop, ShopLayout::NodeName, nullptr, a<ShopLayout>, OnlyOne | Tracked, HubZ::Window, {}, turnToAskedTab},
    {Code::Ranking, "RankLayout_Pos", "rank", a<RankLayout>, OnlyOne | Covering | Tracked},
    {Code::Friends, "FriendLayout", "friend", a<FriendLayout_UI>, Covering | Tracked},
    {Code::Achievements, "AchievementLayout_UI", "achievement", a<AchievementLayout_UI>, Covering | Tracked},
    {Code::SavingPot, "BankLayout_UI", "bank", a<BankLayout_UI>, Covering | Tracked},
    {Code::MapAreaUnlock, "MapUnlockLayout_UI", nullptr, a<MapUnlockLayout_UI>, Covering},
    {Code::Invitation, "InvitationLayout_UI", nullptr, a<InvitationLayout_UI>, Shielded, HubZ::Window, {"shieldLayerInvite", HubZ::Window}},
    {Code::RechargeRewards, "RechargeGiftLayout_UI", nullptr, a<RechargeGiftLayout_UI>, Tracked},
    {Code::Tasks, "DailyAndMainTaskLayout_UI", nullptr, a<TaskLayout>},
    {Code::GainReward, "GainRewardLayout_UI", "reward", gainedReward, Covering},
    {Code::RandomChallenge, "RandomChallengeLayout", "RandomChallenge", a<RandomChallengeLayout_UI>, Covering, HubZ::Window, {"RandomChallengeLayout_shieldLayer", HubZ::UnderInterface}},
    {Code::Mail, "MailLayout_UI", "mail", a<MailLayout_UI>, Covering},
    {Code::SignInEvent, "ActivityLayout_signIn", "sign", a<ActivityLayout_signIn>, Covering | Tracked},
    {Code::Championship, "Championship", "Championship", a<Championship>, OnlyOne | Covering | Tracked},
    {Code::IceCreamDay, "IceCreamDay", "iceCream", a<IceCreamDay>, Covering | Tracked},
    {Code::FoodFestival, "FoodFestival", "food festival", a<FoodFestival>, Covering | Tracked},
    {Code::Gacha, "GachaLayout", "luckyWheel", a<GachaLayout>, Covering | Tracked},
    {Code::HardLevelTips, "hardWindow", nullptr, a<HardWindowLayout>, Replaces, 10000001},
    {Code::FoodCollector, "FoodCollector", "FoodCollector", a<FoodCollector>, Covering | Tracked},
    {Code::MeetInTown, "MeetInTown", "MeetInTown", a<MeetInTown>, Replaces | Covering | Tracked},
    {Code::DailySignIn, "SignLayout_UI", nullptr, a<SignLayout_UI>, Plain, HubZ::Interface, {}, [](Node& window) { static_cast<SignLayout_UI&>(window).CreateSignLayout(); }},
    {Code::RankChange, "RankLayout_Pos", nullptr, a<RankLayout_Pos>, OnlyOne | HidesInterface, HubZ::Window, {}, [](Node& window) { static_cast<RankLayout_Pos&>(window).rankWindow(0); }},
};
// clang-format on

void track(int code) { EventTracking("interface_open", {std::to_string(code)}); }

// As if the server had sent it.
void orderTestAd() {
    if (g_ads_textEdition)
        g_messageReceived.push_back("20001:1:playerID:severID:" + std::to_string(g_ads_remainTime) + ":d-5");
}

}  // namespace

// Follows the row from left to right: an open window is kept or removed, a new one made, shielded,
// added and then finished by `then`. Gives the window that stands in the scene, or null for an
// unknown code or a window that didn't come about.
Node* MainScene::openWindow(int code, bool byPlayer) {
    const auto row = std::ranges::find(windows, code, &HubWindow::code);
    if (row == std::end(windows)) return nullptr;
    const auto is = [&](Manner manner) { return (row->manner & manner) != 0; };

    if (is(OnlyOne) && child(row->name)) {
        // The player's wish to open it is counted even though nothing new opens.
        if (is(Tracked) && byPlayer) track(code);
        return child(row->name);
    }
    if (is(Replaces) && child(row->name)) {
        // The shield is a node of its own and wouldn't go with the window. Rows that have none,
        // such as the hard level's tips, skip this so as not to take another window's shield.
        if (is(Shielded)) removeChild(shieldLayer::frontOneIn(this));
        detectAndRemoveChild(this, row->name);
    }
    if (row->logged) log::debug("%s layout open", row->logged);
    const std::shared_ptr<Node> window = row->make();
    // Nothing has been changed in the scene for the new window yet, so giving up here leaves no
    // shield and no hidden interface behind.
    if (!window) return nullptr;

    // The shield goes in before the window. The invitation has both at the same depth, where the
    // order of adding decides which lies in front.
    if (is(Shielded)) createShieldLayer(this, row->shield.z, row->shield.name, contentSize().center());
    if (is(HidesInterface)) setMainInterfaceChange();
    addCentred(window, row->z, row->name);
    if (is(Tracked) && byPlayer) track(code);
    if (row->then) row->then(*window);
    // `then` may already have taken the window out again, and a window without a parent isn't
    // reported. Until this test the local pointer keeps it alive; afterwards the scene does, so
    // the caller gets a bare pointer.
    return window->parent() ? window.get() : nullptr;
}

// Whether a window of the table has come of it.
bool MainScene::openCertainLayout() {
    // Cleared before anything opens, so a code is served once, and one that is set while a window
    // is being opened isn't wiped out.
    const int code = std::exchange(g_openSpecificLayout, Code::None);
    MainInterfaceLayout_UI* const interface = code == Code::None ? nullptr : mainInterface();
    switch (code) {
        case Code::None:
            break;
        case Code::MapEdit:
            // Asked before `enterEditLayout`, which sets the flag tested here.
            if (mapLayer() && !_inEditMode) mapLayer()->movePersonDisappear();
            enterEditLayout();
            break;
        case Code::Achievements:  // opens when the reply comes
            if (isScheduled(AchievementsAsked)) break;
            // The empty callback is only a marker: while it is pending, further taps send no
            // second request. After ten seconds without it being lifted, the player can ask again.
            scheduleOnce(AchievementsAsked, AchievementsPatience, [](float) {});
            request(1002);
            break;
        case Code::FirstRecharge:
            track(code);
            break;
        case Code::AdWatch:
            orderTestAd();
            break;
        case Code::ShowMap:
            if (mapLayer()) mapLayer()->setVisible(true);
            setMainInterfaceChange();
            break;
        case Code::RandomChallenge:
            // The window doesn't wait for the answer; it opens in the same call.
            request(300, 1);
            return openWindow(code);
        case Code::Profile:
            ProfileLayout::openLayout(PlayerModel::getInstance()->getSelfInfo(), ProfileLayout::Self, false);
            break;
        case Code::RefreshTopLeftBar:
            refreshTopLeftUI();
            break;
        case Code::RefreshTopBar:
            if (interface) interface->additionRes();
            break;
        case Code::RefreshRightBar:
            if (interface) interface->createRightUI();
            break;
        case Code::StorehouseOut:
            if (storehouse()) storehouse()->RunExitAction();
            break;
        case Code::StorehouseIn:
            if (storehouse()) storehouse()->RunEnterAction();
            break;
        default:
            // Codes that have neither a case nor a row end here too, and the null that comes back
            // turns into false.
            return openWindow(code);
    }
    return false;
}

void MainScene::refreshTopLeftUI() {
    if (mainInterface()) mainInterface()->CreateTopLeftUI();
    // The challenge window is found by the name its row gives it, so the two must be changed
    // together.
    if (auto* const challenge = child<RandomChallengeLayout_UI>("RandomChallengeLayout")) challenge->createRes();
}
