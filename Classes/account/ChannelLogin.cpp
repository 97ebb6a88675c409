#include "account/ChannelLogin.h"

#include "engine/base/Log.h"
#include "engine/system/Java.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "net/Message.h"
#include "net/ReconnectLayout_UI.h"

std::function<void(const std::string&)> thirdPartyLoginSuccessCb;
std::function<void()> thirdPartyLoginFailedCb;

namespace {

constexpr const char* Activity = "AppActivity";

// A callback is taken out before it runs: it may begin the next login.
void loginSuccess(const java::Arguments& arguments) {
    if (const auto callback = std::exchange(thirdPartyLoginSuccessCb, {})) callback(java::text(arguments, 0));
}

void loginFailed(const java::Arguments&) {
    if (const auto callback = std::exchange(thirdPartyLoginFailedCb, {})) callback();
}

void getQarvUserInfo(const java::Arguments& arguments) {
    const std::vector<std::string> fields = SplitString(java::text(arguments, 0), ":");
    log::debug("Qarv user information: %d fields", fields.size());
    if (fields.size() >= 2) sendRequest(31, fields[0] + ":" + fields[1]);
}

void quitQarv(const java::Arguments&) {
    log::debug("QarvSDK：这是Qarv退出登录：");
    utils::runInDelay([] { ReconnectLayout_UI::popupLayout(); }, 0.01f);
}

const java::Export entries[] = {
    {"ZuvoNativeHelper", "loginSuccess", loginSuccess},
    {"ZuvoNativeHelper", "autoLoginSuccess", loginSuccess},
    {"ZuvoNativeHelper", "loginFailed", loginFailed},
    {"ZuvoNativeHelper", "loginKickOut", [](const java::Arguments&) {}},
    {"mQarvHelper", "getQarvUserInfo", getQarvUserInfo},
    {"mQarvHelper", "quitQarv", quitQarv},
};

}  // namespace

void thirdPartyLogin(int platformId, std::function<void(const std::string&)> onSuccess,
                     std::function<void()> onFailure) {
    thirdPartyLoginSuccessCb = std::move(onSuccess);
    thirdPartyLoginFailedCb = std::move(onFailure);
    java::call(Activity, "thirdLogin", {"{\"loginPlatId\":" + std::to_string(platformId) + "}"});
}

void thirdPartyAutoLogin(int, std::function<void(const std::string&)> onSuccess, std::function<void()> onFailure) {
    thirdPartyLoginSuccessCb = std::move(onSuccess);
    thirdPartyLoginFailedCb = std::move(onFailure);
    java::call(Activity, "thirdAutoLogin", {std::string()});
}

void thirdPartyLoginOut() { java::call(Activity, "thirdLoginOut"); }

void loginQarv() {
    log::debug("loginQarv");
    java::call(Activity, "LoginQarvUser");
}

void loginIos(const std::function<void(std::string, std::string, std::string)>&) { log::debug("无需实现"); }
