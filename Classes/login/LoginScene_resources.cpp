/*
 * Brings the game's files into agreement with the list that the server publishes, then offers the
 * login. The gate's encrypted answer names the list's MD5; one that was verified before leads
 * straight to resourcesReady. Otherwise the list is collected in pieces, parsed into assetMap and
 * checked on another thread, after which finishCheck either records the MD5 or offers a download.
 * A finished download leads back to the same check. Counters written to startScreen on the way
 * drive its loading bar.
 */
#include "account/Panels.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "frame/basics/Later.h"
#include "frame/basics/NodeTree.h"
#include "frame/basics/Texts.h"
#include "frame/globals/Build.h"
#include "login/LoginScene.h"
#include "login/ResourceList.h"
#include "login/SingleLoadingBarLayout_UI.h"
#include "net/EventTracking.h"
#include "net/Inbox.h"
#include "net/LinkConfig.h"
#include "net/Message.h"

namespace {

constexpr const char* VerifiedList = "clientMD5Info";  // the setting: which list the files last agreed with
constexpr float TitleSeconds = 2;                      // that the title is shown when there is nothing to check
constexpr float LongestWaitForPiece = 15;
constexpr const char* NoPiece = "no piece of the list";
constexpr int MostAttempts = 3;
constexpr int MostFailures = 4;  // of one file
constexpr int StalledFrames = 500;
constexpr int Android = 2;
constexpr int UsualPort = 80;

// A developer's build has its files beside the gate.
std::string filesAddress(const std::string& host) {
    const LinkConfig& link = linkConfig();
    // Port 80 is what http assumes anyway, so it is left out; 8080 is written as ":8080" right
    // behind the host.
    const std::string port = link.filesPort == UsualPort ? "" : ":" + std::to_string(link.filesPort);
    const std::string folder = g_areaCode == "dev" ? link.gateHost + port + "/VUSK" : host + port + "/" + g_areaCode;
    return "http://" + folder + "/" + g_Res_versionCode + "/";
}

}  // namespace

// --- The list -----------------------------------------------------------------------------------------------------

void LoginScene::askGameGateForRes(const std::string& path) {
    log::debug("LoginScene askGameGateForRes");
    _gateRequest = httpGet(
        gateUrl(path), [this](const HttpReply& reply) { onHttpRequestCompleted(reply); }, path);
}

void LoginScene::onHttpRequestCompleted(const HttpReply& reply) {
    log::debug("%s completed", reply.tag);
    log::debug("response code: %d", reply.status);
    if (reply.status != 200) return failForNoServer();

    log::debug("App启动7:获得服务器总资源md5");
    const std::string answer = DecryptionAES(reply.body, g_clientAES);
    log::debug("LoginScene %s", answer);
    const std::vector<std::string> fields = SplitString(answer, ":");
    if (!fields.empty() && fields[0] != "0") return;  // no list is published
    const std::optional<ResourceSummary> summary = readResourceSummary(fields);
    if (!summary) return failForNoServer();

    clientMd5Info = summary->md5;
    resourceBaseUrl = AssetsMgr::getInstance()->_downloadUrl = filesAddress(summary->host);
    // A match with the stored MD5 replaces hashing the files again, so the setting may hold only a
    // list that a full check has confirmed.
    _filesAreCurrent = clientMd5Info == NoResourcesMD5 || clientMd5Info == settings::getText(VerifiedList);
    if (_filesAreCurrent) return utils::runInDelay([this] { resourcesReady(); }, TitleSeconds, this);
    expectedPieceCount = summary->pieces;
    resourceInfoPieces.clear();
    sendRequest(8, g_Res_versionCode);
    expectPiece();
}

void LoginScene::failForNoServer() { fail(getStartLanTextByCode("gui_No_Available_Server")); }

