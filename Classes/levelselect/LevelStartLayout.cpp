/*
 * Takes the player from a press on Start into the level, or to the offers when stamina is lacking.
 * The server's grant blocks touches, and an advertisement or a pet's animation may come in between
 * before the stamina is shown to go and the scene is replaced. A watched video or a purchase can
 * lead there more directly, by the terms of the place. The phase is the shared guard: it turns
 * away late answers and second starts, and returns to open when no level can be made.
 */
#include "levelselect/LevelStartLayout.h"

#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Scenes.h"
#include "frame/windows/Canvas.h"
#include "frame/windows/CommonLoadingLayout.h"
#include "frame/windows/TipsLayout.h"
#include "levelselect/Look.h"
#include "levelselect/Upgrades.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "offers/GiftOffers.h"
#include "offers/StaminaLackLayout.h"
#include "profile/pets/PetAnims.h"
#include "story/StoryTaskMgr.h"

namespace {

constexpr int StartLevel = 301, BuyStamina = 963, StoryTasks = 661;
constexpr size_t ReplyFields = 5;
constexpr float FadeSeconds = 0.5f;
constexpr const char* AdWait = "adWait";
constexpr float LongestAdWait = 30;
constexpr const char* LeavingWait = "leavingWait";

// What the server takes for a level.
void payStamina() {
    if (!g_endLess_power && g_player_stamina >= 1) g_player_stamina -= 1;
}

}  // namespace

// What differs from place to place, as the player meets it.
struct LevelStartLayout::Terms {
    bool startsOnAnyGrant = false;     // also on one that says neither "0" nor "1" of the stamina pet
    bool asksAfterVideo = false;       // the server hears of a level that a video pays for, too; its word isn't needed
    bool startsOnPurchase = false;     // bought stamina leads straight into the level
    bool keepsOffers = false;          // until the stamina is there
    const char* videoSound = nullptr;  // of the offers' buttons
    const char* buySound = nullptr;
    const char* refusal = nullptr;  // of a purchase; null for the server's words
    const char* thanksEnd = "";
};

const LevelStartLayout::Terms& LevelStartLayout::termsOf(Place place) {
    static const Terms chooser{.videoSound = Sounds::Click};
    static const Terms challenge{.startsOnAnyGrant = true};
    static const Terms result{.asksAfterVideo = true,
                              .startsOnPurchase = true,
                              .keepsOffers = true,
                              .videoSound = Sounds::Click,
                              .buySound = Sounds::Click,
                              .refusal = "error",
                              .thanksEnd = "！"};
    return place == Place::Chooser ? chooser : place == Place::Challenge ? challenge : result;
}

bool LevelStartLayout::init() {
    if (!BaseLayout::init()) return false;
    schedule("timeOut", 1, [this](float) { StaminaLackLayout::refreshWatchLabelIn(*this); });
    scheduleUpdate();
    return true;
}

// Something else may take the window away while it waits to be left.
void LevelStartLayout::onExit() {
    if (isScheduled(LeavingWait)) CommonLoadingLayout::closeLayout(LeavingWait, true);
    BaseLayout::onExit();
}

void LevelStartLayout::TipsLayer(const std::string& text) {
    const Canvas c(*this);
    c.put("TipsLayout", TipsLayout::create(text, 0.1f), {.at = c.middle(), .z = 999999});
}

// --- Starting -----------------------------------------------------------------------------------------------------

bool LevelStartLayout::lacksStamina() { return !g_endLess_power && g_player_stamina < 1; }

bool LevelStartLayout::isWaiting() const {
    // Three things hold back a new start: a level already granted or entered, a request still
    // unanswered, and a wait to leave.
    return _phase != Phase::Open || isAnswerOwed(this, StartLevel) || isScheduled(LeavingWait);
}

void LevelStartLayout::requestStart() {
    if (!isWaiting()) sendStartRequest();
}

