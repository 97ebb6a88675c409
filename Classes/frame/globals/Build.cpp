/*
 * Holds the single definitions and starting values of the area and version texts that the header
 * declares.
 */
#include "frame/globals/Build.h"

std::string g_areaCode = "cn";
std::string g_versionCode = "10033";
std::string g_Res_versionCode = "101";
std::string g_Major_VersionCode = "1";
std::string g_Major_sys_versionCode = "6201";
std::string g_Area_major_versionCode = "1";
std::string g_Area_major_sys_versionCode = "1";
std::string g_Bug_versionCode = "27";
std::string g_versionCheckStr = "woxletCN";
