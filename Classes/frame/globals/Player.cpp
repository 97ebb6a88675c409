#include "frame/globals/Player.h"

std::string g_player_name;
RefList<stageDetailInfo> g_player_currencyInfo;
std::vector<std::string> g_upStaminaDiscountDate;
RefList<inAppPurchaseClass> g_allInAppPurchase;
RefList<inAppPurchaseCurrency> g_allCountryCurrency;
std::string g_player_rechargeInfo;
std::string g_player_totalRechargeInfo;
std::string g_player_todayRechargeInfo;
std::vector<std::string> g_rechargeRec;
std::string g_totalItems;
RefList<itemUnlockInfo> g_item_unlockInfoClass;
std::string g_luckyWheel_purchasedTicket;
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
