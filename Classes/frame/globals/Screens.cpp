#include "frame/globals/Screens.h"

std::string g_currentLayout;
std::vector<std::string> g_main_redPoint;
RefList<descriptionClassWithKey> g_allTextInLanguage;
RefList<descriptionClassWithKey> g_allTextStoryLanguage;
RefList<descriptionClassWithKey> g_allTextStartLanguage;
RefList<serverMsgStatus> g_severMsgStatus;
RefList<descriptionClass> g_weekendUnableToEnter;
RefList<descriptionClass> g_weekdaysAbleToEnter;
