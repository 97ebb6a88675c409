/*
 * Handles replies whose effect doesn't depend on the screen that takes them: a level start nobody
 * waits for is swallowed, an ad's reward is shown, and the props go into the globals.
 */
#include "net/SharedReplies.h"

#include "engine/base/Log.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Inventory.h"
#include "frame/rewards/ActivityGetRewardLayout.h"
#include "net/Dispatcher.h"
#include "net/OpenRequests.h"

namespace {

constexpr int ItemsRequest = 990;
constexpr int PaidTicket = 100009;
constexpr size_t AdRewardFields = 9;
constexpr size_t ItemsFields = 5;

}  // namespace

void dropStrayLevelStart() {
    constexpr int StartLevel = 301;
    // Null asks for anybody's request: while one is open, the reply is left for its sender.
    if (!isAnswerOwed(nullptr, StartLevel)) takeReplies({{3011, [](const Reply&) { log::debug("bug localRemove"); }}});
}

void showAdReward(const Reply& reply) {
    if (!reply.ok() || reply.size() < AdRewardFields) return;
    log::debug("看完广告了");
    ActivityGetRewardLayout::popupGetRewardWindow({.diamonds = reply.integer(4),
                                                   .coins = reply.integer(5),
                                                   .stamina = reply.integer(6),
                                                   .staminaMinutes = reply.integer(7),
                                                   .items = reply.text(8)});
}

void receiveItems(const Reply& reply) {
    if (reply.ok() && reply.size() >= ItemsFields) {
        g_totalItems = reply.text(4);
        // Counted only now that the new props are in place.
        g_player_lottoTicket_paid = getItemNum(PaidTicket);
        dispatchEvent(Events::ItemChange);
    }
    // Reached after a refused or short reply too; the old props then stay, but the request counts
    // as answered.
    changeServerMsgStatus(ItemsRequest);
    openRequests::stateWasRead(reply.id());
}
