/*
 * Turns what the player has received into icons with amounts, shows them in windows that take
 * turns, and asks the server for the changed data when a window closes. Ordinary windows wait in
 * _layoutQueue; checkAndPopup puts the first into the running scene while _curInstance is null.
 * close fades a window out and removes it, and onExit then takes it from the queue and has the
 * next one shown at the end of the frame.
 */
#include "frame/rewards/ActivityGetRewardLayout.h"

#include "data/goods/ClothesPetDataMgr.h"
#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/globals/PerPlayer.h"
#include "frame/globals/Player.h"
#include "frame/services/AudioMgr.h"
#include "net/EventTracking.h"
#include "net/Message.h"

namespace {

// One below the greatest int, used as the order among the scene's children to keep the window
// above the others.
constexpr int InFront = 2147483646;

// What the server is asked for anew, by what has changed.
enum Refresh { Items = 990, Tiles = 411, Resources = 200, Looks = 111, Pets = 112, Customers = 1014, Themes = 1021 };

// Both ways of asking for tiles come through here, so that g_shop_getNew is set before each such
// request.
void requestTiles() {
    g_shop_getNew = true;
    request(Tiles);
}

}  // namespace

// --- What is received ---------------------------------------------------------------------------------------------

Gains Gains::read(const std::string& text) {
    const std::vector<std::string> parts = utils::strSplit(text, "&");
    // A part that is missing reads as "0". So "10&500&0&0&12-3,15-1" gives 10 diamonds, 500 coins
    // and two kinds of items, and everything from the tiles on is none.
    const auto part = [&](int index) { return utils::safeAt(parts, index, "0"); };
    const auto number = [&](int index) {
        const std::string digits = part(index);
        return digits.empty() ? 0 : utils::safeStoi(digits, 0);
    };
    return {.diamonds = number(0),
            .coins = number(1),
            .stamina = number(2),
            .staminaMinutes = number(3),
            .items = part(4),
            .tiles = part(5),
            .customer = number(6),
            .pet = number(7),
            .cloth = number(8),
            .avatar = number(9),
            .avatarFrame = number(10),
            .coloredName = number(11)};
}

std::vector<RewardsData> Gains::rewards() const {
    std::vector<RewardsData> list;
    // The first argument decides whether the reward is listed, apart from the amount: cloth 12 is
    // an id and shows an amount of 1, while 500 coins show 500.
    const auto add = [&](int there, std::string kind, int amount, std::string icon) {
        if (there != 0) list.push_back({std::move(kind), amount, icon + ".png"});
    };
    const auto addAll = [&](const std::string& entries, const std::string& kind) {
        if (entries == "0") return;
        // The entry "12-3" among the items becomes kind "item", amount 3 and icon "item12.png".
        for (const auto& [id, count] : utils::idNumbers(entries)) list.push_back({kind, count, kind + id + ".png"});
    };
    const auto portrait = [](const std::shared_ptr<ClothesPetDataMgr>& table, int id) {
        // The icon's name is built before add looks whether there is such a reward, so id 0 must
        // not reach the table.
        return "avatar_" + std::to_string(id == 0 ? 0 : table->getAvatarIdById(id));
    };
    add(cloth, "cloth", 1, portrait(ClothesPetDataMgr::getClothInstance(), cloth));
    add(pet, "pet", 1, portrait(ClothesPetDataMgr::getPetInstance(), pet));
    add(avatar, "avatar", 1, "avatar_" + std::to_string(avatar));
    add(avatarFrame, "avatarFrame", 1, "avatarFrame_" + std::to_string(avatarFrame));
    add(diamonds, "D", diamonds, "diamond");
    add(coins, "G", coins, "coin");
    add(stamina, "stamina", stamina, "stamina");
    add(customer, "customer", 1, "npcAvatar_" + std::to_string(customer));
    add(coloredName, "coloredName", 1, "coloredName");
    addAll(items, "item");
    addAll(tiles, "tile");
    add(staminaMinutes, "S", staminaMinutes, "staminaUnlimited");
    return list;
}

// --- One window after the other -----------------------------------------------------------------------------------

// Never destroyed: a window that still waits when the program ends would give its atlases back to nobody.
ActivityGetRewardLayout::Queue& ActivityGetRewardLayout::_layoutQueue = *new Queue;
// The window that was attached last, or null. While it is set, the queue doesn't move on.
ActivityGetRewardLayout* ActivityGetRewardLayout::_curInstance = nullptr;

ActivityGetRewardLayout* ActivityGetRewardLayout::popupGetRewardWindow(const Gains& gains) {
    const std::vector<RewardsData> rewards = gains.rewards();
    if (rewards.empty()) return nullptr;
    // Reported when the gain arrives, even if its window has to wait. A window that comes again is
    // made by showing and isn't reported twice.
    report(rewards);
    static const PerPlayer ofPlayer([] { _layoutQueue.clear(); });
    const std::shared_ptr<ActivityGetRewardLayout> window = _layoutQueue.emplace_back(showing(gains));
    checkAndPopup();
    return window.get();
}

std::shared_ptr<ActivityGetRewardLayout> ActivityGetRewardLayout::showing(const Gains& gains) {
    const std::shared_ptr<ActivityGetRewardLayout> window = make<ActivityGetRewardLayout>();
    window->_gains = gains;
    window->renderRewards(gains.rewards());
    return window;
}

