/*
 * Builds the language chooser and, inside it, the window that downloads a language's files. Both
 * ways in, open and firstOpenCheck, go through popup, which sets _fromSettings before the content
 * is built because the layout depends on it. Tapping a row only moves _selected; confirm then
 * either switches to that code and closes, or opens the download window when the files aren't
 * there. A finished download leads back to the chooser, so the player confirms once more before
 * the language changes.
 */
#include "login/LanguageLayout.h"

#include "data/LanguageTexts.h"
#include "engine/base/Log.h"
#include "frame/basics/Later.h"
#include "frame/basics/Placing.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "frame/globals/CustomEvents.h"
#include "frame/player/Activities.h"
#include "frame/services/Pictures.h"
#include "frame/services/Scenes.h"
#include "frame/windows/Labels.h"
#include "frame/windows/Popups.h"
#include "login/LoginScene.h"
#include "login/changeLanguageScene.h"

namespace {

// The index is the language code that _selected, the row names and the calls to AssetsMgr share.
// Reordering the entries would change what a code means, so a new language belongs at the end.
constexpr const char* Languages[] = {"简体中文", "繁體（港澳）", "日本語", "English", "한국어", "繁體（台灣）"};
constexpr int LanguageCount = int(std::size(Languages));

constexpr const char* DownloadWindow = "downloadWindowLayout";
constexpr float RowWidth = 0.539f, RowHeight = 0.073f, ListMargin = 0.015f;
constexpr Color Brown{118, 78, 51}, Orange{228, 113, 63}, Unselected{233, 150, 95};

void title(const Canvas& c, const char* key, Vec2 at) {
    c.text("title", getStartLanTextByCode(key),
           {.at = at,
            .height = 0.084f,
            .anchor = {0, 0.5f},
            .font = Fonts::Round,
            .outline = {2, {164, 80, 25}},
            .shrink = 0.6f});
}

// A code outside the table gives an empty name instead of a read past the array.
std::string nameOfLanguage(int code) { return code >= 0 && code < LanguageCount ? Languages[code] : ""; }

}  // namespace

// The language in use is preselected. The content is left to popup, because _fromSettings is set
// only after create has returned.
bool LanguageLayout::init() {
    if (!BaseLayout::init()) return false;
    loadAtlas("LanguageLayout_Sprite0");
    _selected = AssetsMgr::getInstance()->_usingLanCode;
    return true;
}

void LanguageLayout::onExit() {
    // Both endings of a download remove the window, so finding it here means that one may still be
    // running.
    if (child(DownloadWindow)) AssetsMgr::getInstance()->cancelDownload();
    BaseLayout::onExit();
}

// The reference outlives the local pointer, so it relies on popupLayout keeping the chooser.
LanguageLayout& LanguageLayout::popup(bool fromSettings) {
    const std::shared_ptr<LanguageLayout> chooser = create();
    chooser->_fromSettings = fromSettings;
    chooser->createContent();
    utils::popupLayout(chooser, "LanguageLayout");
    return *chooser;
}

void LanguageLayout::open() {
    if (runningScene()) popup(true);
}

void LanguageLayout::firstOpenCheck(std::function<void()> continuation) {
    // One of these conditions is enough to skip the question. The continuation then runs before
    // this call returns, so callers must be ready for that.
    if (!g_isOverseas || !AssetsMgr::getInstance()->isFirstOpenGame() || !runningScene()) return continuation();
    // closeLayout runs the continuation later, whether the player confirmed or just closed the
    // chooser.
    popup(false)._afterClose = std::move(continuation);
}

// --- Choosing -----------------------------------------------------------------------------------------------------

