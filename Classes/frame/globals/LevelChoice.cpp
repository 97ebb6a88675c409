/*
 * Defines the lists and texts behind the choice of shop and level, then hands most of them,
 * together with the plain numbers and flags from the header, to one PerPlayer object. Variables of
 * one source file are set up in the order they are written, so that object has to stay last, after
 * all that it refers to.
 */
#include "frame/globals/LevelChoice.h"

#include "frame/globals/PerPlayer.h"

std::vector<int> g_itemChoosenVec;
// The same text that a lookup gives for an unknown key.
std::string g_drinkShopName = "未知";
std::string g_player_shopOpened;
std::vector<int> g_openChoosePartInfo;
RefList<stageLvlInfoClass> g_allStageLvlInfos;
RefList<PlayerStageLvlInfo> g_playerStageLvlInfos;
std::vector<std::string> g_game_formerHardLvl;
// This list and the next two, like the two upgrade and price lists and the guild data further
// down, are not handed to `ofPlayer`.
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

// A new variable that belongs to one player has to be added here too; `ofPlayer` knows just what
// it is given.
const PerPlayer ofPlayer(g_game_stage, g_game_lvl, g_game_enterType, g_itemChoosenVec, g_game_itemPrice,
                         g_drinkShopName, g_player_shopOpened, g_touchOpenStageChooseLvlLayout,
                         g_gameShopStageChoosenOpen, g_gameEnterShop, g_choosePartClassifyBtnIndex,
                         g_choosePart_isFinishEnter, g_openStage_stageLvl, g_openStage_chooseID, g_openStage_chooseLvl,
                         g_openChoosePartInfo, g_temp_0419, g_allStageLvlInfos, g_playerStageLvlInfos,
                         g_refreshPlayerStageLvlInfo, g_isHardOpen, g_game_formerHardLvl, g_player_stageRankInfo,
                         g_randomChallengeStageInfo, g_challenge_success, g_player_extraRewardTime,
                         g_currentStage_MaterialStr, g_currentStage_MachineStr, g_currentStage_DishList,
                         g_player_materialInfo, g_player_machineInfo, g_player_dishInfo, g_currentStage_dishPrices,
                         g_unlock_material, g_unlock_machine, g_unlock_dish, g_tutorialIndex, g_tutorialLayout_on);
