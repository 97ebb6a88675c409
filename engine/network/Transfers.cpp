/*
 * Drives libcurl's multi interface from a single thread. `post()` queues work under the mutex and
 * wakes that thread, which in each round runs the posted work, moves data, ends what is complete
 * and then sleeps. `_running` owns each transfer while libcurl holds a bare pointer to it, and it
 * has no lock because it belongs to the network thread. A transfer leaves it through `release()`,
 * whether it finished, was cancelled or is cut off at the end of the program.
 */
#include "engine/network/Transfers.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>

#include "engine/base/BackgroundService.h"

namespace engine::transfers {

namespace {

// Names of files go into addresses as they stand, also Chinese ones and ones with spaces.
std::string escaped(const std::string& url) {
    std::string result;
    for (const unsigned char c : url) {
        // A space (0x20) becomes "%20" and the bytes C3 A9 become "%C3%A9". The percent sign
        // itself passes, so an address that is already escaped isn't escaped twice.
        if (c > ' ' && c < 0x7f) {
            result += char(c);
            continue;
        }
        result += '%';
        result += "0123456789ABCDEF"[c >> 4];
        result += "0123456789ABCDEF"[c & 15];
    }
    return result;
}

// libcurl documents the second parameter as being 1 at all times, so the third alone is the number
// of bytes.
size_t receive(char* data, size_t, size_t size, void* easy) {
    Transfer* transfer = nullptr;
    curl_off_t total = 0;
    curl_easy_getinfo(easy, CURLINFO_PRIVATE, &transfer);
    curl_easy_getinfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    // An unknown length comes as -1 and is passed on as 0. A refusal makes libcurl end the
    // transfer with a write error, which reaches `end()` as a code other than 0.
    return transfer->receive({data, size}, std::max<int64_t>(total, 0)) ? size : CURL_WRITEFUNC_ERROR;
}

class Service {
  public:
    Service() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
        _thread = std::thread([this] { run(); });
    }

    void post(std::function<void()> work) {
        {
            std::lock_guard lock(_mutex);
            if (!_stopping) {
                _posted.push_back(std::move(work));
                // Done under the lock: the thread frees `_multi` only after it has seen
                // `_stopping` under the same lock, so the handle still exists here.
                curl_multi_wakeup(_multi);
                return;
            }
        }
        work();  // the program ends and the thread is gone, so what still has to be put away is put away here
    }

    void start(std::shared_ptr<Transfer> transfer) {
        // Once the thread has ended, `_multi` is null and work run by `post()` itself starts
        // nothing.
        if (!_multi) return;
        CURL* easy = curl_easy_init();
        curl_easy_setopt(easy, CURLOPT_URL, escaped(transfer->url).c_str());
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        // Redirects are held to the same schemes, so that an answer can't lead to a local file.
        curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(easy, CURLOPT_PROXY, "");
        // Without this, libcurl may use signals for its timeouts, which don't go together with
        // several threads.
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);  // given up, it doesn't wait for a name server that is silent
        curl_easy_setopt(easy, CURLOPT_FAILONERROR, long(!transfer->wantsErrorPages));
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, long(transfer->idleSeconds * 1000));
        curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
        // libcurl takes whole seconds here, and 0 would switch the limit off, hence rounding up:
        // 2.5 becomes 3 and 0.4 becomes 1.
        curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, std::lround(std::ceil(transfer->idleSeconds)));
        curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, long(transfer->totalSeconds * 1000));
        curl_easy_setopt(easy, CURLOPT_PRIVATE, transfer.get());
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, transfers::receive);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, easy);
        curl_multi_add_handle(_multi, easy);
        _running.emplace(easy, std::move(transfer));
    }

    void cancel(const Transfer* transfer) {
        const auto found = std::ranges::find(_running, transfer, [](const auto& entry) { return entry.second.get(); });
        // A transfer that has already ended isn't found, so cancelling it late does nothing.
        if (found != _running.end()) release(found->first);
    }

    void stop() {
        {
            std::lock_guard lock(_mutex);
            _stopping = true;
            curl_multi_wakeup(_multi);
        }
        _thread.join();
    }

  private:
    void run() {
        surviveLostLinks();

        while (runPosted()) {
            int running = 0;
            curl_multi_perform(_multi, &running);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
                // Removing the handle invalidates the message, so its contents go to `finish()` by
                // value.
                if (message->msg == CURLMSG_DONE) finish(message->easy_handle, message->data.result);
            }
            // Sleeps for up to a second, unless a socket stirs or `curl_multi_wakeup` cuts it
            // short.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
        while (!_running.empty()) release(_running.begin()->first);
        curl_multi_cleanup(std::exchange(_multi, nullptr));
    }

    bool runPosted() {
        std::vector<std::function<void()>> work;
        bool stopping;
        {
            std::lock_guard lock(_mutex);
            // Read under the same lock that takes the work, so whatever was queued before the stop
            // still runs in this last round.
            stopping = _stopping;
            work.swap(_posted);
        }
        // Runs outside the lock, because posted work may itself call `post()`.
        for (const auto& function : work) function();
        return !stopping;
    }

    void finish(CURL* easy, CURLcode result) {
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        // The status has to be read before this frees the handle. The transfer is out of
        // `_running` before `end()` is called, so `end()` may start others, and the local pointer
        // keeps it alive until then.
        const std::shared_ptr<Transfer> transfer = release(easy);
        transfer->end(int(status), result, result == CURLE_OK ? "" : curl_easy_strerror(result));
    }

    std::shared_ptr<Transfer> release(CURL* easy) {
        // libcurl wants a handle taken out of the multi handle before it is cleaned up.
        curl_multi_remove_handle(_multi, easy);
        curl_easy_cleanup(easy);
        return std::move(_running.extract(easy).mapped());
    }

    std::mutex _mutex;  // guards the posted work and the end
    std::vector<std::function<void()>> _posted;
    bool _stopping = false;

    CURLM* _multi;
    std::map<CURL*, std::shared_ptr<Transfer>> _running;
    std::thread _thread;
};

Service& service() { return backgroundService<Service>(); }

}  // namespace

void post(std::function<void()> work) { service().post(std::move(work)); }
void start(std::shared_ptr<Transfer> transfer) { service().start(std::move(transfer)); }
void cancel(const Transfer* transfer) { service().cancel(transfer); }

}  // namespace engine::transfers
