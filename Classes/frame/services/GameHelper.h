// What the game asks of the device through the app's Java side, apart from ads, logins and purchases.
#pragma once

#include <string>

// The answers of getChannelId and getAdChannelId, asked for once.
extern std::string cidCache;
extern std::string adChannelIdCache;

namespace GameHelper {

void openURL(const std::string& url);
void openWebPage(const std::string& url);  // one that the server or a table names: nothing unless it is http(s)
void openDeepLink(const std::string& link);
std::string copyFromClipboard();
bool copyToClipboard(const std::string& text);

std::string getChannel();    // the store's name
std::string getChannelId();  // one of Channel::
std::string getAdChannelId();

void forceUpdate();
void appReview(bool show);  // not offered yet
int getLocalLanguageCode();

void reportCreateRole(const std::string& name, const std::string& userID);
void reportUserGameInfo(const std::string& json);

}  // namespace GameHelper