// A link that broke meanwhile comes back without the list.
void LoginScene::expectPiece() {
    unschedule(NoPiece);
    scheduleOnce(NoPiece, LongestWaitForPiece, [this](float) {
        // A count of -1 means that no list is awaited. If the list was taken, this timer does
        // nothing; if the wait runs out first, takeCompleteList ignores the pieces that come late.
        if (std::exchange(expectedPieceCount, -1) != -1) failForNoServer();
    });
}

void LoginScene::onListPiece(const Reply& reply) {
    resourceInfoPieces.push_back(reply.text(1) + ":" + reply.text(2));
    expectPiece();
}

// The announced count is one more than the pieces, so 5 is complete with four. Calling this too
// early or a second time has no effect: once the list is taken the count is -1, which is below 2.
void LoginScene::takeCompleteList() {
    if (resourceInfoPieces.empty() || expectedPieceCount < 2 || int(resourceInfoPieces.size()) < expectedPieceCount - 1)
        return;
    // Surplus pieces are cut off. The count is at least 2 here, so one piece or more remains and
    // front() below is valid.
    resourceInfoPieces.resize(size_t(std::exchange(expectedPieceCount, -1) - 1));
    log::debug("all res down %s", resourceInfoPieces.front());
    parseAssetsInfo();
    // AssetsMgr already holds the unfiltered list; the scene checks and downloads the filtered
    // one.
    assetMap = AssetsMgr::getInstance()->filterUnselectLangFile(assetMap);
    startCheckAsset();
}

void LoginScene::parseAssetsInfo() {
    assetMap = readResourceList(resourceInfoPieces);
    AssetsMgr::getInstance()->setAssetsInfo(assetMap);
}

// --- The check ----------------------------------------------------------------------------------------------------

// The other thread has a list of its own: the scene may go meanwhile.
void LoginScene::verifyInBackground(void (LoginScene::*then)(const std::vector<std::string>&)) {
    files::forgetLookups();
    // Shared by both callbacks, so the result lives as long as either needs it: the thread fills
    // it, the continuation reads it afterwards.
    const auto badFiles = std::make_shared<std::vector<std::string>>();
    utils::runInNewThread([badFiles, list = assetMap] { *badFiles = verifyAllFiles(list); },
                          whileOnStage(*this, [this, then, badFiles] { (this->*then)(*badFiles); }));
}

void LoginScene::startCheckAsset() {
    createVerifyingTips();
    verifyInBackground(&LoginScene::finishCheck);
}

void LoginScene::createVerifyingTips() {
    constexpr int Z = 9999999;
    const Canvas c(*this);
    const Vec2 at{c.middle().x, 0.154f};
    c.picture("verifyingTips", "LoadResourceLayout_loadingBigMask.png", {.at = at, .height = 0.0555f, .z = Z});
    c.text("verifyingTips", getStartLanTextByCode("gui_VerifingResources"),
           {.at = at, .height = 0.0325f, .z = Z, .font = {panels::Letters, 16}});
}

// Reached after the check of startCheckAsset, and from a stalled download that proves complete.
// offerDownload counts the attempts, so three downloads are offered, and files still bad after the
// third end in the error window.
void LoginScene::finishCheck(const std::vector<std::string>& badFiles) {
    detectAndRemoveChild(this, "verifyingTips");
    if (badFiles.empty()) {
        _filesAreCurrent = true;
        settings::setText(VerifiedList, clientMd5Info);
        // The MD5 is stored before the restart, so the next start can skip the check. The button
        // of fail's window does the restarting.
        return restartRequired ? fail("本次更新需要重新启动游戏") : resourcesReady();
    }
    if (downloadAttempts >= MostAttempts) return fail("资源文件下载错误，请稍后重试");
    listForDownload(badFiles);
    offerDownload();
}

void LoginScene::resourcesReady() {
    if (!_handedOver && !std::exchange(_loginOffered, true)) openZuvoLogin();
}

