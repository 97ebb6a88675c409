// The settings, and the panels beside them that nothing in the game opens.
#include "desktop/Gallery.h"
#include "engine/stage/Director.h"
#include "frame/globals/Screens.h"
#include "settings/GMLayout.h"
#include "settings/SettingLayout_ChooseLanguageWindow_UI.h"
#include "settings/SettingLayout_UI.h"
#include "settings/SettingTipLayout_UI.h"

namespace {

// Opens the settings and the panels beside them. The settings come through the hub and are shared
// by entries whose scripts tap onward, while the other panels are created here and placed over a
// shield or straight into the running scene.
const gallery::Opener settings = gallery::byHub(OpenLayout::Settings);

// Builds the choice before the window is opened. The conflict entry uses the returned reference to
// put a further layout on the open window; the plain entry ignores it.
SettingTipLayout_UI& binding() {
    const std::shared_ptr<SettingTipLayout_UI> window = SettingTipLayout_UI::create();
    window->createChooseBind(0);
    openOverShield(window, "SettingTipLayout_UI");
    return *window;
}

void languages() {
    // Set before the window is created, so that it can tell it was opened from the settings.
    g_refreshLanguage_isSetting = true;
    openOverShield(SettingLayout_ChooseLanguageWindow_UI::create(), "SettingLayout_ChooseLanguageWindow_UI");
}

void sharePage() {
    const std::shared_ptr<SettingLayout_UI> window = SettingLayout_UI::create();
    window->openLayout("settingLayout", 1000000);
    // Added once the window is open, without a tap on a button.
    window->createShareLayout();
}

void debugPanel() {
    runningScene()->addChild(GMLayout::create(), 1000000, "GMLayout")->setPosition(visibleSize().center());
}

// Scripts do not build on each other: "deletion" repeats the tap of "warning" before it confirms
// and types.
const gallery::Lines lines{
    {"GMLayout", debugPanel},
    {"SettingLayout_ChooseLanguageWindow_UI", languages},
    {"SettingLayout_UI", settings},
    {"SettingLayout_UI/agreement", settings, "tap copyBtn1"},
    {"SettingLayout_UI/privacy", settings, "tap copyBtn2"},
    {"SettingLayout_UI/giftCode", settings, "tap redeemCodeBtn; tap textfield2; type LEMONADE"},
    {"SettingLayout_UI/warning", settings, "tap deleteAccountBtn"},
    {"SettingLayout_UI/deletion", settings, "tap deleteAccountBtn; tap confirmBtn; tap editboxBg; type 12"},
    {"SettingLayout_UI/share", sharePage},
    {"SettingTipLayout_UI", binding},
    {"SettingTipLayout_UI/conflict", [] { binding().createBindingLayout("MannyLemon", "1-12", 250); }},
};

}  // namespace
