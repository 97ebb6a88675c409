/*
 * Holds downloads in a queue, lets a limited number run at once and writes each to disk as its
 * bytes come. `start()` and the destructor post their work to the network thread, which alone
 * touches the queue, the running list and the open files, so these need no lock. Results go back
 * through `runOnMainThread`, where the handlers are looked up anew for each report. File and Work
 * hold each other, a circle that opens when the file leaves Work's lists.
 */
#include "engine/network/Downloader.h"

#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <deque>

#include "engine/base/MainThread.h"
#include "engine/network/Transfers.h"
#include "engine/system/Files.h"

namespace engine {

// What outlives the downloader until the network thread has let go of its files.
struct Downloader::Work {
    std::shared_ptr<const Handlers> handlers;  // for the main thread alone; none once the downloader is gone

    // The network thread's.
    size_t parallel;
    std::deque<std::shared_ptr<File>> waiting;
    std::vector<std::shared_ptr<File>> running;

    void startNext();
    void stop();
};

struct Downloader::File : Transfer, std::enable_shared_from_this<File> {
    Task task;
    std::shared_ptr<Work> work;
    uint64_t mostBytes = 0;

    std::FILE* output = nullptr;
    bool isTooLarge = false;
    std::atomic<int64_t> received = 0;
    std::atomic<int64_t> total = 0;
    std::atomic<bool> reportUnderWay = false;
    int64_t reported = 0;  // the main thread's

    std::string unfinishedPath() const { return task.path + ".tmp"; }

    bool open() {
        // For "a/b/c.bin" the last slash is at 3, so the folder is the first 4 characters, "a/b/".
        // Without a slash, npos + 1 wraps to 0 and the folder is empty.
        files::makeFolder(task.path.substr(0, task.path.rfind('/') + 1));
        std::remove(unfinishedPath().c_str());  // it may be a link that another user has left
        // The x makes this fail if the name exists again by now, instead of writing into what
        // stands there.
        output = std::fopen(unfinishedPath().c_str(), "wbx");
        return output;
    }

    // On the disk, not just on its way there: a power cut must not leave an empty file that counts as whole.
    bool keep() {
        // fsync sees only what stdio has handed to the system, so fflush has to come first.
        const bool written = std::fflush(output) == 0 && fsync(fileno(output)) == 0;
        // fclose stands first so that the file is closed even after a failed write; the rename
        // comes last and only when all before it succeeded.
        return std::fclose(std::exchange(output, nullptr)) == 0 && written &&
               files::rename(unfinishedPath(), task.path);
    }

    void abandon() {
        std::fclose(std::exchange(output, nullptr));
        std::remove(unfinishedPath().c_str());
    }

    bool receive(std::string_view data, int64_t announced) override {
        // With `mostBytes` 1000 and 900 received, 100 more bytes pass, while 101 are refused
        // before one of them is written.
        if (uint64_t(received) + data.size() > mostBytes) {
            isTooLarge = true;
            return false;
        }
        if (std::fwrite(data.data(), 1, data.size(), output) != data.size()) return false;
        received += int64_t(data.size());
        total = announced;
        // One report waits at a time: chunks of 1000 and 500 bytes that come before the main
        // thread gets to it are told as 1500.
        if (!reportUnderWay.exchange(true)) {
            runOnMainThread([file = shared_from_this()] {
                // Cleared before the counters are read, so that a chunk coming in between posts a
                // report of its own.
                file->reportUnderWay = false;
                file->reportProgress();
            });
        }
        return true;
    }

    void end(int status, int code, const std::string& text) override {
        // Gives up the place first, or `startNext()` below would still count this file as running.
        std::erase(work->running, shared_from_this());
        if (code != 0) {
            abandon();
            reportError({status, code, isTooLarge ? "the file is larger than it may be" : text});
        } else if (!keep()) {
            // `keep()` has closed the output already, so `abandon()` would close a null file.
            std::remove(unfinishedPath().c_str());
            reportError({status, 0, "the file can't be written"});
        } else {
            runOnMainThread([file = shared_from_this()] {
                file->reportProgress();
                // The copy keeps the functions alive while they run, even if one of them destroys
                // the downloader.
                if (const auto handlers = file->work->handlers; handlers && handlers->onDone)
                    handlers->onDone(file->task);
            });
        }
        work->startNext();
    }

    void reportProgress() {
        const int64_t now = received;
        const int64_t bytes = now - std::exchange(reported, now);
        const auto handlers = work->handlers;
        if (bytes > 0 && handlers && handlers->onProgress) handlers->onProgress(task, bytes, now, total);
    }

    void reportError(Error error) {
        runOnMainThread([file = shared_from_this(), error = std::move(error)] {
            file->reportProgress();
            if (const auto handlers = file->work->handlers; handlers && handlers->onError)
                handlers->onError(file->task, error);
        });
    }
};

void Downloader::Work::startNext() {
    while (running.size() < parallel && !waiting.empty()) {
        const auto file = std::move(waiting.front());
        waiting.pop_front();
        if (!file->open()) {
            // A file that can't be opened takes no place, and the loop tries the next one.
            file->reportError({0, 0, "the file can't be written"});
            continue;
        }
        running.push_back(file);
        transfers::start(file);
    }
}

void Downloader::Work::stop() {
    waiting.clear();
    for (const auto& file : running) {
        // Cancelling comes first, so that no more data reaches an output that is closed. It
        // doesn't call `end()`, so the list stays unchanged during the loop.
        transfers::cancel(file.get());
        file->abandon();
    }
    running.clear();
}

Downloader::Downloader(Handlers handlers, int parallel, float timeoutSeconds)
    : _work(std::make_shared<Work>()), _timeoutSeconds(timeoutSeconds) {
    _work->handlers = std::make_shared<const Handlers>(std::move(handlers));
    _work->parallel = size_t(std::max(parallel, 1));
}

Downloader::~Downloader() {
    _work->handlers.reset();
    transfers::post([work = _work] { work->stop(); });
}

void Downloader::start(std::string url, std::string path, std::string id, uint64_t mostBytes) {
    const auto file = std::make_shared<File>();
    file->task = {std::move(id), std::move(url), std::move(path)};
    file->work = _work;
    file->mostBytes = mostBytes;
    file->url = file->task.url;
    file->idleSeconds = _timeoutSeconds;
    file->wantsErrorPages = false;
    transfers::post([file] {
        file->work->waiting.push_back(file);
        file->work->startNext();
    });
}

}  // namespace engine
