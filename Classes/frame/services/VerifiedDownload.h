// Fetches files of the resource server side by side. A file counts once it is what the server announced; until then it
// is fetched again. Dropping the download, also in one of its callbacks, ends it in silence.
#pragma once

#include "engine/network/Downloader.h"
#include "frame/services/AssetsMgr.h"

class VerifiedDownload {
  public:
    using Failures = std::map<std::string, int>;  // of each file
    struct Handlers {
        std::function<void(uint64_t bytes)> onProgress;                         // that came since the last report
        std::function<void(const std::string& name, size_t filesLeft)> onDone;  // a file
        std::function<void()> onFailed;  // a file has failed `mostFailures` times, which ends all
    };

    // The failures are the caller's, who may keep them for the next download.
    VerifiedDownload(AssetsMap files, std::string address, int mostFailures, Failures& failures, Handlers handlers);

  private:
    void fetch(const std::string& name);
    void check(const Downloader::Task& task);
    void retry(const std::string& name);

    AssetsMap _files;
    std::string _address;
    int _mostFailures;
    Failures& _failures;
    Handlers _handlers;
    size_t _verified = 0;
    std::optional<Downloader> _downloader;
};

bool detectFileMD5(const std::string& fileName, const std::string& md5);  // on any thread
