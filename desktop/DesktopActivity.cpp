#include "desktop/DesktopActivity.h"

#include "engine/stage/Scheduler.h"
#include "engine/system/Java.h"
#include "frame/Prelude.h"
#include "frame/globals/Channel.h"

namespace {

constexpr const char* Activity = "AppActivity";
constexpr float LoadSeconds = 1;
constexpr float AdSeconds = 3;

std::string clipboard;

// The Java side answers a call by calling back later.
java::Handler reports(std::string className, std::string method, float after, java::Arguments arguments = {}) {
    return [=](const java::Arguments&) -> java::Value {
        scheduler::scheduleOnce(&clipboard, className + method, after,
                                [=](float) { java::enter(className, method, arguments); });
        return {};
    };
}

}  // namespace

void startDesktopActivity() {
    const std::string native = "ZuvoNativeHelper";
    java::answer(Activity, "csjRewardAds", [=](const java::Arguments&) -> java::Value {
        java::enter(native, "rewardVideoAdState", {0});
        return reports(native, "rewardVideoAdState", LoadSeconds, {1})({});
    });
    java::answer(Activity, "showVideoAd", reports(native, "rewardVideoAdState", AdSeconds, {2}));
    java::answer(Activity, "loadInterstitialAd", reports(native, "interstitalAdState", LoadSeconds, {1}));
    java::answer(Activity, "ShowInterstitialAd", reports(native, "interstitalAdState", AdSeconds, {4}));
    java::answer(Activity, "shareGame", reports("PayHelper", "shareCallBack", LoadSeconds));
    java::answer(Activity, "playQarvAd", reports("mQarvHelper", "rewardQarvAD", AdSeconds));

    java::answer(Activity, "getZuvoChannelName", [](const java::Arguments&) { return java::Value("zuvo"); });
    java::answer(Activity, "getZuvoChannelIdStr", [](const java::Arguments&) { return java::Value(Channel::Zuvo); });
    java::answer(Activity, "getZuvoAdChannelId", [](const java::Arguments&) { return java::Value("1"); });
    java::answer(Activity, "copyFromClipboard", [](const java::Arguments&) { return java::Value(clipboard); });
    java::answer(Activity, "copyToClipboard", [](const java::Arguments& arguments) {
        clipboard = java::text(arguments, 0);
        return java::Value(true);
    });
}
