// The fields of the forms, the looks of their buttons, and the minute that a player waits for the next code.
#include "account/AccountLook.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "frame/basics/Texts.h"
#include "net/Message.h"

using namespace account;

namespace {

// Makes the input rows of the forms, keeps the look of their buttons in step with what is filled
// in, and runs the countdown after a request for a code. getVerifyCodeCallBack checks the number,
// locks the button, starts the timer and sends the request; codeBtnTime then counts the seconds
// until endCountdown resets everything. There is one countdown for the code window and the
// password window together, held in `_countdownElapsed` and `_pendingCodeRequests`. Windows are
// found by name and may be missing at any time, so the lookups allow for null.
constexpr int PhoneLength = 11, CodeLength = 6;
constexpr int TypingShield = 880;
constexpr int CountdownSeconds = 60;
constexpr const char* CountdownTick = "codeBtnTime";

TextField& field(const Canvas& c, const char* name, const char* hintKey, int length, Vec2 at, float width) {
    TextField& field =
        c.field(name, getStartLanTextByCode(hintKey),
                {.at = at, .height = TextHeight, .width = width, .anchor = Left, .z = 3, .color = Black});
    field.setPlaceholderColor(Pale);
    field.setMaxLength(length);
    return field;
}

// A button stays enabled; its look only says whether it has all that it needs.
void showReady(Button* button, bool ready, const char* readyPicture, const char* waitingPicture) {
    // Not every form has both buttons, so the callers pass on whatever their lookup gives.
    if (!button) return;
    const std::string picture = frame(ready ? readyPicture : waitingPicture);
    // One picture serves all three states, so a press does not change the look. The comparison
    // spares setting the pictures again when nothing has changed.
    if (button->normalPicture() != picture) button->setPictures(picture, picture, picture);
    button->title()->setTextColor(ready ? White : Pale);
}

void setCaption(Button& button, const std::string& text, Color tint) {
    button.setTitleText(text);
    button.title()->setColor(tint);
}

// Undoes the caption and the lock of judgeGettingCode. The picture is left to showReady, which
// chooses it by whether a phone number is entered.
void giveBack(Button& button, const char* key) {
    setCaption(button, getStartLanTextByCode(key), White);
    button.setEnabled(true);
}

}  // namespace

// --- Fields -------------------------------------------------------------------------------------------------------

TextField& ZuvoLogin_LoginScreenLayout_UI::editBox(const Canvas& c, const char* name, const char* hintKey, int length,
                                                   Vec2 at, float width) {
    TextField& box = field(c, name, hintKey, length, at, width);
    box.setDigitsOnly(true);
    box.onEvent([this](TextField::Event event) {
        // The check keeps a change from one field to another from stacking a second shield of the
        // same name.
        if (event == TextField::Event::Opened && !child(shieldName(TypingShield))) createShieldLayout(TypingShield);
    });
    return box;
}

// Not by the box's own word: one that a reply takes away says nothing.
void ZuvoLogin_LoginScreenLayout_UI::dropTypingShield() {
    if (!TextField::openField()) removeChild(shieldName(TypingShield));
}

TextField& ZuvoLogin_LoginScreenLayout_UI::textField(const Canvas& c, const char* name, const char* hintKey, int length,
                                                     Vec2 at, const char* areaName, float areaWidth) {
    TextField& text = field(c, name, hintKey, length, at, areaWidth);
    // Lies above the field, at z 4 over 3, and is 0.055 high, so a touch near the line of text
    // also opens the keyboard.
    c.panel(areaName, {.at = at, .height = 0.055f, .width = areaWidth, .anchor = Left, .z = 4},
            [&text] { text.openKeyboard(); });
    return text;
}

TextField& ZuvoLogin_LoginScreenLayout_UI::phoneRow(const Canvas& c, Vec2 at, float width) {
    c.picture("accountIcon", frame("phoneIcon"), {.at = {0.291f, at.y}, .height = 0.039f, .z = 2});
    // The name is shared by all forms with a phone number: the drop-down list writes into the
    // field by it, and getTextFieldInfo looks for it.
    return editBox(c, "accountEditBox", "gui_Login_Text_Enter_Phone_Number", PhoneLength, at, width);
}

TextField& ZuvoLogin_LoginScreenLayout_UI::codeRow(const Canvas& c, Vec2 at, float width,
                                                   std::function<void(Button&)> onGetCode) {
    c.picture("passwordIcon", frame("codeIcon"), {.at = {0.291f, at.y}, .height = 0.038f, .z = 2});
    Button& button = panels::titledButton(c, "getCodeBtn", frame("getCodeBtn"),
                                          getStartLanTextByCode("gui_Login_Btn_Get_Verification_Code"),
                                          {.at = {0.765f, at.y}, .height = 0.047f, .z = 3}, {}, TextHeight);
    // Set after creation, because the handler passes the button itself on, for its caption and
    // lock to be changed.
    button.onClick([&button, onGetCode] { onGetCode(button); });
    return editBox(c, "codeEditBox", "gui_Login_Text_Enter_Verification_Code", CodeLength, at, width);
}

