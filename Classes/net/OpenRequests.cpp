#include "net/OpenRequests.h"

#include <set>

#include "engine/stage/Director.h"
#include "engine/stage/Scheduler.h"
#include "frame/basics/Strings.h"
#include "frame/globals/CustomEvents.h"
#include "frame/services/GameHelper.h"
#include "net/LinkHooks.h"
#include "net/RequestTable.h"

using namespace requestTable;

namespace {

constexpr double LongestWait = 30;  // seconds
constexpr const char* Tending = "open requests";

struct OpenRequest {
    int id = 0;
    double sentAt = 0;
    bool hasSender = false;
    std::weak_ptr<engine::Node> sender;
    std::vector<std::string> arguments;

    // Given up: its sender hears what became of it when the states are back. Told: and has heard.
    enum Phase { Waiting, Answered, GivenUp, Told } phase = Waiting;
    std::string reply;        // as it lies in the inbox
    bool isInDoubt = false;   // it came late, may be another's, or crosses a state that is being asked for
    bool isPaid = false;      // though no reply came
    std::map<int, int> held;  // when asking, in each purse that it may cost; 0 where others may have taken from that

    bool mayBeAnsweredLate() const { return phase == GivenUp || (phase == Told && !isPaid); }
    bool isFrom(const engine::Node* node) const { return node && sender.lock().get() == node; }
    bool hasSenderGone() const {
        if (!hasSender) return false;
        const std::shared_ptr<engine::Node> node = sender.lock();
        return !node || !node->isOnStage();
    }
    bool willBeTakenSoon() const { return hasSender && !hasSenderGone() && !sender.lock()->isPaused(); }
};

std::vector<OpenRequest> open;  // oldest first
std::set<int> owed, awaited;    // states, after trouble: to be asked for, and asked for
double awaitedSince = 0;        // the last of them
std::set<int> asked;            // and without any trouble, to be read on any scene
bool isLoggedIn = true;

// A state that was asked for, by whomever, and isn't told yet.
struct Question {
    int state = 0;
    int map = 0;  // of a town
    double askedAt = 0;
    bool isOld = false;  // the player has changed something there since

