// Draws, claims and purchases.
#include "gacha/wheel/LuckyWheel.h"

#include "engine/base/Clock.h"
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
#include "gacha/Refreshes.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "net/models/GoodsModel.h"
#include "shop/Requests.h"

namespace {

constexpr int Draw = 897, ClaimExtra = 898, Records = 1019;
constexpr const char* StepSound = "se_raffle_luckyWheel.mp3";
constexpr const char* StopSound = "se_countDown_luckyWheel.mp3";
constexpr const char* Blocker = "blockTouches";
constexpr int AdRest = 300;

Gains gainsOf(const Reply& reply, size_t first) {
    return {.diamonds = reply.integer(first),
            .coins = reply.integer(first + 1),
            .stamina = reply.integer(first + 2),
            .staminaMinutes = reply.integer(first + 3),
            .items = reply.text(first + 4)};
}

}  // namespace

bool LuckyWheel::init() {
    if (!BaseLayout::init() || _prizeData.size() < WheelPlaces) return false;
    _atlasGroup = "LuckyWheel";
    _extraAtlases = {inLanguage("LuckyWheel_Lan")};
    loadAssets();
    _prizeInfos = readLuckyWheel_prizeInfo("LuckyWheel_prize.json");
    listen(Events::ItemChange, [this](const EventData&) { updateTickets(); });
    _playTimes = std::max(g_luckyWheel_playTimes, 0);
    _todayPlayTimes = g_luckyWheel_todayPlayTimes;
    _recordedPrizes = handleRecordPrize(g_luckyWheel_colorCom, g_luckyWheel_typeCom);
    createContent();
    appear();
    scheduleUpdate();
    AudioMgr::playBgm("bgm_luckyWheel.mp3", true, BgmMode::Push);
    AudioMgr::preload(StopSound);
    AudioMgr::preload(StepSound);
    return true;
}

void LuckyWheel::disAppearAction() {
    disappear([] {
        TaskQueue::getInstance()->finishTask(Task);
        showHubInterface();
    });
}

void LuckyWheel::onExit() {
    if (_purchaseIsOut) askForBalances();
    if (_drawing) askForAnythingWon();
    g_luckyWheel_playTimes = _playTimes;
    g_luckyWheel_todayPlayTimes = _todayPlayTimes;
    if (parent() == runningScene() && !director::inTransition()) AudioMgr::stopBgm();
    BaseLayout::onExit();
}

void LuckyWheel::update(float) {
    takeReplies(this, {
                          {8971, [this](const Reply& reply) { onReceiveLotto(reply); }},
                          {8981, [this](const Reply& reply) { onReceiveClaimExtraReward(reply); }},
                          {9801, [this](const Reply& reply) { onReceivePurchase(reply); }},
                          {10191,
                           [this](const Reply& reply) {
                               _lottoRecords = parseLottoRecords(reply.text(4), false), popupRecordWindow();
                           }},
                      });
    if (!isAnswerOwed(nullptr, shop::Ask::StartLevel))
        takeReplies({{3011, [](const Reply&) { log::debug("bug localRemove"); }}});

    // Only the server knows what became of a draw or a purchase that it never answered.
    if (_drawing && !child(Blocker) && !isAnswerOwed(this, Draw)) giveUpDraw();
    if (_purchaseIsOut && !isAnswerOwed(this, shop::Ask::Buy)) _purchaseIsOut = false, askForBalances();
}

// --- A draw -------------------------------------------------------------------------------------------------------

void LuckyWheel::onClickLotto(Ticket ticket) {
    if (_drawing) return;
    if (ticket == Ticket::Free && g_player_lottoTicket_free <= 0) return createLackSomethingWindow(LackFreeTicket);
    if (ticket == Ticket::Paid && getItemNum(PaidTicket) <= 0) return popupBuyTicketWindow();
    sendLottoCmd(ticket);
}

