// The start screen: the game's title picture, the bar of a download, the announcements, and the button that begins
// the game. It shows what the login scene tells it.
#pragma once

#include <cstdint>

#include "data/LanguageTexts.h"
#include "frame/windows/BaseLayout.h"
#include "frame/windows/Canvas.h"

struct noticeBtnContentInfo;

class SingleLoadingBarLayout_UI : public BaseLayout {
  public:
    static std::shared_ptr<SingleLoadingBarLayout_UI> create() { return make<SingleLoadingBarLayout_UI>(); }
    bool init() override;
    void update(float seconds) override;

    void createBeginBtn();      // its press raises `g_beginBtnTouch`
    void createNoticeWindow();  // closing it opens the login

    // Nothing happens without `show`. Whoever declines the update leaves the game.
    void needUpdateWindow(bool show, std::int64_t size, std::function<void()> onConfirm);
    void clientExpiredWindow(bool show);
    void maintainWindow(bool show, const std::string& timeText);

    // How far the download has come.
    int fileCount = 100;
    int filesDone = 0;
    std::int64_t downloadedBytes = 0;
    std::int64_t downloadSize = 0;
    bool downloading = false;
    Node* barLayout = nullptr;
    void startDownloadResources();

    // --- Not on the way in ----------------------------------------------------------------------------------------
    static void detectServerOpen();
    static void loginWithThirdParty();
    static void showThirdPartyLoginLayout();
    void showStartGame();
    void showLoginLayout();
    void createLoginIconBtn();
    void loginBtnTouch(int) {}
    static bool detectFileMD5(const std::string& name, const std::string& md5);  // of the downloaded copy
    void cleanLoad();
    static void loadLabelCallback(Label* label);
    static void loadingBarCutInAction(Node* node);
    static void loadingBarCutOutAction(Node* node);
    void refreshLoadingBar();  // shows off the bar and the three windows
    void spineDuangAction(Node* placeholder, float delay, const std::string& skeleton, float,
                          const std::string& animation, Vec2 position);

  private:
    Canvas canvas();
    void loadFixedResources();
    std::string getLanTextByCodeBeforeLogin(const std::string& key) const;
    static std::string figureOfLanguage(const std::string& stem);
    void popupLoadingPage();

    void createLoadingBarLayout(float percent, bool showDownload, std::int64_t downloaded, std::int64_t total,
                                float speed);
    std::string storageText(std::int64_t downloaded, std::int64_t total) const;
    void downloadTimeCount(float seconds);
    void showDownload(int percent);
    void showPercent(int percent);

    void createBeginLayout();
    void adviceLayoutAction(Node* cover);
    void createSceneLayout();
    void createSmallPrint(const Canvas& c) const;
    void logoSpineAction(Node* scene);
    static void duangduangAction(Node* node, float delay, std::function<void()> then = {});

    Layout& createRadioBtn(const Canvas& c, int index, const std::string& text);
    static void showNotice(const Canvas& c, const noticeBtnContentInfo& notice);

    bool domestic = false;
    bool loginLayerShown = false;
    RefList<descriptionClassWithKey> startTexts;
    int selectedNotice = 0;

    int lastShownPercent = 0;
    float downloadSpeed = 0;  // kilobytes a second, since the download began
    float downloadElapsed = 0;
    float sinceLastSample = 0;
};
