// The windows in which the player types: password, code, a new password, the real name.
#include "account/AccountLook.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "engine/base/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/Texts.h"
#include "frame/services/AudioMgr.h"
#include "net/Message.h"

using namespace account;

namespace {

constexpr int PasswordLength = 16, NameLength = 25, IdentityLength = 18;

void backButton(const Canvas& c, Widget::Click click) {
    c.button("backBtn", frame("returnBtn"), {.at = {0.1f, 0.682f}, .height = 0.07f, .z = 2}, std::move(click));
}

void title(const Canvas& c, const char* key, float y) {
    c.text("titleLabel", getStartLanTextByCode(key), {.at = {0.584f, y}, .height = 0.052f, .z = 2, .color = Black});
}

void passwordIcon(const Canvas& c, std::string name, float y) {
    c.picture(std::move(name), frame("passwordIcon"), {.at = {0.291f, y}, .height = 0.038f, .z = 2});
}

TextField& hidden(TextField& field) {
    field.setPassword(true);
    return field;
}

}  // namespace

// --- With a password ----------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createPassWordLoginLayout() {
    const Canvas c = openForm({PasswordWindow, "BG1"});
    logo(c);
    backButton(c, [this] {
        closeLayoutTouch(PasswordWindow);
        _keptPhone.clear();
        createMainLayout();
    });
    cornerButton(c, "codeLoginBtn", "gui_Login_Btn_Verification_Code_Login", 0.986f, [this] {
        closeLayoutTouch(PasswordWindow);
        createCodeLoginLayout();
    });

    TextField& phone = phoneRow(c, {0.348f, 0.485f}, 0.45f);
    phone.setText(_keptPhone);
    dropDownArrow(c, PasswordWindow, Sounds::Click);
    passwordIcon(c, "passwordIcon", 0.385f);
    TextField& password = hidden(textField(c, "passwordTextField_1", "gui_Login_Text_Enter_Password", PasswordLength,
                                           {0.348f, 0.385f}, "pswLayout", 0.33f));

    const Canvas link = c.in(
        c.panel("labelLayout", {.at = {0.778f, 0.389f}, .height = 0.062f, .width = 0.153f, .z = 9}, [this, &phone] {
            if (child(DropDown)) return;
            _keptPhone = phone.text();
            closeLayoutTouch(PasswordWindow);
            createRetrieveLayout();
        }));
    link.text("forgetPasswordLabel", getStartLanTextByCode("gui_Login_Btn_Forgot_Password"),
              {.at = link.middle(), .height = TextHeight, .z = 3, .color = panels::DarkRed});
    confirmButton(
        c, getStartLanTextByCode("gui_Login_Btn_Login"), 0.205f,
        [this, &phone, &password] { logInWithPassword(phone.text(), password.text()); }, LoginRest);
}

void ZuvoLogin_LoginScreenLayout_UI::logInWithPassword(const std::string& phone, const std::string& password) {
    AudioMgr::playEffect(Sounds::Click);
    if (!verifyPhoneCode(phone, true)) return;
    if (password.empty()) return tip("gui_Login_Float_Error_Empty_Password");
    if (!takeRequestGate()) return;
    _loginAccount = phone;
    sendLoginRequest(PasswordLogin, phone + ":" + files::md5(password));
}

// --- With a code --------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createCodeLoginLayout() {
    const Canvas c = openForm({CodeWindow, "BG5"});
    logo(c);
    cornerButton(c, "passwordLoginBtn", "gui_Login_Btn_Verification_Cipher_Login", 0.986f, [this] {
        closeLayoutTouch(CodeWindow);
        createPassWordLoginLayout();
    });

    TextField& phone = phoneRow(c, {0.348f, 0.485f}, 0.45f);
    dropDownArrow(c, CodeWindow);
    TextField& code =
        codeRow(c, {0.348f, 0.385f}, 0.25f, [this, &phone](Button& button) { askForLoginCode(phone.text(), button); });
    code.setText(_savedCode);
    createAgreementRow(c, code);
    confirmButton(
        c, getStartLanTextByCode("gui_Login_Btn_Login2"), 0.2f,
        [this, &phone, &code] { logInWithCode(phone.text(), code.text()); }, LoginRest);
}

void ZuvoLogin_LoginScreenLayout_UI::createAgreementRow(const Canvas& c, const TextField& code) {
    constexpr int Conjunction = 6;  // the letter between the two documents' names
    Button& box = c.button("agreeBtn", frame("unCheckBtn"), {.at = {0.226f, 0.297f}, .height = 0.034f, .z = 2},
                           [this] { createReadAgreementLayout(); });
    showTick(box, _agreementRead && _privacyRead);
    c.text("textLabel_1", getStartLanTextByCode("gui_Login_Btn_Agreement_Read_And_Agree1"),
           {.at = {0.625f, 0.282f}, .height = TextHeight, .anchor = {1, 0}, .z = 2, .color = Black});

    const Canvas link =
        c.in(c.panel("labelLayout", {.at = {0.63f, 0.298f}, .height = 0.047f, .width = 0.48f, .anchor = Left, .z = 9},
                     [this, &code, &box] {
                         _savedCode = code.text();
                         _agreementRead = _privacyRead = box.tag() == 1;
                         createReadAgreementLayout();
                     }));
    Label& documents = link.text("textLabel_2", getStartLanTextByCode("gui_Login_Btn_Agreement_Read_And_Agree2"),
                                 {.at = {0, 0.0235f}, .height = 0.035f, .anchor = Left, .z = 2, .color = LinkRed});
    documents.setLetterColor(Conjunction, Black);
}

