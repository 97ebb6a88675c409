// How a level ends, what the server makes of it, and the ways on from there.
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/player/Inventory.h"
#include "frame/services/Scenes.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/CommonLoadingLayout.h"
#include "frame/windows/shieldLayer.h"
#include "level/SendingPage.h"
#include "level/gameScene.h"
#include "levelui/AdvertisementLayout_UI.h"
#include "levelui/TopMidResourceLayout_UI.h"
#include "levelui/TopRightMidResourceLayout_UI.h"
#include "levelui/result/ResultLayout_UI.h"
#include "net/OpenRequests.h"

namespace {

using namespace Pending;

// Ends a level, shows what came of it and handles the ways on. A loss goes from failBy straight to
// the result window, while a finished level is first sent to the server and waits in
// receiveResult. The window and the offer to go on talk through g_game_resulrCreate, which
// loadResultCreate reads: Offer opens the offer, LoseWindow opens the lost result. A continue that
// is paid for comes through continueAnswered to grantContinue, which gives room under the limit
// before play returns. _phase decides whether a continue can still be granted.
constexpr float LongestWait = 10;  // seconds, for the server
constexpr const char* ResultWindow = ResultLayout_UI::Name;
constexpr float TimeToWonder = 3;  // before the player is told that the game waits
constexpr const char* ContinueWait = "continueWait";

void takeRewards(const Reply& reply) {
    g_game_finishStar = reply.integer(4);
    g_game_finishInfo = reply.text(5);
    // The server's number replaces the one counted in play, and must be set before it is added to
    // the currency.
    g_earnedCoins = reply.integer(6);
    g_player_currency = addCurrency(g_game_stage, g_earnedCoins);
    g_game_getToolNum = reply.text(7);
    g_game_getTileID = reply.text(8);
    g_game_petAddDiamond = reply.integer(9);
    g_game_skinAddGold = reply.integer(10);
    g_game_isGetStamina = reply.text(11) == "1";
    // Only the first pair is used, and an empty list gives 0.
    const std::vector<utils::IdNumber> petGold = utils::idNumbers(reply.text(13));
    g_game_petAddGold = petGold.empty() ? 0 : petGold.front().number;
}

}  // namespace

// --- The end --------------------------------------------------------------------------------------------------------

void gameScene::addEndShield() {
    // May be called again: a shield that is already there is kept, so two never lie on each other.
    if (!_base->child("shieldLayer")) createShieldLayer(_base, ShieldZ, "shieldLayer", _base->contentSize().center());
}

void gameScene::failBy(Fail::Kind kind) {
    // Each level has one way to be lost by a mishap. Where spoiling is the fail type, a discard
    // passes through here without effect.
    if (g_game_failType != kind) return;
    // Sets the phase that continueAnswered later accepts for going on.
    stopPlay(Phase::Broken);
    addEndShield();
    g_game_finishStar = 0;
    createResultLayout(false, kind);
    // Discarded food gives "15", spoiled food "16", and whatever else "17".
    const char* const trigger = kind == Fail::Discarded ? "15" : kind == Fail::Spoiled ? "16" : "17";
    if (!g_storyTaskStart) showTaskLayout(trigger);
}

void gameScene::sendGameResult() {
    stopPlay(Phase::Over);
    // Runs over a copy of the list, because rewarding a customer may change _customers. This has
    // to come before the request, which sends the coins and counts.
    for (const auto& customer : RefList<CustomerClass>(_customers)) {
        if (!customer->waiting) continue;
        customerFinishOrderReward(customer);
        customer->patience = 0;
    }
    // A challenge belongs to no stage, so 0 is sent in its place.
    requestFor(this, 310, g_game_enterType == Entry::Challenge ? 0 : g_game_stage, g_game_lvl, _playSeconds,
               g_earnedCoins, g_finishedCups, g_finishedCustomers, g_comboReward, g_satisfiedCustomers,
               g_game_enterType, g_game_maxCombo, g_game_discardNum, g_game_overCookNum, g_game_totalAngryNum,
               g_finishedCups);
    popupSendingResultWindow();
}

void gameScene::popupSendingResultWindow() {
    Node* const page = addWindow(SendingPage::create(), 9999998, "loadingPage");
    // If the answer came first, the page is gone and offerWayToHub finds nothing to change on it.
    utils::runInDelay([this] { offerWayToHub(); }, LongestWait, page);
}

// The result isn't sent again: the server may have counted it, and would pay twice.
void gameScene::offerWayToHub() {
    // Set even without a page, so that the stage's state is fetched anew when the outcome here is
    // uncertain.
    g_refreshPlayerStageLvlInfo = true;
    if (auto* const page = child<SendingPage>("loadingPage")) page->offerWayOut([this] { enterMainScene(); });
}

void gameScene::receiveResult(const Reply& reply, bool bySlowPoller) {
    if (reply.asked(0).empty()) return;  // a second answer
    const bool won = reply.ok();
    // A reply that isn't ok but has code "0" is a proper answer and counts as a lost level without
    // stars. Any other code is an error, which leaves the result open and offers the way out.
    if (!won && reply.text(1) != "0") return offerWayToHub();
    log::debug("102311 result str %s", reply.whole());

    if (won) {
        takeRewards(reply);
    } else {
        g_game_finishStar = 0;
    }
    if (won && bySlowPoller) g_shop_getNew = true;
    createResultLayout(won, Fail::None);
    // After a win the quick poller only tells the guide and leaves here; g_currentLayout is set
    // for the slow poller and for a loss.
    if (won && !bySlowPoller) return dispatchEvent("GuideNext", "GetServerMsg");
    g_currentLayout = "successLayout";
}

