#include "support/ServedGame.h"

#include "engine/base/Clock.h"
#include "engine/stage/Scheduler.h"
#include "net/ConnectionMgr.h"
#include "net/Dispatcher.h"

namespace {

void tellAtOnce(const std::string& message) {
    gotoConsumeGeneralServerMsg(message);
    ConnectionMgr::getInstance()->onReceiveMsg();
}

}  // namespace

StandInLink::StandInLink(const devserver::Setup& setup) : standIn(setup), tell(tellAtOnce) {
    standIn.world.currentId = g_userID;
    command("seed 1");
    scheduler::schedule(this, "deliver", 0, [this](float) { deliver(); });
}

StandInLink::~StandInLink() {
    scheduler::unscheduleAll(this);
    EXPECT_THAT(standIn.complaints, testing::IsEmpty()) << "the stand-in server couldn't answer";
}

void StandInLink::command(const std::string& line) {
    const devserver::StandIn::Outcome outcome = standIn.command(line);
    EXPECT_TRUE(outcome.known) << "the stand-in server has no command " << line;
    queue(outcome.pushes, 0);
}

void StandInLink::send(std::string frame) { hear(DecryptionAES(frame, g_AESKey)); }

void StandInLink::hear(const std::string& request) {
    const devserver::StandIn::Messages answer = standIn.answer(request);
    queue(answer.texts, answer.late);
}

void StandInLink::queue(const std::vector<std::string>& messages, double late) {
    // `late` counts in the director's seconds: a message queued at 10 with 2 is due at 12, however
    // fast the test runs.
    for (const std::string& message : messages) _underWay.emplace_back(director::time() + late, message);
}

std::vector<std::string> StandInLink::dropUnderWay() {
    std::vector<std::string> dropped;
    for (auto& [due, message] : std::exchange(_underWay, {})) dropped.push_back(std::move(message));
    return dropped;
}

// In order, as over a link: a late message holds back those behind it.
void StandInLink::deliver() {
    // The count is taken beforehand, so that an answer queued while `tell` runs waits for the next
    // frame, even when it is due at once.
    for (size_t left = _underWay.size(); left > 0 && _underWay.front().first <= director::time(); --left) {
        const std::string message = std::move(_underWay.front().second);
        _underWay.pop_front();
        tell(message);
    }
}

ServedGame::ServedGame(bool veteran) : _veteran(veteran) { restartServer(); }

ServedGame::~ServedGame() { _gwsClient = nullptr; }

void ServedGame::restartServer() {
    _link = std::make_shared<StandInLink>(devserver::Setup{
        .players = folder.path + "server", .veterans = _veteran, .clock = [] { return int64_t(wallclock::now()); }});
    _gwsClient = _link;
}