void ZuvoLogin_LoginScreenLayout_UI::askForLoginCode(const std::string& phone, Button& button) {
    _codeLoginPhone = phone;
    if (phone.empty()) return tip("gui_Login_Text_Enter_Phone_Number");
    if (!verifyPhoneCode(phone, false)) return tip("gui_Login_Float_Error_Bad_Num");
    if (_agreementRead && _privacyRead) return getVerifyCodeCallBack(phone, button, CodeForLogin);
    tip("gui_Login_Float_Error_Read_Agreement_And_Policy_First");
    createReadAgreementLayout();
}

void ZuvoLogin_LoginScreenLayout_UI::logInWithCode(const std::string& phone, const std::string& code) {
    if (!phone.empty() && code.empty()) return tip("gui_Login_Text_Enter_Verification_Code");
    if (!verifyPhoneCode(phone, true)) return;
    _loginAccount = phone;
    sendLoginRequest(CodeLogin, phone + ":" + code);
}

// --- A new password -----------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createRetrieveLayout() {
    constexpr float X = 0.328f, Width = 0.52f;
    const Canvas c = openForm({RetrieveWindow, "BG6"});
    title(c, "gui_Login_Btn_Set_Password", 0.661f);
    backButton(c, [this] {
        closeLayoutTouch(RetrieveWindow);
        createCodeLoginLayout();
    });

    TextField& phone = phoneRow(c, {X, 0.555f}, Width);
    TextField& code = codeRow(c, {X, 0.479f}, 0.3f, [this, &phone](Button& button) {
        getVerifyCodeCallBack(phone.text(), button, CodeForReset);
    });
    passwordIcon(c, "passwordIcon_1", 0.393f);
    TextField& password = hidden(textField(c, "passwordTextField_1", "gui_Login_Btn_Repeat_Password_3", PasswordLength,
                                           {X, 0.393f}, "paw1Layout", Width));
    passwordIcon(c, "passwordIcon_2", 0.303f);
    TextField& repeated = hidden(textField(c, "passwordTextField_2", "gui_Login_Btn_Repeat_Password_2", PasswordLength,
                                           {X, 0.303f}, "psw2Layout", Width));
    confirmButton(c, panels::okText(), 0.109f, [this, &phone, &code, &password, &repeated] {
        resetPassword(phone.text(), code.text(), password.text(), repeated.text());
    });
}

void ZuvoLogin_LoginScreenLayout_UI::resetPassword(const std::string& phone, const std::string& code,
                                                   const std::string& password, const std::string& repeated) {
    if (!verifyPhoneCode(phone, true)) return;
    if (code.empty()) return tip("gui_Login_Text_Enter_Verification_Code");
    if (password.empty()) return tip("gui_Login_Float_Error_Empty_Password");
    if (!ZuvoLogin_judgeSpeciasymbol(password)) return tip("gui_Login_Btn_Repeat_Password_4");
    if (repeated != password) return tip("gui_Login_Float_Error_Password_Inconsistent");
    sendLoginRequest(ResetPassword, phone + ":" + code + ":" + files::md5(password));
}

// --- The real name ------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createAuthenticationLayout() {
    if (_loginAccount.empty()) _loginAccount = settings::getText("tempSaveID");
    settings::setText("tempSaveID", _loginAccount);

    const Canvas c = openForm({.name = RealNameWindow, .background = "BG4", .modal = false});
    title(c, "gui_Login_Title_Real_Name_Authentication", 0.668f);
    backButton(c, [this] {
        closeLayoutTouch(RealNameWindow);
        createMainLayout();
        sendLoginRequest(LogOut, "");
        AudioMgr::playEffect(Sounds::ShowWindow);
    });

    c.text("label_1", getStartLanTextByCode("gui_Login_Title_Real_Name_Authentication_Text"),
           {.at = {0.289f, 0.591f}, .height = 0.0255f, .anchor = {0, 1}, .z = 4, .color = Black, .wrap = 0.56f});
    c.text("label_2", getStartLanTextByCode("gui_Login_Title_Real_Name_Authentication_Text_2"),
           {.at = {0.289f, 0.467f}, .height = 0.0255f, .anchor = Left, .z = 4, .color = panels::DarkRed});
    c.text("label_3", getStartLanTextByCode("gui_Login_Title_Real_Name_Authentication_Text_3"),
           {.at = {0.289f, 0.426f}, .height = 0.0255f, .anchor = Left, .z = 4, .color = panels::DarkRed});
    TextField& name = textField(c, "passwordTextField_1", "gui_Login_Title_Real_Name_Authentication_Text_4", NameLength,
                                {0.348f, 0.351f}, "tfHelperLayout", 0.52f);
    TextField& number = textField(c, "passwordTextField_2", "gui_Login_Title_Real_Name_Authentication_Text_5",
                                  IdentityLength, {0.348f, 0.251f}, "tfHelperLayout2", 0.52f);
    confirmButton(c, getStartLanTextByCode("gui_Login_Btn_Submit_Certification"), 0.109f,
                  [this, &name, &number] { submitRealName(name.text(), number.text()); });
}

void ZuvoLogin_LoginScreenLayout_UI::submitRealName(const std::string& name, const std::string& number) {
    if (name.empty()) return TipsLayer("姓名不能为空");
    if (number.empty()) return TipsLayer("身份证不能为空");
    if ((name + number).find(':') != std::string::npos) return TipsLayer("请输入正确的姓名和身份证号码");
    AudioMgr::playEffect(Sounds::ShowWindow);
    if (!takeRequestGate()) return;

    const AgeByNumber age = ageByIdentityNumber(number, wallclock::localDate());
    g_age = age.years;
    _adultById = age.adult;
    settings::setText("tempSaveID", _loginAccount);
    sendLoginRequest(RealName, g_userID + ":" + number + ":" + name);
}
