// The names, pictures and measures that the account windows share. For their sources only.
#pragma once

#include "account/Panels.h"

namespace account {

// The windows, as children of the account layer.
inline constexpr const char* Chooser = "mainLayout";
inline constexpr const char* PasswordWindow = "PassWordLoginLayout";
inline constexpr const char* CodeWindow = "codeLoginLayout";
inline constexpr const char* RetrieveWindow = "retrieveLayout";
inline constexpr const char* RealNameWindow = "authenticationLayout";
inline constexpr const char* AccountsWindow = "changeAccountLayout";
inline constexpr const char* AgreementWindow = "readAgreementLayout";
inline constexpr const char* PrivacyWindow = "readSecretLayout";
inline constexpr const char* SameAccountWindow = "SameAccountLoginTipLayout";
inline constexpr const char* DropDown = "downLayout";
inline constexpr const char* Banner = "loginSuccessfulLayout";

enum Request {
    KeepAlive = 0,
    SessionLogin = 2,
    LogOut = 3,
    RealName = 6,
    CodeForReset = 17,
    CodeForLogin = 18,
    CodeLogin = 19,
    PasswordLogin = 20,
    ResetPassword = 30,
};

inline constexpr float LoginRest = 3;  // seconds between two taps on a login button

inline constexpr int DocumentZ = 9999999;
inline constexpr int TipZ = DocumentZ + 1;  // the agreements have tips too

inline constexpr float Middle = 0.564f;  // of a window
inline constexpr float TextHeight = 0.033f;
inline constexpr Vec2 Left{0, 0.5f};
inline constexpr Color Pale{200, 200, 200};
inline constexpr Color LinkRed{189, 29, 33};

inline std::string shieldName(int n) { return "shieldLayout" + std::to_string(n); }
inline std::string frame(const std::string& name) { return "LoginScreenLayout_" + name + ".png"; }

}  // namespace account
