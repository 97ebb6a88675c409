/*
 * Shows the start screen: the loading bar with its download figures, the begin button, and the
 * page that covers the scene once that button is pressed. The screen is driven by polling: other
 * code sets the counters filesDone, fileCount and downloadedBytes or raises global flags, and
 * update turns them into what is seen. During a download the percentage comes from bytes,
 * otherwise from files. The bar is rebuilt as a whole when a download starts, so its parts are
 * looked up by name.
 */
#include "login/SingleLoadingBarLayout_UI.h"

#include "account/Panels.h"
#include "engine/base/Log.h"
#include "engine/stage/Director.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/Language.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Touches.h"
#include "frame/globals/CustomEvents.h"
#include "frame/globals/Screens.h"
#include "frame/player/Activities.h"
#include "frame/services/AudioMgr.h"
#include "frame/services/Pictures.h"
#include "login/ResourceList.h"

namespace {

constexpr std::int64_t Megabyte = 1024 * 1024;
constexpr float SampleInterval = 1;
constexpr float BarLeft = 0.209f, BarY = 0.077f, BarWidth = 1.48f, BarHeight = 0.068f;
constexpr Color Bark{78, 27, 11};
constexpr int Dots = 3;

// Runs from 0.215 at 0 percent to 1.6825 at 100, just inside the bar's ends at 0.209 and 1.689.
Vec2 markerPlace(float percent) { return {0.215f + 0.014675f * percent, BarY}; }
// Rounds down, so 3 of 8 gives 37. Bytes fetched twice can exceed the total and are capped at 100;
// a total of 0 gives 0 instead of a division by zero.
int percentOf(std::int64_t part, std::int64_t whole) {
    return whole > 0 ? int(std::min(part, whole) * 100 / whole) : 0;
}

}  // namespace

bool SingleLoadingBarLayout_UI::init() {
    if (!BaseLayout::init()) return false;
    domestic = isDomesticChannel();
    // Must come before the layouts, whose labels read startTexts. Likewise the bar has to exist
    // before update is scheduled, as update uses barLayout.
    loadFixedResources();
    domestic ? createBeginLayout() : createSceneLayout();
    if (settings::getInt("loginTimes") == 0) {
        log::debug("211231该玩家第一次登入");
        settings::setText("accountType", "0");
    }
    AudioMgr::playBgm("bgm_mapOne1_full_tolvane.mp3");
    createLoadingBarLayout(0, false, 0, 0, 0);
    scheduleUpdate();
    log::debug("LoadResourceLayout_UI ... ");
    return true;
}

Canvas SingleLoadingBarLayout_UI::canvas() { return Canvas(*this).with({panels::Letters, 16}); }

void SingleLoadingBarLayout_UI::loadFixedResources() {
    // The defaulted parameter lets the same lambda be called directly now and serve as the
    // listener when the language changes.
    const auto loadAtlasesOfLanguage = [](const EventData& = {}) {
        for (const char* stem :
             {"LoadResourceLayout_BGLan", "NoticeLayout_UI_Lan", "LoadingResourcesLayout_Loading_Lan"})
            loadAtlas(inLanguage(stem));
    };
    for (const char* atlas : {"LoadResourceLayout_Sprite", "Temp_LoadResourceLayout", "Temp_LoadResourceLayout2",
                              "LoadResourceLayout_sprite_new", "GameLayout_newSprite", "NoticeLayout_UI_Sprite",
                              "LoadingResourcesLayout_Loading", "LoadResourceLayout_sprite_new2"})
        loadAtlas(atlas);
    loadAtlasesOfLanguage();
    listen(Events::LanguageChange, loadAtlasesOfLanguage);

    startTexts = readLanDesFromJsonWithKey(languageFile("startupText"));
    log::debug("20220117 %d", startTexts.size());
}

std::string SingleLoadingBarLayout_UI::getLanTextByCodeBeforeLogin(const std::string& key) const {
    const auto text = findBy(startTexts, &descriptionClassWithKey::ID, key);
    return text ? text->name : "未知";
}

// That of the first language where the player's has none.
std::string SingleLoadingBarLayout_UI::figureOfLanguage(const std::string& stem) {
    const std::string own = inLanguage(stem);
    // A figure needs both its files, so one of them alone does not count.
    return files::exists(own + ".json") && files::exists(own + ".atlas") ? own : stem + "0";
}