// Who leaves meanwhile would lose what the server has taken for the level.
void LevelStartLayout::leave(std::function<void()> go) {
    if (!isAnswerOwed(this, StartLevel)) return go();
    CommonLoadingLayout::popupLayout(getLanTextByCode("gui_checkingNetwork"), LeavingWait);
    schedule(LeavingWait, 0, [this, go = std::move(go)](float) {
        if (isAnswerOwed(this, StartLevel)) return;
        // go belongs to the scheduled callback, so it is copied before unschedule can end that
        // callback.
        const auto leaveNow = go;
        CommonLoadingLayout::closeLayout(LeavingWait, true);
        unschedule(LeavingWait);
        // An answer that granted the level has changed the phase; then the level goes on and the
        // leaving is dropped.
        if (_phase == Phase::Open) leaveNow();
    });
}

ReplyHandler LevelStartLayout::startReply() {
    return {.id = 3011,
            .handle = [this](const Reply& reply) { startAnswered(reply); },
            .unanswered = freeGuide,
            .paid = [this](const Reply& start) { startPaid(start); }};
}

// Who has paid gets the level, whatever else has been begun since.
void LevelStartLayout::startAnswered(const Reply& reply) {
    if (reply.size() < 2 || _phase != Phase::Open) return;
    if (reply.ok()) g_game_lvl = reply.askedNumber(1);  // also when another was chosen since
    // The flag is read and cleared at once, so one video serves one answer. The level opens even
    // on a refusal, as the video has paid; stamina goes down only where the server accepted.
    if (_terms.asksAfterVideo && std::exchange(g_game_adsStamina, false)) {
        if (reply.ok()) payStamina();
        return enterPaidLevel();
    }
    if (!reply.ok()) {
        freeGuide();
        // While a leave or another start request is pending, no offers open.
        return isWaiting() ? void() : createEnergyLackWindow();
    }

    const std::string& byPet = reply.text(4);
    // An answer that is too short leaves the phase open. With "1" the pet pays, with "0" the
    // player's stamina; the challenge treats anything else like "0".
    if (reply.size() < ReplyFields || (byPet != "0" && byPet != "1" && !_terms.startsOnAnyGrant)) return;
    grant();
    if (byPet != "1") {
        payStamina();  // now: a state that comes before the level begins holds it already
        return startAfterAd();
    }

    // The pet's animation plays on the lack window, so that is opened first. This way skips both
    // payStamina and the advertisement.
    createEnergyLackWindow();
    Pet200003Anim::play(child(StaminaLackLayout::Name), whileOnStage(*this, [this] { start(); }));
}

void LevelStartLayout::startPaid(const Reply& start) {
    if (_phase != Phase::Open) return;
    g_game_lvl = start.askedNumber(1);
    g_game_adsStamina = false;
    grant();
    startAfterAd();
}

void LevelStartLayout::grant() {
    _phase = Phase::Granted;
    // Touches stay blocked from here to the new scene; enterGameCallBack gives them back if it
    // can't make one.
    utils::blockTouch(this, -1);
}

void LevelStartLayout::freeGuide() { StoryTaskMgr::getInstance()->refuseStep(); }

void LevelStartLayout::startAfterAd() {
    // A window that goes with its whole scene starts nothing.
    const auto go = whileOnStage(*this, [this] {
        if (parent() == runningScene()) start();
    });
    if (!AdManager::getInstance()->shouldEnterGameAdPlay()) return start();
    const auto offerGift = whileOnStage(*this, [this, go] {
        // Otherwise the timer could start the level while the gift is still on offer.
        unschedule(AdWait);
        AdFreeGiftLayout::offer(go);
    });
    // The timer and the advertisement's end may both run go; once the level is entered, start
    // finds another phase and does nothing.
    scheduleOnce(AdWait, LongestAdWait, [go](float) { go(); });  // its maker may never report
    AdManager::getInstance()->playScreenAd(AdManager::AroundLevels, offerGift, go);
}

void LevelStartLayout::start() {
    if (_phase == Phase::Granted) deductStamina([this] { enterGameCallBack(); });
}