// The names must be keys of assetMap, because operator[] would add an empty entry for an unknown
// one. Both results start from nothing, so a later round counts just the files that are still bad.
void LoginScene::listForDownload(const std::vector<std::string>& badFiles) {
    filesToDownload.clear();
    downloadBytes = 0;
    for (const std::string& name : badFiles) {
        const AssetsInfo& file = assetMap[name];
        filesToDownload.push_back({name, file.md5});
        downloadBytes += std::int64_t(file.size);
    }
}

void LoginScene::offerDownload() {
    ++downloadAttempts;
    // A finished round leaves filesDone equal to fileCount, which the loading bar reads as 100
    // percent, so the counters go back first.
    receivedBytes = 0;
    startScreen->fileCount = int(filesToDownload.size());
    startScreen->filesDone = 0;
    startScreen->downloadedBytes = 0;
    startScreen->needUpdateWindow(true, downloadBytes, [this] {
        log::debug("start down total file resource size %d", filesToDownload.size());
        files::forgetLookups();
        startScreen->barLayout->setVisible(true);
        resourceDownload();
    });
}

// --- The download -------------------------------------------------------------------------------------------------

void LoginScene::resourceDownload() {
    settings::remove(VerifiedList);  // from now on the files agree with no list, until the next check says so
    // Written out before a file is touched: if the game is killed halfway, the next start must not
    // find the old MD5.
    settings::flush();
    EventTracking("player_ip", {g_areaCode, resourceBaseUrl});
    AssetsMap files;
    for (const FileMD5Sets& file : filesToDownload) files.emplace(file.fileName, assetMap[file.fileName]);
    downloadWaitPending = true;
    downloadWaitFrames = 0;
    _download = std::make_unique<VerifiedDownload>(
        std::move(files), resourceBaseUrl, MostFailures, downloadFailures,
        VerifiedDownload::Handlers{
            .onProgress =
                [this](uint64_t bytes) {
                    receivedBytes += int64_t(bytes);
                    downloadWaitFrames = 0;
                },
            .onDone = [this](const std::string& name, size_t filesLeft) { onFileReceived(name, filesLeft); },
            .onFailed =
                [this] {
                    endDownload();
                    fail(failedFilesText(downloadFailures));
                },
        });
}

void LoginScene::onFileReceived(const std::string& name, size_t filesLeft) {
    // A replaced native library does not take effect in the running process, so the flag makes
    // finishCheck ask for a restart.
    if (g_platform == Android && name == "libGame.so") restartRequired = true;
    startScreen->downloadedBytes = receivedBytes;
    ++startScreen->filesDone;
    if (filesLeft > 0) return;
    log::debug("资源下载完毕");
    startScreen->barLayout->setVisible(false);
    endDownload();
    startCheckAsset();
}

void LoginScene::endDownload() {
    downloadWaitPending = false;
    _download.reset();
}

// Counts calls, not seconds: at one call per frame and 60 frames a second, 500 without new bytes
// are about eight seconds. The flag is dropped before the check, so one stall starts one check;
// resourceDownload sets it again.
void LoginScene::watchDownload() {
    if (!downloadWaitPending || ++downloadWaitFrames < StalledFrames) return;
    downloadWaitPending = false;
    downloadWaitFrames = 0;
    log::debug("download wait 0 redetect file sources");
    verifyInBackground(&LoginScene::receivedAllGameResMD5);
}

// What a download that stands still has brought so far. While files are missing, it goes on.
void LoginScene::receivedAllGameResMD5(const std::vector<std::string>& badFiles) {
    // The download may have finished or failed while the other thread was hashing, and then its
    // own handlers have already dealt with the outcome.
    if (!_download) return;
    for (const std::string& name : badFiles)
        log::debug(files::exists(name) ? "0318 md5 wrong %s" : "0318 file not exist  %s", name);
    listForDownload(badFiles);
    log::debug("need download file %d", filesToDownload.size());
    log::debug("need download file %d", downloadBytes);
    if (!badFiles.empty()) return;
    endDownload();
    // Files found good here may not have been counted one by one, so the bar is brought to its
    // full count.
    startScreen->filesDone = startScreen->fileCount;
    finishCheck(badFiles);
}
