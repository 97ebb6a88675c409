// What screens ask of each other, the texts and volumes that they use, and how the link to the server stands.
#pragma once

#include <string>

#include "engine/stage/Touch.h"
#include "frame/Prelude.h"

struct descriptionClass;
struct descriptionClassWithKey;
struct serverMsgStatus;

// A window that the hub opens, or a part that it refreshes, at its next update.
namespace OpenLayout {
enum Code {
    None = 0,
    Settings = 1,
    MapEdit = 2,
    Shop = 3,
    Ranking = 4,
    Friends = 5,
    Achievements = 6,
    SavingPot = 7,
    FirstRecharge = 8,
    AdWatch = 9,
    MapAreaUnlock = 10,
    Invitation = 11,
    RechargeRewards = 13,
    Tasks = 14,
    GainReward = 15,
    ShowMap = 20,
    RandomChallenge = 22,
    Mail = 24,
    SignInEvent = 30,
    Championship = 32,
    IceCreamDay = 34,
    FoodFestival = 35,
    Gacha = 36,
    FoodCollector = 38,
    MeetInTown = 40,
    HardLevelTips = 50,
    DailySignIn = 52,
    Profile = 60,
    RankChange = 401,
    RefreshTopLeftBar = 500,
    RefreshTopBar = 501,
    RefreshRightBar = 502,
    StorehouseOut = 1001,
    StorehouseIn = 1002,
};
}

// Windows and screens
inline int g_openSpecificLayout = OpenLayout::None;
extern std::string g_currentLayout;  // the screen in front: "mainScene", "choosePartLayout", "challenge", ...
inline bool g_sceneInited = false;
inline bool g_loadingTipLayoutExit = false;
inline bool g_mainScene_LayoutShow = false;
inline bool g_main_choosePartShield = false;
extern std::vector<std::string> g_main_redPoint;  // keys of the hub's new-content marks
inline int g_settingLayoutRefresh = 0;

// Touches: a widget begins a new one only while this is true.
inline bool& g_buttonTouched = touchGate.open;

// Language
inline int g_languageCode = 0;  // 简体中文, 繁體（港澳）, 日本語, English, 한국어, 繁體（台灣）
inline bool g_refreshLanguage = false;
inline bool g_refreshLanguage_isSetting = false;
extern RefList<descriptionClassWithKey> g_allTextInLanguage;
extern RefList<descriptionClassWithKey> g_allTextStoryLanguage;
extern RefList<descriptionClassWithKey> g_allTextStartLanguage;

// Sound: 0 to 1
inline float g_music_bg = 1;
inline float g_music_effect = 1;
inline float g_volumeNum = 1;

// Login
inline bool g_connectLoginOn = false;
inline bool g_loginSuccess = false;
inline bool g_login_createScene = false;
inline bool g_beginBtnTouch = false;
inline bool g_repeatLogining = false;  // the account logged in elsewhere
inline bool g_deleteAccountCB = false;
extern RefList<serverMsgStatus> g_severMsgStatus;
inline int g_serverStatus_errorCode = -1;
extern RefList<descriptionClass> g_weekendUnableToEnter;
extern RefList<descriptionClass> g_weekdaysAbleToEnter;

// The link
inline int g_heartBeat_gapSec = 0;
inline int g_heartBeat_receive_gapSec = 0;  // seconds since the server was last heard
inline bool g_connection_failure = false;
inline int g_connection_failTimes = 1;
inline bool g_reconnectShow = false;

// For developers
inline bool g_msgSentShow = false;
inline bool g_DEBUG_SHOW = false;
