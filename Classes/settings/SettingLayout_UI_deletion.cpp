// Deleting the account: a warning, then a number to type back.
#include "engine/system/Settings.h"
#include "frame/basics/Chance.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/basics/Touches.h"
#include "frame/services/Scenes.h"
#include "frame/windows/Labels.h"
#include "frame/windows/Popups.h"
#include "net/Message.h"
#include "settings/SettingLayout_UI.h"

namespace {

// Has to match the length of the number drawn in popupConfirmDeleteLayout(), since typed text is
// cut to it.
constexpr size_t Digits = 6;

// What differs between the two popups that ask() builds. The node name is also how the callers
// find their popup again, to remove it or to read its field.
struct Question {
    const char* node;
    const char* titleKey;
    const char* tipsKey;
    const char* stressKey;
    float tipsHeight, tipsY;
    const char* cancelKey;
};
constexpr Question Warning{"popupDeleteAccountLayout",
                           "gui_Network_Loading_Title_Warning",
                           "gui_deleteAccountWarning",
                           "gui_cantRecovery",
                           0.065f,
                           0.536f,
                           "gui_Mail_Btn_Cancel"};
constexpr Question Confirmation{"popupConfirmDeleteLayout",
                                "gui_RandomChallenge_Hint",
                                "gui_deleteAccountConfirm",
                                "gui_deleteAccount",
                                0.052f,
                                0.603f,
                                "gui_Network_Loading_Btn_Cancel"};

// Builds the parts that both popups share and returns the canvas, so that the caller can add its
// own. The cross and the cancel button remove the popup, but confirming doesn't: that is left to
// the click passed in.
Canvas ask(Node& window, const Question& question, Widget::Click confirm) {
    Layout& popup = Canvas(window).panel(question.node, {.z = 99});
    const auto cancel = [&popup] { popup.removeFromParent(); };
    const Canvas c = Canvas(popup).with(Fonts::Round);
    c.shade(178).setName("mask");
    c.picture("bg", "SettingLayout_popupWindow_bg.png", {.at = {0.889f, 0.5f}, .height = 0.605f});
    c.text("title", getLanTextByCode(question.titleKey),
           {.at = {0.529f, 0.735f}, .height = 0.083f, .anchor = {0, 0.5f}, .outline = {2, {164, 80, 25}}});
    c.button("closeBtn", "SettingLayout_closeBtn22.png", {.at = {1.305f, 0.749f}, .height = 0.113f}, cancel);
    c.button("confirmBtn", "SettingLayout_btn2.png", {.at = {0.747f, 0.308f}, .height = 0.086f, .costly = true},
             std::move(confirm));
    c.text("confirmLabel", getLanTextByCode("gui_confirmDelete"),
           {.at = {0.752f, 0.315f}, .height = 0.068f, .outline = {1, {143, 43, 0}}});
    c.button("cancelBtn", "SettingLayout_btn3.png", {.at = {1.075f, 0.308f}, .height = 0.087f}, cancel);
    c.text("cancelLabel", getLanTextByCode(question.cancelKey),
           {.at = {1.072f, 0.313f}, .height = 0.068f, .outline = {1, {172, 114, 0}}});
    Label& tips = c.text("tips", getLanTextByCode(question.tipsKey),
                         {.at = {0.889f, question.tipsY},
                          .height = question.tipsHeight,
                          .color = {118, 78, 51},
                          .align = Align::Center,
                          .shrink = 0.78f});
    // The stressed words are looked up inside the finished tips, so each translation of the tips
    // should contain its stress text word for word.
    utils::searchAndChangeColor(&tips, getLanTextByCode(question.stressKey), {228, 113, 63});
    return c;
}

void deleteAccount() {
    // Without a connection nothing is sent and nothing stored is touched, so the player can try
    // again later.
    if (!canSendRequest()) return GlobalTipsLayer(getLanTextByCode("gui_Option_Float_No_Link"));
    request(9999990);
    // The request goes out first, while the stored account is still there. Then the list of
    // accounts is removed and the identity is set back to its blank values.
    settings::remove(g_gameName + "allAccount");
    settings::setText("rMID", "");
    settings::setText("userID", "0");
    settings::setText("randKey", "");
    settings::setInt("serverID", 0);
    GlobalTipsLayer(getLanTextByCode("gui_accountDeleted"));
    utils::blockTouch(nullptr, -1);
    // Last, so that the game starts again with the settings already cleared.
    scenes::reStart();
}

}  // namespace

void SettingLayout_UI::popupDeleteAccountLayout() {
    ask(*this, Warning, [this] {
        // The warning goes before the second popup opens, so the two never lie over each other.
        removeChild(Warning.node);
        popupConfirmDeleteLayout();
    });
}

void SettingLayout_UI::popupConfirmDeleteLayout() {
    // From 100000 up, the number always has six digits and no leading zero. It is drawn anew for
    // each opening of the popup.
    const std::string number = std::to_string(randomInt(100000, 999999));
    // The number is captured by value, because the local variable is gone by the time of the tap.
    // The field is looked up by name, as it is made only after ask() has returned.
    const Canvas c = ask(*this, Confirmation, [this, number] {
        const std::string& typed = child(Confirmation.node)->child<TextField>("editbox")->text();
        // Compared as text. An empty field and a wrong number get different hints, and in both
        // cases the popup stays open with the same number.
        if (typed != number)
            return GlobalTipsLayer(getLanTextByCode(typed.empty() ? "gui_inputCodeBelow" : "gui_codeWrong"));
        deleteAccount();
    });
    c.picture("verifyCodeBg", "SettingLayout_deleteAccont_verifyCodeBg.png", {.at = {0.889f, 0.51f}, .height = 0.061f});
    c.text("verifyCode", number, {.at = {0.895f, 0.512f}, .height = 0.046f, .color = {233, 150, 95}});

    // The field itself lies far off the screen: a label shows what it holds.
    TextField& field = c.field("editbox", "111", {.at = {5, 5}, .z = 1});
    Label& shown = c.text("inputCode", " ", {.at = {0.895f, 0.436f}, .height = 0.046f, .z = 2});
    field.onEvent([&field, &shown](TextField::Event event) {
        if (event != TextField::Event::Changed) return;
        // Pasted or typed text is cut after filtering, so 12345678 leaves 123456. The label is set
        // from the field afterwards and therefore shows exactly what will be compared.
        field.setText(utils::filterNoNumber(field.text()).substr(0, Digits));
        shown.setText(field.text());
    });
    // Stands in for the field on the screen: a tap here opens the keyboard for it.
    c.button("editboxBg", "SettingLayout_deleteAccont_editboxBg.png", {.at = {0.889f, 0.433f}, .height = 0.061f},
             [&field] { field.openKeyboard(); });
}
