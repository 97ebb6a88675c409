/*
 * Defines the screen, text and server status objects, and registers for forgetPlayer() those that
 * describe the current session.
 */
#include "frame/globals/Screens.h"

#include "frame/globals/PerPlayer.h"

std::string g_currentLayout;
std::vector<std::string> g_main_redPoint;
RefList<descriptionClassWithKey> g_allTextInLanguage;
RefList<descriptionClassWithKey> g_allTextStoryLanguage;
RefList<descriptionClassWithKey> g_allTextStartLanguage;
RefList<serverMsgStatus> g_severMsgStatus;
RefList<descriptionClass> g_weekendUnableToEnter;
RefList<descriptionClass> g_weekdaysAbleToEnter;

// Language code, volumes, loaded texts and login flags are not passed and carry over;
// g_serverStatus_errorCode returns to -1, g_connection_failTimes to 1.
const PerPlayer ofPlayer(g_openSpecificLayout, g_currentLayout, g_sceneInited, g_loadingTipLayoutExit,
                         g_mainScene_LayoutShow, g_main_choosePartShield, g_main_redPoint, g_settingLayoutRefresh,
                         g_refreshLanguage, g_refreshLanguage_isSetting, g_severMsgStatus, g_serverStatus_errorCode,
                         g_heartBeat_gapSec, g_heartBeat_receive_gapSec, g_connection_failure, g_connection_failTimes);
