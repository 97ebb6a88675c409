#include "frame/globals/LevelPlay.h"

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
std::string g_current_resultStr;
std::string g_game_finishInfo;
std::string g_game_getToolNum;
std::string g_game_getTileID;
RefList<CookTutorialClass> g_cookTutorialData;
