// The start screen with its windows, the notices about the account, and the languages.
#include "account/AntiAddictionLayout_UI.h"
#include "account/Panels.h"
#include "desktop/Gallery.h"
#include "frame/basics/Later.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "frame/services/Pictures.h"
#include "frame/windows/Popups.h"
#include "login/LanguageLayout.h"
#include "login/LoginQarvLayout.h"
#include "login/LoginScene.h"
#include "login/ResourceList.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "login/changeLanguageScene.h"
#include "login/notices/FitAgeTips.h"
#include "login/notices/GameInfoLayout.h"
#include "login/notices/OutTimeWindowLayout.h"
#include "login/notices/RepeatLoginLayout_UI.h"
#include "login/notices/WarnScene.h"
#include "net/Inbox.h"
#include "net/LinkConfig.h"
#include "net/Message.h"

namespace {

using StartScreen = SingleLoadingBarLayout_UI;

// Adds the start screen to a scene that is not yet running and hides its loading bar. Both
// startScreen and loginScene build on it; the first uses the returned reference to show a window,
// the second needs just the screen behind the login's own windows.
StartScreen& addStartScreen(Scene& scene) {
    const Canvas c(scene);
    StartScreen& screen = c.put("loadingBarLayout", StartScreen::create(), {.at = c.middle()});
    screen.barLayout->setVisible(false);
    return screen;
}

// On a scene of its own, where no login goes on.
gallery::Opener startScreen(std::function<void(StartScreen&)> show) {
    // The function is captured by value, because the table's temporaries are gone by the time the
    // opener runs. The local pointer holds the scene until show has finished with the screen.
    return [show] {
        const std::shared_ptr<Scene> scene = Scene::create();
        StartScreen& screen = addStartScreen(*scene);
        director::replaceScene(scene);
        show(screen);
    };
}

// Makes an opener whose window waits for the connection: show is run by the event and not by the
// opener itself.
gallery::Opener loginScene(std::function<void(LoginScene&)> show) {
    return [show] {
        const std::shared_ptr<LoginScene> scene = LoginScene::createScene(LoginScene::TipsOnly);
        addStartScreen(*scene);
        // Listening starts before the scene is handed to the director, so an early event is not
        // missed. The lambda takes a raw pointer because the scene holds the listener; a shared
        // pointer in it would make the scene own itself and keep it from being freed. The event's
        // name has to be spelled exactly as it is here.
        scene->listen("WsFirtConnectSuccess", [raw = scene.get(), show](const EventData&) { show(*raw); });
        director::replaceScene(scene);
    };
}

// Takes a pointer to a member function, so one opener serves four notices that differ in the build
// step alone. The content is built before the holder is shown. The parentheses around the member
// access are required, since a call binds more tightly than the pointer-to-member operator.
gallery::Opener notice(void (AntiAddictionLayout_UI::*build)()) {
    return [build] {
        const auto holder = AntiAddictionLayout_UI::create();
        ((*holder).*build)();
        gallery::showOverShield(holder, "AntiAddictionLayout_UI");
    };
}

// Makes a download that seems to be under way. The counts are written after
// startDownloadResources, so they stand whatever that call sets: 3 of 5 files, and 8,000,000 of
// 12,943,360 bytes, which is about 62 per cent.
void showDownload(StartScreen& screen) {
    screen.downloadSize = 12'943'360;
    screen.startDownloadResources();
    screen.fileCount = 5;
    screen.filesDone = 3;
    screen.downloadedBytes = 8'000'000;
}

// The text is looked up when the connection event arrives, not when the table is built, so it
// follows the language in force by then.
void showOldVersion(LoginScene& scene) {
    scene.showVersionCodeNotMatched(getLanTextByCode("gui_Downloading_Label_Client_Out_Of_Date"));
}

void showNoServer(LoginScene& scene) {
    scene.popupCommonTipsWindow(getStartLanTextByCode("gui_No_Available_Server"), panels::warningTitle(),
                                panels::okText(), {});
}

// The gallery has skipped the start-up, which learns what there is to download.
void openLanguages() {
    const LinkConfig& link = linkConfig();
    // Host and port come from the link configuration, then area code and resource version follow
    // as two folders. The closing slash lets a file name be appended directly. It is set before
    // the request, so it is in place when the list arrives.
    AssetsMgr::getInstance()->_downloadUrl = "http://" + link.gateHost + ":" + std::to_string(link.filesPort) + "/" +
                                             g_areaCode + "/" + g_Res_versionCode + "/";
    sendLoginRequest(8, g_Res_versionCode);
    // Runs on with interval 0 and collects the replies. The vector lives inside the scheduled
    // lambda, which is mutable so that pieces survive from one run to the next.
    runningScene()->schedule("file list", 0, [pieces = std::vector<std::string>()](float) mutable {
        // The list comes in several replies of kind 81. After each one the whole list is read
        // again from what has been gathered, so after the third piece it covers three, and no
        // piece needs to be known as the last.
        takeReplies({{81, [&pieces](const Reply& piece) {
                          pieces.push_back(piece.text(1) + ":" + piece.text(2));
                          AssetsMgr::getInstance()->setAssetsInfo(readResourceList(pieces));
                      }}});
    });
    // The window opens at once, while the list may still be coming in.
    LanguageLayout::open();
}

// Late, or it would be fading when it is photographed.
void showAdvice() {
    // The running scene is asked for when the delay ends. A z-order of 1 << 30 puts the layout
    // over children with lower ones.
    utils::runInDelay([] { runningScene()->addChild(GameInfoLayout::create(), 1 << 30, "GameInfoLayout"); }, 0.6f);
}

// The flag is set before the check that may read it. The callback does nothing, as there is no
// start-up here to continue.
void askForLanguage() {
    g_isOverseas = 1;
    LanguageLayout::firstOpenCheck([] {});
}

// The functions passed by name or as lambdas fit the reference that startScreen or loginScene
// hands them. In the LoginScene entry the comma makes sure the atlas is loaded before the age
// banner is shown.
const gallery::Lines lines{
    {"SingleLoadingBarLayout_UI", startScreen([](StartScreen& s) { s.createBeginBtn(); }), "wait 0.6"},
    {"SingleLoadingBarLayout_UI/notices", startScreen([](StartScreen& s) { s.createNoticeWindow(); })},
    {"SingleLoadingBarLayout_UI/update", startScreen([](StartScreen& s) { s.needUpdateWindow(true, 12'943'360, {}); })},
    {"SingleLoadingBarLayout_UI/download", startScreen(showDownload), "wait 0.6"},
    {"SingleLoadingBarLayout_UI/expired", startScreen([](StartScreen& s) { s.clientExpiredWindow(true); })},
    {"SingleLoadingBarLayout_UI/maintenance", startScreen([](StartScreen& s) { s.maintainWindow(true, "14:00"); })},
    {"LoginScene", loginScene([](LoginScene& s) { loadAtlas("ageLimitList1"), s.showAgeBanner(); }), "wait 3"},
    {"LoginScene/noServer", loginScene(showNoServer)},
    {"LoginScene/outOfService", loginScene([](LoginScene& s) { s.showOutOfServerInfo(); })},
    {"LoginScene/noConnection", loginScene([](LoginScene& s) { s.showNoConnectionInfo(); })},
    {"LoginScene/queue", loginScene([](LoginScene& s) { s.popupInQueueWindow(12); })},
    {"LoginScene/queueFull", loginScene([](LoginScene& s) { s.popupQueueFullWindow(); })},
    {"LoginScene/registrationClosed", loginScene([](LoginScene& s) { s.popupMaxRegisterWindow(); })},
    {"LoginScene/version", loginScene(showOldVersion)},
    {"LoginQarvLayout", LoginQarvLayout::openLoginLayout},
    {"LanguageLayout", openLanguages},
    {"LanguageLayout/firstStart", askForLanguage},
    {"changeLanguageScene", [] { director::replaceScene(changeLanguageScene::create()); }},
    {"AntiAddictionLayout_UI", notice(&AntiAddictionLayout_UI::createAntiAddictionLayout)},
    {"AntiAddictionLayout_UI/child", notice(&AntiAddictionLayout_UI::createTipsWindowLayout)},
    {"AntiAddictionLayout_UI/repeatLogin", notice(&AntiAddictionLayout_UI::createRepeatLoginLayout)},
    {"AntiAddictionLayout_UI/deleted", notice(&AntiAddictionLayout_UI::deleteAccountSuccessCB)},
    {"OutTimeWindowLayout", gallery::overShield<OutTimeWindowLayout>()},
    {"FitAgeTips", [] { utils::popupLayout(FitAgeTips::create(), "fitAgeTipsWindow"); }},
    {"GameInfoLayout", showAdvice},
    {"DebugInfoLayout", [] { runningScene()->addChild(DebugInfoLayout::create(), 1 << 30, "DebugInfoLayout"); }},
    {"RepeatLoginLayout_UI", gallery::overShield<RepeatLoginLayout_UI>()},
    {"WarnLayout_UI", gallery::overShield<WarnLayout_UI>(480, 25)},
    {"WarnScene", [] { director::replaceScene(WarnScene::create()); }},
};

}  // namespace
