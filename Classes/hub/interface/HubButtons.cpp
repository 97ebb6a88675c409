/*
 * Picks the activity buttons that the hub offers at this moment and shortens numbers for its
 * labels. Both lists pass through one filter that drops rows of other channels, then apply their
 * own test: timed rows must be running by the server's lists, the others depend on the player's
 * purchases, gifts and ads. The end time read from the server's strings decides both what runs and
 * when the next activity ends. Nothing is kept here, so an answer holds only until the clock or
 * the globals change.
 */
#include "hub/interface/HubButtons.h"

#include "data/level/LevelDefinitions.h"
#include "data/level/PlayerLevels.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Time.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Player.h"
#include "frame/player/Activities.h"
#include "frame/services/AdManager.h"
#include "hub/HubCodes.h"
#include "net/Message.h"

namespace {

constexpr int LevelThatOpensTheChallenge = 20;

// One that doesn't say when it ends has ended.
std::int64_t endOf(const std::string& activity) {
    const std::vector<std::string> parts = utils::strSplit(activity, ".");
    // The end is the fourth part between dots, so "a.b.c" has none and gives 0, which lies before
    // any present time.
    return parts.size() > 3 ? utils::strToTimeStamp(parts[3]) : 0;
}

// The server's two lists go side by side.
bool isRunning(int activity) {
    // The lists may differ in length for a while; entries without a partner are left out.
    for (size_t i = 0; i < std::min(g_serverAppearActivityID.size(), g_serverActivityInfo.size()); ++i) {
        if (utils::toInt(g_serverAppearActivityID[i]) == activity && endOf(g_serverActivityInfo[i]) >= utils::getNow())
            return true;
    }
    return false;
}

bool isOffered(int activity, bool hasGift) {
    const AdManager& ads = *AdManager::getInstance();
    switch (activity) {
        case Activity::SavingPot:
            return g_bank_isPurchase == 0;
        case Activity::RecommendedGift:
            return hasGift;
        case Activity::DiamondAd:
            return !g_ads_disAppear && ads.hasAdInfo(AdManager::FreeDiamonds) &&
                   ads.getRestTimes(AdManager::FreeDiamonds) >= 1;
        default:
            return activity == Activity::Link;
    }
}

template <class Wanted>
RefList<activityClass> ofThisChannel(RefList<activityClass> table, Wanted wanted) {
    // The table came by value, so the caller's stays whole, and what remains keeps its order.
    std::erase_if(table, [&](const auto& row) { return !isChannelMatch(row->channel) || !wanted(*row); });
    return table;
}

}  // namespace

RefList<activityClass> listedActivities(const RefList<activityClass>& table) {
    return ofThisChannel(table, [](const activityClass& row) {
        if (row.timeLimit == 1) return isRunning(row.ID);
        return row.ID == Activity::RechargeRewards || row.ID == Activity::NoticeBoard;
    });
}

RefList<activityClass> offeredActivities(const RefList<activityClass>& table, bool hasGift) {
    return ofThisChannel(table,
                         [=](const activityClass& row) { return row.timeLimit == 0 && isOffered(row.ID, hasGift); });
}

std::int64_t nextActivityEnd() {
    // The largest number stands for never, so callers can compare it with the clock as it is.
    std::int64_t next = std::numeric_limits<std::int64_t>::max();
    for (const std::string& activity : g_serverActivityInfo) {
        if (const std::int64_t end = endOf(activity); end >= utils::getNow()) next = std::min(next, end);
    }
    return next;
}

bool isChallengeUnlocked() {
    return std::ranges::any_of(g_playerStageLvlInfos, [](const auto& record) {
        return record->level == LevelThatOpensTheChallenge && record->stars >= 1;
    });
}

std::string getGreetNumWord(int likes) {
    if (likes < 10000) return std::to_string(likes);
    // The second digit is cut off, not rounded: 19999 gives "1.9万" and 20000 gives "2.0万".
    return std::to_string(likes / 10000) + "." + std::to_string(likes % 10000 / 1000) + "万";
}

// Dividing by 60.0 keeps the fraction for `ceil`: 61 seconds are 2 minutes, 60 are 1 and 0 are 0.
int minutesIn(int seconds) { return int(std::ceil(seconds / 60.0)); }
