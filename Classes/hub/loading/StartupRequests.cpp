/*
 * Builds the lists of requests for the player's arrival and sends single ones. Each list is
 * written as candidates with a condition, and thoseNeeded keeps those whose condition holds, in
 * the order written, which is also the order in which the loading screen asks. The conditions look
 * at globals and models as they are when the list is built; later replies don't shorten it.
 */
#include "hub/loading/StartupRequests.h"

#include "engine/system/Settings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Activities.h"
#include "frame/services/AdManager.h"
#include "frame/services/GameHelper.h"
#include "hub/HubCodes.h"
#include "map/rules/TownOnServer.h"
#include "net/Message.h"
#include "net/OpenRequests.h"
#include "net/models/GachaModel.h"
#include "net/models/GoodsModel.h"
#include "net/models/RankModel.h"
#include "net/models/UrlModel.h"

namespace {

// The defaults make {520} a request that is always sent and has no argument.
struct Candidate {
    int id;
    bool needed = true;
    std::optional<std::string> argument = {};
};

std::vector<serverMsgSentCls> thoseNeeded(std::initializer_list<Candidate> candidates) {
    std::vector<serverMsgSentCls> requests;
    for (const Candidate& candidate : candidates) {
        // An argument "3" becomes ":3". An empty one still leaves its ":", unlike a candidate
        // without any.
        if (candidate.needed) requests.push_back({candidate.id, candidate.argument ? ":" + *candidate.argument : ""});
    }
    return requests;
}

}  // namespace

// The body is made anew at each sending, also when the loading screen repeats a request; only the
// arguments are fixed beforehand.
void serverMsgSentCls::send() const { sendRequest(messageId, requestBody() + arguments); }

// Starts with the user's id, so players who share a device each keep their own last map.
std::string currentMapKey() { return g_userID + "CurrentMap"; }

std::vector<serverMsgSentCls> startupRequests() {
    // Must come before the list, since request 108 takes g_map_currentID as its argument. Once map
    // data is there, the current map stays as it is.
    if (g_mapInfo.empty()) g_map_currentID = settings::getInt(currentMapKey());

    const GoodsModel& goods = *GoodsModel::getInstance();
    const GachaModel& gacha = *GachaModel::getInstance();
    const bool signIn = isActivityOpening(Activity::SignInEvent), festival = isActivityOpening(Activity::FoodFestival);
    return thoseNeeded({
        {500, !AdManager::_adDataFilled, GameHelper::getAdChannelId()},
        {520},  // friends
        {306},  // progress in the levels
        {720},  // today's challenge
        {661},  // story tasks
        {888, g_serverActivityInfo.empty()},
        {922, g_dailySignRewardStr.empty()},
        {923, g_signedStatus.empty() || isAnswerOwed(nullptr, 924)},
        {962},  // purchases for money
        {1018, goods.serverGoods.empty(), GameHelper::getChannelId()},
        {996, !gacha.poolDataReady},
        {1010, goods.timeLimitGoods.empty(), GameHelper::getChannelId()},
        {200},  // the player
        {108, g_mapInfo.empty() || !townOnServer.town, std::to_string(g_map_currentID)},
        {411},  // tiles in stock
        {990},  // props
        {302, g_allStageLvlInfos.empty()},
        {313},  // the best players of each level
        {889, signIn && g_activityDailySignRewardStr.empty(), std::to_string(Activity::SignInEvent)},
        {890, signIn},
        {899, isActivityOpening(Activity::Gacha) && !gacha.playerDataReady()},
        {892, isActivityOpening(Activity::FoodCollector)},
        {800, isActivityOpening(Activity::MeetInTown)},
        {900, isActivityOpening(Activity::IceCreamDay)},  // each time: a level may have added to the counts
        {1015, festival},
        {1017, festival && g_foodFestivalRewardInfo.empty()},
        {1020, !RankModel::getInstance()->isRewardInfoGet()},
        {920, isActivityOpening(Activity::Championship), "all"},
    });
}

std::vector<serverMsgSentCls> unawaitedStartupRequests() {
    return thoseNeeded(
        {{806}, {111}, {112}, {1021}, {1014}, {140}, {880}, {250}, {1025, UrlModel::getInstance()->urls.empty()}});
}
