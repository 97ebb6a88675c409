// What the server answers. To teach it a request, add a line to a table in Replies.cpp, or a table of your own
// in a source beside it and its name to `allReplies` there.
#pragma once

#include <map>
#include <sstream>
#include <string>
#include <vector>

#include "devserver/World.h"

namespace devserver {

struct Request {
    int id = 0;
    std::vector<std::string> fields;  // user, server, then the arguments

    std::string user() const { return fields.empty() ? "" : fields[0]; }
    std::string server() const { return fields.size() < 2 ? "" : fields[1]; }
    std::string text(size_t argument) const { return argument + 2 < fields.size() ? fields[argument + 2] : ""; }
    int number(size_t argument) const { return std::atoi(text(argument).c_str()); }
};

// Goes out as "ID:STATUS:USER:SERVER:PAYLOAD", with the request's id × 10 + 1; `whole` goes out as it stands.
struct Answer {
    std::string status;
    std::string payload;
    std::string whole;
};

// The payload's fields, in order.
template <class... Fields>
Answer ok(const Fields&... fields) {
    std::ostringstream payload;
    ((payload << ':' << fields), ...);
    return {"1", payload.str()};
}
inline Answer fail(const std::string& why) { return {"0", ":" + why}; }
inline Answer whole(std::string message) { return {"", "", std::move(message)}; }
inline Answer silence() { return {}; }

using Replies = std::map<int, Answer (*)(Player&, const Request&)>;
extern const Replies levelReplies, neighbourReplies, offerReplies;

std::string inDays(int days);  // as the game's messages give times: in milliseconds

// A request that no table knows succeeds without a payload.
Answer answerTo(const Request& request, Player& player);

}  // namespace devserver
