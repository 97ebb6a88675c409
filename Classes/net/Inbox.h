// What the server said and no screen has taken yet. Each screen looks here on every frame and takes its own.
#pragma once

#include <rapidjson/fwd.h>

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

namespace engine {
class Node;
}

extern std::vector<std::string> g_messageReceived;  // whole messages, in the order in which they came

// One message, taken apart at ":". Field 0 is the id, 1 the status, 2 and 3 the user and the server,
// the rest its own. A field that is missing, or isn't the number it should be, reads as the caller's default.
class Reply {
  public:
    explicit Reply(std::string text, std::vector<std::string> asked = {});

    int id() const { return integer(0); }
    bool ok() const { return text(1) == "1"; }
    const std::string& text(size_t field) const;  // "" when missing
    int integer(size_t field, int fallback = 0) const;
    rapidjson::Document json()
        const;  // in field 4, where the server answers so; null when it isn't; see frame/basics/Json.h

    // The arguments of the request, from 0, where it was sent with `requestFor` (net/OpenRequests.h).
    const std::string& asked(size_t argument) const;
    int askedNumber(size_t argument) const;

    // Stands for a reply that didn't come, or not whole: the server may have acted or not.
    bool isMissing = false;
    bool isPaid = false;  // and it has: what was asked for is paid for, and the globals know it already

    size_t size() const { return _fields.size(); }
    const std::vector<std::string>& fields() const { return _fields; }
    const std::string& whole() const { return _whole; }

  private:
    std::string _whole;
    std::vector<std::string> _fields;
    std::vector<std::string> _asked;
};

// The id at the front of a message; 0 when there is none.
int messageId(const std::string& message);

struct ReplyHandler {
    int id;
    std::function<void(const Reply&)> handle;
    size_t fields = 0;                      // a reply with fewer is dropped; a success too short is as good as none
    std::function<void()> unanswered = {};  // see net/OpenRequests.h
    std::function<void(const Reply&)> paid = {};  // in its place where no reply came to what was paid for
};

// Takes the replies with these ids out of the inbox, oldest first, and hands each to its handler; the others stay, and
// so does what answers another node's request. A handler may close the window, send, or change the inbox: what it adds
// waits for the next call.
void takeReplies(const engine::Node* taker, std::initializer_list<ReplyHandler> handlers);
inline void takeReplies(std::initializer_list<ReplyHandler> handlers) { takeReplies(nullptr, handlers); }

// The same for who has a table of its own, and looks itself whether a reply `isMissing`, and then whether it `isPaid`.
void takeReplies(const engine::Node* taker, const std::function<bool(int id)>& wants,
                 const std::function<void(const Reply&)>& handle);