// Null when there is no level to enter; nothing is given up then.
Scene* LevelStartLayout::enterGameCallBack() {
    if (_phase == Phase::Entered) return nullptr;
    // Props and shop progress come before createLevel, so they are in place while the scene is
    // built. levelEntered waits until there is a scene, so a failed try records nothing as played.
    prepareLevel();
    takeShopProgress();
    const std::shared_ptr<Scene> level = scenes::createLevel();
    _phase = level ? Phase::Entered : Phase::Open;
    // Back in the open phase with touches on, the player can press Start again.
    if (!level) return utils::enableTouch(this), nullptr;
    levelEntered();
    if (parent()) parent()->unscheduleAll();
    director::replaceScene(level, FadeSeconds);
    return level.get();
}

// A level that the server hasn't granted in so many words.
void LevelStartLayout::enterPaidLevel() {
    // The delay just outlasts the fade of 0.5 seconds, and it runs on the new scene since this
    // window goes with the old one.
    if (Scene* const level = enterGameCallBack()) utils::runInDelay([] { request(StoryTasks); }, 0.51f, level);
}

// --- Without stamina ----------------------------------------------------------------------------------------------

void LevelStartLayout::createEnergyLackWindow() {
    removeChild(StaminaLackLayout::Name);
    StaminaLackLayout* const window = StaminaLackLayout::checkAndOpenLayout(this);
    if (!window) return;
    window->energyBuyCallback = [this] { energyBuyTouch(); };
    window->adWatchCallback = [this] { adWatchTouch(); };
}

void LevelStartLayout::adWatchTouch() {
    if (isWaiting()) return;
    if (_terms.videoSound) AudioMgr::playEffect(_terms.videoSound);
    StaminaLackLayout::watchStaminaAd(*this, [this] {
        // Where the server isn't asked, the level opens at once. Otherwise the flag has to be set
        // before the request, as startAnswered reads it to see that a video paid.
        if (!_terms.asksAfterVideo) return void(enterGameCallBack());
        g_game_adsStamina = true;
        sendStartRequest();
    });
}

void LevelStartLayout::energyBuyTouch() {
    // A purchase still unanswered blocks the next, so a second tap sends no second request.
    if (isWaiting() || isAnswerOwed(this, BuyStamina)) return;
    if (!_terms.keepsOffers) detectAndRemoveChild(this, StaminaLackLayout::Name);
    if (_terms.buySound) AudioMgr::playEffect(_terms.buySound);
    if (g_player_diamond < staminaPriceToday()) return diamondLackWindow();
    AudioMgr::playEffect(look::SpendSound);
    requestFor(this, BuyStamina);
}

ReplyHandler LevelStartLayout::staminaReply() {
    return {.id = 9631,
            .handle = [this](const Reply& reply) { staminaPurchaseAnswered(reply); },
            .paid = [this](const Reply&) { staminaBought(); }};
}

void LevelStartLayout::staminaPurchaseAnswered(const Reply& reply) {
    if (reply.size() != ReplyFields) return;
    if (!reply.ok()) return TipsLayer(_terms.refusal ? _terms.refusal : reply.text(4));
    // Booked first, since staminaBought announces the changed resources and its listeners should
    // find the new numbers.
    bookStaminaPurchase(reply);
    if (!_terms.startsOnPurchase) EventTracking("hp_get", {"2", reply.text(4)});
    staminaBought();
}

void LevelStartLayout::staminaBought() {
    removeChild(StaminaLackLayout::Name);
    TipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success") + _terms.thanksEnd);
    dispatchEvent(Events::ResourcesChange);
    // A start may have been granted while the purchase was under way; then that one goes on and
    // this doesn't enter a level again.
    if (_terms.startsOnPurchase && !isWaiting()) enterPaidLevel();
}

bool LevelStartLayout::upMaxStamina(const Reply& reply) {
    // A refusal or an answer of another length changes nothing and gives false.
    if (reply.size() != ReplyFields || !reply.ok()) return false;
    removeChild(StaminaLackLayout::Name);
    g_maxStamina = reply.integer(4, g_maxStamina);
    TipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success"));
    return true;
}
