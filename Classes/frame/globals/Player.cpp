/*
 * Defines the profile, purchase, prop and appearance data that can't be plain inline numbers. Two
 * kinds of data sit side by side: the player's own, which ofPlayer puts back when forgetPlayer()
 * runs, and lists that stay loaded from one player to the next. Which kind a variable is depends
 * only on whether ofPlayer names it.
 */
#include "frame/globals/Player.h"

#include "frame/globals/PerPlayer.h"

std::string g_player_name;
RefList<stageDetailInfo> g_player_currencyInfo;
std::vector<std::string> g_upStaminaDiscountDate;
// Not passed to ofPlayer, like g_allCountryCurrency, g_item_unlockInfoClass and
// g_allSkinVoiceInfo, so these four lists survive forgetPlayer().
RefList<inAppPurchaseClass> g_allInAppPurchase;
RefList<inAppPurchaseCurrency> g_allCountryCurrency;
std::string g_player_rechargeInfo;
std::string g_player_totalRechargeInfo;
std::string g_player_todayRechargeInfo;
std::vector<std::string> g_rechargeRec;
std::string g_totalItems;
RefList<itemUnlockInfo> g_item_unlockInfoClass;
std::string g_luckyWheel_purchasedTicket;
// The ids in use and owned start as "0", not as empty strings, and return to that.
std::string g_player_usingPet = "0";
std::string g_player_ownedPets = "0";
std::string g_player_usingSkin = "0";
std::string g_player_ownedSkin = "0";
std::string g_player_usingAvatar = "0";
std::string g_player_ownedAvatar = "0";
std::string g_player_usingAvatarFrame = "0";
std::string g_player_ownedAvatarFrame = "0";
std::string g_player_usingProfileTheme = "0";
std::string g_player_ownedProfileTheme = "0";
std::string g_player_ownedCustomer = "0";
RefList<allSkinVoiceInfoClass> g_allSkinVoiceInfo;

// Each argument becomes its own step holding a reference and a constant copy, so the reset works
// any number of times. Gold of 500 returns to 0, and both week card times return to -1, the mark
// for no card. needReportGameInfo returns to true, so the next player's name counts as not yet
// reported.
const PerPlayer ofPlayer(
    g_player_name, g_player_coloredName, g_player_appearance, g_player_shopScore, g_player_mapScore, g_player_greet,
    g_player_challenge, g_player_challengeCombo, g_player_freeChangeNameTime, needReportGameInfo, g_player_stars,
    g_player_allStars, g_player_allHardStar, g_player_colorfulStars, g_player_gold, g_player_diamond, g_diamondToGold,
    g_player_currency, g_player_currencyInfo, g_player_bankGold, g_player_lottoTicket_free, g_player_lottoTicket_paid,
    g_gacha_exchangePoint, g_player_stamina, g_maxStamina, g_player_nextStaminaRestoreSec, g_endLess_power,
    g_endLess_staminaRemainTime, g_player_staminaInBottle, g_player_todayPurchaseStaminaTime, g_maxPurchaseStaminaTime,
    g_staminaChange, g_main_refreshStamina, g_upStaminaDiscountDate, g_player_rechargeInfo, g_player_totalRechargeInfo,
    g_player_todayRechargeInfo, g_rechargeRec, g_thisMonthRechargeNum, g_player_rechargeMoney,
    g_player_monthRechargeMoney, g_firstDiamdond_isPurcha, g_bank_isPurchase, g_shop_updateRecharge,
    g_player_weekCardRestTime, g_lastGetWeekCardRestTime, g_totalItems, g_player_tool, g_luckyWheel_purchasedTicket,
    g_shop_getNew, g_shop_classifyIndex, g_player_usingPet, g_player_ownedPets, g_player_usingSkin, g_player_ownedSkin,
    g_player_usingAvatar, g_player_ownedAvatar, g_player_usingAvatarFrame, g_player_ownedAvatarFrame,
    g_player_usingProfileTheme, g_player_ownedProfileTheme, g_player_ownedCustomer);
