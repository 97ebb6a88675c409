// Who the player is and what the player owns.
#pragma once

#include <cstdint>
#include <string>

#include "frame/Prelude.h"

struct allSkinVoiceInfoClass;
struct inAppPurchaseClass;
struct inAppPurchaseCurrency;
struct itemUnlockInfo;
struct stageDetailInfo;

// Profile
extern std::string g_player_name;
inline int g_player_coloredName = 0;  // style of the name's letters; 0 is plain
inline int g_player_appearance = 0;   // scores on the public profile
inline int g_player_shopScore = 0;
inline int g_player_mapScore = 0;
inline int g_player_greet = 0;  // likes received
inline int g_player_challenge = 0;
inline int g_player_challengeCombo = 0;
inline int g_player_freeChangeNameTime = 1;  // free renames left
inline bool needReportGameInfo = true;       // the Java side has yet to hear the player's name

// Stars
inline int g_player_stars = 0;  // counts towards the next shop, see g_shop_unlockStar
inline int g_player_allStars = 0;
inline int g_player_allHardStar = 831;
inline int g_player_colorfulStars = 0;

// Currencies
inline int g_player_gold = 0;
inline int g_player_diamond = 0;
inline int g_diamondToGold = 100;                       // gold that one diamond buys
inline int g_player_currency = 0;                       // the chosen shop's own currency
extern RefList<stageDetailInfo> g_player_currencyInfo;  // the same for every shop
inline int g_player_bankGold = 0;                       // in the saving pot
inline int g_player_lottoTicket_free = 1;
inline int g_player_lottoTicket_paid = 1;
inline int g_gacha_exchangePoint = 0;

// Stamina
inline float g_player_stamina = 0;
inline int g_maxStamina = 0;
inline int g_player_nextStaminaRestoreSec = 0;
inline bool g_endLess_power = false;  // while the time below runs, levels cost nothing
inline int g_endLess_staminaRemainTime = 0;
inline int g_player_staminaInBottle = 0;
inline int g_player_todayPurchaseStaminaTime = 3;  // purchases made today
inline int g_maxPurchaseStaminaTime = 3;
inline bool g_staminaChange = false;
inline bool g_main_refreshStamina = false;
extern std::vector<std::string> g_upStaminaDiscountDate;

// Purchases with money
extern RefList<inAppPurchaseClass> g_allInAppPurchase;
extern RefList<inAppPurchaseCurrency> g_allCountryCurrency;  // the first record is the currency's symbol
extern std::string g_player_rechargeInfo;                    // product identifiers
extern std::string g_player_totalRechargeInfo;
extern std::string g_player_todayRechargeInfo;
extern std::vector<std::string> g_rechargeRec;
inline int g_thisMonthRechargeNum = 0;
inline float g_player_rechargeMoney = 0;
inline int g_player_monthRechargeMoney = 0;
inline int g_firstDiamdond_isPurcha = 0;
inline int g_bank_isPurchase = 0;
inline bool g_shop_updateRecharge = false;
inline std::int64_t g_player_weekCardRestTime = -1;  // seconds left at the moment below; -1 without a card
inline std::int64_t g_lastGetWeekCardRestTime = -1;

// Props and tools
extern std::string g_totalItems;  // id-count
inline int g_player_tool = 0;     // for taking buildings down
extern RefList<itemUnlockInfo> g_item_unlockInfoClass;
extern std::string g_luckyWheel_purchasedTicket;
inline bool g_shop_getNew = false;
inline int g_shop_classifyIndex = 0;  // the tab that the shop is asked to open with

// Looks and company: ids in use, ids owned
extern std::string g_player_usingPet;
extern std::string g_player_ownedPets;
extern std::string g_player_usingSkin;
extern std::string g_player_ownedSkin;
extern std::string g_player_usingAvatar;
extern std::string g_player_ownedAvatar;
extern std::string g_player_usingAvatarFrame;
extern std::string g_player_ownedAvatarFrame;
extern std::string g_player_usingProfileTheme;
extern std::string g_player_ownedProfileTheme;
extern std::string g_player_ownedCustomer;
extern RefList<allSkinVoiceInfoClass> g_allSkinVoiceInfo;