void SingleLoadingBarLayout_UI::update(float seconds) {
    // The flags are cleared as they are read, so each signal builds its part once and not again on
    // the next frame.
    if (std::exchange(g_loginSuccess, false)) createBeginBtn();
    if (std::exchange(g_login_createScene, false)) createSceneLayout();

    const int ofFiles = percentOf(filesDone, fileCount);
    // Held at 99 while downloading. If the bytes reached 100 before the last file was counted,
    // lastShownPercent would already be 100 when ofFiles gets there, and the comparison below
    // would return before the bar is hidden.
    const int percent = downloading ? std::min(percentOf(downloadedBytes, downloadSize), 99) : ofFiles;
    if (downloading) {
        downloadTimeCount(seconds);
        showDownload(percent);
    }
    if (ofFiles == lastShownPercent) return;
    if (filesDone != 0) showPercent(percent);
    if (filesDone < fileCount) return;
    downloading = false;
    barLayout->setVisible(false);
    removeChild("loadLabel");
}

// --- The bar ------------------------------------------------------------------------------------------------------

void SingleLoadingBarLayout_UI::startDownloadResources() {
    createLoadingBarLayout(1, true, 0, downloadSize, 0);
    downloading = true;
    downloadSpeed = downloadElapsed = sinceLastSample = 0;
    // Equal to the share of files at the start, so the bar is left alone until finished files make
    // up a whole percent.
    lastShownPercent = 0;
}

void SingleLoadingBarLayout_UI::createLoadingBarLayout(float percent, bool showDownload, std::int64_t downloaded,
                                                       std::int64_t total, float speed) {
    constexpr float Middle = BarLeft + BarWidth / 2, TextY = 0.154f;
    removeChild("LoadingBarLayout");
    barLayout = &canvas().box("LoadingBarLayout", {.z = 2});
    const Canvas c = canvas().in(*barLayout);
    const Canvas::Spec rod{.at = {Middle, BarY}, .height = 0.086f, .width = BarWidth + 0.02f, .z = 1};
    c.picture("baseSpr", "LoadResourceLayout_loadingBase22.png", rod);
    c.picture("boxSpr", "LoadResourceLayout_loadingBox22.png", rod).setZ(5);
    // Fully transparent: what the player sees filling up is the clipped animation below.
    c.bar("loading", "LoadResourceLayout_loadingBar.png", 0,
          {.at = rod.at, .height = BarHeight, .width = BarWidth, .z = 2, .opacity = 0});
    // A window onto an animation laid out for the full bar. Widening the box uncovers more of it:
    // 50 percent gives a width of 0.74 out of 1.48.
    Layout& fill = c.box(
        "loadSv",
        {.at = {BarLeft, BarY}, .height = BarHeight, .width = BarWidth * percent / 100, .anchor = {0, 0.5f}, .z = 3});
    fill.setClipping(true);
    c.in(fill).figure("rodAnimation", "LoginLayout_progress", "normal",
                      {.at = {BarWidth / 2, BarHeight / 2}, .height = 0.1429f});
    c.picture("juiceSpr", "LoadResourceLayout_juice.png", {.at = {0.135f, 0.1f}, .height = 0.16f, .z = 9});
    c.picture("lemonSpr", "LoadResourceLayout_lemon.png", {.at = markerPlace(percent), .height = 0.077f, .z = 9});
    c.picture("maskBaseSpr", "LoadResourceLayout_loadingBigMask.png",
              {.at = {0.889f, TextY}, .height = 0.0555f, .z = 2});

    // The percentage hangs on this layout and not on barLayout, so it has to be removed
    // separately. It stays hidden until showPercent has a figure.
    removeChild("loadLabel");
    canvas().text("loadLabel", "0%",
                  {.at = {0.2855f, BarY},
                   .height = 0.0385f,
                   .z = 10,
                   .hidden = true,
                   .font = {nullptr, 10},
                   .outline = {1, Bark}});

    if (!showDownload) {
        c.text("readyLabel", getLanTextByCodeBeforeLogin("gui_Downloading_Label_Please_Wait"),
               {.at = {0.889f, TextY}, .height = 0.0325f, .z = 4});
        return;
    }
    c.text("storageLabel", storageText(downloaded, total),
           {.at = {0.66f, TextY}, .height = 0.0325f, .anchor = {0, 0.5f}, .z = 4});
    c.text("speedLabel",
           getLanTextByCodeBeforeLogin("gui_Downloading_Label_Speed") + ":" + std::to_string(int(speed)) + "Kb/s",
           {.at = {0.93f, TextY}, .height = 0.0325f, .anchor = {0, 0.5f}, .z = 4});
}

std::string SingleLoadingBarLayout_UI::storageText(std::int64_t downloaded, std::int64_t total) const {
    // Whole megabytes, rounded down: 3500000 of 12940000 bytes reads "3/12M".
    return getLanTextByCodeBeforeLogin("gui_Downloading_Label_Progress") + ":" + std::to_string(downloaded / Megabyte) +
           "/" + std::to_string(total / Megabyte) + "M";
}