void LanguageLayout::createContent() {
    const Canvas window(*this);
    const Canvas c = window.in(window.box("content", {}));
    c.shade(0);
    c.picture("bg", "LanguageLayout_bg.png", {.at = c.middle(), .height = 0.654f});
    // Passing false leaves the language as it is and doesn't mark the game as opened.
    c.button("closeBtn", "LanguageLayout_closeBtn.png", {.at = {1.205f, 0.785f}, .height = 0.108f},
             [this] { closeLayout({}, false); });
    title(c, "gui_LanguageSetting", {0.585f, 0.768f});

    // _selected is still the language in use here. The question isn't rebuilt when a row is
    // tapped, so it goes on naming that one.
    const std::string inUse = nameOfLanguage(_selected);
    const std::string question = filledText(getStartLanTextByCode("gui_LanguageLayout_Tips"), {{"{{lanName}}", inUse}});
    Label& subTitle = c.text("subTitle", question,
                             {.at = {0.889f, 0.645f},
                              .height = 0.046f,
                              .hidden = _fromSettings,
                              .font = Fonts::Round,
                              .color = Brown,
                              .align = Align::Center,
                              .wrap = 0.6f});
    utils::searchAndChangeColor(&subTitle, inUse, Orange);
    for (const char* bracket : {"【", "】"}) utils::searchAndSetColor(&subTitle, bracket, Orange);

    // The lower edge stays at 0.308: the centre is 0.496 for the tall list and 0.446 for the short
    // one. The tall list reaches up to 0.684, over the place of the question, which is hidden in
    // that case.
    const float listHeight = _fromSettings ? 0.376f : 0.276f;
    const Canvas::Spec list{.at = {0.889f, 0.308f + listHeight / 2}, .height = listHeight, .width = RowWidth};
    c.picture("contentBg", "LanguageLayout_contentBg.png", list);
    ScrollView& view = c.scroll("sv", list);
    // Six rows and two margins make 6 * 0.073 + 2 * 0.015 = 0.468, more than either list height,
    // so the list scrolls in both forms.
    view.setInnerSize(c.size(RowWidth, LanguageCount * RowHeight + 2 * ListMargin));
    for (int code = 0; code < LanguageCount; ++code) createItemLayout(c.in(view), code);
    updateItems();
    // Turns the code into a percentage of the scroll way: code 0 gives 0, code 3 gives 60 and code
    // 5 gives 100.
    if (!_fromSettings) view.jumpTo(0, 100.f * float(_selected) / (LanguageCount - 1));  // the short list would hide it

    c.button("confirmBtn", "LanguageLayout_confirmBtn.png", {.at = {0.889f, 0.252f}, .height = 0.077f},
             [this] { confirm(); });
    c.text("confirmLabel", getStartLanTextByCode("gui_BtnConfirm"),
           {.at = {0.889f, 0.256f}, .height = 0.058f, .font = Fonts::Round, .outline = {2, {143, 43, 0}}});
}

void LanguageLayout::createItemLayout(const Canvas& list, int code) {
    // y grows upwards, so code 0 gets the highest row. In a room 0.468 high its centre is 0.468 -
    // 0.015 - 0.0365 = 0.4165, and that of code 5 is 0.0515.
    const float y = list.room().height - ListMargin - (float(code) + 0.5f) * RowHeight;
    const Canvas c = list.in(list.panel(
        "item" + std::to_string(code), {.at = {RowWidth / 2, y}, .height = RowHeight, .width = RowWidth}, [this, code] {
            _selected = code;
            updateItems();
        }));
    c.picture("itemBg", "LanguageLayout_lanItemBg.png", {.at = c.middle(), .height = 0.053f});
    // The font follows the row's own code and not the language in use, since each name is written
    // in its own script.
    c.text("itemLabel", Languages[code],
           {.at = c.middle(), .height = 0.05f, .font = replaceFontByLanCode(Fonts::Plain, code).c_str()});
}

void LanguageLayout::updateItems() {
    for (int code = 0; code < LanguageCount; ++code) {
        // The path is put together from the names given in createContent and createItemLayout. The
        // result is dereferenced, so all rows must exist before the first call.
        const Node& row = *find("content/sv/item" + std::to_string(code));
        row.child("itemBg")->setVisible(code == _selected);
        row.child<Label>("itemLabel")->setTextColor(code == _selected ? White : Unselected);
    }
}

void LanguageLayout::confirm() {
    AssetsMgr& assets = *AssetsMgr::getInstance();
    // Nothing is switched yet; the chooser stays open beneath the download window.
    if (!assets.isLanFilesDownloaded(_selected)) return popupDownloadWindow(_selected);
    // The code must be set before closeLayout, which reloads the language tables.
    assets.setUsingLanCode(_selected);
    closeLayout({}, true);
}

// The tables are reloaded before the event goes out, so that its listeners find the new texts.
// With changed false, only the continuation and the closing are left.
void LanguageLayout::closeLayout(std::function<void()>, bool changed) {
    if (changed) {
        reloadI18nFiles();
        dispatchEvent(Events::LanguageChange);
        if (_fromSettings) {
            // Too soon after the last hub there is no new one; the transit scene waits for it.
            const std::shared_ptr<Scene> hub = scenes::createHub();
            director::replaceScene(hub ? hub : changeLanguageScene::create());
        } else {
            AssetsMgr::getInstance()->setAlreadyOpenedGame();
            if (auto* const login = dynamic_cast<LoginScene*>(runningScene())) login->initStartGameLayout();
        }
    }
    // The member is emptied before the call, so the continuation can't run twice even if it leads
    // back here.
    if (const auto continuation = std::exchange(_afterClose, {})) continuation();
    BaseLayout::closeLayout();
}

