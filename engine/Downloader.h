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

    explicit Downloader(int parallel = 6, float timeoutSeconds = 45);
    ~Downloader();

    std::function<void(const Task&, int64_t received, int64_t total)> onProgress;  // total 0: not known
    std::function<void(const Task&)> onDone;
    std::function<void(const Task&, const std::string& error)> onError;

    // Makes the folders on the way to `path`.
    void start(std::string url, std::string path, std::string id = {});

  private:
    struct Work;
    std::shared_ptr<Work> _work;
};

}  // namespace engine
