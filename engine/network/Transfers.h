// Fetches many addresses side by side on one thread of its own, for HTTP requests and downloads.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

// One address being fetched. Its functions are called on the network thread.
class Transfer {
  public:
    virtual ~Transfer() = default;

    // `total` is the length that the server announced, or 0. False gives the transfer up.
    virtual bool receive(std::string_view data, int64_t total) = 0;

    // Called once, last. `code` is 0 when the answer came whole; `status` is 0 when there was none.
    virtual void end(int status, int code, const std::string& error) = 0;

    std::string url;
    float idleSeconds = 30;  // to connect, and without a byte from then on
    float totalSeconds = 0;  // 0: as long as it takes
    bool wantsErrorPages = true;
};

namespace transfers {

// Runs work on the network thread, in order. From any thread.
void post(std::function<void()> work);

// These two only in posted work or in `Transfer::end`. A cancelled transfer hears no more.
void start(std::shared_ptr<Transfer> transfer);
void cancel(const Transfer* transfer);

}  // namespace transfers

}  // namespace engine
