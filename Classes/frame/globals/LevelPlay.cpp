/*
 * Gives storage to the strings, the vector and the list behind one level's run; the numbers and
 * flags live in the header as inline variables. The object at the end ties both sorts together: at
 * start-up it copies their values, and forgetPlayer() later assigns those copies back. In between,
 * the globals can be changed by whatever includes the header.
 */
#include "frame/globals/LevelPlay.h"

#include "frame/globals/PerPlayer.h"

std::string g_game_stageTargetInfo;
std::string g_game_playerTargetInfo;
std::string g_game_orderList;
std::string g_game_machineList;
std::string g_game_materialList;
std::string g_game_dishList;
std::string g_game_orderProb;
std::string g_game_info;
std::string g_player_learnedOrder = "0";
std::vector<int> g_game_chooseItem;
std::string g_game_finishInfo;
std::string g_game_getToolNum;
std::string g_game_getTileID;
RefList<CookTutorialClass> g_cookTutorialData;

// Has to stay below the definitions: objects in one source file are built from top to bottom, and
// copying a string before its constructor has run is undefined behaviour. g_clickTimesToDrop is
// not passed, so its value outlives a change of player.
const PerPlayer ofPlayer(g_game_limitType, g_game_limitRemains, g_game_targetType, g_game_targetNums, g_game_failType,
                         g_game_stageTargetInfo, g_game_playerTargetInfo, g_game_orderList, g_game_machineList,
                         g_game_materialList, g_game_dishList, g_game_orderProb, g_game_info, g_player_learnedOrder,
                         g_game_playing, g_game_start, g_game_pause, g_firstOrderSatisfied, g_game_isPlayAnyLv,
                         g_game_chooseItem, g_game_itemStop, g_comboTimeReduceOn, g_combo_remainTimes, g_combo,
                         g_combo_processing, g_combo_start, g_finishedCups, g_finishedCustomers, g_satisfiedCustomers,
                         g_earnedCoins, g_comboReward, g_game_comboNum, g_game_maxCombo, g_game_totalAngryNum,
                         g_game_overCookNum, g_game_discardNum, g_game_finishNum, g_game_tips, g_game_finishStar,
                         g_game_result, g_game_getFail, g_game_resulrCreate, g_game_advertisementAppearTime,
                         g_game_limitFail_ad_shown, g_ads_startWatch, g_ads_finishAds, g_game_finishInfo,
                         g_game_getToolNum, g_game_getTileID, g_game_petAddGold, g_game_petAddDiamond,
                         g_game_skinAddGold, g_game_isGetStamina, g_game_adsStamina, g_cookTutorialIndex,
                         g_cookTutorialData, g_cookTutorialTouched, g_cookTutorial_enableTouch);
