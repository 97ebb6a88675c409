/*
 * Stores the texts and lists of activities, sign-in, event windows and the lucky wheel, without
 * parsing them. The simple counters and flags are inline in the header, and ofPlayer registers
 * both kinds for forgetPlayer(). Whatever is given as an initial value here is therefore also what
 * the next player starts from.
 */
#include "frame/globals/LiveEvents.h"

#include "frame/globals/PerPlayer.h"

std::vector<std::string> g_serverActivityInfo;
std::vector<std::string> g_serverAppearActivityID;
std::vector<std::string> g_mainRemainAppearActivity;
// Not a date, so it equals no day written like "2023.1.20" until one is stored.
std::string g_autoOpenData = "0";
std::string g_activityUnlockTaskID;
std::string g_gainReward;
std::vector<std::string> g_dailySignRewardStr;
std::string g_signedStatus;
std::string g_today_signed = "1";
std::vector<std::string> g_activityDailySignRewardStr;
std::string g_activitySignedStatus;
std::string g_activityTodaysigned;
std::string g_foodCollectorInfo;
std::string g_meetInTownInfo;
std::string g_iceCream_finishBase;
std::string g_foodFestival_finishBase;
std::vector<std::string> g_foodFestivalRewardInfo;
std::vector<int> g_luckyWheel_goldCost;
std::vector<int> g_luckyWheel_diamondCost;
std::string g_luckyWheel_isGotRare = "000";
std::string g_luckyWheel_colorCom;
std::string g_luckyWheel_typeCom;
std::string g_ad_platform = "1";

// The inline numbers have constant initialisers and are set before any constructor runs, so the
// copies are sure to hold the header's values: a g_activity_formerRank of 7 goes back to 101, a
// g_ads_remainTime of 4 to 15. g_ad_platform and g_ads_textEdition are left out and keep what they
// have.
const PerPlayer ofPlayer(g_serverActivityInfo, g_serverAppearActivityID, g_mainRemainAppearActivity, g_autoOpenData,
                         g_remainLimt, g_autoOpenActivity, g_activityUnlockTaskID, g_gainReward, g_dailySignRewardStr,
                         g_signedStatus, g_today_signed, g_dailySignFinish, g_finishSign, g_sign_ads,
                         g_activityDailySignRewardStr, g_activitySignedStatus, g_activityTodaysigned,
                         g_activity_formerRank, g_foodCollectorInfo, g_meetInTownInfo, g_iceCream_partNum,
                         g_iceCream_finishBase, g_foodFestival_partNum, g_foodFestival_finishBase,
                         g_foodFestivalRewardInfo, g_share_isGotWeeklyReward, g_luckyWheel_playTimes,
                         g_luckyWheel_todayPlayTimes, g_luckyWheel_adTimes, g_luckyWheel_goldCost,
                         g_luckyWheel_diamondCost, g_luckyWheel_isGotRare, g_luckyWheel_restTimeGetSrPrize,
                         g_luckyWheel_colorCom, g_luckyWheel_typeCom, g_ads_disAppear, g_ads_remainTime, g_ads_type,
                         g_ads_addNum, g_ads_staminaRemainTime, g_ads_staminaType, g_ad_couldMysteryGiftShow,
                         g_lastAdsWatch_gap, g_lastAdsWatch_enable);