void LuckyWheel::sendLottoCmd(Ticket ticket) {
    if (!canSendRequest()) return;
    _drawing = ticket;
    requestFor(this, Draw, ticket == Ticket::Free ? 0 : 1);
    countTicket(ticket, -1);
}

void LuckyWheel::countTicket(Ticket ticket, int change) {
    if (ticket == Ticket::Free) g_player_lottoTicket_free += change;
    if (ticket == Ticket::Paid) addItemNum(PaidTicket, change);
    updateTickets();
}

void LuckyWheel::onReceiveLotto(const Reply& reply) {
    const int prize = reply.integer(4) - 1;
    if (!reply.ok() && _drawing) countTicket(*_drawing, 1);
    if (reply.text(1) == "2") {
        const Canvas c(*this);
        c.put("TipsLayout", TipsLayout::create(getLanTextByCode("gui_Demolition_Title_Gold_Insufficient"), 0.1f),
              {.at = c.middle(), .z = 999999});
    }
    if (!reply.ok()) {  // newer counts may have given the ticket back already
        askForBalances();
        _countsInDoubt = true;
        return endDraw();
    }
    if (reply.size() < 16 || prize < 0 || prize >= WheelPlaces || child(Blocker)) return giveUpDraw();

    if (_drawing == Ticket::Free) {
        EventTrackingGoldVary(EResRaryType::Spend, 0, g_player_gold, EGoldVaryAction::RewardWindow);
        dispatchEvent(Events::ResourcesChange);
    }
    _reward = gainsOf(reply, 5);
    _reward.tiles = reply.text(15);
    if (const size_t big = size_t(reply.integer(11, -1)); big < _srPrizeQueue.size()) {
        const EGameRes kind = _srPrizeQueue[big].type;
        if (kind == EGameRes::Cloth) _reward.cloth = reply.integer(12);
        if (kind == EGameRes::Portrait) _reward.avatar = reply.integer(12);
        if (kind == EGameRes::PortraitWin) _reward.avatarFrame = reply.integer(12);
    }
    _todayPlayTimes = reply.integer(10);
    g_luckyWheel_isGotRare = reply.text(13);
    g_luckyWheel_restTimeGetSrPrize = reply.integer(14);
    Layout& blocker = Canvas(*this).shade(0);
    blocker.setName(Blocker);
    blocker.setZ(9999);
    spinWheel(prize);
}

// Quick steps, four slower ones and ten ever slower: together they end on the prize's present place.
void LuckyWheel::spinWheel(int prize) {
    log::debug("抽中ID: %d", prize);
    std::vector<float> waits(size_t((prize + _playTimes % WheelPlaces + 4) % WheelPlaces + 12), 1 / 30.f);
    waits.insert(waits.end(), {0.05f, 1 / 15.f, 1 / 12.f, 0.1f});
    for (int sixtieths = 8; sixtieths <= 26; sixtieths += 2) waits.push_back(float(sixtieths) / 60);

    Node& ring = *find("content/wheelSelected");
    std::vector<ActionPtr> steps;
    for (const float wait : waits) {
        steps.push_back(call([&ring] {
            ring.setRotation(ring.rotation() + 360.f / WheelPlaces);
            AudioMgr::playEffect(StepSound);
        }));
        steps.push_back(delay(wait));
    }
    ring.runAction(sequence(sequence(std::move(steps)), call([] { AudioMgr::playEffect(StopSound); }),
                            blink(2 / 3.f, 2), call([this, prize] { finishSpin(prize); })));
}

void LuckyWheel::finishSpin(int prize) {
    ++_playTimes;
    if (std::exchange(_countsInDoubt, false)) askForBalances();
    find("content/wheelSelected")->setRotation(0);
    removeChild(Blocker);
    if (_prizeData[size_t(prize)].isSR) {  // with the last big prize, its place turns to diamonds
        child("content")->removeChild("prize" + std::to_string(prize));
        createAPrizeItem(Canvas(*child("content")), prize);
    }
    updateAfterSpin();
    ActivityGetRewardLayout::popupGetRewardWindow(_reward);
    prizesChangePosition();
    endDraw();
}

