// The maker's own accounts: a layer over the start screen with all the windows in which a player logs in, by phone
// number or through a platform. It raises `g_login_success` when that is done.
#pragma once

#include "account/AccountRules.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

class Reply;

class ZuvoLogin_LoginScreenLayout_UI : public BaseLayout {
  public:
    using ThirdPartyLoginType = ::ThirdPartyLoginType;
    static std::shared_ptr<ZuvoLogin_LoginScreenLayout_UI> create() { return make<ZuvoLogin_LoginScreenLayout_UI>(); }
    bool init() override;
    void update(float) override;

    void loginWithRMID();  // with the stored session; without one the player chooses
    void outWayLoginEventTouch(int platformId);
    static std::vector<ThirdPartyLoginType> getLoginIconByPhone();

    static constexpr int ClientOutdated = 7;
    void serverErrorTips(int code);
    void TipsLayer(const std::string& text);

    // --- The windows ----------------------------------------------------------------------------------------------
    void createMainLayout();
    void createPassWordLoginLayout();
    void createCodeLoginLayout();
    void createRetrieveLayout();
    void createAuthenticationLayout();
    void createReadAgreementLayout();
    void createReadSecretLayout();
    void createChangeAccountLayout();
    void createDeleteLayout();
    void createSameAccountLoginTipLayout(int kind);  // 2: the chooser follows
    void createPrompt3Layout(int type);              // 1: the stored accounts follow
    void createLoginSuccessfulLayout();
    void createExchangeAccountBtnLayout();

  protected:
    void onEntered() override { scheduleUpdate(); }

  private:
    // --- What all windows share -----------------------------------------------------------------------------------
    struct Frame {
        std::string name;
        const char* background = "base1";
        int z = 1;
        bool modal = true;  // keeps touches from all below it, also beside it
        Size size{1.127f, 0.752f};
    };
    Canvas canvas();
    Canvas openWindow(const Frame& frame);
    Canvas openForm(const Frame& frame);  // in place of one of that name; its fields decide how its buttons look
    static void logo(const Canvas& c);
    static Button& confirmButton(const Canvas& c, const std::string& title, float y, Widget::Click click,
                                 float rest = 0);
    static void cornerButton(const Canvas& c, std::string name, const char* key, float x, Widget::Click click);
    Node& createShieldLayout(int n);
    void layoutAppear(Node& window);
    void layoutDisappear(Node* window);
    void closeLayoutTouch(const std::string& name);
    void tip(const char* key);

    void loadFixedResources();
    void sentToServerZero();
    bool takeRequestGate();  // false while a request is unanswered

    // --- Logging in -----------------------------------------------------------------------------------------------
    static constexpr const char* Unanswered = "automatic login";  // a timer, until the player does something else
    void consumeServerMsg();
    void onSessionLogin(const Reply& reply);
    void onRealName(const Reply& reply);
    void onCodeForReset(const Reply& reply);
    void onCodeForLogin(const Reply& reply);
    void onPhoneLogin(const Reply& reply);
    void onPasswordReset(const Reply& reply);
    void onChannelLogin(const Reply& reply);
    void verifyAndRestoreAccountInfo(const Reply& reply);
    void admit(bool hasRealName, int ageCode);
    void showAgeNotice(AgeGroup group);
    void completeLogin();
    void onThirdPartyLoginSuccess(const std::string& answer);
    static void sendStoredSession();
    void letPlayerChoose();

    // --- Forms ----------------------------------------------------------------------------------------------------
    TextField& editBox(const Canvas& c, const char* name, const char* hintKey, int length, Vec2 at, float width);
    void dropTypingShield();
    static TextField& textField(const Canvas& c, const char* name, const char* hintKey, int length, Vec2 at,
                                const char* areaName, float areaWidth);
    TextField& phoneRow(const Canvas& c, Vec2 at, float width);
    TextField& codeRow(const Canvas& c, Vec2 at, float width, std::function<void(Button&)> onGetCode);
    void dropDownArrow(const Canvas& c, const std::string& windowName, const char* sound = nullptr);
    void createAgreementRow(const Canvas& c, const TextField& code);
    void askForLoginCode(const std::string& phone, Button& button);
    void logInWithPassword(const std::string& phone, const std::string& password);
    void logInWithCode(const std::string& phone, const std::string& code);
    void resetPassword(const std::string& phone, const std::string& code, const std::string& password,
                       const std::string& repeated);
    void submitRealName(const std::string& name, const std::string& number);

    bool verifyPhoneCode(const std::string& phone, bool relaxed);
    void getTextFieldInfo();
    void getVerifyCodeCallBack(const std::string& phone, Button& button, int requestId);
    void judgeGettingCode(Button& button);
    void codeBtnTime();
    void timeOutUpdate(const std::string& windowName);
    void resumeCodeBtnStage(int requestId, const std::string& windowName);
    void cancelGetCodeTimeOut();
    void endCountdown();

    // --- Agreements -----------------------------------------------------------------------------------------------
    struct Document;
    void openDocument(const Document& document, bool& accepted, Widget::Click next);
    void closeDocument(const Document& document);
    void judgeAgreement(bool accepted);
    static void showTick(Button& box, bool ticked);

    // --- Stored accounts ------------------------------------------------------------------------------------------
    void showChosenAccount(const std::string& account);
    void getLabelStr();
    void logInChosenAccount();
    void downBtnTouch(const std::string& windowName);
    void createDownLayout(const std::string& windowName);
    void cancelDeleteTouch();
    void confirmDeleteTouch();
    void enterGameTipTouch(int choice);
    void sucLayoutAction(Node& banner);
    void switchFromBanner();
    void switchAccount();
    static void withdrawBeginButton();

    std::string _currentWindow = "mainLayout";
    bool _requestAllowed = true;
    int _requestGateFrames = 0;

    std::string _loginAccount;    // that is being logged in
    std::string _keptPhone;       // for the password window, while the player looks for the password
    std::string _codeLoginPhone;  // that the last code was asked for
    std::string _savedCode;       // for the code window, while the player reads the agreements
    bool _agreementRead = false;
    bool _privacyRead = false;
    bool _adultById = false;

    int _countdownElapsed = 0;
    std::vector<int> _pendingCodeRequests;

    std::vector<std::string> _storedAccounts;
    std::string _chosenAccount;
    std::string _accountToDelete;
};
