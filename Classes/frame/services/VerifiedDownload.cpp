/*
 * Starts a fetch for each file at once and carries every result through `check`, which compares
 * the checksum. A mismatch and a network error both end in `retry`, which fetches the file again
 * or gives up on all of them. The handlers may destroy this object, so they are called through a
 * copy and as the last step.
 */
#include "frame/services/VerifiedDownload.h"

#include <strings.h>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

VerifiedDownload::VerifiedDownload(AssetsMap files, std::string address, int mostFailures, Failures& failures,
                                   Handlers handlers)
    : _files(std::move(files)),
      _address(std::move(address)),
      _mostFailures(mostFailures),
      _failures(failures),
      _handlers(std::move(handlers)) {
    // Created after the other members are set, since its handlers use them.
    _downloader.emplace(Downloader::Handlers{
        .onProgress =
            [this](const Downloader::Task&, int64_t bytes, int64_t, int64_t) {
                const auto report = _handlers.onProgress;
                report(uint64_t(bytes));
            },
        .onDone = [this](const Downloader::Task& task) { check(task); },
        .onError =
            [this](const Downloader::Task& task, const Downloader::Error& error) {
                log::debug(
                    "0316 Failed to download : %s, identifier(%s) error code(%d), internal error code(%d) desc(%s)",
                    task.url, task.id, error.code, error.internalCode, error.text);
                retry(task.id);
            },
    });
    for (const auto& [name, file] : _files) fetch(name);
}

void VerifiedDownload::fetch(const std::string& name) {
    // The file's name doubles as the task's id, by which `check` and `retry` find the file again.
    _downloader->start(_address + name, AssetsMgr::downloadFolder() + name, name, _files[name].size);
}

// A report may drop the download: it is a copy, which outlives that, and nothing follows it.
void VerifiedDownload::check(const Downloader::Task& task) {
    if (!detectFileMD5(task.path, _files[task.id].md5)) {
        log::debug("文件md5校验错误, 文件名:%s", task.id);
        return retry(task.id);
    }
    const auto report = _handlers.onDone;
    // The count goes up before it is subtracted: of 3 files, the first to pass reports 2 left and
    // the last reports 0.
    report(task.id, _files.size() - ++_verified);
}

void VerifiedDownload::retry(const std::string& name) {
    // Both the file and its ".tmp" are removed, so that nothing of the failed attempt is left for
    // the next one.
    AssetsMgr::getInstance()->tryDeleteFile(name);
    AssetsMgr::getInstance()->tryDeleteFile(name + ".tmp");
    // With `_mostFailures` at 3, the first two failures of a file lead to another fetch and the
    // third ends the download. Counts that the caller kept from before are included.
    if (++_failures[name] < _mostFailures) return fetch(name);
    // The other files are dropped before the failure is reported, so none of them can report after
    // it.
    _downloader.reset();
    const auto report = _handlers.onFailed;
    report();
}

bool detectFileMD5(const std::string& fileName, const std::string& md5) {
    const std::string own = files::md5OfFile(fileName);
    // Hex digits may come in upper or lower case, so case is ignored.
    if (strcasecmp(own.c_str(), md5.c_str()) == 0) return true;
    log::debug("062303 fileName %s", fileName);
    log::debug("062303 client %s", own);
    log::debug("062303 server %s", md5);
    return false;
}
