// Where the game starts: finds the server, brings the game's files up to date, lets the player log in, and hands over
// to the town.
#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "engine/network/Http.h"
#include "engine/stage/Director.h"
#include "frame/services/VerifiedDownload.h"

class Reply;
class SingleLoadingBarLayout_UI;
class ZuvoLogin_LoginScreenLayout_UI;

// A file that must be fetched.
struct FileMD5Sets {
    std::string fileName;
    std::string md5;
};

class LoginScene : public Scene {
  public:
    enum OpenType { Normal = 0, TipsOnly = 1 };  // the latter shows nothing but what its caller pops up
    static std::shared_ptr<LoginScene> createScene(int type);
    static int openType;

    bool init() override;
    void update(float) override;

    void openZuvoLogin();  // by way of the announcements
    // The channel's own login, or the account's with the stored session; nothing when that is there already.
    static void openAccountLogin(Node& scene);

    // --- Windows --------------------------------------------------------------------------------------------------
    // Without a button text it has no button; without a callback the button starts the game anew.
    void popupCommonTipsWindow(const std::string& message, const std::string& title, const std::string& buttonText,
                               std::function<void()> callback);
    void popupInQueueWindow(int position);
    void popupMaxRegisterWindow();
    void popupQueueFullWindow();
    void showVersionCodeNotMatched(const std::string& text);
    void showOutOfServerInfo();
    void showNoConnectionInfo();
    void showAgeBanner();

    // --- Not on the way in ----------------------------------------------------------------------------------------
    static void verifyAccount();
    void accountVerified() { _accountVerified = true; }
    static int detectConnection();
    static void bindToken(const std::string& text);  // "token,session"
    void secCheck() {}
    static void getSceneSize();
    void initStartGameLayout() {}
    void testLabelShown(const std::string& text, int row);

  protected:
    void onEnter() override;
    void onEntered() override;
    void onExit() override;

  private:
    static void tempBG();
    void showStartScreen();
    void onFirstConnect();
    void startHeartBeat();
    static void sentHeartBeatMsg(float);
    void offerBeginButton();
    void retryAfterQueue();
    void logIntoGame();
    void expectGameLogin();
    void backToLogin();
    void afterConfirmNotExist();
    void enterHub();

    void consumeServerMsg();
    void detectClientVerify(const std::string& status);
    void onGameLogin(const Reply& reply);
    void onChannelLogin(const Reply& reply);
    void onQueuePosition(const Reply& reply);
    void onServerBusy(const Reply& reply);
    bool isTurnedAway(const Reply& reply);
    void reportLogin(const Reply& reply);

    void fail(const std::string& message);  // a tips window whose button starts the game anew
    void showServiceInfo(const std::string& text);

    // --- The game's files -----------------------------------------------------------------------------------------
    void askGameGateForRes(const std::string& path);
    void onHttpRequestCompleted(const HttpReply& reply);
    void failForNoServer();
    void expectPiece();
    void onListPiece(const Reply& reply);
    void takeCompleteList();
    void parseAssetsInfo();
    void verifyInBackground(void (LoginScene::*then)(const std::vector<std::string>& badFiles));
    void startCheckAsset();
    void createVerifyingTips();
    void finishCheck(const std::vector<std::string>& badFiles);
    void listForDownload(const std::vector<std::string>& badFiles);
    void offerDownload();
    void resourcesReady();

    void resourceDownload();
    void onFileReceived(const std::string& name, size_t filesLeft);
    void endDownload();
    void watchDownload();
    void receivedAllGameResMD5(const std::vector<std::string>& badFiles);

    SingleLoadingBarLayout_UI* startScreen = nullptr;
    bool _tipsOnly = false;
    bool _accountVerified = false;
    bool _handedOver = false;
    bool _loginReported = false;
    bool retryLoginAfterQueue = false;
    int _framesInQueue = 0;

    HttpRequest _gateRequest;
    std::string resourceBaseUrl;
    std::string clientMd5Info;
    bool _filesAreCurrent = false;
    bool _loginOffered = false;
    std::vector<std::string> resourceInfoPieces;
    int expectedPieceCount = -1;
    AssetsMap assetMap;

    std::vector<FileMD5Sets> filesToDownload;
    std::int64_t downloadBytes = 0;
    std::int64_t receivedBytes = 0;
    int downloadAttempts = 0;
    VerifiedDownload::Failures downloadFailures;  // of all attempts
    bool restartRequired = false;
    bool downloadWaitPending = false;
    int downloadWaitFrames = 0;
    std::unique_ptr<VerifiedDownload> _download;
};