void LuckyWheel::giveUpDraw() {
    askForAnythingWon();
    _countsInDoubt = true;  // the next draw may overtake the answer
    endDraw();
}

void LuckyWheel::endDraw() {
    _drawing.reset();
    if (_videoDrawsOwed == 0) return;
    --_videoDrawsOwed;
    sendLottoCmd(Ticket::Video);
}

void LuckyWheel::startAd() {
    AdManager::getInstance()->play(AdManager::LuckyWheel, AdRest, whileOnStage(*this, [this] {
                                       ++_videoDrawsOwed;
                                       if (!_drawing) endDraw();
                                       createAdLottoBtn();
                                   }));
    EventTracking("ad_watch", {std::to_string(AdManager::LuckyWheel)});
}

// --- The rest -----------------------------------------------------------------------------------------------------

void LuckyWheel::onReceiveClaimExtraReward(const Reply& reply) {
    unschedule("claiming");
    if (!reply.ok() || reply.size() < 11) return;
    g_luckyWheel_colorCom = reply.text(9);
    g_luckyWheel_typeCom = reply.text(10);
    ActivityGetRewardLayout::popupGetRewardWindow(gainsOf(reply, 4));
    _recordedPrizes.clear();
    updateRewardLayout();
}

void LuckyWheel::updateRecordedPrize(size_t prizeIndex, int color) {
    if (prizeIndex < _prizeInfos.size()) ::updateRecordedPrize(_recordedPrizes, *_prizeInfos[prizeIndex], color);
}

void LuckyWheel::updateRewardLayout() {
    constexpr float ClaimPatience = 30;
    Node& content = *child("content");
    content.removeChild("rewardLayout");
    const Canvas c(Canvas(content).box("rewardLayout",
                                       {.at = {1.42f, 0.45f}, .height = 0.44f, .width = 0.338f, .anchor = {}, .z = 3}));
    const bool due = haveExtraReward(_recordedPrizes);
    c.picture("lightRing", frame("lightRing"), {.at = {0.169f, 0.25f}, .height = 0.44f, .hidden = !due});
    for (size_t i = 0; i < MarkPlaces; ++i) {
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
         if (isScheduled("claiming")) return;
         scheduleOnce("claiming", ClaimPatience, [](float) {});
         request(ClaimExtra);
     }).setEnabled(due);
    c.text("claimLabel", getLanTextByCode("gui_Topup_Rebate_Label_Received"),
           {.at = {0.169f, 0.033f}, .height = 0.04f, .outline = {2, due ? Color{15, 117, 10} : Color{89, 89, 89}}});
}

void LuckyWheel::askForRecords() {
    if (wallclock::now() - _lastRecordTime < RecordsRest) return popupRecordWindow();
    _lastRecordTime = wallclock::now();
    requestFor(this, Records);
}

void LuckyWheel::onClickBuyTicketBtn(int count) {
    const GoodsModel::Goods goods = GoodsModel::getGoodsDataByID(PaidTicket);
    if (std::int64_t{count} * GoodsModel::getRealPrice(*goods) > g_player_diamond)
        return createLackSomethingWindow(LackDiamond);
    if (!shop::isFreeToBuy()) return;
    requestFor(this, shop::Ask::Buy, goods->ID, goods->cate, count);
    _purchaseIsOut = true;
}

void LuckyWheel::onReceivePurchase(const Reply& reply) {
    _purchaseIsOut = false;
    if (reply.text(1) == "0" && reply.size() >= 5) return GlobalTipsLayer(reply.text(4));
    if (!reply.ok() || reply.text(4) == shop::NoSuchGoods) return;
    askForBalances();
    GlobalTipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success"));
    removeChild("popupBuyTicketWindow");
}
