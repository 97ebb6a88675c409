/*
 * Fills global tables from JSON files, one reader for each table, with prices left to
 * loadPriceTables. Tables with words in them go through languageFile, so the language must be
 * settled before the call, and a change of language needs another one. The call ends with a stored
 * setting that is split into a list.
 */
#include "hub/loading/FixedData.h"

#include "data/LanguageTexts.h"
#include "data/StoryTasks.h"
#include "data/Unlocks.h"
#include "data/goods/OutfitVoices.h"
#include "data/level/LevelWindows.h"
#include "data/town/TownAnimations.h"
#include "data/town/TownPlacement.h"
#include "data/town/Walkers.h"
#include "engine/base/Log.h"
#include "engine/system/Settings.h"
#include "frame/basics/Strings.h"
#include "frame/globals/LevelChoice.h"
#include "frame/globals/Player.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/globals/TownMap.h"
#include "frame/player/Prices.h"

void loadFixedTables() {
    g_allTextInLanguage = readLanDesFromJsonWithKey(languageFile("interfaceText"));
    g_garbageInfo = readGarbageInfoJson("trashProductionInfo.json");
    g_UI_animationTimeInfo = readUIAnimationTimeInfoJson("animationTimeInfo.json");
    g_renovatedTileLocationInfo = readRenovatedTileLocationInfoJson("renovatedTileLocation.json");
    // Read only while the list is empty; a second call therefore leaves the records in memory as
    // they are.
    if (g_allStoryTaskInfos.empty()) g_allStoryTaskInfos = readStoryGeneralInfoJson("taskInfo.json");
    g_goalTraitInfoCls = readGoalTraitInfoJson(languageFile("goalTraitInfo"));
    g_game_rateNumInfoCls = readRateNumInfoJson("rateNumInfo.json");
    g_npcNames = readNpcNamesFromJson(languageFile("npcName"));
    g_allTextStoryLanguage = readLanDesFromJsonWithKey(languageFile("storyText"));
    loadPriceTables();
    g_mapMoveScaleInfo = readMapMoveScaleInfoJson("mapMoveScale.json");
    g_item_unlockInfoClass = readItemUnlockInfoJson("itemUnlockInfo.json");
    g_shopUnlockStarInfo = readShopUnlockStarNumInfoJson("shopUnlockStarNum.json");
    g_achievementTaskInfo = readDailyTaskInfoJson(languageFile("taskAchievement"));
    g_allSkinVoiceInfo = readAllSkinVoiceInfoClassJson(languageFile("allSkinVoiceInfo"));

    // A stored "3,7" becomes the two entries "3" and "7". With nothing stored the list has the
    // single entry "0".
    g_upStaminaDiscountDate = utils::strSplit(settings::getText("upStaminaDate", "0"), ",");
    log::debug("220119 %d", g_allCountryCurrency.size());
}