// The speed is the average since the download began, renewed about once a second so that the
// figure stays readable. Subtracting the interval keeps the rest: 1.02 seconds leave 0.02 for the
// next sample. With 6144 kilobytes after 4 seconds the speed is 1536, shown as "1M/s". By the
// first sample more than a second has passed, so the divisor is not zero.
void SingleLoadingBarLayout_UI::downloadTimeCount(float seconds) {
    downloadElapsed += seconds;
    sinceLastSample += seconds;
    if (sinceLastSample <= SampleInterval) return;
    sinceLastSample -= SampleInterval;
    downloadSpeed = float(downloadedBytes / 1024) / downloadElapsed;
}

void SingleLoadingBarLayout_UI::showDownload(int percent) {
    barLayout->child("lemonSpr")->setPosition(canvas().point(markerPlace(float(percent))));
    Label* const storage = barLayout->child<Label>("storageLabel");
    Label* const speed = barLayout->child<Label>("speedLabel");
    // Both labels exist only in a bar that was built with showDownload.
    if (!storage || !speed) return;
    storage->setText(storageText(downloadedBytes, downloadSize));
    speed->setText(getLanTextByCodeBeforeLogin("gui_Downloading_Label_Speed") + ":" + downloadSpeedText(downloadSpeed));
}

void SingleLoadingBarLayout_UI::showPercent(int percent) {
    lastShownPercent = percent;
    barLayout->setVisible(true);
    barLayout->child<LoadingBar>("loading")->setPercent(float(percent));
    // The same formula as in createLoadingBarLayout; the two must change together, or the fill
    // jumps at the first update.
    barLayout->child("loadSv")->setContentSize(canvas().size(BarWidth * float(percent) / 100, BarHeight));
    if (ScrollView* const stars = child<ScrollView>("loadSv")) {
        stars->setVisible(true);
        stars->jumpTo(float(100 - percent + 3), 0);
    }
    if (Label* const label = child<Label>("loadLabel")) {
        label->setText(std::to_string(percent) + "%");
        label->setVisible(true);
    }
}

// --- Beginning ----------------------------------------------------------------------------------------------------

void SingleLoadingBarLayout_UI::createBeginBtn() {
    removeChild("beginBtnLayout");
    Layout& button =
        canvas().panel("beginBtnLayout", {.at = {0.889f, 0.204f}, .height = 0.13f, .width = 0.388f, .z = 99999},
                       [] { AudioMgr::playEffect("se_mainLoadingButton_StartGame_tolvane.mp3"); });
    canvas().in(button).figure("rodAnimation", figureOfLanguage("LoginLayout_start_Lan"), "normal",
                               {.at = {0.194f, 0}, .height = 0.13f});
    button.onPress([this, &button](Press press, const Touch&) {
        // Shrinks under the finger; the action itself waits for the end of the press.
        if (press == Press::Began) return button.runAction(scaleTo(0.1f, 0.9f));
        // A press also ends when the button is taken away from under the finger.
        if (press == Press::Moved || !button.isShown() || !button.isTouchEnabled()) return;
        g_beginBtnTouch = true;
        // Set before the page fades in, so that a quick second tap does not open another one.
        limitClick(&button, 3);
        popupLoadingPage();
        button.runAction(fadeOut(0.5f));
    });
}

void SingleLoadingBarLayout_UI::popupLoadingPage() {
    // Put on the running scene instead of this layout, so that it covers whatever else the scene
    // shows.
    const Canvas scene(*runningScene());
    // Turns the safe area into canvas units: 1200 wide with a unit of 600 becomes 2.
    const Size size = getSafeSize() * (1 / scene.unit());
    Layout& page =
        scene.box("loadingPage",
                  {.at = scene.middle(), .height = size.height, .width = size.width, .z = 999999999, .opacity = 0});
    page.runAction(fadeIn(0.5f));

    const Canvas c = scene.in(page);
    c.shade(138).setName("mask");
    c.picture("loading", languagePicture("LoadResourceLayout_loadingTxt_Lan"),
              {.at = {size.width - 0.246f, 0.043f}, .height = 0.068f});
    std::vector<Node*> dots;
    for (int i = 0; i < Dots; ++i)
        dots.push_back(&c.picture("round" + std::to_string(i + 1), "LoadResourceLayout_round.png",
                                  {.at = {size.width - 0.118f + float(i) * 0.035f, 0.044f}, .height = 0.03f}));
    // Steps through none, one, two and three dots, then starts over: four ticks of half a second,
    // so two seconds a round. The timer belongs to the page that also owns the dots, so the stored
    // pointers are used only while the page exists.
    page.schedule("dots", 0.5f, [dots, dotStep = 0](float) mutable {
        for (int i = 0; i < Dots; ++i) dots[size_t(i)]->setVisible(i < dotStep);
        dotStep = (dotStep + 1) % (Dots + 1);
    });
}
