// Draws, claims and purchases.
#include "gacha/wheel/LuckyWheel.h"

#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "frame/basics/Language.h"
#include "frame/basics/Later.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/services/AdManager.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/TaskQueue.h"
#include "frame/windows/HubInterface.h"
#include "frame/windows/TipsLayout.h"
#include "gacha/ExclusiveCoins.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"
#include "shop/Requests.h"

namespace {

constexpr int Draw = 897, ClaimExtra = 898;
constexpr const char* StepSound = "se_raffle_luckyWheel.mp3";
constexpr const char* StopSound = "se_countDown_luckyWheel.mp3";
constexpr const char* Blocker = "blockTouches";
constexpr int AdRest = 300;

// Reads five fields in a row from first on. A draw has them at 5 to 9, a claimed extra reward at 4
// to 8.
Gains gainsOf(const Reply& reply, size_t first) {
    return {.diamonds = reply.integer(first),
            .coins = reply.integer(first + 1),
            .stamina = reply.integer(first + 2),
            .staminaMinutes = reply.integer(first + 3),
            .items = reply.text(first + 4)};
}

}  // namespace

bool LuckyWheel::init() {
    // _prizeData has to be filled before init, with an entry for each place, because finishSpin
    // later uses the place as an index without a test.
    if (!BaseLayout::init() || _prizeData.size() < WheelPlaces) return false;
    _atlasGroup = "LuckyWheel";
    _extraAtlases = {inLanguage("LuckyWheel_Lan")};
    loadAssets();
    _prizeInfos = readLuckyWheel_prizeInfo("LuckyWheel_prize.json");
    for (const char* change : {Events::ItemChange, Events::StatesRenewed})
        listen(change, [this](const EventData&) { updateTickets(); });
    receiveInfo();
    createContent();
    appear();
    scheduleUpdate();
    AudioMgr::playBgm("bgm_luckyWheel.mp3", true, BgmMode::Push);
    AudioMgr::preload(StopSound);
    AudioMgr::preload(StepSound);
    return true;
}

void LuckyWheel::receiveInfo() {
    // spinWheel takes this modulo WheelPlaces, and a negative count would give a negative
    // remainder.
    _playTimes = std::max(g_luckyWheel_playTimes, 0);
    _todayPlayTimes = g_luckyWheel_todayPlayTimes;
    _recordedPrizes = handleRecordPrize(g_luckyWheel_colorCom, g_luckyWheel_typeCom);
}

void LuckyWheel::autoEvent() { TaskQueue::getInstance()->finishTask("ActivityLuckyWheel"); }

void LuckyWheel::disAppearAction() {
    disappear([] {
        autoEvent();
        showHubInterface();
    });
}

void LuckyWheel::onExit() {
    // The counts live in the member fields while the wheel is open; written back here, they are
    // what receiveInfo reads the next time.
    g_luckyWheel_playTimes = _playTimes;
    g_luckyWheel_todayPlayTimes = _todayPlayTimes;
    // The music stops only when the wheel itself leaves the running scene, not during a change of
    // scenes.
    if (parent() == runningScene() && !director::inTransition()) AudioMgr::stopBgm();
    BaseLayout::onExit();
}

void LuckyWheel::update(float) {
    takeReplies(this, {
                          {.id = 8971,
                           .handle = [this](const Reply& reply) { onReceiveLotto(reply); },
                           .paid = [this](const Reply&) { _lottoRecords.renew(*this); }},
                          {8981, [this](const Reply& reply) { onReceiveClaimExtraReward(reply); }},
                          exclusiveCoinsReply(*this),
                          _lottoRecords.reply(false, [this] { popupRecordWindow(); }),
                      });
    dropStrayLevelStart();

    // Draws earned by videos wait here and go out one at a time, while neither an answer is owed
    // nor a spin is on.
    if (_videoDraws == 0 || isDrawing()) return;
    --_videoDraws;
    sendLottoCmd(Ticket::Video);
}

// --- A draw -------------------------------------------------------------------------------------------------------

bool LuckyWheel::isDrawing() const { return isAnswerOwed(this, Draw) || child(Blocker); }

void LuckyWheel::onClickLotto(Ticket ticket) {
    if (isDrawing()) return;
    if (ticket == Ticket::Free && g_player_lottoTicket_free <= 0) return createLackSomethingWindow(LackFreeTicket);
    if (ticket == Ticket::Paid && getItemNum(ExclusiveCoin) <= 0) return popupBuyTicketWindow();
    sendLottoCmd(ticket);
}

