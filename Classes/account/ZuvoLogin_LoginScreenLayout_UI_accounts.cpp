// The accounts that the device remembers: choosing one, deleting one, and leaving one for another.
#include "account/AccountLook.h"
#include "account/ChannelLogin.h"
#include "account/StoredAccounts.h"
#include "account/ZuvoLogin_LoginScreenLayout_UI.h"
#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/services/AudioMgr.h"
#include "net/ConnectionMgr.h"
#include "net/Message.h"

using namespace account;

namespace {

// Builds the windows around the accounts stored on the device: the chooser with its drop-down
// list, the question before a deletion, two notices, the banner after a login and the button for
// switching. The windows share `_chosenAccount`, which showChosenAccount writes and
// logInChosenAccount turns into a session request. The list is filled from `_storedAccounts`,
// which downBtnTouch reads anew before createDownLayout uses it. Both ways of switching send
// LogOut, log out of the platform and open a window for the next login.
constexpr const char* NoAccount = "请选择账号";
constexpr const char* DeleteWindow = "DeleteLayout";
constexpr const char* SwitchButton = "exchangeAccountLayout";
constexpr const char* PlayTimeWindow = "prompt3";
// Both the height of the list's picture and the step from row to row come from this, so the
// entries stay on the rows that are drawn.
constexpr float RowHeight = 0.048f;

// The text hangs from its top edge at 0.475, so a longer one wraps downwards and stays clear of
// the title at 0.6.
void warning(const Canvas& c, const std::string& text, float height, Color color) {
    c.text("titleLabel", panels::warningTitle(), {.at = {Middle, 0.6f}, .height = 0.052f, .z = 2, .color = Black});
    c.text("textLabel", text,
           {.at = {Middle, 0.475f},
            .height = height,
            .anchor = {0.5f, 1},
            .z = 2,
            .color = color,
            .align = Align::Center,
            .wrap = 0.717f});
}

}  // namespace

// --- Choosing -----------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createChangeAccountLayout() {
    // Only the name and the background are given; the rest of Frame keeps its defaults, so the
    // window is modal and lies at z 1, below the drop-down at 9.
    const Canvas c = openForm({AccountsWindow, "BG2"});
    logo(c);
    cornerButton(c, "otherBtn", "gui_Login_Btn_Change_Account", 0.15f, [this] {
        closeLayoutTouch(AccountsWindow);
        createCodeLoginLayout();
        AudioMgr::playEffect(Sounds::Click);
    });

    c.picture("accountIcon", frame("phoneIcon"), {.at = {0.291f, 0.485f}, .height = 0.039f, .z = 2});
    dropDownArrow(c, AccountsWindow);
    // The whole label area opens the same list as the arrow. The names of the panel and its label
    // form the path by which showChosenAccount finds the text, so they must change together.
    c.in(c.panel("changeAccountLabelLayout", {.at = {0.561f, 0.488f}, .height = 0.068f, .width = 0.471f, .z = 9},
                 [this] { downBtnTouch(AccountsWindow); }))
        .text("switchAccountLabel", NoAccount, {.at = {0.02f, 0.031f}, .height = TextHeight, .anchor = Left, .z = 2});
    // Has to follow the creation of the label, which is looked up by its path. If no recent
    // account is known, the placeholder stays and nothing is chosen.
    showChosenAccount(getRecentlyLoginAccount());

    confirmButton(
        c, getStartLanTextByCode("gui_Login_Btn_Login"), 0.205f, [this] { logInChosenAccount(); }, LoginRest);
    confirmButton(
        c, getStartLanTextByCode("gui_Login_Btn_Forgot_Password"), 0.099f,
        [this] {
            closeLayoutTouch(AccountsWindow);
            createRetrieveLayout();
        },
        LoginRest);
}

// Keeps the choice even when the label does not exist. An empty account means that none is chosen:
// the label then shows the placeholder in the pale colour, but `_chosenAccount` stays empty, so
// the placeholder can't be taken for an account.
void ZuvoLogin_LoginScreenLayout_UI::showChosenAccount(const std::string& account) {
    _chosenAccount = account;
    Label* const label = find<Label>(std::string(AccountsWindow) + "/changeAccountLabelLayout/switchAccountLabel");
    if (!label) return;
    label->setText(account.empty() ? NoAccount : account);
    label->setTextColor(account.empty() ? Pale : Black);
}