void LanguageLayout::reloadI18nFiles() { reloadLanguageTables(); }

// --- Fetching a language ------------------------------------------------------------------------------------------

void LanguageLayout::popupDownloadWindow(int code) {
    const Canvas chooser(*this);
    // onExit looks for this name to decide whether to cancel, and the callbacks of the download
    // remove the window by it.
    Layout& window = chooser.panel(DownloadWindow, {.z = 999});
    const Canvas c = chooser.in(window);
    c.picture("bg", "LanguageLayout_downloadWindow_bg.png", {.at = c.middle(), .height = 0.432f});
    // Gives up the download only; the chooser stays for another choice.
    c.button("closeBtn", "LanguageLayout_closeBtn.png", {.at = {1.265f, 0.675f}, .height = 0.108f}, [this] {
        AssetsMgr::getInstance()->cancelDownload();
        removeChild(DownloadWindow);
    });
    title(c, "gui_LanguagePackDownload", {0.53f, 0.658f});
    const Label& caption =
        c.text("progressTxt", getStartLanTextByCode("gui_Progress"),
               {.at = {0.57f, 0.51f}, .height = 0.035f, .anchor = {0, 0.5f}, .font = Fonts::Title, .color = Brown});
    Label& progress =
        c.text("progress", "0", {.at = {0, 0.51f}, .height = 0.049f, .anchor = {0, 0.5f}, .color = Orange});
    // The caption's width changes with the language, so the numbers are placed by its actual right
    // edge.
    utils::rightTo(&progress, &caption, 0.01f * c.unit());
    constexpr Vec2 Bar{0.889f, 0.45f};
    c.picture("progressBg", "LanguageLayout_downloadWindow_progressBg.png", {.at = Bar, .height = 0.036f, .z = 1});
    c.bar("progressBar", "LanguageLayout_downloadWindow_progressBar.png", 0, {.at = Bar, .height = 0.032f, .z = 2});
    c.picture("progressMask", "LanguageLayout_downloadWindow_progressMask.png", {.at = Bar, .height = 0.036f, .z = 3});
    c.text("speed", "", {.at = {1.21f, 0.39f}, .height = 0.04f, .anchor = {1, 0.5f}, .color = Brown, .sample = "0"});
    // Comes last, because startDownLoad writes to the progress label at once.
    startDownLoad(window, AssetsMgr::getInstance()->getI18nFilesByLanCode(code), code);
}

void LanguageLayout::startDownLoad(Node& window, AssetsMap files, int code) {
    AssetsMgr& assets = *AssetsMgr::getInstance();
    // Files whose checksum already matches are dropped first, so the total counts only what is
    // still to be fetched.
    std::erase_if(files, [&](const auto& entry) { return assets.detectFileMD5(entry.first, entry.second.md5); });
    std::uint64_t total = 0;
    for (const auto& [name, file] : files) total += file.size;

    // The callbacks hold the window by reference, which is why those handed to the download are
    // wrapped in whileOnStage.
    const auto showBytes = [&window, total](std::uint64_t bytes) {
        window.child<Label>("progress")->setText(utils::formatBytes(bytes) + "/" + utils::formatBytes(total));
    };
    const auto onProgress = [&window, &assets, showBytes, total](std::uint64_t bytes) {
        showBytes(bytes);
        // Received bytes are capped at the total, so the bar can't pass 100, and a total of zero
        // gives 0 instead of a division by zero. The fraction is cut off: 2 of 3 bytes show as 66.
        const int percent = total > 0 ? int(double(std::min(bytes, total)) / double(total) * 100) : 0;
        log::debug("下载进度: %d", percent);
        window.child<LoadingBar>("progressBar")->setPercent(float(percent));
        window.child<Label>("speed")->setText(getStartLanTextByCode("gui_Speed") +
                                              utils::formatBytes(std::uint64_t(assets._downloadSpeed)) + "/s");
    };
    // Uses the code the download began with. It records the language without switching to it.
    const auto onAllDone = [this, &assets, code] {
        assets.addLan(code);
        removeChild(DownloadWindow);
        GlobalTipsLayer(getStartLanTextByCode("gui_DownloadSuccess"));
    };
    const auto onFailed = [this] {
        log::debug("语言资源下载失败");
        GlobalTipsLayer(getStartLanTextByCode(_fromSettings ? "gui_DownloadFailed2" : "gui_DownloadFailed1"));
        removeChild(DownloadWindow);
    };
    showBytes(0);
    assets.downloadAndVerifyFiles(
        std::move(files), whileOnStage(window, onProgress), [] {}, whileOnStage(window, onAllDone),
        whileOnStage(window, onFailed));
}