void gameScene::createResultLayout(bool won, int failKind) {
    detectAndRemoveChild(this, "loadingPage");
    // Kept because loadResultCreate later needs the reason to work out which kind of loss it was.
    g_game_getFail = failKind;
    log::debug("100601 create result layout");
    if (!isScheduled("resultSchedule")) startResultTimer(1);  // a story can lose a level that has not begun
    openResultWindow(won);
    if (won) dispatchEvent("GuideNext", "GetServerMsg");
}

// For a lost level the window first asks for the offer to go on, and shows itself only when that was declined.
void gameScene::openResultWindow(bool won) {
    g_game_result = won;
    // A lost level comes here twice, before the offer and after it was declined, so the earlier
    // window has to go first.
    removeChild(ResultWindow);
    addWindow(ResultLayout_UI::create(won), WindowZ, ResultWindow);
    dispatchEvent("GuideNext", "GetServerMsg1");
}

void gameScene::loadResultCreate() {
    // The wish is a global, so a scene that is no longer the current one must not act on it.
    if (_instance != this) return;
    if (g_game_resulrCreate == LoseWindow) {
        log::debug("111802 create result layout");
        return openResultWindow(false);
    }
    if (g_game_resulrCreate != Offer) return;
    // Cleared before the offer opens, so that the next call doesn't open it again.
    g_game_resulrCreate = Nothing;
    log::debug("111802 未达成限制条件，避免失败");
    if (child("AdvertisementLayout_UI")) return;
    const auto definition = currentLevelDefinition();
    // Kept for grantContinue, which gives time, customers or room according to it. Without a
    // definition an empty one is used.
    _loss =
        lossOf(definition ? *definition : stageLvlInfoClass{}, g_game_finishNum, g_game_limitRemains, g_game_getFail);
    addWindow(AdvertisementLayout_UI::create(*this, _loss), WindowZ, "AdvertisementLayout_UI");
}

// --- Going on -------------------------------------------------------------------------------------------------------

void gameScene::declineContinue() { g_game_resulrCreate = LoseWindow; }

void gameScene::continueForDiamonds() {
    log::debug("use diamond continue game");
    requestFor(_propColumn, 921);
    // Asked right after sending: if no answer is owed, the request never went out, and waiting
    // would be in vain.
    if (!isAnswerOwed(_propColumn, 921)) return declineContinue();  // there is no link
    // A quick answer takes this timer off before it fires, so the waiting sign appears only after
    // three seconds.
    scheduleOnce(ContinueWait, TimeToWonder, [this](float) {
        const Canvas c(*_base);
        showWaiting(c.in(c.box(ContinueWait, {.z = ShieldZ + 1})), getLanTextByCode("gui_checkingNetwork"));
    });
}

void gameScene::receiveContinue(const Reply& reply) {
    if (!reply.ok()) return continueAnswered(false);
    // Without a new balance the old one is kept as the fallback below, and the states are asked
    // for again.
    if (reply.text(4).empty()) renewStates({200});
    g_player_diamond = reply.integer(4, g_player_diamond);
    dispatchEvent(Events::DiamondChange);
    continueAnswered(true);
}

// The level isn't given up before: a player who leaves its result would have paid for nothing. And what is paid for is
// given, also when that is known only later.
void gameScene::continueAnswered(bool isPaid) {
    // Timer and sign are both removed, as the answer may come before or after the sign appeared.
    unschedule(ContinueWait);
    _base->removeChild(ContinueWait);
    // If the result window is already open, a refusal changes nothing, as declining would open it
    // again.
    if (!isPaid) return child(ResultWindow) ? void() : declineContinue();  // a refusal may come late
    // Once play goes on the phase is another one, so a second confirmation gives nothing more.
    if (_phase == Phase::Broken || _phase == Phase::Over) grantContinue();
}

void gameScene::grantContinue() {
    // What remains and the total rise together, so that the new customers can also be created.
    const auto addCustomers = [this](int more) {
        log::debug("111803 customer added");
        g_game_limitRemains += more;
        customerTotal += more;
    };
    // The extra 1 makes up for the -1: with 30 extra seconds, -1 + 31 leaves the full 30.
    if (_loss == Loss::TimeOut) g_game_limitRemains += ExtraSeconds + 1;  // the clock stops at -1
    if (_loss == Loss::CustomersOut) addCustomers(ExtraCustomers);
    if (_loss == Loss::LimitBroken) {
        // Food that was close to spoiling starts over, or it could break the same limit moments
        // after play returns.
        refreshAllBoiledCurSecs();
        // Without some room the level would end again at once.
        if (g_game_limitType == Limit::Time) g_game_limitRemains = std::max(g_game_limitRemains, 1);
        // One customer is added when none remains, or when isxx finds that nobody is left to serve
        // although the number still says otherwise.
        if (g_game_limitType == Limit::Customers && (isxx() || g_game_limitRemains < 1)) addCustomers(1);
    }
    _goalPanel->reduceLimitNum();
    returnGame();
}

// True when each customer of the level has been created and those still listed all have a patience
// of -1. An empty list passes as well, since all_of holds for no elements.
bool gameScene::isxx() const {
    return g_game_failType == Fail::CustomerLeft && g_game_limitType == Limit::Customers &&
           _customersCreated == customerTotal &&
           std::ranges::all_of(_customers, [](const auto& customer) { return customer->patience == -1; });
}

// --- Leaving --------------------------------------------------------------------------------------------------------

bool gameScene::enterMainScene(float seconds) {
    // The hub is built first: if that fails, the level stays as it is and the caller gets false.
    const std::shared_ptr<Scene> hub = scenes::createHub();
    if (!hub) return false;
    standStill();
    g_comboReward = 0;
    director::replaceScene(hub, seconds);
    return true;
}