void LuckyWheel::sendLottoCmd(Ticket ticket) {
    if (!canSendRequest()) return;
    requestFor(this, Draw, ticket == Ticket::Free ? 0 : 1);
    // The ticket is taken off before the answer, so the labels change with the tap. A refused draw
    // is put right by the renewal in onReceiveLotto.
    if (ticket == Ticket::Free) --g_player_lottoTicket_free;
    if (ticket == Ticket::Paid) addItemNum(ExclusiveCoin, -1);
    updateTickets();
}

void LuckyWheel::onReceiveLotto(const Reply& reply) {
    if (reply.text(1) == "2") {
        const Canvas c(*this);
        c.put("TipsLayout", TipsLayout::create(getLanTextByCode("gui_Demolition_Title_Gold_Insufficient"), 0.1f),
              {.at = c.middle(), .z = 999999});
    }
    // The ticket went with the tap. Newer counts may have brought it back already.
    if (!reply.ok()) return renewStates({shop::Ask::PlayerData, shop::Ask::Items});
    const int place = reply.integer(4);
    // Field 15 is the last one read, hence 16 fields. The place counts from 1 and spinWheel from
    // 0, so place 1 becomes prize 0. A blocker means that a spin is still on, and a second one
    // would turn the same ring.
    if (reply.size() < 16 || place < 1 || place > WheelPlaces || child(Blocker)) return renewAfter(reply);

    if (reply.asked(0) == "0") {
        EventTrackingGoldVary(EResRaryType::Spend, 0, g_player_gold, EGoldVaryAction::RewardWindow);
        dispatchEvent(Events::ResourcesChange);
    }
    _reward = gainsOf(reply, 5);
    _reward.tiles = reply.text(15);
    // A missing or negative index turns into a huge size_t and fails the bound, so no big prize is
    // looked up. Otherwise the kind in the queue says where the id in field 12 belongs.
    if (const size_t big = size_t(reply.integer(11, -1)); big < _srPrizeQueue.size()) {
        const EGameRes kind = _srPrizeQueue[big].type;
        if (kind == EGameRes::Cloth) _reward.cloth = reply.integer(12);
        if (kind == EGameRes::Portrait) _reward.avatar = reply.integer(12);
        if (kind == EGameRes::PortraitWin) _reward.avatarFrame = reply.integer(12);
    }
    _todayPlayTimes = reply.integer(10);
    g_luckyWheel_isGotRare = reply.text(13);
    g_luckyWheel_restTimeGetSrPrize = reply.integer(14);
    // Goes up before the spin: it holds off touches and tells isDrawing that a draw is running
    // until finishSpin takes it away.
    Layout& blocker = Canvas(*this).shade(0);
    blocker.setName(Blocker);
    blocker.setZ(9999);
    spinWheel(place - 1);
}

// Quick steps, four slower ones and ten ever slower: together they end on the prize's present place.
void LuckyWheel::spinWheel(int prize) {
    log::debug("抽中ID: %d", prize);
    // The 4, the 12 and the 14 slower steps add up to 30, which must be whole turns for the ring
    // to stop prize + plays places from its start; a change to one needs a balance in another. If
    // the wheel has 10 places, prize 3 after 2 plays takes 9 + 12 quick steps and 35 in all, which
    // is three turns and 5 places.
    std::vector<float> waits(size_t((prize + _playTimes % WheelPlaces + 4) % WheelPlaces + 12), 1 / 30.f);
    waits.insert(waits.end(), {0.05f, 1 / 15.f, 1 / 12.f, 0.1f});
    for (int sixtieths = 8; sixtieths <= 26; sixtieths += 2) waits.push_back(float(sixtieths) / 60);

    Node& ring = *find("content/wheelSelected");
    std::vector<ActionPtr> steps;
    for (const float wait : waits) {
        steps.push_back(call([&ring] {
            // finishSpin sets the rotation back to 0, so the next spin counts its steps from the
            // same place.
            ring.setRotation(ring.rotation() + 360.f / WheelPlaces);
            AudioMgr::playEffect(StepSound);
        }));
        steps.push_back(delay(wait));
    }
    ring.runAction(sequence(sequence(std::move(steps)), call([] { AudioMgr::playEffect(StopSound); }),
                            blink(2 / 3.f, 2), call([this, prize] { finishSpin(prize); })));
}

