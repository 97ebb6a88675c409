/*
 * Answers the game's requests and the tester's commands on top of one World. A request is split
 * into heading and arguments, handed to the subsystem that lists its id, and turned into messages,
 * followed by what the player has waiting as pushes. Scripted answers and one-time troubles can
 * step in on the way. Commands go through the same world, and both paths end by saving it.
 * Exceptions become complaints, so a failing handler doesn't stop the server.
 */
#include "devserver/StandIn.h"

#include <ctime>
#include <iomanip>
#include <random>

namespace devserver {
namespace {

constexpr auto Help =
    "say MESSAGE          send a message to everyone, such as 8008:1:Hello\n"
    "answer ID [MESSAGE]  answer this request with this message from now on; without a message, as usual\n"
    "next ID late SECONDS | refused [TEXT] | short | lost\n"
    "                     what becomes of the next answer to this request; only a refused one changes nothing\n"
    "clock +2d | +3h | +15m | +30s | 2024-05-01-10-00 | real\n"
    "seed NUMBER          the same draws again\n"
    "set USER NAME VALUE  change a player, such as: set me coins 5000\n"
    "show                 the record of who plays\n";
// Matches the column in which the explanations start in the text above.
constexpr int HelpColumn = 20;
constexpr size_t ShortFields = 4;

// The handler of a request in one kind of the subsystems' tables; null when there is none.
template <class Replies>
const auto* handlerOf(int id, Replies Subsystem::*table) {
    using Entry = typename Replies::value_type;
    // The search doesn't stop at the first hit, so the last subsystem that lists the id wins. The
    // pointer leads into that subsystem's own table.
    const typename Entry::second_type* handler = nullptr;
    for (const Subsystem& subsystem : subsystems()) {
        const auto found = std::ranges::find(subsystem.*table, id, &Entry::first);
        if (found != (subsystem.*table).end()) handler = &found->second;
    }
    return handler;
}

const Command* commandNamed(const std::string& verb) {
    for (const Subsystem& subsystem : subsystems()) {
        for (const Command& command : subsystem.commands) {
            // The first word of a command's usage text is its verb, so changing the usage can
            // rename the command.
            if (split(command.usage, ' ')[0] == verb) return &command;
        }
    }
    return nullptr;
}

Texts messagesOf(const Answer& answer, int id, const std::string& echo) {
    Texts texts = answer.messages;
    if (!answer.status.empty())
        texts.insert(texts.begin(), joined(':', int64_t(id) * 10 + 1, answer.status) + echo + answer.payload);
    return texts;
}

std::string nextWord(std::istream& words) {
    std::string word;
    words >> word;
    return word;
}

std::string restOf(std::istream& words) {
    std::string rest;
    std::getline(words >> std::ws, rest);
    return rest;
}

}  // namespace

StandIn::StandIn(const Setup& setup) : world(setup.players) {
    world.files = setup.files;
    world.veterans = setup.veterans;
    fate::follow(setup.clock);
    // The offset is kept in the shared record, so a clock that was moved is still moved when that
    // record is loaded again.
    fate::setAhead(world.shared.number("clockAhead"));
    fate::seed(std::random_device()());
}

// --- Requests -----------------------------------------------------------------------------------------------------

StandIn::Messages StandIn::answer(const std::string& text) {
    Texts fields = split(text, ':');
    const int id = int(toNumber(text));
    const bool isLogin = handlerOf(id, &Subsystem::loginReplies);
    const size_t head = isLogin ? 2 : 4;
    // Makes sure that the heading fields exist, however short the request is. In "800:a:7:b:5" the
    // heading ends after "b": 7 becomes the current player, ":7:b" is the echo and "5" the only
    // argument.
    if (fields.size() < head) fields.resize(head);
    const Request request{id, {fields.begin() + head, fields.end()}};
    const std::string echo = isLogin ? "" : joined(':', "", fields[2], fields[3]);
    if (!isLogin && !fields[2].empty()) world.currentId = fields[2];
    requests.push_back(std::to_string(id) + (request.arguments.empty() ? "" : ":" + list(':', request.arguments)));

    Trouble trouble;
    // lower_bound() gives the first trouble set for this id. It is taken out, so it strikes one
    // answer.
    if (const auto next = _troubles.lower_bound(id); next != _troubles.end() && next->first == id)
        trouble = std::move(_troubles.extract(next).mapped());
    // Returns before respond(), so no handler runs and nothing is saved.
    if (trouble.kind == "refused")
        return {messagesOf(fail(trouble.detail.empty() ? "refused" : trouble.detail), id, echo)};

    Messages messages{respond(request, isLogin, echo)};
    // Comes after respond(): the request has had its full effect, and only the answer disappears.
    if (trouble.kind == "lost") return {};
    if (trouble.kind == "late") messages.late = std::atof(trouble.detail.c_str());
    if (trouble.kind == "short" && !messages.texts.empty()) {
        Texts kept = split(messages.texts[0], ':');
        // Drops at least the last field and keeps no more than four, but never fewer than one: of
        // six fields four remain, of three two, of one that one.
        kept.resize(std::clamp<size_t>(kept.size() - 1, 1, ShortFields));
        messages.texts[0] = list(':', kept);
    }
    return messages;
}

Texts StandIn::respond(const Request& request, bool isLogin, const std::string& echo) {
    // A scripted message replaces the handler altogether, so the request changes nothing and
    // pushes stay where they are.
    if (const auto written = _scripted.find(request.id); written != _scripted.end()) return {written->second};

    Texts texts = messagesOf(ask(request, isLogin), request.id, echo);
    // Runs after ask(), because the handler may add pushes itself. The exchange empties the list,
    // so each is sent once.
    if (!isLogin) std::ranges::move(std::exchange(world.current().pushes, {}), std::back_inserter(texts));
    world.save();
    return texts;
}

Answer StandIn::ask(const Request& request, bool isLogin) try {
    // Needs no check for null: isLogin is true only when this lookup has found a handler.
    if (isLogin) return (*handlerOf(request.id, &Subsystem::loginReplies))(world, request);
    const auto* const handler = handlerOf(request.id, &Subsystem::replies);
    if (!handler) return complain("unknown request " + std::to_string(request.id));
    world.catchUp(world.current());
    return (*handler)(world.current(), request);
} catch (const std::exception& error) {
    return complain("request " + std::to_string(request.id) + " failed, " + error.what());
}

Answer StandIn::complain(const std::string& what) {
    std::fprintf(stderr, "devserver: %s\n", what.c_str());
    complaints.push_back(what);
    // The same text goes to the error output, the list of complaints and, as a refusal, the game.
    return fail(what);
}

// --- Commands -----------------------------------------------------------------------------------------------------

StandIn::Outcome StandIn::command(const std::string& line) try {
    std::istringstream words(line);
    const std::string verb = nextWord(words);
    Outcome outcome{.said = "ok\n"};
    if (verb == "say") {
        outcome.pushes = {restOf(words)};
    } else if (verb == "answer") {
        const int id = int(toNumber(nextWord(words)));
        const std::string message = restOf(words);
        message.empty() ? void(_scripted.erase(id)) : void(_scripted[id] = message);
    } else if (verb == "next") {
        const int id = int(toNumber(nextWord(words)));
        // Braces evaluate from left to right, so the kind is read before the rest of the line.
        const Trouble trouble{nextWord(words), restOf(words)};
        // An unknown kind stores nothing, and the caller shows the help instead.
        outcome.known = std::ranges::count(Texts{"late", "refused", "short", "lost"}, trouble.kind) > 0;
        if (outcome.known) _troubles.emplace(id, trouble);
    } else if (verb == "clock") {
        outcome.known = setClock(nextWord(words));
        outcome.said = dateText(now() + world.shared.number("clockAhead")) + "\n";
    } else if (verb == "seed") {
        fate::seed(toNumber(nextWord(words)));
    } else if (verb == "set") {
        const std::string user = nextWord(words), name = nextWord(words);
        (user == "me" ? world.current() : world.player(user)).set(name, restOf(words));
    } else if (verb == "show") {
        outcome.said.clear();
        for (const auto& [name, value] : world.current().values()) outcome.said += name + " " + value + "\n";
    } else if (const Command* const command = commandNamed(verb)) {
        // A subsystem's command gets its words as the arguments of a request with id 0.
        command->obey(world, {0, split(restOf(words), ' ')});
        outcome.pushes = std::exchange(world.current().pushes, {});
    } else {
        outcome.known = false;
    }
    world.save();
    return outcome;
} catch (const std::exception& error) {
    complain(line + " failed, " + error.what());
    return {.said = complaints.back() + "\n"};
}

bool StandIn::setClock(const std::string& when) {
    static const std::map<char, int64_t> units{{'s', 1}, {'m', Minute}, {'h', Hour}, {'d', Day}};
    int64_t ahead = world.shared.number("clockAhead");
    std::tm date{.tm_isdst = -1};
    if (when == "real") {
        ahead = 0;
    } else if (when.starts_with('+') && units.contains(when.back())) {
        // Adds to the lead that the clock already has: "+2d" and then "+3h" make two days and
        // three hours.
        ahead += toNumber(when.substr(1)) * units.at(when.back());
    } else if (std::istringstream(when) >> std::get_time(&date, "%Y-%m-%d-%H-%M")) {
        ahead += std::mktime(&date) - now();
    } else if (!when.empty()) {
        // The clock stays as it was. An empty text doesn't get here: it changes nothing either,
        // but counts as understood.
        return false;
    }
    // One copy is for the saved record and the other for the running clock; they have to stay
    // equal.
    world.shared.set("clockAhead", ahead);
    fate::setAhead(ahead);
    return true;
}

std::string StandIn::help() {
    std::ostringstream text;
    text << Help << std::left;
    for (const Subsystem& subsystem : subsystems()) {
        for (const Command& command : subsystem.commands)
            text << std::setw(HelpColumn) << command.usage << ' ' << command.help << '\n';
    }
    return text.str();
}

}  // namespace devserver
