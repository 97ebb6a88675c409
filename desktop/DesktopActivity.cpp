/*
 * Stands in for the Java side of AppActivity: it answers the game's calls by method name and calls
 * back into the game with java::enter. startDesktopActivity registers the handlers; some return a
 * value at once, others come from reports, which returns an empty value and schedules the
 * callback. The handlers for thirdLogin and thirdAutoLogin skip the scheduler and report success
 * before they return. The channel and the clipboard are variables of this file that the handlers
 * read when they are called, so a channel set after registration still counts.
 */
#include "desktop/DesktopActivity.h"

#include "account/AccountRules.h"
#include "desktop/WebPage.h"
#include "engine/stage/Scheduler.h"
#include "engine/system/Java.h"
#include "frame/Prelude.h"
#include "frame/basics/Json.h"
#include "frame/globals/Channel.h"
#include "frame/services/GameHelper.h"

namespace {

constexpr const char* Activity = "AppActivity";
constexpr float LoadSeconds = 1;
constexpr float AdSeconds = 3;

// Its address is also the scheduler's target for the delayed callbacks of reports, so it has to be
// an object that outlives them.
std::string clipboard;
std::string channel = Channel::Oppo;  // its login is one tap, and asks for no name and age

// The Java side answers a call by calling back later.
java::Handler reports(std::string className, std::string method, float after, java::Arguments arguments = {}) {
    // Everything is captured by copy, because the handler outlives this call and the scheduled
    // callback outlives the handler's own.
    return [=](const java::Arguments&) -> java::Value {
        scheduler::scheduleOnce(&clipboard, className + method, after,
                                [=](float) { java::enter(className, method, arguments); });
        return {};
    };
}

// Every platform knows the same player, and lets them in at once.
java::Value logIn(const char* entry, int platform) {
    rapidjson::Document answer = utils::createJson();
    utils::addNumber(answer, "loginPlatId", platform);
    utils::addString(answer, "userIdentifier", "desktop");
    // Runs before the return, so the game hears of its login while it is still inside the call
    // that asked for it.
    java::enter("ZuvoNativeHelper", entry, {utils::jsonToString(answer)});
    return {};
}

void answerLogins() {
    java::answer(Activity, "thirdLogin", [](const java::Arguments& arguments) {
        return logIn("loginSuccess", utils::getInt(utils::stringToJson(java::text(arguments, 0)), "loginPlatId"));
    });
    java::answer(Activity, "thirdAutoLogin", [](const java::Arguments&) {
        // Looked up at each call, so it follows the current channel. The first platform in the
        // list is taken, or 0 when the channel has none.
        const std::vector<ThirdPartyLoginType> platforms = loginIconsOfChannel(channel);
        return logIn("autoLoginSuccess", platforms.empty() ? 0 : platforms.front().platformId);
    });
    java::answer(Activity, "thirdLoginOut", [](const java::Arguments&) { return java::Value(); });
    java::answer(Activity, "LoginQarvUser", reports("mQarvHelper", "getQarvUserInfo", 0, {std::string("desktop:0")}));
}

}  // namespace

void setDesktopChannel(std::string id) {
    channel = std::move(id);
    // Emptied with the change, so that what was cached under the former channel isn't used under
    // the new one.
    cidCache.clear();
}

void startDesktopActivity() {
    answerLogins();
    const std::string native = "ZuvoNativeHelper";
    java::answer(Activity, "csjRewardAds", [=](const java::Arguments&) -> java::Value {
        // State 0 goes in during the call and state 1 follows a second later. reports only builds
        // a handler, so the trailing ({}) is needed to run it at once.
        java::enter(native, "rewardVideoAdState", {0});
        return reports(native, "rewardVideoAdState", LoadSeconds, {1})({});
    });
    // The handler is built once, here; the three seconds count from each call of showVideoAd, not
    // from this registration.
    java::answer(Activity, "showVideoAd", reports(native, "rewardVideoAdState", AdSeconds, {2}));
    java::answer(Activity, "loadInterstitialAd", reports(native, "interstitalAdState", LoadSeconds, {1}));
    java::answer(Activity, "ShowInterstitialAd", reports(native, "interstitalAdState", AdSeconds, {4}));
    java::answer(Activity, "shareGame", reports("PayHelper", "shareCallBack", LoadSeconds));
    java::answer(Activity, "playQarvAd", reports("mQarvHelper", "rewardQarvAD", AdSeconds));

    java::answer(Activity, "getZuvoChannelName", [](const java::Arguments&) { return java::Value("zuvo"); });
    java::answer(Activity, "getZuvoChannelIdStr", [](const java::Arguments&) { return java::Value(channel); });
    java::answer(Activity, "getZuvoAdChannelId", [](const java::Arguments&) { return java::Value("1"); });
    java::answer(Activity, "openUri", [](const java::Arguments& arguments) {
        showWebPage(java::text(arguments, 0));
        return java::Value();
    });
    java::answer(Activity, "copyFromClipboard", [](const java::Arguments&) { return java::Value(clipboard); });
    java::answer(Activity, "copyToClipboard", [](const java::Arguments& arguments) {
        clipboard = java::text(arguments, 0);
        return java::Value(true);
    });
}