void ZuvoLogin_LoginScreenLayout_UI::logInChosenAccount() {
    // Tested before the gate, so that a press without a choice does not take it when no request
    // will follow.
    if (_chosenAccount.empty()) return TipsLayer("未选择账号");
    if (!takeRequestGate()) return;
    // createLoginSuccessfulLayout later reads this for the name in the banner.
    _loginAccount = _chosenAccount;
    // The body is the stored session and the server's number with a colon between them: session
    // "abc" on server 3 gives "abc:3".
    sendLoginRequest(SessionLogin, sessionOfAccount(_chosenAccount) + ":" + std::to_string(g_serverID));
}

void ZuvoLogin_LoginScreenLayout_UI::dropDownArrow(const Canvas& c, const std::string& windowName, const char* sound) {
    const Canvas arrow =
        c.in(c.panel("downBtnLayout", {.at = {0.84f, 0.485f}, .height = 0.08f, .width = 0.08f, .z = 3, .sound = sound},
                     [this, windowName] { downBtnTouch(windowName); }));
    arrow.picture("downBtn", frame("downBtn"), {.at = arrow.middle(), .height = 0.021f, .z = 3});
}

// The accounts are read from storage at each opening, so a list opened after a deletion no longer
// holds the deleted one.
void ZuvoLogin_LoginScreenLayout_UI::downBtnTouch(const std::string& windowName) {
    _storedAccounts = storedAccounts();
    createDownLayout(windowName);
}

void ZuvoLogin_LoginScreenLayout_UI::createDownLayout(const std::string& windowName) {
    // The list is a child of the layer, not of the window that asked for it. It has to be removed
    // by its own name, and closing it leaves that window alone.
    const Canvas c = canvas().in(canvas().box(
        DropDown, {.at = {0.888f, 0.571f}, .height = 0.144f, .width = 0.575f, .anchor = {0.5f, 1}, .z = 9}));
    // Reaches far beyond the list, so that a touch beside the rows closes it.
    c.panel("myLayout", {.at = c.middle(), .height = 1.5f, .width = 3}, [this] { removeChild(DropDown); });
    const size_t count = _storedAccounts.size();
    // One account gives a picture 0.048 high, two give 0.096, and any other number, none included,
    // gives the three-row picture of 0.144, which is the height of the box.
    const float rows = count == 1 || count == 2 ? float(count) : 3;
    c.picture("downprompt",
              frame(count == 1   ? "downOne"
                    : count == 2 ? "downTwo"
                                 : "downThree"),
              {.at = {0.287f, 0.144f}, .height = RowHeight * rows, .anchor = {0.5f, 1}, .z = 4});

    for (size_t i = 0; i < count; ++i) {
        const std::string& account = _storedAccounts[i];
        // The first row's middle lies half a row below the top of the box, 0.144 - 0.024 = 0.12;
        // the next two follow at 0.072 and 0.024.
        const float y = 0.12f - float(i) * RowHeight;
        // Account and window name are captured as copies, because the touch comes long after this
        // method has returned and `_storedAccounts` may have been filled again by then.
        const auto choose = [this, account, windowName] {
            // In the chooser the account becomes the chosen one. In a form with a phone field it
            // is only typed in for the player, who still has to log in there.
            if (windowName == AccountsWindow) showChosenAccount(account);
            if (TextField* const phone = find<TextField>(windowName + "/accountEditBox")) phone->setText(account);
            removeChild(DropDown);
        };
        c.in(c.panel("phoneLabel" + std::to_string(i), {.at = {0.25f, y}, .height = 0.045f, .width = 0.5f, .z = 5},
                     choose))
            .text("phoneLabel", account,
                  {.at = {0.031f, 0.0225f},
                   .height = TextHeight,
                   .anchor = Left,
                   .z = 5,
                   .color = Black,
                   .shrink = 0.46f});
        c.in(c.panel("deleteBtn" + std::to_string(i), {.at = {0.549f, y}, .height = 0.045f, .width = 0.056f, .z = 5},
                     [this, account] {
                         // The question window gets no argument; confirmDeleteTouch learns from
                         // this member which account is meant.
                         _accountToDelete = account;
                         createDeleteLayout();
                     }))
            .picture("deleteBtn", frame("deleteBtn"), {.at = {0.028f, 0.0225f}, .height = 0.028f, .z = 5});
    }
}

