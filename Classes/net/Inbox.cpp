#include "net/Inbox.h"

#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"
#include "net/OpenRequests.h"

std::vector<std::string> g_messageReceived;

namespace {

const std::string& entry(const std::vector<std::string>& texts, size_t index) {
    static const std::string missing;
    return index < texts.size() ? texts[index] : missing;
}

}  // namespace

Reply::Reply(std::string text, std::vector<std::string> asked)
    : _whole(std::move(text)), _fields(utils::strSplit(_whole, ":")), _asked(std::move(asked)) {}

const std::string& Reply::text(size_t field) const { return entry(_fields, field); }
const std::string& Reply::asked(size_t argument) const { return entry(_asked, argument); }
int Reply::askedNumber(size_t argument) const { return utils::toInt(asked(argument)).value_or(0); }

int Reply::integer(size_t field, int fallback) const { return utils::toInt(text(field)).value_or(fallback); }

rapidjson::Document Reply::json() const { return utils::stringToJson(utils::base64Decode(text(4))); }

int messageId(const std::string& message) { return utils::toInt(message).value_or(0); }

void takeReplies(std::initializer_list<ReplyHandler> handlers) {
    takeRepliesBut([](int) { return false; }, handlers);
}

void takeRepliesBut(bool (*isLeft)(int id), std::initializer_list<ReplyHandler> handlers) {
    openRequests::dropUnclaimed();
    const auto handlerOf = [&](const std::string& message) {
        const int id = messageId(message);
        if (isLeft(id)) return handlers.end();
        return std::find_if(handlers.begin(), handlers.end(), [id](const ReplyHandler& h) { return h.id == id; });
    };
    const auto isOurs = [&](const std::string& message) { return handlerOf(message) != handlers.end(); };

    // The inbox may change under every handler, so each reply is looked for anew.
    for (auto left = std::count_if(g_messageReceived.begin(), g_messageReceived.end(), isOurs); left > 0; --left) {
        const auto found = std::find_if(g_messageReceived.begin(), g_messageReceived.end(), isOurs);
        if (found == g_messageReceived.end()) return;
        const Reply reply(std::move(*found));
        g_messageReceived.erase(found);
        const ReplyHandler& handler = *handlerOf(reply.whole());
        if (reply.size() >= handler.fields) handler.handle(reply);
    }
}