    bool isFor(int otherState, int otherMap) const { return state == otherState && map == otherMap; }
};
std::vector<Question> untold;  // oldest first

int replyTo(int request) { return request * 10 + 1; }

auto firstOf(int reply, bool (*isMeant)(const OpenRequest&)) {
    return std::ranges::find_if(open, [=](const OpenRequest& r) { return replyTo(r.id) == reply && isMeant(r); });
}

std::vector<std::string> argumentsOf(const std::string& body) {
    constexpr size_t UserAndServer = 2;
    std::vector<std::string> fields = utils::strSplit(body, ":");
    fields.erase(fields.begin(), fields.begin() + std::ptrdiff_t(std::min(UserAndServer, fields.size())));
    return fields;
}

int mapIn(const std::string& body) {
    const std::vector<std::string> arguments = argumentsOf(body);
    return arguments.empty() ? 0 : utils::safeStoi(arguments.front(), 0);
}

void noteQuestion(int request, const std::string& body) {
    if (isState(request)) untold.push_back({request, request == Town ? mapIn(body) : 0, engine::director::time()});
}

void noteChange(int request, const std::string& body) {
    const int map = mayChange(request, Town) ? mapIn(body) : 0;
    for (Question& question : untold) {
        const bool isTowns = question.isFor(Stock, 0) || question.isFor(Town, map);
        question.isOld |= isTowns && mayChange(request, question.state);
    }
}

bool mayOldAnswerCome(int state, int map) {
    return std::ranges::any_of(untold, [=](const Question& question) {
        return question.isFor(state, map) && question.isOld &&
               engine::director::time() - question.askedAt <= LongestWait;
    });
}

bool isBeingTold(int state) {
    return owed.contains(state) || std::ranges::any_of(untold, [=](const Question& question) {
               return question.state == state && engine::director::time() - question.askedAt <= LongestWait;
           });
}

// Who has less afterwards has paid, if nothing else can have taken it.
void countPurses(OpenRequest& request, const std::string& body) {
    for (const int purse : pursesFor(request.id, argumentsOf(body))) {
        bool isShared = isBeingTold(stateThatTells(purse));
        for (OpenRequest& other : open) {
            if (other.phase == OpenRequest::Told || !other.held.contains(purse)) continue;
            other.held[purse] = 0;
            isShared = true;
        }
        request.held[purse] = isShared ? 0 : heldIn(purse);
    }
}

bool hasPaid(const OpenRequest& request) {
    return std::ranges::any_of(request.held, [](const auto& purse) {
        const auto& [which, before] = purse;
        return heldIn(which) < before && !awaited.contains(stateThatTells(which));
    });
}

// False when the answer doesn't count. What the player does in the town is there at once, so that a state from before
// the last change would undo it. Which of several answers is which can't be seen: as long as an old one may come, none
// counts.
bool noteAnswer(const std::string& message) {
    const int state = messageId(message) / 10, map = state == Town ? Reply(message).integer(5) : 0;
    const auto isMeant = [=](const Question& question) { return question.isFor(state, map); };
    const auto last = std::find_if(untold.rbegin(), untold.rend(), isMeant);
    if (last == untold.rend()) return true;
    const bool isOld = last->isOld || mayOldAnswerCome(state, map);
    untold.erase(std::prev(last.base()));
    return !isOld;
}

// Equal messages answer equal requests in their order.
auto askedBy(size_t place) {
    const std::string& message = g_messageReceived[place];
    auto earlier = std::count(g_messageReceived.begin(), g_messageReceived.begin() + std::ptrdiff_t(place), message);
    return std::ranges::find_if(open, [&](const OpenRequest& request) {
        return request.phase == OpenRequest::Answered && request.reply == message && earlier-- == 0;
    });
}

void renewAfterRequest(int request) {
    if (isListed(request)) renewStates(statesAfter(request));
}

// The sender finds a reply without a status, in its turn among the others.
void tell(OpenRequest& request) {
    request.phase = OpenRequest::Told;
    request.isPaid = hasPaid(request);
    if (!request.hasSender || request.hasSenderGone()) return;
    OpenRequest notice{.id = request.id, .hasSender = true, .sender = request.sender, .arguments = request.arguments};
    notice.phase = OpenRequest::Answered;
    notice.reply = std::to_string(replyTo(request.id));
    notice.isPaid = request.isPaid;
    g_messageReceived.push_back(notice.reply);
    open.push_back(std::move(notice));
}

// What costs nothing needs no states to be judged.
void giveUp(OpenRequest& request) {
    renewAfterRequest(request.id);
    request.phase = OpenRequest::GivenUp;
    if (request.held.empty()) tell(request);
}

void giveUpIf(const std::function<bool(const OpenRequest&)>& isHopeless) {
    for (size_t i = 0; i < open.size(); ++i) {
        if (open[i].phase == OpenRequest::Waiting && isHopeless(open[i])) giveUp(open[i]);
    }
}

bool isRefusal(const std::string& message) { return Reply(message).text(1) != "" && !Reply(message).ok(); }

void dropWhatNobodyTakes() {
    std::vector<size_t> places;
    std::set<const OpenRequest*> lying;
    for (size_t place = 0; place < g_messageReceived.size(); ++place) {
        const auto request = askedBy(place);
        if (request == open.end()) continue;
        lying.insert(&*request);
        if (request->hasSenderGone()) places.push_back(place);
    }
    std::erase_if(open, [&](const OpenRequest& r) { return r.phase == OpenRequest::Answered && !lying.contains(&r); });
    for (auto place = places.rbegin(); place != places.rend(); ++place) {
        const auto request = askedBy(*place);
        // What the server has told of the town meanwhile didn't count.
        if (!isRefusal(request->reply) || mayChange(request->id, Town)) renewAfterRequest(request->id);
        open.erase(request);
        g_messageReceived.erase(g_messageReceived.begin() + std::ptrdiff_t(*place));
    }
}

bool isHub(const engine::Node* node) { return node && node == runningScene() && node->name() == "MainScene"; }

// What already lies there unread is older.
void ask(int state) {
    if (canSendRequest() && !isHub(runningScene()))
        std::erase_if(g_messageReceived, [=](const std::string& m) { return messageId(m) == replyTo(state); });
    if (state == Town) return request(state, linkHooks.loadedTown());
    state == Ads ? request(state, GameHelper::getAdChannelId()) : request(state);
}

void askForWhatIsOwed() {
    if (!openRequests::canAsk()) return;
    for (const int state : std::set<int>(owed)) {
        if (mayOldAnswerCome(state, state == Town ? linkHooks.loadedTown() : 0)) continue;  // none would count
        owed.erase(state);
        awaited.insert(state);
        awaitedSince = engine::director::time();
        ask(state);
    }
}

bool isAwaited(const std::string& message) {
    const int id = messageId(message);
    return id % 10 == 1 && (awaited.contains(id / 10) || asked.contains(id / 10));
}

// The hub reads all that comes; elsewhere only what was asked for here is read.
void readStates() {
    if (!runningScene() || isHub(runningScene())) return;
    for (size_t place = 0; place < g_messageReceived.size();) {
        const bool isRead = isAwaited(g_messageReceived[place]) && openRequests::isItsTurn(place);
        isRead ? linkHooks.readState(openRequests::take(place)) : void(++place);
    }
}

void tellSenders() {
    for (size_t i = 0; i < open.size(); ++i) {
        if (open[i].phase == OpenRequest::GivenUp) tell(open[i]);
    }
}

void tellThatStatesAreRenewed() {
    tellSenders();
    for (const char* change : {Events::DiamondChange, Events::ResourcesChange, Events::StatesRenewed})
        dispatchEvent(change);
}

// A state that the server never tells keeps nobody waiting for the others; one that has come may still wait its turn.
void giveUpStates() {
    if (awaited.empty() || !owed.empty() || engine::director::time() - awaitedSince <= LongestWait) return;
    if (std::ranges::any_of(g_messageReceived, isAwaited)) return;
    tellSenders();  // nobody has paid from what is still awaited
    awaited.clear();
    tellThatStatesAreRenewed();
}

void tend(float) {
    giveUpIf([](const OpenRequest& r) { return engine::director::time() - r.sentAt > LongestWait; });
    dropWhatNobodyTakes();
    askForWhatIsOwed();
    readStates();
    giveUpStates();
    const auto needsTending = [](const OpenRequest& r) { return r.phase <= OpenRequest::Answered; };
    if (std::ranges::none_of(open, needsTending) && owed.empty() && awaited.empty() && asked.empty())
        engine::scheduler::unschedule(&open, Tending);
}

void beginTending() {
    if (!engine::scheduler::isScheduled(&open, Tending)) engine::scheduler::schedule(&open, Tending, 0, tend);
}

void follow(int id, const std::string& body) {
    OpenRequest request{.id = id, .sentAt = engine::director::time()};
    countPurses(request, body);
    request.isInDoubt =
        std::ranges::any_of(statesAfter(id), [](int s) { return owed.contains(s) || awaited.contains(s); });
    open.push_back(std::move(request));
    beginTending();
}

}  // namespace

