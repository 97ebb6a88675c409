// Downloads files side by side. Each task ends in exactly one `onDone` or `onError`, on the main thread.
// A file grows as PATH + ".tmp" and takes its name when it is whole. Dropping the downloader, also in one of
// its own callbacks, stops all that is under way, in silence.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace engine {

class Downloader {
  public:
    struct Task {
        std::string id;
        std::string url;
        std::string path;
    };

    struct Error {
        int code = 0;          // the HTTP status, 0 when no answer came
        int internalCode = 0;  // the network library's own
        std::string text;
    };

    struct Handlers {
        // `bytes` came since the task's last report, `received` since its start; `total` is 0 while it isn't known.
        std::function<void(const Task&, int64_t bytes, int64_t received, int64_t total)> onProgress;
        std::function<void(const Task&)> onDone;
        std::function<void(const Task&, const Error&)> onError;
    };

    // The time is that to connect, and then that without a single byte.
    explicit Downloader(Handlers handlers, int parallel = 6, float timeoutSeconds = 45);
    ~Downloader();
    Downloader(const Downloader&) = delete;
    Downloader& operator=(const Downloader&) = delete;

    // Makes the folders on the way to `path`. A file that outgrows `mostBytes` fails.
    void start(std::string url, std::string path, std::string id = {}, uint64_t mostBytes = UINT64_MAX);

  private:
    struct Work;
    struct File;
    std::shared_ptr<Work> _work;
    float _timeoutSeconds;
};

}  // namespace engine
