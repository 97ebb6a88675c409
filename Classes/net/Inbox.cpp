#include "net/Inbox.h"

#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"

std::vector<std::string> g_messageReceived;

Reply::Reply(std::string text) : _whole(std::move(text)), _fields(utils::strSplit(_whole, ":")) {}

const std::string& Reply::text(size_t field) const {
    static const std::string missing;
    return field < _fields.size() ? _fields[field] : missing;
}

int Reply::integer(size_t field, int fallback) const { return utils::toInt(text(field)).value_or(fallback); }

rapidjson::Document Reply::json() const { return utils::stringToJson(utils::base64Decode(text(4))); }

int messageId(const std::string& message) { return utils::toInt(message).value_or(0); }

void takeReplies(std::initializer_list<ReplyHandler> handlers) {
    const auto handlerOf = [&](const std::string& message) {
        const int id = messageId(message);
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
