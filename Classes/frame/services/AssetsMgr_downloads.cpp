#include <strings.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/network/Downloader.h"
#include "engine/system/Files.h"
#include "frame/services/AssetsMgr.h"

namespace {

constexpr int MostAttempts = 3;
constexpr double SampleSeconds = 0.5;  // of the speed

bool sameMD5(const std::string& a, const std::string& b) { return strcasecmp(a.c_str(), b.c_str()) == 0; }

}  // namespace

struct AssetsMgr::Download {
    AssetsMap files;
    std::function<void(uint64_t)> onProgress;
    std::function<void()> onFileDone, onAllDone, onFailed;
    std::map<std::string, int> attempts;
    size_t verified = 0;
    uint64_t bytes = 0;
    uint64_t sampled = 0;
    std::optional<Downloader> downloader;
};

AssetsMgr::AssetsMgr() = default;
AssetsMgr::~AssetsMgr() = default;

// The name becomes a path below the writable folder, and an entry of the stored list.
bool AssetsMgr::isSafeName(const std::string& name) {
    if (name.empty() || name.front() == '/' || name.find_first_of("&|\\") != std::string::npos) return false;
    return ("/" + name + "/").find("/../") == std::string::npos;
}

void AssetsMgr::downloadAndVerifyFiles(AssetsMap files, std::function<void(uint64_t)> onProgress,
                                       std::function<void()> onFileDone, std::function<void()> onAllDone,
                                       std::function<void()> onFailed) {
    cancelDownload();
    if (files.empty()) return onAllDone();
    for (const auto& [name, file] : files) {
        if (isSafeName(name)) continue;
        log::warn("the server offers a file of an impossible name: %s", name);
        return onFailed();
    }

    files::forgetLookups();
    _download = std::make_shared<Download>();
    _download->files = std::move(files);
    _download->onProgress = std::move(onProgress);
    _download->onFileDone = std::move(onFileDone);
    _download->onAllDone = std::move(onAllDone);
    _download->onFailed = std::move(onFailed);

    Downloader::Handlers handlers;
    handlers.onProgress = [this](const Downloader::Task&, int64_t bytes, int64_t, int64_t) {
        measure(uint64_t(bytes));
    };
    handlers.onError = [this](const Downloader::Task& task, const Downloader::Error&) { retry(task.id); };
    handlers.onDone = [this](const Downloader::Task& task) {
        if (!detectFileMD5(task.path, _download->files[task.id].md5)) {
            log::debug("文件md5校验错误, 文件名:%s", task.id);
            return retry(task.id);
        }
        const std::shared_ptr<Download> running = _download;  // any callback may start the next one
        ++running->verified;
        running->onFileDone();
        if (running->verified < running->files.size() || _download != running) return;
        log::debug("资源下载完毕");
        cancelDownload();
        running->onAllDone();
    };
    _download->downloader.emplace(std::move(handlers));
    std::vector<std::string> names;
    for (const auto& [name, file] : _download->files) names.push_back(name);
    for (const std::string& name : names) fetch(name);
}

void AssetsMgr::fetch(const std::string& name) {
    _download->downloader->start(_downloadUrl + name, files::writablePath() + name, name);
}

void AssetsMgr::measure(uint64_t bytes) {
    _download->bytes += bytes;
    _download->sampled += bytes;
    const double now = wallclock::now(), seconds = now - _lastSample;
    if (seconds > SampleSeconds) {
        _downloadSpeed = int(double(std::exchange(_download->sampled, 0)) / seconds);
        _lastSample = now;
    }
    const auto progress = _download->onProgress;
    progress(_download->bytes);
}

void AssetsMgr::retry(const std::string& name) {
    const std::string file = name;  // the task that names it may go
    tryDeleteFile(file);
    tryDeleteFile(file + ".tmp");
    if (++_download->attempts[file] < MostAttempts) return fetch(file);
    const auto failed = _download->onFailed;
    cancelDownload();
    failed();
}

void AssetsMgr::cancelDownload() { _download.reset(); }

void AssetsMgr::tryDeleteFile(const std::string& name) {
    const std::string path = files::writablePath() + name;
    if (!files::exists(path)) return;
    log::debug("尝试删除文件:%s", path);
    if (files::remove(path)) log::debug("成功删除文件:%s", path);
}

bool AssetsMgr::detectFileMD5(const std::string& path, const std::string& md5) const {
    return sameMD5(files::md5OfFile(path), md5);
}