// Tells the player why it fails: an empty field and a malformed number get different tips. Callers
// only have to stop on false.
bool ZuvoLogin_LoginScreenLayout_UI::verifyPhoneCode(const std::string& phone, bool relaxed) {
    if (isPhoneNumber(phone, relaxed)) return true;
    tip(phone.empty() ? "gui_Login_Text_Enter_Phone_Number_2" : "gui_Login_Float_Error_Wrong_Phone_Number");
    return false;
}

// --- Looks --------------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::getTextFieldInfo() {
    // The chooser has no fields to check; getLabelStr looks after its button by the chosen
    // account.
    const Node* const window =
        _currentWindow.empty() || _currentWindow == AccountsWindow ? nullptr : child(_currentWindow);
    if (!window) return;
    const auto isEmpty = [window](const char* name) {
        const TextField* const field = window->child<TextField>(name);
        // A field that the window lacks does not count as empty, so one rule fits all forms. A
        // form with phone and code but no password fields is complete once those two are filled
        // and its box, if it has one, is ticked.
        return field && field->text().empty();
    };
    const Node* const tick = window->child("agreeBtn");
    const bool complete = !isEmpty("accountEditBox") && !isEmpty("codeEditBox") && !isEmpty("passwordTextField_1") &&
                          !isEmpty("passwordTextField_2") && (!tick || tick->tag() != 0);
    showReady(window->child<Button>("confirmBtnBtn"), complete, "normalBtn", "greyBtn");
    // Any entry makes this button look ready, even "12"; whether it is a phone number is checked
    // at the press.
    showReady(window->child<Button>("getCodeBtn"), !isEmpty("accountEditBox"), "getCodeBtn", "notGetCode");
}

void ZuvoLogin_LoginScreenLayout_UI::getLabelStr() {
    if (const Node* const window = child(AccountsWindow))
        showReady(window->child<Button>("confirmBtnBtn"), !_chosenAccount.empty(), "normalBtn", "greyBtn");
}

// --- The countdown ------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::getVerifyCodeCallBack(const std::string& phone, Button& button, int requestId) {
    // Comes first, so that a wrong number neither locks the button nor starts the countdown.
    if (!verifyPhoneCode(phone, false)) return;
    judgeGettingCode(button);
    _requestAllowed = false;  // a code waits for no other answer
    // Remembered so that resumeCodeBtnStage can tell whether a refused request was the only one
    // out.
    _pendingCodeRequests.push_back(requestId);
    sendLoginRequest(requestId, phone);
}

void ZuvoLogin_LoginScreenLayout_UI::judgeGettingCode(Button& button) {
    button.setNormalPicture(frame("gettingCodeBtn"));
    setCaption(button, "获取中", Pale);
    button.setEnabled(false);
    // The elapsed time is not reset here; endCountdown does that. A timer started after an
    // interrupted countdown therefore goes on from the old value.
    schedule(CountdownTick, 1, [this](float) { codeBtnTime(); });
}

void ZuvoLogin_LoginScreenLayout_UI::codeBtnTime() {
    // Counted before the captions are set, so the first tick shows 59 and the sixtieth gives the
    // button back.
    ++_countdownElapsed;
    timeOutUpdate(CodeWindow);
    timeOutUpdate(RetrieveWindow);
    // Must follow the two updates: it sets the elapsed time to 0, and they would then show 60
    // seconds and leave the button locked.
    if (_countdownElapsed >= CountdownSeconds) endCountdown();
}

void ZuvoLogin_LoginScreenLayout_UI::timeOutUpdate(const std::string& windowName) {
    Button* const button = find<Button>(windowName + "/getCodeBtn");
    if (!button) return;
    const int secondsLeft = CountdownSeconds - _countdownElapsed;
    // After 15 ticks 45 seconds are left and shown; at 0 or below, the button is released with the
    // caption for asking again.
    if (secondsLeft <= 0) return giveBack(*button, "gui_Login_Btn_Retrieve");
    setCaption(*button, std::to_string(secondsLeft) + "秒", Pale);
}

// The server sends no code. If another request is still out, the next countdown goes on where this one stops.
void ZuvoLogin_LoginScreenLayout_UI::resumeCodeBtnStage(int requestId, const std::string& windowName) {
    if (Button* const button = find<Button>(windowName + "/getCodeBtn")) {
        giveBack(*button, "gui_Login_Btn_Get_Verification_Code");
        unschedule(CountdownTick);
    }
    // True only if the list holds exactly this one id. With two requests out after 20 seconds, the
    // elapsed time stays at 20.
    if (_pendingCodeRequests == std::vector{requestId}) endCountdown();
}

void ZuvoLogin_LoginScreenLayout_UI::cancelGetCodeTimeOut() {
    // Ends the wait at once by way of the normal tick: codeBtnTime raises 60 to 61, the rest is
    // -1, so the buttons in both windows are released and endCountdown runs.
    _countdownElapsed = CountdownSeconds;
    codeBtnTime();
}

// Time, pending requests and timer are reset together, so that the next request starts with a full
// minute.
void ZuvoLogin_LoginScreenLayout_UI::endCountdown() {
    _countdownElapsed = 0;
    _pendingCodeRequests.clear();
    unschedule(CountdownTick);
}