bool isAnswerOwed(const engine::Node* sender, int id, const std::string& argument) {
    return std::ranges::any_of(open, [&](const OpenRequest& request) {
        return request.id == id && request.phase != OpenRequest::Told && (!sender || request.isFrom(sender)) &&
               (argument.empty() || (!request.arguments.empty() && request.arguments.front() == argument));
    });
}

void askForStates(std::initializer_list<int> requests) {
    for (const int state : requests) ask(state);
    if (!canSendRequest()) return;
    asked.insert(requests);
    beginTending();
}

void renewStates(const std::vector<int>& requests) {
    owed.insert(requests.begin(), requests.end());
    beginTending();
}

void renewAfter(const Reply& reply) { openRequests::renewAfter(reply.id()); }

namespace openRequests {

void send(engine::Node* sender, int id, const std::string& body) {
    if (!canSendRequest()) return;
    const std::string frame = messageSent(id, body);
    if (!isListed(id)) follow(id, body);

    OpenRequest& request = open.back();
    request.hasSender = sender != nullptr;
    if (sender) request.sender = sender->weak();
    request.arguments = argumentsOf(body);
    _gwsClient->send(frame);
}

void sent(int id, const std::string& body) {
    if (isListed(id)) follow(id, body);
    noteChange(id, body);
    noteQuestion(id, body);
}

void unsent(int id, const std::string& body) { noteQuestion(id, body); }

bool arrived(const std::string& message) {
    const int id = messageId(message);
    if (id % 10 == 1 && isState(id / 10) && !noteAnswer(message)) {
        renewStates({id / 10});
        return false;
    }

    auto request = firstOf(id, [](const OpenRequest& r) { return r.phase == OpenRequest::Waiting; });
    const auto late = firstOf(id, [](const OpenRequest& r) { return r.phase > OpenRequest::Answered; });
    const bool isInDoubt = late != open.end();
    if (request == open.end()) request = firstOf(id, [](const OpenRequest& r) { return r.mayBeAnsweredLate(); });
    if (request == open.end()) {
        // Its sender knows already, or it was said twice, or kept for the next link: the states hold it.
        if (isInDoubt) open.erase(late);
        return !renewAfter(id);
    }
    if (isCutShort(message)) return giveUp(*request), false;
    request->phase = OpenRequest::Answered;
    request->reply = message;
    request->isInDoubt |= isInDoubt;
    std::erase_if(open, [=](const OpenRequest& r) { return replyTo(r.id) == id && r.phase == OpenRequest::Told; });
    beginTending();
    return true;
}

void linkLost() {
    isLoggedIn = false;
    giveUpIf([](const OpenRequest&) { return true; });
    std::erase_if(open, [](const OpenRequest& request) { return request.phase == OpenRequest::Told; });
    owed.merge(awaited);
    owed.merge(asked);
    for (const Question& question : std::exchange(untold, {})) owed.insert(question.state);
}

void loggedIn() {
    isLoggedIn = true;
    beginTending();
}

bool canAsk() { return isLoggedIn && canSendRequest(); }

void forget() {
    open.clear();
    owed.clear();
    awaited.clear();
    asked.clear();
    untold.clear();
    isLoggedIn = true;
}

bool isFor(const engine::Node* taker, size_t message) {
    if (isAwaited(g_messageReceived[message]) && messageId(g_messageReceived[message]) != replyTo(Achievements))
        return isHub(taker);
    const auto request = askedBy(message);
    return request == open.end() || !request->hasSender || request->isFrom(taker);
}

// A state that came behind a reply holds what that has changed, and one that came before it doesn't. So neither is
// taken before the other, as long as somebody will take that soon.
bool isItsTurn(size_t message) {
    const int id = messageId(g_messageReceived[message]) / 10;
    for (size_t earlier = 0; earlier < message; ++earlier) {
        const int earlierId = messageId(g_messageReceived[earlier]) / 10;
        if (mayChange(earlierId, id)) {
            const auto request = askedBy(earlier);
            if (request != open.end() && request->willBeTakenSoon()) return false;
        }
        if (mayChange(id, earlierId) && (isAwaited(g_messageReceived[earlier]) || isHub(runningScene()))) return false;
    }
    return true;
}

Reply take(size_t message) {
    // A state that overtakes a reply holds already what that will change once more.
    const int state = messageId(g_messageReceived[message]) / 10;
    for (size_t earlier = 0; earlier < message; ++earlier) {
        if (!mayChange(messageId(g_messageReceived[earlier]) / 10, state)) continue;
        const auto overtaken = askedBy(earlier);
        if (overtaken != open.end()) overtaken->isInDoubt |= overtaken->hasSender;
    }
    const auto found = askedBy(message);
    std::string text = std::move(g_messageReceived[message]);
    g_messageReceived.erase(g_messageReceived.begin() + std::ptrdiff_t(message));
    if (found == open.end()) return Reply(std::move(text));

    OpenRequest request = std::move(*found);
    open.erase(found);
    Reply reply(std::move(text), std::move(request.arguments));
    reply.isMissing = reply.text(1).empty();
    reply.isPaid = request.isPaid;
    if (request.isInDoubt) renewAfterRequest(request.id);
    return reply;
}

bool renewAfter(int reply) {
    if (reply % 10 != 1 || !isListed(reply / 10)) return false;
    renewAfterRequest(reply / 10);
    return true;
}

void stateWasRead(int reply) {
    asked.erase(reply / 10);
    if (awaited.erase(reply / 10) > 0 && awaited.empty() && owed.empty()) tellThatStatesAreRenewed();
}

}  // namespace openRequests
