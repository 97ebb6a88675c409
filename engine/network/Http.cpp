/*
 * Collects an answer in memory on the network thread and hands it over on the main thread. The
 * caller's handle owns the transfer, while the transfer knows the handle only weakly, so dropping
 * the handle both cancels the fetch and silences a reply already posted.
 */
#include "engine/network/Http.h"

#include "engine/base/MainThread.h"
#include "engine/base/Traffic.h"
#include "engine/network/Transfers.h"

namespace engine {

namespace {

constexpr size_t longestBody = 64 << 20;

// The caller's handle: lives and dies on the main thread.
struct Request {
    std::function<void(const HttpReply&)> done;
    std::shared_ptr<Transfer> transfer;

    ~Request() {
        // The capture keeps the transfer's address taken until the cancel has run, so the pointer
        // can't match a newer transfer.
        transfers::post([transfer = std::move(transfer)] { transfers::cancel(transfer.get()); });
    }
};

struct Get : Transfer {
    std::weak_ptr<Request> request;
    HttpReply reply;

    bool receive(std::string_view data, int64_t) override {
        reply.body += data;
        return reply.body.size() <= longestBody;
    }

    void end(int status, int code, const std::string& error) override {
        if (code == 0)
            reply.status = status;
        else
            reply.body.clear();
        reply.error = error;
        runOnMainThread([request = std::move(request), reply = std::move(reply)] {
            const auto alive = request.lock();
            if (!alive) return;
            const auto done = std::move(alive->done);
            if (done) done(reply);
        });
    }
};

}  // namespace

HttpRequest httpGet(std::string url, std::function<void(const HttpReply&)> done, std::string tag,
                    float timeoutSeconds) {
    traffic::note();
    const auto get = std::make_shared<Get>();
    const auto request = std::make_shared<Request>(std::move(done), get);
    get->url = std::move(url);
    get->idleSeconds = get->totalSeconds = timeoutSeconds;
    get->request = request;
    get->reply.tag = std::move(tag);
    transfers::post([get] { transfers::start(get); });
    return request;
}

}  // namespace engine
