// Logins that a store or a platform performs on the app's Java side. It answers once, through one of the callbacks.
#pragma once

#include <functional>
#include <string>

// Each is run once at most; the next login replaces both.
extern std::function<void(const std::string& answer)> thirdPartyLoginSuccessCb;
extern std::function<void()> thirdPartyLoginFailedCb;

void thirdPartyLogin(int platformId, std::function<void(const std::string&)> onSuccess,
                     std::function<void()> onFailure);
// With the account that the Java side remembers, whatever its platform.
void thirdPartyAutoLogin(int platformId, std::function<void(const std::string&)> onSuccess,
                         std::function<void()> onFailure);
void thirdPartyLoginOut();

void loginQarv();  // the publisher's answer goes straight to the game server
void loginIos(const std::function<void(std::string, std::string, std::string)>& callback);  // not on this platform