void LuckyWheel::finishSpin(int prize) {
    // Raised only now, as spinWheel worked out the stopping place with the count before this draw.
    ++_playTimes;
    find("content/wheelSelected")->setRotation(0);
    updateCoinCostUI();
    removeChild(Blocker);
    if (_prizeData[size_t(prize)].isSR) {  // with the last big prize, its place turns to diamonds
        child("content")->removeChild("prize" + std::to_string(prize));
        createAPrizeItem(Canvas(*child("content")), prize);
    }
    updateAfterSpin();
    ActivityGetRewardLayout::popupGetRewardWindow(_reward);
    prizesChangePosition();
}

void LuckyWheel::startAd() {
    // The video only earns a draw; update sends it once the wheel is free, as the callback may
    // come while a spin is on.
    AdManager::getInstance()->play(AdManager::LuckyWheel, AdRest, whileOnStage(*this, [this] {
                                       ++_videoDraws;
                                       createAdLottoBtn();
                                   }));
    EventTracking("ad_watch", {std::to_string(AdManager::LuckyWheel)});
}

// --- The rest -----------------------------------------------------------------------------------------------------

void LuckyWheel::onReceiveClaimExtraReward(const Reply& reply) {
    if (!reply.ok()) return;
    // receiveInfo rebuilds the marks from these two globals, so they have to change along with the
    // cleared list, or the claimed marks could be back at the next opening.
    g_luckyWheel_colorCom = reply.text(9);
    g_luckyWheel_typeCom = reply.text(10);
    ActivityGetRewardLayout::popupGetRewardWindow(gainsOf(reply, 4));
    _recordedPrizes.clear();
    updateRewardLayout();
}

void LuckyWheel::updateRecordedPrize(size_t prizeIndex, int color) {
    // The :: reaches the free function, which the method of the same name would hide. An index
    // past the prize infos is ignored.
    if (prizeIndex < _prizeInfos.size()) ::updateRecordedPrize(_recordedPrizes, *_prizeInfos[prizeIndex], color);
}

void LuckyWheel::updateRewardLayout() {
    Node& content = *child("content");
    content.removeChild("rewardLayout");
    const Canvas c(Canvas(content).box("rewardLayout",
                                       {.at = {1.42f, 0.45f}, .height = 0.44f, .width = 0.338f, .anchor = {}, .z = 3}));
    // Decides the ring of light, the button and the colour of its label together, so they can't
    // disagree.
    const bool due = haveExtraReward(_recordedPrizes);
    c.picture("lightRing", frame("lightRing"), {.at = {0.169f, 0.25f}, .height = 0.44f, .hidden = !due});
    for (size_t i = 0; i < MarkPlaces; ++i) {
        // Null for a place still empty, which then gets background 0 and neither icon nor
        // highlight.
        const Lucky_recordedPrize* const mark = i < _recordedPrizes.size() ? &_recordedPrizes[i] : nullptr;
        const Canvas place(
            c.box("item" + std::to_string(i),
                  {.at = {0.169f, 0.127f + 0.125f * float(i)}, .height = 0.121f, .width = 0.121f, .z = 1}));
        place.item("bg", frame("rewardItem_bg" + std::to_string(mark ? mark->color : 0)),
                   {.at = place.middle(), .height = 0.121f});
        if (!mark) continue;
        place.item("icon", getPrizeImgNameByType(mark->type), {.at = place.middle(), .longer = 0.094f, .z = 1});
        place.picture("highLight", frame("rewardItem_highLight"), {.at = place.middle(), .height = 0.121f, .z = 2});
    }
    c.button("claimBtn", frame("claimBtn"), {.at = {0.169f, 0.03f}, .height = 0.062f}, [this] {
         // A second tap while the claim is unanswered sends nothing.
         if (!isAnswerOwed(this, ClaimExtra)) requestFor(this, ClaimExtra);
     }).setEnabled(due);
    c.text("claimLabel", getLanTextByCode("gui_Topup_Rebate_Label_Received"),
           {.at = {0.169f, 0.033f}, .height = 0.04f, .outline = {2, due ? Color{15, 117, 10} : Color{89, 89, 89}}});
}
