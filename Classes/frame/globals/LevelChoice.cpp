#include "frame/globals/LevelChoice.h"

std::vector<int> g_itemChoosenVec;
std::string g_drinkShopName = "未知";
std::string g_player_shopOpened;
std::vector<int> g_openChoosePartInfo;
RefList<stageLvlInfoClass> g_allStageLvlInfos;
RefList<PlayerStageLvlInfo> g_playerStageLvlInfos;
std::vector<std::string> g_game_formerHardLvl;
RefList<rateNumInfo> g_game_rateNumInfoCls;
RefList<goalTraitInfo> g_goalTraitInfoCls;
RefList<shopUnlockStarNumInfoClass> g_shopUnlockStarInfo;
RefList<choosePartRankInfo> g_player_stageRankInfo;
RefList<stageLvlInfoClass> g_randomChallengeStageInfo;
std::string g_currentStage_MaterialStr;
std::string g_currentStage_MachineStr;
std::string g_currentStage_DishList;
RefList<stageDetailInfo> g_player_materialInfo;
RefList<stageDetailInfo> g_player_machineInfo;
RefList<stageDetailInfo> g_player_dishInfo;
RefList<MaterialPriceInfo> g_allMaterialPriceInfo;
RefList<MachineDishUpgradeInfo> g_allMachineDishUpgradeInfo;
RefList<DishPrice> g_currentStage_dishPrices;
std::string g_unlock_material;
std::string g_unlock_machine;
std::string g_unlock_dish;
RefList<GuildClass> g_guildData;
