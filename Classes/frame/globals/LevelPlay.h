// The level being played, what has happened in it, and what it brought.
#pragma once

#include <string>

#include "frame/Prelude.h"

struct CookTutorialClass;

// The level's definition
inline int g_game_limitType = 1;     // 0 a time, 1 a number of customers
inline int g_game_limitRemains = 1;  // seconds or customers left
inline int g_game_targetType = 0;
inline int g_game_targetNums = 0;
inline int g_game_failType = 0;              // lost by: 3 discarding food, 4 a customer leaving, 5 over-cooking
extern std::string g_game_stageTargetInfo;   // kind-value, the goals and star rules
extern std::string g_game_playerTargetInfo;  // what is reached of each of them
extern std::string g_game_orderList;
extern std::string g_game_machineList;
extern std::string g_game_materialList;
extern std::string g_game_dishList;
extern std::string g_game_orderProb;  // how likely a customer orders one, two, ... things
extern std::string g_game_info;       // a single character selects fixed orders
extern std::string g_player_learnedOrder;

// The state of play
inline bool g_game_playing = true;  // while false, customers, machines and timers stand still
inline bool g_game_start = false;   // the start banner is over
inline int g_game_pause = 0;
inline float g_clickTimesToDrop = 2;  // quick taps that throw a ready item away
inline bool g_firstOrderSatisfied = false;
inline bool g_game_isPlayAnyLv = false;  // since the launch
extern std::vector<int> g_game_chooseItem;
inline bool g_game_itemStop = false;

// Combo
inline bool g_comboTimeReduceOn = true;
inline float g_combo_remainTimes = 0;  // seconds since the last serve
inline int g_combo = 0;
inline bool g_combo_processing = false;
inline bool g_combo_start = false;

// Counted while playing
inline int g_finishedCups = 0;
inline int g_finishedCustomers = 0;
inline int g_satisfiedCustomers = 0;
inline int g_earnedCoins = 0;
inline int g_comboReward = 0;
inline int g_game_comboNum = 0;  // the sum of all combos longer than 2
inline int g_game_maxCombo = 0;
inline int g_game_totalAngryNum = 0;
inline int g_game_overCookNum = 0;
inline int g_game_discardNum = 0;
inline int g_game_finishNum = 0;  // goals reached
inline int g_game_tips = 0;

// The end of the level
inline int g_game_finishStar = 0;
inline bool g_game_result = false;  // won
inline int g_game_getFail = 1;
inline int g_game_resulrCreate = 0;  // 2 after going on for diamonds
inline int g_game_advertisementAppearTime = 0;
inline bool g_game_limitFail_ad_shown = false;
inline bool g_ads_startWatch = false;
inline bool g_ads_finishAds = false;

// What the server's answer to the result brought
extern std::string g_game_finishInfo;
extern std::string g_game_getToolNum;
extern std::string g_game_getTileID;
inline int g_game_petAddGold = 0;
inline int g_game_petAddDiamond = 0;
inline int g_game_skinAddGold = 0;
inline bool g_game_isGetStamina = false;
inline bool g_game_adsStamina = false;

// The cooking tutorial
inline int g_cookTutorialIndex = 1;
extern RefList<CookTutorialClass> g_cookTutorialData;
inline bool g_cookTutorialTouched = false;
inline bool g_cookTutorial_enableTouch = true;  // one touch is taken, then the level allows the next
