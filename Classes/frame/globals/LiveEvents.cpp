#include "frame/globals/LiveEvents.h"

std::vector<std::string> g_serverActivityInfo;
std::vector<std::string> g_serverAppearActivityID;
std::vector<std::string> g_mainRemainAppearActivity;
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
