/*
 * Splits messages into fields and hands those that wait in g_messageReceived to whoever asks for
 * their ids. The form with a handler table rests on the general one and adds the choice between
 * handle, paid and unanswered. Whose a message is, and when its turn comes, openRequests decides;
 * its take() also removes the message from the inbox.
 */
#include "net/Inbox.h"

#include "frame/basics/Json.h"
#include "frame/basics/Strings.h"
#include "net/OpenRequests.h"

std::vector<std::string> g_messageReceived;

namespace {

// The empty string is static because callers get a reference that must outlive the call.
const std::string& entry(const std::vector<std::string>& texts, size_t index) {
    static const std::string missing;
    return index < texts.size() ? texts[index] : missing;
}

}  // namespace

// The fields are split from _whole, since text has been moved from by then. This needs _whole to
// be declared before _fields in the class.
Reply::Reply(std::string text, std::vector<std::string> asked)
    : _whole(std::move(text)), _fields(utils::strSplit(_whole, ":")), _asked(std::move(asked)) {}

const std::string& Reply::text(size_t field) const { return entry(_fields, field); }
const std::string& Reply::asked(size_t argument) const { return entry(_asked, argument); }
int Reply::askedNumber(size_t argument) const { return utils::toInt(asked(argument)).value_or(0); }

int Reply::integer(size_t field, int fallback) const { return utils::toInt(text(field)).value_or(fallback); }

rapidjson::Document Reply::json() const { return utils::stringToJson(utils::base64Decode(text(4))); }

int messageId(const std::string& message) { return utils::toInt(message).value_or(0); }

void takeReplies(const engine::Node* taker, std::initializer_list<ReplyHandler> handlers) {
    const auto handlerOf = [&](int id) { return std::ranges::find(handlers, id, &ReplyHandler::id); };
    takeReplies(
        taker, [&](int id) { return handlerOf(id) != handlers.end(); },
        [&](const Reply& reply) {
            const ReplyHandler& handler = *handlerOf(reply.id());
            // With fields = 5, "9801:1:7:2" has four and is too short. A missing reply is short by
            // nature and isn't counted here.
            const bool isTooShort = !reply.isMissing && reply.size() < handler.fields;
            if (!reply.isMissing && !isTooShort) return handler.handle(reply);
            if (reply.isPaid && handler.paid) return handler.paid(reply);
            // A refusal that is too short ends here. A success that is too short goes on to
            // unanswered only if its request is listed, and renewAfter then has the states asked
            // for again.
            if (isTooShort && !(reply.ok() && openRequests::renewAfter(reply.id()))) return;
            if (handler.unanswered) handler.unanswered();
        });
}

void takeReplies(const engine::Node* taker, const std::function<bool(int id)>& wants,
                 const std::function<void(const Reply&)>& handle) {
    const auto isOurs = [&](size_t place) {
        return wants(messageId(g_messageReceived[place])) && openRequests::isFor(taker, place);
    };
    // The inbox may change under every handler, so each reply is looked for anew.
    size_t left = 0;
    // Counted before a handler runs, so that messages added by handlers can't prolong the loop:
    // with two at the start, at most two are handled.
    for (size_t place = 0; place < g_messageReceived.size(); ++place) left += isOurs(place);
    for (; left > 0; --left) {
        size_t place = 0;
        while (place < g_messageReceived.size() && !(isOurs(place) && openRequests::isItsTurn(place))) ++place;
        // What is left must wait for its turn, or a handler has taken it already.
        if (place == g_messageReceived.size()) return;
        // The message is out of the inbox before its handler runs, so a nested takeReplies can't
        // meet it again.
        handle(openRequests::take(place));
    }
}
