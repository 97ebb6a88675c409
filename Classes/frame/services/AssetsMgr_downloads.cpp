/*
 * Runs one verified download at a time: a list with an unusable name is refused as a whole, any
 * other goes to a VerifiedDownload, whose reports come back through `measure` and `fileDone` to
 * the caller's callbacks. `_download` holds the state of the running one, so resetting it is what
 * cancels. A callback may itself cancel or start a download, so what is still needed is copied or
 * held before calling out.
 */
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "frame/services/VerifiedDownload.h"

namespace {

constexpr int MostFailures = 3;        // of one file
constexpr double SampleSeconds = 0.5;  // of the speed

}  // namespace

// `files` keeps a reference to `failures` and so must be declared after it: members are destroyed
// in reverse order, and the user has to go before what it uses.
struct AssetsMgr::Download {
    std::function<void(uint64_t)> onProgress;
    std::function<void()> onFileDone, onAllDone, onFailed;
    uint64_t bytes = 0;
    // Bytes since the last speed sample, whereas `bytes` runs on for the whole download.
    uint64_t sampled = 0;
    VerifiedDownload::Failures failures;
    std::optional<VerifiedDownload> files;
};

AssetsMgr::AssetsMgr() = default;
AssetsMgr::~AssetsMgr() = default;

// Apart from what the game saves, so that no name of a server reaches that.
std::string AssetsMgr::downloadFolder() { return files::writablePath() + "downloads/"; }

// The name becomes a path below that folder, and an entry of the stored list.
bool AssetsMgr::isSafeName(const std::string& name) {
    if (name.empty() || name.front() == '/' || name.find_first_of("&|\\") != std::string::npos) return false;
    // The added slashes let one search find ".." as a whole part in any position: "a/.." becomes
    // "/a/../" and is refused, while "a..b" becomes "/a..b/" and passes.
    return ("/" + name + "/").find("/../") == std::string::npos;
}

void AssetsMgr::downloadAndVerifyFiles(AssetsMap files, std::function<void(uint64_t)> onProgress,
                                       std::function<void()> onFileDone, std::function<void()> onAllDone,
                                       std::function<void()> onFailed) {
    cancelDownload();
    // An empty list is finished at once, without any call of `onFileDone`. The callbacks are
    // called untested here and later, so each must hold a function.
    if (files.empty()) return onAllDone();
    for (const auto& [name, file] : files) {
        if (isSafeName(name)) continue;
        log::warn("the server offers a file of an impossible name: %s", name);
        return onFailed();
    }

    files::forgetLookups();
    _download = std::make_shared<Download>();
    _download->onProgress = std::move(onProgress);
    _download->onFileDone = std::move(onFileDone);
    _download->onAllDone = std::move(onAllDone);
    _download->onFailed = std::move(onFailed);
    // Constructing it already starts the fetches, and its handlers read `_download`, so the
    // callbacks above have to be in place first. The failure counts start empty with every new
    // Download.
    _download->files.emplace(std::move(files), _downloadUrl, MostFailures, _download->failures,
                             VerifiedDownload::Handlers{
                                 .onProgress = [this](uint64_t bytes) { measure(bytes); },
                                 .onDone = [this](const std::string&, size_t filesLeft) { fileDone(filesLeft); },
                                 .onFailed =
                                     [this] {
                                         // Copied because `cancelDownload` destroys the Download
                                         // that holds it. By the time it runs nothing is in
                                         // progress, so it may start again.
                                         const auto failed = _download->onFailed;
                                         cancelDownload();
                                         failed();
                                     },
                             });
}

void AssetsMgr::fileDone(size_t filesLeft) {
    const std::shared_ptr<Download> running = _download;  // any callback may start the next one
    running->onFileDone();
    // If `onFileDone` has cancelled or replaced the download, the old one must neither drop the
    // new one nor report its own end.
    if (filesLeft > 0 || _download != running) return;
    log::debug("资源下载完毕");
    cancelDownload();
    running->onAllDone();
}

void AssetsMgr::measure(uint64_t bytes) {
    _download->bytes += bytes;
    _download->sampled += bytes;
    const double now = wallclock::now(), seconds = now - _lastSample;
    // The speed is an average over the time since the last sample: 300000 bytes in 0.75 seconds
    // give 400000 a second. After a shorter time the bytes just add up.
    if (seconds > SampleSeconds) {
        _downloadSpeed = int(double(std::exchange(_download->sampled, 0)) / seconds);
        _lastSample = now;
    }
    const auto progress = _download->onProgress;
    progress(_download->bytes);
}

void AssetsMgr::cancelDownload() { _download.reset(); }

void AssetsMgr::tryDeleteFile(const std::string& name) {
    const std::string path = downloadFolder() + name;
    if (!files::exists(path)) return;
    log::debug("尝试删除文件:%s", path);
    if (files::remove(path)) log::debug("成功删除文件:%s", path);
}

// Without the `::` this would find the member itself and recurse without end.
bool AssetsMgr::detectFileMD5(const std::string& path, const std::string& md5) const {
    return ::detectFileMD5(path, md5);
}