// --- Deleting -----------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createDeleteLayout() {
    AudioMgr::playEffect(Sounds::ShowWindow);
    // At z 10 the question lies above the drop-down at 9, which stays open behind it until the
    // player answers.
    const Canvas c = openWindow({.name = DeleteWindow, .z = 10, .modal = false});
    warning(c, "是否确认删除该账号？删除后登录记录不会保存。", 0.04f, {186, 30, 34});
    panels::titledButton(c, "btn1", frame("okBtn"), getStartLanTextByCode("gui_Repeat_Entry_Cancel"),
                         {.at = {0.34f, 0.194f}, .height = 0.096f, .z = 2, .sound = Sounds::Click},
                         [this] { cancelDeleteTouch(); });
    panels::titledButton(c, "btn2", frame("okBtn"), panels::okText(),
                         {.at = {0.789f, 0.194f}, .height = 0.096f, .z = 2, .sound = Sounds::Click, .costly = true},
                         [this] { confirmDeleteTouch(); });
}

// Closes the list along with the question. confirmDeleteTouch ends here too, so a list that still
// shows the deleted account does not stay open.
void ZuvoLogin_LoginScreenLayout_UI::cancelDeleteTouch() {
    removeChild(DeleteWindow);
    removeChild(DropDown);
}

void ZuvoLogin_LoginScreenLayout_UI::confirmDeleteTouch() {
    if (!_accountToDelete.empty()) {
        // The comparisons need the account's name, so they come before the exchange below empties
        // the member. Clearing the choice keeps the chooser from offering an account whose session
        // is being forgotten.
        if (_accountToDelete == _chosenAccount || _accountToDelete == getRecentlyLoginAccount()) showChosenAccount("");
        // The exchange hands the name over and leaves the member empty, so a second confirmation
        // would find nothing to forget.
        forgetAccount(std::exchange(_accountToDelete, {}));
    }
    cancelDeleteTouch();
}

// --- Refusals -----------------------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createSameAccountLoginTipLayout(int kind) {
    const Canvas c = openWindow({.name = SameAccountWindow, .z = 9, .modal = false});
    warning(c, "此账号仍在登录状态，请稍后重试。如果您认为账号可能被盗，请联系客服。", 0.044f, Black);
    // `kind` is captured by value, as the press comes after this method has returned. Any kind but
    // 2 just closes the notice and leaves what lies beneath.
    panels::titledButton(c, "btn1", frame("okBtn"), panels::Understood,
                         {.at = {Middle, 0.174f}, .height = 0.096f, .z = 2}, [this, kind] {
                             removeChild(SameAccountWindow);
                             if (kind == 2) createMainLayout();
                         });
}

void ZuvoLogin_LoginScreenLayout_UI::createPrompt3Layout(int type) {
    constexpr float X = 0.501f;
    AudioMgr::playEffect(Sounds::ShowWindow);
    // Smaller than the default frame of 1.127 by 0.752, which is why the contents are centred on
    // their own X here.
    const Canvas c = openWindow({.name = PlayTimeWindow, .modal = false, .size = {1.023f, 0.682f}});
    c.text("titleLabel", panels::warningTitle(), {.at = {X, 0.585f}, .height = 0.052f, .z = 2, .color = Black});
    panels::playTimeText(c, {X, 0.455f});
    panels::titledButton(c, "btn1", frame("normalBtn"), panels::Understood,
                         {.at = {X, 0.174f}, .height = 0.096f, .z = 2, .sound = Sounds::ShowWindow},
                         [this, type] { enterGameTipTouch(type); });
}

void ZuvoLogin_LoginScreenLayout_UI::enterGameTipTouch(int choice) {
    removeChild(PlayTimeWindow);
    // For any other value the notice is just closed and no LogOut is sent, so the player stays
    // logged in.
    if (choice != 1) return;
    createChangeAccountLayout();
    sendLoginRequest(LogOut, "");
}

// --- Logged in, and switching -------------------------------------------------------------------------------------

