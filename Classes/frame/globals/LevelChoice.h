// The shop and level that the player has chosen, what the shop can make, and how far the player has come.
#pragma once

#include <string>

#include "frame/Prelude.h"

struct choosePartRankInfo;
struct DishPrice;
struct goalTraitInfo;
struct GuildClass;
struct MachineDishUpgradeInfo;
struct MaterialPriceInfo;
struct PlayerStageLvlInfo;
struct rateNumInfo;
struct shopUnlockStarNumInfoClass;
struct stageDetailInfo;
struct stageLvlInfoClass;

// The choice
inline int g_game_stage = 1;  // the shop
inline int g_game_lvl = 1;
inline int g_game_enterType = 0;  // 0 normal, 1 a three-star level again in hard mode, 2 random challenge
extern std::vector<int> g_itemChoosenVec;
inline int g_game_itemPrice = 0;  // in diamonds, of the prop being bought inside the level
extern std::string g_drinkShopName;
extern std::string g_player_shopOpened;

// Opening the level chooser
inline bool g_touchOpenStageChooseLvlLayout = false;  // at the hub's next arrival
inline int g_gameShopStageChoosenOpen = 0;            // for this shop, at the hub's next update
inline bool g_gameEnterShop = false;
inline int g_choosePartClassifyBtnIndex = 0;  // the tab to open with
inline bool g_choosePart_isFinishEnter = false;
inline bool g_openStage_stageLvl = true;
inline int g_openStage_chooseID = 0;  // the material or machine in the upgrade panel
inline int g_openStage_chooseLvl = 1;
extern std::vector<int> g_openChoosePartInfo;  // see loadPartInfo
inline bool g_temp_0419 = true;

// Levels and the player's progress
extern RefList<stageLvlInfoClass> g_allStageLvlInfos;
extern RefList<PlayerStageLvlInfo> g_playerStageLvlInfos;
inline bool g_refreshPlayerStageLvlInfo = true;  // ask the server again before showing progress
inline bool g_isHardOpen = false;                // the fourth star can be earned
extern std::vector<std::string> g_game_formerHardLvl;
extern RefList<rateNumInfo> g_game_rateNumInfoCls;
extern RefList<goalTraitInfo> g_goalTraitInfoCls;
extern RefList<shopUnlockStarNumInfoClass> g_shopUnlockStarInfo;
extern RefList<choosePartRankInfo> g_player_stageRankInfo;

// Random challenge
extern RefList<stageLvlInfoClass> g_randomChallengeStageInfo;  // today's level comes first
inline int g_challenge_success = 0;
inline int g_player_extraRewardTime = 10;  // plays with extra reward left today

// What the chosen shop can make: id-level
extern std::string g_currentStage_MaterialStr;
extern std::string g_currentStage_MachineStr;
extern std::string g_currentStage_DishList;
extern RefList<stageDetailInfo> g_player_materialInfo;  // the same for every shop
extern RefList<stageDetailInfo> g_player_machineInfo;
extern RefList<stageDetailInfo> g_player_dishInfo;
extern RefList<MaterialPriceInfo> g_allMaterialPriceInfo;
extern RefList<MachineDishUpgradeInfo> g_allMachineDishUpgradeInfo;
extern RefList<DishPrice> g_currentStage_dishPrices;

// What the chosen level needs
extern std::string g_unlock_material;
extern std::string g_unlock_machine;
extern std::string g_unlock_dish;

// The level chooser's tutorial
inline int g_tutorialIndex = 1;
extern RefList<GuildClass> g_guildData;
inline bool g_tutorialLayout_on = false;