ActivityGetRewardLayout* ActivityGetRewardLayout::popupGetNewKankanWindow() {
    // This window never enters the queue. It goes into the scene even above another one, and
    // becomes _curInstance, so that waiting windows hold back until it is gone.
    const std::shared_ptr<ActivityGetRewardLayout> window = make<ActivityGetRewardLayout>();
    window->createNewKanbanContent();
    window->attachToLayout(runningScene());
    // Without a running scene nothing was attached. The local pointer is then the only owner, the
    // window ends here, and the caller must get null.
    return window->parent() ? window.get() : nullptr;
}

void ActivityGetRewardLayout::checkAndPopup() {
    if (_curInstance || _layoutQueue.empty() || !runningScene()) return;
    const std::shared_ptr<ActivityGetRewardLayout> window = _layoutQueue.front();
    window->attachToLayout(runningScene());
    // The scene may still be replaced later in this frame. The callback holds the window itself,
    // so it outlives the old scene, but holds that scene only weakly; a scene that is gone locks
    // to null and counts as replaced.
    director::atFrameEnd([window, scene = runningScene()->weak()] {
        if (scene.lock().get() != runningScene()) window->comeAgain();
    });
}

// Its scene went in the very frame in which it came, so nobody has seen it.
void ActivityGetRewardLayout::comeAgain() {
    // If the window is still on stage, leaving it lets onExit free _curInstance, without which
    // checkAndPopup would show nothing.
    removeFromParent();
    // A new window is built from the same gains. It goes to the front, so the order stays, and
    // takes over the callback, which hasn't run yet.
    _layoutQueue.emplace_front(showing(_gains))->_onCloseCb = std::exchange(_onCloseCb, {});
    checkAndPopup();
}

void ActivityGetRewardLayout::attachToLayout(Node* parent) {
    if (!parent) return;
    // Set before the test below: when a window that didn't wait closes above a queued one,
    // checkAndPopup comes here again and the queued one only has to become current once more.
    _curInstance = this;
    if (isOnStage()) return;  // still there below a window that didn't wait
    setPosition(parent->contentSize().center());
    parent->addChild(shared(), InFront, "ActivityGetRewardLayout");
    AudioMgr::playEffect("se_rewardTips.mp3");
}

void ActivityGetRewardLayout::onExit() {
    BaseLayout::onExit();
    // Finds nothing for a window that was never queued.
    std::erase_if(_layoutQueue, [this](const auto& window) { return window.get() == this; });
    // Another window may have been put above this one and be current by now; its claim must stay.
    if (_curInstance == this) _curInstance = nullptr;
    if (!runningScene()) return _layoutQueue.clear();  // the game ends
    // The next window waits for the end of the frame, since this one is still being taken off the
    // stage.
    director::atFrameEnd(checkAndPopup);
}

// --- Closing ------------------------------------------------------------------------------------------------------

void ActivityGetRewardLayout::close() {
    // The requests below go out at once, while the fade still runs for a sixth of a second. The
    // next window comes only after the removal at its end.
    runAction(sequence(fadeOut(1 / 6.f), call([this] { removeFromParent(); })));
    requestChanges();
    // Emptied before the call, so that closing again during the fade can't run it twice.
    if (const auto callback = std::exchange(_onCloseCb, {})) callback();
}

void ActivityGetRewardLayout::requestChanges() const {
    const Gains& g = _gains;
    // Lists have two forms of none, empty by default and "0" from Gains::read.
    const auto holds = [](const std::string& list) { return !list.empty() && list != "0"; };
    if (holds(g.items)) request(Items);
    if (holds(g.tiles)) requestTiles();
    // Changes that share an answer are asked for once, however many of them there are. A window
    // without gains, such as the one for a new figure, asks for nothing.
    if (g.coins || g.diamonds || g.stamina || g.staminaMinutes || g.coloredName) request(Resources);
    if (g.cloth || g.avatar || g.avatarFrame) request(Looks);
    if (g.pet) request(Pets);
    if (g.customer) request(Customers);
}

// The same for a typed list of rewards: one request for each group that occurs. Unlike
// requestChanges, it asks for the resources in any case, even for an empty list.
void ActivityGetRewardLayout::requestNewData(const std::vector<RewardItemType>& rewards) {
    const auto has = [&](std::initializer_list<EGameRes> kinds) {
        return std::any_of(rewards.begin(), rewards.end(), [&](const RewardItemType& reward) {
            return std::find(kinds.begin(), kinds.end(), reward.type) != kinds.end();
        });
    };
    if (has({EGameRes::Cloth, EGameRes::Portrait, EGameRes::PortraitWin})) request(Looks);
    if (has({EGameRes::Pet})) request(Pets);
    if (has({EGameRes::Item})) request(Items);
    if (has({EGameRes::ProfileTheme})) request(Themes);
    if (has({EGameRes::Customer})) request(Customers);
    if (has({EGameRes::Tile})) requestTiles();
    request(Resources);
}

void ActivityGetRewardLayout::report(const std::vector<RewardsData>& rewards) {
    // Only coins, diamonds and the minutes of free stamina are reported; the other kinds pass
    // without an event.
    for (const auto& [kind, amount, icon] : rewards) {
        if (kind == "G")
            EventTrackingGoldVary(EResRaryType::Gain, amount, g_player_gold, EGoldVaryAction::RewardWindow);
        if (kind == "D")
            EventTrackingDiamondVary(EResRaryType::Gain, amount, g_player_diamond, EDiamondVaryAction::RewardWindow);
        if (kind == "S") EventTracking("hp_get", {"6", std::to_string(amount)});
    }
}