void ZuvoLogin_LoginScreenLayout_UI::createLoginSuccessfulLayout() {
    // A banner from an earlier login may still be in its animation; without this there would be
    // two of the same name.
    removeChild(Banner);
    ConnectionMgr::getInstance()->setStateLogged();
    Layout& banner = canvas().box(Banner, {.at = {0.888f, 1.05f}, .height = 0.059f, .width = 0.692f, .z = 1});
    const Canvas c = canvas().in(banner);
    c.picture("base", frame("promptWhiteBase"), {.at = {0.346f, 0.029f}, .height = 0.059f, .z = 2});

    // `_loginAccount` is empty if no account was named for this login; the most recent one on the
    // device then stands in.
    const std::string account = _loginAccount.empty() ? getRecentlyLoginAccount() : _loginAccount;
    Label& text = c.text("textLabel", account + "，" + getStartLanTextByCode("gui_Login_Float_Login_Success"),
                         {.at = {0.28f, 0.029f}, .height = 0.029f, .z = 3, .shrink = 0.49f});
    // Only the account at the start of the line is stressed. An account of eleven digits gives the
    // range {0, 11}, and the comma and the message after it keep their colour.
    panels::stress(text, {{0, utils::strLen(account)}}, panels::DarkRed, text.letterCount());

    c.picture("icon", frame("switchIcon"), {.at = {0.549f, 0.029f}, .height = 0.022f, .z = 3});
    c.in(c.panel("labelLayout", {.at = {0.6f, 0.029f}, .height = 0.059f, .width = 0.158f, .z = 9},
                 [this] { switchFromBanner(); }))
        .text("exchangeAccountLab", getStartLanTextByCode("gui_Login_Float_Btn_Switch_Account"),
              {.at = {0.0935f, 0.029f}, .height = 0.022f, .z = 2, .color = panels::DarkRed, .shrink = 0.105f});
    sucLayoutAction(banner);
}

// The banner starts above the visible place at 1.05, slides down to 0.95 in one second, stays for
// two, then rises and fades in one more and removes itself. Its switch label can thus be touched
// for about four seconds.
void ZuvoLogin_LoginScreenLayout_UI::sucLayoutAction(Node& banner) {
    const Canvas c = canvas();
    banner.runAction(sequence(moveTo(1, c.point({0.888f, 0.95f})), delay(2),
                              spawn(moveTo(1, c.point({0.888f, 1.05f})), fadeOut(1)), removeSelf()));
}

void ZuvoLogin_LoginScreenLayout_UI::createExchangeAccountBtnLayout() {
    removeChild(SwitchButton);
    const Canvas c =
        canvas().in(canvas().box(SwitchButton, {.at = {1.7f, 0.92f}, .height = 0.1f, .width = 0.08f, .z = 1}));
    c.button("exchangeBtn", "zuvoIcon.png", {.at = c.middle(), .height = 0.078f, .z = 1}, [this] { switchAccount(); });
}

// A platform player goes back to the main window, as there is no stored account to pick; others
// get the chooser, and the begin button is withdrawn. Notices about the login that is being left
// are removed at the end.
void ZuvoLogin_LoginScreenLayout_UI::switchFromBanner() {
    closeLayoutTouch(Banner);
    if (isLoginWithThirdParty()) {
        createMainLayout();
    } else {
        createChangeAccountLayout();
        withdrawBeginButton();
    }
    sendLoginRequest(LogOut, "");
    thirdPartyLoginOut();
    removeChild(SameAccountWindow);
    removeChild(PlayTimeWindow);
}

void ZuvoLogin_LoginScreenLayout_UI::switchAccount() {
    closeLayoutTouch(SwitchButton);
    closeLayoutTouch(Banner);
    withdrawBeginButton();
    sendLoginRequest(LogOut, "");
    thirdPartyLoginOut();
    // Takes back the logged-in state that createLoginSuccessfulLayout has set on the connection.
    ConnectionMgr::getInstance()->setStateConnected();
    isLoginWithThirdParty() ? createMainLayout() : createChangeAccountLayout();
}

// The button belongs to the loading bar of the running scene, not to this layer, hence the search
// from the scene. `g_login_success` is cleared only together with the button; where there is none,
// it keeps its value.
void ZuvoLogin_LoginScreenLayout_UI::withdrawBeginButton() {
    Node* const button = runningScene()->find("loadingBarLayout/beginBtnLayout");
    if (!button) return;
    button->removeFromParent();
    g_login_success = false;
}
