// What is on today: activities, sign-in, the lucky wheel and the offers that an ad pays for.
#pragma once

#include <string>
#include <vector>

// Running activities
extern std::vector<std::string> g_serverActivityInfo;
extern std::vector<std::string> g_serverAppearActivityID;    // with an entry on the hub
extern std::vector<std::string> g_mainRemainAppearActivity;  // still to open by themselves
extern std::string g_autoOpenData;                           // the last day that they did, as "2023.1.20"
inline bool g_remainLimt = false;                            // the list above is filled
inline bool g_autoOpenActivity = false;
extern std::string g_activityUnlockTaskID;
extern std::string g_gainReward;

// Daily sign-in
extern std::vector<std::string> g_dailySignRewardStr;  // one a day
extern std::string g_signedStatus;                     // "1" for each signed day
extern std::string g_today_signed;
inline bool g_dailySignFinish = false;
inline bool g_finishSign = false;
inline bool g_sign_ads = false;

// The sign-in activity
extern std::vector<std::string> g_activityDailySignRewardStr;
extern std::string g_activitySignedStatus;
extern std::string g_activityTodaysigned;

// Event windows
inline int g_activity_formerRank = 101;  // in the championship
extern std::string g_foodCollectorInfo;  // entries joined by ";"
extern std::string g_meetInTownInfo;     // fields joined by ":"
inline int g_iceCream_partNum = 0;
extern std::string g_iceCream_finishBase;
inline int g_foodFestival_partNum = 0;
extern std::string g_foodFestival_finishBase;
extern std::vector<std::string> g_foodFestivalRewardInfo;
inline bool g_share_isGotWeeklyReward = false;

// Lucky wheel
inline int g_luckyWheel_playTimes = 0;
inline int g_luckyWheel_todayPlayTimes = 0;
inline int g_luckyWheel_adTimes = 0;  // spins left for an ad
extern std::vector<int> g_luckyWheel_goldCost;
extern std::vector<int> g_luckyWheel_diamondCost;
extern std::string g_luckyWheel_isGotRare;  // one mark a rare prize
inline int g_luckyWheel_restTimeGetSrPrize = 0;
extern std::string g_luckyWheel_colorCom;
extern std::string g_luckyWheel_typeCom;

// Ads
inline bool g_ads_disAppear = false;  // no ad is offered anywhere
extern std::string g_ad_platform;
inline bool g_ads_textEdition = true;
inline int g_ads_remainTime = 15;  // the countdown's seconds
inline int g_ads_type = 0;
inline int g_ads_addNum = 0;
inline int g_ads_staminaRemainTime = 0;
inline int g_ads_staminaType = 0;
inline bool g_ad_couldMysteryGiftShow = false;
inline int g_lastAdsWatch_gap = 0;  // heartbeat ticks since the last ad, counted while the next is true
inline bool g_lastAdsWatch_enable = false;
