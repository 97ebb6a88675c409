// HTTP GET. The reply comes on the main thread, and never once the returned handle is gone.
#pragma once

#include <functional>
#include <memory>
#include <string>

namespace engine {

struct HttpReply {
    std::string tag;
    int status = 0;  // 0: no answer, see `error`
    std::string body;
    std::string error;  // "" when an answer came, whatever its status
    bool ok() const { return error.empty() && status >= 200 && status < 300; }
};

// Owns a request under way: dropping it makes it silent.
using HttpRequest = std::shared_ptr<void>;

[[nodiscard]] HttpRequest httpGet(std::string url, std::function<void(const HttpReply&)> done, std::string tag = {},
                                  float timeoutSeconds = 30);

}  // namespace engine
