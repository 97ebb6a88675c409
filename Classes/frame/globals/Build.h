// Which build of the game this is.
#pragma once

#include <string>

inline int g_platform = 2;
extern std::string g_areaCode;
inline int g_isOverseas = 0;
inline int g_countryCode = 86;  // selects the price list

extern std::string g_versionCode;
extern std::string g_Res_versionCode;
extern std::string g_Major_VersionCode;
extern std::string g_Major_sys_versionCode;
extern std::string g_Area_major_versionCode;
extern std::string g_Area_major_sys_versionCode;
extern std::string g_Bug_versionCode;
extern std::string g_versionCheckStr;

// Looks of the account login
inline bool g_20230427changeUI = true;
inline int g_player_enterMode = 1;
inline int g_player_enterMachine = 1;
