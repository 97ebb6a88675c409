/*
 * Sorts deciphered server messages: ids in the table are handled on the spot, and the rest wait in
 * `g_messageReceived` for whoever takes them. openRequests sees a message with a positive id first
 * and can hold it back. The handlers leave their results in globals or pass them to `linkHooks`.
 */
#include "net/Dispatcher.h"

#include "engine/stage/Director.h"
#include "frame/basics/Strings.h"
#include "frame/basics/Texts.h"
#include "frame/globals/LiveEvents.h"
#include "frame/globals/Screens.h"
#include "frame/globals/Story.h"
#include "frame/windows/NotificationLayer.h"
#include "net/EventTracking.h"
#include "net/Inbox.h"
#include "net/LinkHooks.h"
#include "net/Message.h"
#include "net/OpenRequests.h"

namespace {

constexpr float ToastSeconds = 30;
constexpr size_t SignInDays = 7;
constexpr size_t LongestToast = 600;  // bytes: more than a banner shows in its time
constexpr size_t InboxLimit = 1000;

// What nobody has taken for so long, nobody will.
void keep(const std::string& message) {
    if (g_messageReceived.size() >= InboxLimit) g_messageReceived.erase(g_messageReceived.begin());
    g_messageReceived.push_back(message);
}

// Never in the middle of a character.
std::string cut(const std::string& text, size_t size) {
    while (size > 0 && size < text.size() && (text[size] & 0xC0) == 0x80) --size;
    // In UTF-8 the later bytes of a character look like 10xxxxxx, and the loop steps back over
    // them. A two-byte character at 599 and 600 moves a cut at 600 to 599 and is left out whole.
    return text.substr(0, size);
}

// Being in the table keeps these ids out of the inbox, where they would pile up.
void discard(const Reply&) {}

void broadcast(const Reply& reply) {
    if (reply.ok()) linkHooks.broadcast(reply.fields());
}

void toast(const Reply& reply) {
    if (reply.ok()) NotificationLayer::toast(cut(reply.text(2), LongestToast), ToastSeconds);
}

void dailySignInRewards(const Reply& reply) {
    // Four leading fields and seven days make 11. With any other number the old list stays, but
    // the status below is still noted.
    if (reply.size() == 4 + SignInDays) g_dailySignRewardStr.assign(reply.fields().begin() + 4, reply.fields().end());
    changeServerMsgStatus(922);
}

void storyTasks(const Reply& reply) {
    linkHooks.takeStoryTasks(reply.text(4));
    g_playerUnlockTaskList = SplitString(reply.text(5) + "," + reply.text(6), ",");
    g_storyTask_waitRenewTaskMsg = true;
    changeServerMsgStatus(661);
    openRequests::stateWasRead(reply.id());
    const Scene* const scene = runningScene();
    // With this layout open the message also goes into the inbox, whole.
    if (scene && scene->child("DailyAndMainTaskLayout_UI")) g_messageReceived.push_back(reply.whole());
}

void storyProgress(const Reply& reply) {
    if (!reply.ok()) return;
    linkHooks.takeStoryTasks(reply.text(4));
    int latest = 0;
    if (reply.text(5) == "0") {
        g_mainScene_LayoutShow = true;
    } else {
        g_playerUnlockTaskList = SplitString(reply.text(5), ",");
        // "12,15,18" gives 18, which is reported as "18,2"; a last entry that isn't a number gives
        // 0.
        if (!g_playerUnlockTaskList.empty()) latest = utils::safeStoi(g_playerUnlockTaskList.back(), 0);
    }
    EventTracking("story", {std::to_string(latest) + ",2"});
    g_storyTask_RenewPause = true;
    g_storyTask_pauseScreenCount = 0;
}

// The third value is the least number of fields a handler needs: storyTasks reads up to field 6
// and so asks for 7. Raise it along with the highest field read.
const std::vector<ReplyHandler> generalMessages{
    {2501, discard},
    {3001, discard},
    {4221, discard},
    {2770, broadcast},
    {10241, broadcast},
    {3111, [](const Reply&) { changeServerMsgStatus(311); }},
    {6611, storyTasks, 7},
    {6621, storyProgress, 6},
    {8008, toast, 3},
    {9221, dailySignInRewards},
    {999881, [](const Reply&) { g_hearBeatCount = 0; }},
    {1000000, [](const Reply&) { g_repeatLogining = true; }},
    {99999900, [](const Reply&) { g_deleteAccountCB = true; }},
};

}  // namespace

void gotoConsumeGeneralServerMsg(const std::string& message) {
    // Any message counts as a sign of life, even one that goes no further.
    g_heartBeat_receive_gapSec = 0;
    const int id = messageId(message);
    if (id == 0) g_hearBeatCount_Login = 0;
    // Id 0 ends here after its counter is cleared; negative ids end here too.
    if (id <= 0 || !openRequests::arrived(message)) return;
    const auto general = std::find_if(generalMessages.begin(), generalMessages.end(),
                                      [id](const ReplyHandler& handler) { return handler.id == id; });
    if (general == generalMessages.end()) return keep(message);
    const Reply reply(message);
    // A message too short for its handler is dropped and doesn't go to the inbox.
    if (reply.size() >= general->fields) general->handle(reply);
}

void changeServerMsgStatus(int id) {
    // Adds an entry without looking for an earlier one, so an id can be in the list more than
    // once.
    g_severMsgStatus.push_back(std::make_shared<serverMsgStatus>(serverMsgStatus{id}));
}
