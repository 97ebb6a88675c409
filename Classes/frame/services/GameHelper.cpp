/*
 * Forwards the game's requests to the Java side by method name, so the strings here have to match
 * the methods there. The two channel ids stay in global strings once there is an answer; the
 * channel name and the clipboard are asked for anew at each call.
 */
#include "frame/services/GameHelper.h"

#include "engine/base/Log.h"
#include "engine/system/Java.h"
#include "frame/Prelude.h"

std::string cidCache;
std::string adChannelIdCache;

namespace GameHelper {

namespace {

constexpr const char* Activity = "AppActivity";

// Asks until there is an answer, then never again.
const std::string& askOnce(std::string& answer, const char* method) {
    // The empty string itself marks a missing answer, so no flag is needed, and an empty reply
    // leaves the next call to ask again.
    if (answer.empty()) answer = java::callText(Activity, method);
    return answer;
}

}  // namespace

void openURL(const std::string& url) { java::call(Activity, "openUri", {url}); }

void openWebPage(const std::string& url) {
    if (url.starts_with("http://") || url.starts_with("https://")) openURL(url);
}

void openDeepLink(const std::string& link) { java::call(Activity, "openDeepLink", {link}); }
std::string copyFromClipboard() { return java::callText(Activity, "copyFromClipboard"); }
bool copyToClipboard(const std::string& text) { return java::callBool(Activity, "copyToClipboard", {text}); }

std::string getChannel() { return java::callText(Activity, "getZuvoChannelName"); }

std::string getChannelId() { return askOnce(cidCache, "getZuvoChannelIdStr"); }

std::string getAdChannelId() {
    // Returning here keeps the log line to the calls that really ask.
    if (!adChannelIdCache.empty()) return adChannelIdCache;
    askOnce(adChannelIdCache, "getZuvoAdChannelId");
    log::debug("ZuvoGame->%s", adChannelIdCache);
    return adChannelIdCache;
}

void forceUpdate() { java::call(Activity, "forceUpdateApp"); }
void appReview(bool) { log::debug("未实现"); }
int getLocalLanguageCode() { return 0; }

void reportCreateRole(const std::string& name, const std::string& userID) {
    java::call(Activity, "createRole", {name, userID});
}
void reportUserGameInfo(const std::string& json) { java::call(Activity, "reportUserGameInfo", {json}); }

}  // namespace GameHelper
