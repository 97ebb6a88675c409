// What the server answers while a level is open. Two timers look, which stand still in a pause; what the player pays
// for is the prop column's, which doesn't.
#include "engine/base/Log.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LevelPlay.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/player/Inventory.h"
#include "level/gameScene.h"
#include "levelui/InGameSettingLayout_UI.h"
#include "levelui/TopRightMidResourceLayout_UI.h"
#include "net/EventTracking.h"
#include "net/OpenRequests.h"
#include "net/SharedReplies.h"

namespace {

// Hands the server's answers to their handlers by message number. Two pollers belong to the scene
// and both accept the level's result, each with its own flag, while purchases, props and the paid
// way on are taken for the prop column. A reply can arrive in the normal way or marked isPaid; the
// same receivers serve both, and change diamonds and items only for the normal one. Questions that
// get no answer have handlers too, which put the buttons or the level's end right again.
void ignore(const Reply&) {}

// Only "0" clears the failure; another code leaves the flag as it was.
void loggedInAgain(const Reply& reply) {
    if (reply.text(1) == "0") g_connection_failure = false;
}

}  // namespace

void gameScene::consumeServerMsg() {
    for (const std::string& message : g_messageReceived) log::debug("1007 g_messageReceived %s", messageId(message));
    takeReplies(this, {
                          {151, loggedInAgain},
                          resultHandler(false),
                          {3121, ignore},
                      });
}

// Also in a pause. What this sets going then waits until play goes on.
void gameScene::takePaidReplies() {
    const auto purchase = [this](const Reply& reply) { receivePurchase(reply); };
    const auto use = [this](const Reply& reply) { receivePropUse(reply); };
    takeReplies(_propColumn, {
                                 {.id = 9211,
                                  .handle = [this](const Reply& reply) { receiveContinue(reply); },
                                  .unanswered = [this] { continueAnswered(false); },
                                  .paid = [this](const Reply&) { continueAnswered(true); }},
                                 {.id = 9801, .handle = purchase, .paid = purchase},
                                 {9901, receiveItems},
                                 {.id = 9911, .handle = use, .unanswered = [this] { propUnused(); }, .paid = use},
                             });
    // A handler may have set play going again, for instance through grantContinue, so the pause is
    // laid over it once more.
    if (isPaused()) pauseAgain();
}

void gameScene::consumeServerMsgResultMsg() {
    takeReplies(this, {
                          {1040, ignore},
                          resultHandler(true),
                      });
}

// The flag is copied into the handler, so receiveResult still knows which poller took the answer.
ReplyHandler gameScene::resultHandler(bool ofSlowPoller) {
    return {.id = 3101,
            .handle = [=, this](const Reply& reply) { receiveResult(reply, ofSlowPoller); },
            .unanswered = [this] { offerWayToHub(); }};
}

// --- Props ----------------------------------------------------------------------------------------------------------

void gameScene::buyProp(int prop, int count, int price) {
    constexpr int Single = 6, Pack = 0;  // the server's categories
    g_game_itemPrice = price;
    // The order matters for the answer: prop, category, count. A single prop is sent with category
    // 6, five of them with category 0.
    requestFor(_propColumn, 980, prop, count == 1 ? Single : Pack, count);
}

void gameScene::receivePurchase(const Reply& reply) {
    // The column hears of the answer before it is judged, so a refusal reaches it too.
    _propColumn->purchaseAnswered();
    const std::vector<utils::IdNumber> bought = utils::idNumbers(reply.text(4));
    // A normal reply must be good, name what was bought and still belong to a known question. One
    // marked isPaid passes without these tests, so the list may be empty from here on.
    if (!reply.isPaid && (!reply.ok() || bought.empty() || reply.asked(0).empty())) return;

    // The price is worked out from the question itself: field 0 is the prop and field 2 the count
    // that buyProp sent.
    const int price = _propColumn->priceOf(reply.askedNumber(0), reply.askedNumber(2));
    TipsLayer(getLanTextByCode("gui_Shop_Float_Purchase_Success"));
    EventTrackingDiamondVary(EResRaryType::Spend, price, g_player_diamond, EDiamondVaryAction::LevelPurchase);
    EventTracking("shop_purchase", {reply.asked(0), "1", "2", std::to_string(price), "1", "0", "2"});
    // With isPaid set neither diamonds nor items are touched here; only the display and the
    // tracking follow. The first entry of the list is read only inside this branch, where it is
    // known to exist.
    if (!reply.isPaid) {
        g_player_diamond -= price;
        addItemNum(table::toInt(bought.front().id), bought.front().number);
    }
    dispatchEvent(Events::DiamondChange);
    _propColumn->refreshLayout();
    _pauseMenu->refreshItem();
}

void gameScene::askToUseProp(int prop) { requestFor(_propColumn, 991, std::to_string(prop) + "-1"); }

// The text must be built just as in askToUseProp, such as "7-1" for prop 7, or the open question
// isn't found.
bool gameScene::isPropAsked(int prop) const {
    return _propColumn && isAnswerOwed(_propColumn, 991, std::to_string(prop) + "-1");
}

// Also for the props that were chosen before the level.
void gameScene::receivePropUse(const Reply& reply) {
    if (!reply.ok() && !reply.isPaid) return propUnused();
    // A short reply doesn't name the props, so the question stands in: "7-1" then reads as prop 7,
    // used once.
    const std::vector<utils::IdNumber> used = utils::idNumbers(reply.size() > 4 ? reply.text(4) : reply.asked(0));
    // Without a readable prop nothing is taken off or set going, and the states are asked for
    // again.
    if (used.empty()) return renewStates({990});
    if (!reply.isPaid) {
        // Each prop listed is taken off the stock, but only the first one is put to work below.
        for (const auto& [id, count] : used) addItemNum(table::toInt(id), -count);
    }
    const int prop = table::toInt(used.front().id);
    log::debug("111803 g_using_innerItemID %d", prop);
    useFormerItem(prop);
    useInnerItem(prop);
    // A prop that works but has left the chosen list is put back, so that the display agrees with
    // what is in force.
    if (works(prop) && std::ranges::count(g_itemChoosenVec, prop) == 0) {  // taken off while no answer came
        g_itemChoosenVec.push_back(prop);
        refreshLeftTop();
    }
    EventTracking("item_use", {std::to_string(prop), "1"});
}

void gameScene::propUnused() {
    refreshLeftTop();
    _propColumn->propUnused();
    _pauseMenu->refreshItem();
}
