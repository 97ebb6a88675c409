#include "net/OpenRequests.h"

#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"

namespace {

constexpr int SharedRequests[] = {980, 301, 963, 897, 1019};
constexpr int PlayerData = 200;
constexpr int Items = 990;
// Seconds. A reply that was lost must not hand each later one to the sender before its own.
constexpr double LongestWait = 30;

struct OpenRequest {
    int id = 0;
    double sentAt = 0;
    bool hasSender = false;
    std::weak_ptr<engine::Node> sender;
    std::vector<std::string> arguments;
    std::optional<std::string> reply;

    bool isFrom(const engine::Node* node) const { return hasSender && sender.lock().get() == node; }
    bool isSenderGone() const {
        const std::shared_ptr<engine::Node> node = sender.lock();
        return !node || !node->isOnStage();
    }
    bool isOverdue() const { return !reply && engine::director::time() - sentAt > LongestWait; }
};

std::vector<OpenRequest> open;  // oldest first

int replyTo(int request) { return request * 10 + 1; }

bool isSharedReply(int id) {
    return std::ranges::any_of(SharedRequests, [id](int request) { return replyTo(request) == id; });
}

}  // namespace

void takeReplies(const engine::Node* sender, std::initializer_list<ReplyHandler> handlers) {
    const auto handlerOf = [&](const OpenRequest& request) {
        return std::ranges::find(handlers, replyTo(request.id), &ReplyHandler::id);
    };
    const auto isOurs = [&](const OpenRequest& request) {
        return request.reply && request.isFrom(sender) && handlerOf(request) != handlers.end();
    };
    // A handler may send, so each reply is looked for anew.
    for (auto found = std::ranges::find_if(open, isOurs); found != open.end();
         found = std::ranges::find_if(open, isOurs)) {
        const ReplyHandler& handler = *handlerOf(*found);
        const Reply reply(std::move(*found->reply), std::move(found->arguments));
        open.erase(found);
        if (reply.size() >= handler.fields) handler.handle(reply);
    }
    takeRepliesBut(isSharedReply, handlers);
}

bool isAnswerOwed(const engine::Node* sender, int id) {
    return std::ranges::any_of(open, [&](const OpenRequest& request) {
        return request.id == id && !request.isOverdue() && (!sender || request.isFrom(sender));
    });
}

namespace openRequests {

void send(engine::Node* sender, int id, const std::string& body) {
    if (!canSendRequest()) return;
    const std::string frame = messageSent(id, body);
    if (!isSharedReply(replyTo(id))) open.push_back({id, engine::director::time()});

    constexpr size_t UserAndServer = 2;
    const std::vector<std::string> fields = utils::strSplit(body, ":");
    OpenRequest& request = open.back();
    request.hasSender = sender != nullptr;
    if (sender) request.sender = sender->weak();
    request.arguments.assign(fields.begin() + std::min(UserAndServer, fields.size()), fields.end());
    _gwsClient->send(frame);
}

void sent(int id) {
    if (isSharedReply(replyTo(id))) open.push_back({id, engine::director::time()});
}

bool deliver(const std::string& message) {
    const int id = messageId(message);
    const auto isWaiting = [id](const OpenRequest& request) { return replyTo(request.id) == id && !request.reply; };
    // An overdue request still gets its late reply, unless a later one waits.
    auto found = std::ranges::find_if(open, [&](const OpenRequest& r) { return isWaiting(r) && !r.isOverdue(); });
    if (found == open.end()) found = std::ranges::find_if(open, isWaiting);
    if (found == open.end()) return false;

    const bool hasSender = found->hasSender;
    if (hasSender) found->reply = message;
    open.erase(std::remove_if(open.begin(), found, isWaiting), hasSender ? found : found + 1);
    dropUnclaimed();
    return hasSender;
}

void dropUnclaimed() {
    if (std::erase_if(open, [](const OpenRequest& request) { return request.reply && request.isSenderGone(); }) == 0)
        return;
    request(PlayerData);
    request(Items);
}

void forget() {
    std::erase_if(open, [](const OpenRequest& request) { return !request.reply; });
}

}  // namespace openRequests
